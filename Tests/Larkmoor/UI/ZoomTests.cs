/*
 * Drives the camera zoomer with a simulated mouse, fingers and screen, and checks panning,
 * zooming, flights, click handling and the saved view. ZoomTest builds an inactive scene, lets a
 * derived class change it in Author, and only then activates it and runs a frame. Tests act
 * through helpers such as Hold and Release, then compare Place, the zoom, Clicks or the target
 * frame rate. SavedViewTests builds its own zoomers instead, because it enters and leaves scenes
 * repeatedly.
 */
namespace Larkmoor.Tests;

/// <summary>A test with a wide scene: 2400 units by 900, of which 1200 by 900 are seen, with a box to click in the middle.</summary>
public abstract class ZoomTest : GameTest
{
    /// <summary>
    /// World units per screen pixel at zoom 100 on a screen 768 high: 1.171875. At zoom 200 a pixel
    /// is worth half of that.
    /// </summary>
    protected const float Pixel = 900 / 768f;

    protected SceneLayer World { get; }
    protected OrthoCameraZoomer Zoomer { get; }
    protected SceneObject Box { get; }
    protected int Clicks { get; private set; }
    protected InputManager Input => InstancesManager.InputManager;
    protected Vector3 Place => Zoomer.Transform.Position;
    protected Camera View => World.mainCamera!;

    protected ZoomTest(bool mouse = true) : base(start: false)
    {
        Host.Mouse.Present = mouse;
        Host.Step();
        InstancesManager.BatteryManager.CurProfile = BatteryManager.EnergyProfiles.Normal;
        // Stays inactive until the zoomer, the box and Author's changes are in place, since the
        // zoomer reads its settings once it runs.
        var root = new SceneObject("World") { Active = false, Layer = Layers.Named("World") };
        World = root.Add<SceneLayer>();
        World.style = SceneLayer.LayerType.Scene;
        Zoomer = AddZoomer(root);
        Box = new SceneObject("Box", root) { Layer = root.Layer };
        Box.Transform.LocalPosition = new Vector3(0, 0, 10);
        Box.Add<BoxCollider>().Size = new Vector3(100, 100, 1);
        // Needs Zoomer to exist already and the root to be still inactive.
        Author();
        root.Active = true;
        Box.AddInputSinkIfNeeded().OnUp += _ => Clicks++;
        // Gives the zoomer the frame it needs to start, so tests begin with a ready view.
        Host.Step();
    }

    /// <summary>Before anything runs.</summary>
    protected virtual void Author() { }

    protected static OrthoCameraZoomer AddZoomer(SceneObject root, CameraZoomer.ZoomProfile profile = CameraZoomer.ZoomProfile.Fit, float width = 2400, float height = 900)
    {
        var item = new SceneObject("Camera", root) { Layer = root.Layer };
        item.Add<Camera>();
        var zoomer = item.Add<OrthoCameraZoomer>();
        // The upper end of the zoom range; the lower end is 100, where the content fits the
        // screen.
        zoomer.targetZoom = 200;
        zoomer.contentAreasOrientations =
        [
            new() { Orientation = WindowsManager.DeviceScreenOrientation.Landscape, Profile = profile, ContentArea = new Vector2(width, height) },
        ];
        return zoomer;
    }

    /// <summary>On the screen, seen from its middle.</summary>
    protected static Vector2 At(float x, float y = 0) => new Vector2(Screen.Width, Screen.Height) / 2 + new Vector2(x, y);

    /// <summary>Something of the interface in the middle of the screen, 100 units wide.</summary>
    protected static SceneObject Button()
    {
        var item = new SceneObject("Button", InstancesManager.WindowsManager.UIRoot!.SceneObject);
        item.Add<BoxCollider>().Size = new Vector3(100, 100, 1);
        return item;
    }

