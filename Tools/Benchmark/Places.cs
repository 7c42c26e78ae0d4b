using System.Numerics;
using Engine;
using Larkmoor.Demos;

namespace Benchmark;

/// <summary>The way from one place to the next, and pictures that come and go.</summary>
internal static class Places
{
    private const int FrameMs = 16;

    /// <summary>Needs the game's root, and a graphics side that counts textures.</summary>
    internal static void Measure(Host host, Meter meter)
    {
        SpriteCollection.Usage = DynamicResourcesManager.Instance;
        var levels = InstancesManager.LevelsManager!;
        Go("Street");
        Go("Map");
        var (fading, covered) = Go("Street");
        Table.Write("a change of places: longest frame while the cover fades", fading, 33);
        Table.Write("… behind the cover", covered, 1000);

        var before = meter.TextureBytes;
        var window = InstancesManager.WindowsManager.CreateWindow(new SampleStarter("Pictures"))!.View!;
        window.Show();
        Longest(60);
        host.Mouse.MoveTo(new Vector2(Screen.Width, Screen.Height) / 2);
        var longest = 0.0;
        for (var i = 0; i < 60; i++)
        {
            host.Mouse.Wheel(-3);
            longest = Math.Max(longest, Longest(10));
        }
        Table.Write($"{SamplePicture.All.Count} pictures scrolled by: the longest frame", longest, 16);
        window.Close();
        Longest(200);
        Table.Write("… texture memory afterwards, against before", (meter.TextureBytes - before) / (double)(1 << 20), 0.1, "MB");

        (double Fading, double Covered) Go(string place)
        {
            var longest = (Fading: 0.0, Covered: 0.0);
            levels.useFading = true;
            if (!levels.GoTo(place)) throw new InvalidOperationException($"There is no way to {place}.");
            while (LevelsManager.IsLevelLoading)
            {
                var before = Scenes.ActiveName;
                var ms = Longest(1);
                if (LevelsManager.levelLoadingState == LevelsManager.LoadingState.LevelPhysicallyLoading || before != Scenes.ActiveName) longest.Covered = Math.Max(longest.Covered, ms);
                else longest.Fading = Math.Max(longest.Fading, ms);
            }
            return longest;
        }

        // Frames of the length that players see, so that what is loaded meanwhile has its time.
        double Longest(int frames)
        {
            var longest = 0.0;
            for (var i = 0; i < frames; i++)
            {
                var ms = Timing.Once(() => host.Step());
                longest = Math.Max(longest, ms);
                Thread.Sleep(Math.Max(FrameMs - (int)ms, 0));
            }
            return longest;
        }
    }

    /// <summary>Goes to a place and waits until it has loaded, however long that takes.</summary>
    internal static void Go(Host host, string place)
    {
        if (!InstancesManager.LevelsManager!.GoTo(place)) throw new InvalidOperationException($"There is no way to {place}.");
        while (LevelsManager.IsLevelLoading) host.Step();
        host.Step(60);
    }
}
