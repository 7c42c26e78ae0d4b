/*
 * Defines items that change a rule of the game for a while. Use in the base class checks that the
 * amulet is held and free of conflicts, hands it to PlayerController and then takes one from the
 * inventory; derived classes put their own refusals before that and their immediate effects after
 * it. UseAmulet is a separate step without checks: it writes the effect into the shared
 * GlobalModifiers as a sum, a limit or a switch. Calling it twice for one amulet therefore adds a
 * factor twice.
 */
using System.ComponentModel.DataAnnotations;
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Guilds;
using Larkmoor.Map;
using Newtonsoft.Json;

namespace Larkmoor.Models;

/// <summary>An item that, once used, changes a rule of the game for a while.</summary>
public abstract class AmuletItemModel : ItemModel
{
    /// <summary>Seconds that it works.</summary>
    [JsonProperty, Range(1, float.MaxValue)] public float LifeTime;

    /// <summary>Amulets that cannot work at the same time.</summary>
    [JsonProperty, PathTo(typeof(AmuletItemModel))] public List<string> IncompatibleWith = [];

    /// <summary>Whether the amulet is never offered to players who are idle.</summary>
    [JsonProperty] public bool IgnoreIdlePromt;

    /// <summary>
    /// ItemModel starts as Other, so the kind has to be set here. CanBeUsedIfNoOtherAmulets asks
    /// for Usable, and without it the amulet would be refused.
    /// </summary>
    protected AmuletItemModel(string nodeName) : base(nodeName) => (Type, Usable) = (ItemType.Amulets, true);

    /// <summary>
    /// One link for each path in IncompatibleWith, at the same index; FindMistakes depends on that
    /// when it names an entry.
    /// </summary>
    public List<SimpleModelLink<AmuletItemModel>> IncompatibleWithModels { get; private set; } = [];
    /// <summary>
    /// The amulets that work now, asked for anew each time.
    /// </summary>
    private static PlayerInfoModifiers Active => PlayerController.Instance.Modifiers;

    public override IReadOnlyList<IModelLink> GetLinks() => IncompatibleWithModels;
    /// <summary>
    /// An amulet that works already is refused too, so a second one cannot prolong it. Only this
    /// amulet's own list is looked at, not the lists of those that are working.
    /// </summary>
    public override bool CanBeUsed() => CanBeUsedIfNoOtherAmulets() && !IncompatibleWithModels.Exists(static link => Active.Contains(link.Model));
    /// <summary>
    /// Leaves conflicts aside, so a caller can tell an amulet that others block from one that
    /// cannot be used in any case. FindConflictingAmulets then names those others.
    /// </summary>
    public bool CanBeUsedIfNoOtherAmulets() => Usable && !Active.Contains(this);

    /// <summary>What has to end before it can be used.</summary>
    public List<AmuletItemModel> FindConflictingAmulets() =>
        [.. IncompatibleWithModels.Select(static link => link.Model).OfType<AmuletItemModel>().Where(Active.Contains)];

    /// <summary>
    /// False means that nothing was spent here.
    /// </summary>
    public override bool Use()
    {
        // PlayerController comes last in the chain because its call takes effect, while the checks
        // before it change nothing.
        if (!IsHeld || !CanBeUsed() || !PlayerController.Instance.UseAmulet(this)) return false;
        Log.Info($"Amulet used: {Name}");
        DropController.Instance.ShowRuntimeDrop(GetFullPath(), 1);
        // Taken away only once PlayerController has accepted the amulet, so a refusal costs the
        // player nothing.
        PlayerController.Instance.Inventory.RemoveInventoryItem(this, 1, ResourceAnalytics.ItemSpentType.Use);
        return true;
    }

    /// <summary>Puts the effect into <see cref="GlobalModifiers"/>.</summary>
    public virtual void UseAmulet() { }

    /// <summary>
    /// Conflicts have to be named on both sides, since CanBeUsed reads one side only. If A names B
    /// but B does not name A, A is refused while B works, yet B can be used while A works. The
    /// mistake is reported at A, the one that names the other.
    /// </summary>
    public override IEnumerable<(string, string)> FindMistakes()
    {
        // A link without a model gives null, which is not equal to false, so it is passed over
        // here.
        for (var i = 0; i < IncompatibleWithModels.Count; i++)
            if (IncompatibleWithModels[i].Model?.IncompatibleWith.Contains(GetFullPath()) == false)
                yield return ($"{nameof(IncompatibleWith)}[{i}]", $"{IncompatibleWith[i]} does not refuse {Name} in return");
    }

