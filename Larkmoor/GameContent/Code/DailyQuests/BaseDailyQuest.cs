/*
 * Describes the daily tasks, the shell that repeats and the settings they share. A BaseDailyQuest
 * keeps rewards and drawing rules but counts nothing itself: its MiniQuest does that, and most
 * members only pass the call on. RepeatedDailyQuest reads its target and level from a pearl
 * MiniQuest and picks its pay by that level. DailyQuestController calls Init on enabled quests
 * first, then starts, continues or stops them as the days change. DailyQuestSettings also keeps
 * the clock of the pass.
 */
using Larkmoor.Economy;
using Larkmoor.Models;
using Newtonsoft.Json;

namespace Larkmoor.DailyQuests;

public enum ResetIntervalType
{
    /// <summary>Another takes its place when it is done.</summary>
    Daily = 0,

    /// <summary>Always there; each time it is done it asks for more.</summary>
    Repeated = 1,
}

/// <summary>A small task for the day.</summary>
[TypeTag("DailyQuest")]
[Shown(About = false, Picture = false)]
public class BaseDailyQuest : DataNode, IObserver
{
    public const string DataPath = "DailyQuests";

    [JsonProperty] public ResetIntervalType ResetInterval;
    [JsonProperty] public List<InventoryModel.Item> Rewards = [];
    [JsonProperty] public bool Enabled = true;
    [JsonProperty] public MiniQuest? MiniQuest;

    /// <summary>How often it lies among those that are drawn.</summary>
    [JsonProperty] public int PoolCount = 1;

    public BaseDailyQuest() { }
    public BaseDailyQuest(string name) : base(name) { }

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    /// <summary>
    /// MiniQuest may still be missing here, and then only the rewards are linked.
    /// </summary>
    public override IReadOnlyList<IModelLink> GetLinks() => [.. Rewards, .. MiniQuest?.GetLinks() ?? []];

    /// <summary>
    /// True tells DailyQuestController that this event has completed the task; it asks only tasks
    /// that are not done yet.
    /// </summary>
    public virtual bool OnNotify(object? o, GameController.EventType eventType) => MiniQuest!.OnNotify(o, eventType);
    public virtual string Title => LocalizationManager.GetLocalizedString(GetDefaultLocalizationID(), true);
    public virtual int Target => MiniQuest!.Target;
    public virtual bool IsDone() => MiniQuest!.IsDone();
    public virtual void Complete() => MiniQuest!.Complete();

    public string SpriteCollectionName => MiniQuest!.SpriteCollectionName;
    public SpriteCollection? Atlas => MiniQuest!.Atlas;
    public string SpriteName => MiniQuest!.SpriteName;
    public bool UseBundle => MiniQuest!.UseBundle;
    public string BundleName => MiniQuest!.BundleName;
    public bool Available => MiniQuest!.Available;
    public bool WithOnWardButton => MiniQuest!.WithOnWardButton;
    public DailyQuestData DailyQuestData => MiniQuest!.DailyQuestData;
    public bool IsRewardReceived() => MiniQuest!.IsRewardReceived();

    /// <summary>
    /// Gives the MiniQuest its owner. DailyQuestController does this in its constructor, before any
    /// Start or Continue.
    /// </summary>
    public void Init() => MiniQuest!.Init(this);
    public void Start() => MiniQuest!.Start();
    public void Continue() => MiniQuest!.Continue();
    public void Stop() => MiniQuest!.Stop();

    public override IEnumerable<(string, string)> FindMistakes()
    {
        if (MiniQuest is null) yield return (nameof(MiniQuest), "nothing says what counts");
        // Only enabled daily tasks need Rewards; the shell pays from RewardsByLevels instead.
        if (ResetInterval == ResetIntervalType.Daily && Enabled && Rewards.Count == 0) yield return (nameof(Rewards), "it pays nothing");
    }
}

/// <summary>The shell: it opens for pearls, pays, and asks for more.</summary>
[TypeTag("PearlQuest")]
public sealed class RepeatedDailyQuest : BaseDailyQuest
{
    /// <summary>What the shell pays at each of its levels; the last entry serves all levels beyond.</summary>
    [JsonProperty] public List<List<InventoryModel.Item>> RewardsByLevels = [];

    /// <summary>
    /// The same object as MiniQuest, under its own type. It is set in Deserialized, so Target,
    /// Level and Reset can be used only after that.
    /// </summary>
    private FindItemWithDestroyMiniQuest? pearlsQuest;

