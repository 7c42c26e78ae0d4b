/*
 * Moves items into and out of the bag, locations and monsters' rewards, sets the items that a
 * location demands, and overrides two properties of item models. The adding, removing and locking
 * tasks look their destination up each time they run, and a path to an unknown place changes
 * nothing. The override tasks instead need a model linked beforehand, on which their shared
 * Execute calls Set or Clear. Every Execute here returns true, so the result does not tell whether
 * anything changed.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Quests;

/// <summary>Hides an item in a location, or puts it into the player's bag.</summary>
[TypeTag(nameof(AddItemTask))]
[WrittenAs(@"(?<InvItem>.+) in (?<Destination>[\w.]+)", "Items.Drinks.Milk x2 in Inventory.Inventory")]
public sealed class AddItemTask : ItemTask
{
    /// <summary>A new version of the story does not put it back.</summary>
    public bool Temporary;

    public override bool Execute()
    {
        if (State.GetModel(Destination) is { } place) AddItem(place, addPreviewOnly: false);
        return true;
    }

    /// <param name="addPreviewOnly">Only lists it, where it is not listed yet.</param>
    public void AddItem(DataNode destination, bool addPreviewOnly)
    {
        if (addPreviewOnly)
        {
            // A preview leaves an entry that is there already untouched, and skips temporary items
            // and destinations that are not locations.
            if (!Temporary && destination is LocationModel { LocationData: { } listed } && listed.ContainsItem(InvItem) is null) listed.ContainingItems.Add(new(InvItem));
            return;
        }
        if (destination is LocationModel location)
        {
            // Set before an entry is built from InvItem, so that a new entry carries the flag too;
            // a count of 0 leaves it off.
            InvItem.Prioritized = InvItem.Count > 0;
            // A listed item is overwritten, not added to: with 3 listed and 2 in the task, the
            // entry ends at 2.
            if (location.LocationData.ContainsItem(InvItem) is { } known)
                (known.Prioritized, known.TriesPercentage, known.Count) = (InvItem.Count > 0, InvItem.TriesPercentage, InvItem.Count);
            else location.LocationData.ContainingItems.Add(new(InvItem));
        }
        else if (destination is InventoryModel inventory) inventory.AddInventoryItem(InvItem.ItemName, InvItem.Count, false);
        InvItem.ClearData();
    }
}

/// <summary>Takes an item out of the bag, a location, all locations or all monsters.</summary>
[TypeTag(nameof(RemoveItemTask))]
[WrittenAs(@"(?<InvItem>.+?)(?: in (?<Destination>[\w.]+|All Locations|All Monsters))?", "Items.Drinks.Milk x2 in Inventory.Inventory")]
public sealed class RemoveItemTask : ItemTask
{
    public const string AllLocationsPath = "All Locations", AllMonstersPath = "All Monsters";

    public override bool Execute()
    {
        switch (Destination)
        {
            case AllLocationsPath:
                foreach (var location in MapController.Instance.Locations) location.LocationData.RemoveContainingItem(InvItem);
                GameController.Instance.RemoveQuestItemFromHistory(InvItem);
                break;
            case AllMonstersPath:
                foreach (var monster in NPCGenerator.Instance.npcData.NPCList)
                {
                    // Matches by name alone, so all entries of the item go, whatever their count;
                    // either list may be null.
                    monster.ItemsReward?.RemoveAll(IsIt);
                    monster.AdditionalItemsReward?.RemoveAll(IsIt);
                }
                GameController.Instance.RemoveQuestItemFromHistory(InvItem);
                break;
            // Destination starts out empty, so a task without a place takes from the bag.
            case "" or InventoryModel.Path:
                PlayerController.Instance.Inventory.RemoveInventoryItem(InvItem.ItemName, InvItem.Count, ResourceAnalytics.ItemSpentType.Quest);
                break;
            default:
                // Here the history is touched only when the location reports a removal; the two
                // cases for all places do it regardless.
                if (LocationAt(Destination)?.LocationData.RemoveContainingItem(InvItem) is true) GameController.Instance.RemoveQuestItemFromHistory(InvItem);
                break;
        }
        return true;

        bool IsIt(InventoryModel.Item item) => item.ItemName == InvItem.ItemName;
    }
}

/// <summary>Closes a location until an item is handed in.</summary>
[TypeTag(nameof(LockLocationTask))]
[WrittenAs(@"(?<Destination>[\w.]+) with (?<InvItem>.+)", "Locations.StarDome with Items.Keys.Goggles")]
public sealed class LockLocationTask : ItemTask
{
    public override bool Execute()
    {
        LockLocation(LocationAt(Destination));
        return true;
    }

    /// <summary>What the location already asks for stays as it is.</summary>
    public void LockLocation(LocationModel? location)
    {
        if (location is null) return;
        // A separate item, so that the task's own TriesPercentage stays as written.
        var needed = new InventoryModel.Item(InvItem) { TriesPercentage = 1 };
        // A missing entry is added, one with count 0 takes over the task's numbers, and any other
        // stays. If the task asks for 1, a demand of 0 becomes 1, but a demand of 2 remains 2.
        if (location.LocationData.FindItemNeeded(InvItem.ItemName) is not { } known) location.LocationData.AddItemNeeded(needed);
        else if (known.Count == 0) (known.Count, known.TriesPercentage) = (needed.Count, needed.TriesPercentage);
    }
}

/// <summary>Changes how often searches offer an item.</summary>
[TypeTag(nameof(SetGlobalHORewardProbTask))]
[WrittenAs(@"(?<ItemName>[\w.]+) (?<Probability>\d+%)", "Items.Materials.Herbs 80%")]
public sealed class SetGlobalHORewardProbTask : ItemOverrideTask
{
    public float Probability = 0.5f;

    protected override void Set(ItemModel item) => item.GlobalHORewardProbability = Probability;
    protected override void Clear(ItemModel item) => item.ClearGlobalHORewardProbOverride();
}

/// <summary>Changes whether an item is sold.</summary>
[TypeTag(nameof(SetItemVisibilityTask))]
[WrittenAs(@"(?<ItemName>[\w.]+)", "Items.Weapon.Pepper")]
public sealed class SetItemVisibilityTask : ItemOverrideTask
{
    public bool Visible = true;

    protected override void Set(ItemModel item) => item.Visible = Visible;
    protected override void Clear(ItemModel item) => item.ClearVisibilityOverride();
}

/// <summary>Puts a rule of an item out of force for this player.</summary>
public abstract class ItemOverrideTask : BasicQuestTask, IModelLink
{
    [PathTo(typeof(ItemModel))] public string ItemName = "";

    /// <summary>False puts it back into force.</summary>
    public bool Override = true;
    private ItemModel? item;

    protected override IEnumerable<string> Words => [ItemName];
    public string GetLinkPath() => ItemName;
    public void SetLinkedModel(DataNode? model) => item = model as ItemModel;
    protected abstract void Set(ItemModel item);
    protected abstract void Clear(ItemModel item);

    public override bool Execute()
    {
        // Nothing was linked, or the linked model is not an item: the task passes without effect.
        if (item is null) return true;
        if (Override) Set(item);
        else Clear(item);
        return true;
    }

    /// <summary>
    /// Unlike an ItemTask, this one leaves the item model alone in a simulation and merely passes.
    /// </summary>
    public override bool Simulate(SimulationContext context) => true;
}
