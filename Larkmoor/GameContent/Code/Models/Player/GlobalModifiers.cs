namespace Larkmoor.Models;

/// <summary>
/// What amulets and charged clothes change about the game, read wherever a reward, a price, a limit or a round is decided. Never saved:
/// <see cref="PlayerInfoModifiers"/> makes it anew after each change.
/// </summary>
public static class GlobalModifiers
{
    // Factors
    public static float HOCoinsReward = 1, HOXPReward = 1, EnergyPrice = 1, EnergyRecoverTime = 1, QuestCoinsReward = 1, QuestXPReward = 1;
    public static float MonsterCoinsReward = 1, MonsterXPReward = 1, FriendCitizenReward = 1, TournamentPoints = 1, MaxEnergy = 1;
    public static float PearlsReward = 1, PlayerLivesInBattle = 1, LocationScore = 1;

    /// <summary>Divides the time that summoning a monster takes.</summary>
    public static float MonsterSummonTime = 1;

    /// <summary>What the clothes alone add to the factors above.</summary>
    public static float ClothesExpInc, ClothesMoneyInc, ClothesEnergyDec;

    // Limits
    public static int MonsterMaxItemsAmount = int.MaxValue, ConcurrentMonstersSummoning = 1, ConcurrentItemsCraft = 1;

    // Rules
    public static bool MonsterKill;
    public static bool AllHOIsInDifferenceMode, AllHOIsInSilhuettesMode, AllHOWithoutAnomalies, AllHOWithoutTextAnomalies;
    public static bool NoMonsterChasing, OracleMode, HOInvisibleItemsHidingMode, GuarantiedHORewardFromQuestMode, EndlessTime;
    public static bool FreeUpdateDailyTasks, FreeUpdateGuildTasks, ChangeUpdateDailyTasksPriceResource, ChangeUpdateGuildTasksPriceResource;
    public static bool DisableHOVerticalMirrorMode, DisableHODiffMode, DisableHONightMode, DisableHOOneWordMode, DisableRoundsInBattle;

    /// <summary>Factors on prices; 1 for kinds of items that are not in it.</summary>
    public static readonly Dictionary<ItemModel.ItemType, float> ShopItemsPrices = [];

    /// <summary>Factors on what places ask for, by their paths; 1 for those that are not in it.</summary>
    public static readonly Dictionary<string, float> LocationsNeededItems = [];

    public static void Clear()
    {
        HOCoinsReward = HOXPReward = EnergyPrice = EnergyRecoverTime = QuestCoinsReward = QuestXPReward = 1;
        MonsterCoinsReward = MonsterXPReward = FriendCitizenReward = TournamentPoints = MaxEnergy = 1;
        PearlsReward = PlayerLivesInBattle = LocationScore = MonsterSummonTime = 1;
        ClothesExpInc = ClothesMoneyInc = ClothesEnergyDec = 0;
        MonsterMaxItemsAmount = int.MaxValue;
        ConcurrentMonstersSummoning = ConcurrentItemsCraft = 1;
        MonsterKill = false;
        AllHOIsInDifferenceMode = AllHOIsInSilhuettesMode = AllHOWithoutAnomalies = AllHOWithoutTextAnomalies = false;
        NoMonsterChasing = OracleMode = HOInvisibleItemsHidingMode = GuarantiedHORewardFromQuestMode = EndlessTime = false;
        FreeUpdateDailyTasks = FreeUpdateGuildTasks = ChangeUpdateDailyTasksPriceResource = ChangeUpdateGuildTasksPriceResource = false;
        DisableHOVerticalMirrorMode = DisableHODiffMode = DisableHONightMode = DisableHOOneWordMode = DisableRoundsInBattle = false;
        ShopItemsPrices.Clear();
        LocationsNeededItems.Clear();
    }

    /// <summary>Seconds until a point of energy has come back. Amulets can bring the factor to 0 and below; time still passes.</summary>
    public static float EnergyPeriod(float seconds) => Math.Max(seconds * EnergyRecoverTime, 1);

    /// <summary>Seconds that summoning a monster takes.</summary>
    public static float SummonTime(float seconds) => MonsterSummonTime > 0 ? Math.Max(seconds / MonsterSummonTime, 1) : 1;
}
