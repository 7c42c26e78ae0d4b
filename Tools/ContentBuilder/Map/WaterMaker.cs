using System.Numerics;
using Engine;

namespace ContentBuilder;

/// <summary>Makes the normal maps that move the town's water: small waves of many directions, each of which fits the map a whole number of times, so that they repeat without a seam.</summary>
public sealed class WaterMaker : IMaker
{
    const string Folder = "Water";
    const int Side = 128, Maps = 3, Waves = 26, Shortest = 11;
    const float Steepness = 0.85f;

    /// <summary>As templates write them.</summary>
    public static string Names { get; } = string.Join(' ', Enumerable.Range(1, Maps).Select(static i => $"{Folder}/normals-{i}"));

    public void Plan(ContentBuild build)
    {
        if (!build.In(MapMaker.Art).Any()) return;
        var names = Names.Split(' ');
        foreach (var name in names) build.Assets.Add(name, AssetKinds.Texture);
        build.Bundle("water", [], "", (bundle, _) =>
        {
            foreach (var (i, name) in names.Index()) bundle.Add(name, AssetKinds.Texture, PackedPixels.Pack(Side, Side, Draw(new Random(i + 1))), packed: true);
        });
    }

    /// <summary>The slope across in red, and upwards in green; half is flat.</summary>
    static byte[] Draw(Random random)
    {
        var waves = Enumerable.Range(0, Waves).Select(_ =>
        {
            var (x, y) = (random.Next(-Shortest, Shortest + 1), random.Next(2, Shortest + 1));  // crests lie across rather than along the view
            return (Way: new Vector2(x, y), Phase: random.NextSingle() * MathF.Tau, Height: 1 / new Vector2(x, y).Length());
        }).ToList();
        var slopes = new Vector2[Side * Side];
        for (var i = 0; i < slopes.Length; i++)
        {
            var place = new Vector2(i % Side, i / Side) / Side;
            foreach (var (way, phase, height) in waves) slopes[i] += way * height * MathF.Cos(MathF.Tau * Vector2.Dot(way, place) + phase);
        }
        var most = slopes.Max(static slope => MathF.Max(MathF.Abs(slope.X), MathF.Abs(slope.Y)));
        var pixels = new byte[slopes.Length * 4];
        for (var i = 0; i < slopes.Length; i++)
            (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 2], pixels[i * 4 + 3]) = (Shade(slopes[i].X / most), Shade(slopes[i].Y / most), 255, 255);
        return pixels;

        static byte Shade(float slope) => (byte)MathF.Round(127.5f + 127.5f * Steepness * slope);
    }
}
