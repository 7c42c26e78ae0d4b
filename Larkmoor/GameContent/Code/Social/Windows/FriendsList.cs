/*
 * Shows everybody the friends controller knows in a scrolling grid, with those who wait for an
 * answer on top. Init starts the load and OnLoad fills the grid; tiles call back through Renew or
 * FriendAccepted when a friendship changes. Levels are read separately, for the first rows at once
 * and for others after the scrolling has paused. DeInit takes off the listeners and has to run
 * before the page is thrown away.
 */
using Larkmoor.Avatars;
using Larkmoor.BackEnd;
using Larkmoor.Models;
using Larkmoor.Services;
using Friend = Larkmoor.Social.FriendsController.Friend;

namespace Larkmoor.Social;

/// <summary>The page of friends, of those who ask to be one, and of those who were asked.</summary>
public sealed class FriendsList : MonoBehaviourEx, IInitable
{
    private const float LevelsDelay = 2;

    /// <summary>The friends are on their way; nobody turns the page meanwhile.</summary>
    public static bool IsLoading { get; private set; }

    public InviteFriends? inviteFriends;
    public WrappedGrid? grid;
    public ScrollView? scrollView;
    public UILabel? friendsCount;
    public SceneObject? loadingMark, emptyMessage, failedMessage;
    public int InitialVisibleItemsCount = 12;

    private List<Friend> fullFriendsList = [];
    /// <summary>
    /// Keeps Init from adding the scroll handler twice, and tells DeInit whether this list was in
    /// use.
    /// </summary>
    private bool listening;

    private static FriendsController Friends => PlayfabController.Instance.friends;

    public void Init()
    {
        if (!listening) scrollView!.Moves.Add(OnScrolled);
        listening = true;
        emptyMessage!.Active = failedMessage!.Active = false;
        if (IsLoading) return;
        // Set before GetFriends, which may answer at once. OnLoad has then cleared it again, and
        // that is what the check below looks for.
        IsLoading = loadingMark!.Active = true;
        GiftsController.Instance.OnUpdateFriendsComplete += OnLoad;
        GiftsController.Instance.GetFriends();
        if (!IsLoading) Friends.ReadAnew(Renew);  // the known ones are there; somebody may have come since
    }

    private void OnLoad(List<Friend>? friends, BackEndError error)
    {
        IsLoading = loadingMark!.Active = false;
        failedMessage!.Active = friends is null;
        if (friends is null) return;
        fullFriendsList = [.. friends];
        // Sort also replaces fullFriendsList, so the line after it takes the rows that really
        // stand on top.
        grid!.Init(Sort(), Show);
        LoadLevels(fullFriendsList.Take(InitialVisibleItemsCount));
        UpdateCount();
    }

    /// <summary>First those who ask, then those who were asked, then the friends.</summary>
    private List<Friend> Sort()
    {
        inviteFriends?.FriendsNum = fullFriendsList.Count(static friend => friend.IsFriend);
        // The sort keeps the order within each of the three groups as it was.
        return fullFriendsList = [.. fullFriendsList.OrderBy(static friend => friend.IsRequested ? 0 : friend.IsInvited ? 1 : 2)];
    }

    private void Show(SceneObject cell, Friend friend) => cell.Get<FriendCell>()!.Init(this, friend);

    private void OnScrolled()
    {
        // Each move starts the wait anew, so levels are only asked for once the list has come to
        // rest.
        CancelCall(LoadMissingLevels);
        CallLater(LoadMissingLevels, LevelsDelay);
    }

    private void LoadMissingLevels() => LoadLevels(from tile in grid!.Alive<FriendPosition>() where !tile.LevelWasSet && tile.FriendData is not null select tile.FriendData);

    private void LoadLevels(IEnumerable<Friend> of)
    {
        // Copied once, since the query runs over the living tiles and would otherwise be run again
        // on each use.
        var asked = of.ToList();
        if (asked.Count > 0) Friends.GetFriendsLevels(asked, friends =>
        {
            // The page may have been closed or hidden while the levels were on their way. Tiles
            // are matched by ID, as they may show other friends by now.
            if (!this.Exists || !SceneObject.ActiveInScene) return;
            foreach (var tile in grid!.Alive<FriendPosition>())
                if (friends.Find(friend => friend.ID == tile.FriendData?.ID) is { } known) tile.UpdateLevel(known);
        });
    }

    /// <summary>Shows the friends as they are now, as far down as before.</summary>
    public void Renew()
    {
        // Taken over even while the page is hidden; only the drawing is skipped then.
        fullFriendsList = [.. Friends.Friends];
        if (!this.Exists || !SceneObject.ActiveInScene) return;
        grid!.UpdateElements(Sort(), Show);
        UpdateCount();
    }

    public void FriendAccepted()
    {
        // Counted by hand because the list is not sorted anew, so the accepted tile stays where it
        // is and can show its label.
        inviteFriends?.FriendsNum += 1;
        UpdateCount();
    }

    public void UpdateCount()
    {
        friendsCount!.Text = LocalizationManager.Fill("ID_Text_Total", Friends.Friends.Count, Friends.WaitingFriendsCount,
            CurrentGameState.Instance.GetModel<GameSettingsModel>(GameSettingsModel.Path)!.MaxFriendsCount);
        emptyMessage!.Active = Friends.Friends.Count == 0;
    }

    public void DeInit(bool destroy)
    {
        // IsLoading is shared by all lists, so only one that was in use may clear it. Left
        // standing, it would make the next Init return early.
        if (listening) IsLoading = false;
        if (GiftsController.IsExists) GiftsController.Instance.OnUpdateFriendsComplete -= OnLoad;
        CancelCall(LoadMissingLevels);
        scrollView!.Moves.Remove(OnScrolled);
        listening = false;
        if (destroy)
        {
            if (AvatarsController.IsExists) AvatarsController.Instance.CleanUpDelayed();
        }
        else grid!.DeInit();
    }

    protected override void WhenDestroyed()
    {
        // May follow an earlier DeInit; listening is false by then, so the loading state of
        // another list is left alone.
        DeInit(true);
        base.WhenDestroyed();
    }
}
