/*
 * Checks how InputManager turns fingers and the mouse into events of scene objects, in which
 * order, and when it holds them back. InputTest builds a world with a camera and writes what its
 * boxes and the manager report into Heard. Box makes a listening object in that world, and Button
 * an interface object that can cover it. A test moves Host.Fingers or Host.Mouse, steps the host
 * so that the input is read, and compares the list with Expect. TouchTests runs without a mouse
 * and MouseTests with one, because the two give different sequences.
 */
namespace Larkmoor.Tests.UI;

/// <summary>A world of a few boxes, 100 units wide, and a list of what they heard.</summary>
public abstract class InputTest : GameTest
{
    protected readonly List<string> Heard = [];
    protected SceneLayer World { get; }
    protected InputManager Input => InstancesManager.InputManager;

    protected InputTest(bool mouse) : base(start: false)
    {
        // Set and stepped before the world exists, so the kind of input is settled before anything
        // is recorded.
        Host.Mouse.Present = mouse;
        Host.Step();
        // Inactive until camera and layer are both in place, so the layer does not start without
        // its camera.
        var root = new SceneObject("World") { Active = false, Layer = Layers.Named("World") };
        new SceneObject("Camera", root).Add<Camera>();
        World = root.Add<SceneLayer>();
        World.style = SceneLayer.LayerType.Scene;
        root.Active = true;
        // With no object under the finger, TrimEnd takes off the blank, so "started 0" means a
        // touch that hit nothing.
        InputManager.OnTouchStarted += (finger, _, item) => Heard.Add($"started {finger} {item?.Name}".TrimEnd());
        InputManager.OnTouchEnded += (finger, outOfScreen, _, item) => Heard.Add($"ended {finger} {(outOfScreen ? "outside" : item?.Name)}".TrimEnd());
    }

    /// <summary>
    /// A box reaches 50 to either side of its x, so boxes at 0 and 200 leave a gap between 50 and
    /// 150.
    /// </summary>
    protected SceneObject Box(string name, float x = 0)
    {
        var item = new SceneObject(name, World.SceneObject) { Layer = World.SceneObject.Layer };
        item.Transform.LocalPosition = new Vector3(x, 0, 0);
        item.Add<BoxCollider>().Size = new Vector3(100);
        var sink = item.AddInputSinkIfNeeded();
        sink.OnEnter += o => Heard.Add($"{o.Name} enter");
        sink.OnExit += o => Heard.Add($"{o.Name} exit");
        sink.OnDown += o => Heard.Add($"{o.Name} down");
        sink.OnUp += o => Heard.Add($"{o.Name} up");
        sink.OnUpOutside += o => Heard.Add($"{o.Name} released");
        sink.OnDrag += o => Heard.Add($"{o.Name} drag");
        sink.OnHold += o => Heard.Add($"{o.Name} hold");
        return item;
    }

    /// <summary>Something of the interface, 100 units wide.</summary>
    protected static SceneObject Button(float x = 0)
    {
        var item = new SceneObject("Button", InstancesManager.WindowsManager.UIRoot!.SceneObject);
        item.Transform.LocalPosition = new Vector3(x, 0, 0);
        item.Add<BoxCollider>().Size = new Vector3(100, 100, 1);
        return item;
    }

    /// <summary>On the screen, seen from its middle.</summary>
    protected static Vector2 At(float x, float y = 0) => new(512 + x, 384 + y);

    /// <summary>
    /// Compares the whole list in order and then empties it, so the next call sees just what came
    /// after this one.
    /// </summary>
    protected void Expect(params string[] heard)
    {
        Assert.Equal(heard, Heard);
        Heard.Clear();
    }
}

public sealed class TouchTests() : InputTest(mouse: false)
{
    /// <summary>
    /// Press and release each get a step, so they are read in separate frames.
    /// </summary>
    private void Tap(int finger, Vector2 position)
    {
        Host.Fingers.Down(finger, position);
        Host.Step();
        Host.Fingers.Up(finger);
        Host.Step();
    }

    [Fact]
    public void ATapIsToldInOrder()
    {
        Box("a");
        Host.Fingers.Down(0, At(54));  // beside it, but a finger is wide
        // The first step brings enter and down, the second the hold.
        Host.Step(2);
        Host.Fingers.Up(0);
        Host.Step();
        Expect("a enter", "a down", "started 0 a", "a hold", "a up", "a exit", "a released", "ended 0 a");
        Tap(0, At(200));
        Expect("started 0", "ended 0");
        // One pixel from the left edge the release counts as outside the screen, two pixels from
        // it, as below, it does not.
        Tap(0, new Vector2(1, 300));
        Expect("started 0", "ended 0 outside");
        Tap(0, new Vector2(2, 300));
        Expect("started 0", "ended 0");
    }

