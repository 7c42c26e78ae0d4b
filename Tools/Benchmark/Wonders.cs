/*
 * Starts the game in a window with a prepared player, gives every wonder a model and enters the
 * town. It then measures the same view twice, first with everything alive and then with parts
 * switched off, and reports the differences. Each figure for the living town must therefore be
 * taken before the matching part is stilled, as nothing is switched on again.
 */
using Engine;
using Larkmoor.Prepared;

namespace Benchmark;

/// <summary>The town with all wonders built, and what its life costs beside the same town at rest.</summary>
internal static class Wonders
{
    /// <summary>
    /// The first two wonders, with indexes 0 and 1, have a reward ready; the others do not.
    /// </summary>
    private const int MoreCalls = 20, Ready = 2;

    [Part("--wonders")]
    internal static void Measure() => Frames.InWindow(["--size", "1366x768"], static () =>
    {
        new PreparedPlayer { Level = 30 }.Join();
        GameEntry.Start();
        Until(static () => LarkmoorGameSettings.State == LarkmoorGameSettings.LoadingState.Finished);
        foreach (var (i, wonder) in MapController.Instance.Miracles.Index())
            wonder.AddDynamicModel(MiracleOfTheWorldData.DataTypeName, new MiracleOfTheWorldData { RewardReady = i < Ready });
        // Asks again each frame until the way to the town is accepted; the next line waits for the
        // loading itself.
        Until(static () => InstancesManager.LevelsManager!.GoTo("Map"));
        Until(static () => Scenes.ActiveName == "Map" && !LevelsManager.IsLevelLoading);
        Visit.Settle(Frames.Step);
        var ships = Scenes.Find("Airships")!;
        var water = new List<MapBackground>();
        Scenes.Find("Scenery")!.AllBelow(water);

        var (calls, rate) = (Calls(), Frames.Rate());
        water.ForEach(static part => part.ShaderName = "Plain");
        var still = Frames.Rate();
        // If the rate is 45 with the moving water and 60 with the plain one, the water's share is
        // 25 %.
        Table.Write("the water at the first view: share of the frame rate", 100 * (1 - rate / still), 33, "%");
        ships.Active = false;
        foreach (var wonder in MapController.Instance.MapMiracles) wonder.timerRoot!.Active = wonder.rewardReadyEffect!.Active = false;
        Table.Write("six wonders, a ship and water: more draw calls", calls - Calls(), MoreCalls, "");
    });

    /// <summary>The most draw calls that one of the next frames takes.</summary>
    private static int Calls()
    {
        // Keeps the highest count of 30 frames, since a single frame may draw less than others.
        var most = 0;
        for (var i = 0; i < 30; i++)
        {
            Frames.Step();
            most = Math.Max(most, Drawing.Calls);
        }
        return most;
    }

    private static void Until(Func<bool> there)
    {
        while (!there()) Frames.Step();
    }
}
