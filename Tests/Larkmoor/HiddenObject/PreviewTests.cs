/*
 * Opens the window that comes before a round and checks payment, offers, locks, stars and layout.
 * Start furnishes the Attic and sets the energy to 60, Open shows the window, StartScene begins
 * the payment and Arrive waits for the round. Energy is taken only some time after StartScene, so
 * the numbers of steps between calls decide what a test sees: after 30 nothing is paid, after 90
 * it is. Tests that need amulets on offer begin with StartWithOffer instead of Start.
 */
namespace Larkmoor.Tests;

/// <summary>What a player sees before a round.</summary>
public sealed class PreviewTests : RoundTest
{
    /// <summary>
    /// Locks, items and points are given to the Attic before this call, so that the window is built
    /// from them. The 60 steps let it finish opening before anything is tapped.
    /// </summary>
    private HOPreviewWindowController Open()
    {
        var preview = HOPreviewWindowController.ShowPreviewWindow(null, Attic)!;
        Host.Step(60);
        return preview;
    }

    /// <summary>
    /// The location text is a fragment that begins with a comma, and more holds pairs of a path and
    /// its settings. Energy is set after Begin, so each test counts from 60.
    /// </summary>
    private void Start(string location = "", params (string, string)[] more)
    {
        Furnish("Attic", Scattered(12));
        Begin(location, more: more);
        Player.Energy = 60;
    }

    [Fact]
    public void ThePriceIsPaidWhenThePlaceOpens()
    {
        Start();
        var preview = Open();
        // Read before StartScene, since this is the price the player sees when agreeing.
        var price = preview.GetEnergyCost();
        preview.StartScene();
        Host.Step(30);
        Assert.Equal(60, Player.Energy);
        Host.Step(60);
        Assert.Equal(60 - price, Player.Energy);
        Arrive();
        Assert.NotNull(Session.Game);
    }

    /// <summary>Also when an amulet ends while the energy flies.</summary>
    [Fact]
    public void WhatThePlayerAgreedToIsPaid()
    {
        StartWithOffer();
        Inventory.AddInventoryItem("Items.Amulets.Pot", 1, false);
        Get<ItemModel>("Items.Amulets.Pot").Use();
        Open().StartScene();
        // After 20 steps the energy is still on its way. Cancelling the amulet now puts the price
        // back to 15, but the 8 agreed on must be taken.
        Host.Step(20);
        PlayerController.Instance.Modifiers.CancelAmulet("Items.Amulets.Pot");
        Host.Step(70);
        Assert.Equal(60 - 8, Player.Energy);
        Arrive();
    }

    [Fact]
    public void WhoeverClosesTheWindowPaysNothing()
    {
        Start();
        var preview = Open();
        preview.StartScene();
        // Escape comes before the moment of payment, and the 120 steps after it reach well past
        // that moment, so a late charge would show.
        Host.Step(20);
        Host.Press(KeyCode.Escape);
        Host.Step(120);
        Assert.Equal((60, "Home"), (Player.Energy, Scenes.ActiveName));
    }

    [Fact]
    public void APlaceThatCannotBeOpenedCostsNothing()
    {
        // This game type makes the opening fail, which is reported as an error.
        Start(""", "GameType": 2""");
        var preview = Open();
        preview.StartScene();
        Host.Step(90);
        // The window must stay and its button must work again, so that the player is not stuck
        // after the failure.
        Assert.Equal((60, true, true), (Player.Energy, preview.IsVisible, preview.enterButton!.Enabled));
        Assert.Equal(["Attic could not be opened."], TakeErrors());
    }

    /// <summary>
    /// Sets up an amulet for 10 coins that halves the energy price, and an offer of it from level 1
    /// on. The doubled dollar sign lets the braces of the JSON stand as they are; only the double
    /// braces insert a value, here the number of the enum member.
    /// </summary>
    private void StartWithOffer() =>
        Start(more: [("Items.Amulets.Pot", $$"""{ "$type": "FactorAmulet", "LifeTime": 600, "Price": 10, "Action": {{(int)CoefficientAmuletModel.ChangeType.EnergyPrice}}, "Coefficient": -0.5 }"""),
            (ItemOfferSettingsModel.Path, """{ "$type": "RoundOffers", "itemOffers": [{ "ItemPath": "Items.Amulets.Pot", "Conditions": [{ "$type": "MinLevel", "minLevel": 1 }] }] }""")]);

