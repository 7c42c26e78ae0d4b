using System.Numerics;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>Puts what the window library tells of mouse, keyboard and fingers into the queue for the frames.</summary>
internal sealed unsafe class DesktopInput
{
    private readonly KeyCode[] held = new KeyCode[(int)SDL_Scancode.SDL_SCANCODE_COUNT];
    private readonly List<(SDL_TouchID, SDL_FingerID)?> fingers = [];

    /// <summary>Buttons that were held when the window was left, as the library believes them to be until it hears of a release.</summary>
    private SDL_MouseButtonFlags heldOutside;

    /// <summary>Those of them that have been released elsewhere: the library keeps their next press to itself.</summary>
    private SDL_MouseButtonFlags releasedOutside;
    private bool isInFront;

    internal InputQueue Queue { get; } = new();

    /// <summary>The window's size, in pixels.</summary>
    internal Vector2 Size { get; set; }

    /// <summary>Pixels for each unit in which the system measures the window.</summary>
    internal float Density { get; set; } = 1;

    /// <summary>To be called before the library starts.</summary>
    internal static void Prepare()
    {
        // Fingers are fingers and pens are mice; by itself the library makes both of each.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        SDL_SetHint(SDL_HINT_PEN_TOUCH_EVENTS, "0"u8);
        // The click that brings the window to the front counts like any other.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8);
        if (OperatingSystem.IsLinux()) PointerCopies.Refuse();
    }

