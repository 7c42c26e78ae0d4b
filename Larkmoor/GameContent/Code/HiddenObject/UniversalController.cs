using Larkmoor.Economy;
using Larkmoor.Events;
using Larkmoor.Map;
using Larkmoor.MiniGames;
using Larkmoor.Models;

namespace Larkmoor.HiddenObject;

/// <summary>
/// Leads through a visit to a location: it is mounted, which decides what its next round is like, launched, played and paid for. Whoever plays
/// learns here where.
/// </summary>
public sealed partial class UniversalController : BaseLogicController
{
    private static UniversalController? instance;

    public static UniversalController Instance => instance ??= new UniversalController();

    public LocationModel? CurrentLocationModel { get; set; }

    /// <summary>The place on the map that it lies in, if any.</summary>
    public SectorModel? CurrentSectorModel { get; set; }

    /// <summary>Where that stands: rewards burst out there.</summary>
    public Vector3 SectorPosition;

    /// <summary>The running round; none outside of one.</summary>
    public BaseGame? Game { get; set; }

    /// <summary>The controller of the mounted mini-game.</summary>
    public IMiniGameController? miniGameController;
    public HOSettingsModel HOSettings { get; } = CurrentGameState.Instance.GetModel<HOSettingsModel>(HOSettingsModel.Path)!;

    public HOStatisticsData HOStatistics { get; } =
        CurrentGameState.Instance.GenericDataStorage.GetSafeData(HOStatisticsData.DataTypeName, static () => new HOStatisticsData());

    public LocationData? CurrentLocationData => CurrentLocationModel?.LocationData;
    public string CurrentSectorName => CurrentSectorModel?.Name ?? "";

    /// <summary>The mode of the location's next round. Setting it without a location does nothing.</summary>
    public SceneAndGUIModifier? HOSceneAndGUIModifier
    {
        get => CurrentLocationModel?.HOData.CurrentMode;
        set => CurrentLocationModel?.HOData.CurrentMode = value;
    }

    /// <summary>Whether the location is played against time.</summary>
    public bool IsTimeRemaining => !GlobalModifiers.EndlessTime && CurrentLocationModel?.GetTimeForCurrentLevel() > 0;

    public GameType GameType => CurrentLocationModel?.GameType ?? (miniGameController is null ? GameType.None : GameType.MiniGame);
    public MiniGameType MiniGameType =>
        CurrentLocationModel is { GameType: GameType.MiniGame } location ? location.MiniGameType : miniGameController?.MiniGameType ?? MiniGameType.None;

    public HOSettingsModel.HOSkillLevel GetSkillLevel(int points) => HOSettings.GetCurrentSkillLevel(points);
    public int GetHighSkillPoints(int points) => HOSettings.GetHighSkillPoints(points);
    public int GetLowSkillPoints(int points) => HOSettings.GetLowSkillPoints(points);
    public int GetCurrentSkillPoints() => CurrentLocationModel?.HOData.Points ?? 0;
    public HOSettingsModel.HOSkillLevel GetCurrentSkillLevel() => GetSkillLevel(GetCurrentSkillPoints());

    /// <summary>What the mounted location pays at its stars; none when the design has nothing for them.</summary>
    public HOSettingsModel.LocationLevel? GetCurrentLocationLevel() => GetLocationLevel(GetCurrentSkillLevel().Stars);

    private HOSettingsModel.LocationLevel? GetLocationLevel(int stars) => CurrentLocationModel?.GetLocationLevelsSettings().GetCurrentLocationLevel(stars);

    /// <summary>What is given once when the location rises above so many stars.</summary>
    public List<InventoryModel.Item> GetRewardsForLevel(int stars) => GetLocationLevel(stars)?.Rewards ?? [];

    /// <summary>The energy that a play costs this player now.</summary>
    public static int GetLocationEnergyCost(LocationModel location) =>
        Math.Max((int)MathF.Round(location.NeededEnergy * GlobalModifiers.EnergyPrice), 0);

    /// <summary>Makes a location the one that is played next, with the sector that it lies in.</summary>
    public void MountLocationAndSectorModelByLocationModel(LocationModel location) =>
        MountLocationAndSectorModelByLocationModel(location, MapController.FindMapSectorContainingLocation(location)?.Transform.Position ?? Vector3.Zero);

    public void MountLocationAndSectorModelByLocationModel(LocationModel location, Vector3 position)
    {
        MountSectorModel(MapController.FindSectorModelContainingLocation(location.GetFullPath()), position);
        MountLocationModel(location);
    }

    public void MountSectorModel(SectorModel? sector, Vector3 position) => (CurrentSectorModel, SectorPosition) = (sector, position);

    /// <summary>Draws what the next round can bring. That counts once the round is won; whoever only looks may look again.</summary>
    public void MountLocationModel(LocationModel location)
    {
        CurrentLocationModel = location;
        location.LocationData.CloneItems();
        if (NeedsInit(location)) InitLocation();
        if (location.GameType == GameType.MiniGame)
        {
            miniGameController = MiniGameControllerFactory.Create(location.MiniGameType);
            miniGameController?.MountLocation(location);
            HOSceneAndGUIModifier = null;
        }
        else if (location.GameType == GameType.HO) HOSceneAndGUIModifier = location.GetModifiedMode();
        FillUpRewardSlots();
    }

