/*
 * Runs this same program a second time on a virtual screen, handing it the first chapter and,
 * through a JSON file, the services to join. Disposing waits for that process, so it holds up the
 * caller until the other game is over.
 */
using System.Diagnostics;
using Larkmoor.Services;
using Newtonsoft.Json;

namespace Tour;

/// <summary>The game of somebody who plays along in a chapter, on a screen of its own. What it says goes into the chapter's log.</summary>
internal sealed class OtherGame : IDisposable
{
    private readonly VirtualScreen screen;
    private readonly Process game;

    internal OtherGame(Order order, GameSettings services)
    {
        var folder = Directory.CreateDirectory(Path.Combine(order.Folder, "companion")).FullName;
        var host = Path.Combine(folder, "services.json");
        File.WriteAllText(host, JsonConvert.SerializeObject(services));
        screen = new VirtualScreen(order.Size);
        var start = new ProcessStartInfo(Environment.ProcessPath!,
            ["--chapter", order.Chapters[0], "--language", order.Language, "--to", folder, "--size", order.Size, "--seed", $"{order.Seed + 1}", "--day", "0", "--host", host]);
        start.Environment["DISPLAY"] = screen.Name;
        game = Process.Start(start)!;
    }

    internal bool HasEnded => game.HasExited;

    public void Dispose()
    {
        // Two minutes are left for a normal end. A killed process has an exit code other than 0,
        // so that too ends in Stuck, after the screen is gone.
        if (!game.WaitForExit(TimeSpan.FromMinutes(2))) game.Kill();
        game.WaitForExit();
        screen.Dispose();
        if (game.ExitCode != 0) throw new Stuck($"The other game ended with code {game.ExitCode}.");
    }
}