    /// <summary>Takes hold with the mouse, which takes a moment, and drags.</summary>
    protected void Hold(Vector2 from, params ReadOnlySpan<Vector2> steps)
    {
        // Each step is relative to the last position and gets a frame of its own, so 10, 30 and 20
        // end 60 pixels from the start. The button stays down until Release.
        Host.Mouse.MoveTo(from);
        Host.Mouse.Down();
        Host.Step(10);
        foreach (var step in steps)
        {
            Host.Mouse.MoveTo(Host.Mouse.Position + step);
            Host.Step();
        }
    }

    protected void Release()
    {
        Host.Mouse.Up();
        Host.Step();
    }

    protected bool IsClickable()
    {
        // Compares with the count before, because earlier gestures may have clicked too. The box
        // must be in view, as the click goes to where the camera currently shows it.
        var before = Clicks;
        Host.Mouse.Click(View.WorldToScreen(Box.Transform.Position).ToVector2());
        return Clicks > before;
    }
}

public sealed class DragTests : ZoomTest
{
    [Fact]
    public void TheSceneFollowsTheHandAndGlidesOn()
    {
        // Nine pixels are too few to start a drag, so the view stays put.
        Hold(At(0), new Vector2(9, 0));
        Assert.Equal(0, Place.X);
        Hold(At(0), new(10, 0), new(30, 0), new(20, 0));
        // The first 10 pixels are used up by starting the drag; the other 50 make 58.6 units,
        // rounded to 59. The camera moves against the hand, hence the minus.
        Assert.Equal(-MathF.Round(50 * Pixel), Place.X);
        Release();
        Assert.Equal(60, Clock.TargetRate);
        Host.Step(30);
        Assert.InRange(Place.X, -140, -125);  // most of the way comes first
        Host.Step(62);
        // The glide adds 75 pixels, or 88 units, and ends near -147. By then the frame rate must
        // have dropped again, and the box under the first press must not have been clicked.
        Assert.Equal(-MathF.Round(50 * Pixel) - MathF.Round(75 * Pixel), Place.X, 1.1f);
        Assert.Equal(30, Clock.TargetRate);
        Assert.Equal(0, Clicks);
    }

    [Fact]
    public void ARestingHandDoesNotThrow()
    {
        // The last step moves nothing, and this one still frame is enough to cancel the glide: the
        // view stays at -35.
        Hold(At(0), new(10, 0), new(30, 0), new(0, 0));
        Release();
        Host.Step(5);
        Assert.Equal(-MathF.Round(30 * Pixel), Place.X);
    }

    [Fact]
    public void ASlowHandGetsAsFarAsAQuickOne()
    {
        Zoomer.CurrentZoom = 200;
        // The drag takes effect from 20 pixels on, so the world point seen there is the one that
        // must stay under the pointer.
        var start = View.ScreenToWorld(At(20).ToVector3()).X;
        Hold(At(10), new Vector2(10, 0));
        for (var i = 0; i < 100; i++)
        {
            Host.Mouse.MoveTo(Host.Mouse.Position + new Vector2(2, 0));
            Host.Step();
            // The camera stands on whole units, while two pixels at zoom 200 are 1.17 units.
            // Dropping the 0.17 in each frame would lose about 17 units over the 100 frames, so
            // the remainder has to be carried along.
            Assert.Equal(MathF.Round(Place.X), Place.X);
        }
        Assert.Equal(start, View.ScreenToWorld(At(220).ToVector3()).X, 0.6f);
    }

    [Theory]
    [InlineData(1024, 768)]
    [InlineData(1366, 768)]
    [InlineData(2560, 1080)]
    [InlineData(1367, 771)]
    public void NoEdgeOfTheSceneShows(int width, int height)
    {
        Host.Resize(width, height);
        // The new size has to reach the zoomer before its limits are tested.
        Host.Step(2);
        foreach (var zoom in (ReadOnlySpan<float>)[100, 137, 200])
        {
            Zoomer.CurrentZoom = zoom;
            foreach (var corner in (ReadOnlySpan<Vector3>)[new(-9999, -9999, 0), new(9999, 9999, 0)])
            {
                // The target lies far outside, so the clamp alone decides where the view ends. The
                // 0.02 allows for float error at the outer edges of 1200 and 450.
                Zoomer.ClampCameraPosition(corner);
                Assert.InRange(View.ViewportToWorld(Vector3.Zero).X, -1200.02f, 1200);
                Assert.InRange(View.ViewportToWorld(Vector3.Zero).Y, -450.02f, 450);
                Assert.InRange(View.ViewportToWorld(Vector3.One).X, -1200, 1200.02f);
                Assert.InRange(View.ViewportToWorld(Vector3.One).Y, -450, 450.02f);
            }
        }
    }

