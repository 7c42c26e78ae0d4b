namespace Larkmoor.State;

/// <summary>Logs from any thread. The log file hears of the main thread's messages by itself; the others are handed to it here.</summary>
internal static class ThreadLog
{
    internal static void Info(string message)
    {
        Log.Info(message);
        HandOn(message, "", LogKind.Log);
    }

    internal static void Error(string message, Exception? cause = null)
    {
        Log.Error(message);
        HandOn(message, cause?.StackTrace ?? "", LogKind.Error);
    }

    private static void HandOn(string message, string stack, LogKind kind)
    {
        if (!MainThread.IsCurrent) LogThread.Instance.AddLogItem(message, stack, kind);
    }
}
