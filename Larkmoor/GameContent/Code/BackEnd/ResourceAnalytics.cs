/*
 * Gives reports their vocabulary: where items come from, what they are spent on and which kind of
 * resource is meant. ActionOf folds the origins into coarser groups by member and by number, so
 * the values of ItemType are part of its logic. NewDesignEvent stands apart from the enums and
 * turns two optional dictionaries into the one parameter list that Analytics takes.
 */
namespace Larkmoor.BackEnd;

/// <summary>Where items and means come from and go to.</summary>
public static class ResourceAnalytics
{
    /// <summary>
    /// ActionOf compares these numbers with Craft. An origin below 17 without an arm of its own
    /// becomes "RewardOthers", as Ads = 10 does, while one above 17 is reported under its member
    /// name, as Gift = 31 gives "Gift". Renumbering or renaming can therefore change the reports.
    /// </summary>
    public enum ItemType
    {
        Unknown = 0, NewExpLevel = 1, Achieve = 2, NPC = 3, Quest = 4, FB = 5, UseItem = 6, DailyBonus = 7, Buy = 8, Tutorial = 9, Ads = 10,
        Timer = 11, PromoCode = 12, MiracleReward = 13, SmartOffer = 14, SpecialOfferQuest = 15, Subscription = 16, Craft = 17, Collection = 18,
        ScratchCard = 19, GuildTaskRewards = 20, TournamentRewards = 21, DailyTasksRewards = 22, DailyTasksMainRewards = 23, ChurnOffer = 24,
        PlayerHouseDailyBonus = 25, MapFriends = 26, OwlTowerReward = 27, RoadReward = 28, LeaderboardTopReward = 29, LocationStarReward = 30,
        Gift = 31, AddFriendByCode = 32,
    }

    /// <summary>The group by which reports sum origins up.</summary>
    public static string ActionOf(ItemType origin) => origin switch
    {
        ItemType.Unknown or ItemType.NPC => "RewardByWins",
        ItemType.Quest or ItemType.Tutorial => "RewardByQuest",
        ItemType.UseItem or ItemType.Collection => "Use",
        ItemType.Buy or ItemType.SmartOffer or ItemType.SpecialOfferQuest or ItemType.Subscription => "Buy",
        ItemType.Craft => "RewardByCraft",
        < ItemType.Craft => "RewardOthers",
        _ => origin.ToString(),
    };

    /// <summary>Sends an event of the design's own, its numbers before its texts.</summary>
    public static void NewDesignEvent(string mes, IReadOnlyDictionary<string, float>? dictFloat = null, IReadOnlyDictionary<string, string>? dictString = null)
    {
        // A key that is in both dictionaries appears twice, since nothing is merged.
        List<(string, object)> parameters = [];
        if (dictFloat is not null) parameters.AddRange(dictFloat.Select(static number => (number.Key, (object)number.Value)));
        if (dictString is not null) parameters.AddRange(dictString.Select(static text => (text.Key, (object)text.Value)));
        Analytics.SendEvent(mes, parameters);
    }

    public enum ItemSpentType { Unknown = 0, Craft = 1, Miracle = 2, Unlock = 3, Npc = 4, Use = 5, Collection = 6, Quest = 7, Other = 8, Change = 9, Gift = 10 }

    public enum ResourceType { ExpLevel = 0, Exp = 1, Coins = 2, Crystal = 3, Energy = 4, Item = 5, Coupons = 6 }
}
