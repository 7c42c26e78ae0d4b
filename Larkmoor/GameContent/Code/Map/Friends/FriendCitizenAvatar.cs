/*
 * Draws a friend's portrait and passes on clicks. ShowPresent switches between the present and the
 * time label, and a release on the input sink calls whatever OnClick holds at that moment, so its
 * owner can cut clicks off by setting null. PortraitDisc makes its material with the first
 * picture, reuses it for later ones and destroys it with itself.
 */
namespace Larkmoor.Map;

/// <summary>The portrait above a friend in the streets, with the time or the present.</summary>
public sealed class FriendCitizenAvatar : MonoBehaviourEx
{
    public SceneObject? presentGO;
    public InputSink? inputSink;
    public SceneText? timeLabel;
    public PortraitDisc? avaRenderer;

    public Action? OnClick;

    public Texture? Avatar { get => avaRenderer!.Texture; set => avaRenderer!.Texture = value; }

    public void ShowPresent(bool ready) => (presentGO!.Active, timeLabel!.SceneObject.Active) = (ready, !ready);

    protected override void WhenCreated()
    {
        base.WhenCreated();
        inputSink!.OnUp += _ => OnClick?.Invoke();
    }
}

/// <summary>A picture cut round, in the scene.</summary>
public sealed class PortraitDisc : Renderer
{
    private const int Corners = 32;

    public float radius = 20;

    private Material? material;

    public Texture? Texture
    {
        get => material?.MainTexture;
        set
        {
            // Null leaves the present picture in place.
            if (value is null) return;
            if (material is null) SharedMaterials = [material = new Material(value)];
            else material.MainTexture = value;
            MarkAsChanged();
        }
    }

    protected override void BuildMesh(Geometry g)
    {
        if (material is null) return;
        var white = Color.White.ToRgba32();
        var middle = g.Add(Vector3.Zero, new Vector2(0.5f), white);
        for (var i = 0; i < Corners; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Corners);
            // Sine and cosine from -1 to 1 become texture coordinates from 0 to 1: corner 0 lies
            // at (radius, 0) and reads (1, 0.5).
            g.Add(new Vector3(cos, sin, 0) * radius, new Vector2(1 + cos, 1 + sin) / 2, white);
        }
        // The remainder closes the circle: after corner 31 comes corner 0.
        for (var i = 0; i < Corners; i++) g.AddTriangle(middle, middle + 1 + i, middle + 1 + (i + 1) % Corners);
    }

    protected override void WhenDestroyed() => material?.DestroyLater();
}
