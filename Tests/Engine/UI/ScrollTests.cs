/*
 * Covers flinging, pulling over the edge, the wheel, scroll bars, pooled rows and paging of a
 * ScrollView. View builds a clipped panel with a column of rows, whose ScrollDrag components let a
 * drag on a row move the view. Scrolling moves the panel one way and its clip offset the other;
 * Scrolled checks that the two agree and returns the distance, 0 at the top and growing downwards.
 * Movement that coasts or springs needs frames from Host.Step, while MoveRelative and
 * ResetPosition act at once.
 */
namespace Engine.Tests.UI;

public class ScrollTests : UITest
{
    private const int RowHeight = 50;
    private static readonly Vector2 middle = new(512, 384);

    /// <summary>A view 200 × 300 in the middle of the screen, with rows from its top down.</summary>
    private ScrollView View(int rows, int width = 200)
    {
        var view = Clip(Panel("view", 2), 0, 0, 200, 300).SceneObject.Add<ScrollView>();
        for (var i = 0; i < rows; i++)
            Solid($"row{i}", view.SceneObject, y: 125 - i * RowHeight, width: width, height: RowHeight).Add<ScrollDrag>();
        return view;
    }

    /// <summary>
    /// Also an assertion: if panel and clip drift apart, the visible window itself has moved on the
    /// screen.
    /// </summary>
    private static float Scrolled(ScrollView view)
    {
        Assert.Equal(-view.Panel.ClipOffset.Y, view.Transform.LocalPosition.Y, 2);
        return -view.Panel.ClipOffset.Y;
    }

    /// <summary>
    /// Looks 10 units below the upper edge of the view, so it names the topmost visible row.
    /// </summary>
    private static string? Shown => UIEvents.ObjectAt(middle + new Vector2(0, 140))?.Name;

    /// <summary>
    /// The events must come as start, finish, stop: finish at the release, stop when the coasting
    /// has died away.
    /// </summary>
    [Fact]
    public void AFlingCoastsAndComesToRestInsideTheContent()
    {
        var view = View(40);
        var events = new List<string>();
        view.DragStarts.Add(() => events.Add("start"));
        view.DragFinishes.Add(() => events.Add("finish"));
        view.Stops.Add(() => events.Add("stop"));
        var clicks = 0;
        PointerListener.Get(view.SceneObject.Child("row3")!).Click += _ => clicks++;

        Host.Mouse.Drag(middle, middle + new Vector2(0, 120), 6);
        // 120 units in 6 frames are 20 a frame, or 1200 a second. The range allows for smoothing.
        Assert.InRange(view.CurrentMomentum.Y, 700, 1300);
        Assert.InRange(Scrolled(view), 100, 150);
        Assert.True(Host.StepUntil(() => events.Contains("stop"), 200));
        Assert.Equal(["start", "finish", "stop"], events);
        Assert.Equal(0, clicks);
        var rest = Scrolled(view);
        Assert.InRange(rest, 180, 280);
        Host.Step(30);
        // After the stop not even a small remainder may move the view.
        Assert.Equal(rest, Scrolled(view));

        // Held still before its release, the pointer throws nothing.
        Host.Mouse.MoveTo(middle);
        Host.Mouse.Down();
        Host.Step();
        Host.Mouse.MoveTo(middle + new Vector2(0, 50));
        // The still frames let the momentum die before the release, so the view moves by the 50
        // units of the drag and no further.
        Host.Step(20);
        Host.Mouse.Up();
        Host.Step(60);
        Assert.Equal(rest + 50, Scrolled(view), 1);
    }

    /// <summary>
    /// The pointer goes 200 beyond the top edge, and the view follows part of the way. After the
    /// release it returns to 0.
    /// </summary>
    [Fact]
    public void PulledOverItsEdgeItGivesWayLessAndSpringsBack()
    {
        var view = View(40);
        Host.Mouse.MoveTo(middle);
        Host.Mouse.Down();
        Host.Step();
        for (var i = 1; i <= 20; i++)
        {
            Host.Mouse.MoveTo(middle - new Vector2(0, i * 10));
            Host.Step();
        }
        Assert.InRange(Scrolled(view), -150, -50);
        Host.Mouse.Up();
        Host.Step(90);
        Assert.Equal(0, Scrolled(view), 1);
        // The result tells whether a correction was needed. At rest there is none.
        Assert.False(view.RestrictWithinBounds(false));
        view.MoveRelative(new Vector3(0, 5000, 0));
        Assert.True(view.RestrictWithinBounds(true));
        // With true the correction is immediate, no frame passes. The end of the way is content
        // less view, 2000 - 300 = 1700.
        Assert.Equal(40 * RowHeight - 300, Scrolled(view));
        view.ResetPosition();
        Assert.Equal(0, Scrolled(view));
    }

