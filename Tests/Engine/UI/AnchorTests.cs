/*
 * Checks how anchors tie the edges of a widget to other transforms. An anchor holds a target, a
 * share of its size from 0 (left or bottom) to 1 (right or top), and a distance added to it.
 * Widgets are made under Root, given anchors and stepped by one frame, after which their size and
 * local position are compared. Opposite edges together set the size; a single one just moves the
 * widget.
 */
namespace Engine.Tests.UI;

public class AnchorTests : UITest
{
    /// <summary>
    /// The width is 768 times the window's ratio, cut to a whole number: 768 x 1920 / 1080 gives
    /// 1365. A square window would give 768, but the width does not fall below 1024.
    /// </summary>
    [Theory]
    // From 4:3 to 21:9 a window in the middle keeps its shape, a bar spans the width and a badge stays in its corner.
    [InlineData(1024, 768, 1024, 768)]
    [InlineData(1920, 1080, 1365, 768)]
    [InlineData(2560, 1080, 1820, 768)]
    [InlineData(800, 800, 1024, 768)]  // bars above and below
    public void TheHeightIsFixedAndTheWidthFollowsTheWindow(int pixelsWide, int pixelsHigh, int width, int height)
    {
        var (screen, window) = (Widget<UIWidget>(Root.SceneObject), Widget<UIWidget>(Root.SceneObject, 640, 480, 7, 7));
        var (bar, badge) = (Widget<UIWidget>(Root.SceneObject, 10, 50), Widget<UIWidget>(Root.SceneObject, 60, 60));
        var root = Root.Transform;
        (screen.Left, screen.Right, screen.Bottom, screen.Top) = (new(root, 0, 0), new(root, 1, 0), new(root, 0, 0), new(root, 1, 0));
        (window.Left, window.Right) = (new(root, 0.5f, -320), new(root, 0.5f, 320));
        (bar.Left, bar.Right, bar.Bottom) = (new(root, 0, 16), new(root, 1, -16), new(root, 0, 0));
        // The badge takes its right edge from the window and its top from the root, so its two
        // axes follow different targets. The window's right edge is at 320, the badge's at 340 and
        // its middle at 310.
        badge.Right = new(window.Transform, 1, 20);
        badge.Top = new(root, 1, -16);
        // One frame at the old size comes first, so the checks below see anchors follow a change
        // and not just their first placing.
        Host.Step();
        Host.Resize(pixelsWide, pixelsHigh);
        Host.Step();

        Assert.Equal((width, height), (screen.Width, screen.Height));
        Assert.Equal((640, 480, 0f, 7f), (window.Width, window.Height, window.Transform.LocalPosition.X, window.Transform.LocalPosition.Y));
        Assert.Equal((width - 32, 50, -384f + 25), (bar.Width, bar.Height, bar.Transform.LocalPosition.Y));
        Assert.Equal(new Vector3(340 - 30, 384 - 16 - 30, 0), badge.Transform.LocalPosition);
        Assert.Equal(768f / Screen.Height, Root.PixelSizeAdjustment);
    }

    /// <summary>
    /// The target spans 50 to 150 and 75 to 125, which puts the widget at 60 to 140 and 85 to 115.
    /// Its centre (100, 100) less the parent's offset (40, 75) gives (60, 25); the other rows do
    /// the same with the top left corner (60, 115) and the bottom right one (140, 85).
    /// </summary>
    [Theory]
    [InlineData(Pivot.Center, 60, 25)]
    [InlineData(Pivot.TopLeft, 20, 40)]
    [InlineData(Pivot.BottomRight, 100, 10)]
    public void AnchorsWorkInAnyPivotAndThroughOtherSpaces(Pivot pivot, float x, float y)
    {
        var target = Widget<UIWidget>(Root.SceneObject, 100, 50, 100, 100);
        var elsewhere = new SceneObject("elsewhere", Root.SceneObject);
        elsewhere.Transform.LocalPosition = new Vector3(40, 75, 0);
        var widget = Widget<UIWidget>(elsewhere);
        widget.Pivot = pivot;
        (widget.Left, widget.Right) = (new(target.Transform, 0, 10), new(target.Transform, 1, -10));
        (widget.Bottom, widget.Top) = (new(target.Transform, 0.5f, -15), new(target.Transform, 0.5f, 15));
        Host.Step();
        Assert.Equal((80, 30), (widget.Width, widget.Height));
        Assert.Equal(new Vector3(x, y, 0), widget.Transform.LocalPosition);
    }

