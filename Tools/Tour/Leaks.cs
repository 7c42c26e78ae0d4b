using Engine;

namespace Tour;

/// <summary>Weighs the game in the town after each round, and compares the last rounds with the sixth to tenth.</summary>
internal sealed class Leaks
{
    private const int WarmUp = 5, Compared = 5;
    private const double Megabyte = 1 << 20, MostInTown = 750;

    /// <summary>Each with what it may grow by: people come and go in the town, and what is needed for the first time stays.</summary>
    private static readonly (string Name, Func<double> Measure, double Leeway)[] scales =
    [
        ("MB of small objects", static () => SmallObjects() / Megabyte, 2),
        ("MB of heap", static () => GC.GetTotalMemory(forceFullCollection: false) / Megabyte, 40),
        ("MB of textures", static () => All<Texture>().Sum(static t => t.Bytes) / Megabyte, 4),
        ("scene objects", static () => All<SceneObject>().Count, 40),
        ("MB outside the heap", static () => (Environment.WorkingSet - GC.GetGCMemoryInfo().TotalCommittedBytes) / Megabyte, 40),
        ("MB in all", static () => Environment.WorkingSet / Megabyte, 100),  // the heap's reserves come and go by that much
    ];

    private readonly List<double[]> rounds = [];

    /// <returns>The weights in words.</returns>
    internal string Weigh(Player player)
    {
        player.Until("the town without windows", static () => Sight.Calm && Sight.Front is null);
        player.Wait(3);  // what has glittered goes
        rounds.Add([.. scales.Select(static scale => scale.Measure())]);
        var words = string.Join(", ", scales.Select((scale, i) => $"{rounds[^1][i]:0.#} {scale.Name}"));
        Console.WriteLine($"Weight after round {rounds.Count}: {words}");
        return words;
    }

    internal void Judge()
    {
        List<string> faults = [];
        var usual = rounds.Select(static round => round[^1]).Order().ElementAt(rounds.Count / 2);  // a single moment tells more of the collector than of the game
        if (usual > MostInTown) faults.Add($"The town takes {usual:0} MB.");
        if (rounds.Count < WarmUp + 2 * Compared) Guide.Tell("These were too few rounds to tell a leak.");
        else
            foreach (var (i, scale) in scales.Index())
            {
                var (early, late) = (Median(rounds.Skip(WarmUp).Take(Compared), i), Median(rounds.TakeLast(Compared), i));
                Guide.Tell($"{scale.Name}: {early:0.#} early, {late:0.#} late");
                if (late > early + scale.Leeway) faults.Add($"The game has grown by {late - early:0.#} {scale.Name}.");
            }
        if (faults.Count > 0) throw new Stuck(string.Join(' ', faults));
    }

    /// <summary>Bytes of the heap without its large objects: these are mostly lent buffers, which come and go by tens of megabytes.</summary>
    private static long SmallObjects()
    {
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        return GC.GetGCMemoryInfo(GCKind.FullBlocking).GenerationInfo[..3].ToArray().Sum(static g => g.SizeAfterBytes - g.FragmentationAfterBytes);
    }

    private static double Median(IEnumerable<double[]> some, int scale) => some.Select(round => round[scale]).Order().ElementAt(Compared / 2);

    private static List<T> All<T>() where T : EngineObject
    {
        var all = new List<T>();
        EngineObject.Loaded(all);
        return all;
    }
}
