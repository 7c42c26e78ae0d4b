/*
 * Shows a guild member's profile, with buttons for friendship and for the member's place in the
 * guild. The starter hands over the guild, the member and the viewer's rank, from which Init
 * chooses the buttons; it then asks for friends, picture and profile, whose answers fill in the
 * rest independently. Kicking and changes of rank go to whoever set the On… actions, while a
 * friend's invitation is sent from here.
 */
using Larkmoor.Avatars;
using Larkmoor.BackEnd;
using Larkmoor.Services;
using Larkmoor.Social;
using Friend = Larkmoor.Social.FriendsController.Friend;

namespace Larkmoor.Guilds;

public sealed class GuildMemberProfileWindowStarter(GuildRow guild, Friend friend, Texture? avaTexture, bool isLeader, bool isCoLeader)
    : WindowStarter<GuildMemberProfileWindow>("Guild", "GuildMemberProfileWindow")
{
    protected override void SetUp(GuildMemberProfileWindow profile)
    {
        (profile.guildData, profile.Friend, profile.AvaTexture, profile.IsLeader, profile.IsCoLeader) = (guild, friend, avaTexture, isLeader, isCoLeader);
    }
}

/// <summary>Another member, and what the guild's head can do. The window only tells which of it was chosen.</summary>
public sealed class GuildMemberProfileWindow : LMViewController
{
    public UILabel? playerName, levelNum, friendsNum, collectionsNum, monstersNum, lastSeen;
    public PictureWidget? avaTexture;
    public SceneObject? loading, yourFriendLabel, inviteFriendButton, removeButton, assignOwnerButton, assignCoOwnerButton, deAssignCoOwnerButton;
    public Grid? buttonsGrid;

    [NotAuthored] public GuildRow guildData = new();
    [NotAuthored] public Friend Friend = new();
    [NotAuthored] public Texture? AvaTexture;
    [NotAuthored] public bool IsLeader, IsCoLeader;
    /// <summary>
    /// Set from outside; a click whose action is null does nothing.
    /// </summary>
    [NotAuthored] public Action? OnKick, OnAssignOwner, OnAssignCoOwner, OnDeAssignCoOwner;

    /// <summary>
    /// Requests that may still be running when the window closes; avatarHandle stays null when a
    /// picture was handed over.
    /// </summary>
    private object? profileHandle, avatarHandle;

    private static PlayfabController Server => PlayfabController.Instance;

    public override void Init()
    {
        base.Init();
        playerName!.Text = Friend.NameToShow;
        foreach (var label in (UILabel[])[levelNum!, friendsNum!, collectionsNum!, monstersNum!, lastSeen!]) label.Text = "";
        // Tells whether the member shown is the co-leader, unlike IsCoLeader, which is about the
        // viewer.
        var isSecond = guildData.CoLeaderId == Friend.ID;
        // A co-leader gets just this button. The leader also gets the handing over of the guild
        // and one of the two co-leader buttons, to appoint or to dismiss, depending on isSecond.
        removeButton!.Active = IsLeader || IsCoLeader;
        assignOwnerButton!.Active = IsLeader;
        (assignCoOwnerButton!.Active, deAssignCoOwnerButton!.Active) = (IsLeader && !isSecond, IsLeader && isSecond);
        // Hidden until the friends' answer has come, since the friendship is not certain before.
        yourFriendLabel!.Active = inviteFriendButton!.Active = false;
        // Comes after the buttons were switched, so that the grid closes the gaps of the hidden
        // ones.
        buttonsGrid!.Reposition();
        GiftsController.Instance.OnUpdateFriendsComplete += OnFriends;
        GiftsController.Instance.GetFriendsAnew();
        if (AvaTexture.Exists) avaTexture!.Texture = AvaTexture;
        else
        {
            avatarHandle = AvatarsController.Instance.GetAvatar(Friend.ID, avaTexture!.SceneObject, picture =>
            {
                if (avaTexture.Exists && picture.Exists) avaTexture.Texture = picture;
            });
        }
        loading!.Active = true;
        profileHandle = Server.friends.GetPlayerProfile(Friend, OnProfile);
    }

    private void OnFriends(List<Friend>? friends, BackEndError error)
    {
        // Without an answer both stay hidden, as they do on the player's own profile.
        if (friends is not null && Friend.ID != Server.playFabID) ShowFriendship();
    }

    /// <summary>Whoever asks to be a friend can be invited, too, and is one then.</summary>
    private void ShowFriendship()
    {
        // An unknown person or one who asks gets the button, a friend the label. Whoever is known
        // but neither, gets neither.
        var known = Server.friends.Find(Friend.ID);
        (yourFriendLabel!.Active, inviteFriendButton!.Active) = (known is { IsFriend: true }, known is null or { IsRequested: true });
    }

    private void OnProfile(FriendProfile? profile)
    {
        loading!.Active = false;
        // Without a profile the labels keep the empty text from Init.
        if (profile is null) return;
        (levelNum!.Text, friendsNum!.Text) = (profile.Level.ToText(), profile.FriendsNum.ToText());
        (collectionsNum!.Text, monstersNum!.Text) = (profile.Collections.ToText(), profile.Monsters.ToText());
        lastSeen!.Text = profile.LastSeen.ToDateText();
    }

    public void OnInviteFriendClick()
    {
        if (!FriendLimitMessageBox.CheckLimit(this)) return;
        // Hidden while the invitation is on its way, so that it is not sent twice; ShowFriendship
        // then decides anew, and brings the button back if nothing has changed.
        inviteFriendButton!.Active = false;
        Server.friends.InviteFriend(Friend, success =>
        {
            // Comes before the check for the window, so that an invitation counts even if the
            // window was closed meanwhile.
            if (success) Analytics.SendEvent("Friends", ("Type", "Invited"));
            if (!this.Exists) return;
            ShowFriendship();
            if (!success) MessageBox.ShowMessageBox(this, "ID_Text_Guild_NoAnswer");
        });
    }

    public void OnKickClick() => OnKick?.Invoke();
    public void OnAssignLeaderClick() => OnAssignOwner?.Invoke();
    public void OnAssignCoLeaderClick() => OnAssignCoOwner?.Invoke();
    public void OnDeAssignCoLeaderClick() => OnDeAssignCoOwner?.Invoke();

    protected override void WhenDestroyed()
    {
        // Lets go of the opener's objects that these actions hold.
        OnKick = OnAssignOwner = OnAssignCoOwner = OnDeAssignCoOwner = null;
        // Closes what may still be running, so that no late answer writes to labels or a picture
        // that are gone.
        GlobalHandles.CloseHandle(profileHandle);
        GlobalHandles.CloseHandle(avatarHandle);
        if (GiftsController.IsExists) GiftsController.Instance.OnUpdateFriendsComplete -= OnFriends;
        if (AvatarsController.IsExists) AvatarsController.Instance.CleanUpDelayed();
        base.WhenDestroyed();
    }
}
