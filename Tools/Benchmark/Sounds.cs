using System.Diagnostics;
using ContentBuilder;
using Engine;

namespace Benchmark;

/// <summary>Playing sounds, and making them.</summary>
internal static class Sounds
{
    private const int ReferenceBytes = 32;

    /// <summary>Megabytes. Nineteen minutes of music are 38 of them, compressed, in stereo and without silence.</summary>
    private const double MostOnDisk = 45;

    private static AudioManager Manager => InstancesManager.AudioManager!;

    internal static void Measure(Host host)
    {
        Headless.Enter(host, static () => { });
        Table.Write("the first play of an effect, a frame", Timing.Once(() => Play(host, "Effects", "QuestComplete")), 16);
        Table.Write("the start of a track, a frame", Timing.Once(() => Play(host, "Music", "Market")), 16);
        SoundObject.CleanUp();

        Action play = static () => Manager.PlaySoundInGroup("Effects", "click_1").Reference!.Stop(0);
        Table.Write("an effect played and stopped", Timing.Of(play), 0.1);
        Table.Write("… garbage besides the reference", Timing.Garbage(play) - ReferenceBytes, 0, "bytes");

        var empty = Timing.Of(() => host.Step());
        var sound = Manager.GetSound("Effects", "amulet_loop")!;
        while (sound.Play(true, 1000).IsAlive) { }
        Table.Write($"{Audio.RealVoices} fading voices, a frame", Math.Max(Timing.Of(() => host.Step()) - empty, 0), 0.2);
        SoundObject.CleanUp();
        MeasureMaking();
    }

    private static void Play(Host host, string group, string name)
    {
        if (!Manager.PlaySoundInGroup(group, name).IsAlive) throw new InvalidOperationException($"{name} cannot be played.");
        host.Step();
    }

    /// <summary>Renders all recipes and scores in a folder of their own.</summary>
    private static void MeasureMaking()
    {
        const int Cores = 4;
        var content = Path.Combine(App.DataFolder, "..", "..", "Content");
        var root = Directory.CreateTempSubdirectory("sounds-");
        foreach (var folder in (string[])["sounds", "music"])
        {
            Directory.CreateDirectory(Path.Combine(root.FullName, "Content", folder));
            foreach (var file in Directory.GetFiles(Path.Combine(content, folder))) File.Copy(file, Path.Combine(root.FullName, "Content", folder, Path.GetFileName(file)));
        }
        // No pictures and fonts are needed, so none are fetched.
        Directory.CreateDirectory(Path.Combine(root.FullName, "Content", "node_modules"));
        File.WriteAllText(Path.Combine(root.FullName, "Content", "package-lock.json"), "{}");
        File.WriteAllText(Path.Combine(root.FullName, "Content", "node_modules", ".installed"), ContentBuild.Hash("{}"));
        var before = Process.GetCurrentProcess().TotalProcessorTime;
        Build();
        var seconds = (Process.GetCurrentProcess().TotalProcessorTime - before).TotalSeconds / Cores;
        Table.Write($"rendering all sounds, on {Cores} cores", seconds, 90, "s");
        Table.Write("… when nothing has changed", Timing.Once(Build) / 1000, 1, "s");
        Table.Write("… their size", new DirectoryInfo(Path.Combine(root.FullName, "artifacts", "content")).GetFiles().Sum(f => f.Length) / (double)(1 << 20), MostOnDisk, "MB");
        root.Delete(recursive: true);

        void Build()
        {
            var build = new ContentBuild(root.FullName, null) { Makers = [new SoundMaker()], Alone = true };
            build.Run();
            if (build.Problems.Count > 0) throw new InvalidOperationException("The sounds have mistakes.");
        }
    }
}
