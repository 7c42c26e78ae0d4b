using Larkmoor.Economy;
using Larkmoor.Models;
using Newtonsoft.Json;

namespace Larkmoor.Quests;

/// <summary>Quests that make up a chapter of the story.</summary>
[TypeTag("QuestChain")]
public sealed class QuestsChainModel : DataNode
{
    public const string Group = "QuestsChains";

    /// <summary>The diary has a page for it.</summary>
    [JsonProperty] public bool IsInDiary = true;
    [JsonProperty] public List<string> QuestsNames = [];
    [JsonProperty] public string SpriteCollectionName = "", SpriteName = "";

    /// <summary>The present for closing the whole chapter.</summary>
    [JsonProperty] public InventoryModel.Item ItemReward = new();

    /// <summary>In the story's order; filled once for the diary.</summary>
    public List<string> SortedQuestsNames { get; } = [];

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public override IReadOnlyList<IModelLink> GetLinks() => [ItemReward];
    public SpriteCollection? SpriteCollection => DynamicResourcesManager.Instance.LoadCollectionByName(SpriteCollectionName);
    public SpriteCollection? Atlas => SpriteCollection;
    public string DescriptionID => $"ID_Text_{GetFullPath()}";
    public int QuestsCount => QuestsNames.Count;

    public bool Contains(string questName) => QuestsNames.Contains(questName);
    public bool IsCompleted() => GetProgress() == 1;
    public float GetProgress() => GetProgress(out _);

    /// <summary>How much of the chapter is done, from 0 to 1; 0 for a chain without quests.</summary>
    public float GetProgress(out int dismissedCount)
    {
        var (found, done) = Count(out dismissedCount);
        return found == 0 ? 0 : (float)done / found;
    }

    /// <summary>The progress before the latest quest, from where its bar moves on.</summary>
    public float GetPrevProgress() => QuestsCount == 0 ? 0 : (float)Math.Max(Count(out _).Done - 1, 0) / QuestsCount;

    private (int Found, int Done) Count(out int dismissed)
    {
        var (found, done) = (0, 0);
        dismissed = 0;
        foreach (var name in QuestsNames)
        {
            if (GameController.Instance.GetQuest(name) is not { } quest) continue;
            found++;
            if (quest.IsCompleted) done++;
            if (quest.State == QuestModel.QuestState.Dismissed) dismissed++;
        }
        return (found, done);
    }
}
