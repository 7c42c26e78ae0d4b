using System.Globalization;
using System.Numerics;
using System.Xml;
using Engine;

namespace ContentBuilder;

/// <summary>Makes a sprite collection of every folder below <c>Content/art/</c> that holds drawings or a list of pictures.</summary>
public sealed class CollectionMaker : IMaker
{
    const string Art = "art", PictureTable = "data/pictures.tsv", SpriteTable = "sprites.tsv", PictureList = "pictures.txt", Settings = "art/collections.tsv";
    /// <summary>Pixels for each reference unit.</summary>
    const int Density = 2;
    const int LargestTile = 1280;

    /// <summary>A sprite to be: from a drawing, or a package picture where there is no file.</summary>
    sealed record Draft(string Name, SourceFile? Drawing, string Picture, Vector2 Size, Vector2 Pixels, Table.Row? Row)
    {
        public bool IsTiled => MathF.Max(Pixels.X, Pixels.Y) * Density > Packer.LargestPage - 2 * Packer.Step;
        int Columns => IsTiled ? (int)MathF.Ceiling(Pixels.X * Density / LargestTile) : 1;
        int Rows => IsTiled ? (int)MathF.Ceiling(Pixels.Y * Density / LargestTile) : 1;

        /// <summary>The sprites it ends up as. Tiles are named by column and row from the upper left, and have the drawing's anchor.</summary>
        public IEnumerable<(string Name, int Left, int Top, int Right, int Bottom)> Parts(int width, int height)
        {
            for (var row = 0; row < Rows; row++)
                for (var column = 0; column < Columns; column++)
                    yield return (IsTiled ? $"{Name}-{column + 1}-{row + 1}" : Name,
                        width * column / Columns, height * row / Rows, width * (column + 1) / Columns, height * (row + 1) / Rows);
        }
    }

    public void Plan(ContentBuild build)
    {
        var pictureTable = build.Files.First(f => f.Name == PictureTable);
        var pictures = new Pictures(build.Packages, pictureTable);
        var settings = build.Files.FirstOrDefault(f => f.Name == Settings) is { } file ? new Table(file).Rows : [];
        foreach (var row in settings)
            if (!build.In($"{Art}/{row["name"]}").Any()) build.Problems.Add(ProblemCode.UnknownReference, row.At("name"), $"there is no folder {row["name"]}");
        foreach (var folder in build.In(Art).GroupBy(f => f.Folder))
        {
            var files = folder.ToList();
            if (!files.Any(f => f.Extension == ".svg" || f.Name.EndsWith("/" + PictureList))) continue;
            var name = folder.Key[(Art.Length + 1)..];
            var plans = PlanSprites(files, pictures, build.Problems);
            var path = "Atlases/" + name;
            var isDynamic = settings.Any(row => row["name"] == name && row["dynamic"] == "yes");
            build.Assets.Add(path);
            build.Sprites[path] = plans.SelectMany(p => p.Parts(0, 0)).Select(p => p.Name).ToHashSet(StringComparer.Ordinal);
            build.Bundle("art." + name.Replace('/', '.'), [.. files, pictureTable], $"{build.Packages.Version} {isDynamic}",
                (bundle, problems) => Make(build, path, name, isDynamic, plans, new Artist(pictures), bundle));
        }
    }

    static List<Draft> PlanSprites(List<SourceFile> files, Pictures pictures, Problems problems)
    {
        var table = files.Find(f => f.Name.EndsWith("/" + SpriteTable)) is { } file ? new Table(file).Rows : [];
        var rows = new Dictionary<string, Table.Row>();
        foreach (var row in table)
            if (!rows.TryAdd(row["name"], row)) problems.Add(ProblemCode.Duplicate, row.At("name"), $"{row["name"]} is in the table twice");
        var plans = new List<Draft>();
        foreach (var drawing in files.Where(f => f.Extension == ".svg"))
        {
            rows.Remove(drawing.Stem, out var row);
            problems.Collect(() =>
            {
                var (size, pixels) = Measure(drawing);
                plans.Add(new(drawing.Stem, drawing, "", size, pixels, row));
            });
        }
        foreach (var row in rows.Values) problems.Add(ProblemCode.UnknownReference, row.At("name"), $"there is no drawing {row["name"]}.svg");

        if (files.Find(f => f.Name.EndsWith("/" + PictureList)) is { } list)
            foreach (var (number, text) in list.Lines())
                foreach (var (name, code) in Listed(list, number, text))
                    plans.Add(new(name, null, code, new(Pictures.Side / (float)Density), new(Pictures.Side / (float)Density), null));
        foreach (var twice in plans.GroupBy(p => p.Name).Where(g => g.Count() > 1))
            problems.Add(ProblemCode.Duplicate, files[0].At() with { File = Path.GetDirectoryName(files[0].FullPath)! }, $"two sprites are called {twice.Key}");
        return plans;

        // "hidden food": all of that group that may be hidden in scenes; "coins = 1fa99": a picture under a name of its own; else one by its code or name, which is the sprite's name, too.
        IEnumerable<(string Name, string Code)> Listed(SourceFile list, int number, string text)
        {
            const string Group = "hidden ";
            if (text.StartsWith(Group))
            {
                var group = pictures.HiddenOf(text[Group.Length..].Trim()).Select(p => (Slug(p.Name), p.Code)).ToList();
                if (group.Count == 0) problems.Add(ProblemCode.UnknownReference, list.At(number, Group.Length + 1), $"there is no group {text[Group.Length..].Trim()}");
                return group;
            }
            var equals = text.IndexOf('=');
            var wanted = text[(equals + 1)..].Trim();
            if (pictures.Find(wanted) is { } picture) return [(equals < 0 ? Slug(wanted) : text[..equals].Trim(), picture.Code)];
            problems.Add(ProblemCode.UnknownReference, list.At(number, equals + 2), $"there is no picture {wanted}");
            return [];
        }
    }

