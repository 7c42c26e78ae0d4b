/*
 * Turns a list of world points into a flat band of quads. LineStrip holds the points and marks
 * itself as changed when a point, the width or the colour is set; BuildMesh hands the points one
 * by one to Ribbon.Add. Ribbon keeps no state: it reads a point's neighbours from the span and
 * joins the new pair of vertices to the pair before.
 */
using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A line through points of the world, of one width; its texture runs along it once.</summary>
public sealed class LineStrip : Renderer
{
    private readonly List<Vector3> points = [];

    [Authored] public float Width { get; set { field = value; MarkAsChanged(); } } = 4;
    [Authored] public Color Color { get; set { field = value; MarkAsChanged(); } } = Color.White;

    /// <summary>New points lie on the last one before.</summary>
    public int Count
    {
        get => points.Count;
        set
        {
            while (points.Count < value) points.Add(points.Count > 0 ? points[^1] : Transform.Position);
            if (points.Count > value) points.RemoveRange(value, points.Count - value);
            MarkAsChanged();
        }
    }

    /// <summary>
    /// A place past the end grows the line first: index 5 on two points makes six, and points 2 to
    /// 4 repeat point 1 until they are set.
    /// </summary>
    public void SetPoint(int i, Vector3 p)
    {
        if (i >= Count) Count = i + 1;
        points[i] = p;
        MarkAsChanged();
    }

    protected override bool InWorldSpace => true;

    private protected override void TakeStateOf(SceneComponent original)
    {
        base.TakeStateOf(original);
        points.AddRange(((LineStrip)original).points);
    }

    protected override void BuildMesh(Geometry g)
    {
        var color = Color.ToRgba32();
        var span = CollectionsMarshal.AsSpan(points);
        for (var i = 0; i < points.Count; i++) Ribbon.Add(g, span, i, Width / 2, (float)i / Math.Max(points.Count - 1, 1), color);
    }
}

/// <summary>The quads of a line, point after point.</summary>
internal static class Ribbon
{
    /// <summary>How much longer than half the width a corner's tip may be.</summary>
    private const float LongestTip = 2;

    internal static void Add(Geometry g, ReadOnlySpan<Vector3> points, int i, float halfWidth, float u, uint color)
    {
        var before = Direction(points[Math.Max(i - 1, 0)], points[i]);
        var after = Direction(points[i], points[Math.Min(i + 1, points.Length - 1)]);
        // The ends, and points that coincide with a neighbour, borrow the direction of their other
        // side; without either, the pair collapses to no width.
        if (before == default) before = after;
        if (after == default) after = before;
        var middle = before + after is var sum && sum.LengthSquared() > 1e-6f ? Vector2.Normalize(sum) : after;
        // Keeps the band's width through a bend: a right angle gives 1 / 0.707, about 1.41 half
        // widths, and turns beyond 120 degrees stay at 2.
        var reach = halfWidth * Math.Min(1 / Math.Max(Vector2.Dot(middle, after), 0.01f), LongestTip);
        var side = new Vector3(-middle.Y, middle.X, 0) * reach;
        var left = g.Add(points[i] + side, new Vector2(u, 1), color);
        var right = g.Add(points[i] - side, new Vector2(u, 0), color);
        if (i == 0) return;
        // Reaches back to the previous pair by number, so points must be added in order from 0
        // with no other vertices in between.
        g.AddTriangle(left - 2, left, right);
        g.AddTriangle(left - 2, right, right - 2);
    }

    private static Vector2 Direction(Vector3 from, Vector3 to)
    {
        var way = new Vector2(to.X - from.X, to.Y - from.Y);
        return way.LengthSquared() < 1e-8f ? default : Vector2.Normalize(way);
    }
}
