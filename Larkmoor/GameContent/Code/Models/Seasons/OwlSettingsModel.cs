using System.ComponentModel.DataAnnotations;
using Larkmoor.Events;
using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>The owl tower: won rounds lead up, a lost one down again.</summary>
[Shown(Picture = false)]
[TypeTag("OwlTower")]
public sealed class OwlSettingsModel() : DataNode("OwlSettingsModel")
{
    public const string Path = "Campaigns.OwlSettings";

    [JsonProperty, Range(1, int.MaxValue)] public int MinLevel = 3;

    // A lock on a level costs the factor times the level.
    [JsonProperty] public ItemModel.PriceType LockPriceResource;
    [JsonProperty] public float PriceCoef = 1;

    /// <summary>The reward of each floor.</summary>
    [JsonProperty] public List<InventoryModel.Item> RewardsLevels = [];

    /// <summary>Given besides to holders of the tower's pass.</summary>
    [JsonProperty] public List<InventoryModel.Item> PremiumRewardsLevels = [];
    [JsonProperty] public DateTimeIntervals DateTimeIntervals = new();

    private OwlSettingsData? owlSettingsData;

    public OwlSettingsData OwlSettingsData =>
        owlSettingsData ??= GetSafeDynamicModelData(CampaignModelData.DataTypeName(this), static () => new OwlSettingsData())!;

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public override IReadOnlyList<IModelLink> GetLinks() => [.. RewardsLevels, .. PremiumRewardsLevels];

    public override IEnumerable<(string, string)> FindMistakes() =>
        DesignRules.EquallyLong((nameof(RewardsLevels), RewardsLevels.Count), (nameof(PremiumRewardsLevels), PremiumRewardsLevels.Count));

    /// <summary>The tower is open at all times, whatever the intervals say.</summary>
    public bool IsInside(long currentTime) => true;
}

/// <summary>The player's climb.</summary>
[TypeTag("OwlTowerData")]
public sealed class OwlSettingsData
{
    public bool IsActive;
    public int Level;

    /// <summary>The level when rewards were last given.</summary>
    public int PrevLevel;

    /// <summary>No lost round leads below it.</summary>
    public int LockedLevel;

    // The highest levels whose rewards were given.
    public int MaxLevel, MaxLevelVip;

    /// <summary>What the current level plays.</summary>
    public string Location = "";
    public bool IsVip, IsVipCollected;
}
