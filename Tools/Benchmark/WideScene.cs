/*
 * Builds a scene whose content area of 3000 by 1800 exceeds the window, then times it and counts
 * its garbage while a simulated mouse drags, releases and wheels it. The measurements share one
 * mouse and one camera, so their order matters: the button stays down from the first drag until
 * the release, and gliding is measured only after that.
 */
using System.Numerics;
using Engine;

namespace Benchmark;

/// <summary>A scene larger than the window, moved by the mouse.</summary>
internal static class WideScene
{
    private static readonly Vector2 step = new(30, 0);

    internal static void Measure(Host host)
    {
        Scenes.Define("Wide", Build);
        Scenes.Load("Wide");
        host.Step(60);
        var from = new Vector2(Screen.Width, Screen.Height) / 2;
        host.Mouse.MoveTo(from);
        host.Mouse.Down();
        host.Step(20);
        Drag(step);
        Drag(step);
        // The pattern also fails when there is no zoomer at all, so a null instance ends here too.
        if (CameraZoomer.Instance is not { IsMoving: true }) throw new InvalidOperationException("The town cannot be dragged.");
        Table.Write("the town dragged to and fro: garbage in 60 frames", Timing.Garbage(() =>
        {
            // Ten frames one way and ten back, 300 pixels each, so 60 frames end where they began.
            for (var i = 0; i < 60; i++) Drag(i % 20 < 10 ? step : -step);
        }), 0, "bytes");
        Table.Write("… a frame", Timing.Of(() => Drag(Clock.Frame % 20 < 10 ? step : -step)), 1);
        // Five frames in one direction leave the view moving when the button is released.
        for (var i = 0; i < 5; i++) Drag(step);
        host.Mouse.Up();
        host.Step(2);
        Table.Write("… gliding on: garbage", Timing.Garbage(() => host.Step(5)), 0, "bytes");
        host.Step(60);
        var zoom = 1;
        Table.Write("… zoomed by wheel: garbage", Timing.Garbage(() =>
        {
            for (var i = 0; i < 4; i++, host.Step(10)) host.Mouse.Wheel(zoom);
            // Turns the wheel's direction for the next run, so that repeated runs don't pile up at
            // one end of the zoom.
            zoom = -zoom;
        }), 0, "bytes");

        static void Build()
        {
            // Stays inactive until the layers, camera and scenery below it are complete.
            var world = new SceneObject("World") { Active = false };
            world.Add<SceneLayer>().style = SceneLayer.LayerType.Scene;
            var camera = new SceneObject("Camera", world) { Tag = "MainCamera" };
            camera.Add<Camera>().Far = 2100;
            var zoomer = camera.Add<OrthoCameraZoomer>();
            zoomer.targetZoom = 200;
            zoomer.contentAreasOrientations =
                [new() { Orientation = WindowsManager.DeviceScreenOrientation.Landscape, Profile = CameraZoomer.ZoomProfile.Fit, ContentArea = new Vector2(3000, 1800) }];
            SceneObject.Copy(Assets.Load<SceneObject>("Map/Scenery")!, world);
            LayerHelper.SetLayerRecursive(world, Layers.Named("World"));
            world.Active = true;
        }

        void Drag(Vector2 way)
        {
            host.Mouse.MoveTo(host.Mouse.Position + way);
            host.Step();
        }
    }
}