    [Fact]
    public void APressStaysWithItsObject()
    {
        Box("a");
        Box("b", 200);
        Host.Fingers.Down(0, At(0));
        Host.Step();
        Heard.Clear();
        Host.Fingers.MoveTo(0, At(200));
        Host.Step();
        // The drag goes to a, where the press began, even though the finger is now over b, which
        // is entered but not pressed.
        Expect("a exit", "b enter", "a drag");
        Host.Fingers.Up(0);
        Host.Step();
        // The manager names b, the object under the finger, but the release goes to a. It is told
        // as released without an up, since the finger had left it.
        Expect("b exit", "a released", "ended 0 b");
    }

    [Fact]
    public void OnlyTheFirstOfTwoFingersPresses()
    {
        var box = Box("a");
        Host.Fingers.Down(0, At(0));
        Host.Step();
        Heard.Clear();
        Host.Fingers.Down(1, At(20));
        Host.Step();
        // The second finger lies on the same box but is reported without an object and presses
        // nothing. It still counts as a touch.
        Expect("a hold", "started 1");
        Assert.Equal(0, Input.GetObjectFingerID(box));
        Assert.Equal(2, Input.GetTouchCount());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]  // a computer with a touch screen
    public void FingersOnTheInterfaceKeepTheSceneQuiet(bool mouse)
    {
        Host.Mouse.Present = mouse;
        Box("a");
        Host.Fingers.Down(0, At(0));
        Host.Step();
        Heard.Clear();
        Button(200);
        Host.Fingers.Down(1, At(200));
        Host.Step();
        // With a finger on the button, a no longer gets the hold that a second step would bring.
        Expect("started 1");
        Host.Fingers.Up(0);
        Host.Step();
        // a hears that it was let go but gets no up, so this does not count as a click on it.
        Expect("a released", "ended 0");
        Host.Fingers.Down(2, At(0));
        Host.Step();
        // Finger 1 still rests on the button, so a new finger on the box presses nothing either.
        Expect("started 2");
    }

    [Fact]
    public void RowsThatAreScrolledOutOfSightCoverNothing()
    {
        Box("a");
        var list = new SceneObject("List", InstancesManager.WindowsManager.UIRoot!.SceneObject).Add<UIPanel>();
        (list.Clipping, list.ClipCenter, list.ClipSize) = (ClipMode.Area, new Vector2(300, 0), new Vector2(100, 100));
        // Keeping its world position leaves the button over the box, while the list shows just the
        // stretch from 250 to 350. The clipped button must therefore let the tap through.
        Button().Transform.SetParent(list.Transform, keepWorld: true);
        Host.Step();
        Tap(0, At(0));
        Assert.Contains("a up", Heard);
    }

    [Fact]
    public void WhatBecomesUntouchableIsLetGoOf()
    {
        var (a, b) = (Box("a"), Box("b", 200));
        Host.Fingers.Down(0, At(0));
        Host.Fingers.Down(1, At(200));
        Host.Step();
        Heard.Clear();
        a.Get<Collider>()!.Enabled = false;
        b.DestroyNow();
        Host.Step();
        // The disabled box is still told that the finger left, while the destroyed one hears
        // nothing.
        Expect("a exit");
        Host.Fingers.Up(0);
        Host.Fingers.Up(1);
        Host.Step();
        // Neither finger has an object any more, so a gets no released when they lift.
        Expect("ended 0", "ended 1");
    }

    [Fact]
    public void ALockForgetsWhatIsPressed()
    {
        Box("a");
        var backs = 0;
        InputManager.OnBackButtonPressed += () => backs++;
        Host.Fingers.Down(0, At(0));
        Host.Step();
        Heard.Clear();
        Input.BlockInputManager = true;
        Host.Press(KeyCode.Escape);
        // The lock is gone before the finger lifts, yet a hears neither up nor released, because
        // the lock has dropped the press. Escape is not passed on during the lock either.
        Input.BlockInputManager = false;
        Host.Fingers.Up(0);
        Host.Step();
        Expect("ended 0");
        Assert.Equal(0, backs);
        Host.Press(KeyCode.Escape);
        Assert.Equal(1, backs);
    }

