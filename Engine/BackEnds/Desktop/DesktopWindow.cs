using System.Diagnostics;
using System.Numerics;
using System.Text;
using Raylib_cs;

namespace Engine;

/// <summary>The program's window with its mouse and keyboard.</summary>
internal sealed class DesktopWindow : IWindowBackEnd, IDisposable
{
    internal const int SmallestWidth = 640, SmallestHeight = 360;
    private static readonly (KeyboardKey Raylib, KeyCode Key)[] keys = MapKeys();
    private static readonly (Raylib_cs.MouseButton Raylib, MouseButton Button)[] buttons =
        [(Raylib_cs.MouseButton.Left, MouseButton.Left), (Raylib_cs.MouseButton.Right, MouseButton.Right), (Raylib_cs.MouseButton.Middle, MouseButton.Middle)];

    // What happened since the last snapshot, so that a tap shorter than a frame is not lost.
    private readonly bool[] clicked = new bool[3];
    private readonly HashSet<KeyCode> struck = [];
    private readonly StringBuilder typed = new();
    private float wheel;
    private (int Width, int Height) sizeBefore;  // before it filled the display
    private bool closing;

    internal DesktopWindow(string title, int width, int height)
    {
        DriverMemory.Keep();
        RaylibLog.Quieten();
        using var reasons = RaylibLog.Collect();
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.HighDpiWindow | ConfigFlags.VSyncHint | ConfigFlags.AlwaysRunWindow);
        Raylib.InitWindow(width, height, title);
        Raylib.SetWindowMinSize(SmallestWidth, SmallestHeight);
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetMouseScale(1, 1);  // its own scale is wrong once the window has another size
    }

    public WindowState Poll(InputSnapshot into)
    {
        Listen();
        var (width, height) = (Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        var mouse = Raylib.GetMousePosition() * PixelsPerUnit;
        into.HasMouse = true;
        into.MousePosition = new Vector2(mouse.X - Screen.Picture.X, height - mouse.Y - Screen.Picture.Y);
        into.Wheel = wheel;
        foreach (var (raylib, button) in buttons) into.Buttons[(int)button] = clicked[(int)button] || Raylib.IsMouseButtonDown(raylib);
        into.Keys.Clear();
        foreach (var (raylib, key) in keys)
            if (struck.Contains(key) || Raylib.IsKeyDown(raylib)) into.Keys.Add(key);
        into.Typed = typed.Length == 0 ? "" : typed.ToString();
        var state = new WindowState(width, height, Raylib.IsWindowMinimized(), closing, Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode));
        Array.Clear(clicked);
        struck.Clear();
        typed.Clear();
        (wheel, closing) = (0, false);
        return state;
    }

    /// <summary>Passes time, but goes on listening to mouse and keys.</summary>
    internal void Wait(TimeSpan time)
    {
        for (var end = Stopwatch.GetTimestamp() + (long)(time.TotalSeconds * Stopwatch.Frequency); ; Listen())
        {
            var left = Stopwatch.GetElapsedTime(Stopwatch.GetTimestamp(), end);
            if (left <= TimeSpan.Zero) return;
            Thread.Sleep(left < listening ? left : listening);
        }
    }

    private static readonly TimeSpan listening = TimeSpan.FromMilliseconds(4);

    private void Listen()
    {
        Raylib.PollInputEvents();
        wheel += Raylib.GetMouseWheelMove();
        closing |= Raylib.WindowShouldClose();
        foreach (var (raylib, button) in buttons) clicked[(int)button] |= Raylib.IsMouseButtonPressed(raylib);
        for (var pressed = Raylib.GetKeyPressed(); pressed != 0; pressed = Raylib.GetKeyPressed())
            foreach (var (raylib, key) in keys)
                if ((int)raylib == pressed) struck.Add(key);
        for (var c = Raylib.GetCharPressed(); c != 0; c = Raylib.GetCharPressed())
            if (Rune.IsValid(c)) typed.Append(new Rune(c));
    }

    public void SetSize(int w, int h) => Raylib.SetWindowSize((int)(w / PixelsPerUnit), (int)(h / PixelsPerUnit));

    public void FullScreen(bool on)
    {
        if (on == Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode)) return;
        if (on) sizeBefore = (Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        Raylib.ToggleBorderlessWindowed();
        if (!on) SetSize(sizeBefore.Width, sizeBefore.Height);
    }

    /// <summary>Of the system's own measure for windows and mouse: only macOS does not count in pixels.</summary>
    private static float PixelsPerUnit => OperatingSystem.IsMacOS() ? Raylib.GetWindowScaleDPI().X : 1;

    public void SetTitle(string title) => Raylib.SetWindowTitle(title);

    public string ClipboardText
    {
        get => Raylib.GetClipboardText_();
        set => Raylib.SetClipboardText(value);
    }

    public float Dpi
    {
        get
        {
            var monitor = Raylib.GetCurrentMonitor();
            var millimetres = Raylib.GetMonitorPhysicalWidth(monitor);
            return millimetres <= 0 ? 0 : Raylib.GetMonitorWidth(monitor) * 25.4f / millimetres;
        }
    }

    public Vector2 DisplaySize
    {
        get
        {
            var monitor = Raylib.GetCurrentMonitor();
            return new Vector2(Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor));
        }
    }

    public void Dispose() => Raylib.CloseWindow();

    private static (KeyboardKey, KeyCode)[] MapKeys()
    {
        // Most keys have the same name on both sides.
        var other = new Dictionary<KeyCode, KeyboardKey>
        {
            [KeyCode.Pause] = KeyboardKey.Pause, [KeyCode.Print] = KeyboardKey.PrintScreen, [KeyCode.Quote] = KeyboardKey.Apostrophe,
            [KeyCode.BackQuote] = KeyboardKey.Grave, [KeyCode.Plus] = KeyboardKey.Equal,
            [KeyCode.KeypadPlus] = KeyboardKey.KpAdd, [KeyCode.KeypadMinus] = KeyboardKey.KpSubtract, [KeyCode.KeypadMultiply] = KeyboardKey.KpMultiply,
            [KeyCode.KeypadDivide] = KeyboardKey.KpDivide, [KeyCode.KeypadPeriod] = KeyboardKey.KpDecimal, [KeyCode.KeypadEnter] = KeyboardKey.KpEnter,
        };
        for (var i = 0; i <= 9; i++)
        {
            other[KeyCode.Alpha0 + i] = KeyboardKey.Zero + i;
            other[KeyCode.Keypad0 + i] = KeyboardKey.Kp0 + i;
        }
        var map = new List<(KeyboardKey, KeyCode)>();
        foreach (var key in Enum.GetValues<KeyCode>())
            if (key != KeyCode.None) map.Add((other.TryGetValue(key, out var raylib) ? raylib : Enum.Parse<KeyboardKey>(key.ToString()), key));
        return [.. map];
    }
}
