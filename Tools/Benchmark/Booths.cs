using Engine;
using Larkmoor.MiniGames.Flasks;
using Larkmoor.MiniGames.Flow;
using Larkmoor.MiniGames.Mahjong;

namespace Benchmark;

/// <summary>The fair's booths with their largest boards.</summary>
internal static class Booths
{
    internal static void Measure(Host host)
    {
        var (board, seed) = (new Layout(Layout.Load("Castle")!), 0);
        Table.Write($"faces for {board.Tiles.Count} tiles", Timing.Of(() => new FaceDeal(board, MahjongGame.UniqueTileImageCount, seed++).Run(), 20), 50);
        Table.Write("balls of 12 kinds mixed into 14 flasks, and sorted to confirm it", Timing.Of(static () => FlasksMixer.Mix(new() { UniqElements = 12, FlasksNum = 14 }, FlasksGame.MostKinds), 20), 200);

        var place = CurrentGameState.Instance.GetModel<LocationModel>("Locations.Mahjong")!;
        place.HOData.Layout = "Castle";
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(place);
        UniversalController.Instance.LaunchScene(false);
        while (LevelsManager.IsLevelLoading) host.Step();
        host.Step(30);
        var game = (MahjongGame)UniversalController.Instance.Game!;
        game.GetHintTiles(out var a, out var b);
        game.Match(a!, b!, MahjongGame.FlyEffect);
        host.Step(40);
        Table.Write("… draw calls of its board with a pair in flight", host.DrawCalls, 60, "");
        Places.Go(host, "Map");

        Table.Write("the wall of 9 x 9 pipes, from the map until it can be seen", Go("Flow"), 2000);
        var flow = (FlowGame)UniversalController.Instance.Game!;
        Table.Write("… its pipes", Timing.Of(() => _ = new LevelGenerator(flow.Board, flow.Activator.Colors, false, false), 20), 50);
        Places.Go(host, "Map");
        Table.Write("a heap of 28 pairs, from the map until it can be seen", Go("Pairs"), 2000);
        Places.Go(host, "Map");
        Table.Write("five rows of letters, from the map until they can be seen", Go("Words"), 2000);
        Places.Go(host, "Map");

        double Go(string game)
        {
            var booth = CurrentGameState.Instance.GetModel<LocationModel>($"Locations.{game}")!;
            booth.HOData.Points = 99_999;
            UniversalController.Instance.MountLocationAndSectorModelByLocationModel(booth);
            return Timing.Once(() =>
            {
                UniversalController.Instance.LaunchScene(false);
                while (LevelsManager.IsLevelLoading) host.Step();
            });
        }
    }
}