    [Fact]
    public void ADragEndsWhereverTheButtonIsReleased()
    {
        var button = Button();
        // Ends at the middle, on top of the button, so the release happens over the interface and
        // must still end the drag.
        Hold(At(200), new(-20, 0), new(-180, 0));
        Release();
        Assert.False(Zoomer.IsMoving);
        // Otherwise the button would cover the box and take the click.
        button.DestroyNow();
        Host.Step(100);
        Assert.True(IsClickable());

        Hold(At(200), new(-20, 0), new(-80, 0));
        // The release goes unheard while input is blocked. If the drag lived on, pressing at -300
        // below would pan the view from where the pointer was, at 100.
        Input.BlockInputManager = true;
        Release();
        Input.BlockInputManager = false;
        Host.Step(100);
        var place = Place;
        Hold(At(-300));
        Assert.Equal(place, Place);
        Release();
        Assert.True(IsClickable());

        Hold(At(200), new(-20, 0), new(-80, 0));
        // Switching the zoomer off ends a drag even with the button still down.
        Zoomer.SceneObject.Active = false;
        Assert.False(Zoomer.IsMoving);
    }

    [Fact]
    public void WhatTheInterfaceHoldsDoesNotPan()
    {
        Button();
        // The press lands on the button, which keeps the gesture although the pointer leaves it
        // with the first step.
        Hold(At(0), new(200, 0), new(50, 0), new(50, 0));
        Assert.Equal(0, Place.X);
    }

    [Fact]
    public void AToolMovesTheViewThatThePlayerMayNot()
    {
        Zoomer.CanMove = false;
        // The first call only sets the starting point; the second, 2 pixels to the left, moves the
        // view by 2.34 units, rounded to 2.
        Zoomer.MoveFromHint(new Vector2(100, 100));
        Zoomer.MoveFromHint(new Vector2(98, 100));
        Assert.Equal(2, Place.X);
        Zoomer.ResetMove(default);
        Assert.False(Zoomer.IsMoving);
    }

    [Fact]
    public void ResizingKeepsTheView()
    {
        Zoomer.CurrentZoom = 150;
        Zoomer.ClampCameraPosition(new Vector3(300, 50, 0));
        for (var width = 1100; width < 1400; width += 100)
        {
            Host.Resize(width, 768);
            Host.Step();
        }
        // At zoom 150 half the visible height is 450 / 1.5 = 300, whatever the width.
        Assert.Equal((new Vector3(300, 50, 0), 150, 300), (Place, Zoomer.CurrentZoom, View.OrthographicSize));
        // Each time one more glide would be heard, and the view went further.
        var heard = 0;
        Hold(At(0), new(10, 0), new(30, 0));
        Release();
        // Subscribed after the release, so just the glide is counted: one call per frame.
        Zoomer.OnMove += _ => heard++;
        Host.Step(10);
        Assert.Equal(10, heard);
    }
}

