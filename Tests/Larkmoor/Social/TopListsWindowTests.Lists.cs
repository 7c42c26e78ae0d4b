/*
 * Checks the score lists and the award banners from the player's side, with scores put on the host
 * by other players or written straight into its database. Most list tests first join players whose
 * points fix the order, then open a preview or the leaderboard window and wait for the answer
 * before they read rows. OpenBoard and FindLastRow do this for the lists that must end with the
 * player's own place. The database is shared by the players, so tests that depend on who else has
 * a score delete the old ones first. The last tests reach stars in two awards at once and follow
 * their banners, which come one after the other.
 */
using Larkmoor.Prepared;
using Larkmoor.Services;
using Info = Larkmoor.Social.TopListsController.LeaderboardPositionInfo;

namespace Larkmoor.Tests;

/// <content>What the lists show while answers are late or refused, and when they are closed.</content>
public sealed partial class TopListsWindowTests
{
    private static TopListsController Server => PlayfabController.Instance.topListsImpl;

    [Fact]
    public void TheFirstClickOnAToggleActs()
    {
        // Twenty million points put this player at the head of both lists, so the first row found
        // below is theirs.
        using var other = OtherPlayer.Join(Services.Games.ServicesAddress, "[FF0000]x", 1, [("ParkFountain_Leaderboard", 20_000_000), ("ParkFountain_Leaderboard_Weekly", 20_000_000)]);
        HOPreviewWindowController.ShowPreviewWindow(null, Map.Locations.First(static place => place.Name == Room));
        Assert.True(Host.StepUntil(static () => Preview?.topListChooser is { topListItem.PositionInfo: not null }, 1000));
        var board = Preview!.topListChooser!;
        // The opener is clicked only if the board is closed, since a click on an open one might
        // close it.
        if (!board.holder!.Active) board.OnOpenerClick();
        board.OnWeeklyClick();
        Host.Step(5);
        var list = board.topList!;
        var row = list.GetBelow<HOCompleteWindowTopListItem>()!;
        Assert.Equal("[[FF0000]x", row.Name!.Text);
        list.OnBackClick();
        board.OnTopClick();
        Host.Step(5);
        list.OnlyFriendsToggle!.Value = true;
        // Read without a step after the toggle is set, so the very first change must start the
        // loading by itself.
        Assert.True(list.Loading!.Active);
        Assert.True(Host.StepUntil(() => !list.Loading.Active, 600));
        Assert.Equal(0, list.rows!.Count);  // no friend has a place
    }

    /// <summary>Nobody wins a day alone, so nothing is promised where nobody else has played.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void GiftsAreShownWhereThereAreOthersToBeat(bool hasOthers)
    {
        // Removes the scores of this room in all its lists, the weekly one too, as the name is
        // matched by its beginning. Scores left there would count as others to beat.
        Services.Database.Run("DELETE FROM statistics WHERE name LIKE $1", $"{Room}%");
        // The other player joins in both cases. Without others to beat, the points go to a list of
        // another name, so the difference is made by the list and not by who is on the host.
        using var other = OtherPlayer.Join(Services.Games.ServicesAddress, "", 1, [(hasOthers ? $"{Room}_Leaderboard" : "Elsewhere_Leaderboard", 5)]);
        Lists.UpdateLocationLeaderboardAfterPull(Room, 500);
        HOPreviewWindowController.ShowPreviewWindow(null, Map.Locations.First(static place => place.Name == Room));
        Assert.True(Host.StepUntil(static () => Preview?.topListChooser is { topListItem.PositionInfo: not null }, 1000));
        // The comparison also demands that there are exactly two gifts, and they appear or stay
        // hidden together.
        Assert.Equal([hasOthers, hasOthers], Preview!.topListChooser!.gifts.Select(static gift => gift.Active));
    }

    [Fact]
    public void LastWeeksListHasThePlayersOwnPlace()
    {
        // The version counts the weeks by the host's clock, so one less is the week before.
        var (board, week) = ($"{Room}_Leaderboard_Weekly", Leaderboards.VersionOf("_Leaderboard_Weekly", Services.Clock()) - 1);
        var others = Enumerable.Range(1, 12).Select(i => OtherPlayer.Join(Services.Games.ServicesAddress, $"Week{i}", 1, [($"{Room}_Leaderboard", i)])).ToList();
        // Comes after the joins, because joining with points may already have written to the
        // weekly list. Only the rows inserted below are then left.
        Services.Database.Run("DELETE FROM statistics WHERE name = $1", board);
        // Thirteen rows: eleven others with 50 points, and the last of the others and the player
        // with 5 each. The player is thus 12th or 13th, outside the first ten, and because of the
        // tie only the points are checked, not the number.
        foreach (var id in others.Select(static other => other.Id).Append(PlayfabController.Instance.playFabID))
            Services.Database.Run("INSERT INTO statistics (account, name, version, value) VALUES ($1, $2, $3, $4)", id, board, week, id == others[^1].Id || id == PlayfabController.Instance.playFabID ? 5 : 50);
        var chooser = OpenBoard();
        chooser.OnWeeklyClick();
        chooser.topList!.PrevTopToggle!.Value = true;
        Assert.Equal("5", FindLastRow(chooser.topList).Points!.Text);
        others.ForEach(static other => other.Dispose());
    }

