/*
 * Turns the files of one art folder into sprite drafts. Read takes the optional table of sprites
 * first, then each SVG with its row and its measured size, and at last the pictures that the list
 * names. Mistakes in table and list go to the shared problems, and reading continues, so that one
 * run can report many.
 */
using System.Globalization;
using System.Numerics;
using System.Xml;

namespace ContentBuilder;

/// <summary>Finds out which sprites a folder of art holds, without drawing any.</summary>
public sealed class DraftReader(Pictures pictures, Problems problems)
{
    const string SpriteTable = "sprites.tsv", PictureList = "pictures.txt";

    public static bool IsCollection(IEnumerable<SourceFile> folder) => folder.Any(f => f.Extension == ".svg" || Path.GetFileName(f.Name) == PictureList);

    public List<SpriteDraft> Read(IReadOnlyList<SourceFile> folder)
    {
        var rows = new Dictionary<string, Table.Row>();
        if (Find(folder, SpriteTable) is { } table)
            foreach (var row in new Table(table).Rows)
                if (!rows.TryAdd(row["name"], row)) problems.Add(ProblemCode.Duplicate, row.At("name"), $"{row["name"]} is in the table twice");

        var drafts = new List<SpriteDraft>();
        foreach (var drawing in folder.Where(f => f.Extension == ".svg"))
        {
            // Taking the row out leaves only rows without a drawing for the check below. It
            // happens before measuring, so a drawing that fails there is not reported as missing,
            // too. Without a row, null goes into the draft.
            rows.Remove(drawing.Stem, out var row);
            problems.Collect(() =>
            {
                var (size, pixels) = Measure(drawing);
                drafts.Add(new(drawing.Stem, drawing, "", size, pixels, row));
            });
        }
        foreach (var row in rows.Values) problems.Add(ProblemCode.UnknownReference, row.At("name"), $"there is no drawing {row["name"]}.svg");

        // Divided by the density here and multiplied by it again in DrawPicture, so that a picture
        // is asked for at its own side in pixels.
        var side = new Vector2(Pictures.Side / (float)SpriteDraft.Density);
        if (Find(folder, PictureList) is { } list)
            foreach (var (number, text) in list.Lines())
                foreach (var (name, code) in Listed(list.At(number), text))
                {
                    // Drawings are in the list already, so their names clash as well. The draft is
                    // added even after a clash.
                    if (drafts.Exists(d => d.Name == name)) problems.Add(ProblemCode.Duplicate, list.At(number), $"another sprite is called {name}, too");
                    drafts.Add(new(name, null, code, side, side, null));
                }
        return drafts;
    }

    static SourceFile? Find(IEnumerable<SourceFile> folder, string name) => folder.FirstOrDefault(f => Path.GetFileName(f.Name) == name);

    /// <summary>
    /// Pictures that a line takes: "hidden food" is all of that group that may be hidden in scenes, "coins = 1fa99" a picture under a name of its
    /// own, and anything else one picture by its code or name, which then is the sprite's name, too.
    /// </summary>
    IEnumerable<(string Name, string Code)> Listed(Place place, string text)
    {
        const string Group = "hidden ";
        if (text.StartsWith(Group))
        {
            var group = pictures.HiddenOf(text[Group.Length..].Trim()).Select(p => (Slug(p.Name), p.Code)).ToList();
            if (group.Count == 0) problems.Add(ProblemCode.UnknownReference, place, $"there is no group {text[Group.Length..].Trim()}");
            return group;
        }
        // Without an equals sign this is -1, so the whole text is the picture wanted. In "coins =
        // 1fa99" it is 6, which leaves 1fa99 as the code and coins as the name.
        var equals = text.IndexOf('=');
        var wanted = text[(equals + 1)..].Trim();
        if (pictures.Find(wanted) is { } picture) return [(equals < 0 ? Slug(wanted) : text[..equals].Trim(), picture.Code)];
        problems.Add(ProblemCode.UnknownReference, place, $"there is no picture {wanted}");
        return [];
    }

    /// <summary>A name in lower case with hyphens.</summary>
    public static string Slug(string name) =>
        string.Join('-', name.ToLowerInvariant().Split([' ', ',', '\'', '’', '-', '.', '(', ')'], StringSplitOptions.RemoveEmptyEntries));

    static (Vector2 Size, Vector2 Pixels) Measure(SourceFile drawing)
    {
        try
        {
            using var reader = XmlReader.Create(drawing.FullPath);
            // Goes to the root element, past declaration and comments; only its attributes are
            // looked at.
            reader.MoveToContent();
            // The viewBox must have exactly four pieces between single spaces: "0 0 64 32" gives a
            // size of 64 by 32, while a double space makes five pieces and is refused. The first
            // two are not used.
            if (reader["viewBox"]?.Split(' ') is [_, _, var width, var height] && reader["width"] is { } x && reader["height"] is { } y)
                return (new(Number(width), Number(height)), new(Number(x), Number(y)));
        }
        catch (XmlException e)
        {
            throw new ContentException(ProblemCode.Unreadable, drawing.At(e.LineNumber, e.LinePosition), e.Message);
        }
        catch (FormatException) { }
        // Reached when an attribute is missing or the viewBox has another form, and also after a
        // number such as 64px, whose FormatException is swallowed above.
        throw new ContentException(ProblemCode.Unreadable, drawing.At(1), "a drawing is an SVG with viewBox, width and height in plain numbers");

        static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
    }
}
