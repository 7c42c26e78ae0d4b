/*
 * Builds the window of a paid offer and the window of a present that costs nothing. A starter
 * hands the model to its view in SetUp, and the view's Init relies on it without a null check, so
 * SetUp has to come first. A purchase runs from a bundle's button through the player's charge to
 * SmartOffersController.Take, whose OnOfferEnded event also closes the offer's window. Both
 * windows fill their cells through ItemsGroup.Show. The offer's window listens to a timer, to the
 * controller and to other windows, and WhenDestroyed has to undo each of these subscriptions.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;
using SmartOffer = Larkmoor.Models.SmartOffersModel.SmartOffer;

namespace Larkmoor.Events;

public sealed class SmartOfferWindowStarter(SmartOffer offer) : WindowStarter<SmartOfferViewController>("SmartOffers", offer.ViewName)
{
    protected override void SetUp(SmartOfferViewController view) => view.smartOffer = offer;
}

/// <summary>Somebody's offer: one bundle or two, for a while.</summary>
public sealed class SmartOfferViewController : LMViewController
{
    public UILabel? title, timer, about;
    public UISprite? giver;
    public List<SmartOfferView> views = [];

    [NotAuthored] public SmartOffer? smartOffer;

    /// <summary>
    /// Windows created while this one is open and not shown yet. As long as a window is in here,
    /// Rise and Shown are attached to it.
    /// </summary>
    private readonly HashSet<ViewController> backgroundWindows = [];
    private Timer? life;

    public override void Init()
    {
        CloseByTapOnBackground = false;
        base.Init();
        title!.Text = LocalizationManager.GetLocalizedString(smartOffer!.NameID, true);
        giver?.SpriteName = smartOffer.Giver;
        about?.Text = LocalizationManager.GetLocalizedString(smartOffer.NameID + ".Description", true);
        for (var i = 0; i < views.Count; i++)
        {
            // Views without a pack are switched off, and packs beyond the last view do not appear.
            // With two views and one pack, i = 1 is hidden and skipped before Packs[1] would
            // throw.
            views[i].SceneObject.Active = i < smartOffer.Packs.Count;
            if (i >= smartOffer.Packs.Count) continue;
            views[i].Init(this, smartOffer, smartOffer.Packs[i]);
            if (smartOffer.Packs.Count == 1) views[i].Transform.LocalPosition = views[i].Transform.LocalPosition.X(0);
        }
        // Kept in a field so that WhenDestroyed unsubscribes from the very timer heard here, even
        // if the offer holds another one by then.
        life = smartOffer.LifeTimer;
        if (life is not null)
        {
            life.OnTick += ShowLife;
            life.OnTimerFinished += OnLifeEnd;
            // Fills the label at once instead of leaving it as it is until the first tick.
            ShowLife(life);
        }
        WindowsManager.OnWindowCreated += OnWindowCreated;
        SmartOffersController.Instance.OnOfferEnded += OnOfferEnded;
        Analytics.SendEvent("SmartOffers:WindowShown", ("OfferName", smartOffer.Name), ("CurrentLevel", PlayerController.Instance.PlayerInfo.Level));
    }

    private void ShowLife(Timer running) => timer!.Text = LMHelper.GetRemainingTimeStringDays(running);
    private void OnLifeEnd(Timer running) => Close();

    private void OnOfferEnded(SmartOffer ended)
    {
        // The event names the offer that ended, so the end of another one leaves this window open.
        if (ended == smartOffer) Close();
    }

    /// <summary>Keeps this window above others that open by themselves, but not above those that it has opened.</summary>
    private void OnWindowCreated(ViewController window)
    {
        if (window is BoughtWindowViewController) return;
        for (var parent = window.Parent; parent.Exists; parent = parent.Parent)
            if (parent == this) return;
        // Add returns false for a window that is already watched, which keeps the handlers from
        // being attached twice.
        if (!backgroundWindows.Add(window)) return;
        window.OnShowWindow += Rise;
        window.OnWindowWasShown += Shown;
    }

    private void Rise(ViewController window) => BringToTop();

    private void Shown(ViewController window)
    {
        // One last lift, then the watch ends: if the same window is shown again later, it may
        // cover this one.
        BringToTop();
        Forget(window);
        backgroundWindows.Remove(window);
    }

    private void Forget(ViewController window)
    {
        window.OnShowWindow -= Rise;
        window.OnWindowWasShown -= Shown;
    }

    protected override void WhenDestroyed()
    {
        // Windows that were never shown are still in the set; without this, showing one later
        // would call BringToTop on a destroyed view.
        foreach (var window in backgroundWindows) Forget(window);
        if (life is not null)
        {
            life.OnTick -= ShowLife;
            life.OnTimerFinished -= OnLifeEnd;
        }
        WindowsManager.OnWindowCreated -= OnWindowCreated;
        // Instance would create a new controller just to unsubscribe from it, so IsExist is asked
        // first.
        if (SmartOffersController.IsExist) SmartOffersController.Instance.OnOfferEnded -= OnOfferEnded;
        base.WhenDestroyed();
    }
}

/// <summary>One bundle of an offer: what is in it, what it saves and what it costs.</summary>
public sealed class SmartOfferView : MonoBehaviourEx
{
    public UILabel? sale, saleAmount, packName;
    public UISprite? picture;
    public List<ItemGroups> itemGroups = [];
    public BuyButton? buyButton;

    private SmartOfferViewController? host;
    private SmartOffer? smartOffer;
    private SmartOffer.PackSettings? packSettings;

    /// <summary>The cells for packs of one size.</summary>
    public sealed class ItemGroups
    {
        /// <summary>
        /// Compared with the number of items in the pack. The group needs at least this many cells,
        /// as Show indexes them up to Count - 1.
        /// </summary>
        public int Count = 3;
        public ItemsGroup? Group;
    }

    public void Init(SmartOfferViewController hostView, SmartOffer offer, SmartOffer.PackSettings settings)
    {
        (host, smartOffer, packSettings) = (hostView, offer, settings);
        // Below 1 the amount is worded as a sale, from 1 on as a profit: 0.3 gives the sale text
        // with 30, 1.5 the profit text with 150.
        sale!.Text = LocalizationManager.GetLocalizedString(settings.SaleAmount < 1 ? "ID_Text_SmartOffers_Sale" : "ID_Text_SmartOffers_Profit", true);
        saleAmount!.Text = ((int)MathF.Round(settings.SaleAmount * 100)).ToPercent();
        if (settings.Pack.Model is not ItemPackModel pack) return;
        packName?.Text = LocalizationManager.GetLocalizedString(pack.GetDefaultLocalizationID(), true);
        if (picture is not null) (picture.Atlas, picture.SpriteName) = (pack.Atlas, pack.SpriteName);
        ItemsGroup.Show(itemGroups.Select(static g => (g.Count, g.Group!)), pack, hostView);
        buyButton!.Init(settings.Pack);
        buyButton.OnBuyClicked += OnBuyClick;
    }

    /// <summary>Pays, gives what is in it and lets the next offer come.</summary>
    private void OnBuyClick(SceneObject button)
    {
        // Checked before the charge, because Take ignores an offer that is no longer current and
        // the player would have paid for nothing.
        if (SmartOffersController.Instance.CurrentOffer != smartOffer || packSettings!.Pack.Model is not ItemPackModel pack) return;
        // Without payment the offer stays as it is and the window stays open.
        if (!PlayerController.Instance.ChargeForItem(buyButton!.Offer)) return;
        SmartOffersController.Instance.Take(smartOffer!, packSettings.Pack.ItemName);
        BoughtWindowStarter.ShowWindow(null, pack, ResourceAnalytics.ItemType.SmartOffer, true);
        InstancesManager.SaveSoon();
        host!.Close();
    }
}

/// <summary>Cells for so many items.</summary>
public sealed class ItemsGroup : MonoBehaviourEx
{
    public List<ItemsListTemplate> items = [];

    /// <summary>Shows a pack in the group that has a cell for each of its items.</summary>
    public static void Show(IEnumerable<(int Count, ItemsGroup Group)> groups, ItemPackModel pack, ViewController window)
    {
        var chosen = false;
        foreach (var (count, group) in groups)
        {
            // The first group of exactly the right size wins, and the others are hidden. With
            // groups for 3, 4 and 4 items, a pack of 4 uses the second; a pack of 5 shows no
            // cells.
            group.SceneObject.Active = !chosen && count == pack.ItemsList.Count;
            if (!group.SceneObject.Active) continue;
            chosen = true;
            for (var i = 0; i < count; i++)
                if ((pack.ItemsList[i].Model ?? CurrentGameState.Instance.GetModel<ItemModel>(pack.ItemsList[i].ItemName)) is { } item)
                    group.items[i].Init(null, item, pack.ItemsList[i].Count, true, window, null, true, false, true);
        }
    }
}

public sealed class ChurnOfferWindowStarter(ItemPackModel pack) : WindowStarter<ChurnOfferViewController>("SmartOffers", "ChurnOfferEWindow")
{
    protected override void SetUp(ChurnOfferViewController view) => view.ItemsPack = pack;
}

/// <summary>A present for somebody who has been away.</summary>
public sealed class ChurnOfferViewController : LMViewController
{
    public List<SmartOfferView.ItemGroups> itemGroups = [];

    [NotAuthored] public ItemPackModel? ItemsPack;

    public override void Init()
    {
        base.Init();
        ItemsGroup.Show(itemGroups.Select(static g => (g.Count, g.Group!)), ItemsPack!, this);
        Analytics.SendEvent("ChurnOffer:WindowShown", ("CurrentLevel", PlayerController.Instance.PlayerInfo.Level));
    }

    /// <summary>Gives it once, however often it is pressed.</summary>
    public void OnGetClick()
    {
        // The flag lives in the offers' data and is set before anything is given, so a second
        // press ends here, as does a press without data.
        if (SmartOffersController.Instance.SmartOffersData is not { ChurnOfferWasShown: false } data) return;
        data.ChurnOfferWasShown = true;
        Analytics.SendEvent("ChurnOffer:BuyClicked", ("CurrentLevel", PlayerController.Instance.PlayerInfo.Level));
        BoughtWindowStarter.ShowWindow(null, ItemsPack!, ResourceAnalytics.ItemType.ChurnOffer, true);
        InstancesManager.SaveSoon();
        Close();
    }

    /// <summary>
    /// Leaving by the back button takes the present as well, so it cannot be missed that way.
    /// </summary>
    public override void OnBackButton() => OnGetClick();

    protected override void WhenDestroyed()
    {
        // Lets CheckForChurn stop answering true; until then OffersList opens no offer by itself.
        if (SmartOffersController.IsExist) SmartOffersController.Instance.OnChurnOfferClosed();
        base.WhenDestroyed();
    }
}
