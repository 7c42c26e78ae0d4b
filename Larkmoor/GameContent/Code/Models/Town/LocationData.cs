using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>What the player still has to bring to a location, and what can be found in it.</summary>
[TypeTag("LocationData")]
public sealed class LocationData : IModelLinksProvider
{
    public const string DataTypeName = "LocationData";

    /// <summary>Empty when the location is open.</summary>
    [JsonProperty] private List<InventoryModel.Item> ItemsNeeded = [];
    public List<InventoryModel.Item> ContainingItems = [];

    /// <summary>The places of <see cref="ContainingItems"/> that fill the reward slots of the current play; -1 for an empty slot.</summary>
    public List<int> RewardsSlots = [];
    public int IgnoreLevelRefCount;

    /// <summary>The location is open to players of every level.</summary>
    public bool IgnoreLevel;

    [JsonIgnore] public string HostLocationPath = "";

    public IReadOnlyList<IModelLink> GetLinks() => [.. ItemsNeeded, .. ContainingItems];

    /// <summary>Items that the game no longer has are dropped.</summary>
    public void OnLinked()
    {
        foreach (var item in ItemsNeeded.FindAll(static i => i.Model is null))
        {
            Log.Info($"A location asked for {item}, which is no item any more.");
            ItemsNeeded.Remove(item);
        }
        foreach (var item in ContainingItems.FindAll(static i => i.Model is null))
        {
            Log.Info($"A location held {item}, which is no item any more.");
            RemoveContainingItemAt(ContainingItems.IndexOf(item));
        }
    }

    public InventoryModel.Item? ContainsItem(string itemName) => ContainsItem(ContainingItems, itemName);
    public InventoryModel.Item? ContainsItem(InventoryModel.Item item) => ContainsItem(item.ItemName);

    public static InventoryModel.Item? ContainsItem(List<InventoryModel.Item> source, string itemName)
    {
        foreach (var item in source)
            if (item.ItemName == itemName) return item;
        return null;
    }

    public bool RemoveContainingItem(InventoryModel.Item item)
    {
        var index = IndexOf(item);
        if (index >= 0) RemoveContainingItemAt(index);
        return index >= 0;
    }

    /// <summary>Removes an item from the place and keeps the reward slots pointing at the same items as before.</summary>
    private void RemoveContainingItemAt(int index)
    {
        ContainingItems.RemoveAt(index);
        for (var i = 0; i < RewardsSlots.Count; i++)
        {
            if (RewardsSlots[i] == index) RewardsSlots[i] = -1;
            else if (RewardsSlots[i] > index) RewardsSlots[i]--;
        }
    }

    private int IndexOf(InventoryModel.Item? item) => item is null ? -1 : ContainingItems.FindIndex(i => i.ItemName == item.ItemName);

    /// <summary>One slot for each item; an empty one for none, and for what cannot be found here.</summary>
    public void SetupSlots(IEnumerable<InventoryModel.Item?> items) => RewardsSlots = [.. items.Select(IndexOf)];
    public void ClearRewardSlots() => RewardsSlots.Clear();

    public List<InventoryModel.Item> GetRewardSlotItems() =>
        [.. RewardsSlots.Where(slot => (uint)slot < (uint)ContainingItems.Count).Select(slot => ContainingItems[slot])];

    /// <summary>What must be brought, as the player's amulets have it.</summary>
    public List<InventoryModel.Item> GetItemsNeeded()
    {
        var coefficient = GlobalModifiers.LocationsNeededItems.GetValueOrDefault(HostLocationPath, 1);
        var needed = new List<InventoryModel.Item>();
        foreach (var item in ItemsNeeded)
        {
            var count = (int)MathF.Round(coefficient * item.Count);
            if (count > 0) needed.Add(item.Model is null ? new(item.ItemName, count) : new(item.Model, count));
        }
        return needed;
    }

    /// <summary>What was asked for, whatever amulets make of it.</summary>
    public InventoryModel.Item? FindItemNeeded(string itemName) => ContainsItem(ItemsNeeded, itemName);
    public void AddItemNeeded(InventoryModel.Item item) => ItemsNeeded.Insert(0, item);
    public void RemoveItemNeeded(InventoryModel.Item item) => ItemsNeeded.RemoveAll(i => i.ItemName == item.ItemName);
    public void ClearItemsNeeded() => ItemsNeeded.Clear();

    // A play draws from a copy of each item's chances. Only a won one keeps what it drew.
    public void CloneItems() => ContainingItems.ForEach(static i => i.ClonePercentages());
    public void ApplyCloneItems() => ContainingItems.ForEach(static i => i.ApplyPercentages());
    public void ClearCloneItems() => ContainingItems.ForEach(static i => i.ClearClonedPercentages());
}
