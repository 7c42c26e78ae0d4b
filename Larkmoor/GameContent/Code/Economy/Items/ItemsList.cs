using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>A row of items that can be scrolled: what a round pays, what a pack holds.</summary>
public sealed class ItemsList : MonoBehaviourEx
{
    /// <summary>The cells are there. Each subscription is told once.</summary>
    public event Action<ItemsList>? OnItemsListFullfilled;

    /// <summary>Shown in place of the cells when there is nothing to show.</summary>
    public SceneObject? noRewardsRoot;
    public Grid? itemsRoot;
    public ScrollView? scrollView;
    public ItemsListTemplate? template;

    private readonly List<InventoryModel.Item> rewards = [];
    private readonly List<ItemsListTemplate> items = [];
    private bool showCounters = true;
    private int building = -1;
    private ViewController? container;
    private DataNode? containerModel;

    public IReadOnlyList<InventoryModel.Item> Rewards => rewards;
    public IReadOnlyList<ItemsListTemplate> Items => items;

    /// <summary>How many cells the row shows at once.</summary>
    public int VisibleItemsCount { get; private set; } = 2;

    /// <param name="containerNode">For what the items are shown; item cards know it.</param>
    /// <param name="parent">The window.</param>
    /// <param name="delayedInitialization">Waits until the window has its size.</param>
    /// <param name="forcePacksDecomposition">Packs show what they hold.</param>
    public void Init(DataNode? containerNode, ViewController parent, IReadOnlyList<InventoryModel.Item> shown, bool delayedInitialization,
        bool forcePacksDecomposition, bool showCounts)
    {
        (container, containerModel, showCounters) = (parent, containerNode, showCounts);
        noRewardsRoot?.Active = shown.Count == 0;
        rewards.Clear();
        foreach (var cell in items)
            if (cell.Exists) cell.SceneObject.DestroyNow();
        items.Clear();
        template!.SceneObject.Active = false;
        foreach (var item in shown)
        {
            if (item.Count == 0) continue;
            if (item.Model is ItemPackModel pack && (forcePacksDecomposition || pack.ShouldBeDecomposed)) rewards.AddRange(pack.ItemsList);
            else rewards.Add(item);
        }
        if (!delayedInitialization) ViewController_OnActualSizeInit(parent);
        else if (parent.State is ViewController.WindowState.None or ViewController.WindowState.Showing)
        {
            parent.OnActualSizeInit -= ViewController_OnActualSizeInit;
            parent.OnActualSizeInit += ViewController_OnActualSizeInit;
        }
        else StopAndPlayTween(ref building, callOnComplete: false, () => Tweens.AfterFrames(SceneObject, 1, () => ViewController_OnActualSizeInit(parent)));
    }

    public void ViewController_OnActualSizeInit(ViewController window)
    {
        window.OnActualSizeInit -= ViewController_OnActualSizeInit;
        foreach (var entry in rewards)
            CreateItem(entry.Model ?? CurrentGameState.Instance.GetModel<ItemModel>(entry.ItemName), showCounters ? entry.Count : 1, entry.ItemName, container);
        itemsRoot!.Reposition();
        scrollView!.ResetPosition();
        OnItemsListFullfilled?.Invoke(this);
        OnItemsListFullfilled = null;
        Tweens.AfterFrames(SceneObject, 1, CenterContent);
    }

    public void CreateItem(ItemModel? item, int count, string itemPath, ViewController? vc)
    {
        if (item is null) return;
        var cell = SceneObject.Copy(template!.SceneObject, itemsRoot!.SceneObject).Get<ItemsListTemplate>()!;
        (cell.Transform.LocalScale, cell.Transform.LocalPosition) = (Vector3.One, Vector3.Zero);
        cell.Init(scrollView, item, count, true, vc, containerModel, false, false, false);
        items.Add(cell);
    }

    /// <summary>Centres the cells, or lets them begin at the left when they do not all fit, and loads those on the screen and the next one.</summary>
    public void CenterContent()
    {
        VisibleItemsCount = (int)MathF.Round(scrollView!.Panel.ClipSize.X / itemsRoot!.CellWidth);
        var fits = VisibleItemsCount >= items.Count;
        if (fits) scrollView.ContentPivot = Pivot.Center;
        scrollView.NoDragWhenFits = fits;
        scrollView.ResetPosition();
        for (var i = 0; i <= VisibleItemsCount && i < items.Count; i++) items[i].Load();
    }

    protected override void WhenDestroyed()
    {
        OnItemsListFullfilled = null;
        if (container.Exists) container.OnActualSizeInit -= ViewController_OnActualSizeInit;
        base.WhenDestroyed();
    }
}
