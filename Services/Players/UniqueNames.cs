using System.Text;

namespace Larkmoor.Services;

/// <summary>
/// Names of players or of guilds: each belongs to one of them. They are compared as eyes do it: whatever their case and form, and without what cannot be seen.
/// </summary>
/// <param name="table">Has an id, a name, the day it was made, and the name as it is compared.</param>
internal sealed class UniqueNames(Database database, string table, int longest)
{
    /// <summary>Characters that cannot be seen, from the soft hyphen to the tags; the last of them is braille without a dot.</summary>
    private static readonly (int First, int Last)[] invisible =
    [
        (0xAD, 0xAD), (0x34F, 0x34F), (0x61C, 0x61C), (0x115F, 0x1160), (0x17B4, 0x17B5), (0x180B, 0x180F), (0x200B, 0x200F), (0x202A, 0x202E), (0x2060, 0x206F), (0x3164, 0x3164),
        (0xFE00, 0xFE0F), (0xFEFF, 0xFEFF), (0xFFA0, 0xFFA0), (0xFFF0, 0xFFF8), (0xFFFE, 0xFFFF), (0x1BCA0, 0x1BCA3), (0x1D173, 0x1D17A), (0xE0000, 0xE0FFF), (0x2800, 0x2800),
    ];

    /// <summary>Cyrillic and Greek letters, and the Latin ones that they look like. Capitals are enough: the rest is compared as if it were some.</summary>
    private const string Others = "АВЕЅІЈКМНОРСТУХҺӀԀԚԜΑΒΕΖΗΙΚΜΝΟΡΤΥΧͿ", Latin = "ABESIJKMHOPCTYXHIDQWABEZHIKMNOPTYXJ";

    /// <summary>A name in the form in which two names are compared; empty when there is nothing to see.</summary>
    internal static string Fold(string name)
    {
        var seen = new StringBuilder();
        foreach (var rune in name.EnumerateRunes())
            if (!invisible.Any(range => rune.Value >= range.First && rune.Value <= range.Last)) seen.Append(rune);
        // Without their accents first: then those do not hide what a letter looks like.
        var letters = seen.Replace('ϲ', 'c').Replace('Ϲ', 'C').ToString().Normalize(NormalizationForm.FormKD).ToUpperInvariant().ToCharArray();
        for (var i = 0; i < letters.Length; i++)
            if (Others.IndexOf(letters[i]) is >= 0 and var place) letters[i] = Latin[place];
        return new string(letters).Normalize(NormalizationForm.FormKC).Trim();
    }

    /// <summary>The name as it is kept. Letters that join others are needed in some languages; those that turn the writing round only deceive.</summary>
    /// <exception cref="RefusedException">Nobody can have it.</exception>
    internal string Check(string name) => name.Trim() is { Length: > 0 } trimmed && trimmed.Length <= longest && Fold(trimmed).Length > 0
        && !trimmed.Any(static letter => char.IsControl(letter) || letter is (>= '\u202A' and <= '\u202E') or (>= '\u2066' and <= '\u2069') or '\u2028' or '\u2029')
        ? trimmed : throw new RefusedException(BackEndCode.InvalidRequest, $"A name has 1 to {longest} letters, some of them to be seen.");

    /// <param name="own">Who may have it already.</param>
    internal bool IsFree(string name, string? own) => database.Value($"SELECT 1 FROM {table} WHERE folded = $1 AND id <> $2", Fold(name), own ?? "") is null;

    /// <summary>Gives somebody a name; false when another one has it.</summary>
    internal bool Claim(string id, string name) => database.Together(() =>
        IsFree(name, id) && database.Run($"UPDATE {table} SET name = $1, folded = $2 WHERE id = $3", name, Fold(name), id) > 0);

    /// <summary>Adds numbers to names that have become equal since the way to compare them has changed; the oldest one stays.</summary>
    internal void TellApart() => database.Together(() =>
    {
        var waiting = database.Rows($"SELECT id, name FROM {table} WHERE name <> '' AND (folded IS NULL OR folded = char(10) || id) ORDER BY created, id", static r => (r.GetString(0), r.GetString(1)));
        foreach (var (id, name) in waiting)
        {
            var free = name;
            for (var number = 1; Fold(free).Length == 0 || !Claim(id, free); number++) free = $"{Shorten(name, longest - $"{number}".Length)}{number}";
        }
        return waiting.Count;
    });

    private static string Shorten(string name, int length) => name.Length <= length ? name : name[..(char.IsHighSurrogate(name[length - 1]) ? length - 1 : length)];
}
