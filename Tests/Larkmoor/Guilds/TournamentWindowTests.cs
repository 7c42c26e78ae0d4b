/*
 * Checks the tournament's payments through the real windows: cups raise the player on a ladder of
 * prizes, and the guild's final place brings another prize. The constructor empties tournaments
 * and ratings, enters the game and joins a guild that another player founds, so tests begin in a
 * running tournament. Most then add cups with AddCheatCups, wait for the host's answer with
 * Settle, and open the guild's quest page. Inventory counts are taken before an action and
 * compared afterwards, so that a prize paid twice or not at all shows up. Restarts, clock jumps
 * and service faults come between winning and paying.
 */
using Larkmoor.Models;
using Larkmoor.Prepared;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>What a tournament pays: on its ladder, and for the guild's place at the end.</summary>
public sealed class TournamentWindowTests : VisitTest
{
    private static QuestSetController Tournament => QuestSetController.Instance;
    private static GuildsController Guilds => GuildsController.Instance;

    /// <summary>
    /// Ratings are set to zero before the game is entered, so that guilds left by other tests
    /// cannot outrank this one. The founder is let go as soon as the request to join has been made,
    /// and the tests begin only when the guild's name is known and the tournament check is over.
    /// </summary>
    public TournamentWindowTests() : base(player: new PreparedPlayer { Level = 14, Date = new(2032, 3, 4, 10, 0, 0, DateTimeKind.Utc) })
    {
        Services.Database.Run("DELETE FROM tournaments");
        Services.Database.Run("UPDATE guilds SET rating = 0");
        Enter();
        Settle(static () => PlayfabController.Instance.Logged && Guilds.Inited);
        using (var head = Join()) Guilds.JoinGuild(head.Found($"Us {Guid.NewGuid():N}"[..20]), null, null);
        Settle(static () => Guilds.CurrentGuildName != "" && Tournament is { IsTournamentActive: true, CheckInProgress: false });
    }

    /// <summary>
    /// Names are cut to 16 characters, three letters and 13 digits of a fresh GUID, so that players
    /// from several tests do not collide. Callers dispose of the player themselves.
    /// </summary>
    private OtherPlayer Join() => OtherPlayer.Join(Services.Games.ServicesAddress, $"Ann{Guid.NewGuid():N}"[..16], 12);

    private static int Held(string item) => PlayerController.Instance.CountOf(item);

    [Fact]
    public void AnAnswerThatComesLateTakesNoCupsBack()
    {
        // Cups can be below zero before any were won, which counts as none here.
        var before = Math.Max(Tournament.PersonalCups, 0);
        // Only the first request is delayed, so the second is answered before it. The older answer
        // knows fewer cups, and the total of two times 150 must survive its arrival.
        Services.Faults.Set("RunFunction", FaultKind.Delay, 3);
        Tournament.AddCheatCups();
        Host.Step(5);
        Services.Faults.Clear();
        Tournament.AddCheatCups();
        Settle(() => Tournament.PersonalCups == before + 300);
        Host.Step(300);
        Assert.Equal(before + 300, Tournament.PersonalCups);
    }

    /// <summary>Whoever is off to the next search at once is told afterwards.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ADoneTaskOpensItsPageOnce(bool isInAHurry)
    {
        CloseWindows();
        // Going through false first makes the next line a real change, whatever value stood there
        // before.
        Tournament.Changed = false;
        Tournament.Changed = true;
        // Two journeys follow at once, so the page has to wait until the player is back on the
        // map.
        if (isInAHurry)
        {
            Assert.True(InstancesManager.LevelsManager!.GoTo("CharCustomization"));
            Arrive("CharCustomization");
            Assert.True(InstancesManager.LevelsManager.GoTo("Map"));
            Arrive("Map");
        }
        Assert.True(Host.StepUntil(static () => InstancesManager.WindowsManager.VisibleViews.OfType<GuildView>().Any(), 300));
        Host.Step(60);
        Assert.Equal((int)GuildView.GuildCategories.Quests, InstancesManager.WindowsManager.VisibleViews.OfType<GuildView>().Single().CurrentTab);
        CloseWindows();
        // Once closed, the page must not come up a second time.
        Host.Step(300);
        Assert.False(InstancesManager.WindowsManager.IsNonInitialWindowsExist);
    }

