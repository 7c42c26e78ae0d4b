using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>An item in the shop: one can buy it, and use it when one holds it.</summary>
public sealed class ShopItem : MonoBehaviourEx
{
    public ItemsListTemplate? itemSprite;
    public UILabel? description;

    /// <summary>Buys.</summary>
    public BuyButton? use;
    public Button? useButton;
    public BuyLimitPad? timerPad;

    /// <summary>Says why something that is held cannot be used now.</summary>
    public UILabel? note;

    private InventoryModel.Item orgItem = new();

    /// <summary>The player has one more.</summary>
    public event Action? Bought;

    public ItemModel Model => orgItem.Model!;

    /// <summary>What is free is given by campaigns, for what was found there.</summary>
    public static bool IsSold(ItemModel item) =>
        item is { Visible: true, PriceResource: not ItemModel.PriceType.Free } && item.CanBeBought() && PlayerController.Instance.PlayerInfo.Level >= item.NeededLevel;

    protected override void WhenStarted() => use!.OnBuyClicked += _ => TryToBuy();

    public void Fill(ItemModel item)
    {
        orgItem = new InventoryModel.Item(item, 1);
        var held = PlayerController.Instance.CountOf(orgItem.ItemName);
        itemSprite!.Init(null, item, held, false, ViewController, null, true, true, false);
        itemSprite.count!.SceneObject.Active = held > 0;
        description!.Text = LocalizationManager.GetLocalizedString(item.DescriptionID, true);

        var sold = IsSold(item);
        use!.SceneObject.Active = !timerPad!.Follow(sold ? item : null, () => Fill(item)) && sold;
        use.Init(orgItem);
        useButton!.SceneObject.Active = held > 0 && item.CanBeUsed();
        var remark = item is AmuletItemModel amulet && PlayerController.Instance.Modifiers.Contains(amulet) ? "ID_Text_Shop_Working"
            : sold || useButton.SceneObject.Active ? null : "ID_Text_Shop_ForLater";
        note!.Transform.Parent!.SceneObject.Active = remark is not null;
        if (remark is not null) note.Text = LocalizationManager.GetLocalizedString(remark, true);
    }

    private void TryToBuy() => PlayerController.Instance.BuyItem(orgItem, success =>
    {
        if (!success || !this.Exists) return;
        Fill(Model);
        Flourish.Puff(itemSprite!.sprite!);
        Flourish.Pulse(itemSprite.count!.SceneObject);
        Bought?.Invoke();
    }, ViewController, 1);

    /// <summary>The window makes way: what the item does is seen in the town.</summary>
    public void OnUseButtonClick()
    {
        if (Model.Use()) ViewController!.CloseAllChain();
    }
}
