namespace Larkmoor.UI;

/// <content>Changes to all languages at once, for tools.</content>
public sealed partial class LocalizationManager
{
    /// <summary>Texts were added, renamed or removed.</summary>
    public event Action? OnKeysWereChanged;

    /// <summary>Adds a text to every language that lacks it. The others take the English style.</summary>
    public void AddNewString(string newItemID, string newDefaultText, string defStyle)
    {
        foreach (var (locale, table) in Localizations)
            table.LocalizedItems.TryAdd(newItemID, new LocalizedString(newItemID, newDefaultText, "", locale == Locale.English ? defStyle : ""));
        OnKeysWereChanged?.Invoke();
    }

    public void RenameItem(string oldName, string newName)
    {
        LoadAllLocalizationData();
        foreach (var table in Localizations.Values) table.RenameItem(oldName, newName, remap: false);
        RemapKeys();
        OnKeysWereChanged?.Invoke();
    }

    public void RemoveItem(string ItemID)
    {
        foreach (var table in Localizations.Values) table.RemoveItem(ItemID, onlyThisLocale: false);
        OnKeysWereChanged?.Invoke();
    }

    /// <summary>Gives the other languages a text of one language as a start for translating, or only its style where they have their own text.</summary>
    public void CopyStringToAll(string copyID, Locale localToCopy, bool copyText)
    {
        var original = Localizations[localToCopy].GetItemRaw<LocalizedString>(copyID)!;
        var style = original.style?.ID ?? original.styleID;
        foreach (var (locale, table) in Localizations)
        {
            if (locale == localToCopy) continue;
            if (table.GetItemRaw<LocalizedString>(copyID) is not { } translation)
            {
                table.LocalizedItems[copyID] = new LocalizedString(copyID, original.text, "", style);
                continue;
            }
            translation.styleID = style;
            if (copyText) translation.text = original.text;
        }
    }

    public static void SetLocalizedString(Locale locale, string id, string newText)
    {
        if (InstancesManager.LocalizationManager?.Localizations[locale].GetItemRaw<LocalizedString>(id) is { } item) item.text = newText;
    }

    public void RemapKeys()
    {
        foreach (var table in Localizations.Values) table.RemapKeys();
    }
}
