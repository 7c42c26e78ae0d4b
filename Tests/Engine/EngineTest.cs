namespace Engine.Tests;

/// <summary>A test with a running headless game of its own; it fails when the game logs an error that the test does not take.</summary>
public abstract class EngineTest : IDisposable
{
    protected Host Host { get; }

    protected EngineTest() : this(new HostOptions()) { }
    protected EngineTest(HostOptions options) => Host = Host.Headless(options with { Resets = [typeof(EngineTest).Assembly] });

    /// <summary>Errors and exceptions logged so far, which are then no longer held against the test.</summary>
    protected List<string> TakeErrors()
    {
        var taken = Errors().Skip(errorsTaken).ToList();
        errorsTaken += taken.Count;
        return taken;
    }

    private int errorsTaken;
    private IEnumerable<string> Errors() => Host.Log.Where(l => l.Kind is LogKind.Error or LogKind.Exception or LogKind.Assert).Select(l => l.Message);

    public virtual void Dispose()
    {
        var left = Errors().Skip(errorsTaken).ToList();
        Host.Dispose();
        GC.SuppressFinalize(this);
        Assert.Empty(left);
    }
}
