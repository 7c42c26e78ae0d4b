/*
 * Puts components into a small scene and checks what localization does to labels, inputs, sprites
 * and texts of the scene. The constructor supplies the files and a root, Make hangs a component on
 * a new object below it, and Localize gives an object its id. Most tests then step the host, since
 * the texts are applied while a frame runs; the others call the localizing method themselves.
 * German has only the text "Yes", so the remaining items come from English.
 */
namespace Larkmoor.Tests;

public sealed class LocalizedComponentTests : LocalizationTest
{
    private readonly SceneObject root = new("Root");

    public LocalizedComponentTests() : base(
        ("English/Strings", """
            <string id="Yes" text="Yes" style="Head"/><string id="Long" text="A much longer text" style="Head"/><string id="No style" text="Text"/>
            <string id="No font" text="Text" style="Bare"/>
            """),
        ("English/Styles", """<style id="Head" font="Body" size="20" bold="true"/><style id="Bare" font="None" size="20"/>"""),
        ("English/Fonts", Fonts),
        ("English/AtlasSprites", """<atlassprite id="Picture" collection="interface" spritename="star"/><atlassprite id="Lost" collection="interface" spritename="none"/>"""),
        ("German/Strings", """<string id="Yes" text="Ja"/>"""))
    {
        root.Add<UIRoot>();
        root.Add<UIPanel>();
    }

    /// <summary>
    /// The preparation runs when the component is already attached, but before the host's next
    /// step, so the start of the component sees the prepared values.
    /// </summary>
    private T Make<T>(Action<T>? prepare = null, string name = "Object") where T : SceneComponent
    {
        var made = new SceneObject(name, root).Add<T>();
        prepare?.Invoke(made);
        return made;
    }

    private static GUILocalization Localize(SceneComponent component, string id)
    {
        // The id is set only after Add, too late for anything that Add itself runs; it counts in
        // the next step.
        var localization = component.SceneObject.Add<GUILocalization>();
        localization.ID = id;
        return localization;
    }

    /// <summary>
    /// An unknown id is shown as it stands and leaves the size at 12. A text without a style, or
    /// whose style has no font, leaves the label as it was authored and is reported.
    /// </summary>
    [Theory]
    [InlineData("Yes", "Ja", 20, "")]
    [InlineData("Plain words", "Plain words", 12, "")]
    [InlineData("No style", "authored", 12, "LocalizedString without style: No style")]
    [InlineData("No font", "authored", 12, "LocalizedString without font: No font")]
    public void ALabelShowsItsText(string id, string text, int size, string warning)
    {
        var label = Make<UILabel>(l => (l.Text, l.FontSize, l.Overflow) = ("authored", 12, Overflow.ResizeFreely));
        var frame = Make<UISprite>();
        frame.Right = new AnchorEdge(label.Transform, 1, 10);
        // The frame follows the label only when it is asked to, so its place in the end shows that
        // the localization did ask.
        frame.AnchorRun = AnchorRun.OnRequest;
        var localization = Localize(label, id);
        localization.UpdateAnchors = [frame, Make<UISprite>()];
        // One of the two anchored sprites is destroyed before the step; the list has to lose it
        // and still serve the other.
        localization.UpdateAnchors[1].SceneObject.DestroyNow();
        Host.Step();
        Assert.Equal((text, size), (label.Text, label.FontSize));
        Assert.Single(localization.UpdateAnchors);
        // Both are centred on the same point: a label 40 wide ends at 20, so the right edge of the
        // frame belongs at 30, give or take 1.
        Assert.Equal(label.Width / 2f + 10, frame.Transform.LocalPosition.X + frame.Width / 2f, 1f);  // also where the id is unknown
        if (warning.Length > 0) Assert.Contains(warning, Warnings());
    }

    [Fact]
    public void ATextComesBackWithItsObject()
    {
        var label = Make<UILabel>();
        var localization = Localize(label, "Yes");
        Host.Step();
        label.Text = "other";
        // Switching the object off and on writes the text again at once, without a step.
        label.SceneObject.Active = false;
        label.SceneObject.Active = true;
        Assert.Equal("Ja", label.Text);
        localization.ID = "Long";
        localization.OnLocalize();
        Assert.Equal("A much longer text", label.Text);
    }

