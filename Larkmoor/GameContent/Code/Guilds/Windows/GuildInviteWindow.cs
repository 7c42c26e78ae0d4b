/*
 * Lists the player's friends with ticks and invites the ticked ones into the guild. Init
 * subscribes to the friends' update and asks for it; the answer goes through OnFriends to
 * ShowFriends, which sets the row count, and RowShown then fills the lines. A line reports its
 * tick to Choose, and the set of chosen IDs is what the rows, AllCheck and InviteToGuild go by.
 * When inviting fails, the list is first compared with the present friendships.
 */
using Larkmoor.Avatars;
using Larkmoor.BackEnd;
using Larkmoor.Services;
using Larkmoor.Social;
using Friend = Larkmoor.Social.FriendsController.Friend;

namespace Larkmoor.Guilds;

/// <param name="baseVC">The window that opens it.</param>
public sealed class GuildInviteStarter(ViewController? baseVC) : WindowStarter<GuildInviteWindow>("Guild", "GuildInviteWindow")
{
    protected override void SetUp(GuildInviteWindow view) => view.BaseVC = baseVC;
}

/// <summary>Friends are ticked and invited into the player's guild.</summary>
public sealed class GuildInviteWindow : LMViewController
{
    public Toggle? AllCheck;
    public RowList? list;
    public SceneObject? noFriendsLabel, askButton, inviteButton;

    [NotAuthored] public ViewController? BaseVC;

    /// <summary>
    /// Ticks are kept by ID and not in the rows, so a row that is filled again gets the right one.
    /// </summary>
    private readonly HashSet<string> chosen = [];
    private List<Friend> friends = [];
    /// <summary>
    /// True while Choose sets AllCheck, so that SelectAll does not answer to it.
    /// </summary>
    private bool ignoreCallback;

    public override void Init()
    {
        base.Init();
        GuildsController.Instance.MembersOnly.Add(this);
        noFriendsLabel!.Active = inviteButton!.Active = false;
        list!.RowShown += (row, index) => row.Get<GuildInviteLine>()!.Init(this, friends[index], chosen.Contains(friends[index].ID));
        InputHelper.ShowActivityView(this);
        // Subscribed before the request, so that its answer cannot be missed.
        GiftsController.Instance.OnUpdateFriendsComplete += OnFriends;
        GiftsController.Instance.GetFriendsAnew();
    }

    private void OnFriends(List<Friend>? found, BackEndError error)
    {
        InputHelper.HideActivityView(this);
        if (found is null)
        {
            Log.Info($"Failed to get friends for guildinvite: {error.Report}");
            MessageBox.ShowMessageBox(this, "ID_Text_Guild_NoAnswer");
            return;
        }
        ShowFriends(found);
        list!.Get<ScrollView>()!.ResetPosition();
    }

    private void ShowFriends(List<Friend> known)
    {
        // The known list can also hold people who are no friends, such as those with an open
        // request.
        friends = known.FindAll(static friend => friend.IsFriend);
        list!.Count = friends.Count;
        var nobody = friends.Count == 0;
        noFriendsLabel!.Active = inviteButton!.Active = nobody;
        askButton!.Active = AllCheck!.SceneObject.Active = !nobody;
    }

    public void SelectAll()
    {
        if (ignoreCallback) return;
        chosen.Clear();
        if (AllCheck!.Value) chosen.UnionWith(friends.Select(static friend => friend.ID));
        // The count is the same; it is set again so that the rows are shown anew with their ticks
        // from chosen.
        list!.Count = friends.Count;
    }

    internal void Choose(Friend friend, bool on)
    {
        if (on) chosen.Add(friend.ID);
        else chosen.Remove(friend.ID);
        // With 5 friends and one tick removed, AllCheck turns false. Unguarded, SelectAll would
        // then clear the other 4 ticks as well.
        ignoreCallback = true;
        AllCheck!.Value = chosen.Count == friends.Count;
        ignoreCallback = false;
    }

