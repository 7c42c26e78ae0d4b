using System.ComponentModel.DataAnnotations;
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>What the player holds: an entry for each item, by the item's path.</summary>
[TypeTag("Inventory")]
public sealed class InventoryModel() : DataNode("Inventory")
{
    public const string Path = "Inventory.Inventory";

    [JsonProperty] public Dictionary<string, Item> InventoryItems = [];

    /// <summary>The entry, what was added to it, and whether it was bought.</summary>
    public event Action<Item, int, bool>? OnInventoryItemAdded;

    /// <summary>The entry, which may have left the inventory, and what was taken from it.</summary>
    public event Action<Item, int>? OnInventoryItemRemoved;

    public override NodeStorageType StorageType => NodeStorageType.AlwaysSave;
    public override IReadOnlyList<IModelLink> GetLinks() => [.. InventoryItems.Values];

    public Item? GetInventoryItem(string path) => InventoryItems.GetValueOrDefault(path);
    public List<Item> GetInventoryItems(ItemModel.ItemType itemType) => [.. InventoryItems.Values.Where(item => item.Model?.Type == itemType)];
    public bool IsEnough(Item item) => GetInventoryItem(item.ItemName) is { } held && held.Count >= item.Count;

    /// <summary>A path that names no item adds nothing, and the log says so; an empty one stands where the design names none.</summary>
    public void AddInventoryItem(string path, int count, bool fromShop)
    {
        if (CurrentGameState.Instance.GetModel<ItemModel>(path) is { } item) AddInventoryItem(item, count, fromShop);
        else if (path != "") Log.Error($"There is no item '{path}' to add");
    }

    /// <summary>A negative count takes items away.</summary>
    public void AddInventoryItem(ItemModel item, int count, bool fromShop)
    {
        if (count < 0)
        {
            RemoveInventoryItem(item, -count, ResourceAnalytics.ItemSpentType.Unknown);
            return;
        }
        var path = item.GetFullPath();
        if (!InventoryItems.TryGetValue(path, out var entry)) InventoryItems[path] = entry = new Item(item, 0);
        entry.Count += count;
        GameController.Instance.Notify(new Item(item, count), GameController.EventType.ItemWasFound);
        OnInventoryItemAdded?.Invoke(entry, count, fromShop);
    }

    public void RemoveInventoryItem(ItemModel? item, int count, ResourceAnalytics.ItemSpentType spentType)
    {
        if (item is not null) RemoveInventoryItem(item.GetFullPath(), count, spentType);
    }

    /// <param name="count">0 or less takes everything: a caller that computes it skips a 0.</param>
    public void RemoveInventoryItem(string path, int count, ResourceAnalytics.ItemSpentType spentType)
    {
        if (GetInventoryItem(path) is not { } entry) return;
        if (count > 0 && count < entry.Count) entry.Count -= count;
        else
        {
            (count, entry.Count) = (entry.Count, 0);
            InventoryItems.Remove(path);
        }
        var player = PlayerController.Instance.PlayerInfo;
        Analytics.SendEvent("ItemSpend",
            ("Name", (entry.Model ?? CurrentGameState.Instance.GetModel(path))?.Name ?? DataNode.GetDataNodeNameFromPath(path)),
            ("Count", count), ("TotalCount", entry.Count), ("Action", spentType.ToString()),
            ("Level", player.Level), ("Coins", player.Coins), ("Crystals", player.Crystals), ("Coupons", player.Coupons));
        OnInventoryItemRemoved?.Invoke(entry, count);
    }

    /// <summary>A copy to try things out with.</summary>
    public InventoryModel CloneInventory()
    {
        var clone = new InventoryModel { InventoryItems = Extensions.CloneDictionary(InventoryItems) };
        InitClone(clone);
        return clone;
    }

    /// <summary>A number for what is held, the same on every run and device.</summary>
    public int GetHash() => InventoryItems.Values.Aggregate(InventoryItems.Count, (hash, item) => hash ^ StableHash.Of(item.ItemName) ^ item.Count);

    public void ClearEvents() => (OnInventoryItemAdded, OnInventoryItemRemoved) = (null, null);

    protected override void InitClone(DataNode clone)
    {
        base.InitClone(clone);
        if (wasCloned) ((InventoryModel)clone).InventoryItems = Extensions.CloneDictionary(InventoryItems);
    }

    /// <summary>Items that the game no longer has are dropped.</summary>
    public override void OnClonedModelCreated()
    {
        foreach (var (path, item) in InventoryItems)
        {
            if (item.Model is not null) continue;
            Log.Info($"The inventory held {path}, which is no item any more.");
            InventoryItems.Remove(path);
        }
        base.OnClonedModelCreated();
    }

