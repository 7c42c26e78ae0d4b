using System.Numerics;

namespace Engine;

/// <summary>What the player's devices do, the same during a whole frame. Positions are screen pixels counted from the bottom left.</summary>
public static class RawInput
{
    private const float FirstRepeat = 0.45f, NextRepeat = 0.035f;

    private static readonly bool[] buttons = new bool[3], buttonsBefore = new bool[3];
    private static readonly bool[] keys = new bool[256], keysBefore = new bool[256];
    private static readonly List<Touch> touches = [];
    private static readonly List<KeyCode> pressed = [];
    private static KeyCode lastKey;
    private static float repeatAt;

    /// <summary>Fingers in order; one that was lifted is listed once more.</summary>
    public static IReadOnlyList<Touch> Touches => touches;
    public static bool HasMouse { get; private set; }
    public static Vector2 MousePosition { get; private set; }

    /// <summary>1 for each notch, positive away from the player.</summary>
    public static float Wheel { get; private set; }

    /// <summary>Text entered in this frame, with all that keyboard layout and input method made of the keys.</summary>
    public static string Typed { get; private set; } = "";

    /// <summary>The first finger counts as the left mouse button.</summary>
    public static bool TouchesActAsMouse { get; set; } = true;

    /// <summary>Buttons that went up in this frame did so because the window was left, which is no click.</summary>
    internal static bool LetGo { get; private set; }

    public static bool Held(MouseButton b) => buttons[(int)b];
    public static bool WentDown(MouseButton b) => buttons[(int)b] && !buttonsBefore[(int)b];
    public static bool WentUp(MouseButton b) => !buttons[(int)b] && buttonsBefore[(int)b];
    public static bool Held(KeyCode k) => keys[(int)k];
    public static bool WentDown(KeyCode k) => keys[(int)k] && !keysBefore[(int)k];

    /// <summary>Keys that went down in this frame, and the latest one again each time it repeats.</summary>
    internal static IReadOnlyList<KeyCode> Pressed => pressed;

    internal static void Take(InputSnapshot now)
    {
        buttons.CopyTo(buttonsBefore, 0);
        keys.CopyTo(keysBefore, 0);
        Array.Clear(keys);
        foreach (var key in now.Keys) keys[(int)key] = true;
        now.Buttons.CopyTo(buttons, 0);
        touches.Clear();
        touches.AddRange(now.Touches);
        (HasMouse, Wheel, Typed, LetGo, now.LetGo) = (now.HasMouse, now.Wheel, now.Typed, now.LetGo, false);
        if (now.HasMouse) MousePosition = now.MousePosition;
        if (TouchesActAsMouse && touches.Count > 0)
        {
            MousePosition = touches[0].Position;
            buttons[(int)MouseButton.Left] = touches[0].Phase is not (TouchPhase.Ended or TouchPhase.Cancelled);
        }
        pressed.Clear();
        foreach (var key in now.Keys)
        {
            if (keysBefore[(int)key]) continue;
            pressed.Add(key);
            (lastKey, repeatAt) = (key, Clock.RealTime + FirstRepeat);
        }
        if (!keys[(int)lastKey] || Clock.RealTime < repeatAt) return;
        pressed.Add(lastKey);
        repeatAt = Clock.RealTime + NextRepeat;
    }
}
