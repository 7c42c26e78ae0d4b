namespace Larkmoor.Frame;

/// <summary>On a camera: shows what it drew in a widget.</summary>
public sealed class ScreenCapturer : MonoBehaviourEx
{
    public PictureWidget? screenShot;

    private bool waitingForScreenShot;

    /// <summary>Takes the picture once the camera has drawn.</summary>
    public void Capture() => waitingForScreenShot = true;

    public void CleanUp()
    {
        if (screenShot?.Texture is { } picture) picture.DestroyNow();
    }

    protected override void AfterRender(Camera camera)
    {
        if (!waitingForScreenShot) return;
        waitingForScreenShot = false;
        var picture = new Texture(Screen.Width, Screen.Height, PixelFormat.Rgb24);
        picture.ReadScreen(new Rect(0, 0, Screen.Width, Screen.Height));
        picture.Apply();
        screenShot?.Texture = picture;
    }
}
