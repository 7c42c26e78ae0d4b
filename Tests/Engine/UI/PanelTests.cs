/*
 * Checks how panels are ordered, clipped, scrolled and renumbered, mostly by setting properties
 * and reading the results without any input. Panel and Clip build the subjects, the latter giving
 * a panel a clip area by centre and size. Results that are worked out on demand are asserted
 * directly, while visibility reports and springs need Host.Step first. Clip values are in the
 * panel's own coordinates, so moving a panel and shifting its clip by the opposite amount keeps
 * the visible window in place.
 */
namespace Engine.Tests.UI;

public class PanelTests : UITest
{
    /// <summary>
    /// Expected order is Root, then depth, and last the panel with UseSortingOrder, in spite of its
    /// depth of -9. Of the two panels at depth 5 the one made first comes first.
    /// </summary>
    [Fact]
    public void QueuesFollowTheStackAndLeaveRoomBetweenPanels()
    {
        var (front, back, twin) = (Panel("front", 5), Panel("back", -1), Panel("twin", 5));
        var (system, fixedQueue) = (Panel("system", -9), Panel("fixed", 1));
        system.UseSortingOrder = true;
        (fixedQueue.QueueMode, fixedQueue.StartingQueue) = (QueueMode.StartAt, back.StartingQueue + 10);
        Assert.Equal(
            [3020, 3040, 3050, 3080, 3100, 3120],
            new[] { Root.Get<UIPanel>()!, back, fixedQueue, front, twin, system }.Select(p => p.StartingQueue));
        front.SceneObject.Active = false;
        // Without the inactive panel the ones behind it in the order move up by one place of 20.
        Assert.Equal(3080, twin.StartingQueue);
    }

    /// <summary>
    /// Depths are renumbered from 0 without gaps, equal ones staying equal, and the moved tree is
    /// numbered after or before the rest. For "0 0 3 1" with b in front, a and c become 0 and 1,
    /// then b and its child d become 2 and 3. A tree without panels just closes the gaps: "2 5 5 7"
    /// gives "0 1 1 2".
    /// </summary>
    [Theory]
    // Depths of a, b, c and d (in b's tree) before; what moves; depths after.
    [InlineData("0 0 3 1", "b", true, "0 2 1 3")]
    [InlineData("4 4 4 4", "b", true, "0 1 0 1")]
    [InlineData("0 7 3 9", "b", true, "0 2 1 3")]
    [InlineData("0 0 3 1", "b", false, "2 0 3 1")]
    [InlineData("2 5 5 7", "c", true, "0 1 3 2")]
    [InlineData("2 5 5 7", "none", true, "0 1 1 2")]
    public void BringingForwardRenumbersAllPanels(string before, string moved, bool toFront, string after)
    {
        var depths = before.Split(' ').Select(int.Parse).ToList();
        var (a, b, c) = (Panel("a", depths[0]), Panel("b", depths[1]), Panel("c", depths[2]));
        var d = Panel("d", depths[3], b.SceneObject);
        a.SceneObject.Active = false;  // counts all the same
        var tree = Scenes.Find(moved) ?? new SceneObject("none");
        if (toFront) UIPanel.BringForward(tree);
        else UIPanel.PushBack(tree);
        Assert.Equal(after, string.Join(' ', new[] { a, b, c, d }.Select(p => p.Depth)));
    }

    /// <summary>
    /// A lone window gets 1 and not the 0 it had, so that bringing it forward is visible in its
    /// Depth.
    /// </summary>
    [Fact]
    public void AWindowThatStartsAt0ChangesItsDepthWhenShown()
    {
        var window = Panel("window");
        UIPanel.BringForward(window.SceneObject);
        Assert.Equal(1, window.Depth);
    }

    /// <summary>
    /// The result is in the inner panel's coordinates. At x 100 it spans 0 to 200 in the outer one,
    /// which ends at 150; what is left is -100 to 50 of its own, so centre -25 and width 150.
    /// Without any overlap the width is 0, not negative.
    /// </summary>
    [Theory]
    // The inner view's own area (200 x 100 at its origin), moved inside an outer one of 300 x 300.
    [InlineData(0, 0, 0, 0, 200, 100)]
    [InlineData(100, 0, -25, 0, 150, 100)]
    [InlineData(0, -170, 0, 35, 200, 30)]
    [InlineData(400, 0, -100, 0, 0, 100)]
    public void TheFinalClipIsWhatTheClipsAboveLeave(float x, float y, float centerX, float centerY, float width, float height)
    {
        var outer = Clip(Panel("outer"), 0, 0, 300, 300);
        var plain = Panel("plain", 0, outer.SceneObject);
        var inner = Clip(Panel("inner", 0, plain.SceneObject), 0, 0, 200, 100);
        inner.Transform.LocalPosition = new Vector3(x, y, 0);
        Assert.Equal(new Vector4(centerX, centerY, width, height), inner.FinalClip);
        // A panel that does not clip passes on the area of the one above it, and Root has the
        // whole screen.
        Assert.Equal(new Vector4(0, 0, 300, 300), plain.FinalClip);
        Assert.Equal(new Vector4(0, 0, 1024, 768), Root.Get<UIPanel>()!.FinalClip);
    }

