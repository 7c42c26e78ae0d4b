/*
 * Runs the game's start with services that refuse, drop, delay or answer wrongly, and checks that
 * loading ends, asks again or tells the player. Tests set faults on Services or Host, step until a
 * message or the end, clear the fault and press a button to go on. Watch records the progress and
 * has to run before Load, or the first values are missed. The later tests reload a running game
 * and check that saves, listeners and scenes come through it.
 */
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>The loading queue when services fail, stay silent or are asked again.</summary>
public sealed class LoadingTests : GameTest
{
    private readonly List<float> progress = [];

    /// <summary>Steps until loading begins, and writes down its progress from then on.</summary>
    private void Watch()
    {
        // Settings is the instance of the present run, so after a Restart this has to be called
        // again.
        Assert.True(Host.StepUntil(() => LarkmoorGameSettings.State == LarkmoorGameSettings.LoadingState.Loading, 1_000_000));
        ((LarkmoorGameSettings)InstancesManager.Settings).onLoadProgress += progress.Add;
    }

    private void StepUntilMessage() => Assert.True(Host.StepUntil(() => Message is not null, 100_000));

    [Fact]
    public void TheBarOnlyEverRisesAndEndsFull()
    {
        Watch();
        Host.Step(5);
        Assert.Contains(Host.Drawn, static drawn => drawn.Name == "bar-fill");
        Load();
        Host.Step(10);
        Assert.Equal(progress.Order(), progress);
        // Without zeros and repeats the values are 1/22, 2/22 and so on up to 1. Adding or
        // removing a loading step means changing both 22s.
        Assert.Equal(Enumerable.Range(1, 22).Select(done => done / 22f), progress.Distinct().Where(done => done > 0));
        // Full is reported once, at the very end; listeners may take it as the sign that loading
        // is over.
        Assert.Equal(1, progress.Count(p => p == 1));
    }

    [Fact]
    public void ALoginIsTriedUntilItSucceeds()
    {
        Watch();
        Services.Faults.Set("LoginWithDevice", FaultKind.Refuse);
        for (var failures = 1; failures <= 3; failures++)
        {
            StepUntilMessage();
            Assert.Equal("ID_Text_AuthService_AllCancelled", Message);
            // Cleared before the button is pressed, so that the third retry is the one that gets
            // through.
            if (failures == 3) Services.Faults.Clear();
            PressLeft();
        }
        Load();
        Assert.Equal(progress.Order(), progress);
    }

    [Theory]
    [InlineData(FaultKind.Refuse)]
    [InlineData(FaultKind.Drop)]
    [InlineData(FaultKind.Wrong)]
    [InlineData(FaultKind.Delay)]
    public void TheServersTimeIsAskedForAgain(FaultKind fault)
    {
        Services.Faults.Set("GetTime", fault, ServiceFaults.Forever);
        StepUntilMessage();
        // A refusal, a lost answer, a wrong one and silence all end in the same message.
        Assert.Equal("ID_Text_Message_FailedToConnect", Message);
        Services.Faults.Clear();
        PressButton();
        Load();
    }

    [Fact]
    public void WithoutANetworkTheStartWaits()
    {
        Watch();
        Host.Faults.Offline = true;
        StepUntilMessage();
        // Waiting at the message must not time out into a failure: 600 frames later the game is
        // still loading.
        Host.Step(600);
        Assert.True(LarkmoorGameSettings.Loading);
        Host.Faults.Offline = false;
        PressButton();
        Load();
    }

    [Theory]
    [InlineData(FaultKind.Refuse)]
    [InlineData(FaultKind.Delay)]
    public void TheGameStartsWithoutWhatItCanDoWithout(FaultKind fault)
    {
        foreach (var call in (ReadOnlySpan<string>)["/store/version", "/blobs/"])
            Services.Faults.Set(call, fault, ServiceFaults.Forever);
        // These two stay silent in both cases, whatever fault the store and the blobs get; loading
        // has to go on without their answers.
        Services.Faults.Set("ReadTitleData", FaultKind.Delay, ServiceFaults.Forever);
        Services.Faults.Set("ReadLocations", FaultKind.Delay, ServiceFaults.Forever);
        Load();
        Assert.Equal("US", LarkmoorGameSettings.Country);
        // Leaves time for a late answer or timeout, which must not bring up a message once the
        // game runs.
        Host.Step(100);
        Assert.Null(Message);
        TakeErrors();
    }

    /// <summary>
    /// Pairs each kind of fault with each call. A new FaultKind joins by itself; a new service call
    /// has to be added to the list.
    /// </summary>
    public static TheoryData<FaultKind, string> EveryFault => new(
        from kind in Enum.GetValues<FaultKind>()
        from call in (string[])["LoginWithDevice", "ReadRecords", "WriteRecords", "ReadTitleData", "ReadLocations", "RunFunction", "RunScript", "/blobs/", "/store/"]
        select (kind, call));

