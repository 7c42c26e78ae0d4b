/*
 * Opens a window, changes the game beneath it and checks that the same window follows, without
 * being opened anew. The constructor enters the town before each test. Card, Ask and Open put up a
 * window and let it settle, while Give, Wear and End change what the player holds or wears. A
 * change is followed by some frames of Host before the window is read, since windows catch up as
 * frames pass. Labels and buttons are mostly fetched once and read again after the change.
 */
using ItemType = Larkmoor.Models.ItemModel.ItemType;

namespace Larkmoor.Tests;

/// <summary>Windows that stay open while amulets end, things land and offers run out: they show and take what holds now.</summary>
public sealed class OpenWindowTests : VisitTest
{
    private const string Bulb = "Items.HOTools.LightBulb", Receipt = "Items.Amulets.OldReceipt", Teapot = "Items.Collection.TeaTable.Teapot", Herbs = "Items.Materials.Herbs",
        Soup = "Items.Drinks.FishSoup", Milk = "Items.Drinks.Milk";

    /// <summary>
    /// Both methods are empty. The coins that go and the goods that come after a press are
    /// therefore the card's own doing.
    /// </summary>
    private sealed class Opener : IItemInfoBuy, IItemInfoUse
    {
        public void BuyItem(ItemModel item) { }
        public void UseItem(ItemModel item) { }
    }

    /// <summary>
    /// Level 9 is just below the 10 at which the troll's tooth comes on sale. Tests that reckon
    /// with exact coins or energy set them again themselves.
    /// </summary>
    public OpenWindowTests() : base(player: new() { Level = 9, Coins = 1000, Crystals = 100 }) => Enter();

    private static PlayerController Owner => PlayerController.Instance;
    private static ItemModel Item(string path) => CurrentGameState.Instance.GetModel<ItemModel>(path)!;
    private static void Give(string path, int count = 1) => Owner.Inventory.AddInventoryItem(path, count, false);
    /// <summary>
    /// The 90 frames let the window finish opening, so that its buttons can be tapped as soon as it
    /// is returned.
    /// </summary>
    private T Open<T>(IWindowStarter starter) where T : ViewController
    {
        var window = InstancesManager.WindowsManager.CreateWindow<T>(starter)!.View!;
        window.Show();
        Host.Step(90);
        return window;
    }

    /// <summary>
    /// With needed at 0 the card is looking for nothing, and things that land do not close it.
    /// </summary>
    private ItemInfoWindowViewController Card(string path, int needed = 0) => Open<ItemInfoWindowViewController>(new ItemInfoWindowStarter(Item(path), new Opener(), null, needed));

    /// <summary>
    /// The quest is always called "Errand", so one test can ask for one thing only. It has to be
    /// begun before its page can be shown by that name.
    /// </summary>
    private QuestViewController Ask(string path, int count)
    {
        Quests.Begin("Errand", new FindItemCondition(new InventoryModel.Item(Item(path), count)));
        Host.Step(30);
        Assert.True(MainInterfaceViewController.ShowQuestWindow("Errand", true));
        Host.Step(90);
        return WindowOf<QuestViewController>()!;
    }

    private void Press(SceneComponent button)
    {
        Host.Tap(button.SceneObject);
        Host.Step(60);
    }

    /// <summary>
    /// An amulet has to be in the bag before it can be used. A refused use fails here, so that no
    /// test goes on with an amulet that is not worn.
    /// </summary>
    private void Wear(string amulet)
    {
        Give(amulet);
        Assert.True(Item(amulet).Use());
        Host.Step(200);
    }

    /// <summary>Its time is over.</summary>
    private void End(string amulet)
    {
        // The timer is put forward by 604,800, the seconds of a week. The amulet must be worn at
        // this moment, since its modifier is what holds the timer.
        Owner.Modifiers.GetModifier((AmuletItemModel)Item(amulet))!.LifeTimer!.Advance(7 * 24 * 3600);
        Host.Step(5);
    }

    [Theory]
    [InlineData("card")]
    [InlineData("quest")]
    [InlineData("tools")]
    public void ThePriceOnTheButtonIsTheOneThatIsTaken(string window)
    {
        Wear(Receipt);
        // The same bulb is offered in three windows, each with a buy button of its own. The button
        // is kept, so it is the open window that has to change its price.
        var button = window switch
        {
            "card" => Card(Bulb).BuyButton!,
            "quest" => Ask(Bulb, 99).GetBelow<FindItemConditionGUI>()!.buy!,
            _ => Open<BuyHintsWindowViewController>(new BuyHintsWindowStarter(Bulb)).itemTemplate!.GetBelow<BuyButton>()!,
        };
        // The receipt takes a quarter off: 80 becomes 60 while it is worn, and 80 again once it
        // has ended.
        Assert.Equal("60", button.price!.Text);
        End(Receipt);
        Assert.Equal("80", button.price.Text);
        var held = Owner.CountOf(Bulb);
        // From 1000 coins the new price leaves 920. A button that still charged the old one would
        // leave 940.
        Player.Coins = 1000;
        Press(button);
        Assert.Equal((920, held + 1), (Player.Coins, Owner.CountOf(Bulb)));
    }

