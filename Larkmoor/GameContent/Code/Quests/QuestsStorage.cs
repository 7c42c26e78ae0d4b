using Larkmoor.Models;
using Newtonsoft.Json;

namespace Larkmoor.Quests;

/// <summary>The designs of all quests, packed until somebody asks for one.</summary>
/// <remarks>Stand-in: no story is written, so the table is empty.</remarks>
public sealed class QuestsStorage
{
    public Dictionary<string, byte[]> QuestsTable { get; } = [];

    /// <summary>False without a table.</summary>
    public bool Load() => QuestsTable.Count > 0;
}

/// <summary>Quests that make up a chapter of the story.</summary>
[TypeTag("QuestChain")]
public sealed class QuestsChainModel : DataNode
{
    /// <summary>The diary has a page for it.</summary>
    [JsonProperty] public bool IsInDiary = true;
    [JsonProperty] public List<string> QuestsNames = [];
    [JsonProperty] public string SpriteCollectionName = "", SpriteName = "";

    /// <summary>For the whole chain.</summary>
    [JsonProperty] public InventoryModel.Item ItemReward = new();

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public override IReadOnlyList<IModelLink> GetLinks() => [ItemReward];
}
