/*
 * Starts the game's executable as a process and times it until its output names the play button's
 * window. It is started twice on the same data folder, and only the second time is reported, so
 * what the first start leaves in the folder is already there.
 */
using System.Diagnostics;

namespace Benchmark;

/// <summary>The game's own program, from the start of its process.</summary>
internal static class Launch
{
    [Part("--start")]
    internal static void Measure()
    {
        var folder = Directory.CreateTempSubdirectory("benchmark-");
        UntilPlayButton(folder.FullName);
        Table.Write("the second start, until the play button", UntilPlayButton(folder.FullName), 3000);
        folder.Delete(recursive: true);
    }

    /// <returns>Milliseconds until its log tells of the button's window.</returns>
    private static double UntilPlayButton(string data)
    {
        // The game is expected beside the benchmark, with the same file extension as this process:
        // .exe on Windows, none where programs have none.
        var program = Path.Combine(AppContext.BaseDirectory, nameof(Larkmoor) + Path.GetExtension(Environment.ProcessPath));
        var sign = WindowsManager.GetFullWindowTypeName(new PlayButtonStarter());
        var start = Stopwatch.GetTimestamp();
        using var game = Process.Start(new ProcessStartInfo(program, ["--data", data]) { RedirectStandardOutput = true })!;
        // ReadLine blocks until a line comes and returns null once the output has ended, which
        // here means that the game quit early.
        while (!(game.StandardOutput.ReadLine() ?? throw new InvalidOperationException("The game has ended before its play button.")).Contains(sign)) { }
        var time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        game.Kill();
        // Kill only asks for the end. Waiting for it keeps this game from still using the folder
        // when the next one starts or the folder is deleted.
        game.WaitForExit();
        return time;
    }
}
