/*
 * Checks which buttons an item's card offers, what they do and when they change. What a card may
 * do depends on the interfaces of the object that opened it, so the tests pass in small recording
 * openers and read the active buttons through Buttons. Openers write what they are told into one
 * shared list, which the constructor clears after entering the town, along with the inventory.
 * Later tests cover prices, amulets, searches, requests to friends and countdowns, several of them
 * across a change of scene.
 */
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>The card of an item, as each kind of window opens it.</summary>
public sealed class CardTests : VisitTest
{
    private const string Milk = "Items.Drinks.Milk", Clover = "Items.Amulets.Clover", Teapot = "Items.Collection.TeaTable.Teapot", Pins = "Items.Chargers.Pins";

    /// <summary>
    /// Static, so that openers made anywhere in a test write to the same list. Its order is the
    /// order of the calls.
    /// </summary>
    private static readonly List<string> told = [];

    /// <summary>
    /// Notes each call as a phrase and does nothing else. Whatever else a press changes, such as
    /// coins or the inventory, is therefore the card's work.
    /// </summary>
    private class Opener : IItemInfo
    {
        public void BuyItem(ItemModel item) => told.Add($"bought {item.Name}");
        public void FindItem(ItemModel item) => told.Add($"finds {item.Name}");
        public void UseItem(ItemModel item) => told.Add($"uses {item.Name}");
        public void SendItem(ItemModel item) => told.Add($"sends {item.Name}");
        public void ChangeEquip(ItemModel item) => told.Add($"wears {item.Name}");
        public void FindItemInCollection(ItemModel item) => told.Add($"opens the album of {item.Name}");
    }

    /// <summary>
    /// The kinds of opener below add no code of their own: the inherited methods serve, and the
    /// list of interfaces is what tells them apart. A shop can buy and use, for instance, so milk
    /// gets "use buy".
    /// </summary>
    private sealed class Shop : Opener, IItemInfoBuy, IItemInfoUse;
    private sealed class Reminder : Opener, IItemInfoUse, IItemInfoWithoutCraft;
    private sealed class Quest : Opener, IItemInfoBuy, IItemInfoFind;
    private sealed class Round : Opener, IItemInfoBuy;
    private sealed class GiftRequest : Opener, IItemInfoSend, IItemInfoBuy, IItemInfoWithoutCraft;
    private sealed class Rewards : Opener, IItemInfoFind, IItemInfoToCollection;

    /// <summary>Owns hats, wears the first and lets the player take off any but that.</summary>
    private sealed class Wardrobe : Opener, IItemInfoBuy, IItemInfoEquip
    {
        /// <summary>
        /// Three drinks stand in for hats. Milk is worn and the default, so it gets no button;
        /// Coffee is worn but may be taken off, so "wear"; Lunch is not owned, so "buy".
        /// </summary>
        public bool IsEquip(ItemModel item) => item.Name is "Milk" or "Coffee";
        public bool IsOwned(ItemModel item) => item.Name != "Lunch";
        public bool IsDefault(ItemModel item) => item.Name == "Milk";
    }

    /// <summary>
    /// Clears after Enter, so that whatever entering brought is gone too and tests can compare held
    /// counts with plain numbers.
    /// </summary>
    public CardTests()
    {
        Enter();
        told.Clear();
        PlayerController.Instance.Inventory.InventoryItems.Clear();
    }

    private static int Held(string path) => PlayerController.Instance.CountOf(path);
    private static void Give(string path, int count = 1) => PlayerController.Instance.Inventory.AddInventoryItem(path, count, false);

    /// <summary>
    /// A null opener is allowed and leaves a card without a buyer, user or finder behind it. The
    /// steps give the card time to open before its buttons are read.
    /// </summary>
    private ItemInfoWindowViewController Open(IItemInfo? opener, string path, int needed = 0, DataNode? source = null)
    {
        var item = CurrentGameState.Instance.GetModel<ItemModel>(path)!;
        var card = InstancesManager.WindowsManager.CreateWindow<ItemInfoWindowViewController>(new ItemInfoWindowStarter(item, opener, source, needed))!.View!;
        card.Show();
        Host.Step(60);
        return card;
    }

    private void Press(SceneComponent button)
    {
        Host.Tap(button.SceneObject);
        Host.Step(40);
    }

