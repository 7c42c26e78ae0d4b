using Larkmoor.Models;
using Newtonsoft.Json;

namespace Larkmoor.Map;

/// <summary>The player's monsters, and how many of each kind have been beaten.</summary>
[JsonObject(MemberSerialization.OptIn)]
[TypeTag("Monsters")]
public sealed class NPCData
{
    public const string DataTypeName = "NPCData";

    /// <summary>In the order in which they came.</summary>
    [JsonProperty] public List<NPCState> NPCList = [];

    /// <summary>How many monsters of each kind were beaten, by the path of the kind.</summary>
    [JsonProperty] public Dictionary<string, KillStat> KillsCounts = [];

    /// <summary>Empty at first, and kept from then on.</summary>
    public KillStat GetMonsterKillCount(string npcPath)
    {
        if (!KillsCounts.TryGetValue(npcPath, out var stat)) KillsCounts[npcPath] = stat = new KillStat();
        return stat;
    }

    public int GetAllMonsterKillsCount() => KillsCounts.Values.Sum(static stat => stat.Total);

    /// <summary>Adds a monster, with a number if another one has its name.</summary>
    public void AddState(NPCState state)
    {
        RenameState(state, state.NPCName);
        NPCList.Add(state);
    }

    /// <param name="name">Empty for the kind's own.</param>
    public void RenameState(NPCState state, string name)
    {
        if (name.Length == 0) name = DataNode.GetDataNodeNameFromPath(state.NPCPath);
        state.ID = NPCList.Where(s => s.NPCName == name).Select(static s => s.ID).DefaultIfEmpty().Max() + 1;
        state.NPCName = name;
    }

    public void KillNPC(string npcPath)
    {
        var stat = GetMonsterKillCount(npcPath);
        stat.Total++;
        stat.Relative++;
        foreach (var quest in stat.CustomCounters.Keys.ToArray()) stat.CustomCounters[quest]++;
    }

    /// <summary>Forgets those that are gone for good.</summary>
    public void CleanUp() => NPCList.RemoveAll(static state => state.MonsterState == Monster.State.ShouldBeRemoved);
    public void Clear() => NPCList.Clear();

    /// <summary>A copy that may be changed without the player noticing.</summary>
    public NPCData Clone() => new()
    {
        NPCList = NPCList.ConvertAll(static state => state.Clone()),
        KillsCounts = KillsCounts.ToDictionary(static kind => kind.Key, static kind => kind.Value.Clone()),
    };

    /// <summary>One monster.</summary>
    public sealed class NPCState
    {
        public string NPCPath = "", NPCName = "";

        /// <summary>Its number among those of the same name, from 1 on.</summary>
        public int ID;

        /// <summary>Whether the monster was on the map before, and comes back to where it was.</summary>
        public bool IsRespawned;
        public Monster.State MonsterState;

        /// <summary>Sent away during its fight: it goes once that is lost or paid.</summary>
        public bool IsLeaving;

        /// <summary>Leads to the timer of one that does not stay for ever.</summary>
        public TimerLinkData? LifeTimerLink;

        /// <summary>What it leaves, decided when it was beaten.</summary>
        public List<DropData>? DropList;

        // What it gives beyond its kind.
        public List<InventoryModel.Item>? ItemsReward, AdditionalItemsReward;
        [JsonProperty] private SerializedVector3 position;

        /// <summary>A copy without the timer and the things that it has left, which belong to the monster on the map.</summary>
        public NPCState Clone() => new()
        {
            NPCPath = NPCPath, NPCName = NPCName, ID = ID, IsRespawned = IsRespawned, MonsterState = MonsterState, IsLeaving = IsLeaving, position = position,
            ItemsReward = ItemsReward?.ConvertAll(static item => (InventoryModel.Item)item.Clone()),
            AdditionalItemsReward = AdditionalItemsReward?.ConvertAll(static item => (InventoryModel.Item)item.Clone()),
        };

        [JsonIgnore] public bool IsAlive => MonsterState is not (Monster.State.Dead or Monster.State.ShouldBeRemoved);
        [JsonIgnore] public Vector3 Position { get => position; set => position = SerializedVector3.FromVector3(value); }
    }

    public sealed class DropData
    {
        /// <summary>The item's path.</summary>
        public string Type = "";
        public int Count;
    }

    /// <summary>Counts victories over a kind of monster, and rounds won in a place.</summary>
    public sealed class KillStat
    {
        public int Total, Relative;

        /// <summary>Counters of quests, by the quests' names.</summary>
        public Dictionary<string, int> CustomCounters = [];

        public KillStat Clone() => new() { Total = Total, Relative = Relative, CustomCounters = new(CustomCounters) };

        public void Increment()
        {
            Total++;
            Relative++;
            foreach (var name in CustomCounters.Keys) CustomCounters[name]++;
        }
    }
}
