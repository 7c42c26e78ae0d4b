using System.ComponentModel.DataAnnotations;
using Larkmoor.DailyQuests;
using Larkmoor.Economy;
using Larkmoor.Models;
using Newtonsoft.Json;

namespace Larkmoor.Guilds;

/// <summary>A tournament as it is written: its tasks and its prizes. When it takes place the host's calendar says.</summary>
[TypeTag("Tournament")]
[Shown(About = false, Picture = false)]
public sealed class QuestSet : DataNode, IModelLink
{
    [JsonProperty, PathTo(typeof(RewardLevelCollection))] public string rewardLevelCollectionPath = "";

    /// <summary>What each member gets, in the order of the places in which their guild can end.</summary>
    [JsonProperty] public List<List<InventoryModel.Item>> GuildRewards = [[], [], []];

    /// <summary>In the order in which they are drawn; a task's place here is its id.</summary>
    [JsonProperty, PathTo(typeof(QuestSetItem))] public List<string> QuestNames = [];
    [JsonProperty] public List<DateTimeInterval> DateTimeIntervals = [];

    /// <summary>How many tasks a player has at once.</summary>
    [JsonProperty, Range(1, 10)] public int MaxQuests = 4;

    // What guilds without a prize get falls with their place along this curve.
    [JsonProperty] public float k = 1_305_000, p = -1.2f, m = 8000;

    public RewardLevelCollection? rewardLevelCollection { get; private set; }

    /// <summary>In milliseconds, UTC. The end lies outside.</summary>
    public sealed class DateTimeInterval
    {
        public long Start, End;

        [JsonIgnore] public long StartTicks => Start * TimeSpan.TicksPerMillisecond;
        [JsonIgnore] public long EndTicks => End * TimeSpan.TicksPerMillisecond;
        public bool IsInside(long time) => time >= Start && time < End;
    }

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public override IReadOnlyList<IModelLink> GetLinks() => [this, .. GuildRewards.SelectMany(static r => r)];
    public string GetLinkPath() => rewardLevelCollectionPath;
    public void SetLinkedModel(DataNode? model) => rewardLevelCollection = model as RewardLevelCollection;

    protected override void InitClone(DataNode clone)
    {
        base.InitClone(clone);
        ((QuestSet)clone).rewardLevelCollection = rewardLevelCollection;
    }

    public string Title => LocalizationManager.GetLocalizedString(GetDefaultLocalizationID(), true);
    public List<RewardLevelCollection.RewardLevel> RewardLevels => rewardLevelCollection?.RewardLevels ?? [];

    /// <param name="guildPlace">Counted from 1; 0 without a place.</param>
    public int GetEnergyReward(int guildPlace)
    {
        var hundreds = MathF.Round((m + k * MathF.Pow(guildPlace, p)) / 100);
        return float.IsFinite(hundreds) ? (int)hundreds * 100 : 0;
    }
}

/// <summary>One task of a tournament, and the cups that it brings.</summary>
[TypeTag("TournamentTask")]
[Shown(About = false, Picture = false)]
public sealed class QuestSetItem : DataNode, IObserver
{
    [JsonProperty] public MiniQuest? MiniQuest;
    [JsonProperty] public int Points;

    /// <summary>What another task in its place costs.</summary>
    [JsonProperty] public int ReplacePrice = 10;

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public override IReadOnlyList<IModelLink> GetLinks() => MiniQuest?.GetLinks() ?? [];
    public bool OnNotify(object? o, GameController.EventType eventType) => MiniQuest!.OnNotify(o, eventType);
    public string Title => LocalizationManager.GetLocalizedString(GetDefaultLocalizationID(), true);
    public bool Available => MiniQuest!.Available;
    public bool WithOnWardButton => MiniQuest!.WithOnWardButton;

    public int Target => MiniQuest!.Target;
    public SpriteCollection? Atlas => MiniQuest!.Atlas;
    public string SpriteName => MiniQuest!.SpriteName;
    public bool UseBundle => MiniQuest!.UseBundle;
    public string BundleName => MiniQuest!.BundleName;
    public DailyQuestData DailyQuestData => MiniQuest!.DailyQuestData;

    public void Init() => MiniQuest!.Init(this);
    public void Start() => MiniQuest!.Start();
    public void Continue() => MiniQuest!.Continue();
    public void Stop() => MiniQuest!.Stop();
    public void Complete() => MiniQuest!.Complete();
    public bool IsDone() => MiniQuest!.IsDone();
    public bool IsRewardReceived() => MiniQuest!.IsRewardReceived();

    public override IEnumerable<(string, string)> FindMistakes() => MiniQuest is null ? [(nameof(MiniQuest), "nothing says what counts")] : [];
}

/// <summary>What a player's own cups bring, step by step.</summary>
[TypeTag("PrizeLadder")]
public sealed class RewardLevelCollection : DataNode
{
    [JsonProperty] public List<RewardLevel> RewardLevels = [];

    public sealed class RewardLevel
    {
        public int Points;
        public List<InventoryModel.Item> Rewards = [], VipRewards = [];
    }

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public override IReadOnlyList<IModelLink> GetLinks() => [.. RewardLevels.SelectMany(static level => level.Rewards.Concat(level.VipRewards))];
    public override IEnumerable<(string, string)> FindMistakes() => DesignRules.Rising(nameof(RewardLevels), nameof(RewardLevel.Points), RewardLevels.Select(static l => l.Points));
}

public static class QuestSetRootNode
{
    public const string Path = "QuestSets";

    /// <summary>When a tournament takes place, as the host tells: interval by interval, in milliseconds.</summary>
    public sealed class EndDateContainer
    {
        public string Name = "";
        public List<long> Starts = [], Ends = [];
    }
}
