namespace Engine;

/// <summary>
/// Codes inside a label's text: <c>[RRGGBB]…[-]</c>, <c>[b]…[/b]</c>, <c>[c]…[/c]</c> (without the label's tint), <c>[url=value]…[/url]</c>.
/// Everything else in brackets is text, <c>[[</c> is a bracket. Text that a player typed must be escaped.
/// </summary>
public static class Markup
{
    public static string Escape(string literal) => literal.Replace("[", "[[");

    /// <summary>
    /// Splits a text into the characters to show and the stretches of equal look. Only line feeds stay of the control characters.
    /// </summary>
    internal static void Parse(string text, bool codes, List<char> plain, List<TextSpan> spans)
    {
        plain.Clear();
        spans.Clear();
        var now = new TextSpan(0, 0, false, false, null);
        spans.Add(now);
        var colors = new ColorStack();
        for (var i = 0; i < text.Length; i++)
        {
            var c = text[i];
            if (c == '[' && codes)
            {
                if (i + 1 < text.Length && text[i + 1] == '[') i++;
                else if (ReadCode(text.AsSpan(i), ref colors, ref now) is var length and > 0)
                {
                    i += length - 1;
                    now = now with { Start = plain.Count };
                    if (spans[^1].Start == now.Start) spans[^1] = now;
                    else if (spans[^1] with { Start = now.Start } != now) spans.Add(now);
                    continue;
                }
            }
            if (c == '\t') c = ' ';
            if (c == '\n' || !char.IsControl(c)) plain.Add(c);
        }
    }

    /// <summary>Applies the code that the text begins with and returns its length, or 0 when it is no code.</summary>
    private static int ReadCode(ReadOnlySpan<char> text, ref ColorStack colors, ref TextSpan now)
    {
        var end = text.IndexOf(']');
        if (end < 0) return 0;
        var code = text[1..end];
        if (code is "-") now = now with { Color = colors.Pop() };
        else if (Is(code, "b")) now = now with { Bold = true };
        else if (Is(code, "/b")) now = now with { Bold = false };
        else if (Is(code, "c")) now = now with { Untinted = true };
        else if (Is(code, "/c")) now = now with { Untinted = false };
        else if (Is(code, "/url")) now = now with { Link = null };
        else if (code.StartsWith("url=", StringComparison.OrdinalIgnoreCase)) now = now with { Link = code[4..].ToString() };
        else if (code.Length == 6 && Color.TryParse(code, out var color)) now = now with { Color = colors.Push(color.ToRgba32()) };
        else return 0;
        return end + 1;
    }

    private static bool Is(ReadOnlySpan<char> code, string name) => code.Equals(name, StringComparison.OrdinalIgnoreCase);

    /// <summary>The colours that are open; beyond eight the outer ones are forgotten.</summary>
    private struct ColorStack
    {
        private Slots slots;
        private int count;

        public uint Push(uint color) => slots[count++ & 7] = color;

        public uint Pop()
        {
            count = Math.Max(count - 1, 0);
            return count == 0 ? 0 : slots[count - 1 & 7];
        }

        [System.Runtime.CompilerServices.InlineArray(8)]
        private struct Slots
        {
            private uint first;
        }
    }
}

/// <summary>The look of a text from one character to the start of the next span. Colour 0 is none.</summary>
internal readonly record struct TextSpan(int Start, uint Color, bool Bold, bool Untinted, string? Link);
