using Larkmoor.Models;

namespace Larkmoor.Quests;

/// <summary>The story's graph, made with the quests, so that no quest is unpacked to know it.</summary>
public sealed class PrebuiltProgress
{
    public List<PrebuiltQuestData> Quests = [];
    public List<string> CollectionsSortOrder = [];
}

public sealed class PrebuiltQuestData
{
    public string Name = "";
    public List<string> ParentsNames = [];

    /// <summary>Hashes of the paths of items that the quest makes findable.</summary>
    public List<int> Items = [];

    /// <summary>Paths of the monsters that it brings to the town.</summary>
    public List<string> Monsters = [];
    public int ConditionsCount;
    public string Chain = "";
}

/// <summary>What can be found in each location, by its name, before any quest brings more.</summary>
public sealed class PrebuiltLocations
{
    public Dictionary<string, List<InventoryModel.Item>> Locations = [];
}
