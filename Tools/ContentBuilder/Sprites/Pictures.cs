using System.Text.RegularExpressions;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>The package's object pictures, found by code or by their name in the picture table.</summary>
public sealed partial class Pictures(Packages packages, SourceFile table)
{
    /// <summary>Pixels on each side of a picture.</summary>
    public const int Side = 256;
    public const string TableName = "data/pictures.tsv";
    const string Package = "@lobehub/fluent-emoji-3d";

    /// <param name="NotWith">Codes of pictures that players would call by the same name.</param>
    public sealed record Picture(string Code, string Name, string Group, bool Hidden, string[] NotWith);

    public SourceFile Table { get; } = table;

    readonly List<Picture> all = [.. new Table(table).Rows.Select(row => new Picture(row["code"], row["name"], row["group"], row["hidden"] == "yes", Others(row["notes"])))];

    public Picture? Find(string codeOrName) =>
        all.Find(p => p.Code == codeOrName || p.Name == codeOrName) ??
        (File.Exists(PathOf(codeOrName)) ? new(codeOrName, codeOrName, "", false, []) : null); // skin tones are not in the table

    /// <summary>Whether one name fits both.</summary>
    public bool AreAlike(Picture a, Picture b) => a.NotWith.Contains(b.Code) || b.NotWith.Contains(a.Code);

    /// <summary>Notes such as "not with 1f3a5, 1f4f9" and "twin of 1f512".</summary>
    static string[] Others(string notes) => [.. Alike().Matches(notes).SelectMany(m => m.Groups[1].Value.Split([',', ' '], StringSplitOptions.RemoveEmptyEntries))];

    [GeneratedRegex(@"(?:not with|twin of|too like) ((?:[0-9a-f]{4,}(?:-[0-9a-f]+)*(?:, )?)+)")]
    private static partial Regex Alike();

    public IEnumerable<string> Names => all.Select(p => p.Name);

    public IEnumerable<Picture> HiddenOf(string group) => all.Where(p => p.Group == group && p.Hidden);

    public bool Has(string code) => File.Exists(PathOf(code));

    public SKBitmap Load(string code) =>
        SKBitmap.Decode(PathOf(code), new SKImageInfo(Side, Side, SKColorType.Rgba8888, SKAlphaType.Premul));

    string PathOf(string code) => packages.PathOf(Package, $"assets/{code}.webp");
}
