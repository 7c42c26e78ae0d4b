/*
 * Turns each usable row of fonts.tsv into two bundle entries: a small text under Fonts/ that says
 * how the font is put together, and the bytes of its file under Faces/. Plan checks the rows and
 * builds the texts, then gives Bundle a callback that writes both. The texts name faces through
 * FaceOf, as the stored bytes do, so the two must keep sharing it.
 */
using System.Globalization;
using System.Text;
using Engine;

namespace ContentBuilder;

/// <summary>Takes the fonts that <c>Content/fonts.tsv</c> names out of their packages.</summary>
public sealed class FontMaker : IMaker
{
    public void Plan(ContentBuild build)
    {
        var table = build.Files.First(f => f.Name == "fonts.tsv");
        var rows = new Table(table).Rows;
        var fonts = new List<(string Name, string File, string Text)>();
        foreach (var row in rows)
        {
            var file = build.Packages.PathOf(row["package"], row["file"]);
            if (!File.Exists(file))
            {
                build.Problems.Add(ProblemCode.UnknownReference, row.At("file"), $"the package {row["package"]} has no {row["file"]}");
                continue;
            }
            // The font's own name leads, ahead of its fallbacks in their order. It is itself a
            // row, so the check below can only fail for a fallback.
            var faces = row["fallbacks"].Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries).Prepend(row["name"]).ToList();
            foreach (var name in faces)
                if (!rows.Any(r => r["name"] == name)) build.Problems.Add(ProblemCode.UnknownReference, row.At("fallbacks"), $"there is no font {name}");
            var figures = row["figures"];
            if (figures != "" && !rows.Any(r => r["name"] == figures)) build.Problems.Add(ProblemCode.UnknownReference, row.At("figures"), $"there is no font {figures}");
            var wordSpace = (row.Number("word space") ?? 0).ToString(CultureInfo.InvariantCulture);
            // The order of lines is the format: font A with fallbacks "B, C", no figures and no
            // word space gives 0, an empty line, Faces/A, Faces/B, Faces/C.
            fonts.Add((row["name"], file, string.Join('\n', [wordSpace, figures == "" ? "" : FaceOf(figures), .. faces.Select(FaceOf)])));
        }
        foreach (var font in fonts) build.Assets.Add("Fonts/" + font.Name, AssetKinds.Font);
        // The font files are not listed as inputs; the version of the packages is passed beside
        // the table instead.
        build.Bundle("fonts", [table], build.Packages.Version, (bundle, _) => Parallel.ForEach(fonts, font =>
        {
            bundle.Add("Fonts/" + font.Name, AssetKinds.Font, Encoding.UTF8.GetBytes(font.Text), false, TextMaker.FontFolder + font.Name);
            bundle.Add(FaceOf(font.Name), AssetKinds.Text, File.ReadAllBytes(font.File));
        }));
    }

    static string FaceOf(string font) => "Faces/" + font;
}
