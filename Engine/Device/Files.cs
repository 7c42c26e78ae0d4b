namespace Engine;

public static class Files
{
    /// <summary>
    /// Writes a file as a whole: beside the target first, then on the disk for certain, then in its place. Whatever fails on the way, the old
    /// file is still there untouched, and the error is thrown.
    /// </summary>
    /// <param name="ownerOnly">No other user of the computer can read it.</param>
    public static void Replace(string path, Action<Stream> write, bool ownerOnly = false)
    {
        path = Path.GetFullPath(path);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var beside = path + ".new";
        File.Delete(beside);  // one left by a crash would keep its permissions
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write, Share = FileShare.None };
        if (ownerOnly && !OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        try
        {
            using (var stream = new FileStream(beside, options))
            {
                write(stream);
                Faults.Current.BeforeWriting(path);
                stream.Flush(flushToDisk: true);
            }
            File.Move(beside, path, overwrite: true);
        }
        catch
        {
            Remove(beside);
            throw;
        }
    }

    /// <summary>Deletes a file that may be missing or in use; only the space it takes is at stake.</summary>
    internal static void Remove(string path)
    {
        try
        {
            if (File.Exists(path)) File.Delete(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Warn($"Cannot delete {path}: {e.Message}"); }
    }
}
