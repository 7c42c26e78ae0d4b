using System.Collections.Concurrent;
using System.Diagnostics;

namespace Tour;

/// <summary>Plays chapters, several at once, each on a screen and into a folder of its own.</summary>
internal sealed class Theatre(Order order, string[] args)
{
    private const int LinesShown = 30;

    /// <returns>The program's exit code.</returns>
    internal int Open()
    {
        var time = Stopwatch.StartNew();
        var failed = new ConcurrentBag<string>();
        var waiting = new ConcurrentQueue<string>(order.Chapters);
        // Threads of their own, as each only waits for its game.
        Thread[] stages = [.. Enumerable.Range(0, Math.Min(order.AtOnce, order.Chapters.Count)).Select(_ => new Thread(Work))];
        foreach (var stage in stages) stage.Start();
        foreach (var stage in stages) stage.Join();
        if (order.Chapters.Count > 1)
            Console.WriteLine($"{order.Chapters.Count - failed.Count} of {order.Chapters.Count} chapters are complete after {time.Elapsed:h\\:mm\\:ss}"
                + (failed.IsEmpty ? "." : $", but not {string.Join(", ", failed.Order())}."));
        return failed.IsEmpty ? 0 : 1;

        void Work()
        {
            while (waiting.TryDequeue(out var chapter))
                if (!Play(chapter)) failed.Add(chapter);
        }
    }

    private bool Play(string chapter)
    {
        if (TryOnce(chapter)) return true;
        var log = Path.Combine(order.Folder, chapter, "log.txt");
        if (order.Chapters.Count == 1 || !File.Exists(log)) return false;
        // On a crowded machine a screen can fail to start, or a click be lost. What is wrong with the game is wrong again.
        var end = string.Join('\n', File.ReadLines(log).TakeLast(LinesShown));
        Console.WriteLine($"The end of {chapter}'s log, before it is tried once more:\n{end}");
        return TryOnce(chapter);
    }

    private bool TryOnce(string chapter)
    {
        var own = order with { Chapters = [chapter], Folder = Path.Combine(order.Folder, chapter), Size = Chapter.Make(chapter).Size ?? order.Size };
        using var screen = new VirtualScreen(own.Size);
        return new Guide(own, args, screen).Lead() == 0;
    }
}