    [Theory]
    [InlineData(0.1f, 30)]
    [InlineData(0.2f, 60)]
    public void OnlyLastingTouchesRaiseTheFrameRate(float seconds, int rate)
    {
        InstancesManager.BatteryManager.CurProfile = BatteryManager.EnergyProfiles.Normal;
        Host.Fingers.Down(0, At(0));
        // A step without time registers the touch, so the next four steps alone make up its
        // duration.
        Host.Step(1, 0);
        // Four steps share the given time. A touch of 0.1 seconds leaves the rate at 30, one of
        // 0.2 raises it to 60.
        Host.Step(4, seconds / 4);
        Assert.Equal(rate, Clock.TargetRate);
        Host.Fingers.Up(0);
        Host.Step(2);
        Assert.Equal(30, Clock.TargetRate);
    }

    [Fact]
    public void APointBesideAnObjectInDepthStillFindsIt()
    {
        Box("a").Transform.LocalPosition = new Vector3(0, 0, 665);
        var camera = World.mainCamera!;
        (camera.Orthographic, camera.Far) = (false, 2000);
        // The box is centred at depth 665 and is 100 deep, so its front face lies at 615. This is
        // the middle of that face's right edge on the screen.
        var edge = camera.WorldToScreen(new Vector3(50, 0, 615)).ToVector2();
        Assert.Null(Input.SimulateTouch(edge + new Vector2(11, 0)));
        // Beside the edge, 8 pixels are still within reach of a touch and 11 are not. In RayCast
        // mode even the 8 miss.
        Assert.Equal("a", Input.SimulateTouch(edge + new Vector2(8, 0))?.Name);
        Input.RaycastMode = InputManager.RaycastModeType.RayCast;
        Assert.Null(Input.SimulateTouch(edge + new Vector2(8, 0)));
    }

    /// <summary>
    /// Takes the place of a real zoomer and notes the calls instead of moving the camera.
    /// </summary>
    private sealed class Recorder : CameraZoomer
    {
        internal List<string> Heard = null!;
        public override void Move(Vector2 position, bool UseSensitiveAreaRect) => Heard.Add("move");
        /// <summary>
        /// This puts a new list into Heard, so a reference to the list taken earlier would not show
        /// the entry.
        /// </summary>
        public override void Zoom(Vector2 pos1, Vector2 pos2) => (IsZooming, Heard) = (true, [.. Heard, "zoom"]);
        public override void ResetMove(Vector2 pos) => Heard.Add("reset move");
        public override void ResetZoom() => IsZooming = false;
    }

    private Recorder AddZoomer()
    {
        var zoomer = World.mainCamera!.SceneObject.Add<Recorder>();
        zoomer.Heard = [];
        Input.ZoomObjectRegistration(zoomer);
        // Registering again must not make the manager call the zoomer twice:
        // AFingerPansAndThreeDoNothing expects a single move.
        Input.ZoomObjectRegistration(zoomer);
        return zoomer;
    }

    [Fact]
    public void APinchTakesTheFingersFromTheObjects()
    {
        var zoomer = AddZoomer();
        Box("a");
        Host.Fingers.Down(0, At(0));
        Host.Step();
        Heard.Clear();
        Host.Fingers.Down(1, At(300));
        Host.Step();
        Assert.True(zoomer.IsZooming);
        // The hold still arrives before the second finger is seen. Then the pinch takes the first
        // finger away, which a hears as released without an up.
        Expect("a hold", "started 1", "a released");
        Host.Fingers.Up(0);
        Host.Step();
        Expect("ended 0");
        // One finger is not enough for a pinch, so lifting the other ends it.
        Assert.False(zoomer.IsZooming);
    }

    [Fact]
    public void AFingerPansAndThreeDoNothing()
    {
        var zoomer = AddZoomer();
        Host.Fingers.Down(0, At(0));
        Host.Step(2);
        // Two steps give one move: the first just registers the finger.
        Assert.Equal(["move"], zoomer.Heard);
        zoomer.Heard.Clear();
        Host.Fingers.Down(1, At(50));
        Host.Fingers.Down(2, At(100));
        Host.Step(3);
        // Three fingers neither pan nor zoom, and no reset is noted either.
        Assert.Empty(zoomer.Heard);
        zoomer.DestroyNow();
        Host.Step();
        // A destroyed zoomer is dropped from the registration without being taken out by hand.
        Assert.False(Input.ZoomObjectIsContains(zoomer));
    }