    /// <summary>The tab says no more than its name.</summary>
    [Fact]
    public void AnOfferIsBoughtOnItsCard()
    {
        StartWithOffer();
        var offer = Open().itemOfferPanel!.Cells.Single();
        var coins = Player.Coins;
        // The first tap only opens the card, so the coins are unchanged. The second tap, on the
        // card, spends 10, closes the card and turns the offer's button into one for use.
        Host.Tap(offer.buyButton!.SceneObject);
        Host.Step(60);
        var card = InstancesManager.WindowsManager.VisibleViews.OfType<ItemInfoWindowViewController>().Single();
        Assert.Equal(coins, Player.Coins);
        Host.Tap(card.BuyButton!.SceneObject);
        Host.Step(60);
        Assert.Equal((coins - 10, 1, true, false), (Player.Coins, PlayerController.Instance.CountOf("Items.Amulets.Pot"), offer.useButton!.SceneObject.Active, card.Exists && card.IsVisible));
    }

    [Fact]
    public void AnAmuletUsedHereChangesThePriceAtOnce()
    {
        StartWithOffer();
        Inventory.AddInventoryItem("Items.Amulets.Pot", 1, false);
        var preview = Open();
        // The full price is 15. Half of it is 7.5, which is both shown and paid as 8.
        Assert.Equal("- 15", preview.energyCost!.Text);
        Host.Tap(preview.itemOfferPanel!.Cells.Single().useButton!.SceneObject);
        Host.Step(40);
        Assert.Equal(("- 8", "(-50%)"), (preview.energyCost.Text, preview.energyBonus!.Text));
        // An amulet that is already working is no longer offered.
        Assert.Empty(preview.itemOfferPanel.Cells);
        preview.StartScene();
        Host.Step(90);
        Assert.Equal(60 - 8, Player.Energy);
        Arrive();
    }

    /// <summary>Twice in quick succession, and once when the window goes meanwhile.</summary>
    [Fact]
    public void SpendingGivesBackItsBoosts()
    {
        Start();
        // The rate is read only after the profile has had time to settle; it is the value that
        // must come back.
        InstancesManager.BatteryManager.SetProfile(BatteryManager.EnergyProfiles.Normal);
        Host.Step(60);
        var (rate, pad) = (Clock.TargetRate, InstancesManager.WindowsManager.CreateWindow<EnergyPadViewController>(new EnergyPadWindowStarter(true))!.View!);
        pad.Show();
        // The second spending starts 30 steps into the first, while the rate is still changed. If
        // it took that rate for the usual one, the clock would not return to its old value after
        // both are over.
        for (var i = 0; i < 2; i++)
        {
            pad.ShowHOEnergyConsuming(5, static () => { });
            Host.Step(30);
        }
        Assert.NotEqual(rate, Clock.TargetRate);
        Host.Step(90);
        Assert.Equal(rate, Clock.TargetRate);
        // Here the window goes with both spendings unfinished. No steps follow, so destroying it
        // has to restore the rate by itself.
        pad.ShowHOEnergyConsuming(5, static () => { });
        pad.ShowHOEnergyConsuming(5, static () => { });
        pad.DestroyWindow(immediate: true);
        Assert.Equal(rate, Clock.TargetRate);
    }

    /// <summary>The counters over a window stay near it on the widest screens.</summary>
    [Fact]
    public void CountersStayOverTheirWindow()
    {
        Host.Resize(1366, 768);
        Start();
        // Measured from the root of the windows, so that both widths are compared in the same
        // units.
        float Left(EnergyPadViewController pad) => WidgetMath.Relative(InstancesManager.WindowsManager.UIRoot!.Transform, pad.energyLabel!.SceneObject).Min.X;
        var pad = Open().GetBelow<EnergyPadViewController>() ?? InstancesManager.WindowsManager.GetAllWindows().OfType<EnergyPadViewController>().Single();
        var before = Left(pad);
        // Only the width grows, from about 1.78 to about 2.33 times the height. Counters tied to
        // the edge of the screen would move outwards by far more than the tolerance of 2.
        Host.Resize(1792, 768);
        Host.Step(3);
        Assert.Equal(before, Left(pad), 2f);
    }

