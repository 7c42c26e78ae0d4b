namespace Larkmoor;

/// <summary>A location's record of its rounds.</summary>
public sealed class HOData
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
}

/// <summary>How often the player has completed which locations, by their paths.</summary>
public sealed class HOStatisticsData
{
    public const string DataTypeName = "HOStatisticsData";

    public Dictionary<string, NPCData.KillStat> CompletedHO = [];
}
