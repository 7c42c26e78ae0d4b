/*
 * Checks the shop window, as shop and as bag, and the collections window against the player's
 * purse and inventory. Tests set up the shared player directly, open a window through Open or
 * Line, tap through Press or by a named click, and compare the models with the buttons shown. The
 * town is entered in the constructor, before any window is created. Rewards and timers need host
 * steps to take effect, so these are run between an action and its check.
 */
using ItemType = Larkmoor.Models.ItemModel.ItemType;

namespace Larkmoor.Tests;

/// <summary>Bag, shop and albums with the town's own goods, by mouse.</summary>
public sealed class BagTests : VisitTest
{
    private const string Milk = "Items.Drinks.Milk";

    public BagTests() => Enter();

    private static int Held(string path) => PlayerController.Instance.CountOf(path);
    private static void Give(string path, int count = 1) => PlayerController.Instance.Inventory.AddInventoryItem(path, count, false);

    private T Open<T>(IWindowStarter starter) where T : ViewController
    {
        var window = InstancesManager.WindowsManager.CreateWindow<T>(starter)!.View!;
        window.Show();
        Host.Step(40);
        return window;
    }

    /// <summary>
    /// AllBelow fills the list it is handed, so this wraps it into a result that can be queried at
    /// once.
    /// </summary>
    private static List<T> All<T>(SceneComponent below) where T : SceneComponent
    {
        var found = new List<T>();
        below.AllBelow(found);
        return found;
    }

    /// <summary>
    /// Opens a new shop window at every call, so a test keeps the returned line instead of asking
    /// again. Single makes a path that is absent from the page, or there twice, fail at once.
    /// </summary>
    private ShopItem Line(ItemType page, string path) =>
        All<ShopItem>(Open<ShopWindowViewController>(new ShopWindowStarter(page))).Single(line => line.Model.GetFullPath() == path);

    private void Press(SceneComponent button)
    {
        Host.Tap(button.SceneObject);
        Host.Step(40);
    }

    [Fact]
    public void WhatIsSoldOutForTodayComesBackTomorrow()
    {
        var milk = Line(ItemType.Energetic, Milk);
        var (coins, most) = (Player.Coins, milk.Model.LimitedBuyCount);
        // Buys up to the day's limit. The player must enter with coins for all of it, since none
        // are given here.
        for (var i = 0; i < most; i++) Press(milk.use!);
        Assert.Equal((most, coins - most * milk.Model.Price, false, true), (Held(Milk), Player.Coins, milk.use!.SceneObject.Active, milk.timerPad!.SceneObject.Active));
        // Moves the item's own timer on by 24 * 3600 = 86,400 seconds instead of waiting; the few
        // steps after it let the line swap the countdown for the button again.
        milk.Model.GetLinkedTimer(milk.Model.BuyLimitTimerName)!.Advance(24 * 3600);
        Host.Step(5);
        Assert.Equal((true, false), (milk.use.SceneObject.Active, milk.timerPad.SceneObject.Active));
    }

    [Fact]
    public void APriceIsGreyUntilItCanBePaid()
    {
        var milk = Line(ItemType.Energetic, Milk);
        // Tests both sides of the border on the same open line: one coin short is grey and buys
        // nothing, the exact price is lit and buys one. The poor case comes first, so the held
        // count goes 0, then 1.
        foreach (var (coins, grey) in new[] { (milk.Model.Price - 1, true), (milk.Model.Price, false) })
        {
            Player.Coins = coins;
            Host.Step();
            Assert.Equal(grey, milk.use!.UISprite!.SpriteName.Contains("disabled"));
            Press(milk.use);
            Assert.Equal(grey ? 0 : 1, Held(Milk));
        }
    }

    [Fact]
    public void ADrinkIsSeenToWorkInTheTown()
    {
        Give(Milk);
        Player.Energy = 1;
        Press(Line(ItemType.Energetic, Milk).useButton!);
        Host.Step(300);
        // The drink adds 10 to the 1 set above. The shop must have closed by itself, so that the
        // town is in view.
        Assert.Equal((0, 11, false), (Held(Milk), Player.Energy, InstancesManager.WindowsManager.IsNonInitialWindowsExist));
    }

