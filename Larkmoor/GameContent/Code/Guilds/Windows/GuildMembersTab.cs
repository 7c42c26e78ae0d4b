/*
 * Lists a guild's members by points, as a page of the player's own guild book or in a separate
 * window for another guild, and lets the guild's head act on a member. The Init overloads go
 * through Load, which notes the guild and the running request, and on success end in OnMembers and
 * Show, which fill the list. The list asks for its rows through ShowRow, and a row's button comes
 * back through ShowActions. A confirmed decision goes out through Act. For the player's own guild
 * the page also follows the controller's events until DeInit drops them.
 */
using Larkmoor.Avatars;
using Larkmoor.BackEnd;
using Larkmoor.Services;
using Larkmoor.Social;
using Friend = Larkmoor.Social.FriendsController.Friend;

namespace Larkmoor.Guilds;

/// <summary>Who is in a guild, by points; its head can act on them.</summary>
public sealed class GuildMembersTab : GuildTab
{
    /// <summary>So many rows are seen without scrolling.</summary>
    private const int Seen = 6;

    public RowList? list;
    public UILabel? titleLabel, titleLabel2;

    /// <summary>None where another guild is looked at.</summary>
    public SceneObject? inviteButton;

    /// <summary>
    /// A sorted copy that belongs to this page, not the controller's list. The widget's Count must
    /// match it, because ShowRow looks a row up here by its index.
    /// </summary>
    private List<GuildMember> members = [];
    private GuildRow guildData = new();
    private string leader = "";
    private object? request;
    /// <summary>
    /// True once ShowRow is attached to the list. Init can run many times on the same page, and a
    /// second subscription would fill each row twice.
    /// </summary>
    private bool listening;

    /// <summary>The card of a member with what is asked on it. They belong to the member, since the line may show somebody else by then.</summary>
    private readonly BoundWindows card = new();
    private string cardOf = "";

    private ViewController Window => this.GetUpwards<ViewController>()!;
    private bool IsOwn => guildData.GroupID == Guilds.CurrentGuildID;

    /// <summary>The record that the game has now: each look at the player's guild brings another one.</summary>
    private GuildRow Guild => IsOwn ? Guilds.CurrentGuildData! : guildData;

    internal bool IsLeader => leader == PlayfabController.Instance.playFabID || GuildsController.FromAdminTool;
    internal bool IsCoLeader => Guild.CoLeaderId == PlayfabController.Instance.playFabID;

    /// <summary>
    /// Unfollow comes first because the page can be opened again without being destroyed, and a
    /// handler added twice would run twice. The members are read from the controller when the
    /// answer comes, not from the answer itself.
    /// </summary>
    public override void Init()
    {
        Unfollow();
        Guilds.OnGuildRead += ShowAnew;
        Guilds.OnGuildRatingChanged += OnRatingChanged;
        Load(Guilds.CurrentGuildData!, Guilds.GetMyGuild(_ => OnMembers(Guilds.Members), OnFail));
    }

    public void Init(GuildRow guild) => Load(guild, Guilds.GetGuildMembers(guild.GroupID, OnMembers, OnFail));

    /// <summary>Shows members who are known already.</summary>
    public void Init(GuildRow guild, List<GuildMember> found)
    {
        Load(guild, null);
        OnMembers(found);
    }

    private void Load(GuildRow guild, object? handle)
    {
        (guildData, request) = (guild, handle);
        if (!listening) list!.RowShown += ShowRow;
        listening = true;
        titleLabel!.Text = titleLabel2!.Text = "";
        // With members known already there is no request, and a spinner shown then would have no
        // callback left to hide it.
        if (GlobalHandles.IsHandleActive(handle)) InputHelper.ShowActivityView(this);
    }

    private void OnFail(string error)
    {
        InputHelper.HideActivityView(this);
        Log.Info($"OnGetGuildFail: {error}");
        GuildView.Fail(Window);
    }

    private void OnMembers(List<GuildMember> found)
    {
        InputHelper.HideActivityView(this);
        // An empty answer leaves the page as it is. Show depends on this, since it reads the first
        // entry without a check.
        if (found.Count == 0) return;
        Show(found);
        list!.Get<ScrollView>()!.ResetPosition();
        var own = members.FindIndex(static member => member.Id == PlayfabController.Instance.playFabID);
        // Rows 0 to 5 are visible from the top, so a player at index 4 needs no scrolling, while
        // one at index 10 leads to ScrollTo(7), three rows before the own one. When the player is
        // not in the list, FindIndex gives -1 and nothing moves.
        if (own >= Seen) list!.ScrollTo(own - Seen / 2);
    }

    /// <summary>Shows who is there, as far down as before.</summary>
    private void Show(List<GuildMember> found)
    {
        leader = found[0].Id;  // before they are sorted
        members = [.. found.OrderByDescending(static member => member.Points)];
        UpdateTotalPoints(Guild.Rating);
        list!.Count = members.Count;
        if (!members.Exists(member => member.Id == cardOf)) card.Close();
    }

