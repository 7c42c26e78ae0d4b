using Larkmoor.Economy;

namespace Larkmoor.Quests;

/// <summary>Something that a quest does to the town.</summary>
public interface IQuestTask : ICloneable
{
    /// <summary>Once, when the quest was read.</summary>
    void LinkWithHost(QuestModel quest);

    /// <summary>Does it; false when what it acts on is missing.</summary>
    bool Execute();

    /// <summary>Does it in a game without a town to see, and notes what is in the way.</summary>
    bool Simulate(SimulationContext context);
    bool ContainsText(string text);
}

/// <summary>Something that a quest waits for; executing it tells whether it holds.</summary>
public interface IQuestCondition : IQuestTask, IObserver
{
    string TextID { get; }

    /// <summary>Once, when the quest becomes available.</summary>
    void Register();

    /// <summary>At each start of the game, too: looks at the town and tells whether the condition holds.</summary>
    bool Init();

    /// <summary>The widget that shows it; empty for none.</summary>
    string GetGUIType();
    void Reset();

    /// <param name="completed">False when the quest ran out.</param>
    void OnQuestCompleted(bool completed);
}

/// <summary>A place for furniture in one of the player's rooms.</summary>
[WrittenAs(@"(?<RoomPath>[\w.]+)\.(?<SlotName>\w+)", "PlayerRooms.Parlour.Fireplace")]
public sealed class SlotLink
{
    public string RoomPath = "", SlotName = "";

    public SlotLink Clone() => (SlotLink)MemberwiseClone();
    public override string ToString() => $"{RoomPath}.{SlotName}";
}

public interface IPlayerRoomSlot
{
    SlotLink GetSlotLink();
}
