using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.HiddenObjectUI;

/// <summary>Things that would help in the place that is about to be played.</summary>
public sealed class ItemOfferWindowController : MonoBehaviourEx
{
    private const float SlideBy = 300, SlideSeconds = 0.5f;
    private const float Room = 56;

    /// <summary>So many tabs fit along the book.</summary>
    private const int MostTabs = 3;

    /// <summary>The window's book, which moves over so that both stand in the middle.</summary>
    public SceneObject? book;
    public Grid? grid;
    public ItemOfferCell? itemOfferCellTemplate;

    private readonly List<ItemOfferCell> itemOfferCells = [];
    private HOPreviewWindowController? window;

    public IReadOnlyList<ItemOfferCell> Cells => itemOfferCells;

    public void Init(HOPreviewWindowController preview)
    {
        window = preview;
        itemOfferCellTemplate!.SceneObject.Active = false;
        foreach (var offer in CurrentGameState.Instance.GetModel<ItemOfferSettingsModel>(ItemOfferSettingsModel.Path)?.ItemOffers ?? [])
        {
            if (itemOfferCells.Count == MostTabs) break;
            if (CurrentGameState.Instance.GetModel<ItemModel>(offer.ItemPath) is not { } item || !Helps(item)) continue;
            if (TimersController.Instance.GetTimer(item.BuyLimitTimerName) is not null || !offer.CheckConditions()) continue;
            offer.Show();
            var cell = SceneObject.Copy(itemOfferCellTemplate.SceneObject, grid!.SceneObject).Get<ItemOfferCell>()!;
            cell.SceneObject.Active = true;
            cell.Init(this, item);
            itemOfferCells.Add(cell);
        }
        grid!.Reposition();
        SceneObject.Active = itemOfferCells.Count > 0;
        if (SceneObject.Active) book!.Transform.LocalPosition -= new Vector3(Room, 0, 0);
    }

    /// <summary>Whether the item can be used now. What lets the player into a place is of no use while that is open.</summary>
    private static bool Helps(ItemModel item) => item.CanBeUsed() &&
        (item is not LocationNeededItemAmuletModel key || CurrentGameState.Instance.GetModel<LocationModel>(key.Location)?.LocationData.GetItemsNeeded().Count > 0);

    /// <summary>An offer was taken.</summary>
    public void RemoveItemOffer(ItemOfferCell cell)
    {
        if (!itemOfferCells.Contains(cell)) return;  // an amulet that works is gone by itself
        Remove(cell);
        window!.Renew();
    }

    /// <summary>Takes away what no longer helps.</summary>
    public void Renew()
    {
        foreach (var cell in itemOfferCells.FindAll(static cell => !Helps(cell.ItemModel!))) Remove(cell);
    }

    private void Remove(ItemOfferCell cell)
    {
        itemOfferCells.Remove(cell);
        cell.SceneObject.DestroyNow();
        grid!.Reposition();
        if (itemOfferCells.Count > 0) return;
        Tweens.MoveLocal(SceneObject, Axis.X, Transform.LocalPosition.X - SlideBy, SlideSeconds);
        Tweens.MoveLocal(book!, Axis.X, book!.Transform.LocalPosition.X + Room, SlideSeconds);
    }
}

/// <summary>One of them: used when the player holds it, and otherwise bought on its card, for here is only its name.</summary>
public sealed class ItemOfferCell : MonoBehaviourEx, IItemInfoBuy
{
    public UISprite? amuletSprite;
    public UILabel? description;
    public Button? useButton;
    public BuyButton? buyButton;

    private ItemOfferWindowController? controller;
    private ViewController? card;

    public ItemModel? ItemModel { get; private set; }

    public void Init(ItemOfferWindowController offers, ItemModel item)
    {
        (controller, ItemModel) = (offers, item);
        ShowButtons();
        buyButton!.Init(new InventoryModel.Item(item, 1));
        buyButton.OnBuyClicked += _ => OnHelpClick();
        description!.Text = LocalizationManager.GetLocalizedString(item.GetDefaultLocalizationID(), true).Replace("-", "-\u200B");  // may end a line
        (amuletSprite!.Atlas, amuletSprite.SpriteName) = (item.Atlas, item.SpriteName);
    }

    protected override void WhenEnabled()
    {
        base.WhenEnabled();
        PlayerController.Instance.OnHeldChanged += OnHeldChanged;
    }

    protected override void WhenDisabled()
    {
        if (PlayerController.IsExists) PlayerController.Instance.OnHeldChanged -= OnHeldChanged;
        base.WhenDisabled();
    }

    private void OnHeldChanged(string path)
    {
        if (path == ItemModel?.GetFullPath()) ShowButtons();
    }

    private void ShowButtons()
    {
        var held = PlayerController.Instance.CountOf(ItemModel!.GetFullPath()) > 0;
        (useButton!.SceneObject.Active, buyButton!.SceneObject.Active) = (held, !held);
    }

    public void OnUseClick()
    {
        if (ItemModel!.Use()) controller!.RemoveItemOffer(this);
    }

    /// <summary>Closes the item's card after one was bought.</summary>
    public void BuyItem(ItemModel item)
    {
        if (card.Exists) card.Close();
        if (!this.Exists || item is not ItemPackModel pack) return;
        BoughtWindowStarter.ShowWindow(ViewController, pack, ResourceAnalytics.ItemType.UseItem, true);
        PlayerController.Instance.Inventory.RemoveInventoryItem(pack, 1, ResourceAnalytics.ItemSpentType.Use);
        controller!.RemoveItemOffer(this);
    }

    public void OnHelpClick()
    {
        var seller = buyButton!.SceneObject.Active ? this : null;
        card = InstancesManager.WindowsManager.CreateWindow(ViewController, new ItemInfoWindowStarter(ItemModel!, seller, null, 0))?.View;
        card?.Show();
    }
}
