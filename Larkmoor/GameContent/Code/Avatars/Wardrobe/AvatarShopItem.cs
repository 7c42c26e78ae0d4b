using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Avatars;

public sealed class AvatarShopPage : InventoryPage;

/// <summary>A piece of clothing: a tap on its picture tries it on. For those who have it, the cell puts it on, takes it off and charges it.</summary>
public class AvatarShopItem : ShopItem
{
    /// <summary>Says that the player has the piece, or from which level on it can be bought.</summary>
    public UILabel? ownedLabel;
    public SceneObject? dressedLabel;
    public Button? buttonEquip, buttonUnEquip, rechargeButton;
    public ClothesEffects? effects;

    /// <summary>The plate that tells how long the piece's effect still lasts.</summary>
    public SceneObject? rechargePad;
    public UILabel? rechargeTime;

    private ViewController? equipWindow;
    private Timer? rechargeTimer;

    protected static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;

    /// <summary>The card that it has opened.</summary>
    public ViewController? EquipWindow => equipWindow;
    public bool IsDefault { get; private set; }
    public virtual bool IsByLevel => Player.Level >= Model.NeededLevel;
    public virtual bool IsOwned => PlayerController.Instance.Inventory.GetInventoryItem(orgItem.ItemName) is { Count: > 0 };
    public virtual bool IsEquip => Player.GetDressed(Model.Type).Contains(orgItem.ItemName);

    private ClothingItemModel Piece => (ClothingItemModel)Model;

    /// <summary>Whether the player has the piece and it needs charging: then the button for that is shown instead of the label.</summary>
    private bool IsStale => Model is ClothingItemModel { HasEffect: true, Charged: false } && IsOwned;

    /// <summary>Listens to the player's clothes while the cell can be seen. Pages that are turned quickly never come to life, and never end either.</summary>
    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        Player.OnDressedChanged += UpdateBuyButton;
        UpdateBuyButton();
    }

    protected override void WhenDisabled()
    {
        if (PlayerController.IsExists) Player.OnDressedChanged -= UpdateBuyButton;
        base.WhenDisabled();
    }

    protected override void WhenStarted() => use?.OnBuyClicked += _ => OnBuyClick();

    protected override void WhenDestroyed()
    {
        StopTimer();
        base.WhenDestroyed();
    }

    public override void Fill(InventoryModel.Item item)
    {
        (orgItem, shopItem) = (item, PlayerController.Instance.GetShopModelItem(item));
        IsDefault = Player.GetDefault(Model.Type).Contains(item.ItemName);
        itemSprite!.Init(null, Model, 1, false, ViewController, null, true, false, false);
        if (IsDefault && !IsOwned) PlayerController.Instance.Inventory.AddInventoryItem(Model, 1, false);
        UpdateItemName();
        Refresh();
    }

    /// <summary>Shows the piece as it is now, after it was bought, put on or charged.</summary>
    public void Refresh()
    {
        UpdateBuyButton();
        UpdateModifiers();
    }

    public override void UpdateBuyButton()
    {
        if (orgItem.Model is null) return;
        var (owned, worn) = (IsOwned, IsEquip);
        buttonEquip!.SceneObject.Active = owned && !worn;
        buttonUnEquip!.SceneObject.Active = owned && worn && !IsDefault;
        use!.SceneObject.Active = !owned && IsByLevel;
        if (!owned && IsByLevel) UpdatePrice();
        dressedLabel!.Active = worn && owned && !IsStale;
        UpdateOwned();
    }

    public override void UpdatePrice() => use!.Init(shopItem);

    public virtual void UpdateOwned()
    {
        ownedLabel!.SceneObject.Active = IsOwned ? !IsEquip && !IsStale : !IsByLevel;
        ownedLabel.Text = IsOwned ? LocalizationManager.GetLocalizedString("ID_Text_AvatarShopWindow_Owned", true)
            : LocalizationManager.Fill("ID_Text_AvatarWindow_UnlockLevel", Model.NeededLevel);
    }

    private void UpdateModifiers()
    {
        var (charged, owned) = (Piece.Charged, IsOwned);
        effects!.Show(Piece, charged || !owned);
        StopTimer();
        rechargeButton!.SceneObject.Active = IsStale;
        rechargePad!.Active = charged && owned && Piece.HasEffect;
        if (!rechargePad.Active) return;
        rechargeTimer = new Timer("Recharge" + orgItem.ItemName, Piece.TimeTillChargeEnd) { DontSave = true, TickInterval = 1000 };
        rechargeTimer.OnTick += Tell;
        rechargeTimer.OnTimerFinished += _ =>
        {
            rechargeTimer = null;
            Refresh();
        };
        rechargeTimer.Start();
        Tell(rechargeTimer);

        void Tell(Timer timer) => rechargeTime!.Text = LMHelper.GetRemainingTimeStringDays(timer);
    }

    private void StopTimer()
    {
        rechargeTimer?.Stop(false);
        rechargeTimer = null;
    }

    public override void OnPictureClick()
    {
        if (!IsOwned) ((AvatarShopWindowController)ViewController!).TryOn(orgItem);
    }

    public virtual void OnBuyClick()
    {
        if (IsOwned)
        {
            ChangeEquip();
            return;
        }
        equipWindow = InstancesManager.WindowsManager.CreateWindow(ViewController, new ItemInfoWindowStarter(Model, ViewController as IItemInfo, null, 0))?.View;
        equipWindow?.Show();
    }

    public void ChangeEquip()
    {
        if (IsEquip) OnUnequip();
        else OnEquip();
        InstancesManager.SaveSoon();
        UpdateBuyButton();
    }

    public virtual void OnEquip() => Player.SetDressed(Model.Type, orgItem.ItemName);
    public virtual void OnUnequip() => Player.SetUnDressed(Model.Type, orgItem.ItemName);

    public void OnRechargeClick()
    {
        if (InstancesManager.WindowsManager.CreateWindow<RechargeWindowViewController>(ViewController, new RechargeWindowStarter(orgItem.ItemName))?.View is not { } window) return;
        window.OnBought += duration =>
        {
            ClothRechargeController.Recharge(Piece, duration, true);
            InstancesManager.SaveSoon();
            if (this.Exists) Refresh();
        };
        window.Show();
    }

    public override void UpdateHeld() => UpdateBuyButton();
    public override void UpdateInventoryCount() { }

    public override void OnHide()
    {
        itemSprite!.DeInit();
        StopTimer();
    }
}
