using Larkmoor.Cottage;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Tutorials;

/// <summary>Points at the corner of the cottage that is furnished first.</summary>
public sealed class TargetTutorialPlayerRoom1 : LaterStep
{
    public string targetSlot = "Fireplace";

    protected override SceneObject? Target => Screens.Front is null ? PlayerRoom.Inst?.View?.Markers.FirstOrDefault(marker => marker.Slot.Name == targetSlot)?.SceneObject : null;
}

/// <summary>Points at the price of the first corner, whichever the player has chosen, and sees to it that the coupons suffice.</summary>
public sealed class TargetTutorialPlayerRoom2 : LaterStep
{
    private PlayerRoomSlotModel? place;

    protected override bool IsDone => place is not null && (place.Data is { IsUnlocked: true } || PlayerRoomController.Instance.IsInDelivery(place));
    protected override SceneObject? Target => Screens.Window<UnlockSlotView>() is { } order ? Screens.ButtonFor(order, nameof(UnlockSlotView.OnBuyButtonClick)) : null;

    protected override void Help()
    {
        if (Screens.Window<UnlockSlotView>() is not { } order) return;
        var isFirst = place is null;
        place = order.Slot.Model;
        var player = PlayerController.Instance.PlayerInfo;
        if (isFirst && place.PriceResource == PlayerController.CouponsResource) player.Coupons = Math.Max(player.Coupons, place.Price);
    }
}

/// <summary>A piece is chosen for it. That waits until there is a choice: the first piece is a gift, and the others cost.</summary>
public sealed class TargetTutorialPlayerRoom3 : LaterStep
{
    protected override bool IsDone => Screens.Front is not ItemShopView;
    protected override SceneObject? Target => Screens.Window<ItemShopView>() is not { } shop || !shop.Items.All(static piece => piece.Model.IsAviable) && !shop.Items.Any(static piece => CanBuy(piece.Model)) ? null
        : shop.SelectButton is { SceneObject.ActiveInScene: true } take ? take.SceneObject
        : CanBuy(shop.Selected) ? shop.BuyButton?.SceneObject : shop.Items[0].SceneObject;

    private static bool CanBuy(PlayerRoomItemModel piece) => !piece.IsAviable && PlayerController.Instance.GetShopModelItem(new InventoryModel.Item(piece, 1)) is { } offer && PlayerController.Instance.IsEnoughMoney(offer);
}

/// <summary>The way back to town, once something stands there.</summary>
public sealed class TargetTutorialPlayerRoom4 : LaterStep
{
    private bool hasChosen;

    protected override SceneObject? Target => hasChosen && Screens.Front is null && PlayerRoom.Inst?.View is { } room ? Screens.ButtonFor(room, nameof(PlayerRoomView.Exit)) : null;
    protected override void Help() => hasChosen |= Screens.Front is ItemShopView || TutorialController.IsComplete("TargetTutorialPlayerRoom3");
}
