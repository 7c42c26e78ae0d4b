namespace Engine;

/// <summary>Finds the lines of a shaped text, and the font size at which they fit their frame.</summary>
internal static class LineBreaker
{
    /// <summary>A text that is too wide is rather shrunk to this share than given more lines.</summary>
    private const float ShrinkBeforeBreaking = 0.8f;

    /// <summary>Words stay whole down to this size; only below it a break goes through one.</summary>
    private const float SmallestReadable = 13;

    /// <summary>Only texts of up to so many lines are given lines of equal length. Longer ones are read as paragraphs.</summary>
    private const int MostBalanced = 4;

    /// <summary>A single last word looks forgotten when the longest line has this many times its width.</summary>
    private const float LonelyShare = 3;

    private const string NeverFirst = "、。，．・：；？！゛゜ヽヾゝゞ々ー）］｝〕〉》」』】〙〗〟’”»ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ…‥～,.:;?!)]}";
    private const string NeverLast = "（［｛〔〈《「『【〘〖〝‘“«([{";

    /// <summary>Fills the text's lines and returns the size to draw them at.</summary>
    internal static float Fit(TextLayout text, in TextRequest request)
    {
        var (size, frame) = (request.Size, request.Frame);
        var most = request.MaxLines > 0 ? request.MaxLines : int.MaxValue;
        switch (request.Overflow)
        {
            case Overflow.Shrink:
                size = Shrink(text, request, most);
                break;
            case Overflow.Clamp:
                Break(text, frame.X / size, insideWords: true);
                most = Math.Clamp((int)((frame.Y - size) / text.HeightOf(size) + 1.001f), 1, most);
                break;
            case Overflow.ResizeHeight:
                Break(text, frame.X / size, insideWords: true);
                break;
            case Overflow.ResizeFreely:
                Break(text, float.PositiveInfinity, insideWords: false);
                break;
        }
        if (text.Lines.Count > most) text.Lines.RemoveRange(most, text.Lines.Count - most);
        else if (!request.Typed && text.Lines.Count is > 1 and <= MostBalanced && (request.Alignment == Alignment.Center || request.Overflow == Overflow.Shrink && LeavesAWordAlone(text)) && IsWhole(text))
            Balance(text);
        return size;
    }

    private static bool LeavesAWordAlone(TextLayout text)
    {
        var last = text.Lines[^1];
        if (last.Width * LonelyShare > Widest(text)) return false;
        for (var i = last.First + 1; i < last.End; i++)
            if (MayBreak(text.Characters, text.Glyphs[i].Character)) return false;
        return !text.Glyphs[text.Lines[^2].Next - 1].IsLineFeed;
    }

    /// <summary>Makes the lines about equally long without adding any, so that no single word is left below a full line.</summary>
    private static void Balance(TextLayout text)
    {
        var (lines, high) = (text.Lines.Count, Widest(text));
        var low = high / lines;
        while (high - low > Slack * 100)
        {
            var middle = (low + high) / 2;
            Break(text, middle, false);
            if (text.Lines.Count == lines && Widest(text) <= middle + Slack) high = middle;
            else low = middle;
        }
        Break(text, high, false);
    }

    internal static bool IsWhole(TextLayout text)
    {
        if (text.Lines is [.., var last] && last.Next < text.Glyphs.Count) return false;
        return text.Lines.TrueForAll(line => line.Next > line.End || line.Next == text.Glyphs.Count || MayBreak(text.Characters, text.Glyphs[line.Next].Character));
    }

    private static float Shrink(TextLayout text, in TextRequest request, int most)
    {
        var size = request.Size;
        if (Fits(text, request, size, most, false)) return size;

        Break(text, float.PositiveInfinity, false);
        var (lines, widest) = (text.Lines.Count, Widest(text));
        // The last line needs its glyphs' height only, not the distance to a next one.
        var high = (request.Frame.Y - (lines - 1) * request.LineSpacing) / ((lines - 1) * (text.HeightOf(1) - request.LineSpacing) + 1);
        var whole = Math.Min(high, request.Frame.X / widest);
        if (lines <= most && whole >= size * ShrinkBeforeBreaking) return Math.Min(whole, size);

        return Largest(text, request, most, SmallestReadable, false) ?? Largest(text, request, most, 1, true) ?? 1;
    }

