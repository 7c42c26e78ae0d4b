/*
 * Checks what amulets change while they work, when they end and when they are refused. Amulet
 * builds the definitions that Begin loads, and Use puts one into the bag and tries to use it.
 * Working amulets feed GlobalModifiers, which the tests read after each use, cancellation or
 * stretch of time. Close lets time pass while the game is shut.
 */
using Factor = Larkmoor.Models.CoefficientAmuletModel.ChangeType;
using Rule = Larkmoor.Models.FlagAmuletModel.ChangeType;

namespace Larkmoor.Tests;

public sealed class AmuletTests : EconomyTest
{
    /// <summary>
    /// The numbers are written with a decimal point in any culture. The text in more goes inside
    /// the object, so it must start with a comma; a LifeTime given there replaces the 600 seconds.
    /// </summary>
    private static (string, string) Amulet(string name, Factor action, double coefficient, string more = "") =>
        ($"Items.Amulets.{name}", FormattableString.Invariant($$"""{ "$type": "FactorAmulet", "LifeTime": 600, "Action": {{(int)action}}, "Coefficient": {{coefficient}} {{more}} }"""));
    private static (string, string) Amulet(string name, Rule action) =>
        ($"Items.Amulets.{name}", $$"""{ "$type": "RuleAmulet", "LifeTime": 600, "Action": {{(int)action}} }""");

    /// <summary>
    /// Adds the amulet before trying it, so a refused one can still be found in the bag.
    /// </summary>
    private static bool Use(string name)
    {
        Inventory.AddInventoryItem($"Items.Amulets.{name}", 1, false);
        return Get<AmuletItemModel>($"Items.Amulets.{name}").Use();
    }

    private static PlayerInfoModifiers Working => PlayerController.Instance.Modifiers;

    [Fact]
    public void EffectsAddUpAndEndWithTheirAmulets()
    {
        Begin(Amulet("A", Factor.HOCoinsReward, 0.5), Amulet("B", Factor.HOCoinsReward, 0.25), Amulet("C", Factor.ConcurrentItemsCraft, 2.5),
            Amulet("D", Factor.ConcurrentItemsCraft, 4), Amulet("E", Rule.AllHOIsInDifferenceMode), Amulet("F", Rule.AllHOIsInSilhuettesMode),
            ("Items.Amulets.G", """{ "$type": "PriceAmulet", "LifeTime": 600, "ShopPart": 15, "Coefficient": -0.25 }"""));
        Assert.True(Use("A"));
        // The same amulet cannot be used again while it works, and the second one is kept.
        Assert.False(Use("A"));
        Assert.Equal(1, Held("Items.Amulets.A"));
        Assert.True(Use("C"));
        // 2.5 counts as 2, since only whole items can be crafted.
        Assert.Equal(2, GlobalModifiers.ConcurrentItemsCraft);
        Assert.All(["B", "D", "E", "F", "G"], name => Assert.True(Use(name)));
        // Coefficients are added to 1: 1 + 0.5 + 0.25 = 1.75 for coins and 1 - 0.25 = 0.75 for
        // prices. For crafting the larger of 2.5 and 4 counts, not their sum.
        Assert.Equal((1.75f, 4, 0.75f), (GlobalModifiers.HOCoinsReward, GlobalModifiers.ConcurrentItemsCraft, GlobalModifiers.ShopItemsPrices[ItemModel.ItemType.Potion]));
        // The two modes exclude each other, and the amulet used last wins.
        Assert.Equal((false, true), (GlobalModifiers.AllHOIsInDifferenceMode, GlobalModifiers.AllHOIsInSilhuettesMode));

        var ended = new List<string>();
        Working.OnAmuletTimerFinished += modifier => ended.Add(modifier.AmuletName);
        Working.CancelAmulet("Items.Amulets.A");
        Assert.Equal(1.25f, GlobalModifiers.HOCoinsReward);
        Host.Step(601, 1);
        // The cancelled amulet is reported as well as the six that ran out, each of them once.
        Assert.Equal((7, 7), (ended.Count, ended.Distinct().Count()));
        Assert.Equal((1, 1, 0), (GlobalModifiers.HOCoinsReward, GlobalModifiers.ConcurrentItemsCraft, GlobalModifiers.ShopItemsPrices.Count));
    }

