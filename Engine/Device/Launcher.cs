using System.ComponentModel;
using System.Diagnostics;

namespace Engine;

/// <summary>Hands addresses and files to the system's own programs, as arguments and never through a shell.</summary>
internal static class Launcher
{
    /// <summary>Where a host without a window notes what would have been opened.</summary>
    internal static List<string>? Notes { get; set; }

    internal static bool Open(string address) => Start(address, OperatingSystem.IsWindows()
        ? new ProcessStartInfo(address) { UseShellExecute = true }  // asks the system for the program that is registered
        : new ProcessStartInfo(OperatingSystem.IsMacOS() ? "open" : "xdg-open", [address]));

    internal static bool Show(string file) => Start(file,
        OperatingSystem.IsWindows() ? new ProcessStartInfo("explorer.exe", $"/select,\"{file}\"")
        : OperatingSystem.IsMacOS() ? new ProcessStartInfo("open", ["-R", file])
        : new ProcessStartInfo("xdg-open", [Path.GetDirectoryName(file)!]));

    private static bool Start(string what, ProcessStartInfo how)
    {
        if (Notes is not null)
        {
            Notes.Add(what);
            return true;
        }
        try
        {
            using var process = Process.Start(how);
            return true;
        }
        catch (Win32Exception e)
        {
            Log.Warn($"Nothing could be opened with {how.FileName}: {e.Message}");
            return false;
        }
    }
}
