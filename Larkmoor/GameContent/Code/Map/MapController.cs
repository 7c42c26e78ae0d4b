using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.MiniGames;
using Larkmoor.Models;
using Larkmoor.Quests;

namespace Larkmoor.Map;

/// <summary>
/// Knows what stands and walks in the town, where things can be won, and leads the player there. The town's objects register themselves; all of them
/// go with their scene.
/// </summary>
public sealed partial class MapController : BaseLogicController
{
    /// <summary>Where needed items are looked for.</summary>
    public enum SearchMethod { Locations = 0, NPC = 1 }

    /// <summary>In place of a location: the whole sector is meant.</summary>
    public const string WholeSector = "#SECTOR#";

    private static MapController? instance;

    /// <summary>Waits until the windows that greet the player have gone. Meanwhile nothing else is shown.</summary>
    public static InventoryModel.Item? ItemToFind { get; set; }

    private List<LocationModel>? locations;
    private IReadOnlyList<SectorModel>? sectors;
    private IReadOnlyList<MiracleOfTheWorldModel>? miracles;

    public static MapController Instance => instance ??= new MapController();
    public static bool IsExists => instance is not null;

    public readonly List<MapSector> MapSectors = [];
    public readonly List<Monster> Monsters = [];
    public readonly List<FriendCitizen> FriendCitizens = [];
    public readonly List<MapMiracle> MapMiracles = [];
    public MapCastle? Castle;

    public IReadOnlyList<SectorModel> Sectors => sectors ??= CurrentGameState.Instance.GetAllModelsInGroup<SectorModel>("Map");
    public IReadOnlyList<LocationModel> Locations => locations ??= [.. from sector in Sectors from link in sector.LocationModels where link.Model is not null select link.Model];
    public IReadOnlyList<MiracleOfTheWorldModel> Miracles => miracles ??= CurrentGameState.Instance.GetAllModelsInGroup<MiracleOfTheWorldModel>("Miracles");

    private MapController()
    {
        LevelsManager.OnLevelEnding += Forget;
        InterfaceActivator.OnWindowsSequenceEnded += OnSequenceEnded;
    }

    public void Init() => PlayerController.Instance.Inventory.OnInventoryItemAdded += OnItemAdded;

    private static void OnItemAdded(InventoryModel.Item item, int count, bool fromShop) => randomLocationsCache.Remove(item.ItemName);

    private void Forget()
    {
        MapSectors.Clear();
        Monsters.Clear();
        FriendCitizens.Clear();
        MapMiracles.Clear();
        Castle = null;
    }

    // Later: all who listen to the same event are to know that the player looks for something.
    private static void OnSequenceEnded(bool fromPause) => InstancesManager.ExecuteMethodDelayed(1, FindItem);

    /// <summary>Leads the player to the item that was asked for outside the town, once the cover and the greeting windows have gone.</summary>
    private static void FindItem()
    {
        if (ItemToFind is not { } item) return;
        if (LevelsManager.IsLevelLoading)
        {
            InstancesManager.ExecuteMethodDelayed(1, FindItem);
            return;
        }
        ItemToFind = null;
        FindItemConditionGUI.FindItem(item, null, true);
    }

    protected override void InternalDispose()
    {
        LevelsManager.OnLevelEnding -= Forget;
        InterfaceActivator.OnWindowsSequenceEnded -= OnSequenceEnded;
        Forget();
        randomLocationsCache.Clear();
        MapMiracle.ForgetTimers();
        instance = null;
    }

    public static SectorModel? GetSectorModel(string sectorName) => CurrentGameState.Instance.GetModel<SectorModel>($"Map.{sectorName}");
    public static NPCModel? GetNPCModel(string group, string name) => CurrentGameState.Instance.GetModel<NPCModel>($"NPC.Enemies.{group}.{name}");
    public static ItemModel? GetItemModel(InventoryModel.Item item) => CurrentGameState.Instance.GetModel<ItemModel>(item.ItemName);

    /// <summary>The player level at which the first of its locations opens.</summary>
    public static int GetSectorLevel(SectorModel sector)
    {
        var level = int.MaxValue;
        foreach (var location in sector.LocationModels) level = Math.Min(level, location.Model?.NeededLevel ?? level);
        return level;
    }

