/*
 * Pins down which object receives pointer, touch and key events, and in what order. Listener
 * writes each callback it gets into the shared list calls as "object.event"; Taken returns the
 * list as one string and empties it, so successive assertions see just what came in between.
 * Listening makes a solid object with such a listener, at the middle unless moved. Hit tests
 * without events ask UIEvents.ObjectAt directly.
 */
namespace Engine.Tests.UI;

public class PointerTests : UITest
{
    /// <summary>
    /// Static, since the listeners write here without a reference to the test that made them.
    /// </summary>
    private static List<string> calls = [];

    private sealed class Listener : SceneComponent, IPressed, IClicked, IDoubleClicked, IDragged, IDragEnds, ISelected, IHovered, IKeyed
    {
        /// <summary>
        /// Called after the event is recorded and while it is still being delivered, so a test can
        /// change the scene or the input state from inside an event.
        /// </summary>
        public Action<string>? Heard;

        private void Say(string what)
        {
            calls.Add($"{SceneObject.Name}.{what}");
            Heard?.Invoke(what);
        }

        public void OnPress(bool pressed) => Say(pressed ? "press" : "release");
        public void OnClick() => Say("click");
        public void OnDoubleClick() => Say("double");
        /// <summary>
        /// Records the horizontal part, rounded to whole units.
        /// </summary>
        public void OnDrag(Vector2 delta) => Say($"drag{delta.X:0}");
        public void OnDragStart() => Say("start");
        public void OnDragEnd() => Say("end");
        public void OnSelect(bool selected) => Say(selected ? "select" : "deselect");
        public void OnHover(bool over) => Say(over ? "in" : "out");
        public void OnKey(KeyCode key) => Say(key.ToString());
    }

    private static readonly Vector2 middle = new(512, 384);

    private static string Taken()
    {
        var all = string.Join(" ", calls);
        calls.Clear();
        return all;
    }

    private SceneObject Listening(string name, float x = 0)
    {
        var item = Solid(name, Root.SceneObject, x);
        item.Add<Listener>();
        return item;
    }

    /// <summary>
    /// The second tap brings click and double click. The third is a plain click again, because the
    /// pair has been used up. Hover and selection are not repeated while they last, and keys go to
    /// the selected object.
    /// </summary>
    [Fact]
    public void AClickAndASecondOneSoonAfterIt()
    {
        var a = Listening("a");
        Host.Tap(a);
        Assert.Equal("a.in a.select a.press a.release a.click", Taken());
        Host.Tap(a);
        Assert.Equal("a.press a.release a.click a.double", Taken());
        Host.Tap(a);
        Assert.Equal("a.press a.release a.click", Taken());
        Host.Press(KeyCode.F5);
        Assert.Equal("a.F5", Taken());
    }

    /// <summary>What takes the place of a clicked button may cost something.</summary>
    [Theory]
    [InlineData(0.1f, 0, false)]
    [InlineData(0.3f, 2, false)]
    [InlineData(0.5f, 0, true)]
    [InlineData(0.1f, 40, true)]  // a quick hand has gone there on purpose
    public void TheSecondHalfOfADoubleClickDoesNotReachAnotherButton(float seconds, float way, bool clicks)
    {
        // Both objects lie in the same place. The first click on a replaces it by b, so the next
        // one at that point would land on b.
        var (a, b) = (Listening("a"), Listening("b"));
        b.Active = false;
        a.Get<Listener>()!.Heard = what =>
        {
            // The swap happens inside the click itself, before any further input is handled.
            if (what == "click") (a.Active, b.Active) = (false, true);
        };
        Host.Mouse.Click(middle);
        Host.Step(1, seconds);
        Taken();
        Host.Mouse.Click(middle + new Vector2(way, 0));
        Assert.Equal(clicks, calls.Contains("b.click"));
        Host.Step(1, 0.1f);
        Taken();
        Host.Mouse.Click(middle + new Vector2(way, 0));
        // The waiting time runs from the first click, not from the refused one. After 0.3 seconds
        // the second click is refused, but another 0.1 later the third gets through; after 0.1
        // seconds the third is still too early.
        Assert.Equal(clicks || seconds > 0.2f, calls.Contains("b.click"));
    }

