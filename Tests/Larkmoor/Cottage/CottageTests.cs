/*
 * Plays through Lark Cottage: rooms are opened, places in them are paid for, some pieces arrive
 * after a delay, and a rating grows that pays a daily present. Some tests go the player's way by
 * tapping markers, doors and windows; others call PlayerRoomController directly to reach a state
 * quickly. StartUnlockSlot orders a place, SpeedUP or the passing of time unlocks it, and
 * SetActiveItem puts a piece there. Windows open over many frames, so Await and Arrive have to
 * stand between a click and the next look.
 */
using StateType = Larkmoor.Models.PlayerRoomData.StateType;

namespace Larkmoor.Tests;

/// <summary>Lark Cottage: its rooms, what is ordered for them, and the daily present.</summary>
public sealed class CottageTests : VisitTest
{
    private const string Parlour = "PlayerRooms.Parlour", Magnet = "Items.HOTools.Magnet";

    /// <summary>
    /// Counts windows created, not visible ones, so a second announcement shows even if it has
    /// closed again.
    /// </summary>
    private int deliveryWindows;

    /// <summary>
    /// The stock is large enough for the whole house; tests of prices rely on exactly 1000 coupons
    /// and 3 magnets.
    /// </summary>
    public CottageTests() : base(player: new PreparedPlayer
    {
        Level = 22, Crystals = 5000, Items = { [Magnet] = 3, ["Items.Building.Bricks"] = 20, ["Items.Building.Timber"] = 20, ["Items.Building.Panes"] = 20 },
    })
    {
        Player.Coupons = 1000;
        WindowsManager.OnWindowCreated += window => deliveryWindows += window is DeliverySlotViewController ? 1 : 0;
    }

    private static PlayerRoomController House => PlayerRoomController.Instance;
    /// <summary>
    /// Looks through the rooms in order and takes the first place of that name; an unknown name
    /// throws.
    /// </summary>
    private static PlayerRoomSlotModel Slot(string name) => House.GetAllRooms().Select(room => House.GetSlotInRoom(room.GetFullPath(), name)).First(static slot => slot is not null)!;
    private static IEnumerable<StateType> States => House.GetAllRooms().Select(static room => room.Data.State);

    private T Await<T>() where T : ViewController
    {
        // A window exists before it is visible, so waiting for its creation alone would be too
        // early.
        Assert.True(Host.StepUntil(static () => WindowOf<T>() is { State: ViewController.WindowState.Visible }, 600), $"There is no {typeof(T).Name}");
        return WindowOf<T>()!;
    }

    private void EnterRoom(string name)
    {
        Tap(Place("LarkCottage"));
        var door = Await<PlayerRoomMenuView>().buttons.Find(button => button.RoomPath.EndsWith(name, StringComparison.Ordinal))!;
        Host.Tap(door.GetBelow<Button>()!.SceneObject);
        // Only a locked room is paid for here. A room still disabled must have changed its state
        // before this is called.
        if (door.Room!.Data.State == StateType.Locked) Click("UnlockPlayerHouse", "OnBuyAllClick");
        Arrive("PlayerRoomBaseScene");
        Host.Step(60);
    }

    /// <summary>From the marker to the finest piece.</summary>
    private void Furnish(PlayerRoomSlot slot)
    {
        Host.Tap(slot.Marker!.GetBelow<Button>()!.SceneObject);
        Click("UnlockSlot", "OnBuyButtonClick");
        // A place with a delay goes by way of the cart, where the wait is bought off; one without
        // leads straight to the choice.
        if (slot.Model.DelayHours > 0)
        {
            var cart = Await<DeliverySlotViewController>();
            Host.Tap(cart.buyButton!.SceneObject);
            Click("DeliverySlot", "OnGoClick");
        }
        var choice = Await<ItemShopView>();
        Host.Tap(choice.Items[^1].SceneObject);
        Host.Step(3);
        // The piece stands in the room as soon as it is picked, before it is paid for.
        Assert.Equal(choice.Selected.Name, slot.ShownItem!.Name);
        Host.Tap(choice.BuyButton!.SceneObject);
        // The window closes by itself after the purchase.
        Assert.True(Host.StepUntil(() => !choice.Exists, 300));
        Host.Step(40);
    }

