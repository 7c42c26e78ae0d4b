/*
 * Checks what cameras draw and in which order, when draw calls are joined or left out, how points
 * map to the screen, and how the picture's size is limited. Tests place Box renderers, 20 units
 * square, before a camera and step the host; Host.Drawn then lists what was drawn from bottom to
 * top, and Order turns it into names. Host.DrawCalls counts the calls left after joining, which
 * may be fewer than the objects. Boxes share one plain material unless a test gives another.
 */
namespace Engine.Tests.Rendering;

public class CameraTests : EngineTest
{
    private sealed class Box : Renderer
    {
        protected override void BuildMesh(Geometry g) => g.AddQuad(new Vector2(-10), new Vector2(10), Rect.Unit, uint.MaxValue);

        /// <summary>
        /// Count changes of visibility, not frames: a box that stays in view over several steps has
        /// entered once.
        /// </summary>
        public int Entered, Left;
        protected override void SeenByCameras(bool visible) => _ = visible ? Entered++ : Left++;
    }

    private readonly Material plain = new(Shader.Plain);

    /// <summary>
    /// Boxes at the same depth are drawn in the order of these calls, so the order of Add matters
    /// to the tests.
    /// </summary>
    private Box Add(string name, float x, float z = 0, Material? material = null, int layer = 0)
    {
        var item = new SceneObject(name) { Layer = layer };
        item.Transform.LocalPosition = new Vector3(x, 0, z);
        var box = item.Add<Box>();
        box.SharedMaterials = [material ?? plain];
        return box;
    }

    private string Order() => string.Join(" ", Host.Drawn.Select(d => d.Object.Name));

    [Fact]
    public void QueueThenDistanceThenSceneOrderDecideWhatLiesOnTop()
    {
        new SceneObject("camera").Add<Camera>();
        Add("near", 0, -0.001f);
        Add("first", 0);
        Add("early", 0, -5, new Material(plain) { RenderQueue = 2000 });
        Add("second", 0);
        Add("far", 0, 0.001f);
        Host.Step();
        // "early" is nearest at z -5 but goes first by its lower queue. Then the larger z, which
        // is farther away, comes before the smaller, and the two at equal depth keep their scene
        // order.
        Assert.Equal("early far first second near", Order());
    }

    [Fact]
    public void ACameraDrawsItsLayersInsideItsView()
    {
        var camera = new SceneObject("camera").Add<Camera>();
        camera.CullingMask = 1;
        Add("here", 0);
        Add("hidden layer", 0, 0, null, 3);
        Add("disabled", 0).Enabled = false;
        // The view is 1024 wide and reaches to x 512. This box begins at 513 and is out, while the
        // one at 521 begins at 511 and is just in.
        var outside = Add("outside", 523);
        var rim = Add("rim", 521);
        Host.Step();
        Assert.Equal("here rim", Order());
        // The box in the middle of a 1024 by 768 screen begins 10 short of (512, 384).
        Assert.Equal(new Rect(502, 374, 20, 20), Host.Drawn[0].Area);

        camera.Transform.Position = new Vector3(20, 0, 0);
        Host.Step(2);
        // Moved by 20, the view reaches to x 532 and takes in both boxes at the edge.
        Assert.Equal("here outside rim", Order());
        camera.CullingMask = 0;
        Host.Step();
        Assert.Equal("", Order());
        Assert.Equal((1, 1, 1, 1), (outside.Entered, outside.Left, rim.Entered, rim.Left));
    }

    [Fact]
    public void WhatAPictureReplacesIsNotDrawn()
    {
        new SceneObject("camera").Add<Camera>();
        Add("behind", 0, 1);
        var cover = Add("cover", 0, 0, new Material(Shader.Find("Copy")!));
        Add("before", 0, -1);
        Host.Step();
        Assert.Equal("behind cover before", Order());
        // Grows the cover from 20 to 1200 units, more than the whole view. Only then is what lies
        // behind it left out, while what lies before it is still drawn.
        cover.Transform.LocalScale = new Vector3(60);
        Host.Step();
        Assert.Equal("cover before", Order());
    }

    [Fact]
    public void ACameraUnderOneThatWipesOrReplacesTheScreenRests()
    {
        new SceneObject("camera").Add<Camera>().CullingMask = 1;
        Add("scene", 0);
        var root = new SceneObject("root") { Layer = 5 };
        root.Add<UIRoot>();
        var top = new SceneObject("top", root).Add<Camera>();
        (top.Depth, top.CullingMask, top.Clear) = (1, 1 << 5, ClearMode.DepthOnly);
        var picture = new SceneObject("picture", root) { Layer = 5 }.Add<PictureWidget>();
        (picture.Width, picture.Height, picture.Texture) = (1024, 768, new RenderTarget(4, 4).AsTexture);
        Host.Step();
        Assert.Equal("scene picture", Order());
        top.Clear = ClearMode.Solid;
        Host.Step();
        Assert.Equal("picture", Order());
        top.Clear = ClearMode.DepthOnly;
        // Clearing depth alone would let the scene show again, but a picture over the full 1024 by
        // 768 that replaces what is beneath it makes the lower camera as needless as a solid clear
        // does.
        picture.Material = new Material(Shader.Find("Copy")!) { MainTexture = picture.Texture };
        Host.Step();
        Assert.Equal("picture", Order());
    }

