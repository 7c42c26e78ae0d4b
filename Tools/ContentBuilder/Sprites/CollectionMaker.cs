/*
 * Plans a bundle for each art folder that counts as a collection, and fills it when the build
 * asks. The public Plan groups the files by folder, has DraftReader find the sprites and hands
 * them to the static Plan, which registers asset and sprite names right away. Make runs later, in
 * the bundle's callback: it draws or fetches the rasters, lays them on pages and writes textures
 * and collection data.
 */
using System.IO.Enumeration;
using Engine;

namespace ContentBuilder;

/// <summary>Makes a sprite collection of every folder below <c>Content/art/</c> that holds drawings or a list of pictures.</summary>
public sealed class CollectionMaker : IMaker
{
    public const string Prefix = "Atlases/";
    const string Art = "art", Settings = "art/collections.tsv";

    public void Plan(ContentBuild build)
    {
        var pictures = build.Pictures;
        var reader = new DraftReader(pictures, build.Problems);
        // The settings file is optional; without it no collection is dynamic.
        var settings = build.Files.FirstOrDefault(f => f.Name == Settings) is { } file ? new Table(file).Rows : [];
        foreach (var row in settings)
            if (!build.In(Art).Any(f => Matches(row, f.Folder[Art.Length..].TrimStart('/')))) build.Problems.Add(ProblemCode.UnknownReference, row.At("name"), $"there is no folder {row["name"]}");

        foreach (var folder in build.In(Art).GroupBy(f => f.Folder))
        {
            var files = folder.ToList();
            if (!DraftReader.IsCollection(files) || folder.Key is MapMaker.Art or LocationIconMaker.Art) continue;
            // The name is the path below art: art/ui/icons becomes ui/icons.
            var name = folder.Key[(Art.Length + 1)..];
            // One matching row that says yes is enough, whatever other matching rows say.
            var isDynamic = settings.Any(row => Matches(row, name) && row["dynamic"] == "yes");
            Plan(build, name, isDynamic, reader.Read(files), [.. files, pictures.Table], pictures);
        }
    }

    static bool Matches(Table.Row row, string folder) => FileSystemName.MatchesSimpleExpression(row["name"], folder, ignoreCase: false);

    /// <param name="files">What the sprites are drawn from. The texts among them say how to put them together, and go along.</param>
    public static void Plan(ContentBuild build, string name, bool isDynamic, List<SpriteDraft> drafts, List<SourceFile> files, Pictures pictures)
    {
        var notes = files.Where(f => f.Name.StartsWith(Art + "/") && AssetKinds.OfFile(f.Name) == AssetKinds.Text && f.Extension != ".txt").ToList();
        build.Assets.Add(Prefix + name, AssetKinds.Collection);
        // The callback below must add the notes under these same names.
        foreach (var note in notes) build.Assets.Add($"{Prefix}{name}/{note.Stem}", AssetKinds.Text);
        if (isDynamic) build.DynamicCollections.Add(Prefix + name);
        build.Sprites[Prefix + name] = drafts.SelectMany(d => d.SpriteNames).ToHashSet(StringComparer.Ordinal);
        var more = drafts.Where(d => d.Drawing is null || !files.Contains(d.Drawing) || d.Things.Count > 0 || d.Picture != "");  // of which the files do not tell all
        // One line for each such draft, after a first line with the package version and the
        // dynamic flag, so that a change in any of them changes the settings text.
        var settings = string.Join('\n', more.Select(d => $"{d.Name} {d.Key} {string.Join(' ', d.Poses)}").Prepend($"{build.Packages.Version} {isDynamic}"));
        build.Bundle("art." + name.Replace('/', '.'), files, settings, (bundle, _) =>
        {
            Make(build, name, isDynamic, drafts, new Artist(pictures), bundle);
            foreach (var note in notes) bundle.Add($"{Prefix}{name}/{note.Stem}", AssetKinds.Text, File.ReadAllBytes(note.FullPath));
        });
    }

    /// <summary>
    /// Depends on the path alone, so AtlasTableMaker gets the same value without seeing the
    /// collection; another name means another GUID.
    /// </summary>
    public static string GuidOf(string path) => ContentBuild.Hash(path)[..32];

    static void Make(ContentBuild build, string name, bool isDynamic, List<SpriteDraft> drafts, Artist artist, BundleWriter bundle)
    {
        var cache = new RasterCache(Path.Combine(build.CacheFolder, name));
        var version = $"{build.VersionOf("Sprites")} {build.Packages.Version}";  // packing may change without anything being drawn anew
        var rasters = new Raster[drafts.Count][];
        // Package pictures are drawn each time; drawings come from the cache unless version or key
        // differ. Each result goes to its draft's index, so the threads need no lock and the order
        // stays that of the drafts.
        Parallel.For(0, drafts.Count, i => rasters[i] = drafts[i].Drawing is null
            ? [artist.DrawPicture(drafts[i])]
            : cache.Get($"{version} {drafts[i].Key}", [.. drafts[i].PartNames], () => artist.Draw(drafts[i])));
        // Comes after the loop, once every raster still wanted has been asked for.
        cache.DropUnused();

        // Pairs each part with its raster by position, so Parts must give the same order here as
        // when the raster was drawn. The full size comes from the first raster, so a draft needs
        // at least one.
        var parts = drafts.SelectMany((draft, i) => draft.Parts(rasters[i][0].FullWidth, rasters[i][0].FullHeight)
            .Zip(rasters[i], (part, raster) => (Draft: draft, Part: part, Raster: raster))).ToList();
        var atlas = new Atlas([.. parts.Select(p => p.Raster)], i => parts[i].Draft.IsTiled);
        var sprites = new SpriteData[parts.Count];
        // From here on parts, spots and sprites share one index; the poses below rely on it as
        // well.
        Parallel.For(0, parts.Count, i => sprites[i] = parts[i].Draft.Describe(parts[i].Part, parts[i].Raster, atlas.Spots[i]));

        var path = Prefix + name;
        var pages = atlas.Pages.Select((page, i) => new PageData($"{path}/page{i + 1}", page.Width, page.Height)).ToArray();
        for (var i = 0; i < pages.Length; i++)
            bundle.Add(pages[i].Texture, AssetKinds.Texture, PackedPixels.Pack(pages[i].Width, pages[i].Height, atlas.Pages[i].Pixels), packed: true);
        var guid = GuidOf(path);
        var posed = sprites.SelectMany((sprite, i) => parts[i].Draft.Pose(sprite)).ToArray();
        bundle.Add(path, AssetKinds.Collection, new SpriteCollectionData(name, guid, isDynamic, pages, posed).ToBytes(), false, "atlas_" + guid, "Atlases/atlas_" + guid);
    }
}
