using System.Numerics;
using System.Text;
using Raylib_cs;

namespace Engine;

/// <summary>The program's window with its mouse and keyboard.</summary>
internal sealed class DesktopWindow : IWindowBackEnd, IDisposable
{
    private const int SmallestWidth = 640, SmallestHeight = 360;
    private static readonly (KeyboardKey Raylib, KeyCode Key)[] keys = MapKeys();
    private static readonly MouseButtonMap[] buttons =
        [new(Raylib_cs.MouseButton.Left, MouseButton.Left), new(Raylib_cs.MouseButton.Right, MouseButton.Right), new(Raylib_cs.MouseButton.Middle, MouseButton.Middle)];
    private readonly record struct MouseButtonMap(Raylib_cs.MouseButton Raylib, MouseButton Button);
    private readonly StringBuilder typed = new();

    internal DesktopWindow(string title, int width, int height)
    {
        RaylibLog.Quieten();
        using var reasons = RaylibLog.Collect();
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | ConfigFlags.AlwaysRunWindow);
        Raylib.InitWindow(width, height, title);
        Raylib.SetWindowMinSize(SmallestWidth, SmallestHeight);
        Raylib.SetExitKey(KeyboardKey.Null);
    }

    public WindowState Poll(InputSnapshot into)
    {
        Raylib.PollInputEvents();
        var (width, height) = (Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        var mouse = Raylib.GetMousePosition() * ((float)width / Math.Max(Raylib.GetScreenWidth(), 1));
        into.HasMouse = true;
        into.MousePosition = new Vector2(mouse.X - Screen.Picture.X, height - mouse.Y - Screen.Picture.Y);
        into.Wheel = Raylib.GetMouseWheelMove();
        foreach (var (raylib, button) in buttons) into.Buttons[(int)button] = Raylib.IsMouseButtonDown(raylib);
        into.Keys.Clear();
        foreach (var (raylib, key) in keys)
            if (Raylib.IsKeyDown(raylib)) into.Keys.Add(key);
        // A key that was let go within the same frame was pressed all the same.
        for (var pressed = Raylib.GetKeyPressed(); pressed != 0; pressed = Raylib.GetKeyPressed())
            if (Array.Find(keys, k => (int)k.Raylib == pressed) is { Key: not KeyCode.None } found) into.Keys.Add(found.Key);
        typed.Clear();
        for (var c = Raylib.GetCharPressed(); c != 0; c = Raylib.GetCharPressed())
            if (Rune.IsValid(c)) typed.Append(new Rune(c));
        into.Typed = typed.Length == 0 ? "" : typed.ToString();
        return new WindowState(width, height, Raylib.IsWindowMinimized(), Raylib.WindowShouldClose(), Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode));
    }

    public void SetSize(int w, int h) => Raylib.SetWindowSize(w, h);

    public void FullScreen(bool on)
    {
        if (on != Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode)) Raylib.ToggleBorderlessWindowed();
    }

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
