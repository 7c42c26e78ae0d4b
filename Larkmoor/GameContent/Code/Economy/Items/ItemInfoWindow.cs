namespace Larkmoor;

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

/// <param name="sourceModel">What needs the item, or shows it.</param>
/// <param name="neededItemCount">0: nobody needs it.</param>
/// <param name="overrideUse">Offers to use also what cannot be used by itself.</param>
public sealed class ItemInfoWindowStarter(InventoryModel.Item item, IItemInfo? sourceController, DataNode? sourceModel, int neededItemCount, bool overrideUse) : IWindowStarter
{
    public DataNode? SourceModel => sourceModel;
    public int NeededItemCount => neededItemCount;

    public string GetGroup() => "Items";
    public string GetName() => "ItemInfo";

    public void SetupModels(ViewController view)
    {
        var card = (ItemInfoViewController)view;
        (card.Item, card.SourceController, card.SetUsable) = (item, sourceController, overrideUse);
    }
}

/// <summary>The card of an item: what it is, and a button to use it or to buy it.</summary>
public sealed class ItemInfoViewController : LMViewController
{
    public UISprite? Picture;
    public UILabel? Title, Description;
    public SceneObject? UseButton;
    public BuyButton? BuyButton;

    [NotAuthored] public InventoryModel.Item Item = new();
    [NotAuthored] public IItemInfo? SourceController;
    [NotAuthored] public bool SetUsable;

    public override void Init()
    {
        base.Init();
        if (Item.Model is not { } model) return;
        (Picture!.Atlas, Picture.SpriteName) = (model.Atlas, model.SpriteName);
        Title!.Text = LocalizationManager.GetLocalizedString(model.GetDefaultLocalizationID());
        Description!.Text = LocalizationManager.GetLocalizedString(model.DescriptionID);
        UseButton!.Active = SourceController is IItemInfoUse && (model.Usable || SetUsable);
        BuyButton!.SceneObject.Active = SourceController is IItemInfoBuy && model.CanBeBought();
        if (!BuyButton.SceneObject.Active || SourceController is not IItemInfoBuy buyer) return;
        BuyButton.Init(Item);
        BuyButton.OnBuyClicked += _ => PlayerController.Instance.BuyItem(Item, success =>
        {
            if (!success) return;
            buyer.BuyItem(model);
            Close();
        }, this, 1);
    }

    public void OnUseClick()
    {
        Close();
        (SourceController as IItemInfoUse)?.UseItem(Item.Model!);
    }
}
