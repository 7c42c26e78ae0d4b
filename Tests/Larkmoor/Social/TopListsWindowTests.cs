/*
 * Exercises the leaderboard, its window and the achievements inside a running game. The
 * constructor enters the game and waits for the login, so a test body starts with a player who is
 * logged in. The point tests go through Read, which turns a request into a plain result; the
 * window tests open a view and step the host until it shows what is awaited. Steps within a test
 * build on one another, because pending points, counters and open windows carry over from one to
 * the next.
 */
using Larkmoor.Prepared;
using Larkmoor.Services;
using Info = Larkmoor.Social.TopListsController.LeaderboardPositionInfo;

namespace Larkmoor.Tests;

/// <summary>The lists of locations, the great lists and the awards.</summary>
public sealed partial class TopListsWindowTests : VisitTest
{
    private const string Room = "ParkFountain";

    public TopListsWindowTests() : base(player: new PreparedPlayer { Level = 12, Awards = true })
    {
        Enter();
        Assert.True(Host.StepUntil(() => PlayfabController.Instance.Logged, 1000));
    }

    private static LeaderboardController Lists => LeaderboardController.Instance;

    /// <summary>
    /// Turns the callbacks into a return value: the host is stepped until the success callback has
    /// filled the result, and a reported error goes to Assert.Fail. It suits requests that are
    /// expected to succeed.
    /// </summary>
    private FullLeaderboardResult Read()
    {
        FullLeaderboardResult? result = null;
        Lists.GetLeaderboards(Room, loaded => result = loaded, Assert.Fail);
        Assert.True(Host.StepUntil(() => result is not null, 6000));
        return result!;
    }

    private static int Total(FullLeaderboardResult result) => result.UserPositionTotal.Points;

    /// <summary>
    /// 500 points are added while the upload fails, then 100 more once it works. The sum must be
    /// 600: points dropped with the failed upload would leave 100, and points counted twice would
    /// give 1100.
    /// </summary>
    [Theory]
    [InlineData(FaultKind.Refuse)]
    [InlineData(FaultKind.Lose)]
    public void PointsArriveOnceHoweverTheUploadGoes(FaultKind fault)
    {
        Read();  // a known list is not asked for again, so that only the upload fails
        Lists.UpdateLocationLeaderboardAfterPull(Room, 500);
        Services.Faults.Set("RunScript", fault);
        FullLeaderboardResult? lost = null;
        // The list still has to arrive by the success callback although the upload fails, so an
        // error is ignored here and the wait below decides.
        Lists.GetLeaderboards(Room, loaded => lost = loaded, static _ => { });
        Assert.True(Host.StepUntil(() => lost is not null, 6000));
        // The points stay pending under their room until an upload has gone through; the last line
        // of the test checks that they are gone then.
        Assert.Equal(500, Lists.AddPoints[Room]);
        Services.Faults.Clear();
        Host.Step(60);
        Lists.UpdateLocationLeaderboardAfterPull(Room, 100);
        Read();
        // The pattern with var matches whatever Read returns, so default is never the outcome; it
        // merely gives the result a name within the expression.
        Assert.Equal((600, 600, 600), Read() is var now ? (Total(now), now.UserPositionDaily.Points, now.UserPositionWeekly.Points) : default);
        Assert.Empty(Lists.AddPoints);
    }

    /// <summary>
    /// The lead is the distance to the next player below: 1100 stands at place 0, 100 above 1000,
    /// and 950 at place 1, 50 above 900. With 500 nobody is below, which is told as int.MaxValue.
    /// </summary>
    [Theory]
    [InlineData(1100, 0, 100)]
    [InlineData(950, 1, 50)]
    [InlineData(500, 3, int.MaxValue)]
    public void ThePlayerStandsWherePointsBelong(int points, int place, int lead)
    {
        List<Info> list = [.. new[] { 1000, 900, 800 }.Select(static (value, i) => new Info { PlayFabId = $"{i}", Points = value })];
        var own = new Info { PlayFabId = "me", Points = points };
        // The tuple is evaluated from left to right, so the position is already inserted when
        // IndexOf and Count are read.
        Assert.Equal((lead, place, 4), (HOTopListChooser.InsertUserPositionInLeaderboard(list, own), list.IndexOf(own), list.Count));
    }

    [Fact]
    public void PagesAreReadWhereThePlayerLooks()
    {
        // ToList makes the players join now and not lazily, and keeps them for disposal at the
        // end. Their points run from 10,000,001 to 10,000,045.
        var others = Enumerable.Range(1, 45).Select(i => OtherPlayer.Join(Services.Games.ServicesAddress, $"Other{i}", 1, [("Collections", 10_000_000 + i)])).ToList();
        var window = (LeaderboardWindow)InstancesManager.WindowsManager.CreateWindow(new LeaderboardStarter(false))!.View!;
        window.Show();
        Host.Step(60);
        var list = window.leaderboard!;
        list.Init("Collections", "butterfly", "ID_Text_Leaderboard_HintCollections");
        Assert.True(Host.StepUntil(() => list.Positions.Count >= 10, 1000));
        list.rows!.ScrollTo(25);
        Host.Step(5);
        // The scroll listeners are run by hand once the list has been moved to row 25; the growth
        // from 10 positions to 20 is awaited after that.
        list.rows.Get<ScrollView>()!.Moves.Run(list);
        Assert.True(Host.StepUntil(() => list.Positions.Count >= 20, 1000));
        // The last of the 45 players has the most points. Finding that player in front after the
        // second page shows that the first page has kept its place.
        Assert.Equal(10_000_045, list.Positions[0].Points);
        others.ForEach(static other => other.Dispose());
    }

