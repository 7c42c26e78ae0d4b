namespace Engine;

/// <summary>Lets things go wrong on purpose: for tests, and behind a developer's switch in the program.</summary>
public sealed class Faults
{
    private const int NoSpaceLeft = 28;
    private readonly List<string> failing = [];
    private (string Target, DateTime Until)? held;

    public static Faults Current { get; } = new();

    /// <summary>The device reports no network and no request gets through.</summary>
    public bool Offline { get; set; }

    /// <summary>How long every web answer and background load is held back, on the game's unscaled clock.</summary>
    public float DelaySeconds { get; set; }

    /// <summary>Nothing more can be written to files.</summary>
    public bool DiskFull { get; set; }

    /// <summary>Fails the next request, file or asset whose address or path contains the text, once.</summary>
    public void FailNext(string target)
    {
        lock (failing) failing.Add(target);
    }

    /// <summary>Sets switches from a developer's text such as "offline,delay=2,disk-full,fail=catalog.bin".</summary>
    /// <exception cref="FormatException">A switch is unknown or has a wrong value.</exception>
    internal void Set(string switches)
    {
        foreach (var part in switches.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            switch (part.Split('=', 2))
            {
                case ["offline"]: Offline = true; break;
                case ["disk-full"]: DiskFull = true; break;
                case ["delay", var seconds]: DelaySeconds = float.Parse(seconds, System.Globalization.CultureInfo.InvariantCulture); break;
                case ["fail", var target]: FailNext(target); break;
                default: throw new FormatException($"Unknown fault switch '{part}'.");
            }
        }
    }

    /// <summary>For what goes into the web by other ways than <see cref="WebRequest"/>: whether this address cannot be reached now.</summary>
    public bool Refuses(string address) => Offline || Takes(address);

    /// <summary>Whether this target was chosen to fail; it then counts as failed.</summary>
    internal bool Takes(string target)
    {
        lock (failing)
        {
            var found = failing.FindIndex(part => target.Contains(part, StringComparison.Ordinal));
            if (found >= 0) failing.RemoveAt(found);
            return found >= 0;
        }
    }

    /// <summary>Lets it seem as if another program had opened the files whose path contains the text, for some seconds on the wall.</summary>
    public void Hold(string target, double seconds) => held = (target, DateTime.UtcNow.AddSeconds(seconds));

    internal void BeforeUsing(string path)
    {
        if (held is { } file && path.Contains(file.Target, StringComparison.Ordinal) && DateTime.UtcNow < file.Until) throw new IOException($"{path} is in use", Files.InUse);
    }

    internal void BeforeWriting(string path)
    {
        if (DiskFull || Takes(path)) throw new IOException($"No space left on device : '{path}'", NoSpaceLeft);
    }
}
