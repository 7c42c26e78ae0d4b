using System.Numerics;

namespace Engine;

/// <summary>What a frame has to know of the window. Sizes are pixels.</summary>
public record struct WindowState(int Width, int Height, bool Minimised, bool CloseRequested, bool FullScreen);

public interface IWindowBackEnd
{
    /// <summary>Takes what happened at the window since the last call. Positions count from the lower left of <see cref="Screen.Picture"/>.</summary>
    WindowState Poll(InputSnapshot into);
    void SetSize(int w, int h);
    void FullScreen(bool on);
    void SetTitle(string title);
    void Hide();

    /// <param name="rgba">A square, not premultiplied, top row first.</param>
    void SetIcon(int side, ReadOnlySpan<byte> rgba);
    string ClipboardText { get; set; }

    /// <summary>Where text is being written, in the picture; none while no field has the focus, and then no text comes.</summary>
    RectInt? TextField { set; }

    /// <summary>The display stays on although nobody touches anything.</summary>
    bool KeepsAwake { set; }

    /// <summary>Opens an address in the player's own program for it; false when there is none.</summary>
    bool Open(string address);

    /// <summary>Pixels an inch; 0 when the display does not say.</summary>
    float Dpi { get; }

    /// <summary>The whole display in pixels.</summary>
    Vector2 DisplaySize { get; }
}