    private void ShowAnew()
    {
        if (IsOwn && Guilds.Members.Count > 0) Show(Guilds.Members);
    }

    /// <summary>The points of all and those of each member are shown together or not at all.</summary>
    private void OnRatingChanged(int rating) => Guilds.GetMyGuild(null, null);

    private void Unfollow()
    {
        Guilds.OnGuildRead -= ShowAnew;
        Guilds.OnGuildRatingChanged -= OnRatingChanged;
    }

    /// <summary>Shows the guild's points, and apart from them those that were earned by members who have left.</summary>
    public void UpdateTotalPoints(int totalPoints)
    {
        // With a guild total of 500 and members who add up to 420, the second label speaks of 80.
        // When the sum reaches or passes the total, the label is blanked.
        var others = totalPoints - members.Sum(static member => member.Points);
        titleLabel!.Text = LocalizationManager.Fill("ID_Text_GuildWindow_Members_Info", totalPoints);
        titleLabel2!.Text = others > 0 ? LocalizationManager.Fill("ID_Text_GuildWindow_Members_Info2", others) : "";
    }

    private void ShowRow(SceneObject row, int index) => row.Get<MembersGuildLine>()!.Init(this, members[index], index, leader, Guild.CoLeaderId);

    /// <summary>Opens the card that says what the guild's head can do about a member.</summary>
    internal void ShowActions(GuildMember member, Texture? picture)
    {
        var friend = MembersGuildLine.FriendOf(member);
        // Without a window nothing is bound and cardOf keeps its old value. The two roles are
        // handed over as they are at this moment.
        if (InstancesManager.WindowsManager.CreateWindow<GuildMemberProfileWindow>(new GuildMemberProfileWindowStarter(Guild, friend, picture, IsLeader, IsCoLeader))?.View is not { } profile) return;
        cardOf = member.Id;
        card.Add(profile);
        profile.OnKick = () => Ask("ID_Text_MessageKickConfirm", () => KickMember(member), forGood: true);
        profile.OnAssignOwner = () => Ask("ID_Text_MessageAssignLeaderConfirm", () => AssignLeader(member));
        profile.OnAssignCoOwner = () => Ask("ID_Text_MessageAssignCoLeaderConfirm", () => AssignCoLeader(member, true));
        profile.OnDeAssignCoOwner = () => Ask("ID_Text_MessageDeAssignCoLeaderConfirm", () => AssignCoLeader(member, false));
        profile.Show();

        void Ask(string id, Action act, bool forGood = false) => card.Add(MessageBox.ShowMessageBox(profile, new MessageBoxViewController.MessageBoxInformation(id, bag =>
        {
            // Closing comes before acting, so that the card and this question are gone while the
            // request runs and the same decision is not sent twice from them.
            card.Close();
            act();
        }, "ID_Text_Yes", static bag => bag.MessageBox.Close(), "ID_Text_No", MessageBoxViewController.BackButtonActionSource.Second, useRedColorForLeft: forGood)
        {
            Words = [friend.NameToShow],
        }));
    }

    private void KickMember(GuildMember member) => Act(member, (done, fail) => Guilds.KickMember(member, () =>
    {
        members.RemoveAll(gone => gone.Id == member.Id);  // also when the guild could not be looked at just now
        if (this.Exists) list!.Count = members.Count;
        done();
    }, fail));

    private void AssignLeader(GuildMember member) => Act(member, (done, fail) => Guilds.AssignLeader(Guild, member, done, fail));
    /// <summary>
    /// One call serves both ways: null in place of the member takes the co-leadership away.
    /// </summary>
    private void AssignCoLeader(GuildMember member, bool appointed) => Act(member, (done, fail) => Guilds.AssignCoLeader(Guild, appointed ? member : null, done, fail));

    /// <summary>Sends what the head has decided. The controller looks at the player's guild before it answers.</summary>
    private void Act(GuildMember member, Action<Action, Action<string>> send)
    {
        InputHelper.ShowActivityView(this);
        send(() =>
        {
            InputHelper.HideActivityView(this);
            // The player's own guild is redrawn through OnGuildRead. For another guild this page
            // follows no event, so the members are asked for again.
            if (this.Exists && SceneObject.ActiveInScene && !IsOwn) Init(guildData);
        }, error =>
        {
            InputHelper.HideActivityView(this);
            Log.Info(error);
            if (!this.Exists || !SceneObject.ActiveInScene) return;  // the player has been dismissed
            // The list and the roles tell the reasons apart. If the member is still here and the
            // player is still head, no answer came; if the player is head no longer, that is said;
            // and if the member is missing from the list, he has left.
            if (members.Exists(known => known.Id == member.Id)) MessageBox.ShowMessageBox(Window, IsLeader || IsCoLeader ? "ID_Text_Guild_NoAnswer" : "ID_Text_Guild_NotHead");
            else MessageBox.ShowNotice(Window, "ID_Text_Guild_HasLeft", MembersGuildLine.FriendOf(member).NameToShow);
        });
    }