    /// <summary>
    /// Listeners run before the assignment returns and already read the new FinalClip. Code that
    /// moves rows to fit the clip depends on this. Setting the same value again raises nothing.
    /// </summary>
    [Fact]
    public void ClipMovedIsRaisedInsideTheSetter()
    {
        var panel = Clip(Panel("list"), 0, 0, 100, 100);
        var seen = new List<float>();
        panel.ClipMoved += p => seen.Add(p.FinalClip.Y);
        panel.ClipOffset = new Vector2(0, -40);
        Assert.Equal([-40], seen);
        panel.ClipOffset = new Vector2(0, -40);
        Assert.Single(seen);
    }

    /// <summary>
    /// Content smaller than the area is pushed back inside; larger content may not leave a gap at
    /// either edge. So -40 to 160 moves by -10 to close the gap on the left, and -200 to 20 by 30
    /// to close the one on the right.
    /// </summary>
    [Theory]
    // Content against a clip area from -50 to 50.
    [InlineData(-20, 20, 0)]
    [InlineData(40, 80, -30)]
    [InlineData(-90, -40, 40)]
    [InlineData(-100, 100, 0)]
    [InlineData(-40, 160, -10)]
    [InlineData(-200, 20, 30)]
    public void ContentIsHeldInsideTheAreaOrAcrossIt(float min, float max, float move)
    {
        var panel = Clip(Panel("list"), 0, 0, 100, 100);
        Assert.Equal(new Vector3(move, move, 0), panel.ConstrainOffset(new Vector2(min), new Vector2(max)));
    }

    /// <summary>
    /// Rows report when they enter or leave the clip area, even at alpha 0. Touching the edge is
    /// not being inside, and switching the panel off and on again reports nothing.
    /// </summary>
    [Fact]
    public void VisibilityIsReportedOncePerChangeAndByAreaOnly()
    {
        var panel = Clip(Panel("list"), 0, 0, 100, 100);
        var calls = new List<string>();
        // Rows of 50: two inside, the third begins where the area ends.
        for (var i = 0; i < 4; i++)
        {
            var row = Widget<UIWidget>(panel.SceneObject, 100, 50, 0, 25 - 50 * i, $"{i}");
            row.Alpha = 0;
            row.VisibilityChanged += (was, now) => calls.Add($"{row.SceneObject.Name} {was}-{now}");
        }
        Host.Step(3);
        Assert.Equal(["0 False-True", "1 False-True"], calls);
        calls.Clear();
        // The area now covers -110 to -10 of the content. Row 0 spans 0 to 50 and drops out, row 1
        // stays, and rows 2 and 3 come in.
        panel.Transform.LocalPosition += new Vector3(0, 60, 0);
        panel.ClipOffset -= new Vector2(0, 60);
        Host.Step(2);
        Assert.Equal(["0 True-False", "2 False-True", "3 False-True"], calls);
        calls.Clear();
        panel.SceneObject.Active = false;
        Host.Step();
        panel.SceneObject.Active = true;
        Host.Step();
        Assert.Empty(calls);
    }

    [Fact]
    public void ASpringMovesThePanelUnderItsClipArea()
    {
        var panel = Clip(Panel("list"), 0, 0, 100, 100);
        var arrivals = 0;
        var spring = Spring.Move(panel.SceneObject, new Vector3(0, 200, 0), 10, () => arrivals++);
        // The spring must run on real time, so it still moves when the game's clock stands still.
        Clock.Scale = 0;
        Host.Step(6);
        // Six frames are 0.1 seconds, and with strength 10 the rest shrinks by e^-1, which leaves
        // about 126 of 200 covered.
        Assert.Equal(200 * (1 - MathF.Exp(-1)), panel.Transform.LocalPosition.Y, 1);
        Assert.Equal(-panel.Transform.LocalPosition.Y, panel.ClipOffset.Y, 3);
        Host.Step(120);
        // The spring ends on the exact target, calls back once and disables itself.
        Assert.Equal((200, -200, 1, false), (panel.Transform.LocalPosition.Y, panel.ClipOffset.Y, arrivals, spring.Enabled));

        var momentum = new Vector3(900, 0, 0);
        // The whole way of a dying momentum is speed / strength, 900 / 9 = 100, and ten seconds
        // are enough to use it up.
        Assert.Equal(100, Spring.Dampen(ref momentum, 9, 10).X, 3);
        Assert.Equal(0, momentum.X, 3);
    }
}