    /// <summary>The largest size, in half units, at which the text fits.</summary>
    private static float? Largest(TextLayout text, in TextRequest request, int most, float lowest, bool insideWords)
    {
        var (low, high) = ((int)(lowest * 2), (int)(request.Size * 2));
        float? best = null;
        while (low <= high)
        {
            var middle = (low + high) / 2;
            if (Fits(text, request, middle / 2f, most, insideWords)) (best, low) = (middle / 2f, middle + 1);
            else high = middle - 1;
        }
        // The last try may have been a larger size than the best.
        if (best is { } size) Fits(text, request, size, most, insideWords);
        return best;
    }

    private static bool Fits(TextLayout text, in TextRequest request, float size, int most, bool insideWords)
    {
        var limit = request.Frame.X / size;
        Break(text, limit, insideWords);
        var lines = text.Lines.Count;
        return lines <= most && (lines - 1) * text.HeightOf(size) + size <= request.Frame.Y + 0.01f && Widest(text) <= limit + Slack;
    }

    private const float Slack = 0.001f;

    private static float Widest(TextLayout text)
    {
        var widest = 0f;
        foreach (var line in text.Lines) widest = Math.Max(widest, line.Width);
        return widest;
    }

    /// <summary>Fills lines up to a width; a word that is wider stands out unless breaks may go through words.</summary>
    private static void Break(TextLayout text, float limit, bool insideWords)
    {
        var glyphs = text.Glyphs;
        text.Lines.Clear();
        var (first, chance, width) = (0, 0, 0f);
        for (var i = 0; i < glyphs.Count; i++)
        {
            var glyph = glyphs[i];
            if (glyph.IsLineFeed)
            {
                Add(text, first, i, i + 1);
                (first, chance, width) = (i + 1, 0, 0);
                continue;
            }
            var starts = i > first && glyph.Character != glyphs[i - 1].Character;
            if (starts && MayBreak(text.Characters, glyph.Character)) chance = i;
            if (width + glyph.Advance > limit + Slack && !IsBlank(text.Characters[glyph.Character]))
            {
                var next = chance > first ? chance : insideWords && starts ? i : 0;
                if (next > 0)
                {
                    Add(text, first, next, next);
                    (first, chance, width) = (next, 0, 0);
                    i = next - 1;
                    continue;
                }
            }
            width += glyph.Advance;
        }
        Add(text, first, glyphs.Count, glyphs.Count);
    }

    private static void Add(TextLayout text, int first, int end, int next)
    {
        while (end > first && IsBlank(text.Characters[text.Glyphs[end - 1].Character])) end--;
        var width = 0f;
        for (var i = first; i < end; i++) width += text.Glyphs[i].Advance;
        text.Lines.Add(new TextLine(first, end, next, width));
    }

    /// <summary>Whether a line may begin with this character: after a blank, and between Chinese and Japanese ones.</summary>
    private static bool MayBreak(List<char> text, int at)
    {
        var (before, after) = (text[at - 1], text[at]);
        if (IsBlank(before)) return !IsBlank(after);
        return (IsIdeograph(before) || IsIdeograph(after)) && !NeverFirst.Contains(after) && !NeverLast.Contains(before);
    }

    private static bool IsBlank(char c) => c == '\u200B' || char.IsWhiteSpace(c) && c is not ('\u00A0' or '\u2007' or '\u202F');

    private static bool IsIdeograph(char c) => c is >= '\u2E80' and < '\uA000' or >= '\uF900' and < '\uFB00' or >= '\uFF00' and < '\uFFF0' || char.IsSurrogate(c);
}
