/*
 * Steps single scene effects without starting the game: an outline, a text with its copies, a
 * shield and a moving line end. Each test builds the few objects it needs, sets the effect up by
 * its fields, and checks values before and after a number of steps. Where a change takes time,
 * checks on both sides of it bound when it happens.
 */
namespace Larkmoor.Tests;

public sealed class SceneEffectTests() : GameTest(start: false)
{
    private static SceneObject Picture(string name, SceneObject? above = null)
    {
        var thing = new SceneObject(name, above);
        thing.Add<PictureQuad>();
        return thing;
    }

    [Fact]
    public void TheOutlineFadesInPulsesAndGoes()
    {
        var (outline, view) = (new SceneObject("outline").Add<SelectionOutlineRenderer>(), new SceneObject("camera").Add<Camera>());
        outline.mainCamera = view;
        var thing = Picture("thing");
        var (child, hidden) = (Picture("child", thing), Picture("hidden", thing));
        (thing.Layer, child.Layer, hidden.Layer) = (8, 5, Layers.Named("Ignore Raycast"));
        outline.SetFocusObject(thing);
        // Focusing must leave all layers as they were, and the outline starts unseen at zero.
        Assert.Equal((8, 5, Layers.Named("Ignore Raycast"), true, 0f), (thing.Layer, child.Layer, hidden.Layer, outline.Shown, outline.FadeAlpha));
        Host.Step(70);
        Assert.Equal(1, outline.FadeAlpha);
        // The same object again must not start the fade anew.
        outline.SetFocusObject(thing);
        Assert.Equal(1, outline.FadeAlpha);
        outline.HideWithAnimation();
        // After 30 steps of hiding the outline is still there, after 70 it is gone.
        Host.Step(30);
        Assert.True(outline.Shown);
        Host.Step(40);
        Assert.False(outline.Shown);
        outline.SetFocusObject(child);
        // Focus on nothing hides at once, with no fade to wait for.
        outline.SetFocusObject(null);
        Assert.False(outline.Shown);
    }

    [Fact]
    public void TextsHaveOneOpacityAndOneText()
    {
        var text = new SceneObject("text");
        text.Add<SceneText>().Text = "7";
        var marks = text.Add<TextMeshExt>();
        marks.shadowColor = Color.Black.A(0.6f);
        marks.CreateShadow();
        marks.CreateOutline();
        (marks.text, marks.Alpha) = ("12", 0.5f);
        var copies = Enumerable.Range(0, text.Transform.ChildCount).Select(i => text.Transform[i]).ToList();
        Assert.All(copies, static copy => Assert.Equal("12", copy.SceneObject.Get<SceneText>()!.Text));
        // One shadow and four outline copies make five. The shadow was made first, so it is child
        // 0, and its own opacity is multiplied by that of the text: 0.6 * 0.5 = 0.3.
        Assert.Equal((5, 0.5f, 0.3f), (copies.Count, marks.TextMesh.Color.A, copies[0].SceneObject.Get<SceneText>()!.Color.A));
        Assert.Equal(new Vector3(-1, 0, 1), Vector3.Round(copies[3].LocalPosition));
        text.Transform.Position = new Vector3(10.5f, -3.5f, 0);
        marks.MakePixelPerfect();
        // Halves go to the even neighbour: 10.5 becomes 10 and -3.5 becomes -4.
        Assert.Equal(new Vector3(10, -4, 0), text.Transform.Position);
    }

    [Fact]
    public void AFieldGoesThroughAShortList()
    {
        var field = Picture("field").Add<Shield>();
        field.Textures = [.. Enumerable.Range(1, 3).Select(static i => Assets.Load<Texture>($"Effects/field-{i}")!)];
        Host.Step(2);
        // The second index runs one behind the first and wraps round, so with three textures 0
        // goes with 2, and later 1 with 0. The change comes between steps 192 and 252.
        Assert.Equal((0, 2), (field.texIndex1, field.texIndex2));
        Host.Step(190);
        Assert.Equal((0, 2), (field.texIndex1, field.texIndex2));
        Host.Step(60);
        Assert.Equal((1, 0), (field.texIndex1, field.texIndex2));
    }

    [Fact]
    public void AFieldMovesOnWhereverItIsDrawn()
    {
        var field = Picture("field").Add<Shield>();
        (field.Textures, field.OffsetSpeed1) = ([Assets.Load<Texture>("Effects/field-1")!], Vector2.One);
        Host.Step();
        field.SceneObject.Add<SetRenderQueue>().SetRenderingQueue(3105);
        // Taken after the queue is set, so that the material looked at is the one then drawn with.
        var drawn = field.Get<Renderer>()!.SharedMaterials[0];
        var before = Offset();
        Host.Step(10);
        Assert.Equal((3105, false), (drawn.RenderQueue, Offset() == before));

        // Null if the material has no properties; null both times would count as not moved and
        // fail the test.
        Vector4? Offset() => drawn.State().Properties?.Vector(Shader.OffsetProperty(Shader.Property("_MainTex1")));
    }

    [Fact]
    public void AFlashStaysNearItsPlace()
    {
        // The line stays at the origin and is the start point, so the length of the end's position
        // is its distance from there.
        var (line, end) = (new SceneObject("line").Add<LineStrip>(), new SceneObject("end").Add<LightingPointMover>());
        (end.Line, end.StartPoint, end.MaxSpeed) = (line, line.SceneObject, 30);
        var farthest = 0f;
        for (var i = 0; i < 200; i++)
        {
            Host.Step();
            farthest = MathF.Max(farthest, end.Transform.Position.Length());
        }
        // The lower bound shows that the end moved at all, the upper that it did not drift away in
        // 200 steps.
        Assert.InRange(farthest, 0.1f, 0.5f);
        // The line keeps two points, so moving the end must not add one per step.
        Assert.Equal(2, line.Count);
    }
}
