/*
 * Shows a guild's card, from which the player can join the guild, look at its members or have the
 * description translated. The starter hands over the guild and the book that the card was opened
 * from, and Init fills the labels. Joining goes through GuildJoiner, while a look at the members
 * fetches them first, takes the price from players outside the guild and opens the members' window
 * with the list already loaded. Answers can come after the card was closed, so callbacks check
 * that it still exists before they use it.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.Services;

namespace Larkmoor.Guilds;

/// <param name="guildView">The book that it is opened from.</param>
public sealed class GuildPopupStarter(GuildRow guildRow, GuildView? guildView) : WindowStarter<GuildPopupView>("Guild", "GuildPopup")
{
    protected override void SetUp(GuildPopupView view) => (view.GuildRow, view.GuildView) = (guildRow, guildView);

    /// <summary>
    /// No book is found when the line lies outside one; the card then works without it.
    /// </summary>
    internal static void Show(GuildRow guild, SceneComponent line) => InstancesManager.WindowsManager.CreateWindow(new GuildPopupStarter(guild, line.GetUpwards<GuildView>()))?.View?.Show();
}

/// <summary>A guild's card.</summary>
public sealed class GuildPopupView : LMViewController
{
    private const int MembersPrice = 1;

    public UILabel? guildName, description, daysLabel, membersLabel, ratingLabel, languageLabel;
    public GuildEmblem? emblem;
    public SceneObject? translateButton, translating, lockMark, joinButton, paidLook, freeLook;

    [NotAuthored] public GuildRow GuildRow = new();
    [NotAuthored] public GuildView? GuildView;

    /// <summary>The player belongs to it, and sees its members for nothing.</summary>
    private bool isOwn;

    public override void Init()
    {
        base.Init();
        guildName!.Text = GuildRow.GroupName;
        description!.Text = GuildRow.About();
        translateButton!.Active = GuildRow.Description.Length > 0 && ServiceClient.Addresses.Translates;
        translating!.Active = false;
        (daysLabel!.Text, membersLabel!.Text) = (GuildRow.Days().ToText(), GuildRow.Members().ToText());
        (ratingLabel!.Text, languageLabel!.Text) = (GuildRow.Rating.ToText(), GuildRow.LanguageName());
        GuildRow.ShowEmblem(emblem!);
        lockMark!.Active = GuildRow.IsInviteOnly;
        // Worked out once, here. The flag hides the join button and later spares the player the
        // price of the members' list.
        isOwn = GuildRow.GroupID == GuildsController.Instance.CurrentGuildID;
        (joinButton!.Active, paidLook!.Active, freeLook!.Active) = (!isOwn, !isOwn, isOwn);
    }

    public void OnJoinClick()
    {
        if (GuildRow.IsInviteOnly && !GuildJoiner.CheckClosedGuildRequestAvailability(this)) return;
        GuildJoiner.Join(this, GuildRow.GroupID, GuildRow.IsInviteOnly, true, _ =>
        {
            // From its start page the book turns by itself when a guild is joined, through
            // OnGuildChanged, but it leaves the rating page open. Hence the turn is made here for
            // that page.
            if (GuildView is { Exists: true, CurrentTab: (int)GuildView.GuildCategories.Rating }) GuildView.ShowOwnGuild();
            if (this.Exists) Close();
        }, _ => GuildJoiner.OnAsked(this), null, false);
    }

    /// <summary>Shows who is in the guild, which costs crystals for others.</summary>
    public void OnMembersClick()
    {
        var look = new ShopModel.ShopItem("ShowGuildMembers", 1, MembersPrice, ItemModel.PriceType.Crystals);
        // The crystals are checked here but spent only after members have arrived, so a guild that
        // is gone or a host that does not answer costs nothing.
        if (!isOwn && !PlayerController.Instance.IsEnoughMoney(look))
        {
            MessageBox.ShowMessageBox(this, "ID_Text_GuildWindow_TooFewCrystals");
            return;
        }
        InputHelper.ShowActivityView(this);
        GuildsController.Instance.GetGuildMembers(GuildRow.GroupID, members =>
        {
            InputHelper.HideActivityView(this);
            if (!this.Exists) return;
            if (members.Count == 0) MessageBox.ShowMessageBox(this, "ID_Text_Guild_IsGone");
            else if (isOwn) Show(members);
            else PlayerController.Instance.BuyItem(look, bought =>
            {
                if (bought) Show(members);
            }, this, 1);
        }, _ =>
        {
            InputHelper.HideActivityView(this);
            if (this.Exists) MessageBox.ShowMessageBox(this, "ID_Text_Guild_NoAnswer");
        });

        void Show(List<GuildMember> members) => InstancesManager.WindowsManager.CreateWindow(new GuildMembersWindowStarter(GuildRow, members))?.View?.Show();
    }

    public void OnTranslateClick()
    {
        (translating!.Active, translateButton!.Active) = (true, false);
        AzureManager.Translate(description!.Text, text =>
        {
            if (!this.Exists) return;
            translating.Active = false;
            // An empty answer keeps the description as it was.
            if (text.Length > 0) description.Text = text;
        });
    }
}
