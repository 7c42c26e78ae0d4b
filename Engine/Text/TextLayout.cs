using System.Numerics;

namespace Engine;

/// <summary>
/// A text with every glyph in its place. Points count from the upper left corner of the text's block, y down, in reference pixels.
/// </summary>
public sealed class TextLayout
{
    internal readonly List<char> Characters = [];
    internal readonly List<TextSpan> Spans = [];
    internal readonly List<GlyphRun> Runs = [];
    internal readonly List<Glyph> Glyphs = [];
    internal readonly List<TextLine> Lines = [];
    private string? processed;

    public TextRequest Request { get; internal set; }

    /// <summary>The size asked for, or the smaller one at which the text fits.</summary>
    public float Size { get; private set; }

    /// <summary>Width of the longest line, height of all lines.</summary>
    public Vector2 PrintedSize { get; private set; }

    /// <summary>The text as shown, without codes and with a line feed at each break.</summary>
    public string ProcessedText => processed ??= Join();

    /// <summary>No line is left out, and no break goes through a word.</summary>
    public bool IsWhole => LineBreaker.IsWhole(this);

    internal float LineHeight { get; private set; }
    internal float Ascent => Request.Font.Ascent * Size;

    /// <summary>
    /// Two when some of the text is drawn in colours that a tint must not touch: their picture comes first, and what is tinted lies above it.
    /// </summary>
    public int Planes { get; private set; }

    internal void Arrange()
    {
        var request = Request;
        Size = LineBreaker.Fit(this, request);
        LineHeight = HeightOf(Size);
        var width = 0f;
        foreach (var line in Lines) width = Math.Max(width, line.Width);
        PrintedSize = Characters.Count == 0 ? Vector2.Zero : new Vector2(width * Size, Lines.Count * LineHeight);
        processed = null;
        var untinted = Spans.Exists(static s => s.Untinted) || Runs.Exists(static r => r.Face is { IsColored: true });
        Planes = request.Look.HasShadow || request.Look.HasOutline || untinted ? 2 : 1;
    }

    internal float HeightOf(float size) => (Request.Font.Ascent + Request.Font.Descent) * size + Request.LineSpacing;

    /// <summary>Where a line begins.</summary>
    internal float LineStart(in TextLine line) => (PrintedSize.X - line.Width * Size) * Request.Alignment switch
    {
        Alignment.Center => 0.5f,
        Alignment.Right => 1,
        _ => 0,
    };

    /// <summary>Pixels that each plane of the painted text takes at a scale, and how many of them lie outside the block on each side.</summary>
    public (int Width, int Height, int Margin) Raster(float scale)
    {
        var look = Request.Look;
        // Slanted and accented glyphs reach a little over their line.
        var reach = Size * 0.12f;
        if (look.HasOutline) reach += look.OutlineWidth;
        if (look.HasShadow) reach += Math.Max(Math.Abs(look.ShadowOffset.X), Math.Abs(look.ShadowOffset.Y));
        var margin = (int)MathF.Ceiling(reach * scale) + 1;
        return ((int)MathF.Ceiling(PrintedSize.X * scale) + 2 * margin, (int)MathF.Ceiling(PrintedSize.Y * scale) + 2 * margin, margin);
    }

    /// <summary>The shown character before which a caret at this point stands.</summary>
    public int CharacterAt(Vector2 point)
    {
        if (Lines.Count == 0) return 0;
        var line = Lines[Math.Clamp((int)MathF.Floor(point.Y / LineHeight), 0, Lines.Count - 1)];
        var x = LineStart(line);
        for (var i = line.First; i < line.End; i++)
        {
            var advance = Glyphs[i].Advance * Size;
            if (point.X < x + advance / 2) return Glyphs[i].Character;
            x += advance;
        }
        return line.End < Glyphs.Count ? Glyphs[line.End].Character : Characters.Count;
    }

    /// <summary>The top of a caret that stands before a shown character.</summary>
    public Vector2 CaretAt(int character)
    {
        for (var row = 0; row < Lines.Count; row++)
        {
            var line = Lines[row];
            var last = row == Lines.Count - 1;
            if (!last && line.Next < Glyphs.Count && character >= Glyphs[line.Next].Character) continue;
            var x = LineStart(line);
            for (var i = line.First; i < line.Next && Glyphs[i].Character < character; i++) x += Glyphs[i].Advance * Size;
            return new Vector2(x, row * LineHeight);
        }
        return Vector2.Zero;
    }

    /// <summary>The value of the link that a point lies on.</summary>
    public string? LinkAt(Vector2 point)
    {
        var row = (int)MathF.Floor(point.Y / LineHeight);
        if (row < 0 || row >= Lines.Count) return null;
        var x = LineStart(Lines[row]);
        for (var i = Lines[row].First; i < Lines[row].End; i++)
        {
            var advance = Glyphs[i].Advance * Size;
            if (point.X >= x && point.X < x + advance) return SpanAt(Glyphs[i].Character).Link;
            x += advance;
        }
        return null;
    }

    internal TextSpan SpanAt(int character)
    {
        var i = Spans.Count - 1;
        while (i > 0 && Spans[i].Start > character) i--;
        return Spans[i];
    }

    private string Join()
    {
        var text = new System.Text.StringBuilder();
        foreach (var line in Lines)
        {
            if (text.Length > 0 || line.First > 0) text.Append('\n');
            if (line.End == line.First) continue;
            var end = line.End < Glyphs.Count ? Glyphs[line.End].Character : Characters.Count;
            for (var i = Glyphs[line.First].Character; i < end; i++) text.Append(Characters[i]);
        }
        return text.ToString();
    }
}

/// <summary>One glyph; lengths are shares of the font size, so that a text is shaped once for all sizes.</summary>
internal record struct Glyph(ushort Id, ushort Run, int Character, float Advance, Vector2 Offset)
{
    public const ushort LineFeed = ushort.MaxValue;
    public readonly bool IsLineFeed => Run == LineFeed;
}

/// <summary>The face and style of a stretch of glyphs; no face where the computer has none at all.</summary>
internal readonly record struct GlyphRun(FontFace? Face, FontStyle Style);

/// <summary>Glyphs from First to End are shown, the blanks from End to Next are not; the width is a share of the font size.</summary>
internal readonly record struct TextLine(int First, int End, int Next, float Width);
