/*
 * Checks what surrounds a round: the clock, the windows that stop it, the tools, the buttons and
 * the score pad. The constructor prepares room and session for each test, which then starts the
 * round itself and may fill the inventory first. Two things can stand still: Game.Timer, which
 * counts the round, and Clock.Scale, which the pause window sets to 0. Windows need frames to open
 * and close, so tests step before they look at either.
 */
namespace Larkmoor.Tests;

/// <summary>What surrounds a round: its clock, its pauses and the way out.</summary>
public sealed class HudTests : RoundTest
{
    private static HOMainPanelViewController Panel => Game.MainPanelViewController!.View!;

    public HudTests()
    {
        Furnish("Attic", Scattered(12));
        // Both tools are known as items, but the player holds none until a test adds one.
        Begin(more: [(HOBulbHint.Path, """{ "$type": "Item" }"""), (HOMagnetHint.Path, """{ "$type": "Item" }""")]);
    }

    /// <summary>
    /// Counts from the start of the host, so it shows whether the sound was started again.
    /// </summary>
    private static int Ticking(Host host) => host.SoundsStarted.Count(static s => s.Contains("Ticking", StringComparison.OrdinalIgnoreCase));

    [Fact]
    public void TheLastSecondsAlarmOnce()
    {
        Play();
        Game.Timer!.Advance(Game.Timer.RemainingTimeSec - 12);
        // 70 frames take 12 seconds down to about 10.8, still without alarm; the next 120 lead to
        // about 8.8, where the background has changed.
        Host.Step(70);
        Assert.Equal("TimeBack", Panel.TimerBackground!.SpriteName);
        Host.Step(120);
        Assert.Equal("TimeBackAlert", Panel.TimerBackground.SpriteName);
        Host.Step(120);
        Assert.Equal(1, Ticking(Host));
    }

    /// <summary>
    /// Frames pass while the window is minimised, so the game can react before it comes back.
    /// </summary>
    private void LookElsewhere()
    {
        Host.Minimise();
        Host.Step(2);
        Host.Restore();
    }

    /// <summary>Whatever opens and closes, in any order: the clock runs exactly when nothing is open.</summary>
    [Fact]
    public void TheClockRunsWhenNothingIsOpen()
    {
        Play();
        var clock = Game.Timer!;
        Panel.OnCloseButtonClick();
        Host.Step(40);
        Assert.True(clock.Paused);
        LookElsewhere();
        Host.Step(5);
        Assert.True(clock.Paused);
        Assert.Null(HOPauseTapWindowController.Instance);  // a window was open already
        Host.Press(KeyCode.Escape);  // stay
        Host.Step(40);
        // Both have to be released: a running timer under a scale of 0 would still stand.
        Assert.Equal((false, 1f), (clock.Paused, Clock.Scale));

        LookElsewhere();
        Host.Step(40);
        Assert.True(HOPauseTapWindowController.Instance.Exists);
        Assert.Equal((true, 0f), (clock.Paused, Clock.Scale));
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        Assert.Equal((false, 1f, 0), (clock.Paused, Clock.Scale, HOPauseTapWindowController.Instance.Exists ? 1 : 0));
    }

    [Fact]
    public void AComputerThatSleepsPausesTheRound()
    {
        Play();
        var left = Game.Timer!.RemainingTimeSec;
        Host.Sleep(TimeSpan.FromSeconds(45));
        Host.Step(60);
        Assert.True(HOPauseTapWindowController.Instance.Exists);
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        Assert.False(Game.Timer.Paused);
        // The 45 seconds of sleep must not be taken from the round; the range leaves room for the
        // frames stepped around it.
        Assert.InRange(left - Game.Timer.RemainingTimeSec, 0, 3);
    }

    /// <summary>The clock of a round runs before the round can be seen.</summary>
    [Fact]
    public void WhoeverLooksElsewhereWhileTheCoverIsThereLosesNoTime()
    {
        Session.MountLocationModel(Attic);
        Session.HOSceneAndGUIModifier = HOConstructor.CreateClassicGame().SceneAndGUIModifiers;
        Session.LaunchScene(false);
        // Launched by hand up to the moment when the game exists but the level is still loading.
        Assert.True(Host.StepUntil(static () => Session.Game is not null, 600));
        Host.Step();
        Assert.True(LevelsManager.IsLevelLoading);
        Host.Minimise();
        // A single frame of 200 seconds, longer than the whole round, so any time charged here
        // would end it.
        Host.Step(1, 200);
        Host.Restore();
        Arrive();
        Host.Step(200);
        Assert.InRange(Game.Timer!.RemainingTimeSec, 90, 100);
        // The pause is shown once the round has arrived, and the clock waits for the player to
        // close it.
        Assert.Equal((true, ViewController.WindowState.Visible), (Game.Timer.Paused, HOPauseTapWindowController.Instance!.State));
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        Assert.Equal((false, 1f), (Game.Timer.Paused, Clock.Scale));
    }

