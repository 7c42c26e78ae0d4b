namespace Larkmoor.UI;

/// <summary>Base of most windows: one that the design data lists waits its turn in the queue, and one can hide the scene behind it.</summary>
public class LMViewController : ViewController
{
    /// <summary>The backdrop and the body: what is animated of a window that hides the scene.</summary>
    public UIWidget? back, mainWindow;

    /// <summary>Hides the scene while the window is open.</summary>
    public bool turnOffMap;

    /// <summary>False while the window waits in the queue.</summary>
    protected internal bool realShow;

    private DisableWithoutAnimations? hiddenScene;

    private bool AnimatesParts => turnOffMap && mainWindow.Exists;

    protected override void WhenDestroyed()
    {
        ShowScene();
        base.WhenDestroyed();
    }

    public override void Init()
    {
        realShow = false;
        base.Init();
    }

    public override void Show()
    {
        if (!realShow && CurrentGameState.IsExist && WindowsQueue.Instance.Show(this, forceAdd: false)) return;
        realShow = true;
        base.Show();
    }

    public override void ShowImmediate()
    {
        realShow = true;
        base.ShowImmediate();
    }

    /// <summary>Shows the window now, whatever waits in the queue.</summary>
    public void ShowImpl()
    {
        realShow = true;
        Show();
    }

    public override void OnShown()
    {
        if (turnOffMap && State == WindowState.Showing) HideScene();
        base.OnShown();
    }

    public override void CloseSingle()
    {
        base.CloseSingle();
        ShowScene();
    }

    public override void ShowAnimation()
    {
        if (!AnimatesParts)
        {
            base.ShowAnimation();
            return;
        }
        AnimateAlpha(back, Faded, 1, null);
        AnimateAlpha(mainWindow, Faded, 1, null);
        AnimateScaleShow(mainWindow!.SceneObject, OnShown);
    }

    public override void HideAnimation()
    {
        if (!AnimatesParts)
        {
            base.HideAnimation();
            return;
        }
        if (back.Exists) AnimateAlpha(back, back.Alpha, Faded, null);
        AnimateAlpha(mainWindow, mainWindow!.Alpha, Faded, null);
        AnimateScaleHide(mainWindow.SceneObject, OnHidden);
    }

    private void HideScene()
    {
        if (hiddenScene.Exists) return;
        hiddenScene = InstancesManager.SceneLayersManager.SceneLayer?.Get<DisableWithoutAnimations>();
        hiddenScene?.Hide();
    }

    /// <summary>Brings back what this very window has hidden: others may need the scene hidden still.</summary>
    private void ShowScene()
    {
        if (hiddenScene.Exists) hiddenScene.Show();
        hiddenScene = null;
    }
}
