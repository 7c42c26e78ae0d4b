/*
 * Shows guilds page by page, filtered by language and entry rule or found by name, and lets the
 * player join one. The filters' callbacks store their value and call UpdateList, which hands both
 * values to the controller and loads the list; OnFindClick loads the search through the same
 * container. noGuildsListUpdate holds UpdateList back while the code itself sets the filters. A
 * line passes its guild to Join, which leaves the questions and answers to GuildJoiner.
 */
using Larkmoor.Services;

namespace Larkmoor.Guilds;

/// <summary>The list of guilds, by language and by whether they are open, and a search by name.</summary>
public sealed class GuildJoinTab : GuildTab
{
    /// <summary>
    /// Position in inviteOnlyFilter, not a filter value: 0 is all, 1 by invitation, 2 open.
    /// </summary>
    private const int OpenOnly = 2;

    public LoadableScrollContainer? container;
    public TextInput? uiInput;
    public SceneObject? findGuildButton;
    public ChoiceList? languageFilter, inviteOnlyFilter;

    /// <summary>
    /// Empty stands for all languages.
    /// </summary>
    private string curLanguage = "";
    /// <summary>
    /// -1 for all, 1 for guilds by invitation, 0 for open ones.
    /// </summary>
    private int curInviteOnly;
    private bool noGuildsListUpdate;

    public override void Init()
    {
        uiInput!.Placeholder = LocalizationManager.GetLocalizedString("ID_Text_GuildWindow_FindGuildInRating", true);
        // Both choices below run callbacks that would load the list; held back, they lead to the
        // one UpdateList at the end.
        noGuildsListUpdate = true;
        languageFilter!.Clear();
        inviteOnlyFilter!.Clear();
        AddLanguage(LocalizationManager.GetLocalizedString("ID_Text_All", true), "");
        foreach (var language in CreateGuildTab.Languages) AddLanguage(LocalizationManager.GetLocalizedLanguage(language), $"{language}");
        foreach (var (id, value) in ((string, int)[])[("ID_Text_All", -1), ("ID_Text_GuildsFilter_InviteOnly", 1), ("ID_Text_GuildsFilter_OpenOnly", 0)])
        {
            inviteOnlyFilter.Add(LocalizationManager.GetLocalizedString(id, true), null, () =>
            {
                curInviteOnly = value;
                UpdateList();
            });
        }
        // Entry 0 is "all", so the languages start at 1: French, index 2, is entry 3. A language
        // that is not listed gives -1 + 1 = 0, all.
        languageFilter.Choose(Array.IndexOf(CreateGuildTab.Languages, InstancesManager.LocalizationManager?.CurLocalization?.Language ?? default) + 1, true);
        inviteOnlyFilter.Choose(OpenOnly, true);
        noGuildsListUpdate = false;
        UpdateList();

        void AddLanguage(string label, string language) => languageFilter.Add(label, null, () =>
        {
            curLanguage = language;
            UpdateList();
        });
    }

    private void UpdateList()
    {
        if (noGuildsListUpdate) return;
        (Guilds.GuildListLanguageFilter, Guilds.InviteOnlyFilter) = (curLanguage, curInviteOnly);
        Load(Guilds.GetGuildsList);
        // A filtered list replaces the search, so the typed name is cleared and the find button
        // hidden.
        uiInput!.Text = "";
        OnFindGuildNameChanged();
    }

    private void Load(PageLoader<GuildRow> load)
    {
        container!.DeInit();
        container.Init<JoinGuildLine, GuildRow>(load, (_, line, guild) => line.Init(this, guild), null, 0, GuildsController.ChunkSize);
    }

    /// <summary>Looks for the typed name among all guilds, not only those that are listed.</summary>
    public void OnFindClick()
    {
        if (uiInput!.Text.Length == 0) return;
        // The callbacks still set both filters to all, but UpdateList returns at once. Otherwise
        // it would empty the input before the name is read below.
        noGuildsListUpdate = true;
        languageFilter!.Choose(0, true);
        inviteOnlyFilter!.Choose(0, true);
        noGuildsListUpdate = false;
        Guilds.FindGuildName = uiInput.Text;
        Load(Guilds.FindGuildList);
    }

    public void OnFindGuildNameChanged() => findGuildButton!.Active = uiInput!.Text.Length > 0;

    /// <summary>
    /// An open guild needs nothing more here, while asking a closed one is counted towards the
    /// daily limit by OnAsked.
    /// </summary>
    public void Join(GuildRow guild) => GuildJoiner.Join(Book, guild.GroupID, guild.IsInviteOnly, true, static _ => { }, _ => GuildJoiner.OnAsked(Book), null, false);

    public void OnBackClick()
    {
        if (this.Exists) Book?.ShowInitialTab();
    }

    public override void DeInit(bool destroy)
    {
        if (!destroy) container!.DeInit();
    }
}

/// <summary>A guild that can be joined.</summary>
public sealed class JoinGuildLine : PoolMonoBehaviourEx
{
    public UILabel? nameLabel, membersLabel, daysLabel, languageLabel, ratingLabel;
    public SceneObject? lockMark, openMark;
    public GuildEmblem? emblem;

    private GuildJoinTab? host;
    private GuildRow guildRow = new();

    public void Init(GuildJoinTab tab, GuildRow guild)
    {
        (host, guildRow) = (tab, guild);
        (nameLabel!.Text, membersLabel!.Text, daysLabel!.Text) = (guild.GroupName, guild.Members().ToText(), guild.Days().ToText());
        (languageLabel!.Text, ratingLabel!.Text) = (guild.LanguageName(), guild.Rating.ToText());
        (lockMark!.Active, openMark!.Active) = (guild.IsInviteOnly, !guild.IsInviteOnly);
        guild.ShowEmblem(emblem!);
    }

    public void OnJoinClick()
    {
        // The daily limit holds for closed guilds only; for an open one the check is not even
        // made.
        if (!guildRow.IsInviteOnly || GuildJoiner.CheckClosedGuildRequestAvailability(this.GetUpwards<GuildView>()!)) host!.Join(guildRow);
    }

    public void OnLineClick() => GuildPopupStarter.Show(guildRow, this);
}
