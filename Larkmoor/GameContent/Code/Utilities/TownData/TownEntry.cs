using Larkmoor.Models;

namespace Larkmoor.Utilities;

/// <summary>A line of the town's data: what it shows now, and what developers can do with it.</summary>
internal sealed record TownEntry(string Title, Func<string> Note, Func<string> Value)
{
    public string Collection { get; init; } = "icons";
    public string Sprite { get; init; } = "";

    /// <summary>The whole entry in words, made when it is looked at.</summary>
    public Func<string> Text { get; init; } = static () => "";

    /// <summary>Whether it is what somebody looks for; without it, its title tells.</summary>
    public Func<string, bool>? Says { get; init; }

    /// <summary>Whether the line is marked, such as a value that differs from everybody else's.</summary>
    public Func<bool> Marked { get; init; } = static () => false;
    public (string Name, Action Do)[] Actions { get; init; } = [];

    public static TownEntry Of(ItemModel item, Func<string> note, Func<string> value) =>
        new(NameOf(item), note, value) { Collection = item.SpriteCollectionName, Sprite = item.SpriteName };

    public static string NameOf(DataNode? model) => model is null ? "nothing" : TextOf(model.GetDefaultLocalizationID());
    public static string TextOf(string id) => LocalizationManager.GetLocalizedString(id, false);
    public static string ListOf(IEnumerable<InventoryModel.Item> items) =>
        string.Join(", ", items.Where(static item => item.Model is not null).Select(static item => item.Count == 1 ? NameOf(item.Model) : $"{NameOf(item.Model)} x{item.Count}"));

    /// <summary>"1 d 2 h", "5 min", "20 s".</summary>
    public static string TimeOf(float seconds) => seconds switch
    {
        >= 86400 => $"{(int)(seconds / 86400)} d {(int)(seconds % 86400 / 3600)} h",
        >= 3600 => $"{(int)(seconds / 3600)} h {(int)(seconds % 3600 / 60)} min",
        >= 60 => $"{(int)(seconds / 60)} min {(int)(seconds % 60)} s",
        _ => $"{(int)seconds} s",
    };
}
