/*
 * Finds a guild by ID or by name and hands it to GuildsController as the one to administer. Init
 * raises the static FromAdminTool and WhenDestroyed lowers it and clears GuildToAdmin, so both are
 * set only while the window lives. Each search ends in Take, which gets the guild, or null to drop
 * the former choice.
 */
using Larkmoor.Guilds;
using Larkmoor.Services;

namespace Larkmoor.Utilities;

public sealed class GuildsAndChatAdminPanelStarter() : WindowStarter<GuildsAndChatsAdminPanel>("Cheats", "GuildsAndChat");

/// <summary>Leads moderators to any guild and its chat. While it is open, lines of the chat can be removed and their speakers silenced.</summary>
public sealed class GuildsAndChatsAdminPanel : LMViewController
{
    public TextInput? guildNameID;
    public UILabel? guildNameLabel;

    private GuildRow? foundGuild;

    private static GuildsController Guilds => GuildsController.Instance;

    public override void Init()
    {
        base.Init();
        GuildsController.FromAdminTool = true;
        Take(null);
    }

    private void Take(GuildRow? guild)
    {
        InputHelper.HideActivityView(this);
        // An answer may come after the window was closed. Without this return it would set
        // GuildToAdmin again after WhenDestroyed had cleared it.
        if (!this.Exists) return;
        GuildsController.GuildToAdmin = foundGuild = guild;
        guildNameLabel!.Text = guild is null ? "No guild" : $"{guild.GroupID} ({Markup.Escape(guild.GroupName)})";
    }

    public void OnFindByIdClicked()
    {
        InputHelper.ShowActivityView(this);
        Guilds.GetGuildInfo(guildNameID!.Text, Take, () => Take(null));
    }

    public void OnFindByNameClicked() => Find(guildNameID!.Text);

    public void Find(string guildName)
    {
        InputHelper.ShowActivityView(this);
        Guilds.FindGuildName = guildName;
        // Only the first guild of the list is taken; an empty list gives null and so shows "No
        // guild".
        Guilds.FindGuildList(0, found => Take(found.FirstOrDefault()), _ => Take(null));
    }

    public void OnShowMembersClicked()
    {
        if (foundGuild is not null) InstancesManager.WindowsManager.CreateWindow(new GuildMembersWindowStarter(foundGuild))?.View?.Show();
    }

    public void OnOpenChatClicked() => GuildStarter.ShowWindow(GuildView.GuildCategories.Chat);

    protected override void WhenDestroyed()
    {
        GuildsController.FromAdminTool = false;
        GuildsController.GuildToAdmin = null;
        base.WhenDestroyed();
    }
}
