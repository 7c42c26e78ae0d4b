using System.ComponentModel.DataAnnotations;
using Larkmoor.Map;
using Larkmoor.MiniGames;
using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>Somebody who lives in the town, or haunts it. Fights with monsters get harder and pay more with each victory over their kind.</summary>
[Shown(Picture = false)]
[TypeTag("Character")]
public sealed class NPCModel : DataNode
{
    public enum NPCType { Enemy = 0, Friend = 1 }

    [JsonProperty] public NPCType Type = NPCType.Friend;

    /// <summary>Player level from which it takes part.</summary>
    [JsonProperty, Range(1, int.MaxValue)] public int NeededLevel = 1;

    /// <summary>The share of a full bar of energy that a fight costs.</summary>
    [JsonProperty, Range(0, 1)] private float neededEnergyPortion = 0.1f;

    /// <summary>Seconds; 0 or less for one that stays until it is beaten.</summary>
    [JsonProperty] public float LifeTime = -1;
    [JsonProperty] private int coinsReward = 0, experienceReward = 0;
    [JsonProperty, TextId] public string HelloTextID = "";
    [JsonProperty] public List<InventoryModel.Item> ItemsReward = [];

    /// <summary>Rewards of which at most one is given, each by its chance.</summary>
    [JsonProperty] public List<InventoryModel.Item> AdditionalItemsReward = [];
    [JsonProperty] private List<InventoryModel.Item> itemsNeeded = [];
    [JsonProperty] public List<string> Skins = [];
    [JsonProperty] public MiniGameInfo? MiniGameInfo;

    private readonly SimpleModelLink<NPCGeneratorSettingsModel> npcSettings =
        SimpleModelLinkCache.Create<NPCGeneratorSettingsModel>(NPCGeneratorSettingsModel.Path);
    private readonly SimpleModelLink<PlayerInfoModel> playerInfo = SimpleModelLinkCache.Create<PlayerInfoModel>(PlayerInfoModel.Path);

    public NPCModel() { }
    public NPCModel(string nodeName) : base(nodeName) { }

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public override IReadOnlyList<IModelLink> GetLinks() => [.. itemsNeeded, .. ItemsReward, .. AdditionalItemsReward, npcSettings, playerInfo];

    public override IEnumerable<(string, string)> FindMistakes() => DesignRules.AtMostTwo(nameof(itemsNeeded), itemsNeeded.Count);

    /// <summary>The level that the player's victories have brought its kind to; none, and the number 1, before the first.</summary>
    public NPCGeneratorSettingsModel.MonsterLevel? GetCurLevel(out int levelNum)
    {
        var kills = NPCGenerator.Instance.npcData.GetMonsterKillCount(GetFullPath()).Total;
        var levels = npcSettings.Model!.MonstersLevels;
        var reached = 0;
        while (reached < levels.Count && levels[reached].KillsCount <= kills) reached++;
        levelNum = Math.Max(reached, 1);
        return reached > 0 ? levels[reached - 1] : null;
    }

    public NPCGeneratorSettingsModel.MonsterLevel? GetCurLevel() => GetCurLevel(out _);

    public int GetLevel()
    {
        GetCurLevel(out var number);
        return number;
    }

    /// <summary>What the first fight against it costs and brings, which is easier than later ones.</summary>
    internal (float EnergyPortion, int Experience) First => (neededEnergyPortion, experienceReward);

    public int NeededEnergy => playerInfo.Model!.GetEnergyCost(neededEnergyPortion, GetCurLevel()?.EnergyCoeff ?? 1);
    public int CoinsReward => GetCurLevel() is { } level ? (int)MathF.Round(level.CoinsCoeff * coinsReward) : coinsReward;
    public int ExperienceReward => GetCurLevel() is { } level ? (int)MathF.Round(level.ExpCoeff * experienceReward) : experienceReward;

    /// <summary>What a fight takes.</summary>
    public List<InventoryModel.Item> ItemsNeeded =>
        GetCurLevel() is { WeaponsCoeff: not 1 and var coefficient }
            ? itemsNeeded.ConvertAll(item => new InventoryModel.Item(item) { Count = item.Count * coefficient })
            : itemsNeeded;

    public List<InventoryModel.Item> AllRewards => [.. ItemsReward, .. AdditionalItemsReward];

