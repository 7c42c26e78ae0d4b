namespace Engine;

/// <summary>Keeps a second program off a data folder: whichever closed last would write over what the other one saved.</summary>
public static class FolderLock
{
    private const int WouldBlock = 11, WouldBlockOnMac = 35;

    /// <summary>
    /// Takes the folder for this program. The system lets go of it when the result is disposed or the process ends, however it ends. None when another
    /// program has it, and then nothing is written.
    /// </summary>
    public static IDisposable? Take(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            return new FileStream(Path.Combine(folder, "in-use"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException e) when (e.HResult is Files.InUse or WouldBlock or WouldBlockOnMac)
        {
            return null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"The data folder cannot be locked: {e.Message}");
            return Stream.Null;  // nothing can be saved there either, which the game tells in its own way
        }
    }
}
