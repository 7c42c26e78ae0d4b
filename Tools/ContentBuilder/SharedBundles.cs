namespace ContentBuilder;

/// <summary>What any checkout on this machine has made, by its key: whoever changes branches, or has several, makes nothing twice.</summary>
public sealed class SharedBundles
{
    readonly DirectoryInfo folder;
    readonly long most;

    /// <param name="folder">By default where the system keeps what may be thrown away at any time.</param>
    /// <param name="most">Bytes; what was used last stays.</param>
    public SharedBundles(string? folder = null, long most = 2L << 30)
    {
        this.folder = Directory.CreateDirectory(folder ?? Path.Combine(SystemCaches(), "Larkmoor Builds"));
        this.most = most;
        if (folder is null) DeleteFormerFolder();
    }

    static string SystemCaches()
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile, Environment.SpecialFolderOption.DoNotVerify);
        return OperatingSystem.IsWindows() ? Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData)
            : OperatingSystem.IsMacOS() ? Path.Combine(home, "Library", "Caches")
            : Environment.GetEnvironmentVariable("XDG_CACHE_HOME") is { Length: > 0 } named ? named : Path.Combine(home, ".cache");
    }

    /// <summary>Deletes the folder beside the player's saves that earlier versions of this program filled.</summary>
    static void DeleteFormerFolder()
    {
        var former = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Larkmoor", "content");
        Try(() => { if (Directory.Exists(former)) Directory.Delete(former, recursive: true); });
    }

    /// <summary>Brings a bundle, unless nobody has made it.</summary>
    public bool Take(string key, string path)
    {
        var known = Path.Combine(folder.FullName, key);
        return File.Exists(known) && Try(() =>
        {
            File.SetLastWriteTimeUtc(known, DateTime.UtcNow);
            File.Copy(known, path + ".part", overwrite: true);
            File.Move(path + ".part", path, overwrite: true);
        }) && ContentBuild.IsUpToDate(path, key);
    }

    public void Keep(string key, string path)
    {
        var part = Path.Combine(folder.FullName, $"{key}.{Environment.ProcessId}");
        Try(() =>
        {
            File.Copy(path, part, overwrite: true);
            File.Move(part, Path.Combine(folder.FullName, key), overwrite: true);
        });
    }

    public void TidyUp()
    {
        var kept = 0L;
        foreach (var bundle in folder.GetFiles().OrderByDescending(static f => f.LastWriteTimeUtc))
            if ((kept += bundle.Length) > most) Try(bundle.Delete);
    }

    /// <summary>Does something with the shared files; false when it fails. Another build may tidy up, or the disk be full: that costs time only.</summary>
    static bool Try(Action step)
    {
        try
        {
            step();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { return false; }
    }
}