    /// <summary>
    /// Lists the active buttons in the order of this array, whatever their place on the screen.
    /// Expected strings must keep that order, "use buy" and not "buy use"; a card without buttons
    /// gives "".
    /// </summary>
    private static string Buttons(ItemInfoWindowViewController card) => string.Join(' ', new (string Name, SceneComponent Button)[]
    {
        ("ask", card.AskItem!), ("album", card.ToCollectionButton!), ("find", card.FindButton!), ("craft", card.CraftButton!), ("use", card.UseButton!), ("end", card.CancelButton!),
        ("send", card.SendButton!), ("wear", card.ToEquipButton!), ("buy", card.BuyButton!), ("wait", card.BuyTimer!),
    }.Where(static b => b.Button.SceneObject.Active).Select(static b => b.Name));

    /// <summary>
    /// Openers go by name, as strings are data that xUnit can serialize and show per case; Make
    /// turns them into objects. An empty name stands for no opener at all.
    /// </summary>
    public static TheoryData<string, string, string> Openers => new()
    {
        { nameof(Shop), Milk, "use buy" },
        { nameof(Shop), "Items.Resources.Energy", "" },
        { nameof(Reminder), Clover, "use" },
        { nameof(Quest), Milk, "find buy" },
        { nameof(Quest), Clover, "buy" },  // nobody hides it
        { nameof(Round), "Items.HOTools.Magnet", "buy" },
        { nameof(GiftRequest), Pins, "send buy" },
        { nameof(Rewards), Teapot, "album find" },
        { nameof(Rewards), Clover, "" },
        { nameof(Wardrobe), "Items.Drinks.Milk", "" },  // worn when nothing else is
        { nameof(Wardrobe), "Items.Drinks.Coffee", "wear" },
        { nameof(Wardrobe), "Items.Drinks.Lunch", "buy" },
        { "", Milk, "" },
        { "", Clover, "" },
    };

    [Theory, MemberData(nameof(Openers))]
    public void ACardOffersWhatItsOpenerCanDo(string opener, string path, string buttons)
    {
        // Three are held in all cases, so a missing "use" comes from the opener or the item and
        // not from an empty inventory.
        Give(path, 3);
        Assert.Equal(buttons, Buttons(Open(Make(opener), path)));
    }

    private static IItemInfo? Make(string opener) => opener switch
    {
        nameof(Shop) => new Shop(),
        nameof(Reminder) => new Reminder(),
        nameof(Quest) => new Quest(),
        nameof(Round) => new Round(),
        nameof(GiftRequest) => new GiftRequest(),
        nameof(Rewards) => new Rewards(),
        nameof(Wardrobe) => new Wardrobe(),
        _ => null,
    };

    [Fact]
    public void TheDaysLastOneGivesWayToACountdown()
    {
        var card = Open(new Shop(), Milk);
        // Sets the coins and keeps the same 1000 for the sum below; the price is read before
        // buying begins.
        var (coins, limit, price) = (Player.Coins = 1000, card.Item.Model!.LimitedBuyCount, card.Item.Model.Price);
        for (var i = 0; i < limit; i++) Press(card.BuyButton!);
        // The countdown takes the place of "buy" alone. What was bought can still be used, so
        // "use" stays.
        Assert.Equal((limit, coins - limit * price, "use wait"), (Held(Milk), Player.Coins, Buttons(card)));
        card.Item.Model.GetLinkedTimer(card.Item.Model.BuyLimitTimerName)!.Advance(24 * 3600);
        Host.Step(5);
        Assert.Equal("use buy", Buttons(card));
        Press(card.BuyButton!);
        // One more purchase after the countdown makes limit + 1 of both: items held and phrases
        // noted.
        Assert.Equal((limit + 1, limit + 1), (Held(Milk), told.Count));  // each told once
    }

