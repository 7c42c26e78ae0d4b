/*
 * Tests how items of several kinds behave: where their pictures and texts come from, what the
 * player's changes do to them, and what happens when packs, drinks and scratch cards are used.
 * Most follow one path: Begin loads the item's JSON, the item goes into the inventory, Use is
 * called, and its result is compared with what is held afterwards. Close saves and reopens the
 * game, after which the model has to be fetched again by path, as the old object belongs to the
 * closed game.
 */
using Larkmoor.DailyQuests;

namespace Larkmoor.Tests;

public sealed class ItemTests : EconomyTest
{
    /// <summary>
    /// The last part of the path names the sprite unless SpriteName is given, and a collection item
    /// takes its atlas from the part after "Collection". The text keeps to the path even if the
    /// sprite is named otherwise, as with Noel and Bell.
    /// </summary>
    [Theory]
    [InlineData("Items.HOTools.Magnet", "Item", "", "GUI_Items", "Magnet")]
    [InlineData("Items.Collection.Arrival.Ticket", "Item", "\"Type\": 3", "GUI_ArrivalCollection", "Ticket")]
    [InlineData("Items.Amulets.Noel", "FactorAmulet", "\"SpriteName\": \"Bell\"", "GUI_Items", "Bell")]
    public void PicturesAndTextsAreFoundByThePath(string path, string kind, string lines, string collection, string sprite)
    {
        // The first row has no extra lines, which leaves a comma before the closing brace, so the
        // reader has to accept trailing commas.
        Begin((path, $$"""{ "$type": "{{kind}}", {{lines}} }"""));
        var item = Get<ItemModel>(path);
        Assert.Equal((collection, sprite, $"ID_Text_{path}.Description"), (item.SpriteCollectionName, item.SpriteName, item.DescriptionID));
        Assert.Null(new ItemModel { SpriteCollectionName = "GUI_Nothing" }.Atlas);
    }

    [Fact]
    public void WhatThePlayerChangesAboutAnItemIsKeptApart()
    {
        const string rope = "Items.Rope";
        Begin((rope, """{ "$type": "Item", "visible": false }"""));
        Assert.Equal((false, 0), (Get<ItemModel>(rope).Visible, Get<ItemModel>(rope).BoughtCount));
        // Reading must not create a record; only a change by the player does.
        Assert.Null(CurrentGameState.Instance.GetDynamicAttachment(rope));
        Get<ItemModel>(rope).Visible = true;
        Get<ItemModel>(rope).GlobalHORewardProbability = 0.9f;
        Get<ItemModel>(rope).LimitedBoughtCount = 2;
        // The design data still says invisible, so the values read after this can only come from
        // the saved record. LimitedBoughtCount is counted apart from BoughtCount, which stays 0.
        Close();
        var item = Get<ItemModel>(rope);
        Assert.Equal((true, 0.9f, 0, 2), (item.Visible, item.GlobalHORewardProbability, item.BoughtCount, item.LimitedBoughtCount));
        // Clearing an override brings back the design value for visibility and the default of 0.2
        // for the probability, which the JSON does not set.
        item.ClearVisibilityOverride();
        item.ClearGlobalHORewardProbOverride();
        Assert.Equal((false, 0.2f), (item.Visible, item.GlobalHORewardProbability));
    }

    [Fact]
    public void APackIsOpenedOnce()
    {
        Begin(("Items.Pack", """
            { "$type": "Pack", "ItemsList": [{ "ItemName": "Items.Rope", "Count": 3 }, { "ItemName": "Items.Resources.Coins", "Count": 50 }] }
            """));
        var pack = Get<ItemPackModel>("Items.Pack");
        Inventory.AddInventoryItem(pack, 1, false);
        // The first use takes the only pack out of the inventory, so the second is refused. The
        // contents go to the drop controller in their listed order.
        Assert.True(pack.Use());
        Assert.False(pack.Use());
        Assert.Equal([("Items.Rope", 3), ("Items.Resources.Coins", 50)], DropController.Instance.DropItems.Select(static drop => (drop.Name, drop.Count)));
        Assert.Equal(0, Held("Items.Pack"));
    }

