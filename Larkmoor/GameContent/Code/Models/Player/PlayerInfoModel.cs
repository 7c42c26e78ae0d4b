/*
 * Holds the player's currencies, experience, energy and records, and passes changes on from the
 * property setters to events and, for some values, to analytics or the back end's statistics.
 * Serialised private fields carry the state, but the current coins and crystals live in wrappers
 * and reach their saved fields in Compare. Start-up has an order: SetLinkedModel supplies Settings
 * and a new player's energy, then OnClonedModelCreated fills in the starting currency, the
 * wrappers and the default clothes. Level is not saved; it is derived from experience through
 * Settings and cached until experience changes.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>The player's parameters. Each setter tells who listens, the analytics service and the back end.</summary>
[TypeTag("Player")]
public sealed partial class PlayerInfoModel() : DataNode("PlayerInfo"), IModelLink
{
    public const string Path = "Player.PlayerInfo";
    public const string RequestsLimitTimer = "RequestsLimit", EndDayEnergyRecoverTimer = "EndDayEnergyRecover";
    public const int TodayJoinRequestsCountMax = 1;

    public enum AvatarType { None = 0, Female = 1, Male = 2 }
    public enum ParameterType { Unknown = 0, XP = 1, Level = 2, Energy = 3, Crystals = 4, Coins = 5, Coupons = 6, Rating = 7, TotalRating = 8, Item = 9 }
    public enum PlayerNameStateEnum { Unknown = 0, Unset = 1, Set = 2 }

    /// <summary>
    /// Marks an amount that was not set yet. It must stay below 0, because 0 is a real amount and
    /// the currency and energy setters store nothing lower.
    /// </summary>
    private const int NotGiven = -1;

    /// <summary>
    /// Coins and Crystals do not read these fields; they hold the amounts of the last Compare or,
    /// for a new player, the starting ones.
    /// </summary>
    [JsonProperty] private int coins = NotGiven, crystals = NotGiven;  // as last saved
    [JsonProperty] private int experience;
    [JsonProperty] private int energy = NotGiven;
    [JsonProperty] private int energySpent;
    [JsonProperty] private int coupons;
    [JsonProperty] private int rating;
    [JsonProperty] private string playerName = "";
    [JsonProperty] public PlayerNameStateEnum PlayerNameState;
    [JsonProperty] private string? currentRoom;
    /// <summary>
    /// None needs its entry too, since the dressed property indexes by avatar without a check.
    /// </summary>
    [JsonProperty] private Dictionary<AvatarType, Dictionary<ItemModel.ItemType, List<string>>> gender = new() { [AvatarType.None] = [], [AvatarType.Male] = [], [AvatarType.Female] = [] };
    [JsonProperty] private AvatarType avatar;
    [JsonProperty] public long PreviousEnergyTimerStartTime;

    /// <summary>No energy comes back by itself until the tutorial allows it.</summary>
    [JsonProperty] public bool EnergyTimerPermanentlyDisabled = true;
    [JsonProperty] public List<int> DailyBonusGot = [];
    [JsonProperty] public List<string> CollectionsWhichOpenedYet = [];

    /// <summary>Levels whose reward was given.</summary>
    [JsonProperty] private List<int> levelsArePassed = [1];

    /// <summary>Monsters can be summoned.</summary>
    [JsonProperty] public bool SummoningEnabled;
    [JsonProperty] public List<SceneAndGUIModifier.SceneModifier> SceneModifierInfoWasShown = [];
    [JsonProperty] public List<SceneAndGUIModifier.GUIModifier> GUIModifierInfoWasShown = [];
    [JsonProperty] private int prevFriendsNum;

    /// <summary>Rewards taken for inviting that many friends.</summary>
    [JsonProperty] public Dictionary<int, bool> FaceBookRewardItems = [];
    [JsonProperty] private int collectionsNum, monstersNum, totalRating;
    [JsonProperty] public bool AlwaysDoubleReward;
    [JsonProperty] private bool unseenMessages;
    [JsonProperty] private long lastNewsTicks;
    [JsonProperty] public string GuildID = "";
    [JsonProperty] public int GuildsCreatedCount, TodayRequestsCount, TodayJoinRequestsCount;
    [JsonProperty] public long LastJoinRequestsCountReset;
    [JsonProperty] public int FreeTranslationsCount;

    /// <summary>
    /// An event added here belongs in ClearEvents as well, or its listeners outlive that call.
    /// </summary>
    public event Action? OnCoinsChanged, OnCrystalsChanged, OnExperienceChanged, OnLevelChanged, OnAvatarChanged, OnEnergyChanged,
        OnDressedChanged, OnPlayerNameChanged, OnCouponsChanged, OnRatingChanged;

    /// <summary>The parameter and by how much it changed.</summary>
    public event Action<ParameterType, int>? OnParameterChanged;

    /// <summary>
    /// Read as NotGiven until OnClonedModelCreated or InitClone fills them, so changes to coins and
    /// crystals should come after that.
    /// </summary>
    private InGameDynDataWrapper<int> liveCoins = new(NotGiven), liveCrystals = new(NotGiven);
    private int level = NotGiven;  // until it is asked for
    private float energyRecoveryTime;

    public PlayerSettingsModel? Settings { get; private set; }

    public override NodeStorageType StorageType => NodeStorageType.AlwaysSave;
    public override IReadOnlyList<IModelLink> GetLinks() => [this];
    public string GetLinkPath() => PlayerSettingsModel.Path;

    public void SetLinkedModel(DataNode? model)
    {
        Settings = model as PlayerSettingsModel;
        // The first moment at which the settings are known, so a new player's energy is filled
        // here, without the GlobalModifiers factor. It goes to the field directly: nothing is
        // reported. This has to happen before OnClonedModelCreated, which turns NotGiven into 0
        // and so ends the chance to fill it.
        if (energy == NotGiven && Settings is not null) energy = Settings.GetMaxEnergyForLevel(1);
    }

    public int Coins
    {
        get => liveCoins.Value;
        set
        {
            if (value == liveCoins.Value) return;
            // The change is measured after holding the value at 0, so listeners get what was
            // really lost: with 30 coins, setting -20 reports -30 and leaves 0.
            var change = Math.Max(value, 0) - liveCoins.Value;
            liveCoins = new(Math.Max(value, 0));
            Report(ParameterType.Coins, change, liveCoins.Value, OnCoinsChanged);
        }
    }

    public int Crystals
    {
        get => liveCrystals.Value;
        set
        {
            if (value == liveCrystals.Value) return;
            var change = Math.Max(value, 0) - liveCrystals.Value;
            liveCrystals = new(Math.Max(value, 0));
            Report(ParameterType.Crystals, change, liveCrystals.Value, OnCrystalsChanged);
        }
    }

    public int Coupons
    {
        get => coupons;
        set
        {
            if (value == coupons) return;
            var change = Math.Max(value, 0) - coupons;
            // Unlike coins and crystals, coupons have no wrapper: this saved field is the current
            // amount.
            coupons = Math.Max(value, 0);
            Report(ParameterType.Coupons, change, coupons, OnCouponsChanged);
        }
    }

    public int Energy
    {
        get => energy;
        set
        {
            if (value == energy) return;
            var change = Math.Max(value, 0) - energy;
            // A fall counts as spent, a rise does not lower the sum. Change is negative here, so
            // subtracting it adds: from 10 to 7 the change is -3 and energySpent grows by 3. The
            // energy achievement reads this sum.
            if (change < 0) energySpent -= change;
            energy = Math.Max(value, 0);
            Report(ParameterType.Energy, change, energy, OnEnergyChanged);
        }
    }

    /// <summary>
    /// Called after the setter has stored the value, so listeners already read the new amount. The
    /// parameter's own event comes before the general one.
    /// </summary>
    private void Report(ParameterType parameter, int change, int now, Action? changed)
    {
        Analytics.SetUserProperty(parameter.ToString(), now.ToString(System.Globalization.CultureInfo.InvariantCulture));
        changed?.Invoke();
        OnParameterChanged?.Invoke(parameter, change);
    }

    public int Experience
    {
        get => experience;
        set
        {
            if (value == experience) return;
            // Level has to be read before experience changes, as it is worked out from it;
            // afterwards the old level would be lost.
            var (oldLevel, change) = (Level, value - experience);
            experience = value;
            // Drops the cached level so that the next read works it out from the new experience.
            // Listeners to the experience event below therefore already see the new level.
            level = NotGiven;
            var newLevel = Level;
            OnExperienceChanged?.Invoke();
            OnParameterChanged?.Invoke(ParameterType.XP, change);
            Publish("Experience", value);
            // One gain can cross several levels and still raises the level events once, with the
            // whole difference: from 3 to 5 reports 2.
            if (newLevel == oldLevel) return;
            Publish("Level", newLevel);
            OnLevelChanged?.Invoke();
            OnParameterChanged?.Invoke(ParameterType.Level, newLevel - oldLevel);
            // A new level fills the bar but never cuts it: with a maximum of 60, energy of 20
            // becomes 60 and 80 stays. The property is used so that the rise is reported.
            if (GetMaxEnergyForLevel(newLevel) is var full && energy < full) Energy = full;
        }
    }

    public int Level
    {
        get
        {
            // Without Settings the answer is 1 and is not cached, so the right level comes as soon
            // as the settings are linked.
            if (level == NotGiven && Settings is not null) level = Settings.GetLevelForXP(experience);
            return level == NotGiven ? 1 : level;
        }
    }

    /// <summary>The rating of the player's house.</summary>
    public int Rating
    {
        get => rating;
        set
        {
            // Does not go through Report: only listeners hear of it, and the value is not held at
            // 0.
            if (value == rating) return;
            var change = value - rating;
            rating = value;
            OnRatingChanged?.Invoke();
            OnParameterChanged?.Invoke(ParameterType.Rating, change);
        }
    }

    /// <summary>The scores of all places together. Setting it always tells the back end.</summary>
    public int TotalRating
    {
        get => totalRating;
        set
        {
            // There is no check for an equal value, so listeners can get a change of 0.
            var change = value - totalRating;
            totalRating = value;
            OnParameterChanged?.Invoke(ParameterType.TotalRating, change);
            Publish("RoomRating", value);
        }
    }

    public string PlayerName
    {
        get => playerName;
        set
        {
            if (value == playerName) return;
            playerName = value;
            OnPlayerNameChanged?.Invoke();
        }
    }

    public AvatarType Avatar
    {
        get => avatar;
        set
        {
            if (value == avatar) return;
            // From here on the clothes methods work on the other avatar's table. Only
            // OnAvatarChanged tells of it; OnDressedChanged is not raised.
            avatar = value;
            OnAvatarChanged?.Invoke();
            Publish("Male", value == AvatarType.Male ? 1 : 0);
        }
    }

    /// <summary>The most collections ever completed.</summary>
    public int CollectionsNum
    {
        get => collectionsNum;
        set
        {
            // A lower or equal value is ignored, so a recount that comes out smaller can be passed
            // in. The assignment inside the call stores the record before it is sent.
            if (value > collectionsNum) Publish("Collections", collectionsNum = value);
        }
    }

    /// <summary>The most monsters ever defeated.</summary>
    public int MonstersNum
    {
        get => monstersNum;
        set
        {
            if (value > monstersNum) Publish("Monsters", monstersNum = value);
        }
    }

    /// <summary>The most friends there ever were.</summary>
    public int PrevFriendsNum
    {
        get => prevFriendsNum;
        set
        {
            if (value <= prevFriendsNum) return;
            // Sent before the record is stored, so a handler that reads PrevFriendsNum still gets
            // the old number. Going from 3 to 5 sends 2.
            GameController.Instance.Notify(new InGameDynDataWrapper<int>(value - prevFriendsNum), GameController.EventType.FriendAdded);
            prevFriendsNum = value;
        }
    }

    /// <summary>The path of the room that the player uses.</summary>
    public string? CurrentRoom { get => currentRoom; set => currentRoom = value; }
    public List<int> LevelsArePassed { get => levelsArePassed; set => levelsArePassed = value; }
    public bool HasUnseenMessages { get => unseenMessages; set => unseenMessages = value; }
    public long LastNewsTicks { get => lastNewsTicks; set => lastNewsTicks = value; }

    /// <summary>
    /// Applies the amulets' factor to the level's base and rounds, with halves going to the even
    /// number: 50 at a factor of 1.25 is 62.5 and gives 62. Without Settings the result is 0.
    /// </summary>
    public int GetMaxEnergyForLevel(int forLevel) => (int)MathF.Round((Settings?.GetMaxEnergyForLevel(forLevel) ?? 0) * GlobalModifiers.MaxEnergy);
    public int GetCurrentMaxEnergy() => GetMaxEnergyForLevel(Level);
    /// <summary>
    /// At least and not equal, because the Energy setter has no upper limit and the player can hold
    /// more than a full bar.
    /// </summary>
    public bool IsMaxEnergy => energy >= GetCurrentMaxEnergy();

    /// <summary>What a share of a full bar costs. An amulet that enlarges the bar makes nothing dearer.</summary>
    public int GetEnergyCost(float portion, float coefficient = 1) =>
        (int)MathF.Round(portion * GetCurrentMaxEnergy() / GlobalModifiers.MaxEnergy * coefficient);

    /// <summary>All the energy that the player ever spent.</summary>
    public int EnergySpent => energySpent;

    /// <summary>How long a simulated player has waited for energy.</summary>
    public float EnergyRecoveryTimeSec => energyRecoveryTime;
    public float EnergyRecoveryTimeMin => energyRecoveryTime / 60;
    public float EnergyRecoveryTimeHours => energyRecoveryTime / 3600;

    /// <summary>Spends energy, after a wait that is only counted if there is not enough.</summary>
    public void SimulateEnergyConsuming(int needed)
    {
        if (energy < needed)
        {
            // Adds the recovery time of each missing point: with 4 energy and 10 needed, that is
            // six times the setting. The factor from GlobalModifiers is not applied.
            energyRecoveryTime += (Settings?.EnergyRecoveryTime ?? 0) * (needed - energy);
            // Sets the field and not the property, so the waited-for energy is not reported as a
            // gain. It also makes the step below count all that was needed as spent: 10 in the
            // example, not 4.
            energy = needed;
        }
        Energy = energy - needed;
    }

    /// <summary>
    /// Drops all listeners at once, whoever they are; those still interested have to subscribe
    /// again.
    /// </summary>
    public void ClearEvents()
    {
        OnCoinsChanged = OnCrystalsChanged = OnExperienceChanged = OnLevelChanged = OnAvatarChanged = OnEnergyChanged = null;
        OnDressedChanged = OnPlayerNameChanged = OnCouponsChanged = OnRatingChanged = null;
        OnParameterChanged = null;
    }

    public override bool Compare()
    {
        (coins, crystals) = (Coins, Crystals);
        // Has to come after the copy above, so that the base compares a model whose saved fields
        // hold the current coins and crystals.
        return base.Compare();
    }

    protected override void InitClone(DataNode clone)
    {
        base.InitClone(clone);
        var copy = (PlayerInfoModel)clone;
        // The inner tables are cloned too, or dressing rules run on one model could reach the
        // defaults of the other.
        copy.dressedDefault = dressedDefault.ToDictionary(d => d.Key, d => CloneDress(d.Value));
        copy.Settings = Settings;
        // NotGiven becomes 0 in the clone, so linking settings to it later does not fill its
        // energy.
        copy.energy = Math.Max(energy, 0);
        (copy.energySpent, copy.energyRecoveryTime, copy.coupons) = (energySpent, energyRecoveryTime, coupons);
        (copy.liveCoins, copy.liveCrystals) = (new(Coins), new(Crystals));
    }

    public override void OnClonedModelCreated()
    {
        // One missing currency is enough to replace both: coins of -1 with crystals of 5 give the
        // starting amount of each. Without settings or without the "default" entry they stay as
        // they are.
        if ((coins < 0 || crystals < 0) && Settings?.GetInitialCurrency("default") is { } initial) (coins, crystals) = (initial.Coins, initial.Crystals);
        (liveCoins, liveCrystals) = (new(coins), new(crystals));
        // Energy that SetLinkedModel could not fill starts at 0, so that no negative amount
        // reaches the energy sums.
        energy = Math.Max(energy, 0);
        InitDefaultDress();
        base.OnClonedModelCreated();
    }

    /// <summary>Tells the back end what others may see. A host that the player comes to with a game of some weeks has not heard of its changes.</summary>
    internal void PublishAll()
    {
        // Here 0 is an answer and is sent, unlike the zeros below; only a player without an avatar
        // is left out.
        if (avatar != AvatarType.None) Publish("Male", avatar == AvatarType.Male ? 1 : 0);
        foreach (var (statistic, value) in new[] { ("Level", Level), ("Experience", experience), ("Collections", collectionsNum), ("Monsters", monstersNum), ("RoomRating", totalRating) })
            if (value > 0) Publish(statistic, value);  // who has nothing yet stands on no list
    }

    /// <summary>
    /// The statistic names are written out in the setters and again in PublishAll. A new or renamed
    /// one has to be changed in both, or the two would report to different statistics.
    /// </summary>
    private static void Publish(string statistic, int value) => PlayfabController.Instance.SetUserStatistic(statistic, value);
}
