/*
 * Fills the window with the list that its chooser hands to Init, and lets one toggle swap it for a
 * second list read from the server. A toggle runs Ask, which empties the rows and starts
 * ReadFriends or ReadPrevious; the answer passes through TakeWithPlayer, which adds the player if
 * missing, and ends in Show. Turning the toggle off redraws the stored list without a read. The
 * request number ties these together: whatever raises it makes answers still under way stale.
 */
using Larkmoor.Avatars;
using Larkmoor.BackEnd;
using Info = Larkmoor.Social.TopListsController.LeaderboardPositionInfo;

namespace Larkmoor.Social;

/// <summary>The ten best of a location: all, or friends only; or those of the last day or week.</summary>
public sealed class HOTopListWindowController : MonoBehaviourEx
{
    public RowList? rows;
    public Toggle? OnlyFriendsToggle, PrevTopToggle;
    public SceneObject? Loading, emptyLabel, failedLabel;
    public UILabel? titleLabel;

    private HOTopListChooser topListChooser = null!;
    private string LeaderboardName = "";
    private List<Info> leaderboard = [], shown = [];
    private Info own = new();
    private int curVersion;
    private object? topListLoadedHandle;
    private int request;

    private static TopListsController Lists => PlayfabController.Instance.topListsImpl;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        // Reads shown when a row appears, so shown must be set before the row count grows.
        rows!.RowShown += (row, i) => row.Get<HOCompleteWindowTopListItem>()!.Init(shown[i], i + 1,
            shown[i].PlayFabId == own.PlayFabId ? HOCompleteWindowTopListItem.PlayerColor : HOCompleteWindowTopListItem.Transparent);
    }

    public void Init(HOTopListChooser chooser, string leaderboardName, Info player, List<Info> list, int version, string title)
    {
        (topListChooser, LeaderboardName, own, leaderboard, curVersion) = (chooser, leaderboardName, player, list, version);
        SceneObject.Active = true;
        titleLabel!.Text = LocalizationManager.GetLocalizedString(title, true);
        OnlyFriendsToggle!.Set(false, false);
        PrevTopToggle!.Set(false, false);
        // A negative version offers the friends toggle, and any other, 0 included, the previous
        // list; the two are not offered together.
        OnlyFriendsToggle.SceneObject.Active = version < 0;
        PrevTopToggle.SceneObject.Active = version >= 0;
        Show(leaderboard);
    }

    private void Show(List<Info> list)
    {
        Loading!.Active = failedLabel!.Active = false;
        shown = list;
        emptyLabel!.Active = list.Count == 0;
        rows!.Count = list.Count;
        rows.Get<ScrollView>()!.ResetPosition();
        // A player at index 7 scrolls to row 4, which leaves three rows above. Indexes 0 to 3 stay
        // at the top, and an absent player gives -1 and no scroll.
        if (list.FindIndex(row => row.PlayFabId == own.PlayFabId) is > 3 and var place) rows.ScrollTo(place - 3);
    }

    public void OnFriendsOnly()
    {
        if (OnlyFriendsToggle!.Value) Ask(ReadFriends);
        else Back();
    }

    public void OnPrevTop()
    {
        if (PrevTopToggle!.Value) Ask(ReadPrevious);
        else Back();
    }

    private object? ReadFriends(Action<List<Info>> take)
    {
        // Made once Ask has raised the request number, so it serves both reads of this question
        // and falls silent with them.
        var fail = Fail();
        return Lists.GetFriendsLeaderBoard(list => TakeWithPlayer(list, take, answer => Lists.GetFriendsLeaderBoardAroundPlayer(answer, fail, LeaderboardName)), fail, LeaderboardName);
    }

    /// <summary>Reads the last day's or week's list.</summary>
    private object? ReadPrevious(Action<List<Info>> take)
    {
        var fail = Fail();
        return Lists.GetNotTotalTopListForLocation((list, version) =>
            TakeWithPlayer(list, take, answer => Lists.GetLeaderboardAroundPlayer(answer, fail, LeaderboardName, 1, version)), fail, LeaderboardName, curVersion, true);
    }

    /// <summary>Takes a list with the player, who may stand below its last row.</summary>
    private void TakeWithPlayer(List<Info> list, Action<List<Info>> take, Action<Action<List<Info>?, int>> askAround)
    {
        // The second read happens only for a player who is not in the list. Its result also passes
        // through take, so the request check in Ask covers both.
        if (list.Exists(row => row.PlayFabId == own.PlayFabId)) take(list);
        else askAround((around, _) =>
        {
            list = [.. list];  // what is kept of it is the host's
            HOTopListChooser.InsertUserPositionInLeaderboard(list, GetLeaderboardsState.OwnOf(around));
            take(list);
        });
    }

    private void Back()
    {
        // Without this, a slow answer would replace the host's list after the toggle was turned
        // off.
        request++;
        Show(leaderboard);
    }

    /// <summary>Asks for a list. An answer to an earlier question is not shown any more.</summary>
    private void Ask(Func<Action<List<Info>>, object?> ask)
    {
        // Must rise before ask runs, because Fail copies the number while the read is being set
        // up.
        var asked = ++request;
        GlobalHandles.CloseHandle(topListLoadedHandle);
        shown = [];
        rows!.Count = 0;
        emptyLabel!.Active = failedLabel!.Active = false;
        Loading!.Active = true;
        topListLoadedHandle = ask(list =>
        {
            if (this.Exists && asked == request) Show(list);
        });
    }

    private Action<string> Fail()
    {
        var asked = request;
        return text =>
        {
            Log.Info(text);
            if (!this.Exists || asked != request) return;
            Loading!.Active = false;
            failedLabel!.Active = true;
        };
    }

    public void OnBackClick()
    {
        // Makes a running read stale, so that its answer leaves the hidden window alone.
        request++;
        SceneObject.Active = false;
        topListChooser.Show();
    }

    protected override void WhenDestroyed()
    {
        GlobalHandles.CloseHandle(topListLoadedHandle);
        if (AvatarsController.IsExists) AvatarsController.Instance.CleanUpDelayed();
        base.WhenDestroyed();
    }
}
