using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>Advertisements, and the ways to the game's pages in the stores.</summary>
[TypeTag("Ads")]
public sealed class AdsSettingsModel() : DataNode("AdsSettings")
{
    public const string Path = "Settings.AdsSettings";

    [JsonProperty] public int MaxVideoAdsPerDay = 3;
    [JsonProperty] public int MaxVideoAdsHODoubleRewardsPerDay = 6;
    [JsonProperty] public int HOCompleteCountForInterstitial = 3;
    [JsonProperty] public int HOInterstitialStartLevel = 15;

    /// <summary>Stands in invitations, beside the player's code.</summary>
    [JsonProperty] public string CrossPlatformLink = "";
    [JsonProperty] public int RateMeStartLevel;
    [JsonProperty] public int EnergyReplenishStartLevel = 15;

    /// <summary>From this player level on, a video doubles what a won round pays.</summary>
    [JsonProperty] public int HODoubleRewardsMinLevel = 4;
    [JsonProperty] public int TranslationsFreeCount = 14;

    /// <summary>The address of the game's page in the store: the one that the services name, else one for a store app.</summary>
    public static string GooglePlayLink =>
        ServiceClient.Addresses.StorePage is { Length: > 0 } page ? page : "market://details?id=" + AndroidNativeAPI.getBundleID();

    public static string GooglePlayReviewLink => GooglePlayLink;
    public static string AppStoreLink => "itms-apps://itunes.apple.com/app/id" + ServiceSettings.Current.AppStoreId;
    public static string AppStoreReviewLink => AppStoreLink + "?action=write-review";
    public static string WindowsStoreLink => "ms-windows-store://pdp/?ProductId=" + ServiceSettings.Current.WindowsStoreId;
    public static string WindowsStoreReviewLink => "ms-windows-store://review/?ProductId=" + ServiceSettings.Current.WindowsStoreId;

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
}

/// <summary>The friends who walk the map with presents.</summary>
[TypeTag("FriendsSettings")]
public sealed class FriendsSettingsModel() : DataNode("FriendsSettingsModel")
{
    public const string Path = "Settings.FriendsSettingsModel";

    [JsonProperty] public int ActiveFriendsNum = 3;

    /// <summary>Minutes until a friend is back with the next present.</summary>
    [JsonProperty] public int DelayMinutes = 15;
    [JsonProperty] public List<InventoryModel.Item> Rewards = [];

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public override IReadOnlyList<IModelLink> GetLinks() => Rewards;

    public override IEnumerable<(string, string)> FindMistakes()
    {
        if (MathF.Abs(Rewards.Sum(static reward => reward.TriesPercentage) - 1) > 0.001f) yield return (nameof(Rewards), "the chances must add up to 100%");
    }
}

/// <summary>Hints that are sold in packs.</summary>
[TypeTag("HintPacks")]
public sealed class HintBankSettingsModel() : DataNode("HintBankSettings")
{
    public const string Path = "Settings.HintBankSettings";

    /// <summary>The packs of one hint stand in one list.</summary>
    [JsonProperty] private List<List<HintOffer>> hintPacks = [];

    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;

    /// <summary>The packs of a hint; none when it is sold in no packs. The first one of a list tells which hint it is.</summary>
    public List<HintOffer>? GetHintOffers(string path) => hintPacks.Find(packs => packs.Count > 0 && packs[0].ItemPath == path);

    public sealed class HintOffer
    {
        [PathTo(typeof(ItemModel))] public string ItemPath = "";
        public int Count, Price;
        public ItemModel.PriceType PriceType = ItemModel.PriceType.Crystals;

        /// <summary>The discount as it is written on the pack.</summary>
        public string Discount = "";
    }
}

/// <summary>What the first three of each board get.</summary>
[TypeTag("Leaderboards")]
public sealed class LeaderboardSettingsModel() : DataNode("LeaderboardSettingsModel")
{
    public const string Path = "Settings.LeaderboardSettingsModel";

    // By place
    [JsonProperty] public List<InventoryModel.Item>[] RewardsForExp = [[], [], []];
    [JsonProperty] public List<InventoryModel.Item>[] RewardsForMonsters = [[], [], []];
    [JsonProperty] public List<InventoryModel.Item>[] RewardsForCollections = [[], [], []];
    [JsonProperty] public List<InventoryModel.Item>[] RewardsForRating = [[], [], []];

