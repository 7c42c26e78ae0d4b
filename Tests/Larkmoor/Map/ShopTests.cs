/*
 * Drives the shop, the bag, the wish list and the item pad through taps, drags and frames, and
 * compares what they show with the player's inventory and purse. The constructor enters the town;
 * then a test usually prepares goods with Give, opens a window with Open, Shop or Cell, and acts
 * with Press. The helpers Cells, Listed and PageOf read the open window back. Models such as an
 * item's price or visibility are changed in the shared game state, so this has to happen before
 * the window that shows them is opened.
 */
using ItemType = Larkmoor.Models.ItemModel.ItemType;

namespace Larkmoor.Tests;

/// <summary>Shop and bag with the town's own goods, by mouse.</summary>
public sealed class ShopTests : VisitTest
{
    private const string Milk = "Items.Drinks.Milk", Feather = "Items.Amulets.OwlFeather", Bulb = "Items.HOTools.LightBulb", Receipt = "Items.Amulets.OldReceipt";

    /// <summary>
    /// xUnit creates a new instance for each test case, so each row of a theory enters the town
    /// anew.
    /// </summary>
    public ShopTests() => Enter();

    private static PlayerController Owner => PlayerController.Instance;
    private static int Held(string path) => Owner.CountOf(path);
    private static void Give(string path, int count = 1) => Owner.Inventory.AddInventoryItem(path, count, false);
    private static ItemModel Item(string path) => CurrentGameState.Instance.GetModel<ItemModel>(path)!;

    /// <summary>
    /// The 90 frames let the window finish opening; a tap sent sooner could meet a window that is
    /// still moving.
    /// </summary>
    private T Open<T>(IWindowStarter starter) where T : ViewController
    {
        var window = InstancesManager.WindowsManager.CreateWindow<T>(starter)!.View!;
        window.Show();
        Host.Step(90);
        return window;
    }

    private ShopWindowViewController Shop(ItemType tab) => Open<ShopWindowViewController>(new ShopWindowStarter(tab));

    /// <summary>
    /// Opens a new shop window at each call, on the tab of the item's own type and with the item as
    /// the one sought. A test that already has a shop open uses the overload that takes the window.
    /// </summary>
    private ShopItem Cell(string path)
    {
        var model = Item(path);
        return Cell(Open<ShopWindowViewController>(new ShopWindowStarter(model.Type, path)), path);
    }

    /// <summary>
    /// Inactive pages and cells are left out, so the result is what the current tab offers, across
    /// its pages and not just the one in view. The cast throws if a cell is not a ShopItem.
    /// </summary>
    private static IEnumerable<ShopItem> Cells(InventoryWindowViewController window) =>
        window.GetPages().Where(static page => page.SceneObject.Active).SelectMany(static page => page.ItemCells).Where(static cell => cell.SceneObject.Active).Cast<ShopItem>();

    /// <summary>
    /// Single makes this a check as well: it throws when the item is not listed, and also when it
    /// is listed twice.
    /// </summary>
    private static ShopItem Cell(InventoryWindowViewController shop, string path) => Cells(shop).Single(cell => cell.Item.ItemName == path);
    private static string[] Listed(InventoryWindowViewController shop) => [.. Cells(shop).Select(static cell => cell.Item.Model!.Name)];
    /// <summary>
    /// Compares the pages with the object on which the list is centred. The result counts from 0,
    /// and is -1 when no page is centred.
    /// </summary>
    private static int PageOf(InventoryWindowViewController window) => window.GetPages().ToList().FindIndex(page => page.SceneObject == window.itemsList!.Get<CenterOnChild>()!.Centered);

    private void Press(SceneComponent button, int frames = 90)
    {
        Host.Tap(button.SceneObject);
        Host.Step(frames);
    }

    /// <summary>On the screen.</summary>
    private static Vector2 At(SceneComponent shown) => shown.Transform.Position.ToVector2() + new Vector2(Screen.Width, Screen.Height) / 2;

