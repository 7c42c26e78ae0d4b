using Newtonsoft.Json;

namespace Larkmoor;

/// <summary>What the player holds.</summary>
public sealed class InventoryModel() : DataNode("Inventory")
{
    public const string Path = "Inventory.Inventory";

    /// <summary>An item and an amount: an entry here, and the way in which rewards and prices name items.</summary>
    [JsonObject(MemberSerialization.OptIn)]
    public sealed class Item : IModelLink
    {
        [JsonProperty] public string ItemName = "";
        [JsonProperty] public int Count = 1;
        public ItemModel? Model;

        public string GetLinkPath() => ItemName;
        public void SetLinkedModel(DataNode? model) => Model = model as ItemModel;
        public override string ToString() => ItemName;
    }

    [JsonProperty] public Dictionary<string, Item> InventoryItems = [];

    /// <summary>The entry, what was added to it, and whether it was bought.</summary>
    public event Action<Item, int, bool>? OnInventoryItemAdded;

    public override NodeStorageType StorageType => NodeStorageType.AlwaysSave;
    public override IReadOnlyList<IModelLink> GetLinks() => [.. InventoryItems.Values];

    public Item? GetInventoryItem(string path) => InventoryItems.GetValueOrDefault(path);

    /// <summary>A negative count takes items away.</summary>
    public void AddInventoryItem(ItemModel item, int count, bool fromShop)
    {
        var path = item.GetFullPath();
        if (count < 0)
        {
            if (GetInventoryItem(path) is not { } held) return;
            held.Count = Math.Max(held.Count + count, 0);
            if (held.Count == 0) InventoryItems.Remove(path);
            return;
        }
        if (!InventoryItems.TryGetValue(path, out var entry)) InventoryItems[path] = entry = new Item { ItemName = path, Model = item, Count = 0 };
        entry.Count += count;
        OnInventoryItemAdded?.Invoke(entry, count, fromShop);
    }

    /// <summary>A number for what is held, the same on every run and device.</summary>
    public int GetHash() => InventoryItems.Values.Aggregate(InventoryItems.Count, (hash, item) => hash ^ StableHash.Of(item.ItemName) ^ item.Count);

    /// <summary>Items that the game no longer has are dropped.</summary>
    public override void OnClonedModelCreated()
    {
        foreach (var (path, item) in InventoryItems)
            if (item.Model is null) InventoryItems.Remove(path);
        base.OnClonedModelCreated();
    }
}
