/*
 * Corrects the place of widgets in two separate ways. AnchorUpdater waits for its window's size
 * event, updates its list of objects once and destroys itself; its static methods do the same work
 * for callers with no window to wait for. ExtraWideScreenAnchor works out HorizontalOffset when it
 * is created, from the screen and its safe area, and WhenStarted then shifts the widget by it.
 */
namespace Larkmoor.UI;

/// <summary>Places widgets anew once their window knows its real size.</summary>
public sealed class AnchorUpdater : MonoBehaviourEx
{
    public ViewController? Window;
    public List<SceneObject> Anchors = [];

    /// <summary>Frames to wait after the window knows its size.</summary>
    public int WaitFrames;

    protected override void WhenEnabled()
    {
        if (Window.Exists) Window.OnActualSizeInit += window_OnActualSizeInit;
    }

    protected override void WhenDisabled()
    {
        if (Window.Exists) Window.OnActualSizeInit -= window_OnActualSizeInit;
    }

    public void window_OnActualSizeInit(ViewController window)
    {
        // Only the first report counts. WhenDisabled may remove the handler again, which does
        // nothing.
        window.OnActualSizeInit -= window_OnActualSizeInit;
        if (WaitFrames == 0) Finish();
        else Tweens.AfterFrames(SceneObject, WaitFrames, Finish);
    }

    private void Finish()
    {
        UpdateAnchors(Anchors);
        DestroyNow();
    }

    public static void UpdateAnchors(List<SceneObject> anchors)
    {
        foreach (var anchor in anchors) UpdateAnchor(anchor, false);
    }

    public static void UpdateAnchor(SceneObject? anchor, bool withMakePixelPerfect)
    {
        if (!anchor.Exists) return;
        // Without a widget, a Table is laid out instead if there is one, and withMakePixelPerfect
        // has no effect.
        if (anchor.Get<UIWidget>() is not { } widget)
        {
            anchor.Get<Table>()?.Reposition();
            return;
        }
        widget.UpdateAnchors();
        if (withMakePixelPerfect) anchor.MakePixelPerfect();
    }
}

/// <summary>Moves a widget that is tied to a side of the screen out of the camera's cut-out and the round corners.</summary>
public sealed class ExtraWideScreenAnchor : MonoBehaviourEx
{
    private const float Wide = 1.7777778f;

    /// <summary>Units to the right. A wide screen without cut-outs keeps what is authored.</summary>
    public int HorizontalOffset;
    public bool IgnoreSafeArea, iOSOnly;

    private UIWidget? widget;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        widget = this.Get<UIWidget>();
        UpdateBoundariesFromSafeArea();
    }

    public void UpdateBoundariesFromSafeArea() => UpdateBoundaries(Screen.SafeArea);

    internal void UpdateBoundaries(Rect safe)
    {
        var width = (float)Screen.Width;
        if (safe.Width == width && safe.Height == Screen.Height)
        {
            // The safe area fills the screen here, so the authored offset stays only on screens
            // wider than 16:9: 2400 by 1080 keeps it, 1920 by 1080 drops it.
            if (width / Screen.Height <= Wide) HorizontalOffset = 0;
            return;
        }
        if (widget is not { AnchoredHorizontally: true } || IgnoreSafeArea) return;
        var scale = InstancesManager.WindowsManager.UIRoot?.PixelSizeAdjustment ?? 1;
        // A widget tied to the left edge goes right by the left margin, another goes left by the
        // right margin. The shift is rounded up and joins the authored offset: 133 pixels at a
        // scale of 0.5 give 67.
        if (widget.Left is { Tied: true, Relative: 0 }) HorizontalOffset += (int)MathF.Ceiling(scale * safe.X);
        else HorizontalOffset -= (int)MathF.Ceiling(scale * (width - safe.X - safe.Width));
    }

    protected override void WhenStarted()
    {
        if (widget is null || iOSOnly) return;
        if (widget.AnchoredHorizontally)
        {
            // Both sides move by the same amount, so the width stays.
            widget.Left = widget.Left with { Absolute = widget.Left.Absolute + HorizontalOffset };
            widget.Right = widget.Right with { Absolute = widget.Right.Absolute + HorizontalOffset };
        }
        widget.ResetAndUpdateAnchors();
    }
}
