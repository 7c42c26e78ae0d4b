/*
 * Keeps a scrolling list of which only a stretch of records is loaded and only the rows near the
 * view exist. LoadableScrollContainer holds the scene objects and passes calls to a LoadableScroll
 * typed for its rows and records. Each movement of the panel reaches OnScrollMove, which returns
 * far rows to the pool, fills near ones through initFunc and calls Load when the view nears an end
 * of the stretch. Page loads and jumps go through one commandsQueue, so that they don't change the
 * stretch at the same time. Call DeInit before a second Init: it resets loading, without which the
 * new first page would not be asked for.
 */
namespace Larkmoor.Guilds;

/// <summary>Asks for the rows from a place on. Closing the handle that it returns, if any, cancels the answer.</summary>
public delegate object? PageLoader<T>(int start, Action<List<T>> onLoaded, Action<string> onError);

public interface IScrollable
{
    bool IsScrollAtTop { get; }
    void OnScrollMove(UIPanel panel);
}

/// <summary>A list of any length in a window, which is loaded page by page as the player scrolls.</summary>
public sealed class LoadableScrollContainer : MonoBehaviourEx
{
    public PoolManagerEx? poolManager;
    public ScrollView? scrollView;
    public PoolMonoBehaviourEx? itemTemplate;
    public int rowHeight = 90;

    /// <summary>Shown while a page is on its way, and when there is nothing.</summary>
    public SceneObject? loadingObject, emptyMessage;

    private IScrollable? scroll;

    /// <summary>
    /// Also true before the first Init, when there is no list to scroll.
    /// </summary>
    public bool IsScrollAtTop => scroll?.IsScrollAtTop is not false;

    /// <param name="initFunc">Fills a row for a record; its place is counted from 0.</param>
    /// <param name="deInitFunc">Clears a row that leaves the view.</param>
    /// <param name="skipOffsetCount">How many rows at the start are shown elsewhere.</param>
    public void Init<TRow, TData>(PageLoader<TData> loadFunc, Action<int, TRow, TData> initFunc, Action<TRow>? deInitFunc, int skipOffsetCount, int chunkSize) where TRow : PoolMonoBehaviourEx
    {
        // The list object is used again only for the same row and record types; SetPlayerPosition
        // likewise does nothing when its types differ from those of Init.
        var typed = scroll as LoadableScroll<TRow, TData> ?? new LoadableScroll<TRow, TData>(this);
        // The counts are set before typed.Init, which already measures and loads with them.
        scroll = typed;
        (typed.SkipOffsetCount, typed.ChunkSize) = (skipOffsetCount, chunkSize);
        typed.Init(loadFunc, initFunc, deInitFunc);
    }

    public void DeInit() => (scroll as ILoadable)?.DeInit();

    /// <summary>Shows other records, and scrolls to one of them.</summary>
    /// <param name="position">That of the record which the function finds.</param>
    public void SetPlayerPosition<TRow, TData>(int position, List<TData> list, Predicate<TData> isPlayerPosition) where TRow : PoolMonoBehaviourEx =>
        (scroll as LoadableScroll<TRow, TData>)?.SetPlayerPosition(position, list, isPlayerPosition);

    internal interface ILoadable
    {
        void DeInit();
    }
}

/// <summary>The list itself. It has row objects only near what is to be seen.</summary>
public sealed class LoadableScroll<TRow, TData>(LoadableScrollContainer host) : IScrollable, LoadableScrollContainer.ILoadable where TRow : PoolMonoBehaviourEx
{
    /// <summary>Rows that are ready above and below the view.</summary>
    private const int Spare = 4;

    public int SkipOffsetCount, ChunkSize = 100;

    /// <summary>
    /// Runs parallel to dataItems: index i in both is position currentMinPos + i. A null is a
    /// record without a row at present.
    /// </summary>
    private readonly List<TRow?> gridItems = [];
    private readonly List<TData> dataItems = [];
    /// <summary>
    /// Each Init makes a new one, so comparing queues also tells whether an answer belongs to the
    /// present list.
    /// </summary>
    private CommandsQueue commandsQueue = new();
    private PageLoader<TData>? loadFunc;
    private Action<int, TRow, TData>? initFunc;
    private Action<TRow>? deInitFunc;
    private object? curLoadFuncHandler;
    /// <summary>
    /// The loaded stretch, from currentMinPos up to but not including currentMaxPos. Their
    /// difference is the length of dataItems.
    /// </summary>
    private int currentMinPos, currentMaxPos;
    private bool inited, loading, notTriggerToReposition;

    public bool HasItems => dataItems.Count > 0;
    /// <summary>
    /// With 3 skipped rows of 90, an offset of -269 still counts as the top and -270 doesn't.
    /// Without skipped rows the first row's height is the limit.
    /// </summary>
    public bool IsScrollAtTop => (int)MathF.Floor(-Panel.ClipOffset.Y / host.rowHeight) < Math.Max(SkipOffsetCount, 1);