    /// <summary>Pausing, leaving, buying, refusing, looking elsewhere and waiting, one after the other or at once.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void NoOrderOfWindowsLeavesTheClockWrong(int seed)
    {
        Play();
        // The 60 passes take at most 420 frames or 7 seconds each, 420 seconds in all, so time
        // cannot run out and open a window of its own.
        Game.AddTime(1000);
        var (random, steps) = (new Random(seed), "");
        for (var i = 0; i < 60; i++)
        {
            // The numbers 5 to 7 all press Escape, so windows get closed about as often as opened.
            var step = random.Next(8);
            steps += step;
            if (step == 0) Try(Panel.PauseButton!.SceneObject);
            else if (step == 1) Try(Panel.GetHitElement(HOMagnetHint.Path)!.SceneObject);  // there is none
            else if (step == 2) Try(Buttons(Panel).First(static b => b.Clicks.Any(static action => action.Method.Name == "OnCloseButtonClick")).SceneObject);
            else if (step == 3) LookElsewhere();
            else if (step == 4) Host.Step(300);
            else Host.Press(KeyCode.Escape);
            // One time in three just 3 frames pass, so the next step falls into a window's opening
            // or closing.
            Host.Step(random.Next(3) == 0 ? 3 : 60);
            if (random.Next(3) > 0) continue;
            Host.Step(60);
            var open = InstancesManager.WindowsManager.VisibleViews.Any(static view => view.InputBlockNeeded);
            // The steps are part of the comparison so that a failure prints the order that led to
            // it.
            Assert.Equal((steps, open), (steps, Game.Timer!.Paused));
        }

        void Try(SceneObject button)
        {
            // A tap on a covered button is refused with this exception and counts as a step
            // without effect.
            try { Host.Tap(button); }
            catch (InvalidOperationException) { }  // a window lies over it
        }
        static List<Button> Buttons(ViewController view)
        {
            var buttons = new List<Button>();
            view.SceneObject.AllBelow(buttons);
            return buttons;
        }
    }

    /// <summary>A tool that works may still win the round, so the end waits for it.</summary>
    [Fact]
    public void TheEndOfTimeWaitsForTools()
    {
        Play();
        Inventory.AddInventoryItem(HOBulbHint.Path, 1, false);
        // The tool was added after the round had started, so the layer must be told before it can
        // be pressed.
        Game.HintLayer!.UpdateHints();
        Game.HintLayer.OnHintPress(HOBulbHint.Path);
        // More than the round has left, so its time ends while the tool is at work.
        Game.Timer!.Advance(200);
        Host.Step(15);
        Assert.Equal((true, false), (Game.InAnimation, IsOpen<HOFailWindowViewController>()));
        Host.StepUntil(static () => !Game.InAnimation, 300);
        Host.Step(70);
        Assert.True(IsOpen<HOFailWindowViewController>());
    }

    /// <summary>Whoever leaves while the game is paused takes the pause back with them, once.</summary>
    [Fact]
    public void LeavingEndsThePause()
    {
        Play();
        Panel.OnPauseButtonClick();
        // Pressed twice before the first window has opened; there must still be one.
        Panel.OnPauseButtonClick();
        Host.Step(40);
        Assert.Single(InstancesManager.WindowsManager.VisibleViews.OfType<HOPauseTapWindowController>());
        HOPauseTapWindowController.Instance!.OnCloseButtonClick();
        PressRight();
        Host.Step(60);
        Assert.Equal((true, 1f, false), (IsOpen<HOFailWindowViewController>(), Clock.Scale, IsOpen<HOPauseTapWindowController>()));
    }

    [Fact]
    public void TheOptionsOpenAndCloseOverThePause()
    {
        Play();
        Panel.OnPauseButtonClick();
        Host.Step(40);
        HOPauseTapWindowController.Instance!.OnOptionsButtonClick();
        Host.Step(60);
        var options = InstancesManager.WindowsManager.VisibleViews.OfType<OptionsViewController>().Single();
        // The game's time stands at a scale of 0, and the options must become visible all the
        // same.
        Assert.Equal((ViewController.WindowState.Visible, 0f), (options.State, Clock.Scale));
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        Assert.False(options.Exists);
    }

    /// <summary>After a while without touches an arrow points at the first tool that can be used.</summary>
    [Fact]
    public void WhoeverHesitatesIsShownATool()
    {
        // Added before the round starts, so the tool is there from the beginning.
        Inventory.AddInventoryItem(HOMagnetHint.Path, 1, false);
        Play();
        var idle = Session.HOSettings.InactivityTimeBeforeHintArrow;
        Pass(idle + 0.5f);
        Assert.True(IsOpen<TutorialArrowWindow>());
        Host.Mouse.MoveTo(new Vector2(5, 5));
        Host.Mouse.Down();
        Host.Step(2);
        Assert.False(IsOpen<TutorialArrowWindow>());
        Pass(idle + 1);
        // A finger held down keeps the player active, however long it stays.
        Assert.False(IsOpen<TutorialArrowWindow>());  // the finger is still there
        Host.Mouse.Up();
        Pass(idle - 1);
        // Waiting starts anew when the finger is lifted, so one second before the limit there is
        // no arrow yet.
        Assert.False(IsOpen<TutorialArrowWindow>());

        LookElsewhere();  // the arrow hears twice of this pause
        Host.Step(40);
        Host.Press(KeyCode.Escape);
        Pass(idle + 1);
        Assert.True(IsOpen<TutorialArrowWindow>());
    }

