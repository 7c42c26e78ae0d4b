using System.Reflection;

namespace Engine;

public sealed record HostOptions
{
    /// <summary>Where the built content lies; found from the program's folder when null.</summary>
    public string? ContentFolder { get; init; }
    public int Width { get; init; } = 1024;
    public int Height { get; init; } = 768;
    public string? StartScene { get; init; }
    public DateTime DeviceTime { get; init; } = new(2026, 1, 5, 9, 0, 0, DateTimeKind.Utc);
    public int Seed { get; init; } = 1;

    /// <summary>Assemblies whose static fields are put back when the host ends, beside the engine's own.</summary>
    public IReadOnlyList<Assembly> Resets { get; init; } = [];
}

/// <summary>Runs the whole game without a window, one hand-made step after the other. One at a time in a process.</summary>
public sealed class Host : IDisposable
{
    private static Host? current;
    private readonly HostOptions options;
    private readonly List<LogLine> log = [];

    private Host(HostOptions options)
    {
        if (current is not null) throw new InvalidOperationException("Another host is still running.");
        this.options = options;
        current = this;
        MainThread.Claim();
        Chance.Seed(options.Seed);
        Resize(options.Width, options.Height);
        Listen();
        if (options.StartScene is not null) Scenes.Load(options.StartScene);
    }

    public static Host Headless(HostOptions o) => new(o);
    public static Host Headless() => new(new HostOptions());

    public IReadOnlyList<LogLine> Log => log;

    /// <summary>What the cameras drew in the latest frame, from back to front.</summary>
    public IReadOnlyList<DrawnItem> Drawn => Drawing.Items;

    /// <summary>How often the graphics side was called for that.</summary>
    public int DrawCalls => Drawing.Calls;

    /// <summary>Gives the window another size; the next frame finds it.</summary>
    public void Resize(int w, int h) => BackEnd.Window.SetSize(w, h);

    public void Step(int frames = 1, float seconds = 1 / 60f)
    {
        for (var i = 0; i < frames; i++) FrameLoop.Step(seconds);
    }

    /// <summary>Steps until a condition holds; false when it does not within the limit of frames.</summary>
    public bool StepUntil(Func<bool> done, int limit)
    {
        for (var i = 0; i < limit && !done(); i++) Step();
        return done();
    }

    public void Dispose()
    {
        if (current != this) return;
        Statics.Reset([typeof(Host).Assembly, .. options.Resets]);
    }

    private void Listen() => Engine.Log.Written += (message, stack, kind) => log.Add(new LogLine(message, stack, kind));
}

public sealed record LogLine(string Message, string Stack, LogKind Kind);
