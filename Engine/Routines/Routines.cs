/*
 * Runs iterator methods stretch by stretch over many frames, and plain methods after a delay, each
 * on behalf of a component. Start runs the first stretch at once; the Wait that a stretch yields
 * is copied into its Routine, where the frame's Advance and RunFrameEnd test it before they resume
 * the steps. Ending only marks a routine Done or blanks a call's slot, since a loop over the lists
 * may be under way; entries are removed after the loops. RoutineCount must equal the owner's
 * unfinished routines, because StopAll and Forget rely on it.
 */
namespace Engine;

/// <summary>What a routine waits for before its next stretch.</summary>
public readonly struct Wait
{
    /// <summary>
    /// NextFrame must stay first: a default Wait holds 0 and so waits for the next frame.
    /// </summary>
    internal enum Kind : byte { NextFrame, FrameEnd, Seconds, RealSeconds, Operation }

    internal readonly Kind What;
    internal readonly float Time;
    internal readonly Operation? Operation;

    private Wait(Kind what, float time = 0, Operation? operation = null) => (What, Time, Operation) = (what, time, operation);

    public static Wait NextFrame => new(Kind.NextFrame);

    /// <summary>After everything is drawn; asked for at a frame's end, it is the end of the next one.</summary>
    public static Wait FrameEnd => new(Kind.FrameEnd);
    public static Wait Seconds(float s) => new(Kind.Seconds, s);
    public static Wait RealSeconds(float s) => new(Kind.RealSeconds, s);
    public static Wait For(Operation o) => new(Kind.Operation, 0, o);
}

/// <summary>A method that runs in stretches over several frames.</summary>
public sealed class Routine : Operation
{
    internal readonly SceneComponent Owner;
    internal readonly IEnumerator<Wait> Steps;
    internal Wait.Kind Waits;
    internal float Due;
    internal int Since;
    internal Operation? Operation;

    internal Routine(SceneComponent owner, IEnumerator<Wait> steps) => (Owner, Steps) = (owner, steps);

    public void Stop() => Finish();

    internal void Finish()
    {
        if (Done) return;
        // Set before Dispose, whose finally blocks may call Stop again: that call returns above,
        // and RoutineCount falls only once.
        Done = true;
        Progress = 1;
        Owner.RoutineCount--;
        try { Steps.Dispose(); }
        catch (Exception e) { Log.Exception(e); }
    }
}

internal static class Routines
{
    private static readonly List<Routine> running = [];
    private static readonly List<Call> calls = [];

    private struct Call
    {
        internal SceneComponent? Owner;
        internal Action Method;
        internal float Due;

        /// <summary>Seconds from one time to the next; 0 for a single one.</summary>
        internal float Every;
        internal int Since;
    }

    internal static Routine Start(SceneComponent owner, IEnumerator<Wait> steps)
    {
        var routine = new Routine(owner, steps);
        // Counted before the check because Finish takes one off on the refused path too. The
        // caller then gets a routine that is already Done, so waiting for it holds nothing up.
        owner.RoutineCount++;
        if (owner.Gone || !owner.SceneObject.ActiveInScene)
        {
            Log.Error($"A routine cannot start on '{owner.SceneObject.Name}' ({owner.GetType().Name}): the object is not active.");
            routine.Finish();
            return routine;
        }
        running.Add(routine);
        Advance(routine);
        return routine;
    }

    /// <summary>Routines that wait for a frame, a time or an operation; then the timed calls.</summary>
    internal static void Advance()
    {
        // Taken before the loop: routines that a stretch starts join at the end and are not
        // visited in this pass.
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            var r = running[i];
            // One that yielded in frame 10 goes on here in frame 11 at the earliest, even after
            // Seconds(0).
            if (r.Done || r.Since >= Clock.Frame) continue;
            var ready = r.Waits switch
            {
                Wait.Kind.NextFrame => true,
                Wait.Kind.Seconds => Clock.Time >= r.Due,
                Wait.Kind.RealSeconds => Clock.RealTime >= r.Due,
                Wait.Kind.Operation => r.Operation is not { Done: false },
                _ => false,
            };
            if (ready) Advance(r);
        }
        Sweep();

        count = calls.Count;
        for (var i = 0; i < count; i++)
        {
            var call = calls[i];
            if (call.Owner is null || call.Since >= Clock.Frame || call.Due > Clock.Time) continue;
            // Settled before the method runs, so that a CancelCall from inside it lasts. The next
            // time counts from now: with Every 0.5 and Due 2.0, a frame at 2.1 sets 2.6, and a
            // long frame brings one call, not several.
            calls[i] = call.Every > 0 ? call with { Due = Clock.Time + call.Every, Since = Clock.Frame } : default;
            Guard.Run(call.Method);
        }
        calls.RemoveAll(static c => c.Owner is null);
    }

    internal static void RunFrameEnd()
    {
        var count = running.Count;
        // Since is not tested, so a wait begun in this frame ends with it. Each index comes up
        // once, so asking for FrameEnd again means the next frame's.
        for (var i = 0; i < count; i++)
            if (running[i] is { Done: false, Waits: Wait.Kind.FrameEnd } r) Advance(r);
        Sweep();
    }

    private static void Advance(Routine r)
    {
        try
        {
            var more = r.Steps.MoveNext();
            if (r.Done) r.Steps.Dispose();  // it stopped itself; only now can its finally blocks run
            else if (more)
            {
                var wait = r.Steps.Current;
                r.Waits = wait.What;
                r.Since = Clock.Frame;
                r.Operation = wait.Operation;
                r.Due = wait.Time + (wait.What == Wait.Kind.RealSeconds ? Clock.RealTime : Clock.Time);
                return;
            }
        }
        catch (Exception e)
        {
            Log.Exception(e);
        }
        // Reached when the steps ran out or threw; after a routine stopped itself, Finish returns
        // at once.
        r.Finish();
    }

    private static void Sweep()
    {
        foreach (var r in running)
        {
            if (!r.Done) continue;
            running.RemoveAll(static gone => gone.Done);
            // The list has changed under the foreach, which would throw if it went on.
            return;
        }
    }

    internal static void StopAll(SceneComponent owner)
    {
        for (var i = 0; i < running.Count && owner.RoutineCount > 0; i++)
            if (running[i].Owner == owner) running[i].Finish();
    }

    internal static void Forget(SceneComponent owner)
    {
        if (owner.RoutineCount > 0) StopAll(owner);
        for (var i = 0; i < calls.Count; i++)
            if (calls[i].Owner == owner) calls[i] = default;
    }

    internal static void CallLater(SceneComponent owner, Action method, float seconds, bool again = false)
    {
        if (!owner.Gone) calls.Add(new Call { Owner = owner, Method = method, Due = Clock.Time + seconds, Every = again ? seconds : 0, Since = Clock.Frame });
    }

    internal static bool IsCallPending(SceneComponent owner, Action method)
    {
        // Delegates are equal when target and method are. A single call is no longer pending while
        // its own method runs.
        for (var i = 0; i < calls.Count; i++)
            if (calls[i].Owner == owner && calls[i].Method == method) return true;
        return false;
    }

    internal static void CancelCall(SceneComponent owner, Action method)
    {
        for (var i = 0; i < calls.Count; i++)
            if (calls[i].Owner == owner && calls[i].Method == method) calls[i] = default;
    }
}