    [Fact]
    public void AStarShinesFromTheMomentThatItIsEarned()
    {
        Start();
        foreach (var level in Session.HOSettings.SkillLevels)
        {
            // The points are exactly those of the level, which tests the boundary itself. The
            // window is closed and opened anew for each level, so its stars are filled afresh.
            Attic.HOData.Points = level.Points;
            var preview = Open();
            Assert.Equal(level.Stars, preview.Stars!.Stars.Count(static star => star.UISprite()!.FillAmount == 1));
            preview.Close();
            Host.Step(60);
        }
    }

    [Fact]
    public void ALockedPlaceOpensForWhatIsMissing()
    {
        Start(more: [("Items.Keys.Rope", """{ "$type": "Item" }""")]);
        // Two ropes are needed and three will be owned. The rope inside the place is there only to
        // give the item list a cell that the lock can cover.
        Attic.LocationData.AddItemNeeded(new InventoryModel.Item("Items.Keys.Rope", 2));
        Attic.LocationData.ContainingItems.Add(new InventoryModel.Item("Items.Keys.Rope", 1));
        Inventory.AddInventoryItem("Items.Keys.Rope", 3, false);
        var preview = Open();
        // Host.Tap throws when something lies over its target. While the place is locked, neither
        // the way in nor the items can be reached.
        foreach (var unseen in (SceneObject[])[preview.enterButton!.SceneObject, preview.ItemsListLink!.Items.Single().sprite!.SceneObject])
            Assert.Contains("covered", Assert.Throws<InvalidOperationException>(() => Host.Tap(unseen)).Message);
        Host.Tap(preview.unlockLocationWindow!.buyButton!.SceneObject);
        // The two ropes are gone straight after the tap, 3 - 2 = 1, before the lock has faded out.
        Assert.Equal(1, Held("Items.Keys.Rope"));
        // Only when the lock is gone can the enter button be tapped.
        Assert.True(Host.StepUntil(() => !preview.unlockLocationWindow.SceneObject.Active, 300));
        Assert.Equal(1f, preview.previewWindow!.Alpha);
        Host.Tap(preview.enterButton.SceneObject);
        Host.Step(90);
        Arrive();
        Assert.NotNull(Session.Game);
    }

    [Fact]
    public void WithoutEnergyTheWayLeadsToTheShop()
    {
        Start();
        // Set before the window opens, so the price cannot be met and StartScene leads to the low
        // power view.
        Player.Energy = 0;
        var preview = Open();
        preview.StartScene();
        Host.Step(40);
        Assert.Contains(InstancesManager.WindowsManager.VisibleViews, static view => view is LowPowerView);
        Assert.Equal("LowPower", Reports("LowPower").Single().Name);
    }

    /// <summary>An amulet ends while the player waits: now the search costs more.</summary>
    [Fact]
    public void WhoeverWaitsForEnergyWaitsUntilThereIsEnough()
    {
        StartWithOffer();
        Inventory.AddInventoryItem("Items.Amulets.Pot", 1, false);
        Get<ItemModel>("Items.Amulets.Pot").Use();
        // Five is less than the reduced price of 8, so the player has to wait.
        Player.Energy = 5;
        Open().StartScene();
        Host.Step(40);
        PlayerController.Instance.Modifiers.CancelAmulet("Items.Amulets.Pot");
        // Fourteen would have covered the old price of 8 but not the 15 that holds now. The view
        // must compare with the present price and stays until there are 15.
        Player.Energy = 14;
        Host.Step(40);
        Assert.Contains(InstancesManager.WindowsManager.VisibleViews, static view => view is LowPowerView { IsVisible: true });
        Player.Energy = 15;
        Host.Step(40);
        Assert.DoesNotContain(InstancesManager.WindowsManager.VisibleViews, static view => view is LowPowerView { IsVisible: true });
    }

