/*
 * Fills a tile with another player's portrait, name, guild and level, and sends the clicks on it
 * to the friends controller. Each Init goes through Show, which first drops what the tile still
 * awaited for the player before; guild and portrait then arrive through callbacks. Changes to a
 * friendship go through Run, which waits for the back end and then lets the owning list redraw or
 * the tile show its result. FriendCell picks between the plain tile and the waiting one.
 */
using Larkmoor.Avatars;
using Larkmoor.BackEnd;
using Larkmoor.Guilds;
using Friend = Larkmoor.Social.FriendsController.Friend;

namespace Larkmoor.Social;

/// <summary>Another player in a list: portrait, level, name and guild. Lists fill it anew for others, so what it still waits for is given up then.</summary>
public class FriendPosition : MonoBehaviourEx
{
    public UILabel? nameLabel, lvlLabel;
    public PictureWidget? avaTexture;

    /// <summary>Takes the place of what could be clicked, once the player is gone from the list.</summary>
    public SceneObject? refuseButton, refusedLabel;

    protected Friend? friendData;
    private object? guildHandle, avatarHandle;

    /// <summary>The list that shows the tile; none outside of the list of friends.</summary>
    [NotAuthored] public FriendsList? list;

    public Friend? FriendData => friendData;
    /// <summary>
    /// False means the level on show may be out of date, and FriendsList then asks for it.
    /// </summary>
    public bool LevelWasSet { get; private set; }

    protected static FriendsController Friends => PlayfabController.Instance.friends;

    public virtual void Init(Friend friend)
    {
        Show(friend.ID, friend.NameToShow);
        friendData = friend;
        UpdateLevel(friend);
        // Has to come after UpdateLevel, which sets it to true. The level from the record is shown
        // for now but still counts as unread.
        LevelWasSet = false;
    }

    /// <summary>
    /// For a player without a friend record: no level is shown or asked for, and clicks on the
    /// profile do nothing.
    /// </summary>
    public virtual void Init(string pid, string displayName)
    {
        Show(pid, displayName);
        friendData = null;
        BadgeOf(lvlLabel)?.Active = false;
        LevelWasSet = true;
    }

    private void Show(string id, string name)
    {
        Forget();
        SceneObject.Active = true;
        if (nameLabel is not null)
        {
            // The name goes in first, because LoadGuild adds the guild to the end of this text
            // when its answer comes.
            nameLabel.Text = Markup.Escape(name);
            LoadGuild(id);
        }
        if (avaTexture is null) return;
        avaTexture.Texture = null;
        avatarHandle = AvatarsController.Instance.GetAvatar(id, avaTexture.SceneObject, picture =>
        {
            if (avaTexture.Exists) avaTexture.Texture = picture;
        });
    }

    public void LoadGuild(string pid)
    {
        // Closing the last request keeps a late guild from landing behind another player's name.
        GlobalHandles.CloseHandle(guildHandle);
        guildHandle = GuildsController.Instance.GetGuildOfPlayer(pid, guild =>
        {
            guild = guild.Replace("\n", "").Replace("\r", "");
            // Adds to the text there is, so the name must be written anew before each load. A
            // player without a guild gets no suffix.
            if (nameLabel.Exists && guild.Length > 0) nameLabel.Text += $" [c][EEDC59][[{Markup.Escape(guild)}][/c][-]";
        }, null);
    }

    public void UpdateLevel(Friend known)
    {
        // The level may come in a different record for the same player, so it is copied into the
        // tile's own.
        friendData?.Level = known.Level;
        LevelWasSet = true;
        BadgeOf(lvlLabel)?.Active = known.Level > 0;
        lvlLabel?.Text = $"{known.Level}";
    }

    /// <summary>
    /// The label's parent is switched, so the frame around the number vanishes with it.
    /// </summary>
    private static SceneObject? BadgeOf(UILabel? label) => label?.Transform.Parent?.SceneObject;

    public virtual void OnProfileClick() => ShowProfile(inviteToGuild: true);
    public void ShowProfileWindowWithoutInviteToGuild() => ShowProfile(inviteToGuild: false);

    private void ShowProfile(bool inviteToGuild)
    {
        if (friendData is { } friend) InstancesManager.WindowsManager.CreateWindow(ViewController, new ProfileWindowStarter(friend, avaTexture?.Texture, this, null, false, inviteToGuild))?.View?.Show();
    }

