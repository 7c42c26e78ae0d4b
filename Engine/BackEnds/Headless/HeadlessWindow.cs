using System.Numerics;

namespace Engine;

/// <summary>A window that only the host moves.</summary>
internal sealed class HeadlessWindow : IWindowBackEnd
{
    private WindowState state = new(1024, 768, false, false, false);

    internal ref WindowState State => ref state;

    /// <summary>The display's size; as large as the window while there is none.</summary>
    internal Vector2? Display { get; set; }

    /// <summary>What the next frame finds at mouse and keys.</summary>
    internal Action<InputSnapshot>? Input { get; set; }

    public WindowState Poll(InputSnapshot into)
    {
        Input?.Invoke(into);
        var now = state;
        state.CloseRequested = false;
        return now;
    }

    public void SetSize(int w, int h) => (state.Width, state.Height) = (w, h);
    public void FullScreen(bool on) => state.FullScreen = on;
    public void SetTitle(string title) { }
    public void Hide() { }
    public void SetIcon(int side, ReadOnlySpan<byte> rgba) { }
    public string ClipboardText { get; set; } = "";
    public RectInt? TextField { get; set; }
    public bool KeepsAwake { get; set; }
    public bool Open(string address) => false;
    public float Dpi => 0;
    public Vector2 DisplaySize => Display ?? new(state.Width, state.Height);
}
