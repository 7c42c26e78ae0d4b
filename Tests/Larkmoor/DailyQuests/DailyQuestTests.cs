/*
 * Drives the controller of the day's tasks without a town: Begin sets the clock and loads a small
 * set of models, then each test sends events, moves time or calls the controller and reads the
 * list back. That list holds the shell, a RepeatedDailyQuest fed by pearls, beside small tasks
 * that count albums. The controller is reached through one shared instance, so a test has to call
 * Begin before it touches Tasks; a second Begin starts over with other models.
 */
using Larkmoor.DailyQuests;

namespace Larkmoor.Tests;

/// <summary>The tasks of the day: which there are, and what becomes of them.</summary>
public sealed class DailyQuestTests : EconomyTest
{
    private const string Pearl = "Items.Others.Pearl";

    private static DailyQuestController Tasks => DailyQuestController.Instance;
    private static RepeatedDailyQuest Shell => Tasks.Quests.OfType<RepeatedDailyQuest>().Single();
    /// <summary>
    /// FindAll copies, so a list kept in a variable still shows the old tasks after the controller
    /// has swapped some.
    /// </summary>
    private static List<BaseDailyQuest> Small => Tasks.Quests.FindAll(static task => task is not RepeatedDailyQuest);

    /// <summary>So many tasks that each ask for three albums.</summary>
    private void Begin(int tasks)
    {
        Host.DeviceTime = new DateTime(2026, 5, 4, 11, 0, 0);
        EconomyTest.Begin([
            (Pearl, """{ "$type": "Item", "MaxCountInInventory": -1 }"""),
            ("Settings.GameSettingsModel", """{ "$type": "GameSettings", "DailyQuestsButtonMinLevel": 1 }"""),
            (DailyQuestSettings.DataPath, """{ "$type": "DailyQuestSettings", "DailyQuestNum": 2, "Duration": 7 }"""),
            ("DailyQuests.Shell", $$"""
                { "$type": "PearlQuest", "ResetInterval": 1, "PoolCount": 0, "RewardsByLevels": [[{ "ItemName": "Items.Rope", "Count": 1 }], [{ "ItemName": "Items.Lamp", "Count": 1 }]],
                  "MiniQuest": { "$type": "FindItemWithDestroyMiniQuest", "Target": 4, "ItemToFind": { "ItemName": "{{Pearl}}" } } }
                """),
            .. Enumerable.Range(0, tasks).Select(static i => ($"DailyQuests.Albums{i}", """{ "$type": "DailyQuest", "MiniQuest": { "$type": "CollectionsMiniQuest", "Target": 3 } }""")),
        ]);
    }

    private static void HandIn(int albums)
    {
        // One event reaches each small task in the list, so with two of them the sum of their
        // counters grows by two for each album.
        for (var i = 0; i < albums; i++) GameController.Instance.Notify(null, GameController.EventType.CollectionCompleted);
    }

    [Fact]
    public void TheDayTurnsWhileTheGameRunsAndWhileItIsClosed()
    {
        // Two albums give 2 + 2 = 4 and three pearls give the shell 3, and both outlast the half
        // hour closed. The day turns within the 31 steps after that: one message, empty counters,
        // no pearls.
        Begin(5);
        Assert.Equal(3, Tasks.Quests.Count);
        HandIn(2);
        PlayerController.Instance.Inventory.AddInventoryItem(Pearl, 3, false);
        Close(TimeSpan.FromMinutes(30));
        Assert.Equal((4, 3), (Small.Sum(static t => t.DailyQuestData.Counter), Shell.DailyQuestData.Counter));

        var news = 0;
        Tasks.OnDailyQuestsListUpdate += () => news++;
        Host.Step(31, 60);
        Assert.Equal((1, 2, 0, 0), (news, Small.Count, Small.Sum(static t => t.DailyQuestData.Counter), Held(Pearl)));

        HandIn(1);
        Close(TimeSpan.FromDays(7));
        Assert.Equal((2, 0), (Small.Count, Small.Sum(static t => t.DailyQuestData.Counter)));
        Close(TimeSpan.FromDays(-3));  // a clock set back brings no second day
        // Had the clock set back started a day, the update would have emptied the counters; one
        // album for two tasks must still stand as 2.
        HandIn(1);
        Tasks.UpdateDailyQuests();
        Assert.Equal(2, Small.Sum(static t => t.DailyQuestData.Counter));
    }

    [Fact]
    public void TheShellPaysAsksForMoreAndKeepsWhatIsLeft()
    {
        Begin(2);
        PlayerController.Instance.Inventory.AddInventoryItem(Pearl, 7, false);
        var shell = Shell;
        // Level 1 asks for 4 of the 7 pearls and pays from the first list of rewards. Completing
        // takes those 4, and the 3 left count towards the 8 of level 2, which pays from the second
        // list.
        Assert.Equal((true, "Items.Rope"), (shell.IsDone(), shell.CurRewards[0].ItemName));
        shell.Complete();
        Assert.Same(shell, Tasks.DoneQuest(shell));
        Assert.Equal((2, 8, 3, 3, false, "Items.Lamp"), (shell.Level, shell.Target, shell.DailyQuestData.Counter, Held(Pearl), shell.IsDone(), shell.CurRewards[0].ItemName));
    }

    [Fact]
    public void ATaskGoesOnlyWhenAnotherComes()
    {
        Begin(2);
        var listed = Small;
        Assert.Null(Tasks.UpdateQuest(listed[0]));  // all there are stand in the list
        Assert.Equal(listed, Small);

        Begin(3);
        var gone = Small[0];
        // The elements are evaluated in order, so the swap is done before Small[1] and the list
        // are read.
        Assert.Equal([Tasks.UpdateQuest(gone)!, Small[1]], Small);  // in its place
        Assert.Null(Tasks.UpdateQuest(gone));
        Assert.Equal((2, false), (Small.Count, Small.Contains(gone)));
    }

    [Fact]
    public void OneEventThatCompletesTwoTellsOnce()
    {
        Begin(2);
        var told = 0;
        Tasks.OnDailyQuestComplete += () => told++;
        // The third album completes both tasks at once, which must give one call; the fourth and
        // fifth leave the counters at 3.
        HandIn(5);
        Assert.Equal((1, 3, true), (told, Small[0].DailyQuestData.Counter, Tasks.UncheckedNewDayQuestNewDailyQuestComplete));
    }

    [Fact]
    public void APassHoldsItsDaysFromTheLastOne()
    {
        Begin(0);
        Assert.False(Tasks.Settings.IsVip);
        Tasks.Settings.SetVip();
        Host.DeviceTime += TimeSpan.FromDays(5);
        Host.Step();
        // Two of the seven days are left here. The second pass sets the end seven days from now
        // instead of adding up to nine.
        Tasks.Settings.SetVip();
        Assert.Equal(7, Tasks.Settings.TimeTillVipPassEnd / 86_400_000.0, 0.001);
    }
}
