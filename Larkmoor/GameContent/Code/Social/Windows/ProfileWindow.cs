/*
 * Opens a window with another player's profile and lets the player befriend, remove or invite them
 * to a guild. The starter copies its arguments into the controller's fields, which Init reads, so
 * they must be set before it runs. Init clears the labels and starts separate requests for
 * friendship, picture, profile and cups; each answer fills in its own part, in whatever order they
 * come. The clicks send further requests whose answers may find the window gone. WhenDestroyed
 * closes the handles and ends the subscription.
 */
using Larkmoor.Avatars;
using Larkmoor.BackEnd;
using Larkmoor.Guilds;
using Larkmoor.Map;
using Larkmoor.Services;
using Friend = Larkmoor.Social.FriendsController.Friend;

namespace Larkmoor.Social;

/// <summary>Another player's profile.</summary>
/// <param name="friend">Id and name are enough.</param>
/// <param name="avaTexture">The picture that the caller shows already.</param>
/// <param name="friendPosition">The tile that opens it.</param>
/// <param name="showIsFriendOrInvite">Says whether the two are friends, or lets the player ask.</param>
public sealed class ProfileWindowStarter(Friend friend, Texture? avaTexture, FriendPosition? friendPosition, FriendCitizensGenerator.FriendCitizenData? friendDataForCitizen,
    bool showIsFriendOrInvite, bool showInviteToGuild)
    : WindowStarter<ProfileViewController>("FriendsWindow", "ProfileWindow")
{
    protected override void SetUp(ProfileViewController profile)
    {
        (profile.Friend, profile.AvaTexture, profile.Source, profile.FriendDataForCitizen) = (friend, avaTexture, friendPosition, friendDataForCitizen);
        (profile.ShowIsFriendOrInvite, profile.ShowInviteToGuild) = (showIsFriendOrInvite, showInviteToGuild);
    }
}

/// <summary>How far another player has come, and what the two have to do with each other.</summary>
public sealed class ProfileViewController : LMViewController
{
    private const int fullHeight = 572;

    public UILabel? playerName, guildName, levelNum, friendsNum, collectionsNum, monstersNum, cupsNum, lastSeen;
    public PictureWidget? avaTexture;
    public SceneObject? removeButton, loading, yourFriendLabel, inviteSentLabel, inviteFriendButton, inviteToGuildTable;
    public UIWidget? windowWidget;

    [NotAuthored] public Friend Friend = new();
    [NotAuthored] public Texture? AvaTexture;
    [NotAuthored] public FriendPosition? Source;
    [NotAuthored] public FriendCitizensGenerator.FriendCitizenData? FriendDataForCitizen;
    [NotAuthored] public bool ShowIsFriendOrInvite, ShowInviteToGuild;

    /// <summary>
    /// Kept so that WhenDestroyed can close them; the first two also decide whether the loading
    /// sign shows. The avatar's stays null if the caller brought a picture.
    /// </summary>
    private object? getProfileHandle, getCupsHandle, avatarHandle;

    private static PlayfabController Server => PlayfabController.Instance;

    public override void Init()
    {
        base.Init();
        playerName!.Text = Markup.Escape(Friend.NameToShow);
        foreach (var label in (UILabel[])[guildName!, levelNum!, friendsNum!, collectionsNum!, monstersNum!, cupsNum!, lastSeen!]) label.Text = "";
        removeButton!.Active = FriendDataForCitizen is null && Friend.CanBeRemoved;
        // Hidden until an answer says which of them apply; if none comes, they stay hidden.
        yourFriendLabel!.Active = inviteFriendButton!.Active = inviteToGuildTable!.Active = inviteSentLabel!.Active = false;
        if (ShowIsFriendOrInvite)
        {
            // Subscribed before asking, so that even an immediate answer is heard.
            GiftsController.Instance.OnUpdateFriendsComplete += OnFriendsLoad;
            GiftsController.Instance.GetFriendsAnew();
        }
        if (AvaTexture.Exists) avaTexture!.Texture = AvaTexture;
        else
        {
            avatarHandle = AvatarsController.Instance.GetAvatar(Friend, avaTexture!.SceneObject, picture =>
            {
                if (avaTexture.Exists) avaTexture.Texture = picture;
            });
        }
        loading!.Active = true;
        getProfileHandle = Server.friends.GetPlayerProfile(Friend, OnProfileLoad);
        getCupsHandle = QuestSetController.Instance.GetCups(Friend.ID, OnCupsLoad);
        // An answer that comes before its handle is assigned judges by the old value; this last
        // look uses both handles.
        UpdateLoading();
    }

    /// <summary>
    /// One running request is enough to keep the sign; friends and picture don't count.
    /// </summary>
    private void UpdateLoading() => loading!.Active = GlobalHandles.IsHandleActive(getProfileHandle) || GlobalHandles.IsHandleActive(getCupsHandle);

    private void OnFriendsLoad(List<Friend>? friends, BackEndError error)
    {
        // A failed load leaves the labels hidden, and players looking at their own profile get no
        // invitation to themselves.
        if (friends is not null && Friend.ID != Server.PlayFabID) ShowFriendship();
    }

