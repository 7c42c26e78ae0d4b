using System.ComponentModel.DataAnnotations;
using Larkmoor.Economy;
using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>Things that are handed in together for a reward. Each hand-in makes the next one ask for one more of each, up to a limit.</summary>
[Shown]
[TypeTag("Collection")]
public sealed class CollectionModel : DataNode
{
    [JsonProperty] private List<InventoryModel.Item> itemsNeeded = [];

    /// <summary>Chargers: they are needed, too, but are no part of the collection.</summary>
    [JsonProperty] private List<InventoryModel.Item> additionalItemsNeeded = [];
    [JsonProperty] public InventoryModel.Item ItemReward = new(), AdditionalItemReward = new();
    [JsonProperty, Range(0, int.MaxValue)] public int ExperienceReward, CoinsReward;

    /// <summary>From this hand-in on, the needs do not grow any more.</summary>
    [JsonProperty, Range(1, int.MaxValue)] public int IncrementLimit = 5;

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public override IReadOnlyList<IModelLink> GetLinks() => [.. itemsNeeded, .. additionalItemsNeeded, ItemReward, AdditionalItemReward];

    /// <summary>How often it was handed in, as far as that matters. A saved number beyond the limit is corrected.</summary>
    public int CollectCount
    {
        get
        {
            if (GetDynamicModelData<CollectionData>(CollectionData.DataTypeName) is not { } data) return 0;
            var count = Within(data.CollectCount);
            if (count != data.CollectCount || count == 0) CollectCount = count;
            return count;
        }
        set
        {
            if (Within(value) is > 0 and var count) GetSafeDynamicModelData(CollectionData.DataTypeName, static () => new CollectionData())!.CollectCount = count;
            else RemoveDynamicModelData(CollectionData.DataTypeName);
        }
    }

    private int Within(int count) => Math.Clamp(count, 0, Math.Max(IncrementLimit - 1, 0));

    // What the next hand-in takes.
    public List<InventoryModel.Item> ItemsNeeded => GetItemsNeeded();
    public List<InventoryModel.Item> AdditionalItemsNeeded => GetAdditionalItemsNeeded();
    public List<InventoryModel.Item> GetItemsNeeded() => Grown(itemsNeeded);
    public List<InventoryModel.Item> GetAdditionalItemsNeeded() => Grown(additionalItemsNeeded);

    // What the first one took.
    public List<InventoryModel.Item> RawItemsNeeded => itemsNeeded;
    public List<InventoryModel.Item> RawAdditionalItemsNeeded => additionalItemsNeeded;

    /// <summary>What it gives beside <see cref="ItemReward"/>.</summary>
    public List<InventoryModel.Item> ExtraRewards => new List<InventoryModel.Item>
    {
        new(PlayerController.CoinsResource, CoinsReward), new(PlayerController.XPResource, ExperienceReward), AdditionalItemReward,
    }.FindAll(static reward => reward.Count > 0 && CurrentGameState.Instance.GetModel(reward.ItemName) is ItemModel);

    public bool Contains(string itemPath) => additionalItemsNeeded.Exists(item => item.ItemName == itemPath) || itemsNeeded.Exists(item => item.ItemName == itemPath);

    public bool IsReady() => IsItemsReady() && IsAdditionalsReady();
    public bool IsItemsReady() => AreHeld(itemsNeeded);
    public bool IsAdditionalsReady() => AreHeld(additionalItemsNeeded);

    private List<InventoryModel.Item> Grown(List<InventoryModel.Item> items)
    {
        var count = CollectCount;
        return items.ConvertAll(item => new InventoryModel.Item(item) { Count = item.Count + count });
    }

    private bool AreHeld(List<InventoryModel.Item> items)
    {
        var (inventory, count) = (PlayerController.Instance.Inventory, CollectCount);
        return items.TrueForAll(item => (inventory.GetInventoryItem(item.ItemName)?.Count ?? 0) >= item.Count + count);
    }

    protected override void Deserialized()
    {
        itemsNeeded.TrimExcess();
        additionalItemsNeeded.TrimExcess();
        base.Deserialized();
    }

    // An album's row has no more room.
    private const int MostPieces = 5, MostChargers = 2;

    public override IEnumerable<(string, string)> FindMistakes()
    {
        if (itemsNeeded.Count > MostPieces) yield return (nameof(itemsNeeded), $"{itemsNeeded.Count} pieces: there can be {MostPieces} at most");
        if (additionalItemsNeeded.Count > MostChargers) yield return (nameof(additionalItemsNeeded), $"{additionalItemsNeeded.Count} chargers: there can be {MostChargers} at most");
        if (itemsNeeded.Count == 0) yield return ("", $"{Name} asks for nothing");
        if (ItemReward.Model is null && CoinsReward == 0 && ExperienceReward == 0) yield return ("", $"{Name} gives nothing");
    }
}

/// <summary>How often the player handed a collection in.</summary>
[TypeTag("CollectionData")]
public sealed class CollectionData
{
    public const string DataTypeName = "CollectionData";

    public int CollectCount;
}
