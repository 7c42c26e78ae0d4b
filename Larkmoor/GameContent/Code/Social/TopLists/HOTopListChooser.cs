/*
 * Shows the leaders of a location's three lists on a board and opens one list in full. Init hides
 * it all when IsAvailable says no; otherwise MakeRoom and Load run once the window's size is
 * known. OnLoad puts the player into copies of the lists, which the rows and the full view then
 * share. Before a round the board slides in at once; after a round it stays hidden and a chosen
 * list opens instead, or the board appears if loading failed. While the daily list is closed, a
 * timer waits to load anew.
 */
using Larkmoor.Economy;
using Larkmoor.Models;
using Info = Larkmoor.Social.TopListsController.LeaderboardPositionInfo;

namespace Larkmoor.Social;

/// <summary>
/// The notice board beside a round's book: who leads here, of all time, this week and today. After a win it opens the list on which the player has
/// passed somebody.
/// </summary>
public sealed class HOTopListChooser : MonoBehaviourEx
{
    private const float SlideSeconds = 0.3f, Border = 8, MinuteMs = 60_000;

    /// <summary>What board and book take together, from the book's middle.</summary>
    private const float LeftEdge = -712, RightEdge = 458, RightOfOffers = 560;

    /// <summary>Where the board lies on a narrow screen: over the left page, and only when it is called.</summary>
    private const float OverPage = -330;

    public HOCompleteWindowTopListItem? topListItem, weeklyListItem, dailyListItem;
    public HOTopListWindowController? topList;
    public SceneObject? board, failedLabel, holder, opener;

    /// <summary>What the best of the week and of the day get. Nobody wins alone, so they show where others have played, too.</summary>
    public List<SceneObject> gifts = [];

    /// <summary>The window's book with all beside it: it makes room for the board.</summary>
    public SceneObject? book;

    private List<Info> totalLeaderboard = [], weeklyLeaderboard = [], dailyLeaderboard = [];
    private FullLeaderboardResult? last;
    private string locationName = "";
    /// <summary>
    /// The leads are what InsertUserPositionInLeaderboard returned. The daily one is not kept, as
    /// OpenMostInteresting does without it.
    /// </summary>
    private int addPoints = -1, diffTotal, diffWeekly;
    private Timer? resetTimer;
    private GetLeaderboardsState? getLeaderboardsHandle;
    private LeaderboardSettingsModel settingsModel = null!;

    private bool IsAfterRound => addPoints >= 0;

    /// <summary>Whether a location has lists for this player.</summary>
    public static bool IsAvailable(LocationModel? location) => location is not null && !location.Name.Contains("Tutorial") && Extensions.CheckInternet()
        && PlayerController.Instance.PlayerInfo.Level >= (CurrentGameState.Instance.GetModel<LeaderboardSettingsModel>(LeaderboardSettingsModel.Path)?.LocationTopAvailableFromLevel ?? int.MaxValue);

    /// <param name="points">Of the round just won; -1 before a round.</param>
    /// <param name="offers">Something sticks out of the book's other side.</param>
    public void Init(ViewController host, LocationModel? location, int points, bool offers)
    {
        SceneObject.Active = IsAvailable(location);
        if (!SceneObject.Active) return;
        (locationName, addPoints) = (location!.Name, points);
        // IsAvailable asks for level int.MaxValue when this model is missing, so no ordinary level
        // gets here without it.
        settingsModel = CurrentGameState.Instance.GetModel<LeaderboardSettingsModel>(LeaderboardSettingsModel.Path)!;
        board!.Active = topList!.SceneObject.Active = failedLabel!.Active = false;
        host.OnActualSizeInit += _ =>
        {
            if (!this.Exists) return;
            MakeRoom(offers ? RightOfOffers : RightEdge);
            Load();
        };
    }

