namespace Larkmoor.UI;

/// <content>Finding items. Where one kind is asked for, an item of another kind under the same id is as good as none.</content>
public sealed partial class LocalizationData
{
    public bool ContainsKey(string id) => localizedItems.ContainsKey(id) || SharedLocalization?.ContainsKey(id) is true;

    /// <summary>The item as the files define it, whatever its kind and the platform.</summary>
    public LocalizedItem? GetItem(string name) => localizedItems.GetValueOrDefault(name) ?? SharedLocalization?.GetItem(name);

    /// <summary>The item as this platform shows it.</summary>
    public T? GetItem<T>(string name) where T : LocalizedItem
    {
        for (var table = this; table is not null; table = table.SharedLocalization)
            if (table.GetItemRaw<T>(name) is { } item) return item.Instance as T;
        return null;
    }

    /// <summary>The item as this very table holds it.</summary>
    public T? GetItemRaw<T>(string name) where T : LocalizedItem => localizedItems.GetValueOrDefault(name) as T;

    /// <param name="includeShared">Whether the ids follow that only the shared table has.</param>
    public string[] GetItemsIDs<T>(bool includeShared, Predicate<string>? predicate = null) where T : LocalizedItem
    {
        var ids = new List<string>();
        Add(this, _ => true);
        if (includeShared && SharedLocalization is { } shared) Add(shared, new HashSet<string>(ids).Add);
        return [.. ids];

        void Add(LocalizationData table, Func<string, bool> isNew)
        {
            foreach (var (id, item) in table.localizedItems)
                if (item is T && predicate?.Invoke(id) is not false && isNew(id)) ids.Add(id);
        }
    }
}
