using System.Diagnostics;
using ContentBuilder;
using Engine;

namespace Benchmark;

/// <summary>How long an author waits for a room.</summary>
internal static class Rooms
{
    private const int Cores = 4;
    private const string Room = "OldWard";

    internal static void Measure()
    {
        var content = Path.GetFullPath(Path.Combine(App.DataFolder, "..", "..", "Content"));
        var root = Directory.CreateTempSubdirectory("rooms-");
        var bundle = Path.Combine(root.FullName, "artifacts", "content", $"rooms.{Room}.bundle");
        string[] files = ["package-lock.json", "data/pictures.tsv", "rooms/moods.yaml", $"rooms/{Room}.yaml",
            .. Directory.GetFiles(Path.Combine(content, "rooms", Room)).Select(f => $"rooms/{Room}/{Path.GetFileName(f)}")];
        foreach (var file in files)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(PathOf(file))!);
            File.Copy(Path.Combine(content, file), PathOf(file));
        }
        Directory.CreateSymbolicLink(PathOf("node_modules"), Path.Combine(content, "node_modules"));

        Table.Write($"building a room from nothing, on {Cores} cores", Build(), 30, "s");
        var made = File.ReadAllBytes(bundle);
        var text = File.ReadAllText(PathOf($"rooms/{Room}.yaml"));
        File.WriteAllText(PathOf($"rooms/{Room}.yaml"), text.Replace("x: 1269,", "x: 1271,"));
        Table.Write("… after moving one picture", Build(), 8, "s");
        if (made.AsSpan().SequenceEqual(File.ReadAllBytes(bundle))) throw new InvalidOperationException("No picture was moved.");
        File.WriteAllText(PathOf($"rooms/{Room}.yaml"), text);
        Build();
        Table.Write("… bytes that differ when nothing does", made.Zip(File.ReadAllBytes(bundle)).Count(pair => pair.First != pair.Second), 0, "");
        Directory.Delete(PathOf("node_modules"));
        root.Delete(recursive: true);

        string PathOf(string file) => Path.Combine(root.FullName, "Content", file);
        double Build()
        {
            var before = Process.GetCurrentProcess().TotalProcessorTime;
            var build = new ContentBuild(root.FullName, null) { Makers = [new RoomMaker()], Alone = true };
            build.Run();
            if (build.Problems.Count > 0) throw new InvalidOperationException("The room has mistakes.");
            return (Process.GetCurrentProcess().TotalProcessorTime - before).TotalSeconds / Cores;
        }
    }
}
