using Larkmoor.Map;
using Larkmoor.MiniGames;

namespace Larkmoor.HiddenObject;

/// <summary>A location's record of its rounds.</summary>
[TypeTag("HOData")]
public sealed class HOData : ICloneable
{
    public List<string> UsedObject = [], UsedObjectLifetime = [];
    public int HowMuchSceneWasFinished;

    /// <summary>Mastery: the sum of all won scores.</summary>
    public int Points;

    /// <summary>Wins left before the next mode is drawn.</summary>
    public int ModeLifeTime = 1;

    /// <summary>A new mode for every round while the lifetime lasts.</summary>
    public bool GenerateHO;
    public SceneAndGUIModifier? CurrentMode;
    public int InActiveObjectsInScene = -1;
    public string Layout = MahjongSettingsModel.RandomLayoutName;
    public bool IsMahjongNightMode;

    public object Clone()
    {
        var clone = (HOData)MemberwiseClone();
        (clone.UsedObject, clone.UsedObjectLifetime) = ([.. UsedObject], [.. UsedObjectLifetime]);
        clone.CurrentMode = (SceneAndGUIModifier?)CurrentMode?.Clone();
        return clone;
    }
}

/// <summary>How often the player has completed which locations, by their paths.</summary>
[TypeTag("HOStatistics")]
public sealed class HOStatisticsData
{
    public const string DataTypeName = "HOStatisticsData";

    public Dictionary<string, NPCData.KillStat> CompletedHO = [];

    public void CompleteHO(string id) => GetHOCompletionCount(id).Increment();

    /// <summary>0 at first, and kept from then on.</summary>
    public NPCData.KillStat GetHOCompletionCount(string id)
    {
        if (!CompletedHO.TryGetValue(id, out var count)) CompletedHO[id] = count = new NPCData.KillStat();
        return count;
    }

    public int GetTotalHOCompletionCount() => CompletedHO.Values.Sum(static count => count.Total);
}
