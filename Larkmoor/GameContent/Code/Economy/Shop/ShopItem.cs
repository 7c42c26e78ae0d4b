using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>A cell of the shop: the item at its price of today, and its use for those who hold it.</summary>
public class ShopItem : BaseInventoryItem
{
    public ItemsListTemplate? itemSprite;
    public UILabel? itemName, description;

    /// <summary>How many the price buys, where it is more than one.</summary>
    public UILabel? itemCount;

    /// <summary>The button that buys the item, with its price.</summary>
    public BuyButton? use;
    public Button? useButton;
    public SceneObject? useGlow;

    /// <summary>How many the player has, and the words before that.</summary>
    public UILabel? inventoryCountLabel, inventoryCount;
    public NewInventoryItemNotificator? newInventoryItemNotificator;

    /// <summary>What it would cost singly, and by how much today's price differs from the usual one.</summary>
    public UILabel? NoDiscountPrice, DiscountNumber;

    /// <summary>The countdown in the buy button's place while nothing is left for today.</summary>
    public BuyLimitPad? timerPad;

    /// <summary>Says that an amulet is at work.</summary>
    public UILabel? note;

    /// <summary>Arrows at the buy button: from above, or from below for the lower cells of a page.</summary>
    public MapArrow? arrowUp, arrowDown;

    /// <summary>Points at the use of what the player holds.</summary>
    public MapArrow? useArrow;

    protected InventoryModel.Item orgItem = new();

    /// <summary>What the cell sells, with today's price.</summary>
    protected ShopModel.ShopItem shopItem = new();

    private bool listensToTouches;

    public override InventoryModel.Item Item => orgItem;
    protected ItemModel Model => orgItem.Model!;
    private static PlayerController Player => PlayerController.Instance;

    protected override void WhenStarted()
    {
        use!.OnBuyClicked += _ => TryToBuy();
        use.OpenCard = OnPictureClick;
        itemSprite!.sprite!.Get<UIDragDropItemWithEvents>()?.OnCloneItem += OnPictureTaken;
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        StopPointing();
    }

    public override void Fill(InventoryModel.Item item)
    {
        (orgItem, shopItem) = (item, Player.GetShopModelItem(item));
        itemSprite!.Init(null, Model, 1, false, ViewController, Player.Inventory, false, false, false);
        itemSprite.VisibilityManagement = false;  // the page says when
        var count = shopItem.GetRealItemsCount();
        itemCount?.SceneObject.Active = count > 1;
        itemCount?.Text = count.ToText();
        NoDiscountPrice?.SceneObject.Active = count > 1 && shopItem.GetRealPriceResource() != Model.PriceResource;
        NoDiscountPrice?.Text = (Model.Price * count).ToText();
        UpdateInventoryCount();
        UpdateItemName();
        UpdateDescription();
        UpdateBuyButton();
        UpdatePrice();
    }

    public override void ShowContent() => itemSprite!.Load();

    public virtual void UpdateItemName() => itemName!.Text = LocalizationManager.GetLocalizedString(Model.GetDefaultLocalizationID(), true);
    public virtual void UpdateDescription() => description!.Text = LocalizationManager.GetLocalizedString(Model.DescriptionID, true);

    public virtual void UpdateBuyButton()
    {
        var soldOut = timerPad!.Follow(Model, UpdateBuyButton);
        use!.SceneObject.Active = !soldOut && shopItem.CanBeBought() && Player.PlayerInfo.Level >= Model.NeededLevel;
    }

    public virtual void UpdatePrice()
    {
        DiscountNumber?.Transform.Parent!.SceneObject.Active = shopItem.CanBeBought() && shopItem.PriceCoeff != 1;
        if (!shopItem.CanBeBought()) return;
        use!.Init(shopItem);
        DiscountNumber?.Text = ((int)MathF.Round((shopItem.PriceCoeff - 1) * 100)).ToPercent();
    }

    public override void UpdateHeld()
    {
        shopItem = Player.GetShopModelItem(orgItem);  // some prices rise with what is held
        UpdateBuyButton();
        UpdatePrice();
        UpdateInventoryCount();
    }