    /// <summary>A release would be a click, and may buy something.</summary>
    [Fact]
    public void WhoeverLeavesTheWindowWithAButtonHeldClicksOnNothing()
    {
        var a = Listening("a");
        Host.Mouse.MoveTo(middle);
        Host.Mouse.Down();
        Host.Step();
        Taken();
        Host.Mouse.Leave();
        Host.Minimise();
        Host.Step(3);
        Host.Restore();
        Host.Step();
        // The object must learn that the press is over, but without a click.
        Assert.Equal("a.release", Taken());
        Host.Tap(a);
        // No "in" and no "select" here: the object stayed hovered and selected through all of it.
        Assert.Equal("a.press a.release a.click", Taken());
    }

    /// <summary>
    /// The limit is in UI units, not pixels. In a window 1536 high one unit is two pixels, so 18
    /// pixels are 9 units and still a click. A drag ends before the release and suppresses the
    /// click.
    /// </summary>
    [Theory]
    [InlineData(9, 768, "a.release a.click")]
    [InlineData(11, 768, "a.start a.drag11 a.end a.release")]
    [InlineData(18, 1536, "a.release a.click")]  // 10 units are 20 pixels there
    public void BelowTenUnitsItIsAClickAndFromThereADrag(int pixels, int windowHeight, string expected)
    {
        Host.Resize(windowHeight * 4 / 3, windowHeight);
        Listening("a");
        // The middle in pixels grows with the window: at 1536 it is (1024, 768).
        var from = middle * (windowHeight / 768f);
        Host.Mouse.MoveTo(from);
        Host.Mouse.Down();
        Host.Step();
        Taken();
        Host.Mouse.MoveTo(from + new Vector2(pixels, 0));
        Host.Step();
        Host.Mouse.Up();
        Host.Step();
        Assert.Equal(expected, Taken());
    }

    /// <summary>
    /// While a is held, b hears nothing, not even the pointer above it. Its "in" follows in the
    /// first frame after the release.
    /// </summary>
    [Fact]
    public void TheReleaseGoesToThePressedObjectAlsoFromElsewhere()
    {
        Listening("a");
        Listening("b", 200);
        Host.Mouse.Drag(middle, middle + new Vector2(200, 0), 1);
        Assert.Equal("a.in a.select a.press a.out a.start a.drag200 a.end a.release", Taken());
        Host.Step();
        Assert.Equal("b.in", Taken());
    }

    /// <summary>
    /// IgnoreAll takes effect between two events of one release, so the click is dropped. Input
    /// from the time of ignoring is not made up for later.
    /// </summary>
    [Fact]
    public void IgnoringStopsEverythingAlsoAReleaseInProgress()
    {
        var a = Listening("a");
        a.Get<Listener>()!.Heard = what => { if (what == "release") UIEvents.IgnoreAll = true; };
        Host.Tap(a);
        Assert.Equal("a.in a.select a.press a.release", Taken());
        Host.Tap(a);
        UIEvents.IgnoreAll = false;
        Host.Step(2);
        Assert.Equal("", Taken());

        Host.Mouse.Down();
        Host.Step();
        UIEvents.IgnoreAll = true;
        Host.Step();
        UIEvents.IgnoreAll = false;
        Host.Mouse.Up();
        Host.Step();
        // The press was dropped while events were ignored, so lifting the button afterwards gives
        // neither release nor click.
        Assert.Equal("a.press", Taken());
    }

