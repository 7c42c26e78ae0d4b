namespace Larkmoor.Tests;

/// <summary>A test with a headless game of its own; it fails when the game logs an error that the test does not take.</summary>
public abstract class GameTest : IDisposable
{
    protected Host Host { get; private set; }

    private int errorsTaken;

    /// <param name="start">Whether the game starts as it does for a player; without it, its classes are known and nothing runs.</param>
    protected GameTest(bool start = true) => Host = Begin(start, null);

    private static Host Begin(bool start, string? folder)
    {
        var host = Host.Headless(new HostOptions
        {
            PersistentFolder = folder,
            Program = typeof(GameEntry).Assembly,
            Resets = [typeof(GameEntry).Assembly, typeof(GameTest).Assembly],
        });
        if (start) GameEntry.Start();
        else GameEntry.Prepare();
        return host;
    }

    /// <summary>Errors and exceptions logged so far, which are then no longer held against the test.</summary>
    protected List<string> TakeErrors()
    {
        var taken = Errors().Skip(errorsTaken).ToList();
        errorsTaken += taken.Count;
        return taken;
    }

    private IEnumerable<string> Errors() => Host.Log.Where(l => l.Kind is LogKind.Error or LogKind.Exception or LogKind.Assert).Select(l => l.Message);

    public virtual void Dispose()
    {
        var left = Errors().Skip(errorsTaken).ToList();
        LogThread.Instance.StopLogging();
        Host.Dispose();
        GC.SuppressFinalize(this);
        Assert.Empty(left);
    }
}
