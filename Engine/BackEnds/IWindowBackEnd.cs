using System.Numerics;

namespace Engine;

/// <summary>Sizes are pixels.</summary>
public record struct WindowState(int Width, int Height, bool Minimised, bool CloseRequested, bool FullScreen);

public interface IWindowBackEnd
{
    /// <summary>Takes what happened at the window since the last call. Positions count from the lower left of <see cref="Screen.Picture"/>.</summary>
    WindowState Poll(InputSnapshot into);
    void SetSize(int w, int h);
    void FullScreen(bool on);
    void SetTitle(string title);
    string ClipboardText { get; set; }

    /// <summary>Pixels an inch; 0 when the display does not say.</summary>
    float Dpi { get; }

    /// <summary>The whole display in pixels.</summary>
    Vector2 DisplaySize { get; }
}
