namespace Larkmoor;

/// <summary>Writes the log file in the background.</summary>
public sealed class LogThread : IDisposable
{
    private static LogThread? instance;

    public static LogThread Instance => instance ??= new LogThread();
    public static string LogPath => App.PersistentFolder + "/output.log";

    /// <summary>False when the file cannot be opened.</summary>
    public bool StartLogging() => false;

    /// <summary>Ends the writing; what is queued is discarded.</summary>
    public void StopLogging() { }

    /// <summary>Returns once everything queued so far is written.</summary>
    public void Flush() { }
    public void AddLogItem(string condition, string stackTrace, LogKind type) { }
    public void Dispose() { }
}