    [Fact]
    public void NeighboursWithOneMaterialAreOneDrawCall()
    {
        new SceneObject("camera").Add<Camera>();
        var other = new Material(plain) { MainTexture = new RenderTarget(4, 4).AsTexture };
        for (var i = 0; i < 10; i++) Add($"a{i}", i, 1);
        // Nine of these have copies of the plain material, which join the ten boxes before them
        // although they are separate objects. The last has another texture and needs the second
        // call.
        for (var i = 0; i < 10; i++) Add($"b{i}", i, 0, i == 9 ? other : new Material(plain));
        Host.Step();
        Assert.Equal(20, Host.Drawn.Count);
        Assert.Equal(2, Host.DrawCalls);
    }

    /// <summary>
    /// The top box shares its material with the bottom one. At 30 it spans 20 to 40, clear of the
    /// middle box that ends at 10, and can join the bottom call. At 15 it spans 5 to 25, overlaps
    /// the middle and needs a third call.
    /// </summary>
    [Theory]
    [InlineData(30, 2)]
    [InlineData(15, 3)]
    public void ALikeIsDrawnEarlierOnlyWhereNothingLiesBetween(float distance, int calls)
    {
        new SceneObject("camera").Add<Camera>();
        var other = new Material(new RenderTarget(4, 4).AsTexture);
        Add("bottom", 0, 2);
        Add("middle", 0, 1, other);
        Add("top", distance, 0);
        Host.Step();
        Assert.Equal("bottom middle top", Order());
        Assert.Equal(calls, Host.DrawCalls);
    }

    [Fact]
    public void AFrameInWhichEverythingMovesAllocatesNothing()
    {
        new SceneObject("camera").Add<Camera>();
        var items = Enumerable.Range(0, 200).Select(i => Add($"{i}", i * 2 - 200, i % 7).Transform).ToArray();
        // The first round pays for what is allocated once; only the second is measured.
        Move(30);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Move(30);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Move(int frames)
        {
            for (; frames > 0; frames--)
            {
                for (var i = 0; i < items.Length; i++) items[i].LocalPosition += new Vector3(1, 0.5f, 0);
                Host.Step();
                _ = Host.DrawCalls;  // draws
            }
        }
    }

    [Theory]
    [InlineData(true, 0, 0, 0.5f, 1)]
    [InlineData(true, 0.5f, 0, 1, 1)]
    [InlineData(false, 0, 0, 1, 1)]
    public void PointsGoToTheScreenAndBack(bool orthographic, float x, float y, float width, float height)
    {
        var camera = new SceneObject("camera").Add<Camera>();
        camera.Orthographic = orthographic;
        camera.Viewport = new Rect(x, y, width, height);
        camera.Transform.Position = new Vector3(30, -20, -100);
        camera.Transform.Angles = new Vector3(0, 0, 30);
        var point = new Vector3(50, 70, 12);
        var pixel = camera.WorldToScreen(point);
        // Z is the distance along the view: from the camera at -100 to the point at 12.
        // ScreenToWorld needs it to find the way back.
        Assert.Equal(112, pixel.Z, 0.01f);
        Assert.True(Vector3.Distance(point, camera.ScreenToWorld(pixel)) < 0.01f);
        var ray = camera.ScreenRay(new Vector2(pixel.X, pixel.Y));
        Assert.True(ray.HitsPlane(point, Vector3.UnitZ, out var distance));
        Assert.True(Vector3.Distance(point, ray.Point(distance)) < 0.05f);
    }

    /// <summary>
    /// The width is held to at most 2.4 times the height, so 3000 by 900 becomes 2160 by 900, and
    /// to no less than 4:3, so 600 by 900 becomes 600 by 450. A shape of 3440 by 1440 is about 2.39
    /// and stays whole.
    /// </summary>
    [Theory]
    [InlineData(1024, 768, 1024, 768)]
    [InlineData(3000, 900, 2160, 900)]
    [InlineData(3440, 1440, 3440, 1440)]
    [InlineData(600, 900, 600, 450)]
    public void ThePictureStaysBetweenTheWidestAndTheNarrowestShape(int w, int h, int width, int height)
    {
        var resized = 0;
        Screen.Resized += () => resized++;
        Host.Resize(w, h);
        Host.Step(2);
        Assert.Equal((width, height), (Screen.Width, Screen.Height));
        // The first case is the size the screen already has, so no event comes. The others bring
        // one, although two steps are run.
        Assert.Equal(width == 1024 ? 0 : 1, resized);
    }

    [Fact]
    public void AShaderThatIsLoadedAgainIsNotCompiledAgain()
    {
        // The name is the same for each load, so only the text can make the difference between the
        // ids.
        static int Load(string colour) => Shader.FromText("Flat", $"#pass\nvec4 Shade() {{ return {colour}; }}").GraphicsId(0);
        Assert.Equal(Load("color"), Load("color"));
        Assert.NotEqual(Load("color"), Load("color * 0.5"));
    }
}
