/*
 * Checks the work that a start does on an older save: noting the version that ran, correcting
 * outdated data, and fetching a remote flag. Each test creates the managers, changes the stored
 * data to look like an old save, runs the step in question and reads the result from the same
 * state. Steps meant to happen once are run twice.
 */
namespace Larkmoor.Tests;

/// <summary>What a start makes of a save that an earlier version of the game has left.</summary>
public sealed class UpdateTests() : GameTest(start: false)
{
    private static LarkmoorGameSettings Settings => (LarkmoorGameSettings)InstancesManager.Settings;
    private static GenericDataStorageModel Stored => CurrentGameState.Instance.GenericDataStorage;

    /// <param name="recorded">With the parts of the version that runs now in its gaps.</param>
    [Theory]
    [InlineData(null, true, true)]
    [InlineData("0.0.9", false, true)]
    [InlineData("{0}.{1}", false, true)]  // a missing part counts lower
    [InlineData("{0}.{1}.{2}", false, false)]
    [InlineData("999.0", false, false)]
    [InlineData("abc", true, true)]
    public void TheVersionThatRanLastIsRemembered(string? recorded, bool first, bool updated)
    {
        InstancesManager.CreateInstanceManager();
        var now = Version.Parse(App.Version);
        // This is the stored list itself, not a copy: what the test puts in is what
        // CheckUpdateStatus reads and changes.
        var versions = Stored.GetData<List<LarkmoorGameSettings.AppVersion>>("CurrentAppVersion")!;
        versions.Clear();
        // A record of another platform must neither count nor be changed, so it is still first in
        // the list afterwards.
        versions.Add(new() { Platform = -1, Version = "0.0.1" });
        if (recorded is not null) versions.Add(new() { Platform = Device.PlatformNumber, Version = string.Format(recorded, now.Major, now.Minor, now.Build) });

        Settings.CheckUpdateStatus();
        // No record and an unreadable one both count as a first start and as an update. For a
        // running version 1.4.2, a recorded "1.4" is lower because Version takes a missing part as
        // -1. A higher record such as 999.0 is no update, yet it is replaced by the running
        // version.
        Assert.Equal((first, updated), (Settings.firstStart, Settings.firstStartAfterUpdate));
        Assert.Equal(["0.0.1", App.Version], versions.Select(v => v.Version));
        // The first check has recorded the running version, so the second finds nothing new and
        // adds no entry.
        Settings.CheckUpdateStatus();
        Assert.Equal((false, false), (Settings.firstStart, Settings.firstStartAfterUpdate));
        Assert.Equal(2, versions.Count);
    }

    [Fact]
    public void TheOldWardLosesStarsThatDoNotExistOnce()
    {
        const string ward = "Locations.OldWard";
        InstancesManager.CreateInstanceManager();
        // Without this entry the save counts as not yet corrected, and the reset can run.
        Stored.RemoveData("OldWardReset");
        Stored["QuestSetHistoryData"] = new SaveFlag();
        Stored["HOStatisticsData"] = new HOStatisticsData { CompletedHO = { [ward] = new() { Total = 3 }, ["Locations.Attic"] = new() { Total = 1 } } };
        var record = CurrentGameState.Instance.GetModel<LocationModel>(ward)!.HOData;
        record.Points = 9000;
        Correct();
        Assert.Equal(0, record.Points);
        // The ward's entry goes, while that of another location must survive.
        Assert.Equal(["Locations.Attic"], Stored.GetData<HOStatisticsData>("HOStatisticsData")!.CompletedHO.Keys);
        Assert.Null(Stored.GetData("QuestSetHistoryData"));
        record.Points = 9000;
        Correct();
        // These points were set after the reset and have to stay, since a second reset would take
        // away what a player has earned.
        Assert.Equal(9000, record.Points);

        static void Correct()
        {
            // A new corrector on each call means that "once" must be remembered in the game state,
            // not in the object.
            var corrector = new SaveCorrector(CurrentGameState.Instance);
            corrector.Correct();
            corrector.CorrectStageTwo();
        }
    }

    [Fact]
    public void TheRemoteFlagArrivesWhenItIsFetched()
    {
        InstancesManager.CreateInstanceManager();
        // The value is set on the service after the managers exist. Frames alone do not bring it
        // in: the checker is ready and still says false until FetchData is called.
        Services.TitleData["config_churn_candidate"] = "True";
        Host.Step(3);
        Assert.Equal((true, false), (FirebaseChecker.Ready, FirebaseChecker.ChurnCandidate));
        FirebaseChecker.FetchData();
        Host.Step(2);
        Assert.True(FirebaseChecker.ChurnCandidate);
        // The flag is also passed on to the analytics, as text.
        Assert.Equal("True", Analytics.UserProperties["ChurnCandidate"]);
    }
}
