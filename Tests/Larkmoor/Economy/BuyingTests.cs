/*
 * Buys through PlayerController and compares what the player holds before and after. Begin loads a
 * single made-up item, mostly the Kite, whose JSON sets the price and limits under test; the
 * player starts with 1000 coins. Then come the price itself, who is refused, limits that start
 * over, videos as payment, and the events and reports of a purchase.
 */
using PriceType = Larkmoor.Models.ItemModel.PriceType;

namespace Larkmoor.Tests;

public sealed class BuyingTests : EconomyTest
{
    private static PlayerController Shop => PlayerController.Instance;
    /// <summary>
    /// The first argument is a piece of JSON that is put among the item's fields.
    /// </summary>
    private static (string, string) Goods(string more, string name = "Kite") => ($"Items.{name}", $$"""{ "$type": "Item", "Type": 5, {{more}} }""");

    /// <summary>
    /// Null means that no answer came before BuyItem returned. Purchases that need time, such as
    /// videos, cannot be tested with this.
    /// </summary>
    private static bool? Buy(string name = "Kite", int count = 1)
    {
        bool? done = null;
        Shop.BuyItem(Item(name), result => done = result, null, count);
        return done;
    }

    /// <summary>
    /// The raise is rounded by itself and then added: 100 × 0.1 × 3 gives 130, and an amulet of 0.8
    /// makes that 104. For 5 × 0.1 the raise of 0.5 becomes 0, so the price stays 5. It never more
    /// than doubles the price (50 purchases give 200, not 600), and a negative one counts as none.
    /// An amulet cannot push a price below 1: 3 × 0.2 would be 0.6, so 1 is asked and the factor
    /// shown is 1.
    /// </summary>
    [Theory]
    [InlineData(100, 0.1, 3, 1, 130, 1)]
    [InlineData(100, 0.1, 3, 0.8, 104, 0.8)]
    [InlineData(100, 0.1, 50, 1, 200, 1)]
    [InlineData(5, 0.1, 1, 1, 5, 1)]  // half a coin goes to the even number
    [InlineData(100, -0.1, 3, 1, 100, 1)]
    [InlineData(1, 0, 0, 0.5, 1, 1)]
    [InlineData(3, 0, 0, 0.2, 1, 1)]
    [InlineData(0, 0, 0, 0.5, 0, 1)]
    public void PurchasesRaiseThePriceAndAmuletsLowerIt(int price, float inflation, int bought, float factor, int now, float shown)
    {
        // Invariant, because JSON needs a point in its numbers whatever the machine's language.
        Begin(Goods(FormattableString.Invariant($"\"Price\": {price}, \"InflationCoefficient\": {inflation}")));
        Get<ItemModel>("Items.Kite").BoughtCount = bought;
        GlobalModifiers.ShopItemsPrices[ItemModel.ItemType.Other] = factor;
        var offer = Shop.GetShopModelItem(Item("Kite"));
        Assert.Equal((now, shown), (offer.GetRealPrice(), offer.PriceCoeff));
        // An offer is handed back as it is; otherwise raise and amulet would count twice.
        Assert.Same(offer, Shop.GetShopModelItem(offer));
        // An item that costs 0 coins is not sold at all, and the 1000 coins stay.
        Assert.Equal(price > 0, Buy());
        Assert.Equal(1000 - now, Player.Coins);
    }

