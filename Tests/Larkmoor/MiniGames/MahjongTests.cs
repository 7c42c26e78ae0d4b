/*
 * Plays mahjong through the real scene, from single dealt boards to whole rounds with tools, a
 * clock and careless clicking. Board turns a few coordinates into a layout, and Play hands it to
 * the controller as a trial or names a stored layout, then launches and waits for loading to end.
 * From there the tests tap tiles through their visions or call the game directly, and AwaitWin
 * steps the host until the result window is up. The game and its tiles are reached through the
 * static UniversalController, so these helpers need a launched game.
 */
using System.Diagnostics;
using Larkmoor.MiniGames.Mahjong;
using Larkmoor.Prepared;

namespace Larkmoor.Tests;

/// <summary>Mahjong with the game's own table and design.</summary>
public sealed class MahjongTests() : VisitTest(player: new PreparedPlayer { Level = 9, Items = { [BombHint.Path] = 50, [ShuffleHint.Path] = 50, [MahjongLightBulb.Path] = 50 } })
{
    // A tile is two columns wide, so row is four tiles side by side: the outer two are free, and
    // taking them frees the inner two. In stack the second tile lies right on the first.
    private static readonly (int, int, int)[] row = [(0, 0, 0), (2, 0, 0), (4, 0, 0), (6, 0, 0)], stack = [(0, 0, 0), (0, 0, 1)];

    private static MahjongGame Game => (MahjongGame)UniversalController.Instance.Game!;
    private static List<Tile> Tiles => Game.Layout.Tiles;
    // Windows in another state, such as those on their way out, do not count; the result is null
    // when no message is fully visible.
    private static TutorialMessageWindow? Told => InstancesManager.WindowsManager.VisibleViews.OfType<TutorialMessageWindow>().FirstOrDefault(static w => w.State == ViewController.WindowState.Visible);

    private static Layout Board(params ReadOnlySpan<(int X, int Y, int Layer)> tiles)
    {
        var layout = new Layout();
        foreach (var (x, y, layer) in tiles)
        {
            layout.Tiles.Add(new Tile(x, y, layer));
            // The count is one more than the highest layer: stack has layers 0 and 1 and gets 2. A
            // tile on a layer beyond the count is a mistake in the layout.
            layout.LayersCount = Math.Max(layout.LayersCount, layer + 1);
        }
        layout.Centralize();
        layout.OrderTilesInLayers();
        return new Layout(layout);
    }

    private void Play(Layout? board = null, string name = MahjongSettingsModel.RandomLayoutName)
    {
        var place = CurrentGameState.Instance.GetModel<LocationModel>("Locations.Mahjong")!;
        place.HOData.Layout = name;
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(place);
        // Set after mounting, when the controller for this place is there, and before the launch
        // that builds the board. Null leaves the choice to the layout's name.
        MahjongController.Instance!.Info.Trial = board;
        Assert.True(UniversalController.Instance.LaunchScene(false));
        Arrive("Mahjong");
        Assert.True(Host.StepUntil(static () => LevelsManager.levelLoadingState == LevelsManager.LoadingState.Idle, 600));
    }

    private void Take((Tile A, Tile B) pair)
    {
        Host.Tap(pair.A.Vision!.SceneObject);
        Host.Tap(pair.B.Vision!.SceneObject);
    }

    private void TakeNext()
    {
        // Needs a board with a matching free pair; without one a tile would be null and Take would
        // fail.
        Game.GetHintTiles(out var a, out var b);
        Take((a!, b!));
    }

    private static void Press(string tool) => Assert.Equal(HOHintLayer.ReturnType.NormalPress, Game.HintLayer!.OnHintPress(tool));

    // Arguments are evaluated in order, so the text describes the state after the wait, not before
    // it.
    private void AwaitWin() => Assert.True(Host.StepUntil(static () => UniversalController.Instance.CompleteWindow is HOCompleteWindowViewController, 900),
        $"{Tiles.Count} tiles are left, {Game.State}, {string.Join(", ", InstancesManager.WindowsManager.VisibleViews.Select(static view => view.SceneObject.Name))}");

    [Fact]
    public void EveryBoardCanBeClearedInTheOrderOfItsDeal()
    {
        var settings = CurrentGameState.Instance.GetModel<MahjongSettingsModel>(MahjongSettingsModel.Path)!;
        // Also keeps the loop below from passing because there were no layouts to go through.
        Assert.Equal(18, settings.Levels.SelectMany(static level => level.Layouts).Distinct().Count());
        foreach (var name in settings.Levels.SelectMany(static level => level.Layouts))
            for (var seed = 0; seed < 5; seed++)
            {
                var board = new Layout(Layout.Load(name)!);
                // Each round has eleven seeds of its own, such as 200 to 210 for seed 2. The query
                // is lazy and stops at the first deal that succeeds; failed ones have worked on
                // the same board before it.
                var seeds = Enumerable.Range(seed * 100, 11);
                var deal = seeds.Select(s => new FaceDeal(board, MahjongGame.UniqueTileImageCount, s)).FirstOrDefault(static d => d.Run());
                Assert.True(deal is not null, name);
                foreach (var (a, b) in deal.Pairs)
                {
                    // Both tiles are checked before either is destroyed, so neither may be what
                    // blocks the other. Removing them frees the tiles that later pairs rely on,
                    // hence the order of the deal matters.
                    Assert.True(a.Id == b.Id && a.IsClickable && b.IsClickable, name);
                    a.Destroy(false);
                    b.Destroy(false);
                    board.Tiles.Remove(a);
                    board.Tiles.Remove(b);
                }
                Assert.Empty(board.Tiles);
            }
    }