    private void Pass(float seconds) => Host.Step((int)(seconds * 60));
    /// <summary>
    /// Also true for a window that is derived from T.
    /// </summary>
    private static bool IsOpen<T>() => InstancesManager.WindowsManager.VisibleViews.Any(static view => view is T);

    [Fact]
    public void AWiderScreenHasLargerButtonsOnlyForAsLong()
    {
        Play();
        var holder = Panel.HintArea!.Transform.Parent!;
        var before = holder.LocalScale;
        foreach (var width in (int[])[1366, 1792])
        {
            Host.Resize(width, 768);
            Host.Step(3);
            // The buttons grow with the width, 1366 / 1024 = 1.33, and then no further, so 1792
            // gives the same.
            Assert.Equal(1.33f, holder.LocalScale.X, 0.01f);
        }
        Host.Resize(1024, 768);
        Host.Step(3);
        // Exactly the starting scale, so nothing adds up over several changes of size.
        Assert.Equal(before, holder.LocalScale);
    }

    [Fact]
    public void ThreeQuartersOfTheWidestSceneStayFree()
    {
        Host.Resize(2560, 1080);
        Play();
        var tagged = new List<SceneObject>();
        Scenes.FindTagged("HOGUIIntersector", tagged);
        var bars = tagged.ConvertAll(WidgetMath.Absolute);
        var screen = WidgetMath.Absolute(Panel.screenArea!.SceneObject);
        // The share of the screen that the bars cover. The lower bound makes sure that bars were
        // found and measured at all.
        Assert.InRange(bars.Sum(bar => bar.AreaOfIntersectBounds2D(screen)) / screen.AreaOfBounds2D(), 0.08f, 0.25f);

        // Whatever grows with the window stays on the dock, which alone keeps things from hiding there.
        var dock = bars.MaxBy(static bar => bar.Size.X);
        // The widest bar is taken as the dock; it must stay below a quarter of the height.
        Assert.True(dock.Size.Y < screen.Size.Y / 4);
        SceneObject[] parts = [Panel.HintArea!.SceneObject, Panel.ScorePad!.onDock!, Game.HOPanelViewController!.View!.controlsRoot!];
        Assert.All(parts.Select(WidgetMath.Absolute), part => Assert.InRange(part.AreaOfIntersectBounds2D(dock) / part.AreaOfBounds2D(), 0.95f, 1.01f));
    }

    /// <summary>
    /// The result has to be rounded and not cut off: 1.3f less 1 is slightly below 0.3 and would
    /// give 29.
    /// </summary>
    [Theory]
    [InlineData(1.3f, "+30%")]
    [InlineData(0.8f, "-20%")]
    [InlineData(1.25f, "+25%")]
    public void FactorsAreToldInPercent(float factor, string expected) => Assert.Equal(expected, HOScoreProgressPadController.Percent(factor));

    /// <summary>Rewards that fall stand in a row on the pad, the last one first.</summary>
    [Fact]
    public void RewardsHaveTheirPlaceOnThePad()
    {
        Play();
        var pad = HOScoreProgressPadController.Instance!;
        // An item that does not exist gets no place.
        Assert.Null(pad.AddRewardDrop("Items.Nothing"));
        // A new place starts invisible and is there before its reward has landed.
        for (var i = 0; i < 7; i++) Assert.Equal(0, pad.AddRewardDrop("Items.Rope")!.Alpha);
        Assert.Equal((7, Pivot.Left), (pad.rewardsGrid!.ChildList.Count, pad.rewardsGrid.Pivot));
        Find(Game.HOActiveObjects[0]);
        // One of six found fills a sixth of the bar.
        Assert.Equal(1 / 6f, pad.progressBar!.Value, 0.01f);
        Assert.Equal("1 / 6", pad.foundLabel!.Text);
    }

    private sealed class Tiles : MiniGame
    {
        public override MiniGameType MiniGameType => MiniGameType.Mahjong;
    }

    /// <summary>
    /// The folder follows from the type of the mini game, so the type's name and the folder's must
    /// agree.
    /// </summary>
    [Fact]
    public void EachMiniGameHasItsOwnSurroundings()
    {
        var starter = new MGMainWindowStarter(new Tiles());
        Assert.Equal(("MiniGames/Mahjong", "MainPanel"), (starter.GetGroup(), starter.GetName()));
    }
}
