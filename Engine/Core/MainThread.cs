using System.Collections.Concurrent;

namespace Engine;

/// <summary>
/// The one thread that may touch scene objects and assets; others post their results to it. Those do not wait for a host's end, so it is emptied and
/// never missing.
/// </summary>
[KeepStatics]
public static class MainThread
{
    private static Thread? owner;
    private static readonly ConcurrentQueue<Action> posted = new();

    public static bool IsCurrent => owner is null || owner == Thread.CurrentThread;

    /// <summary>Runs an action at the beginning of the next frame. Callable from any thread.</summary>
    public static void Post(Action action) => posted.Enqueue(action);

    internal static void Claim() => owner = Thread.CurrentThread;

    /// <summary>Belongs to nobody again, and forgets what was posted.</summary>
    internal static void Release()
    {
        owner = null;
        posted.Clear();
    }

    internal static void Deliver()
    {
        for (var left = posted.Count; left > 0 && posted.TryDequeue(out var action); left--) Guard.Run(action);
    }
}

public static class Worker
{
    /// <summary>Runs a body on a thread of its own; whatever it throws is logged and ends only that thread.</summary>
    public static Thread Run(string name, Action body)
    {
        var thread = new Thread(() => Guard.Run(body)) { Name = name, IsBackground = true };
        thread.Start();
        return thread;
    }

    /// <summary>
    /// Work that comes to an end, for routines to wait for. Without a window the call itself waits for it, so that a game takes the same number
    /// of frames every time.
    /// </summary>
    public static Operation Do(string name, Action body)
    {
        var work = new Work();
        var thread = Run(name, () =>
        {
            try { body(); }
            finally { work.End(); }
        });
        if (BackEnd.Graphics is HeadlessGraphics) thread.Join();
        return work;
    }

    private sealed class Work : Operation
    {
        private volatile bool done;

        public override bool Done => done;
        internal void End() => done = true;
    }
}
