/*
 * Checks which notices appear while the game is minimised, from its own timers and from other
 * players' pushes. Sleep minimises the game and lets hours pass in large steps, after which Texts
 * gives what was shown. Pushes need PushManager to be initialized first, and friendship has to be
 * accepted before a friend's message counts. Host.Restore ends the minimised state, and waiting
 * notices are cancelled with it.
 */
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>What a minimised game tells the player.</summary>
public sealed class ReminderTests() : VisitTest(player: new() { Energy = 10 })
{
    private IEnumerable<string> Texts => Host.NoticesShown.Select(static n => n.Text);
    private static PushManager Pushes => InstancesManager.PushManager!;

    // Covers the hours in 100 equal steps of hours * 36 seconds: one hour is 100 steps of 36
    // seconds, 3600 in all. The game stays minimised afterwards, so calls add up.
    private void Sleep(double hours)
    {
        Host.Minimise();
        for (var i = 0; i < 100; i++) Host.Step(seconds: (float)(hours * 36));
    }

    // The notice needs both the game's option and the channel to be on; either one alone gives
    // none.
    [Theory]
    [InlineData(true, true, 1)]
    [InlineData(false, true, 0)]
    [InlineData(true, false, 0)]
    public void FullEnergyIsToldWhileTheWindowIsMinimised(bool wanted, bool channel, int told)
    {
        Enter();
        (OptionsData.Instance.NotificationEnabled, NotificationChannel.All.First(static c => c.Id == NotificationChannel.Reminders).IsOn) = (wanted, channel);
        PlayerController.Instance.StartEnergyTimer(60);
        var hours = PlayerController.Instance.SecondsUntilEnergy(Player.GetCurrentMaxEnergy()) / 3600;
        // Stops at nine tenths of the time to full energy, when nothing may have been told. The
        // next call brings the total to 1.1 times, past the moment.
        Sleep(hours * 0.9);
        Assert.Empty(Texts);
        Sleep(hours * 0.2);
        Assert.Equal(told, Texts.Count(static text => text.StartsWith("You are well rested")));
        Host.Restore();
        Host.Step(2);
        var before = Host.NoticesShown.Count;
        Host.Step(100, seconds: 3600);
        Assert.Equal(before, Host.NoticesShown.Count);  // coming back has cancelled the rest
    }

    [Fact]
    public void AGameThatWasOpenForDaysTellsOfTheNextPresent()
    {
        Enter();
        // The clock jumps 50 hours while the game is open, so the reminder must be planned from
        // the new time. None may come in the first hour, and exactly one by the 23rd.
        TimeService.PutForward(TimeSpan.FromHours(50));
        Host.Step(60);
        Sleep(1);
        Assert.DoesNotContain(Texts, static text => text.StartsWith("There is something with your name on it"));
        Sleep(22);
        Assert.Single(Texts, static text => text.StartsWith("There is something with your name on it"));
    }

    [Fact]
    public void AWonderAndTheFirstOfTheMonstersCall()
    {
        Enter();
        var state = CurrentGameState.Instance;
        var wonder = state.GetAllModelsInGroup<MiracleOfTheWorldModel>("Miracles")[0];
        wonder.AddLinkedTimer(new Timer(wonder.ProductionTimerName, 600).Start());
        // Two enemies get timers that end together, but only one knock may be told.
        foreach (var monster in state.GetAllModelsInGroup<NPCModel>("NPC").Where(static npc => npc.Type == NPCModel.NPCType.Enemy).Take(2))
        {
            GameController.Instance.QuestMonstersHistory.Add(monster.GetFullPath());
            monster.AddLinkedTimer(new Timer(monster.SummonTimerName, 600).Start());
        }
        // 0.3 hours are 1080 seconds, enough for the timers of 600 to run out.
        Sleep(0.3);
        Assert.Single(Texts, static text => text.EndsWith("has something for you."));
        Assert.Single(Texts, static text => text.StartsWith("Somebody knocks"));
    }

