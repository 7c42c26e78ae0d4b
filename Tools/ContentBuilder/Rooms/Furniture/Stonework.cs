using System.Numerics;

namespace ContentBuilder;

/// <summary>Masonry whose every stone turns to a fire, wherever it lies: walls, floors, stairs and vaults. Places are x, height and distance.</summary>
/// <param name="reach">How far away half of the fire's light is left.</param>
public sealed class Stonework(Joiner j, Sketch s, Stuff stone, Vector3 fire, Hue glow, float reach)
{
    public static readonly Stuff Slate = new("#d4c4f0", "#9a86c4", "#6e5a9c", "#473672", "#24194c");

    const float Nearest = 190;

    readonly Vector3 eye = new(0, j.View.Eye, 0);

    public Vector2 At(Vector3 p) => s.At(-p.X, p.Y, Math.Max(p.Z, Nearest));

    /// <summary>A colour as the fire shows it on something that faces a way.</summary>
    public Hue Lit(Hue own, Vector3 at, Vector3 facing)
    {
        var way = fire - at;
        var (away, turned) = (way.Length() / reach, Vector3.Dot(facing, way) / way.Length());
        var light = Math.Clamp(turned * 0.75f + 0.25f, 0, 1) / (1 + away * away);
        return own.Mix(stone[4], 0.66f * (1 - light)).Mix(glow, 0.6f * light);
    }

    /// <summary>Rows of stones on a surface, which is given as a place for (along a row, across the rows) in centimetres.</summary>
    /// <param name="extent">Where the row at a place begins and ends.</param>
    public void Courses(Func<float, float, Vector3> surface, float from, float to, int rows, float length, Func<float, (float From, float To)> extent, float radius = 3)
    {
        var chance = s.Chance;
        for (var row = 0; row < rows; row++)
        {
            var (low, high) = (from + (to - from) * row / rows, from + (to - from) * (row + 1) / rows);
            var (start, end) = extent((low + high) / 2);
            if (end - start < 3) continue;
            for (var u = start - length * (row % 2 == 0 ? 0.1f : 0.55f); u < end - 2;)
            {
                var next = u + length * chance.Between(0.75f, 1.25f);
                if (end - next < length * 0.3f) next = end;
                if (next > start + 2) Stone(Math.Max(u, start), Math.Min(next, end), low, high);
                u = next;
            }
        }

        void Stone(float u0, float u1, float v0, float v1)
        {
            Vector3[] corners = [surface(u0, v1), surface(u1, v1), surface(u1, v0), surface(u0, v0)];
            if (corners.Any(p => p.Z < Nearest)) return;
            var points = Array.ConvertAll(corners, At);
            if (points.All(p => p.X < -View.Margin - 40) || points.All(p => p.X > View.Width + View.Margin + 40) || points.All(p => p.Y < -20)) return;
            var centre = (corners[0] + corners[2]) / 2;
            var facing = Vector3.Normalize(Vector3.Cross(corners[1] - corners[0], corners[3] - corners[0]));
            if (Vector3.Dot(facing, eye - centre) < 0) facing = -facing;
            var (middle, gap) = ((points[0] + points[2]) / 2, 0.9f * s.Scale(centre.Z));
            var tone = Lit(stone[1].Mix(stone[3], chance.Next()), centre, facing);
            s.Path(Sketch.Polygon(0, points), Lit(stone[4], centre, facing).Mix(stone[4], 0.6f));
            points = Array.ConvertAll(points, p => p - (p - middle) / Math.Max(1, Vector2.Distance(p, middle)) * gap);
            var (top, foot) = (points.MinBy(p => p.Y + p.X * 0.4f), points.MaxBy(p => p.Y + p.X * 0.4f));
            s.Path(Sketch.Polygon(radius * s.Scale(centre.Z), points), s.Linear(top, foot, (0, tone.Mix(stone[0], 0.16f)), (0.35f, tone), (1, tone.Mix(stone[4], 0.3f))));
            if (chance.Next() < 0.35f)
            {
                var p = Vector2.Lerp(points[0], points[2], chance.Between(0.25f, 0.7f));
                s.Stroke($"M{p.X} {p.Y}q{chance.Between(3, 9)} {chance.Between(-3, 3)} {chance.Between(8, 20)} {chance.Between(-4, 4)}", stone[4], 1.1f, 0.35f);
            }
        }
    }

    /// <summary>A moulded rib along a line in the air.</summary>
    public void Rib(IReadOnlyList<Vector3> line, float thick)
    {
        for (var i = 0; i + 1 < line.Count; i++)
        {
            if (line[i].Z < Nearest || line[i + 1].Z < Nearest) continue;
            var (a, b, k) = (At(line[i]), At(line[i + 1]), s.Scale(line[i].Z) * thick);
            var tone = Lit(stone[1], line[i], Vector3.Normalize(fire - line[i]));
            s.Stroke(a + new Vector2(0, -k * 0.25f), b + new Vector2(0, -k * 0.25f), stone[4], k * 1.25f, 0.8f);
            s.Stroke(a, b, tone.Mix(stone[4], 0.35f), k);
            s.Stroke(a + new Vector2(0, k * 0.16f), b + new Vector2(0, k * 0.16f), tone.Mix(stone[0], 0.2f), k * 0.42f);
        }
    }
}
