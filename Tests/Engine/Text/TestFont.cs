/*
 * Builds small TrueType files in memory, so that tests depend neither on installed fonts nor on
 * real letter shapes. Make names the faces and passes Read, which picks the character ranges of a
 * face; File writes the tables and the directory in front of them, using Words and Longs for
 * big-endian numbers. The measures live in the hmtx and hhea tables, and the expected numbers of
 * the layout tests rest on them.
 */
using System.Buffers.Binary;
using System.Text;

namespace Engine.Tests;

/// <summary>A font made in memory with round measures: letters are half as wide as the font size, ideographs as wide; a line is 1.25 high.</summary>
public static class TestFont
{
    /// <summary>
    /// These are glyph numbers and must match the order of entries in hmtx and loca. Glyph 0 is the
    /// one for missing characters. Only the letter has an outline; ideographs have a width but
    /// paint nothing.
    /// </summary>
    private const int Letter = 1, Blank = 2, Ideograph = 3;

    /// <summary>A chain of a Latin face and a Chinese one.</summary>
    public static Font Make() => new("Test", ["latin", "chinese"], Read);

    /// <summary>
    /// An unknown name gives null, which tests use for a face that can't be read. The digits of
    /// "figures" map to the wide glyph, so they can be told from those of "latin" by their width.
    /// </summary>
    public static byte[]? Read(string face) => face switch
    {
        "latin" => File((' ', ' ', Blank), ('!', '~', Letter), ('\u00A0', '\u00A0', Blank), ('\u00A1', '\u024F', Letter), ('\u0400', '\u04FF', Letter)),
        "chinese" => File(('\u3000', '\u9FFF', Ideograph), ('\uFF00', '\uFFEF', Ideograph)),
        "figures" => File(('0', '9', Ideograph)),
        _ => null,
    };

    /// <summary>
    /// The character map is of format 13, where a whole range shares one glyph; in format 12 the
    /// glyph numbers would count up along the range.
    /// </summary>
    private static byte[] File(params (char From, char To, int Glyph)[] characters)
    {
        // Corners are stored as steps from the one before: (0,0), (0,700), (400,700), (400,0) in
        // units of 1000 to the font size.
        byte[] box = [.. Words(1, 0, 0, 400, 700, 3, 0), 1, 1, 1, 1, .. Words(0, 0, 400, 0, 0, 700, 0, -700)];  // one contour of four corners
        var tables = new (string Tag, byte[] Data)[]
        {
            ("cmap", [.. Words(0, 1, 3, 10, 0, 12, 13, 0), .. Longs(16 + characters.Length * 12, 0, characters.Length),
                .. characters.SelectMany(c => Longs(c.From, c.To, c.Glyph))]),
            ("glyf", box),
            ("head", [.. Longs(0x10000, 0x10000, 0, 0x5F0F3CF5), .. Words(0, 1000), .. new byte[16], .. Words(0, 0, 1000, 1000, 0, 8, 2, 1, 0)]),
            ("hhea", [.. Longs(0x10000), .. Words(1000, -250, 0, 1000, 0, 0, 1000, 1, 0, 0, 0, 0, 0, 0, 0, 4)]),
            ("hmtx", Words(500, 0, 500, 0, 500, 0, 1000, 0)),
            ("loca", Longs(0, 0, box.Length, box.Length, box.Length)),
            ("maxp", [.. Longs(0x10000), .. Words(4, 4, 1, 0, 0, 2, 0, 0, 0, 0, 0, 0, 0, 0)]),
        };
        // The search values 64, 2 and 48 follow from seven tables of 16 bytes each and must be
        // changed if a table is added or removed.
        var file = new List<byte>([.. Longs(0x10000), .. Words(tables.Length, 64, 2, 48)]);
        var place = file.Count + tables.Length * 16;
        foreach (var (tag, data) in tables)
        {
            file.AddRange([.. Encoding.ASCII.GetBytes(tag), .. Longs(0, place, data.Length)]);
            // Addition binds before the mask, so the length is rounded up to a multiple of four:
            // 34 becomes 36. The padding written below must add the same bytes, here -34 & 3 = 2,
            // or the offsets point beside their tables.
            place += data.Length + 3 & ~3;
        }
        foreach (var (_, data) in tables) file.AddRange([.. data, .. new byte[-data.Length & 3]]);
        return [.. file];
    }

    private static byte[] Words(params int[] values)
    {
        var bytes = new byte[values.Length * 2];
        for (var i = 0; i < values.Length; i++) BinaryPrimitives.WriteInt16BigEndian(bytes.AsSpan(i * 2), (short)values[i]);
        return bytes;
    }

    private static byte[] Longs(params int[] values)
    {
        var bytes = new byte[values.Length * 4];
        for (var i = 0; i < values.Length; i++) BinaryPrimitives.WriteInt32BigEndian(bytes.AsSpan(i * 4), values[i]);
        return bytes;
    }
}
