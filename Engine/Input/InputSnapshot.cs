using System.Numerics;

namespace Engine;

/// <summary>Raw input of one frame as the window gives it; positions are screen pixels counted from the bottom left.</summary>
public sealed class InputSnapshot
{
    public bool HasMouse;
    public Vector2 MousePosition;
    public float Wheel;
    public readonly bool[] Buttons = new bool[3];

    /// <summary>The buttons were not released: the window was left with them held down. Stays until a frame has heard of it, since none runs while it is minimised.</summary>
    public bool LetGo;
    public readonly HashSet<KeyCode> Keys = [];
    public string Typed = "";
    public readonly List<Touch> Touches = [];
}

public enum MouseButton { Left, Right, Middle }

public enum TouchPhase { Began, Moved, Stationary, Ended, Cancelled }

public record struct Touch(int Finger, TouchPhase Phase, Vector2 Position);

public enum KeyCode
{
    None, Escape, Enter, Tab, Backspace, Delete, Insert, Home, End, PageUp, PageDown, Left, Right, Up, Down, Space,
    LeftShift, RightShift, LeftControl, RightControl, LeftAlt, RightAlt, Pause, Print,
    Alpha0 = 48, Alpha1, Alpha2, Alpha3, Alpha4, Alpha5, Alpha6, Alpha7, Alpha8, Alpha9,
    A = 65, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Keypad0 = 96, Keypad1, Keypad2, Keypad3, Keypad4, Keypad5, Keypad6, Keypad7, Keypad8, Keypad9,
    KeypadPlus, KeypadMinus, KeypadMultiply, KeypadDivide, KeypadPeriod, KeypadEnter,
    F1 = 112, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Plus = 130, Minus, Comma, Period, Slash, Backslash, Semicolon, Quote, LeftBracket, RightBracket, BackQuote,
}
