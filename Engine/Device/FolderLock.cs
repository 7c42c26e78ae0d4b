using System.Diagnostics;

namespace Engine;

/// <summary>Keeps a second program off a data folder: whichever closed last would write over what the other one saved.</summary>
public static class FolderLock
{
    private const int WouldBlock = 11, WouldBlockOnMac = 35;
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(10), pause = TimeSpan.FromMilliseconds(50);

    private static FileStream? held;

    /// <summary>
    /// Takes the folder for this program. The system lets go of it when the result is disposed or the process ends, however it ends. None when another
    /// program has it, and then nothing is written. One that has closed its window already is waited for.
    /// </summary>
    public static IDisposable? Take(string folder)
    {
        var (path, start) = (Path.Combine(folder, "in-use"), Stopwatch.GetTimestamp());
        while (true)
        {
            try
            {
                Directory.CreateDirectory(folder);
                held = new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
                held.SetLength(0);  // its length tells whether this program is ending
                return held;
            }
            catch (IOException e) when (e.HResult is Files.InUse or WouldBlock or WouldBlockOnMac)
            {
                if (new FileInfo(path) is not { Exists: true, Length: > 0 } || Stopwatch.GetElapsedTime(start) > patience) return null;
                Thread.Sleep(pause);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Warn($"The data folder cannot be locked: {e.Message}");
                return Stream.Null;  // nothing can be saved there either, which the game tells in its own way
            }
        }
    }

    /// <summary>Tells whoever wants the folder that this program will let go of it in a moment.</summary>
    internal static void TellOfEnd()
    {
        try
        {
            held?.SetLength(1);
        }
        catch (Exception e) when (e is IOException or ObjectDisposedException)
        {
            Log.Warn($"The end cannot be told of: {e.Message}");  // whoever starts the game now has to do so again
        }
    }
}
