/*
 * Plays one visit to the cottage by pressing the game's own buttons and picturing what appears.
 * Play opens the room menu, enters the parlour and has Furnish fill one slot after another, then
 * goes back through the town for the present and the kitchen. Enter and the kitchen's door both
 * read Menu, which needs the room menu on screen, so Open has to come before them.
 */
using Engine;
using Larkmoor.Avatars;
using Larkmoor.Cottage;
using Larkmoor.Map;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>The player moves into Lark Cottage: orders, waits, hurries, chooses, takes a photo and the daily present, and opens the kitchen.</summary>
internal sealed class Cottage : Chapter
{
    internal override PreparedPlayer Who => new() { Level = 21, Crystals = 500, Items = { ["Items.Building.Bricks"] = 10, ["Items.Building.Timber"] = 10, ["Items.Building.Panes"] = 4 } };

    protected override void Play()
    {
        PlayerController.Instance.PlayerInfo.Coupons = 400;
        Open("the open cottage");
        Enter("Parlour");
        See("the bare parlour");

        Furnish("Fireplace", 1);
        Furnish("Wallpaper", 0, "the wall");
        // These six pass no third argument, so their price and delivery go by without pictures;
        // among them Seat alone still gets a picture of its choice.
        foreach (var slot in (string[])["Floor", "Seat", "Wall", "Windowsill", "Table", "Lamp"]) Furnish(slot, 1);
        See("the parlour");
        Press<PlayerRoomView>(nameof(PlayerRoomView.MakePhotoClick));
        See<MakePhotoView>("a photo");
        Player.Wait(3);
        Close<MakePhotoView>();
        Press<PlayerRoomView>(nameof(PlayerRoomView.Exit));
        Await<MainInterfaceViewController>();

        Open("the present");
        Press<PlayerRoomMenuView>(nameof(PlayerRoomMenuView.OnTakeRewardClicked));
        See<BoughtWindowViewController>("the present is taken");
        Press<BoughtWindowViewController>(nameof(ViewController.Close));
        See<PlayerRoomMenuView>("until the next one");
        Player.Press("the kitchen's door", static () => Menu.buttons[1].GetBelow<Button>());
        See<UnlockPlayerHouseWindowViewController>("what the kitchen's door asks for");
        Press<UnlockPlayerHouseWindowViewController>(nameof(UnlockPlayerHouseWindowViewController.OnBuyAllClick));
        Await<PlayerRoomView>();
        See("the bare kitchen");
    }

    /// <summary>
    /// First throws when no room menu is visible, so this can be read only after Open.
    /// </summary>
    private static PlayerRoomMenuView Menu => InstancesManager.WindowsManager.VisibleViews.OfType<PlayerRoomMenuView>().First();

    private void Open(string picture)
    {
        Player.Approach(MapPlayerRoomSector.Inst!.SceneObject);
        Player.Click("the cottage", static () => MapPlayerRoomSector.Inst!.SceneObject, static () => Sight.Front is PlayerRoomMenuView);
        Player.Wait(2);  // the present is counted up
        See<PlayerRoomMenuView>(picture);
    }

    private void Enter(string room)
    {
        // The door is matched by the end of its path, and case counts: "Parlour" does not fit a
        // path that ends in "parlour".
        Player.Press(room, () => Menu.buttons.Find(door => door.RoomPath.EndsWith(room, StringComparison.Ordinal))!.GetBelow<Button>());
        Await<PlayerRoomView>();
    }

    /// <summary>
    /// The choice counts from zero along the shop's strip, so 1 takes the second piece.
    /// </summary>
    private void Furnish(string name, int choice, string? pictures = null)
    {
        var slot = PlayerRoom.Inst!.Slots.First(place => place.Name == name);
        Player.Press($"the marker of {name}", () => slot.Marker?.GetBelow<Button>());
        Await<UnlockSlotView>();
        if (pictures is not null) See($"{pictures} has its price");
        Press<UnlockSlotView>(nameof(UnlockSlotView.OnBuyButtonClick));
        // A slot without a delay goes straight from its purchase to the shop; with one, the
        // delivery window comes between and has to be hurried and left first.
        if (slot.Model.DelayHours > 0)
        {
            var cart = Await<DeliverySlotViewController>();
            if (pictures is not null) See($"{pictures} is on its way");
            Player.Press("to hurry", () => cart.buyButton!.Get<Button>());
            if (pictures is not null) See($"{pictures} is there");
            Press<DeliverySlotViewController>(nameof(DeliverySlotViewController.OnGoClick));
        }
        var strip = Await<ItemShopView>();
        Player.Click("a choice", () => strip.Items[choice].SceneObject, () => strip.Selected == strip.Items[choice].Model);
        if (pictures is not null || name is "Fireplace" or "Seat") See($"a choice for {name}");
        // Which button is pressed depends on the piece the click has just selected: SelectButton
        // takes an available one, BuyButton any other.
        Player.Press("to take it", () => (strip.Selected.IsAviable ? strip.SelectButton! : strip.BuyButton!.Get<Button>()!));
        // The next Furnish needs a marker in the room, so the strip must be gone and the screen
        // calm before this returns.
        Until("the piece in its place", () => !strip.Exists && Sight.Calm);
    }
}