    static string Slug(string name) => string.Join('-', name.ToLowerInvariant().Split([' ', ',', '\'', '’', '-', '.', '(', ')'], StringSplitOptions.RemoveEmptyEntries));

    /// <summary>The size of a drawing in reference units, and the width and height it asks for, which is smaller for soft ones.</summary>
    static (Vector2 Size, Vector2 Pixels) Measure(SourceFile drawing)
    {
        try
        {
            using var reader = XmlReader.Create(drawing.FullPath);
            reader.MoveToContent();
            var box = reader["viewBox"]!.Split(' ').Select(Number).ToArray();
            return (new(box[2], box[3]), new(Number(reader["width"]!), Number(reader["height"]!)));
        }
        catch (XmlException e)
        {
            throw new ContentException(ProblemCode.Unreadable, drawing.At(e.LineNumber, e.LinePosition), e.Message);
        }
        catch (Exception e) when (e is NullReferenceException or FormatException or IndexOutOfRangeException)
        {
            throw new ContentException(ProblemCode.Unreadable, drawing.At(1), "a drawing is an SVG with viewBox, width and height in plain numbers");
        }

        static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
    }

    static void Make(ContentBuild build, string path, string name, bool isDynamic, List<Draft> plans, Artist artist, BundleWriter bundle)
    {
        var rasters = new Raster[plans.Count][];
        var cache = new RasterCache(Path.Combine(build.CacheFolder, name));
        Parallel.For(0, plans.Count, new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount }, i =>
        {
            var plan = plans[i];
            rasters[i] = plan.Drawing is null ? [artist.Draw(plan.Picture)] : cache.Get(
                $"{build.BuilderVersion} {build.Packages.Version} {plan.Drawing.Hash}", [.. plan.Parts(0, 0).Select(p => p.Name)], () => artist.Draw(plan.Drawing, Density, plan.Parts));
        });
        cache.DropUnused();

        var parts = plans.SelectMany((plan, i) => rasters[i].Zip(plan.Parts(rasters[i][0].FullWidth, rasters[i][0].FullHeight),
            (raster, part) => (Plan: plan, Raster: raster, Part: part))).ToList();
        var atlas = new Atlas([.. parts.Select(p => p.Raster)], i => parts[i].Plan.IsTiled);
        var sprites = new SpriteData[parts.Count];
        Parallel.For(0, parts.Count, i => sprites[i] = Describe(parts[i].Plan, parts[i].Raster, parts[i].Part, atlas.Spots[i]));

        var pages = atlas.Pages.Select((page, i) => new PageData($"{path}/page{i + 1}", page.Width, page.Height)).ToArray();
        for (var i = 0; i < pages.Length; i++)
            bundle.Add(pages[i].Texture, AssetKinds.Texture, PackedPixels.Pack(pages[i].Width, pages[i].Height, atlas.Pages[i].Pixels), packed: true);
        var guid = ContentBuild.Hash(path)[..32];
        var data = new CollectionData(name, guid, isDynamic, pages, sprites);
        bundle.Add(path, AssetKinds.Collection, data.ToBytes(), false, "atlas_" + guid, "Atlases/atlas_" + guid);
    }

    static SpriteData Describe(Draft plan, Raster raster, (string Name, int Left, int Top, int Right, int Bottom) part, (int Page, int X, int Y) spot)
    {
        var unit = plan.Size / new Vector2(raster.FullWidth, raster.FullHeight);
        Vector2 min, size;
        if (plan.IsTiled) (min, size) = (new Vector2(part.Left, part.Top) * unit, new Vector2(part.Right - part.Left, part.Bottom - part.Top) * unit);
        else
        {
            Vector2 Room(string x, string y) => new(plan.Row?.Number(x) ?? 0, plan.Row?.Number(y) ?? 0);
            min = Room("left", "top");
            size = plan.Size - min - Room("right", "bottom");
            if (plan.Row is { } row && (Off(row, "width", size.X) || Off(row, "height", size.Y)))
                throw new ContentException(ProblemCode.WrongValue, row.At("width"), $"{plan.Name}.svg leaves {size.X} × {size.Y} inside the room around it");
        }
        var anchor = plan.Row?.Number("anchor x") is { } x ? new Vector2(x, plan.Row?.Number("anchor y") ?? 0) : min + size / 2;
        var slice = plan.Row?.Numbers("slice", 4) ?? [0, 0, 0, 0];
        var (points, triangles) = Outline.Trace(raster);
        var corner = new Vector2(raster.X, raster.Y);
        return new(part.Name, size, Up(min + size / 2), new(slice[0], slice[1], slice[2], slice[3]), spot.Page, spot.X, spot.Y, raster.Width, raster.Height,
            Up((corner + new Vector2(0, raster.Height)) * unit), Up((corner + new Vector2(raster.Width, 0)) * unit),
            [.. points.Select(p => Up((corner + p) * unit))], triangles);

        Vector2 Up(Vector2 point) => new(point.X - anchor.X, anchor.Y - point.Y);
        static bool Off(Table.Row row, string column, float length) => row.Number(column) is { } said && MathF.Abs(said - length) > 0.6f;
    }
}
