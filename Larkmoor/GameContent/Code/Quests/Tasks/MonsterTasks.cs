/*
 * Quest tasks that bring a named monster into the game or send monsters away. Adding first looks
 * for a living monster of the same kind that has another name and no rewards yet, and renames it;
 * if there is none, a new one is created. In both cases the task's items are then merged into the
 * rewards of that monster's state. A simulation leaves out the search and the renaming and loads a
 * newly created state instead.
 */
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Quests;

/// <summary>Brings a monster that carries something, or gives it to one that is about anyway.</summary>
[TypeTag(nameof(AddMonsterTask))]
public sealed class AddMonsterTask : BasicQuestTask
{
    [PathTo(typeof(NPCModel))] public string NPCPath = "";
    public string Name = "";

    /// <summary>Whether the task brings nobody and only tells that the quest is about this kind.</summary>
    public bool IsFake;
    public List<InventoryModel.Item> itemsToAdd = [], additionalItemsToAdd = [];

    protected override IEnumerable<string> Words => [NPCPath];

    public override bool Execute()
    {
        if (State.GetModel<NPCModel>(NPCPath) is not { } model) return false;
        if (IsFake) return true;
        var monsters = NPCGenerator.Instance.npcData;
        // A monster with rewards is passed over, because Load would mix the task's items with
        // those it already carries.
        if (monsters.NPCList.Find(state => state.IsAlive && state.NPCPath == NPCPath && state.NPCName != Name && IsPlain(state)) is { } known)
        {
            monsters.RenameState(known, Name);
            // Renaming the state is not enough for a monster that stands on the map, as that has
            // an NPCName of its own to set.
            if (MapController.Instance.Monsters.Find(monster => monster.Data == known) is { } here) here.NPCName = Name;
        }
        else known = NPCGenerator.Instance.CreateNewMonster(model, Name, null);
        Load(known);
        return true;
    }

    private static bool IsPlain(NPCData.NPCState state) => state is { ItemsReward: null or [], AdditionalItemsReward: null or [] };

    private void Load(NPCData.NPCState monster)
    {
        // A missing list is created and stored in the state first, so that Give fills the list
        // that the state keeps.
        Give(monster.ItemsReward ??= [], itemsToAdd);
        Give(monster.AdditionalItemsReward ??= [], additionalItemsToAdd);
    }

    private static void Give(List<InventoryModel.Item> to, List<InventoryModel.Item> items)
    {
        foreach (var item in items)
        {
            // An item of the same name is overwritten, not added up: 2 carried and 3 wanted gives
            // 3. A new entry is a copy, so the task's own list stays as it was.
            if (to.Find(known => known.ItemName == item.ItemName) is { } known) (known.Count, known.TriesPercentage) = (item.Count, item.TriesPercentage);
            else to.Add(new(item) { Model = item.Model ?? State.GetModel<ItemModel>(item.ItemName) });
        }
    }

    public override bool Simulate(SimulationContext context)
    {
        // Unlike Execute, an unknown path does not fail here; nothing is loaded and the simulation
        // goes on.
        if (!IsFake && State.GetModel<NPCModel>(NPCPath) is { } model) Load(NPCGenerator.Instance.CreateNewState(model, Name));
        return true;
    }

    public override object Clone()
    {
        // Both lists are built anew from copied items, so that changes to the clone's lists do not
        // reach this task.
        var clone = (AddMonsterTask)base.Clone();
        (clone.itemsToAdd, clone.additionalItemsToAdd) = (itemsToAdd.ConvertAll(static i => new InventoryModel.Item(i)), additionalItemsToAdd.ConvertAll(static i => new InventoryModel.Item(i)));
        return clone;
    }
}

/// <summary>Sends a monster away, or all of them.</summary>
[TypeTag(nameof(RemoveMonsterTask))]
[WrittenAs(@"(?<Name>\w+)", "Gerald")]
public sealed class RemoveMonsterTask : BasicQuestTask
{
    public const string All = "All";

    public string Name = "";

    protected override IEnumerable<string> Words => [Name];

    public override bool Execute()
    {
        // "All" matches whatever the monster is called, so a monster of that very name cannot be
        // sent away alone. The task succeeds even if nobody matches.
        NPCGenerator.Instance.SendAway(state => Name == All || state.NPCName == Name);
        return true;
    }
}
