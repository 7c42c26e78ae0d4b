using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Tutorials;

namespace Larkmoor.Economy;

/// <summary>Opens the albums at the one that an item belongs to.</summary>
/// <param name="showHintArrow">Points at its button, if it can be handed in.</param>
public sealed class CollectionsStarter(InventoryModel.Item? itemToShow, bool showHintArrow) : WindowStarter<CollectionsView>("Collections", "CollectionsWindow")
{
    /// <summary>Opens the albums at the one that has last become complete, or was begun last. Where the fullest come first, it opens at these.</summary>
    public CollectionsStarter() : this(FindItemToShow(), false) { }

    public InventoryModel.Item? Item => itemToShow;

    protected override void SetUp(CollectionsView view) => view.SetupModels(itemToShow, showHintArrow);

    private static InventoryModel.Item? FindItemToShow()
    {
        var player = PlayerController.Instance;
        if (player.collectionsWatcher.Order == CollectionsView.CollectionsFilter.Ready) return null;
        var collections = GameController.Instance.Collections;
        var collection = collections.FirstOrDefault(player.IsCollectionReady) ?? collections.FirstOrDefault(known => known.Name == player.GetLastOpenedCollection());
        return player.collectionsWatcher.GetLastAddedItem() ?? collection?.GetItemsNeeded().FirstOrDefault();
    }
}

/// <summary>All albums. What handing one in gives flies home when the window has closed.</summary>
public sealed partial class CollectionsView : SellingViewController, IItemInfoBuy, IItemInfoFind
{
    private const float ArrowSeconds = 3;

    /// <summary>Bursts out of what was collected.</summary>
    public SceneObject? pickupEffect;
    public AlbumPraise? praise;

    private readonly List<DropGUIItem> drops = [];
    private readonly HashSet<string> collectedItems = [];
    private readonly HashSet<CollectionRow> rows = [];
    private InventoryModel.Item? itemToShow;
    private SceneObject? requiredGO;
    private int arrowTween = -1;
    private bool showHintArrow;

    private static InventoryModel Inventory => PlayerController.Instance.Inventory;

    public void SetupModels(InventoryModel.Item? item, bool withHintArrow)
    {
        (itemToShow, showHintArrow) = (item, withHintArrow);
        var order = GameController.Instance.StorylineData.CollectionsSortOrder;
        collections = [.. GameController.Instance.Collections.OrderBy(collection => order.IndexOf(collection.Name) is >= 0 and var place ? place : int.MaxValue)];
    }

    public override void Init()
    {
        base.Init();
        (Filter == CollectionsFilter.All ? allCheckbox : readyCheckbox)!.Set(true, notify: false);
        list!.RowShown += OnRowShown;
        OnActualSizeInit += BuildList;
        OnWindowClosed += _ => ShowDrops();
        Inventory.OnInventoryItemAdded += OnItemAdded;
        Inventory.OnInventoryItemRemoved += OnItemRemoved;
    }

    protected override void WhenDestroyed()
    {
        StopPointing();
        base.WhenDestroyed();
        if (!PlayerController.IsExists) return;
        Inventory.OnInventoryItemAdded -= OnItemAdded;
        Inventory.OnInventoryItemRemoved -= OnItemRemoved;
    }

    private void OnItemAdded(InventoryModel.Item item, int count, bool fromShop) => UpdateRows();
    private void OnItemRemoved(InventoryModel.Item item, int count) => UpdateRows();

    private void UpdateRows()
    {
        foreach (var row in rows) row.UpdateView();
    }

    private void OnRowShown(SceneObject shown, int index)
    {
        var (row, collection) = (shown.Get<CollectionRow>()!, filteredCollections[index]);
        if (rows.Add(row)) row.OnRewardCollected += item => collectedItems.Add(item);
        row.Init(collection, this, collectedItems.Contains(collection.ItemReward.ItemName));
        if (!showHintArrow || itemToShow is null || !Holds(collection, itemToShow.ItemName) || !row.IsEnough()) return;
        showHintArrow = false;
        row.HintArrow?.Show(false);
    }

    /// <summary>An icon that waits until the window has closed.</summary>
    public void AddDrop(DropGUIItem drop) => drops.Add(drop);

    private void ShowDrops()
    {
        foreach (var drop in drops)
            if (drop.Exists) drop.Show();
        drops.Clear();
    }

    /// <summary>Brings the rows up to date after a piece was bought on its card.</summary>
    public void BuyItem(ItemModel item) => UpdateRows();

    /// <summary>Closes the albums when the player leaves to look for a piece.</summary>
    public void FindItem(ItemModel item) => Close();

    public override void CloseSingle()
    {
        base.CloseSingle();
        PlayerController.Instance.collectionsWatcher.MarkAllCollectionsAsWatched();
    }

    /// <summary>Points at something that is missing, until the player touches anything.</summary>
    public void AnimateRequirementItem(SceneObject go)
    {
        StopPointing();
        requiredGO = go;
        TutorialArrow.ShowObject(go, TutorialArrow.TypeOfDirection.ToBottom, nonBlocking: true, useDarkHole: false, holeSizeCoeff: 1.4f, tweenTime: 1, tweenDistanceInPix: 50);
        InputManager.OnTouchStarted += OnTouchStarted;
        arrowTween = Tweens.AfterSeconds(SceneObject, ArrowSeconds, StopPointing).Id;
    }

    private void OnTouchStarted(int fingerID, Vector2 position, SceneObject? startedObject) => StopPointing();

    private void StopPointing()
    {
        if (arrowTween < 0) return;
        StopTween(ref arrowTween, callOnComplete: false);
        InputManager.OnTouchStarted -= OnTouchStarted;
        if (requiredGO.Exists) TutorialArrow.HideObject(requiredGO);
    }
}