    [Fact]
    public void TheFriendsListHasThePlayersOwnPlace()
    {
        string? code = null;
        PlayfabController.Instance.friends.GetInviteCode((_, own) => code = own);
        Assert.True(Host.StepUntil(() => code is not null, 600));
        var friends = Enumerable.Range(1, 12).Select(i => OtherPlayer.Join(Services.Games.ServicesAddress, $"Friend{i}", 1, [($"{Room}_Leaderboard", 100 * i)])).ToList();
        Assert.All(friends, friend => Assert.True(friend.AddByCode(code!)));
        // The friends have 100 to 1200 points, so 5 points make the player the 13th. The tenth row
        // must then show 13 and not its own position in the list.
        Lists.UpdateLocationLeaderboardAfterPull(Room, 5);
        var chooser = OpenBoard();
        chooser.OnTopClick();
        chooser.topList!.OnlyFriendsToggle!.Value = true;
        var row = FindLastRow(chooser.topList);
        Assert.Equal(("13", "5"), (row.Number!.Text, row.Points!.Text));
        friends.ForEach(static friend => friend.Dispose());
    }

    /// <summary>
    /// Needs the player's own position to be loaded before it returns, as that shows that the
    /// preview has had its answer. It leaves the board open, whichever state it was in.
    /// </summary>
    private HOTopListChooser OpenBoard()
    {
        HOPreviewWindowController.ShowPreviewWindow(null, Map.Locations.First(static place => place.Name == Room));
        Assert.True(Host.StepUntil(static () => Preview?.topListChooser is { topListItem.PositionInfo: not null }, 1000));
        var chooser = Preview!.topListChooser!;
        if (!chooser.holder!.Active) chooser.OnOpenerClick();
        return chooser;
    }

    /// <summary>The tenth row, which has to be the player's.</summary>
    private HOCompleteWindowTopListItem FindLastRow(HOTopListWindowController list)
    {
        Assert.True(Host.StepUntil(() => !list.Loading!.Active, 600));
        Assert.Equal(10, list.rows!.Count);
        // Index 9 is the tenth row. It has to be scrolled into view before it can be looked for
        // among the rows in the scene.
        list.rows.ScrollTo(9);
        Host.Step(5);
        var rows = new List<HOCompleteWindowTopListItem>();
        list.rows.AllBelow(rows);
        // Inactive rows may still hold a position, so only those active in the scene count.
        // Exactly one must be the player's; none or two fail here.
        return Assert.Single(rows, static row => row.SceneObject.ActiveInScene && row.PositionInfo?.PlayFabId == PlayfabController.Instance.playFabID);
    }

    [Fact]
    public void OnlyTheLatestViewIsFilledAndARefusedPageIsAskedForAgain()
    {
        // With 25 players above twenty million there are at least three pages of ten to scroll
        // through.
        var others = Enumerable.Range(1, 25).Select(i => OtherPlayer.Join(Services.Games.ServicesAddress, $"Page{i}", 1, [("Monsters", 20_000_000 + i)])).ToList();
        var window = (LeaderboardWindow)InstancesManager.WindowsManager.CreateWindow(new LeaderboardStarter(false))!.View!;
        window.Show();
        Host.Step(60);
        var list = window.leaderboard!;
        list.Init("Monsters", "butterfly", "ID_Text_Leaderboard_HintMonsters");
        Assert.True(Host.StepUntil(() => list.Positions.Count == 10, 1000));
        Services.Faults.Set("ReadLeaderboard", FaultKind.Refuse);
        // Place 12 lies beyond the ten loaded positions and makes the list ask for the next page,
        // which is refused. The list must stay at 10 and still ask again at the next look, once
        // the fault is cleared.
        Look(12);
        Host.Step(60);
        Assert.Equal(10, list.Positions.Count);
        Services.Faults.Clear();
        Look(11);
        Assert.True(Host.StepUntil(() => list.Positions.Count >= 20, 1000));

        // The first ten are asked for and the view changes to friends before any step is run. The
        // earlier answer then arrives for a view that is gone, and as the player has no friends
        // here, the list must stay empty.
        list.OnTop10Click();
        list.OnlyFriendsToggle!.Set(true, false);
        list.OnFriendsClick();
        Host.Step(60);
        Assert.Empty(list.Positions);
        others.ForEach(static other => other.Dispose());

        void Look(int place)
        {
            list.rows!.ScrollTo(place);
            Host.Step(5);
            // The scroll view's handlers are run by hand, so that the list reacts to the new place
            // as it would to a movement.
            list.rows.Get<ScrollView>()!.Moves.Run(list);
        }
    }

