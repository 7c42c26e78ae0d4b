/*
 * Tests the player's inventory: adding and removing with the events and reports that follow,
 * loading after an item has left the game, the prepared outcomes of an entry, and the rule for
 * what can be bought. Begin starts the controllers afresh, so those tests meet a new player with a
 * known level and purse. The tests of outcomes and prices need no running game and build their
 * objects directly.
 */
using ItemSpentType = Larkmoor.BackEnd.ResourceAnalytics.ItemSpentType;

namespace Larkmoor.Tests;

public sealed class InventoryTests : EconomyTest
{
    private const string Rope = "Items.Rope";

    /// <summary>
    /// A count that is zero, negative or larger than the stock takes everything: 9 of 5 takes 5,
    /// and so do 0 and -1. Callers cannot use 0 to mean "take nothing".
    /// </summary>
    [Theory]
    [InlineData(2, 2, 3)]
    [InlineData(5, 5, 0)]
    [InlineData(9, 5, 0)]
    [InlineData(0, 5, 0)]
    [InlineData(-1, 5, 0)]
    public void WhatIsTakenIsReported(int count, int taken, int left)
    {
        Begin();
        Inventory.AddInventoryItem(Rope, 5, false);
        var told = new List<(int, int)>();
        // The handler gets the entry after the removal, so its Count is what is left, and the
        // amount taken comes separately.
        Inventory.OnInventoryItemRemoved += (entry, removed) => told.Add((entry.Count, removed));
        Inventory.RemoveInventoryItem(Rope, count, ItemSpentType.Craft);
        // Removing what is not held must stay silent: the checks below allow just one event and
        // one report.
        Inventory.RemoveInventoryItem("Items.Lamp", 1, ItemSpentType.Craft);  // not held
        Assert.Equal(left, Held(Rope));
        // An entry that runs out is removed, not kept with a count of 0.
        Assert.Equal(left > 0, Inventory.GetInventoryItem(Rope) is not null);
        Assert.Equal([(left, taken)], told);
        // The report drops "Items." from the name, and its total is the stock after the removal.
        // Level and purse are those of a new player, so a change to the starting means shows up
        // here.
        Assert.Equal([("Name", "Rope"), ("Count", taken), ("TotalCount", left), ("Action", "Craft"), ("Level", 1), ("Coins", 1000), ("Crystals", 10), ("Coupons", 0)],
            Assert.Single(Reports("ItemSpend")).Parameters);
    }

    [Fact]
    public void EvenNothingCanBeFound()
    {
        Begin();
        var heard = Listen();
        // Adding zero of a known item still announces a find, with a count of 0. An unknown item
        // leaves an error that names it and announces nothing.
        Inventory.AddInventoryItem(Rope, 0, false);
        Inventory.AddInventoryItem("Items.Nothing", 3, false);
        Assert.Contains("Items.Nothing", Assert.Single(TakeErrors()));
        var (source, type) = Assert.Single(heard);
        Assert.Equal(GameController.EventType.ItemWasFound, type);
        Assert.Equal((Rope, 0), (source!.ToString(), ((InventoryModel.Item)source).Count));
        // Listeners get an entry of their own, which carries the amount found and not the amount
        // held.
        Assert.NotSame(Inventory.GetInventoryItem(Rope), source);
        Assert.True(Inventory.IsEnough(Item("Rope", 0)));

        Inventory.AddInventoryItem(Rope, 3, true);
        // A negative amount is subtracted, so 3 and -1 leave 2.
        Inventory.AddInventoryItem(Rope, -1, false);
        Assert.Equal(2, Held(Rope));
    }

    [Fact]
    public void ItemsThatAreGoneLeaveTheRestAlone()
    {
        Begin();
        Inventory.AddInventoryItem(Rope, 2, false);
        Inventory.AddInventoryItem("Items.Lamp", 7, false);
        // The item must vanish before Close, since it is the reload that meets a saved entry
        // without a model. That entry is dropped with one log line, and the rest loads as before.
        Forget(Rope);
        Close();
        Assert.Equal(["Items.Lamp"], Inventory.InventoryItems.Keys);
        Assert.Equal(7, Held("Items.Lamp"));
        Assert.Single(Host.Log, line => line.Message.Contains(Rope));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void OnlyAWonPlayConsumesOutcomes(bool won)
    {
        var item = new InventoryModel.Item(Rope, 1);
        item.Prioritized = false;
        // An entry with nothing special saves no itemData at all, which keeps ordinary items
        // short.
        Assert.DoesNotContain("itemData", Serialization.Serialize(item));
        item.TriesList.AddRange([true, false]);
        // From here until the play ends, TriesList is a working copy. A win makes it permanent,
        // leaving [false]; otherwise it is discarded and [true, false] returns.
        item.ClonePercentages();
        item.TriesList.RemoveAt(0);
        // The outcome just removed from the copy was true. Finding it in the saved text shows that
        // a save in the middle of a play keeps the original list.
        Assert.Contains("true", Serialization.Serialize(item));
        if (won) item.ApplyPercentages();
        else item.ClearClonedPercentages();
        Assert.Equal(won ? [false] : [true, false], item.TriesList);

        item.Prioritized = true;
        // Assigning a percentage discards the prepared outcomes but leaves the priority alone.
        item.TriesPercentage = 0.7f;
        Assert.Empty(item.TriesList);
        Assert.True(item.Prioritized);
        item.Prioritized = false;
        Assert.DoesNotContain("itemData", Serialization.Serialize(item));
    }

    /// <summary>
    /// A price above zero needs a resource to pay with, so 5 of None is refused. At zero only Free
    /// and Ads pass; 0 coins count as having no price. The model, the inventory entry and the shop
    /// item must agree.
    /// </summary>
    [Theory]
    [InlineData(0, ItemModel.PriceType.Coins, false)]
    [InlineData(0, ItemModel.PriceType.Free, true)]
    [InlineData(0, ItemModel.PriceType.Ads, true)]
    [InlineData(5, ItemModel.PriceType.None, false)]
    [InlineData(1, ItemModel.PriceType.Item, true)]
    public void WhatHasAPriceCanBeBought(int price, ItemModel.PriceType resource, bool can)
    {
        var model = new ItemModel("Rope") { Price = price, PriceResource = resource };
        Assert.Equal(can, model.CanBeBought());
        Assert.Equal(can, new InventoryModel.Item(model, -1).CanBeBought());
        Assert.Equal(can, new ShopModel.ShopItem(Rope, 1, price, resource).CanBeBought());
        // A stored count of -1 stands for one real item.
        Assert.Equal(1, new InventoryModel.Item(model, -1).GetRealItemsCount());
    }
}
