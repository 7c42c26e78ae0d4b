namespace Larkmoor.UI;

/// <summary>What a language file defines: a text, a style, a font or a picture. It can have variants for single platforms.</summary>
public class LocalizedItem
{
    private Dictionary<string, LocalizedItem>? platformItems;  // few items have any

    public string ID = "";

    public LocalizedItem() { }
    public LocalizedItem(string id) => ID = id;

    public Dictionary<string, LocalizedItem> PlatformStyles => platformItems ??= [];
    public string[] Platforms => [.. platformItems?.Keys ?? (IEnumerable<string>)[]];

    public LocalizedItem? this[string platform]
    {
        get => platformItems?.GetValueOrDefault(platform);
        set
        {
            if (value is null) platformItems?.Remove(platform);
            else PlatformStyles[platform] = value;
        }
    }

    /// <summary>What is shown instead while the game shares its host with no other; none for nearly all items.</summary>
    public LocalizedItem? WhenAlone { get; set; }

    /// <summary>The variant for this platform and this game; the item itself where it has none.</summary>
    public LocalizedItem Instance => this[Platformer.CurBuildPlatform] ?? (WhenAlone is not null && ServiceClient.SharedHostFile is null ? WhenAlone : this);

    public virtual void LoadPlatforms(Dictionary<string, LocalizedItem> storage, Dictionary<string, LocalizedItem>? sharedStorage)
    {
        if (platformItems is null) return;
        foreach (var variant in platformItems.Values) variant.Load(storage, sharedStorage);
    }

    /// <summary>Finds what the item refers to in a table; false when something is not there.</summary>
    public virtual bool Load(Dictionary<string, LocalizedItem> storage) => true;

    /// <summary>The same in the item's own table and, where that lacks it, in the shared one.</summary>
    public virtual bool Load(Dictionary<string, LocalizedItem> storage, Dictionary<string, LocalizedItem>? sharedStorage)
    {
        LoadPlatforms(storage, sharedStorage);
        return Load(storage) || sharedStorage is not null && Load(sharedStorage);
    }

    /// <summary>Lets go of what no object shows any more.</summary>
    public virtual void CleanUp() { }
}
