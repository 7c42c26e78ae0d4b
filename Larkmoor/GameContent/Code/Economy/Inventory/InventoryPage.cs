/*
 * Lays out one page's share of an item list in a grid and reuses its cells from one fill to the
 * next. The owner calls FillItemsPage page by page, passing each the start index, and fades pages
 * with ShowPage and HidePage. Changes of the widget's visibility switch the content on or off a
 * frame later. Cells derive from BaseInventoryItem and receive each of these steps through its
 * virtual methods.
 */
using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>A page of an inventory window: cells in a grid, which are drawn only while the page can be seen.</summary>
public class InventoryPage : MonoBehaviourEx
{
    private const float FadeSeconds = 0.4f;

    /// <summary>How many items fit.</summary>
    public int cellsCount = 6;
    public BaseInventoryItem? itemTemplate;
    public Grid? grid;

    /// <summary>Fills the whole page, behind the cells.</summary>
    public SceneObject? emptyCell;

    private readonly List<BaseInventoryItem> itemCells = [];
    /// <summary>
    /// Id of the delayed visibility change, -1 again once it has run. A newer change, a fade or
    /// destruction stops the one that waits.
    /// </summary>
    private int callID = -1;

    /// <summary>The cells made so far.</summary>
    public IReadOnlyList<BaseInventoryItem> ItemCells => itemCells;
    public int PageIndex { get; private set; }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        UIWidget!.VisibilityChanged += OnVisibilityChanged;
        // Makes one background per place, whether or not an item will lie there; without a
        // template the loop doesn't run.
        for (var i = 0; emptyCell is not null && i < cellsCount; i++) SceneObject.Copy(emptyCell, emptyCell.Transform.Parent!.SceneObject).Active = true;
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        StopTween(ref callID, callOnComplete: false);
    }

    private void OnVisibilityChanged(bool from, bool to)
    {
        if (from == to) return;
        // Waiting a frame and stopping the earlier call lets the last change win when visibility
        // flips to and fro in quick succession.
        StopAndPlayTween(ref callID, callOnComplete: false, () => Tweens.AfterFrames(SceneObject, 1, () =>
        {
            callID = -1;
            if (to) ShowContent();
            else HideContent();
        }));
    }

    /// <returns>Where the next page starts.</returns>
    public virtual int FillItemsPage(int pageIndex, List<InventoryModel.Item> items, int startIndex)
    {
        PageIndex = pageIndex;
        // With 6 places, a start of 6 and 8 items, places 0 and 1 are filled. Cells 2 to 5 are
        // turned off if earlier fills made them; otherwise the loop ends at 2.
        for (var i = 0; i < cellsCount; i++)
        {
            var filled = startIndex + i < items.Count;
            if (filled && i == itemCells.Count) AddCell(startIndex + i);
            if (i == itemCells.Count) break;
            // A cell that is turned off keeps its former item, so a search through ItemCells must
            // check Active, as CellOf does.
            itemCells[i].SceneObject.Active = filled;
            if (filled) itemCells[i].Fill(items[startIndex + i]);
        }
        grid!.Reposition();
        // This can lie past the end of the list, 12 for 8 items; FillItems limits it to the count.
        return startIndex + cellsCount;
    }

    private void AddCell(int number)
    {
        var cell = SceneObject.Copy(itemTemplate!.SceneObject, grid!.SceneObject).Get<BaseInventoryItem>()!;
        // The number is the index in the whole list when the cell was made; reuse doesn't rename
        // it.
        cell.SceneObject.Name = $"{itemTemplate.SceneObject.Name}{number:00}";
        (cell.Transform.LocalScale, cell.Transform.LocalPosition) = (Vector3.One, Vector3.Zero);
        InitNewItem(cell);
        itemCells.Add(cell);
    }

    protected virtual void InitNewItem(BaseInventoryItem cell) => cell.Init(this);

    public virtual void SetHintedItem(string? itemPath)
    {
        foreach (var cell in itemCells) cell.SetHinted(itemPath);
    }

    /// <summary>
    /// Can run on a page that is already shown, as after a refill of the open tab, so overrides
    /// must bear repetition.
    /// </summary>
    public virtual void ShowContent()
    {
        grid?.SceneObject.Active = true;
        foreach (var cell in itemCells) cell.ShowContent();
    }

    public virtual void HideContent()
    {
        grid?.SceneObject.Active = false;
        foreach (var cell in itemCells) cell.HideContent();
    }

    public virtual void HidePage(bool complete, Action? onComplete)
    {
        // Starts from the present alpha, so a page caught halfway through a fade doesn't jump.
        AnimatedPage(UIWidget!.Alpha, 0, FadeSeconds, complete, onComplete);
        OnHide();
    }

    public virtual void ShowPage(bool current, bool complete, Action? onComplete)
    {
        AnimatedPage(0, 1, FadeSeconds, complete, onComplete);
        if (current) ShowContent();
        else HideContent();
        OnShow(current);
    }

    protected virtual void AnimatedPage(float from, float to, float time, bool complete, Action? onComplete)
    {
        // Drops a waiting visibility change, which could otherwise overturn the content state that
        // ShowPage sets right after this call.
        StopTween(ref callID, callOnComplete: false);
        Tweens.Cancel(SceneObject);
        UIWidget!.Alpha = from;
        var fade = Tweens.Alpha(UIWidget, to, time);
        // The callback runs only if complete is set. The window sets it for the first page alone,
        // so that several fading pages cause one refill.
        if (complete && onComplete is not null) fade.OnDone(onComplete);
    }

    public virtual void OnShow(bool current)
    {
        foreach (var cell in itemCells) cell.OnShow();
    }

    public virtual void OnHide()
    {
        foreach (var cell in itemCells) cell.OnHide();
    }

    /// <summary>
    /// The cell stays in itemCells, and the next fill can turn it on again.
    /// </summary>
    public virtual void RemoveItem(BaseInventoryItem cell)
    {
        cell.SceneObject.Active = false;
        grid!.Reposition();
    }

    public virtual void Disable() => SceneObject.Active = false;
}

/// <summary>A cell of such a page.</summary>
public abstract class BaseInventoryItem : MonoBehaviourEx
{
    protected InventoryPage? container;

    /// <summary>What it shows.</summary>
    public abstract InventoryModel.Item Item { get; }

    /// <summary>The player has more or less of it.</summary>
    public abstract void UpdateHeld();

    public virtual void Init(InventoryPage page) => container = page;
    /// <summary>
    /// Runs again on the same cell with other items, so an override must replace all that the
    /// former item left.
    /// </summary>
    public virtual void Fill(InventoryModel.Item item) { }
    public virtual void RemoveItem() { }

    /// <summary>The page can be seen.</summary>
    public virtual void ShowContent() { }
    public virtual void HideContent() { }

    /// <summary>The tab opens.</summary>
    public virtual void OnShow() { }
    public virtual void OnHide() { }

    /// <summary>Points at the cell if it shows this item.</summary>
    public virtual bool SetHinted(string? itemPath) => false;
}