    /// <summary>An item and an amount. Entries of the inventory are such, and rewards, prices and requirements everywhere.</summary>
    [JsonObject(MemberSerialization.OptIn)]
    [WrittenAs(@"(?<ItemName>[\w.]+)(?: x(?<Count>\d+))?(?: (?<Percentage>\d+(?:\.\d+)?%))?", "Items.Weapon.Poison x3")]
    public class Item : IModelLink, ICloneable
    {
        /// <summary>The path of no item.</summary>
        public const string None = "None";

        [JsonProperty, PathTo(typeof(ItemModel))] public string ItemName = "";
        [JsonProperty, Range(1, int.MaxValue)] public int Count = 1;

        /// <summary>A chance from 0 to 1; what of, the list says that holds the reference.</summary>
        [JsonProperty, Range(0, 1)] private float Percentage = 0.5f;
        [JsonProperty] private ItemData? itemData;

        [JsonIgnore] public ItemModel? Model;

        public Item() { }
        public Item(string path, int count) => (ItemName, Count) = (path, count);
        public Item(string path, int count, float percentage) : this(path, count) => Percentage = percentage;
        public Item(ItemModel item, int count) : this(item.GetFullPath(), count) => Model = item;
        public Item(ItemModel item, int count, float percentage) : this(item, count) => Percentage = percentage;

        public Item(Item source)
        {
            (ItemName, Model, Count, Percentage) = (source.ItemName, source.Model, source.Count, source.Percentage);
            itemData = source.itemData?.Clone();
        }

        public static Item CreateNone() => new(None, 0);

        public override string ToString() => ItemName;
        public virtual string GetLinkPath() => ItemName;
        public virtual void SetLinkedModel(DataNode? model) => Model = model as ItemModel;

        /// <summary>Where an amount is bought, -1 stands for one.</summary>
        public virtual int GetRealItemsCount() => Count == -1 ? 1 : Count;
        public virtual int GetRealPrice() => Model?.Price ?? 0;
        public virtual ItemModel.PriceType GetRealPriceResource() => Model?.PriceResource ?? ItemModel.PriceType.None;
        public virtual string? GetRealItemToChange() => Model?.ItemToChange;
        public virtual bool CanBeBought() => ItemModel.HasPrice(GetRealPrice(), GetRealPriceResource());
        public virtual object Clone() => new Item(this);

        public void Use()
        {
            if (Count < 1) return;
            Count--;
            if (Count == 0) ClearData();
        }

        /// <summary>Whether both ask for the same; chances do not count.</summary>
        public bool Compare(Item other) => ItemName == other.ItemName && Count == other.Count && Prioritized == other.Prioritized;

        /// <summary>The chance to find the item. Setting another one drops the outcomes that were drawn with the old one.</summary>
        public float TriesPercentage
        {
            get => Percentage;
            set
            {
                if (Percentage == value) return;
                Percentage = value;
                if (itemData is null) return;
                itemData.percentageList.Clear();
                ClearClonedPercentages();
            }
        }

        /// <summary>Whether the next round in the place shows the item first.</summary>
        public bool Prioritized
        {
            get => itemData?.prioritized ?? false;
            set
            {
                if (value) itemData ??= new ItemData();
                if (itemData is null) return;
                itemData.prioritized = value;
                DropClearData();
            }
        }

        /// <summary>The outcomes to come of the find chance. Rounds fill and consume them.</summary>
        public List<bool> TriesList => (itemData ??= new ItemData()).clonedPercentageList ?? itemData.percentageList;

        /// <summary>A play starts: until it ends, the outcomes are taken from a copy.</summary>
        public void ClonePercentages() => (itemData ??= new ItemData()).clonedPercentageList = [.. itemData.percentageList];

        /// <summary>The play was won: what it consumed is consumed.</summary>
        public void ApplyPercentages()
        {
            if (itemData?.clonedPercentageList is { } played) itemData.percentageList = played;
            ClearClonedPercentages();
        }

        /// <summary>The play was lost: its outcomes come again.</summary>
        public void ClearClonedPercentages()
        {
            if (itemData is null) return;
            itemData.clonedPercentageList = null;
            DropClearData();
        }

        public void ClearData() => itemData = null;

        private void DropClearData()
        {
            if (itemData is { prioritized: false, percentageList.Count: 0, clonedPercentageList: null }) itemData = null;
        }
    }

    /// <summary>What rounds remember of an item that can be found.</summary>
    [JsonObject(MemberSerialization.OptIn)]
    public sealed class ItemData
    {
        [JsonProperty] internal List<bool> percentageList = [];
        internal List<bool>? clonedPercentageList;
        [JsonProperty] internal bool prioritized;

        internal ItemData Clone() => new()
        {
            percentageList = [.. percentageList],
            clonedPercentageList = clonedPercentageList is null ? null : [.. clonedPercentageList],
            prioritized = prioritized,
        };
    }
}

/// <summary>Holds a value that changes only by getting a new holder.</summary>
public sealed class InGameDynDataWrapper<T>(T value) : ICloneable
{
    public T Value => value;
    public object Clone() => new InGameDynDataWrapper<T>(value);
}