    public static SectorModel? FindSectorModelContainingLocation(string locationPath) =>
        Instance.Sectors.FirstOrDefault(s => s.LocationModels.Exists(l => l.Path == locationPath));

    public static MapSector? FindMapSectorContainingLocation(string locationPath) =>
        IsExists && FindSectorModelContainingLocation(locationPath) is { } sector ? Instance.GetSector(sector.Name) : null;

    public static MapSector? FindMapSectorContainingLocation(LocationModel location) => FindMapSectorContainingLocation(location.GetFullPath());

    public static bool IsLocationAvailable(LocationModel location) =>
        PlayerController.Instance.PlayerInfo.Level >= location.NeededLevel && location.LocationData.GetItemsNeeded().Count == 0;

    /// <summary>Whether there is something to play.</summary>
    public static bool IsLocationWithGame(LocationModel location) => location.GameType switch
    {
        GameType.HO => true,
        GameType.MiniGame => location.MiniGameType is not (MiniGameType.None or MiniGameType.MemoryCards),
        _ => false,
    };

    public MapSector? GetSector(string name) => MapSectors.Find(s => s.SectorName == name);

    public List<Monster> GetMonsters(string name) => Monsters.FindAll(m => m.NPCName == name);
    public List<Monster> GetMonsters(NPCModel model) => Monsters.FindAll(m => m.Model?.GetFullPath() == model.GetFullPath());

    /// <param name="id">-1 for the first one.</param>
    public Monster? GetMonster(string name, int id = -1) => GetMonsters(name).Find(m => id == -1 || m.Data?.ID == id);

    /// <param name="name">Empty for the kind's own name.</param>
    public Monster? GetMonster(NPCModel model, string name, int id)
    {
        if (name.Length == 0) name = model.Name;
        return GetMonsters(model).Find(m => id == -1 || m.Data?.ID == id && m.Data.NPCName == name);
    }

    public MapMiracle? GetMiracle(string miracleName) => MapMiracles.Find(m => m.miracleName == miracleName);
    public MapMiracle? GetMiracle(MiracleOfTheWorldModel model) => GetMiracle(model.Name);

    /// <summary>Takes those out of the streets who are no friends any more.</summary>
    public void UpdateFriendCitizens(List<FriendCitizensGenerator.FriendCitizenData> friendData)
    {
        for (var i = FriendCitizens.Count - 1; i >= 0; i--)
            if (FriendCitizens[i].FriendDataForCitizen is { } record && !friendData.Contains(record)) FriendCitizens[i].RemoveCitizen();
    }

    /// <summary>Monsters, and the friends they are after, stand still while one of them is looked at.</summary>
    public void PauseNPCs()
    {
        Monsters.ForEach(static m => m.Pause());
        FriendCitizens.ForEach(static f => f.Pause());
    }

    public void UnPauseNPCs()
    {
        Monsters.ForEach(static m => m.UnPause());
        FriendCitizens.ForEach(static f => f.UnPause());
    }

    /// <summary>Defeats a monster as a fight would, without one. Its reward is there at once.</summary>
    public static void SimulateMonsterAttack(NPCModel model)
    {
        if (NPCGenerator.Instance.GetAliveData(model.GetFullPath(), "") is not { } state) return;
        var (player, inventory) = (PlayerController.Instance.PlayerInfo, PlayerController.Instance.Inventory);
        foreach (var needed in model.ItemsNeeded) inventory.RemoveInventoryItem(needed.ItemName, needed.Count, ResourceAnalytics.ItemSpentType.Unknown);
        player.Experience += (int)MathF.Round(model.ExperienceReward * GlobalModifiers.MonsterXPReward);
        player.Coins += (int)MathF.Round(model.CoinsReward * GlobalModifiers.MonsterCoinsReward);
        foreach (var reward in model.GetAllRewardsAndUse(state)) inventory.AddInventoryItem(reward.ItemName, 1, false);
        state.MonsterState = Monster.State.ShouldBeRemoved;
        NPCGenerator.Instance.KillMonster(model);
        NPCGenerator.Instance.npcData.CleanUp();
        GameController.Instance.Notify(model, GameController.EventType.MonsterKilled);
    }
}
