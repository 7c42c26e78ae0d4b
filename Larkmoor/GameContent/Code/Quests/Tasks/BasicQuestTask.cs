/*
 * Gives quest tasks their common ground: Execute does the work, and Simulate runs it too unless a
 * task overrides that. ItemTask adds an item and a destination path, and passes a linked model on
 * to the item. Clone is shallow, so a task that holds an object of its own has to copy that as
 * well.
 */
using Larkmoor.Models;

namespace Larkmoor.Quests;

/// <summary>Keeps nothing of its own: all that it changes lies in what it acts on.</summary>
public abstract class BasicQuestTask : IQuestTask
{
    protected static CurrentGameState State => CurrentGameState.Instance;

    public virtual void LinkWithHost(QuestModel quest) { }
    public abstract bool Execute();
    public virtual bool Simulate(SimulationContext context) => Execute();

    /// <summary>What it was written with.</summary>
    protected abstract IEnumerable<string> Words { get; }
    public bool ContainsText(string text) => Words.Any(word => word.Contains(text, StringComparison.OrdinalIgnoreCase));
    public virtual object Clone() => MemberwiseClone();

    protected static LocationModel? LocationAt(string path) => path.Length == 0 ? null : State.GetModel<LocationModel>(path);
}

/// <summary>A task that acts on an item.</summary>
public abstract class ItemTask : BasicQuestTask, IModelLink
{
    public InventoryModel.Item InvItem = new();
    public string Destination = "";

    protected override IEnumerable<string> Words => [Destination, InvItem.ItemName];
    public string GetLinkPath() => InvItem.GetLinkPath();
    public void SetLinkedModel(DataNode? model) => InvItem.SetLinkedModel(model);

    public override bool Simulate(SimulationContext context)
    {
        // Looks the model up here, so that a simulated run does not depend on SetLinkedModel.
        // Whatever Execute returns, the step counts as passed.
        InvItem.Model = State.GetModel<ItemModel>(InvItem.ItemName);
        Execute();
        return true;
    }

    public override object Clone()
    {
        var clone = (ItemTask)base.Clone();
        clone.InvItem = new InventoryModel.Item(InvItem);
        return clone;
    }
}
