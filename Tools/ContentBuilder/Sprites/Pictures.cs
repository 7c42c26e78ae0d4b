using SkiaSharp;

namespace ContentBuilder;

/// <summary>The package's object pictures, found by code or by their name in the picture table.</summary>
public sealed class Pictures(Packages packages, SourceFile table)
{
    /// <summary>Pixels on each side of a picture.</summary>
    public const int Side = 256;
    const string Package = "@lobehub/fluent-emoji-3d";

    public sealed record Picture(string Code, string Name, string Group, bool Hidden);

    readonly List<Picture> all = [.. new Table(table).Rows.Select(row => new Picture(row["code"], row["name"], row["group"], row["hidden"] == "yes"))];

    public Picture? Find(string codeOrName) =>
        all.Find(p => p.Code == codeOrName || p.Name == codeOrName) ??
        (File.Exists(PathOf(codeOrName)) ? new(codeOrName, codeOrName, "", false) : null); // skin tones are not in the table

    public IEnumerable<Picture> HiddenOf(string group) => all.Where(p => p.Group == group && p.Hidden);

    public bool Has(string code) => File.Exists(PathOf(code));

    public SKBitmap Load(string code) =>
        SKBitmap.Decode(PathOf(code), new SKImageInfo(Side, Side, SKColorType.Rgba8888, SKAlphaType.Premul));

    string PathOf(string code) => packages.PathOf(Package, $"assets/{code}.webp");
}
