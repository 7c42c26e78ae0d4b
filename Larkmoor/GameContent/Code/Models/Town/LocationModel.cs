using System.ComponentModel.DataAnnotations;
using Larkmoor.Economy;
using Larkmoor.Events;
using Larkmoor.HiddenObject;
using Larkmoor.MiniGames;
using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>What a location plays.</summary>
public enum GameType { MiniGame = 0, HO = 1, None = 2, PlayerRoom = 3 }

/// <summary>The design of a place in the town. What the player has there is attached.</summary>
[Shown]
[TypeTag("Location")]
public sealed class LocationModel : DataNode
{
    [JsonProperty, Range(1, int.MaxValue)] public int neededLevel = 1;

    /// <summary>The share of a full bar of energy that a play costs.</summary>
    [JsonProperty, Range(0, 1)] public float NeededEnergyPortion = 0.15f;

    // Its own in place of those that all locations share.
    [JsonProperty] public HOSettingsModel.HOModeConstructionSettings? ModeConstructor;
    [JsonProperty] public HOSettingsModel.LocationLevelsSettings? LocationLevels;

    [JsonProperty] public GameType GameType = GameType.HO;
    [JsonProperty] public MiniGameType MiniGameType;
    [JsonProperty] public bool IgnoreHOItemsSettings = true;
    [JsonProperty] private List<List<HOItemSettings>> itemsSettings = [];

    /// <summary>Seconds by stars; without an entry there is no limit.</summary>
    [JsonProperty] private Dictionary<int, float> timeModeValues = [];

    /// <summary>Which group of objects is played, by stars.</summary>
    [JsonProperty] private Dictionary<int, int> hoGroupIndexes = [];

    /// <summary>The numbers of stars at which an item is needed to go on.</summary>
    [JsonProperty] public List<LocationsLocker.LockLevel> LockLevels = [];

    private const string House = "PlayerRoomBaseScene";

    private readonly SimpleModelLink<HOSettingsModel> hoSettings = SimpleModelLinkCache.Create<HOSettingsModel>(HOSettingsModel.Path);
    private readonly SimpleModelLink<PlayerInfoModel> playerInfo = SimpleModelLinkCache.Create<PlayerInfoModel>(PlayerInfoModel.Path);

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public override IReadOnlyList<IModelLink> GetLinks() => [hoSettings, playerInfo, .. LockLevels.Select(l => l.Item)];

    public string AssetName => Name + "_scene";

    /// <summary>The address of what is loaded to play here.</summary>
    public string StageName => GameType switch
    {
        GameType.MiniGame => $"{MiniGameControllerFactory.LevelOf(MiniGameType)}_scene",
        GameType.PlayerRoom => House,
        _ => AssetName,
    };

    /// <summary>The player level from which one may enter.</summary>
    public int NeededLevel => GetDynamicModelData<LocationData>(LocationData.DataTypeName) is { IgnoreLevel: true } ? 1 : neededLevel;

    /// <summary>What a play costs, whatever enlarges the player's bar just now.</summary>
    public int NeededEnergy => playerInfo.Model!.GetEnergyCost(NeededEnergyPortion);

    public HOData HOData => GetSafeDynamicModelData("HOData", static () => new HOData())!;

    public LocationData LocationData
    {
        get
        {
            var data = GetSafeDynamicModelData(LocationData.DataTypeName, static () => new LocationData())!;
            if (data.HostLocationPath.Length == 0) data.HostLocationPath = GetFullPath();
            return data;
        }
    }

    // The next four belong to the stars of the location that is mounted, whichever is asked.
    private static HOSettingsModel.LocationLevel? CurrentLevel => UniversalController.Instance.GetCurrentLocationLevel();
    public int CoinsReward => (int)MathF.Round(GlobalModifiers.HOCoinsReward * (CurrentLevel?.Coins ?? 0));
    public int XPReward => (int)MathF.Round(GlobalModifiers.HOXPReward * (CurrentLevel?.Experience ?? 0));
    public float GetTimeForCurrentLevel() => CurrentLevel is { } level ? GetTimeForLevel(level.Level) : 0;
    public int GetHOGroupIndex() => CurrentLevel is { } level ? GetHOGroupIndex(level.Level) : 0;

    public float GetTimeForLevel(int level) => timeModeValues.GetValueOrDefault(level);
    public int GetHOGroupIndex(int level) => hoGroupIndexes.GetValueOrDefault(level);

    public HOSettingsModel.HOSkillLevel GetCurrentSkillLevel() => GetSkillLevel(HOData.Points);
    public HOSettingsModel.HOSkillLevel GetSkillLevel(int points) => hoSettings.Model!.GetCurrentSkillLevel(points);
    public HOSettingsModel.LocationLevelsSettings GetLocationLevelsSettings() => LocationLevels ?? hoSettings.Model!.LocLevels;

    public HOSettingsModel.HOModeConstructionSettings GetModeConstructorSettings()
    {
        if (ModeConstructor is null) return hoSettings.Model!.ModeConstructorSettings;
        ModeConstructor.settingsModel = hoSettings.Model;
        return ModeConstructor;
    }

    public SceneAndGUIModifier GenerateHO()
    {
        var player = PlayerController.Instance.PlayerInfo;
        return NewKinds.Alone(GetModeConstructorSettings().GenerateHO(GetCurrentSkillLevel()), player, player.Level);
    }

    /// <summary>The mode of the next round.</summary>
    public SceneAndGUIModifier GetModifiedMode()
    {
        if (CurrentGameState.Instance.GetModel<CampaignModel>(SnowballCampaignModel.Path) is { CampaignModelData.IsActive: true } campaign && LocationData.ContainsItem(campaign.Item) is not null)
            return HOData.CurrentMode = SnowballCampaignController.CreateMode();
        var mode = GetModeConstructorSettings().ModifyHO(HOData.CurrentMode, hoSettings.Model!, GetCurrentSkillLevel());
        if (HOConstructor.Parse(mode) is not { } game) return HOConstructor.CreateClassicGame().SceneAndGUIModifiers;
        game.Validate();
        return game.SceneAndGUIModifiers;
    }

    public override IEnumerable<(string, string)> FindMistakes()
    {
        if (GameType == GameType.MiniGame && MiniGameType == MiniGameType.None) yield return (nameof(MiniGameType), "which game is it?");
        if (LocationLevels is not null)
            foreach (var missing in hoSettings.Model!.FindMissing(LocationLevels, nameof(LocationLevels))) yield return missing;
        foreach (var group in LockLevels.GroupBy(static l => l.Stars))
            foreach (var mistake in DesignRules.AtMostTwo(nameof(LockLevels), group.Count())) yield return mistake;
    }

    public int ItemsSettingGroupsCount => itemsSettings.Count;

    /// <summary>How the objects of a group are to be hidden, where that is not left to chance.</summary>
    public List<HOItemSettings> GetItemSettings(int group) =>
        IgnoreHOItemsSettings ? [] : itemsSettings.ElementAtOrDefault(group) ?? [];

    /// <summary>For editors: a new group.</summary>
    public List<HOItemSettings> AddItemSettings()
    {
        itemsSettings.Add([]);
        return itemsSettings[^1];
    }

    /// <summary>Prefers one of an object's variants from a play of the location on, for a number of plays.</summary>
    public sealed class HOItemSettings
    {
        public string Name = "", Variant = "";
        public int RepeatCount = 1, LocationPlayCount = 1;
        public bool Disabled;
    }
}
