/*
 * Changes values over time from one shared list of running tweens. The public starters wrap a
 * target and its goal in a Motion and hand it to Start, which appends a Tween; the Advance without
 * parameters walks the list and gives each due tween its time. A Motion that needs a start value
 * reads it in Begin, and Apply sets the value for a share of the way, 1 being the end. Ending a
 * tween only clears its Running flag and the list is swept after the walk, so end actions may
 * start or cancel tweens meanwhile.
 */
using System.Numerics;

namespace Engine;

/// <summary>
/// Moves, fades and timed calls. They advance after the game's own per-frame code, the oldest first; nothing completes inside the call that started it.
/// </summary>
public static class Tweens
{
    /// <summary>
    /// Oldest first, as Start appends and RemoveAll keeps the order. Ended tweens stay listed until
    /// a walk of Advance removes them, so whoever reads the list has to check Running.
    /// </summary>
    private static readonly List<Tween> running = [];
    /// <summary>
    /// Raised before use, so the first tween has id 0: a zero id names a real tween, not none.
    /// </summary>
    private static int lastId = -1;

    public static Tween Move(SceneObject o, Vector3 to, float s) => Start(o, s, new Moving(o.Transform, to, false));
    public static Tween Move(SceneObject o, Axis axis, float to, float s) => Start(o, s, new MovingAxis(o.Transform, axis, to, Place.World));
    public static Tween MoveLocal(SceneObject o, Vector3 to, float s) => Start(o, s, new Moving(o.Transform, to, true));
    public static Tween MoveLocal(SceneObject o, Axis axis, float to, float s) => Start(o, s, new MovingAxis(o.Transform, axis, to, Place.Local));
    public static Tween Scale(SceneObject o, Vector3 to, float s) => Start(o, s, new Scaling(o.Transform, to));
    public static Tween Scale(SceneObject o, Axis axis, float to, float s) => Start(o, s, new MovingAxis(o.Transform, axis, to, Place.Size));

    /// <summary>Turns by an angle from where the object is; more than a full turn is fine.</summary>
    public static Tween Rotate(SceneObject o, Vector3 axis, float degrees, float s, bool local = true) => Start(o, s, new Turning(o.Transform, axis, degrees, local));

    public static Tween Along(SceneObject o, Course course, float s, bool local = false) => Start(o, s, new Following(o.Transform, course, local));

    /// <summary>
    /// Only the alpha is replaced; the rest comes from the colour of the moment, so other changes
    /// to it are kept.
    /// </summary>
    public static Tween Alpha(SceneSprite target, float to, float s) =>
        Start(target, s, new Changing<SceneSprite, float>(target, to, static t => t.Color.A, static (t, a) => t.Color = t.Color.WithAlpha(a)));
    public static Tween Alpha(UIWidget target, float to, float s) =>
        Start(target, s, new Changing<UIWidget, float>(target, to, static t => t.Alpha, static (t, a) => t.Alpha = a));
    public static Tween Alpha(UIPanel target, float to, float s) =>
        Start(target, s, new Changing<UIPanel, float>(target, to, static t => t.Alpha, static (t, a) => t.Alpha = a));
    public static Tween Tint(UIWidget w, Color to, float s) =>
        Start(w, s, new Changing<UIWidget, Color>(w, to, static t => t.Color, static (t, c) => t.Color = c));

    /// <summary>Hands out values of type float, Vector2, Vector3 or Color.</summary>
    public static Tween Value<T>(SceneObject? owner, T from, T to, float s, Action<T> step) where T : struct => Start(owner, s, new Stepping<T>(from, to, step));

    /// <summary>Runs an action after a time on the game's clock.</summary>
    public static Tween AfterSeconds(SceneObject? owner, float s, Action a) => Start(owner, s, Nothing.Instance).OnDone(a);

    /// <summary>Runs an action a number of frames later; with 1 in the next frame, wherever it was called.</summary>
    public static Tween AfterFrames(SceneObject? owner, int n, Action a) => Start(owner, 0, Nothing.Instance).DelayFrames(n).OnDone(a);