    /// <summary>What comes at night waits for the morning, one after the other, or is dropped.</summary>
    [Fact]
    public void NightsAreQuiet()
    {
        Enter();
        var player = PlayerController.Instance;
        foreach (var channel in NotificationChannel.All) Pushes.CreateNotificationChannel(channel.Id, "", "", 0, true, true);
        var now = TimeService.CurSystemTimeDT;
        // Seconds from now to the next midnight, so the three notices below fall into the night
        // whenever the test runs.
        var midnight = (now.Date.AddDays(1) - now).TotalSeconds;
        // Each call takes the count of night notices so far and returns the new one. Three are
        // asked for, but the count ends at 2, so one of them was dropped. An id that is not known
        // returns its count unchanged, 7 here, and logs an error.
        var nights = player.SendNotification(NotificationChannel.Reminders, midnight, "DailyBonus", 0);
        nights = player.SendNotification(NotificationChannel.Reminders, midnight + 60, "EnergyFull", nights);
        nights = player.SendNotification(NotificationChannel.Reminders, midnight + 120, "DailyQuests", nights);
        Assert.Equal(2, nights);
        Assert.Equal(7, player.SendNotification(NotificationChannel.Reminders, 1, "Nothing", 7));
        Assert.Equal(["No such push id: Nothing"], TakeErrors());
    }

    [Fact]
    public void OnlyFriendsReachAPlayer()
    {
        Enter();
        Assert.True(Host.StepUntil(static () => Pushes.Initialized, 600));
        Host.Step(10);
        var (id, code) = (PlayfabController.Instance.playFabID, Services.Games.FunctionsCode);
        using var friend = OtherPlayer.Join(Services.Games.ServicesAddress, "Ann");
        using var stranger = OtherPlayer.Join(Services.Games.ServicesAddress, "Bob");
        friend.Invite(id);
        ServiceClient.Ask(new AcceptFriendInvite(new(id, friend.Id)));
        Host.Step(5);
        // The services accept the stranger's push as well and refuse only the one without a
        // session. That the stranger's text is missing below is therefore the work of the filter
        // on friendship.
        Assert.True(friend.Push(id, "A rope for you", code));
        Assert.True(stranger.Push(id, "Buy my hats", code));
        Assert.False(stranger.Push(id, "Who am I?", code, withSession: false));
        Dictionary<string, object>? opened = null;
        // Receives the data of the notice once the game is restored, and shows who sent it.
        PushManager.OnNotificationDataReceived += data => opened = data;
        Host.Minimise();
        Host.Step(30, seconds: 1);
        Assert.Equal(["A rope for you"], Texts);
        Host.Restore();
        Host.Step(2);
        Assert.Equal(friend.Id, opened!["sender"]);
        // The push id must not be written to the log.
        Assert.DoesNotContain(Host.Log, static line => line.Message.Contains(Pushes.UserID));
    }

    /// <summary>Whoever wants no notices still wants none then.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void FriendsReachWhoeverBeginsAnewAfterDeletingTheProfile(bool wanted)
    {
        Enter();
        Assert.True(Host.StepUntil(static () => Pushes.Initialized, 600));
        // Chosen before the profile is deleted, to see whether the choice outlives the deletion
        // and the new start.
        OptionsData.Instance.NotificationEnabled = wanted;
        var deleted = false;
        PlayfabController.Instance.DeleteProfile(done => deleted = done);
        Assert.True(Host.StepUntil(() => deleted, 600));
        LarkmoorGameSettings.ReloadGame();
        Load();
        Acquaintance.Make(Player);
        Enter();
        // Read only after the new start, because the friend has to invite the new account and not
        // the deleted one.
        var id = PlayfabController.Instance.playFabID;
        using var friend = OtherPlayer.Join(Services.Games.ServicesAddress, "Ann");
        friend.Invite(id);
        ServiceClient.Ask(new AcceptFriendInvite(new(id, friend.Id)));
        Host.Step(5);
        Assert.True(friend.Push(id, "A rope for you", Services.Games.FunctionsCode));
        // Switched on in both cases before minimising. If the text is still missing for a player
        // who wanted none, that comes from the earlier choice and not from the option as it is
        // now.
        OptionsData.Instance.NotificationEnabled = true;
        Host.Minimise();
        Host.Step(30, seconds: 1);
        Assert.Equal(wanted, Texts.Contains("A rope for you"));
    }
}
