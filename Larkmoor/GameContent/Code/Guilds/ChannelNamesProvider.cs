/*
 * Lists the chat channels a player can read and those open for writing, as pairs of a stable key
 * and a channel name. The keys are the two constants or the name of a Locale value, and
 * GetLocalizedID turns them into text for display. The guild's channel joins either list only
 * while GetGuildChannel gives a non-empty id.
 */
namespace Larkmoor.Guilds;

/// <summary>Which rooms of the chat there are for the player.</summary>
public class ChannelNamesProvider
{
    public const string Global = "global", Guild = "guild";

    private static readonly LocalizationManager.Locale[] languages =
    [
        LocalizationManager.Locale.English, LocalizationManager.Locale.Russian, LocalizationManager.Locale.French, LocalizationManager.Locale.German, LocalizationManager.Locale.Spanish,
        LocalizationManager.Locale.Chinese, LocalizationManager.Locale.Japanese,
    ];

    private static LocalizationData? Current => InstancesManager.LocalizationManager?.CurLocalization;

    /// <summary>
    /// Follows GetGuildChannel, so an override of that changes both lists too; it must return an
    /// empty text, not null, for no guild.
    /// </summary>
    public virtual bool HasGuildChannel => GetGuildChannel().Length > 0;

    /// <summary>The guild's id; of the developers' panel the guild that it has found.</summary>
    public virtual string GetGuildChannel() => GuildsController.FromAdminTool && GuildsController.GuildToAdmin is { } found ? found.GroupID : GuildsController.Instance.CurrentGuildID;

    public List<(string Key, string Name)> GetChannelNames()
    {
        // The key is the enum's name and the channel name carries the language code, so English
        // gives "English" and "global_" with its code.
        List<(string, string)> names = [(Global, Global), .. languages.Select(static language => ($"{language}", $"{Global}_{LocalizationManager.GetLocaleCode(language)}"))];
        if (HasGuildChannel) names.Add((Guild, GetGuildChannel()));
        return names;
    }

    /// <summary>Where the player may speak.</summary>
    public List<(string Key, string Name)> GetPostableChannels()
    {
        List<(string, string)> names = [(Global, Global), (GetUserDefaultChannel(), $"{Global}_{GetUserDefaultChannelID()}")];
        if (HasGuildChannel) names.Add((Guild, GetGuildChannel()));
        return names;
    }

    /// <summary>
    /// Reads a language key back into its Locale; a key that cannot be parsed gives an empty text.
    /// </summary>
    public string GetLocalizedID(string key) => key switch
    {
        Global => LocalizationManager.GetLocalizedString("ID_Text_GuildWindow_Chat_General", true),
        Guild => LocalizationManager.GetLocalizedString("ID_Text_GuildWindow_Chat_Guild", true),
        _ => Enum.TryParse<LocalizationManager.Locale>(key, out var language) ? LocalizationManager.GetLocalizedLanguage(language) : "",
    };

    /// <summary>
    /// Falls back to English, as GetUserDefaultChannelID does to "en", so key and name still agree
    /// before a localization is there.
    /// </summary>
    public string GetUserDefaultChannel() => $"{Current?.Language ?? LocalizationManager.Locale.English}";
    public string GetUserDefaultChannelID() => Current?.LanguageCode ?? "en";
}
