/*
 * Checks what shaping makes of a string: the text left after codes are taken out, where lines
 * break, which size is chosen, what is cut off, and where links, carets and pixels lie. Most tests
 * go through Lay, which builds a request at size 20 and hands it to the rasteriser; those that
 * need another font, size, look or typing mode call Shape themselves. The expected values are
 * plain arithmetic on the widths of TestFont, so a change to its measures moves nearly all of
 * them. Draw goes one step further and reads back painted pixels.
 */
namespace Engine.Tests;

/// <summary>With the test font at size 20 a letter or blank is 10 wide, an ideograph 20, a line 25 high.</summary>
public class LayoutTests : EngineTest
{
    private readonly SkiaTextRasteriser rasteriser = new();
    private readonly Font font = TestFont.Make();

    /// <summary>
    /// The zeros stand for no limit: ResizeFreely does not break at the frame's width, and a
    /// MaxLines of 0 lets any number of lines through. Tests that pass a width therefore choose
    /// another overflow as well, unless they show that the width is ignored.
    /// </summary>
    private TextLayout Lay(string text, Overflow overflow = Overflow.ResizeFreely, float width = 0, float height = 0, int maxLines = 0, bool markup = false, Alignment alignment = Alignment.Left) =>
        rasteriser.Shape(new TextRequest(text, font, 20) { Overflow = overflow, Frame = new(width, height), MaxLines = maxLines, Markup = markup, Alignment = alignment });

    /// <summary>
    /// A doubled bracket gives one bracket and the letters after it are plain text, so "[[b] is [["
    /// shows "[b] is [". Closing codes with nothing open vanish, while unknown or unfinished ones
    /// such as [x], [FF00] and [- stay visible. A tab becomes a blank; the carriage return and the
    /// bell character are dropped.
    /// </summary>
    [Theory]
    [InlineData("plain", "plain")]
    [InlineData("[b]bold[/B] and [FF0000]red[-]", "bold and red")]
    [InlineData("[C][BFFF00]45", "45")]
    [InlineData("name [c][EEDC59][Guild][/c][-]", "name [Guild]")]
    [InlineData("[[b] is [[", "[b] is [")]
    [InlineData("[x] [FF00] [-", "[x] [FF00] [-")]
    [InlineData("[-][/b][/url]end", "end")]
    [InlineData("[url=a b]link[/url]", "link")]
    [InlineData("tab\tand\r\nfeed\u0007", "tab and\nfeed")]
    public void CodesAreTakenOutAndEverythingElseIsText(string text, string shown) => Assert.Equal(shown, Lay(text, markup: true).ProcessedText);

    [Theory]
    [InlineData("[b]")]
    [InlineData("[[[FF0000]]")]
    [InlineData("[url=x]y[/url]")]
    public void EscapedTextIsShownAsItWasTyped(string typed)
    {
        // Escaping and shaping must undo each other, even for text that already holds doubled
        // brackets.
        Assert.Equal(typed, Lay(Markup.Escape(typed), markup: true).ProcessedText);
        Assert.Equal(typed, Lay(typed, markup: false).ProcessedText);
    }

    /// <summary>
    /// A line may fill the width exactly: "one two" is 7 x 10 = 70. Blanks at a break or at the end
    /// are dropped, and a no-break space holds its words together. A word longer than a line starts
    /// on a new one and is then cut every five letters at width 50. Three ideographs fill 60, but
    /// the full stop may not begin a line, so the character before it moves down with it. At width
    /// 1 a line still takes one letter, or breaking would never end.
    /// </summary>
    [Theory]
    [InlineData("one two three", 70, "one two\nthree")]
    [InlineData("one  two   ", 40, "one\ntwo")]
    [InlineData("one\n\ntwo\n", 100, "one\n\ntwo\n")]
    [InlineData("a wonderfully", 50, "a\nwonde\nrfull\ny")]
    [InlineData("one\u00A0two three", 70, "one\u00A0two\nthree")]
    [InlineData("寻找隐藏的物品", 60, "寻找隐\n藏的物\n品")]
    [InlineData("寻找隐。藏「的」物", 60, "寻找\n隐。藏\n「的」\n物")]
    [InlineData("看level看", 70, "看level\n看")]
    [InlineData("", 50, "")]
    [InlineData("wide", 1, "w\ni\nd\ne")]
    public void LinesBreakAtBlanksAndBetweenIdeographs(string text, float width, string lines)
    {
        var layout = Lay(text, Overflow.ResizeHeight, width);
        Assert.Equal(lines, layout.ProcessedText);
        // Empty text has no height at all, whereas a trailing line feed adds an empty line:
        // "one\n\ntwo\n" counts four lines, 100 high.
        Assert.Equal(text == "" ? 0 : 25 * lines.Split('\n').Length, layout.PrintedSize.Y);
    }