    private void MakeRoom(float right)
    {
        // Half the screen's width in UI units, less the border. At a height of 768, a 1920 by 1080
        // screen gives about 675 and a 1024 by 768 one 504. Board and book need 1170 in all, so
        // the second is narrow.
        var half = (UIRoot?.ActiveHeight ?? 768) * (float)Screen.Width / Screen.Height / 2 - Border;
        // Math.Clamp below throws if its lower bound exceeds the upper, which is just the narrow
        // case. On 1920 by 1080 without offers the bounds are about 37 and 217, so the book's X
        // becomes 37.
        var narrow = 2 * half < right - LeftEdge;
        opener!.Active = narrow;
        holder!.Active = !narrow;
        if (narrow) holder.Transform.LocalPosition = new Vector3(OverPage - Transform.LocalPosition.X, 0, 0);
        else book!.Transform.LocalPosition = book.Transform.LocalPosition with { X = Math.Clamp(0, -half - LeftEdge, half - right) };
    }

    public void OnOpenerClick() => holder!.Active = !holder.Active;

    public void Load()
    {
        foreach (var row in (HOCompleteWindowTopListItem[])[topListItem!, weeklyListItem!, dailyListItem!]) row.ShowLoading();
        failedLabel!.Active = false;
        if (!IsAfterRound && !board!.Active) SlideIn(board);
        getLeaderboardsHandle = LeaderboardController.Instance.GetLeaderboards(locationName, OnLoad, OnError);
    }

    private static void SlideIn(SceneObject what)
    {
        what.Active = true;
        var place = what.Transform.LocalPosition.X;
        // The target was read before this shift, so the tween ends where the object stood.
        what.Transform.LocalPosition -= new Vector3(260, 0, 0);
        Tweens.MoveLocal(what, Axis.X, place, SlideSeconds).Ease(Easing.OutBack).Unscaled();
    }

    private void OnError(string text)
    {
        Log.Info($"Top list error: {text}");
        if (!this.Exists) return;
        foreach (var row in (HOCompleteWindowTopListItem[])[topListItem!, weeklyListItem!, dailyListItem!]) row.ShowNothing();
        failedLabel!.Active = true;
        if (!board!.Active) SlideIn(board);
    }

    private void OnLoad(FullLeaderboardResult result)
    {
        if (!this.Exists) return;
        last = result;
        (totalLeaderboard, weeklyLeaderboard, dailyLeaderboard) = ([.. result.TotalLeaderboard], [.. result.WeeklyLeaderboard], [.. result.DailyLeaderboard]);
        // Alters the copies made above, so result keeps the lists as they came.
        diffTotal = InsertUserPositionInLeaderboard(totalLeaderboard, result.UserPositionTotal);
        diffWeekly = InsertUserPositionInLeaderboard(weeklyLeaderboard, result.UserPositionWeekly);
        InsertUserPositionInLeaderboard(dailyLeaderboard, result.UserPositionDaily);
        var hasRivals = totalLeaderboard.Exists(row => row.PlayFabId != result.UserPositionTotal.PlayFabId);
        gifts.ForEach(gift => gift.Active = hasRivals);
        // Has to come before the rows are shown: ShowLeader gives a closed list the countdown only
        // if resetTimer exists.
        if (result.DailyVersion < 0) StartWaiting();
        ShowLeader(topListItem!, totalLeaderboard, true);
        ShowLeader(weeklyListItem!, weeklyLeaderboard, result.WeeklyVersion >= 0);
        ShowLeader(dailyListItem!, dailyLeaderboard, result.DailyVersion >= 0);
        if (IsAfterRound && !board!.Active && !topList!.SceneObject.Active) OpenMostInteresting(result);
    }

    private void ShowLeader(HOCompleteWindowTopListItem row, List<Info> list, bool open)
    {
        if (!open && resetTimer is not null) row.ShowWaitingForResult(resetTimer);
        else if (list.Count == 0) row.ShowNobody();
        else row.Init(list[0], 1, HOCompleteWindowTopListItem.PlayerColor);
    }

    private void StartWaiting()
    {
        resetTimer?.Stop(false);
        // At least 1, so a moment already reached does not give a timer of zero or less. If the
        // daily list is still closed after the reload, OnLoad starts another.
        resetTimer = new Timer("ResetTimer", Math.Max(LeaderboardController.TimeSecTillDailyActive(), 1)) { DontSave = true, TickInterval = (long)MinuteMs };
        resetTimer.OnTimerFinished += _ =>
        {
            resetTimer = null;
            if (topList!.SceneObject.Active) topList.OnBackClick();
            Load();
        };
        resetTimer.Start();
    }

