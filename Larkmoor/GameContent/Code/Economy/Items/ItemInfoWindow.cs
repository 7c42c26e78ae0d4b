using Larkmoor.HiddenObject;
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Quests;
using Larkmoor.Social;
using ItemType = Larkmoor.Models.ItemModel.ItemType;

namespace Larkmoor.Economy;

/// <param name="item">With the number that one price buys: never an entry of the inventory where the card sells.</param>
/// <param name="sourceModel">What needs the item, or shows it.</param>
/// <param name="neededItemCount">0: nobody needs it.</param>
/// <param name="overrideUse">Offers to use also what cannot be used by itself.</param>
public sealed class ItemInfoWindowStarter(InventoryModel.Item item, IItemInfo? sourceController, DataNode? sourceModel, int neededItemCount, bool overrideUse)
    : WindowStarter<ItemInfoWindowViewController>("Inventory", "ItemInfoWindow")
{
    public ItemInfoWindowStarter(ItemModel item, IItemInfo? sourceController, DataNode? sourceModel, int neededItemCount)
        : this(new InventoryModel.Item(item, 1), sourceController, sourceModel, neededItemCount, false) { }

    public DataNode? SourceModel => sourceModel;

    protected override void SetUp(ItemInfoWindowViewController card)
    {
        (card.Item, card.SourceController, card.SourceModel, card.SetUsable, card.NeededItemsCount) = (item, sourceController, sourceModel, overrideUse, neededItemCount);
    }
}

/// <summary>The card of an item: what it is, how many the player has, and what can be done with it in this place.</summary>
public sealed partial class ItemInfoWindowViewController : SellingViewController
{
    private const int PageHeight = 36, StripHeight = 112;
    private const float OverARound = 0.95f;

    public UISprite? PreviewObject;
    public UILabel? HeaderName, PreviewDescription;

    /// <summary>How many the player has, on a box of its own, and how long an amulet works.</summary>
    public UILabel? inventoryCount, timerLabel;
    public BuyButton? BuyButton;

    /// <summary>In the buy button's place while nothing is left for today.</summary>
    public BuyLimitPad? BuyTimer;
    public ButtonUse? UseButton;
    public Button? ToCollectionButton, FindButton, ToEquipButton, CraftButton, CancelButton, SendButton, AskItem;

    /// <summary>The text with all above the strip; and the strip, which takes room only when it has something to show.</summary>
    public UIWidget? page, strip;

    /// <summary>The album that the item belongs to.</summary>
    public CollectionPad? CollectionTemplate;

    /// <summary>What a pack holds, or what a scratch card can bring.</summary>
    public ItemsList? ItemsPanel;

    /// <summary>The countdown to when a prize is given. Whoever opens the card for a prize starts it.</summary>
    public ItemInfoWindowTimeLeftCounter? TimeLeftCounter;

    [NotAuthored] public InventoryModel.Item Item = new();
    [NotAuthored] public IItemInfo? SourceController;
    [NotAuthored] public DataNode? SourceModel;
    [NotAuthored] public bool SetUsable;
    [NotAuthored] public int NeededItemsCount;

    private static PlayerController Player => PlayerController.Instance;
    private ItemModel Model => Item.Model!;

    public bool BuyIsHere => Model.CanBeBought();
    public bool IsCollectionItem => Item.ItemName.Split('.') is [_, var group, ..] && group.Equals("Collection", StringComparison.OrdinalIgnoreCase);

    /// <summary>Whether there is a way to the item, other than back to where the player has just come from.</summary>
    public bool FindIsHere => GameController.Instance.FindQuestWithItem(Item, ignoreCount: true) is not null
        || MapController.FindLocationContainingItem(Item.ItemName) is { } place && place != SourceModel
        || MapController.FindAnyNPCContainingItem(Item.ItemName, out _) is { } monster && monster != SourceModel;

    /// <summary>Whether the card leads to the workshop. The card of a recipe's own result does not lead back to it.</summary>
    public bool CanCraft => GameController.GameStage == GameController.GameStageType.Map && SourceController is not IItemInfoWithoutCraft
        && !(SourceModel is CraftModel recipe && recipe.ItemReward.ItemName == Item.ItemName) && CraftController.CanCraftItem(Item.ItemName);

