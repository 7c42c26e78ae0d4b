using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// A graphics driver that draws on the processor takes megabytes for each frame and frees them again. On Linux they would go back to the system
/// each time, and getting them anew costs ten times as much as all else in a frame.
/// </summary>
internal static partial class DriverMemory
{
    private const int KeptWhenFree = -1, LargestFromHeap = -3;

    internal static void Keep()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            _ = SetOption(KeptWhenFree, 64 << 20);
            _ = SetOption(LargestFromHeap, 1 << 20);  // textures stay out of it: each room would leave holes that the next cannot fill
        }
        catch (EntryPointNotFoundException) { }  // another C library, with ways of its own
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