    /// <summary>Coins, crystals, coupons, a video, and wall pins.</summary>
    [Theory]
    [InlineData(Milk, PlayerController.CoinsResource)]
    [InlineData("Items.Chargers.Ribbon", PlayerController.CrystalsResource)]
    [InlineData("Items.ScratchCards.PennyCard", null, ItemModel.PriceType.Ads)]
    [InlineData("Items.ScratchCards.PennyCard", PlayerController.CouponsResource, ItemModel.PriceType.Coupons)]
    [InlineData("Items.Chargers.Label", Pins)]
    public void EveryKindOfPriceIsPaidOnACardOrNothingHappens(string path, string? currency, ItemModel.PriceType? asked = null)
    {
        // Some cases share one item that can be paid for in several ways, so the way is set on its
        // model before the card opens.
        if (asked is { } resource) CurrentGameState.Instance.GetModel<ItemModel>(path)!.PriceResource = resource;
        var card = Open(new Shop(), path);
        // Taken from the shop's entry for the item, as the amount that is really charged; the
        // second round hands out exactly this much.
        var price = PlayerController.Instance.GetShopModelItem(card.Item).GetRealPrice();
        (Player.Coins, Player.Crystals, Player.Coupons, AdsManager.NextVideo) = (0, 0, 0, null);
        // The first round has nothing to pay with and no video to show, so the press must leave
        // the inventory as it was.
        Buy();
        Assert.Equal(0, Held(path));
        CloseWindows();
        (Player.Coins, Player.Crystals, Player.Coupons, AdsManager.NextVideo) = (price, price, price, true);
        // The pins match the price as well, so whichever currency is asked ends at 0, which shows
        // that the full price was taken once.
        Give(Pins, price);
        Open(new Shop(), path);
        Buy();
        // A video costs no currency, so there is nothing to count and 0 is put in.
        Assert.Equal((1, 0), (Held(path), currency is null ? 0 : Held(currency)));

        void Buy()
        {
            // Looks the card up again at each call, since the second round opens a new one, and
            // passes over cards that are in the list but hidden.
            Press(InstancesManager.WindowsManager.VisibleViews.OfType<ItemInfoWindowViewController>().First(static shown => shown.IsVisible).BuyButton!);
            // A price in pins is confirmed in an exchange window of its own, so it takes a second
            // click.
            if (currency == Pins) Click("ItemsChangeWindow", nameof(ItemsChangeViewController.OnChangeButtonClick));
            Host.Step(60);
        }
    }

    [Fact]
    public void WhoHasGotEnoughGoesBack()
    {
        Player.Crystals = 100;
        Give(Teapot, 3);
        // Three are held and three needed, so the need is met from the start. That alone must not
        // close the card; the purchase of a fourth does.
        var card = Open(new Quest(), Teapot, needed: 3);
        Assert.True(card.IsVisible);  // never on opening
        Press(card.BuyButton!);
        Assert.False(card.IsVisible);
    }

    [Fact]
    public void AnAmuletAtWorkIsEndedOnPurposeOnly()
    {
        Give(Clover);
        var amulet = (AmuletItemModel)CurrentGameState.Instance.GetModel<ItemModel>(Clover)!;
        // Put to work before the card opens, so that "end" is the one button on offer.
        amulet.Use();
        var card = Open(null, Clover);
        Assert.Equal("end", Buttons(card));
        Press(card.CancelButton!);
        Host.Press(KeyCode.Escape);  // the friendly answer
        Host.Step(40);
        // The first answer keeps the amulet, and the card stays usable: the same button is pressed
        // again for the second answer, which removes the amulet and the card.
        Assert.True(PlayerController.Instance.Modifiers.Contains(amulet));
        Press(card.CancelButton!);
        PressRight();
        Host.Step(40);
        Assert.Equal((false, false), (PlayerController.Instance.Modifiers.Contains(amulet), card.Exists));
    }

    [Fact]
    public void WhatEachButtonDoesIsTold()
    {
        Give(Pins);
        Press(Open(new GiftRequest(), Pins).SendButton!);
        CloseWindows();
        Give(Milk);
        Press(Open(new Shop(), Milk).UseButton!);
        // No coffee was given. The opener's IsOwned decides whether it can be worn, not the
        // inventory.
        Press(Open(new Wardrobe(), "Items.Drinks.Coffee").ToEquipButton!);
        Press(Open(new Rewards(), Teapot).ToCollectionButton!);
        // Besides telling the opener, the button really opens the album, so it has to be the first
        // window that blocks input.
        Assert.IsType<CollectionsView>(InstancesManager.WindowsManager.VisibleViews.First(static w => w.InputBlockNeeded));
        CloseWindows();
        Press(Open(new Rewards(), Teapot).FindButton!);
        // The phrases follow the presses above one by one; a press told twice or not at all breaks
        // the string.
        Assert.Equal("sends Pins, uses Milk, wears Coffee, opens the album of Teapot, finds Teapot", string.Join(", ", told));
        Assert.True(Host.StepUntil(static () => Preview is not null, 600));
    }

    [Fact]
    public void WhoLooksForSomethingElsewhereIsBroughtToTheTownFirst()
    {
        // The search starts in the street, where there is no town map, so the card must first
        // cause a change of scene.
        Assert.True(InstancesManager.LevelsManager!.GoTo("Street"));
        Arrive("Street");
        GameController.GameStage = GameController.GameStageType.StartUp;
        Press(Open(new Rewards(), Teapot).FindButton!);
        Arrive("Map");
        Assert.True(Host.StepUntil(static () => Preview is not null, 1200));
        // The item looked for is remembered across the change of scene and must be forgotten once
        // the preview is open, or it would count as still being sought.
        Assert.Null(MapController.ItemToFind);
    }

