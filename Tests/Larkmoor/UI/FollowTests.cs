/*
 * Checks interface parts that place themselves by something else: labels that follow figures,
 * widgets that move out of a screen cut-out and anchors that are updated with their window. A last
 * test covers selecting a range of rows. The constructor puts a camera at z -100, so a figure at z
 * -100 + d is d away from it. Follow and At build label and figure, and a host step runs the
 * update that is then asserted.
 */
using Larkmoor.Demos;

namespace Larkmoor.Tests.UI;

public sealed class FollowTests : GameTest
{
    private readonly Camera camera;

    public FollowTests()
    {
        Load();
        camera = new SceneObject("Eye").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -100);
    }

    private UIFollowObject Follow(SceneObject followed, int depth = 0, bool fades = false)
    {
        // Inactive until camera, target and fading are set, so that the follower has them when it
        // first becomes active.
        var item = new SceneObject("Label", InstancesManager.WindowsManager.UIRoot!.SceneObject) { Active = false };
        item.Add<UIWidget>().Depth = depth;
        var follow = item.Add<UIFollowObject>();
        (follow.mainCamera, follow.attach, follow.checkDistance) = (camera, followed, fades);
        item.Active = true;
        return follow;
    }

    private static SceneObject At(float x, float y, float z)
    {
        var item = new SceneObject("Figure");
        item.Transform.Position = new Vector3(x, y, z);
        return item;
    }

    /// <summary>
    /// Full at 10 and gone at 25, the label is half faded midway: (25 - 17.5) / 15 = 0.5.
    /// </summary>
    [Theory]
    [InlineData(10, 1)]
    [InlineData(17.5, 0.5)]
    [InlineData(25, 0)]
    public void LabelsFadeWithTheDistance(float distance, float alpha)
    {
        var figure = At(0, 0, -100 + distance);
        var follow = Follow(figure, fades: true);
        Host.Step();
        Assert.Equal(alpha, follow.Get<UIWidget>()!.Alpha, 0.01f);
        var before = follow.Transform.LocalPosition;
        figure.Transform.Position += new Vector3(3, 0, 0);
        Host.Step();
        // A label that has faded out is not moved: its position stays the same at alpha 0 and must
        // change at the other two.
        Assert.Equal(alpha == 0, before == follow.Transform.LocalPosition);
    }

    [Fact]
    public void NearLabelsLieOverFarOnes()
    {
        var labels = new[] { (5, 50f), (9, 90f), (7, 20f) }.Select(l => Follow(At(0, 0, -100 + l.Item2), l.Item1)).ToArray();
        var alone = Follow(At(0, 0, 0), 3);
        // Once unregistered, this label keeps its depth of 3 and takes no part in the sorting.
        UIFollowObjectSorter.Unregister(alone);
        Host.Step();
        // The distances are 50, 90 and 20. The farthest label gets the lowest depth of the three,
        // 5, the middle one 6 and the nearest 7.
        Assert.Equal([6, 5, 7, 3], labels.Append(alone).Select(static l => l.Get<UIWidget>()!.Depth));
    }

    [Fact]
    public void WhoeverHasNothingToFollowRests()
    {
        var figure = At(0, 0, 0);
        var follow = Follow(figure);
        Host.Step();
        figure.DestroyNow();
        Host.Step();
        // The follower switches itself off after its figure is destroyed.
        Assert.False(follow.Enabled);
    }

    [Theory]
    [InlineData(0, 80)]
    [InlineData(1, -40)]
    public void WidgetsLeaveTheCutOut(float side, int moved)
    {
        var item = new SceneObject("Badge", InstancesManager.WindowsManager.UIRoot!.SceneObject);
        var widget = item.Add<UIWidget>();
        widget.Left = new AnchorEdge(item.Transform.Parent, side, 10);
        var anchor = item.Add<ExtraWideScreenAnchor>();
        Assert.Equal(0, anchor.HorizontalOffset);
        // The rect starts at 80 and ends at Screen.Width - 40, which leaves 80 free on the left
        // and 40 on the right. An edge tied to side 0 thus moves by 80, one tied to side 1 by -40.
        anchor.UpdateBoundaries(new Rect(80, 0, Screen.Width - 120, Screen.Height));
        Assert.Equal(moved, anchor.HorizontalOffset);
        Host.Step();
        // The shift is added to the edge's own 10, giving 90 or -30.
        Assert.Equal(10 + moved, widget.Left.Absolute);
    }

    [Fact]
    public void AnchorsFollowTheWindowsRealSize()
    {
        SampleTemplates.Mount();
        var window = InstancesManager.WindowsManager.CreateWindow(new SampleStarter("Note"))!.View!;
        var item = new SceneObject("Tied", window.SceneObject);
        var widget = item.Add<UIWidget>();
        widget.AnchorRun = AnchorRun.OnRequest;
        var target = new SceneObject("Target", window.SceneObject);
        target.Add<UIWidget>();
        widget.Left = new AnchorEdge(target.Transform, 0.5f, 0);
        // Inactive until window, anchors and wait are set, so that it does not begin without them.
        var updater = new SceneObject("Updater", window.SceneObject) { Active = false }.Add<AnchorUpdater>();
        (updater.Window, updater.Anchors, updater.WaitFrames) = (window, [item], 2);
        updater.SceneObject.Active = true;
        window.ShowImmediate();
        // The updater removes itself when its work is done, which with a wait of 2 must happen
        // within ten steps.
        Assert.True(Host.StepUntil(() => !updater.Exists, 10));
    }

    [Fact]
    public void ARangeReachesFromTheLastSelectedRow()
    {
        var list = new SceneObject("List").Add<GUILayoutx>();
        list.multiple = true;
        list.SelectionList(8);
        list.Press(5, false);
        // With the second argument true the press extends the selection from row 5 back to row 2,
        // both ends included.
        list.Press(2, true);
        Assert.Equal([false, false, true, true, true, true, false, false], list.Selected);
        list.PressOutside();
        Assert.Equal(-1, list.Selection);
    }
}
