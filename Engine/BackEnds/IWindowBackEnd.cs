namespace Engine;

public record struct WindowState(int Width, int Height, bool Minimised, bool CloseRequested, bool FullScreen);

public interface IWindowBackEnd
{
    /// <summary>Takes what happened at the window since the last call.</summary>
    WindowState Poll(InputSnapshot into);
    void SetSize(int w, int h);
    void FullScreen(bool on);
    void SetTitle(string title);
    string ClipboardText { get; set; }
    float Dpi { get; }
}
