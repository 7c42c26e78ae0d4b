namespace Larkmoor.UI;

/// <summary>Fills the screen behind a window with a soft picture of what was to be seen before it opened, and keeps the pointer from all that.</summary>
public sealed class Backdrop : SceneComponent
{
    /// <summary>The picture's height in pixels: it is so soft that more would not be seen.</summary>
    private const int Height = 192;

    /// <summary>The backdrops on the screen, the latest last.</summary>
    private static readonly List<Backdrop> shown = [];

    private PictureWidget widget = null!;
    private RenderTarget? picture;
    private Material? covering;

    protected override void WhenCreated()
    {
        widget = SceneObject.Need<PictureWidget>();
        SceneObject.Need<BoxCollider>();
        widget.FitCollider = true;
    }

    /// <summary>Takes the picture each time the window appears, before anything of the window itself is drawn.</summary>
    protected override void WhenEnabled()
    {
        if (SceneObject.ViewController() is { IsVisible: false }) return;
        picture?.DestroyNow();
        picture = NewPicture();
        // A window that makes room for this one must not stay behind it as a ghost, nor dim the scene once more.
        if (shown is [.., { picture: { } before } last] && last.SceneObject.ViewController() is { State: ViewController.WindowState.Hiding })
            Rendering.Copy(before.AsTexture, picture);
        else TakePicture(picture, SceneObject.SceneLayer()?.mainCamera?.Depth ?? float.MaxValue);
        shown.Add(this);
        widget.Texture = picture.AsTexture;
        (covering ??= new Material(Shader.Find("Copy")!)).MainTexture = picture.AsTexture;
    }

    protected override void WhenDisabled() => shown.Remove(this);

    /// <summary>Covers the scene completely once the backdrop has faded in, so that nothing behind it is drawn any more.</summary>
    protected override void EachFrameLate()
    {
        if (widget.FinalAlpha >= 1 != (widget.Material == covering)) widget.Material = widget.FinalAlpha >= 1 ? covering : null;
    }

    protected override void WhenDestroyed()
    {
        picture?.DestroyNow();
        covering?.DestroyNow();
    }

    /// <summary>Takes a picture that nobody sees. The first one is slow, since its shaders are compiled for it.</summary>
    public static void Rehearse()
    {
        var picture = NewPicture();
        TakePicture(picture, float.MaxValue);
        picture.DestroyNow();
    }

    private static RenderTarget NewPicture() => new(Height * Screen.Width / Screen.Height, Height);

    /// <param name="depth">Of the window's camera: what lies over the windows, as the cover of a change of place, is not behind this one.</param>
    private static void TakePicture(RenderTarget picture, float depth)
    {
        var (whole, half) = (new RenderTarget(picture.Width * 2, picture.Height * 2), new RenderTarget(picture.Width, picture.Height));
        var soften = new Material(Shader.Find("Backdrop")!);
        Rendering.Snapshot(whole, depth);
        Rendering.Copy(whole.AsTexture, half, soften, 0);
        Rendering.Copy(half.AsTexture, picture, soften, 1);
        foreach (EngineObject used in (ReadOnlySpan<EngineObject>)[whole, half, soften]) used.DestroyNow();
    }
}
