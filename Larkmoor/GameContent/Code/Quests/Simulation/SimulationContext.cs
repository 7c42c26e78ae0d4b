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
    private PlayerSnapshot? before, after;

    public SimulationContext(QuestModel quest) : this(quest.Name) { }

    public string QuestName => questName;
    public string DebugLog => log.ToString();
    public bool Valid => after is not null;
    public SimulationDiff Diff { get; private set; } = new();

    /// <summary>Adds a line to the log.</summary>
    public void Note(string line) => log.Append('\n').Append(line);

    /// <summary>Notes what the player has before the quest; only the first call does so.</summary>
    public void TakeSnapshotBefore() => before ??= new();
    public void TakeSnapshotAfter() => after = new();

    public void TakeDiff()
    {
        if (before is not null && after is not null) Diff = new(before, after);
    }

    public void InvalidateAll()
    {
        before = after = null;
        log.Clear();
    }
}

/// <summary>What the player has and has done so far.</summary>
internal sealed class PlayerSnapshot
{
    internal readonly int Level = Player.Level, Experience = Player.Experience, Coins = Player.Coins, Crystals = Player.Crystals, Coupons = Player.Coupons, EnergySpent = Player.EnergySpent;
    internal readonly float EnergyRecoveryTime = Player.EnergyRecoveryTimeSec;
    internal readonly Dictionary<string, int> Held = PlayerController.Instance.Inventory.InventoryItems.ToDictionary(static item => item.Key, static item => item.Value.Count);
    internal readonly Dictionary<string, int> Kills = NPCGenerator.Instance.npcData.KillsCounts.ToDictionary(static kind => kind.Key, static kind => kind.Value.Total);
    internal readonly Dictionary<string, int> Wins = UniversalController.Instance.HOStatistics.CompletedHO.ToDictionary(static place => place.Key, static place => place.Value.Total);

    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;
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

    /// <summary>The energy that was spent.</summary>
    public int Energy { get; }

    /// <summary>Seconds that the player would have waited for it.</summary>
    public float EnergyRecoveryTime { get; }
    public float EnergyRecoveryTimeSec => EnergyRecoveryTime;
    public float EnergyRecoveryTimeMin => EnergyRecoveryTime / 60;
    public float EnergyRecoveryTimeHours => EnergyRecoveryTime / 3600;

    /// <summary>How the count of each item in the bag has changed, by the item's path; what is gone is not listed.</summary>
    public Dictionary<string, InventoryItemDiff> Inventory { get; } = [];
    public Dictionary<string, InventoryItemDiff> NPCKills { get; } = [];
    public Dictionary<string, InventoryItemDiff> HOCompletes { get; } = [];

    internal SimulationDiff() { }

    internal SimulationDiff(PlayerSnapshot before, PlayerSnapshot after)
    {
        (Level, Experience) = (after.Level - before.Level, after.Experience - before.Experience);
        (Coins, Crystals, Coupons) = (after.Coins - before.Coins, after.Crystals - before.Crystals, after.Coupons - before.Coupons);
        (Energy, EnergyRecoveryTime) = (after.EnergySpent - before.EnergySpent, after.EnergyRecoveryTime - before.EnergyRecoveryTime);
        Compare(before.Held, after.Held, Inventory);
        Compare(before.Kills, after.Kills, NPCKills);
        Compare(before.Wins, after.Wins, HOCompletes);
    }

    private static void Compare(Dictionary<string, int> before, Dictionary<string, int> after, Dictionary<string, InventoryItemDiff> into)
    {
        foreach (var (name, count) in after) into[name] = before.TryGetValue(name, out var old) ? new(false, count - old) : new(true, count);
    }
}