    /// <summary>What stands in the way, and the id of the message that says so.</summary>
    [Theory]
    [InlineData("held", "ID_Text_CantAsk_Exists")]
    [InlineData("asked", "ID_Text_CantAsk_RequestExists")]
    [InlineData("asked long ago", null)]
    [InlineData("limit", "ID_Text_AskLimit_Exeeded")]
    [InlineData("sent", "ID_Text_ItemIsInGifts")]
    public void FriendsAreAskedOnlyForWhatIsMissing(string obstacle, string? message)
    {
        // Lowers the level for asking friends to 1, so that the level is not what stands in the
        // way.
        GameController.Instance.GameSettings!.FacebookButtonMinLevel = 1;
        var gifts = GiftsController.Instance;
        switch (obstacle)
        {
            case "held": Give(Pins); break;
            // 23 hours in milliseconds, 82,800,000, still counts as asked; the 25 hours of the
            // next case no longer do. The limit lies between the two.
            case "asked": gifts.sentRequests.GiftsDataRequests.Add(new() { ItemPath = Pins, TimeStamp = TimeService.CurSystemTimeUTC - 23 * 3_600_000 }); break;
            case "asked long ago": gifts.sentRequests.GiftsDataRequests.Add(new() { ItemPath = Pins, TimeStamp = TimeService.CurSystemTimeUTC - 25 * 3_600_000 }); break;
            case "limit": Player.TodayRequestsCount = GameController.Instance.GameSettings.DailyRequestsLimit; break;
            case "sent":
                gifts.friendRequestGiftsData.GiftRequestsCache.Add(new() { IsAnswer = true, ItemPath = Pins });
                Services.Faults.Set("ReadInventory", FaultKind.Refuse);  // what is known stays
                break;
        }
        Press(Open(null, Pins).AskItem!);
        Assert.Equal(message, Message);
        // The input is off while the card waits for its answer, so it has to be on again whether
        // the request was refused or not.
        Assert.Equal(InputHelper.StateOfInput.ON, InputHelper.State);
        TakeErrors();  // the window to ask in is not there yet
    }

    [Fact]
    public void ACardThatGoesWhileItWaitsGivesTheInputBack()
    {
        GameController.Instance.GameSettings!.FacebookButtonMinLevel = 1;
        var card = Open(null, Pins);
        // Called directly and without a host step, so that the test sees the input while it is
        // off. The scene then changes before an answer is handled, and the card must turn the
        // input on as it goes.
        card.AskItemFunction();
        Assert.Equal(InputHelper.StateOfInput.OFF, InputHelper.State);
        Assert.True(InstancesManager.LevelsManager!.GoTo("Street"));
        Arrive("Street");
        Assert.Equal((false, InputHelper.StateOfInput.ON), (card.Exists, InputHelper.State));
    }

    [Theory]
    [InlineData(3, true)]
    [InlineData(0, false)]
    public void APrizeSaysWhenItIsGiven(int hours, bool counts)
    {
        var card = Open(null, Pins);
        // With 0 hours the counter must not appear at all; with 3 it shows a text that starts with
        // "3".
        card.TimeLeftCounter!.Init(TimeSpan.FromHours(hours));
        Assert.Equal((counts, false), (card.TimeLeftCounter.SceneObject.Active, card.TimeLeftCounter.itemCountGO!.Active));
        if (counts) Assert.StartsWith("3", card.TimeLeftCounter.timeLabel!.Text);
        // Moves the clock on by the whole span, so nothing is left; the steps after it give the
        // counter time to notice and hide.
        TimeService.PutForward(TimeSpan.FromHours(3));
        Host.Step(90);
        Assert.False(card.TimeLeftCounter.SceneObject.Active);
    }

    [Fact]
    public void APieceIsMarkedInItsAlbum()
    {
        Give(Teapot);
        var album = Open(null, Teapot).CollectionTemplate!;
        Host.Step(60);
        // The border must stand at the same X as the teapot's place in the album, which tells it
        // from a border around a neighbour.
        Assert.Equal((true, album.GetItemPlace(Teapot)!.Transform.Position.X), (album.BorderImage!.SceneObject.Active, album.BorderImage.Transform.Position.X));
    }
}
