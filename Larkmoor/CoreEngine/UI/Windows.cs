namespace Larkmoor;

/// <summary>Names a window's template and hands the window its data.</summary>
public interface IWindowStarter
{
    string GetGroup();
    string GetName();
    void SetupModels(ViewController view);
}

/// <summary>Base of every window, on the window's root object.</summary>
public abstract class ViewController : MonoBehaviourEx
{
    [NotAuthored] public bool DestroyOnLevelEnd = true;

    /// <summary>Everything behind the window grows soft and out of reach.</summary>
    [NotAuthored] public bool ShowBackground;

    public event Action<ViewController>? OnWindowWasShown;
    public event Action<ViewController>? OnWindowClosed;

    public virtual void Init() { }

    /// <summary>Puts the window on the screen. It counts as visible from this call on.</summary>
    public virtual void Show()
    {
        InstancesManager.WindowsManager.visibleViews.Insert(0, this);
        if (ShowBackground)
        {
            var background = SceneObject.Copy(Assets.Load<SceneObject>(CoreEngineLoadableResources.GUI_WndBackground)!, SceneObject);
            LayerHelper.SetLayerRecursive(background, SceneObject.Layer);
        }
        Engine.UIPanel.BringForward(SceneObject);
        WindowMotion.Open(UIPanel!, () => OnWindowWasShown?.Invoke(this));
    }

    public virtual void Close()
    {
        if (!InstancesManager.WindowsManager.visibleViews.Remove(this)) return;
        OnWindowClosed?.Invoke(this);
        WindowMotion.Close(UIPanel!, SceneObject.DestroyNow);
    }

    protected override void WhenDestroyed()
    {
        InstancesManager.WindowsManager.visibleViews.Remove(this);
        base.WhenDestroyed();
    }
}

/// <summary>A window that can wait in the window queue.</summary>
public abstract class LMViewController : ViewController;

/// <summary>A window that was created and is yet to be shown.</summary>
public sealed record ViewControllerReference<T>(T? View) where T : ViewController;

/// <summary>Creates windows from their templates and keeps the visible ones, the topmost first.</summary>
public sealed class WindowsManager : ICoreManager
{
    private int initialWindowsCount;
    private SceneObject uiRoot = null!;

    public readonly List<ViewController> visibleViews = [];

    /// <summary>Whether anything is open over the scene's own windows.</summary>
    public bool IsNonInitialWindowsExist => visibleViews.Count > initialWindowsCount;

    public bool Init()
    {
        LevelsManager.OnLevelEnding += OnLevelEnding;
        uiRoot = SceneObject.Copy(Assets.Load<SceneObject>(CoreEngineLoadableResources.GUI_UIRoot)!);
        uiRoot.Name = "UI Root";
        uiRoot.SurviveSceneLoads();
        return true;
    }

    /// <summary>The starter's window, set up but not shown; none without a template.</summary>
    public ViewControllerReference<T>? CreateWindow<T>(IWindowStarter starter) where T : ViewController
    {
        if (Assets.Load<SceneObject>($"GUI/{starter.GetGroup()}/{starter.GetName()}") is not { } template) return null;
        var copy = SceneObject.Copy(template, uiRoot);
        copy.Name = template.Name;
        LayerHelper.SetLayerRecursive(copy, uiRoot.Layer);
        if (copy.Get<T>() is not { } view) return new(null);
        starter.SetupModels(view);
        view.Init();
        return new(view);
    }

    /// <summary>Takes the windows that are open now for the scene's own.</summary>
    public int CaptureInitialWindowsCount() => initialWindowsCount = visibleViews.Count;

    private void OnLevelEnding()
    {
        for (var i = visibleViews.Count - 1; i >= 0; i--)
            if (visibleViews[i].DestroyOnLevelEnd) visibleViews[i].SceneObject.DestroyNow();
        initialWindowsCount = 0;
    }
}
