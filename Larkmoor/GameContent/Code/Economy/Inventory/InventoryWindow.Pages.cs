using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <content>The pages: filled anew for each tab, and used again.</content>
public partial class InventoryWindowViewController
{
    /// <summary>Holds the pages.</summary>
    public ScrollView? scrollView;

    /// <summary>The row of pages, one of which is always centred.</summary>
    public Grid? itemsList;
    public InventoryPage? pageTemplate;
    public Paginator? paginator;

    /// <summary>The items of the chosen tab.</summary>
    protected List<InventoryModel.Item> selected = [];

    private readonly List<InventoryPage> pages = [];

    /// <summary>The new items of the open tab, by their page. A page that was centred has been seen.</summary>
    private readonly SortedDictionary<int, List<(ShopItem? Cell, InventoryModel.Item Item)>> newItems = [];
    private CenterOnChild? centering;
    private bool hiding;
    private int pageWithExistingItem;

    /// <summary>Every page made so far.</summary>
    public IReadOnlyList<InventoryPage> GetPages() => pages;

    protected virtual int GetActivePagesCount() => pages.Count(static page => page.SceneObject.Active);

    /// <summary>-1 when there is none.</summary>
    protected virtual int GetCurrentPage() => pages.FindIndex(page => page.SceneObject.Active && page.SceneObject == centering?.Centered);

    /// <summary>The cell of the open tab that shows an item, on whatever page.</summary>
    protected BaseInventoryItem? CellOf(string path)
    {
        foreach (var page in pages)
            if (page.SceneObject.Active && page.ItemCells.FirstOrDefault(cell => cell.SceneObject.Active && cell.Item.ItemName == path) is { } cell) return cell;
        return null;
    }

    /// <summary>Brings the open tab up to date. The page stays, and so does the chosen cell.</summary>
    protected virtual void Refill()
    {
        InitItemDatabase();
        if (hiding) return;  // the next tab comes anyway
        var (count, chosen) = (GetActivePagesCount(), itemBox?.Item?.ItemName);
        if (count == 0)
        {
            if (GetSelectedItems().Count > 0) HidePages();
            return;
        }
        FillItems(showPages: false, onlyUpdate: true);
        if (chosen is not null && CellOf(chosen) is InventoryItem cell) itemBox!.Show(cell);
        if (GetActivePagesCount() is var now && now == count) return;
        if (now == 0) ShowNoMessageOfTabs();
        paginator?.Init(now);
        paginator?.SetActivePage(GetCurrentPage());
    }

    /// <summary>The open page fades, and the chosen tab's pages follow it. A tab chosen meanwhile is the one that comes.</summary>
    protected virtual void HidePages()
    {
        if (hiding) return;
        HideNoMessageOfTabs();
        var count = GetActivePagesCount();
        if (count == 0)
        {
            FillItems(showPages: true, onlyUpdate: false);
            return;
        }
        hiding = true;
        for (var i = 0; i < count; i++) pages[i].HidePage(i == 0, OnPagesWereHidden);
        FadeSeparator(0);
    }

    protected virtual void OnPagesWereHidden() => FillItems(showPages: true, onlyUpdate: false);

    protected virtual void ShowPages()
    {
        var (count, current) = (GetActivePagesCount(), GetCurrentPage());
        for (var i = 0; i < count; i++) pages[i].ShowPage(current == i, i == 0, null);
        if (count == 0) ShowNoMessageOfTabs();
        FadeSeparator(1);
        paginator?.Init(count);
        paginator?.SetActivePage(current);
    }

    private void FadeSeparator(float alpha)
    {
        if (middleSeparator is null) return;
        Tweens.Cancel(middleSeparator.SceneObject);
        Tweens.Alpha(middleSeparator, alpha, FadeSeconds);
    }