    [Fact]
    public void WhatQuestsNeedIsAmongTheFirstFour()
    {
        // The troll takes I3, so a quest to beat it needs that item without naming it.
        Start(more: [("Settings.NPCGeneratorSettings", """{ "$type": "Walkers" }"""),
            ("NPC.Troll", """{ "$type": "Character", "itemsNeeded": [{ "ItemName": "Items.I3" }] }""")]);
        var hunt = new KillMonsterCondition { NPCPath = "NPC.Troll" };

        // Two items are needed, fewer than four, so only their presence among the first four is
        // checked and not their order. Ten distinct names show that ordering loses and doubles
        // nothing.
        var few = Ordered([Sought(7), hunt]);
        Assert.All(["Items.I3", "Items.I7"], item => Assert.Contains(item, few.Take(4)));
        Assert.Equal(10, few.Distinct().Count());

        // Four are enough to stay as they are: quest by quest, what a monster takes first.
        Assert.Equal(["Items.I3", "Items.I7", "Items.I9", "Items.I5"], Ordered([Sought(7), hunt], [Sought(9), Sought(5)]).Take(4));

        static FindItemCondition Sought(int i) => new(new InventoryModel.Item($"Items.I{i}", 1));
        // OrderByQuests rearranges the given list in place. It starts as I0 to I9, so I7 and I9
        // can reach the front only through a quest.
        static List<string> Ordered(params List<IQuestCondition>[] quests)
        {
            var items = Enumerable.Range(0, 10).Select(static i => new InventoryModel.Item($"Items.I{i}", 1)).ToList();
            HOPreviewWindowController.OrderByQuests(items, quests.Select(static (q, i) => new QuestModel.QuestData(new QuestModel($"Q{i}") { CompleteConditions = q })));
            return items.ConvertAll(static item => item.ItemName);
        }
    }

    /// <summary>Wherever a drag ends, whole cells are seen.</summary>
    [Theory]
    [InlineData(8, -20, 0)]
    [InlineData(8, -120, 1)]
    [InlineData(8, -240, 2)]
    [InlineData(5, -330, 2)]  // the last page is full
    public void ADraggedRowComesToRestAtACell(int cells, int distance, int first)
    {
        Start(more: ("Items.Rope", """{ "$type": "Item" }"""));
        // Each cell comes from one entry, so equal items still give as many cells as the row asks
        // for.
        Attic.LocationData.ContainingItems.AddRange(Enumerable.Repeat(new InventoryModel.Item("Items.Rope", 1), cells));
        var list = Open().ItemsListLink!;
        var rest = list.itemsRoot!.Get<UIItemsListAlligner>()!;
        // The drag starts on the third cell, and its position is turned into screen points because
        // the mouse works in those.
        var start = InstancesManager.SceneLayersManager.GUICamera!.WorldToScreen(list.Items[2].Transform.Position).ToVector2();
        Host.Mouse.Drag(start, start with { X = start.X + distance }, 60);
        Host.Step(180);
        // The aligner's centeredObject is the cell that rests at the left edge. Of five cells the
        // long drag stops at index 2, so that cells 2, 3 and 4 fill the page; a short drag of 20
        // falls back to 0.
        Assert.Equal(first, list.Items.ToList().FindIndex(cell => cell.SceneObject == rest.centeredObject));
        Assert.Equal(rest.GetPanelCenter(Pivot.Left).X, WidgetMath.Absolute(list.Items[first].SceneObject).Min.X, 2f);
    }

    /// <summary>
    /// The coefficient is a factor on the price and the text shows its distance from 1 in percent:
    /// 0.9 gives -10, 1.25 gives +25 with its sign, and exactly 1 gives no text.
    /// </summary>
    [Theory]
    [InlineData(1f, "")]
    [InlineData(0.9f, "(-10%)")]
    [InlineData(1.25f, "(+25%)")]
    public void AmuletsChangeWhatIsShown(float coefficient, string expected) => Assert.Equal(expected, HOPreviewWindowController.Bonus(coefficient));
}
