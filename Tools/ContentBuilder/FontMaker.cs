using Engine;

namespace ContentBuilder;

/// <summary>Takes the fonts that <c>Content/fonts.tsv</c> names out of their packages.</summary>
public sealed class FontMaker : IMaker
{
    public void Plan(ContentBuild build)
    {
        var table = build.Files.First(f => f.Name == "fonts.tsv");
        var fonts = new List<(string Name, string File)>();
        foreach (var row in new Table(table).Rows)
        {
            var file = build.Packages.PathOf(row["package"], row["file"]);
            if (!File.Exists(file)) build.Problems.Add(ProblemCode.UnknownReference, row.At("file"), $"the package {row["package"]} has no {row["file"]}");
            fonts.Add(("Fonts/" + row["name"], file));
        }
        build.Assets.UnionWith(fonts.Select(f => f.Name));
        build.Bundle("fonts", [table], build.Packages.Version, (bundle, _) =>
            Parallel.ForEach(fonts, font => bundle.Add(font.Name, AssetKinds.Font, File.ReadAllBytes(font.File))));
    }
}