    private UIPanel Panel => host.scrollView!.Panel;
    /// <summary>
    /// The view's upper edge before any scrolling; ClipOffset is left out because rows are placed
    /// in the content, which moves.
    /// </summary>
    private float Top => Panel.ClipCenter.Y + Panel.ClipSize.Y / 2;

    public void Init(PageLoader<TData> load, Action<int, TRow, TData> init, Action<TRow>? deInit)
    {
        // Comes first, as it returns old rows through the old deInitFunc and takes OnScrollMove
        // off the panel, which would otherwise be attached twice.
        Clear();
        (loadFunc, initFunc, deInitFunc, commandsQueue) = (load, init, deInit, new CommandsQueue());
        inited = true;
        host.emptyMessage?.Active = false;
        Panel.ClipMoved += OnScrollMove;
        Load(forward: true, first: true);
    }

    public void DeInit()
    {
        // Set before the handle is closed, so that an answer arriving even then is ignored by End.
        inited = false;
        GlobalHandles.CloseHandle(curLoadFuncHandler);
        curLoadFuncHandler = null;
        SetLoading(false);
        Clear();
    }

    private void SetLoading(bool now)
    {
        loading = now;
        if (host.loadingObject.Exists) host.loadingObject.Active = now;
    }

    private void Load(bool forward, bool first = false)
    {
        if (loading) return;
        // Set before the command is queued, so that further movements don't queue the same page
        // again.
        SetLoading(true);
        var queue = commandsQueue;
        queue.Process(() =>
        {
            var answered = false;
            // The start is worked out when the command runs, after any jump queued before it.
            // Backwards with pages of 100, a stretch from 250 asks from 150, and one from 40 asks
            // from 0.
            var handle = loadFunc!(forward ? currentMaxPos : Math.Max(0, currentMinPos - ChunkSize), page => End(() => Add(page, forward, first)), error => End(() =>
            {
                // The next movement asks again.
                Log.Info(error);
                if (first && host.GetUpwards<ViewController>() is { } window) MessageBox.ShowMessageBox(window, "ID_Text_Guild_NoAnswer");
            }));
            // A loader may answer before it returns. By then End may have begun the next load,
            // whose handle must not be overwritten by this finished one.
            if (!answered) curLoadFuncHandler = handle;

            void End(Action then)
            {
                answered = true;
                // An answer for an earlier Init must not touch the new list or its loading mark.
                if (queue != commandsQueue) return;
                curLoadFuncHandler = null;
                if (inited && host.Exists)
                {
                    // Before the page is added, because Add may find that another is needed and
                    // Load refuses while loading is set.
                    SetLoading(false);
                    then();
                }
                queue.Complete();
            }
        });
    }

    private void Add(List<TData> page, bool forward, bool first)
    {
        if (first) host.emptyMessage?.Active = page.Count == 0;
        if (page.Count == 0) return;
        if (forward)
        {
            dataItems.AddRange(page);
            gridItems.AddRange(new TRow?[page.Count]);
            currentMaxPos += page.Count;
        }
        else
        {
            // A page asked from 0 can overlap what is loaded: of 100 records before a stretch from
            // 40, only the first 40 are new.
            var missing = Math.Min(page.Count, currentMinPos);
            dataItems.InsertRange(0, page.Take(missing));
            gridItems.InsertRange(0, new TRow?[missing]);
            currentMinPos -= missing;
        }
        Measure();
        OnScrollMove(Panel);
        if (first) host.scrollView!.ResetPosition();
    }

    private void Measure()
    {
        // With 3 skipped rows and positions 50 to 149 loaded, the content starts 47 rows down and
        // is 100 rows high. Nothing outside the loaded stretch can be scrolled to until its page
        // arrives.
        var (panel, start) = (Panel, Math.Max(currentMinPos - SkipOffsetCount, 0));
        var height = Math.Max(currentMaxPos - SkipOffsetCount - start, 0) * host.rowHeight;
        host.scrollView!.ContentArea = new Rect(panel.ClipCenter.X - panel.ClipSize.X / 2, Top - start * host.rowHeight - height, panel.ClipSize.X, height);
        host.scrollView.UpdateScrollBars();
    }