public sealed class MixedZoomTests : ZoomTest
{
    /// <summary>Whatever a player does in whatever order, nothing is left over.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void ObjectsAnswerAfterAnyMixOfGestures(int seed)
    {
        // The fixed seed makes a failing sequence repeatable.
        var random = new Random(seed);
        MessageBoxViewController? box = null;
        for (var i = 0; i < 200; i++)
        {
            // Goes up to 20 pixels past the sides, so presses and releases happen outside the
            // screen as well.
            Host.Mouse.MoveTo(new Vector2(random.Next(-20, Screen.Width + 20), random.Next(Screen.Height)));
            switch (random.Next(12))
            {
                case 0 or 1 or 2: Host.Mouse.Down(); break;
                case 3 or 4: Host.Mouse.Up(); break;
                case 5 or 6: Host.Mouse.Wheel(random.Next(-3, 4)); break;
                // Opens a message box when none exists; otherwise the next case closes the open
                // one, so there is never a second.
                case 7 when !box.Exists: box = MessageBox.ShowMessageBox(null, "ID_Text_Yes"); break;
                case 7: box.Close(); break;
                case 8: Host.Resize(random.Next(1024, 1366), 768); break;
                case 9: Zoomer.ZoomOutInPoint(Host.Mouse.Position, random.Next(2), 1); break;
                case 10: Zoomer.FollowTransform(Box.Transform, 0.2f); break;
                case 11: Zoomer.SceneObject.Active = !Zoomer.SceneObject.Active; break;
            }
            // Between 1 and 11 frames, often too few for a motion to end, so gestures overlap.
            Host.Step(random.Next(1, 12));
        }
        // Lets go of whatever the random steps left: the button, the message box, an inactive
        // zoomer and a running follow. The 200 frames then leave time for glides and zooms to run
        // out.
        Host.Mouse.Up();
        Host.Step();
        if (box.Exists) box.Close();
        Zoomer.SceneObject.Active = true;
        Zoomer.CancelFollowOrMove();
        Host.Step(200);
        Assert.False(Zoomer.IsMoving || Zoomer.IsZooming || Zoomer.IsZoomingOut);
        // With no duration this puts the box in the middle at full size at once, wherever the view
        // had ended up.
        Zoomer.ZoomOutInPoint(View.WorldToScreen(Box.Transform.Position).ToVector2(), 0, 0);
        Host.Step();
        Assert.True(IsClickable());
        Assert.Equal(30, Clock.TargetRate);
    }
}

public sealed class SmallSceneTests : ZoomTest
{
    /// <summary>
    /// Exactly what a screen of 1024 by 768 shows at zoom 100, which leaves no room to pan.
    /// </summary>
    protected override void Author() => Zoomer.contentAreasOrientations[0].ContentArea = new Vector2(1024, 768);

    [Fact]
    public void WithNothingToPanObjectsStayClickable()
    {
        // Moves 30 pixels, which stays on the box with its half width of 50. As nothing can pan,
        // this counts as a click; at zoom 150 the same gesture is a drag, and the count stays at
        // 1.
        Hold(At(0), new(15, 0), new(15, 0));
        Release();
        Assert.Equal(1, Clicks);
        Zoomer.CurrentZoom = 150;
        Hold(At(0), new(15, 0), new(15, 0));
        Release();
        Assert.Equal(1, Clicks);
    }
}

public sealed class ZoomingTests : ZoomTest
{
    [Fact]
    public void TheWheelZoomsAroundThePointer()
    {
        var (stops, pointer) = (0, At(300, 200));
        Zoomer.OnStopZoom += (_, _, _) => stops++;
        var before = View.ScreenToWorld(pointer.ToVector3());
        Host.Mouse.MoveTo(pointer);
        for (var i = 1; i <= 6; i++)
        {
            Host.Mouse.Wheel(1);
            Host.Step();
            // One notch adds 20, so the fifth reaches 200 and the sixth changes nothing.
            Assert.Equal(Math.Min(100 + 20 * i, 200), Zoomer.CurrentZoom, 0.001f);
            Assert.True(Vector3.Distance(before, View.ScreenToWorld(pointer.ToVector3())) < 1);
        }
        // The notches merge into a single zoom, whose end is reported once the wheel has rested
        // for some frames.
        Assert.Equal(0, stops);
        Host.Step(8);
        Assert.Equal(1, stops);
        // Five notches of 20 lead from 200 back to 100, where IsZoom is false.
        Host.Mouse.Wheel(-5);
        Host.Step();
        Assert.False(Zoomer.IsZoom);
        Host.Step(8);
        Assert.True(IsClickable());

        // A tool that takes the view out of the player's hands takes the wheel, too.
        Input.ZoomObjectRemove(Zoomer);
        Host.Mouse.Wheel(1);
        Host.Step();
        Assert.Equal(100, Zoomer.CurrentZoom);
    }