    [Fact]
    public void APressStopsACoastingViewAndClicksNothing()
    {
        var view = View(40);
        var clicks = 0;
        // Listeners sit on all rows because it is not fixed which one is under the pointer when
        // the view is caught.
        for (var i = 0; i < 40; i++) PointerListener.Get(view.SceneObject.Child($"row{i}")!).Click += _ => clicks++;
        Host.Mouse.Drag(middle, middle + new Vector2(0, 120), 4);
        Host.Mouse.Click(middle);
        // The press that catches the moving view is used up by stopping it. The next click, on a
        // view at rest, counts.
        Assert.Equal((Vector3.Zero, 0), (view.CurrentMomentum, clicks));
        Host.Mouse.Click(middle);
        Assert.Equal(1, clicks);
    }

    /// <summary>
    /// The front view is 200 wide and the one behind 400, so the pointer at x 150 is over the
    /// second alone. A cover in front that cannot scroll takes the wheel away from both.
    /// </summary>
    [Fact]
    public void TheWheelScrollsTheFrontViewUnderThePointer()
    {
        var view = View(40);
        var behind = Clip(Panel("behind", 1), 0, 0, 400, 300).SceneObject.Add<ScrollView>();
        Solid("long", behind.SceneObject, width: 400, height: 900);
        // The content is centred, 450 above and below, so its top has to be brought to the view's
        // edge first. That position is not 0, which is why it is kept in before.
        behind.ResetPosition();
        var before = Scrolled(behind);
        Turn(middle);
        Assert.Equal((180f, before), (MathF.Round(Scrolled(view)), Scrolled(behind)));
        Turn(middle + new Vector2(150, 0));
        Assert.Equal((180f, before + 180), (MathF.Round(Scrolled(view)), MathF.Round(Scrolled(behind))));
        Solid("cover", Panel("cover", 3).SceneObject);
        Turn(middle);
        Assert.Equal(180, MathF.Round(Scrolled(view)));

        void Turn(Vector2 at)
        {
            Host.Mouse.MoveTo(at);
            // Two notches make 180 units together; the 60 frames after them let the movement run
            // out.
            for (var i = 0; i < 2; i++)
            {
                Host.Mouse.Wheel(-1);
                Host.Step(2);
            }
            Host.Step(60);
        }
    }

    /// <summary>
    /// Three rows are 150 high in a view of 300. With NoDragWhenFits a drag does nothing; without
    /// it the content follows but springs back.
    /// </summary>
    [Fact]
    public void ContentThatFitsStaysAndHidesTheBar()
    {
        var view = View(3);
        view.NoDragWhenFits = true;
        var bar = new SceneObject("bar", Root.SceneObject).Add<ScrollBar>();
        bar.SceneObject.Add<Plate>().Height = 300;
        view.VerticalBar = bar;
        Host.Step();
        Assert.Equal(0, bar.Alpha);
        Host.Mouse.Drag(middle + new Vector2(0, 120), middle);
        Assert.Equal(0, Scrolled(view));
        view.NoDragWhenFits = false;
        Host.Mouse.Drag(middle + new Vector2(0, 120), middle);
        Assert.NotEqual(0, Scrolled(view));
        Host.Step(90);
        Assert.Equal(0, Scrolled(view), 1);
    }

    /// <summary>Beside its rows; and it takes everything again as soon as there is something to scroll.</summary>
    [Fact]
    public void AViewThatFitsCanYieldToWhatLiesBehind()
    {
        // The rows end at the middle of the view, so the point 130 below it meets nothing but the
        // view's own collider.
        var view = View(3);
        view.SceneObject.Add<BoxCollider>();
        view.YieldsWhenFits = true;
        var rows = new SceneObject("rows", view.SceneObject).Add<Grid>();
        (rows.CellHeight, rows.PerLine) = (RowHeight, 1);
        Host.Step(3);
        var below = new Vector2(512, 384 - 130);
        Assert.Null(UIEvents.ObjectAt(below));
        for (var i = 0; i < 8; i++) Solid($"more{i}", rows.SceneObject, width: 200, height: RowHeight);
        // The grid has to lay out its new rows before the view can measure them. Eight rows of 50
        // are 400 and no longer fit.
        rows.Reposition();
        Host.Step(2);
        Assert.NotNull(UIEvents.ObjectAt(below));
        // Without these rows the content fits again, and the view must give the place free once
        // more.
        rows.SceneObject.Active = false;
        rows.Reposition();
        Host.Step(2);
        Assert.Null(UIEvents.ObjectAt(below));
    }

