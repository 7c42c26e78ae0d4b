using Larkmoor.BackEnd;
using Larkmoor.Models;
using Newtonsoft.Json;

namespace Larkmoor.Economy;

/// <summary>Remembers which things the player holds for the first time and has not looked at yet.</summary>
[JsonObject(MemberSerialization.OptIn)]
[TypeTag("NewItems")]
public sealed class InventoryWatcher
{
    public const string DataTypeName = "InventoryWatcher";

    private static List<ItemModel.ItemType> acceptedItemTypes =
    [
        ItemModel.ItemType.HOTool, ItemModel.ItemType.Weapon, ItemModel.ItemType.LocationKey, ItemModel.ItemType.Amulets, ItemModel.ItemType.Energetic,
        ItemModel.ItemType.CollectionsCharger,
    ];

    /// <summary>The oldest first.</summary>
    [JsonProperty] private List<ItemInfo> newItems = [];

    public event Action? OnNewItemsListUpdate, OnNoMoreNewItems;

    public sealed class ItemInfo
    {
        public string ItemName = "";
        public ItemModel.ItemType ItemType;
    }

    public bool HasNewItems => newItems.Count > 0;

    /// <summary>From now on only things of these types can be new.</summary>
    public static void SetIgnoredCategories(List<ItemModel.ItemType> acceptedItemTypes) => InventoryWatcher.acceptedItemTypes = acceptedItemTypes;

    public void StartWatch(InventoryModel inventory)
    {
        inventory.OnInventoryItemAdded += OnInventoryItemAdded;
        inventory.OnInventoryItemRemoved += OnInventoryItemRemoved;
    }

    /// <summary>What is used up before the player has looked is no news any more.</summary>
    private void OnInventoryItemRemoved(InventoryModel.Item item, int count)
    {
        if (item.Count == 0 && IsNewItem(item.ItemName)) MarkItemAsOld(item);
    }

    private void OnInventoryItemAdded(InventoryModel.Item item, int count, bool fromShop)
    {
        if (fromShop) return;
        if (item.Model is not { } model)
        {
            Log.Error($"OnInventoryItemAdded model is null: {item.ItemName}");
            return;
        }
        if (!acceptedItemTypes.Contains(model.Type) || IsNewItem(item.ItemName) || count < item.Count) return;
        newItems.Add(new ItemInfo { ItemName = item.ItemName, ItemType = model.Type });
        Guard.Each(OnNewItemsListUpdate);
    }

    public bool IsNewItem(string path) => newItems.Exists(item => item.ItemName == path);
    public bool HasItemsInCategory(ItemModel.ItemType type) => newItems.Exists(item => item.ItemType == type);

    public void MarkItemAsOld(InventoryModel.Item item)
    {
        newItems.RemoveAll(known => known.ItemName == item.ItemName);
        Guard.Each(OnNewItemsListUpdate);
        if (!HasNewItems) Guard.Each(OnNoMoreNewItems);
    }

    public void MarkAllItemsAsOld()
    {
        if (!HasNewItems) return;
        newItems.Clear();
        Guard.Each(OnNewItemsListUpdate);
        Guard.Each(OnNoMoreNewItems);
    }
}

/// <summary>Remembers whether a collection has become complete since the player last looked at them.</summary>
[JsonObject(MemberSerialization.OptIn)]
[TypeTag("NewCollections")]
public sealed class CollectionsWatcher
{
    public const string DataTypeName = "CollectionsWatcher";

    [JsonProperty] private List<string> readyWatchedCollections = [];
    [JsonProperty] private string lastAddedItem = "";

    public event Action? OnNewCollection, OnNoCollections;

    [JsonProperty] public bool HasNewItems { get; private set; }

    /// <summary>In which order the player wants to see them, as long as the game runs.</summary>
    public CollectionsView.CollectionsFilter Order { get; set; }

    public void StartWatch(InventoryModel inventory) => inventory.OnInventoryItemAdded += OnInventoryItemAdded;

    private void OnInventoryItemAdded(InventoryModel.Item item, int count, bool fromShop)
    {
        foreach (var collection in GameController.Instance.Collections)
        {
            if (readyWatchedCollections.Contains(collection.Name) || !PlayerController.Instance.IsCollectionReady(collection)) continue;
            (HasNewItems, lastAddedItem) = (true, item.ItemName);
            Guard.Each(OnNewCollection);
            return;
        }
    }

    /// <summary>What completed a collection, if the player has not seen it yet and still holds it.</summary>
    public InventoryModel.Item? GetLastAddedItem() => HasNewItems ? PlayerController.Instance.Inventory.GetInventoryItem(lastAddedItem) : null;

    public void MarkAllCollectionsAsWatched()
    {
        readyWatchedCollections = [.. GameController.Instance.Collections.Where(PlayerController.Instance.IsCollectionReady).Select(static collection => collection.Name)];
        HasNewItems = false;
        Guard.Each(OnNoCollections);
    }
}

/// <summary>Remembers which achievements the player has not been told of.</summary>
[JsonObject(MemberSerialization.OptIn)]
[TypeTag("NewAchievements")]
public sealed class AchievementsWatcher
{
    public const string DataTypeName = "AchievementsWatcher";

    [JsonProperty] private List<string> notShownAchievements = [];

    public event Action? OnNewAchievement;

    /// <summary>A star was reached since the player last looked at the achievements.</summary>
    [JsonProperty] public bool HasNewItems { get; private set; }
    public IReadOnlyList<string> NotShownAchievements => notShownAchievements;

    public void StartWatch() => AchievementsController.OnAchievementStarAquired += OnAchievementStarAquired;
    public void StopWatch() => AchievementsController.OnAchievementStarAquired -= OnAchievementStarAquired;

    private void OnAchievementStarAquired(string path, int star)
    {
        if (!notShownAchievements.Contains(path)) notShownAchievements.Add(path);
        HasNewItems = true;
        Guard.Each(OnNewAchievement);
    }

    public void OnAchievementWasShown(string path) => notShownAchievements.Remove(path);

    public void MarkAllAchievementsAsWatched()
    {
        notShownAchievements.Clear();
        HasNewItems = false;
    }
}
