namespace Larkmoor.MiniGames;

/// <summary>Enlarges its sprite until that covers the view, and all that lies on it alike. It never shrinks below its own size.</summary>
public sealed class FullScreenSprite : MonoBehaviourEx
{
    /// <summary>What lies on the sprite keeps its place on it.</summary>
    public bool UpdateChildren = true;

    /// <summary>Covers what the zoomer shows of the scene, not just the screen.</summary>
    public bool useCameraContentArea = true;

    protected override void WhenStarted()
    {
        if (CameraZoomer.Instance is null or { Initialized: true }) Fit();
        else CameraZoomer.OnZoomInitializationComplete += FitOnce;
        Screen.Resized += FitLater;
    }

    protected override void WhenDestroyed()
    {
        CameraZoomer.OnZoomInitializationComplete -= FitOnce;
        Screen.Resized -= FitLater;
        base.WhenDestroyed();
    }

    private void FitOnce(bool restored)
    {
        CameraZoomer.OnZoomInitializationComplete -= FitOnce;
        Fit();
    }

    /// <summary>The camera learns of the new size in the same frame.</summary>
    private void FitLater() => Tweens.AfterFrames(SceneObject, 1, Fit);

    private void Fit()
    {
        if (Sprite is not { Definition: { Size: var size } } sprite || (SceneLayer?.mainCamera ?? Camera.Main) is not { } camera) return;
        var pixels = useCameraContentArea && CameraZoomer.Instance is { } zoomer ? zoomer.ContentAreaRect.Size : new Vector2(Screen.Width, Screen.Height);
        var target = (pixels + Vector2.One) * 2 * camera.OrthographicSize / camera.PixelRect.Height;  // one pixel more, against a seam at the edge
        var old = sprite.Scale;
        sprite.Scale = new Vector3(MathF.Max(1, MathF.Max(target.X / size.X, target.Y / size.Y)));
        Transform.LocalScale = Vector3.One;
        if (UpdateChildren) Enlarge(Transform, new Vector3(sprite.Scale.X / old.X, sprite.Scale.Y / old.Y, 1));
    }

    private static void Enlarge(Transform parent, Vector3 ratio)
    {
        for (var i = 0; i < parent.ChildCount; i++)
        {
            var child = parent[i];
            child.LocalPosition *= ratio;
            if (child.SceneObject.Get<SceneSprite>() is { } sprite) sprite.Scale *= ratio;
            else if (child.SceneObject.Get<SkeletonFigure>() is not null) child.LocalScale *= ratio;
            Enlarge(child, ratio);
        }
    }
}

/// <summary>Stretches frames and panels that were drawn for one shape of the screen sideways to the present one.</summary>
public sealed class MiniGameBackground : MonoBehaviourEx
{
    /// <summary>The size that they were drawn for.</summary>
    public Vector2 ContentSize = new(1024, 768);

    protected override void WhenStarted()
    {
        var stretch = (float)Screen.Width / Screen.Height / (ContentSize.X / ContentSize.Y);
        var sprites = new List<SceneSprite>();
        this.AllBelow(sprites, inactive: true);
        foreach (var sprite in sprites)
        {
            if (sprite is SlicedSprite sliced) sliced.Size = sliced.Size with { X = sliced.Size.X * stretch };
            else if (sprite is TiledSprite tiled) tiled.Size = tiled.Size with { X = tiled.Size.X * stretch };
        }
    }
}

/// <summary>For authors: makes all sprites below it larger or smaller at once.</summary>
public sealed class SpritesScaler : MonoBehaviourEx
{
    public float scaleFactor = 1;
    public bool correctPositions = true;

    public void Scale()
    {
        var sprites = new List<SceneSprite>();
        this.AllBelow(sprites, inactive: true);
        foreach (var sprite in sprites)
        {
            sprite.Scale *= scaleFactor;
            if (correctPositions) sprite.Transform.LocalPosition *= scaleFactor;
        }
    }
}