    /// <summary>
    /// A drink adds its energy only if one is held and the bar is not full: 40 and 25 make 65. A
    /// refused drink stays in the inventory.
    /// </summary>
    [Theory]
    [InlineData(1, 40, true, 65)]
    [InlineData(1, 100, false, 100)]  // a full bar
    [InlineData(0, 40, false, 40)]    // none held
    public void ADrinkIsForTheTired(int held, int energy, bool works, int after)
    {
        Begin(("Items.Tea", """{ "$type": "Drink", "Energy": 25 }"""));
        Player.Energy = energy;
        var tea = Get<EnergyItemModel>("Items.Tea");
        if (held > 0) Inventory.AddInventoryItem(tea, held, false);
        Assert.Equal((works, after), (tea.Use(), Player.Energy));
        Assert.Equal(works ? 0 : held, Held("Items.Tea"));
    }

    /// <summary>Nobody has to tire first.</summary>
    [Theory]
    [InlineData("Items.Tea", 1, true)]
    [InlineData("Items.Soup", 1, false)]  // another drink
    [InlineData("", 0, true)]
    [InlineData("", 1, false)]            // the task is done already
    public void WhatSomebodyWaitsForIsDrunkWithAFullBar(string quest, int done, bool works)
    {
        // A quest or an unfinished daily task that asks for this very drink lifts the rule about
        // the full bar, and the energy may then pass it: 100 and 25 make 125. Another drink, or a
        // task already done, does not help.
        Begin(("Items.Tea", """{ "$type": "Drink", "Energy": 25 }"""), ("Items.Soup", """{ "$type": "Drink", "Energy": 25 }"""),
            ("DailyQuests.Pale", """{ "$type": "DailyQuest", "MiniQuest": { "$type": "UseEnergyDrinkMiniQuest", "Target": 1 } }"""));
        Inventory.AddInventoryItem("Items.Tea", 1, false);
        var asked = new UseItemCondition { Item = new(quest, 1) };
        // An empty path means that no quest asks, so the condition is created but never begun, and
        // the daily task alone decides.
        if (quest.Length > 0) Quests.Begin("Say aah", asked);
        var task = Get<BaseDailyQuest>("DailyQuests.Pale");
        // The controller may have chosen the task already, and a second copy in its list would be
        // counted twice.
        if (!DailyQuestController.Instance.Quests.Contains(task)) DailyQuestController.Instance.Quests.Add(task);
        // A counter of 1 meets the target of 1, which takes the daily task out of play for that
        // row.
        task.DailyQuestData.Counter = done;
        Assert.Equal((works, works ? 125 : 100, works ? 0 : 1), (Get<EnergyItemModel>("Items.Tea").Use(), Player.Energy, Held("Items.Tea")));
        // The drink must also serve whoever waited for it: either the quest's condition is
        // completed, or the daily task is done that was not done before.
        Assert.Equal(works, asked.Completed || task.IsDone() && done == 0);
    }

    [Fact]
    public void AScratchCardHidesItsPrizesOnce()
    {
        Begin(("Items.Card", """
            { "$type": "ScratchCard", "Items": [{ "ItemName": "None" }, { "ItemName": "Items.Rope" }, { "ItemName": "Items.Rope" },
              { "ItemName": "Items.Rope", "Count": 2 }, { "ItemName": "Items.Lamp" }] }
            """));
        var card = Get<ScratchCardItemModel>("Items.Card");
        // "None" is skipped and equal prizes are merged, but a different count makes a different
        // prize, so Rope appears once with 1 and once with 2.
        Assert.Equal([("Rope", 1), ("Rope", 2), ("Lamp", 1)], Counts(card.UniqItems));
        // Sets up a card whose play has begun, with its shuffled order already stored. Using it
        // then resumes that play, which is why it works without a card and leaves both the count
        // and the order as they are.
        card.PlayCountData++;
        card.ShuffleItemsData.AddRange([2, 0, 1]);
        Inventory.AddInventoryItem(card, 1, false);
        Assert.True(card.Use());
        Assert.True(card.Use());  // although there is none left
        Assert.Equal(0, Held("Items.Card"));
        Close();
        card = Get<ScratchCardItemModel>("Items.Card");
        Assert.Equal(1, card.PlayCountData);
        Assert.Equal([2, 0, 1], card.ShuffleItemsData);
    }

