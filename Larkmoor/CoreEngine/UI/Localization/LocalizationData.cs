namespace Larkmoor;

/// <summary>All that the files of one language define. What a language lacks comes from the shared table, which is English.</summary>
public sealed partial class LocalizationData
{
    private readonly Dictionary<string, LocalizedItem> localizedItems = [];

    public Dictionary<string, LocalizedItem> LocalizedItems => localizedItems;
    public LocalizationData? SharedLocalization { get; set; }
}