    [Fact]
    public void AwardsCountOnceAlsoAfterAReload()
    {
        // Looks the counter up afresh at each call, because the reload below may put another
        // object in its place.
        static AchieveCounterData Pieces() => AchievementsController.Instance.GetAchieveData<AchieveCounterData>("ItemInGroupCollected", "Collection")!;
        var piece = CurrentGameState.Instance.GetAllModelsInGroup<ItemModel>("Items.Collection")[0].GetFullPath();
        PlayerController.Instance.Inventory.AddInventoryItem(piece, 5, false);
        var before = Pieces().Counter;
        Assert.True(before >= 5);
        var quests = AchievementsController.Instance.GetAchieveData<AchieveCounterData>("QuestCompleted")!.Counter;
        // The counters have to be in the save before the reload, or the sum of the old count and
        // the 2 new pieces could not come out. If the award listened twice afterwards, the 2
        // pieces would count as 4.
        InstancesManager.Save(false);
        Host.Step(5);
        LarkmoorGameSettings.ReloadGame();  // as after a change of the account: the program runs on with other data
        Host.Step(5);
        Load();
        Enter();
        PlayerController.Instance.Inventory.AddInventoryItem(piece, 2, false);
        Assert.Equal(before + 2, Pieces().Counter);
        // The quest asks for one rope and must have begun before the rope is added, which
        // completes it and raises the counter by one.
        Quests.Begin("Rope", new FindItemCondition(new InventoryModel.Item("Items.Keys.Rope", 1)));
        PlayerController.Instance.Inventory.AddInventoryItem("Items.Keys.Rope", 1, false);
        Host.Step(5);
        Assert.Equal(quests + 1, AchievementsController.Instance.GetAchieveData<AchieveCounterData>("QuestCompleted")!.Counter);
    }

    [Fact]
    public void AStarIsAnnouncedOneAtATimeAndPaysOnce()
    {
        var award = AchievementsController.Instance.GetAchieveData<AchieveCounterData>("PlayerKilled")!;
        // The diary is opened before the star is earned, so that the banner may appear at once
        // while the list has to wait for Escape.
        DailyQuestsButton.OpenDiary();
        award.AddValue(1).Update();
        Host.Step(120);
        Assert.NotNull(InstancesManager.WindowsManager.UIRoot!.GetBelow<AchieveBanner>());
        Assert.DoesNotContain(InstancesManager.WindowsManager.VisibleViews, static window => window is LeaderboardWindow);  // it waits for the diary
        Host.Press(KeyCode.Escape);
        Assert.True(Host.StepUntil(static () => InstancesManager.WindowsManager.VisibleViews.Any(static window => window is LeaderboardWindow { State: ViewController.WindowState.Visible }), 300));
        var grid = InstancesManager.WindowsManager.VisibleViews.OfType<LeaderboardWindow>().Single().achievmentsPanel!.achievesGrid!;
        // The grid is scrolled by rows, so the award's index is divided by the number in a line:
        // with 3 to a line, index 7 would be in row 2. The item is looked for after the scrolling.
        grid.Get<RowList>()!.ScrollTo(AchievementsController.GetAllSettings().IndexOf(award.Settings!) / grid.perLine);
        var row = grid.Alive<AchieveItem>().First(item => item.Data == award);
        var reward = award.Settings!.AchieveStars[0].ItemsReward[0];
        var held = PlayerController.Instance.CountOf(reward.ItemName);
        row.OnGetRewardButtonClick();
        // The second click must neither raise the star nor pay again: the star stays at 1 and the
        // reward is added once to what was held before.
        row.OnGetRewardButtonClick();
        Assert.Equal((1, held + reward.Count), (award.Star, PlayerController.Instance.CountOf(reward.ItemName)));

        award.AddValue(1000).Update();  // the next star comes while the list is open, and is seen there
        while (IsListOpen())
        {
            Host.Step(60);
            Host.Press(KeyCode.Escape);
            Host.Step(60);
        }
        // False is the wanted answer: for 600 steps the list must not open again by itself, as the
        // stars have been seen.
        Assert.False(Host.StepUntil(IsListOpen, 600));
        Assert.False(MainInterfaceViewController.Instance!.GetBelow<AchievementButton>()!.alert!.Active);

        static bool IsListOpen() => InstancesManager.WindowsManager.VisibleViews.Any(static window => window is LeaderboardWindow);
    }

    /// <summary>Steps are told as whole ones, and a percentage that comes back is none of them.</summary>
    [Fact]
    public void TheGameServicesKeepStepsAndShares()
    {
        var services = InstancesManager.AchievementsManager;
        var (steps, share) = (services.AchievementsIDs!.skuList[0], services.AchievementsIDs.skuList[1]);
        // Both values are reported before Connect is called. The 2.7 belongs to an achievement
        // counted in steps, the 60 to one kept as a percentage.
        services.ReportAchievement(steps.SKU, 2.7f, true, null);
        services.ReportAchievement(share.SKU, 60, false, null);
        services.Connect(true);
        // The picker must have reached the state Visible, not just be among the views, before its
        // account button is tapped.
        Assert.True(Host.StepUntil(static () => InstancesManager.WindowsManager.VisibleViews.OfType<AccountPickerViewController>().Any(static w => w.State == ViewController.WindowState.Visible), 600));
        Host.Tap(InstancesManager.WindowsManager.VisibleViews.OfType<AccountPickerViewController>().Single().accounts.GetBelow<Button>()!.SceneObject);
        Assert.True(Host.StepUntil(() => services.IsConnected, 200));
        services.LoadAchievementsProgresses(null);
        // The steps stay at 0, since the percentage that comes back is not taken for a number of
        // steps, while the share comes back as 60.
        Assert.Equal((0, 60), (steps.Progress, share.Progress));
    }
}
