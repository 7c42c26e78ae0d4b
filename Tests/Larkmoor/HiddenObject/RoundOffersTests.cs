/*
 * Opens the preview page of a place and checks which amulets its side panel offers, and what using
 * one does to the page. A test first prepares the inventory, the place or the offer settings, then
 * calls Look, which opens the page and waits for it. Use taps an offer in the panel, while
 * UseInTheShop reaches the same amulet through the shop. Offered turns the panel into one string,
 * so a comparison covers the names and their order. Rooms and settings are models of the running
 * game, so changes made here act on what the page reads.
 */
using GUIModifier = Larkmoor.HiddenObject.SceneAndGUIModifier.GUIModifier;
using SceneModifier = Larkmoor.HiddenObject.SceneAndGUIModifier.SceneModifier;

namespace Larkmoor.Tests;

/// <summary>The tabs beside a place's preview: what is taken there changes the page.</summary>
public sealed class RoundOffersTests : VisitTest
{
    private const string Nod = "Items.Amulets.BandmastersNod", Rope = "Items.Keys.Rope", Clover = "Items.Amulets.Clover", Lens = "Items.Amulets.ClearLens", Light = "Items.Amulets.NightLight";

    public RoundOffersTests() : base("de", player: new() { Level = 9, Coins = 5000, Energy = 200 }) => Enter();

    private static LocationModel Room(string name) => CurrentGameState.Instance.GetModel<LocationModel>($"Locations.{name}")!;
    private static void Give(string path, int count = 1) => PlayerController.Instance.Inventory.AddInventoryItem(path, count, false);

    /// <summary>
    /// The 90 steps let the page finish opening before anything on it is read or tapped.
    /// </summary>
    private HOPreviewWindowController Look(string place)
    {
        var preview = HOPreviewWindowController.ShowPreviewWindow(null, Room(place))!;
        Host.Step(90);
        return preview;
    }

    /// <summary>By way of the plus beside the energy.</summary>
    private void UseInTheShop(string path)
    {
        Host.Tap(EnergyPadViewController.GetTopView()!.PlusButton!.SceneObject);
        Host.Step(90);
        // Single also checks that the tap has opened exactly one shop.
        var shop = InstancesManager.WindowsManager.VisibleViews.OfType<ShopWindowViewController>().Single();
        Host.Tap(shop.tabs.Single(static tab => tab.Type == ItemModel.ItemType.Amulets).Button!.SceneObject);
        Host.Step(120);
        // The cell exists before its page is in view, so pages are turned until its own is the
        // centred one. The item must be on a page that scrolling can reach.
        while (!IsOnPage())
        {
            shop.ScrollToNextPage();
            Host.Step(90);
        }
        Host.Tap(Find().useButton!.SceneObject);
        Host.Step(120);

        // Looks the cell up anew at each call and accepts only an active one. Single throws if the
        // tab does not show the item exactly once.
        ShopItem Find() => shop.GetPages().SelectMany(static page => page.ItemCells).OfType<ShopItem>().Single(cell => cell.SceneObject.Active && cell.Item.ItemName == path);
        bool IsOnPage() => Find().GetUpwards<InventoryPage>()!.SceneObject == shop.itemsList!.Get<CenterOnChild>()!.Centered;
    }

    private static string Offered(HOPreviewWindowController preview) => string.Join(' ', preview.itemOfferPanel!.Cells.Select(static cell => cell.ItemModel!.Name));

    /// <summary>
    /// The item must be on offer exactly once, or Single throws before anything is tapped.
    /// </summary>
    private void Use(HOPreviewWindowController preview, string path)
    {
        Host.Tap(preview.itemOfferPanel!.Cells.Single(cell => cell.ItemModel!.GetFullPath() == path).useButton!.SceneObject);
        Host.Step(10);
    }

    /// <summary>However often.</summary>
    private static void OfferOnly(params string[] items)
    {
        // Changes the settings of the running game: other offers are removed, and the rest lose
        // their frequency conditions, so that how often they were shown has no influence. The
        // order stays that of the settings, not of the arguments. Tests call it before they open
        // the page.
        var offers = CurrentGameState.Instance.GetModel<ItemOfferSettingsModel>(ItemOfferSettingsModel.Path)!.ItemOffers;
        offers.RemoveAll(offer => !items.Contains(offer.ItemPath));
        offers.ForEach(static offer => offer.Conditions.RemoveAll(static condition => condition is FrequencyCondition));
    }

    /// <summary>
    /// From now on the place asks for one rope before it can be entered.
    /// </summary>
    private static void Lock(string place) => Room(place).LocationData.AddItemNeeded(new InventoryModel.Item(CurrentGameState.Instance.GetModel<ItemModel>(Rope)!, 1));

    [Fact]
    public void TheBandmasterNodsOnlyWhereARopeIsAskedFor()
    {
        Assert.DoesNotContain("BandmastersNod", Offered(Look("ParkFountain")));
        // The page is closed so that the next Look builds one that knows of the lock.
        CloseWindows();
        Lock("ParkFountain");
        // With a rope in hand the button in the unlock window can open the place.
        Give(Rope);
        var preview = Look("ParkFountain");
        Assert.Contains("BandmastersNod", Offered(preview));
        Host.Tap(preview.unlockLocationWindow!.buyButton!.SceneObject);
        Assert.True(Host.StepUntil(() => !preview.unlockLocationWindow.SceneObject.Active, 300));
        // The same page is still open: the offer has to go when the lock does, without a new
        // visit.
        Assert.DoesNotContain("BandmastersNod", Offered(preview));
    }

