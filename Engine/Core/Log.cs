/*
 * Writes messages to the console and passes them on to listeners. The public methods choose a kind
 * and a stack text, then all end in Write, which prints under a lock from whatever thread calls.
 * Only on the main thread, and not from within a listener, does it go on to raise Written.
 */
namespace Engine;

public enum LogKind { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 }

public static class Log
{
    private static readonly object console = new();
    /// <summary>
    /// Set while listeners run, so that a listener that logs does not call itself without end.
    /// </summary>
    private static bool raising;

    /// <summary>Raised on the main thread only; a worker hands on its own messages. What a handler logs reaches the console only.</summary>
    public static event Action<string, string, LogKind>? Written;

    public static void Info(string message) => Write(message, "", LogKind.Log);
    public static void Warn(string message) => Write(message, "", LogKind.Warning);
    public static void Error(string message) => Write(message, Environment.StackTrace, LogKind.Error);

    public static void Exception(Exception thrown)
    {
        var stack = thrown.StackTrace ?? "";
        // Appends inner exceptions from the outside in, so the root cause stands last.
        for (var cause = thrown.InnerException; cause is not null; cause = cause.InnerException)
            stack += $"\ncaused by {cause.GetType().Name}: {cause.Message}\n{cause.StackTrace}";
        Write($"{thrown.GetType().Name}: {thrown.Message}", stack, LogKind.Exception);
    }

    public static void Assert(bool holds, string message)
    {
        if (!holds) Write(message, Environment.StackTrace, LogKind.Assert);
    }

    private static void Write(string message, string stack, LogKind kind)
    {
        lock (console)
        {
            var output = kind is LogKind.Log ? Console.Out : Console.Error;
            output.WriteLine(kind is LogKind.Log ? message : $"{kind}: {message}");
            // Other kinds hand their stack to listeners only.
            if (kind is LogKind.Exception) output.WriteLine(stack);
        }
        if (!MainThread.IsCurrent || raising) return;
        raising = true;
        foreach (var listener in Delegate.EnumerateInvocationList(Written))
        {
            // Caught one by one, so the remaining listeners still hear the message and the flag is
            // lowered afterwards.
            try { listener(message, stack, kind); }
            catch (Exception e)
            {
                lock (console) Console.Error.WriteLine($"A log listener failed: {e}");
            }
        }
        raising = false;
    }
}
