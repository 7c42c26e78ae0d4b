using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.HiddenObject;

/// <content>Rewards that fall out of the room while the player finds things. They only show what a win will bring.</content>
public partial class HOGame
{
    private readonly List<InventoryModel.Item> rewardsToDrop = [];

    /// <summary>After how many finds one falls.</summary>
    private int rewardDropStep;

    public List<InventoryModel.Item> RewardsDropped { get; } = [];

    private void InitRewardsToDrop()
    {
        if (CurrentLocation is not { } location) return;
        rewardsToDrop.AddRange(location.LocationData.GetRewardSlotItems());
        if (location.CoinsReward != 0) rewardsToDrop.Add(new InventoryModel.Item(PlayerController.CoinsResource, location.CoinsReward));
        if (location.XPReward != 0) rewardsToDrop.Add(new InventoryModel.Item(PlayerController.XPResource, location.XPReward));
        Randomizer.RandomizeList(rewardsToDrop);
        rewardDropStep = rewardsToDrop.Count == 0 ? 1 : Math.Max(initiallyActiveObjectCount / rewardsToDrop.Count, 1);
    }

    /// <summary>Has a find bring its share of the round's rewards; the last but one brings whatever is left.</summary>
    private void DropRewards(HOObject found)
    {
        if (rewardsToDrop.Count == 0) return;
        if (collectedHOCount % rewardDropStep == 0) DropReward(found);
        while (initiallyActiveObjectCount - collectedHOCount <= 1 && rewardsToDrop.Count > 0) DropReward(found);
    }

    private void DropReward(HOObject found)
    {
        var reward = new InventoryModel.Item(rewardsToDrop[0]);
        rewardsToDrop.RemoveAt(0);
        if (!PlayerController.IsItemResource(reward.ItemName)) reward.Count = 1;
        RewardsDropped.Add(reward);
        DropController.Instance.ShowRuntimeDrop(reward.ItemName, reward.Count, found.VisualObject!.Transform.Position);
    }
}
