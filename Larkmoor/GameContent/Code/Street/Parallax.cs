namespace Larkmoor.Street;

/// <summary>A view in depth: it drifts slowly to and fro, follows the mouse a little, and nearer layers move more.</summary>
public sealed class ParallaxView : SceneComponent
{
    private const float ViewHeight = 768;

    private readonly List<ParallaxLayer> layers = [];
    private float time, mouse;

    /// <summary>How far the view pans to either side, in units: by itself, and after the mouse.</summary>
    public float Drift = 40, Following = 60;

    /// <summary>Seconds from one side to the other and back.</summary>
    public float DriftSeconds = 50;

    protected override void WhenStarted()
    {
        SceneObject.AllBelow(layers, true);
        Place();
    }

    protected override void EachFrame()
    {
        time += Clock.Delta;
        if (RawInput.HasMouse)
        {
            var wanted = Math.Clamp(RawInput.MousePosition.X / Screen.Width * 2 - 1, -1, 1);
            mouse += (wanted - mouse) * (1 - MathF.Exp(-2.5f * Clock.Delta));
        }
        Place();
    }

    private void Place()
    {
        var pan = Drift * MathF.Sin(time / DriftSeconds * MathF.Tau) + Following * mouse;
        var halfWidth = ViewHeight / 2 * Screen.Width / Screen.Height;
        foreach (var layer in layers) layer.Follow(pan, halfWidth);
    }
}

/// <summary>Where a layer belongs: to the middle of the view, to one of its edges, or over all of its width.</summary>
public enum ParallaxPlace { Middle, Left, Right, Across }

/// <summary>Moves against the view's pan.</summary>
public sealed class ParallaxLayer : SceneComponent
{
    private const float DrawnHalfWidth = 512;

    /// <summary>By how much of the pan it moves: 0 for the sky, 1 for what stands right before the view.</summary>
    public float Share;

    public ParallaxPlace Place;

    internal void Follow(float pan, float halfWidth)
    {
        var x = Place switch { ParallaxPlace.Left => -halfWidth, ParallaxPlace.Right => halfWidth, _ => 0 };
        Transform.LocalPosition = Transform.LocalPosition with { X = x - pan * Share };
        if (Place == ParallaxPlace.Across) Transform.LocalScale = new Vector3(halfWidth / DrawnHalfWidth, 1, 1);
    }
}