    /// <summary>
    /// The same taps have to hit at 4:3 and at 7:3.
    /// </summary>
    [Theory]
    [InlineData(1024)]
    [InlineData(1792)]
    public void TheWholeHouseIsFurnishedWithTheMouse(int width)
    {
        Host.Resize(width, 768);
        Enter();
        Assert.Equal([StateType.Unlocked, StateType.Locked, StateType.Disabled], States);
        // Goes in order, as the later rooms are not open yet: furnishing one has to make the next
        // available.
        foreach (var room in House.GetAllRooms())
        {
            EnterRoom(room.Name);
            while (PlayerRoom.Inst!.Slots.FirstOrDefault(static slot => slot.Marker is not null) is { } next) Furnish(next);
            // Taking the last piece everywhere must give exactly the highest rating of the room.
            Assert.Equal(room.MaxRating, room.Data.Rating);
            Click("PlayerRoom", "Exit");
            Arrive("Map");
            Host.Step(60);
        }
        var whole = House.GetAllRooms().Sum(static room => room.MaxRating);
        Assert.Equal(whole, Player.Rating);
        Host.Step(120);
        Restart();
        Load();
        // Counts the rating again from the loaded rooms, so it does not rest on a stored sum
        // alone.
        House.UpdatePlayerRating();
        Assert.Equal((whole, 8), (Player.Rating, House.GetSlotsInRoom(Parlour).Count(static slot => slot.Data is { IsUnlocked: true, ActiveItem.Length: > 0 })));
    }

    [Fact]
    public void TheOpenHouseShowsWhatStandsInItsRooms()
    {
        var seat = Slot("Seat");
        Assert.True(House.StartUnlockSlot(seat));
        // Ends the delivery at no cost, so the place is unlocked without any time passing.
        House.SpeedUP(seat, 0);
        House.SetActiveItem(seat, "Items.Furniture.SeatSeafarer");
        Enter();
        Tap(Place("LarkCottage"));
        var parlour = Await<PlayerRoomMenuView>().GetBelow<SmallRoom>()!.SceneObject;
        // A picture is named by room and piece: Items.Furniture.SeatSeafarer in the Parlour
        // becomes Parlour-SeatSeafarer. The fireplace shows its old state, while the lamp, still
        // missing, is hidden.
        Assert.Equal(("Parlour-SeatSeafarer", "Parlour-FireplaceOld"), (Picture("Seat").SpriteName, Picture("Fireplace").SpriteName));
        Assert.False(parlour.Child("Lamp")!.Active);
        var drawn = Picture("Seat").Atlas!.SpriteNames;
        // Looks for a picture of every piece of every place in every room; a failure lists those
        // the atlas lacks.
        Assert.Empty(House.GetAllRooms().SelectMany(static room => House.GetSlotsInRoom(room.GetFullPath()).SelectMany(static slot => slot.Items).Select(item => $"{room.Name}-{item.Split('.')[^1]}")).Except(drawn));

        UISprite Picture(string slot) => parlour.Child(slot)!.Get<UISprite>()!;
    }

    /// <summary>Wherever the player is when something arrives, one window tells of it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ADeliveryIsAnnouncedOnceAndLeadsToItsPlace(bool elsewhere)
    {
        Enter();
        var seat = Slot("Seat");
        Assert.True(House.StartUnlockSlot(seat));
        Assert.False(House.StartUnlockSlot(seat));  // a second click
        if (elsewhere)
        {
            Assert.True(InstancesManager.LevelsManager!.GoTo("CharCustomization"));
            Arrive("CharCustomization");
        }
        TimeService.PutForward(TimeSpan.FromHours(1));
        Host.Step(60);
        Assert.True(seat.Data!.IsUnlocked);
        // Away from town the place is unlocked all the same, but the window waits until the player
        // is back on the map.
        Assert.Equal(elsewhere ? 0 : 1, deliveryWindows);
        if (elsewhere)
        {
            Assert.True(InstancesManager.LevelsManager!.GoTo("Map"));
            Arrive("Map");
        }
        Await<DeliverySlotViewController>();
        Assert.Equal(1, deliveryWindows);
        Click("DeliverySlot", "OnGoClick");
        var menu = Await<PlayerRoomMenuView>();
        Assert.True(menu.hintArrow!.SceneObject.ActiveInScene);
        Host.Tap(menu.buttons[0].GetBelow<Button>()!.SceneObject);
        Arrive("PlayerRoomBaseScene");
        Host.Step(30);
        // Single also checks that no other arrow is left over from the way here.
        Assert.Equal(PlayerRoom.Inst!.GetSlot(seat)!.Marker!.SceneObject, TutorialArrow.Windows.Keys.Single());
    }