    public bool CanCancel => SourceController is null && Model is AmuletItemModel { Visible: true } amulet && Player.Modifiers.Contains(amulet);

    /// <summary>As the card shows it.</summary>
    private int held;

    private bool Sells => SourceController is IItemInfoBuy seller && BuyIsHere && seller.Sells(Model);
    private bool HasEnough => NeededItemsCount > 0 && held >= NeededItemsCount;
    private bool IsOwned => SourceController is IItemInfoEquip wardrobe && wardrobe.IsOwned(Model);

    public override void Init()
    {
        if (Item.Model is null) Item = new InventoryModel.Item(Item) { Model = CurrentGameState.Instance.GetModel<ItemModel>(Item.ItemName) };
        ignoreTimeScale = true;
        showResources = Sells;
        base.Init();
        BuyButton!.OnBuyClicked += ToBuyPress;
        UseButton!.OnUsed += ToUsePress;
        if (GameController.GameStage is GameController.GameStageType.HO or GameController.GameStageType.MiniGame) background?.Alpha = OverARound;
        Describe();
        ShowContents();
        Offer();
        Player.OnHeldChanged += OnHeldChanged;
        ItemModel.OnVisibilityChanged += OnVisibilityChanged;
    }

    /// <summary>Closes when what was missing has come. Whoever had enough has opened the card for another reason.</summary>
    private void OnHeldChanged(string path)
    {
        CollectionTemplate!.UpdateHeld();
        if (path != Item.ItemName) return;
        var had = HasEnough;
        Offer();
        if (HasEnough && !had) Close();
    }

    /// <summary>What has left the shop while its card sold it is not sold on. What never was there has only its card.</summary>
    private void OnVisibilityChanged(ItemModel item)
    {
        if (item == Model && !item.Visible && showResources) Close();
    }

    private void Describe()
    {
        HeaderName!.Text = LocalizationManager.GetLocalizedStringUseID(Item.ItemName);
        PreviewDescription!.Text = LocalizationManager.GetLocalizedString(Model.DescriptionID);
        (PreviewObject!.Atlas, PreviewObject.SpriteName) = (Model.Atlas, Model.SpriteName);
        BoxOf(timerLabel!).Active = false;
        if (SourceController is not IItemInfoToCollection || Model is not AmuletItemModel amulet) return;
        BoxOf(timerLabel!).Active = true;
        if (Player.Modifiers.GetModifier(amulet) is { } working)
        {
            Player.Modifiers.OnAmuletTimerTick += Modifiers_OnAmuletTimerTick;
            Modifiers_OnAmuletTimerTick(working);
        }
        else timerLabel!.Text = LMHelper.GetRemainingTimeStringDays(new Timer("tmp", amulet.LifeTime));
    }

    private static SceneObject BoxOf(UILabel label) => label.Transform.Parent!.SceneObject;

    private void Modifiers_OnAmuletTimerTick(PlayerInfoModifiers.Modifier modifier)
    {
        if (modifier.Model == Model && modifier.LifeTimer is { } life) timerLabel!.Text = LMHelper.GetRemainingTimeStringDays(life);
    }

    private void ShowContents()
    {
        var shown = Model switch
        {
            ScratchCardItemModel card => card.UniqItems,
            ItemPackModel => [Item],
            _ => null,
        };
        var album = Model.Type == ItemType.Collection ? PlayerController.FindCollectionContainingItem(Item.ItemName) : null;
        ItemsPanel!.SceneObject.Active = shown is not null;
        if (Model is ScratchCardItemModel) Randomizer.RandomizeList(shown!);
        if (shown is not null) ItemsPanel.Init(Model, this, shown, true, true, true);
        CollectionTemplate!.SceneObject.Active = album is not null;
        if (album is not null)
        {
            CollectionTemplate.Init(album, visible: false);
            OnWindowWasShown += ShowCollectionInfo;
        }
        strip!.Height = shown is not null || album is not null ? StripHeight : 0;
        page!.Transform.LocalPosition = new Vector3(0, PageHeight + strip.Height / 2, 0);
    }

