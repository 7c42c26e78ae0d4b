/*
 * Checks that a cached statistic survives until its newest value has reached the server, by
 * changing one while an earlier value is under way.
 */
namespace Larkmoor.Tests;

public sealed class StatisticsTests : GameTest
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
        // Set after the flush that sends 1. The answer may clear Collections, but must leave
        // Monsters waiting with 2.
        server.SetUserStatistic("Monsters", 2);
        Assert.True(Host.StepUntil(static () => Waiting.Count < 2, 6000));
        Assert.Equal([("Monsters", 2)], Waiting.Select(static w => (w.Key, w.Value)));
    }
}
