using Larkmoor.Events;
using Larkmoor.Models;

namespace Larkmoor.Prepared;

/// <summary>Seasons that owe the player something as soon as they are entered: for the steps since the last look, and for a pass that has come late.</summary>
public static class OwingSeason
{
    private const int Steps = 5;

    /// <summary>Of the tower, or of the road that is on or comes first.</summary>
    public static int MinLevel(bool tower) => tower ? OwlController.Instance.OwlSettings!.MinLevel : Road.RoadSettings.MinLevel;

    private static RoadCampaignController Road => RoadCampaignOrchestra.Instance.currentCampaign ?? RoadCampaignOrchestra.Instance.controllers[0];

    /// <summary>Begins it anew, in town.</summary>
    /// <returns>What it owes.</returns>
    public static List<InventoryModel.Item> Begin(bool tower) => [.. (tower ? BeginTower() : BeginRoad()).Where(static prize => prize.Model is not null)];

    private static IEnumerable<InventoryModel.Item> BeginTower()
    {
        var settings = OwlController.Instance.OwlSettings!;
        OwlController.Instance.StartCampaign();
        for (var i = 0; i < Steps; i++) OwlController.Win();
        settings.OwlSettingsData.IsVip = true;
        return settings.RewardsLevels.Take(Steps + 1).Skip(1).Concat(settings.PremiumRewardsLevels.Take(Steps + 1));
    }

    private static IEnumerable<InventoryModel.Item> BeginRoad()
    {
        var (road, settings) = (Road, Road.RoadSettings);
        settings.RoadSettingsData.Level = 0;
        road.StartCampaign();
        for (var i = 0; i < Steps; i++) road.Win();
        settings.RoadSettingsData.IsVip = true;
        return settings.RoadLocationSettings.Take(Steps).Select(static level => level.Reward);
    }
}
