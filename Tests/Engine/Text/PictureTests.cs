/*
 * Counts the pictures of text sent to the graphics back end, since painting and uploading are what
 * texts must avoid. The constructor puts a recording back end in place, then shows one text, so
 * tests start with a single upload unless they clear the list. They then change text, colour,
 * scale or window, step the host and compare the recorded uploads. The last test leaves the scene
 * aside and strains the allocator of places in TextPage directly.
 */
namespace Engine.Tests;

/// <summary>Where texts are painted, and how often.</summary>
public class PictureTests : EngineTest
{
    private readonly Uploads uploads = new();
    private readonly SceneText text;

    public PictureTests()
    {
        // The recorder must be in place before the first frame, or the upload of "01:59" would be
        // missed.
        BackEnd.Graphics = uploads;
        new SceneObject("Camera").Add<Camera>();
        text = new SceneObject("Text").Add<SceneText>();
        (text.Font, text.Text) = (TestFont.Make(), "01:59");
        Host.Step(2);
    }

    [Fact]
    public void ATextIsPaintedOnceAndANewOneIntoTheSamePlace()
    {
        var first = Assert.Single(uploads);
        text.Text = "01:58";
        Host.Step(3);
        text.Text = "longer";
        Host.Step(3);
        // Equal entries mean the same place and size. The longer text differs in width alone, so
        // it too was painted where the old one stood.
        Assert.Equal([first, first, first with { Width = uploads[2].Width }], uploads);
        Assert.True(first.Width * first.Height * 4 < 65536);
    }

    /// <summary>
    /// The scale of 1.05 is still set when the camera changes, so the picture has to bear both at
    /// once. Doubling the scale is too much and brings the second upload.
    /// </summary>
    [Fact]
    public void ColourAndSmallChangesOfScaleNeedNoNewPicture()
    {
        text.Color = new Color(1, 0, 0, 0.5f);
        text.Transform.LocalScale = new Vector3(1.05f);
        Host.Step();
        Camera.All[0].OrthographicSize = 450;
        Host.Step();
        Assert.Single(uploads);
        text.Transform.LocalScale = new Vector3(2);
        Host.Step();
        Assert.Equal(2, uploads.Count);
    }

    [Fact]
    public void AnotherWindowSizeBringsNewPicturesAFewInEachFrame()
    {
        for (var i = 0; i < 20; i++)
        {
            var more = new SceneObject("More").Add<SceneText>();
            (more.Font, more.FontSize, more.Text) = (text.Font, 60, "a long line of a large text");
        }
        Host.Step();
        uploads.Clear();
        Host.Resize(2048, 1536);
        Host.Step();
        // The work is spread out: the first frame after the resize paints some of the texts but no
        // more than ten. The later frames bring the total to 21, the twenty added here and the one
        // from the constructor, with none painted twice.
        Assert.InRange(uploads.Count, 1, 10);
        Host.Step(20);
        Assert.Equal(21, uploads.Count);
    }

    /// <summary>
    /// At alpha 0 nothing is painted. Fading, tinting and moving by fractions of a unit then share
    /// one picture, and "old", of the same size as "new", goes into the same place.
    /// </summary>
    [Fact]
    public void ALabelIsPaintedOnceItIsSeenAndOnlyForItsText()
    {
        var label = new SceneObject("Label", new SceneObject("Root").Add<UIRoot>().SceneObject).Add<UILabel>();
        (label.Font, label.Text, label.Alpha) = (text.Font, "new", 0);
        uploads.Clear();
        Host.Step();
        Assert.Empty(uploads);
        for (var i = 1; i < 10; i++)
        {
            (label.Alpha, label.Color) = (i / 10f, new Color(i / 10f, 0, 0, i / 10f));
            label.Transform.LocalPosition = new Vector3(i * 3.3f, 0, 0);
            Host.Step();
        }
        Assert.Single(uploads);
        label.Text = "old";
        Host.Step();
        Assert.Equal(uploads[0], uploads[1]);
    }

    [Fact]
    public void PicturesNeverOverlapAndFreedPlacesAreJoinedAgain()
    {
        // A fixed seed repeats the same takes and frees, so a failure can be reproduced.
        var random = new Random(5);
        var held = new List<TextSlot>();
        for (var i = 0; i < 3000; i++)
        {
            // Above 150 held places one is freed for certain, below that in a third of the rounds.
            // The count is tested before the draw, as an empty list has nothing to free.
            if (held.Count > 150 || held.Count > 0 && random.Next(3) == 0)
            {
                var last = random.Next(held.Count);
                held[last].Free();
                held.RemoveAt(last);
                continue;
            }
            var (width, height) = (random.Next(10, 500), random.Next(10, 120));
            var slot = TextPage.Take(width, height);
            Assert.True(slot.Suits(width, height));
            Assert.True(slot.Area is { X: >= 0, Y: >= 0 } && slot.Area.MaxX <= slot.Page.Texture.Width && slot.Area.MaxY <= slot.Page.Texture.Height);
            // Strict comparisons let neighbours share an edge; an overlap needs both axes to
            // intersect on the same page.
            Assert.DoesNotContain(held, other => other.Page == slot.Page && other.Area.X < slot.Area.MaxX && slot.Area.X < other.Area.MaxX
                && other.Area.Y < slot.Area.MaxY && slot.Area.Y < other.Area.MaxY);
            held.Add(slot);
        }
        // The text from the constructor holds a place too, which must be given back before a whole
        // page can be free.
        text.SceneObject.DestroyNow();
        var page = held[0].Page;
        foreach (var slot in held) slot.Free();
        var whole = TextPage.Take(1024, 1024);
        Assert.Equal(0, whole.Area.X + whole.Area.Y);
        var larger = TextPage.Take(3000, 50);
        Assert.NotSame(whole.Page, larger.Page);
    }
}
