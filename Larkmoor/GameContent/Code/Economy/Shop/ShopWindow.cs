using Larkmoor.Models;
using ItemType = Larkmoor.Models.ItemModel.ItemType;

namespace Larkmoor.Economy;

/// <param name="startPad">The kind of item whose page opens; for a kind without a page, the bag does.</param>
public sealed class ShopWindowStarter(ItemType startPad = ItemType.Other) : IWindowStarter
{
    public string GetGroup() => "Shop";
    public string GetName() => "ShopWindow";
    public void SetupModels(ViewController view) => ((ShopWindowViewController)view).SetSelection(startPad);
}

/// <summary>The bag with all that the player holds, and a page for each kind of item that is sold.</summary>
/// <remarks>Stand-in: no offers, and no window of its own for the inventory.</remarks>
public sealed class ShopWindowViewController : SellingViewController
{
    /// <summary>Of cells, however little there is in the bag.</summary>
    private const int LeastRows = 4;

    public UILabel? title;
    public List<InvButton> tabs = [];

    public SceneObject? bagPage, cellTemplate, emptyCell;
    public Grid? bagGrid;
    public ScrollView? bagScroll;

    /// <summary>Tells of the chosen cell; in an empty bag <see cref="NoLabel"/> stands in its place.</summary>
    public ShopItem? chosenItem;
    public SceneObject? NoLabel;

    public SceneObject? goodsPage;
    public Grid? itemsList;
    public ScrollView? scrollView;
    public ShopItem? itemTemplate;

    /// <summary>The last line of a page, where higher levels bring more.</summary>
    public SceneObject? outlook;

    private readonly List<SceneObject> shown = [];
    private ItemsListTemplate? chosenCell;
    private int selectedTab;

    public sealed class InvButton
    {
        public Toggle? Button;
        public ItemType Type;

        /// <summary>The tab of the bag.</summary>
        public bool TopButton;
    }

    private static PlayerController Player => PlayerController.Instance;
    private static List<ItemModel> AllItems => CurrentGameState.Instance.GetAllModelsInGroup<ItemModel>("Items");
    private static bool IsHeld(ItemModel item) => Player.Inventory.GetInventoryItem(item.GetFullPath()) is not null;

    public void SetSelection(ItemType type) => selectedTab = Math.Max(tabs.FindIndex(tab => !tab.TopButton && tab.Type == type), 0);

    public override void Init()
    {
        base.Init();
        itemTemplate!.SceneObject.Active = cellTemplate!.Active = emptyCell!.Active = outlook!.Active = false;
        foreach (var tab in tabs)
            tab.Button!.Changes.Add(() =>
            {
                if (tab.Button.Value) FillItems(tab);
            });
        chosenItem!.Bought += () => ShowCount(chosenCell!);
        tabs[selectedTab].Button!.Value = true;
        OnWindowClosed += static _ => Player.inventoryWatcher.MarkAllItemsAsOld();
    }

    public void OnGoToShopClicked() => tabs[1].Button!.Value = true;

    private void FillItems(InvButton tab)
    {
        foreach (var old in shown) old.DestroyNow();
        shown.Clear();
        title!.Text = LocalizationManager.GetLocalizedString(tab.TopButton ? "ID_Text_Shop_Bag" : "ID_Text_Shop_Title", true);
        bagPage!.Active = goodsPage!.Active = false;  // each page fades in
        (tab.TopButton ? bagPage : goodsPage).Active = true;
        if (tab.TopButton) FillBag();
        else FillGoods(tab.Type);
    }

    private SceneObject Add(SceneObject template, Grid grid)
    {
        var copy = SceneObject.Copy(template, grid.SceneObject);
        copy.Active = true;
        shown.Add(copy);
        return copy;
    }

    /// <summary>What is sold and what is held besides, with the packs that belong to it.</summary>
    private void FillGoods(ItemType type)
    {
        var goods = AllItems.FindAll(item => item.Visible && (item is ItemPackModel pack ? pack.SubType : item.Type) == type);
        foreach (var item in goods)
            if (ShopItem.IsSold(item) || IsHeld(item)) Add(itemTemplate!.SceneObject, itemsList!).Get<ShopItem>()!.Fill(item);
        if (goods.Where(static item => item.NeededLevel > Player.PlayerInfo.Level).MinBy(static item => item.NeededLevel) is { } next)
            Add(outlook!, itemsList!).GetBelow<UILabel>()!.Text = string.Format(LocalizationManager.GetLocalizedString("ID_Text_Shop_Outlook", true), next.NeededLevel);
        itemsList!.Reposition();
        scrollView!.ResetPosition();
    }

    /// <summary>Pieces of collections are in the albums, and clothes are worn. What helps today comes first.</summary>
    private void FillBag()
    {
        var held = AllItems.Where(static item => item.Type is not (ItemType.Collection or >= ItemType.AvatarHair and <= ItemType.AvatarGender) && IsHeld(item))
            .OrderBy(static item => item.Visible ? 0 : 1).ToList();
        chosenCell = null;
        chosenItem!.SceneObject.Active = held.Count > 0;
        NoLabel!.Active = held.Count == 0;
        foreach (var item in held)
        {
            var place = Add(cellTemplate!, bagGrid!);
            var cell = place.GetBelow<ItemsListTemplate>()!;
            cell.Init(null, item, 1, false, this, null, true, true, false);
            ShowCount(cell);
            place.Child("New")!.Active = Player.inventoryWatcher.IsNewItem(item.GetFullPath());
            PointerListener.Get(place).Click += _ => Choose(cell);
            if (chosenCell is null) Choose(cell);
        }
        while (shown.Count < LeastRows * bagGrid!.PerLine || shown.Count % bagGrid.PerLine != 0) Add(emptyCell!, bagGrid);
        bagGrid.Reposition();
        bagScroll!.ResetPosition();
    }

    private static void ShowCount(ItemsListTemplate cell) => cell.count!.Text = Player.CountOf(cell.Model!.GetFullPath()).ToText();

    private void Choose(ItemsListTemplate cell)
    {
        if (chosenCell is not null) InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "click_1");
        chosenCell?.UISprite!.SpriteName = "cell";
        cell.UISprite!.SpriteName = "cell-selected";
        chosenCell = cell;
        chosenItem!.Fill(cell.Model!);
    }
}
