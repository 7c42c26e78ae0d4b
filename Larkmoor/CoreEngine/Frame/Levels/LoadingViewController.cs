namespace Larkmoor.Frame;

/// <summary>Covers the screen while the level changes. The levels manager shows and hides it; it is no window.</summary>
public class LoadingViewController : MonoBehaviourEx
{
    /// <summary>Raised with the level that is to come.</summary>
    public event Action<LevelsManager.Level?>? OnLoadingWasShown;
    public event Action? OnLoadingStartShown, OnLoadingWasHidden;

    /// <summary>What the cover can show, one for each occasion.</summary>
    public LoadingDescription[] progresses = [];

    /// <summary>Seconds that it takes to fade.</summary>
    [NotAuthored] public float ShowTime = WindowsManager.WindowShowHideTime;

    protected LevelsManager.Level? levelToLoad;
    protected UIPanel? cachedPanel;
    protected bool isVisible;

    private int curProgress = -1;
    private ProgressBar? progressBar;

    public LoadingDescription? CurDescription => curProgress >= 0 && curProgress < progresses.Length ? progresses[curProgress] : null;

    /// <summary>From 0 to 1.</summary>
    public float LoadingProgress
    {
        get;
        set
        {
            field = value;
            if (progressBar.Exists) progressBar.Value = value;
        }
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        var root = Transform;
        while (root.Parent is { } parent) root = parent;
        root.SceneObject.Name = "Loading";
        cachedPanel = UIPanel;
        WindowsManager.OnDeviceOrientationChanged += WindowsManager_OnDeviceOrientationChanged;
        WindowsManager_OnDeviceOrientationChanged();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        WindowsManager.OnDeviceOrientationChanged -= WindowsManager_OnDeviceOrientationChanged;
    }

    /// <summary>Chooses what the cover shows.</summary>
    public virtual void ApplyProgress(LoadingDescription.LoadingScreenType type)
    {
        curProgress = -1;
        for (var i = 0; i < progresses.Length; i++)
        {
            if (progresses[i].loadingType != type)
            {
                progresses[i].DeActivate();
                continue;
            }
            progresses[i].Activate();
            curProgress = i;
            progressBar = progresses[i].progressBar;
        }
    }

    public virtual void WindowsManager_OnDeviceOrientationChanged() { }

    public virtual void ShowLoading(LevelsManager.Level level)
    {
        var first = InstancesManager.LevelsManager?.CurLevel is { id: 0 };
        ApplyProgress(first ? LoadingDescription.LoadingScreenType.MainInitialization : LoadingDescription.LoadingScreenType.StandardLevelLoading);
        LoadingProgress = 0;
        levelToLoad = level;
        StartShow();
        InstancesManager.WindowsManager.LockOrientation();
    }

    public virtual void StartShow()
    {
        if (!isVisible) Guard.Each(OnLoadingStartShown);
    }

    public virtual void OnShown()
    {
        isVisible = true;
        var level = levelToLoad;
        levelToLoad = null;
        Guard.Each(OnLoadingWasShown, level);
    }

    public virtual void HideLoading() { }

    public virtual void OnHidden()
    {
        isVisible = false;
        InstancesManager.WindowsManager.UnlockOrientation();
        Guard.Each(OnLoadingWasHidden);
    }

    public void CheckHiddenState()
    {
        if (isVisible) HideLoading();
    }
}

/// <summary>The game's cover: it fades.</summary>
public sealed class LMLoadingViewController : LoadingViewController
{
    private const float Faded = 0.01f;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        if (Transform.Parent is { } parent) LayerHelper.SetLayerRecursive(SceneObject, parent.SceneObject.Layer);
    }

    public override void ShowLoading(LevelsManager.Level level)
    {
        ApplyProgress(LoadingDescription.LoadingScreenType.StandardLevelLoading);
        LoadingProgress = 0;
        levelToLoad = level;
        StartShow();
        SceneObject.Active = true;
    }

    public override void StartShow()
    {
        base.StartShow();
        Fade(Faded, 1, OnShown);
    }

    public override void OnShown()
    {
        HideAllBehind(true);
        base.OnShown();
    }

    /// <summary>Spares the drawing of what lies behind the closed cover, which leaves more time to loading.</summary>
    private void HideAllBehind(bool hide) => SceneLayer?.mainCamera?.Clear = hide ? ClearMode.Solid : ClearMode.DepthOnly;

    public override void HideLoading()
    {
        if (isVisible) Fade(1, Faded, OnHidden);
    }

    public override void OnHidden()
    {
        base.OnHidden();
        if (levelToLoad is not null) return;  // somebody went on to the next level at once
        SceneObject.Active = false;
        foreach (var description in progresses) description.DeActivate();
        InstancesManager.UnloadResources();
    }

    /// <summary>Fades the cover, and goes on when the level ends meanwhile, which clears all other tweens.</summary>
    private void Fade(float from, float to, Action done)
    {
        HideAllBehind(false);
        cachedPanel!.Alpha = from;
        Tweens.Alpha(cachedPanel, to, ShowTime).Unscaled().SurviveClear().OnDone(done);
    }
}

/// <summary>Names the template of the cover.</summary>
public sealed class LoadingWindowStarter : IWindowStarter
{
    public string GetGroup() => "Loading";
    public string GetName() => "Loading";
    public void SetupModels(ViewController view) { }
}