    [Theory]
    [InlineData("fits well", 90, 20, 0, 20, "fits well")]
    [InlineData("two lines", 60, 50, 0, 20, "two\nlines")]
    [InlineData("a bit wide", 85, 50, 1, 17, "a bit wide")]  // rather smaller than broken
    [InlineData("much too wide", 65, 30, 0, 13, "much too\nwide")]
    [InlineData("unbreakable", 66, 100, 0, 20, "unbrea\nkable")]  // a whole word would be too small to read
    [InlineData("unbreakable", 77, 100, 0, 14, "unbreakable")]
    public void ShrinkingFindsTheLargestReadableSize(string text, float width, float height, int maxLines, float size, string lines)
    {
        var layout = Lay(text, Overflow.Shrink, width, height, maxLines);
        Assert.Equal((size, lines), (layout.Size, layout.ProcessedText));
        Assert.True(layout.PrintedSize.X <= width + 0.1f);
    }

    /// <summary>
    /// Fourteen letters fit on a line. Filling lines greedily would leave "four" alone under "one
    /// two three"; centred text is evened out to 70 and 100 instead. In left-aligned text a last
    /// word of two letters fetches a companion, one of five does not. Typed line feeds stay as they
    /// are, and "long" remains alone because "unbreakably long" is 160 wide.
    /// </summary>
    [Theory]
    [InlineData("one two three four", Alignment.Center, "one two\nthree four")]
    [InlineData("one two three again", Alignment.Left, "one two three\nagain")]
    [InlineData("one two three or", Alignment.Left, "one two\nthree or")]
    [InlineData("one two three\nor", Alignment.Left, "one two three\nor")]
    [InlineData("one two\nthree", Alignment.Center, "one two\nthree")]
    [InlineData("one two three unbreakably long", Alignment.Center, "one two three\nunbreakably\nlong")]
    public void NoWordIsLeftAloneAndLinesInTheMiddleAreAsLongAsEachOther(string text, Alignment alignment, string lines) =>
        Assert.Equal(lines, Lay(text, Overflow.Shrink, 140, 200, alignment: alignment).ProcessedText);

    /// <summary>
    /// The same text without Typed moves "three" down to join "or", which would make a word already
    /// on screen jump while the rest appears.
    /// </summary>
    [Fact]
    public void NothingMovesBackWhileItIsTyped() =>
        Assert.Equal("one two three\nor", rasteriser.Shape(new TextRequest("one two three or", font, 20) { Overflow = Overflow.Shrink, Frame = new(140, 200), Typed = true }).ProcessedText);

    /// <summary>
    /// Just one word fits in 60, as "one two" needs 70. Clamp shows at least one line even in a
    /// frame 5 high, and ResizeHeight takes no notice of that height but stops at MaxLines.
    /// </summary>
    [Theory]
    [InlineData(Overflow.Clamp, 60, 50, 0, "one\ntwo")]
    [InlineData(Overflow.Clamp, 60, 5, 0, "one")]
    [InlineData(Overflow.ResizeHeight, 60, 5, 2, "one\ntwo")]
    [InlineData(Overflow.ResizeFreely, 60, 5, 0, "one two three four")]
    public void WhatDoesNotFitIsLeftOut(Overflow overflow, float width, float height, int maxLines, string lines) =>
        Assert.Equal(lines, Lay("one two three four", overflow, width, height, maxLines).ProcessedText);

    /// <summary>
    /// A text is not whole when lines are missing, and also when a word had to be cut in two,
    /// although all its letters are shown. Breaks between words do no harm.
    /// </summary>
    [Theory]
    [InlineData("one two\nthree", Overflow.ResizeHeight, 0, true)]
    [InlineData("one two three", Overflow.ResizeHeight, 2, false)]
    [InlineData("unbreakable", Overflow.Shrink, 0, false)]
    public void ATextKnowsWhetherItIsWhole(string text, Overflow overflow, int maxLines, bool whole) => Assert.Equal(whole, Lay(text, overflow, 60, 100, maxLines).IsWhole);

