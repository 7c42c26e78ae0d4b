namespace Larkmoor.UI;

/// <summary>
/// Owns all windows: creates them from their starters or hands out kept ones, knows which are visible and in which order, and leads the back key
/// to the right one. Windows close themselves.
/// </summary>
public sealed partial class WindowsManager : ICoreManager
{
    public static event Action<ViewController>? OnWindowCreated, OnWindowClosed;

    public static float WindowShowHideTime { get; private set; } = 0.5f;

    /// <summary>How many windows belong to the scene itself.</summary>
    private static int initialWindowsCount;

    private readonly Dictionary<string, WindowPrefab> loadedPrefabs = [];
    private readonly List<ViewController> visibleViews = [];
    private SceneObject? uiRoot;

    public IReadOnlyDictionary<string, WindowPrefab> LoadedPrefabs => loadedPrefabs;

    /// <summary>The topmost first.</summary>
    public IReadOnlyList<ViewController> VisibleViews => visibleViews;
    public UIRoot? UIRoot => uiRoot?.UIRoot();

    /// <summary>The foremost window that covers the scene; one that is closing does not count.</summary>
    public ViewController? Front => visibleViews.Find(static window => window is { InputBlockNeeded: true, IsVisible: true });

    /// <summary>Whether some dialog is open over the scene.</summary>
    public bool IsNonInitialWindowsExist => NonInitialWindowsCount > 0;
    public int NonInitialWindowsCount => visibleViews.Count(static v => !v.IsRemark) - initialWindowsCount;

    public bool Init()
    {
        // Before any window: what is visible is forgotten first, then the windows that end with their scene go.
        LevelsManager.OnLevelEnding += OnLevelEnding;
        LevelsManager.OnLevelLoaded += OnLevelLoaded;
        InputManager.OnBackButtonPressed += OnBackButtonPressed;
        WindowShowHideTime = InstancesManager.Settings.windowShowHideTime;
        FollowOrientation();
        MakeRoots();
        return true;
    }

    /// <summary>The name of a kind of window in the manager's records.</summary>
    public static string GetFullWindowTypeName(IWindowStarter starter) => $"{starter.GetGroup()}_{starter.GetName()}";

    /// <param name="uniqueID">The kind of window, "!", and its number.</param>
    public ViewController? GetWindow(string uniqueID) =>
        uniqueID.Split('!') is [var typeName, var number] && int.TryParse(number, out var id) ? GetWindow(typeName, id) : null;

    public ViewController? GetWindow(string typeName, int id) => loadedPrefabs.GetValueOrDefault(typeName)?.GetWnd(id);

    public ViewControllerReference<ViewController>? GetWindowReference(string typeName, int id) => GetWindow(typeName, id) is { } window ? new(window) : null;

    public List<ViewController> GetAllWindows(string typeName, bool onlyActive) => loadedPrefabs.GetValueOrDefault(typeName)?.GetWnds(onlyActive) ?? [];
    public List<ViewController> GetAllWindows() => [.. loadedPrefabs.Values.SelectMany(p => p.GetWnds(onlyActive: false))];
    public bool HaveWindows(string typeName) => loadedPrefabs.GetValueOrDefault(typeName)?.HaveWindows(includeInactive: false) is true;

    /// <summary>Takes the windows that are open now for the scene's own, without those that are closing, or that could outlive it.</summary>
    public int CaptureInitialWindowsCount() => initialWindowsCount = visibleViews.Count(static v => v is { IsVisible: true, IsRemark: false, DestroyOnLevelEnd: true });

    private void MakeRoots()
    {
        uiRoot = Make(CoreEngineLoadableResources.GUI_UIRoot);
        Make(CoreEngineLoadableResources.GUI_EffectsLayer);
        if (UIRoot is not { } root) return;
        (uiWidth, uiHeight) = (root.ManualWidth, root.ManualHeight);
        SetUpRoot();

        static SceneObject? Make(string path)
        {
            if (Assets.Load<SceneObject>(path) is not { } template) return null;
            var item = SceneObject.Copy(template);
            item.Name = template.Name;
            item.SurviveSceneLoads();
            return item;
        }
    }

    private void OnWindowClosedInternal(ViewController window) => OnWindowClosedInternal(window, true);

    private void OnWindowClosedInternal(ViewController window, bool fireCallback)
    {
        if (!window.DestroyOnClose) window.IsPreloaded = true;
        visibleViews.Remove(window);
        SortVisible();
        if (fireCallback) Guard.Each(OnWindowClosed, window);
    }

    private void OnWindowDestroyedInternal(ViewController window)
    {
        OnWindowClosedInternal(window, false);
        if (window.TypeInfo is null) return;
        var key = GetFullWindowTypeName(window.TypeInfo);
        if (!loadedPrefabs.TryGetValue(key, out var entry) || !entry.RemoveWnd(window)) return;
        if (!entry.HaveWindows(includeInactive: false)) loadedPrefabs.Remove(key);
    }

    /// <summary>Enters a shown window in the list of visible ones and sorts that by depth.</summary>
    private void OnWindowDepthChangedInternal(ViewController window)
    {
        if (window.IsVisible && !visibleViews.Contains(window)) visibleViews.Add(window);  // one that waits for its turn may be moved, too
        SortVisible();
    }

    private void SortVisible() => visibleViews.Sort(static (a, b) => b.Depth.CompareTo(a.Depth));

    private void RefreshVisibleViews()
    {
        visibleViews.Clear();
        visibleViews.AddRange(GetAllWindows().Where(w => w.SceneObject.ActiveInScene && w.IsVisible));
        SortVisible();
    }

    /// <summary>The topmost window that answers the back key gets it, unless one above blocks the input; still opening, it swallows it.</summary>
    private void OnBackButtonPressed()
    {
        if (LevelsManager.levelLoadingState != LevelsManager.LoadingState.Idle) return;
        foreach (var window in visibleViews)
        {
            if (window.IsRemark) continue;
            if (window.ProcessBackButton)
            {
                if (window.State == ViewController.WindowState.Visible) window.OnBackButton();
                return;
            }
            if (window.InputBlockNeeded) return;
        }
    }

    private void OnLevelEnding()
    {
        loadedPrefabs.Clear();
        visibleViews.Clear();
    }

    private void OnLevelLoaded(LevelsManager.Level level) => RefreshVisibleViews();
}
