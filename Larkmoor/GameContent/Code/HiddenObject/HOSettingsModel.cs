using System.ComponentModel.DataAnnotations;
using Newtonsoft.Json;

namespace Larkmoor;

/// <summary>What all hidden-object rounds share.</summary>
public sealed class HOSettingsModel() : DataNode("HOSettingsModel")
{
    public const string Path = "Settings.HOSettingsModel";

    [JsonProperty] public int HowMuchPointsAreGivenFromEachHO = 5;

    /// <summary>Seconds in which the combo meter falls.</summary>
    [JsonProperty] public float HowMuchTimeBonusPointsAreActive = 2;

    /// <summary>By rising points.</summary>
    [JsonProperty, MinLength(1)] public List<HOSkillLevel> SkillLevels = [];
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

    /// <summary>Where the next star begins; at the last one, where the level began.</summary>
    public int GetHighSkillPoints(int points)
    {
        var now = GetCurrentSkillLevel(points);
        return (SkillLevels.Find(l => l.Stars > now.Stars) ?? now).Points;
    }

    /// <summary>Where the present star began.</summary>
    public int GetLowSkillPoints(int points)
    {
        var now = GetCurrentSkillLevel(points);
        return SkillLevels.Find(l => l.Stars == now.Stars)!.Points;
    }

    public override IEnumerable<(string, string)> FindMistakes() =>
    [
        .. DesignRules.Rising(nameof(SkillLevels), nameof(HOSkillLevel.Points), SkillLevels.Select(static l => l.Points)),
        .. DesignRules.Rising(nameof(SkillLevels), nameof(HOSkillLevel.Stars), SkillLevels.Select(static l => l.Stars)),
        .. FindMissing(LocLevels, nameof(LocLevels)),
    ];

    /// <summary>Without a level for its stars, a won round would pay nothing.</summary>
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
    public sealed class HOSkillLevel
    {
        public int Points, ItemsCount, Stars;
    }

    /// <summary>What a won round pays at a number of stars.</summary>
    public sealed class LocationLevel
    {
        /// <summary>The stars.</summary>
        public int Level;
        public int Experience, Coins;
        [TextId] public string LevelNameID = "", LevelDescriptionID = "";

        // How many things of each kind a round may hold besides.
        public int CollectionSlots, WeaponSlots, OtherSlots;

        /// <summary>Given once, when the stars are reached.</summary>
        public List<InventoryModel.Item> Rewards = [];
    }

    public sealed class LocationLevelsSettings
    {
        public List<LocationLevel> LocLevels = [];

        public LocationLevel? GetCurrentLocationLevel(int stars) => LocLevels.Find(l => l.Level == stars);
    }

    /// <summary>The weights by which a location's next mode is drawn.</summary>
    public sealed class HOModeConstructionSettings
    {
        public float Classic = 0.34f, Diff = 0.33f, HOPairs = 0.33f;
        public float Picture = 0.5f;
        public float Anomalies = 0.5f, Night = 0.5f, Mirror = 0.5f, VerticalMirror = 0.5f, NightMirror = 0.5f, NightVerticalMirror = 0.5f;
        public float Fog = 0.5f, Morph = 0.5f, PictureOneWord = 0.5f, MirrorFog = 0.5f;
        public float TextAnomaly = 0.5f, TextMix = 0.5f, TextCrazy = 0.5f, TextRightLeft = 0.5f, TextUpDown = 0.5f, TextOneWord = 0.5f;
        [JsonIgnore] public HOSettingsModel? settingsModel;

        public SceneAndGUIModifier GenerateHO(HOSkillLevel level) => HOConstructor.CreateClassicGame().SceneAndGUIModifiers;

        /// <summary>A saved mode as the player's amulets and the stars allow it.</summary>
        public SceneAndGUIModifier? ModifyHO(SceneAndGUIModifier? mode, HOSettingsModel settings, HOSkillLevel level) =>
            mode is null ? null : HOConstructor.CreateClassicGame().SceneAndGUIModifiers;
    }
}