    /// <summary>Ends the friendship; the player was asked.</summary>
    public virtual void OnRemoveClick()
    {
        if (friendData is { } friend) Remove(friend);
    }

    /// <param name="friend">Whom the player has answered for: the tile may show somebody else by now.</param>
    internal void Remove(Friend friend) => Run(friend, Friends.RemoveFriend, friend.IsInvited ? "Declined" : "Removed", () => list?.Renew());

    /// <summary>Sends a change to the back end. The tile stays as it is until that agrees.</summary>
    protected void Run(Friend friend, Action<Friend, Action<bool>?> change, string report, Action done)
    {
        // Both are read before the change, as the tile may be gone or the record altered by the
        // time the answer comes.
        var (window, hasAsked) = (ViewController, friend.IsRequested);
        InputHelper.ShowActivityView(this);
        change(friend, success =>
        {
            InputHelper.HideActivityView(this);
            if (!success)
            {
                // A failure on somebody's request, with that person no longer known, means they
                // took it back. The list is then renewed and the notice says so, in place of the
                // general failure text.
                var isWithdrawn = hasAsked && Friends.Find(friend.ID) is null;
                if (isWithdrawn) list?.Renew();
                if (window.Exists) MessageBox.ShowNotice(window, isWithdrawn ? "ID_Text_FriendsWindow_Withdrawn" : "ID_Text_Request_Failed", friend.NameToShow);
                return;
            }
            // An empty report sends no event; declining a request uses that.
            if (report.Length > 0) Analytics.SendEvent("Friends", ("Type", report));
            Guard.Run(done);
        });
    }

    private void Forget()
    {
        GlobalHandles.CloseHandle(guildHandle);
        GlobalHandles.CloseHandle(avatarHandle);
        // Runs on destruction too, when the tile's picture or the avatar controller may already be
        // gone.
        if (avaTexture.Exists && AvatarsController.IsExists) AvatarsController.Instance.ReleaseAvatarImage(avaTexture.SceneObject);
    }

    protected override void WhenDestroyed()
    {
        Forget();
        base.WhenDestroyed();
    }
}

/// <summary>Somebody who asks to be a friend, or has been asked.</summary>
public sealed class WaitingFriendPosition : FriendPosition
{
    public SceneObject? acceptButton, acceptedLabel, waitingLabel;

    public override void Init(Friend friend)
    {
        base.Init(friend);
        acceptedLabel!.Active = refusedLabel!.Active = false;
        // For somebody the player has asked, there is only waiting or withdrawing; for somebody
        // who asks, accepting or refusing.
        waitingLabel!.Active = friend.IsInvited;
        acceptButton!.Active = !friend.IsInvited;
        refuseButton!.Active = true;
    }

    public override void OnProfileClick() => ShowProfileWindowWithoutInviteToGuild();

    public void OnAcceptClick()
    {
        if (friendData is not { } friend || !FriendLimitMessageBox.CheckLimit(ViewController)) return;
        Run(friend, Friends.AcceptInvite, "Accept", () =>
        {
            InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "friend_new");
            list?.FriendAccepted();
            // The tile may show somebody else by now, so the label only appears if it still holds
            // the same record.
            if (this.Exists && friendData == friend) End(acceptedLabel!);
        });
    }

    public void OnDeclineInviteClick()
    {
        if (friendData is not { } friend) return;
        MessageBox.ShowAreYouSure(ViewController, "ID_Text_FriendsWindow_AreYouSure", bag =>
        {
            bag.MessageBox.Close();
            // The answer is for the friend captured before the question. A request is declined,
            // while the player's own invitation is removed.
            if (friend.IsRequested) Run(friend, Friends.DeclineInvite, "", () => list?.Renew());
            else Remove(friend);
        }, static bag => bag.MessageBox.Close(), useRedColorForLeft: true);
    }

    private void End(SceneObject label)
    {
        acceptButton!.Active = refuseButton!.Active = waitingLabel!.Active = false;
        label.Active = true;
    }
}

/// <summary>A cell of the list of friends: one of two looks.</summary>
public sealed class FriendCell : MonoBehaviourEx
{
    public FriendPosition? friend;
    public WaitingFriendPosition? waiting;

    public void Init(FriendsList list, Friend record)
    {
        friend!.SceneObject.Active = record.IsFriend;
        waiting!.SceneObject.Active = !record.IsFriend;
        var tile = record.IsFriend ? friend : waiting;
        // Set before Init, so that a click on the tile can reach the list.
        tile.list = list;
        tile.Init(record);
    }
}
