namespace Larkmoor;

/// <param name="startPad">The kind of item whose page opens.</param>
public sealed class ShopWindowStarter(ItemModel.ItemType startPad = ItemModel.ItemType.HOTool) : IWindowStarter
{
    public string GetGroup() => "Shop";
    public string GetName() => "ShopWindow";
    public void SetupModels(ViewController view) => ((ShopWindowViewController)view).SetSelection(startPad);
}

/// <summary>What the player holds and what is sold, a page for each kind of item.</summary>
public sealed class ShopWindowViewController : LMViewController, IItemInfoBuy, IItemInfoUse
{
    public Grid? grid;
    public ScrollView? scroll;
    public ShopCell? template;
    public List<ShopTab> tabs = [];

    private ItemModel.ItemType selected = ItemModel.ItemType.HOTool;
    private readonly List<ShopCell> cells = [];
    private readonly List<ViewController?> pads = [];

    public sealed class ShopTab
    {
        public ItemModel.ItemType Type;
        public Button? Button;
    }

    public void SetSelection(ItemModel.ItemType type) => selected = type;

    public override void Init()
    {
        base.Init();
        template!.SceneObject.Active = false;
        foreach (var tab in tabs)
        {
            tab.Button!.Clicks.Clear();
            tab.Button.Clicks.Add(() => Open(tab.Type));
        }
        Open(selected);
        PlayerController.Instance.inventoryWatcher.MarkAllItemsAsOld();
        foreach (var starter in (ReadOnlySpan<IWindowStarter>)[new EnergyPadWindowStarter(false), new ResourcesPadWindowStarter(true)])
            pads.Add(InstancesManager.WindowsManager.CreateWindow(this, starter)?.View);
    }

    public override void Show()
    {
        base.Show();
        if (!realShow) return;
        foreach (var pad in pads) pad?.Show();
    }

    public override void OnHidden()
    {
        base.OnHidden();
        foreach (var pad in pads)
            if (pad.Exists) pad.Close();
    }

    public void Open(ItemModel.ItemType type)
    {
        selected = type;
        foreach (var tab in tabs) tab.Button!.Enabled = tab.Type != type;
        foreach (var cell in cells) cell.SceneObject.DestroyNow();
        cells.Clear();
        foreach (var item in Goods(type))
        {
            var cell = SceneObject.Copy(template!.SceneObject, grid!.SceneObject).Get<ShopCell>()!;
            cell.SceneObject.Active = true;
            cell.Init(item, this);
            cells.Add(cell);
        }
        grid!.Reposition();
        scroll!.ResetPosition();
    }

    /// <summary>What is sold, and what the player holds besides. Campaigns give away what is free, for what was found there.</summary>
    private static IEnumerable<ItemModel> Goods(ItemModel.ItemType type)
    {
        var held = PlayerController.Instance.Inventory.GetInventoryItems(type).Where(static i => i.Model is not null).Select(static i => i.Model!);
        var sold = CurrentGameState.Instance.GetAllModelsInGroup<ItemModel>("Items").Where(item => item is { Price: > 0, PriceResource: not ItemModel.PriceType.Free, Visible: true } && item.Type == type);
        return held.Union(sold);
    }

    public void BuyItem(ItemModel item) => Open(selected);

    public void UseItem(ItemModel item)
    {
        if (item.Use()) Open(selected);
    }
}

/// <summary>An item in the shop: one can buy it, and use it when one holds it.</summary>
public sealed class ShopCell : MonoBehaviourEx
{
    public ItemsListTemplate? item;
    public UILabel? itemName;
    public BuyButton? buy;
    public Button? use;

    private ShopWindowViewController? window;

    public void Init(ItemModel model, ShopWindowViewController shop)
    {
        window = shop;
        var held = PlayerController.Instance.Inventory.GetInventoryItem(model.GetFullPath())?.Count ?? 0;
        item!.Init(shop.scroll, model, held, true, shop, null, true, false, false);
        itemName!.Text = LocalizationManager.GetLocalizedString(model.GetDefaultLocalizationID(), true);
        use!.SceneObject.Active = held > 0 && model.Usable;
        buy!.SceneObject.Active = !use.SceneObject.Active;
        var sold = new InventoryModel.Item(model, 1);
        buy.Init(sold);
        buy.OnBuyClicked += _ => PlayerController.Instance.BuyItem(sold, success =>
        {
            if (success) shop.BuyItem(model);
        }, shop, 1);
    }

    public void OnUseClick() => window!.UseItem(item!.Model!);
}
