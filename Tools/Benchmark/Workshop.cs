/*
 * Copies chosen content into a temporary folder laid out like the real tree, so that a test can
 * change files and build them without touching the originals. Building writes bundles below the
 * same folder, where they can be read back, and disposing removes it all. A build after a change
 * remakes only the bundles whose keys differ.
 */
using System.Diagnostics;
using ContentBuilder;

namespace Benchmark;

/// <summary>A folder with some of the content, where one maker works alone.</summary>
internal sealed class Workshop : IDisposable
{
    internal const int Cores = 4;

    private static readonly string content = Path.Combine(Builds.Tree, "Content");

    private readonly string root = Directory.CreateTempSubdirectory("workshop-").FullName;
    private readonly IMaker maker;

    /// <param name="sources">Files, or folders with all that lies in them.</param>
    internal Workshop(IMaker maker, params string[] sources)
    {
        this.maker = maker;
        // The two named files come along for every maker. A folder yields the files directly in
        // it, not those of its subfolders, and a file given twice makes the copy throw.
        foreach (var source in (string[])["package-lock.json", "data/pictures.tsv", .. sources])
            foreach (var file in Directory.Exists(Path.Combine(content, source)) ? Directory.GetFiles(Path.Combine(content, source)) : [Path.Combine(content, source)])
            {
                var copy = PathOf(Path.GetRelativePath(content, file));
                Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
                File.Copy(file, copy);
            }
        // Links the installed packages instead of copying them.
        Directory.CreateSymbolicLink(PathOf("node_modules"), Path.Combine(content, "node_modules"));
    }

    private string PathOf(string file) => Path.Combine(root, "Content", file);

    /// <summary>
    /// Replaces each occurrence. If the text does not occur, the content stays the same, and so
    /// does its hash.
    /// </summary>
    internal void Change(string file, string text, string into) => File.WriteAllText(PathOf(file), File.ReadAllText(PathOf(file)).Replace(text, into));

    internal byte[] Read(string bundle) => File.ReadAllBytes(Path.Combine(root, "artifacts", "content", bundle + ".bundle"));

    /// <summary>Brings everything up to date.</summary>
    /// <returns>The seconds that it takes on four cores with nothing else to do.</returns>
    internal double Build()
    {
        // Counts processor time of the whole process over all threads, not time on the clock: 8
        // seconds of work give 2. Anything else that the process does meanwhile is counted too.
        var before = Process.GetCurrentProcess().TotalProcessorTime;
        // Working alone keeps bundles shared by other checkouts out, which would otherwise be
        // taken over instead of made.
        var build = new ContentBuild(root, null) { Makers = [maker], Alone = true };
        build.Run();
        if (build.Problems.Count > 0) throw new InvalidOperationException("The content has mistakes.");
        return (Process.GetCurrentProcess().TotalProcessorTime - before).TotalSeconds / Cores;
    }

    public void Dispose()
    {
        // Removes just the link; the packages it points to stay.
        Directory.Delete(PathOf("node_modules"));
        Directory.Delete(root, recursive: true);
    }
}
