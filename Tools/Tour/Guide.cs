using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Tour;

/// <summary>Starts the game once for each day of a plan, so that what a day knows has been on the disk; keeps the log and judges it.</summary>
internal sealed partial class Guide(Order order, string[] args)
{
    /// <summary>Begins the lines of the log that are meant for the console, too.</summary>
    private const string Mark = "Tour: ";
    private const int Killed = 128 + 9, MostErrorsShown = 5;

    /// <summary>Longer than any wait of the player: a game that says nothing for so long hangs in a frame.</summary>
    private static readonly TimeSpan silence = TimeSpan.FromMinutes(10);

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
        var days = Plans.DaysOf(order);
        var well = Enumerable.Range(0, days).All(day => Spend(day, log, expected: order.Plan == Plan.Kills && day < days - 1 ? Killed : 0));
        album.MakeSheet();
        Console.WriteLine(well && errors == 0 ? $"The tour is complete after {time.Elapsed:h\\:mm\\:ss}: {order.Folder}"
            : $"The tour went wrong, with {errors} errors in the log and --seed {order.Seed}: {order.Folder}");
        return well && errors == 0 ? 0 : 1;
    }

    private bool Spend(int day, StreamWriter log, int expected)
    {
        using var game = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [.. args, "--seed", $"{order.Seed}", "--day", $"{day}"])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        })!;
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
        if (game.ExitCode != expected) Console.Error.WriteLine($"The game ended with code {game.ExitCode}.");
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
            if (line.StartsWith(Mark, StringComparison.Ordinal)) Console.WriteLine(line[Mark.Length..]);
            else if (Error().IsMatch(line) && ++errors <= MostErrorsShown) Console.Error.WriteLine(line);
        }
    }

    [GeneratedRegex("^(Error: |Exception: |Assert: |Unhandled exception)")]
    private static partial Regex Error();
}
