namespace Engine;

/// <summary>
/// Fills the gaps of a text: "{0} has something for you", and with words for one and for many "Lose {0:a search|# searches}", where # is the number.
/// </summary>
public static class Sentence
{
    /// <param name="culture">How the text's language writes numbers.</param>
    public static string Fill(string text, IFormatProvider culture, params object?[] words) => string.Format(new Gap(culture), text, words);

    private sealed class Gap(IFormatProvider culture) : IFormatProvider, ICustomFormatter
    {
        public object? GetFormat(Type? type) => type == typeof(ICustomFormatter) ? this : null;

        public string Format(string? forms, object? word, IFormatProvider? provider)
        {
            var said = word is int number ? number.ToString("N0", culture) : Convert.ToString(word, culture) ?? "";
            return forms?.Split('|') is [var one, var many] ? (word is 1 ? one : many).Replace("#", said) : said;
        }
    }
}
