using System.ComponentModel.DataAnnotations;
using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>A recipe: ingredients go in at the start, one item comes out later.</summary>
[TypeTag("Recipe")]
public sealed class CraftModel : DataNode
{
    [JsonProperty] public List<InventoryModel.Item> ItemsNeeded = [];
    [JsonProperty] public InventoryModel.Item ItemReward = new();

    /// <summary>Seconds.</summary>
    [JsonProperty, Range(1, float.MaxValue)] public float Time = 300;

    /// <summary>Finishes it at once.</summary>
    [JsonProperty, Range(0, int.MaxValue)] public int SpeedUpPrice = 1;
    [JsonProperty] public ItemModel.PriceType SpeedUpPriceType = ItemModel.PriceType.Crystals;

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public override IReadOnlyList<IModelLink> GetLinks() => [.. ItemsNeeded, ItemReward];
    public string TimerName => $"{Name}_CraftTimer";

    /// <summary>The most ingredients that a recipe can have, since its row has no more room.</summary>
    private const int MostIngredients = 3;

    public override IEnumerable<(string, string)> FindMistakes()
    {
        if (ItemsNeeded.Count > MostIngredients) yield return (nameof(ItemsNeeded), $"{ItemsNeeded.Count} ingredients: there can be {MostIngredients} at most");
        if (ItemsNeeded.Count == 0) yield return ("", $"{Name} is made of nothing");
        if (ItemReward.Model is null) yield return ("", $"{Name} makes nothing");
    }
}
