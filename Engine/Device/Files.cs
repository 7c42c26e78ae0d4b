using System.Diagnostics;

namespace Engine;

/// <summary>Another program still had the file when patience was at its end.</summary>
public sealed class FileInUseException(string path, Exception cause) : IOException($"Another program uses {path}", cause);

/// <summary>What keeps files from being written.</summary>
public enum DiskTrouble { None, Full, Protected }

public static class Files
{
    /// <summary>What Windows says of a file that another program holds.</summary>
    internal const int InUse = unchecked((int)0x80070020);

    /// <summary>What systems say of a disk, or a user's share of it, on which there is no room left.</summary>
    private static readonly int[] full = [28, 122, 69, unchecked((int)0x80070070), unchecked((int)0x80070027)];

    private const int FairAmount = 1 << 20;

    private static readonly TimeSpan patience = TimeSpan.FromSeconds(2), pause = TimeSpan.FromMilliseconds(20);

    /// <summary>
    /// Writes a file as a whole: beside the target first, then on the disk for certain, then in its place. Whatever fails on the way, the old
    /// file is still there untouched, and the error is thrown.
    /// </summary>
    /// <param name="ownerOnly">No other user of the computer can read it.</param>
    /// <exception cref="FileInUseException" />
    public static void Replace(string path, Action<Stream> write, bool ownerOnly = false)
    {
        path = Path.GetFullPath(path);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var beside = path + ".new";
        WhenFree(beside, () => File.Delete(beside));  // one left by a crash would keep its permissions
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
            Move(beside, path);
        }
        catch
        {
            Remove(beside);
            throw;
        }
    }

    /// <summary>Tries whether something can be written to a folder.</summary>
    public static DiskTrouble FindTrouble(string folder)
    {
        var path = Path.Combine(folder, "trial");
        try
        {
            Replace(path, static stream => stream.Write(new byte[FairAmount]));
            Remove(path);
            return DiskTrouble.None;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return full.Contains(e.HResult) ? DiskTrouble.Full : DiskTrouble.Protected;
        }
    }

    /// <summary>Puts a file in another one's place, or where there is none yet.</summary>
    /// <exception cref="FileInUseException" />
    public static void Move(string from, string to) => WhenFree(to, () => File.Move(from, to, overwrite: true));

    /// <exception cref="FileInUseException" />
    public static byte[] Read(string path)
    {
        byte[] bytes = [];
        WhenFree(path, () => bytes = File.ReadAllBytes(path));
        return bytes;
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

    /// <summary>Tries a step again while another program holds the file, as virus scanners and backups on Windows do for a moment.</summary>
    private static void WhenFree(string path, Action step)
    {
        for (var start = Stopwatch.GetTimestamp(); ; Thread.Sleep(pause))
        {
            try
            {
                Faults.Current.BeforeUsing(path);
                step();
                return;
            }
            catch (Exception e) when (e.HResult == InUse || OperatingSystem.IsWindows() && e is UnauthorizedAccessException)
            {
                if (Stopwatch.GetElapsedTime(start) > patience) throw new FileInUseException(path, e);
            }
        }
    }
}
