using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Guilds;

/// <content>The ladder of prizes that a player's own cups lead up. Once all is taken it begins anew, further up.</content>
public sealed partial class QuestSetController
{
    private List<RewardLevelCollection.RewardLevel> Ladder => CurrentQuestSet!.RewardLevels;

    /// <summary>The cups at which the ladder has begun anew.</summary>
    public int LapStart => Ladder.Count == 0 ? 0 : Ladder[^1].Points * LapNum;

    /// <summary>Begins the ladder anew once all its prizes are taken, which also ends the pass; false while some are left.</summary>
    internal bool BeginLap()
    {
        if (StandardRewardReceived.Count < Ladder.Count(static level => level.Rewards.Count > 0) || VipRewardReceived.Count < Ladder.Count(static level => level.VipRewards.Count > 0)) return false;
        LapNum++;
        StandardRewardReceived.Clear();
        VipRewardReceived.Clear();
        questSetData.IsVip = false;
        return true;
    }

    /// <summary>
    /// What was reached in a tournament that has ended, or on another host, and was not fetched, flies to the player. The save knows it: the host forgets it with
    /// the next one.
    /// </summary>
    private void PayLadder()
    {
        if (CurrentQuestSet is null || questSetData.History is null) return;
        var account = questSetData.Accounts.LastOrDefault();
        var (prizes, cups) = (new List<InventoryModel.Item>(), questSetData.Cups + questSetData.Unsent.Where(booking => booking.IsOf(account)).Sum(static booking => booking.Cups));
        do
        {
            for (var i = 0; i < Ladder.Count && cups >= Ladder[i].Points + LapStart; i++)
            {
                Take(Ladder[i].Rewards, StandardRewardReceived, i);
                if (questSetData.IsVip) Take(Ladder[i].VipRewards, VipRewardReceived, i);
            }
        }
        while (Ladder.Count > 0 && cups >= Ladder[^1].Points + LapStart && BeginLap());
        questSetData.History = null;
        if (account is not null && prizes.Count > 0) questSetData.UnsentHistories[account] = SerializeHistory();
        GameController.MakeDropFromItems(prizes, onlyAdd: false, ResourceAnalytics.ItemType.GuildTaskRewards, "");
        InstancesManager.SaveSoon();

        void Take(List<InventoryModel.Item> rewards, List<int> taken, int step)
        {
            if (rewards.Count == 0 || taken.Contains(step)) return;
            taken.Add(step);
            prizes.Add(rewards[0]);
        }
    }
}
