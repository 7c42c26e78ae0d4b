using System.Numerics;

namespace ContentBuilder;

/// <summary>Traces what is opaque in a picture and covers it with triangles. Holes are filled: a tap into one means the thing around it.</summary>
public static class Outline
{
    /// <summary>Pixels that one step of the tracing covers.</summary>
    const int Cell = 2;
    const float Tolerance = 1.2f, SmallestShare = 0.01f;

    /// <returns>Corners in pixels of the raster from its upper left corner, and triangles between them.</returns>
    public static (Vector2[] Points, ushort[] Triangles) Trace(Raster raster)
    {
        var (width, height) = ((raster.Width + Cell - 1) / Cell + 2, (raster.Height + Cell - 1) / Cell + 2); // a clear rim ends every contour
        var opaque = new bool[width * height];
        byte strongest = 0;
        for (var i = 3; i < raster.Pixels.Length; i += 4) strongest = Math.Max(strongest, raster.Pixels[i]);
        if (strongest == 0) return ([], []);
        for (var y = 0; y < raster.Height; y += Cell)
            for (var x = 0; x < raster.Width; x += Cell)
                opaque[(y / Cell + 1) * width + x / Cell + 1] = raster.Pixels[(y * raster.Width + x) * 4 + 3] > strongest / 2;

        var contours = Contours(opaque, width, height).Select(c => (Points: c, Area: Area(c))).ToList();
        var largest = contours.Max(c => c.Area);
        var points = new List<Vector2>();
        var triangles = new List<ushort>();
        foreach (var (contour, _) in contours.Where(c => c.Area >= largest * SmallestShare))
        {
            var simple = Simplify(contour);
            if (simple.Count < 3 || points.Count + simple.Count > ushort.MaxValue) continue;
            Triangulate(simple, points.Count, triangles);
            points.AddRange(simple.Select(p => Vector2.Clamp((p - Vector2.One) * Cell, Vector2.Zero, new(raster.Width, raster.Height))));
        }
        return ([.. points], [.. triangles]);
    }

    /// <summary>The outer contours, each along the edges of its cells with the opaque side on the right hand.</summary>
    static IEnumerable<List<Vector2>> Contours(bool[] opaque, int width, int height)
    {
        var seen = new bool[opaque.Length];
        var outside = Outside(opaque, width, height);
        for (var start = width; start < opaque.Length; start++)
        {
            // The first cell of a shape, in reading order, has the outside above it.
            if (!opaque[start] || seen[start] || !outside[start - width]) continue;
            var contour = new List<Vector2>();
            var (x, y, dx, dy) = (start % width, start / width, 1, 0);
            var (x0, y0) = (x, y);
            do
            {
                if (dx == 1) seen[y * width + x] = true; // walking along its upper edge
                contour.Add(new(x, y));
                (x, y) = (x + dx, y + dy);
                // The cells ahead, to the left and the right of the direction of travel.
                var left = At(x + (dx - 1 + dy) / 2, y + (dy - 1 - dx) / 2);
                var right = At(x + (dx - 1 - dy) / 2, y + (dy - 1 + dx) / 2);
                if (!right) (dx, dy) = (-dy, dx);
                else if (left) (dx, dy) = (dy, -dx);
            }
            while (x != x0 || y != y0 || dx != 1);
            yield return contour;
        }

        bool At(int x, int y) => opaque[y * width + x];
    }

    /// <summary>Which clear cells the rim can reach.</summary>
    static bool[] Outside(bool[] opaque, int width, int height)
    {
        var outside = new bool[opaque.Length];
        var open = new Stack<int>([0]);
        while (open.TryPop(out var i))
        {
            if (outside[i] || opaque[i]) continue;
            outside[i] = true;
            if (i % width > 0) open.Push(i - 1);
            if (i % width < width - 1) open.Push(i + 1);
            if (i >= width) open.Push(i - width);
            if (i < width * (height - 1)) open.Push(i + width);
        }
        return outside;
    }

    static float Area(List<Vector2> p)
    {
        var sum = 0f;
        for (var i = 0; i < p.Count; i++) sum += Cross(p[i], p[(i + 1) % p.Count]);
        return MathF.Abs(sum) / 2;
    }

    /// <summary>Leaves out the points that lie within the tolerance of a straight line between others.</summary>
    static List<Vector2> Simplify(List<Vector2> closed)
    {
        var keep = new bool[closed.Count];
        var far = Enumerable.Range(0, closed.Count).MaxBy(i => Vector2.DistanceSquared(closed[0], closed[i]));
        keep[0] = keep[far] = true;
        Reduce(0, far);
        Reduce(far, closed.Count);
        return [.. closed.Where((_, i) => keep[i])];

        void Reduce(int from, int to)
        {
            var (a, b) = (closed[from], closed[to % closed.Count]);
            var (worst, distance) = (-1, Tolerance);
            for (var i = from + 1; i < to; i++)
            {
                var along = b - a;
                var off = along == Vector2.Zero ? Vector2.Distance(closed[i], a) : MathF.Abs(Cross(along, closed[i] - a)) / along.Length();
                if (off > distance) (worst, distance) = (i, off);
            }
            if (worst < 0) return;
            keep[worst] = true;
            Reduce(from, worst);
            Reduce(worst, to);
        }
    }

    /// <summary>Cuts off one ear after the other.</summary>
    static void Triangulate(List<Vector2> p, int first, List<ushort> into)
    {
        var left = Enumerable.Range(0, p.Count).ToList();
        while (left.Count > 2)
        {
            var ear = Enumerable.Range(0, left.Count).FirstOrDefault(IsEar, -1);
            if (ear < 0) ear = Enumerable.Range(0, left.Count).MinBy(i => MathF.Abs(Turn(i))); // the line crosses itself: lose the least
            foreach (var corner in (ReadOnlySpan<int>)[-1, 0, 1]) into.Add((ushort)(first + Around(ear + corner)));
            left.RemoveAt(ear);
        }

        int Around(int i) => left[(i + left.Count) % left.Count];
        float Turn(int i) => Cross(p[Around(i)] - p[Around(i - 1)], p[Around(i + 1)] - p[Around(i)]);

        bool IsEar(int i)
        {
            if (Turn(i) <= 0) return false;
            var (a, b, c) = (p[Around(i - 1)], p[Around(i)], p[Around(i + 1)]);
            foreach (var other in left)
            {
                var q = p[other];
                if (q != a && q != b && q != c && Cross(b - a, q - a) >= 0 && Cross(c - b, q - b) >= 0 && Cross(a - c, q - c) >= 0) return false;
            }
            return true;
        }
    }

    static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