    /// <summary>The player is busy with another place: one to pay for, or one with a piece that they only try out.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheCartLeadsToItsPlaceFromAnother(bool choosing)
    {
        Enter();
        EnterRoom("Parlour");
        var (seat, other) = (Slot("Seat"), Slot("Fireplace"));
        if (choosing)
        {
            // Furnishes the fireplace with its second piece, so that there is one to go back to
            // when another is tried out.
            Assert.True(House.StartUnlockSlot(other));
            House.SpeedUP(other, 0);
            House.SetActiveItem(other, other.Items[1]);
        }
        Assert.True(House.StartUnlockSlot(seat));
        Host.Step(60);
        // Clears what the order has opened, so the next tap reaches the room.
        CloseWindows();
        // A furnished place is tapped on its piece and opens the choice; an empty one is tapped on
        // its marker and opens the payment.
        if (choosing) Host.Tap(PlayerRoom.Inst!.GetSlot(other)!.ShownItem!.SceneObject);
        else Host.Tap(PlayerRoom.Inst!.GetSlot(other)!.Marker!.GetBelow<Button>()!.SceneObject);
        LMViewController elsewhere = choosing ? Await<ItemShopView>() : Await<UnlockSlotView>();
        if (choosing) Host.Tap(((ItemShopView)elsewhere).Items[^1].SceneObject);
        TimeService.PutForward(TimeSpan.FromHours(1));
        Await<DeliverySlotViewController>();
        Click("DeliverySlot", "OnGoClick");
        // The cart has to close the other window first, or two places would be open at once.
        Assert.True(Host.StepUntil(() => !elsewhere.Exists, 120));
        Assert.Equal(seat, Await<ItemShopView>().Slot.Model);
        // The piece that was only tried out gives way to the one owned.
        if (choosing) Assert.Equal(other.Items[1].Split('.')[^1], PlayerRoom.Inst!.GetSlot(other)!.ShownItem!.Name);
        Host.Step(60);
        CloseWindows();
        Host.Tap(PlayerRoom.Inst!.Slots.First(static slot => slot.Marker is not null).Marker!.GetBelow<Button>()!.SceneObject);  // the room goes on answering
        Await<UnlockSlotView>();
    }

    /// <summary>In town, too, whatever lies over the way there makes room.</summary>
    [Theory]
    [InlineData("house")]
    [InlineData("bag")]
    public void TheCartLeadsFromAWindowInTownToItsRoom(string where)
    {
        Enter();
        Assert.True(House.StartUnlockSlot(Slot("Seat")));
        // Either the menu that the cart leads to is open already, or the bag lies in its way.
        if (where == "house") Tap(Place("LarkCottage"));
        else InstancesManager.WindowsManager.CreateWindow(new InventoryWindowStarter())!.View!.Show();
        Host.Step(60);
        TimeService.PutForward(TimeSpan.FromHours(1));
        Await<DeliverySlotViewController>();
        Click("DeliverySlot", "OnGoClick");
        // Leaves time for the old window to go before the menu is looked for.
        Host.Step(120);
        var menu = Await<PlayerRoomMenuView>();
        Assert.True(menu.hintArrow!.SceneObject.ActiveInScene);
        Host.Tap(menu.buttons[0].GetBelow<Button>()!.SceneObject);
        Arrive("PlayerRoomBaseScene");
    }

