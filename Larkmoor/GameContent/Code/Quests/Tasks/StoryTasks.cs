/*
 * Quest tasks that set progress back or report it. One hands a quest name to the game controller
 * and returns its answer. One sets the count of one collection or of all to zero and, as its flags
 * say, takes items from the inventory and the history. The last sends a named analytics event.
 * Each gives its target as a single entry in Words.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Quests;

/// <summary>Begins another quest anew.</summary>
[TypeTag(nameof(ResetQuestStateTask))]
[WrittenAs(@"(?<TargetQuestName>\w+)", "Gerald")]
public sealed class ResetQuestStateTask : BasicQuestTask
{
    public string TargetQuestName = "";

    /// <summary>All quests behind it wait again.</summary>
    public bool IncludeChildrens;

    protected override IEnumerable<string> Words => [TargetQuestName];
    public override bool Execute() => GameController.Instance.ResetQuestState(TargetQuestName, IncludeChildrens);
}

/// <summary>A collection asks for as little as at first. Its pieces can be taken from the player, and out of the searches.</summary>
[TypeTag(nameof(ResetCollectionCountersTask))]
[WrittenAs(@"(?<CollectionPath>[\w.]+)", "Collections.Arrival")]
public sealed class ResetCollectionCountersTask : BasicQuestTask
{
    public const string AllCollections = "All";

    public string CollectionPath = "";
    public bool RemoveFromInventory, RemoveChargersFromInventory, RemoveFromHistory;

    protected override IEnumerable<string> Words => [CollectionPath];

    public override bool Execute()
    {
        // An unknown path fails the task with nothing changed, while "All" succeeds even if there
        // are no collections.
        if (CollectionPath == AllCollections) GameController.Instance.Collections.ForEach(Reset);
        else if (State.GetModel<CollectionModel>(CollectionPath) is { } collection) Reset(collection);
        else return false;
        return true;
    }

    private void Reset(CollectionModel collection)
    {
        collection.CollectCount = 0;
        // This flag governs everything below: without it, the other two have no effect and only
        // the counter is reset.
        if (!RemoveFromInventory) return;
        Remove(collection.RawItemsNeeded);
        if (RemoveChargersFromInventory) Remove(collection.RawAdditionalItemsNeeded);
        // The reward goes straight to Take and not through Remove, so it stays in the history even
        // with RemoveFromHistory set.
        Take(collection.ItemReward);
    }

    private void Remove(List<InventoryModel.Item> items)
    {
        // The same steps serve the pieces and the chargers, so RemoveFromHistory also covers the
        // chargers once they are removed.
        foreach (var item in items)
        {
            Take(item);
            if (RemoveFromHistory) GameController.Instance.RemoveQuestItemFromHistory(item);
        }
    }

    private static void Take(InventoryModel.Item item) => PlayerController.Instance.Inventory.RemoveInventoryItem(item.ItemName, 0, ResourceAnalytics.ItemSpentType.Unknown);
}

/// <summary>Tells that the player has come so far.</summary>
[TypeTag(nameof(SendAnalyticEventTask))]
[WrittenAs(@"(?<EventName>\w+)", "story_told")]
public sealed class SendAnalyticEventTask : BasicQuestTask
{
    public string EventName = "";
    public bool UseFirebase = true, UseFacebook = true;

    protected override IEnumerable<string> Words => [EventName];

    public override bool Execute()
    {
        // If Firebase is not ready, the event is dropped and not kept for later. The task succeeds
        // all the same, so analytics cannot hold up a quest.
        if (UseFirebase && FirebaseChecker.Ready) Analytics.SendEvent(EventName);
        return true;
    }

    /// <summary>
    /// A simulation sends nothing, so that its run is not counted as a player's progress.
    /// </summary>
    public override bool Simulate(SimulationContext context) => true;
}
