using System.ComponentModel.DataAnnotations;
using Larkmoor.Events;
using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>A season in which players gather an item and open chests with it.</summary>
[Shown(Picture = false)]
[TypeTag("ChestCampaign")]
public class CampaignModel(string nodeName) : DataNode(nodeName)
{
    public CampaignModel() : this("CampaignModel") { }

    [JsonProperty] public DateTimeIntervals DateTimeIntervals = new();
    [JsonProperty, Range(1, int.MaxValue)] public int MinLevel = 3;

    /// <summary>The chests in their order. A chest's price says how many campaign items open it.</summary>
    [JsonProperty] public List<InventoryModel.Item> Rewards = [];

    /// <summary>What is gathered.</summary>
    [JsonProperty] public InventoryModel.Item Item = new();

    // Packs of the item for sale: the prices, and how many each pack holds.
    [JsonProperty] public List<PriceContainer> PriceContainers = [];
    [JsonProperty] public List<int> Counts = [];

    private CampaignModelData? campaignModelData;

    public CampaignModelData CampaignModelData =>
        campaignModelData ??= GetSafeDynamicModelData(CampaignModelData.DataTypeName(this), static () => new CampaignModelData())!;

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public override IReadOnlyList<IModelLink> GetLinks() => [Item, .. Rewards];

    public override IEnumerable<(string, string)> FindMistakes() =>
        DesignRules.EquallyLong((nameof(PriceContainers), PriceContainers.Count), (nameof(Counts), Counts.Count));
}

/// <summary>The player's part in a campaign.</summary>
[TypeTag("ChestCampaignData")]
public sealed class CampaignModelData
{
    /// <summary>The chests that were opened, by their places.</summary>
    public List<int> RewardReceived = [];
    public bool IsActive;

    /// <summary>From a season's start until all its chests are opened or given up.</summary>
    public bool HasLeftChests;

    /// <summary>Under which name a campaign of any kind keeps its record. A campaign that moves to another path begins anew.</summary>
    public static string DataTypeName(DataNode campaign) => campaign.GetFullPath() + "_CampaignModelData";
}

[TypeTag("SnowballCampaign")]
public sealed class SnowballCampaignModel() : CampaignModel("SnowballCampaignModel")
{
    public const string Path = "Campaigns.SnowballCampaign";
}

[TypeTag("SquirrelCampaign")]
public sealed class SquirrelCampaignModel() : CampaignModel("SquirrelCampaignModel")
{
    public const string Path = "Campaigns.SquirrelCampaign";
}
