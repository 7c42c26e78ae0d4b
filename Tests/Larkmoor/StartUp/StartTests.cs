/*
 * Follows the program through loading, saving, pausing and quitting, and through the run that
 * comes after. Load brings a run to the loaded game, CloseGame or Quit ends it, and Restart begins
 * another on the files the last one left. What was saved is therefore checked by reading the coins
 * or a timer after the next Load. Errors that a test provokes are taken from the log with
 * TakeErrors before it goes on.
 */
using Larkmoor.Services;

namespace Larkmoor.Tests.StartUp;

/// <summary>The program from its first frame to its end, and the next time.</summary>
public sealed class StartTests : GameTest
{
    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;

    [Fact]
    public void WhatChangedIsThereAgainAfterClosingTheWindow()
    {
        Load();
        Assert.Equal(1000, Player.Coins);
        Player.Coins = 1234;
        new Timer("kettle", 100_000L).Start();
        // Ten steps of one second each. With the 50 seconds while the game is closed, 40 of the
        // timer's 100 seconds are left, less what the loading takes.
        Host.Step(10, 1);
        CloseGame();
        Assert.Contains("Loading: End", File.ReadAllText(LogThread.LogPath));

        Restart();
        Host.DeviceTime += TimeSpan.FromSeconds(50);
        Load();
        Assert.Equal(1234, Player.Coins);
        Assert.InRange(TimersController.Instance.GetTimer("kettle")!.RemainingTimeSec, 30, 40);
    }

    [Fact]
    public void QuittingWithoutSavingLeavesTheFileAlone()
    {
        Load();
        Player.Coins = 1;
        // Coins are set to 1 but closing must not write them, so the next run finds the 1000 of a
        // new game.
        InstancesManager.ShouldSave = false;
        CloseGame();
        Restart();
        Load();
        Assert.Equal(1000, Player.Coins);
    }

    [Fact]
    public void AFullDiskCostsOnlyWhatIsNew()
    {
        Load();
        Player.Coins = 5;
        InstancesManager.Save(false);
        Player.Coins = 6;
        Host.Faults.DiskFull = true;
        InstancesManager.Save(false);
        Assert.Equal("ID_Text_DiskFullError", Message);
        InstancesManager.Save(false);  // as whatever happens meanwhile does
        // The second failed save must not put another message over the first.
        Assert.Equal(1, MessageBox.ActiveMessages);
        PressButton();
        Host.Step();
        Assert.True(Host.Ended);
        TakeErrors();
        Restart();
        Load();
        // The failed save must leave the earlier file whole: 5 was written, 6 was not.
        Assert.Equal(5, Player.Coins);
    }

    [Fact]
    public void ASaveThatAnotherProgramHoldsIsTriedAgain()
    {
        Load();
        Player.Coins = 5;
        // A short hold is waited out within the save, so no message appears. The hold of 60
        // further down outlasts that patience and brings one.
        Host.Faults.Hold("game.sav", 0.2);
        InstancesManager.Save(false);
        Assert.Null(Message);

        Player.Coins = 6;
        Host.Faults.Hold("game.sav", 60);
        InstancesManager.Save(false);
        Assert.Equal("ID_Text_SaveInUseError", Message);
        Host.Faults.Hold("game.sav", 0);
        PressButton();
        Assert.True(Host.StepUntil(() => Message is null, 600));
        TakeErrors();

        // Saving is switched off before the restart, so the 6 can come just from the save repeated
        // after the button was pressed.
        InstancesManager.ShouldSave = false;
        Restart();
        Load();
        Assert.Equal(6, Player.Coins);
    }

    [Fact]
    public void NobodyWhoThrowsKeepsOthersOrTheSaveBack()
    {
        Load();
        var heard = new List<string>();
        foreach (var (name, add) in new (string, Action<Action>)[]
                 {
                     ("quit", a => InstancesManager.OnStartQuit += a), ("before", a => InstancesManager.OnPreSave += a), ("after", a => InstancesManager.OnPostSave += a),
                 })
        {
            // The handler that throws is added first. The one behind it is heard only if the event
            // goes on after the exception.
            add(() => throw new InvalidOperationException(name));
            add(() => heard.Add(name));
        }
        Player.Coins = 77;
        InstancesManager.Quit();
        Host.Step(2);
        // The order is kept as well: quitting is announced, then comes the save between its two
        // events. Three exceptions are logged and the 77 coins are still written.
        Assert.Equal(["quit", "before", "after"], heard);
        Assert.Equal(3, TakeErrors().Count);
        Assert.True(Host.Ended);
        Restart();
        Load();
        Assert.Equal(77, Player.Coins);
    }

