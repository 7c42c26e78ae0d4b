/*
 * Defines a scene of 2,000 sprites that change place in every frame, and measures frame rates in a
 * real window. Moving.Build makes the camera and the crowd; the headless benchmark uses the same
 * scene for its processor time. InWindow hands its work to Frames.InWindow, and inside it each
 * scene is entered, given 60 frames and then rated.
 */
using System.Numerics;
using Engine;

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
        // Sixty sprites to a row, 22 apart, each swaying 20 to either side at its own phase.
        // Sprite 61 is in column 1 of row 1: x sways around -628, y is -338. The depth grows by
        // 0.001 with each sprite, so no two share one.
        for (var i = 0; i < sprites.Count; i++)
            sprites[i].LocalPosition = new Vector3(i % 60 * 22 - 650 + MathF.Sin(Clock.Time + i) * 20, i / 60 * 22 - 360, i * 0.001f);
    }
}

/// <summary>How many frames a second the graphics card of this computer shows.</summary>
internal static class InWindow
{
    [Part("--window")]
    internal static void Measure() => Frames.InWindow([], () =>
    {
        Measure("the game's first scene", GameEntry.Start);
        Visit.Measure();
        Measure("2,000 moving sprites", () =>
        {
            Scenes.Define("Benchmark", Moving.Build);
            Scenes.Load("Benchmark");
        });
    });

    private static void Measure(string what, Action enter)
    {
        enter();
        Frames.Step(60);
        // The verdict is a fixed text here instead of met or MISSED, because the result says as
        // much about the computer as about the game.
        Table.Write($"{what} in a window, frames a second", Frames.Rate(), 60, "", "depends on the graphics card");
    }
}
