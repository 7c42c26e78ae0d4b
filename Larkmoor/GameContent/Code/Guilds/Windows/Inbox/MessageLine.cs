/*
 * Draws the letters of the inbox and carries out what the player chooses on them. Init stores the
 * letter in the base class, and each subclass turns it into text through Words. A line does not
 * delete itself: Remove raises OnMessageRemoved and leaves the rest to the listener. Letters with
 * presents are marked as received instead, so that they pay out once. Requests can outlast the
 * line, so OnJoined and OnPromoCodeLoaded check whether it still exists.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.Social;

namespace Larkmoor.Guilds;

/// <summary>A letter of the inbox.</summary>
public abstract class MessageLine : MonoBehaviourEx
{
    /// <summary>
    /// Heights in the unit of the printed text: 40 of text makes 92, which is raised to 108, while
    /// 100 of text makes 152.
    /// </summary>
    private const int Least = 108, Margin = 52;

    public UILabel? dateLabel, label;

    private GuildMessage? message;

    public event Action<MessageLine>? OnMessageRemoved;

    /// <summary>
    /// To be read once Init has run; the field is null before that. Subclasses cast it to their own
    /// kind of letter, so a line must be given the matching one.
    /// </summary>
    public GuildMessage Message => message!;
    protected MessagesView? Host { get; private set; }

    public virtual void Init(MessagesView hostView, GuildMessage guildMessage)
    {
        (Host, message) = (hostView, guildMessage);
        var came = guildMessage.Date.ToLocalTime();
        dateLabel!.Text = $"{came.ToDateText()}, {came.ToTimeText()}";
        // Words reads Message, so the letter has to be stored first, and Reposition measures the
        // text, so it has to come last.
        label!.Text = Words;
        Reposition();
    }

    protected abstract string Words { get; }

    /// <summary>Makes the letter as high as its text.</summary>
    public void Reposition() => UIWidget!.Height = Math.Max(Least, (int)label!.PrintedSize.Y + Margin);

    public void Remove() => OnMessageRemoved?.Invoke(this);

    /// <summary>Fills a text with what others have typed.</summary>
    protected static string Fill(string id, params string[] words) => LocalizationManager.Fill(id, [.. words.Select(Markup.Escape)]);

    /// <summary>
    /// The inbox may be closed by the time an answer comes; the message is then shown without a
    /// parent.
    /// </summary>
    protected void Tell(string id) => MessageBox.ShowMessageBox(Host.Exists ? Host : null, id);

    protected override void WhenDestroyed()
    {
        OnMessageRemoved = null;
        base.WhenDestroyed();
    }
}

public sealed class KickGuildMessageLine : MessageLine
{
    protected override string Words => Fill("ID_Text_PlayfabMessage_YouWereKicked", ((KickGuildMessage)Message).GuildName);
}

public sealed class NewsMessageLine : MessageLine
{
    protected override string Words => Markup.Escape(((NewsGuildMessage)Message).TextForPlayer ?? "");
}

public sealed class TournamentStartMessageLine : MessageLine
{
    protected override string Words => Fill("ID_Text_PlayfabMessage_TournamentStart");
}

public sealed class TournamentEndMessageLine : MessageLine
{
    /// <summary>
    /// Place counts from zero, so 0 is told as 1. A negative place selects the text that names the
    /// guild alone.
    /// </summary>
    protected override string Words => Message is TournamentEndGuildMessage { Place: >= 0 } won
        ? Fill("ID_Text_PlayfabMessage_TournamentEndWithPlace", won.GuildName, (won.Place + 1).ToText())
        : Fill("ID_Text_PlayfabMessage_TournamentEndWithoutPlace", ((TournamentEndGuildMessage)Message).GuildName);
}

/// <summary>The player may join a guild.</summary>
public sealed class InviteGuildMessageLine : MessageLine
{
    public Button? joinButton;

    private InviteGuildMessage Invitation => (InviteGuildMessage)Message;
    protected override string Words => Fill("ID_Text_PlayfabMessage_YouWereInvited", Invitation.FriendName, Invitation.GuildName);

    public override void Init(MessagesView hostView, GuildMessage guildMessage)
    {
        base.Init(hostView, guildMessage);
        UpdateButton();
    }

    /// <summary>
    /// There is nothing to join when the player is in that guild already. OnJoined asks this again,
    /// since joining changes the answer.
    /// </summary>
    private void UpdateButton() => joinButton!.Enabled = GuildsController.Instance.CurrentGuildID != Invitation.GuildID;

    public void OnJoinClick() => GuildJoiner.AskToGo(Host, "ID_Text_AreYouSure", () =>
    {
        InputHelper.ShowActivityView(this);
        // Join has to be told whether the guild is by invitation only, and that is read from the
        // guild as it is now, not from the letter.
        GuildsController.Instance.GetGuildInfo(Invitation.GuildID, guild =>
        {
            InputHelper.HideActivityView(this);
            GuildJoiner.Join(Host, guild.GroupID, guild.IsInviteOnly, !Invitation.FromAdmin, _ => OnJoined(), _ =>
            {
                // An invitation from the admin side is treated as joined in this case too. An
                // ordinary one has become a request to the guild, and the letter has done its
                // work.
                if (Invitation.FromAdmin) OnJoined();
                else
                {
                    Tell("ID_Text_GuildJoin_Asked");
                    Remove();
                }
            }, null, Invitation.FromAdmin);
        }, () =>
        {
            InputHelper.HideActivityView(this);
            Tell("ID_Text_GuildView_FailJoin");
        });
    });

    private void OnJoined()
    {
        if (!this.Exists) return;
        UpdateButton();
        // The book is opened at once, ahead of waiting windows, unless it is open already.
        if (!InstancesManager.WindowsManager.HaveWindows(WindowsManager.GetFullWindowTypeName(new GuildStarter()))) GuildStarter.ShowWindow(Host, true);
        Remove();
    }

    public void OnRefuseClick() => Remove();
}

/// <summary>Somebody wants to join the player's guild.</summary>
public sealed class AcceptJoinGuildRequestMessageLine : MessageLine
{
    private JoinRequestGuildMessage Request => (JoinRequestGuildMessage)Message;
    private FriendsController.Friend Asker => new() { ID = Request.PlayfabID, DisplayName = Request.DisplayName };

    /// <summary>The name is a link.</summary>
    protected override string Words => Fill("ID_Text_PlayfabMessage_JoinGuildRequest", Request.PlayfabID, Asker.NameToShow);

    public void OnJoinClick() => MessageBox.ShowAreYouSure(Host, bag =>
    {
        bag.MessageBox.Close();
        InputHelper.ShowActivityView(this);
        GuildsController.Instance.AcceptJoinGuildRequest(Request.PlayfabID, () =>
        {
            InputHelper.HideActivityView(this);
            if (this.Exists) Remove();
        }, () =>
        {
            InputHelper.HideActivityView(this);
            // The letter stays after a failure, so that the player can try again.
            Tell("ID_Text_GuildView_FailAccept");
        });
    }, static bag => bag.MessageBox.Close());

    public void OnRefuseClick() => Remove();

    public void OnDisplayNameClick()
    {
        // A tap on the text beside the link does nothing.
        if (label!.LinkAt(InputHelper.Position.ToVector2()) is not null) InstancesManager.WindowsManager.CreateWindow(new ProfileWindowStarter(Asker, null, null, null, true, false))?.View?.Show();
    }
}

/// <summary>A letter with something in it, which is taken out once.</summary>
public abstract class PresentMessageLine : MessageLine
{
    public SceneObject? getButton, receivedLabel;

    protected abstract bool Received { get; }

    /// <summary>There is something to take.</summary>
    protected virtual bool HasPresent => true;

    public override void Init(MessagesView hostView, GuildMessage guildMessage)
    {
        base.Init(hostView, guildMessage);
        UpdateButtons();
    }

    /// <summary>
    /// There are three looks: a present not yet taken shows the button, a taken one shows the
    /// label, and an untaken letter without a present shows neither.
    /// </summary>
    protected void UpdateButtons() => (getButton!.Active, receivedLabel!.Active) = (!Received && HasPresent, Received);
}

/// <summary>The player was the best of a place, for a day or a week.</summary>
public sealed class LeaderboardTopMessageLine : PresentMessageLine
{
    private LeaderboardTopMessage Top => (LeaderboardTopMessage)Message;
    /// <summary>
    /// For "Harbour_Leaderboard_Daily" the span is "_Daily" and PlaceName is "Harbour", so the
    /// model looked for is "Locations.Harbour". The span also ends the key of the text and picks
    /// the reward.
    /// </summary>
    private string Span => Top.LeaderboardName.Contains("_Daily", StringComparison.Ordinal) ? "_Daily" : Top.LeaderboardName.Contains("_Weekly", StringComparison.Ordinal) ? "_Weekly" : "";

    protected override bool Received => Top.Received;

    /// <summary>Whether there is a prize: only for lists of places that this game has, since the host takes any name for a list.</summary>
    protected override bool HasPresent => Span.Length > 0 && Place is not null;
    private string PlaceName => Top.LeaderboardName.Replace("_Leaderboard", "").Replace("_Daily", "").Replace("_Weekly", "");
    private LocationModel? Place => CurrentGameState.Instance.GetModel<LocationModel>("Locations." + PlaceName);

    protected override string Words => Fill("ID_Text_MessagesWindow_LeaderboardTopMessage" + (HasPresent ? Span : ""), Place is { } place ? LocalizationManager.GetLocalizedStringUseID(place.GetFullPath()) : PlaceName);

    public void OnGetClick()
    {
        // Missing settings leave the letter unreceived, so the prize can still be taken later.
        if (Top.Received || !HasPresent || CurrentGameState.Instance.GetModel<LeaderboardSettingsModel>(LeaderboardSettingsModel.Path) is not { } settings) return;
        // Marked before the reward window opens, so that a second press finds the prize taken.
        Top.Received = true;
        UpdateButtons();
        // HasPresent has ruled out an empty span, so what is not daily is weekly here.
        var reward = Span == "_Daily" ? settings.DailyLeaderboardReward : settings.WeeklyLeaderboardReward;
        InstancesManager.WindowsManager.CreateWindow(new BoughtWindowStarter(reward, ResourceAnalytics.ItemType.LeaderboardTopReward, true, false))?.View?.Show();
        InstancesManager.SaveSoon();
    }
}

/// <summary>A present by code.</summary>
public sealed class PromocodeGuildMessageLine : PresentMessageLine
{
    /// <summary>Made when it is needed: it asks for a game, and templates are built without one.</summary>
    private PromoCodeProcessor? processor;

    private PromocodeGuildMessage Gift => (PromocodeGuildMessage)Message;

    protected override bool Received => Gift.Received;
    protected override string Words => Fill("ID_Text_PlayfabMessage_PromocodeReceived");

    public void OnGetClick()
    {
        if (Gift.Received || !NoInternetMessageBox.CheckInternet(Host)) return;
        InputHelper.ShowActivityView(this);
        processor = new PromoCodeProcessor();
        processor.ProcessPromoCode(Gift.Promocode, OnPromoCodeLoaded);
    }

    private void OnPromoCodeLoaded(string code, PromoCodeProcessor.PromoCodeData? data)
    {
        InputHelper.HideActivityView(this);
        if (data is null)
        {
            // The letter stays unreceived, so the code can be tried again.
            processor!.Explain(this.Exists ? Host : null);
            return;
        }
        // The gift is booked even when the line is gone by now, since the answer has arrived; the
        // buttons alone need the line.
        Gift.Received = true;
        GameController.Instance.ProcessPromoCode(code, data, isManual: false, silent: false);
        InstancesManager.SaveSoon();
        if (this.Exists) UpdateButtons();
    }
}

/// <summary>Somebody asks to be a friend, or several do.</summary>
public sealed class FriendRequestMessageLine : MessageLine
{
    protected override string Words => Message is FriendRequestMessage { Grouped: true } many ? Fill("ID_Text_PlayfabMessage_FriendRequestGrouped", many.DisplayName)
        : Fill("ID_Text_PlayfabMessage_FriendRequest", ((FriendRequestMessage)Message).DisplayName);

    public void OnViewClick()
    {
        // Without a connection or a login the letter is kept; otherwise it goes once the friends'
        // window has been asked for.
        if (!NoInternetMessageBox.CheckInternet(Host) || !PlayfabController.Instance.Logged) return;
        InstancesManager.WindowsManager.CreateWindow(new FriendsStarter(1))?.View?.Show();
        Remove();
    }
}
