namespace Larkmoor.Avatars;

/// <summary>
/// A camera that takes one picture. Two work together: the first sees the scene, the second what lies over it, with the first one's picture below, and
/// writes the file.
/// </summary>
public class ScreenshotMaker : MonoBehaviourEx
{
    public static bool IsEnabled => true;
    public static string Path => $"{App.PersistentFolder}/photo.png";

    /// <summary>The picture is taken, or could not be.</summary>
    public event Action? OnMakeScreenshot;

    /// <summary>Begins a photo. Without it, the photo is finished and written.</summary>
    public bool clearOldImage;

    /// <summary>In units, of which a large window has two pixels each.</summary>
    public Vector2 textureSize = new(1024, 768);
    public Camera? screenshotCamera;

    /// <summary>Shows what the first maker has seen.</summary>
    public PictureWidget? screenshotTexture;

    public RenderTarget? renderTexture { get; private set; }

    /// <summary>Whether the file shows this photo now.</summary>
    public bool IsSaved { get; private set; }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Init();
    }

    /// <summary>The object goes on when the picture is asked for.</summary>
    protected virtual void Init()
    {
        var (width, height) = ((int)(textureSize.X * Platformer.CurRetinaScale), (int)(textureSize.Y * Platformer.CurRetinaScale));
        renderTexture ??= new RenderTarget(width, height);
        renderTexture.Resize(width, height);
        renderTexture.Discard();
        (screenshotCamera!.Target, screenshotCamera.Enabled) = (renderTexture, false);
    }

    /// <param name="before">What the first maker has seen.</param>
    public void MakeScreenshot(ScreenshotMaker? before = null)
    {
        screenshotTexture?.Texture = before?.renderTexture?.AsTexture;
        SceneObject.SetSceneLayerRecursively();
        screenshotCamera!.CullingMask = 1 << SceneObject.Layer;
        SceneObject.Active = true;
        StartRoutine(Steps());
    }

    private IEnumerator<Wait> Steps()
    {
        for (var i = 0; i < 3; i++) yield return Wait.FrameEnd;  // texts and widgets take their places
        screenshotCamera!.Render();
        if (!clearOldImage) Save();
        Guard.Each(OnMakeScreenshot);
    }

    private void Save()
    {
        var picture = new Texture(renderTexture!.Width, renderTexture.Height, PixelFormat.Rgba32);
        picture.ReadFrom(renderTexture, new Rect(0, 0, renderTexture.Width, renderTexture.Height));
        var file = picture.ToPng();
        picture.DestroyNow();
        try
        {
            Files.Replace(Path, stream => stream.Write(file));
            IsSaved = true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Warn($"Failed to save screenshot: {e.Message}"); }
    }

    public void ClearCamera()
    {
        screenshotCamera?.Target = null;
        renderTexture?.Release();
    }

    protected override void WhenDestroyed()
    {
        ClearCamera();
        renderTexture?.DestroyNow();
        base.WhenDestroyed();
    }
}