    /// <summary>
    /// Mostly pairs around what the player has: 1000 coins, 10 crystals, 3 coupons, 5 ropes. Energy
    /// can be given in exchange, but experience cannot, though there are 100 of it.
    /// </summary>
    [Theory]
    [InlineData("\"PriceResource\": 1, \"Price\": 1001", false)]
    [InlineData("\"PriceResource\": 1, \"Price\": 1000", true)]
    [InlineData("\"PriceResource\": 2, \"Price\": 11", false)]
    [InlineData("\"PriceResource\": 2, \"Price\": 10", true)]
    [InlineData("\"PriceResource\": 5, \"Price\": 4", false)]
    [InlineData("\"PriceResource\": 5, \"Price\": 3", true)]
    [InlineData("\"PriceResource\": 4", true)]
    [InlineData("\"PriceResource\": 0, \"Price\": 1", false)]
    [InlineData("\"PriceResource\": 7, \"Price\": 5, \"ItemToChange\": \"Items.Rope\"", true)]
    [InlineData("\"PriceResource\": 7, \"Price\": 6, \"ItemToChange\": \"Items.Rope\"", false)]
    [InlineData("\"PriceResource\": 7, \"Price\": 1, \"ItemToChange\": \"Items.Lamp\"", false)]
    [InlineData("\"PriceResource\": 7, \"Price\": 100, \"ItemToChange\": \"Items.Resources.Energy\"", true)]
    [InlineData("\"PriceResource\": 7, \"Price\": 1, \"ItemToChange\": \"Items.Resources.XP\"", false)]
    public void ARefusedPurchaseChangesNothing(string price, bool bought)
    {
        Begin(Goods(price));
        (Player.Experience, Player.Coupons) = (100, 3);
        Inventory.AddInventoryItem("Items.Rope", 5, false);
        var before = (Player.Coins, Player.Crystals, Player.Energy, Player.Coupons, Held("Items.Rope"));
        // The price is for the lot, not for the piece: three for 1000 are sold to someone with
        // 1000. The purchase also counts once, not three times.
        Assert.Equal(bought, Buy(count: 3));
        Assert.Equal(bought ? 3 : 0, Held("Items.Kite"));
        Assert.Equal(bought ? 1 : 0, Get<ItemModel>("Items.Kite").BoughtCount);
        if (!bought) Assert.Equal(before, (Player.Coins, Player.Crystals, Player.Energy, Player.Coupons, Held("Items.Rope")));
        else if (!price.Contains("\"PriceResource\": 4")) Assert.NotEqual(before, (Player.Coins, Player.Crystals, Player.Energy, Player.Coupons, Held("Items.Rope")));
    }

    [Fact]
    public void PricesFallBackAndOffersClose()
    {
        Begin(Goods("\"Price\": 1, \"MaxBoughtCountLimit\": 2, \"ResetInflationCost\": true, \"LimitedBuyCount\": 3"));
        var kite = Get<ItemModel>("Items.Kite");
        // Buy stands first in the pair, so the counts are read after it. The third purchase sets
        // both back to 0: one has gone past its limit of 2, the other has reached 3 and started
        // the timer of a day.
        Assert.Equal([(1, 1), (2, 2), (0, 0), (1, 1), (2, 2), (0, 0)], Enumerable.Range(0, 6).Select(_ => (Buy(), (kite.BoughtCount, kite.LimitedBoughtCount)).Item2));
        Assert.InRange(kite.GetLinkedTimer(kite.BuyLimitTimerName)!.RemainingTimeSec, 86399, 86400);
        Close(TimeSpan.FromDays(1));
        Assert.Null(Get<ItemModel>("Items.Kite").GetLinkedTimer(kite.BuyLimitTimerName));
    }

    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 0)]
    [InlineData(null, 1)]  // none is ready: it is given away
    public void AVideoPays(bool? video, int held)
    {
        Begin(Goods("\"PriceResource\": 6"));
        AdsManager.NextVideo = video;
        bool? done = null;
        Shop.BuyItem(Item("Kite"), result => done = result, null, 1);
        // The answer comes some steps later. A purchase paid by a video does not raise
        // BoughtCount.
        Host.Step(3);
        Assert.Equal((held == 1, held, 0), (done, Held("Items.Kite"), Get<ItemModel>("Items.Kite").BoughtCount));
    }

    [Fact]
    public void APurchaseIsReported()
    {
        Begin(Goods("\"Price\": 20"), ("Items.Resources.Coins", """{ "$type": "Item", "Type": 7 }"""));
        var bought = new List<(string, int)>();
        Shop.OnItemWasBought += (item, count) => bought.Add((item.Name, count));
        Buy(count: 2);
        Shop.AddBoughtItemToInventory(PlayerController.CoinsResource, 50, true);
        Shop.BuyItem(new ShopModel.ShopItem("Hurry", 1, 30, PriceType.Coins), null, null, 1);
        // 1000 - 20 for the kites + 50 added - 30 for the hurry makes 1000 again.
        Assert.Equal((1000, 2), (Player.Coins, Held("Items.Kite")));
        // The hurry is paid for, but no item was bought, so the event does not tell of it.
        Assert.Equal([("Kite", 2), ("Coins", 50)], bought);
        var report = Reports("ItemIncome")[0].Parameters;
        Assert.Equal(report, Reports("ItemBought")[0].Parameters);
        Assert.Equal(["Buy", "Buy", 2, "Coins"], new[] { "Action", "ActionDetail", "TotalCount", "TypeItemCost" }.Select(name => report.Single(p => p.Name == name).Value));
        Assert.Equal(["Other", "Runtime"], Reports("VirtualPayment").Select(static r => r.Parameters[1].Value));
    }
}
