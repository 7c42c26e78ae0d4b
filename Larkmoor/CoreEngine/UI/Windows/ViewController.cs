namespace Larkmoor.UI;

/// <summary>
/// Base of every window, on the root object of its template: how it appears and disappears, what lies behind it, who hears of it. The windows
/// manager creates it, the caller shows it, and it closes itself: by a button, the back key or a click beside it.
/// </summary>
public partial class ViewController : MonoBehaviourEx, IBackButtonProcessor
{
    public enum WindowState { None = 0, Hidden = 1, Showing = 2, Visible = 3, Hiding = 4 }

    private static SceneObject? inputBlockerPrefab, windowBackgroundPrefab;

    public event Action<ViewController>? OnShowWindow;
    public event Action<ViewController>? OnWindowWasShown;
    public event Action<ViewController>? OnHideWindow;

    /// <summary>The window is off the screen; it is yet to be destroyed, or put aside for its next use.</summary>
    public event Action<ViewController>? OnWindowClosed;

    /// <summary>A frame after the window appeared: everything in it has its real size.</summary>
    public event Action<ViewController>? OnActualSizeInit;
    public event Action<ViewController>? OnDepthChanged;

    /// <summary>Comes once, whatever destroys the window.</summary>
    public event Action<ViewController>? OnWindowDestroyed;

    // Set by the windows manager.
    [NotAuthored] public IWindowStarter? TypeInfo;

    /// <summary>Its number among the windows of the same kind.</summary>
    [NotAuthored] public int ID;

    /// <summary>The window that opened it.</summary>
    [NotAuthored] public ViewController? Parent;

    /// <summary>The only orientation that its template is made for; unknown for one that serves both.</summary>
    [NotAuthored] public WindowsManager.DeviceScreenOrientation Layout;

    /// <summary>Put aside, and may be handed out again.</summary>
    [NotAuthored] public bool IsPreloaded;

    public bool AnimatedShow = true, AnimatedClose = true;
    public bool DestroyOnLevelEnd = true;

    /// <summary>Whether something behind the window catches every touch beside it: the dimming, or without <see cref="ShowBackground"/> nothing to be seen.</summary>
    public bool InputBlockNeeded = true;
    public bool ShowBackground = true;
    public bool CloseByTapOnBackground = true;
    public bool ProcessBackButton = true;

    public string OpenSoundGroup = "Effects", OpenSound = "window_open";
    public string CloseSoundGroup = "Effects", CloseSound = "window_close";

    /// <summary>Otherwise the window is kept, and comes back as it was first set up.</summary>
    public bool DestroyOnClose = true;
    public bool CloseAllChainOnClose;

    /// <summary>Whether the window is only a remark that the player need not answer: nothing waits until it closes.</summary>
    public virtual bool IsRemark => false;

    /// <summary>Shrinks what is higher than the screen without <see cref="HeightMargin"/>, a share of its height.</summary>
    public bool FitHeight;
    public float HeightMargin = 0.05f;

    /// <summary>Whether what moves in the open window goes by real time, as its opening and closing always do.</summary>
    protected bool ignoreTimeScale;
    protected bool restoreHierarchyState = true;
    protected UIPanel? cachedPanel;
    protected UIWidget? background;
    protected ViewTransientData? transientData;
    protected bool deinitialized = true;

    private WindowState state;
    private GOState? rootState;
    private bool destructionAnnounced;

    public WindowState State => state;
    public bool IsVisible => state is WindowState.Showing or WindowState.Visible;
    public string UniqueID => $"{Key}!{ID}";
    public UIPanel? CachedPanel => cachedPanel;
    public Vector3 Position { get => Transform.LocalPosition; set => Transform.LocalPosition = value; }

    public int Depth
    {
        get => cachedPanel.Exists ? cachedPanel.Depth : -1;
        set
        {
            if (!cachedPanel.Exists || cachedPanel.Depth == value) return;
            cachedPanel.Depth = value;
            Guard.Each(OnDepthChanged, this);
        }
    }

