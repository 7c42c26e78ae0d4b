using Engine;
using Larkmoor.Prepared;
using Larkmoor.Quests;

namespace Benchmark;

/// <summary>The story from the first quest to the last, as a determined player goes through it.</summary>
internal static class Story
{
    [Part("--story")]
    internal static void Measure()
    {
        var folder = Directory.CreateTempSubdirectory("benchmark-");
        var host = Host.Headless(new HostOptions { PersistentFolder = folder.FullName });
        host.WaitsForWeb = true;
        Luck.Seed(1);
        new PreparedPlayer { Quest = "Meeting_PineCharm" }.Join();
        GameEntry.Start();
        host.StepUntil(static () => LarkmoorGameSettings.State == LarkmoorGameSettings.LoadingState.Finished, 100_000);
        var player = new StoryPlayer();
        Table.Write("the whole story, simulated", Timing.Once(player.Play), 60_000);
        Table.Output.WriteLine("quest                       rounds  level  coins  what it changes");
        foreach (var line in player.Told) Table.Output.WriteLine($"{line.Quest,-28}{line.Rounds,6}{line.Level,7}{line.Coins,7}  {Tell(line.Change)}");
        foreach (var stuck in player.Stuck) Table.Output.WriteLine(stuck);
        folder.Delete(recursive: true);
    }
    private static string Tell(SimulationDiff change)
    {
        List<(int Count, string Name)> all = [(change.Experience, "experience"), (change.Coins, "coins"), (change.Crystals, "crystals"), (change.Coupons, "coupons"), (-change.Energy, "energy")];
        all.AddRange(change.Inventory.Concat(change.NPCKills).Select(static thing => (thing.Value.Count, thing.Key[(thing.Key.LastIndexOf('.') + 1)..])));
        return string.Join(", ", all.Where(static one => one.Count != 0).Select(static one => $"{one.Count:+0;-0} {one.Name}"));
    }
}
