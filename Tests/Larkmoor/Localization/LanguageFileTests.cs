/*
 * Feeds small language files through the loader and checks the items that come out: which elements
 * count, which of two equal ids wins, and how references and platform variants are resolved. The
 * base class writes the files given to the constructor into a folder and loads them before a test
 * body runs, so the tests only look items up and read the log. The first class has odd but
 * readable files, the second has three damaged ones beside two good ones.
 */
namespace Larkmoor.Tests;

/// <summary>What the elements of language files become.</summary>
public sealed class LanguageFileTests() : LocalizationTest(
    ("English/Strings", """
        <string id="Original" text="Text"/> <string id="English only" text="English"/>
        """),
    ("German/Strings", """
        <!-- a comment --><STRING id="Plain" text="Text"/><other id="Other" text="Text"><string id="Inner" text="Text"/></other><string text="without id"/>
        <string id="Reference" textRef="Plain"/>
        <string id="Second step" textRef="Reference"/>
        <string id="Into English" textRef="English only"/>
        <string id="Plain" text="again"/>
        <string id="Plain" text=""/>
        <string id="Empty" text=""/>
        <string id="Nothing" style="Body"/>
        <string id="Here" text="everywhere"><platform id="Android" text="on Android"/><platform id="iOS" text="elsewhere"/><platform id="None"/></string>
        """),
    ("German/Styles", """
        <style id="Wrong" font="Body" size="large" bold="TRUE" italic="yes"/>
        <style id="No size" font="Body"/>
        <style id="Both" font="Body" size="20" bold="true" italic="true"><platform id="Android" font="Body" size="24"/><platform id="iOS" font="Body"/></style>
        """),
    ("German/Fonts", Fonts + """<font id="Body" name="Other"/><font id="No name"/>"""),
    ("German/BitmapFonts", """
        <bitmapfont id="Sign" name="Wood"><style id="Small" size="20"/><style id="Also small" size="20"/><style id="No size"/><style id="Small" size="30"/></bitmapfont>
        <bitmapfont id="Nameless"><style id="Lost" size="20"/></bitmapfont>
        """),
    ("German/AtlasSprites", """<atlassprite id="Picture" collection="interface" spritename="star"/>"""))
{
    // A reference is followed for one step within its own language: "Reference" gets the text of
    // "Plain", but "Second step" points at another reference and "Into English" at an English
    // text, so both end up empty. "Plain" comes from an element written STRING, so case does not
    // matter. Unknown elements are skipped with all that they contain, hence null for "Inner".
    [Theory]
    [InlineData("Plain", "Text")]
    [InlineData("Reference", "Text")]
    [InlineData("Second step", "")]
    [InlineData("Into English", "")]
    [InlineData("Here", "on Android")]
    [InlineData("Empty", null)]
    [InlineData("Nothing", null)]
    [InlineData("Other", null)]
    [InlineData("Inner", null)]
    public void StringsAreRead(string id, string? text) => Assert.Equal(text, German.GetItem<LocalizedString>(id)?.text);

    [Fact]
    public void WhatIsDefinedTwiceIsReported()
    {
        // "Plain" stands in the file three times: the first one stays, and both later ones are
        // reported, even the one with an empty text.
        Assert.Equal(2, Warnings().Count(w => w == "Item Plain already exists."));
        Assert.Contains("Item Small already exists.", Warnings());
        // The fonts file defines "Body" twice as well, but there the second is dropped without
        // this warning.
        Assert.DoesNotContain("Item Body already exists.", Warnings());
        Assert.Equal("Nunito", German.GetItem<LocalizedFont>("Body")!.fontName);
    }

    [Fact]
    public void StylesAreRead()
    {
        // The raw item is the one before a platform variant is chosen. A size that is no number
        // becomes 0, "TRUE" counts as true and "yes" does not.
        var wrong = German.GetItemRaw<LocalizedStyle>("Wrong")!;
        Assert.Equal((0, FontStyle.Bold), (wrong.size, wrong.fontStyle));
        // A missing size, unlike an unreadable one, costs the whole style. The same goes for the
        // iOS variant below, which leaves Android as the single platform.
        Assert.Null(German.GetItem("No size"));
        var both = German.GetItemRaw<LocalizedStyle>("Both")!;
        Assert.Equal((20, FontStyle.BoldAndItalic, "Android"), (both.size, both.fontStyle, Assert.Single(both.Platforms)));
        var here = German.GetItem<LocalizedStyle>("Both")!;
        // The variant replaces the style as a whole: bold and italic are not inherited from the
        // element around it.
        Assert.Equal((24, FontStyle.Normal, "Nunito"), (here.size, here.fontStyle, here.LocFont!.fontName));
    }

    [Fact]
    public void SignsOfOneSizeShareAFont()
    {
        var (small, also) = (German.GetItem<LocalizedBitmapStyle>("Small")!, German.GetItem<LocalizedBitmapStyle>("Also small")!);
        // The font's id is made of the sign's id and the size, so two styles of size 20 both ask
        // for "Sign_20" and get one object.
        Assert.Equal(("Sign_20", "Localized/German/Wood/20"), (small.LocFont!.ID, small.LocFont.path));
        Assert.Same(small.LocFont, also.LocFont);
        Assert.Null(German.GetItem("Lost"));
    }
}

/// <summary>Files that cannot be read cost nothing but themselves.</summary>
public sealed class DamagedLanguageFileTests() : LocalizationTest(
    ("English/Strings", """<string id="Text" text="English"/>"""),
    ("German/Strings", """<?xml version="1.0"?><!DOCTYPE Resources [<!ENTITY secret SYSTEM "file:///etc/hostname">]><Resources><string id="Text" text="&secret;"/></Resources>"""),
    ("German/Styles", "<?xml version=\"1.0\"?>\n<Resources>\n<style id='Head' size='20'>\n</Resources>"),
    ("German/BitmapFonts", "<?xml version=\"1.0\"?><Other/>"),
    ("German/Fonts", Fonts))
{
    [Fact]
    public void TheOthersLoad()
    {
        // Each damaged file costs one error: a document type with an outside entity, a style that
        // is never closed, and a root other than Resources.
        var errors = TakeErrors();
        Assert.Equal(3, errors.Count);
        Assert.StartsWith("Error loading localization Localized/German/Strings/localization: ", errors[0]);
        Assert.Contains("Styles/localization: ", errors[1]);
        Assert.Contains("ine 4", errors[1]);
        // With the German strings lost, the lookup falls through to the English text, and nothing
        // of the entity shows up.
        Assert.Equal("English", LocalizationManager.GetLocalizedString("Text"));
        Assert.NotNull(German.GetItemRaw<LocalizedFont>("Body"));
    }
}
