/*
 * Puts the mini games under load on one headless host, with a level 22 player whose data lies in a
 * temporary folder. Measure waits for the start to finish, goes to the map and then enters one
 * booth after another, writing a table row for each time, draw-call or picture count. The local Go
 * mounts and launches a booth, and Scratch works through a card in its own window. Booths are left
 * through the map before the next one is launched, and later rows read the game that an earlier
 * launch has left running.
 */
using System.Numerics;
using Engine;
using Larkmoor.MiniGames.Flasks;
using Larkmoor.MiniGames.Flow;
using Larkmoor.MiniGames.Mahjong;
using Larkmoor.MiniGames.ScratchCard;
using Larkmoor.MiniGames.Words;
using Larkmoor.Prepared;

namespace Benchmark;

/// <summary>The fair's booths with their largest boards.</summary>
internal static class Booths
{
    [Part("--booths")]
    internal static void Measure()
    {
        var folder = Directory.CreateTempSubdirectory("benchmark-");
        var host = Host.Headless(new HostOptions { PersistentFolder = folder.FullName, Width = 1366 });
        host.WaitsForWeb = true;
        new PreparedPlayer { Level = 22 }.Join();
        GameEntry.Start();
        host.StepUntil(static () => LarkmoorGameSettings.State == LarkmoorGameSettings.LoadingState.Finished, 100_000);
        Places.Go(host, "Map");

        // The lambda shares one seed and raises it on each call, so the deals differ (0, 1, 2 …)
        // and yet are the same in every run of the benchmark.
        var (board, seed) = (new Layout(Layout.Load("Castle")!), 0);
        Table.Write($"faces for {board.Tiles.Count} tiles", Timing.Of(() => new FaceDeal(board, MahjongGame.UniqueTileImageCount, seed++).Run(), 20), 50);
        Table.Write("balls of 12 kinds mixed into 14 flasks, and sorted to confirm it", Timing.Of(static () => FlasksMixer.Mix(new() { UniqElements = 12, FlasksNum = 14 }, FlasksGame.MostKinds), 20), 200);

        var place = CurrentGameState.Instance.GetModel<LocationModel>("Locations.Mahjong")!;
        // The layout is chosen before the place is mounted and the scene launched, so the running
        // game has the same board as the deal timed above.
        place.HOData.Layout = "Castle";
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(place);
        UniversalController.Instance.LaunchScene(false);
        while (LevelsManager.IsLevelLoading) host.Step();
        host.Step(30);
        var game = (MahjongGame)UniversalController.Instance.Game!;
        // The pair comes from the game's own hint, so a match is possible without knowing the
        // deal. The draw calls are read 40 frames after the match, and the effect has to last
        // longer than that for the row to hold.
        game.GetHintTiles(out var a, out var b);
        game.Match(a!, b!, MahjongGame.FlyEffect);
        host.Step(40);
        Table.Write("… draw calls of its board with a pair in flight", host.DrawCalls, 60, "");
        Places.Go(host, "Map");

        // Go does more than return a time: it leaves the booth running, and the next line takes
        // its game from there.
        Table.Write("the wall of 9 x 9 pipes, from the map until it can be seen", Go("Flow"), 2000);
        var flow = (FlowGame)UniversalController.Instance.Game!;
        // Generates from the board and colours of the running game, so the size measured is that
        // of the wall just shown.
        Table.Write("… its pipes", Timing.Of(() => _ = new LevelGenerator(flow.Board, flow.Activator.Colors, false, false), 20), 50);
        Places.Go(host, "Map");
        Table.Write("a heap of 28 pairs, from the map until it can be seen", Go("Pairs"), 2000);
        Places.Go(host, "Map");
        Table.Write("a list of words read", Timing.Of(static () => WordsList.Load(), 5), 50);
        Table.Write("five rows of letters, from the map until they can be seen", Go("Words"), 2000);
        Places.Go(host, "Map");

        // The time is dropped here, as the booth is only entered to count its draw calls once 800
        // frames have set the balls rolling.
        Go("Bingo");
        host.Step(800);
        Table.Write("draw calls of four bingo cards with rolling balls", host.DrawCalls, 60, "");
        Places.Go(host, "Map");
        Go("Puzzle");
        host.Step(60);
        Table.Write("pictures in memory while one is put together", Pictures, 1, "");
        Places.Go(host, "Map");
        // Waits twice the release delay, so pictures that are let go some frames after their last
        // use are gone before they are counted again.
        host.Step(2 * DynamicResourcesManager.ReleaseFrameCount);
        Table.Write("… and after it", Pictures, 0, "");
        Table.Write("a field of foil scratched from corner to corner within a frame", Scratch(host), 5);
        folder.Delete(recursive: true);

        // Returns the milliseconds from the launch until the level has loaded. Points and mounting
        // come before the clock starts. Frames follow each other without a pause, so this is
        // working time and not time at a steady frame rate.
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

    /// <summary>
    /// Splitting gives one piece more than there are matches, hence the 1 taken off: a log that has
    /// "puzzle/" twice falls into three pieces and counts 2, one without it counts 0. Mentions are
    /// counted, so a picture logged twice would count twice.
    /// </summary>
    private static int Pictures => DynamicResourcesManager.Instance.Log().Split("puzzle/").Length - 1;

    /// <summary>
    /// Gives the card to the player before it is used, then scratches up to three cells and returns
    /// the time of the fastest stroke, which is the one least disturbed by first-time compilation.
    /// </summary>
    private static double Scratch(Host host)
    {
        var card = CurrentGameState.Instance.GetModel<ScratchCardItemModel>("Items.ScratchCards.PennyCard")!;
        PlayerController.Instance.Inventory.AddInventoryItem(card, 1, false);
        card.Use();
        ScratchCardView? window = null;
        // The condition also stores the view it finds, so window is set by the time the wait
        // succeeds. Finding a view is not enough, as it must have reached the Visible state as
        // well.
        host.StepUntil(() => (window = InstancesManager.WindowsManager.VisibleViews.OfType<ScratchCardView>().FirstOrDefault()) is { State: ViewController.WindowState.Visible }, 600);
        var best = double.MaxValue;
        foreach (var cell in window!.Cells.Take(3))
        {
            // The stroke runs through the cell's middle on the screen, from 80 pixels left and 35
            // below or above it to the opposite corner, 160 by 70 in all.
            var middle = cell.SceneLayer!.mainCamera!.WorldToScreen(cell.Transform.Position).ToVector2();
            host.Mouse.MoveTo(middle - new Vector2(80, 35));
            host.Step(2);
            host.Mouse.Down();
            host.Step(2);
            host.Mouse.MoveTo(middle + new Vector2(80, 35));
            // The button is already down and the mouse has jumped the whole way, so this single
            // frame has to scratch the entire stroke.
            best = Math.Min(best, Timing.Once(() => host.Step()));
            host.Mouse.Up();
            host.Step(2);
        }
        window.Close();
        host.Step(60);
        return best;
    }
}