    protected override void InitClone(DataNode clone)
    {
        // The clone gets a list of its own with the same entries, so adding or removing links in
        // one does not change the other.
        base.InitClone(clone);
        ((AmuletItemModel)clone).IncompatibleWithModels = [.. IncompatibleWithModels];
    }

    protected override void Deserialized()
    {
        // ConvertAll keeps the order of the paths. It runs before the base step, so that GetLinks
        // gives the full list from then on.
        IncompatibleWithModels = IncompatibleWith.ConvertAll(SimpleModelLinkCache.Create<AmuletItemModel>);
        base.Deserialized();
    }

    /// <summary>
    /// True means refused, and the player has been told already. Since it may open a message box,
    /// call it only when the player really tries to use something.
    /// </summary>
    protected static bool NeedsTournament()
    {
        if (QuestSetController.Instance.IsTournamentActive) return false;
        MessageBox.ShowMessageBox(null, "ID_Text_TournamentPointsAmuletIsNotAvailable");
        return true;
    }
}

/// <summary>Adds to a factor, or sets a limit.</summary>
[TypeTag("FactorAmulet")]
public sealed class CoefficientAmuletModel : AmuletItemModel
{
    public enum ChangeType
    {
        /// <summary>
        /// None has no case in UseAmulet and so changes nothing.
        /// </summary>
        None = 0, HOCoinsReward = 1, HOXPReward = 2, EnergyPrice = 3, EnergyRecoverTime = 4, QuestCoinsReward = 5, QuestXPReward = 6,
        MonsterCoinsReward = 7, MonsterXPReward = 8, ReduceAmountOfItemsForMonsters = 9, FriendCitizenReward = 10, TournamentPoints = 11,
        MaxEnergy = 12, PearlsReward = 13, PlayerLivesInBattle = 14, LocationScore = 15, MonsterSummonTime = 16,
        ConcurrentMonstersSummoning = 17, ConcurrentItemsCraft = 18,
    }

    /// <summary>
    /// The amount added to a factor, not the factor itself: where the factor is 1, 0.5 makes it 1.5
    /// and -0.25 makes it 0.75.
    /// </summary>
    [JsonProperty] public float Coefficient;
    [JsonProperty] public ChangeType Action;

    public CoefficientAmuletModel() : this("") { }
    public CoefficientAmuletModel(string nodeName) : base(nodeName) { }

    /// <summary>
    /// For the kinds that set a whole number. A half goes to the even neighbour: 2.5 gives 2 and
    /// 3.5 gives 4.
    /// </summary>
    private int Limit => (int)MathF.Round(Coefficient);

    public override void UseAmulet()
    {
        // Factors add up, so amulets of 0.5 and 0.25 together bring 0.75 more. Limits are
        // assigned, so of two amulets for the same limit the one applied last counts.
        switch (Action)
        {
            case ChangeType.HOCoinsReward: GlobalModifiers.HOCoinsReward += Coefficient; break;
            case ChangeType.HOXPReward: GlobalModifiers.HOXPReward += Coefficient; break;
            case ChangeType.EnergyPrice: GlobalModifiers.EnergyPrice += Coefficient; break;
            case ChangeType.EnergyRecoverTime: GlobalModifiers.EnergyRecoverTime += Coefficient; break;
            case ChangeType.QuestCoinsReward: GlobalModifiers.QuestCoinsReward += Coefficient; break;
            case ChangeType.QuestXPReward: GlobalModifiers.QuestXPReward += Coefficient; break;
            case ChangeType.MonsterCoinsReward: GlobalModifiers.MonsterCoinsReward += Coefficient; break;
            case ChangeType.MonsterXPReward: GlobalModifiers.MonsterXPReward += Coefficient; break;
            case ChangeType.ReduceAmountOfItemsForMonsters: GlobalModifiers.MonsterMaxItemsAmount = Limit; break;
            case ChangeType.FriendCitizenReward: GlobalModifiers.FriendCitizenReward += Coefficient; break;
            case ChangeType.TournamentPoints: GlobalModifiers.TournamentPoints += Coefficient; break;
            case ChangeType.MaxEnergy: GlobalModifiers.MaxEnergy += Coefficient; break;
            case ChangeType.PearlsReward: GlobalModifiers.PearlsReward += Coefficient; break;
            case ChangeType.PlayerLivesInBattle: GlobalModifiers.PlayerLivesInBattle += Coefficient; break;
            case ChangeType.LocationScore: GlobalModifiers.LocationScore += Coefficient; break;
            case ChangeType.MonsterSummonTime: GlobalModifiers.MonsterSummonTime += Coefficient; break;
            case ChangeType.ConcurrentMonstersSummoning: GlobalModifiers.ConcurrentMonstersSummoning = Limit; break;
            case ChangeType.ConcurrentItemsCraft: GlobalModifiers.ConcurrentItemsCraft = Limit; break;
        }
    }

