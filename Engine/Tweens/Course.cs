using System.Numerics;

namespace Engine;

/// <summary>A way through space that an object can be moved along.</summary>
public sealed class Course
{
    private readonly Vector3[] points;
    private readonly bool bezier;

    private Course(Vector3[] points, bool bezier) => (this.points, this.bezier) = (points, bezier);

    /// <summary>One or more cubic curves, each beginning where the last ends: point, handle, handle, point, handle, handle, point …</summary>
    public static Course Bezier(params Vector3[] points) =>
        points.Length >= 4 && points.Length % 3 == 1 ? new Course(points, true) : throw new ArgumentException("Cubic curves take 4, 7, 10 … points.");

    /// <summary>A smooth curve through all points.</summary>
    public static Course Spline(params Vector3[] points) =>
        points.Length >= 2 ? new Course(points, false) : throw new ArgumentException("A curve takes two points or more.");

    public Vector3 At(float share)
    {
        var pieces = bezier ? (points.Length - 1) / 3 : points.Length - 1;
        var along = share * pieces;
        var piece = Math.Clamp((int)MathF.Floor(along), 0, pieces - 1);
        var t = along - piece;
        if (bezier)
        {
            var i = piece * 3;
            var u = 1 - t;
            return u * u * u * points[i] + 3 * u * u * t * points[i + 1] + 3 * u * t * t * points[i + 2] + t * t * t * points[i + 3];
        }
        var (b, c) = (points[piece], points[piece + 1]);
        var a = piece > 0 ? points[piece - 1] : 2 * b - c;
        var d = piece + 2 < points.Length ? points[piece + 2] : 2 * c - b;
        return 0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * (b - c) + d - a) * (t * t * t));
    }
}