    [Fact]
    public void WhoeverIsNoddedInNeedsNoRope()
    {
        Lock("ParkFountain");
        Give(Rope);
        Give(Nod);
        var preview = Look("ParkFountain");
        Use(preview, Nod);
        Assert.True(Host.StepUntil(() => !preview.unlockLocationWindow!.SceneObject.Active, 300));
        Host.Step(30);
        // The preview is fully visible again and the rope is still owned, so the amulet has opened
        // the place without spending it.
        Assert.Equal((1f, 1), (preview.previewWindow!.FinalAlpha, PlayerController.Instance.CountOf(Rope)));
        Host.Tap(preview.enterButton!.SceneObject);
        Assert.True(Host.StepUntil(static () => UniversalController.Instance.Game is not null, 2000));
    }

    [Fact]
    public void WhatHasComeIsUsedAndNotBought()
    {
        OfferOnly(Clover);
        var clover = Look("ParkFountain").itemOfferPanel!.Cells.Single();
        Assert.Equal((false, true), (clover.useButton!.SceneObject.Active, clover.buyButton!.SceneObject.Active));
        Give(Clover);
        // No step has run since the gift, so the cell must react to the inventory at once.
        Assert.Equal((true, false), (clover.useButton.SceneObject.Active, clover.buyButton.SceneObject.Active));
    }

    /// <summary>What is certain is drawn anew with each offer, and the marks with it. The things stay where they are.</summary>
    [Fact]
    public void MarksShowWhatTheRoundWillBring()
    {
        OfferOnly(Clover);
        // Enough for one use in each of the four places.
        Give(Clover, 9);
        foreach (var place in (string[])["ArrivalHall", "HarbourMarket", "ParkFountain", "BakeryAtDawn"])
        {
            var preview = Look(place);
            var things = Things(preview);
            Use(preview, Clover);
            // The slots are read after the use, since that is when they are drawn. Both sides are
            // made distinct and sorted, because several slots or cells can hold the same item.
            Assert.Equal((things, string.Join(' ', Room(place).LocationData.GetRewardSlotItems().Select(static item => item.ItemName).Distinct().Order())), (Things(preview), Marked(preview)));
            CloseWindows();
            // Ends the amulet's effect, so that the next place starts without it.
            PlayerController.Instance.Modifiers.CancelAmulet(Clover);
        }

        static string Things(HOPreviewWindowController preview) => string.Join(' ', preview.ItemsListLink!.Items.Select(static cell => cell.Model!.Name));
        static string Marked(HOPreviewWindowController preview) =>
            string.Join(' ', preview.ItemsListLink!.Items.Where(static cell => cell.debugInfo!.SceneObject.Active).Select(static cell => cell.Model!.GetFullPath()).Distinct().Order());
    }

    /// <summary>Wherever the player puts on an amulet: also in the shop that opens over the page.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhatNoLongerHelpsIsNotOffered(bool inTheShop)
    {
        // Puts the place into a night game with a mixed-text list before the page opens, which
        // gives both amulets something to help with.
        var data = Room("ParkFountain").HOData;
        (data.Points, data.ModeLifeTime, data.CurrentMode) = (100_000, 5, new SceneAndGUIModifier { sceneModifiers = [SceneModifier.HOClassicGame, SceneModifier.HONightGame], guiModifiers = [GUIModifier.TextMixMode] });
        OfferOnly(Lens, Light);
        Give(Lens);
        Give(Light);
        var preview = Look("ParkFountain");
        // Light comes first although Lens was named and given first: the settings decide the
        // order.
        Assert.Equal("NightLight ClearLens", Offered(preview));
        if (inTheShop) UseInTheShop(Light);
        else Use(preview, Light);
        Host.Step(10);
        Assert.True(preview.IsVisible);
        // Both offers must go, though only one amulet was used and the other is still owned.
        Assert.Equal("", Offered(preview));
        Assert.DoesNotContain(SceneModifier.HONightGame, UniversalController.Instance.HOSceneAndGUIModifier!.sceneModifiers);
    }

    /// <summary>And their names are large enough to be read, in German, too.</summary>
    [Fact]
    public void NoMoreAreOfferedThanFit()
    {
        (Player.Energy, Player.Crystals) = (1, 100);
        var offers = Look("ParkFountain").itemOfferPanel!;
        Assert.Equal(3, offers.Cells.Count);
        // The size that the design sets for the text, taken before the cell is filled with other
        // items.
        var (cell, least) = (offers.Cells[0], offers.Cells[0].description!.FontSize);
        foreach (var offer in CurrentGameState.Instance.GetModel<ItemOfferSettingsModel>(ItemOfferSettingsModel.Path)!.ItemOffers)
        {
            cell.Init(offers, CurrentGameState.Instance.GetModel<ItemModel>(offer.ItemPath)!);
            // A name too long for its cell would be shown smaller than that size. The text stands
            // on both sides only so that a failure tells which item it was.
            Assert.Equal((cell.description!.Text, least), (cell.description.Text, cell.description.ShownSize));
        }
    }
}
