namespace Larkmoor.UI;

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

    /// <summary>Takes the picture each time the window appears, before anything of the window itself is drawn.</summary>
    protected override void WhenEnabled()
    {
        if (SceneObject.ViewController() is { IsVisible: false }) return;
        picture?.DestroyNow();
        picture = NewPicture();
        TakePictureOfWhatStays(picture, SceneObject.SceneLayer()?.mainCamera?.Depth ?? float.MaxValue);
        widget.Texture = picture.AsTexture;
        (covering ??= new Material(Shader.Find("Copy")!)).MainTexture = picture.AsTexture;
    }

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

    /// <summary>Leaves out windows that make room for this one: they would stay behind it as ghosts, and dim the scene once more.</summary>
    private static void TakePictureOfWhatStays(RenderTarget picture, float depth)
    {
        using var leaving = Pooled<UIPanel>.Take();
        foreach (var window in InstancesManager.WindowsManager.GetAllWindows())
        {
            if (window.IsVisible || !window.SceneObject.ActiveInScene) continue;
            using var panels = Pooled<UIPanel>.Take();
            window.SceneObject.AllBelow(panels.List);
            leaving.List.AddRange(panels.List);
        }
        foreach (var panel in leaving.List) panel.LeftOut = true;
        TakePicture(picture, depth);
        foreach (var panel in leaving.List) panel.LeftOut = false;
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