    [Fact]
    public void EachRunsWhenItShould()
    {
        var target = Widget<UIWidget>(Root.SceneObject, 200, 200);
        var widgets = Enum.GetValues<AnchorRun>().Select(run =>
        {
            var w = Widget<UIWidget>(Root.SceneObject, 50, 50);
            w.Left = new(target.Transform, 0, 0);
            w.AnchorRun = run;
            return w;
        }).ToList();
        Host.Step();
        // The target's left edge is at -100 and half the widget is 25, hence -75. The third kind
        // has not moved, as it waits for a call of UpdateAnchors.
        Assert.Equal([-75, -75, 0], Places());
        target.Width = 300;
        Host.Step();
        // Only the first kind follows the wider target by itself, to -150 + 25.
        Assert.Equal([-125, -75, 0], Places());
        widgets[1].SceneObject.Active = false;
        widgets[1].SceneObject.Active = true;
        widgets[2].UpdateAnchors();
        // UpdateAnchors acts at once, while switching off and on takes effect for the second kind
        // in the next frame.
        Assert.Equal([-125, -75, -125], Places());
        Host.Step();
        Assert.Equal([-125, -125, -125], Places());

        IEnumerable<int> Places() => widgets.Select(w => (int)w.Transform.LocalPosition.X);
    }

    [Fact]
    public void ResettingKeepsAPlaceAndUpdatingKeepsTheDistances()
    {
        var target = Widget<UIWidget>(Root.SceneObject, 200, 200);
        var widget = Widget<UIWidget>(Root.SceneObject, 50, 50);
        widget.Left = new(target.Transform, 0, 0);
        Host.Step();
        widget.Transform.LocalPosition = new Vector3(30, 0, 0);
        widget.ResetAnchors();
        // The widget's left edge is at 30 - 25 = 5 and the target's at -100, so the distance
        // becomes 105. Without the reset the next frame would pull the widget back to -75.
        Assert.Equal(105, widget.Left.Absolute);
        Host.Step();
        Assert.Equal(30, widget.Transform.LocalPosition.X);

        // A frame that follows its label's new size at once.
        target.Width = 300;
        widget.Left = widget.Left with { Absolute = 5 };
        // Here the distance of 5 is kept and the place changes, without waiting for a frame: -150
        // + 5 + 25 = -120.
        widget.ResetAndUpdateAnchors();
        Assert.Equal(-120, widget.Transform.LocalPosition.X);
        target.SceneObject.DestroyNow();
        // An anchor whose target is gone leaves the widget where it is.
        Host.Step();
        Assert.Equal(-120, widget.Transform.LocalPosition.X);
    }

    [Fact]
    public void AChainOfAnchorsIsRightInOnePassInAnyOrder()
    {
        UIWidget? last = null;
        var chain = new List<UIWidget>();
        for (var i = 0; i < 4; i++) chain.Add(Widget<UIWidget>(Root.SceneObject, 10, 10));
        // Anchors are set from the last widget to the first, so each hangs on one created after
        // it. Going through them in order of creation would need several frames to settle; the
        // right edge of one plus 5 and half a width gives steps of 15 from 105 to 150.
        for (var i = 3; i >= 0; i--)
        {
            chain[i].Left = last is null ? new(Root.Transform, 0.5f, 100) : new(last.Transform, 1, 5);
            last = chain[i];
        }
        Host.Step();
        Assert.Equal([150f, 135, 120, 105], chain.Select(w => w.Transform.LocalPosition.X));
    }

    [Fact]
    public void ACopyIsTiedToItsOwnTree()
    {
        var frame = Widget<UIWidget>(Root.SceneObject, 200, 200);
        var inner = Widget<UIWidget>(frame.SceneObject, name: "inner");
        (inner.Left, inner.Right) = (new(frame.Transform, 0, 10), new(frame.Transform, 1, -10));
        // The copied anchors must point at the copied frame. Widening the copy to 300 makes its
        // inner widget 280 wide and leaves the first one at 180.
        var copy = SceneObject.Copy(frame.SceneObject, Root.SceneObject);
        copy.Get<UIWidget>()!.Width = 300;
        Host.Step();
        Assert.Equal((180, 280), (inner.Width, copy.Child("inner")!.Get<UIWidget>()!.Width));
    }
}