    [Fact]
    public void WhatCameWhileTheGameWasClosedIsThere()
    {
        Enter();
        Assert.True(House.StartUnlockSlot(Slot("Seat")));
        InstancesManager.Save(false);
        Host.Step(60);
        Restart();
        Load();
        // Time moves on only after loading, so the order must have been saved with its time of
        // arrival.
        TimeService.PutForward(TimeSpan.FromHours(2));
        Assert.True(InstancesManager.LevelsManager!.GoTo("Map"));
        Arrive("Map");
        Await<DeliverySlotViewController>();
        Assert.True(Slot("Seat").Data!.IsUnlocked);
    }

    [Fact]
    public void APriceOfNothingTakesNothing()
    {
        var slot = Slot("Fireplace");
        (slot.PriceResource, slot.Price) = (Magnet, 0);
        var held = PlayerController.Instance.CountOf(Magnet);
        Assert.True(House.StartUnlockSlot(slot));
        // The order went through, yet no magnet was taken, not even one.
        Assert.Equal(held, PlayerController.Instance.CountOf(Magnet));
        (slot = Slot("Seat")).Price = 1001;
        // One coupon more than the player has: the order is refused, nothing is paid and no
        // delivery begins.
        Assert.False(House.StartUnlockSlot(slot));
        Assert.Equal((1000, 0), (Player.Coupons, slot.Data!.UnlockTime));
    }

    /// <summary>A quest takes the flowers away. They were paid for.</summary>
    [Fact]
    public void AnEmptiedPlaceCanBeFurnishedAgain()
    {
        Enter();
        var sill = Slot("Windowsill");
        Assert.True(House.StartUnlockSlot(sill));
        House.SpeedUP(sill, 0);
        House.SetActiveItem(sill, sill.Items[0]);
        // Removes the piece but leaves the place unlocked, so its marker leads straight to the
        // choice and not to payment.
        Assert.True(new RemovePlayerRoomSlotTask { SlotLink = new SlotLink { RoomPath = Parlour, SlotName = sill.Name } }.Execute());
        CloseWindows();
        EnterRoom("Parlour");
        Host.Tap(PlayerRoom.Inst!.GetSlot(sill)!.Marker!.GetBelow<Button>()!.SceneObject);
        Await<ItemShopView>();
    }

    /// <summary>
    /// In the first row 50 steps of 0.025 seconds add 2 coins each, and the rating grows by 1000 *
    /// 0.025 = 25 a step, to 1250. In the last, 95 * 0.1 is cut to 9, so ten steps reach 90. Since
    /// neither hits the rating, one more entry sets it exactly.
    /// </summary>
    [Theory]
    [InlineData(100, 1000, 51, 0.025f, 1250)]
    [InlineData(80, 1000, 41, 0.025f, 1000)]
    [InlineData(10, 95, 11, 0.1f, 90)]
    public void ThePresentIsCountedUp(int amount, int rating, int steps, float seconds, int before)
    {
        var (pause, shown) = PlayerRoomMenuView.CountUp(amount, rating);
        Assert.Equal((steps, seconds, (amount, before), (amount, rating)), (shown.Count, pause, shown[^2], shown[^1]));
    }

    [Fact]
    public void ThePresentComesOnceADay()
    {
        Enter();
        // The present equals the rating, so each day adds 50 coins.
        Player.Rating = 50;
        var coins = Player.Coins;
        for (var day = 1; day <= 2; day++)
        {
            Tap(Place("LarkCottage"));
            Await<PlayerRoomMenuView>();
            Click("PlayerRoomMenu", "OnTakeRewardClicked");
            Host.Step(60);
            Assert.Equal((coins + 50 * day, true), (Player.Coins, House.DailyBonusTimer is not null));
            CloseWindows();
            // Just over a day, so that the timer has run out for certain.
            TimeService.PutForward(TimeSpan.FromHours(24.1));
            Host.Step(60);
            CloseWindows();
            // No timer means that the next present can be taken; while it runs, today's has been.
            Assert.Null(House.DailyBonusTimer);
        }
    }
}
