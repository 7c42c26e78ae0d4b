/*
 * Plays a player who is alone in a guild through tournaments, moving the device clock and stepping
 * the host until the controller has settled. The constructor clears old tournaments and calls
 * Begin, which loads the game, logs in, makes sure of a guild and only then starts the quests.
 * Tests that call Restart must call Begin again before they look at anything. Finish is the common
 * way to earn cups, and Services.Faults decides whether the host hears of them.
 */
using Larkmoor.DailyQuests;
using Larkmoor.Guilds;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>A player alone in a guild goes through tournaments.</summary>
public sealed class TournamentTests : GameTest
{
    /// <summary>
    /// The clock jumps are counted from this weekday: four days later, on Monday at 10:00, the
    /// tournament is over, and three more days lead to Thursday and the next one.
    /// </summary>
    private static readonly DateTime thursday = new(2029, 3, 1, 10, 0, 0, DateTimeKind.Utc);

    private static QuestSetController Tournament => QuestSetController.Instance;

    public TournamentTests() : base(player: new() { Level = 12, Date = thursday })
    {
        Services.Database.Run("DELETE FROM tournaments");  // other tests play in later years
        Begin();
    }

    private void Begin()
    {
        Load();
        Assert.True(Host.StepUntil(static () => PlayfabController.Instance.Logged, 1000));
        GameController.Instance.Init();
        // After a Restart the guild of the first Begin may still be there, and a second one must
        // not be founded.
        if (GuildsController.Instance.CurrentGuildID == "")
        {
            var founded = false;
            GuildsController.Instance.GetMyGuild(_ => founded = true, _ => GuildsController.Instance.CreateGuild($"Us {Guid.NewGuid():N}"[..20], "", "", "English", false, _ => founded = true, null));
            Assert.True(Host.StepUntil(() => founded, 1000));
            // An answer to GetMyGuild sets the flag as well, even if it brought no guild, so the
            // ID is checked again before a guild is created.
            if (GuildsController.Instance.CurrentGuildID == "")
            {
                founded = false;
                GuildsController.Instance.CreateGuild($"Us {Guid.NewGuid():N}"[..20], "", "", "English", false, _ => founded = true, null);
                Assert.True(Host.StepUntil(() => founded, 1000));
            }
        }
        GameController.Instance.InitQuests();
        Assert.True(Host.StepUntil(static () => Tournament is { Inited: true, CheckInProgress: false }, 2000));
        Host.Step(60);
    }

    /// <summary>Whether a small task of the day may ask for the tournament's tasks and cups.</summary>
    private static (bool Tasks, bool Cups) OffersOfTheDay => (new CompleteTournamentTaskMiniQuest().Available, new TournamentPointsMiniQuest().Available);

    /// <summary>
    /// Fills the task's counter up to its target, hands it in and gives the host 60 steps to
    /// answer. While a fault is set, the cups are therefore still missing when this returns.
    /// </summary>
    private void Finish(QuestSetController.QuestUniqueTask task)
    {
        task.Task.DailyQuestData.Counter = task.Task.Target;
        Tournament.DoneQuest(task, null);
        Host.Step(60);
    }