    private string Key => TypeInfo is null ? SceneObject.Name : WindowsManager.GetFullWindowTypeName(TypeInfo);

    protected override void WhenCreated()
    {
        base.WhenCreated();
        cachedPanel = UIPanel;
        LevelsManager.OnLevelEnding += LevelEnding;
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        EndAnimation();
        HoldsTop = false;
        if (!deinitialized) DeInit(fromDestroy: true);
        AnnounceDestruction();
        OnShowWindow = OnWindowWasShown = OnHideWindow = OnWindowClosed = OnActualSizeInit = OnDepthChanged = OnWindowDestroyed = null;
        WindowsManager.OnDeviceOrientationChanged -= FitToHeight;
        LevelsManager.OnLevelEnding -= LevelEnding;
    }

    /// <summary>Sets the window up in place of an older one, whose listeners it takes over.</summary>
    public virtual void InitTransiented(ViewTransientData? data)
    {
        transientData = data;
        Init();
    }

    /// <summary>Runs for each use of the window, before it is shown.</summary>
    public virtual void Init()
    {
        PreloadResources();
        if (InputBlockNeeded && !background.Exists) MakeBackground();
        if (cachedPanel.Exists) cachedPanel.Depth = 0;
        if (!DestroyOnClose && restoreHierarchyState) rootState ??= new GOState(SceneObject, isRoot: true);
        WindowsManager.OnDeviceOrientationChanged -= FitToHeight;
        WindowsManager.OnDeviceOrientationChanged += FitToHeight;
        deinitialized = false;
    }

    /// <summary>The end of a use: the place to give up subscriptions.</summary>
    public virtual void DeInit(bool fromDestroy) => deinitialized = true;

    public virtual ViewTransientData GetTransientData() => new(this);

    public virtual void Show() => Show(AnimatedShow);

    /// <summary>Shows the window when nothing covers the scene any more: players see first where they are.</summary>
    public void ShowOverScene()
    {
        if (!this.Exists) return;
        if (LevelsManager.IsLevelLoading) InstancesManager.ExecuteMethodDelayed(1, ShowOverScene);
        else Show();
    }

    /// <summary>Shows the window at once this time, animated or not.</summary>
    public virtual void ShowImmediate() => Show(false);

    public virtual void Close()
    {
        if (CloseAllChainOnClose) CloseAllChain();
        else CloseSingle();
    }

    public virtual void CloseSingle()
    {
        if (state is WindowState.Hidden or WindowState.Hiding) return;
        StopAnimation();
        state = WindowState.Hiding;
        Log.Info($"Close window: {Key}");
        Guard.Each(OnHideWindow, this);
        if (state != WindowState.Hiding) return;  // a listener brought it back
        if (!AnimatedClose)
        {
            OnHidden();
            return;
        }
        BeginAnimation();
        DisableColliders();
        StartHideAnimation();
        PlaySound(CloseSoundGroup, CloseSound);
    }

    /// <summary>Closes this window and all that led to it.</summary>
    public void CloseAllChain()
    {
        for (ViewController? window = this; window.Exists; window = window.Parent) window.CloseSingle();
    }

    /// <summary>Closes this window and all that were opened from it: what they are about has ended.</summary>
    public void CloseWithOpened()
    {
        foreach (var window in InstancesManager.WindowsManager.VisibleViews.ToArray())
            if (window.Exists && window.Parent == this) window.CloseWithOpened();
        Close();
    }

    public virtual void OnBackgroundClick() => Close();
    public virtual void OnBackButton() => Close();

    /// <summary>The window stands; called by the end of its animation.</summary>
    public virtual void OnShown()
    {
        if (state != WindowState.Showing) return;
        state = WindowState.Visible;
        EndAnimation();
        Guard.Each(OnWindowWasShown, this);
    }

