using Larkmoor.Map;
using Larkmoor.Models;
using ItemType = Larkmoor.Models.ItemModel.ItemType;

namespace Larkmoor.Economy;

/// <param name="openPadOnStart">The kind of item whose tab opens; for the kind Other, the window chooses.</param>
public class InventoryWindowStarter(ItemType openPadOnStart = ItemType.Other, string group = "Inventory", string name = "InventoryWindow")
    : WindowStarter<InventoryWindowViewController>(group, name)
{
    protected override void SetUp(InventoryWindowViewController view)
    {
        view.inventory = PlayerController.Instance.Inventory;
        if (openPadOnStart != ItemType.Other) view.SetSelection(openPadOnStart);
    }
}

/// <summary>Items on pages to leaf through, with a tab for each kind. This one lists what the player holds; shops derive from it and list other things.</summary>
public partial class InventoryWindowViewController : SellingViewController
{
    private const float FadeSeconds = 0.4f;

    public List<InvButton> tabs = [];

    /// <summary>Slides to the chosen tab.</summary>
    public InventorySelector? selector;

    /// <summary>Leads to the shop from a tab without items.</summary>
    public UISprite? goToShopButton;

    /// <summary>Goes and comes with the pages.</summary>
    public UIWidget? middleSeparator;

    /// <summary>Tells of the chosen cell, where cells have no room for it.</summary>
    public InventoryItemBox? itemBox;

    /// <summary>Off: the window shows what is new, and what it has shown is new no more.</summary>
    public bool noNotificationsAboutNewItems = true;

    /// <summary>The next fill turns to the first page with something that the player holds.</summary>
    [NotAuthored] public bool scrollPageToExistingItems;

    /// <summary>The next fill turns to the page with this item, and points at it.</summary>
    [NotAuthored] public string? scrollPageToItemModel;

    [NotAuthored] public InventoryModel inventory = null!;

    /// <summary>All visible items, for the windows that list what there is.</summary>
    protected readonly List<InventoryModel.Item> shopItemsPool = [];

    protected int selectedTab = -1;
    private bool refills;

    public sealed class InvButton
    {
        public Button? Button;
        public ItemType Type = ItemType.Weapon;

        /// <summary>Lists all kinds; its own is Other.</summary>
        public bool TopButton;

        /// <summary>Shown while the tab has no items.</summary>
        public UILabel? NoLabel;
        public NewInventoryItemNotificator? NewInventoryItemNotificator;
    }

    private static PlayerController Player => PlayerController.Instance;

    /// <summary>The tab that is open.</summary>
    protected InvButton? SelectedTab => selectedTab >= 0 && selectedTab < tabs.Count ? tabs[selectedTab] : null;

    /// <summary>Presets the tab of a kind; without one, nothing changes.</summary>
    public void SetSelection(ItemType type)
    {
        if (tabs.FindIndex(tab => tab.Type == type) is >= 0 and var tab) selectedTab = tab;
    }

    public List<InvButton> TabsNoList() => tabs.FindAll(static tab => tab.NoLabel is not null);

    public override void Init()
    {
        base.Init();
        centering = itemsList!.Get<CenterOnChild>();
        scrollView!.Moves.Add(OnScrollViewPositionChange);
        Player.Modifiers.OnCoefficientsChanged += Modifiers_OnCoefficientsChanged;
        Player.OnHeldChanged += OnHeldChanged;
        Player.PlayerInfo.OnLevelChanged += RefillSoon;
        ItemModel.OnVisibilityChanged += OnVisibilityChanged;
        OnActualSizeInit += OnWindowActualSizeInit;
        foreach (var tab in TabsNoList()) tab.NoLabel!.Alpha = 0;
        goToShopButton?.SceneObject.Active = false;
        if (!noNotificationsAboutNewItems) FollowNewItems();
        InitItemDatabase();
    }

    private void FollowNewItems()
    {
        var watcher = Player.inventoryWatcher;
        if (selectedTab < 0) selectedTab = tabs.FindLastIndex(tab => watcher.HasItemsInCategory(tab.Type));
        UpdateNewItemNotifications();
        watcher.OnNewItemsListUpdate += UpdateNewItemNotifications;
        InventoryWatcher.SetIgnoredCategories([.. tabs.Select(static tab => tab.Type)]);
        OnWindowClosed += static _ => Player.inventoryWatcher.MarkAllItemsAsOld();
    }

