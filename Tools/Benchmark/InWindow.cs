using System.Diagnostics;
using System.Numerics;
using Engine;
using Larkmoor;

namespace Benchmark;

/// <summary>A crowd of sprites from one atlas that never rest.</summary>
internal sealed class Moving : SceneComponent
{
    private const int Count = 2000;
    private readonly List<Transform> sprites = [];

    internal static void Build()
    {
        new SceneObject("Camera").Add<Camera>();
        new SceneObject("Crowd").Add<Moving>();
    }

    protected override void WhenCreated()
    {
        var atlas = Assets.Load<SpriteCollection>("Atlases/interface")!;
        for (var i = 0; i < Count; i++)
        {
            var sprite = new SceneObject("Sprite", SceneObject).Add<SceneSprite>();
            sprite.Show(atlas, "cell");
            sprite.Scale = new Vector3(0.8f);
            sprites.Add(sprite.Transform);
        }
    }

    protected override void EachFrame()
    {
        for (var i = 0; i < sprites.Count; i++)
            sprites[i].LocalPosition = new Vector3(i % 60 * 22 - 650 + MathF.Sin(Clock.Time + i) * 20, i / 60 * 22 - 360, i * 0.001f);
    }
}

/// <summary>How many frames a second the graphics card of this computer shows.</summary>
internal static class InWindow
{
    private const double Seconds = 3;
    private const int Warm = 60;
    private static long last;

    internal static int Measure()
    {
        var folder = Directory.CreateTempSubdirectory("benchmark-").FullName;
        var result = DesktopProgram.Run("Benchmark", ["--data", folder], () =>
        {
            Measure("the game's first scene", GameEntry.Start);
            Visit.Measure(Step);
            Measure("2,000 moving sprites", () => Enter(Moving.Build));
            Device.Quit();
        });
        Directory.Delete(folder, recursive: true);
        return result;
    }

    private static void Enter(Action build)
    {
        Scenes.Define("Benchmark", build);
        Scenes.Load("Benchmark");
    }

    private static void Measure(string what, Action enter)
    {
        enter();
        last = Stopwatch.GetTimestamp();
        for (var i = 0; i < Warm; i++) Step();
        var (start, frames) = (Stopwatch.GetTimestamp(), 0);
        for (; Stopwatch.GetElapsedTime(start).TotalSeconds < Seconds; frames++) Step();
        Table.Write($"{what} in a window, frames a second", frames / Stopwatch.GetElapsedTime(start).TotalSeconds, 60, "", "depends on the graphics card");
    }

    private static void Step()
    {
        var now = Stopwatch.GetTimestamp();
        FrameLoop.Step((float)Stopwatch.GetElapsedTime(last, now).TotalSeconds);
        last = now;
    }
}
