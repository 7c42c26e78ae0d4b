/*
 * Offers a lost duel again and starts it by one of two ways that meet in Restart. Coins go through
 * TryAgainClicked and the purchase's callback; the star goes through OnUseItemClicked, and the
 * modifier event it causes leads to OnAmuletAdded. The flag restarts is shared by both and keeps a
 * second start from slipping in while one is under way. Price has to be set before Init, which
 * builds the button's offer from it.
 */
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.MiniGames.MemoryCards;

/// <param name="price">Of another try, in coins.</param>
public sealed class BattleFailedStarter(int price) : WindowStarter<BattleFailedView>("MiniGames/MemoryCards", "BattleFailed")
{
    public BattleFailedStarter() : this(0) { }

    protected override void SetUp(BattleFailedView view) => view.Price = price;
}

/// <summary>A duel was lost: once more for coins or with Noel's Star, or home.</summary>
public sealed class BattleFailedView : LMViewController, IItemInfoBuy, IItemInfoUse
{
    private const string amuletItemPath = "Items.Amulets.Noel", Retry = "BattleTryAgain";

    public BuyButton? retryButton;
    public SceneObject? amuletButton;

    [NotAuthored] public int Price;
    private ResourcesPadViewController? resourcesPad;
    private bool restarts;

    private static PlayerController Player => PlayerController.Instance;

    public override void Init()
    {
        base.Init();
        retryButton!.Init(Offer);
        retryButton.OnBuyClicked += _ => TryAgainClicked();
        // A refusal takes the same way, because TryAgainClicked itself chooses between buying and
        // the shop.
        retryButton.OnRefused += TryAgainClicked;
        resourcesPad = InstancesManager.WindowsManager.CreateWindow<ResourcesPadViewController>(this, new ResourcesPadWindowStarter(true))?.View;
        Player.Modifiers.OnAmuletAdded += OnAmuletAdded;
        Player.Modifiers.OnCoefficientsChanged += OfferStar;
        OfferStar();
    }

    /// <summary>
    /// Hidden while the star is already at work, hence asked again whenever the coefficients
    /// change.
    /// </summary>
    private void OfferStar() => amuletButton?.Active = CurrentGameState.Instance.GetModel<AmuletItemModel>(amuletItemPath) is { } amulet && !Player.Modifiers.Contains(amulet);

    protected override void WhenDestroyed()
    {
        // The player may be gone before the window. If not, the handlers must go, or a star used
        // later would still call this destroyed view.
        if (PlayerController.IsExists)
        {
            Player.Modifiers.OnAmuletAdded -= OnAmuletAdded;
            Player.Modifiers.OnCoefficientsChanged -= OfferStar;
        }
        base.WhenDestroyed();
    }

    /// <summary>Begins the duel anew when the player has used the star, here or in the shop.</summary>
    private void OnAmuletAdded(PlayerInfoModifiers.Modifier used)
    {
        if (restarts || used.AmuletName != amuletItemPath) return;
        // Set before the frame's wait, so that a click or a second event in between is turned
        // away.
        restarts = true;
        Tweens.AfterFrames(SceneObject, 1, Restart);
    }

    /// <summary>Another try as something to buy; it never gets into the bag.</summary>
    private ShopModel.ShopItem Offer => new(Retry, 1, Price, ItemModel.PriceType.Coins);

    public override void Show()
    {
        base.Show();
        if (realShow && resourcesPad.Exists) resourcesPad.Show();
    }

    public override void OnHidden()
    {
        base.OnHidden();
        if (resourcesPad.Exists) resourcesPad.Close();
    }

    /// <summary>Buys another try, or opens the shop without the coins. The shop has no parent, since closing it would close this window, too.</summary>
    public void TryAgainClicked()
    {
        if (restarts || LevelsManager.IsLevelLoading) return;
        if (!Player.IsEnoughMoney(Offer)) InstancesManager.WindowsManager.CreateWindow(new ShopWindowStarter(ItemModel.ItemType.Amulets))?.View?.Show();
        else Player.BuyItem(Offer, success =>
        {
            // A failed purchase changes nothing here, and the player can try again.
            if (success) Restart();
        }, this, 1);
    }

    public void OnUseItemClicked()
    {
        if (restarts || LevelsManager.IsLevelLoading || CurrentGameState.Instance.GetModel<ItemModel>(amuletItemPath) is not { } amulet) return;
        // Without an entry in the bag the count is null, which is not above zero, so the item's
        // window opens as it does for none left. Its UseItem leads back to this method.
        if (Player.Inventory.GetInventoryItem(amuletItemPath)?.Count > 0) amulet.Use();
        else InstancesManager.WindowsManager.CreateWindow(this, new ItemInfoWindowStarter(new InventoryModel.Item(amulet, 1), this, null, 0, false))?.View?.Show();
    }

    /// <summary>
    /// Takes over the answer: false opens both ways again, true keeps them shut.
    /// </summary>
    private void Restart() => restarts = MapController.Instance.ReStartMonsterBattle();

    /// <summary>
    /// Buying the star does not begin the duel; only its use does, through OnAmuletAdded.
    /// </summary>
    public void BuyItem(ItemModel item) { }
    public void UseItem(ItemModel item) => OnUseItemClicked();

    /// <summary>
    /// Leaving is up to the parent; under any other kind of parent this does nothing.
    /// </summary>
    public void OnExitButton() => (Parent as MemoryCardsView)?.OnCloseMessageBoxShow();
    public override void OnBackButton() => OnExitButton();
}
