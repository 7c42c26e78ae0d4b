namespace ContentBuilder;

/// <summary>
/// Most builds of the game have nothing to do for its content. To see that at a glance, a run without mistakes notes the names, sizes and times
/// of the files that it found and of those that it left.
/// </summary>
public sealed class LastRun(ContentBuild build)
{
    readonly string note = Path.Combine(build.CacheFolder, "last-run");

    /// <summary>Size and time of all inputs before the run, so that a file which changes meanwhile is not taken for done.</summary>
    readonly string found = Describe(SourceFile.Below(build.ContentFolder).Select(f => f.FullPath)
        .Concat(new[] { build.GameAssembly, typeof(Engine.Bundle).Assembly.Location, typeof(LastRun).Assembly.Location }.OfType<string>()));

    public bool StillHolds => File.Exists(note) && File.ReadAllText(note) == found + Left();

    public void Note() => File.WriteAllText(note, found + Left());

    string Left() => Describe(new[] { build.OutputFolder, build.DownloadsFolder }.SelectMany(SourceFile.Below).Select(f => f.FullPath));

    static string Describe(IEnumerable<string> paths) => string.Concat(paths.Select(path => new FileInfo(path)).Select(f => $"{f.FullName} {f.Length} {f.LastWriteTimeUtc.Ticks}\n"));
}
