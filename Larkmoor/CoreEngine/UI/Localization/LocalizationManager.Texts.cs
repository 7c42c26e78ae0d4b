namespace Larkmoor.UI;

/// <content>Finding texts.</content>
public sealed partial class LocalizationManager
{
    public const string ID_Prefix_Text = "ID_Text_", ID_Prefix_Sprite = "ID_Sprite_";

    /// <summary>
    /// The text of an id. An id that does not exist is given back as it stands, for it may be plain words; with <paramref name="showWarning"/> that is
    /// taken for a mistake and shown as "#id#".
    /// </summary>
    public static string GetLocalizedString(LocalizationData? LD, string id, out bool exists, bool showWarning)
    {
        var found = LD?.GetItem<LocalizedString>(id);
        exists = found is not null;
        if (found is not null) return found.text;
        if (LD is not null && !showWarning) return id;
        if (LD is not null) Log.Warn($"This id: {id} is not existed!");
        return $"#{id}#";
    }

    public static string GetLocalizedString(string id, bool showWarning = false) => TryGetLocalizedString(id, out _, showWarning);

    public static string TryGetLocalizedString(string id, out bool exists, bool showWarning = false) =>
        GetLocalizedString(InstancesManager.LocalizationManager?.CurLocalization, id, out exists, showWarning);

    /// <summary>A text with its gaps filled. Numbers come as numbers: the text may have words for one and for many.</summary>
    public static string Fill(string id, params object?[] words) => Sentence.Fill(GetLocalizedString(id, true), Extensions.Culture, words);

    /// <param name="locale">One that the game has.</param>
    public static string GetLocalizedString(Locale locale, string id, bool showWarning = false) =>
        GetLocalizedString(InstancesManager.LocalizationManager?.Localizations[locale], id, out _, showWarning);

    /// <param name="id">With or without its prefix; models have their path as an id.</param>
    public static string GetLocalizedStringUseID(string id, bool showWarning = false) => GetLocalizedString(GetIDForText(id), showWarning);

    public static string GetIDForText(string name) => name.TryGetLocalizationIDForText();
    public static string GetIDForSprite(string name) => name.TryGetLocalizationIDForSprite();

    public string GetLocalizedStringNonStatic(string id, bool showWarning = false) => TryGetLocalizedStringNonStatic(id, out _, showWarning);

    public string TryGetLocalizedStringNonStatic(string id, out bool exists, bool showWarning = false) =>
        GetLocalizedString(CurLocalization, id, out exists, showWarning);

    public bool IsIDExists(string id) => CurLocalization?.GetItem<LocalizedString>(id) is not null;
}
