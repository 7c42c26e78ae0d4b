/*
 * Runs a chain of three timed offers, each naming what follows when it is ignored or taken and
 * after how many hours. Begin loads the chain and starts it with Init. The tests then let hours
 * pass in an open game, or close it and call Init again to see where the chain has got to.
 */
using Larkmoor.Economy;
using Larkmoor.Events;
using Larkmoor.Models;

namespace Larkmoor.Tests;

/// <summary>One offer follows another, by what the player does with it.</summary>
public sealed class SmartOffersTests : EconomyTest
{
    private static SmartOffersController Offers => SmartOffersController.Instance;
    private static string? Current => Offers.CurrentOffer is { IsVisible: true } offer ? offer.Name : null;

    private static void Begin()
    {
        EconomyTest.Begin((SmartOffersModel.Path, """
            { "$type": "Offers", "StartLevel": 0, "SmartOffers": [
              { "Name": "A", "LifeTime": 24, "NegativeWay": "B", "NegativeWayDelay": 8, "Packs": [{ "Pack": { "ItemName": "Items.Rope" }, "PositiveWay": "C", "PositiveWayDelay": 2 }] },
              { "Name": "B", "LifeTime": 5, "NegativeWay": "C", "NegativeWayDelay": 1, "Packs": [{ "Pack": { "ItemName": "Items.Rope" } }] },
              { "Name": "C", "LifeTime": 5, "NegativeWay": "A", "NegativeWayDelay": 100, "Packs": [{ "Pack": { "ItemName": "Items.Rope" } }] }] }
            """));
        Offers.Init();
    }

    private void Wait(int hours) => Host.Step(hours, 3600);

    [Fact]
    public void TheChainRunsByIgnoringAndByTaking()
    {
        Begin();
        // A has begun before these handlers are added, so its start is missing from the list.
        var heard = new List<string>();
        Offers.OnOfferStarted += offer => heard.Add($"+{offer.Name}");
        Offers.OnOfferEnded += offer => heard.Add($"-{offer.Name}");
        Assert.Equal("A", Current);
        // A ends at hour 24 and B is due at 32, so hour 25 shows nothing and hour 33 shows B. B
        // ends at 37 and C follows at 38, in time for hour 40.
        Wait(25);
        Assert.Null(Current);
        Wait(8);
        Assert.Equal("B", Current);
        Wait(7);
        Assert.Equal("C", Current);
        Assert.Equal(["-A", "+B", "-B", "+C"], heard);

        Begin();
        Offers.Take(Offers.CurrentOffer!, "Items.Rope");
        Assert.Null(Current);
        Offers.SkipDelay();
        Assert.Equal("C", Current);
        Offers.Take(Offers.CurrentOffer!, "Items.Rope");  // nothing follows
        // Ignoring C would bring A back after 5 + 100 hours, so 200 hours prove that taking it
        // ended the chain.
        Wait(200);
        Assert.Null(Current);
    }

    /// <summary>
    /// In the last row B's 5 hours and the delay of 1 make up the 6 hours until C.
    /// </summary>
    [Theory]
    [InlineData(10, "A", 1)]
    [InlineData(27, null, 8)]   // B is due
    [InlineData(33, "B", 6)]    // B has begun when the game opens
    public void AClosedGameIsTakenUpWhereTheChainIsBy(int hours, string? current, int next)
    {
        Begin();
        Close(TimeSpan.FromHours(hours));
        Offers.Init();
        Assert.Equal(current, Current);
        Close(TimeSpan.FromHours(next));
        Offers.Init();
        Assert.Equal(hours switch { 10 => "A", 27 => "B", _ => "C" }, Current);
    }
}
