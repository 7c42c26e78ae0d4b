using System.Text;
using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Quests;

/// <summary>What a quest takes and gives when a determined player does it, and what stood in the way.</summary>
public sealed class SimulationContext(string questName)
{
    private readonly StringBuilder log = new();
    private PlayerInfoModel? playerInfo;
    private InventoryModel? inventory;
    private Dictionary<string, int>? kills, wins;
    private SimulationContext? before;

    public SimulationContext(QuestModel quest) : this(quest.Name) { }

    public string QuestName => questName;
    public string DebugLog => log.ToString();
    public bool Valid { get; private set; }
    public SimulationDiff Diff { get; private set; } = new();

    /// <summary>Adds a line to the log.</summary>
    public void Note(string line) => log.Append('\n').Append(line);

    public void TakeSnapshotBefore()
    {
        if (before is not null) return;
        before = new SimulationContext(questName);
        before.TakeSnapshot();
    }

    public void TakeSnapshotAfter() => TakeSnapshot();

    public void TakeSnapshot()
    {
        playerInfo = (PlayerInfoModel?)PlayerController.Instance.PlayerInfo.Clone();
        inventory = PlayerController.Instance.Inventory.CloneInventory();
        kills = NPCGenerator.Instance.npcData.KillsCounts.ToDictionary(static kind => kind.Key, static kind => kind.Value.Total);
        wins = UniversalController.Instance.HOStatistics.CompletedHO.ToDictionary(static place => place.Key, static place => place.Value.Total);
        Valid = true;
    }

    public void TakeDiff()
    {
        if (before is { Valid: true } && Valid) Diff = new SimulationDiff(before.playerInfo!, playerInfo!, Held(before), Held(this), (before.kills!, kills!), (before.wins!, wins!));

        static Dictionary<string, int> Held(SimulationContext at) => at.inventory!.InventoryItems.ToDictionary(static item => item.Key, static item => item.Value.Count);
    }

    public void Invalidate()
    {
        (playerInfo, inventory, kills, wins, before, Valid) = (null, null, null, null, null, false);
        log.Clear();
    }

    public void InvalidateAll()
    {
        before?.Invalidate();
        Invalidate();
    }
}

/// <summary>What has changed for the player between two moments.</summary>
public sealed class SimulationDiff
{
    public sealed record InventoryItemDiff(bool WasAdded, int Count);

    public int Level { get; }
    public int Experience { get; }
    public int Coins { get; }
    public int Crystals { get; }
    public int Coupons { get; }

    /// <summary>Spent.</summary>
    public int Energy { get; }

    /// <summary>Seconds that the player would have waited for it.</summary>
    public float EnergyRecoveryTime { get; }
    public float EnergyRecoveryTimeSec => EnergyRecoveryTime;
    public float EnergyRecoveryTimeMin => EnergyRecoveryTime / 60;
    public float EnergyRecoveryTimeHours => EnergyRecoveryTime / 3600;

    /// <summary>By paths; what is gone is not listed.</summary>
    public Dictionary<string, InventoryItemDiff> Inventory { get; } = [];
    public Dictionary<string, InventoryItemDiff> NPCKills { get; } = [];
    public Dictionary<string, InventoryItemDiff> HOCompletes { get; } = [];

    internal SimulationDiff() { }

    internal SimulationDiff(PlayerInfoModel before, PlayerInfoModel after, Dictionary<string, int> heldBefore, Dictionary<string, int> heldAfter,
        (Dictionary<string, int> Before, Dictionary<string, int> After) kills, (Dictionary<string, int> Before, Dictionary<string, int> After) wins)
    {
        (Level, Experience) = (after.Level - before.Level, after.Experience - before.Experience);
        (Coins, Crystals, Coupons) = (after.Coins - before.Coins, after.Crystals - before.Crystals, after.Coupons - before.Coupons);
        (Energy, EnergyRecoveryTime) = (after.EnergySpent - before.EnergySpent, after.EnergyRecoveryTimeSec - before.EnergyRecoveryTimeSec);
        Compare(heldBefore, heldAfter, Inventory);
        Compare(kills.Before, kills.After, NPCKills);
        Compare(wins.Before, wins.After, HOCompletes);
    }

    private static void Compare(Dictionary<string, int> before, Dictionary<string, int> after, Dictionary<string, InventoryItemDiff> into)
    {
        foreach (var (name, count) in after) into[name] = before.TryGetValue(name, out var old) ? new(false, count - old) : new(true, count);
    }
}