    [Fact]
    public void ADealThatIsImpossibleEnds()
    {
        // Twelve tiles stand on one spot and ten lie apart at columns 4 to 40. Of the tower only
        // the top is ever free, so each of its tiles needs a partner from outside; ten partners
        // leave two tiles on top of each other.
        var tower = Enumerable.Range(0, 12).Select(static i => (0, 0, i)).Concat(Enumerable.Range(1, 10).Select(static i => (i * 4, 0, 0)));
        var board = Board([.. tower]);
        var watch = Stopwatch.StartNew();
        Assert.False(new FaceDeal(board, 42, 1).Run());
        Assert.True(watch.ElapsedMilliseconds < 1000);
        // A deal that fails takes back the faces it has tried.
        Assert.All(board.Tiles, static tile => Assert.Equal(Tile.NoFace, tile.Id));
    }

    [Fact]
    public void TheClockWaitsForTheLastPair()
    {
        Play(Board(row));
        Assert.Equal(UniversalController.Instance.CurrentLocationModel!.GetTimeForCurrentLevel() * 4, Game.TimeAmount);
        TakeNext();
        Host.Step(200);
        // The amount is negative and cuts the clock. The cast drops the fraction: with 90.5
        // seconds left it gives -89, leaving 1.5. The last pair is then taken with hardly any time
        // to fly.
        Game.Timer!.Prolong((int)(1 - Game.Timer.RemainingTimeSec));
        TakeNext();
        AwaitWin();
        Assert.Equal((2, 0), (MahjongController.Instance!.Info.ItemsCount, Tiles.Count));
        // The seconds cut from the clock are not shown as time played.
        Assert.Equal("00:05", ((HOCompleteWindowViewController)UniversalController.Instance.CompleteWindow!).model.TimeStr);
    }

    [Fact]
    public void ByNightATorchLightsTheBoard()
    {
        var place = CurrentGameState.Instance.GetModel<LocationModel>("Locations.Mahjong")!;
        place.HOData.IsMahjongNightMode = true;
        Play(Board(row));
        Assert.NotNull(HOFlashLightHint.Instance!.SceneDetector);
        TakeNext();
        Host.Step(200);
        TakeNext();
        AwaitWin();
    }

    [Fact]
    public void BlockedTilesOnlyShowThatTheyAre()
    {
        Play(Board(row));
        // The first tap is on an inner tile and selects nothing. A free tile is selected by one
        // tap and released by the next.
        Host.Tap(Tiles.Find(static tile => !tile.IsClickable)!.Vision!.SceneObject);
        Assert.Null(Game.SelectedTile);
        var free = Tiles.Find(static tile => tile.IsClickable)!;
        Host.Tap(free.Vision!.SceneObject);
        Assert.Equal(free, Game.SelectedTile);
        Host.Tap(free.Vision.SceneObject);
        Assert.Null(Game.SelectedTile);
    }

    /// <summary>Two flights at once, or clicks during one, would leave tiles off the screen.</summary>
    [Fact]
    public void TilesComeBackToTheirPlaces()
    {
        // The two extra tiles lie in a line of their own with a gap between them, so four of the
        // six are free.
        Play(Board([.. row, (0, 4, 0), (4, 4, 0)]));
        Game.Reshuffle();
        Host.Step(60);
        Game.Reshuffle();
        // The second shuffle and this click both fall into the flight of the first shuffle, and
        // neither may take effect on the tiles' places.
        Tiles.Find(static tile => tile.IsClickable)!.OnUp();
        Assert.Null(Game.SelectedTile);
        Host.Step(400);
        Assert.All(Tiles, static tile => Assert.Equal(TileVision.PlaceOf(tile), tile.Vision!.Transform.LocalPosition));
        Assert.True(Game.Playable);
    }

    [Fact]
    public void AStuckBoardGetsNewFaces()
    {
        Play(Board([.. row, (0, 4, 0), (4, 4, 0)]));
        // Each tile gets its own index as face, so no two match and the board is stuck.
        foreach (var (i, tile) in Tiles.Index()) tile.SetID(i);
        var clock = Game.Timer!.RemainingTimeSec;
        Press(BombHint.Path);
        Assert.False(Game.HintManager!.IsProcess);
        Assert.True(Host.StepUntil(static () => Told is not null, 120));
        Host.Step(120);
        // The message has been open for 120 steps, yet the clock has lost less than a second: it
        // stands still meanwhile.
        Assert.True(clock - Game.Timer!.RemainingTimeSec < 1);
        Told!.Close();
        Assert.True(Host.StepUntil(static () => Game.Playable, 900));
        while (Tiles.Count > 0)
        {
            TakeNext();
            // Ten steps are a short wait, so that pairs follow each other quickly.
            Host.Step(10);
        }
        AwaitWin();
    }

