using Larkmoor.Models;

namespace Larkmoor.Quests;

/// <summary>The designs of all quests, packed until somebody asks for one.</summary>
/// <param name="storylineRoot">Quests have their paths from it. It holds none of them.</param>
public sealed class QuestsStorage(DataNode storylineRoot)
{
    private readonly Dictionary<string, QuestModel> deserializedCache = [];

    /// <summary>The packed quests, by their names.</summary>
    public Dictionary<string, byte[]> QuestsTable { get; private set; } = [];

    /// <summary>Reads the stories of the current game's language and platform.</summary>
    public QuestsStorage() : this(CurrentGameState.Instance.StaticDataRoot is { } root ? root.GetNode(QuestModel.Storyline) ?? root.AddNode(new DataNode(QuestModel.Storyline))! : new DataNode(QuestModel.Storyline)) { }

    /// <summary>False without a table that can be read.</summary>
    public bool Load()
    {
        var load = Assets.FromAddress<TextAsset>(LoadableResources.CGS_QuestsData);
        try
        {
            if (load.WaitUntilDone() is not { } table) return false;
            Load(table.Bytes.ToArray());
            return true;
        }
        catch (Exception e)
        {
            Log.Error($"Failed to deserialize quests: {e.Message}");
            return false;
        }
        finally
        {
            load.Release();
        }
    }

    public void Load(byte[] table) => QuestsTable = Serialization.DeSerializeBSONFromData<Dictionary<string, byte[]>>(table)!;

    /// <summary>None when there is no such quest, or when it cannot be read.</summary>
    /// <param name="temporary">Nobody else will ask for it soon.</param>
    public QuestModel? GetQuest(string questName, bool temporary)
    {
        if (deserializedCache.TryGetValue(questName, out var known))
        {
            if (temporary) deserializedCache.Remove(questName);
            return known;
        }
        if (!QuestsTable.TryGetValue(questName, out var packed)) return null;
        QuestModel? quest;
        try
        {
            quest = Serialization.DeSerialize<QuestModel>(new MemoryStream(Zlib.Decompress(packed))) ?? throw new InvalidDataException("it is empty");
            quest.OnDeserialized();
        }
        catch (Exception e)
        {
            Log.Error($"Failed to load quest {questName}: {e.Message}");
            return null;
        }
        storylineRoot.Adopt(quest);
        quest = CurrentGameState.Instance.InitModelClone(quest) as QuestModel;
        if (!temporary && quest is not null) deserializedCache[questName] = quest;
        return quest;
    }

    public bool IsQuestLoaded(string questName) => deserializedCache.ContainsKey(questName);
    public List<string> GetNames() => [.. QuestsTable.Keys];

    /// <summary>Lets go of all that was unpacked so far.</summary>
    public void ClearAllReferences() => deserializedCache.Clear();
}