    public void OnInviteFriendsClick()
    {
        // A value below 1 means that no place is left: 0 shows the message that the guild is full,
        // and 1 opens the invitations.
        if (Guild.Fillness < 1) MessageBox.ShowMessageBox(Window, "ID_Text_GuildWindow_InviteFull");
        else
        {
            InstancesManager.WindowsManager.CreateWindow(new GuildInviteStarter(Window))?.View?.Show();
            Analytics.SendEvent("GuildWindow:GuildAddFriend");
        }
    }

    public override void DeInit(bool destroy)
    {
        // A closed request may not call back, so the activity view has to be hidden here. The
        // question must come before CloseHandle, while the handle can still count as active.
        if (GlobalHandles.IsHandleActive(request)) InputHelper.HideActivityView(this);
        GlobalHandles.CloseHandle(request);
        if (GuildsController.IsExists) Unfollow();
        card.Close();
        if (destroy) return;
        members = [];
        list!.Count = 0;
    }
}

/// <summary>A member of a guild.</summary>
public sealed class MembersGuildLine : MonoBehaviourEx
{
    public UILabel? nameLabel, numberLabel, pointsLabel;
    public PictureWidget? avatar;
    public SceneObject? actionsButton, leaderShadow, coLeaderShadow, meTitle;

    private GuildMembersTab? tab;
    private GuildMember member = new();
    private object? avatarHandle;

    internal static Friend FriendOf(GuildMember member) => new() { ID = member.Id, DisplayName = member.Name };

    public void Init(GuildMembersTab host, GuildMember who, int place, string leaderId, string? coLeaderId)
    {
        (tab, member) = (host, who);
        var own = PlayfabController.Instance.playFabID;
        // The button is missing on the leader's row and on the player's own, and shows on the
        // others when the player is leader or co-leader. A co-leader thus has no way to the
        // leader's card.
        actionsButton!.Active = who.Id != leaderId && who.Id != own && (host.IsLeader || host.IsCoLeader);
        (meTitle!.Active, leaderShadow!.Active, coLeaderShadow!.Active) = (who.Id == own, who.Id == leaderId, who.Id == coLeaderId);
        nameLabel!.Text = FriendOf(who).NameToShow;
        pointsLabel!.Text = who.Points.ToText();
        numberLabel!.Text = (place + 1).ToText();
        // A row can be used again for another member. The earlier request is closed and the
        // picture blanked, so that a wrong face does not stand beside the new name while the right
        // one loads.
        GlobalHandles.CloseHandle(avatarHandle);
        avatar!.Texture = null;
        avatarHandle = AvatarsController.Instance.GetAvatar(who.Id, avatar.SceneObject, picture =>
        {
            if (avatar.Exists && picture.Exists) avatar.Texture = picture;
        });
    }

    public void OnMemberClick() => InstancesManager.WindowsManager.CreateWindow(new ProfileWindowStarter(FriendOf(member), avatar!.Texture, null, null, true, false))?.View?.Show();

    public void OnMemberActionsClick() => tab!.ShowActions(member, avatar!.Texture);

    protected override void WhenDestroyed()
    {
        GlobalHandles.CloseHandle(avatarHandle);
        base.WhenDestroyed();
    }
}

/// <param name="members">None: the window asks for them.</param>
public sealed class GuildMembersWindowStarter(GuildRow guild, List<GuildMember>? members = null) : WindowStarter<GuildMembersViewController>("Guild", "GuildMembersWindow")
{
    protected override void SetUp(GuildMembersViewController view) => (view.Guild, view.Members) = (guild, members);
}

/// <summary>Who is in another guild.</summary>
public sealed class GuildMembersViewController : LMViewController
{
    public UILabel? title;
    public GuildMembersTab? membersTab;

    [NotAuthored] public GuildRow Guild = new();
    [NotAuthored] public List<GuildMember>? Members;

    public override void Init()
    {
        base.Init();
        // Must precede the text: the name was typed by a player and is to be shown literally, not
        // read as markup.
        title!.Markup = false;
        title.Text = Guild.GroupName;
        membersTab!.inviteButton!.Active = false;
        OnActualSizeInit += ShowMembers;
    }

    private void ShowMembers(ViewController window)
    {
        // Detached at once, so that a later size event does not load the members a second time.
        OnActualSizeInit -= ShowMembers;
        if (Members is null) membersTab!.Init(Guild);
        else membersTab!.Init(Guild, Members);
    }
}