    private void UpdateNewItemNotifications()
    {
        foreach (var tab in tabs)
            if (Player.inventoryWatcher.HasItemsInCategory(tab.Type)) tab.NewInventoryItemNotificator?.Show();
            else tab.NewInventoryItemNotificator?.Hide();
    }

    private void InitItemDatabase()
    {
        shopItemsPool.Clear();
        foreach (var item in CurrentGameState.Instance.GetAllModelsInGroup<ItemModel>("Items"))
            if (item.Visible) shopItemsPool.Add(new InventoryModel.Item(item, 1));
    }

    /// <summary>An amulet began or ended to work: prices follow it, and the page stays.</summary>
    protected virtual void Modifiers_OnCoefficientsChanged() => Refill();

    /// <summary>Tells the item's cell. What has come or gone altogether changes the pages.</summary>
    private void OnHeldChanged(string path)
    {
        var (cell, isListed) = (CellOf(path), GetSelectedItems().Exists(item => item.ItemName == path));
        if (cell is not null == isListed) cell?.UpdateHeld();
        else RefillSoon();
    }

    private void OnVisibilityChanged(ItemModel item) => RefillSoon();

    /// <summary>In the next frame, with all that comes together. A window that closes over what was used stays as it is.</summary>
    private void RefillSoon()
    {
        if (refills) return;
        refills = true;
        Tweens.AfterFrames(SceneObject, 1, () =>
        {
            refills = false;
            if (IsVisible) Refill();
        });
    }

    /// <summary>The first fill: everything has its real size now.</summary>
    protected virtual void OnWindowActualSizeInit(ViewController window)
    {
        OnActualSizeInit -= OnWindowActualSizeInit;
        if (tabs.Count == 0) return;
        var first = Math.Max(selectedTab, 0);
        selectedTab = -1;
        ApplySelection(tabs[first].Button, immediate: true);
    }

    public virtual void OnTabClick(Button control) => ApplySelection(control, immediate: false);

    protected virtual void ApplySelection(Button? control, bool immediate)
    {
        var tab = Math.Max(tabs.FindIndex(tab => tab.Button == control), 0);
        if (tab == selectedTab) return;
        selectedTab = tab;
        selector?.Move(tab);
        if (immediate) FillItems(showPages: true, onlyUpdate: false);
        else HidePages();
    }

    /// <summary>What the chosen tab lists: here, what is held. Albums keep the pieces of collections, and clothes are worn.</summary>
    protected virtual List<InventoryModel.Item> GetSelectedItems()
    {
        if (SelectedTab is not { } tab) return [];
        return [.. inventory.InventoryItems.Values.Where(item => item.Model is { } model && (tab.TopButton
            ? model.Type is not (ItemType.Collection or >= ItemType.AvatarHair and <= ItemType.AvatarGender)
            : model.Type == tab.Type))];
    }

    /// <summary>Opens the shop in this window's place.</summary>
    public virtual void OnGoToShopClicked()
    {
        Close();
        EnergyPadViewController.OpenShop(SelectedTab?.Type ?? ItemType.Other);
    }

    private void ShowNoMessageOfTabs()
    {
        if (SelectedTab?.NoLabel is not { } message) return;
        Appear(message);
        if (goToShopButton is not null) Appear(goToShopButton);

        static void Appear(UIWidget widget)
        {
            Tweens.Cancel(widget.SceneObject);
            (widget.SceneObject.Active, widget.Alpha) = (true, 0);
            Tweens.Alpha(widget, 1, FadeSeconds);
        }
    }

    private void HideNoMessageOfTabs()
    {
        foreach (var tab in tabs) Vanish(tab.NoLabel);
        Vanish(goToShopButton);

        static void Vanish(UIWidget? widget)
        {
            if (widget is not { SceneObject.ActiveInScene: true }) return;
            Tweens.Cancel(widget.SceneObject);
            Tweens.Alpha(widget, 0, FadeSeconds).OnDone(() => widget.SceneObject.Active = false);
        }
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        ItemModel.OnVisibilityChanged -= OnVisibilityChanged;
        if (!PlayerController.IsExists) return;
        Player.Modifiers.OnCoefficientsChanged -= Modifiers_OnCoefficientsChanged;
        Player.OnHeldChanged -= OnHeldChanged;
        Player.PlayerInfo.OnLevelChanged -= RefillSoon;
        Player.inventoryWatcher.OnNewItemsListUpdate -= UpdateNewItemNotifications;
    }
}