    /// <summary>
    /// Twelve rows are 600 for a view of 300, so the bar's size is 0.5 and the thumb takes 150 of
    /// the track's 300. Its centre can then run from 75 to -75.
    /// </summary>
    [Fact]
    public void TheBarFollowsTheViewAndTheViewTheBar()
    {
        var view = View(12);
        var bar = new SceneObject("bar", Root.SceneObject).Add<ScrollBar>();
        var track = bar.SceneObject.Add<Plate>();
        (track.Width, track.Height, track.FitCollider) = (20, 300, true);
        bar.SceneObject.Add<BoxCollider>();
        track.FitCollider = true;
        bar.Transform.LocalPosition = new Vector3(200, 0, 0);
        bar.Thumb = Widget<Plate>(bar.SceneObject, 20, 20);
        view.VerticalBar = bar;
        Host.Step();
        Assert.Equal((1f, 0f, 0.5f, 150, 75f), (bar.Alpha, bar.Value, bar.Size, bar.Thumb.Height, bar.Thumb.Transform.LocalPosition.Y));
        view.MoveRelative(new Vector3(0, 150, 0));
        Assert.Equal(0.5f, bar.Value);
        // The thumb is gripped 20 above its centre and keeps that distance. Moving down by 75 of
        // its 150 units adds 0.5 to the value, which brings the view to its end at 300.
        Host.Mouse.Drag(middle + new Vector2(200, 20), middle + new Vector2(200, -55));
        Assert.Equal((1f, 300f), (bar.Value, Scrolled(view)));
    }

    /// <summary>
    /// Eight objects stand in for 3000 rows. They are renamed and placed while the clip moves, so
    /// the right row is there before any frame is drawn.
    /// </summary>
    [Fact]
    public void PooledRowsAreMovedWhileTheClipMoves()
    {
        var view = View(8);
        // Gives the full extent of the content, top at 150, since it cannot be measured from eight
        // rows.
        view.ContentArea = new Rect(-100, 150 - 3000 * RowHeight, 200, 3000 * RowHeight);
        view.Panel.ClipMoved += panel =>
        {
            var first = Math.Clamp((int)(-panel.ClipOffset.Y / RowHeight), 0, 3000 - 8);
            for (var i = first; i < first + 8; i++)
            {
                // Row i uses child i % 8, so a row that stays in the window keeps its object and
                // those leaving at one end reappear at the other.
                var row = view.Transform[i % 8].SceneObject;
                row.Name = $"row{i}";
                row.Transform.LocalPosition = new Vector3(0, 125 - i * RowHeight, 0);
            }
        };
        view.MoveRelative(new Vector3(0, 1000 * RowHeight, 0));
        Assert.Equal("row1000", Shown);
        view.MoveRelative(new Vector3(0, 1e7f, 0));
        view.RestrictWithinBounds(true);
        // The last position is 150000 - 300 = 149700, and 149700 / 50 = 2994.
        Assert.Equal("row2994", Shown);
        view.ResetPosition();
        Assert.Equal("row0", Shown);
    }

    /// <summary>
    /// Dragging 70 is less than half a page of 200, yet the speed of the release carries the view
    /// on to the next one. The target is known at once; Finished follows when the view has arrived.
    /// </summary>
    [Fact]
    public void AViewWithPagesComesToRestOnOne()
    {
        var view = Clip(Panel("view", 2), 0, 0, 200, 300).SceneObject.Add<ScrollView>();
        view.Movement = Movement.Horizontal;
        var pages = new SceneObject("pages", view.SceneObject);
        for (var i = 0; i < 5; i++) Solid($"page{i}", pages, x: i * 200, width: 200).Add<ScrollDrag>();
        var center = pages.Add<CenterOnChild>();
        var finished = 0;
        center.Finished = () => finished++;

        Host.Mouse.Drag(middle, middle - new Vector2(70, 0), 4);
        Assert.Equal("page1", center.Centered?.Name);
        Host.Step(120);
        Assert.Equal((200f, 1), (MathF.Round(view.Panel.ClipOffset.X), finished));
        center.CenterOn(pages.Transform[4], animated: false);
        // Without animation the page is in place before the next frame, so the hit test needs no
        // Step.
        Assert.Equal("page4", UIEvents.ObjectAt(middle)?.Name);
    }
}
