namespace Larkmoor;

/// <summary>What a language file defines: a text, a style, a font or a picture. It can have variants for single platforms.</summary>
public class LocalizedItem
{
    private readonly Dictionary<string, LocalizedItem> platformItems = [];

    public string ID = "";

    public LocalizedItem() { }
    public LocalizedItem(string id) => ID = id;

    public LocalizedItem? this[string platform]
    {
        get => platformItems.GetValueOrDefault(platform);
        set
        {
            if (value is null) platformItems.Remove(platform);
            else platformItems[platform] = value;
        }
    }

    /// <summary>The variant for this platform; the item itself where it has none.</summary>
    public LocalizedItem Instance => this[Platformer.CurBuildPlatform] ?? this;
}
