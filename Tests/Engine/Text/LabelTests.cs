namespace Engine.Tests;

public class LabelTests : EngineTest
{
    private readonly UILabel label = new SceneObject("Label").Add<UILabel>();

    public LabelTests() => (label.Font, label.FontSize) = (TestFont.Make(), 20);

    [Fact]
    public void SizeAndLinesAreKnownAsSoonAsTheTextIsSet()
    {
        (label.Width, label.Height, label.Text) = (70, 60, "one two three");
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
        Assert.Equal((width, height), (label.Width, label.Height));
    }

    [Fact]
    public void ABitmapTextShowsWhatWasCommitted()
    {
        new SceneObject("Camera").Add<Camera>();
        var sign = new SceneObject("Sign").Add<BitmapText>();
        (sign.Font, sign.Text, sign.MaxCharacters) = (new BitmapFont { Font = label.Font, Size = 20 }, "12345", 3);
        Host.Step();
        Assert.DoesNotContain(Host.Drawn, d => d.Object == sign.SceneObject);
        sign.Commit();
        sign.Text = "678";
        Host.Step();
        Assert.Equal("123", Host.Drawn.Single(d => d.Object == sign.SceneObject).Name);
        Assert.Equal(30, sign.EstimateWidth("123"));
    }
}