    [Fact]
    public void OnAShortListThePlayerTakesNobodysPlace()
    {
        var others = Enumerable.Range(1, 3).Select(i => OtherPlayer.Join(Services.Games.ServicesAddress, $"Short{i}", 1, [("Short_Leaderboard", 1000 * i)])).ToList();
        List<Info>? list = null;
        Server.GetTopListForLocation(loaded => list = loaded, Assert.Fail, "Short_Leaderboard");
        Assert.True(Host.StepUntil(() => list is not null, 600));
        // The loaded list has three rows and none is the player's. 1500 points must be put in
        // between 2000 and 1000 as a fourth row, without replacing anybody or cutting off the
        // last.
        Server.UpdatePlayerPointsInCache("Short_Leaderboard", 1500);
        Assert.Equal([3000, 2000, 1500, 1000], Server.GetCachedLeaderboard("Short_Leaderboard")!.leaderboard.Select(static row => row.Points));
        others.ForEach(static other => other.Dispose());
    }

    /// <summary>
    /// All closed cases open again at 01:00: from 00:30 that is 1800 seconds, from 23:20 it is 6000
    /// and from 23:30 it is 5400. The weekly list is open on the nights around Tuesday the 6th and
    /// closed only from Sunday the 11th to Monday the 12th.
    /// </summary>
    [Theory]
    [InlineData("2026-01-06 00:30", false, true, 1800)]
    [InlineData("2026-01-06 23:20", false, true, 6000)]
    [InlineData("2026-01-06 12:00", true, true, 0)]
    [InlineData("2026-01-11 23:30", false, false, 5400)]
    [InlineData("2026-01-12 00:30", false, false, 1800)]
    public void ListsAreClosedAroundTheirEnd(string time, bool day, bool week, float seconds)
    {
        Host.DeviceTime = DateTime.Parse(time, System.Globalization.CultureInfo.InvariantCulture);
        Host.Step();
        Assert.True(Host.StepUntil(static () => TimeService.Initialized, 600));
        Assert.Equal((day, week), (LeaderboardController.IsDailyActive(), LeaderboardController.IsWeeklyActive()));
        // The ten seconds of tolerance cover the time that passes while the steps above are run.
        Assert.Equal(seconds, LeaderboardController.TimeSecTillDailyActive(), 10f);
    }

    [Fact]
    public void AStarHasItsBannerAlsoWhenTheLastOneWasTakenAway()
    {
        var root = InstancesManager.WindowsManager.UIRoot!;
        AchievementsController.Instance.GetAchieveData<AchieveCounterData>("LocationFailed")!.AddValue(1).Update();
        Host.Step(2);
        // Destroys what showed the first banner, so the second star can have one only if a new
        // controller is made.
        root.GetBelow<AchievementBannerController>()!.SceneObject.DestroyNow();
        AchievementsController.Instance.GetAchieveData<AchieveCounterData>("PlayerKilled")!.AddValue(1).Update();
        Host.Step(2);
        Assert.NotNull(root.GetBelow<AchieveBanner>());
    }

    [Fact]
    public void AStarWhoseBannerHasNotComeIsToldOnTheNextVisit()
    {
        ReachTwoStars();
        // Thirty steps are too few for the second banner. The reload then comes between, and the
        // star still owed has to be told after the arrival.
        Host.Step(30);
        InstancesManager.LevelsManager!.ReloadLevel();
        Host.Step(10);
        Arrive("Map");
        Assert.True(Host.StepUntil(static () => Banner is not null, 600));
        Assert.Equal("Worth a Try", Banner!.nameLabel!.Text);
    }

    [Fact]
    public void ABannerTellsTheStarThatWasReachedAlsoWhenThatHasPaid()
    {
        // The reward is taken before the banner is shown, which moves the award on. The banner
        // must still name star 1, so it has to keep what was reached and not read the award when
        // it appears.
        ReachTwoStars().GetCurrentReward();
        Assert.True(Host.StepUntil(static () => Banner?.nameLabel!.Text == "Worth a Try", 600));
        Assert.Equal("1", Banner!.stars!.Text);
    }

    /// <summary>
    /// Null while no banner is on the screen, which is what the waits rely on.
    /// </summary>
    private static AchieveBanner? Banner => InstancesManager.WindowsManager.UIRoot!.GetBelow<AchieveBanner>();

    /// <returns>The award whose banner comes second.</returns>
    private static AchieveCounterData ReachTwoStars()
    {
        List<AchieveCounterData> awards = [.. new[] { "LocationFailed", "PlayerKilled" }.Select(static award => AchievementsController.Instance.GetAchieveData<AchieveCounterData>(award)!)];
        // Both stars are reached without a step between them, so the banners have to queue. The
        // order of the names decides who waits: LocationFailed is first and PlayerKilled second.
        awards.ForEach(static award => award.AddValue(1).Update());
        return awards[1];
    }
}
