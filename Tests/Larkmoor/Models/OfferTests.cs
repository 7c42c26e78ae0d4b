/*
 * Checks the chain of limited offers: how long one runs, which one follows, and what remains of
 * the timers after the game was closed. The tests write offers as JSON with Made, start them with
 * InitTimers, let time pass and end them with CloseOffer. Which offer comes next is kept in
 * Offers.Data.NextOffer, apart from the offers themselves. Offers are looked up anew at each use,
 * because Close may stand between two lines.
 */
using static Larkmoor.Models.SmartOffersModel.SmartOffer;

namespace Larkmoor.Tests;

public sealed class OfferTests : EconomyTest
{
    private static SmartOffersModel Offers => Get<SmartOffersModel>(SmartOffersModel.Path);
    private static SmartOffersModel.SmartOffer Offer(string name) => Offers.GetOffer(name)!;

    private static void Begin(params string[] offers) => Begin((SmartOffersModel.Path, $$"""{ "$type": "Offers", "SmartOffers": [{{string.Join(',', offers)}}] }"""));
    /// <summary>
    /// Lines are put after LifeTime with a comma of their own, so they must neither begin nor end
    /// with one. Every offer made here runs for 24 hours.
    /// </summary>
    private static string Made(string name, string lines = "") => $$"""{ "Name": "{{name}}", "LifeTime": 24 {{(lines == "" ? "" : "," + lines)}} }""";

    /// <summary>
    /// The 24 hours of life are taken off first and the rest counts against the delay: after 30
    /// hours 6 of the 8 are gone and 2 are left, after 40 hours 16 have passed and nothing waits.
    /// </summary>
    [Theory]
    [InlineData(30, true, 2)]   // 6 hours of the 8 have passed
    [InlineData(40, false, 0)]  // the next one is due
    public void HoursWithoutThePlayerShortenTheDelay(int hours, bool waits, int left)
    {
        Begin(Made("A", """ "NegativeWay": "B", "NegativeWayDelay": 8 """), Made("B"));
        Assert.True(Offer("A").InitTimers());
        Close(TimeSpan.FromHours(hours));
        // The state is still the saved one; the missed hours are worked out by InitTimers, which
        // must therefore run before the timers are read.
        Assert.Equal(OfferState.Active, Offer("A").State);
        Assert.Equal(waits, Offer("A").InitTimers());
        Assert.Equal("B", Offers.Data.NextOffer);
        if (!waits) return;
        Assert.Equal(left, Offer("A").DelayTimer!.RemainingTimeSec / 3600, 0.01);
        Close(TimeSpan.FromHours(1));
        Assert.True(Offer("A").InitTimers());
        // One hour was left after the last start, so five more end the delay and the offer falls
        // back to Unknown, while B stays next.
        Close(TimeSpan.FromHours(5));
        Assert.False(Offer("A").InitTimers());  // the delay is over
        Assert.Equal(("B", OfferState.Unknown), (Offers.Data.NextOffer, Offer("A").State));
    }

    [Fact]
    public void ARunningOfferIsTakenUpAgain()
    {
        Begin(Made("A", """ "MaxShowCount": 2 """));
        Assert.True(Offer("A").InitTimers());
        Close(TimeSpan.FromHours(10));
        Assert.False(Offer("A").IsVisible);
        Assert.True(Offer("A").InitTimers());
        Assert.Equal(14, Offer("A").LifeTimer!.RemainingTimeSec / 3600, 0.01);
        // InitTimers ran twice, but resuming is not reported as another start.
        Assert.Equal(["SmartOffers:Started"], Reports("SmartOffers").Select(e => e.Name));

        // One that nothing follows ends, counts once, and can start again.
        Host.Step(15, 3600);
        Assert.False(Offer("A").CloseOffer(false, ""));
        Assert.Equal((1, OfferState.Unknown), (Offer("A").Counter, Offer("A").State));
        // One of the two allowed shows is used up. Starting again leaves the counter alone; it is
        // the end of an offer that counts.
        Assert.True(Offer("A").InitTimers());
        Assert.Equal(1, Offer("A").Counter);
    }

