using Newtonsoft.Json;

namespace Larkmoor.HiddenObject;

/// <summary>How the fog of a foggy round drifts.</summary>
[TypeTag("Fog")]
public sealed class HOWanderingFogSettings() : DataNode("HOWanderingFogSettings")
{
    public const string Path = "Settings.HOWanderingFogSettings";

    // How many patches; units a second, units, degrees.
    [JsonProperty("count")] public int Count { get; private set; } = 3;
    [JsonProperty("minSpeed")] public float MinSpeed { get; private set; } = 40;
    [JsonProperty("maxSpeed")] public float MaxSpeed { get; private set; } = 60;
    [JsonProperty("minDistance")] public float MinDistance { get; private set; } = 50;
    [JsonProperty("maxDistance")] public float MaxDistance { get; private set; } = 150;
    [JsonProperty("deltaAngle")] public float DeltaAngle { get; private set; } = 45;

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
}

/// <summary>Rounds that show one name or picture at a time have amounts and times of their own.</summary>
[TypeTag("OneWordRounds")]
public sealed class TextOneWordSettings() : DataNode("TextOneWordSettings")
{
    public const string Path = "Settings.TextOneWordSettings";

    public static TextOneWordSettings Instance => CurrentGameState.Instance.GetModel<TextOneWordSettings>(Path)!;

    /// <summary>How many objects are sought, by stars.</summary>
    [JsonProperty] public List<int> ItemsCountForOneWordPerStarsNum = [];

    /// <summary>Seconds by stars.</summary>
    [JsonProperty] private Dictionary<int, float> timeModeValues = [];

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;

    /// <summary>0 for no limit.</summary>
    public float GetTimeForLevel(int level) => timeModeValues.GetValueOrDefault(level);
}

/// <summary>Rounds in which red parcels are found. They have nothing to set yet.</summary>
[TypeTag("RedRewards")]
public sealed class HORedRewardSettings() : DataNode("HORedRewardSettings")
{
    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;

    public sealed class HORedRewardSettingsData;
}
