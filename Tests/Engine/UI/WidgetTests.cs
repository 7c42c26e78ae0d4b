/*
 * Checks how widgets are ordered, batched, rebuilt and measured, and how sprites fill their area
 * and report their atlases. A test builds its tree with the helpers of UITest, calls Host.Step to
 * run a frame and then reads Host.Drawn, Host.DrawCalls or the fill counts. After a change it
 * steps again before it looks at the drawing, whereas sizes, alphas and bounds are read straight
 * after they are set.
 */
namespace Engine.Tests.UI;

public class WidgetTests : UITest
{
    /// <summary>
    /// Evaluated anew at each use, so after a step it gives the names in the newest drawing order.
    /// </summary>
    private IEnumerable<string> Drawn => Host.Drawn.Select(d => d.Object.Name);

    /// <summary>
    /// The panel's depth outweighs the widget's: d has -5 but lies in the panel of depth 2, so it
    /// follows c, which has 7 in the panel of depth 1. At equal depth a comes before b, which was
    /// made later. BringForward moves the whole back panel after d, and its inner order b, c, a
    /// stays.
    /// </summary>
    [Fact]
    public void DepthOrdersInsideAPanelAndPanelsOrderBeforeIt()
    {
        var (back, front) = (Panel("back", 1), Panel("front", 2));
        foreach (var (panel, name, depth) in new[] { (front, "d", -5), (back, "c", 7), (back, "a", 0), (back, "b", 0) })
            Widget<Plate>(panel.SceneObject, name: name).Depth = depth;
        Host.Step();
        Assert.Equal(["a", "b", "c", "d"], Drawn);
        Scenes.Find("a")!.Get<UIWidget>()!.Depth = 9;
        Host.Step();
        Assert.Equal(["b", "c", "a", "d"], Drawn);
        UIPanel.BringForward(back.SceneObject);
        Host.Step();
        Assert.Equal(["d", "b", "c", "a"], Drawn);
    }

    /// <summary>
    /// Plates and texts are made in turn, and drawing them in that order would take 20 calls.
    /// Neighbours lie 100 apart and are at most 90 wide, so no plate touches another's text and the
    /// plates can go together before the texts: 2 calls. The last plate spans 290 to 310 and lies
    /// on text3, which spans 275 to 325. Drawn with the other plates it would be covered, so it
    /// costs a third call.
    /// </summary>
    [Fact]
    public void LikeIsDrawnWithLikeUnlessSomethingBetweenWouldBeCovered()
    {
        var other = new Material(Shader.Plain);
        other.Set("_Any", 1f);
        for (var i = 0; i < 10; i++)
        {
            Widget<Plate>(Root.SceneObject, 90, 90, i * 100, 0, $"plate{i}");
            Widget<Plate>(Root.SceneObject, 50, 50, i * 100, 0, $"text{i}").Paint = other;
        }
        Host.Step();
        Assert.Equal(2, Host.DrawCalls);
        Widget<Plate>(Root.SceneObject, 20, 20, 300, 0, "top");
        Host.Step();
        Assert.Equal(3, Host.DrawCalls);
        Assert.Equal("top", Drawn.Last());
    }

    /// <summary>
    /// Alpha passes through nested panels too: 0.5 of the panel times 0.5 of the frame gives 0.25,
    /// and the 0.8 in the label's colour makes that 0.2. The other factors are powers of two, so
    /// the floats can be compared exactly.
    /// </summary>
    [Fact]
    public void AlphaMultipliesDownTheTree()
    {
        var panel = Panel("panel");
        panel.Alpha = 0.5f;
        var frame = Widget<Plate>(Widget<UIWidget>(panel.SceneObject).SceneObject);
        var label = Widget<Plate>(Panel("inner", 1, frame.SceneObject).SceneObject, name: "label");
        (frame.Alpha, label.Color) = (0.5f, new Color(1, 0, 0, 0.8f));
        Assert.Equal((0.25f, 0.2f, 0.5f), (frame.FinalAlpha, label.FinalAlpha, panel.SceneObject.Add<UIWidget>().FinalAlpha));
        Host.Step();
        Assert.Contains("label", Drawn);
        panel.Alpha = 0;
        Host.Step();
        Assert.Empty(Drawn);
    }