    public void InviteToGuild()
    {
        if (chosen.Count == 0) return;
        InputHelper.ShowActivityView(this);
        GuildsController.Instance.InviteFriendsToGuild(friends.FindAll(friend => chosen.Contains(friend.ID)), () => Tell("ID_Text_GuildInvite_Sent"), () =>
        {
            // A friendship that has ended gets its own notice; the general one is for when all of
            // them still stand.
            if (!LeaveOutFormerFriends()) Tell("ID_Text_Guild_NoAnswer");
        });

        void Tell(string id)
        {
            InputHelper.HideActivityView(this);
            if (!this.Exists || !IsVisible) return;  // it closes with the membership
            MessageBox.ShowMessageBox(this, id, bag =>
            {
                bag.MessageBox.Close();
                // The window closes after a success; after a failure it stays, with its ticks, for
                // another try.
                if (this.Exists && id == "ID_Text_GuildInvite_Sent") Close();
            }, "ID_Text_MessageBox_OK", MessageBoxViewController.BackButtonActionSource.First);
        }
    }

    /// <summary>Takes those off the list who have ended the friendship meanwhile, and names them; false when there are none.</summary>
    private bool LeaveOutFormerFriends()
    {
        var known = PlayfabController.Instance.friends;
        // Counts as former whoever is missing from the known friends or is there without being a
        // friend.
        var former = friends.FindAll(friend => known.Find(friend.ID) is not { IsFriend: true });
        if (former.Count == 0) return false;
        InputHelper.HideActivityView(this);
        // True even with nothing shown, since former friends were found and the caller has nothing
        // to add.
        if (!this.Exists || !IsVisible) return true;
        // Comes before ShowFriends, because the rows read their ticks from chosen when they are
        // shown.
        chosen.ExceptWith(former.Select(static friend => friend.ID));
        ShowFriends(known.Friends);
        MessageBox.ShowNotice(this, "ID_Text_FriendsWindow_NoFriend", string.Join(", ", former.Select(static friend => friend.NameToShow)));
        return true;
    }

    public void OnInviteClick()
    {
        Close();
        if (BaseVC.Exists) BaseVC.Close();
        InstancesManager.WindowsManager.CreateWindow(new FriendsStarter())?.View?.Show();
    }

    protected override void WhenDestroyed()
    {
        // Without this the controller would go on calling a window that is gone. IsExists is asked
        // first, as the controller may have gone earlier.
        if (GiftsController.IsExists) GiftsController.Instance.OnUpdateFriendsComplete -= OnFriends;
        base.WhenDestroyed();
    }
}

/// <summary>A friend with a tick.</summary>
public sealed class GuildInviteLine : MonoBehaviourEx
{
    public UILabel? nameLabel;
    public PictureWidget? avatar;
    public Toggle? check;

    private GuildInviteWindow? host;
    private Friend friend = new();
    private object? avatarHandle;

    public void Init(GuildInviteWindow window, Friend who, bool chosen)
    {
        (host, friend) = (window, who);
        nameLabel!.Text = who.NameToShow;
        // Set without notice, since filling a row is no choice by the player and must not reach
        // Choose.
        check!.Set(chosen, notify: false);
        // A row can be filled again for another friend, so the earlier request is closed and the
        // old picture removed before the new one is asked for.
        GlobalHandles.CloseHandle(avatarHandle);
        avatar!.Texture = null;
        avatarHandle = AvatarsController.Instance.GetAvatar(who.ID, avatar.SceneObject, picture =>
        {
            if (avatar.Exists && picture.Exists) avatar.Texture = picture;
        });
    }

    /// <summary>
    /// Needs Init to have run, which sets the host.
    /// </summary>
    public void OnCheckChanged() => host!.Choose(friend, check!.Value);

    protected override void WhenDestroyed()
    {
        GlobalHandles.CloseHandle(avatarHandle);
        base.WhenDestroyed();
    }
}