    /// <summary>
    /// Two fingers press two objects at the same time. A cancelled touch ends with a release alone,
    /// a lifted one with release and click. There is one selection for both, so the second press
    /// deselects the first object.
    /// </summary>
    [Fact]
    public void FingersPressDragAndAreCancelledWithoutAClick()
    {
        Host.Mouse.Present = false;
        Listening("a");
        Listening("b", 200);
        Host.Fingers.Down(0, middle);
        Host.Fingers.Down(1, middle + new Vector2(200, 0));
        Host.Step();
        Assert.Equal((TouchPhase.Began, 1), (RawInput.Touches[0].Phase, RawInput.Touches[1].Finger));
        Host.Step();
        Assert.Equal(TouchPhase.Stationary, RawInput.Touches[0].Phase);
        Host.Fingers.Up(1);
        Host.Fingers.Cancel(0);
        Host.Step();
        Assert.Equal((TouchPhase.Cancelled, TouchPhase.Ended), (RawInput.Touches[0].Phase, RawInput.Touches[1].Phase));
        Host.Step();
        // An ended or cancelled touch is listed for one frame and then gone.
        Assert.Empty(RawInput.Touches);
        Assert.Equal("a.select a.press a.deselect b.select b.press a.release b.release b.click", Taken());
    }

    /// <summary>
    /// Panel depth decides first, then the widget's depth within its panel. An object outside the
    /// panels comes after them, whatever its z.
    /// </summary>
    [Fact]
    public void TheTargetIsWhatIsDrawnLast()
    {
        var back = Panel("back", 1).SceneObject;
        var front = Panel("front", 2).SceneObject;
        Solid("high", back, depth: 50);
        Solid("scene", new SceneObject("no panel")).Transform.Position = new Vector3(0, 0, -50);
        Assert.Equal("high", UIEvents.ObjectAt(middle)?.Name);

        var low = Solid("low", front, depth: 1);
        Solid("lower", front, depth: 0);
        // Depth 1 in the front panel beats depth 50 in the back one.
        Assert.Equal("low", UIEvents.ObjectAt(middle)?.Name);

        // Without a widget of its own it ranks with the lowest one below it.
        var group = new SceneObject("group", front);
        group.Add<BoxCollider>().Size = new Vector3(50);
        // The children stand at x 300, away from the pointer, so they affect the group's rank
        // without being hit. With depth 9 the group beats low at 1; a second child of depth 0
        // pulls it below.
        Solid("inside", group, x: 300, depth: 9);
        Assert.Equal("group", UIEvents.ObjectAt(middle)?.Name);
        Solid("inside too", group, x: 300, depth: 0);
        Assert.Equal("low", UIEvents.ObjectAt(middle)?.Name);

        front.Get<UIPanel>()!.Depth = 0;
        Assert.Equal("high", UIEvents.ObjectAt(middle)?.Name);
        // Tap refuses to click through a cover and names the object in the way, so a test cannot
        // pass by reaching something a player could not.
        Assert.Contains("covered by 'Root/back/high'", Assert.Throws<InvalidOperationException>(() => Host.Tap(low)).Message);
    }

    /// <summary>
    /// The clip belongs to the outer panel and must also hold for the inner one, which has none.
    /// Shifted by -20 the area runs from -70 to 30, hence hits at 29 and -69 and none at 31.
    /// </summary>
    [Fact]
    public void NothingIsHitOutsideAClipArea()
    {
        var outer = Clip(Panel("outer", 1), 0, 0, 100, 100);
        outer.ClipOffset = new Vector2(0, -20);
        var inner = Panel("inner", 2, outer.SceneObject).SceneObject;
        Solid("row", inner, height: 400);
        Assert.Equal("row", UIEvents.ObjectAt(middle + new Vector2(0, 29))?.Name);
        Assert.Null(UIEvents.ObjectAt(middle + new Vector2(0, 31)));
        Assert.Equal("row", UIEvents.ObjectAt(middle - new Vector2(0, 69))?.Name);
    }
}