    internal void Take(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION when e.motion.which != SDL_TOUCH_MOUSEID:
                Queue.Move(new Vector2(e.motion.x, e.motion.y) * Density);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when e.button.which != SDL_TOUCH_MOUSEID:
                if (ButtonOf(e.button.Button) is { } button) Press(button, e.button);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST or SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
                Queue.LetGo();
                heldOutside = SDL_GetMouseState(null, null);
                isInFront = false;
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                isInFront = true;
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL when e.wheel.y != 0:
                Queue.Turn(e.wheel.y);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP when !e.key.repeat:
                Press(ref held[(int)e.key.scancode], e.key.down ? KeyOf(e.key.key) : KeyCode.None);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT when e.text.GetText() is { Length: > 0 } text:
                Queue.Type(text);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN or SDL_EventType.SDL_EVENT_FINGER_MOTION or SDL_EventType.SDL_EVENT_FINGER_UP or SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                Touch(e.tfinger);
                break;
        }
    }

    /// <summary>Looks whether the player has let go of a button outside.</summary>
    internal void FollowOutside()
    {
        if (heldOutside == 0) return;
        var released = heldOutside & ~SDL_GetGlobalMouseState(null, null);
        heldOutside &= ~released;
        releasedOutside |= released;
    }

    private void Press(MouseButton button, in SDL_MouseButtonEvent e)
    {
        var (place, flag) = (new Vector2(e.x, e.y) * Density, (SDL_MouseButtonFlags)(1 << ((int)e.Button - 1)));
        if (!e.down && isInFront && releasedOutside.HasFlag(flag)) Queue.Press(button, true, place);
        heldOutside &= ~flag;
        releasedOutside &= ~flag;
        Queue.Press(button, e.down, place);
    }

    /// <summary>Reports a key as pressed, or as released with None. What it stood for when it went down is what goes up, whatever the layout is by then.</summary>
    private void Press(ref KeyCode held, KeyCode key)
    {
        if (held != KeyCode.None) Queue.Press(held, false);
        if (key != KeyCode.None) Queue.Press(key, true);
        held = key;
    }

    private void Touch(in SDL_TouchFingerEvent e)
    {
        // A touchpad moves the mouse.
        if (SDL_GetTouchDeviceType(e.touchID) is SDL_TouchDeviceType.SDL_TOUCH_DEVICE_INDIRECT_ABSOLUTE or SDL_TouchDeviceType.SDL_TOUCH_DEVICE_INDIRECT_RELATIVE) return;
        var name = (e.touchID, e.fingerID);
        var phase = e.type switch
        {
            SDL_EventType.SDL_EVENT_FINGER_DOWN => TouchPhase.Began,
            SDL_EventType.SDL_EVENT_FINGER_MOTION => TouchPhase.Moved,
            SDL_EventType.SDL_EVENT_FINGER_UP => TouchPhase.Ended,
            _ => TouchPhase.Cancelled,
        };
        var finger = fingers.IndexOf(name);
        if (finger < 0)
        {
            if (phase != TouchPhase.Began) return;
            finger = fingers.IndexOf(null);
            if (finger < 0)
            {
                finger = fingers.Count;
                fingers.Add(null);
            }
            fingers[finger] = name;
        }
        if (phase is TouchPhase.Ended or TouchPhase.Cancelled) fingers[finger] = null;
        Queue.Touch(finger, phase, new Vector2(e.x, e.y) * Size);
    }

    private static MouseButton? ButtonOf(SDLButton button) => button switch
    {
        SDLButton.SDL_BUTTON_LEFT => MouseButton.Left,
        SDLButton.SDL_BUTTON_RIGHT => MouseButton.Right,
        SDLButton.SDL_BUTTON_MIDDLE => MouseButton.Middle,
        _ => null,
    };

    /// <summary>The game's name for a key, by the letter that the player's keyboard layout has on it.</summary>
    private static KeyCode KeyOf(SDL_Keycode key) => key switch
    {
        >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z => KeyCode.A + (int)(key - SDL_Keycode.SDLK_A),
        >= SDL_Keycode.SDLK_0 and <= SDL_Keycode.SDLK_9 => KeyCode.Alpha0 + (int)(key - SDL_Keycode.SDLK_0),
        >= SDL_Keycode.SDLK_F1 and <= SDL_Keycode.SDLK_F12 => KeyCode.F1 + (int)(key - SDL_Keycode.SDLK_F1),
        SDL_Keycode.SDLK_KP_0 => KeyCode.Keypad0,
        >= SDL_Keycode.SDLK_KP_1 and <= SDL_Keycode.SDLK_KP_9 => KeyCode.Keypad1 + (int)(key - SDL_Keycode.SDLK_KP_1),
        SDL_Keycode.SDLK_ESCAPE or SDL_Keycode.SDLK_AC_BACK => KeyCode.Escape,
        SDL_Keycode.SDLK_RETURN => KeyCode.Enter,
        SDL_Keycode.SDLK_TAB => KeyCode.Tab,
        SDL_Keycode.SDLK_BACKSPACE => KeyCode.Backspace,
        SDL_Keycode.SDLK_DELETE => KeyCode.Delete,
        SDL_Keycode.SDLK_INSERT => KeyCode.Insert,
        SDL_Keycode.SDLK_HOME => KeyCode.Home,
        SDL_Keycode.SDLK_END => KeyCode.End,
        SDL_Keycode.SDLK_PAGEUP => KeyCode.PageUp,
        SDL_Keycode.SDLK_PAGEDOWN => KeyCode.PageDown,
        SDL_Keycode.SDLK_LEFT => KeyCode.Left,
        SDL_Keycode.SDLK_RIGHT => KeyCode.Right,
        SDL_Keycode.SDLK_UP => KeyCode.Up,
        SDL_Keycode.SDLK_DOWN => KeyCode.Down,
        SDL_Keycode.SDLK_SPACE => KeyCode.Space,
        SDL_Keycode.SDLK_LSHIFT => KeyCode.LeftShift,
        SDL_Keycode.SDLK_RSHIFT => KeyCode.RightShift,
        SDL_Keycode.SDLK_LCTRL => KeyCode.LeftControl,
        SDL_Keycode.SDLK_RCTRL => KeyCode.RightControl,
        SDL_Keycode.SDLK_LGUI when OperatingSystem.IsMacOS() => KeyCode.LeftControl,  // a Mac copies and pastes with Command
        SDL_Keycode.SDLK_RGUI when OperatingSystem.IsMacOS() => KeyCode.RightControl,
        SDL_Keycode.SDLK_LALT => KeyCode.LeftAlt,
        SDL_Keycode.SDLK_RALT => KeyCode.RightAlt,
        SDL_Keycode.SDLK_PAUSE => KeyCode.Pause,
        SDL_Keycode.SDLK_PRINTSCREEN => KeyCode.Print,
        SDL_Keycode.SDLK_KP_PLUS => KeyCode.KeypadPlus,
        SDL_Keycode.SDLK_KP_MINUS => KeyCode.KeypadMinus,
        SDL_Keycode.SDLK_KP_MULTIPLY => KeyCode.KeypadMultiply,
        SDL_Keycode.SDLK_KP_DIVIDE => KeyCode.KeypadDivide,
        SDL_Keycode.SDLK_KP_PERIOD => KeyCode.KeypadPeriod,
        SDL_Keycode.SDLK_KP_ENTER => KeyCode.KeypadEnter,
        SDL_Keycode.SDLK_PLUS or SDL_Keycode.SDLK_EQUALS => KeyCode.Plus,
        SDL_Keycode.SDLK_MINUS => KeyCode.Minus,
        SDL_Keycode.SDLK_COMMA => KeyCode.Comma,
        SDL_Keycode.SDLK_PERIOD => KeyCode.Period,
        SDL_Keycode.SDLK_SLASH => KeyCode.Slash,
        SDL_Keycode.SDLK_BACKSLASH => KeyCode.Backslash,
        SDL_Keycode.SDLK_SEMICOLON => KeyCode.Semicolon,
        SDL_Keycode.SDLK_APOSTROPHE => KeyCode.Quote,
        SDL_Keycode.SDLK_LEFTBRACKET => KeyCode.LeftBracket,
        SDL_Keycode.SDLK_RIGHTBRACKET => KeyCode.RightBracket,
        SDL_Keycode.SDLK_GRAVE => KeyCode.BackQuote,
        _ => KeyCode.None,
    };
}