    /// <summary>
    /// Except leaves the enum values that no amulet carries. A new change type without an amulet in
    /// the game data therefore fails here until it gets one or is added to the expected list.
    /// </summary>
    [Fact]
    public void ThereIsAnAmuletForEachRuleThatOneCanChange()
    {
        var amulets = CurrentGameState.Instance.GetAllModelsInGroup<AmuletItemModel>("Items");
        Assert.Equal([CoefficientAmuletModel.ChangeType.None], Enum.GetValues<CoefficientAmuletModel.ChangeType>().Except(amulets.OfType<CoefficientAmuletModel>().Select(static amulet => amulet.Action)));
        Assert.Equal([FlagAmuletModel.ChangeType.None, FlagAmuletModel.ChangeType.MultipleMonstersSummoning],
            Enum.GetValues<FlagAmuletModel.ChangeType>().Except(amulets.OfType<FlagAmuletModel>().Select(static amulet => amulet.Action)));
    }

    [Fact]
    public void WhatIsSoldOutForTodayComesBackTomorrow()
    {
        var milk = Cell(Milk);
        var (coins, model) = (Player.Coins, Item(Milk));
        // In a shop cell, use is the button that buys, while useButton consumes what is already
        // held. The loop buys exactly up to the limit, after which the timer must stand in the
        // button's place.
        for (var i = 0; i < model.LimitedBuyCount; i++) Press(milk.use!);
        Assert.Equal((model.LimitedBuyCount, coins - model.LimitedBuyCount * model.Price, false, true),
            (Held(Milk), Player.Coins, milk.use!.SceneObject.Active, milk.timerPad!.SceneObject.Active));
        // Moves the limit's own timer on by a full day instead of stepping frames; the open cell
        // has to notice this within five frames, without being reopened.
        model.GetLinkedTimer(model.BuyLimitTimerName)!.Advance(24 * 3600);
        Host.Step(5);
        Assert.Equal((true, false), (milk.use.SceneObject.Active, milk.timerPad.SceneObject.Active));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void WhoeverHoldsWhatIsSoughtIsShownItsUseAndNotItsPrice(int held)
    {
        if (held > 0) Give(Milk, held);
        var milk = Cell(Milk);
        // The two arrows exclude each other: with 0 held the one for buying shows, with 1 held the
        // one for using.
        Assert.Equal((held > 0, held == 0), (milk.useArrow!.IsShowArrow, milk.arrowDown!.IsShowArrow));
    }

    /// <summary>A refused purchase changes nothing. Crystals, and more than half of the purse, are spent on the thing's card only.</summary>
    [Theory]
    [InlineData(ItemModel.PriceType.Coins, 9, 0)]
    [InlineData(ItemModel.PriceType.Coins, 19, 1, true)]
    [InlineData(ItemModel.PriceType.Coins, 20, 1)]
    [InlineData(ItemModel.PriceType.Crystals, 9, 0)]
    [InlineData(ItemModel.PriceType.Crystals, 1000, 1, true)]
    [InlineData(ItemModel.PriceType.Coupons, 10, 1, true)]
    [InlineData(ItemModel.PriceType.Free, 0, 1)]
    [InlineData(ItemModel.PriceType.Ads, 0, 0)]  // of videos
    [InlineData(ItemModel.PriceType.Ads, 1, 1)]
    public void EveryPriceIsPaid(ItemModel.PriceType type, int owned, int bought, bool onCard = false)
    {
        (Item(Bulb).Price, Item(Bulb).PriceResource) = (10, type);
        (Player.Coins, Player.Crystals, Player.Coupons) = (owned, owned, owned);
        // Null stands for no video to show, which must end in a refusal; true lets the purchase
        // through.
        AdsManager.NextVideo = owned > 0 ? true : null;
        var before = Held(Bulb);
        Press(Cell(Bulb).use!);
        var card = InstancesManager.WindowsManager.VisibleViews.OfType<ItemInfoWindowViewController>().SingleOrDefault();
        // At a price of 10, a purse of 19 coins is more than half spent, so the card opens and
        // nothing is bought yet. With 20 coins it is exactly half, and the bulb is bought at once.
        // With 9 there is neither card nor bulb.
        Assert.Equal((onCard, onCard ? before : before + bought), (card is not null, Held(Bulb)));
        if (card is not null) Press(card.BuyButton!);
        // By now the card, if there was one, has been confirmed. A missing video is the one
        // refusal here that comes with a message; too few coins or crystals leave it null.
        Assert.Equal((before + bought, type == ItemModel.PriceType.Ads && bought == 0 ? "ID_Text_AdsNotAvailable" : null), (Held(Bulb), Message));
        // Free goods and videos have no balance to compare. For the others 19 - 1 * 10 leaves 9,
        // and a refused purchase leaves the 9 it began with.
        if (type is ItemModel.PriceType.Coins or ItemModel.PriceType.Crystals or ItemModel.PriceType.Coupons)
            Assert.Equal(owned - bought * 10, Owner.GetResourceValueByItem(PlayerController.GetResourceItemName(type)));
    }

    /// <summary>Nobody has to say thank you for a bulb.</summary>
    [Theory]
    [InlineData(Bulb, 0)]
    [InlineData(PlayerController.CrystalsResource, 1)]
    public void ASmallPresentGoesByItself(string path, int stays)
    {
        var before = Owner.CountOf(path);
        Open<BoughtWindowViewController>(new BoughtWindowStarter(new InventoryModel.Item(path, 1), ResourceAnalytics.ItemType.Gift, noDrop: true, onlyShow: false));
        Host.Step(240);
        // The present is credited in both cases. The difference is the window: after 240 frames
        // the bulb's has closed itself, while the one for crystals still waits for the player.
        Assert.Equal((stays, before + 1), (InstancesManager.WindowsManager.VisibleViews.OfType<BoughtWindowViewController>().Count(), Owner.CountOf(path)));
    }

    [Fact]
    public void ADrinkIsSeenToWorkInTheTown()
    {
        Give(Milk);
        Player.Energy = 1;
        Press(Cell(Milk).useButton!);
        Host.Step(300);
        // Energy goes from 1 to 11, so the drink gives 10. No window may be left over the town, or
        // the effect would be hidden.
        Assert.Equal((0, 11, false), (Held(Milk), Player.Energy, InstancesManager.WindowsManager.IsNonInitialWindowsExist));
    }

    /// <summary>Packs first; what a higher level sells, only for those who have some, and not for sale.</summary>
    [Fact]
    public void ATabListsWhatIsSoldAndHeld()
    {
        // The order is compared too, not just the contents.
        Assert.Equal(["FinderKit", "LightBulb", "Magnet", "Hammer", "Beetle", "TimeHint"], Listed(Shop(ItemType.HOTool)));
        CloseWindows();
        Assert.DoesNotContain("OwlFeather", Listed(Shop(ItemType.Amulets)));
        CloseWindows();
        Give(Feather);
        // The feather was not listed before, so Cell finding it proves that holding one lists it.
        // Its buying button must stay off all the same.
        Assert.False(Cell(Feather).use!.SceneObject.Active);
    }

    [Fact]
    public void ANewFindIsShownUntilItWasSeen()
    {
        RiseTo(9);
        // The last amulet lies on the last page, so the shop has to turn pages by itself to show
        // it.
        var last = Cells(Shop(ItemType.Amulets)).Last().Item.ItemName;
        CloseWindows();
        Give(last);
        var shop = Open<ShopWindowViewController>(new ShopWindowStarter());
        // No tab or item is asked for, yet the shop opens on page index 3, where the find is. The
        // watcher has already stopped counting it as new, while the cell keeps its mark for a
        // while longer.
        Assert.Equal((3, true, false), (PageOf(shop), Cell(shop, last).newInventoryItemNotificator!.SceneObject.Active, Owner.inventoryWatcher.IsNewItem(last)));
        Host.Step(150);
        Assert.False(Cell(shop, last).newInventoryItemNotificator!.SceneObject.Active);
    }

    [Fact]
    public void PagesFollowWheelArrowsAndDrags()
    {
        RiseTo(9);
        var shop = Shop(ItemType.Amulets);
        var clear = At(Cells(shop).First().itemName!);
        var turns = 0;
        Host.Mouse.MoveTo(clear);
        // Each row depends on the page the row before it left. The fourth arrow click stays on 3
        // because there is no page after it. A drag of 90 to the right turns one page back, while
        // one of 30 to the left is too short and the list returns to page 2.
        foreach (var (turn, page) in new (Action, int)[]
        {
            (() => Host.Mouse.Wheel(-1), 1), (() => Host.Mouse.Wheel(1), 0), (() => Click("Shop", "ScrollToNextPage"), 1), (() => Click("Shop", "ScrollToNextPage"), 2),
            (() => Click("Shop", "ScrollToNextPage"), 3), (() => Click("Shop", "ScrollToNextPage"), 3),
            (() => Host.Mouse.Drag(clear, clear + new Vector2(90, 0)), 2), (() => Host.Mouse.Drag(clear, clear - new Vector2(30, 0), 30), 2),
        })
        {
            turn();
            Host.Step(90);
            // The counter is raised on the expected side, which is evaluated first, so it is equal
            // on both sides. It is there to tell in a failure message which turn went wrong.
            Assert.Equal((++turns, page, $"Page {page + 1} of 4"), (turns, PageOf(shop), shop.paginator!.pageNumber!.Text));
        }
    }

    /// <summary>While one tab fades, the next ones are chosen.</summary>
    [Fact]
    public void TheTabChosenLastOpens()
    {
        var shop = Shop(ItemType.HOTool);
        // Three frames are too few for a tab to finish fading, so the presses overlap. Tab 1,
        // which sells the milk, must win over 2 and 3.
        foreach (var tab in (int[])[2, 3, 1]) Press(shop.tabs[tab].Button!, 3);
        Host.Step(120);
        Assert.Contains("Milk", Listed(shop));
    }

    /// <summary>An empty tab has no page to turn to. It says what will be there.</summary>
    [Fact]
    public void AnEmptyTabSaysSo()
    {
        var shop = Open<ShopWindowViewController>(new ShopWindowStarter(ItemType.MiraclesRequirement, "Items.Building.Bricks"));
        Assert.Equal((0, 1), (Cells(shop).Count(), shop.tabs[6].NoLabel!.FinalAlpha));
        // Emptied before the bag opens, so that its first tab has nothing to list either.
        Owner.Inventory.InventoryItems.Clear();
        Click("Shop", "OnMyThingsClick");
        Host.Step(90);
        // The shop window is itself an InventoryWindowViewController, so it has to be excluded to
        // find the bag.
        var things = InstancesManager.WindowsManager.VisibleViews.OfType<InventoryWindowViewController>().Single(static window => window is not ShopWindowViewController);
        Assert.Equal(1, things.tabs[0].NoLabel!.FinalAlpha);
        Press(things.goToShopButton!);
        // The shop opened first may still be among the views; exactly one may be visible, and it
        // must have goods in it.
        Assert.NotEmpty(Cells(InstancesManager.WindowsManager.VisibleViews.OfType<ShopWindowViewController>().Single(static window => window.IsVisible)));
    }

    /// <summary>Prices follow an amulet, and the page stays where it is.</summary>
    [Fact]
    public void AmuletsChangePricesOnTheOpenPage()
    {
        // Showing and holding all the tools fills the tab beyond one page, which the test needs in
        // order to stand on the second.
        foreach (var tool in CurrentGameState.Instance.GetAllModelsInGroup<ItemModel>("Items").Where(static item => item.Type == ItemType.HOTool))
        {
            tool.Visible = true;
            Give(tool.GetFullPath());
        }
        Give(Receipt);
        var shop = Shop(ItemType.HOTool);
        shop.ScrollToNextPage();
        Host.Step(60);
        // The cell is kept from before the amulet is used, and the same object is read afterwards.
        // The price must therefore change in place.
        var cell = (ShopItem)shop.GetPages()[1].ItemCells[0];
        var price = int.Parse(cell.use!.price!.Text);
        Assert.True(Item(Receipt).Use());
        Host.Step(30);
        // A price of 40 would have to read 30, rounded to a whole number.
        Assert.Equal((1, "-25%", $"{price * 0.75f:0}"), (PageOf(shop), cell.DiscountNumber!.Text, cell.use.price.Text));
    }

    [Fact]
    public void AnAmuletNamesWhatItDoesNotGetAlongWith()
    {
        var pair = CurrentGameState.Instance.GetAllModelsInGroup<AmuletItemModel>("Items").First(static amulet => amulet.IncompatibleWith.Count > 0);
        var other = Item(pair.IncompatibleWith[0]);
        (pair.Visible, other.Visible) = (true, true);
        Give(pair.GetFullPath());
        Give(other.GetFullPath());
        // The other amulet has to be at work first; only then does using its opposite meet a
        // conflict.
        Assert.True(other.Use());
        Host.Step(200);
        Press(Cell(pair.GetFullPath()).useButton!);
        var message = InstancesManager.WindowsManager.VisibleViews.OfType<MessageBoxViewController>().Single().MessageInfo.messageText;
        Assert.Contains(LocalizationManager.GetLocalizedString(other.GetDefaultLocalizationID(), true), message);
        // The refused amulet must not be used up.
        Assert.Equal(1, Held(pair.GetFullPath()));
    }

    [Fact]
    public void AWishStaysUntilItIsCrossedOut()
    {
        Wish(Bulb);
        // The second drag of the same bulb must add nothing, as the wish list holds an item once.
        Wish(Bulb);
        Assert.Equal([Bulb], Wishes());
        Host.Step(120);  // until it is saved
        Restart();
        Load();
        Enter();
        Shop(ItemType.HOTool);
        Assert.Equal([Bulb], Wishes());
        Press(WishList.Inst!.Items[0].ItemSprite!);
        Assert.Equal(Bulb, InstancesManager.WindowsManager.VisibleViews.OfType<ItemInfoWindowViewController>().Single().Item.ItemName);
        // Closes the card that the tap on the wish has opened, so that it does not cover the
        // delete button.
        Host.Press(KeyCode.Escape);
        Host.Step(40);
        Press(WishList.Inst.Items[0].DeleteButton!);
        Assert.Equal((0, true), (Wishes().Length, WishList.Inst.hint!.Active));

        // The list has slots without an item, which are skipped, so the length is the number of
        // wishes.
        static string[] Wishes() => [.. WishList.Inst!.Items.Where(static slot => slot.Item is not null).Select(static slot => slot.Item!.GetFullPath())];

        void Wish(string path)
        {
            // The first wish finds no shop and opens one; later ones use the shop on the screen,
            // since a second window would make SingleOrDefault throw.
            var cell = InstancesManager.WindowsManager.VisibleViews.OfType<ShopWindowViewController>().SingleOrDefault() is { } shop ? Cell(shop, path) : Cell(path);
            Host.Mouse.Drag(At(cell.itemSprite!.sprite!), At(WishList.Inst!));
            Host.Step(5);
        }
    }

    /// <summary>The last one used leaves its cell.</summary>
    [Fact]
    public void TheBagUsesWhatIsChosen()
    {
        Owner.Inventory.InventoryItems.Clear();
        Give(Bulb, 3);
        Give(Milk);
        Player.Energy = 1;
        var bag = Open<InventoryWindowViewController>(new InventoryWindowStarter());
        // The first cell is chosen without a click. A bulb cannot be used from the bag, so the
        // button is off until the milk is chosen.
        Assert.Equal((Bulb, false), (bag.itemBox!.Item!.ItemName, bag.itemBox.use!.SceneObject.Active));
        var chosen = bag.GetPages()[0].ItemCells[1];
        Press(chosen, 5);
        // With the pointer away from the cell, its sprite can tell of the selection alone.
        Host.Mouse.MoveTo(Vector2.Zero);
        Host.Step(5);
        Assert.Equal("cell-selected", chosen.UISprite!.SpriteName);
        Press(bag.itemBox.use, 300);
        Assert.Equal((0, 11, false), (Held(Milk), Player.Energy, bag.Exists));
    }

    [Fact]
    public void APadFollowsWhatIsHeld()
    {
        var window = Open<InventoryWindowViewController>(new InventoryWindowStarter());
        // Inactive while its fields are filled, so that the pad does not start before it has an
        // item, a picture and a label.
        var place = new SceneObject("Pad", window.SceneObject) { Active = false };
        var pad = place.Add<InventoryItemPad>();
        (pad.ItemName, pad.itemSprite, pad.countLabel) = (Milk, new SceneObject("Picture", place).Add<UISprite>(), new SceneObject("Count", place).Add<UILabel>());
        place.Active = true;
        Host.Step();
        pad.Init();
        Give(Milk, 2);
        Assert.Equal(("2", 1), (pad.countLabel.Text, pad.itemSprite.Transform.ChildCount));  // one arrives, though it began twice
        Host.Step(60);
        Owner.Inventory.RemoveInventoryItem(Milk, 1, default);
        // Taking one away changes the number at once and sends no picture flying, unlike the gift
        // before it.
        Assert.Equal(("1", 0), (pad.countLabel.Text, pad.itemSprite.Transform.ChildCount));
    }
}