    [Fact]
    public void ANewZoomIsInForceAtOnce()
    {
        Zoomer.CurrentZoom = 150;
        // Read without a step in between: the setter changes the camera itself and starts no
        // motion.
        Assert.Equal((300, false), (View.OrthographicSize, Zoomer.IsZooming));
        Zoomer.CurrentZoom = 100;
        Assert.Equal((450, false), (View.OrthographicSize, Zoomer.IsZoom));
    }

    [Fact]
    public void TheRangeAndTheHoldersOutliveANewFit()
    {
        var (holder, other) = (new SceneObject(), new SceneObject());
        Zoomer.CurrentZoom = 160;
        CameraZoomer.StopZoom(holder);
        // Stopping twice with one holder counts once, since a single RunZoom gives it up below.
        CameraZoomer.StopZoom(holder);
        CameraZoomer.StopZoom(other);
        Zoomer.UpdateViewport(new Rect(0, 0, 1.2f, 1));
        // A new fit returns the zoom from 160 to 100 but keeps the range.
        Assert.Equal((100, 200, 100), (Zoomer.MinZoom, Zoomer.MaxZoom, Zoomer.CurrentZoom));
        Host.Resize(1300, 768);
        Host.Step();
        Assert.Equal((100, 200, 100), (Zoomer.MinZoom, Zoomer.MaxZoom, Zoomer.CurrentZoom));
        CameraZoomer.RunZoom(holder);
        Assert.False(Zoomer.IsEnabled);
        // A destroyed holder no longer counts, though it never called RunZoom.
        other.DestroyNow();
        Host.Step();
        Assert.True(Zoomer.IsEnabled);
    }

    [Fact]
    public void OnlyTheActiveZoomerIsTheScenes()
    {
        var second = AddZoomer(World.SceneObject);
        var ready = 0;
        CameraZoomer.OnZoomInitializationComplete += _ => ready++;
        Host.Step();
        second.DestroyNow();
        Assert.Same(Zoomer, CameraZoomer.Instance);
        // The second zoomer neither announces itself nor takes the place of the first, nor does it
        // stay registered for input.
        Assert.Equal((0, false), (ready, Input.ZoomObjectIsContains(second)));
        Zoomer.DestroyNow();
        var third = new SceneObject("Third", World.SceneObject) { Active = false };
        AddZoomer(third);
        third.Active = true;
        // Subscribed anew for the third zoomer. The expected total of one leaves no room for the
        // earlier handler to be called as well.
        CameraZoomer.OnZoomInitializationComplete += Hear;
        Host.Step(2);
        Assert.Equal(1, ready);

        void Hear(bool restored)
        {
            ready++;
            CameraZoomer.OnZoomInitializationComplete -= Hear;
        }
    }

    [Fact]
    public void TheWayBackTellsHowLongItTakes()
    {
        var finished = 0;
        Zoomer.OnZoomOutFinished += () => finished++;
        Assert.Equal(0, Zoomer.ZoomOut(out var none, 1));
        Assert.Null(none);
        // The tuple is evaluated from left to right, so finished is read after the call. It must
        // be 1 by then: with nothing to do, the return takes no time but its end is still
        // reported.
        Assert.Equal((0, 0), (Zoomer.ZoomOutInPoint(At(0), 0.5f, 1), finished - 1));
        // At zoom 100 only the way counts: 300 pixels at 1280 per second take 0.234 seconds, less
        // than the 0.5 passed in.
        Assert.Equal(300 / 1280f, Zoomer.ZoomOutInPoint(At(300), 0.5f, 1), 5);
        Host.Step(16);
        Assert.Equal((2, MathF.Round(300 * Pixel)), (finished, Place.X));
        Assert.Equal(0, Zoomer.ZoomOutInPoint(At(-100), 0, 0));
        // No duration means no step is needed: 100 pixels to the left are 117 units, taken from
        // the 352 reached before.
        Assert.Equal((3, 352 - 117), (finished, Place.X));

        Zoomer.CurrentZoom = 180;
        Assert.Equal(0.5f, Zoomer.ZoomOutInPoint(At(-180), 0.5f, 1));
        Host.Step(15);
        // About halfway in time, and so about halfway from 180 to 100.
        Assert.Equal(140, Zoomer.CurrentZoom, 3f);
        Host.Step(17);
        Assert.Equal((4, 100), (finished, Zoomer.CurrentZoom));
        Assert.True(IsClickable());
    }

