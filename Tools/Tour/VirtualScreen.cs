using System.ComponentModel;
using System.Diagnostics;

namespace Tour;

/// <summary>A screen that nobody sees, with a mouse of its own: a game there disturbs nobody and is not disturbed.</summary>
internal sealed class VirtualScreen : IDisposable
{
    private readonly Process server;

    internal VirtualScreen(string size)
    {
        try
        {
            server = Process.Start(new ProcessStartInfo("Xvfb", ["-displayfd", "1", "-screen", "0", $"{size}x24", "-nolisten", "tcp"])
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            })!;
        }
        catch (Win32Exception e)
        {
            throw new PlatformNotSupportedException("Chapters are played on screens of Xvfb, which is not installed.", e);
        }
        server.BeginErrorReadLine();
        Name = $":{server.StandardOutput.ReadLine() ?? throw new InvalidOperationException("Xvfb did not start.")}";
    }

    /// <summary>What DISPLAY says there.</summary>
    internal string Name { get; }

    public void Dispose()
    {
        server.Kill();
        server.WaitForExit();
        server.Dispose();
    }
}