    /// <summary>The price of a campaign's chest counts what was found in the campaign.</summary>
    [Theory]
    [InlineData("Items.HOTools.Magnet", true)]
    [InlineData("Items.Weapon.Poison", false)]
    [InlineData("Items.Amulets.StoppedWatch", false)]
    [InlineData("Items.Chests.Pouch", false)]
    public void TheBagSellsMoreOnlyOfWhatIsForSale(string path, bool sold)
    {
        // The bag needs a cell to tap, so the item has to be held before the window opens.
        Give(path);
        var bag = Open<ShopWindowViewController>(new ShopWindowStarter());
        // The tap goes to the parent of the cell's template, and Single requires that the item
        // fills exactly one cell.
        Host.Tap(All<ItemsListTemplate>(bag.bagGrid!).Single(cell => cell.Model!.GetFullPath() == path).Transform.Parent!.SceneObject);
        Assert.Equal((path, sold), (bag.chosenItem!.Model.GetFullPath(), bag.chosenItem.use!.SceneObject.Active));
    }

    [Fact]
    public void AnEmptyBagLeadsToTheShop()
    {
        // Emptied before the bag opens, since the way to the shop is offered for a bag with
        // nothing in it.
        PlayerController.Instance.Inventory.InventoryItems.Clear();
        var bag = Open<ShopWindowViewController>(new ShopWindowStarter());
        Click("Shop", "OnGoToShopClicked");
        Assert.Contains(All<ShopItem>(bag), static line => line.Model.Name == "LightBulb");
    }

    /// <param name="leaves">The scene ends before the rewards have flown.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ACollectionIsCompletedOnACardAndPaysOnce(bool leaves)
    {
        var collection = CurrentGameState.Instance.GetModel<CollectionModel>("Collections.TeaTable")!;
        foreach (var piece in collection.ItemsNeeded) Give(piece.ItemName);
        // Takes the topmost row, which has to be the collection whose pieces were just given; the
        // assertions below rest on that.
        var row = Open<CollectionsView>(new CollectionsStarter()).list![0]!.Get<CollectionRow>()!;
        Press(row.CollectButton!);  // a pin is missing
        // Collecting with a piece missing opens that piece's card, where the pin is bought.
        Press(InstancesManager.WindowsManager.VisibleViews.OfType<ItemInfoWindowViewController>().Single().BuyButton!);
        Click("ItemInfo", "Close");
        Host.Step(40);
        // Read after the pin is paid for, so that its price does not blur the reward.
        var coins = Player.Coins;
        Press(row.CollectButton!);
        // One set was held and one was taken, so pieces and pin are at 0 and the button is grey
        // again.
        Assert.Equal((1, 0, 0, true), (collection.CollectCount, Held(collection.ItemsNeeded[0].ItemName), Held("Items.Chargers.Pins"), row.CollectButton!.Greyed));
        if (leaves)
        {
            Assert.True(InstancesManager.LevelsManager!.GoTo("Street"));
            Arrive("Street");
        }
        else Click("Collections", "Close");
        // Waits until the last reward has landed, in the town or in the street, before the sums
        // are compared.
        Assert.True(Host.StepUntil(static () => !DropController.Instance.HasActiveDrops, 1200));
        Assert.Equal((1, collection.AdditionalItemReward.Count, coins + collection.CoinsReward, collection.ExperienceReward),
            (Held(collection.ItemReward.ItemName), Held(collection.AdditionalItemReward.ItemName), Player.Coins, Player.Experience));
    }

    [Fact]
    public void WhatNoRoomHidesIsInTheAlbumsOnlyOnceItIsBegun()
    {
        var listed = Open<CollectionsView>(new CollectionsStarter()).list!.Count;
        // The rows are counted in a newly opened window, so the first one is closed before the
        // piece is given. One piece adds one row.
        CloseWindows();
        Give("Items.Collection.Winter.Sled");
        Assert.Equal(listed + 1, Open<CollectionsView>(new CollectionsStarter()).list!.Count);
    }

    [Fact]
    public void AMissingPieceLeadsToWhereItIsFound()
    {
        var collection = GameController.Instance.Collections.First(static c => MapController.FindLocationContainingItem(c.ItemsNeeded[0].ItemName) is not null);
        // Gives the second piece and not the first: the collection is begun, while the piece that
        // a location contains is still missing and has a card to open.
        Give(collection.ItemsNeeded[1].ItemName);
        Press(Open<CollectionsView>(new CollectionsStarter()).list![0]!.Get<CollectionRow>()!.CollectButton!);
        Click("ItemInfo", "ToFindPress");
        Assert.True(Host.StepUntil(static () => InstancesManager.WindowsManager.VisibleViews.OfType<HOPreviewWindowController>().Any(), 600));
        Assert.DoesNotContain(InstancesManager.WindowsManager.VisibleViews, static window => window is CollectionsView);
    }
}