    /// <summary>Has rows come and go, and asks for what is missing.</summary>
    public void OnScrollMove(UIPanel panel)
    {
        // A jump moves the panel more than once; rows are fitted only after the last move.
        if (!inited || notTriggerToReposition) return;
        var down = -panel.ClipOffset.Y / host.rowHeight;
        var fitting = (int)MathF.Ceiling(panel.ClipSize.Y / host.rowHeight) + Spare;
        // At offset -900 with rows of 90, a view of 450 and 3 skipped, the view starts at position
        // 13, and rows 6 to 22 are kept. The lower bound leaves out the skipped count, so near the
        // top the skipped places reach initFunc too.
        var low = Math.Max((int)MathF.Floor(down) - Spare, 0);
        var last = (int)MathF.Ceiling(down) + fitting;
        var high = Math.Min(SkipOffsetCount + last, currentMaxPos);
        // Far rows go first, so that the pool can give them out again in the loop below.
        for (var i = 0; i < gridItems.Count; i++)
            if (gridItems[i] is not null && (currentMinPos + i < low || currentMinPos + i > high)) TakeDown(i);
        for (var i = Math.Max(low - currentMinPos, 0); i < gridItems.Count && currentMinPos + i <= high; i++)
        {
            if (gridItems[i] is not null) continue;
            var row = gridItems[i] = TakeRow();
            // The half puts the row's centre in place: with 3 skipped, position 3 lies 45 below
            // the edge at a height of 90. Skipped places fall above the edge.
            row.Transform.LocalPosition = new Vector3(panel.ClipCenter.X, Top - (currentMinPos + i - SkipOffsetCount + 0.5f) * host.rowHeight, 0);
            initFunc!(currentMinPos + i, row, dataItems[i]);
        }
        // Without records there is nothing to continue from; the first page is asked for by Init
        // alone.
        if (loading || dataItems.Count == 0) return;
        if (SkipOffsetCount + last > currentMaxPos) Load(forward: true);
        else if (currentMinPos != 0 && low < currentMinPos) Load(forward: false);
    }

    private TRow TakeRow()
    {
        var template = host.itemTemplate!;
        if (host.poolManager!.Pop<TRow>(template.PoolGroup) is { } known)
        {
            known.Transform.SetParent(host.scrollView!.Transform, keepWorld: false);
            known.Transform.LocalScale = Vector3.One;
            known.UIWidget?.ParentHasChangedWithChilds();
            return known;
        }
        var made = SceneObject.Copy(template.SceneObject, host.scrollView!.SceneObject).Get<TRow>()!;
        made.SceneObject.Name = template.SceneObject.Name;
        // Ties the copy to the pool, to which TakeDown later returns it by Push.
        made.OnCreate(host.poolManager);
        return made;
    }

    private void TakeDown(int i)
    {
        var row = gridItems[i];
        gridItems[i] = null;
        // Jump and Clear come here for slots without a row as well, and a row may have been
        // destroyed with its window.
        if (!row.Exists) return;
        deInitFunc?.Invoke(row);
        row.Push();
    }

    public void SetPlayerPosition(int position, List<TData> positionsList, Predicate<TData> isPlayerPosition)
    {
        if (!inited) return;
        var queue = commandsQueue;
        queue.Process(() =>
        {
            // The list may have been stopped or started anew while this waited its turn. The queue
            // is completed either way, so that later commands can run.
            if (inited && queue == commandsQueue) Jump(position, positionsList, isPlayerPosition);
            queue.Complete();
        });
    }

    private void Jump(int position, List<TData> list, Predicate<TData> isPlayerPosition)
    {
        for (var i = 0; i < gridItems.Count; i++) TakeDown(i);
        dataItems.Clear();
        gridItems.Clear();
        dataItems.AddRange(list);
        gridItems.AddRange(new TRow?[list.Count]);
        // If the record for position 120 is at index 10, the list starts at 110. If none matches,
        // the list's first record is taken to be at the position.
        currentMinPos = Math.Max(position - Math.Max(list.FindIndex(isPlayerPosition), 0), 0);
        currentMaxPos = currentMinPos + list.Count;
        host.emptyMessage?.Active = list.Count == 0;
        notTriggerToReposition = true;
        Measure();
        // Leaves two rows above the record: position 120 with 3 skipped means 115 rows down. The
        // present offset, which is negative below the top, is added to turn that goal into a
        // distance.
        host.scrollView!.MoveRelative(new Vector3(0, Math.Max(position - SkipOffsetCount - 2, 0) * host.rowHeight + Panel.ClipOffset.Y, 0));
        // Near the end of the stretch the goal can lie too low, so the view is brought back inside
        // the content that Measure has just set.
        host.scrollView.RestrictWithinBounds(true);
        notTriggerToReposition = false;
        OnScrollMove(Panel);
    }

    private void Clear()
    {
        if (!host.Exists || !host.scrollView.Exists) return;
        // Detached before ResetPosition moves the panel, so that this doesn't bring rows back.
        Panel.ClipMoved -= OnScrollMove;
        for (var i = 0; i < gridItems.Count; i++) TakeDown(i);
        gridItems.Clear();
        dataItems.Clear();
        currentMinPos = currentMaxPos = 0;
        Measure();
        host.scrollView.ResetPosition();
    }
}
