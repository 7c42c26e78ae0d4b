namespace Larkmoor.UI;

/// <content>Changes to the table, for tools.</content>
public sealed partial class LocalizationData
{
    /// <param name="onlyThisLocale">Otherwise it goes from the shared table, too.</param>
    public void RemoveItem(string id, bool onlyThisLocale)
    {
        localizedItems.Remove(id);
        if (!onlyThisLocale) SharedLocalization?.localizedItems.Remove(id);
    }

    /// <param name="remap">Otherwise the item stays under its old key until <see cref="RemapKeys"/>.</param>
    public void RenameItem(string oldName, string newName, bool remap)
    {
        if (!localizedItems.TryGetValue(oldName, out var item)) return;
        item.ID = newName;
        if (remap) RemapKeys();
    }

    /// <summary>Files all items under their present ids.</summary>
    public void RemapKeys()
    {
        LocalizedItem[] items = [.. localizedItems.Values];
        localizedItems.Clear();
        foreach (var item in items)
            if (!localizedItems.TryAdd(item.ID, item)) Log.Warn($"Localized item {item.ID} already exists. Original contents were preserved.");
    }
}