    [Fact]
    public void WhatAnotherCameraShowsIsNotPanned()
    {
        Box("a");
        // This zoomer sits on an object of its own and not on the camera that shows the box, so
        // both steps reset its movement instead of panning.
        var zoomer = new SceneObject("Zoomer").Add<Recorder>();
        zoomer.Heard = [];
        Input.ZoomObjectRegistration(zoomer);
        Host.Fingers.Down(0, At(0));
        Host.Step(2);
        Assert.Equal(["reset move", "reset move"], zoomer.Heard);
    }
}

public sealed class MouseTests() : InputTest(mouse: true)
{
    [Fact]
    public void AClickIsToldInOrder()
    {
        var box = Box("a");
        Host.Tap(box);
        // The pointer stays over the box after the click, so unlike with a finger there is no
        // exit. For the same reason the drag below starts without an enter.
        Expect("a enter", "a down", "started 0 a", "a up", "a released", "ended 0");
        Host.Mouse.Drag(At(0), At(200), 1);
        Expect("a down", "started 0 a", "a exit", "a drag", "a released", "ended 0");
    }

    [Fact]
    public void AWindowThatGoesWithItsClickLetsNoneThrough()
    {
        Box("a");
        var button = Button();
        Host.Step();
        Host.Mouse.MoveTo(At(0));
        Host.Mouse.Down();
        Host.Step();
        // The press fell on the button, which is gone when the release is read, leaving the box
        // uncovered. Three steps also catch a click that would reach it late.
        button.DestroyNow();
        Host.Mouse.Up();
        Host.Step(3);
        Assert.DoesNotContain(Heard, h => h is "a up" or "a released");
    }

    [Fact]
    public void AReleaseOverTheInterfaceIsTriedOnceMore()
    {
        Box("a");
        Host.Mouse.MoveTo(At(0));
        // The round without a release has to come first, because Heard is not emptied in between
        // and the second round leaves "a released" in it.
        foreach (var goes in (ReadOnlySpan<bool>)[false, true])
        {
            Host.Mouse.Down();
            Host.Step();
            var button = Button();
            Host.Mouse.Up();
            Host.Step();
            // The button came between press and release, so the release is held back at first. If
            // the button is gone by the next try the box hears it, otherwise it is lost.
            Assert.DoesNotContain("a released", Heard);
            if (goes) button.DestroyNow();
            Host.Step(2);
            Assert.Equal(goes, Heard.Contains("a released"));
            button.DestroyNow();
        }
    }

    [Fact]
    public void HoveringPassesALock()
    {
        var box = Box("a");
        var sink = box.InputSink()!;
        sink.OnOver += _ => Heard.Add("over");
        sink.OnRDown += _ => Heard.Add("right down");
        Input.BlockInputManager = true;
        Host.Mouse.MoveTo(At(0));
        Host.Step();
        Host.Mouse.Down(MouseButton.Right);
        Host.Mouse.Down();
        Host.Step(2);
        // During the lock the box still hears over, the right button and a drag, but neither enter
        // nor down.
        Expect("over", "right down", "over", "a drag");
    }

    /// <summary>
    /// Two presses 0.15 seconds apart make a double, 0.25 apart they do not. Counting allows longer
    /// gaps, at least 0.3, and reports from the third press on. At 0.1 the second press gives a
    /// double, the third just a 3, and the fourth a double and a 4, because a press that completed
    /// a double does not begin another.
    /// </summary>
    [Theory]
    [InlineData(0.15f, 2, "double")]
    [InlineData(0.25f, 2, "")]
    [InlineData(0.3f, 4, "3, 4")]
    [InlineData(0.1f, 4, "double, 3, double, 4")]
    public void QuickPressesAreCounted(float seconds, int presses, string expected)
    {
        var sink = Box("a").InputSink()!;
        var counted = new List<string>();
        // A second passes first, so that no time before the test counts as a short gap.
        Host.Step(10, 0.1f);
        sink.OnDouble += _ => counted.Add("double");
        sink.OnMultiple += (_, count) => counted.Add($"{count}");
        for (var i = 0; i < presses; i++)
        {
            // Calls the sink directly, without the manager, so the step below alone sets the time
            // between presses.
            sink.CallMethod(InputSink.InputMethod.OnMouseDownFromIM);
            Host.Step(1, seconds);
        }
        Assert.Equal(expected, string.Join(", ", counted));
    }
}
