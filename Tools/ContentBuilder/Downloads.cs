using System.Collections.Concurrent;
using System.IO.Enumeration;
using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using Engine;

namespace ContentBuilder;

/// <summary>
/// Packs what is not part of an installation into the few large bundles that games fetch, with their catalogue. <c>Content/downloads.tsv</c> says what goes
/// where: what changes together lies together, since a bundle is fetched anew as a whole. The same content always gives the same bytes.
/// </summary>
sealed class Downloads(ContentBuild build, string game)
{
    /// <summary>The platform by which the game knows itself on every device.</summary>
    const string Platform = "Android";
    const string Table = "downloads.tsv", CatalogFile = "catalog.bin", PackedList = "packed.txt";

    readonly string version = AssemblyName.GetAssemblyName(game).Version!.ToString(3);

    /// <summary>In the form in which the game reads it.</summary>
    sealed record Catalog(string Version, List<CatalogEntry> Files);
    sealed record CatalogEntry(string Name, string Hash, long Size);

    public void Pack()
    {
        if (build.Files.FirstOrDefault(f => f.Name == Table) is not { } table) return;
        var folder = FolderIn(build.DownloadsFolder);

        var left = Bundles(build.OutputFolder).Order(StringComparer.Ordinal).ToList();
        var (groups, taken) = (new List<(string Path, List<string> Parts)>(), new List<string>());
        foreach (var row in new Table(table).Rows)
        {
            var patterns = row["content"].Split(' ');
            var parts = left.FindAll(file => patterns.Any(p => FileSystemName.MatchesSimpleExpression(p, Path.GetFileNameWithoutExtension(file), ignoreCase: false)));
            if (parts.Count == 0) build.Problems.Add(ProblemCode.UnknownReference, row.At("content"), "no content is called so, or lines above have it all");
            left.RemoveAll(parts.Contains);
            taken.AddRange(parts);
            groups.Add((Path.Combine(folder, row["bundle"] + Bundle.Extension), parts));
        }
        if (build.Problems.Count > 0) return;

        var changed = false;
        foreach (var file in Bundles(folder).Except(groups.Select(g => g.Path)))
        {
            File.Delete(file);
            changed = true;
        }
        Parallel.ForEach(groups, group =>
        {
            if (Pack(group.Path, group.Parts)) changed = true;
        });
        if (!changed && File.Exists(Path.Combine(folder, CatalogFile))) return;
        WriteCatalog(folder);
        File.WriteAllLines(Path.Combine(build.DownloadsFolder, PackedList), taken.Select(Path.GetFileName)!);
    }

    /// <summary>
    /// Writes what players get: the game's own content and what it fetches, as the build has them but for the textures. Those become pictures, which is too
    /// slow for every build and costs a little of their sharpness.
    /// </summary>
    public void Release(string folder)
    {
        const int Quality = 88, SmallPicture = 100_000;  // pixels: fine colours would run into one another there, and little is gained
        var version = build.VersionOf(nameof(Downloads) + ".cs");
        var fetched = File.ReadAllLines(Path.Combine(build.DownloadsFolder, PackedList)).ToHashSet();
        build.Fill(Path.Combine(folder, "content"), Bundles(build.OutputFolder).Where(file => !fetched.Contains(Path.GetFileName(file))).Select(WithPictures));
        var downloads = FolderIn(Path.Combine(folder, "downloads"));
        build.Fill(downloads, Bundles(FolderIn(build.DownloadsFolder)).Select(WithPictures));
        WriteCatalog(downloads);

        PlannedBundle WithPictures(string path)
        {
            using var known = new Bundle(path);
            return new(Path.GetFileNameWithoutExtension(path), ContentBuild.Hash($"{known.Key} {version}"), (writer, _) =>
            {
                using var source = new Bundle(path);
                writer.Add(source, static texture =>
                {
                    var (width, height) = PackedPixels.Size(texture);
                    return PackedPixels.Pack(width, height, PackedPixels.Unpack(texture), width * height < SmallPicture ? 100 : Quality);
                });
            });
        }
    }

    /// <summary>Makes the folder of this version. Those of others go: a host that has one takes games of that version in, and does not understand them.</summary>
    string FolderIn(string downloads)
    {
        var own = Directory.CreateDirectory(Path.Combine(downloads, version));
        foreach (var other in own.Parent!.GetDirectories())
            if (other.Name != version) other.Delete(recursive: true);
        return own.CreateSubdirectory(Platform).FullName;
    }

    static string[] Bundles(string folder) => Directory.GetFiles(folder, "*" + Bundle.Extension);

    void WriteCatalog(string folder)
    {
        var entries = new ConcurrentBag<CatalogEntry>();
        Parallel.ForEach(Bundles(folder), path =>
        {
            using var file = File.OpenRead(path);
            entries.Add(new CatalogEntry(Path.GetFileName(path), Convert.ToHexStringLower(MD5.HashData(file)), file.Length));
        });
        var text = Stored.Outside.Write(new Catalog(version, [.. entries.OrderBy(e => e.Name, StringComparer.Ordinal)]));
        Files.Replace(Path.Combine(folder, CatalogFile), stream => stream.Write(Zlib.Compress(Encoding.UTF8.GetBytes(text))));
    }

    /// <summary>Writes several bundles into one; false when that holds just this content already.</summary>
    static bool Pack(string path, List<string> parts)
    {
        var sources = parts.ConvertAll(part => new Bundle(part));
        try
        {
            var key = ContentBuild.Hash(string.Join('\n', sources.SelectMany(s => s.Index).OrderBy(a => a.Key, StringComparer.Ordinal)
                .Select(a => $"{a.Key} {a.Value.Kind} {a.Value.Length} {a.Value.Check}")));
            if (ContentBuild.IsUpToDate(path, key)) return false;
            using var writer = new BundleWriter(path, key);
            foreach (var source in sources) writer.Add(source);
            writer.Complete();
            return true;
        }
        finally
        {
            foreach (var source in sources) source.Dispose();
        }
    }
}
