using System.Numerics;

namespace Engine;

/// <summary>Shows of a picture only what lies between two directions from a point: rings of time, opening fans.</summary>
internal static class Sector
{
    /// <summary>Cuts a rectangle, the geometry's only one, down to a sector. Angles are degrees and count clockwise from the top.</summary>
    internal static void Cut(Geometry g, Vector2 center, float start, float sweep)
    {
        if (g.VertexCount != 4) return;
        var (lowLeft, upLeft, lowRight, color) = (g.Vertices[0], g.Vertices[1], g.Vertices[3], g.Vertices[0].Color);
        var (a, b) = (Flat(lowLeft), Flat(g.Vertices[2]));
        var box = Rect.FromCorners(Vector2.Min(a, b), Vector2.Max(a, b));
        center = Vector2.Clamp(center, box.Min, box.Max);
        g.Clear();
        var hub = Add(center);
        var last = AddEdge(start);
        // Between its two ends the outline turns at those corners that the sector passes.
        ReadOnlySpan<float> corners = [Angle(box.MaxX, box.MaxY), Angle(box.MaxX, box.Y), Angle(box.X, box.Y), Angle(box.X, box.MaxY)];
        for (var turn = -360; turn <= 360; turn += 360)
            foreach (var corner in corners)
                if (corner + turn > start && corner + turn < start + sweep) AddNext(corner + turn);
        AddNext(start + sweep);

        static Vector2 Flat(in Vertex v) => new(v.Position.X, v.Position.Y);

        float Angle(float x, float y) => (MathF.Atan2(x - center.X, y - center.Y) * 180 / MathF.PI + 360) % 360;

        void AddNext(float angle)
        {
            var next = AddEdge(angle);
            g.AddTriangle(hub, last, next);
            last = next;
        }

        int AddEdge(float angle)
        {
            var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
            return Add(center + new Vector2(sin, cos) * MathF.Min(Reach(sin, box.X - center.X, box.MaxX - center.X), Reach(cos, box.Y - center.Y, box.MaxY - center.Y)));
        }

        static float Reach(float along, float low, float high) => MathF.Abs(along) < 1e-6f ? float.MaxValue : (along > 0 ? high : low) / along;

        int Add(Vector2 p)
        {
            var share = (p - a) / (b - a);
            var uv = lowLeft.Uv + (lowRight.Uv - lowLeft.Uv) * share.X + (upLeft.Uv - lowLeft.Uv) * share.Y;
            return g.Add(new Vector3(p, 0), uv, color);
        }
    }
}
