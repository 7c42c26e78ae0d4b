using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text;

namespace Larkmoor.Frame;

/// <summary>Helpers that the whole game calls.</summary>
/// <content>Texts and names.</content>
public static partial class Extensions
{
    private const string TextPrefix = "ID_Text_", SpritePrefix = "ID_Sprite_";
    private static readonly CultureInfo english = CultureInfo.GetCultureInfo("en");

    /// <summary>0 when the text is no number as the player's system writes it.</summary>
    public static int TryGetInt(this string? str) => int.TryParse(str, out var value) ? value : 0;
    public static float TryGetFloat(this string? str) => float.TryParse(str, out var value) ? value : 0;
    public static bool TryGetBool(this string? str) => bool.TryParse(str, out var value) && value;

    /// <summary>How the game's language writes numbers and dates, whatever the system speaks.</summary>
    public static CultureInfo Culture => InstancesManager.LocalizationManager?.CurLocalization?.Culture ?? CultureInfo.InvariantCulture;

    /// <summary>An amount as the game's language writes it: 24,350 or 24.350.</summary>
    public static string ToText(this int amount) => amount.ToString("N0", Culture);

    /// <summary>Hundredths as the game's language writes them: 30% or 30 %, which stays in one line.</summary>
    public static string ToPercent(this int hundredths) => (hundredths / 100m).ToString("P0", InstancesManager.LocalizationManager?.CurLocalization?.Culture ?? english).Replace(' ', '\u00A0');

    /// <summary>How many of a thing: ×12.</summary>
    public static string ToTimes(this int count) => $"×{count.ToText()}";

    /// <summary>With the month's name, which no reader takes for the day: 5 January 2026 or 5. Januar 2026.</summary>
    public static string ToDateText(this DateTime date) => string.Format(CultureInfo.InvariantCulture,
        LocalizationManager.GetLocalizedString("ID_Text_Date", true), date.Day, LocalizationManager.GetLocalizedString($"ID_Text_Month_{date.Month}", true), date.Year);

    /// <summary>As the game's language writes it: 3:05 PM or 15:05.</summary>
    public static string ToTimeText(this DateTime time) => time.ToString("t", Culture);

    public static string TryGetLocalizationIDForText(this string name) => WithPrefix(name, TextPrefix);
    public static string TryGetLocalizationIDForSprite(this string name) => WithPrefix(name, SpritePrefix);

    /// <summary>"chair12" becomes "chair".</summary>
    [return: NotNullIfNotNull(nameof(name))]
    public static string? RemoveNumeralAtTheEndOfString(this string? name) => name?[..EndOfLetters(name)];

    /// <summary>"chair12" gives "12".</summary>
    public static string GetNumeralAtTheEndOfString(this string? name) => name?[EndOfLetters(name)..] ?? "";

    /// <summary>The first character in upper case, the others in lower case.</summary>
    public static string CapitalizeName(this string? name) => string.IsNullOrEmpty(name) ? "" : char.ToUpper(name[0]) + name[1..].ToLower();

    private static string WithPrefix(string name, string prefix) => name.StartsWith(prefix, StringComparison.Ordinal) ? name : prefix + name;

    private static int EndOfLetters(string name)
    {
        var end = name.Length;
        while (end > 0 && char.IsDigit(name[end - 1])) end--;
        return end;
    }
}

public static class StringHelper
{
    /// <summary>The text from its end to its beginning; accents stay on their letters.</summary>
    public static string Reverse(string s)
    {
        var reversed = new StringBuilder(s.Length);
        for (var i = 0; i < s.Length;)
        {
            var sign = StringInfo.GetNextTextElement(s, i);
            reversed.Insert(0, sign);
            i += sign.Length;
        }
        return reversed.ToString();
    }
}
