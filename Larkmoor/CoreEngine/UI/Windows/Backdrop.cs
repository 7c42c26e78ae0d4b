namespace Larkmoor;

/// <summary>Fills the screen behind a window with a soft picture of what was to be seen before it opened, and keeps the pointer from all that.</summary>
public sealed class Backdrop : SceneComponent
{
    /// <summary>The picture's height in pixels: it is so soft that more would not be seen.</summary>
    private const int Height = 192;

    private PictureWidget widget = null!;
    private RenderTarget? picture;
    private Material? covering;

    protected override void WhenCreated()
    {
        widget = SceneObject.Need<PictureWidget>();
        SceneObject.Need<BoxCollider>();
        widget.FitCollider = true;
    }

    /// <summary>Each time the window appears. It is not in the picture: nothing of it has been drawn yet.</summary>
    protected override void WhenEnabled()
    {
        if (SceneObject.ViewController() is { IsVisible: false }) return;
        picture?.DestroyNow();
        var width = Height * Screen.Width / Screen.Height;
        var (whole, half) = (new RenderTarget(width * 2, Height * 2), new RenderTarget(width, Height));
        picture = new RenderTarget(width, Height);
        var soften = new Material(Shader.Find("Backdrop")!);
        Rendering.Snapshot(whole);
        Rendering.Copy(whole.AsTexture, half, soften, 0);
        Rendering.Copy(half.AsTexture, picture, soften, 1);
        foreach (EngineObject used in (ReadOnlySpan<EngineObject>)[whole, half, soften]) used.DestroyNow();
        widget.Texture = picture.AsTexture;
        (covering ??= new Material(Shader.Find("Copy")!)).MainTexture = picture.AsTexture;
    }

    /// <summary>Once it has faded in it replaces all that lies behind, which then costs nothing any more.</summary>
    protected override void EachFrameLate()
    {
        if (widget.FinalAlpha >= 1 != (widget.Material == covering)) widget.Material = widget.FinalAlpha >= 1 ? covering : null;
    }

    protected override void WhenDestroyed()
    {
        picture?.DestroyNow();
        covering?.DestroyNow();
    }
}
