/*
 * Runs a very small mini-game through the frame that surrounds mini-games: clock, score, tools,
 * result windows and the pause after wrong taps. The constructor registers the controller under
 * one kind and builds a stage whose activator creates the game, then Play mounts and launches it.
 * Each cracked nut goes through the game into the controller's Info, and reaching the goal calls
 * GameWin. The controller is reached through a static Instance, so the activator, the game and the
 * tests look at the same count.
 */
namespace Larkmoor.Tests;

/// <summary>What surrounds every mini-game, with one that is won by cracking three nuts.</summary>
public sealed class FrameTests : MiniGameTest
{
    private const MiniGameType Kind = MiniGameType.Pairs;
    private const string Tool = "Items.PairsTools.PairsHint";

    private sealed class NutsInfo : MiniGameInfo;

    private sealed class NutsSettings() : MiniGameSettings("Nuts")
    {
        public List<int> Levels = [3, 4];
        /// <summary>
        /// The goal depends on the stars: three nuts win without any, while with one star three
        /// leave the game open.
        /// </summary>
        public int Nuts => ForStars(Levels);
    }

    private sealed class NutsScore : MiniGameScoreLayer;

    private sealed class Cracker(HOHintManager manager) : HOHint(manager)
    {
        public override void StartHint(Action finish)
        {
            ((Nuts)hintManager!.Game).Crack();
            finish();
        }

        public override void FinishHint() { }
        public override void Dispose() { }
    }

    private sealed class Nuts : MiniGame
    {
        public override MiniGameType MiniGameType => Kind;

        public Nuts() => Surround(new NutsScore());

        protected internal override HOHint? CreateTool(string path, HOHintManager manager) => path == Tool ? new Cracker(manager) : null;

        public void Crack()
        {
            var controller = NutsController.Instance!;
            scoreLayer!.AddScore(10, 1);
            // The count is raised before it is compared, so the third nut meets a goal of 3.
            // Because it tests for equality, a count beyond the goal does not call GameWin again.
            if (++controller.Info.ItemsCount == new NutsSettings().Nuts) GameWin(0.5f);
        }
    }

    private sealed class NutsActivator : MiniGameActivator<Nuts>
    {
        protected override void CreateGame()
        {
            NutsController.Instance!.InitGameActivator(this);
            // When broken is set, game stays unset, which is how a board that cannot be built is
            // played out here.
            if (!broken) game = new Nuts();
        }
    }

    private sealed class NutsController : MiniGameController<Nuts, NutsInfo, NutsSettings, NutsActivator, NutsController>
    {
        public override MiniGameType MiniGameType => Kind;
    }

    /// <summary>
    /// Static, because the activator is created by the stage and holds no reference to the test.
    /// The value outlives a test, so the constructor resets it.
    /// </summary>
    private static bool broken;

    private static Nuts Game => (Nuts)Session.Game!;
    private static HOMainPanelViewController Panel => Game.MainPanelViewController!.View!;

    public FrameTests()
    {
        broken = false;
        MiniGameControllerFactory.Add(Kind, static () => new NutsController());
        Stage("PairsGame", static () =>
        {
            var stage = new SceneObject("Nuts");
            var block = new SceneObject("Block", stage);
            block.Add<BoxCollider>();
            block.Add<BlockSceneCollider>();
            stage.Add<NutsActivator>();
        });
        Begin(Kind, (Tool, """{ "$type": "Item" }"""));
    }

    private void Crack(int nuts)
    {
        for (; nuts > 0; nuts--) Game.Crack();
    }

    [Fact]
    public void AWinPaysOnceHoweverOftenItIsTold()
    {
        Play(Kind);
        Assert.Equal((MiniGameState.Active, 100f), (Game.State, Game.TimeAmount));
        Crack(3);
        var score = Game.ScoreLayer!.Score;
        Assert.Equal((MiniGameState.GameWin, false), (Game.State, Game.Playable));
        Assert.Null(Session.CompleteWindow);
        // The game is already decided, but its window is still to come. None of these late calls
        // may bring a window early or change the result.
        Game.GameWin(0);
        Game.GameFail(0);
        Panel.OnPauseButtonClick();
        Panel.OnCloseButtonClick();
        Panel.ShowGameFail();
        Host.Step(10);
        Assert.False(InstancesManager.WindowsManager.IsNonInitialWindowsExist);
        Host.Step(60);
        var window = Assert.IsType<HOCompleteWindowViewController>(Session.CompleteWindow);
        // The score was read before the late calls, so equality also shows that they added no
        // points.
        Assert.Equal((3, score, "Pairs", "Well played!"), (window.model.ObjCount, window.model.Points, window.counted!.Text, window.title!.Text));
        Assert.Equal(1, Session.HOStatistics.GetHOCompletionCount(Place.GetFullPath()).Total);
        window.Close();
        Arrive("Home");
        // Leaving the stage must clear these statics, or the next game would find the controller
        // and collider of this one.
        Assert.Equal((null, null, null), (MiniGameControllerFactory.Current, NutsController.Instance, BlockSceneCollider.Instance));
    }

