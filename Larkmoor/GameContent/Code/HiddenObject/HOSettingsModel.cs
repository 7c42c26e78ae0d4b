using System.ComponentModel.DataAnnotations;
using Larkmoor.Models;
using Newtonsoft.Json;

namespace Larkmoor.HiddenObject;

/// <summary>What all hidden-object rounds share.</summary>
[TypeTag("HOSettings")]
public sealed partial class HOSettingsModel() : DataNode("HOSettingsModel")
{
    public const string Path = "Settings.HOSettingsModel";

    [JsonProperty] public int HowMuchPointsAreGivenFromEachHO = 5;

    /// <summary>Seconds in which the combo meter falls.</summary>
    [JsonProperty] public float HowMuchTimeBonusPointsAreActive = 2;

    /// <summary>The levels of mastery, by rising points.</summary>
    [JsonProperty, MinLength(1)] public List<HOSkillLevel> SkillLevels = [];

    /// <summary>The most that a round ever asks for.</summary>
    public int MaxItemsCount => SkillLevels[^1].ItemsCount;

    [JsonProperty] public LocationLevelsSettings LocLevels = new();

    /// <summary>The share of objects that may come again.</summary>
    [JsonProperty, Range(0, 1)] public float HowMuchObjectsUsedFromPrevGames = 0.5f;
    [JsonProperty] public int HowMuchUnActiveObjectsAreUsedInGame;
    [JsonProperty] public int FailureTapCounterValue = 10;
    [JsonProperty] public int FailureTapCounterPauseSec = 3;
    [JsonProperty] public int MakeScreenshotMinPlayerLevel = 3;
    [JsonProperty] public int TimeRemainingAlertSeconds = 10;
    [JsonProperty] public HOModeConstructionSettings ModeConstructorSettings = new();

    // Below these player levels a panel explains itself once.
    [JsonProperty] public int PictureModeMaxLevelInfo = 3;
    [JsonProperty] public int TextMixModeMaxLevelInfo = 9;
    [JsonProperty] public int CrazyLettersModeMaxLevelInfo = 6;
    [JsonProperty] public int DiffModeMaxLevelInfo = 10;

    // The stars from which on a location plays something.
    [JsonProperty] public Dictionary<HOConstructor.Anomaly, int> AnomaliesRestrictions = [];
    [JsonProperty] public int DiffModeRestriction = 1;
    [JsonProperty] public int PictureModeRestriction = 1;
    [JsonProperty] public int HOPairModeRestriction = 1;

    [JsonProperty] public float InactivityTimeBeforeHintArrow = 13;
    [JsonProperty] public int PenaltyTime = 5;
    [JsonProperty] public float MorphShowTime = 5;
    [JsonProperty] public float MorphCrossfadeTime = 1;
    [JsonProperty, Range(0, 1)] public float ItemIntersectGUIPercentToDestroy = 0.5f;

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;

    /// <summary>The last level that the points reach.</summary>
    public HOSkillLevel GetCurrentSkillLevel(int points)
    {
        var beyond = SkillLevels.FindIndex(l => l.Points > points);
        return SkillLevels[beyond < 0 ? ^1 : Math.Max(beyond - 1, 0)];
    }

    /// <summary>Where the next star waits; at the last one, where that began.</summary>
    public int GetHighSkillPoints(int points)
    {
        var current = GetCurrentSkillLevel(points);
        return (SkillLevels.Find(l => l.Stars > current.Stars) ?? current).Points;
    }

    /// <summary>Where the stars of the points began.</summary>
    public int GetLowSkillPoints(int points)
    {
        var stars = GetCurrentSkillLevel(points).Stars;
        return SkillLevels.Find(l => l.Stars == stars)!.Points;
    }

    /// <summary>The first level that asks for so many objects; none when no level does.</summary>
    public HOSkillLevel? GetApproxSkillLevel(int objectsCount) => SkillLevels.Find(l => l.ItemsCount >= objectsCount);

    public override IEnumerable<(string, string)> FindMistakes() =>
    [
        .. DesignRules.Rising(nameof(SkillLevels), nameof(HOSkillLevel.Points), SkillLevels.Select(static l => l.Points)),
        .. DesignRules.Rising(nameof(SkillLevels), nameof(HOSkillLevel.Stars), SkillLevels.Select(static l => l.Stars)),
        .. FindMissing(LocLevels, nameof(LocLevels)),
    ];

    /// <summary>Reports stars for which there is no level: a won round would pay nothing there.</summary>
    public IEnumerable<(string, string)> FindMissing(LocationLevelsSettings levels, string member) =>
        from stars in SkillLevels.Select(static l => l.Stars).Distinct()
        where levels.GetCurrentLocationLevel(stars) is null
        select (member, $"there is no level for {stars} stars");

    protected override void Deserialized()
    {
        foreach (var anomaly in Enum.GetValues<HOConstructor.Anomaly>()) AnomaliesRestrictions.TryAdd(anomaly, 0);
        base.Deserialized();
    }

    public override void OnClonedModelCreated()
    {
        ModeConstructorSettings.settingsModel = this;
        base.OnClonedModelCreated();
    }

    /// <summary>From how many mastery points on a location shows how many stars, and asks for how many objects.</summary>
    public sealed class HOSkillLevel : ICloneable
    {
        public int Points, ItemsCount, Stars;

        public HOSkillLevel() { }
        public HOSkillLevel(int points, int itemsCount, int stars) => (Points, ItemsCount, Stars) = (points, itemsCount, stars);
        public object Clone() => new HOSkillLevel(Points, ItemsCount, Stars);
    }

    /// <summary>What a won round pays at a number of stars.</summary>
    public sealed class LocationLevel : ICloneable
    {
        /// <summary>The stars.</summary>
        public int Level;
        public int Experience, Coins;
        [TextId] public string LevelNameID = "", LevelDescriptionID = "";

        // How many things of each kind a round may hold besides.
        public int CollectionSlots, WeaponSlots, OtherSlots;

        /// <summary>Given once, when the next star is reached: the last level's are never paid.</summary>
        public List<InventoryModel.Item> Rewards = [];

        public object Clone()
        {
            var clone = (LocationLevel)MemberwiseClone();
            clone.Rewards = Extensions.CloneList(Rewards);
            return clone;
        }
    }

    public sealed class LocationLevelsSettings
    {
        public List<LocationLevel> LocLevels = [];

        public LocationLevelsSettings() { }
        public LocationLevelsSettings(LocationLevelsSettings other) => LocLevels = Extensions.CloneList(other.LocLevels);

        public LocationLevel? GetCurrentLocationLevel(int stars) => LocLevels.Find(l => l.Level == stars);
    }
}
