namespace Larkmoor.Frame;

/// <content>Vectors, angles and boxes.</content>
public static partial class Extensions
{
    public enum Quadrans { FIRST = 0, SECOND = 1, THIRD = 2, FOURTH = 3 }

    public static Vector3 X(this Vector3 v, float x) => v with { X = x };
    public static Vector3 Y(this Vector3 v, float y) => v with { Y = y };
    public static Vector3 Z(this Vector3 v, float z) => v with { Z = z };

    /// <summary>To whole numbers, halves to the even one.</summary>
    /// <param name="z">Rounds z, too.</param>
    public static Vector3 Round(this Vector3 v, bool z = false) => new(MathF.Round(v.X), MathF.Round(v.Y), z ? MathF.Round(v.Z) : v.Z);

    /// <summary>Cuts off what comes after the point.</summary>
    public static Vector3 Int(this Vector3 v, bool z = false) => new(MathF.Truncate(v.X), MathF.Truncate(v.Y), z ? MathF.Truncate(v.Z) : v.Z);

    public static Vector2 ToVector2(this Vector3 v) => new(v.X, v.Y);
    public static Vector3 ToVector3(this Vector2 v) => new(v, 0);
    public static float Distance2D(this Vector3 a, Vector3 b) => Vector2.Distance(a.ToVector2(), b.ToVector2());

    /// <param name="alpha">Degrees from -180 to 180; anything beyond counts as the first quarter.</param>
    public static Quadrans GetQuadransFromAngle(float alpha) => alpha switch
    {
        >= 90 and <= 180 => Quadrans.SECOND,
        >= -90 and < 0 => Quadrans.FOURTH,
        >= -180 and < -90 => Quadrans.THIRD,
        _ => Quadrans.FIRST,
    };

    /// <summary>Whether two boxes overlap when their depth does not count.</summary>
    public static bool IntersectsBoundsAs2D(this Bounds b1, Bounds b2) => Flat(b1).Intersects(Flat(b2));

    public static float AreaOfIntersectBounds2D(this Bounds b1, Bounds b2) => AreaOfBounds2D(IntersectionOfBounds2D(b1, b2));

    /// <summary>The flat box that two boxes have in common; empty when they have none.</summary>
    public static Bounds IntersectionOfBounds2D(this Bounds b1, Bounds b2)
    {
        var (a, b) = (Flat(b1), Flat(b2));
        return a.Intersects(b) ? Bounds.FromCorners(Vector3.Max(a.Min, b.Min), Vector3.Min(a.Max, b.Max)) : default;
    }

    public static float AreaOfBounds2D(this Bounds b) => b.Size.X * b.Size.Y;

    /// <summary>Scales the numbers so that they add up to 1.</summary>
    public static void Normalize(this List<float> list)
    {
        var sum = list.Sum();
        for (var i = 0; i < list.Count; i++) list[i] /= sum;
    }

    private static Bounds Flat(Bounds b) => new(b.Center.Z(0), b.Size.Z(0));
}
