/*
 * Shows what it costs to unlock one slot of the player's room and starts the unlocking. The
 * starter hands the slot to the view in SetUp, and Init reads it to fill the caption, the picture
 * and the price panel, so the slot must be set before Init runs. The buy button asks
 * PlayerRoomController to begin; if it agrees, the listeners are told, a report is sent and the
 * window closes.
 */
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Cottage;

public sealed class UnlockSlotStarter(PlayerRoomSlot slot) : WindowStarter<UnlockSlotView>("PlayerRoom", "UnlockSlotWindow")
{
    protected override void SetUp(UnlockSlotView view) => view.Slot = slot;
}

/// <summary>What a corner of the room costs.</summary>
public sealed class UnlockSlotView : LMViewController, IItemInfoBuy, IItemInfoFind
{
    /// <summary>Raised when the slot is paid for and the window is about to close.</summary>
    public event Action? OnSlotUnlocked;

    public UILabel? CaptionLabel;
    public UISprite? slotSprite;
    public ControlPrefabLinker? requirementsLinker;
    public Button? order;

    [NotAuthored] public PlayerRoomSlot Slot = null!;

    private ARequirementItemsPanel? requirementItems;

    public override void Init()
    {
        base.Init();
        var model = Slot.Model;
        CaptionLabel!.Text = LocalizationManager.GetLocalizedString(model.GetDefaultLocalizationID(), true);
        (slotSprite!.Atlas, slotSprite.SpriteName) = (model.Atlas, model.SpriteName ?? "");
        // The panel lives in a linked prefab: Link has to come before LoadedControl is read.
        requirementsLinker!.Link();
        requirementItems = requirementsLinker.LoadedControl!.Get<ARequirementItemsPanel>();
        requirementItems!.Init(new RequirementItemsPanelProxy
        {
            Items = [new InventoryModel.Item(CurrentGameState.Instance.GetModel<ItemModel>(model.PriceResource)!, model.Price)],
            ItemsSearchMethod = MapController.SearchMethod.Locations,
            SourceController = this,
            IgnoreDisabledState = true,
            TargetModel = model,
        });
        requirementItems.HandOver = order;
    }

    public void OnBuyButtonClick()
    {
        var model = Slot.Model;
        // A refusal keeps the window open and animates panel 0, which belongs to the one price
        // item listed in Init.
        if (!PlayerRoomController.Instance.StartUnlockSlot(model))
        {
            requirementItems!.ItemPanels[0].AnimateRequirementItem();
            return;
        }
        // Listeners are called before Close, because WhenDestroyed drops them all.
        Guard.Each(OnSlotUnlocked);
        List<(string, object)> report = [("PlayerLevel", PlayerRoomController.Instance.PlayerInfo.Level), ("Slot", model.Name)];
        if (model.GetRoom() is { } room) report.Add(("Room", room.Name));
        Analytics.SendEvent("PlayerRoomUnlockSlot", report);
        Close();
    }

    public void BuyItem(ItemModel item) => requirementItems?.UpdatePanels();
    public void FindItem(ItemModel item) { }

    protected override void WhenDestroyed()
    {
        OnSlotUnlocked = null;
        base.WhenDestroyed();
    }
}