    // A single monster can carry more than its kind does.
    public List<InventoryModel.Item> GetGuarantiedRewards(NPCData.NPCState? state) => [.. ItemsReward, .. state?.ItemsReward ?? []];
    public List<InventoryModel.Item> GetAdditionalRewards(NPCData.NPCState? state) => [.. AdditionalItemsReward, .. state?.AdditionalItemsReward ?? []];
    public List<InventoryModel.Item> GetAllRewards(NPCData.NPCState? state) => [.. GetGuarantiedRewards(state), .. GetAdditionalRewards(state)];

    /// <summary>Draws for each in a random order until one wins.</summary>
    public InventoryModel.Item? GetAdditionalRandomReward(NPCData.NPCState? state)
    {
        var rewards = GetAdditionalRewards(state);
        Randomizer.RandomizeList(rewards);
        return rewards.Find(static r => r.TriesPercentage > Randomizer.GetRandValue(0f, 1f));
    }

    /// <summary>What one victory gives.</summary>
    public List<InventoryModel.Item> GetAllRewardsAndUse(NPCData.NPCState? state)
    {
        var rewards = GetGuarantiedRewards(state);
        if (GetAdditionalRandomReward(state) is { } drawn) rewards.Add(drawn);
        return rewards;
    }

    /// <summary>A living monster of this kind.</summary>
    public NPCData.NPCState? GetData(string npcName, int npcID) => NPCGenerator.Instance.GetAliveData(GetFullPath(), npcName, npcID);

    public string AssetNameGUI => AssetName("_gui");
    public string AssetNameScene => AssetName("_scene");
    public string AssetNameMap => AssetName("_map");
    private string AssetName(string use) => Type == NPCType.Enemy ? Name + use : Name;

    /// <summary>The group of a monster.</summary>
    public NPCTypeModel? TypeModel => Parent as NPCTypeModel;
    public string SummonTimerName => Name + "_Summon";
    public bool IsSummonInProgress => GetLinkedTimer(SummonTimerName) is not null;
}

/// <summary>A group of monsters.</summary>
[Shown(About = false, Picture = false)]
[TypeTag("MonsterGroup")]
public sealed class NPCTypeModel : DataNode
{
    [JsonProperty] public string IconName = "";

    public string BundleName => IconName + Platformer.CurRetinaType;

    /// <summary>Whose portrait stands for all: that of the first of them.</summary>
    public string Face => NestedData.Values.FirstOrDefault(static node => node is NPCModel)?.Name ?? "";
    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
}

/// <summary>Who walks the map, and what monsters' levels change.</summary>
[TypeTag("Walkers")]
public sealed class NPCGeneratorSettingsModel() : DataNode("NPCGeneratorSettings")
{
    public const string Path = "Settings.NPCGeneratorSettings";

    /// <summary>So many monsters come by themselves.</summary>
    [JsonProperty] public int RandomMonstersCount;
    [JsonProperty] public int MaxMonstersCount;
    [JsonProperty] public float RandomRespawnDelay = 10;

    // Citizens of each look
    [JsonProperty] public int Man01Count, Man02Count, Woman01Count, Woman02Count;

    /// <summary>The levels that kinds of monsters can reach, by rising numbers of victories.</summary>
    [JsonProperty] public List<MonsterLevel> MonstersLevels = [];

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;

    public override IEnumerable<(string, string)> FindMistakes() =>
        DesignRules.Rising(nameof(MonstersLevels), nameof(MonsterLevel.KillsCount), MonstersLevels.Select(static l => l.KillsCount));

    /// <summary>The looks of all citizens.</summary>
    public List<string> GetCitizens() =>
        [.. Enumerable.Repeat("Man01", Man01Count), .. Enumerable.Repeat("Man02", Man02Count),
         .. Enumerable.Repeat("Woman01", Woman01Count), .. Enumerable.Repeat("Woman02", Woman02Count)];

    public sealed class MonsterLevel
    {
        /// <summary>The number of victories over a kind of monster from which on it has this level.</summary>
        public int KillsCount;
        public float EnergyCoeff = 1;
        public int WeaponsCoeff = 1;
        public float ExpCoeff = 1, CoinsCoeff = 1;

        /// <summary>What another try after a lost fight costs.</summary>
        public int DeathReplayPrice;

        /// <summary>Seconds that calling such a monster takes.</summary>
        public float SummonTime = 300;
        public int SummonSpeedUpPrice = 1;
        public ItemModel.PriceType SpeedUpPriceType = ItemModel.PriceType.Crystals;
        public int BattleRoundsCount = 1;
    }
}