    [Fact]
    public void ALostBoardGetsNoNewFaces()
    {
        Play(Board([.. row, (0, 4, 0), (4, 4, 0)]));
        foreach (var (i, tile) in Tiles.Index()) tile.SetID(i);
        var free = Tiles.FindAll(static tile => tile.IsClickable);
        // Exactly one match is made, between two free tiles. Taking it leaves four different
        // faces, a stuck board, just as the round is given up.
        free[1].SetID(free[0].Id);
        TakeNext();
        Click("MainPanel", "OnCloseButtonClick");
        PressRight();
        Host.Step(300);
        Assert.Null(Told);
        Assert.IsType<HOFailWindowViewController>(UniversalController.Instance.CompleteWindow);
    }

    [Fact]
    public void ATowerOfSingleTilesIsBlownAway()
    {
        // The upper tile covers the lower, so the two can never be taken as a pair. The tool is
        // accepted, counts no pair, and the win follows by itself.
        Play(Board(stack));
        Press(MahjongLightBulb.Path);
        Assert.Equal((0, false), (MahjongController.Instance!.Info.ItemsCount, Game.HintManager!.IsProcess));
        AwaitWin();
    }

    /// <summary>Leaving a round with something in flight takes nothing from the next one.</summary>
    [Theory]
    [InlineData(false, 60)]
    [InlineData(true, 12)]
    public void TheNextRoundCanBeWon(bool bomb, int frames)
    {
        InstancesManager.LevelsManager!.useFading = true;  // a round ends when the cover comes
        Enter();
        Play(Board(row));
        if (bomb) Press(BombHint.Path);
        else TakeNext();
        Host.Step(frames);
        UniversalController.Instance.ExitToMap(restoreEnergy: false);
        Arrive("Map");
        CloseWindows();
        // The same four tiles again: a win needs both pairs, so a leftover from the first round
        // that touched this one would show here.
        Play(Board(row));
        TakeNext();
        Host.Step(200);
        TakeNext();
        AwaitWin();
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void NoHasteLeavesATileBehind(int seed)
    {
        Play(name: seed == 3 ? "Castle" : "Key");
        var random = new Random(seed);
        string[] tools = [BombHint.Path, ShuffleHint.Path, MahjongLightBulb.Path];
        // The fixed seed makes the run repeatable. The limit ends a round that hangs, and the
        // check after the loop then fails.
        for (var frame = 0; Game.State == MiniGameState.Active && frame < 40_000; frame++)
        {
            if (Told is { } message) message.Close();
            if (random.Next(300) == 0) Game.HintLayer!.OnHintPress(tools[random.Next(3)]);
            if (random.Next(3) == 0 && Tiles.Count > 0)
            {
                Game.GetHintTiles(out var a, out _);
                // Two times in three the suggested tile is clicked, otherwise any tile, blocked
                // ones included; without a suggestion it is also any tile.
                var tile = random.Next(3) > 0 && a is not null ? a : Tiles[random.Next(Tiles.Count)];
                tile.Vision!.InputSink!.OnMouseDownFromIM();
                tile.Vision.InputSink.OnMouseUpFromIM();
                tile.Vision.InputSink.OnMouseUpAsButtonFromIM();
            }
            // Below a minute the clock gets another 60 seconds, so the round cannot be lost by
            // time and the outcome depends on the tiles.
            if (Game.Timer is { IsFinished: false, RemainingTimeSec: < 60 } timer) timer.Prolong(60);
            Host.Step();
        }
        Assert.Equal((0, MiniGameState.GameWin), (Tiles.Count, Game.State));
    }

    [Fact]
    public void ABoardThatCannotBePlayedCostsNothing()
    {
        Enter();
        var broken = new Layout { LayersCount = 1 };
        // With a count of 1 the only layer is 0, so a tile on layer 3 is out of range.
        broken.Tiles.Add(new Tile(0, 0, 3));
        Assert.Contains("layer 3 of 1", broken.FindMistake());
        Assert.Contains("overlap", Board((0, 0, 0), (1, 1, 0)).FindMistake());

        var place = CurrentGameState.Instance.GetModel<LocationModel>("Locations.Mahjong")!;
        place.HOData.Layout = "Nowhere";
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(place);
        Assert.True(UniversalController.Instance.LaunchScene(false));
        // The failing scene has to be seen first, since Arrive could otherwise succeed before the
        // map has been left.
        Assert.True(Host.StepUntil(static () => Scenes.ActiveName == "Mahjong", 900));
        Arrive("Map");
        Host.Step(60);
        Assert.Equal("ID_Text_MessageLocationIsClosed", Message);
        Assert.Contains("'Nowhere'", Assert.Single(TakeErrors()));
    }
}