    public virtual void UpdateInventoryCount()
    {
        var held = Player.Inventory.GetInventoryItem(orgItem.ItemName);
        inventoryCountLabel?.SceneObject.Active = held is not null;
        inventoryCount!.SceneObject.Active = held is not null;
        inventoryCount.Text = (held?.Count ?? 0).ToText();
        var usable = held is { Count: > 0 } && (Model.CanBeUsed() || Model is AmuletItemModel amulet && amulet.CanBeUsedIfNoOtherAmulets());
        useButton!.SceneObject.Active = usable;
        useGlow?.Active = usable;
        note?.Transform.Parent!.SceneObject.Active = Model is AmuletItemModel working && Player.Modifiers.Contains(working);
    }

    public bool IsEnoughMoney() => Player.IsEnoughMoney(shopItem);

    /// <summary>False when the player cannot pay.</summary>
    public bool TryToBuy()
    {
        if (!IsEnoughMoney()) return false;
        Player.BuyItem(shopItem, success =>
        {
            if (!success || !this.Exists) return;
            if (itemSprite!.IsLoaded) Flourish.Puff(itemSprite.sprite!);
            Flourish.Pulse(inventoryCount!.SceneObject);
            OnBought();
        }, null, shopItem.GetRealItemsCount());
        return true;
    }

    /// <summary>Fills the cell anew: the price may have risen, and the day's last one may be gone.</summary>
    public virtual void OnBought()
    {
        Fill(orgItem);
        if (Model is ScratchCardItemModel { InstantlyLaunch: true }) OnUseButtonClick();
    }

    public void OnUseButtonClick()
    {
        if (Model.Use())
        {
            UpdateInventoryCount();
            if (Model is not ScratchCardItemModel) ViewController!.CloseAllChain();
        }
        else if (Model is AmuletItemModel amulet && amulet.FindConflictingAmulets() is [var other, ..])
        {
            var text = LocalizationManager.Fill("ID_Text_ShopWindow_AmuletUseNotReady", LocalizationManager.GetLocalizedString(other.GetDefaultLocalizationID(), true));
            MessageBox.ShowMessageBox(null, new MessageBoxViewController.MessageBoxInformation("ID_Text_ShopWindow_AmuletUseNotReady", static bag => bag.MessageBox.Close(),
                "ID_Text_MessageBox_OK", MessageBoxViewController.BackButtonActionSource.First) { messageText = text, IgnoreTimeScale = true });
        }
    }

    public virtual void OnPictureClick()
    {
        var card = new ItemInfoWindowStarter(orgItem, ViewController as IItemInfo, null, 0, false);
        InstancesManager.WindowsManager.CreateWindow(ViewController, card)?.View?.Show();
    }

    /// <summary>Puts the item on the wish list when its picture is dragged there and dropped.</summary>
    private void OnPictureTaken(SceneObject copy)
    {
        var (picture, wished) = (copy.Get<UIDragDropItemWithEvents>()!, Model);
        picture.OnReparentAfterDrag += () =>
        {
            copy.DestroyLater();
            if (WishList.Inst is not { } wishes) return;
            if (wishes.IsFull) Flourish.Refuse(wishes.SceneObject);
            else wishes.AddItem(wished);
        };
    }

    public override bool SetHinted(string? itemPath)
    {
        if (orgItem.ItemName != itemPath) return false;
        var arrow = useArrow is not null && useButton!.SceneObject.Active ? useArrow : Transform.LocalPosition.Y < 0 ? arrowUp : arrowDown;
        if (arrow is null) return true;
        arrow.Show(false);
        if (!listensToTouches) InputManager.OnTouchStarted += OnTouchStarted;
        listensToTouches = true;
        return true;
    }

    private void OnTouchStarted(int fingerID, Vector2 position, SceneObject? startedObject)
    {
        StopPointing();
        HideArrows(false);
    }

    private void HideArrows(bool atOnce)
    {
        arrowUp?.Hide(atOnce);
        arrowDown?.Hide(atOnce);
        useArrow?.Hide(atOnce);
    }

    private void StopPointing()
    {
        if (listensToTouches) InputManager.OnTouchStarted -= OnTouchStarted;
        listensToTouches = false;
    }

    public override void OnHide()
    {
        base.OnHide();
        itemSprite!.DeInit();
        timerPad!.Leave();
        StopPointing();
        HideArrows(true);
    }
}