    private void OpenMostInteresting(FullLeaderboardResult result)
    {
        // A lead smaller than the points just won means that the next one was ahead before. With
        // 500 points after winning 60, and 460 behind, the lead is 40: the player had stood at
        // 440. The int.MaxValue of a list with nobody behind fails this test.
        if (diffTotal < addPoints) OnTopClick();
        else if (diffWeekly < addPoints && result.WeeklyVersion >= 0) OnWeeklyClick();
        else if (result.DailyVersion >= 0) OnDailyClick();
        else if (result.WeeklyVersion >= 0) OnWeeklyClick();
        else OnTopClick();
        // On a narrow screen the holder is hidden until the opener is clicked, so nothing slides.
        if (holder!.Active) SlideIn(topList!.SceneObject);
    }

    /// <summary>Puts the player where the points belong; who has more than all others leads, and who stands below the tenth takes the last row.</summary>
    /// <returns>How many points the player is ahead of the next one; the largest number when nobody is behind.</returns>
    public static int InsertUserPositionInLeaderboard(List<Info> list, Info own)
    {
        list.RemoveAll(row => row.PlayFabId == own.PlayFabId);
        if (own.Points <= 0) return int.MaxValue;
        // Expects the list from most to least points. Equal points stay ahead of the player: 70
        // put into 90, 70, 40 gets index 2 and a lead of 30.
        var place = list.FindIndex(row => row.Points < own.Points);
        var lead = place < 0 ? int.MaxValue : own.Points - list[place].Points;
        if (place < 0) place = list.Count;
        // Only a full list with nobody behind gets here, and its last row gives way. Insert would
        // put the player into a row that the trim below cuts off.
        if (place >= LeaderboardController.LeaderboardSize) list[^1] = own;
        else list.Insert(place, own);
        if (list.Count > LeaderboardController.LeaderboardSize) list.RemoveRange(LeaderboardController.LeaderboardSize, list.Count - LeaderboardController.LeaderboardSize);
        return lead;
    }

    public void OnTopClick() => Open("", totalLeaderboard, -1, last?.UserPositionTotal, "ID_Text_LeaderboardTitle_Total");
    public void OnWeeklyClick() => Open(LeaderboardController.Weekly, weeklyLeaderboard, last?.WeeklyVersion ?? -1, last?.UserPositionWeekly, "ID_Text_LeaderboardTitle_Weekly");
    public void OnDailyClick() => Open(LeaderboardController.Daily, dailyLeaderboard, last?.DailyVersion ?? -1, last?.UserPositionDaily, "ID_Text_LeaderboardTitle_Daily");

    private void Open(string board, List<Info> list, int version, Info? own, string title)
    {
        // Null until the first OnLoad has set last, so earlier clicks do nothing.
        if (own is null) return;
        this.board!.Active = false;
        // The same name that GetLeaderboardsState.Start puts together to ask for this list.
        topList!.Init(this, $"{locationName}{LeaderboardController.Leaderboard}{board}", own, list, version, title);
    }

    public void Show() => board!.Active = true;

    public void OnDailyPrizeClick() => ShowPrizeWindow(settingsModel.DailyLeaderboardReward, TimeService.CurSystemTimeDTUTC.Date.AddDays(1));
    public void OnWeeklyPrizeClick() => ShowPrizeWindow(settingsModel.WeeklyLeaderboardReward, TimeService.GetLastUtcMonday().AddDays(7));

    private void ShowPrizeWindow(InventoryModel.Item prize, DateTime reset)
    {
        if (InstancesManager.WindowsManager.CreateWindow<ItemInfoWindowViewController>(ViewController, new ItemInfoWindowStarter(prize, null, null, 0, false))?.View is not { } card) return;
        // The countdown ends BeforeResetWindowDT ahead of the reset, which is the next midnight
        // UTC for the day and the next Monday for the week.
        card.TimeLeftCounter?.Init(reset - LeaderboardController.BeforeResetWindowDT - TimeService.CurSystemTimeDTUTC);
        card.Show();
    }

    protected override void WhenDestroyed()
    {
        getLeaderboardsHandle?.Stop();
        // The timer's callback calls Load, which does not check whether this object still exists,
        // so it must not fire later.
        resetTimer?.Stop(false);
        base.WhenDestroyed();
    }
}
