/*
 * Plays a second device by writing a foreign device id and a claim time into the user data, then
 * watches whether the game waits or passes. Load comes before ClaimElsewhere, which writes through
 * the running game, and leaving and restoring the window then brings on a new check. Waiting reads
 * the visible countdown windows. Passes counts analytics events since the run began, so tests
 * compare it with a number taken beforehand.
 */
using System.Globalization;
using Larkmoor.Services;

namespace Larkmoor.Tests.StartUp;

/// <summary>One account on two devices: the second one waits.</summary>
public sealed class DeviceCheckTests : GameTest
{
    private const int Long = 1_000_000;

    private static List<MultiLoginDetectedViewController> Waiting => [.. InstancesManager.WindowsManager.VisibleViews.OfType<MultiLoginDetectedViewController>()];
    private static int Passes => Analytics.Events.Count(static e => e.Name == "MultiLoginPass");

    /// <summary>
    /// Stores the claim as milliseconds in invariant text and returns when the write is confirmed,
    /// so that the next check finds it. A negative span puts the claim into the future.
    /// </summary>
    private void ClaimElsewhere(TimeSpan ago)
    {
        var done = false;
        PlayfabController.Instance.SetUserData(new Dictionary<string, string>
        {
            ["CurDID"] = "another device",
            ["LastOverrideTime"] = (TimeService.CurSystemTimeUTC - (long)ago.TotalMilliseconds).ToString(CultureInfo.InvariantCulture),
        }, Permission.Private, _ => done = true, null);
        Assert.True(Host.StepUntil(() => done, Long));
    }

    private void Resume()
    {
        Host.Minimise();
        Host.Step();
        Host.Restore();
        Host.Step();
    }

    /// <summary>
    /// After 359 minutes one minute of the six hours is left, so the game waits; after 420 minutes
    /// it passes without a window.
    /// </summary>
    [Theory]
    [InlineData(5 * 60 + 59, true)]
    [InlineData(7 * 60, false)]
    public void TheAccountIsTakenOverSixHoursAfterItWasClaimed(int minutesAgo, bool waits)
    {
        Load();
        ClaimElsewhere(TimeSpan.FromMinutes(minutesAgo));
        var before = Passes;
        Resume();
        if (waits)
        {
            Assert.True(Host.StepUntil(static () => Waiting.Count > 0, 600));
            // At 60 steps a second this is half a minute, too early to pass. The 40 seconds
            // allowed below reach beyond the end of the minute.
            Host.Step(30 * 60);
            Assert.Equal(before, Passes);
        }
        Assert.True(Host.StepUntil(() => Passes == before + 1, waits ? 40 * 60 : 600));
        Host.Step(60);
        Assert.Empty(Waiting);
    }

    /// <summary>The other device's clock was ahead.</summary>
    [Fact]
    public void AClaimFromTheFutureGrowsOld()
    {
        Load();
        ClaimElsewhere(TimeSpan.FromDays(-2));
        Resume();
        Assert.True(Host.StepUntil(static () => Waiting.Count > 0, 600));
        // The claim still lies 41 hours ahead by its own time, yet the start must pass: seven
        // hours have gone by since it was first seen.
        Host.DeviceTime += TimeSpan.FromHours(7);
        Restart();
        Load();
    }

    /// <summary>The scene changes while the check is on its way.</summary>
    [Fact]
    public void TheCountdownOutlastsAChangeOfScene()
    {
        Load();
        ClaimElsewhere(TimeSpan.FromHours(1));
        // With fading the change of scene takes longer, so that the return to the window falls
        // into it.
        InstancesManager.LevelsManager!.useFading = true;
        Assert.True(InstancesManager.LevelsManager.GoTo("Map"));
        Host.Step();
        Resume();
        Assert.True(Host.StepUntil(static () => Scenes.ActiveName == "Map" && !LevelsManager.IsLevelLoading, 2000));
        Host.Step(120);
        // The one window must also be the first of the visible views after the new scene has come.
        Assert.Same(Assert.Single(Waiting), InstancesManager.WindowsManager.VisibleViews[0]);
        LarkmoorGameSettings.ReloadGame();
        Host.Step(10);
        Assert.Empty(Waiting);
    }

    [Fact]
    public void AReturnWithTheNetworkAsksOnce()
    {
        Load();
        // Twenty seconds of the six hours are left. The network comes back while the window is
        // away, so the return and the network could both ask; one window and one pass must result.
        ClaimElsewhere(TimeSpan.FromHours(6) - TimeSpan.FromSeconds(20));
        var before = Passes;
        Host.Faults.Offline = true;
        Host.Step(10);
        Host.Minimise();
        Host.Step();
        Host.Faults.Offline = false;
        Host.Restore();
        Assert.True(Host.StepUntil(static () => Waiting.Count > 0, 6000));
        Host.Step(60);
        Assert.Single(Waiting);
        Assert.True(Host.StepUntil(() => Passes == before + 1, 40 * 60));
        Host.Step(600);
        Assert.Equal(before + 1, Passes);
    }

    [Fact]
    public void TheStartWaitsUntilTheCheckHasPassed()
    {
        Services.Faults.Set("ReadRecords", FaultKind.Refuse);
        Assert.True(Host.StepUntil(() => Message == "ID_Text_Message_FailedToConnect", Long));
        Host.Step(600);
        // After a refused check the game stays in its loading state for as long as nobody presses
        // the button.
        Assert.True(LarkmoorGameSettings.Loading);
        Services.Faults.Clear();
        PressButton();
        Load();
    }

    /// <summary>Nothing may turn over the game for ever when there is nothing to wait for: the network goes between the check and the synchronisation.</summary>
    [Fact]
    public void WithoutANetworkNoSpinnerStays()
    {
        Load();
        // The network is cut the moment the log tells that the device has passed, which is just
        // before the synchronisation. The handler combines with or, so later messages cannot
        // switch the network on again.
        Log.Written += GoOffline;
        Resume();
        Assert.True(Host.StepUntil(() => Host.Faults.Offline, 600));
        Log.Written -= GoOffline;
        Assert.False(InstancesManager.PlayersManager.SyncInProgress);
        Host.Step(60);
        Assert.DoesNotContain(InstancesManager.WindowsManager.VisibleViews, static w => w is ActivityView);
        Assert.Equal(InputHelper.StateOfInput.ON, InputHelper.State);

        void GoOffline(string message, string stack, LogKind kind) => Host.Faults.Offline |= message.StartsWith("Device conforms: True", StringComparison.Ordinal);
    }
}
