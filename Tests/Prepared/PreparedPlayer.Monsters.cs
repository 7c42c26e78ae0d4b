using Larkmoor;

namespace Larkmoor.Prepared;

/// <content>Monsters come with quests, so nobody meets any who is not told of here.</content>
public sealed partial record PreparedPlayer
{
    /// <summary>Paths of those who walk the town.</summary>
    public List<string> Monsters { get; init; } = [];

    /// <summary>Paths of those whom quests have brought before.</summary>
    public List<string> MetMonsters { get; init; } = [];

    [Preparation]
    private void BringMonsters()
    {
        if (MetMonsters.Count > 0) CurrentGameState.Instance.GenericDataStorage.GetSafeData("QuestMonstersHistory", static () => new List<string>()).AddRange(MetMonsters);
        if (Monsters.Count == 0) return;
        var town = CurrentGameState.Instance.GenericDataStorage.GetSafeData(NPCData.DataTypeName, static () => new NPCData());
        foreach (var path in Monsters) town.AddState(new NPCData.NPCState { NPCPath = path });
    }
}