    /// <summary>
    /// Corners are filled in the widget's own space, so moving a plate or the whole panel costs no
    /// fill, while a new width or colour costs one for that plate. The panel's alpha goes into the
    /// vertex colours, so changing it refills all five, but once, though two frames pass.
    /// </summary>
    [Fact]
    public void OnlyWhatChangedIsMadeAnew()
    {
        var panel = Panel("panel");
        var plates = Enumerable.Range(0, 5).Select(i => Widget<Plate>(panel.SceneObject, x: i * 10)).ToList();
        Host.Step(3);
        Assert.Equal([1, 1, 1, 1, 1], plates.Select(p => p.Fills));
        plates[0].Transform.LocalPosition += Vector3.One;
        plates[1].Width++;
        plates[2].Color = Color.Black;
        panel.Transform.LocalPosition += Vector3.One;
        Host.Step();
        Assert.Equal([1, 2, 2, 1, 1], plates.Select(p => p.Fills));
        panel.Alpha = 0.5f;
        Host.Step(2);
        Assert.Equal([2, 3, 3, 2, 2], plates.Select(p => p.Fills));
    }

    /// <summary>
    /// Five frames and a first read of DrawCalls come before the count, so that what is allocated
    /// once and then kept does not show. The counter covers the current thread alone.
    /// </summary>
    [Fact]
    public void ASteadyFrameAllocatesNothing()
    {
        for (var i = 0; i < 50; i++)
        {
            var widget = Widget<Plate>(Clip(Panel($"{i}"), 0, 0, 500, 500).SceneObject, x: i * 10);
            widget.Left = new(Root.Transform, 0, i);
        }
        Host.Step(5);
        _ = Host.DrawCalls;
        var before = GC.GetAllocatedBytesForCurrentThread();
        Host.Step();
        _ = Host.DrawCalls;  // draws
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>
    /// Panel is right as soon as ParentHasChanged returns, without a frame in between. At equal
    /// depth the newcomer is drawn after the widget already there, although it was made first.
    /// </summary>
    [Fact]
    public void AWidgetMovedToAnotherPanelIsDrawnThere()
    {
        var (left, right) = (Panel("left", 1), Panel("right", 2));
        var widget = Widget<Plate>(left.SceneObject, name: "moved");
        Widget<Plate>(right.SceneObject, name: "own");
        Host.Step();
        Assert.Equal(["moved", "own"], Drawn);
        widget.Transform.SetParent(right.Transform, false);
        widget.ParentHasChanged();
        Assert.Same(right, widget.Panel);
        Host.Step();
        Assert.Equal(["own", "moved"], Drawn);
    }

    /// <summary>
    /// At alpha 0 two frames raise nothing, so the width stays 100. Once the widget is visible the
    /// handler runs before the fill: its width of 180 is in the same frame's drawing, and one fill
    /// is enough.
    /// </summary>
    [Fact]
    public void RenderingIsRaisedOnceThereIsSomethingToSeeAndMayStillChangeIt()
    {
        var light = Widget<Plate>(Root.SceneObject);
        light.Alpha = 0;
        light.Rendering += Size;
        Host.Step(2);
        Assert.Equal(100, light.Width);
        light.Alpha = 1;
        Host.Step();
        Assert.Equal((180, 1, 180f), (light.Width, light.Fills, Host.Drawn[0].Area.Width));

        void Size(UIWidget w)
        {
            // Taken off first, so the handler runs a single time.
            w.Rendering -= Size;
            w.Width = 180;
        }
    }

    /// <summary>
    /// The aspect comes from the size of 200 x 100, so it is 2 to 1. By width, 300 gives a height
    /// of 150, and setting the height to 7 changes nothing; by height, 50 gives a width of 100.
    /// </summary>
    [Fact]
    public void AMeasureFollowsTheOtherWhereTheAspectIsKept()
    {
        var widget = Widget<UIWidget>(Root.SceneObject, 200, 100);
        widget.KeepAspect = KeepAspect.ByWidth;
        widget.Width = 300;
        widget.Height = 7;
        Assert.Equal((300, 150), (widget.Width, widget.Height));
        widget.KeepAspect = KeepAspect.ByHeight;
        widget.Height = 50;
        Assert.Equal((100, 50), (widget.Width, widget.Height));
    }

    /// <summary>
    /// Broken throws in Initialise and again in Fill, which makes the two errors. They are
    /// collected and do not come out of Host.Step, so the plate beside it is still drawn.
    /// </summary>
    [Fact]
    public void AFailingWidgetLeavesTheOthersAlone()
    {
        Widget<Plate>(Root.SceneObject, name: "whole");
        Widget<Broken>(Root.SceneObject);
        Host.Step();
        Assert.Equal(["whole"], Drawn);
        Assert.Equal(2, TakeErrors().Count);
    }

    private sealed class Broken : UIWidget
    {
        protected override Material? ChooseMaterial() => new(Shader.Plain);
        protected override void Initialise() => throw new InvalidOperationException("initialise");
        protected override void Fill(Geometry g) => throw new InvalidOperationException("fill");
    }

    /// <summary>
    /// The first widget spans 50 to 150 across, and the list's clip area -10 to 10 by -150 to 150.
    /// Together that is -10 to 150, so centre 70 and size 160 by 300; the widget of 2000 counts no
    /// further than its clip area. Moving the tree by 10 shifts the absolute bounds alone. With
    /// inactive objects included, the widget of 500 spans -250 to 250 and takes in the rest.
    /// </summary>
    [Fact]
    public void TreesAreMeasuredByTheirWidgetsAndNestedClipAreas()
    {
        var tree = Panel("tree").SceneObject;
        Widget<UIWidget>(tree, 100, 50, 100, 0);
        Widget<UIWidget>(tree, 500, 500).SceneObject.Active = false;
        var list = Clip(Panel("list", 0, tree), 0, 0, 20, 300);
        Widget<UIWidget>(list.SceneObject, 2000, 2000);
        tree.Transform.LocalPosition = new Vector3(10, 0, 0);
        Assert.Equal(new Bounds(new Vector3(70, 0, 0), new Vector3(160, 300, 0)), WidgetMath.Relative(tree.Transform, tree));
        Assert.Equal(new Bounds(new Vector3(80, 0, 0), new Vector3(160, 300, 0)), WidgetMath.Absolute(tree));
        Assert.Equal(500, WidgetMath.Relative(tree.Transform, tree, inactive: true).Size.X);
    }

    /// <summary>
    /// Pivot and height change after the fit is switched on, so the box has to follow them. From a
    /// pivot at the top left the widget reaches 80 to the right and 60 down, which puts the centre
    /// at (40, -30).
    /// </summary>
    [Fact]
    public void TheColliderKeepsTheWidgetsSize()
    {
        var widget = Widget<UIWidget>(Root.SceneObject, 80, 40);
        var box = widget.SceneObject.Add<BoxCollider>();
        widget.FitCollider = true;
        widget.Pivot = Pivot.TopLeft;
        widget.Height = 60;
        Assert.Equal((new Vector3(40, -30, 0), new Vector3(80, 60, 0)), (box.Center, box.Size));
    }

    /// <summary>
    /// Area is the box around the drawn shape, so a slanted cut shows its widest reach: a quarter
    /// of Radial90 turns 22.5 degrees from the left edge, and 100 x tan 22.5° is 41 at the top.
    /// Radial360 starts at the top and runs clockwise, or the other way when inverted. FlipX leaves
    /// the filled side where it was.
    /// </summary>
    [Theory]
    // What is drawn of a sprite of 100 x 100: left, bottom, right, top.
    [InlineData(FillDirection.Horizontal, 0.25f, false, false, "0 0 25 100")]
    [InlineData(FillDirection.Horizontal, 0.25f, true, false, "75 0 100 100")]
    [InlineData(FillDirection.Horizontal, 0.25f, false, true, "0 0 25 100")]
    [InlineData(FillDirection.Vertical, 0.75f, true, false, "0 25 100 100")]
    [InlineData(FillDirection.Radial90, 0.25f, false, false, "0 0 41 100")]
    [InlineData(FillDirection.Radial180, 0.5f, false, false, "0 0 50 100")]
    [InlineData(FillDirection.Radial180, 0.5f, true, true, "50 0 100 100")]
    [InlineData(FillDirection.Radial360, 0.25f, false, false, "50 50 100 100")]
    [InlineData(FillDirection.Radial360, 0.25f, true, false, "0 50 50 100")]
    [InlineData(FillDirection.Radial360, 0.5f, false, false, "50 0 100 100")]
    [InlineData(FillDirection.Radial360, 1, false, false, "0 0 100 100")]
    public void AFilledSpriteShowsItsShare(FillDirection direction, float amount, bool inverted, bool flip, string shown)
    {
        var sprite = Sprite();
        (sprite.Kind, sprite.FillDirection, sprite.FillAmount, sprite.FillInverted, sprite.FlipX) = (SpriteKind.Filled, direction, amount, inverted, flip);
        Host.Step();
        var area = Host.Drawn.Single().Area;
        // The sprite sits around (512, 384); taking off its lower left corner gives the figures of
        // the table.
        var corner = new Vector2(512 - 50, 384 - 50);
        Assert.Equal(shown, string.Join(' ', new[] { area.X - corner.X, area.Y - corner.Y, area.MaxX - corner.X, area.MaxY - corner.Y }.Select(v => MathF.Round(v))));
        sprite.FillAmount = 0;
        Host.Step();
        Assert.Empty(Drawn);
    }

    /// <summary>
    /// Shown is a list and not a set, so a start without its stop would leave a second entry.
    /// Switching the object off and on has to leave exactly one, a new atlas takes the place of the
    /// old, and destroying the sprite removes the last.
    /// </summary>
    [Fact]
    public void ASpriteReportsItsAtlasOnceUntilItGoes()
    {
        var usage = new Usage();
        SpriteCollection.Usage = usage;
        var sprite = Sprite();
        var first = sprite.Atlas!;
        sprite.SceneObject.Active = false;
        sprite.SceneObject.Active = true;
        Assert.Equal([first], usage.Shown);
        sprite.Atlas = SpriteCollection.FromTexture(new Texture(8, 8, PixelFormat.Rgba32), 384, 768, Pivot.Center);
        Assert.Equal([sprite.Atlas], usage.Shown);
        sprite.SceneObject.DestroyNow();
        Assert.Empty(usage.Shown);
    }

    private UISprite Sprite()
    {
        var sprite = new SceneObject("sprite", Root.SceneObject).Add<UISprite>();
        // Set before MakePixelPerfect, which needs a picture to take the size of 100 x 100 from.
        sprite.Atlas = SpriteCollection.FromTexture(new Texture(100, 100, PixelFormat.Rgba32), 384, 768, Pivot.Center);
        sprite.MakePixelPerfect();
        return sprite;
    }

    private sealed class Usage : ISpriteUsage
    {
        internal readonly List<SpriteCollection> Shown = [];
        public void Started(SpriteCollection collection, SceneComponent user) => Shown.Add(collection);
        public void Stopped(SpriteCollection collection, SceneComponent user) => Shown.Remove(collection);
    }
}
