using Larkmoor.Economy;
using Larkmoor.Models;
using ItemType = Larkmoor.Models.ItemModel.ItemType;

namespace Larkmoor.Avatars;

/// <summary>Opens the wardrobe on the tab of a kind, or at the piece that is worn and has run down.</summary>
public sealed class AvatarShopWindowStarter(ItemType openPadOnStart) : InventoryWindowStarter(openPadOnStart, "AvatarShop", "AvatarShopWindow")
{
    protected override void SetUp(InventoryWindowViewController view)
    {
        base.SetUp(view);
        if (AvatarShopWindowController.FindRunDown() is not { } piece) return;
        view.scrollPageToItemModel = piece.GetFullPath();
        view.SetSelection(piece.Type);
    }
}

/// <summary>The wardrobe: clothes on pages, to be tried on, bought, worn and charged, and what all that is worn brings.</summary>
public sealed class AvatarShopWindowController : InventoryWindowViewController, IItemInfoBuy, IItemInfoEquip
{
    private const float Grown = 1.75f, GrowSeconds = 0.3f;
    private const int Pulses = 3;

    public InventoryPage? genderPageTemplate;

    /// <summary>Picture and name of the open tab.</summary>
    public UISprite? contentPanelIcon;
    public UILabel? contentPanelTitle;
    public MakePhotoController? makePhotoController;

    /// <summary>What all that is worn brings together.</summary>
    public ClothesEffects? totals;

    /// <summary>The pages and what belongs to them: it makes way for what is tried on.</summary>
    public SceneObject? itemsListGroup;
    public AvatarShopTryOnItem? tryOn;

    private float clothesExpInc, clothesMoneyInc, clothesEnergyDec;
    private InventoryPage? clothesPageTemplate;

    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;

    /// <summary>The first piece that is worn and has an effect, but no power left.</summary>
    internal static ClothingItemModel? FindRunDown(ItemType? kind = null) => Player.DressedClone.Where(slot => kind is null || slot.Key == kind)
        .SelectMany(static slot => slot.Value).Select(static path => CurrentGameState.Instance.GetModel<ClothingItemModel>(path))
        .FirstOrDefault(static piece => piece is { HasEffect: true, Charged: false });

    public override void Init()
    {
        clothesPageTemplate ??= pageTemplate;
        base.Init();
        tryOn!.Init(this);
        makePhotoController!.Init(LoadableResources.FirstScreenshotMakerForAvatarShop, LoadableResources.SecondScreenshotMakerForAvatarShop);
        makePhotoController.Activate();
        RememberTotals();
        Modifiers_OnCoefficientsChanged();
        Player.OnDressedChanged += MarkTabs;
    }

    private void RememberTotals() => (clothesExpInc, clothesMoneyInc, clothesEnergyDec) = (GlobalModifiers.ClothesExpInc, GlobalModifiers.ClothesMoneyInc, GlobalModifiers.ClothesEnergyDec);

    protected override void Modifiers_OnCoefficientsChanged()
    {
        totals!.ShowTotals(GlobalModifiers.ClothesExpInc, GlobalModifiers.ClothesMoneyInc, GlobalModifiers.ClothesEnergyDec);
        foreach (var (icon, before, now) in (ReadOnlySpan<(UISprite?, float, float)>)[(totals.expSprite, clothesExpInc, GlobalModifiers.ClothesExpInc),
            (totals.moneySprite, clothesMoneyInc, GlobalModifiers.ClothesMoneyInc), (totals.energySprite, clothesEnergyDec, GlobalModifiers.ClothesEnergyDec)])
        {
            Tweens.Cancel(icon!.SceneObject);
            icon.Transform.LocalScale = Vector3.One;
            if (before != now) Tweens.Scale(icon.SceneObject, new Vector3(Grown, Grown, 1), GrowSeconds).PingPong(Pulses);
        }
        RememberTotals();
        MarkTabs();
    }

    /// <summary>Its cells see to themselves.</summary>
    protected override void Refill() { }

    private void MarkTabs()
    {
        foreach (var tab in tabs)
            if (FindRunDown(tab.Type) is not null) tab.NewInventoryItemNotificator?.Show();
            else if (tab.NewInventoryItemNotificator is { Shown: true } mark) mark.Hide();
    }