    /// <summary>The window is gone from the screen; called by the end of its animation.</summary>
    public virtual void OnHidden()
    {
        if (state != WindowState.Hiding) return;
        state = WindowState.Hidden;
        StopAnimation();
        Guard.Each(OnWindowClosed, this);
        if (state != WindowState.Hidden) return;
        if (DestroyOnClose) DestroyWindow(immediate: false);
        else
        {
            RestoreLooks();
            if (restoreHierarchyState) rootState?.Restore();
            SceneObject.Active = false;
        }
        if (!deinitialized) DeInit(fromDestroy: false);
    }

    public void DestroyWindow(bool immediate)
    {
        AnnounceDestruction();
        if (immediate) SceneObject.DestroyNow();
        else SceneObject.DestroyLater();
    }

    public void BringToTop() => Restack(UIPanel.BringForward);
    public void BringToBack() => Restack(UIPanel.PushBack);

    /// <summary>Has every widget of the window find its place anew.</summary>
    public void ResetAndUpdateAnchors() => SceneObject.ResetAndUpdateAnchors();

    public static void PreloadResources()
    {
        if (!windowBackgroundPrefab.Exists) windowBackgroundPrefab = Assets.Load<SceneObject>(CoreEngineLoadableResources.GUI_WndBackground);
        if (!inputBlockerPrefab.Exists) inputBlockerPrefab = Assets.Load<SceneObject>(CoreEngineLoadableResources.GUI_InputBlocker);
    }

    private void Show(bool animated)
    {
        if (IsVisible) return;
        StopAnimation();
        RestoreLooks();
        state = WindowState.Showing;
        SceneObject.Active = true;
        BringToTop();
        Log.Info($"Show window: {Key}");
        Guard.Each(OnShowWindow, this);
        if (state != WindowState.Showing) return;  // a listener closed it
        if (!animated)
        {
            NextFrame(FirstFrame);
            return;
        }
        BeginAnimation();
        StartShowAnimation();
        PlaySound(OpenSoundGroup, OpenSound);

        void FirstFrame()
        {
            SizeIsKnown();
            OnShown();
            transientData?.RestoreEvents(this);
        }
    }

    private void SizeIsKnown()
    {
        Guard.Each(OnActualSizeInit, this);
        FitToHeight();
    }

    private void MakeBackground()
    {
        var template = !ShowBackground || Platformer.IsOptimizationNeeded() ? inputBlockerPrefab : windowBackgroundPrefab;
        if (!template.Exists) return;
        var item = SceneObject.Copy(template, SceneObject);
        item.Name = "WindowBackground";
        item.Transform.Reset();
        item.Need<ActionTrigger>().Clicks.Add(BackgroundTapped);
        background = item.Get<UIWidget>();
        if (background is null) return;
        background.Depth = -10;
        // The window's panel covers the screen, however the window itself grows and moves; a little more makes up for whole units.
        (background.Left, background.Right) = (new AnchorEdge(Transform, 0, -2), new AnchorEdge(Transform, 1, 2));
        (background.Bottom, background.Top) = (new AnchorEdge(Transform, 0, -2), new AnchorEdge(Transform, 1, 2));
    }

    private void BackgroundTapped()
    {
        if (state == WindowState.Visible && CloseByTapOnBackground) OnBackgroundClick();
    }

    /// <summary>A window that outlives its scene lies over all of the next one: there it has to be answered first.</summary>
    private void LevelEnding()
    {
        if (DestroyOnLevelEnd) DestroyWindow(immediate: true);
        else if (IsVisible) HoldsTop = true;
    }

    private void Restack(Action<SceneObject> move)
    {
        var before = Depth;
        move(SceneObject);
        if (Depth != before) Guard.Each(OnDepthChanged, this);
    }

    private void AnnounceDestruction()
    {
        if (destructionAnnounced) return;
        destructionAnnounced = true;
        Guard.Each(OnWindowDestroyed, this);
    }

    private static void PlaySound(string group, string sound)
    {
        if (group.Length > 0 && sound.Length > 0) InstancesManager.AudioManager?.PlaySoundInGroup(group, sound);
    }
}
