/*
 * Checks the tutorial stages for a player of level 4 who has lessons switched on. Most tests enter
 * the town, let the host step until a stage shows its bubble or completes, and then read the
 * static state of TutorialController and TutorialMessage. A test that needs a running mini-game
 * goes through Play, which mounts a map location, launches its scene and acts once the game is
 * playable. Where a test reopens a stage, it clears IsComplete after Enter, because entering with
 * such a save completes stages by itself.
 */
using Larkmoor.MiniGames.Mahjong;
using Larkmoor.MiniGames.Pairs;

namespace Larkmoor.Tests;

public sealed class LessonTests() : VisitTest(player: new() { Level = 4, Lessons = true })
{
    /// <summary>Their save is older than the lessons.</summary>
    [Fact]
    public void WhoHasPlayedBeforeNeedsNoOpening()
    {
        Enter();
        Host.Step(120);
        // Nothing here plays this stage, so it must have been completed on entering.
        Assert.True(TutorialController.IsComplete("TargetTutorialMemoryCards1"));
        Assert.False(Player.EnergyTimerPermanentlyDisabled);
        // The pattern is met by a visible bubble while Tutorial2_0 is active, so the bubble of
        // another lesson does not fail the test.
        Assert.DoesNotContain(InstancesManager.WindowsManager.VisibleViews, static w => w is LessonBubble && TutorialController.GetActive() is { Name: "Tutorial2_0" });
    }

    /// <summary>Once, and then never again.</summary>
    [Fact]
    public void ABoothExplainsItselfAtTheFirstVisit()
    {
        Enter();
        var booth = Map.Locations.First(static place => place.MiniGameType == MiniGameType.Mahjong);
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(booth);
        // LaunchScene is given no location, so it must follow the call that mounts one.
        Assert.True(UniversalController.Instance.LaunchScene(false));
        Assert.True(Host.StepUntil(static () => TutorialMessage.CurrentWindow is LessonBubble { IsVisible: true }, 3000));
        // No input is sent after the bubble appears, so the stage has to complete from the steps
        // alone.
        Assert.True(Host.StepUntil(static () => TutorialController.IsComplete("TargetTutorialMahjong1"), 1200));
        Host.Step(300);
        Assert.False(TutorialMessage.CurrentWindow.Exists);
    }

    [Fact]
    public void UnknownStagesAreIncomplete()
    {
        Assert.False(TutorialController.IsComplete("Nothing"));
        // Neither call may throw for a name that has no stage. ResolveAll then completes the
        // stages that do exist, which leaves FirstUncompleted nothing to return.
        TutorialController.MakeComplete("Nothing");
        TutorialController.Finish("Nothing");
        TutorialController.ResolveAll();
        Assert.True(TutorialController.IsAllComplete());
        Assert.Null(TutorialController.FirstUncompleted());
    }

    /// <summary>As before a game exists.</summary>
    [Fact]
    public void ADesignWithoutStagesTeachesNothing()
    {
        var stages = TutorialController.Tutorials;
        // The test relies on Tutorials handing out the controller's own list, so that clearing it
        // leaves the controller without stages.
        stages.Clear();
        Assert.True(TutorialController.IsAllComplete());
        TutorialController.ExecuteCurrent();
        Enter();
        Host.Step(120);
        Assert.False(TutorialMessage.CurrentWindow.Exists);
    }

    /// <summary>Escape asks whether to end the game. Whoever stays goes on where they were.</summary>
    [Fact]
    public void WhoStaysGoesOnWithTheLesson()
    {
        Enter();
        Assert.True(Host.StepUntil(static () => TutorialMessage.CurrentWindow is LessonBubble { IsVisible: true }, 3000));
        // The id identifies the lesson: after the quit window is closed, a bubble with this same
        // id must be visible again, and not just any bubble.
        var said = TutorialMessage.CurrentWindow!.StringID;
        Host.Press(KeyCode.Escape);
        Click("Quit", nameof(ViewController.Close));
        Assert.True(Host.StepUntil(() => TutorialMessage.CurrentWindow is LessonBubble { IsVisible: true } bubble && bubble.StringID == said, 300));
        Assert.Equal(InputHelper.StateOfInput.ON, InputHelper.State);
    }

