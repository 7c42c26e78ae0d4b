/*
 * Holds one list of simulated fingers, which calls change between frames and Tell copies into the
 * frame's snapshot. Tell then ages the list, so a finger put down once shows as Began, then as
 * Stationary until changed.
 */
using System.Numerics;

namespace Engine;

/// <summary>Fingers on the screen of a headless game. What is set here counts from the next frame.</summary>
public sealed class FakeTouches
{
    private readonly List<Touch> touches = [];

    internal FakeTouches() { }

    public void Down(int finger, Vector2 position) => touches.Add(new Touch(finger, TouchPhase.Began, position));
    public void MoveTo(int finger, Vector2 position) => Change(finger, TouchPhase.Moved, position);
    public void Up(int finger) => Change(finger, TouchPhase.Ended, null);

    /// <summary>The system takes the touch away.</summary>
    public void Cancel(int finger) => Change(finger, TouchPhase.Cancelled, null);

    private void Change(int finger, TouchPhase phase, Vector2? position)
    {
        var i = touches.FindIndex(t => t.Finger == finger);
        if (i < 0) throw new InvalidOperationException($"Finger {finger} is not on the screen.");
        // The latest call before a frame replaces the phase; without a position the finger stays
        // where it was.
        touches[i] = new Touch(finger, phase, position ?? touches[i].Position);
    }

    internal void Tell(InputSnapshot into)
    {
        touches.Sort(static (a, b) => a.Finger.CompareTo(b.Finger));
        into.Touches.Clear();
        into.Touches.AddRange(touches);
        // Only after the copy, so that a lifted finger is still seen for one frame.
        touches.RemoveAll(static t => t.Phase is TouchPhase.Ended or TouchPhase.Cancelled);
        for (var i = 0; i < touches.Count; i++) touches[i] = touches[i] with { Phase = TouchPhase.Stationary };
    }
}
