/*
 * Keeps a sparse map of places and reads the pages that the view needs. Init flushes the player's
 * statistics and then opens the top; the buttons clear the map and start either at place 0 or
 * around the player. Answers go through Add, which stores the rows and sets the row count, and
 * then LoadMissing looks for the next gap, as it also does when the scroll view moves. ShowRow
 * draws from the map alone. Clear raises the request number, so answers asked for before it are
 * dropped.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;
using Info = Larkmoor.Social.TopListsController.LeaderboardPositionInfo;

namespace Larkmoor.Social;

/// <summary>A list without an end: places are read when they come into view, ten at a time, wherever the player looks.</summary>
public sealed class LeaderboardScroll : MonoBehaviourEx
{
    private const int topListSize = 10, AroundPlayer = 20, Few = 4, RowsAbove = 2;

    public RowList? rows;
    public ScrollView? scrollView;
    public UILabel? hintLabel;
    public Toggle? OnlyFriendsToggle;
    public SceneObject? loadingObject, aloneMessage, failedMessage, nobodyMessage;

    private readonly Dictionary<int, Info> positions = [];
    private string LeaderboardName = "", spriteName = "";

    /// <summary>Answers to former questions are not heard.</summary>
    private int request;
    /// <summary>
    /// While loading is set LoadPage does nothing, so pages come one at a time.
    /// </summary>
    private bool loading, isTop10 = true, endKnown;
    /// <summary>
    /// One past the furthest place read, not the number of rows held: a block at places 40 to 59
    /// gives 60 with only 20 rows held.
    /// </summary>
    private int count;

    /// <summary>The rows that are known, by their places from 0.</summary>
    public IReadOnlyDictionary<int, Info> Positions => positions;

    private static PlayfabController Server => PlayfabController.Instance;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        rows!.RowShown += ShowRow;
        scrollView!.Moves.Add(LoadMissing);
    }

    public void Init(string leaderboardName, string sprite, string hint)
    {
        (LeaderboardName, spriteName) = (leaderboardName, sprite);
        hintLabel!.Text = LocalizationManager.GetLocalizedString(hint, true);
        Clear();
        if (!NoInternetMessageBox.CheckInternet(ViewController)) return;
        var asked = request;
        loadingObject!.Active = true;
        PlayerStatisticsCache.Instance.Flush(() =>
        {
            if (this.Exists && asked == request) OnTop10Click();
        });
    }

    public void Clear()
    {
        request++;
        positions.Clear();
        (loading, endKnown, count) = (false, false, 0);
        rows!.Count = 0;
        foreach (var part in (SceneObject[])[loadingObject!, aloneMessage!, failedMessage!, nobodyMessage!]) part.Active = false;
    }

    public void OnTop10Click()
    {
        isTop10 = true;
        Clear();
        LoadPage(0);
    }

    public void OnMyPositionClick()
    {
        isTop10 = false;
        Clear();
        loading = loadingObject!.Active = true;
        var asked = request;
        if (OnlyFriendsToggle!.Value) Server.topListsImpl.GetFriendsLeaderBoardAroundPlayer(Take, Fail(asked), LeaderboardName);
        else Server.topListsImpl.GetLeaderboardAroundPlayer(Take, Fail(asked), LeaderboardName, AroundPlayer);

        void Take(List<Info>? list, int first)
        {
            if (!this.Exists || asked != request) return;
            if (list is null)
            {
                OnTop10Click();  // without a place there is only the top to look at
                return;
            }
            // The answer counts first from 1 and the map counts from 0, so 41 becomes 40.
            Add(first - 1, list, AroundPlayer);
            // A player missing from the block gives -1, raised to 0, so the block's first row is
            // used. Index 10 in a block from 40 gives place 50 and scrolls to 48.
            var place = first - 1 + Math.Max(list.FindIndex(static row => row.PlayFabId == Server.playFabID), 0);
            rows!.ScrollTo(Math.Max(place - RowsAbove, 0));
            LoadMissing();
        }
    }

    public void OnFriendsClick()
    {
        if (isTop10) OnTop10Click();
        else OnMyPositionClick();
    }

    private void LoadPage(int start)
    {
        if (loading) return;
        loading = true;
        loadingObject!.Active = positions.Count == 0;
        var asked = request;
        Server.topListsImpl.GetLeaderboard(list =>
        {
            if (!this.Exists || asked != request) return;
            Add(start, list, topListSize);
            LoadMissing();
        }, Fail(asked), start, topListSize, LeaderboardName, OnlyFriendsToggle!.Value);
    }

    private Action<string> Fail(int asked) => text =>
    {
        Log.Info($"Top list error: {text}");
        if (!this.Exists || asked != request) return;
        // Loading is released so that the next move of the view can ask again.
        loading = loadingObject!.Active = false;
        failedMessage!.Active = positions.Count == 0;
    };

    private void Add(int start, List<Info> list, int wanted)
    {
        loading = loadingObject!.Active = failedMessage!.Active = false;
        for (var i = 0; i < list.Count; i++) positions[start + i] = list[i];
        // Only an answer that reaches the known end may move it. Seven rows of ten from 20 give 27
        // and close the list; ten give 30 with row 30 left to ask, and an empty answer from 30
        // then closes it at 30.
        if (start + list.Count >= count) (count, endKnown) = (start + list.Count, list.Count < wanted);
        rows!.Count = count + (endKnown ? 0 : 1);  // the row that follows asks for more
        nobodyMessage!.Active = positions.Count == 0;
        aloneMessage!.Active = endKnown && positions.Count is > 0 and < Few;
    }

    /// <summary>Reads the first page with a place in view that nobody knows yet.</summary>
    private void LoadMissing()
    {
        // Stops after one page, since LoadPage sets loading; both callers of Add come back here
        // for the next. Place 27 asks for the page from 20.
        for (var i = 0; i < rows!.Count && !loading; i++)
            if (rows[i] is not null && !positions.ContainsKey(i)) LoadPage(i / topListSize * topListSize);
    }

    private void ShowRow(SceneObject cell, int place)
    {
        var row = cell.Get<HOCompleteWindowTopListItem>()!;
        if (!positions.TryGetValue(place, out var info))
        {
            row.ShowLoading();
            return;
        }
        var isPlayer = info.PlayFabId == Server.playFabID;
        row.Init(info, place + 1, isPlayer ? HOCompleteWindowTopListItem.Player : place switch
        {
            0 => HOCompleteWindowTopListItem.First,
            1 => HOCompleteWindowTopListItem.Second,
            2 => HOCompleteWindowTopListItem.Third,
            _ => HOCompleteWindowTopListItem.Default,
        });
        row.Icon!.SpriteName = spriteName;
        // Must follow row.Init, which hides the prize through DeInit; among friends it therefore
        // stays hidden.
        if (!OnlyFriendsToggle!.Value) row.leaderboardPresent!.Init(LeaderboardName, place, isPlayer);
    }
}
