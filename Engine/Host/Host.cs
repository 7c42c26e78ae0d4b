using System.Numerics;
using System.Reflection;

namespace Engine;

public sealed record HostOptions
{
    /// <summary>Where the built content lies; found from the program's folder when null.</summary>
    public string? ContentFolder { get; init; }

    /// <summary>What is read of that content stays in memory for the hosts that follow. Its files must not change meanwhile.</summary>
    public bool KeepsContent { get; init; }
    public int Width { get; init; } = 1024;
    public int Height { get; init; } = 768;
    public string? StartScene { get; init; }

    /// <summary>Where saves and preferences go. When null, a folder of the host's own that goes with it.</summary>
    public string? PersistentFolder { get; init; }
    public DateTime DeviceTime { get; init; } = new(2026, 1, 5, 9, 0, 0, DateTimeKind.Utc);
    public int Seed { get; init; } = 1;

    /// <summary>What the device speaks, see <see cref="Device.Language"/>.</summary>
    public string Language { get; init; } = "en";

    /// <summary>The assembly whose name and version the game tells; that of the running program when null.</summary>
    public Assembly? Program { get; init; }

    /// <summary>Assemblies whose static fields are put back when the host ends, beside the engine's own.</summary>
    public IReadOnlyList<Assembly> Resets { get; init; } = [];
}

/// <summary>Runs the whole game without a window, one hand-made step after the other. One at a time in a process.</summary>
public sealed class Host : IDisposable
{
    private static Host? current;
    private readonly HostOptions options;
    private readonly List<LogLine> log = [];
    private readonly List<string> opened = [], sounds = [];
    private readonly List<Notice> notices = [];
    private readonly string? ownFolder;
    private readonly HashSet<KeyCode> keys = [];
    private string typed = "";

    /// <summary>Ends what a failed start has left behind.</summary>
    public static void EndLeftover() => current?.Dispose();

    private Host(HostOptions options)
    {
        if (current is not null) throw new InvalidOperationException("Another host is still running.");
        this.options = options;
        current = this;
        MainThread.Claim();
        Chance.Seed(options.Seed);
        if (options.PersistentFolder is null) ownFolder = Directory.CreateTempSubdirectory("game-").FullName;
        App.Describe(options.Program, options.PersistentFolder ?? ownFolder, options.ContentFolder);
        Assets.KeepsContent = options.KeepsContent;
        DeviceTime = options.DeviceTime;
        Device.HostTime = () => DeviceTime;
        Device.AskedLanguage = options.Language;
        Launcher.Notes = opened;
        Notices.Notes = notices;
        Audio.Notes = sounds;
        Resize(options.Width, options.Height);
        Listen();
        Mouse = new FakePointer(this);
        if (BackEnd.Window is HeadlessWindow window) window.Input = TellInput;
        if (options.StartScene is not null) Scenes.Load(options.StartScene);
    }

    public static Host Headless(HostOptions o) => new(o);
    public static Host Headless() => new(new HostOptions());

    public IReadOnlyList<LogLine> Log => log;

    public FakePointer Mouse { get; }
    public FakeTouches Fingers { get; } = new();

    /// <summary>What the cameras drew in the latest frame, from back to front.</summary>
    public IReadOnlyList<DrawnItem> Drawn => Drawing.Items;

    /// <summary>How often the graphics side was called for that.</summary>
    public int DrawCalls => Drawing.Calls;

    /// <summary>Gives the window another size; the next frame finds it.</summary>
    public void Resize(int w, int h) => BackEnd.Window.SetSize(w, h);

    /// <summary>The size of the display, which otherwise is just as large as the window.</summary>
    public Vector2 DisplaySize { set => ((HeadlessWindow)BackEnd.Window).Display = value; }

    /// <summary>What is to go wrong.</summary>
    public Faults Faults => Faults.Current;

    /// <summary>Has each step wait for all web requests under way, since stepped time would outrun them. Their servers must answer by themselves.</summary>
    public bool WaitsForWeb { get; set; }

    /// <summary>The device's clock in UTC. It goes on with every step and can be set like a real one.</summary>
    public DateTime DeviceTime { get; set; }

    /// <summary>The names of the clips that were played, in order.</summary>
    public IReadOnlyList<string> SoundsStarted => sounds;

    /// <summary>Addresses and files that the game had the system open.</summary>
    public IReadOnlyList<string> Opened => opened;

    /// <summary>What the system would have told the player while the window was minimised.</summary>
    public IReadOnlyList<Notice> NoticesShown => notices;

    /// <summary>Whether the game has come to its end; no frame runs any more.</summary>
    public bool Ended => Device.Ended;

    // What happens to the window and the device is found by the next step, like input.
    public void Minimise() => Window.Minimised = true;
    public void Restore() => Window.Minimised = false;
    public void RequestClose() => Window.CloseRequested = true;

    /// <summary>Has the computer sleep for a while. The next frame finds out.</summary>
    public void Sleep(TimeSpan time)
    {
        DeviceTime += time;
        Device.WasHeldUp(time);
    }

    public void LowMemory() => Device.MemoryIsLow = true;

    private static ref WindowState Window => ref ((HeadlessWindow)BackEnd.Window).State;

    /// <summary>Lets time pass; no frame runs in it while the window is minimised.</summary>
    public void Step(int frames = 1, float seconds = 1 / 60f)
    {
        for (var i = 0; i < frames; i++)
        {
            if (WaitsForWeb) WebRequest.AwaitAll();
            DeviceTime += TimeSpan.FromSeconds(seconds);
            FrameLoop.Step(seconds);
        }
    }

    /// <summary>Steps until a condition holds; false when it does not within the limit of frames.</summary>
    public bool StepUntil(Func<bool> done, int limit)
    {
        for (var i = 0; i < limit && !done(); i++) Step();
        return done();
    }

    /// <summary>Presses and releases a key, with others held down meanwhile: it takes two frames.</summary>
    public void Press(KeyCode k, params ReadOnlySpan<KeyCode> with)
    {
        keys.Add(k);
        foreach (var key in with) keys.Add(key);
        Step();
        keys.Remove(k);
        foreach (var key in with) keys.Remove(key);
        Step();
    }

    /// <summary>Keeps a key down, or lets go of it, from the next frame on.</summary>
    public void Hold(KeyCode k, bool down = true) => _ = down ? keys.Add(k) : keys.Remove(k);

    /// <summary>Enters text as the keyboard would, within one frame.</summary>
    public void Type(string text)
    {
        typed = text;
        Step();
    }

    /// <summary>Clicks on an object's collider; throws when it is out of reach, naming whatever covers it.</summary>
    public void Tap(SceneObject o) => Mouse.Click(Aim.At(o));

    public void Dispose()
    {
        if (current != this) return;
        WebRequest.AbortAll();
        Assets.Close();
        MainThread.Release();
        Statics.Reset([typeof(Host).Assembly, .. options.Resets]);
        if (ownFolder is not null) Directory.Delete(ownFolder, recursive: true);
    }

    private void TellInput(InputSnapshot into)
    {
        Mouse.Tell(into);
        Fingers.Tell(into);
        into.Keys.Clear();
        into.Keys.UnionWith(keys);
        (into.Typed, typed) = (typed, "");
    }

    private void Listen() => Engine.Log.Written += (message, stack, kind) => log.Add(new LogLine(message, stack, kind));
}

public sealed record LogLine(string Message, string Stack, LogKind Kind);
