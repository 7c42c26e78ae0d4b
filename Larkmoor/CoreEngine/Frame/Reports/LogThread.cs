using System.Globalization;
using System.Text;

namespace Larkmoor.Frame;

/// <summary>
/// Writes the log file on a thread of its own. The queue is also its lock, which the writer holds for a whole batch; so whoever has added a
/// line finds it either in the batch that is being written or in the next one.
/// </summary>
public sealed class LogThread : IDisposable
{
    /// <summary>One message on its way to the file.</summary>
    public sealed record LogItem(string condition, string stackTrace, LogKind type = LogKind.Log)
    {
        public DateTime time { get; } = Device.UtcNow.ToLocalTime();
    }

    private const int maxLength = 2 << 20, cutAbove = 3 << 20;
    private static readonly TimeSpan longestFlush = TimeSpan.FromSeconds(2);
    private static LogThread? instance;
    private static string logPath = "";

    private readonly Queue<LogItem> logQueue = new();
    private readonly AutoResetEvent stopThread = new(false);
    private readonly ManualResetEvent newItemExists = new(false), allItemsSaved = new(false);
    private Thread? logThread;
    private FileStream? stream;
    private StreamWriter? writer;

    public static LogThread Instance => instance ??= new LogThread();
    public static string LogPath => logPath = logPath.Length > 0 ? logPath : App.PersistentFolder + "/output.log";

    public bool IsLogging => logThread is not null;

    /// <summary>False when the file cannot be opened.</summary>
    public bool StartLogging()
    {
        if (IsLogging) return true;  // two writers would take each other's signal to stop
        Truncate();
        if (!InitStreams()) return false;
        logThread = Worker.Run("Log", WriteItems);
        return true;
    }

    /// <summary>Ends the writing; what still waits is discarded, so whoever wants it calls <see cref="Flush"/> first.</summary>
    public void StopLogging()
    {
        if (logThread is null) return;
        lock (logQueue) logQueue.Clear();
        stopThread.Set();
        logThread.Join();
        logThread = null;
        CloseStreams();
    }

    /// <summary>Returns once everything queued so far is written, or after two seconds: a disk that hangs must not hold the game.</summary>
    public void Flush()
    {
        if (logThread is null) return;
        allItemsSaved.Reset();
        newItemExists.Set();
        allItemsSaved.WaitOne(longestFlush);
    }

    /// <summary>Callable from any thread.</summary>
    public void AddLogItem(string condition, string stackTrace, LogKind type)
    {
        var item = new LogItem(condition, stackTrace, type);
        lock (logQueue)
        {
            logQueue.Enqueue(item);
            newItemExists.Set();
        }
    }

    /// <summary>Cuts a file that has grown too long to its last part, which may begin in the middle of a line.</summary>
    public bool Truncate()
    {
        try
        {
            var file = new FileInfo(LogPath);
            if (!file.Exists || file.Length <= cutAbove) return false;
            CloseStreams();
            var end = new byte[maxLength];
            using (var old = file.OpenRead())
            {
                old.Seek(-maxLength, SeekOrigin.End);
                old.ReadExactly(end);
            }
            Files.Replace(LogPath, cut => cut.Write(end));
            return true;
        }
        catch (Exception e)
        {
            Log.Error($"Failed to truncate log: {e.Message}");
            return false;
        }
    }

    public bool InitStreams()
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(LogPath)!);
            stream = new FileStream(LogPath, FileMode.Append, FileAccess.Write, FileShare.Read);
            writer = new StreamWriter(stream, new UTF8Encoding(encoderShouldEmitUTF8Identifier: false));
            return true;
        }
        catch (Exception e)
        {
            Log.Error($"Failed to init streams: {e.Message}");
            return false;
        }
    }

    public void CloseStreams()
    {
        try { writer?.Dispose(); }
        catch (IOException) { }  // the last lines did not fit on the disk
        (writer, stream) = (null, null);
    }

    public void Dispose()
    {
        stopThread.Dispose();
        newItemExists.Dispose();
        allItemsSaved.Dispose();
        writer?.Dispose();
    }

    private void WriteItems()
    {
        WaitHandle[] signals = [stopThread, newItemExists];
        while (WaitHandle.WaitAny(signals) != 0)
        {
            lock (logQueue)
            {
                allItemsSaved.Reset();
                try { WriteBatch(); }
                catch (Exception) { }  // the next batch has another try
                newItemExists.Reset();
                allItemsSaved.Set();
            }
        }
    }

    private void WriteBatch()
    {
        // After a cut the file may have been out of reach; until it is back the lines wait.
        if (writer is null && !InitStreams()) return;
        while (logQueue.TryDequeue(out var item)) Write(writer!, item);
        writer!.Flush();
        Truncate();
        if (writer is null) InitStreams();
    }

    private static void Write(TextWriter to, LogItem item) => to.WriteLine($"{TextOf(item.time)} {item.type}: {item.condition}\n{item.stackTrace}");

    private static string TextOf(DateTime time)
    {
        try { return time.ToString(CultureInfo.CurrentCulture); }
        catch (ArgumentOutOfRangeException) { return ""; }  // some cultures' calendars begin later or end earlier
    }
}