    /// <summary>
    /// B has had its single show, so the way goes on from B at once. By default it follows the pack
    /// named in AutoPositiveWayName, whose way is C; with AutoPositiveWay off it takes the negative
    /// way to D.
    /// </summary>
    [Theory]
    [InlineData("", "C")]                                     // as if the pack had been taken
    [InlineData(""" "AutoPositiveWay": false, """, "D")]
    public void UsedUpOffersArePassedOver(string lines, string next)
    {
        Begin(Made("A", """ "NegativeWay": "B", "NegativeWayDelay": 1 """),
            Made("B", $$"""
                {{lines}} "MaxShowCount": 1, "NegativeWay": "D", "AutoPositiveWayName": "Items.Rope", "Packs": [{ "Pack": { "ItemName": "Items.Rope" }, "PositiveWay": "C" }]
                """), Made("C"), Made("D"));
        Offer("B").Counter = 1;
        Assert.True(Offer("A").InitTimers() && Offer("A").CloseOffer(false, ""));
        Assert.Equal(next, Offers.Data.NextOffer);
    }

    [Fact]
    public void WaysThatLeadInACircleEnd()
    {
        Begin(Made("A", """ "MaxShowCount": 1, "NegativeWay": "B", "NegativeWayDelay": 1 """), Made("B", """ "MaxShowCount": 1, "NegativeWay": "A", "NegativeWayDelay": 1 """));
        Offer("A").Counter = Offer("B").Counter = 1;
        // Both offers are used up and point at each other, so the search has to notice the circle
        // instead of following it for ever.
        Assert.False(Offer("A").CloseOffer(false, ""));
        Assert.Equal("", Offers.Data.NextOffer);
    }

    [Fact]
    public void OnlyADelayLeadsOn()
    {
        Begin(Made("A", """
            "NegativeWay": "B", "Packs": [{ "Pack": { "ItemName": "Items.Rope" }, "PositiveWay": "B", "PositiveWayDelay": 2 }, { "Pack": { "ItemName": "Items.Lamp" } }]
            """), Made("B"));
        // The tuple is evaluated from left to right, so CloseOffer has run before NextOffer is
        // read. The way to B has no delay here and is not taken.
        Assert.Equal((false, ""), (Offer("A").CloseOffer(false, ""), Offers.Data.NextOffer));
        Assert.Equal((false, ""), (Offer("A").CloseOffer(true, "Items.Lamp"), Offers.Data.NextOffer));
        Assert.Equal((true, "B"), (Offer("A").CloseOffer(true, "Items.Rope"), Offers.Data.NextOffer));
        // Three closings have not counted. Unlike the offer in ARunningOfferIsTakenUpAgain, this
        // one was never started and has no MaxShowCount.
        Assert.Equal(0, Offer("A").Counter);
        Assert.Equal(["SmartOffers.A", "SmartOffers.B"], new[] { "A", "B" }.Select(n => Offer(n).NameID.Replace("ID_Text_Shop.SmartOffersContainer", "SmartOffers")));
    }

    /// <summary>
    /// The factor changes only the note in brackets, not the price in front of it: 1.5 gives 50%
    /// without a plus sign, and 1 gives no note.
    /// </summary>
    [Theory]
    [InlineData(80, ItemModel.PriceType.Coins, 0.8f, "80 (-20%)")]
    [InlineData(80, ItemModel.PriceType.Coins, 1.5f, "80 (50%)")]
    [InlineData(80, ItemModel.PriceType.Coins, 1, "80")]
    public void APriceTellsHowItDiffers(int price, ItemModel.PriceType resource, float factor, string text) =>
        Assert.Equal(text, new ShopModel.ShopItem("Items.Rope", 1, price, resource) { PriceCoeff = factor }.GetRealPriceString(true));
}