    /// <summary>The diary asks for the same, and so did a tournament that is over.</summary>
    [Theory]
    [InlineData("QuestsForEvents.Collectors", 0, true)]
    [InlineData("QuestsForEvents.Collectors", 4, false)]
    [InlineData("DailyQuests", 0, false)]
    public void SpendingOpensTheGuildForItsTournamentOnly(string tasks, int days, bool opens)
    {
        // The same kind of task exists in the tournament's set and in the diary, but as different
        // types, so the mini quest is taken out of whichever was found.
        var shopping = CurrentGameState.Instance.GetModel<DataNode>($"{tasks}.Shopping")!;
        var task = shopping is QuestSetItem cups ? cups.MiniQuest! : ((BaseDailyQuest)shopping).MiniQuest!;
        task.Init(shopping);
        task.Start();
        Host.DeviceTime += TimeSpan.FromDays(days);
        Settle(() => Tournament.IsTournamentActive == (days == 0) && !Tournament.CheckInProgress);
        CloseWindows();
        // Adding the coins first makes sure that there are enough to spend and leaves the purse as
        // it was. The task is done in all three cases, but the guild opens only for the
        // tournament's own task while the tournament runs.
        Player.Coins += task.Target;
        Player.Coins -= task.Target;
        Host.Step(300);
        Assert.Equal((true, opens), (task.IsDone(), WindowOf<GuildView>() is not null));
    }

    [Fact]
    public void WithThePassAWholeLapIsTakenAndTheNextBegins()
    {
        var levels = Tournament.CurrentQuestSet!.RewardLevels;
        // The pass has to be set before the page opens, since the prizes of both rows are to be
        // taken.
        Tournament.QuestData.IsVip = true;
        // Waits for the cups of one call before the next, and stops when the last level of the
        // ladder is reached.
        while (Tournament.PersonalCups < levels[^1].Points)
        {
            var before = Tournament.PersonalCups;
            Tournament.AddCheatCups();
            Settle(() => Tournament.PersonalCups > before);
        }
        // Sums the coins of both rows over all levels. The expected total is fixed before the
        // first click, so a second payment for the hasty double click would make it too high.
        var coins = levels.SelectMany(static level => level.Rewards.Concat(level.VipRewards)).Where(static item => item.ItemName == PlayerController.CoinsResource).Sum(static item => item.Count);
        var expected = Held(PlayerController.CoinsResource) + coins;
        CloseWindows();
        var book = GuildStarter.ShowWindow(GuildView.GuildCategories.Quests)!;
        Settle(() => book.State == ViewController.WindowState.Visible && book.GetBelow<VipPrizeElement>() is not null);
        var prizes = new List<StandardPrizeElement>();
        book.SceneObject.AllBelow(prizes);
        // A level has one free prize and one for the pass, hence twice as many elements as levels.
        Assert.Equal(2 * levels.Count, prizes.Count);
        foreach (var prize in prizes)
        {
            prize.OnReceiveClick();
            prize.OnReceiveClick();  // in haste
            Host.Step(40);
            // A prize can open more than one window, and the next click has to wait until none is
            // left.
            while (InstancesManager.WindowsManager.VisibleViews.OfType<BoughtWindowViewController>().FirstOrDefault() is { } given)
            {
                given.Close();
                Host.Step(60);
            }
        }
        // Taking the last prize closes the lap: the lap number goes up to 1, the pass is used up
        // and the list of taken prizes is empty again.
        Assert.Equal((expected, 1, false), (Held(PlayerController.CoinsResource), Tournament.LapNum, Tournament.QuestData.IsVip));
        Assert.Empty(Tournament.StandardRewardReceived);
    }