    private static bool NeedsInit(LocationModel location) => location.HOData.ModeLifeTime == 0 || location switch
    {
        { GameType: GameType.HO } => location.HOData.CurrentMode is null,
        { GameType: GameType.MiniGame, MiniGameType: MiniGameType.Mahjong } => location.HOData.Layout.Length == 0,
        _ => true,
    };

    /// <summary>A mode has served for one more round; when its time is over, the next one is drawn.</summary>
    private void InitLocation()
    {
        var location = CurrentLocationModel!;
        var data = location.HOData;
        data.ModeLifeTime--;
        if (location.GameType == GameType.HO)
        {
            if (data is { ModeLifeTime: >= 1, GenerateHO: false }) return;
            if (data.ModeLifeTime <= 0) (data.ModeLifeTime, data.GenerateHO) = (1, false);
            data.CurrentMode = location.GenerateHO();
        }
        else if (location.MiniGameType == MiniGameType.Mahjong && (data.ModeLifeTime < 1 || data.Layout.Length == 0))
            (data.ModeLifeTime, data.Layout) = (1, MahjongSettingsModel.RandomLayoutName);
    }

    private void FillUpRewardSlots() => CurrentLocationData!.SetupSlots(GetRewardSlots(GetCurrentLocationLevel()));

    private List<InventoryModel.Item> GetRewardSlots(HOSettingsModel.LocationLevel? level) => level is null ? []
        : HOSlotItemsFilling.GetSlotItems(GetPossibleSlots(CurrentLocationData!), level, guaranteed: GameType == GameType.MiniGame);

    private static List<InventoryModel.Item> GetPossibleSlots(LocationData data) => data.ContainingItems.FindAll(GameController.Instance.ContainsItemsHistory);

    /// <summary>The items that rounds in a location can bring.</summary>
    public static List<InventoryModel.Item> GetPossibleRewards(LocationModel location) => GetPossibleSlots(location.LocationData);

    /// <summary>The items that this round can bring.</summary>
    public List<InventoryModel.Item> GetRewardSlotItems() => CurrentLocationData?.GetRewardSlotItems() ?? [];

    private void UseRewardSlots() => GetRewardSlotItems().ForEach(static item => item.Use());

    /// <summary>Goes to the scene of the mounted location; false when there is none to go to.</summary>
    public bool LaunchScene(bool tutorial)
    {
        if (CurrentLocationModel is not null) SendLaunchEvent("Started");
        RoadCampaignOrchestra.OnGameStarted(CurrentLocationModel);
        AwaitLevel();
        var launched = GameType switch
        {
            GameType.HO => HOController.Instance.LaunchScene(tutorial),
            GameType.MiniGame => miniGameController?.LaunchScene() is true,
            _ => false,
        };
        if (launched) return true;
        LevelsManager.OnLevelLoaded -= LevelLoaded;
        HasLaunched = false;
        return false;
    }

    /// <summary>Starts a battle, or starts the running one over; false when that cannot be.</summary>
    public bool LaunchBattle(NPCData.NPCState monster, bool reload)
    {
        if (reload) LevelEnds();
        MountLocationModel(CurrentGameState.Instance.GetModel<LocationModel>("Locations.MemoryCards")!);
        miniGameController?.BaseInfo = CurrentGameState.Instance.GetModel<NPCModel>(monster.NPCPath)?.MiniGameInfo;
        if (reload)
        {
            AwaitLevel();
            return InstancesManager.LevelsManager?.ReloadLevel() is true;
        }
        RoadCampaignOrchestra.OnGameStarted(monster);
        return LaunchScene(false);
    }

    /// <summary>The mounted location is open or on its way: whoever went there has paid for it.</summary>
    public bool HasLaunched { get; private set; }

    private void AwaitLevel()
    {
        HasLaunched = true;
        LevelsManager.OnLevelLoaded -= LevelLoaded;
        LevelsManager.OnLevelLoaded += LevelLoaded;
    }

    private void LevelLoaded(LevelsManager.Level level)
    {
        LevelsManager.OnLevelLoaded -= LevelLoaded;
        LevelsManager.OnLevelStartEnding += LevelEnds;
        LevelsManager.OnLevelEnding += LevelEnds;  // the only one of them without a cover
    }

    /// <summary>Ends the round with its scene, whether it was played to its end or left, and lets time run as usual again.</summary>
    private void LevelEnds()
    {
        LevelsManager.OnLevelStartEnding -= LevelEnds;
        LevelsManager.OnLevelEnding -= LevelEnds;
        HasLaunched = false;
        Game?.ResumeGame();
        Game?.Dispose();
        Clock.Scale = 1;
        Game = null;
        miniGameController = null;
        MiniGameControllerFactory.DisposeCurrent();
        InstancesManager.Save(true);
    }

    private void SendLaunchEvent(string what) => Analytics.SendEvent("LaunchScene",
    [
        ("GameType", GameType.ToString()), ("Name", CurrentLocationModel?.Name ?? ""), ("Event", what), .. PlayerController.Instance.Balances,
        ("RoadMode", RoadCampaignOrchestra.IsRoadMode(CurrentLocationModel)),
    ]);

    protected override void InternalDispose()
    {
        LevelsManager.OnLevelLoaded -= LevelLoaded;
        LevelsManager.OnLevelStartEnding -= LevelEnds;
        LevelsManager.OnLevelEnding -= LevelEnds;
        instance = null;
    }
}