    /// <summary>Ends a tween where it is. On completing, its end action runs all the same.</summary>
    public static void Cancel(int id, bool complete = false)
    {
        for (var i = 0; i < running.Count; i++)
        {
            if (running[i].Id != id) continue;
            End(running[i], complete);
            return;
        }
    }

    /// <summary>Ends all tweens of an object; those of its children go on.</summary>
    public static void Cancel(SceneObject o, bool complete = false)
    {
        // The count is taken beforehand because completing may run actions that start tweens: new
        // ones of the same object would otherwise be ended too, without end if each starts the
        // next.
        for (int i = 0, count = running.Count; i < count; i++)
            if (BelongsTo(running[i], o)) End(running[i], complete);
    }

    /// <summary>Ends one tween if it belongs to the object.</summary>
    public static void Cancel(SceneObject o, int id)
    {
        for (var i = 0; i < running.Count; i++)
            if (running[i].Id == id && BelongsTo(running[i], o)) End(running[i], false);
    }

    /// <summary>Ends all that are not marked to survive; for the end of a scene.</summary>
    public static void Clear()
    {
        // Only the flag is cleared and no end action runs, so nothing changes the list during this
        // foreach.
        foreach (var tween in running)
            if (!tween.Survives) tween.Running = false;
    }

    public static void Pause(SceneObject o) => SetPaused(o, true);
    public static void Resume(SceneObject o) => SetPaused(o, false);

    /// <summary>
    /// Paused tweens count too; ended ones that are still listed do not.
    /// </summary>
    public static bool Any(SceneObject o)
    {
        foreach (var tween in running)
            if (BelongsTo(tween, o)) return true;
        return false;
    }

    internal static Tween Start(EngineObject? owner, float seconds, Motion motion)
    {
        var tween = new Tween(owner, seconds, motion, ++lastId);
        running.Add(tween);
        return tween;
    }

    internal static void Advance()
    {
        // What is started meanwhile waits for the next frame.
        var count = running.Count;
        var ended = false;
        for (var i = 0; i < count; i++)
        {
            var tween = running[i];
            // A tween whose BornIn is this frame gets no time yet, since the delta covers time
            // before its start.
            if (tween.Running && !tween.Paused && tween.BornIn < Clock.Frame) Advance(tween, tween.IsUnscaled ? Clock.RealDelta : Clock.Delta);
            // Also catches tweens cancelled since the last walk. One that is cancelled after its
            // turn may stay listed, ended, until the next walk.
            ended |= !tween.Running;
        }
        if (ended) running.RemoveAll(static t => !t.Running);
    }

    /// <summary>Advances one tween now; a sequence does so to hand the time that is left over to its next step.</summary>
    internal static void Advance(Tween tween, float delta)
    {
        // When the owner is gone the tween ends without its end action. HasOwner comes first
        // because a tween that never had an owner must go on.
        if (tween.HasOwner && !tween.Owner.Exists)
        {
            tween.Running = false;
            return;
        }
        try
        {
            tween.Advance(delta);
        }
        catch (Exception e)
        {
            // What throws is stopped, so it does not throw again every frame, and the tweens after
            // it still get their turn.
            tween.Running = false;
            Log.Exception(e);
        }
    }

    private static void End(Tween tween, bool complete)
    {
        if (!tween.Running) return;
        // The flag goes down before the end action runs: if that action cancels the same tween
        // again, the check above turns it away and the action does not run twice.
        tween.Running = false;
        if (complete) tween.Complete();
    }

    private static void SetPaused(SceneObject o, bool paused)
    {
        foreach (var tween in running)
            if (BelongsTo(tween, o)) tween.Paused = paused;
    }

    /// <summary>
    /// The owner may be the object or one of its components, such as a widget that is faded; both
    /// count as the object's.
    /// </summary>
    private static bool BelongsTo(Tween tween, SceneObject o) => tween.Running && (tween.Owner == o || tween.Owner is SceneComponent c && c.SceneObject == o);

    private enum Place { World, Local, Size }

    /// <summary>
    /// Changes nothing, for tweens that only wait. It holds no state, so one instance serves all of
    /// them.
    /// </summary>
    private sealed class Nothing : Motion
    {
        internal static readonly Nothing Instance = new();
        internal override void Apply(float share) { }
    }