    /// <summary>Slides the album's strip in once the card is there, so that the player sees which piece is meant.</summary>
    private void ShowCollectionInfo(ViewController shown)
    {
        OnWindowWasShown -= ShowCollectionInfo;
        CollectionTemplate!.Show(Item.ItemName);
    }

    /// <summary>Shows the buttons that make sense now. Runs again whenever that may have changed.</summary>
    private void Offer()
    {
        var cancels = CanCancel;
        SendButton!.SceneObject.Active = SourceController is IItemInfoSend && GetInventoryCount() >= NeededItemsCount;
        FindButton!.SceneObject.Active = SourceController is IItemInfoFind && FindIsHere;
        ToCollectionButton!.SceneObject.Active = SourceController is IItemInfoToCollection && IsCollectionItem && HOController.Instance.HOActivator is null;
        CraftButton!.SceneObject.Active = !cancels && CanCraft;
        CancelButton!.SceneObject.Active = cancels;
        BoxOf(inventoryCount!).Active = !cancels;
        UseButton!.SceneObject.Active = SourceController is IItemInfoUse && (Model.Usable || SetUsable);
        UseButton.Init(Item, SetUsable);
        OfferToWear();
        TuneAskButton(cancels);
        if (cancels)
        {
            Player.Modifiers.OnAmuletTimerFinished -= OnAmuletTimerFinished;
            Player.Modifiers.OnAmuletTimerFinished += OnAmuletTimerFinished;
        }
        ShowHeld();
    }

    private void OfferToWear()
    {
        var wardrobe = SourceController as IItemInfoEquip;
        var worn = wardrobe?.IsEquip(Model) is true;
        ToEquipButton!.SceneObject.Active = IsOwned && !(worn && wardrobe!.IsDefault(Model));
        ToEquipButton.GetBelow<UILabel>(inactive: true)!.Text = LocalizationManager.GetLocalizedString(worn ? "ID_Text_AvatarShop_Unequip" : "ID_Text_AvatarShop_Equip", true);
    }

    public int GetInventoryCount() => Player.CountOf(Item.ItemName);

    /// <summary>Shows how many the player has, and the price, which may depend on that.</summary>
    private void ShowHeld()
    {
        held = GetInventoryCount();
        var sells = Sells && !IsOwned;
        inventoryCount!.Text = $"{LocalizationManager.GetLocalizedString("ID_Text_InventoryCountOrgString", true)} {held.ToText()}";
        BuyButton!.SceneObject.Active = !BuyTimer!.Follow(sells ? Model : null, Offer) && sells;
        BuyButton.Init(Item);
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        ItemModel.OnVisibilityChanged -= OnVisibilityChanged;
        if (GiftsController.IsExists) GiftsController.Instance.OnUpdateGiftsCacheComplete -= OnGiftsAreKnown;
        if (!PlayerController.IsExists) return;
        Player.OnHeldChanged -= OnHeldChanged;
        Player.Modifiers.OnAmuletTimerTick -= Modifiers_OnAmuletTimerTick;
        Player.Modifiers.OnAmuletTimerFinished -= OnAmuletTimerFinished;
    }
}

/// <summary>Says how long it is until a prize is given, in place of how many the player has.</summary>
public sealed class ItemInfoWindowTimeLeftCounter : MonoBehaviourEx
{
    public UILabel? timeLabel;
    public SceneObject? itemCountGO;

    private Timer? timer;

    public void Init(TimeSpan timeLeft)
    {
        DeInit();
        SceneObject.Active = timeLeft > TimeSpan.Zero;
        itemCountGO!.Active = false;
        if (timeLeft <= TimeSpan.Zero) return;
        timer = new Timer("ItemInfoWindowTimeLeftCounter", (long)timeLeft.TotalMilliseconds) { DontSave = true };
        timer.OnTick += ShowTime;
        timer.OnTimerFinished += _ =>
        {
            timer = null;
            SceneObject.Active = false;
        };
        timer.Start();
        ShowTime(timer);
    }

    private void ShowTime(Timer running) => timeLabel!.Text = running.GetRemainingTimeStringWithDaysOrHours();

    public void DeInit()
    {
        timer?.Stop(false);
        timer = null;
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        DeInit();
    }
}