    public override bool Use()
    {
        var player = PlayerController.Instance.PlayerInfo;
        // Both refusals stand before base.Use, which spends the item.
        if (Action == ChangeType.TournamentPoints && NeedsTournament()) return false;
        // This amulet also fills up the energy, so it is refused while the energy is full.
        if (Action == ChangeType.MaxEnergy && player.IsMaxEnergy)
        {
            MessageBox.ShowMessageBox(null, "ID_Text_MaxEnergyAmuletIsNotAvailable");
            return false;
        }
        // What follows must happen only if the amulet was really taken into use.
        if (!base.Use()) return false;
        // Asked again because the limit may have changed with the amulet; the energy is then
        // filled to the limit that holds now.
        if (Action == ChangeType.MaxEnergy && !player.IsMaxEnergy) player.Energy = player.GetCurrentMaxEnergy();
        if (Action == ChangeType.MonsterSummonTime) ShortenSummons();
        return true;
    }

    /// <summary>Shortens the summons that run already.</summary>
    private static void ShortenSummons()
    {
        // Monsters that have no model or no summon timer are passed over. The new duration is
        // worked out from the present one, so running this twice would change the same timer
        // twice.
        foreach (var path in GameController.Instance.QuestMonstersHistory)
            if (CurrentGameState.Instance.GetModel(path) is { } monster && monster.GetLinkedTimer($"{monster.Name}_Summon") is { } summon)
                summon.DurationSec = GlobalModifiers.SummonTime(summon.DurationSec);
    }
}

/// <summary>Switches a rule on.</summary>
[TypeTag("RuleAmulet")]
public sealed class FlagAmuletModel : AmuletItemModel
{
    public enum ChangeType
    {
        None = 0, AllHOIsInDifferenceMode = 1, AllHOIsInSilhuettesMode = 2, OracleMode = 3, HOInvisibleItemsHidingMode = 4,
        GuarantiedHORewardFromQuestMode = 5, MonsterKill = 6, AllHOWithoutAnomalies = 7, EndlessTime = 8, AllHOWithoutTextAnomalies = 9,
        NoMonsterChasing = 10, FreeUpdateDailyTasks = 11, FreeUpdateGuildTasks = 12, ChangeUpdateDailyTasksPriceResource = 13,
        ChangeUpdateGuildTasksPriceResource = 14, DisableHOVerticalMirrorMode = 15, DisableHODiffMode = 16, DisableHONightMode = 17,
        DisableHOOneWordMode = 18, DisableRoundsInBattle = 19, MultipleMonstersSummoning = 20,
    }

    [JsonProperty] public ChangeType Action;

    public FlagAmuletModel() : this("") { }
    public FlagAmuletModel(string nodeName) : base(nodeName) { }

    /// <summary>
    /// The pattern binds before the &amp;&amp;, so only the two guild kinds ask for a tournament
    /// and can open its message; the others go straight to base.Use.
    /// </summary>
    public override bool Use() =>
        !(Action is ChangeType.FreeUpdateGuildTasks or ChangeType.ChangeUpdateGuildTasksPriceResource && NeedsTournament()) && base.Use();

