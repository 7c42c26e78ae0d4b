using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <content>Where an item can be won.</content>
public sealed partial class MapController
{
    /// <summary>The location last offered for an item. It stays the same until the item is gained.</summary>
    private static readonly Dictionary<string, LocationModel> randomLocationsCache = [];

    /// <param name="ignorePriority">Also those that hold the item without being meant to give it now.</param>
    public static List<LocationModel> FindLocationsContainingItem(string itemName, bool ignoreLevel, bool ignorePriority)
    {
        var found = new List<LocationModel>();
        foreach (var location in Instance.Locations)
        {
            if (!ignoreLevel && PlayerController.Instance.PlayerInfo.Level < location.NeededLevel) continue;
            if (UniversalController.GetPossibleRewards(location).Find(i => i.ItemName == itemName) is { } reward && (ignorePriority || reward.Prioritized)) found.Add(location);
        }
        return found.Count == 0 && !ignorePriority ? FindLocationsContainingItem(itemName, ignoreLevel, true) : found;
    }

    public static LocationModel? FindLocationContainingItem(string itemName, bool selectRandom = false, bool useCache = false) =>
        FindLocationContainingItem(itemName, selectRandom, false, useCache);

    /// <summary>One that needs nothing to be unlocked, where there is one.</summary>
    public static LocationModel? FindLocationContainingItem(string itemName, bool selectRandom, bool ignoreLevel, bool useCache)
    {
        var candidates = FindLocationsContainingItem(itemName, ignoreLevel, false);
        if (useCache && randomLocationsCache.TryGetValue(itemName, out var cached))
        {
            if (candidates.Contains(cached) && IsUnlocked(cached)) return cached;
            randomLocationsCache.Remove(itemName);
        }
        if (candidates.Count == 0) return null;
        var pick = Pick(candidates);
        if (!IsUnlocked(pick) && candidates.FindAll(IsUnlocked) is { Count: > 0 } open) pick = Pick(open);
        if (useCache) randomLocationsCache[itemName] = pick;
        return pick;

        static bool IsUnlocked(LocationModel location) => location.LocationData.GetItemsNeeded().Count == 0;
        LocationModel Pick(List<LocationModel> from) => selectRandom ? Randomizer.GetRandomElement(from)! : from[0];
    }

    public Monster? FindNPCContainingItem(string itemName) => Monsters.Find(m => m.Data is not null && m.Model!.GetAllRewards(m.Data).Exists(i => i.ItemName == itemName));

    /// <summary>A living monster that gives the item, wherever the player is.</summary>
    public static NPCModel? FindExistingNPCContainingItem(string itemName, out NPCData.NPCState? state)
    {
        foreach (var monster in NPCGenerator.Instance.npcData.NPCList)
        {
            if (!monster.IsAlive || CurrentGameState.Instance.GetModel<NPCModel>(monster.NPCPath) is not { } model) continue;
            if (!model.GetAllRewards(monster).Exists(i => i.ItemName == itemName)) continue;
            state = monster;
            return model;
        }
        state = null;
        return null;
    }

    public static NPCModel? FindExistingNPCContainingItem(string itemName) => FindExistingNPCContainingItem(itemName, out _);

    /// <summary>A monster that quests have asked for and that would give the item if it came.</summary>
    public static NPCModel? FindNonExistingNPCContainingItem(string itemName) => GameController.Instance.QuestMonstersHistory
        .Select(CurrentGameState.Instance.GetModel<NPCModel>).FirstOrDefault(model => model?.AllRewards.Exists(i => i.ItemName == itemName) is true);

    public static NPCModel? FindAnyNPCContainingItem(string itemName, out NPCData.NPCState? state) =>
        FindExistingNPCContainingItem(itemName, out state) ?? FindNonExistingNPCContainingItem(itemName);

    /// <summary>The wonder that is built of an item, or grows by it.</summary>
    /// <remarks>One whose next stage waits for the item goes before others.</remarks>
    public static MiracleOfTheWorldModel? FindMiracleContainingItem(ItemModel item) =>
        Instance.Miracles.FirstOrDefault(m => m.NextItems.Exists(i => i.Model == item)) ?? Instance.Miracles.FirstOrDefault(m => m.ItemsNeeded.Exists(i => i.Model == item) || m.UpgradeLevels.Exists(l => l.ItemsNeeded.Exists(i => i.Model == item)));

    public MapMiracle? FindMapMiracleContainingItem(ItemModel item) => FindMiracleContainingItem(item) is { } miracle ? GetMiracle(miracle) : null;
}
