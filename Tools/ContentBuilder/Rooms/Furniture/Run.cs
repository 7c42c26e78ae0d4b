using System.Numerics;

namespace ContentBuilder;

/// <summary>A stretch of wall between two points of the ground plan, which may run in any direction.</summary>
public sealed class Run(Sketch s, Vector2 from, Vector2 to)
{
    readonly Vector2 along = Vector2.Normalize(to - from);

    /// <summary>The stretches between corners, given as x and z of each, the farthest first.</summary>
    public static IEnumerable<Run> Along(Sketch s, float[] corners)
    {
        var points = corners.Chunk(2).Select(p => new Vector2(p[0], p[^1])).ToArray();
        return points.Zip(points.Skip(1), (a, b) => new Run(s, a, b)).OrderByDescending(r => r.Distance);
    }

    public float Length { get; } = Vector2.Distance(from, to);
    float Distance => (from.Y + to.Y) / 2;

    /// <param name="depth">Into the wall.</param>
    public Vector2 At(float way, float height, float depth = 0)
    {
        var inward = new Vector2(-along.Y, along.X);
        var p = from + along * way + inward * depth * MathF.Sign(Vector2.Dot(inward, from));
        return s.At(-p.X, height, p.Y);
    }

    public string Face(float start, float end, float low, float high, float depth = 0, float radius = 0) =>
        Sketch.Polygon(radius, At(start, high, depth), At(end, high, depth), At(end, low, depth), At(start, low, depth));
    public string Level(float start, float end, float height, float depth) =>
        Sketch.Polygon(0, At(start, height), At(end, height), At(end, height, depth), At(start, height, depth));
    /// <summary>Shading of something round that stands upright.</summary>
    public Ink Round(float start, float end, Stuff stuff) =>
        s.Across(At(end, 0).X, At(start, 0).X, (0, stuff[2]), (0.25f, stuff[1]), (0.6f, stuff[2]), (1, stuff[4]));

    /// <summary>A framed field between the skirting and a height.</summary>
    public void Panel(float start, float width, float high, Stuff wood)
    {
        s.Path(Face(start + 2, start + width - 2, 12, high - 10, radius: 3), wood[2]);
        s.Path(Face(start + 8, start + width - 8, 18, high - 16, radius: 3), wood[4], 0.55f);
        s.Path(Face(start + 10, start + width - 10, 19, high - 19, radius: 3), wood[2].Mix(wood[3], 0.4f));
    }

    /// <summary>A moulding that runs its whole length.</summary>
    public void Ledge(float low, float high, Stuff wood)
    {
        s.Shadow(Face(0, Length, low - 5, high), 0.5f, 3);
        s.Path(Face(0, Length, low, high), wood[3]);
        s.Path(Face(0, Length, low + (high - low) * 0.3f, high), wood[2]);
        s.Path(Face(0, Length, low + (high - low) * 0.65f, high), wood[1]);
        s.Stroke(At(0, high - 0.5f), At(Length, high - 0.5f), wood[0], 1.4f, 0.8f);
    }
}
