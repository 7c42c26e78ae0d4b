/*
 * Times dotnet builds of a copied source tree after small edits. Measure copies the tree to a
 * temporary folder and builds it once without a row; then Change edits one file at a time and
 * Build runs again. Edits are not taken back, so each build finds the results of the one before
 * and only the latest edit is new to it. A build that fails ends the measurement with its output
 * as the message.
 */
using System.Diagnostics;
using Engine;

namespace Benchmark;

/// <summary>How long a developer waits for the game after a small change. A copy of the tree is changed, with the content that has been built.</summary>
internal static class Builds
{
    private static readonly string[] sources = ["Engine", "Larkmoor", "Services", "Tools", "Content"];

    /// <summary>
    /// Lies two folders above the data folder. It is made a full path because Measure compares it
    /// with the FullName of folders to recognise the top level.
    /// </summary>
    internal static string Tree { get; } = Path.GetFullPath(Path.Combine(App.DataFolder, "..", ".."));

    [Part("--builds")]
    internal static void Measure()
    {
        var copy = Directory.CreateTempSubdirectory("builds-");
        // At the top only the listed sources and artifacts are taken; further down everything is,
        // except bin and obj. So Larkmoor is copied and Larkmoor/obj is not.
        Copy(new DirectoryInfo(Tree), copy, static (parent, folder) => parent.FullName == Tree ? sources.Contains(folder.Name) || folder.Name == "artifacts" : folder.Name is not ("bin" or "obj"));
        // Without this build the first row would hold the cost of building everything instead of
        // one change.
        Build();
        Table.Write("a build after a new line in the game", Change("Larkmoor/Program.cs", static code => code + "internal class Added;\n"), 15, "s");
        Table.Write("… in the engine", Change("Engine/Host/FrameLoop.cs", static code => code + "internal class Added;\n"), 15, "s");
        Table.Write("… after a changed text", Change("Content/texts/lists.tsv", static table => table.Replace(".\n", "!\n")), 10, "s");
        Table.Write("… after a changed scene", Change("Content/scenes/Map.xml", static scene => scene.Replace("</Scene>", "<Object/></Scene>")), 10, "s");
        Table.Write("… after a picture was moved in a room", Change($"Content/rooms/{Rooms.Room}.yaml", static room => room.Replace(Rooms.Place, Rooms.OtherPlace)), 10, "s");
        copy.Delete(recursive: true);

        // Edits the file and returns the build's seconds: 12,300 ms become 12.3. Replace returns
        // the same text when it finds nothing, so an edit without effect throws rather than timing
        // a build that has nothing to do.
        double Change(string file, Func<string, string> change)
        {
            var path = Path.Combine(copy.FullName, file);
            var before = File.ReadAllText(path);
            File.WriteAllText(path, change(before) != before ? change(before) : throw new InvalidOperationException($"Nothing has changed in {file}."));
            return Timing.Once(Build) / 1000;
        }

        void Build()
        {
            using var build = Process.Start(new ProcessStartInfo("dotnet", ["build", "Larkmoor"]) { WorkingDirectory = copy.FullName, RedirectStandardOutput = true })!;
            // The output is read to its end before the wait. In the other order a full pipe would
            // stop the build while this process waits for it to exit.
            var said = build.StandardOutput.ReadToEnd();
            build.WaitForExit();
            if (build.ExitCode != 0) throw new InvalidOperationException(said);
        }
    }

    /// <summary>
    /// Copies a folder's own files without asking; needed decides for each subfolder, given its
    /// parent, and a refused one is left out with all below it.
    /// </summary>
    private static void Copy(DirectoryInfo from, DirectoryInfo to, Func<DirectoryInfo, DirectoryInfo, bool> needed)
    {
        foreach (var file in from.GetFiles()) file.CopyTo(Path.Combine(to.FullName, file.Name));
        foreach (var folder in from.GetDirectories())
            if (needed(from, folder)) Copy(folder, to.CreateSubdirectory(folder.Name), needed);
    }
}
