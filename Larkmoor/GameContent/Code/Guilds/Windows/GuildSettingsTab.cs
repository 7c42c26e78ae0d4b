/*
 * Shows the player's own guild and lets the player leave it or, as its leader, edit it. Init draws
 * the card and follows two controller events, one for the guild's data and one for its rating,
 * until DeInit drops them. Editing swaps this page for the creation form, and leaving asks first
 * and then sends the request.
 */
namespace Larkmoor.Guilds;

/// <summary>The card of the player's own guild.</summary>
public sealed class GuildSettingsTab : GuildTab
{
    public UILabel? nameLabel, description, membersLabel, ratingLabel, daysLabel, languageLabel;
    public SceneObject? openMark, closedMark, editButton;
    public Table? buttons;
    public GuildEmblem? emblem;
    public CreateGuildTab? createTab;
    public BadgesProgress? badgesProgress;

    public override void Init()
    {
        if (Guilds.CurrentGuildData is null) return;
        ShowGuild();
        badgesProgress!.Init();
        ShowRating(Guilds.CurrentGuildRating);
        Unfollow();
        Guilds.OnGuildRead += ShowGuild;
        Guilds.OnGuildRatingChanged += ShowRating;
    }

    private void ShowGuild()
    {
        // The event can come after the player has lost the guild, when there is nothing left to
        // draw.
        if (Guilds.CurrentGuildData is not { } guild) return;
        editButton!.Active = Guilds.IsLeader;
        buttons!.RepositionSoon = true;
        (nameLabel!.Text, description!.Text) = (guild.GroupName, guild.About());
        (daysLabel!.Text, membersLabel!.Text, languageLabel!.Text) = (guild.Days().ToText(), guild.Members().ToText(), guild.LanguageName());
        (openMark!.Active, closedMark!.Active) = (!guild.IsInviteOnly, guild.IsInviteOnly);
        guild.ShowEmblem(emblem!);
    }

    private void Unfollow()
    {
        Guilds.OnGuildRead -= ShowGuild;
        Guilds.OnGuildRatingChanged -= ShowRating;
    }

    private void ShowRating(int rating) => ratingLabel!.Text = rating.ToText();

    public void OnLeaveClick() => Guilds.MembersOnly.Add(GuildJoiner.AskToGo(Book, Guilds.IsAlone ? "ID_Text_AreYouSure" : "ID_Text_GuildWindow_LeaveConfirm", () =>
    {
        InputHelper.ShowActivityView(this);
        Guilds.LeaveGuild(() => InputHelper.HideActivityView(this), _ =>  // the book turns to its start by itself
        {
            InputHelper.HideActivityView(this);
            // A failure is told while the player still belongs to a guild; without one, the wish
            // to leave is already fulfilled.
            if (Guilds.CurrentGuildData is not null) MessageBox.ShowMessageBox(Book, "ID_Text_Guild_NoAnswer");
        });
        Analytics.SendEvent("GuildWindow:GuildLeave");
    }, forGood: true));

    public void OnEditClick()
    {
        SceneObject.Active = false;
        createTab!.SceneObject.Active = true;
        createTab.InitForEdit();
    }

    public override void DeInit(bool destroy)
    {
        // For the book this page is still the current one while the form is open, so the form has
        // to be hidden here when the page is turned. On destruction the form may be gone already
        // and is left alone.
        if (!destroy) createTab!.SceneObject.Active = false;
        if (GuildsController.IsExists) Unfollow();
    }
}
