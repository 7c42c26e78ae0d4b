using System.Numerics;
using System.Text;

namespace Engine;

/// <summary>
/// Deals what the devices did out to the frames, in its order. A frame sees each button, key and finger change once at most, and in the place where it
/// did; what comes too soon for that waits for the next one. Places are pixels of the window, counted from its upper left.
/// </summary>
internal sealed class InputQueue
{
    private enum What { Move, Button, Wheel, Key, Text, Finger, LetGo }

    private readonly record struct Happening(What What, int Which, bool Down, Vector2 Place, TouchPhase Phase = default, float Notches = 0, string Text = "")
    {
        internal bool IsMove => What == What.Move || What == What.Finger && Phase == TouchPhase.Moved;
    }

    private readonly Queue<Happening> waiting = [];
    private readonly StringBuilder typed = new();
    private readonly HashSet<KeyCode> keys = [], changedKeys = [];
    private readonly List<Touch> touches = [];
    private readonly bool[] buttons = new bool[3], changedButtons = new bool[3];
    private Happening? latestMove;
    private Vector2 mouse;
    private float wheel;
    private int presses;

    // What the frame has seen that some of the rest must not share with it.
    private bool clicked, keyWentDown, fingerLeft, letGo;

    /// <summary>Something waits that the player wants an answer to; a pointer that only moves does not.</summary>
    internal bool IsPressing => presses > 0;

    internal void Move(Vector2 to) => Add(new Happening(What.Move, 0, false, to));
    internal void Press(MouseButton button, bool down, Vector2 at) => Add(new Happening(What.Button, (int)button, down, at));

    /// <summary>Takes the mouse's buttons out of the player's hand, who has gone to another window: their release will not be told.</summary>
    internal void LetGo() => Add(new Happening(What.LetGo, 0, false, default));
    internal void Turn(float notches) => Add(new Happening(What.Wheel, 0, false, default, Notches: notches));
    internal void Press(KeyCode key, bool down) => Add(new Happening(What.Key, (int)key, down, default));
    internal void Type(string text) => Add(new Happening(What.Text, 0, false, default, Text: text));
    internal void Touch(int finger, TouchPhase phase, Vector2 at) => Add(new Happening(What.Finger, finger, false, at, phase));

    private void Add(in Happening next)
    {
        if (latestMove is { } before)
        {
            latestMove = null;
            // Of a movement only its end counts.
            if (!next.IsMove || before.What != next.What || before.Which != next.Which) waiting.Enqueue(before);
        }
        if (next.IsMove)
        {
            latestMove = next;
            return;
        }
        waiting.Enqueue(next);
        presses++;
    }

    /// <summary>Fills in what the next frame sees.</summary>
    internal void Deal(InputSnapshot into, int windowHeight)
    {
        Array.Clear(changedButtons);
        changedKeys.Clear();
        typed.Clear();
        touches.RemoveAll(static t => HasLeft(t.Phase));
        for (var i = 0; i < touches.Count; i++) touches[i] = touches[i] with { Phase = TouchPhase.Stationary };
        (clicked, keyWentDown, fingerLeft, letGo, wheel) = (false, false, false, false, 0);

        if (latestMove is { } move) waiting.Enqueue(move);
        latestMove = null;
        while (waiting.TryPeek(out var next) && Fits(next))
        {
            Take(waiting.Dequeue());
            if (!next.IsMove) presses--;
        }

        into.HasMouse = true;
        into.MousePosition = InPicture(mouse);
        into.Wheel = wheel;
        buttons.CopyTo(into.Buttons, 0);
        into.LetGo |= letGo;
        into.Keys.Clear();
        foreach (var key in keys) into.Keys.Add(key);  // a union would leave garbage
        into.Typed = typed.Length == 0 ? "" : typed.ToString();
        into.Touches.Clear();
        foreach (var touch in touches) into.Touches.Add(touch with { Position = InPicture(touch.Position) });

        Vector2 InPicture(Vector2 p) => new(p.X - Screen.Picture.X, windowHeight - p.Y - Screen.Picture.Y);
    }

    private bool Fits(in Happening next) => next.What switch
    {
        What.Move => !clicked || next.Place == mouse,
        // Fingers and mouse do not share a frame: while there are fingers, nobody asks for the mouse.
        What.Button => !changedButtons[next.Which] && (!clicked || next.Place == mouse) && !fingerLeft && !letGo,
        What.LetGo => !clicked,
        // One key at a time, so that letters and the keys that change them keep their order. None goes up with it: it may be Ctrl.
        What.Key => !keyWentDown && !changedKeys.Contains((KeyCode)next.Which),
        What.Finger when next.Phase == TouchPhase.Began => !fingerLeft && !clicked,
        What.Finger => IndexOf(next.Which) is var i && (i < 0 || touches[i].Phase != TouchPhase.Began),
        _ => true,
    };

    private void Take(in Happening next)
    {
        switch (next.What)
        {
            case What.Move: mouse = next.Place; break;
            case What.Wheel: wheel += next.Notches; break;
            case What.Text: typed.Append(next.Text); break;
            case What.Button:
                mouse = next.Place;
                clicked = changedButtons[next.Which] = true;
                buttons[next.Which] = next.Down;
                break;
            case What.LetGo:
                letGo = buttons.AsSpan().Contains(true);
                Array.Clear(buttons);
                break;
            case What.Key:
                changedKeys.Add((KeyCode)next.Which);
                keyWentDown |= next.Down;
                _ = next.Down ? keys.Add((KeyCode)next.Which) : keys.Remove((KeyCode)next.Which);
                break;
            case What.Finger:
                var i = IndexOf(next.Which);
                var touch = new Touch(next.Which, next.Phase, next.Place);
                if (i >= 0) touches[i] = touch;
                else if (next.Phase == TouchPhase.Began)
                {
                    touches.Add(touch);
                    touches.Sort(static (a, b) => a.Finger.CompareTo(b.Finger));
                }
                fingerLeft |= HasLeft(next.Phase);
                break;
        }
    }

    private int IndexOf(int finger)
    {
        for (var i = 0; i < touches.Count; i++)
            if (touches[i].Finger == finger) return i;
        return -1;
    }

    private static bool HasLeft(TouchPhase phase) => phase is TouchPhase.Ended or TouchPhase.Cancelled;
}
