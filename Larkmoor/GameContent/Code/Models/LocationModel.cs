using Newtonsoft.Json;

namespace Larkmoor;

/// <summary>The design of a place in the town that can be searched.</summary>
public sealed class LocationModel : DataNode
{
    /// <summary>Player level needed to enter.</summary>
    [JsonProperty] public int neededLevel = 1;

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;

    /// <summary>What the player has reached here.</summary>
    public HOData HOData => GetSafeDynamicModelData("HOData", () => new HOData())!;
}

/// <summary>A location's record of hidden-object rounds.</summary>
public sealed class HOData
{
    public int Points;
    public SceneAndGUIModifier? CurrentMode;
}

/// <summary>What all hidden-object rounds share.</summary>
public sealed class HOSettingsModel() : DataNode("HOSettingsModel")
{
    public const string Path = "Settings.HOSettingsModel";

    /// <summary>From how many points on a location shows how many stars.</summary>
    public sealed class HOSkillLevel
    {
        public int Points, Stars;
    }

    [JsonProperty] public List<HOSkillLevel> SkillLevels = [];

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;

    /// <summary>The last level that the points reach.</summary>
    public HOSkillLevel GetCurrentSkillLevel(int points)
    {
        var beyond = SkillLevels.FindIndex(l => l.Points > points);
        return SkillLevels[beyond < 0 ? ^1 : Math.Max(beyond - 1, 0)];
    }
}

/// <summary>Which rounds the player has completed, by the locations' paths.</summary>
public sealed class HOStatisticsData
{
    public const string DataTypeName = "HOStatisticsData";

    public Dictionary<string, int> CompletedHO = [];
}
