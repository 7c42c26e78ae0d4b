namespace Larkmoor.UI;

/// <content>Growing and fading. While that runs, the frame rate is raised and the window's buttons are dead.</content>
public partial class ViewController
{
    protected const float Faded = 0.01f;
    private const float Small = 0.5f;

    protected float ShowTime = WindowsManager.WindowShowHideTime;

    private readonly List<Tween> animation = [];
    private readonly List<BoxCollider> disabledColliders = [];

    // What the animations change, and the alpha that the template gives it.
    private readonly List<(UIPanel Panel, float Alpha)> fadedPanels = [];
    private readonly List<(UIWidget Widget, float Alpha)> fadedWidgets = [];
    private readonly List<SceneObject> scaledObjects = [];
    private float srcAlpha = 1;
    private bool boosted;

    /// <summary>Waits a frame, so that everything has its real size, and then animates the window.</summary>
    public virtual void StartShowAnimation()
    {
        SetWindowInvisible();
        NextFrame(() =>
        {
            SizeIsKnown();
            if (state != WindowState.Showing) return;
            DisableColliders();
            SetWindowVisible();
            ShowAnimation();
        });
    }

    public virtual void SetWindowInvisible()
    {
        if (!cachedPanel.Exists) return;
        srcAlpha = cachedPanel.Alpha;
        Remember(cachedPanel);
        cachedPanel.Alpha = Faded;
    }

    public virtual void SetWindowVisible()
    {
        if (cachedPanel.Exists) cachedPanel.Alpha = srcAlpha;
    }

    /// <summary>Ends in <see cref="OnShown"/>.</summary>
    public virtual void ShowAnimation()
    {
        AnimateScaleShow(SceneObject, OnShown);
        AnimateAlpha(Faded, 1, null);
    }

    public virtual void StartHideAnimation() => HideAnimation();

    /// <summary>Ends in <see cref="OnHidden"/>.</summary>
    public virtual void HideAnimation()
    {
        AnimateScaleHide(SceneObject, OnHidden);
        AnimateAlpha(cachedPanel.Exists ? cachedPanel.Alpha : 1, Faded, null);  // not quite 1 when the window was still opening
    }

    public virtual void AnimateScaleShow(SceneObject root, Action? callback)
    {
        if (!scaledObjects.Contains(root)) scaledObjects.Add(root);
        root.Transform.LocalScale = new Vector3(Small);
        Animate(Tweens.Scale(root, Vector3.One, ShowTime).Ease(Easing.OutBack), callback);
    }

    public virtual void AnimateScaleHide(SceneObject root, Action? callback)
    {
        if (!scaledObjects.Contains(root)) scaledObjects.Add(root);
        Animate(Tweens.Scale(root, new Vector3(Small), ShowTime).Ease(Easing.InBack), callback);
    }

    public void AnimateAlpha(float from, float to, Action? callback)
    {
        if (!cachedPanel.Exists) return;
        Remember(cachedPanel);
        cachedPanel.Alpha = from;
        Animate(Tweens.Alpha(cachedPanel, to, ShowTime), callback);
    }

    public void AnimateAlpha(UIWidget? widget, float from, float to, Action? callback)
    {
        if (!widget.Exists) return;
        if (!fadedWidgets.Exists(f => f.Widget == widget)) fadedWidgets.Add((widget, widget.Alpha));
        widget.Alpha = from;
        Animate(Tweens.Alpha(widget, to, ShowTime), callback);
    }

    /// <summary>Switches off the window's buttons, but not what lies behind them, or clicks would fall through to the scene.</summary>
    public virtual void DisableColliders()
    {
        disabledColliders.Clear();
        this.AllBelow(disabledColliders);
        disabledColliders.RemoveAll(c => !c.Enabled || InputBlockNeeded && background.Exists && c.SceneObject == background.SceneObject);
        foreach (var collider in disabledColliders) collider.Enabled = false;
    }

    public virtual void EnableColliders()
    {
        foreach (var collider in disabledColliders)
            if (collider.Exists) collider.Enabled = true;
        disabledColliders.Clear();
    }

    /// <summary>Runs a tween of the window's opening or closing, also when the game is paused before its end.</summary>
    protected void Animate(Tween tween, Action? callback)
    {
        tween.Unscaled().SurviveClear(!DestroyOnLevelEnd);
        if (callback is not null) tween.OnDone(callback);
        if (state is WindowState.Showing or WindowState.Hiding) animation.Add(tween);
    }

    private void NextFrame(Action step) => Animate(Tweens.AfterFrames(SceneObject, 1, step), null);

    private void BeginAnimation()
    {
        boosted = true;
        InstancesManager.BatteryManager.AcquireResources();
    }

    /// <summary>Gives back what an animation holds while it runs.</summary>
    private void EndAnimation()
    {
        animation.Clear();
        if (boosted) InstancesManager.BatteryManager.ReleaseResources();
        boosted = false;
        EnableColliders();
    }

    /// <summary>Ends opening or closing where it is, so that the opposite can begin.</summary>
    private void StopAnimation()
    {
        foreach (var tween in animation) Tweens.Cancel(tween.Id);
        EndAnimation();
    }

    private void Remember(UIPanel panel)
    {
        if (!fadedPanels.Exists(f => f.Panel == panel)) fadedPanels.Add((panel, panel.Alpha));
    }

    /// <summary>Takes back what the animations left, so that the window can be shown at once the next time, or while it still closes.</summary>
    private void RestoreLooks()
    {
        foreach (var root in scaledObjects) root.Transform.LocalScale = Vector3.One;
        foreach (var (panel, alpha) in fadedPanels) panel.Alpha = alpha;
        foreach (var (widget, alpha) in fadedWidgets) widget.Alpha = alpha;
        scaledObjects.Clear();
        fadedPanels.Clear();
        fadedWidgets.Clear();
    }
}