    /// <summary>A lesson waits for what does not come; the town does not.</summary>
    [Fact]
    public void WithoutTheFairyTheTownStillAnswers()
    {
        Enter();
        LessonBook.Repeat("Tutorial21");
        TutorialController.FindByName("Tutorial21")!.IsComplete = false;
        // The 700 steps give the reopened stage time to take hold of the input. It must be on
        // afterwards, and the options button must still open a window.
        Host.Step(700);
        Assert.Equal(InputHelper.StateOfInput.ON, InputHelper.State);
        Host.Tap(MainInterfaceViewController.Instance!.optionsButton!);
        Assert.True(Host.StepUntil(static () => InstancesManager.WindowsManager.IsNonInitialWindowsExist, 120));
    }

    [Fact]
    public void AStageWithoutAMessageEndsAtTheNextClick()
    {
        Enter();
        var stage = TutorialController.FindByName("Tutorial12_0")!;
        stage.IsComplete = false;
        // Built inactive, so that the launcher has its stage name before it first becomes active.
        var step = new SceneObject("Step") { Active = false };
        step.Add<TutorialTargetAutoLaunch>().Name = stage.Name;
        step.Active = true;
        Host.Step(2);
        // Two steps do not complete the stage, which proves that the click below is what ends it.
        Assert.False(stage.IsComplete);
        Host.Mouse.Click(new Vector2(500, 400));
        Host.Step(5);
        Assert.True(stage.IsComplete);
    }

    /// <summary>Three were seen in earlier games, and the lesson had not ended.</summary>
    [Fact]
    public void OneMoreWrongTileIsTheLast()
    {
        Enter();
        // GetSafeData creates the counter if the save has none. With Num at 3, a single wrong tap
        // in this game is enough.
        CurrentGameState.Instance.GenericDataStorage.GetSafeData("TargetTutorialMahjong2", static () => new TargetTutorialMahjong2.MahjongTutorial2Counter()).Num = 3;
        // Exists stops at the first blocked tile for which TryTap returns true, so one wrong tile
        // is tapped and those that cannot be tapped are passed over.
        Play<MahjongGame>(MiniGameType.Mahjong, game => Assert.True(game.Layout.Tiles.Exists(tile => !tile.IsClickable && TryTap(tile.Vision!.SceneObject))));
        Assert.True(Host.StepUntil(static () => Letter is not null, 600));
        Host.Step(30);
        Letter!.Close();
        Assert.True(Host.StepUntil(static () => TutorialController.IsComplete("TargetTutorialMahjong2"), 120));
    }

    [Fact]
    public void ACoveredPictureIsExplained()
    {
        Enter();
        // Completed beforehand, so that the bubble awaited below cannot be that of the first
        // lesson.
        TutorialController.MakeComplete("TargetTutorialPairs1");
        // The item is selected directly, without a tap. First throws if no item on the board
        // overlaps.
        Play<PairsGame>(MiniGameType.Pairs, static game => game.OnItemSelected(game.Items.First(item => game.CheckItemParticlyOverlap(item, item.PairItem!, [.. game.Items]))));
        Assert.True(Host.StepUntil(static () => TutorialMessage.CurrentWindow is LessonBubble { IsVisible: true }, 120));
    }

    // Looked up anew at each use, and null while no such window is visible.
    private static TutorialMessageWindow? Letter => InstancesManager.WindowsManager.VisibleViews.OfType<TutorialMessageCancelableWindow>().FirstOrDefault();

    private void Play<TGame>(MiniGameType game, Action<TGame> act) where TGame : MiniGame
    {
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(Map.Locations.First(place => place.MiniGameType == game));
        Assert.True(UniversalController.Instance.LaunchScene(false));
        // The type pattern also fails while Game is null or of another type, so the cast below
        // holds once this has passed.
        Assert.True(Host.StepUntil(static () => UniversalController.Instance.Game is TGame { Playable: true } && !LevelsManager.IsLevelLoading, 3000));
        Host.Step(60);
        act((TGame)UniversalController.Instance.Game!);
    }
}