    /// <summary>
    /// Three entries hold only two different prizes, which is too few. Use has to report an error
    /// before it takes the card or counts a play, or the player would lose it for nothing.
    /// </summary>
    [Fact]
    public void ACardWithTooFewPrizesStaysInTheBag()
    {
        Begin(("Items.Card", """{ "$type": "ScratchCard", "Items": [{ "ItemName": "Items.Rope" }, { "ItemName": "Items.Lamp" }, { "ItemName": "Items.Lamp" }] }"""));
        var card = Get<ScratchCardItemModel>("Items.Card");
        Inventory.AddInventoryItem(card, 1, false);
        card.Use();
        Assert.Equal((1, 0), (Held("Items.Card"), card.PlayCountData));
        Assert.Single(TakeErrors());
    }

    [Fact]
    public void ACardThatOpensByItselfWaitsForWhatWasReceived()
    {
        Begin(("Items.Card", """{ "$type": "ScratchCard", "InstantlyLaunch": true, "Items": [{ "ItemName": "Items.Rope" }, { "ItemName": "Items.Tea" }, { "ItemName": "Items.Lamp" }] }"""));
        var card = Get<ScratchCardItemModel>("Items.Card");
        Inventory.AddInventoryItem(card, 2, false);
        // The window has no prefab here, so the parts it works with are attached by hand before
        // Init.
        var received = new SceneObject("Received").Add<BoughtWindowViewController>();
        (received.container, received.itemTemplate, received.table, received.scrollView) = (new SceneObject("book").Add<UIWidget>(), new SceneObject("cell").Add<ItemsListTemplate>(), new SceneObject("cells").Add<Table>(), new SceneObject("view").Add<ScrollView>());
        received.Init();
        // Use succeeds but only puts the opening off: both cards are still held until the window
        // of received items has been shown and closed and the host has run on. Then exactly one is
        // spent.
        Assert.True(card.Use());
        Assert.Equal(2, Held("Items.Card"));
        received.ShowImmediate();
        received.Close();
        Host.Step(60);
        Assert.Equal(1, Held("Items.Card"));
    }

    [Fact]
    public void ClothesLoseTheirCharge()
    {
        const string coat = "Items.Clothes.Female.Top.Coat";
        Begin((coat, """{ "$type": "Clothing" }"""));
        Assert.False(Get<ClothingItemModel>(coat).Charged);
        // The charge runs from this time for the interval, which is in milliseconds: 60_000 is one
        // minute. Both values have to survive the reload.
        Get<ClothingItemModel>(coat).PreviousRechargeTime = TimeService.CurSystemTime;
        Get<ClothingItemModel>(coat).RechargeInterval = 60_000;
        Assert.True(Get<ClothingItemModel>(coat).Charged);
        // After 65 seconds the charge of 60 has been over for 5, so the time left is about -5000
        // milliseconds. The range allows for the time the test itself takes.
        Close(TimeSpan.FromSeconds(65));
        Assert.False(Get<ClothingItemModel>(coat).Charged);
        Assert.InRange(Get<ClothingItemModel>(coat).TimeTillChargeEnd, -5100, -4900);
    }

    [Theory]
    [InlineData("\"InflationCoefficient\": 0.5", true)]
    [InlineData("\"Price\": 7", false)]
    [InlineData("""  "DressSets": { "Compatibilities": ["Items.Rope"] } """, false)]
    public void ClothesAreComparedByWhatPlayersSee(string lines, bool same)
    {
        // Sprite and description are set alike because they would otherwise follow from the two
        // paths and differ. The third row repeats DressSets, and the later entry has to win for
        // the clothes to differ.
        Begin(("Items.A", """{ "$type": "Clothing", "SpriteName": "A", "DescriptionID": "A", "DressSets": { "Compatibilities": [] } }"""),
            ("Items.B", $$"""{ "$type": "Clothing", "SpriteName": "A", "DescriptionID": "A", "DressSets": { "Compatibilities": [] }, {{lines}} }"""));
        // A difference in InflationCoefficient is ignored, while price and compatible items count.
        Assert.Equal(same, Get<ClothingItemModel>("Items.A").Compare(Get<ClothingItemModel>("Items.B")));
    }
}