    [Fact]
    public void AStyleLeavesTheLabelsText()
    {
        var label = Make<UILabel>(l => (l.Text, l.Overflow, l.Width, l.Height) = ("7", Overflow.Clamp, 50, 30));
        // The mounter brings only font, size and style. Text, overflow and box have to stay as
        // they were, also while digits are preloaded.
        var mounter = label.SceneObject.Add<GUIStyleTextMounter>();
        (mounter.ID, mounter.preloadDigits) = ("Head", true);
        Host.Step();
        Assert.Equal((20, FontStyle.Bold, "7", Overflow.Clamp, 50, 30), (label.FontSize, label.FontStyle, label.Text, label.Overflow, label.Width, label.Height));
    }

    [Fact]
    public void AnInputSaysWhatBelongsThere()
    {
        var input = Make<TextInput>(i => i.Label = Make<UILabel>());
        // With the input as its target, the text becomes what an empty field shows, not what the
        // player has entered.
        Localize(input, "Yes").Target = input;
        Host.Step();
        Assert.Equal("Ja", input.Label!.Text);
        input.Text = "typed";
        // Emptying the field brings the words back, so the input has to remember them beyond the
        // first writing.
        input.Text = "";
        Assert.Equal("Ja", input.Label.Text);
    }

    [Fact]
    public void APlaceholderOfItsOwnHidesWhileThePlayerWrites()
    {
        var input = Make<TextInput>(i => i.Label = Make<UILabel>());
        var holder = new SceneObject("Holder", input.SceneObject).Add<UILabel>();
        var component = holder.SceneObject.Add<LocalizedUIInputDefaultValue>();
        // Called by hand, since this test never steps the host.
        component.Execute();
        // A click hides the placeholder before anything is typed. On submitting, the content
        // decides: "typed" keeps it hidden, an empty field shows it again.
        input.Get<ActionTrigger>()!.Clicks.Run(input);
        Assert.False(holder.Enabled);
        input.Text = "typed";
        input.Submits.Run(input);
        Assert.False(holder.Enabled);
        input.Text = "";
        input.Submits.Run(input);
        Assert.True(holder.Enabled);
    }

    [Fact]
    public void TextsOfTheSceneAreDrawnFinely()
    {
        // Both classes keep their camera in a static property, which has to be set before the step
        // localizes the texts.
        SceneLocalization.SceneCamera = SceneStyleTextMounter.SceneCamera = Make<Camera>(c => c.Orthographic = true);
        var text = Make<SceneText>();
        text.SceneObject.Add<SceneLocalization>().ID = "Yes";
        var styled = Make<SceneText>(t => t.Text = "7");
        var mounter = styled.SceneObject.Add<SceneStyleTextMounter>();
        mounter.ID = "Head";
        var told = 0;
        mounter.OnLocalized += _ => told++;
        Host.Step();
        // The style's size of 20 becomes a font size of 40 with a character size of 5, the same
        // for both components.
        Assert.Equal(("Ja", 40, 5f, FontStyle.Bold), (text.Text, text.FontSize, text.CharacterSize, text.Style));
        Assert.Equal(("7", 40, 5f, 1), (styled.Text, styled.FontSize, styled.CharacterSize, told));
    }

    [Fact]
    public void PicturesAreChosenByLanguage()
    {
        var sprite = Make<UISprite>();
        Localize(sprite, "Picture");
        var switched = Make<SceneSprite>();
        // Only the first mounter sits on an object that has a sprite already; the second has to
        // create one.
        var (first, second, third) = (switched.SceneObject.Add<LocalizationSpriteMounter>(), Make<LocalizationSpriteMounter>(), Make<LocalizationSpriteMounter>());
        first.LocalizationSpriteName = second.LocalizationSpriteName = "Picture";
        third.LocalizationSpriteName = "Lost";
        Host.Step();
        Assert.Equal(("star", "star", "star"), (sprite.SpriteName, switched.SpriteName, second.Get<SceneSprite>()!.SpriteName));
        // "Lost" names a sprite that the collection does not have: no component is added, and a
        // single error is logged.
        Assert.Null(third.Get<SceneSprite>());
        Assert.Equal(["Name is not exist in collection!"], TakeErrors());
    }

    [Fact]
    public void AFontStaysWhileItIsUsed()
    {
        var font = German.GetItem<LocalizedStyle>("Head")!.LocFont!;
        var labels = new[] { Make<UILabel>(), Make<UILabel>() };
        foreach (var label in labels) GUIStyleTextMounter.OnLocalize(label, "Head", false);
        foreach (var label in labels)
        {
            // Each round checks the font before it takes a label away. In the second round one
            // user has been cleaned up already, and the font must still be loaded for the other;
            // only after the last may it go.
            Assert.NotNull(font.font);
            label.SceneObject.DestroyNow();
            Manager.CleanUp();
        }
        Assert.Null(font.font);
        Assert.Empty(font.FontUsers);
    }
}