    public override void UseAmulet()
    {
        switch (Action)
        {
            // Difference and silhouette modes exclude each other: each switches the other off, so
            // the one applied last holds.
            case ChangeType.AllHOIsInDifferenceMode: (GlobalModifiers.AllHOIsInDifferenceMode, GlobalModifiers.AllHOIsInSilhuettesMode) = (true, false); break;
            case ChangeType.AllHOIsInSilhuettesMode: (GlobalModifiers.AllHOIsInSilhuettesMode, GlobalModifiers.AllHOIsInDifferenceMode) = (true, false); break;
            case ChangeType.OracleMode: GlobalModifiers.OracleMode = true; break;
            case ChangeType.HOInvisibleItemsHidingMode: GlobalModifiers.HOInvisibleItemsHidingMode = true; break;
            case ChangeType.GuarantiedHORewardFromQuestMode: GlobalModifiers.GuarantiedHORewardFromQuestMode = true; break;
            case ChangeType.MonsterKill: GlobalModifiers.MonsterKill = true; break;
            case ChangeType.AllHOWithoutAnomalies: GlobalModifiers.AllHOWithoutAnomalies = true; break;
            case ChangeType.EndlessTime: GlobalModifiers.EndlessTime = true; break;
            case ChangeType.AllHOWithoutTextAnomalies: GlobalModifiers.AllHOWithoutTextAnomalies = true; break;
            case ChangeType.NoMonsterChasing:
                // The flag is set before running chases are stopped. Where no map exists there are
                // no monsters to stop, and the flag is all that is set.
                GlobalModifiers.NoMonsterChasing = true;
                if (MapController.IsExists) MapController.Instance.Monsters.ForEach(static monster => monster.StopChase());
                break;
            case ChangeType.FreeUpdateDailyTasks: GlobalModifiers.FreeUpdateDailyTasks = true; break;
            case ChangeType.FreeUpdateGuildTasks: GlobalModifiers.FreeUpdateGuildTasks = true; break;
            case ChangeType.ChangeUpdateDailyTasksPriceResource: GlobalModifiers.ChangeUpdateDailyTasksPriceResource = true; break;
            case ChangeType.ChangeUpdateGuildTasksPriceResource: GlobalModifiers.ChangeUpdateGuildTasksPriceResource = true; break;
            case ChangeType.DisableHOVerticalMirrorMode: GlobalModifiers.DisableHOVerticalMirrorMode = true; break;
            case ChangeType.DisableHODiffMode: GlobalModifiers.DisableHODiffMode = true; break;
            case ChangeType.DisableHONightMode: GlobalModifiers.DisableHONightMode = true; break;
            case ChangeType.DisableHOOneWordMode: GlobalModifiers.DisableHOOneWordMode = true; break;
            case ChangeType.DisableRoundsInBattle: GlobalModifiers.DisableRoundsInBattle = true; break;
        }
    }
}

/// <summary>Changes how many items one place asks for.</summary>
[TypeTag("PlaceAmulet")]
public sealed class LocationNeededItemAmuletModel : AmuletItemModel
{
    /// <summary>
    /// Added to the place's factor, so a negative value makes the place ask for fewer items.
    /// </summary>
    [JsonProperty] public float Coefficient;
    [JsonProperty, PathTo(typeof(LocationModel))] public string Location = "";

    public LocationNeededItemAmuletModel() : this("") { }
    public LocationNeededItemAmuletModel(string nodeName) : base(nodeName) { }

    /// <summary>
    /// A place without an entry starts from 1. Two amulets of -0.25 for the same place leave 1 -
    /// 0.25 - 0.25 = 0.5, and other places keep their own entries.
    /// </summary>
    public override void UseAmulet() =>
        GlobalModifiers.LocationsNeededItems[Location] = GlobalModifiers.LocationsNeededItems.GetValueOrDefault(Location, 1) + Coefficient;
}

/// <summary>Changes the prices of one kind of items.</summary>
[TypeTag("PriceAmulet")]
public sealed class ShopPriceAmuletModel : AmuletItemModel
{
    [JsonProperty] public float Coefficient;
    /// <summary>
    /// The kind is the key of the price table, so amulets for different kinds do not affect each
    /// other.
    /// </summary>
    [JsonProperty] public ItemModel.ItemType ShopPart = ItemModel.ItemType.Other;

    public ShopPriceAmuletModel() : this("") { }
    public ShopPriceAmuletModel(string nodeName) : base(nodeName) { }

    /// <summary>
    /// Starts from 1 when the kind has no entry yet: -0.2 gives a factor of 0.8, and a second such
    /// amulet 0.6.
    /// </summary>
    public override void UseAmulet() =>
        GlobalModifiers.ShopItemsPrices[ShopPart] = GlobalModifiers.ShopItemsPrices.GetValueOrDefault(ShopPart, 1) + Coefficient;
}