    /// <summary>All is saved, and told when the host answers again.</summary>
    [Fact]
    public void NobodyWaitsForAHostThatHangs()
    {
        Tournament.AddCheatCups();
        Settle(static () => Tournament.PersonalCups == 150);
        CloseWindows();
        var task = Tournament.Quests[0].Task;
        // The first row must be ready to collect, while the second row is left unfinished so that
        // it can be replaced.
        task.DailyQuestData.Counter = task.Target;
        var book = GuildStarter.ShowWindow(GuildView.GuildCategories.Quests)!;
        Settle(() => book.State == ViewController.WindowState.Visible && book.GetBelow<RightPanelView>() is not null);
        var rows = AllIn<QuestSetItemRow>(book);
        // From here no request gets an answer, so whatever the taps below achieve must come from
        // the game alone.
        Services.Faults.Set("RunFunction", FaultKind.Delay, ServiceFaults.Forever);
        Try(rows[0].collectButton!);
        Try(rows[1].replaceButton!);
        // This item is worth one cup, which explains the total below: 150 from the start, 1 from
        // here and the points of the collected task.
        PlayerController.Instance.Inventory.AddInventoryItem("Items.Resources.TournamentPoints", 1, false);
        for (var prize = 0; prize < 3; prize++) Try(AllIn<Button>(book.GetBelow<RightPanelView>()!.GetRewardIconAndScroll(prize, false)).First(static button => button.SceneObject.Name == "take").SceneObject);
        Services.Faults.Clear();
        Host.Step(4000);
        // After the fault is lifted the queues must empty themselves without any further tap. The
        // restart then shows that the three taken prizes are still known.
        Assert.Equal((151 + task.Points, 0, 0), (Tournament.PersonalCups, Tournament.QuestData.Unsent.Count, Tournament.QuestData.UnsentHistories.Count));
        Restart();
        Load();
        Enter();
        Settle(static () => Tournament is { Inited: true, CheckInProgress: false });
        Assert.Equal([0, 1, 2], Tournament.StandardRewardReceived);

        // Taps a button and demands that input is free again within 60 steps, although the host is
        // silent. Windows that block input are then cleared away in front of the book. The
        // question about replacing a task is answered by buying, because closing it would leave
        // the task where it was.
        void Try(SceneObject button)
        {
            Host.Tap(button);
            Host.Step(60);
            Assert.Equal(InputHelper.StateOfInput.ON, InputHelper.State);
            while (InstancesManager.WindowsManager.VisibleViews.FirstOrDefault() is { } window && window != book && window.InputBlockNeeded)
            {
                if (window is UpdateGuildQuestWindow question) question.OnBuyClick(question.SceneObject);
                else window.Close();
                Host.Step(60);
            }
        }
    }

    /// <summary>The host knows nothing of the cups any more once the next tournament has begun.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhatWasReachedOnTheLadderIsPaidAtTheEnd(bool isAway)
    {
        const string Magnet = "Items.HOTools.Magnet", Bulb = "Items.HOTools.LightBulb";
        // Goes up in two steps of 150, each confirmed by the host, to 300 cups.
        for (var cups = 150; cups <= 300; cups += 150)
        {
            Tournament.AddCheatCups();
            Settle(() => Tournament.PersonalCups == cups);
        }
        CloseWindows();
        var book = GuildStarter.ShowWindow(GuildView.GuildCategories.Quests)!;
        Settle(() => book.State == ViewController.WindowState.Visible && book.GetBelow<RightPanelView>() is not null);
        var (magnets, bulbs) = (Held(Magnet), Held(Bulb));
        // Only the prize at index 1, a light bulb, is taken by hand. The others that were reached
        // stay open, among them two magnets, which must be paid at the end without a second bulb.
        book.GetBelow<RightPanelView>()!.GetRewardIconAndScroll(1, false).OnReceiveClick();
        Host.Step(60);
        CloseWindows();
        Assert.Equal((magnets, bulbs + 1), (Held(Magnet), Held(Bulb)));
        // Away, the player misses the end and comes back seven days later in the next tournament.
        // Otherwise the game is running when the tournament ends after four days.
        if (isAway) Return(7);
        else
        {
            Host.DeviceTime += TimeSpan.FromDays(4);
            Settle(static () => !Tournament.IsTournamentActive);
        }
        // The second visit finds the same counts, so the payment is not repeated after a restart.
        for (var visit = 0; visit < 2; visit++)
        {
            Host.Step(300);
            CloseWindows();
            Assert.Equal((magnets + 2, bulbs + 1), (Held(Magnet), Held(Bulb)));
            Return(0);
        }

        // Saves and restarts, and moves the clock before loading, so that the time passes while
        // the player is away. With 0 days it is a plain restart.
        void Return(int days)
        {
            InstancesManager.Save(false);
            Restart();
            Host.DeviceTime += TimeSpan.FromDays(days);
            Load();
            Enter();
            Settle(static () => Tournament is { Inited: true, CheckInProgress: false });
        }
    }

    /// <summary>A host is silent, so the player goes on with another, and comes back later.</summary>
    [Fact]
    public void CupsAndPrizesBelongToTheHostWhereTheyWereWon()
    {
        const string Badge = "Items.Others.Badge";
        var badges = Held(Badge);
        Tournament.AddCheatCups();
        Settle(static () => Tournament.PersonalCups == 150);
        // The second 150 cups never reach this host. They must be kept for it and make 300 when
        // the player comes back.
        Services.Faults.Set("RunFunction", FaultKind.Drop);
        Tournament.AddCheatCups();
        Tournament.StandardRewardReceived.Add(2);  // a badge
        Tournament.SendChanges();
        Host.Step(60);
        PlayElsewhere(() =>
        {
            Assert.Equal((0, badges + 2), (Tournament.PersonalCups, Held(Badge)));  // what else was reached is paid, since the tournament may end meanwhile
            Assert.Empty(Tournament.StandardRewardReceived);
            Tournament.AddCheatCups();
            Settle(static () => Tournament.PersonalCups == 150);
            // Notes prizes 2 and 5 as taken at the other host without handing out any item, so the
            // number of badges must not change.
            Tournament.StandardRewardReceived.AddRange([2, 5]);
            Tournament.SendChanges();
            Host.Step(60);
        });
        Assert.Equal((300, badges + 2), (Tournament.PersonalCups, Held(Badge)));
        // Prize 2 comes first because it was noted by hand, and the rest followed when the open
        // prizes were paid on leaving. The notes made at the other host are not mixed in.
        Assert.Equal([2, 0, 1, 3, 4, 5, 6, 7, 8], Tournament.StandardRewardReceived);
    }

