using Larkmoor.Economy;
using Newtonsoft.Json;
using static Larkmoor.Quests.QuestModel;

namespace Larkmoor.Quests;

/// <summary>A player's way through the story. Saved are only the quests that live and the last ones done: the rest follows from the graph.</summary>
[TypeTag("Storyline")]
[JsonObject(MemberSerialization.OptIn)]
public sealed class StorylineData
{
    public const string DataTypeName = "StorylineData";

    /// <summary>What quests hide lies where it belongs, for today's story.</summary>
    [JsonProperty] public bool LocationsPrepared;
    [JsonProperty] public int PrevQuestsCount = -1;

    /// <summary>The quest that the player follows.</summary>
    [JsonProperty] public string CurQuest = "";
    [JsonProperty] private List<QuestData> questsInProgress = [], questsCompleted = [], dismissedQuestLeafs = [];

    /// <summary>Names of the chapters whose present was handed over.</summary>
    [JsonProperty] private List<string> paidChains = [];

    /// <summary>Chapters branch. In games from before that, each was told in the order of the diary.</summary>
    [JsonProperty] private bool branches;
    private readonly List<QuestData> storylineProgressV2 = [];
    private readonly Dictionary<string, QuestData> byName = [];

    /// <summary>All quests, in the order of the prebuilt story.</summary>
    public IReadOnlyList<QuestData> Storyline => storylineProgressV2;
    public List<QuestData> QuestsInProgress => questsInProgress;

    /// <summary>Quests that are done and wait for the player to close them.</summary>
    public List<QuestData> QuestsCompleted => questsCompleted;
    public List<string> CollectionsSortOrder { get; private set; } = [];

    /// <summary>False when the chapter's present is the player's already.</summary>
    public bool TakePrize(QuestsChainModel chain)
    {
        if (paidChains.Contains(chain.Name)) return false;
        paidChains.Add(chain.Name);
        return true;
    }

    public QuestData? GetRoot() => GetQuestData(Root);
    public QuestData? GetQuestData(string questName) => byName.GetValueOrDefault(questName);

    /// <summary>Builds the graph and puts the saved progress into it.</summary>
    public void InitProgress(PrebuiltProgress prebuilt)
    {
        storylineProgressV2.Clear();
        byName.Clear();
        foreach (var entry in prebuilt.Quests)
        {
            var quest = new QuestData(entry) { QuestsChain = entry.Chain.Length > 0 ? GameController.Instance.GetChain(entry.Chain) : null };
            if (byName.TryAdd(entry.Name, quest)) storylineProgressV2.Add(quest);
        }
        foreach (var entry in prebuilt.Quests)
        {
            var quest = byName[entry.Name];
            quest.ParentNames = entry.ParentsNames;
            foreach (var name in entry.ParentsNames)
            {
                if (GetQuestData(name) is not { } parent) continue;
                quest.Parents.Add(parent);
                parent.Childs.Add(quest);
            }
        }
        foreach (var quest in storylineProgressV2) quest.TrimExcess();
        CollectionsSortOrder = prebuilt.CollectionsSortOrder;

        var done = new List<QuestData>();
        questsInProgress = Merged(questsInProgress, done);
        questsCompleted = Merged(questsCompleted, done);
        if (!branches) done.AddRange(questsInProgress.Concat(questsCompleted).Concat(dismissedQuestLeafs).SelectMany(ToldBefore).ToList());
        branches = true;
        dismissedQuestLeafs = [.. Merged(dismissedQuestLeafs, done).Concat(done.Where(static quest => quest.State == QuestState.Unknown)).Distinct()];
        foreach (var quest in dismissedQuestLeafs) quest.State = QuestState.Dismissed;
        QuestData.SetupStates(questsInProgress, questsCompleted, dismissedQuestLeafs);
        questsInProgress.RemoveAll(static quest => !quest.IsInProgress);
        questsCompleted.RemoveAll(static quest => quest.State != QuestState.Completed);
    }

    private IEnumerable<QuestData> ToldBefore(QuestData quest) =>
        GetQuestData(quest.Name)?.QuestsChain?.QuestsNames.TakeWhile(name => name != quest.Name).Select(GetQuestData).OfType<QuestData>() ?? [];

    /// <summary>The quests of the graph that stand for saved ones, with their progress.</summary>
    /// <param name="done">Takes what led to quests that the story no longer has: without it, the way there would be forgotten.</param>
    private List<QuestData> Merged(List<QuestData> saved, List<QuestData> done)
    {
        var merged = new List<QuestData>(saved.Count);
        foreach (var old in saved)
        {
            if (GetQuestData(old.Name) is { } quest)
            {
                quest.CopyFromSave(old);
                merged.Add(quest);
            }
            else done.AddRange(old.ParentNames.Select(GetQuestData).OfType<QuestData>());
        }
        return merged;
    }

    /// <summary>For somebody who has done all that comes before a quest; without one, the whole story.</summary>
    public static StorylineData Before(PrebuiltProgress story, string questName) => new()
    {
        branches = true,
        dismissedQuestLeafs = [.. (story.Quests.Find(quest => quest.Name == questName)?.ParentsNames ?? story.Quests.Select(static quest => quest.Name))
            .Select(static name => new QuestData { Name = name, State = QuestState.Dismissed })],
    };

    /// <summary>Makes the first quests available, or those that the player has come to.</summary>
    public void Start()
    {
        if (GetRoot() is not { } root) return;
        root.InitWeights();
        root.State = QuestState.Dismissed;
        root.Complete();
    }

    public void OnQuestDissmissed(QuestData quest)
    {
        if (quest.State != QuestState.Dismissed || dismissedQuestLeafs.Contains(quest)) return;
        dismissedQuestLeafs.RemoveAll(leaf => leaf.Childs.Contains(quest));
        dismissedQuestLeafs.Add(quest);
    }

    /// <summary>Corrects the list of last dismissed quests after one was begun anew: those before it may be the last ones again.</summary>
    public void OnQuestResetted(QuestData quest)
    {
        dismissedQuestLeafs.Remove(quest);
        foreach (var parent in quest.Parents)
            if (!parent.Childs.Exists(static child => child.State == QuestState.Dismissed)) OnQuestDissmissed(parent);
    }
}
