using System.Diagnostics;
using Engine;
using Larkmoor.Events;
using Larkmoor.Prepared;

namespace Benchmark;

/// <summary>The ways from the town's pads to the road and into the owls' tower.</summary>
internal static class Seasons
{
    private const float Seconds = 2;

    [Part("--seasons")]
    internal static void Measure() => Frames.InWindow(["--size", "1366x768"], static () =>
    {
        new PreparedPlayer { Level = 14, HasSeasons = true }.Join();
        GameEntry.Start();
        Until(static () => LarkmoorGameSettings.State == LarkmoorGameSettings.LoadingState.Finished);
        foreach (var road in RoadCampaignOrchestra.Instance.controllers.Where(static road => !road.CampaignActive)) road.StartCampaign();
        OwlController.Instance.StartCampaign();
        Go("into the tower", OwlController.GoToOwl, "OwlScene");
        Go("to the road", RoadCampaignOrchestra.GoToRoad, RoadCampaignOrchestra.RoadScene);
    });

    private static void Go(string what, Func<bool> go, string scene)
    {
        Until(static () => InstancesManager.LevelsManager!.GoTo("Map"));
        Until(static () => Scenes.ActiveName == "Map" && !LevelsManager.IsLevelLoading);
        Visit.Settle(Frames.Step);
        var watch = Stopwatch.StartNew();
        go();
        Until(() => Scenes.ActiveName == scene && !LevelsManager.IsLevelLoading);
        Table.Write($"from the town {what}", watch.Elapsed.TotalSeconds, Seconds, "s");
    }

    private static void Until(Func<bool> there)
    {
        while (!there()) Frames.Step();
    }
}