    [Fact]
    public void TheGuildsPrizeWaitsWhileThePlayerIsElsewhere()
    {
        // These cups put the guild among those with a prize, so the prize view is expected at the
        // end.
        Tournament.AddCheatCups();
        Settle(static () => Tournament.PersonalCups == 150);
        PlayElsewhere(() =>
        {
            // The tournament ends while the player is at the other host. Windows are closed twice
            // there, before and after a wait, so that the end window seen later belongs to the
            // return.
            Host.DeviceTime += TimeSpan.FromDays(4);
            Settle(static () => !Tournament.IsTournamentActive);
            CloseWindows();
            Host.Step(300);
            CloseWindows();
        });
        Assert.True(AwaitEnd().tournamentEndPrizeView!.SceneObject.Active);
    }

    /// <summary>Closes whatever else greets the player, until the tournament's end is told.</summary>
    private TournamentEndViewController AwaitEnd()
    {
        // Tries at most ten times. The calendar is left by tapping its reward button and other
        // windows with Escape. If the end window has not come by then, Single throws and the test
        // fails.
        for (var tries = 0; tries < 10 && !InstancesManager.WindowsManager.VisibleViews.OfType<TournamentEndViewController>().Any(); tries++)
        {
            if (WindowOf<DailyBonusWindowController>() is { GetRewardButtonRoot.Active: true } calendar) Host.Tap(calendar.GetRewardButton!.SceneObject);
            else if (InstancesManager.WindowsManager.IsNonInitialWindowsExist) Host.Press(KeyCode.Escape);
            Host.Step(60);
        }
        var end = InstancesManager.WindowsManager.VisibleViews.OfType<TournamentEndViewController>().Single();
        // Which of the two views is active can be read only when the loading view has gone.
        Settle(() => !end.loadingView!.Active);
        return end;
    }

    /// <summary>
    /// Gives the other overload a way to arrive, which waits until the tournament check is over and
    /// any late payment had time to happen, and a visit that ends with a save, so that what was
    /// played is kept.
    /// </summary>
    private void PlayElsewhere(Action play) => PlayElsewhere(come: () =>
    {
        Restart();
        Load();
        Enter();
        Settle(static () => Tournament is { Inited: true, CheckInProgress: false });
        Host.Step(300);
    }, () =>
    {
        play();
        InstancesManager.Save(false);
    });

    [Theory]
    [InlineData("Items.Amulets.CaptainsNote", false)]
    [InlineData("Items.Amulets.SharedDonut", true)]
    public void WithAnAmuletAnotherTaskCostsNoCrystals(string amulet, bool pralines)
    {
        var praline = GameController.Instance.GameSettings!.GiftingResource;
        // Fifty pralines are given up front, so that the donut's price can be paid. With the note
        // their number must stay the same.
        PlayerController.Instance.Inventory.AddInventoryItem(praline, 50, false);
        PlayerController.Instance.Inventory.AddInventoryItem(amulet, 1, false);
        Assert.True(CurrentGameState.Instance.GetModel<AmuletItemModel>(amulet)!.Use());
        CloseWindows();
        var book = GuildStarter.ShowWindow(GuildView.GuildCategories.Quests)!;
        Settle(() => book.State == ViewController.WindowState.Visible && book.GetBelow<QuestSetItemRow>() is not null);
        // Crystals and pralines are counted after the amulet was used, so only the replacement
        // itself can change them.
        var (row, crystals, held) = (book.GetBelow<QuestSetItemRow>()!, Player.Crystals, Held(praline));
        var old = row.QuestTask!;
        row.OnReplaceClick();
        Host.Step(60);
        var question = InstancesManager.WindowsManager.VisibleViews.OfType<UpdateGuildQuestWindow>().Single();
        // The window offers either a free swap or a paid one, and the test follows whichever is
        // shown.
        if (question.freeGroup!.Active) question.OnFreeClick();
        else question.OnBuyClick(question.SceneObject);
        Host.Step(180);
        Assert.Equal((crystals, pralines ? held - old.Task.ReplacePrice : held), (Player.Crystals, Held(praline)));
        Assert.NotSame(old, row.QuestTask);
    }

