using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>Something that opens item cards and hears what the player does there.</summary>
public interface IItemInfo;

/// <summary>Knows how the item is used.</summary>
public interface IItemInfoUse : IItemInfo
{
    void UseItem(ItemModel item);
}

/// <summary>Lets the card sell the item.</summary>
public interface IItemInfoBuy : IItemInfo
{
    /// <summary>It was bought.</summary>
    void BuyItem(ItemModel item);
}

/// <summary>Lets the card lead the player to where the item can be won.</summary>
public interface IItemInfoFind : IItemInfo
{
    /// <summary>The player is on the way.</summary>
    void FindItem(ItemModel item);
}

/// <param name="sourceModel">What needs the item, or shows it.</param>
/// <param name="neededItemCount">0: nobody needs it.</param>
/// <param name="overrideUse">Offers to use also what cannot be used by itself.</param>
public sealed class ItemInfoWindowStarter(InventoryModel.Item item, IItemInfo? sourceController, DataNode? sourceModel, int neededItemCount, bool overrideUse) : IWindowStarter
{
    public DataNode? SourceModel => sourceModel;
    public int NeededItemCount => neededItemCount;

    public string GetGroup() => "Inventory";
    public string GetName() => "ItemInfoWindow";

    public void SetupModels(ViewController view)
    {
        var card = (ItemInfoWindowViewController)view;
        (card.Item, card.SourceController, card.SetUsable) = (item, sourceController, overrideUse);
    }
}

/// <summary>The card of an item: what it is, how many the player has, and buttons to find, use and buy it.</summary>
public sealed class ItemInfoWindowViewController : SellingViewController
{
    public UISprite? PreviewObject;
    public UILabel? HeaderName, PreviewDescription, inventoryCount;
    public SceneObject? UseButton, FindButton;
    public BuyButton? BuyButton;
    public BuyLimitPad? BuyTimer;

    [NotAuthored] public InventoryModel.Item Item = new();
    [NotAuthored] public IItemInfo? SourceController;
    [NotAuthored] public bool SetUsable;

    private bool Sells => SourceController is IItemInfoBuy && Item.Model is { Visible: true } model && model.CanBeBought();

    public override void Init()
    {
        showResources = Sells;
        base.Init();
        if (Item.Model is not { } model) return;
        (PreviewObject!.Atlas, PreviewObject.SpriteName) = (model.Atlas, model.SpriteName);
        HeaderName!.Text = LocalizationManager.GetLocalizedString(model.GetDefaultLocalizationID());
        PreviewDescription!.Text = LocalizationManager.GetLocalizedString(model.DescriptionID);
        UseButton!.Active = SourceController is IItemInfoUse && (model.Usable || SetUsable);
        FindButton!.Active = SourceController is IItemInfoFind && MapController.FindLocationContainingItem(Item.ItemName) is not null;
        BuyButton!.OnBuyClicked += _ => ToBuyPress();
        UpdateInventoryCount();
    }

    /// <summary>And the price, which may follow from it.</summary>
    private void UpdateInventoryCount()
    {
        inventoryCount!.Text = $"{LocalizationManager.GetLocalizedString("ID_Text_InventoryCountOrgString", true)} {PlayerController.Instance.CountOf(Item.ItemName).ToText()}";
        BuyButton!.SceneObject.Active = !BuyTimer!.Follow(Sells ? Item.Model : null, UpdateInventoryCount) && Sells;
        BuyButton.Init(Item);
    }

    private void ToBuyPress() => PlayerController.Instance.BuyItem(Item, success =>
    {
        if (!success || !this.Exists) return;
        ((IItemInfoBuy)SourceController!).BuyItem(Item.Model!);
        UpdateInventoryCount();
        Flourish.Puff(PreviewObject!);
        Flourish.Pulse(inventoryCount!.SceneObject);
    }, this, 1);

    public void ToUsePress()
    {
        Close();
        (SourceController as IItemInfoUse)?.UseItem(Item.Model!);
    }

    public void ToFindPress()
    {
        CloseAllChain();
        FindItemConditionGUI.FindItem(Item, this, false);
        (SourceController as IItemInfoFind)?.FindItem(Item.Model!);
    }
}
