using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Quests;

/// <summary>The design of a quest.</summary>
/// <remarks>Stand-in: only what the town and the event bus ask of a quest.</remarks>
public sealed class QuestModel(string nodeName)
{
    public enum QuestState { Unknown = 0, WaitingForFirstRegistration = 1, New = 2, InProgress = 3, Completed = 4, Dismissed = 5 }

    public string Name => nodeName;
    public bool Visible = true;
    public List<IObserver> CompleteConditions = [];

    /// <summary>What a player has done of a quest.</summary>
    public sealed class QuestData(QuestModel model) : IObserver
    {
        /// <summary>The quest, and whether all it asks for was done already.</summary>
        public static event Action<QuestData, bool>? OnQuestActivated;
        public static event Action<QuestData>? OnQuestFirstTimeRegistered;

        /// <summary>Whether it was completed, the quest and its design; without a design it was only put back.</summary>
        public static event Action<bool, QuestData, QuestModel?>? OnQuestDismissed;

        private readonly HashSet<IObserver> met = [];

        public string Name => model.Name;
        public QuestModel SourceModel => model;
        public QuestState State { get; private set; }
        public bool IsInProgress => State is QuestState.WaitingForFirstRegistration or QuestState.New or QuestState.InProgress;
        public bool IsVisible => model.Visible && State is not (QuestState.Unknown or QuestState.Dismissed);

        public void Activate()
        {
            State = QuestState.New;
            OnQuestFirstTimeRegistered?.Invoke(this);
            OnQuestActivated?.Invoke(this, false);
        }

        /// <summary>True when nothing is left to do.</summary>
        public bool OnNotify(object? source, GameController.EventType type)
        {
            if (!IsInProgress) return true;
            foreach (var condition in model.CompleteConditions)
                if (!met.Contains(condition) && condition.OnNotify(source, type)) met.Add(condition);
            if (met.Count < model.CompleteConditions.Count) return false;
            State = QuestState.Completed;
            return true;
        }

        public void Dismiss()
        {
            var completed = State == QuestState.Completed;
            State = QuestState.Dismissed;
            OnQuestDismissed?.Invoke(completed, this, model);
        }
    }
}

/// <summary>Met when the player receives an item.</summary>
public sealed class FindItemCondition(InventoryModel.Item item) : IObserver
{
    public InventoryModel.Item ItemToFind => item;

    public bool OnNotify(object? source, GameController.EventType type) =>
        type == GameController.EventType.ItemWasFound && (source as InventoryModel.Item)?.ItemName == item.ItemName && PlayerController.Instance.Inventory.IsEnough(item);
}

/// <summary>The quests that a player has now.</summary>
/// <remarks>Stand-in: no story brings any.</remarks>
public sealed class StorylineData
{
    public readonly List<QuestModel.QuestData> QuestsInProgress = [], QuestsCompleted = [];
}

/// <summary>Met when the player has beaten a monster of a kind.</summary>
public sealed class KillMonsterCondition(NPCModel monster) : IObserver
{
    public NPCModel Monster => monster;

    public bool OnNotify(object? source, GameController.EventType type) => type == GameController.EventType.MonsterKilled && source == monster;
}