    [Fact]
    public void ThreeTournamentsAreLivedThrough()
    {
        var sets = new List<string>();
        // A pass begins in a running tournament with no cups and must end in the next one, which
        // is why the last steps wait until it is active.
        for (var week = 0; week < 3; week++)
        {
            Assert.True(Tournament.IsTournamentActive);
            Assert.Equal((true, true), OffersOfTheDay);
            sets.Add(Tournament.CurrentQuestSet!.Name);
            Assert.Equal((4, 0), (Tournament.Quests.Count, Tournament.PersonalCups));
            var task = Tournament.Quests[1];
            Finish(task);
            // The done task is replaced in its own slot, so the count stays at 4 while the path at
            // index 1 changes. The guild's rating equals the player's cups because nobody else
            // adds to it.
            Assert.Equal((4, task.Task.Points, task.Task.Points), (Tournament.Quests.Count, Tournament.PersonalCups, GuildsController.Instance.CurrentGuildRating));
            Assert.NotEqual(task.TaskPath, Tournament.Quests[1].TaskPath);

            Host.DeviceTime += TimeSpan.FromDays(4);
            Assert.True(Host.StepUntil(static () => Tournament is { IsTournamentActive: false, CheckInProgress: false, NextTournamentTimer: not null }, 2000));
            Assert.Equal((false, false), OffersOfTheDay);
            Assert.NotNull(Tournament.QuestData.GuildRewards);
            GetPlaceInLastTournamentAzureV7Response? place = null;
            GuildsController.Instance.GetMyPlaceInLastTournament(found => place = found, null);
            Assert.True(Host.StepUntil(() => place is not null, 600));
            Assert.Equal(1, place!.MembersCount);
            Host.DeviceTime += TimeSpan.FromDays(3);
            Assert.True(Host.StepUntil(static () => Tournament is { IsTournamentActive: true, CheckInProgress: false }, 2000));
            Host.Step(60);
        }
        Assert.Equal(3, sets.Distinct().Count());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void CupsReachAHostThatWasAwayWithoutARestart(bool withTheNext)
    {
        // Read before the task is handed in, since another task stands in the slot afterwards.
        var cups = Tournament.Quests[0].Task.Points;
        Services.Faults.Set("RunFunction", FaultKind.Drop);
        Finish(Tournament.Quests[0]);
        Host.Step(600);  // it was tried again, too
        Services.Faults.Clear();
        Assert.Equal(0, Tournament.PersonalCups);
        // Unsent cups can arrive in two ways: along with the next finished task, or by waiting
        // alone. The long wait at the end shows that a later retry does not count them twice.
        if (withTheNext)
        {
            cups += Tournament.Quests[1].Task.Points;
            Finish(Tournament.Quests[1]);
        }
        else Host.Step(660);
        Assert.Equal((cups, 0), (Tournament.PersonalCups, Tournament.QuestData.Unsent.Count));
        Host.Step(1300);
        Assert.Equal(cups, Tournament.PersonalCups);
    }

    /// <summary>The program may end as soon as the host has heard that a prize was taken.</summary>
    [Fact]
    public void APrizeIsSavedBeforeTheHostKnowsOfIt()
    {
        const string Prize = "Items.HOTools.Magnet";
        var held = PlayerController.Instance.CountOf(Prize);
        PlayerController.Instance.Inventory.AddInventoryItem(Prize, 1, false);
        // The test itself calls no Save before the restart, so the magnet is kept only if it was
        // stored by the time the prize was reported.
        Tournament.StandardRewardReceived.Add(0);
        Tournament.SendChanges();
        Restart();
        Begin();
        Assert.Equal(held + 1, PlayerController.Instance.CountOf(Prize));
        Assert.Equal([0], Tournament.StandardRewardReceived);
    }

    [Theory]
    [InlineData(FaultKind.Drop)]
    [InlineData(FaultKind.Refuse)]
    public void WhatTheHostDidNotHearIsToldLater(FaultKind fault)
    {
        var task = Tournament.Quests[0];
        Services.Faults.Set("RunFunction", fault);
        Finish(task);
        Tournament.StandardRewardReceived.Add(0);
        Tournament.SendChanges();
        Host.Step(600);
        // What is unsent has to be in the saved game, because the restart comes before the host
        // can hear of it.
        InstancesManager.Save(false);
        Services.Faults.Clear();
        Restart();
        Begin();
        Assert.Equal((task.Task.Points, 0), (Tournament.PersonalCups, Tournament.QuestData.Unsent.Count));
        Assert.Equal([0], Tournament.StandardRewardReceived);
        Assert.DoesNotContain(Tournament.Quests, t => t.InstanceID == task.InstanceID);
    }

    [Fact]
    public void ARecordThatTheHostNeverTakesKeepsNobodyFromTheTournament()
    {
        // A record of 70,000 characters is refused for good. The check must drop it and finish,
        // instead of trying it for ever and keeping the player out.
        Tournament.QuestData.UnsentHistories[PlayfabController.Instance.playFabID] = new string('x', 70_000);
        Tournament.CheckQuestSet();
        Assert.True(Host.StepUntil(static () => !Tournament.CheckInProgress, 600));
        Assert.True(Tournament.IsTournamentActive);
        Assert.Empty(Tournament.QuestData.UnsentHistories);
    }
}