    // For being the first in a location
    [JsonProperty] public InventoryModel.Item DailyLeaderboardReward = new(), WeeklyLeaderboardReward = new();
    [JsonProperty("locationTopAvailableFromLevel")] public int LocationTopAvailableFromLevel { get; private set; } = 10;

    private const int Places = 3;

    private (string Name, List<InventoryModel.Item>[] Rewards)[] Boards =>
    [
        (nameof(RewardsForExp), RewardsForExp), (nameof(RewardsForMonsters), RewardsForMonsters),
        (nameof(RewardsForCollections), RewardsForCollections), (nameof(RewardsForRating), RewardsForRating),
    ];

    public LeaderboardPresentData Data => GetSafeDynamicModelData(LeaderboardPresentData.DataTypeName, static () => new LeaderboardPresentData())!;
    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;

    public override IReadOnlyList<IModelLink> GetLinks() =>
    [
        .. from place in Enumerable.Range(0, Places) from board in Boards from item in board.Rewards.ElementAtOrDefault(place) ?? [] select item,
        DailyLeaderboardReward, WeeklyLeaderboardReward,
    ];

    public override IEnumerable<(string, string)> FindMistakes() =>
        from board in Boards where board.Rewards.Length != Places select (board.Name, $"there are {Places} places to reward");
}

/// <summary>The player's last places, and whether they were rewarded.</summary>
[TypeTag("LeaderboardData")]
public sealed class LeaderboardPresentData
{
    public const string DataTypeName = "LeaderboardPresentData";

    public int ExperiencePreviousPlace = int.MaxValue;
    public bool ExperienceRewardReceived;
    public int MonsterPreviousPlace = int.MaxValue;
    public bool MonsterRewardReceived;
    public int CollectionPreviousPlace = int.MaxValue;
    public bool CollectionRewardReceived;
    public int RatingPreviousPlace = int.MaxValue;
    public bool RatingRewardReceived;

    /// <summary>The player's last place on a board, by the board's statistic, and whether it was rewarded.</summary>
    [JsonIgnore]
    public (int PreviousPlace, bool RewardReceived) this[string board]
    {
        get => board switch
        {
            "Experience" => (ExperiencePreviousPlace, ExperienceRewardReceived),
            "Monsters" => (MonsterPreviousPlace, MonsterRewardReceived),
            "Collections" => (CollectionPreviousPlace, CollectionRewardReceived),
            _ => (RatingPreviousPlace, RatingRewardReceived),
        };
        set
        {
            if (board == "Experience") (ExperiencePreviousPlace, ExperienceRewardReceived) = value;
            else if (board == "Monsters") (MonsterPreviousPlace, MonsterRewardReceived) = value;
            else if (board == "Collections") (CollectionPreviousPlace, CollectionRewardReceived) = value;
            else (RatingPreviousPlace, RatingRewardReceived) = value;
        }
    }
}

/// <summary>Tournaments pay badges, and badges open chests.</summary>
[TypeTag("Tournaments")]
public sealed class TournamentSettingsModel() : DataNode("TournamentSettings")
{
    public const string Path = "Settings.TournamentSettings";

    [JsonProperty] public InventoryModel.Item Reward = new(), BadgerItem = new();

    /// <summary>The chests of one cycle in their order.</summary>
    [JsonProperty] public List<RewardLevel> RewardLevels = [];

    private BadgesRewardData? badgesData;

    public BadgesRewardData BadgesData => badgesData ??= GetSafeDynamicModelData(BadgesRewardData.DataTypeName, static () => new BadgesRewardData())!;
    public override NodeStorageType StorageType => NodeStorageType.AlwaysStatic;
    public override IReadOnlyList<IModelLink> GetLinks() => [BadgerItem, Reward, .. RewardLevels.SelectMany(static l => l.Rewards)];

    public override IEnumerable<(string, string)> FindMistakes() =>
        DesignRules.Rising(nameof(RewardLevels), nameof(RewardLevel.ItemNum), RewardLevels.Select(static l => l.ItemNum));

    public sealed class RewardLevel
    {
        /// <summary>Badges, counted from where the cycle began.</summary>
        public int ItemNum;
        public List<InventoryModel.Item> Rewards = [];
    }

    /// <summary>The player's chests.</summary>
    [TypeTag("BadgeChests")]
    public sealed class BadgesRewardData
    {
        public const string DataTypeName = "BadgesRewardData";

        /// <summary>The chests that were opened in this cycle, by their places.</summary>
        public List<int> RewardsForNumBadgesReceived = [];

        /// <summary>How many badges there were when the cycle began.</summary>
        public int LastBadgesLevel;
    }
}
