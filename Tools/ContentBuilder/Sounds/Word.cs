/*
 * Splits a line into words that know their place, and hands them out in order. Word turns its text
 * into numbers or named values and makes the exceptions that point at it; Words keeps the position
 * and complains when a line ends too early.
 */
using System.Globalization;
using Engine;

namespace ContentBuilder;

/// <summary>A word of a recipe or score, with its place for whoever cannot make sense of it.</summary>
readonly record struct Word(string Text, Place Place)
{
    public static List<Word> Of(SourceFile file, int line, string text)
    {
        var words = new List<Word>();
        for (var at = 0; at < text.Length;)
        {
            // A # begins a comment only where a word could begin; inside a word, as in "c#4", it
            // is kept.
            if (char.IsWhiteSpace(text[at])) at++;
            else if (text[at] == '#') break;
            else
            {
                var start = at;
                while (at < text.Length && !char.IsWhiteSpace(text[at])) at++;
                words.Add(new(text[start..at], file.At(line, start + 1)));
            }
        }
        return words;
    }

    public ContentException Wrong(string why) => new(ProblemCode.WrongValue, Place, why);

    public float Number(float least, float most)
    {
        if (!float.TryParse(Text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number)) throw Wrong($"'{Text}' is no number");
        // Both limits are allowed. NaN fails either comparison and is refused as well.
        return number >= least && number <= most ? number : throw Wrong($"{Text} should be from {least} to {most}");
    }

    /// <summary>One of several names.</summary>
    public T In<T>(IReadOnlyDictionary<string, T> names, string kind) =>
        names.TryGetValue(Text, out var found) ? found : throw Wrong($"there is no {kind} '{Text}'{Nearest.Hint(Text, names.Keys)}");
}

/// <summary>Walks through the words of a line.</summary>
sealed class Words(List<Word> words, Place line)
{
    int next;

    public Place Line => line;
    public bool Over => next >= words.Count;
    /// <summary>
    /// Does not check for the end, so ask Over first; Take does so itself.
    /// </summary>
    public Word Peek => words[next];
    public Word Take(string what) => Over ? throw new ContentException(ProblemCode.WrongValue, line, $"{what} is missing at the end of the line") : words[next++];
}
