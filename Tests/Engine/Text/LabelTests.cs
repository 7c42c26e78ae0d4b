namespace Engine.Tests;

public class LabelTests : EngineTest
{
    private readonly UILabel label = new SceneObject("Label").Add<UILabel>();

    public LabelTests() => (label.Font, label.FontSize) = (TestFont.Make(), 20);

    [Fact]
    public void SizeAndLinesAreKnownAsSoonAsTheTextIsSet()
    {
        (label.Width, label.Height, label.Text) = (70, 60, "one two three");
        // Seven characters fill the width of 70 exactly, so the third word wraps and two lines
        // make 50.
        Assert.Equal((new Vector2(70, 50), "one two\nthree"), (label.PrintedSize, label.ProcessedText));
        label.Width = 200;
        Assert.Equal("one two three", label.ProcessedText);
        Assert.Equal((200, 60), (label.Width, label.Height));
    }

    [Theory]
    [InlineData(Overflow.ResizeFreely, 130, 25)]
    [InlineData(Overflow.ResizeHeight, 70, 50)]
    public void AResizingLabelTakesTheTextsSizeAtOnce(Overflow overflow, int width, int height)
    {
        (label.Width, label.Overflow, label.Text) = (70, overflow, "one two three");
        // ResizeFreely ignores the width of 70 and puts 13 characters on one line, 130 by 25;
        // ResizeHeight keeps the width and grows to two lines.
        Assert.Equal((width, height), (label.Width, label.Height));
    }

    [Fact]
    public void ALinkIsFoundWhereItIsOnTheScreen()
    {
        new SceneObject("Camera").Add<Camera>();
        (label.Width, label.Height, label.Text) = (100, 100, "ab[url=x]cd[/url]");
        label.Transform.LocalPosition = new Vector3(200, 100, 0);
        label.Transform.LocalScale = new Vector3(2);
        Host.Step();
        // The text is centred: 40 wide, 25 high, and all of it twice as large.
        var middle = new Vector2(512 + 200, 384 + 100);
        // On screen the four visible characters span -40 to 40 across and -25 to 25 up, with the
        // link on the right half. The last two points lie just beyond its side and its top.
        Assert.Equal([null, "x", "x", null, null],
            new Vector2[] { new(-5, 0), new(5, 0), new(35, 20), new(45, 0), new(5, 30) }.Select(p => label.LinkAt(middle + p)));
        // Tags are not counted: at twice the size c covers 0 to 20 and d begins at 20, so 21 gives
        // index 3.
        Assert.Equal(3, label.CharacterAt(middle + new Vector2(21, 0)));
        // The caret is in the label's own unscaled units: -20 + 3 * 10 = 10 across, and half of 25
        // up.
        Assert.Equal(new Vector2(10, 12.5f), label.CaretAt(3));
    }

    [Fact]
    public void ABitmapTextShowsWhatWasCommitted()
    {
        new SceneObject("Camera").Add<Camera>();
        var sign = new SceneObject("Sign").Add<BitmapText>();
        (sign.Font, sign.Text, sign.MaxCharacters) = (new BitmapFont { Font = label.Font, Size = 20 }, "12345", 3);
        Host.Step();
        // Text set without a Commit is not drawn, even after a frame.
        Assert.DoesNotContain(Host.Drawn, d => d.Object == sign.SceneObject);
        sign.Commit();
        sign.Text = "678";
        Host.Step();
        // The later 678 was not committed, so the first text stays, cut to three characters.
        Assert.Equal("123", Host.Drawn.Single(d => d.Object == sign.SceneObject).Name);
        Assert.Equal(30, sign.EstimateWidth("123"));
    }
}