    /// <summary>What was missing has come, and nobody needs a second one.</summary>
    [Fact]
    public void ACardGoesWhenWhatWasMissingLands()
    {
        var card = Card(Teapot, needed: 2);
        Give(Teapot);
        Host.Step(60);
        // One of two has come, so the card stays and only its count moves on.
        Assert.Equal((true, "You have: 1"), (card.IsVisible, card.inventoryCount!.Text));
        Give(Teapot);
        Host.Step(60);
        // A closed card may have been destroyed already, so its existence is asked before its
        // visibility.
        Assert.False(card.Exists && card.IsVisible);

        // This card opens when the player already holds the two it asks for. A third teapot closes
        // nothing, because nothing was missing.
        card = Card(Teapot, needed: 2);
        Give(Teapot);
        Host.Step(60);
        Assert.Equal((true, "You have: 3"), (card.IsVisible, card.inventoryCount!.Text));
    }

    [Fact]
    public void AnAmuletCanBeUsedOnceTheOtherHasEnded()
    {
        const string lens = "Items.Amulets.ClearLens", light = "Items.Amulets.NightLight";
        Wear(light);
        Give(lens);
        var card = Card(lens);
        var use = card.UseButton!.Get<Button>()!;
        // The lens is in the bag, but its button stays off while the night light is worn. Ending
        // the light has to switch on this very button.
        Assert.False(use.Enabled);
        End(light);
        Assert.True(use.Enabled);
    }

    /// <summary>More energy than fits needs no countdown to the next.</summary>
    [Fact]
    public void TheEnergyBarShrinksWhenItsAmuletEnds()
    {
        const string heart = "Items.Amulets.BigHeart";
        // The limit is read before the heart is put on, so it is the one that holds again at the
        // end.
        var (pad, full) = (MainInterfaceViewController.Instance!.energyPad!, Player.GetCurrentMaxEnergy());
        Player.Energy = 20;
        Wear(heart);
        // Five above the plain limit is still below that of the heart, so the countdown runs. Once
        // the heart ends, the same energy is too much: with a limit of 50 the label would read
        // 55/50, and the countdown goes.
        Player.Energy = full + 5;
        Assert.Equal(($"{full + 5}/[C][BFFF00]{Player.GetCurrentMaxEnergy()}", true), (pad.energyLabel!.Text, pad.energyTimerPad!.SceneObject.Active));
        End(heart);
        Assert.Equal(($"{full + 5}/{full}", false), (pad.energyLabel.Text, pad.energyTimerPad.SceneObject.Active));
    }

    [Fact]
    public void AllPagesOfTheShopFollowWhatIsBought()
    {
        var shop = Open<ShopWindowViewController>(new ShopWindowStarter(ItemType.Amulets));
        // Looks on the second page for a cell that does not yet offer its use button, so that the
        // purchase has something to change.
        var cell = shop.GetPages()[1].ItemCells.OfType<ShopItem>().First(static cell => cell.use!.SceneObject.Active && !cell.useButton!.SceneObject.Active);
        Player.Coins = 10_000;
        // The purchase goes through the wish list and its card. The cell has no part in it and has
        // to learn of it while its page is not the one in view.
        WishList.Inst!.AddItem(cell.Item.Model!);
        Press(WishList.Inst.Items[0].ItemSprite!);
        Press(WindowOf<ItemInfoWindowViewController>()!.BuyButton!);
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        shop.ScrollToNextPage();
        Host.Step(90);
        Assert.Equal(("1", true), (cell.inventoryCount!.Text, cell.useButton!.SceneObject.ActiveInScene));
    }

    [Fact]
    public void ANewLevelsGoodsAreInTheOpenShop()
    {
        var shop = Open<ShopWindowViewController>(new ShopWindowStarter(ItemType.Amulets));
        Assert.DoesNotContain("TrollTooth", Goods());
        // The experience is set to just what level 10 takes, while the shop stays open.
        Player.Experience = Player.Settings!.GetXPForLevel(10);
        Host.Step(60);
        Assert.Contains("TrollTooth", Goods());

        // Pages and cells are gathered anew at each call. Inactive ones are left out, since they
        // may exist without being on offer.
        IEnumerable<string> Goods() => shop.GetPages().Where(static page => page.SceneObject.Active).SelectMany(static page => page.ItemCells).Where(static cell => cell.SceneObject.Active).Select(static cell => cell.Item.Model!.Name);
    }

