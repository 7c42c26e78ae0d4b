namespace Larkmoor.UI;

/// <content>Names and codes of languages.</content>
public sealed partial class LocalizationManager
{
    public static string GetLocaleCode(Locale locale)
    {
        foreach (var (code, known) in LocalesOverrides)
            if (known == locale) return code;
        return "";
    }

    public static Locale GetLocaleByName(string name) => Enum.Parse<Locale>(name);

    /// <summary>What a language is called in the player's own.</summary>
    public static string GetLocalizedLanguage(Locale locale) => GetLocalizedString($"{ID_Prefix_Text}Language_{locale}", true);

    /// <summary>The codes of the languages that the game comes with.</summary>
    public static List<string> GetSupportedLanguages() =>
        [.. from locale in Enum.GetValues<Locale>() where Assets.Has($"{Folder}/{locale}{Marker}") select GetLocaleCode(locale)];

    /// <summary>The language for what a device reports, such as "de" or "pt-BR"; English where the game does not have it.</summary>
    public Locale GetLocale(string localeName)
    {
        var code = localeName.ToLowerInvariant();
        if (!LocalesOverrides.ContainsKey(code) && code.Length > 1) code = code[..2];
        var locale = LocalesOverrides.GetValueOrDefault(code);
        return Localizations.ContainsKey(locale) ? locale : Locale.English;
    }

    public string GetSystemLocale() => AndroidNativeAPI.getCurrentLanguage();
    public string[] GetLoadedLocalizationsNames() => [.. Localizations.Keys.Select(l => l.ToString())];
    public string[] GetLoadedLocalizationsCodes() => [.. Localizations.Values.Select(l => l.LanguageCode)];
}
