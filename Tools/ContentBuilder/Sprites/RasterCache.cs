using System.Collections.Concurrent;

namespace ContentBuilder;

/// <summary>Keeps what was drawn, so that a changed drawing is the only one of its collection to be drawn again.</summary>
public sealed class RasterCache
{
    readonly string folder;
    readonly ConcurrentDictionary<string, bool> used = new();

    public RasterCache(string folder) => Directory.CreateDirectory(this.folder = folder);

    public Raster[] Get(string source, string[] parts, Func<Raster[]> draw)
    {
        var files = parts.Select(part => Path.Combine(folder, ContentBuild.Hash($"{source} {part}")[..40])).ToArray();
        foreach (var file in files) used[file] = true;
        if (files.All(File.Exists))
        {
            try { return [.. files.Select(Raster.Load)]; }
            catch (Exception e) when (e is InvalidDataException or ArgumentException) { } // an interrupted run left it unfinished
        }
        var rasters = draw();
        for (var i = 0; i < files.Length; i++) rasters[i].Save(files[i]);
        return rasters;
    }

    public void DropUnused()
    {
        foreach (var file in Directory.GetFiles(folder))
            if (!used.ContainsKey(file)) File.Delete(file);
    }
}