    /// <summary>The open tab's clothes for the player's figure. What cannot be bought is listed once the player has it.</summary>
    protected override List<InventoryModel.Item> GetSelectedItems()
    {
        if (SelectedTab is not { } tab) return [];
        if (tab.Type == ItemType.AvatarGender) return shopItemsPool.FindAll(static item => item.Model!.Type == ItemType.AvatarGender);
        var gender = $".{Player.Avatar}.";
        return shopItemsPool.FindAll(item => item.Model is { } model && model.Type == tab.Type && item.ItemName.Contains(gender, StringComparison.Ordinal)
            && (model.PriceResource != ItemModel.PriceType.None || IsDefault(model) || inventory.GetInventoryItem(item.ItemName) is { Count: > 0 }));
    }

    protected override void ApplySelection(Button? control, bool immediate)
    {
        base.ApplySelection(control, immediate);
        BackToItemsList();
    }

    protected override void ShowPages()
    {
        if (SelectedTab?.Button is { } button)
        {
            var (picture, text) = (button.SceneObject.Child("picture")!.Get<UISprite>()!, button.SceneObject.Child("text")!.Get<UILabel>()!);
            (contentPanelIcon!.Atlas, contentPanelIcon.SpriteName, contentPanelTitle!.Text) = (picture.Atlas, picture.SpriteName, text.Text);
        }
        base.ShowPages();
    }

    /// <summary>Fills the pages of the open tab; figures have a template of their own.</summary>
    protected override void FillItems(bool showPages, bool onlyUpdate)
    {
        if (SelectedTab is not { } tab) return;
        var template = tab.Type == ItemType.AvatarGender ? genderPageTemplate : clothesPageTemplate;
        if (template != pageTemplate) ForgetPages();
        pageTemplate = template;
        if (FindRunDown(tab.Type) is { } piece) scrollPageToItemModel = piece.GetFullPath();
        base.FillItems(showPages, onlyUpdate);
    }

    public void TryOn(InventoryModel.Item item)
    {
        itemsListGroup!.Active = false;
        tryOn!.Show(item);
    }

    public void BackToItemsList()
    {
        tryOn!.Hide();
        itemsListGroup!.Active = true;
    }

    /// <summary>Puts on the piece that was just bought.</summary>
    public void BuyItem(ItemModel item)
    {
        var cell = GetAvatarItem(item);
        if (cell?.EquipWindow is { Exists: true } card) card.Close();
        Player.SetDressed(item.Type, item.GetFullPath());
        InstancesManager.SaveSoon();
        cell?.Refresh();
    }

    /// <summary>None unless the item is on the open page.</summary>
    public AvatarShopItem? GetAvatarItem(ItemModel item) => GetCurrentPage() is >= 0 and var page
        ? GetPages()[page].ItemCells.OfType<AvatarShopItem>().FirstOrDefault(cell => cell.SceneObject.Active && cell.Item.ItemName == item.GetFullPath())
        : null;

    public void ChangeEquip(ItemModel item) => GetAvatarItem(item)?.ChangeEquip();
    public bool IsEquip(ItemModel item) => GetAvatarItem(item)?.IsEquip is true;
    public bool IsOwned(ItemModel item) => GetAvatarItem(item)?.IsOwned is true;
    public bool IsDefault(ItemModel item) => Player.GetDefault(item.Type).Contains(item.GetFullPath());

    public void OnTutorialClick() => InstancesManager.WindowsManager.CreateWindow(this, new AvatarShopTutorialWindowStarter())?.View?.Show();

    /// <summary>Back to the town, by way of the camera.</summary>
    public override void Close()
    {
        Player.TempDressedItem = null;
        GameController.GoToStage(GameController.GameStageType.Map, "");
    }

    public override void HideAnimation()
    {
        base.HideAnimation();
        makePhotoController!.HideAnimation(ShowTime);
    }

    protected override void WhenDestroyed()
    {
        if (PlayerController.IsExists)
        {
            Player.OnDressedChanged -= MarkTabs;
            if (Player.TempDressedItem is not null) Player.TempDressedItem = null;
        }
        base.WhenDestroyed();
    }
}
