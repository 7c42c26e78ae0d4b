using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Tour;

/// <summary>Starts the game once for each day of a plan or chapter, so that what a day knows has been on the disk; keeps the log and judges it.</summary>
internal sealed partial class Guide(Order order, string[] args, VirtualScreen? screen = null)
{
    /// <summary>Begins the lines of the log that are meant for the console, too.</summary>
    private const string Mark = "Tour: ";
    private const int Killed = 128 + 9, MostErrorsShown = 5;

    /// <summary>Longer than any wait of the player: a game that says nothing for so long hangs in a frame.</summary>
    private static readonly TimeSpan silence = TimeSpan.FromMinutes(10);

    private readonly string title = order.Chapters.Count > 0 ? order.Chapters[0] : "The tour";
    private readonly Album album = new(order.Folder);
    private long lastHeard;
    private int errors;

    internal static void Tell(string news) => Console.WriteLine(Mark + news);

    /// <returns>The program's exit code.</returns>
    internal int Lead()
    {
        if (!album.Begin())
        {
            Console.Error.WriteLine($"{order.Folder} holds something that is no tour's. Name another folder with --to.");
            return 2;
        }
        var time = Stopwatch.StartNew();
        using var log = new StreamWriter(Path.Combine(order.Folder, "log.txt")) { AutoFlush = true };
        var days = order.Chapters.Count > 0 ? Chapter.Make(order.Chapters[0]).Days.Count : Plans.DaysOf(order);
        var kills = order.Chapters.Count == 0 && order.Plan == Plan.Kills;
        var well = Enumerable.Range(0, days).All(day => Spend(day, log, expected: kills && day < days - 1 ? Killed : 0));
        album.MakeSheet();
        if (well && errors == 0) DropDownloads();
        Console.WriteLine(well && errors == 0 ? $"{title} is complete after {time.Elapsed:h\\:mm\\:ss}: {order.Folder}"
            : $"{title} went wrong, with {errors} errors in the log and --seed {order.Seed}: {order.Folder}");
        return well && errors == 0 ? 0 : 1;
    }

    /// <summary>Deletes the pictures that the chapter's game has downloaded: those of all chapters together would fill a disk.</summary>
    private void DropDownloads()
    {
        foreach (var downloads in Directory.GetDirectories(order.Folder, "Bundles", SearchOption.AllDirectories)) Directory.Delete(downloads, true);
    }

    private bool Spend(int day, StreamWriter log, int expected)
    {
        string[] chapter = order.Chapters.Count > 0 ? ["--chapter", title] : [];
        var start = new ProcessStartInfo(Environment.ProcessPath!, [.. args, "--to", order.Folder, "--size", order.Size, .. chapter, "--seed", $"{order.Seed}", "--day", $"{day}"])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        if (screen is not null)
        {
            start.Environment["DISPLAY"] = screen.Name;
            // Or each of the games at once would draw on all cores.
            start.Environment["LP_NUM_THREADS"] = $"{Math.Max(Environment.ProcessorCount / order.AtOnce, 1)}";
        }
        using var game = Process.Start(start)!;
        Hear($"======== Start {day + 1}", log);
        game.OutputDataReceived += (_, said) => Hear(said.Data, log);
        game.ErrorDataReceived += (_, said) => Hear(said.Data, log);
        game.BeginOutputReadLine();
        game.BeginErrorReadLine();
        while (!game.WaitForExit(TimeSpan.FromSeconds(1)))
            if (Stopwatch.GetElapsedTime(lastHeard) > silence)
            {
                Hear("Error: The game hangs.", log);
                game.Kill();
            }
        game.WaitForExit();  // for its last lines
        if (game.ExitCode != expected) Console.Error.WriteLine($"{title}: The game ended with code {game.ExitCode}.");
        return game.ExitCode == expected;
    }

    /// <summary>The console's lines are judged, not the log's event: that leaves out what goes wrong on other threads.</summary>
    private void Hear(string? line, StreamWriter log)
    {
        if (line is null) return;
        lock (log)
        {
            lastHeard = Stopwatch.GetTimestamp();
            log.WriteLine(line);
            if (line.StartsWith(Mark, StringComparison.Ordinal)) Console.WriteLine($"{title}: {line[Mark.Length..]}");
            else if (Error().IsMatch(line) && ++errors <= MostErrorsShown) Console.Error.WriteLine($"{title}: {line}");
        }
    }

    [GeneratedRegex("^(Error: |Exception: |Assert: |Unhandled exception)")]
    private static partial Regex Error();
}
