using Newtonsoft.Json;

namespace Larkmoor.BackEnd;

/// <summary>When things began whose length analytics want to know: milliseconds of the game's clock.</summary>
[JsonObject(MemberSerialization.OptIn)]
[TypeTag("AnalyticsTimes")]
public sealed class AdditionalAnalyticsData : ICloneable
{
    public const string DataTypeName = "AdditionalAnalyticsData";

    /// <summary>When each quest that is under way began, by its name.</summary>
    [JsonProperty] public Dictionary<string, long> CurrentQuestStarts = [];
    [JsonProperty] public long LastLevelUpTime;

    public object Clone() => new AdditionalAnalyticsData { CurrentQuestStarts = new(CurrentQuestStarts), LastLevelUpTime = LastLevelUpTime };
}
