/*
 * Checks how scene layers share out depth, drawing order, culling masks, layer numbers and
 * colliders, and how ControlsAnchor and ColliderWorker treat the objects in a view. NewLayer
 * builds a layer with one camera, and NewTarget puts something tappable before it. Most tests use
 * the manager shared through InstancesManager, where a layer registers when it is activated; the
 * depth test makes a manager of its own and adds layers by hand. Hiding works by setting camera
 * masks to 0, and showing must bring back exactly what was there before.
 */
namespace Larkmoor.Tests.Frame;

public sealed class LayerTests() : GameTest(start: false)
{
    private static SceneLayersManager Manager => InstancesManager.SceneLayersManager;

    /// <summary>
    /// Each camera sees 10 units deep, from Near 0 to Far 10; the depths expected below rest on
    /// that.
    /// </summary>
    private static Camera NewCamera(SceneObject? parent = null, float z = 0, string tag = "")
    {
        var camera = new SceneObject("Camera", parent) { Tag = tag }.Add<Camera>();
        camera.Transform.LocalPosition = new Vector3(0, 0, z);
        (camera.Near, camera.Far) = (0, 10);
        return camera;
    }

    private static SceneLayer NewLayer(SceneLayer.LayerType type, bool visible = true, Action<SceneLayer>? author = null)
    {
        // Kept inactive until the style, the visibility and the author's changes are set, since
        // the layer reads them on activation. Layer 12 is why its camera's mask is later 1 << 12.
        var item = new SceneObject(type.ToString()) { Active = false, Layer = 12 };
        NewCamera(item);
        var layer = item.Add<SceneLayer>();
        (layer.style, layer.visible) = (type, visible);
        author?.Invoke(layer);
        item.Active = true;
        return layer;
    }

    private static SceneObject NewTarget(SceneLayer layer)
    {
        // Takes the layer's number, so that its camera draws it, and stands at Z 5, halfway into
        // the camera's range of 0 to 10.
        var target = new SceneObject("Target", layer.SceneObject) { Layer = layer.SceneObject.Layer };
        target.Transform.LocalPosition = new Vector3(0, 0, 5);
        target.Add<BoxCollider>().Size = new Vector3(100, 100, 1);
        return target;
    }

    [Fact]
    public void EachLayerHasASliceOfDepthOfItsOwn()
    {
        var manager = new SceneLayersManager();
        var layers = new[] { SceneLayer.LayerType.GUI, SceneLayer.LayerType.Scene, SceneLayer.LayerType.GUI, SceneLayer.LayerType.Normal, SceneLayer.LayerType.Loading }
            .Select(type => NewLayer(type)).ToList();
        // Back to zero, so that the depths read below come from this manager's AddLayer.
        foreach (var layer in layers) layer.Transform.Position = Vector3.Zero;
        foreach (var layer in layers) manager.AddLayer(layer);
        // Far ends by style: Scene 10, Normal -1, GUI -12 and -23, Loading -35. With slices 10
        // deep, Scene takes 0 to 10 and Normal -11 to -1, so a gap stays between neighbours. Style
        // comes before the order of adding; among equals the later one lies nearer.
        Assert.Equal([-12, 10, -23, -1, -35], layers.Select(l => l.Transform.Position.Z + l.GetDepth().Far));
        Assert.Same(layers[1], manager.GetFirstLayer());
        Assert.Same(layers[4], manager.GetLastLayer());
    }

    [Fact]
    public void NearerCamerasDrawLater()
    {
        // The value is dropped; the read is there for its effect, before the first layer is made.
        _ = Manager;
        var world = NewLayer(SceneLayer.LayerType.Scene, author: l => l.Transform.Position = new Vector3(0, 0, 2000));
        Assert.Equal(-99, world.mainCamera!.Depth);
        SceneLayer?[] backToFront = [world, Manager.InterfaceLayer, Manager.TopMostLayer, NewLayer(SceneLayer.LayerType.Loading), NewLayer(SceneLayer.LayerType.Borders)];
        // Draw depths count up without gaps from -99 at the back to -95 for the borders, wherever
        // the layers stand in space: the world sits at Z 2000.
        Assert.Equal(Enumerable.Range(-99, 5).Select(d => (float)d), backToFront.Select(l => l!.mainCamera!.Depth));
        Assert.Single(Manager.Layers, l => l.style == SceneLayer.LayerType.TopMost);
    }

