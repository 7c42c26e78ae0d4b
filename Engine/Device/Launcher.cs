using System.ComponentModel;
using System.Diagnostics;

namespace Engine;

/// <summary>Hands addresses and files to the system's own programs, as arguments and never through a shell.</summary>
internal static class Launcher
{
    /// <summary>Where a host without a window notes what would have been opened.</summary>
    internal static List<string>? Notes { get; set; }

    internal static bool Open(string address) => Noted(address) || BackEnd.Window.Open(address);

    /// <param name="unshown">Called when the system has no program for it.</param>
    internal static void Show(string file, Action? unshown)
    {
        if (Faults.Current.Takes(file))
        {
            unshown?.Invoke();
            return;
        }
        if (Noted(file)) return;
        var how = OperatingSystem.IsWindows() ? new ProcessStartInfo("explorer.exe", $"/select,\"{file}\"")
            : OperatingSystem.IsMacOS() ? new ProcessStartInfo("open", ["-R", file])
            : new ProcessStartInfo("xdg-open", [Path.GetDirectoryName(file)!]);
        try
        {
            var process = Process.Start(how)!;
            process.Exited += (_, _) =>
            {
                // The explorer of Windows ends with 1 whatever it has done.
                if (process.ExitCode != 0 && !OperatingSystem.IsWindows() && unshown is not null) MainThread.Post(unshown);
                process.Dispose();
            };
            process.EnableRaisingEvents = true;  // last: it may have ended already
        }
        catch (Win32Exception e)
        {
            Log.Warn($"Nothing could be opened with {how.FileName}: {e.Message}");
            unshown?.Invoke();
        }
    }

    private static bool Noted(string what)
    {
        Notes?.Add(what);
        return Notes is not null;
    }
}
