/*
 * Lets the change of day at four o'clock fall into a running search, and lets a day pass while the
 * game is minimised. The player starts at 03:58 with three pearls, goes from the town into a round
 * and crosses the hour there. The new list must then outlast the rest of the round and the way
 * back to the map.
 */
using Larkmoor.DailyQuests;

namespace Larkmoor.Tests;

/// <summary>Somebody still searches when the new day begins.</summary>
public sealed class DayTurnTests() : VisitTest(player: new() { Level = 6, Energy = 200, Date = new(2026, 1, 5, 3, 58, 0, DateTimeKind.Utc), Items = { ["Items.Others.Pearl"] = 3 } })
{
    private static DailyQuestController Tasks => DailyQuestController.Instance;
    private static List<BaseDailyQuest> Small => Tasks.Quests.FindAll(static task => task is not RepeatedDailyQuest);

    [Fact]
    public void TheDayTurnsDuringARound()
    {
        Enter();
        var yesterday = Small;
        Tap(Place("ClockTower"));
        Assert.True(Host.StepUntil(static () => Preview?.State == ViewController.WindowState.Visible, 600));
        Preview!.StartScene();
        Arrive("HOBaseScene");
        Host.Step(5);
        CloseWindows();
        var game = (HOGame)UniversalController.Instance.Game!;
        FindOne(game);
        Tasks.UncheckedNewDayQuestNewDailyQuestComplete = true;  // one of yesterday's is done
        Assert.Equal((3, true), (PlayerController.Instance.CountOf("Items.Others.Pearl"), Small.SequenceEqual(yesterday)));

        while (Host.DeviceTime.Hour < 4) Host.Step(1, Clock.LongestDelta);
        // The loop above only brings the clock to four; these steps leave time for the new tasks
        // to be drawn and the old state to be cleared.
        Host.Step(60);
        var today = Small;
        // Pearls belong to the day as the counters do, so the three held are gone too.
        Assert.Equal((4, 0, 0), (today.Count, today.Intersect(yesterday).Count(), PlayerController.Instance.CountOf("Items.Others.Pearl")));
        Assert.All(Tasks.Quests, static task => Assert.Equal(0, task.DailyQuestData.Counter));
        Assert.Equal((false, true), (Tasks.UncheckedNewDayQuestNewDailyQuestComplete, Tasks.DailyQuestListChanged));

        while (game.Playable) FindOne(game);
        Host.Step(300);
        // Escape closes what opens after the round. The limit of 30 keeps a window that stays from
        // hanging the test.
        for (var i = 0; i < 30 && Scenes.ActiveName != "Map"; i++)
        {
            Host.Press(KeyCode.Escape);
            Host.Step(60);
        }
        Arrive("Map");
        CloseWindows();
        Host.Step(300);
        Assert.Equal(today, Small);
    }

    /// <summary>The game was minimised in the town.</summary>
    [Fact]
    public void TheNextMorningBringsItsPresent()
    {
        Enter();
        Host.Minimise();
        Host.Step();
        // The clock is moved by hand between minimising and restoring, so the game meets the whole
        // day in one jump.
        Host.DeviceTime += TimeSpan.FromDays(1);
        Host.Restore();
        Host.Step(60);
        Assert.Contains(InstancesManager.WindowsManager.VisibleViews, static window => window is DailyBonusWindowController);
        Assert.Equal((2, 1), (GameController.Instance.GameStats.StartupDays, GameController.Instance.GameStats.AbsenceDays));
    }
}