    [Fact]
    public void LinksAreFoundOnTheirLettersOnly()
    {
        // "to" covers 30 to 50 on the first line and "the" 0 to 30 on the second, so the link runs
        // across the line feed. The points without a link lie on the blank before it, past the end
        // of the first line, on the blank after "the", and below the text.
        var layout = Lay("go [url=home]to\nthe[/url] house", markup: true);
        Assert.Equal([null, "home", null, "home", null, null],
            new Vector2[] { new(25, 10), new(31, 10), new(55, 10), new(5, 40), new(35, 40), new(5, 60) }.Select(layout.LinkAt));
    }

    /// <summary>
    /// The line feed counts as a character: 2 is the place after "b", 3 the start of the next line,
    /// and 6, the length of the text, the place after the last letter.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(2, 20, 0)]
    [InlineData(3, 0, 25)]
    [InlineData(6, 30, 25)]
    public void CaretAndCharacterAgree(int character, float x, float y)
    {
        var layout = Lay("ab\ncde");
        Assert.Equal(new Vector2(x, y), layout.CaretAt(character));
        Assert.Equal(character, layout.CharacterAt(new(x + 1, y + 1)));
    }

    [Fact]
    public void AnOldLayoutIsFilledAgain()
    {
        var layout = Lay("[b]some[/b] text\nof old", markup: true);
        // The layout passed in is refilled and returned, so whoever still holds it sees the new
        // text. Three letters at size 10 are 15 wide and 12.5 high.
        var again = rasteriser.Shape(new TextRequest("new", font, 10), layout);
        Assert.Same(layout, again);
        Assert.Equal(("new", new Vector2(15, 12.5f)), (again.ProcessedText, again.PrintedSize));
    }

    /// <summary>
    /// The two letters take 10 each and the borrowed figures 20 each, 60 in all; the Latin face's
    /// own figures would give 40.
    /// </summary>
    [Fact]
    public void FiguresAreLentAlsoWhereTheFaceHasItsOwn() =>
        Assert.Equal(60, rasteriser.Shape(new TextRequest("a12b", new Font("Lent", ["latin"], TestFont.Read) { Figures = "figures" }, 20)).PrintedSize.X);

    [Fact]
    public void UnknownCharactersAndMissingFacesDoNoHarm()
    {
        var holes = new Font("Holes", ["lost", "latin"], TestFont.Read);
        // Lone surrogates, an unassigned character, a combining accent, right-to-left letters and
        // a zero must pass through shaping and drawing without an exception. The face that can't
        // be read is reported once, not for each text.
        foreach (var text in new[] { "😀 \u0378 \uD800 e\u0301 \uDC00\u200D\uFE0F", "שלום", "\0" })
        {
            var layout = rasteriser.Shape(new TextRequest(text, holes, 20));
            Draw(layout);
        }
        Assert.Single(TakeErrors());
        // Letters of a font of this computer, or boxes.
        Assert.InRange(rasteriser.Shape(new TextRequest("abc", new Font("None", [], TestFont.Read), 20)).PrintedSize.X, 20, 60);
    }

    /// <summary>Own colours lie in a first picture, the part to be tinted in a second one that has light but no alpha.</summary>
    [Fact]
    public void OutlinesAndTintedTextAreKeptApart()
    {
        var plain = rasteriser.Shape(new TextRequest("a", font, 20));
        var outlined = rasteriser.Shape(new TextRequest("a", font, 20) { Look = new(TextEffect.Outline) { OutlineColor = new(1, 0, 0), OutlineWidth = 2 } });
        // At size 20 the letter's box is 8 wide and reaches from 6 to 20 below the top. The first
        // point is its middle, the second lies one pixel to its left, within an outline 2 wide.
        var (inside, rim) = (new Vector2(4, 13), new Vector2(-1, 13));
        Assert.Equal([0xFFFFFFFF], Draw(plain, inside));
        Assert.Equal([0], Draw(plain, rim));
        Assert.Equal([0xFF000000, 0x00FFFFFF], Draw(outlined, inside));
        Assert.Equal([0xFF0000FF, 0], Draw(outlined, rim));
    }

    /// <summary>
    /// The planes lie one below the other in one buffer, so plane p starts p * height rows down.
    /// Adding the margin turns a point of the layout into a pixel and lets -1 reach the rim. The
    /// result holds one value for each plane.
    /// </summary>
    private uint[] Draw(TextLayout layout, Vector2 at = default)
    {
        var (width, height, margin) = layout.Raster(1);
        var pixels = new uint[width * height * layout.Planes];
        rasteriser.Draw(layout, 1, System.Runtime.InteropServices.MemoryMarshal.AsBytes(pixels.AsSpan()));
        return [.. Enumerable.Range(0, layout.Planes).Select(p => pixels[(p * height + (int)at.Y + margin) * width + (int)at.X + margin])];
    }
}
