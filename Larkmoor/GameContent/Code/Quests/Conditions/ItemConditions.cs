/*
 * Checks quest conditions about items: asking for one, using one, or owning enough of it.
 * AskItemCondition and UseItemCondition wait for a single event and keep the result in a saved
 * mark through Note. FindItemCondition compares an amount, at Init and again on events, and notes
 * success with the quest through Hold. The item is named by its path, and SetLinkedModel passes
 * the model on to it.
 */
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Quests;

/// <summary>Met by asking a friend for an item.</summary>
[TypeTag(nameof(AskItemCondition))]
[WrittenAs(@"(?<Item>.+)", "Items.Materials.Herbs")]
public class AskItemCondition : DeedCondition, IModelLink
{
    public InventoryModel.Item Item = new();

    protected override string FlagName => nameof(AskItemCondition);
    /// <summary>
    /// The event that counts. A subclass changes this and FlagName, and inherits the matching in
    /// OnNotify and WaitsFor.
    /// </summary>
    protected virtual GameController.EventType Deed => GameController.EventType.GiftRequested;
    protected override IEnumerable<string> Words => [Item.ItemName];

    public string GetLinkPath() => Item.GetLinkPath();
    public void SetLinkedModel(DataNode? model) => Item.SetLinkedModel(model);
    public override string GetGUIType() => "AskItem";
    /// <summary>
    /// Sets only the field and bypasses Note, so a simulation does not write the saved mark.
    /// </summary>
    public override bool Simulate(SimulationContext context) => Completed = true;

    /// <summary>Whether it is still to be met, by doing this with the item.</summary>
    public bool WaitsFor(ItemModel item, GameController.EventType deed) => !Completed && deed == Deed && item.GetFullPath() == Item.ItemName;

    public override bool OnNotify(object? source, GameController.EventType etype) =>
        etype == Deed && source is ItemModel item ? Note(item.GetFullPath() == Item.ItemName) : Completed;

    public override object Clone()
    {
        var clone = (AskItemCondition)base.Clone();
        // The base clone copies just the reference; without an item of its own, linking a model to
        // one condition would change the other as well.
        clone.Item = new InventoryModel.Item(Item);
        return clone;
    }
}

/// <summary>Met by using an item.</summary>
[TypeTag(nameof(UseItemCondition))]
[WrittenAs(@"(?<Item>.+)", "Items.Drinks.Milk")]
public sealed class UseItemCondition : AskItemCondition
{
    /// <summary>
    /// Needs a name of its own: with the inherited one, asking for and using an item in the same
    /// quest would share one saved mark.
    /// </summary>
    protected override string FlagName => nameof(UseItemCondition);
    protected override GameController.EventType Deed => GameController.EventType.ItemWasUsed;
    public override string GetGUIType() => "UseItem";
}

/// <summary>Met by owning so many of an item, or so much of a resource. They stay with the player, who may spend them before the quest ends.</summary>
[TypeTag(nameof(FindItemCondition))]
[WrittenAs(@"(?<ItemToFind>.+)", "Items.Materials.Herbs x5")]
public class FindItemCondition : BasicQuestCondition, IModelLink
{
    public InventoryModel.Item ItemToFind = new();
    public bool HideCounter;

    public FindItemCondition() { }
    public FindItemCondition(InventoryModel.Item item) => ItemToFind = item;

    /// <summary>
    /// Decides where the amount is read: resources from the player's values on
    /// PlayerParameterChanged, other items from the inventory on ItemWasFound.
    /// </summary>
    private bool IsResource => PlayerController.IsItemResource(ItemToFind.ItemName);
    protected override IEnumerable<string> Words => [ItemToFind.ItemName];

    public string GetLinkPath() => ItemToFind.GetLinkPath();
    public void SetLinkedModel(DataNode? model) => ItemToFind.SetLinkedModel(model);
    public override string GetGUIType() => "FindItem";

    /// <summary>
    /// A find that the quest has noted comes first, so the condition still holds after a restart
    /// when the items have been spent. Otherwise the present stock is checked by way of OnNotify;
    /// an item that is not in the inventory gives null there, which matches no branch and leaves
    /// Completed as it was.
    /// </summary>
    public override bool Init() => GameController.Instance.GetQuest(HostName)?.HasFound(ItemToFind.ItemName) is true ? Hold()
        : IsResource ? OnNotify(null, GameController.EventType.PlayerParameterChanged)
        : OnNotify(PlayerController.Instance.Inventory.GetInventoryItem(ItemToFind.ItemName), GameController.EventType.ItemWasFound);

    /// <summary>
    /// What counts is the stock, not the size of the single find: for Herbs x5, a find that brings
    /// the player to 3 is not enough, one that brings them to 5 is. Hold runs only once the amount
    /// is reached.
    /// </summary>
    public override bool OnNotify(object? source, GameController.EventType etype)
    {
        var player = PlayerController.Instance;
        if (IsResource)
        {
            if (etype == GameController.EventType.PlayerParameterChanged) Completed = player.GetResourceValueByItem(ItemToFind.ItemName) >= ItemToFind.Count;
        }
        else if (etype == GameController.EventType.ItemWasFound && source is InventoryModel.Item found)
            Completed = found.ItemName == ItemToFind.ItemName && player.Inventory.IsEnough(ItemToFind);
        return Completed && Hold();
    }

    /// <summary>Notes that enough was found. What the quest takes out of all rooms at its end leaves them now, or searches would go on promising it.</summary>
    private bool Hold()
    {
        GameController.Instance.GetQuest(HostName)?.NoteFound(ItemToFind.ItemName);
        // Executes just those end tasks that remove this same item from all locations; the quest's
        // other tasks wait for its end. Without a host there is nothing to go through.
        foreach (var task in host?.CompleteTasks ?? [])
            if (task is RemoveItemTask { Destination: RemoveItemTask.AllLocationsPath } end && end.InvItem.ItemName == ItemToFind.ItemName) end.Execute();
        // Set here too, because Init reaches Hold directly when the find was noted earlier.
        return Completed = true;
    }

    /// <summary>
    /// Does not go through Hold, so a simulated find is neither noted with the quest nor runs its
    /// removal tasks.
    /// </summary>
    public override bool Simulate(SimulationContext context) => Completed = new ItemSearch(context).SimulateFindItem(ItemToFind);

    public override object Clone()
    {
        var clone = (FindItemCondition)base.Clone();
        clone.ItemToFind = new InventoryModel.Item(ItemToFind);
        return clone;
    }
}

/// <summary>The same, offered for money.</summary>
[TypeTag(nameof(BuyItemCondition))]
[WrittenAs(@"(?<ItemToFind>.+)", "Items.Weapon.Pepper x2")]
public sealed class BuyItemCondition : FindItemCondition
{
    /// <summary>
    /// Differs from finding only in the type of its display; amounts, events and notes are
    /// inherited.
    /// </summary>
    public override string GetGUIType() => "BuyItem";
}
