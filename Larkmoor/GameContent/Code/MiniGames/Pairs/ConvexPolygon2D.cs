/*
 * Answers geometric questions about convex shapes: whether corners form one, how large it is,
 * whether two of them meet and how much area they have in common. The overlap is built from the
 * corners of each shape that lie inside the other and the crossings of their edges, which are then
 * put in order and measured. The corner array is kept as given and not copied, so whoever writes
 * into it moves the shape.
 */
namespace Larkmoor.MiniGames.Pairs;

/// <summary>A part of a picture's shape. All questions are answered on the main thread only: they share their scratch lists.</summary>
public sealed class ConvexPolygon2D(Vector2[] points)
{
    private static readonly List<Vector2> clippedPoints = [];

    /// <summary>Around its edge.</summary>
    public Vector2[] Points => points;

    /// <summary>Corners that lie on a line are allowed.</summary>
    public static bool IsConvex(IReadOnlyList<Vector2> corners)
    {
        var (left, right) = (false, false);
        for (var i = 0; i < corners.Count; i++)
        {
            var (a, b, c) = (corners[i], corners[(i + 1) % corners.Count], corners[(i + 2) % corners.Count]);
            // The sign tells to which side the outline bends at b: for (0,0), (1,0), (1,1) it is
            // -1. Two different signs in one outline mean a dent.
            var cross = (a.X - b.X) * (c.Y - b.Y) - (a.Y - b.Y) * (c.X - b.X);
            (left, right) = (left || cross > 0, right || cross < 0);
        }
        return !(left && right);
    }

    public float Area() => Area(points);

    public static float Area(IReadOnlyList<Vector2> corners)
    {
        if (corners.Count < 3) return 0;
        var sum = 0f;
        for (var i = 0; i < corners.Count; i++)
        {
            var (a, b) = (corners[i], corners[(i + 1) % corners.Count]);
            // Signed area between this edge and the X axis; what lies outside the shape cancels
            // out. For (0,0), (2,0), (2,1) the sum is 0 + 0 - 1, and its sign depends on the
            // direction of the corners, hence the absolute value below.
            sum += (b.X - a.X) * (b.Y + a.Y) * 0.5f;
        }
        return MathF.Abs(sum);
    }

    public static bool IsPointInsidePoly(Vector2 p, ConvexPolygon2D poly)
    {
        var (corners, inside) = (poly.Points, false);
        for (int i = 0, j = corners.Length - 1; i < corners.Length; j = i++)
        {
            var (a, b) = (corners[i], corners[j]);
            // Each edge to the right of the point flips the answer, so an odd number means inside.
            // The first test passes over level edges, which keeps the division from being by 0. On
            // the outline itself the side decides: in the unit square (0, 0.5) is inside, (1, 0.5)
            // is not.
            if (a.Y > p.Y != b.Y > p.Y && p.X < a.X + (p.Y - a.Y) * (b.X - a.X) / (b.Y - a.Y)) inside = !inside;
        }
        return inside;
    }

    /// <summary>Where two lines cross; their ends belong to them. Parallel ones never do.</summary>
    public static Vector2? GetIntersectionPoint(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2)
    {
        var (ay, ax, by, bx) = (a2.Y - a1.Y, a1.X - a2.X, b2.Y - b1.Y, b1.X - b2.X);
        var det = ay * bx - by * ax;
        // Also 0 for two lines on top of each other, so overlapping edges yield no point here.
        if (det == 0) return null;
        var (ac, bc) = (ay * a1.X + ax * a1.Y, by * b1.X + bx * b1.Y);
        var p = new Vector2((bx * ac - ax * bc) / det, (ay * bc - by * ac) / det);
        return Within(p, a1, a2) && Within(p, b1, b2) ? p : null;

        static bool Within(Vector2 p, Vector2 from, Vector2 to) =>
            p.X >= MathF.Min(from.X, to.X) && p.X <= MathF.Max(from.X, to.X) && p.Y >= MathF.Min(from.Y, to.Y) && p.Y <= MathF.Max(from.Y, to.Y);
    }

    public static bool IsPolygonsIntersects(ConvexPolygon2D first, ConvexPolygon2D second)
    {
        // A shape wholly inside the other has no crossing edges, so the corners of both are asked.
        // Two bars laid crosswise have no corner inside, so the crossings are asked as well.
        foreach (var corner in first.Points)
            if (IsPointInsidePoly(corner, second)) return true;
        foreach (var corner in second.Points)
            if (IsPointInsidePoly(corner, first)) return true;
        return AddCrossings(first, second, null);
    }

    /// <summary>
    /// Without a pool it stops at the first crossing and answers true. With one it collects them
    /// all, and the answer is false whatever was found.
    /// </summary>
    private static bool AddCrossings(ConvexPolygon2D first, ConvexPolygon2D second, List<Vector2>? pool)
    {
        var (a, b) = (first.Points, second.Points);
        for (var i = 0; i < a.Length; i++)
            for (var j = 0; j < b.Length; j++)
            {
                if (GetIntersectionPoint(a[i], a[(i + 1) % a.Length], b[j], b[(j + 1) % b.Length]) is not { } crossing) continue;
                if (pool is null) return true;
                AddPoint(pool, crossing);
            }
        return false;
    }

    private static void AddPoint(List<Vector2> pool, Vector2 point)
    {
        if (!pool.Contains(point)) pool.Add(point);
    }

    /// <summary>How much they share.</summary>
    public static float GetIntersectionArea(ConvexPolygon2D first, ConvexPolygon2D second)
    {
        clippedPoints.Clear();
        foreach (var corner in first.Points)
            if (IsPointInsidePoly(corner, second)) AddPoint(clippedPoints, corner);
        foreach (var corner in second.Points)
            if (IsPointInsidePoly(corner, first)) AddPoint(clippedPoints, corner);
        AddCrossings(first, second, clippedPoints);
        if (clippedPoints.Count < 3) return 0;
        // Squares from 0 to 2 and from 1 to 3 give (2,2), (1,1) and the crossings (2,1), (1,2), in
        // order an area of 1.
        OrderClockwise(clippedPoints);
        return Area(clippedPoints);
    }

    /// <summary>Puts corners into the order in which they lie around their middle.</summary>
    public static void OrderClockwise(List<Vector2> points)
    {
        var middle = Vector2.Zero;
        foreach (var point in points) middle += point / points.Count;
        // Sorting by angle gives a proper outline because the corners of a convex shape surround
        // their middle. The direction does not matter to Area.
        points.Sort((a, b) => MathF.Atan2(a.Y - middle.Y, a.X - middle.X).CompareTo(MathF.Atan2(b.Y - middle.Y, b.X - middle.X)));
    }
}