    [Fact]
    public void AmuletsWorkOnWhileTheGameIsClosed()
    {
        Begin(Amulet("Short", Factor.HOXPReward, 1), Amulet("Gone", Factor.HOXPReward, 2), Amulet("Long", Factor.HOXPReward, 0.5, ", \"LifeTime\": 3600"));
        Assert.All(["Short", "Gone", "Long"], name => Assert.True(Use(name)));
        Working.ClearEvents();
        // Without its definition this amulet cannot go on after the reload; it is logged and its
        // effect is dropped.
        Forget("Items.Amulets.Gone");
        Close(TimeSpan.FromSeconds(60));
        // 1 + 1 + 0.5, without the 2 of the amulet that is gone.
        Assert.Equal(2.5f, GlobalModifiers.HOXPReward);
        Assert.Single(Host.Log, line => line.Message.Contains("Gone was working"));
        Close(TimeSpan.FromMinutes(30));
        Assert.Equal(1.5f, GlobalModifiers.HOXPReward);
        // 3600 seconds less 60 and 1800 leave 1740. The range leaves room for time spent on
        // loading.
        Assert.InRange(Assert.Single(Working.modifiers).LifeTimer!.RemainingTimeSec, 1730, 1745);
        Working.CancelAmulet("Items.Amulets.Long");
        Assert.Equal(1, GlobalModifiers.HOXPReward);
    }

    /// <summary>
    /// Only A names B as incompatible. With B at work A is refused, although nothing else stands in
    /// its way, and refused amulets stay in the bag.
    /// </summary>
    [Fact]
    public void AmuletsThatDoNotGetOnAreRefused()
    {
        Begin(Amulet("A", Factor.HOXPReward, 1, ", \"IncompatibleWith\": [\"Items.Amulets.B\"]"), Amulet("B", Factor.HOXPReward, 1), Amulet("C", Factor.TournamentPoints, 1));
        var a = Get<AmuletItemModel>("Items.Amulets.A");
        Assert.False(a.Use());  // none held
        Assert.True(Use("B"));
        Assert.False(Use("A"));
        Assert.True(a.CanBeUsedIfNoOtherAmulets());
        Assert.Equal("B", Assert.Single(a.FindConflictingAmulets()).Name);
        Assert.False(Use("C"));  // there is no tournament
        Assert.Equal("ID_Text_TournamentPointsAmuletIsNotAvailable", Message);
        Assert.Equal((1, 1), (Held("Items.Amulets.A"), Held("Items.Amulets.C")));
    }

    /// <summary>
    /// It is refused at the energy the player begins with. At 20 it works, raises the limit by half
    /// and fills the bar up to the new 150.
    /// </summary>
    [Fact]
    public void ALargerBarIsFilledAtOnce()
    {
        Begin(Amulet("A", Factor.MaxEnergy, 0.5));
        Assert.False(Use("A"));
        Player.Energy = 20;
        Assert.True(Use("A"));
        Assert.Equal(150, Player.Energy);
    }

    /// <summary>
    /// A and B bring the factor to 1 - 0.5 - 0.5 = 0, and C takes its own below zero. The times
    /// still stay at 1 second or more.
    /// </summary>
    [Fact]
    public void TimeAlwaysPasses()
    {
        Begin(Amulet("A", Factor.MonsterSummonTime, -0.5), Amulet("B", Factor.MonsterSummonTime, -0.5), Amulet("C", Factor.EnergyRecoverTime, -1.5),
            ("NPC.Troll", """{ "$type": "Character" }"""));
        GameController.Instance.QuestMonstersHistory.Add("NPC.Troll");
        var troll = Get<NPCModel>("NPC.Troll");
        var summon = new Timer(troll.SummonTimerName, 100f);
        // The timer is linked and already running, so the amulets have to change a summon under
        // way and not only the next one.
        troll.AddLinkedTimer(summon.Start());
        Assert.True(Use("A"));
        Assert.Equal(200, summon.DurationSec);
        Assert.True(Use("B") && Use("C"));
        Assert.Equal((1, 1, 1), (summon.DurationSec, GlobalModifiers.SummonTime(60), GlobalModifiers.EnergyPeriod(60)));
    }

    [Fact]
    public void ChargedClothesMakeEnergyCheaper()
    {
        const string coat = "Items.Clothes.Female.Top.Coat";
        Begin((coat, """{ "$type": "Clothing", "Type": 10, "EnergyDec": 1.5, "ExpInc": 0.5 }"""));
        Player.Avatar = PlayerInfoModel.AvatarType.Female;
        Player.SetDressed(ItemModel.ItemType.AvatarTop, coat);
        // Clothes that are worn but not charged have no effect yet.
        Assert.Equal(1, GlobalModifiers.EnergyPrice);
        (Get<ClothingItemModel>(coat).PreviousRechargeTime, Get<ClothingItemModel>(coat).RechargeInterval) = (TimeService.CurSystemTime, 60_000);
        // The recharge times were set directly, so the coefficients are worked out again by hand.
        // The price stops at 0 and does not become 1 - 1.5 = -0.5.
        Working.CalcCoefficients();
        Assert.Equal((0, 1.5f, 1.5f, 0.5f), (GlobalModifiers.EnergyPrice, GlobalModifiers.ClothesEnergyDec, GlobalModifiers.QuestXPReward, GlobalModifiers.ClothesExpInc));
    }
}