    /// <param name="showPages">They fade in once they are laid out.</param>
    /// <param name="onlyUpdate">The same items again: nothing moves.</param>
    protected virtual void FillItems(bool showPages, bool onlyUpdate)
    {
        selected = GetSelectedItems();
        var (perPage, start) = (pageTemplate!.cellsCount, 0);
        var count = (selected.Count + perPage - 1) / perPage;
        newItems.Clear();
        itemBox?.Show(null);
        if (scrollPageToExistingItems) TurnTo(static item => PlayerController.Instance.Inventory.GetInventoryItem(item.ItemName) is not null);
        if (!string.IsNullOrEmpty(scrollPageToItemModel)) TurnTo(item => item.ItemName == scrollPageToItemModel);
        for (var i = 0; i < count; i++)
        {
            var page = i < pages.Count ? pages[i] : AddPage(showPages);
            page.SceneObject.Active = true;
            if (!showPages) page.UIWidget!.Alpha = 1;  // it may have faded with another tab
            var end = Math.Min(page.FillItemsPage(i, selected, start), selected.Count);
            if (!noNotificationsAboutNewItems) MarkNewItems(page, start, end);
            page.SetHintedItem(scrollPageToItemModel);
            if (!showPages && !onlyUpdate) page.OnShow(false);
            start = end;
        }
        for (var i = count; i < pages.Count; i++) pages[i].Disable();
        if (showPages) StartRoutine(UpdateScrollViewCoroutine());
        else UpdateScrollView(onlyUpdate);
        hiding = false;

        void TurnTo(Predicate<InventoryModel.Item> wanted)
        {
            if (selected.FindIndex(wanted) is >= 0 and var first) pageWithExistingItem = first / perPage;
        }
    }

    private InventoryPage AddPage(bool fadesIn)
    {
        var page = SceneObject.Copy(pageTemplate!.SceneObject, itemsList!.SceneObject).Get<InventoryPage>()!;
        page.SceneObject.Name = $"{pageTemplate.SceneObject.Name}_{pages.Count}";
        (page.Transform.LocalScale, page.Transform.LocalPosition) = (Vector3.One, Vector3.Zero);
        InitNewPage(page);
        if (pages.Count == 0) (itemsList.CellWidth, itemsList.CellHeight) = (page.UIWidget!.Width, page.UIWidget.Height);
        if (fadesIn) page.UIWidget!.Alpha = 0;
        pages.Add(page);
        return page;
    }

    protected virtual void InitNewPage(InventoryPage page) { }

    /// <summary>The next fill makes new ones, of another template.</summary>
    protected void ForgetPages()
    {
        foreach (var page in pages) page.SceneObject.DestroyNow();
        pages.Clear();
    }

    private void MarkNewItems(InventoryPage page, int start, int end)
    {
        for (var i = start; i < end; i++)
        {
            var cell = page.ItemCells[i - start] as ShopItem;
            if (!PlayerController.Instance.inventoryWatcher.IsNewItem(selected[i].ItemName))
            {
                cell?.newInventoryItemNotificator?.HideImmediate();
                continue;
            }
            cell?.newInventoryItemNotificator?.Show();
            if (!newItems.TryGetValue(page.PageIndex, out var there)) newItems[page.PageIndex] = there = [];
            there.Add((cell, selected[i]));
        }
    }

    protected virtual IEnumerator<Wait> UpdateScrollViewCoroutine()
    {
        yield return Wait.FrameEnd;
        UpdateScrollView(onlyUpdate: false);
        ShowPages();
    }

    protected virtual void UpdateScrollView(bool onlyUpdate)
    {
        itemsList!.Reposition();
        if (onlyUpdate)
        {
            if (GetCurrentPage() is >= 0 and var open) pages[open].ShowContent();
            else centering?.Recenter();
            return;
        }
        scrollView!.ResetPosition();
        var asked = scrollPageToExistingItems || !string.IsNullOrEmpty(scrollPageToItemModel);
        var page = asked ? pageWithExistingItem : newItems.Keys.FirstOrDefault();
        (scrollPageToExistingItems, scrollPageToItemModel, pageWithExistingItem) = (false, null, 0);  // they are asked for once
        if (page > 0 && page < GetActivePagesCount()) centering?.CenterOn(pages[page].Transform);
        else centering?.Recenter();
    }

    /// <summary>The page that the view shows, or is about to come to rest at.</summary>
    private int GetCurrentCenteredPage() => centering?.Nearest() is { } nearest ? pages.FindIndex(page => page.Transform == nearest) : -1;

    public void OnScrollViewPositionChange()
    {
        if (hiding || GetCurrentCenteredPage() is not (>= 0 and var page)) return;
        if (newItems.Remove(page, out var seen))
        {
            foreach (var (cell, item) in seen)
            {
                PlayerController.Instance.inventoryWatcher.MarkItemAsOld(item);
                cell?.newInventoryItemNotificator?.Hide();
            }
        }
        paginator?.SetActivePage(page);
    }

    public void ScrollToNextPage() => Turn(1);
    public void ScrollToPrevPage() => Turn(-1);

    private void Turn(int by)
    {
        if (GetCurrentPage() is >= 0 and var current && current + by >= 0 && current + by < GetActivePagesCount()) centering!.CenterOn(pages[current + by].Transform);
    }
}
