using Larkmoor.Economy;
using Newtonsoft.Json;

namespace Larkmoor.Quests;

/// <summary>Holds, or does not hold yet. Whether it does is found out anew at each start; from then on it can only begin to hold.</summary>
public abstract class BasicQuestCondition : IQuestCondition
{
    [JsonProperty] public string TextID { get; set; } = "";

    [JsonIgnore] public bool Completed;
    [JsonIgnore] public QuestModel? host;

    protected static CurrentGameState State => CurrentGameState.Instance;
    protected string HostName => host?.Name ?? "";

    public virtual void LinkWithHost(QuestModel quest) => host = quest;
    public virtual void Register() { }
    public virtual bool Init() => true;
    public virtual string GetGUIType() => "";
    public virtual bool Execute() => Completed;
    public virtual bool OnNotify(object? source, GameController.EventType etype) => false;
    public virtual bool Simulate(SimulationContext context) => Execute();
    public virtual void Reset() => Completed = false;
    public virtual void OnQuestCompleted(bool completed) { }

    /// <summary>Its text, or one of the words that it was written with.</summary>
    public bool ContainsText(string text) =>
        Words.Append(LocalizationManager.GetLocalizedString(TextID)).Any(word => word.Contains(text, StringComparison.OrdinalIgnoreCase));

    protected virtual IEnumerable<string> Words => [];

    /// <summary>A condition of its own, with the same design.</summary>
    public virtual object Clone() => MemberwiseClone();
}

/// <summary>One that the player meets by doing something once: a saved mark tells that it was done.</summary>
public abstract class DeedCondition : BasicQuestCondition
{
    private SaveFlag? completedData;

    /// <summary>Behind the quest's name: conditions of one kind in a quest share the mark.</summary>
    protected abstract string FlagName { get; }

    public override bool Init()
    {
        completedData = State.GenericDataStorage.GetSafeData($"{HostName}_{FlagName}", static () => new SaveFlag());
        return Completed = completedData.Flag;
    }

    protected bool Note(bool done)
    {
        Completed = done;
        completedData?.Flag = done;
        return done;
    }
}