    [Fact]
    public void EveryEndOfAMotionGivesTheFrameRateBack()
    {
        // Destroying comes last, because the other endings need the zoomer.
        Action[] ends =
        [
            () => Host.Step(70),
            () => Zoomer.BreakZoomOut(),
            () => Tweens.Cancel(Zoomer.SceneObject),
            Tweens.Clear,
            () => Host.Resize(Screen.Width + 10, 768),
            () => Zoomer.SceneObject.Active = false,
            () => Zoomer.SceneObject.DestroyNow(),
        ];
        foreach (var end in ends)
        {
            Zoomer.CurrentZoom = 200;
            Zoomer.ZoomOut(1);
            Host.Step(2);
            // Proves that the motion is running before it is ended; without this the check for 30
            // would mean little.
            Assert.Equal(60, Clock.TargetRate);
            end();
            Host.Step(2);
            Assert.Equal(30, Clock.TargetRate);
            if (Zoomer.Exists && Zoomer.SceneObject.Active) Assert.False(Zoomer.IsZooming || Zoomer.IsZoomingOut);
            else if (Zoomer.Exists) Zoomer.SceneObject.Active = true;
        }
    }

    [Fact]
    public void TheCameraFliesAndFollows()
    {
        Zoomer.MoveToPoint(new Vector2(100, 0), 1);
        Assert.NotEqual(-1, CameraZoomer.FollowID);
        Zoomer.CancelFollowOrMove();
        Host.Step(5);
        // The cancelled flight must not move the view in later frames, and -1 stands for following
        // nothing.
        Assert.Equal((0, -1), (Place.X, CameraZoomer.FollowID));

        Zoomer.FollowTransform(Box.Transform, 0.1f);
        for (var x = 100; x <= 300; x += 100)
        {
            Box.Transform.Position = new Vector3(x, 0, 10);
            Host.Step(20);
            // Within 20 frames the camera arrives exactly. The targets stay below 600, the
            // furthest it can go at zoom 100.
            Assert.Equal(x, Place.X);
        }
        // Losing its target ends the following without a call to cancel.
        Box.DestroyNow();
        Host.Step(20);
        Assert.Equal(-1, CameraZoomer.FollowID);
    }

    [Fact]
    public void OtherCamerasKeepTheScale()
    {
        Zoomer.CurrentZoom = 150;
        var item = new SceneObject("Effects") { Active = false };
        var (camera, replicator) = (item.Add<Camera>(), item.Add<CameraReplicator>());
        replicator.sourceLayer = SceneLayer.LayerType.Scene;
        item.Active = true;
        Host.Step();
        Assert.Equal(300, camera.OrthographicSize);
        Zoomer.CurrentZoom = 200;
        // 450 / 2, and without a step: the copy follows the zoom at once after its first frame.
        Assert.Equal(225, camera.OrthographicSize);
    }

