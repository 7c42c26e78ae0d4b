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

    private List<GuildMember> members = [];
    private GuildRow guildData = new();
    private string leader = "";
    private object? request;
    private bool listening;

    private ViewController Window => this.GetUpwards<ViewController>()!;

    public override void Init()
    {
        Init(Guilds.CurrentGuildData!);
        Guilds.OnGuildRatingChanged -= UpdateTotalPoints;
        Guilds.OnGuildRatingChanged += UpdateTotalPoints;
    }

    public void Init(GuildRow guild)
    {
        guildData = guild;
        if (!listening) list!.RowShown += ShowRow;
        listening = true;
        titleLabel!.Text = titleLabel2!.Text = "";
        InputHelper.ShowActivityView(this);
        request = Guilds.GetGuildMembers(guild.GroupID, OnMembers, error =>
        {
            InputHelper.HideActivityView(this);
            Log.Info($"OnGetGuildFail: {error}");
            GuildView.Fail(Window);
        });
    }

    private void OnMembers(List<GuildMember> found)
    {
        InputHelper.HideActivityView(this);
        if (found.Count == 0) return;
        leader = found[0].Id;  // before they are sorted
        members = [.. found.OrderByDescending(static member => member.Points)];
        UpdateTotalPoints(guildData.Rating);
        list!.Count = members.Count;
        list.Get<ScrollView>()!.ResetPosition();
        var own = members.FindIndex(static member => member.Id == PlayfabController.Instance.playFabID);
        if (own >= Seen) list.ScrollTo(own - Seen / 2);
    }

    /// <summary>Shows the guild's points, and apart from them those that were earned by members who have left.</summary>
    public void UpdateTotalPoints(int totalPoints)
    {
        var others = totalPoints - members.Sum(static member => member.Points);
        titleLabel!.Text = LocalizationManager.Fill("ID_Text_GuildWindow_Members_Info", totalPoints);
        titleLabel2!.Text = others > 0 ? LocalizationManager.Fill("ID_Text_GuildWindow_Members_Info2", others) : "";
    }

    private void ShowRow(SceneObject row, int index) => row.Get<MembersGuildLine>()!.Init(guildData, this, members[index], index, leader, guildData.CoLeaderId);

    public void KickMember(int num)
    {
        var member = members[num];
        InputHelper.ShowActivityView(this);
        Guilds.KickMember(member, () =>
        {
            InputHelper.HideActivityView(this);
            if (!this.Exists) return;
            members.Remove(member);
            list!.Count = members.Count;
            UpdateTotalPoints(guildData.Rating);
        }, Fail);
    }

    public void AssignLeader(int num)
    {
        InputHelper.ShowActivityView(this);
        Guilds.AssignLeader(guildData, members[num], BuildAnew, Fail);
    }

    /// <param name="num">-1: there is none any more.</param>
    public void AssignCoLeader(int num)
    {
        InputHelper.ShowActivityView(this);
        Guilds.AssignCoLeader(guildData, num < 0 ? null : members[num], BuildAnew, Fail);
    }

    private void BuildAnew()
    {
        InputHelper.HideActivityView(this);
        if (this.Exists && SceneObject.ActiveInScene) Init(guildData);
    }

    private void Fail(string error)
    {
        InputHelper.HideActivityView(this);
        Log.Info(error);
        if (this.Exists) MessageBox.ShowMessageBox(Window, "ID_Text_Guild_NoAnswer");
    }

    public void OnInviteFriendsClick()
    {
        if (guildData.Fillness < 1) MessageBox.ShowMessageBox(Window, "ID_Text_GuildWindow_InviteFull");
        else
        {
            InstancesManager.WindowsManager.CreateWindow(new GuildInviteStarter(Window))?.View?.Show();
            Analytics.SendEvent("GuildWindow:GuildAddFriend");
        }
    }

    public override void DeInit(bool destroy)
    {
        if (GlobalHandles.IsHandleActive(request)) InputHelper.HideActivityView(this);
        GlobalHandles.CloseHandle(request);
        if (GuildsController.IsExists) Guilds.OnGuildRatingChanged -= UpdateTotalPoints;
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

    private GuildRow guild = new();
    private GuildMembersTab? tab;
    private GuildMember member = new();
    private int num;
    private bool isLeader, isCoLeader;
    private object? avatarHandle;
    private GuildMemberProfileWindow? profile;

    private Friend Friend => new() { ID = member.Id, DisplayName = member.Name };

    public void Init(GuildRow of, GuildMembersTab host, GuildMember who, int place, string leaderId, string? coLeaderId)
    {
        (guild, tab, member) = (of, host, who);
        var own = PlayfabController.Instance.playFabID;
        (isLeader, isCoLeader) = (leaderId == own || GuildsController.FromAdminTool, coLeaderId == own);
        actionsButton!.Active = who.Id != leaderId && who.Id != own && (isLeader || isCoLeader);
        (meTitle!.Active, leaderShadow!.Active, coLeaderShadow!.Active) = (who.Id == own, who.Id == leaderId, who.Id == coLeaderId);
        nameLabel!.Text = Friend.NameToShow;
        pointsLabel!.Text = who.Points.ToText();
        UpdateNum(place);
        GlobalHandles.CloseHandle(avatarHandle);
        avatar!.Texture = null;
        avatarHandle = AvatarsController.Instance.GetAvatar(who.Id, avatar.SceneObject, picture =>
        {
            if (avatar.Exists && picture.Exists) avatar.Texture = picture;
        });
    }

    public void UpdateNum(int place)
    {
        num = place;
        numberLabel!.Text = (place + 1).ToText();
    }

    public void OnMemberClick() => InstancesManager.WindowsManager.CreateWindow(new ProfileWindowStarter(Friend, avatar!.Texture, null, null, true, false))?.View?.Show();

    public void OnMemberActionsClick()
    {
        profile = InstancesManager.WindowsManager.CreateWindow<GuildMemberProfileWindow>(new GuildMemberProfileWindowStarter(guild, Friend, avatar!.Texture, isLeader, isCoLeader))?.View;
        if (profile is null) return;
        (profile.OnKick, profile.OnAssignOwner, profile.OnAssignCoOwner, profile.OnDeAssignCoOwner) = (OnKickClick, OnAssignOwner, OnAssignCoOwner, OnDeAssignCoOwner);
        profile.Show();
    }

    // The line may show somebody else by the time the player has answered.
    public void OnKickClick() => Ask("ID_Text_MessageKickConfirm", (host, place) => host.KickMember(place), forGood: true);
    public void OnAssignOwner() => Ask("ID_Text_MessageAssignLeaderConfirm", (host, place) => host.AssignLeader(place));
    public void OnAssignCoOwner() => Ask("ID_Text_MessageAssignCoLeaderConfirm", (host, place) => host.AssignCoLeader(place));
    public void OnDeAssignCoOwner() => Ask("ID_Text_MessageDeAssignCoLeaderConfirm", static (host, _) => host.AssignCoLeader(-1));

    private void Ask(string id, Action<GuildMembersTab, int> act, bool forGood = false)
    {
        var (host, place, open) = (tab!, num, profile);
        var text = LocalizationManager.Fill(id, Markup.Escape(Friend.NameToShow));
        MessageBox.ShowMessageBox(open, new MessageBoxViewController.MessageBoxInformation(id, bag =>
        {
            bag.MessageBox.Close();
            if (open.Exists) open.Close();
            act(host, place);
        }, "ID_Text_Yes", static bag => bag.MessageBox.Close(), "ID_Text_No", MessageBoxViewController.BackButtonActionSource.Second, useRedColorForLeft: forGood) { messageText = text });
    }

    protected override void WhenDestroyed()
    {
        GlobalHandles.CloseHandle(avatarHandle);
        base.WhenDestroyed();
    }
}

public sealed class GuildMembersWindowStarter(GuildRow guild) : WindowStarter<GuildMembersViewController>("Guild", "GuildMembersWindow")
{
    protected override void SetUp(GuildMembersViewController view) => view.Guild = guild;
}

/// <summary>Who is in another guild.</summary>
public sealed class GuildMembersViewController : LMViewController
{
    public UILabel? title;
    public GuildMembersTab? membersTab;

    [NotAuthored] public GuildRow Guild = new();

    public override void Init()
    {
        base.Init();
        title!.Markup = false;
        title.Text = Guild.GroupName;
        membersTab!.inviteButton!.Active = false;
        OnActualSizeInit += ShowMembers;
    }

    private void ShowMembers(ViewController window)
    {
        OnActualSizeInit -= ShowMembers;
        membersTab!.Init(Guild);
    }
}