    private sealed class Moving(Transform target, Vector3 to, bool local) : Motion
    {
        private Vector3 from;
        internal override void Begin() => from = local ? target.LocalPosition : target.Position;

        internal override void Apply(float share)
        {
            // At the end the goal itself is set, since the sum can miss it by a rounding error.
            // Otherwise the way is linear and not clamped: from 0 to 10, a share of 0.25 gives 2.5
            // and one of 1.1 gives 11.
            var place = share == 1 ? to : from + (to - from) * share;
            if (local) target.LocalPosition = place;
            else target.Position = place;
        }
    }

    private sealed class MovingAxis(Transform target, Axis axis, float to, Place place) : Motion
    {
        private float from;

        internal override void Begin() => from = Read()[(int)axis];

        internal override void Apply(float share)
        {
            // The whole vector is read anew at each step and one part of it replaced, so tweens on
            // the other axes can run beside this one.
            var value = Read();
            value[(int)axis] = share == 1 ? to : from + (to - from) * share;
            if (place == Place.World) target.Position = value;
            else if (place == Place.Local) target.LocalPosition = value;
            else target.LocalScale = value;
        }

        private Vector3 Read() => place switch { Place.World => target.Position, Place.Local => target.LocalPosition, _ => target.LocalScale };
    }

    private sealed class Scaling(Transform target, Vector3 to) : Motion
    {
        private Vector3 from;
        internal override void Begin() => from = target.LocalScale;
        internal override void Apply(float share) => target.LocalScale = share == 1 ? to : from + (to - from) * share;
    }

    private sealed class Turning(Transform target, Vector3 axis, float degrees, bool local) : Motion
    {
        private Quaternion from;
        internal override void Begin() => from = local ? target.LocalRotation : target.Rotation;

        internal override void Apply(float share)
        {
            // The angle is worked out from the start each time. A blend between two rotations
            // would lose full turns; here 720 degrees at a share of 0.25 are 180 degrees, or pi in
            // radians. The axis may have any length but zero.
            var turn = Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), degrees * share * MathF.PI / 180);
            // In a product of quaternions the right one acts first: from * turn turns about the
            // object's own axis, turn * from about an axis of the world.
            if (local) target.LocalRotation = Quaternion.Normalize(from * turn);
            else target.Rotation = Quaternion.Normalize(turn * from);
        }
    }

    /// <summary>
    /// Needs no start value: the course alone gives the place, so the object jumps onto it from
    /// wherever it was.
    /// </summary>
    private sealed class Following(Transform target, Course course, bool local) : Motion
    {
        internal override void Apply(float share)
        {
            if (local) target.LocalPosition = course.At(share);
            else target.Position = course.At(share);
        }
    }

    private sealed class Stepping<T>(T from, T to, Action<T> step) : Motion where T : struct
    {
        internal override void Apply(float share) => step(Mix(from, to, share));
    }

    /// <summary>
    /// Changes a property through a pair of delegates. They get the target as an argument, so the
    /// static lambdas above capture nothing.
    /// </summary>
    private sealed class Changing<TTarget, T>(TTarget target, T to, Func<TTarget, T> read, Action<TTarget, T> write) : Motion where T : struct
    {
        private T from;
        internal override void Begin() => from = read(target);
        internal override void Apply(float share) => write(target, Mix(from, to, share));
    }

    private static T Mix<T>(T from, T to, float share) where T : struct
    {
        // Stands before the type checks, so an unsupported type throws only at a share other than
        // 1.
        if (share == 1) return to;
        if (from is float x && to is float y) return As(x + (y - x) * share);
        if (from is Vector2 v2 && to is Vector2 w2) return As(v2 + (w2 - v2) * share);
        if (from is Vector3 v3 && to is Vector3 w3) return As(v3 + (w3 - v3) * share);
        if (from is Color c && to is Color d) return As(Color.Lerp(c, d, share));
        throw new NotSupportedException($"Values of type {typeof(T).Name} cannot be tweened.");

        // The pattern that matched has shown that T is TValue, which the compiler cannot know; the
        // bits are taken over without boxing.
        static T As<TValue>(TValue value) where TValue : struct => System.Runtime.CompilerServices.Unsafe.BitCast<TValue, T>(value);
    }
}