    [Fact]
    public void TwoHalvesShowTheSamePlace()
    {
        var (left, right) = (new SceneObject("Left").Add<Camera>(), new SceneObject("Right").Add<Camera>());
        Zoomer.SetupSplittedZoomer(left, right);
        foreach (var hidden in (ReadOnlySpan<bool>)[false, true])
        {
            if (hidden) World.Hide();
            World.Show();
            // The halves do the drawing, so the main camera's mask must stay empty. Showing the
            // scene again, with or without hiding it first, must not bring the mask back.
            Assert.Equal((0, 1 << World.SceneObject.Layer), (View.CullingMask, left.CullingMask));
        }
        Assert.Equal("ClearCamera", Camera.All[0].SceneObject.Name);

        foreach (var (half, x) in (ReadOnlySpan<(Camera, float)>)[(left, -200), (right, 300)])
        {
            // Measured with the camera of the half under the pointer, as the zoom has to centre on
            // what that half shows.
            var before = half.ScreenToWorld(At(x, 50).ToVector3());
            Host.Mouse.MoveTo(At(x, 50));
            Host.Mouse.Wheel(2);
            Host.Step();
            Assert.True(Vector3.Distance(before, half.ScreenToWorld(At(x, 50).ToVector3())) < 1);
            // Lets the wheel's zoom end, so that the click reaches the box.
            Host.Step(10);
            Host.Mouse.Click(half.WorldToScreen(Box.Transform.Position).ToVector2());
        }
        Assert.Equal(2, Clicks);
        Assert.Equal(left.OrthographicSize, right.OrthographicSize);

        Host.Resize(1366, 768);
        Host.Step();
        Zoomer.ClampCameraPosition(new Vector3(9999, 0, 0));
        // Half of the scene's width of 2400: the right half stops at the edge.
        Assert.Equal(1200, right.ViewportToWorld(Vector3.One).X, 1f);
        Assert.Equal(new Rect(0, 0, 1366, 768), Zoomer.SensitiveAreaRect);
    }
}

/// <summary>
/// The scene is as high as the screen, 768, so at zoom 100 one pixel is one unit.
/// </summary>
public sealed class PinchTests() : ZoomTest(mouse: false)
{
    /// <summary>With numbers that do not come out even.</summary>
    protected override void Author() => (Zoomer.targetZoom, Zoomer.contentAreasOrientations[0].ContentArea) = (140, new Vector2(2048, 768));

    private void Pinch(float from, float to, int frames = 10)
    {
        // The fingers lie evenly around a point 100 pixels right of the middle and stay down, so a
        // test can move them on before it calls Lift.
        Host.Fingers.Down(0, At(100 - from / 2));
        Host.Fingers.Down(1, At(100 + from / 2));
        Host.Step(2);
        for (var i = 1; i <= frames; i++)
        {
            // The multiplication comes first and yields a float, so dividing by frames loses no
            // fraction.
            var half = (from + (to - from) * i / frames) / 2;
            Host.Fingers.MoveTo(0, At(100 - half));
            Host.Fingers.MoveTo(1, At(100 + half));
            Host.Step();
        }
    }

    private void Lift()
    {
        Host.Fingers.Up(0);
        Host.Fingers.Up(1);
        Host.Step();
    }

    [Fact]
    public void APinchSpringsBackOnce()
    {
        var stops = 0;
        Zoomer.OnStopZoom += (_, _, _) => stops++;
        // Spreading by 9 pixels stays within the dead zone of 10.
        Pinch(100, 109);
        Assert.Equal(100, Zoomer.CurrentZoom);
        Lift();
        Pinch(100, 132);
        Assert.Equal(100 * 132 / 110f, Zoomer.CurrentZoom, 0.01f);  // from the edge of the dead zone
        Host.Fingers.MoveTo(1, At(500));
        Host.Step();
        // The fingers are now 466 pixels apart, which would be far more than 168. That is the
        // furthest a pinch can stretch the view, 1.2 times the limit of 140.
        Assert.Equal(168, Zoomer.CurrentZoom, 0.01f);
        // Turning back acts without the way beyond the limit.
        Host.Fingers.MoveTo(1, At(440));
        Host.Step();
        // Measured from the first distance, 406 pixels would still be over the maximum and the
        // view would not react. Measured from the turning point it is 168 * 406 / 466, about 146.
        Assert.InRange(Zoomer.CurrentZoom, 145, 165);
        // Reset before lifting, so the two reports belong to the letting go and what follows; 60
        // more frames must add none.
        stops = 0;
        Lift();
        Host.Step(14);
        Assert.Equal(140, Zoomer.CurrentZoom, 0.01f);
        Assert.Equal(2, stops);
        Host.Step(60);
        Assert.Equal(2, stops);
        Assert.Equal(30, Clock.TargetRate);
    }