    /// <summary>Whoever asks to be a friend can be invited, too, and is one then.</summary>
    private void ShowFriendship()
    {
        // Looked up anew at each call, so the same method serves the first load and a sent
        // invitation. A stranger gives null: only the invite button shows.
        var known = Server.friends.Find(Friend.ID);
        inviteFriendButton!.Active = known is null or { IsRequested: true };
        inviteSentLabel!.Active = known is { IsInvited: true };
        yourFriendLabel!.Active = known is { IsFriend: true };
    }

    private void OnProfileLoad(FriendProfile? profile)
    {
        // Comes before the null check, so that a failed request updates the sign too.
        UpdateLoading();
        if (profile is null) return;
        guildName!.Text = Markup.Escape(profile.GuildName);
        (levelNum!.Text, friendsNum!.Text) = (profile.Level.ToText(), profile.FriendsNum.ToText());
        (collectionsNum!.Text, monstersNum!.Text) = (profile.Collections.ToText(), profile.Monsters.ToText());
        // A time that can't be shown must not stop the method, as the guild invitation is decided
        // below.
        try { lastSeen!.Text = profile.LastSeen.ToDateText(); }
        catch (Exception e) when (e is FormatException or ArgumentOutOfRangeException)
        {
            Log.Info($"Failed to format time: {e.Message}");
            lastSeen!.Text = "N/A";
        }
        // Goes on only if the caller wants it and the player has a guild other than this one's.
        // With own "Oak", a profile in "Oak" ends here, while one in "Elm" gets the invitation in
        // place of the remove button.
        if (!ShowInviteToGuild || GuildsController.Instance.CurrentGuildName is not { Length: > 0 } own || own == profile.GuildName) return;
        removeButton!.Active = false;
        inviteToGuildTable!.Active = true;
        windowWidget!.Height = fullHeight;
    }

    private void OnCupsLoad(PersonalRatingData? data)
    {
        UpdateLoading();
        if (data is not null) cupsNum!.Text = data.Rating.ToText();
    }

    public void OnInviteFriendClick()
    {
        if (!FriendLimitMessageBox.CheckLimit(this)) return;
        InputHelper.ShowActivityView(this);
        Server.friends.InviteFriend(Friend, success =>
        {
            // Before the check for the window, so that the activity view is taken down even if the
            // profile was closed meanwhile.
            InputHelper.HideActivityView(this);
            if (!this.Exists) return;
            if (!success)
            {
                MessageBox.ShowMessageBox(this, "ID_Text_Request_Failed");
                return;
            }
            ShowFriendship();
            Analytics.SendEvent("Friends", ("Type", "Invited"));
        });
    }

    public void OnRemoveClick() => MessageBox.ShowAreYouSure(this, "ID_Text_FriendsWindow_AreYouSure", bag =>
    {
        // The tile that opened the profile does the removing while it exists; otherwise the server
        // is asked directly and its answer ignored. The window closes without waiting.
        if (Source.Exists) Source.Remove(Friend);
        else Server.friends.RemoveFriend(Friend, static _ => { });
        bag.MessageBox.Close();
        Close();
    }, static bag => bag.MessageBox.Close(), useRedColorForLeft: true);

    public void OnInviteToGuildClick()
    {
        // Remembered to tell, after a failure, whether the player's guild changed while the
        // request ran.
        var guild = GuildsController.Instance.CurrentGuildID;
        InputHelper.ShowActivityView(this);
        GuildsController.Instance.InviteFriendsToGuild([Friend], () => Tell("ID_Text_Request_Sent", sent: true), () =>
        {
            // Sorts out a failure: no longer a friend gives the notice with the name, a changed
            // guild gives NotMember, and anything else the general message.
            if (Server.friends.Find(Friend.ID) is { IsFriend: true })
            {
                Tell(GuildsController.Instance.CurrentGuildID != guild ? "ID_Text_Guild_NotMember" : "ID_Text_Request_Failed", sent: false);
                return;
            }
            InputHelper.HideActivityView(this);
            MessageBox.ShowNotice(this.Exists ? this : null, "ID_Text_FriendsWindow_NoFriend", Friend.NameToShow);
        });

        // Shows the result even without the window, then with no owner. Only a sent invitation
        // closes the profile; after a failure it stays open for another try.
        void Tell(string id, bool sent)
        {
            InputHelper.HideActivityView(this);
            MessageBox.ShowMessageBox(this.Exists ? this : null, id, bag =>
            {
                bag.MessageBox.Close();
                if (sent && this.Exists) Close();
            }, "ID_Text_MessageBox_OK", MessageBoxViewController.BackButtonActionSource.First);
        }
    }

    protected override void WhenDestroyed()
    {
        foreach (var handle in (object?[])[getProfileHandle, getCupsHandle, avatarHandle]) GlobalHandles.CloseHandle(handle);
        // The controller outlives the window and would go on calling it. Removing a handler that
        // Init never added does nothing.
        if (GiftsController.IsExists) GiftsController.Instance.OnUpdateFriendsComplete -= OnFriendsLoad;
        if (AvatarsController.IsExists) AvatarsController.Instance.CleanUpDelayed();
        base.WhenDestroyed();
    }
}