    [Fact]
    public void ALostGameIsPlayedAgainOrLeft()
    {
        Play(Kind, stars: 1);
        // With one star the goal is four, so three nuts leave a game that can still be lost.
        Crack(3);
        Game.GameFail(0);
        Host.Step(60);
        Assert.IsType<HOFailWindowViewController>(Session.CompleteWindow).OnRestartClick();
        Host.Step(5);
        Arrive("PairsGame");
        // The restart sets the count from 3 back to 0.
        Assert.Equal((MiniGameState.Active, 0), (Game.State, NutsController.Instance!.Info.ItemsCount));
        Panel.OnCloseButtonClick();
        PressRight();
        Host.Step(60);
        Assert.IsType<HOFailWindowViewController>(Session.CompleteWindow).OnExitClick();
        Arrive("Home");
    }

    [Fact]
    public void ToolsHelpWhileTheGameCanBePlayed()
    {
        Play(Kind);
        Inventory.AddInventoryItem(Tool, 5, false);
        Game.HintLayer!.UpdateHints();
        // Three presses win and use three of the five tools. The fourth meets a decided game and
        // takes nothing, so two are left.
        for (var i = 0; i < 4; i++) Game.HintLayer.OnHintPress(Tool);
        Assert.Equal((2, MiniGameState.GameWin), (Held(Tool), Game.State));
    }

    [Fact]
    public void OnlyWrongTapsInARowBringARest()
    {
        Play(Kind);
        Tap(9);
        // Nine taps, a reset and nine more make eighteen, but never ten in a row. The tenth after
        // the reset turns the blocking collider on.
        Game.ZeroFailCounter();
        Tap(9);
        Assert.False(BlockSceneCollider.Instance!.Collider!.Enabled);
        Tap(1);
        Assert.True(BlockSceneCollider.Instance.Collider.Enabled);
        Host.Step(60 * 4);
        Assert.False(BlockSceneCollider.Instance.Collider.Enabled);
        // After the rest the count starts again, so nine taps are once more too few.
        Tap(9);
        Assert.False(BlockSceneCollider.Instance.Collider.Enabled);

        static void Tap(int times)
        {
            for (; times > 0; times--) Game.IncreaseFailCounter();
        }
    }

    [Fact]
    public void ABoardThatCannotBeBuiltCostsNothing()
    {
        broken = true;
        var energy = Player.Energy;
        Session.MountLocationModel(Get<LocationModel>("Locations.Pairs"));
        // The cost is taken after the energy was noted, so the equality at the end means that it
        // was given back.
        Player.Energy -= UniversalController.GetLocationEnergyCost(Place);
        Assert.True(Session.LaunchScene(false));
        // The test starts in Home, so Arrive alone could succeed before the launch has left it.
        // Seeing the other scene first rules that out.
        Assert.True(Host.StepUntil(static () => Scenes.ActiveName == "PairsGame", 600));
        Arrive("Home");
        Host.Step(30);
        Assert.Equal((energy, "ID_Text_MessageLocationIsClosed"), (Player.Energy, Message));
        Assert.Single(TakeErrors());
    }

    [Fact]
    public void AnUnknownKindHasNoController()
    {
        Assert.Null(MiniGameControllerFactory.Create((MiniGameType)99));
        Assert.Null(MiniGameControllerFactory.Current);
        Assert.Equal(["Add new MiniGameType to MiniGameControllerFactory"], TakeErrors());
    }

    [Fact]
    public void WhatIsPlayedIsOfTheGamesOwnKind()
    {
        var controller = MiniGameControllerFactory.Create(Kind)!;
        // After null is assigned, reading gives an info of the controller's own type, while a
        // plain MiniGameInfo is refused by a cast.
        controller.BaseInfo = null;
        Assert.IsType<NutsInfo>(controller.BaseInfo);
        Assert.Throws<InvalidCastException>(() => controller.BaseInfo = new MiniGameInfo());
    }
}