    [Fact]
    public void APauseIsHeardOfBeforeItsSave()
    {
        Load();
        new Timer("kettle", 2 * 3_600_000L).Start();
        var heard = new List<string>();
        InstancesManager.OnPause += pause => heard.Add($"pause {pause}");
        InstancesManager.OnPreSave += () => heard.Add("save");
        Host.Minimise();
        // An hour goes by in steps of one second while the window is away. Of the timer's two
        // hours about 3600 seconds must remain, so the absence counts in full.
        Host.Step(3600, 1);
        Host.Restore();
        Host.Step(60);
        Assert.Equal(["pause True", "save", "pause False"], heard);
        Assert.Equal((1, false), (Clock.Scale, UIEvents.IgnoreAll));  // the clock has been set anew
        Assert.InRange(TimersController.Instance.GetTimer("kettle")!.RemainingTimeSec, 3590, 3600);
    }

    /// <summary>The clock is set anew then. The answer comes when there is no game to keep the time's zone, and nobody may be asked to try again for ever.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void WhoComesBackToTheWindowWhileTheGameLoadsAnewFindsItLoading(int frames)
    {
        Load();
        // The answers are held back, so that one is still on its way when the window is left. The
        // two frame counts try leaving at once and one step into the loading.
        Services.Faults.Set("/", FaultKind.Delay, 0.3f);
        LarkmoorGameSettings.ReloadGame();
        Assert.True(Host.StepUntil(static () => LarkmoorGameSettings.State == LarkmoorGameSettings.LoadingState.Loading, 600));
        Host.Step(frames);
        Host.Minimise();
        Host.Step(60, 1);
        Host.Restore();
        Load();
    }

    [Fact]
    public void TheNetworksStateIsToldOnceForEachChange()
    {
        Load();
        var heard = new List<(Reachability, Reachability)>();
        InstancesManager.OnNetworkStatusChanged += (before, now) => heard.Add((before, now));
        Host.Faults.Offline = true;
        // Two steps follow each change, yet one call is expected for it: the state is told when it
        // changes, not at every step.
        Host.Step(2);
        Host.Faults.Offline = false;
        Host.Step(2);
        Assert.Equal([(Reachability.LocalNetwork, Reachability.NotReachable), (Reachability.NotReachable, Reachability.LocalNetwork)], heard);
        Load();
    }

    [Fact]
    public void DelaysCountFramesOrSeconds()
    {
        Load();
        var called = new List<string>();
        // A whole number means frames and a float means seconds. Zero frames run within the call
        // itself, whereas zero seconds wait for the next step.
        InstancesManager.ExecuteMethodDelayed(0, () => called.Add("0 frames"));
        Assert.Equal(["0 frames"], called);
        InstancesManager.ExecuteMethodDelayed(2, () => called.Add("2 frames"));
        InstancesManager.ExecuteMethodDelayed(0f, () => called.Add("0 seconds"));
        InstancesManager.ExecuteMethodDelayed(0.5f, () => called.Add("half a second"));
        Host.Step();
        Assert.Equal(["0 frames", "0 seconds"], called);
        Host.Step();
        Assert.Equal(["0 frames", "0 seconds", "2 frames"], called);
        // Together with the two steps before, these are 32, a little more than half a second at 60
        // steps a second.
        Host.Step(30);
        Assert.Equal("half a second", called[^1]);
    }

    [Fact]
    public void EveryManagerHasItsTemplate()
    {
        Load();
        Assert.DoesNotContain(null, new SceneComponent?[]
        {
            InstancesManager.AudioManager, InstancesManager.LocalizationManager, InstancesManager.LevelsManager, InstancesManager.AdsManager, InstancesManager.PushManager,
        });
        Assert.True(Assets.Has(CoreEngineLoadableResources.Analytics));

        var levels = InstancesManager.LevelsManager!;
        // Once the manager's object is destroyed, the property has to bring a new one and not
        // return the dead one.
        levels.SceneObject.DestroyNow();
        Assert.NotSame(levels, InstancesManager.LevelsManager);
    }
}

/// <summary>The whole start runs inside one call when the game begins in any other scene.</summary>
public sealed class DirectStartTests() : GameTest(start: false)
{
    [Fact]
    public void TheFirstUseBringsTheGameUp()
    {
        // Reading Instance is enough to run the whole start. No step of the host comes between, so
        // the state must be Finished straight after it.
        Assert.NotNull(GameController.Instance);
        Assert.Equal(LarkmoorGameSettings.LoadingState.Finished, LarkmoorGameSettings.State);
        Assert.Equal(1000, PlayerController.Instance.PlayerInfo.Coins);
        Assert.True(InstancesManager.ShouldSave);
    }

    [Fact]
    public void AFailedLoadEndsTheCallToo()
    {
        // One asset is made to fail, so the load stops halfway. The call must still return, with
        // the state left at loading, a message shown and saving switched off, so that the
        // unfinished game is not written over the save.
        Host.Faults.FailNext("CGS/SWD/Index");
        InstancesManager.CreateInstanceManager();
        Assert.True(LarkmoorGameSettings.Loading);
        Assert.Equal("ID_Text_SaveCorruptedError", Message);
        Assert.False(InstancesManager.ShouldSave);
        TakeErrors();
    }
}