    public RepeatedDailyQuest() => MiniQuest = new FindItemWithDestroyMiniQuest();
    public RepeatedDailyQuest(string nodeName) : base(nodeName) => MiniQuest = new FindItemWithDestroyMiniQuest();

    public override int Target => pearlsQuest!.TargetCounter;
    public int Level => pearlsQuest!.Level;
    public List<InventoryModel.Item> CurRewards => OfLevel(RewardsByLevels, Level);

    public void Reset() => pearlsQuest!.Reset();

    /// <summary>
    /// Levels count from 1 and the list from 0. With three entries, level 1 gives entry 0, and
    /// level 5 gives Min(5, 3) - 1 = 2, the last. Level 0 or an empty list gives no rewards. The
    /// inner list is returned itself, not copied, so a caller that changes it changes the design.
    /// </summary>
    public static List<InventoryModel.Item> OfLevel(List<List<InventoryModel.Item>> rewards, int level) =>
        level <= 0 || rewards.Count == 0 ? [] : rewards[Math.Min(level, rewards.Count) - 1];

    public override IReadOnlyList<IModelLink> GetLinks() => [.. base.GetLinks(), .. RewardsByLevels.SelectMany(static r => r)];

    protected override void Deserialized()
    {
        // Taken after loading, as the data may have put another object in MiniQuest than the
        // constructor did.
        pearlsQuest = MiniQuest as FindItemWithDestroyMiniQuest;
        base.Deserialized();
    }

    public override IEnumerable<(string, string)> FindMistakes()
    {
        if (MiniQuest is not FindItemWithDestroyMiniQuest) yield return (nameof(MiniQuest), "only pearls open the shell");
        if (RewardsByLevels.Count == 0) yield return (nameof(RewardsByLevels), "it pays nothing");
        // The exchange queue holds each quest PoolCount times, so 0 keeps the shell out of the
        // draw. It comes in through UpdateRepeatedQuest.
        if (PoolCount != 0) yield return (nameof(PoolCount), "it would be drawn like the others: write 0");
    }
}

/// <summary>Rules of the daily tasks.</summary>
[TypeTag("DailyQuestSettings")]
public sealed class DailyQuestSettings : DataNode
{
    public const string DataPath = "Settings.DailyQuestSettings";
    /// <summary>
    /// Milliseconds in a day. As a long it keeps Duration * Day in 64 bits; 30 days, or
    /// 2,592,000,000, would not fit an int.
    /// </summary>
    private const long Day = 86_400_000;

    /// <summary>
    /// The shell comes on top of these: FixMissingQuests tries to fill the list to one more than
    /// this number, so 1 means the shell and one other task.
    /// </summary>
    [JsonProperty] public int DailyQuestNum = 1;

    /// <summary>When the day begins, by the player's clock.</summary>
    [JsonProperty] public int DailyStartHour = 12;
    [JsonProperty] public int UpdatePrice = 10;

    /// <summary>Days that a pass holds.</summary>
    [JsonProperty] public int Duration;

    /// <summary>What the shell pays those with a pass.</summary>
    [JsonProperty] public List<List<InventoryModel.Item>> Rewards = [];

    public DailyQuestSettings() { }
    public DailyQuestSettings(string name) : base(name) { }

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public override IReadOnlyList<IModelLink> GetLinks() => [.. Rewards.SelectMany(static r => r)];

    public long previousVipPassStart { get => PassStart.Data; set => PassStart.Data = value; }
    /// <summary>
    /// Saved under the property's name: renaming previousVipPassStart changes the key, and a
    /// running pass would no longer be found.
    /// </summary>
    private GenericData<long> PassStart => GetSafeDynamicModelData(nameof(previousVipPassStart), static () => new GenericData<long>())!;

    /// <summary>
    /// Milliseconds left, zero or less once the pass is over. With a Duration of 30 and a start 10
    /// days ago, 20 days remain.
    /// </summary>
    public long TimeTillVipPassEnd => Duration * Day - Moments.SinceUTC(ref PassStart.Data);
    public bool IsVip => TimeTillVipPassEnd > 0;

    /// <summary>Begins a pass now; what is left of an earlier one is not added.</summary>
    public void SetVip() => previousVipPassStart = TimeService.CurSystemTimeUTC;
}