    [Fact]
    public void AQuestsLineCountsWhatLands()
    {
        // Three are held before the page opens, so the line starts at 3 and then goes to 5 and
        // back to 4. It has to follow losses as well as gains.
        Give(Herbs, 3);
        var quest = Ask(Herbs, 8);
        var line = quest.GetBelow<FindItemConditionGUI>()!;
        Assert.Equal("3 / 8", line.count!.Text);
        Give(Herbs, 2);
        Host.Step(5);
        Assert.Equal("5 / 8", line.count.Text);
        Owner.Inventory.RemoveInventoryItem(Herbs, 1, default);
        Host.Step(5);
        Assert.Equal("4 / 8", line.count.Text);
    }

    /// <summary>The chosen cell stays chosen, whatever comes and goes around it.</summary>
    [Fact]
    public void TheBagCountsWhatLands()
    {
        // An empty bag makes the order known: milk takes the first cell and the bulbs the second.
        Owner.Inventory.InventoryItems.Clear();
        Give(Milk, 2);
        Give(Bulb, 3);
        var bag = Open<InventoryWindowViewController>(new InventoryWindowStarter());
        Press(bag.GetPages()[0].ItemCells[1]);
        Give(Bulb);
        Give(Herbs, 5);
        Host.Step(5);
        Assert.Equal("Milk 2, LightBulb 4, Herbs 5", Held());
        Assert.Equal(Bulb, bag.itemBox!.Item!.ItemName);
        // Without the milk the bulbs move from the second cell to the first. The choice has to go
        // with the item and not stay with the position.
        Owner.Inventory.RemoveInventoryItem(Milk, 2, default);
        Host.Step(5);
        Assert.Equal("LightBulb 4, Herbs 5", Held());
        Assert.Equal(Bulb, bag.itemBox.Item!.ItemName);
        // A count of 0 takes away all there is, here four bulbs and five herbs.
        foreach (var path in (string[])[Bulb, Herbs]) Owner.Inventory.RemoveInventoryItem(path, 0, default);
        Host.Step(60);
        // With nothing left the tab shows its label for an empty page. The first thing that lands
        // has to hide it and bring the page back.
        Assert.Equal(("", 1), (Held(), bag.tabs[0].NoLabel!.FinalAlpha));
        Give(Milk);
        Host.Step(60);
        Assert.Equal(("Milk 1", 0, 1), (Held(), bag.tabs[0].NoLabel!.FinalAlpha, bag.GetPages()[0].UIWidget!.FinalAlpha));

        string Held() => string.Join(", ", bag.GetPages()[0].ItemCells.Where(static cell => cell.SceneObject.ActiveInScene).Cast<InventoryItem>().Select(static cell => $"{cell.Item.Model!.Name} {cell.itemCount!.Text}"));
    }

    /// <summary>The captain's errand runs out over his soup: it leaves the page, and its card closes. What no page has is still sold on its card.</summary>
    [Fact]
    public void WhatIsTakenFromSaleIsNotSoldOn()
    {
        // The reset starts the errand that puts the soup on sale. Windows that come up with it are
        // closed before the shop is opened.
        Assert.True(GameController.Instance.ResetQuestState("CaptainsBargain", includeChildrens: false));
        Host.Step(60);
        CloseWindows();
        var shop = Open<ShopWindowViewController>(new ShopWindowStarter(ItemType.Energetic));
        var soup = shop.GetPages().SelectMany(static page => page.ItemCells).OfType<ShopItem>().Single(static cell => cell.Item.ItemName == Soup);
        Press(soup.itemSprite!.sprite!);
        Assert.NotNull(WindowOf<ItemInfoWindowViewController>());
        // Two days are 48 hours, so 48.1 is just past the end of the offer.
        TimeService.PutForward(TimeSpan.FromHours(48.1));
        Host.Step(90);
        Assert.Null(WindowOf<ItemInfoWindowViewController>());
        Assert.DoesNotContain(shop.GetPages().Where(static page => page.SceneObject.Active).SelectMany(static page => page.ItemCells).OfType<ShopItem>(),
            static cell => cell.SceneObject.Active && cell.Item.ItemName == Soup);

        // The shop no longer has the soup, but a card opened on its own after that still sells it.
        var card = Card(Soup);
        Press(card.BuyButton!);
        Assert.Equal(1, Owner.CountOf(Soup));
    }

    /// <summary>The captain's soup is on sale for two days only, and the tooth from the next level on.</summary>
    [Theory]
    [InlineData(Soup, false)]
    [InlineData("Items.Amulets.TrollTooth", false)]
    [InlineData(Milk, true)]
    public void AWishIsSoldWhileTheShopSellsIt(string path, bool sells)
    {
        Open<ShopWindowViewController>(new ShopWindowStarter(ItemType.Energetic));
        WishList.Inst!.AddItem(Item(path));
        Press(WishList.Inst.Items[0].ItemSprite!);
        // The card opens for a wish in any case. Whether it can be bought shows in the button
        // alone.
        Assert.Equal(sells, WindowOf<ItemInfoWindowViewController>()!.BuyButton!.SceneObject.Active);
    }
}
