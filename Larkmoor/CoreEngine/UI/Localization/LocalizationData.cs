using System.Globalization;

namespace Larkmoor.UI;

/// <summary>
/// All that the files of one language define. What a language lacks comes from the shared table, the English one, which keeps nothing else: loading
/// a language takes out of it what that language has itself.
/// </summary>
public sealed partial class LocalizationData(string relPath)
{
    /// <summary>Ends the id of a text that takes the place of another one, which promises what takes a shared host.</summary>
    public const string PlaysAlone = "_PlaysAlone";

    private readonly Dictionary<string, LocalizedItem> localizedItems = [];

    public LocalizationData(LocalizationManager.Locale language, string languageCode, string relPath) : this(relPath) =>
        (Language, LanguageCode) = (language, languageCode);

    public LocalizationManager.Locale Language { get; } = LocalizationManager.Locale.English;
    public string LanguageCode { get; } = "";

    /// <summary>How the language writes numbers.</summary>
    public CultureInfo Culture => field ??= CultureInfo.GetCultureInfo(LanguageCode);

    /// <summary>The folder of the language's files.</summary>
    public string RelPath => relPath;
    public Dictionary<string, LocalizedItem> LocalizedItems => localizedItems;
    public LocalizationData? SharedLocalization { get; set; }
    public bool IsLoaded { get; private set; }

    /// <summary>Reads the language's files, once.</summary>
    public bool Load()
    {
        if (IsLoaded) return true;
        foreach (var loader in LocalizationManager.Loaders)
        {
            try
            {
                Merge(loader.LoadAssets(relPath));
            }
            catch (Exception e)
            {
                Log.Error($"Error during loading localization assets from {loader.GetType().Name}: {e.Message}");
            }
        }
        var shared = SharedLocalization?.localizedItems;
        foreach (var (id, item) in localizedItems)
        {
            item.Load(localizedItems, shared);
            if (id.EndsWith(PlaysAlone, StringComparison.Ordinal) && localizedItems.TryGetValue(id[..^PlaysAlone.Length], out var usual)) usual.WhenAlone = item;
        }
        // Only now: until here the items took from the shared ones what they lack.
        if (shared is not null)
            foreach (var id in localizedItems.Keys) shared.Remove(id);
        return IsLoaded = true;
    }

    public void CleanUp()
    {
        foreach (var item in localizedItems.Values) item.CleanUp();
    }

    private void Merge(Dictionary<string, LocalizedItem> items)
    {
        localizedItems.EnsureCapacity(localizedItems.Count + items.Count);
        foreach (var (id, item) in items)
            if (!localizedItems.TryAdd(id, item)) Log.Warn($"Item {id} already exists.");
    }
}