    [Fact]
    public void ALayerThatStartsHiddenIsReachedOnceItShows()
    {
        Host.Step();
        var layer = NewLayer(SceneLayer.LayerType.Normal, visible: false);
        var target = NewTarget(layer);
        Assert.Equal(0, layer.mainCamera!.CullingMask);
        // With a mask of 0 the camera sees nothing, so there is no way to tap the target yet.
        Assert.Throws<InvalidOperationException>(() => Host.Tap(target));
        layer.Show();
        var clicks = 0;
        target.AddInputSinkIfNeeded().OnUp += _ => clicks++;
        Host.Tap(target);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void ACameraMayKeepItsOwnSettings()
    {
        Camera own = null!;
        var layer = NewLayer(SceneLayer.LayerType.Normal, author: l =>
        {
            own = NewCamera(l.SceneObject, -3);
            (own.CullingMask, own.Clear) = (6, ClearMode.Sky);
            // Has to be listed before activation, or the layer would put its own clear mode and
            // mask on this camera.
            l.doesNotApplySettings.Add(own);
        });
        Assert.Equal((ClearMode.Sky, 6), (own.Clear, own.CullingMask));
        layer.Hide();
        layer.Load();
        // Hiding reaches the exempt camera too, and Load doesn't undo it.
        Assert.All(layer.Cameras, c => Assert.Equal(0, c.CullingMask));
        layer.Show();
        // Show restores each camera's own mask. The camera at Z -3 comes before the one at 0: the
        // list runs from the lowest Z up.
        Assert.Equal([6, 1 << 12], layer.Cameras.Select(c => c.CullingMask));
    }

    [Fact]
    public void WhatWasUntouchableBeforeStaysSo()
    {
        var layer = NewLayer(SceneLayer.LayerType.Normal);
        var (on, off) = (NewTarget(layer).Get<Collider>()!, NewTarget(layer).Get<Collider>()!);
        off.Enabled = false;
        var listener = layer.SceneObject.Add<Listener>();
        layer.DeactivateLayer();
        // A second call must neither tell the listeners again nor remember the collider just
        // switched off as one that was off before; Show would then leave it disabled.
        layer.DeactivateLayer();
        Assert.False(on.Enabled);
        layer.Hide();
        layer.Show();
        Assert.Equal((true, false), (on.Enabled, off.Enabled));
        Assert.Equal(["off", "on"], listener.Heard);
    }

    /// <summary>
    /// Nothing here calls the two private methods, yet the test expects both to have run: they are
    /// reached by name, so a rename would silence them.
    /// </summary>
    private sealed class Listener : SceneComponent
    {
        internal readonly List<string> Heard = [];
        private void OnDeactivateWindow() => Heard.Add("off");
        private void OnActivateWindow() => Heard.Add("on");
    }

    [Fact]
    public void WhatJoinsALayerIsDrawnByItsCameras()
    {
        var layer = NewLayer(SceneLayer.LayerType.Normal);
        var (item, inside) = (new SceneObject("Item"), new SceneObject("Inside"));
        inside.Transform.SetParent(item.Transform, false);
        // Inactive on purpose: the layer number has to reach hidden descendants as well.
        inside.Active = false;
        item.Add<Camera>();
        item.Transform.Position = new Vector3(3, 4, -100);
        layer.AddNewGameObject(item);
        Assert.Equal((12, 12), (item.Layer, inside.Layer));
        Assert.Equal(new Vector3(3, 4, -100), item.Transform.Position);
        // The newcomer's camera at Z -100 moves to the front of the list, while its position in
        // the world stays as it was.
        Assert.Same(item, layer.Cameras[0].SceneObject);
        item.DestroyNow();
        layer.SceneObject.DestroyNow();
        Assert.DoesNotContain(layer, Manager.Layers);
    }

    /// <summary>
    /// The view is 10 high and, at 3 to 2, 15 wide, so its edges lie at 7.5 and 5. Less half the
    /// collider, 1 and 0.5, that leaves 6.5 and 4.5.
    /// </summary>
    [Theory]
    [InlineData(ControlsAnchor.Anchor.UpperRight, 6.5f, 4.5f)]
    [InlineData(ControlsAnchor.Anchor.MiddleCenter, 0, 0)]
    [InlineData(ControlsAnchor.Anchor.LowerLeft, -6.5f, -4.5f)]
    public void ControlsSitAtTheEdgesOfTheView(ControlsAnchor.Anchor anchor, float x, float y)
    {
        Host.Resize(1536, 1024);
        Host.Step();
        var camera = NewCamera(z: -10);
        camera.OrthographicSize = 5;
        foreach (var shift in (ReadOnlySpan<Vector2>)[default, new(10, -20)])
        {
            var item = new SceneObject("Control");
            var collider = item.Add<BoxCollider>();
            (collider.Size, collider.Enabled) = (new Vector3(2, 1, 0), false);
            var control = item.Add<ControlsAnchor>();
            (control.viewCamera, control.anchor, control.offset, control.makePixelPerfect) = (camera, anchor, shift, false);
            Host.Step();
            // Offsets count in 768ths of the view's height, whatever the window's size: 10 becomes
            // 10 * 10 / 768, about 0.13.
            Assert.Equal(new Vector3(x + shift.X * 10 / 768, y + shift.Y * 10 / 768, 0), item.Transform.Position, (a, b) => Vector3.Distance(a, b) < 1e-4f);
            // The anchor removes itself once it has placed the control.
            Assert.False(control.Exists);
            Assert.False(collider.Enabled);
        }
    }

    [Fact]
    public void OddPicturesOnTheLeftShiftByAPixel()
    {
        Host.Step();
        var camera = NewCamera(z: -10);
        var atlas = Assets.Load<SpriteCollection>("Atlases/interface")!;
        var sprites = Enumerable.Range(0, atlas.Count).Select(i => atlas[i]).ToList();
        foreach (var odd in (ReadOnlySpan<bool>)[false, true])
        {
            var sprite = new SceneObject("Control").Add<SceneSprite>();
            sprite.Show(atlas, sprites.First(s => s.Region.Width % 2 == 1 == odd).Name);
            var control = sprite.SceneObject.Add<ControlsAnchor>();
            (control.viewCamera, control.anchor, control.makePixelPerfect) = (camera, ControlsAnchor.Anchor.MiddleLeft, false);
            control.Place();
            Host.Step();
            // From the left edge at -512 half the width is added, and an odd picture goes one
            // further left: a width of 33 gives -512 + 16.5 - 1 = -496.5.
            Assert.Equal(-512 + sprite.Definition!.Size.X / 2 - (odd ? 1 : 0), sprite.Transform.Position.X, 0.01f);
        }
    }

    [Fact]
    public void AllCollidersButOneCanRest()
    {
        var layer = NewLayer(SceneLayer.LayerType.Normal);
        var colliders = Enumerable.Range(0, 3).Select(_ => NewTarget(layer).Get<Collider>()!).ToList();
        // Off beforehand, so it must not be switched on with the others at the end.
        colliders[0].Enabled = false;
        var rested = ColliderWorker.DisableAllSceneColliders(colliders[1]);
        Assert.Equal([false, true, false], colliders.Select(c => c.Enabled));
        colliders.Add(NewTarget(layer).Get<Collider>()!);
        rested.Add(colliders[3]);
        // Destroyed while listed: enabling has to pass over it and still reach the rest.
        colliders[3].SceneObject.DestroyNow();
        ColliderWorker.EnableColliders(rested);
        Assert.Equal([false, true, true], colliders.Take(3).Select(c => c.Enabled));
    }
}
