/*
 * Follows names and statistics between the player's save and the back end. Answers arrive only
 * while the host steps, so the tests wait with StepUntil and a limit of steps. Restart and a
 * second Load stand for the next visit, and objects fetched before them must be fetched again.
 */
namespace Larkmoor.Tests;

/// <summary>What the back end knows of the player.</summary>
public sealed class AccountTests : GameTest
{
    /// <summary>
    /// Read anew from the storage at each use, and throws if the cache was never stored.
    /// </summary>
    private static Dictionary<string, int> Waiting => CurrentGameState.Instance.GenericDataStorage.GetData<GenericData<Dictionary<string, int>>>("StatisticsCache")!.Data;

    [Fact]
    public void WhatWasNotSentStays()
    {
        Load();
        var server = PlayfabController.Instance;
        var id = server.playFabID;
        var cache = PlayerStatisticsCache.Instance;
        cache.Init();
        // Without the id the first Flush leaves both values waiting. The second sends them, and
        // Monsters becomes 2 while the answer is still out. The answer may clear Collections, but
        // not Monsters: what was confirmed is 1, and the newer 2 has yet to go.
        server.playFabID = "";
        server.SetUserStatistic("Monsters", 1);
        server.SetUserStatistic("Collections", 1);
        cache.Flush();
        server.playFabID = id;
        cache.Flush();
        server.SetUserStatistic("Monsters", 2);
        Assert.True(Host.StepUntil(static () => Waiting.Count < 2, 6000));
        Assert.Equal([("Monsters", 2)], Waiting.Select(static w => (w.Key, w.Value)));
    }

    private static void Start()
    {
        GameController.Instance.Init();
        PlayerController.Instance.Init();
    }

    /// <summary>Otherwise friends would see a beginner.</summary>
    [Fact]
    public void ANewHostHearsWhatWasThereBefore()
    {
        Load();
        var player = PlayerController.Instance.PlayerInfo;
        (player.Experience, player.Avatar, player.CollectionsNum, player.MonstersNum, player.TotalRating) = (5000, PlayerInfoModel.AvatarType.Male, 3, 8, 70);
        InstancesManager.Save(false);
        Restart();
        Load();
        player = PlayerController.Instance.PlayerInfo;
        Start();
        var sent = new Dictionary<string, int>();
        // Asks the table again at each step until five rows are there. The last rows read stay in
        // sent, and the message is built after the wait, so a failure shows them.
        Assert.True(Host.StepUntil(() => (sent = Services.Database.Rows("SELECT name, value FROM statistics WHERE account = $1", static r => (r.GetString(0), r.GetInt32(1)), PlayfabController.Instance.playFabID).ToDictionary()).Count >= 5, 600), string.Join(' ', sent));
        // The avatar travels as a statistic named after its value, here "Male" with 1.
        Assert.Equal((player.Level, 5000, 1, 3, 8), (sent["Level"], sent["Experience"], sent["Male"], sent["Collections"], sent["Monsters"]));
    }

    /// <summary>
    /// The name at the back end fills an empty place in the save, but a name chosen in the game
    /// wins and is sent on the next visit.
    /// </summary>
    [Fact]
    public void ThePlayersNameIsTheSameEverywhere()
    {
        Load();
        var known = false;
        PlayfabController.Instance.SetUserDisplayName("Ann", _ => known = true, static error => Assert.Fail(error));
        Assert.True(Host.StepUntil(() => known, 6000));
        Start();
        Assert.Equal("Ann", PlayerController.Instance.PlayerInfo.PlayerName);  // here was none yet
        PlayerController.Instance.PlayerInfo.PlayerName = "Kim";
        CloseGame();
        Restart();
        Load();
        Start();
        Assert.True(Host.StepUntil(static () => PlayfabController.Instance.DisplayName == "Kim", 6000));
    }
}
