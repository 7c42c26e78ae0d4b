namespace Larkmoor.Tests;

/// <summary>What the back end knows of the player.</summary>
public sealed class AccountTests : GameTest
{
    private static Dictionary<string, int> Waiting => CurrentGameState.Instance.GenericDataStorage.GetData<GenericData<Dictionary<string, int>>>("StatisticsCache")!.Data;

    [Fact]
    public void WhatWasNotSentStays()
    {
        Load();
        var server = PlayfabController.Instance;
        var id = server.playFabID;
        var cache = PlayerStatisticsCache.Instance;
        cache.Init();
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

    [Fact]
    public void ThePlayersNameIsTheSameEverywhere()
    {
        static void Start()
        {
            GameController.Instance.Init();
            PlayerController.Instance.Init();
        }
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