    /// <summary>It ends well, or somebody says what is wrong and has a button for it.</summary>
    [Theory, MemberData(nameof(EveryFault))]
    public void WhateverCallGoesWrongThePlayerIsNotStuck(FaultKind kind, string call)
    {
        Services.Faults.Set(call, kind, ServiceFaults.Forever);
        // Either outcome passes. When neither comes, the text names the state and the visible
        // windows, which shows where loading got stuck.
        Assert.True(Host.StepUntil(static () => LarkmoorGameSettings.State == LarkmoorGameSettings.LoadingState.Finished || Message is not null, 200_000),
            $"{LarkmoorGameSettings.State} under {string.Join(", ", InstancesManager.WindowsManager.VisibleViews.Select(static w => w.SceneObject.Name))}");
        TakeErrors();
    }

    [Fact]
    public void AStepThatThrowsIsTheLast()
    {
        Watch();
        Assert.True(Host.StepUntil(() => TimeService.Initialized, 10_000));
        // Pulled away in the middle of loading, after the time service is ready, so that a later
        // step throws.
        CurrentGameState.Dispose();
        StepUntilMessage();
        Assert.Equal("ID_Text_LoadFailedError", Message);
        Host.Step(100);
        // ShouldSave has to be off after a failure, or a half-loaded state could overwrite the
        // player's save.
        Assert.Equal((LarkmoorGameSettings.LoadingState.Failed, false), (LarkmoorGameSettings.State, InstancesManager.ShouldSave));
        Assert.DoesNotContain(1, progress);
        // One error and no more: the steps behind the failed one are not run.
        Assert.Single(TakeErrors());
        PressButton();
        Host.Step();
        Assert.True(Host.Ended);
        Assert.Single(Directory.GetFiles(Outbox.Folder, "*.eml"));
    }

    [Fact]
    public void BrokenDesignDataEndInABoxAndNeverFillTheBar()
    {
        Load();
        PlayerController.Instance.PlayerInfo.Coins = 5;
        InstancesManager.Save(false);
        // Taken before the failure, to prove below that broken design data leaves the save and its
        // backup alone, even though the message speaks of the save.
        var (save, backup) = (File.ReadAllBytes(PlayersManager.SavePath), File.Exists(PlayersManager.SaveBackupPath));
        Restart();
        Watch();
        // Set once loading has begun, so that it hits the reading of the items in this run.
        Host.Faults.FailNext("CGS/SWD/Items");
        StepUntilMessage();
        Host.Step(100);
        Assert.Equal("ID_Text_SaveCorruptedError", Message);
        Assert.DoesNotContain(1, progress);
        Assert.True(save.AsSpan().SequenceEqual(File.ReadAllBytes(PlayersManager.SavePath)));
        Assert.Equal(backup, File.Exists(PlayersManager.SaveBackupPath));
        TakeErrors();
    }

    [Fact]
    public void ReloadingLeavesOneRootAndNoDoubledAnswers()
    {
        Load();
        var starts = 0;
        InstancesManager.OnStart += () => starts++;
        for (var i = 0; i < 3; i++)
        {
            PlayerController.Instance.PlayerInfo.Coins = i;
            InstancesManager.Save(false);
            LarkmoorGameSettings.ReloadGame();
            // True straight after the call; Load would otherwise find the old run finished and
            // return too early.
            Assert.True(LarkmoorGameSettings.Loading);
            Load();
            Assert.Equal(i, PlayerController.Instance.PlayerInfo.Coins);
        }
        var roots = new List<InstancesManager>();
        Scenes.AllOf(roots, inactive: true);
        Assert.Single(roots);
        // The listener was added once and outlives the reloads: one start for each of the three.
        Assert.Equal(3, starts);
        Host.LowMemory();
        Host.Step();
        // Left-over listeners from earlier runs would record the same warning several times.
        Assert.Single(Analytics.Events, e => e.Name == "LowMemory");
    }

    /// <summary>
    /// The frames set how far loading has got when the second reload cuts in.
    /// </summary>
    [Theory]
    [InlineData(3)]
    [InlineData(5)]
    [InlineData(9)]
    [InlineData(12)]
    public void NothingIsSavedBetweenAReloadAndItsEnd(int frames)
    {
        Load();
        LarkmoorGameSettings.ReloadGame();
        Assert.True(Host.StepUntil(() => LarkmoorGameSettings.State == LarkmoorGameSettings.LoadingState.Loading, 1_000_000));
        Host.Step(frames);
        var saves = 0;
        InstancesManager.OnPreSave += () => saves++;
        LarkmoorGameSettings.ReloadGame();
        // Leaving the window is a moment at which a game would save; with a state that is half
        // loaded it must not.
        Host.Minimise();
        Host.Step();
        Host.Restore();
        Host.Step(2);
        Assert.Equal(0, saves);
        Load();
        Assert.True(InstancesManager.ShouldSave);
    }

    [Fact]
    public void AReloadWaitsForAChangeOfScene()
    {
        Load();
        Assert.True(InstancesManager.LevelsManager!.GoTo("Street"));
        // Called while the way to Street is still under way; the reload has to win and end in
        // StartUp.
        LarkmoorGameSettings.ReloadGame();
        Load();
        Assert.Equal("StartUp", Scenes.ActiveName);
    }
}
