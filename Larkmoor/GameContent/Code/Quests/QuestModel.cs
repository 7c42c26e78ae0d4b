using System.Globalization;
using Larkmoor.Economy;
using Larkmoor.Models;
using Newtonsoft.Json;

namespace Larkmoor.Quests;

/// <summary>The design of a quest. What a player has done of it is its <see cref="QuestData"/>.</summary>
[TypeTag("Quest")]
public sealed partial class QuestModel : DataNode
{
    public const string Root = "Root", Storyline = "Storyline";

    public enum QuestState { Unknown = 0, WaitingForFirstRegistration = 1, New = 2, InProgress = 3, Completed = 4, Dismissed = 5 }

    /// <summary>The quests before this one, as they were written. The game takes them from the prebuilt story.</summary>
    [JsonProperty] public List<string> Parents = [];

    /// <summary>The player never sees an invisible quest; it ends by itself.</summary>
    [JsonProperty] public bool Visible = true;
    [JsonProperty] public QuestState State;

    /// <summary>Who gives the quest, and who hears of its end.</summary>
    [JsonProperty, PathTo(typeof(NPCModel))] public string SourceNPCID = "", DestinationNPCID = "";
    [JsonProperty] public string StartTextID = "", EndTextID = "";
    [JsonProperty] public string SpriteCollectionName = "GUI_QuestsIcons", SpriteName = "";
    [JsonProperty] public bool UseBundle;
    [JsonProperty] public int CoinsReward, ExperienceReward, CouponsReward;
    [JsonProperty] public List<InventoryModel.Item> ItemsReward = [];

    [JsonProperty] public List<IQuestTask> StartTasks = [];

    /// <summary>All of them must hold.</summary>
    [JsonProperty] public List<IQuestCondition> CompleteConditions = [];
    [JsonProperty] public List<IQuestTask> CompleteTasks = [];

    /// <summary>The tasks that run when the quest ends unfinished.</summary>
    [JsonProperty] public List<IQuestTask> DeathTasks = [];

    /// <summary>Hours from the day that the quest begins; 0 for ever, less than 0 never.</summary>
    [JsonProperty] public float Lifetime;

    /// <summary>A day and time at which it ends; then <see cref="Lifetime"/> follows from it.</summary>
    [JsonProperty] public string EndDate = "";
    [JsonProperty] public bool StartMessageWasShown;

    /// <summary>Whether the quest's window begins with the end text.</summary>
    [JsonProperty] public bool IgnoreStartMessage;
    [JsonProperty] public bool ShowWindowOnActivation;

    public SimpleModelLink<NPCModel>? SourceNPC { get; private set; }
    public SimpleModelLink<NPCModel>? DestinationNPC { get; private set; }
    public DateTime EndDateDeserialized { get; private set; }

    public QuestModel() { }
    public QuestModel(string nodeName) : base(nodeName) { }

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public bool IsRoot => Name == Root;
    public SpriteCollection? SpriteCollection => DynamicResourcesManager.Instance.LoadCollectionByName(SpriteCollectionName);
    public SpriteCollection? Atlas => SpriteCollection;
    public string BundleName => SpriteName + Platformer.CurRetinaType;

    /// <summary>What is handed over at the end, as the player's amulets have it.</summary>
    public List<InventoryModel.Item> AllRewards
    {
        get
        {
            List<InventoryModel.Item> rewards = [.. ItemsReward];
            Add(PlayerController.CouponsResource, CouponsReward);
            Add(PlayerController.CoinsResource, (int)MathF.Round(CoinsReward * GlobalModifiers.QuestCoinsReward));
            Add(PlayerController.XPResource, (int)MathF.Round(ExperienceReward * GlobalModifiers.QuestXPReward));
            return rewards;

            void Add(string resource, int count)
            {
                if (count != 0 && CurrentGameState.Instance.GetModel<ItemModel>(resource) is { } item) rewards.Add(new(item, count));
            }
        }
    }

    private IEnumerable<IQuestTask> AllTasks => StartTasks.Concat(CompleteConditions).Concat(CompleteTasks).Concat(DeathTasks);

    public override IReadOnlyList<IModelLink> GetLinks()
    {
        SourceNPC = SimpleModelLinkCache.Create<NPCModel>(SourceNPCID);
        DestinationNPC = SimpleModelLinkCache.Create<NPCModel>(DestinationNPCID);
        return [SourceNPC, DestinationNPC, .. ItemsReward, .. AllTasks.OfType<IModelLink>()];
    }

    protected override void Deserialized()
    {
        if (StartTextID.Length == 0) StartTextID = $"{GetDefaultLocalizationID()}_StartText";
        if (EndTextID.Length == 0) EndTextID = $"{GetDefaultLocalizationID()}_EndText";
        if (DestinationNPCID.Length == 0) DestinationNPCID = SourceNPCID;
        if (EndDate.Length > 0)
        {
            if (DateTime.TryParse(EndDate, CultureInfo.InvariantCulture, out var end)) EndDateDeserialized = end;
            else Log.Info($"Failed to deserialize end date from quest: {Name}");
        }
        foreach (var task in AllTasks) task.LinkWithHost(this);
        base.Deserialized();
    }

    /// <summary>What is left until the day on which it ends.</summary>
    public void CalcLifeTime() => Lifetime = (float)(EndDateDeserialized - TimeService.CurSystemTimeDT).TotalHours;

    public void ExecuteCompleteTasks() => Execute(CompleteTasks);
    public void ExecuteDeathTasks() => Execute(DeathTasks);

    /// <summary>Runs tasks one after the other; one that fails does not stop the others.</summary>
    internal static void Execute(List<IQuestTask> tasks)
    {
        foreach (var task in tasks) Guard.Run(() => task.Execute());
    }

    public void OnQuestCompleted(bool completed)
    {
        foreach (var condition in CompleteConditions) Guard.Run(condition.OnQuestCompleted, completed);
    }

    /// <summary>True when all conditions hold; those that do already are not asked again.</summary>
    public bool OnNotify(object? source, GameController.EventType etype)
    {
        var all = true;
        foreach (var condition in CompleteConditions)
            if (!condition.Execute()) all &= condition.OnNotify(source, etype);
        return all;
    }

    /// <summary>For those who look for a quest by any word in it.</summary>
    public bool ContainsText(string text)
    {
        if (IsRoot) return false;
        string[] said =
        [
            SourceNPCID, DestinationNPCID, SpriteCollectionName, LocalizationManager.GetLocalizedString(StartTextID), LocalizationManager.GetLocalizedString(EndTextID),
            LocalizationManager.GetLocalizedString(GetDefaultLocalizationID()),
        ];
        return said.Any(line => line.Contains(text, StringComparison.OrdinalIgnoreCase)) || StartTasks.Concat(CompleteConditions).Concat(CompleteTasks)
            .Any(task => task.ContainsText(text) || task.GetType().Name.Contains(text, StringComparison.OrdinalIgnoreCase));
    }
}
