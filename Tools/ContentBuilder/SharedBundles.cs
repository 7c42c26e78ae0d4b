namespace ContentBuilder;

/// <summary>What any checkout on this machine has made, by its key: whoever changes branches, or has several, makes nothing twice.</summary>
public sealed class SharedBundles
{
    const int Kept = 3000;
    readonly string folder = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Larkmoor", "content");

    public SharedBundles() => Directory.CreateDirectory(folder);

    /// <summary>Brings a bundle, unless nobody has made it.</summary>
    public bool Take(string key, string path)
    {
        var known = Path.Combine(folder, key);
        try
        {
            if (!File.Exists(known)) return false;
            File.SetLastWriteTimeUtc(known, DateTime.UtcNow);
            File.Copy(known, path + ".part", overwrite: true);
            File.Move(path + ".part", path, overwrite: true);
            return ContentBuild.IsUpToDate(path, key);
        }
        catch (IOException) { return false; } // somebody tidies up just now
    }

    public void Keep(string key, string path)
    {
        var part = Path.Combine(folder, $"{key}.{Environment.ProcessId}");
        try
        {
            File.Copy(path, part, overwrite: true);
            File.Move(part, Path.Combine(folder, key), overwrite: true);
        }
        catch (IOException) { } // a full disk costs time only
    }

    /// <summary>Keeps what was used last.</summary>
    public void TidyUp()
    {
        foreach (var old in new DirectoryInfo(folder).GetFiles().OrderByDescending(static f => f.LastWriteTimeUtc).Skip(Kept))
            try { old.Delete(); }
            catch (IOException) { }
    }
}