    [Fact]
    public void AFingerDragsAndASecondOneEndsThat()
    {
        Host.Fingers.Down(0, At(0));
        Host.Step(2);
        foreach (var x in (ReadOnlySpan<float>)[20, 60, 90])
        {
            Host.Fingers.MoveTo(0, At(x));
            Host.Step();
        }
        // The first 20 pixels start the drag, and the 70 from there to 90 move the view.
        Assert.Equal(-70, Place.X);
        Host.Fingers.Down(1, At(200));
        Host.Step();
        Assert.False(Zoomer.IsMoving);
        Lift();
        Host.Step(100);
        Host.Fingers.Down(0, View.WorldToScreen(Box.Transform.Position).ToVector2());
        Host.Step(2);
        Host.Fingers.Up(0);
        Host.Step();
        // One click from the tap alone: the first touch also began on the box but became a drag.
        Assert.Equal(1, Clicks);
    }
}

public sealed class SavedViewTests() : GameTest(start: false)
{
    private static OrthoCameraZoomer Enter(string id)
    {
        // Inactive while ID and saveState are set, so the zoomer knows its saved view when it
        // wakes up.
        var item = new SceneObject("Camera") { Active = false };
        item.Add<Camera>();
        var zoomer = item.Add<OrthoCameraZoomer>();
        (zoomer.ID, zoomer.saveState, zoomer.targetZoom) = (id, true, 200);
        zoomer.contentAreasOrientations =
        [
            new() { Orientation = WindowsManager.DeviceScreenOrientation.Landscape, Profile = CameraZoomer.ZoomProfile.Fit, ContentArea = new Vector2(2400, 900) },
        ];
        item.Active = true;
        return zoomer;
    }

    private void Leave(CameraZoomer zoomer)
    {
        // Destroying the zoomer is what stores its view; no test step calls Save for that.
        zoomer.SceneObject.DestroyNow();
        Host.Step();
    }

    [Fact]
    public void APlayerFindsTheViewAgainAtFullSize()
    {
        Leave(Enter("Nowhere"));  // without a game
        new LarkmoorCGS().Init(async: false, Assert.True);
        bool? restored = null;
        var zoomer = Enter("Town");
        // The handler is added before the step because the announcement comes with the zoomer's
        // first frame.
        CameraZoomer.OnZoomInitializationComplete += r => restored = r;
        Host.Step();
        Assert.False(restored);
        zoomer.CurrentZoom = 200;
        zoomer.ClampCameraPosition(new Vector3(850, 100, 0));
        Leave(zoomer);
        var file = Serialization.Serialize(CurrentGameState.Instance.GenericDataStorage);
        Assert.Contains("CameraState_Town", file);
        Assert.DoesNotContain("CameraState_Nowhere", file);

        zoomer = Enter("Town");
        CameraZoomer.OnZoomInitializationComplete += r => restored = r;
        // Must not replace the stored view with the one of a zoomer that has yet to start, or
        // nothing would be restored below.
        zoomer.Save();  // the game is saved before the scene has started
        Host.Step();
        Assert.True(restored);
        // The view was saved at (850, 100) and zoom 200. At zoom 100 half the visible width is
        // 600, so x is clamped to 1200 - 600, and y to 0 because the whole height is seen.
        Assert.Equal((new Vector3(600, 0, 0), 100), (zoomer.Transform.Position, zoomer.CurrentZoom));
        Leave(zoomer);

        var state = CurrentGameState.Instance.GenericDataStorage.GetData<CameraState>("CameraState_Town")!;
        // A position that is not a number marks the state as corrupted. The next start must fall
        // back to the middle and leave a usable state behind.
        zoomer.Transform.Position = new Vector3(float.NaN, 0, 0);
        state.SaveState(zoomer);
        Assert.True(state.IsCorrupted());
        zoomer = Enter("Town");
        Host.Step();
        Assert.Equal(Vector3.Zero, zoomer.Transform.Position);
        Assert.False(state.IsCorrupted());
    }
}