    /// <summary>The open page follows tasks and amulets: what gets done is not swapped away, and brings the cups that stand beside it.</summary>
    [Fact]
    public void ATaskThatGetsDoneMeanwhileIsHandedIn()
    {
        const string bow = "Items.Amulets.SteadyBow";
        PlayerController.Instance.Inventory.AddInventoryItem(bow, 1, false);
        Assert.True(CurrentGameState.Instance.GetModel<AmuletItemModel>(bow)!.Use());
        CloseWindows();
        var book = GuildStarter.ShowWindow(GuildView.GuildCategories.Quests)!;
        Settle(() => book.State == ViewController.WindowState.Visible && book.GetBelow<QuestSetItemRow>() is not null);
        var row = book.GetBelow<QuestSetItemRow>()!;
        // The label is read while the amulet still works, so that the number without it can be
        // told apart later.
        var (task, cups, more) = (row.QuestTask!.Task, Math.Max(Tournament.PersonalCups, 0), row.rewardNumber!.Text);
        Host.Tap(row.replaceButton!);
        Host.Step(60);
        // The variable is both the progress still missing and the number of question windows
        // expected. At 1 the question stays open, and at 0 the task is done and the question has
        // to close by itself.
        for (var left = 1; left >= 0; left--)
        {
            task.DailyQuestData.Counter = task.Target - left;
            // Setting the counter alone tells nobody, so this event makes the page look again.
            GameController.Instance.Notify(null, GameController.EventType.None);
            Host.Step(60);
            Assert.Equal(($"{task.Target - left}/{task.Target}", left), (row.progressLabel!.Text, InstancesManager.WindowsManager.VisibleViews.OfType<UpdateGuildQuestWindow>().Count()));
        }
        PlayerController.Instance.Modifiers.CancelAmulet(bow);
        Host.Step(5);
        Assert.NotEqual(more, row.rewardNumber.Text);
        // The number on the label after the amulet has ended is what the player must really get,
        // not the higher one from before.
        var shown = int.Parse(row.rewardNumber.Text);
        Host.Tap(row.collectButton!);
        Settle(() => Tournament.PersonalCups > cups);
        Assert.Equal(cups + shown, Tournament.PersonalCups);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(4)]
    [InlineData(5)]
    public void TheFirstFiveGuildsHavePrizesAndTheOthersAConsolation(int better)
    {
        // These guilds get 900 cups each against the player's 150, so the player's guild ends at
        // place better + 1: first, fifth or sixth.
        for (var i = 0; i < better; i++)
        {
            using var other = Join();
            other.Found($"They {Guid.NewGuid():N}"[..20]);
            other.Run(new AddPersonalGuildRatingWithData(new() { Rating = 900 }));
        }
        Tournament.AddCheatCups();
        Settle(static () => Tournament.PersonalCups > 0);
        // Kept while the tournament runs, because the expected prize is looked up in it after the
        // end.
        var set = Tournament.CurrentQuestSet!;
        CloseWindows();
        Host.DeviceTime += TimeSpan.FromDays(4);
        Settle(static () => !Tournament.IsTournamentActive && Tournament.QuestData.GuildRewards is not null);
        var end = AwaitEnd();
        Assert.Equal((better < 5, better >= 5), (end.tournamentEndPrizeView!.SceneObject.Active, end.tournamentEndNoPrizeView!.SceneObject.Active));
        // The prizes are indexed from zero and the consolation is asked for by place: with 4
        // better guilds it is entry 4, and with 5 it is the amount for place 6.
        var paid = better < 5 ? set.GuildRewards[better][0] : new InventoryModel.Item(CurrentGameState.Instance.GetModel<TournamentSettingsModel>(TournamentSettingsModel.Path)!.Reward) { Count = set.GetEnergyReward(better + 1) };
        var before = Held(paid.ItemName);
        // Pressing OK twice must pay once, and afterwards no reward is left to be claimed.
        for (var i = 0; i < 2; i++)
            if (better < 5) end.tournamentEndPrizeView.OnOkClick();
            else end.tournamentEndNoPrizeView.OnOkClick();
        Host.Step(60);
        Assert.Equal((paid.Count, true), (Held(paid.ItemName) - before, paid.Count is > 100 and < 2000));
        Assert.Null(Tournament.QuestData.GuildRewards);
    }
}
