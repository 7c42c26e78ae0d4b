using System.Globalization;
using System.Numerics;

namespace Engine;

public enum Axis { X, Y, Z }

/// <summary>Where in a rectangle the reference point lies.</summary>
public enum Pivot { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight }

public static class PivotExtensions
{
    /// <summary>The pivot as a share of width and height, counted from the lower left corner.</summary>
    public static Vector2 Share(this Pivot pivot) => new((int)pivot % 3 * 0.5f, 1 - (int)pivot / 3 * 0.5f);
}

/// <summary>Red, green, blue and straight alpha, 0 to 1.</summary>
public record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1), Black = new(0, 0, 0), Clear = new(0, 0, 0, 0);

    public readonly Color WithAlpha(float alpha) => this with { A = alpha };

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public static Color Lerp(Color a, Color b, float share) =>
        new(a.R + (b.R - a.R) * share, a.G + (b.G - a.G) * share, a.B + (b.B - a.B) * share, a.A + (b.A - a.A) * share);

    /// <summary>One byte a channel, red in the lowest, alpha in the highest: the form that vertices carry.</summary>
    public readonly uint ToRgba32() => Channel(R) | Channel(G) << 8 | Channel(B) << 16 | Channel(A) << 24;

    public static Color FromRgba32(uint c) => new((c & 255) / 255f, (c >> 8 & 255) / 255f, (c >> 16 & 255) / 255f, (c >> 24) / 255f);

    /// <summary>Reads "#RRGGBB" or "#RRGGBBAA"; the "#" may be missing.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        color = White;
        if (text.StartsWith("#")) text = text[1..];
        if (text.Length is not (6 or 8) || !uint.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var hex)) return false;
        if (text.Length == 6) hex = hex << 8 | 255;
        color = new Color((hex >> 24) / 255f, (hex >> 16 & 255) / 255f, (hex >> 8 & 255) / 255f, (hex & 255) / 255f);
        return true;
    }

    public override readonly string ToString() => $"#{Channel(R):X2}{Channel(G):X2}{Channel(B):X2}{Channel(A):X2}";

    private static uint Channel(float value) => (uint)MathF.Round(Math.Clamp(value, 0, 1) * 255);
}

/// <summary>A rectangle by its lowest corner and size.</summary>
public record struct Rect(float X, float Y, float Width, float Height)
{
    public static Rect FromCorners(Vector2 min, Vector2 max) => new(min.X, min.Y, max.X - min.X, max.Y - min.Y);
    public static readonly Rect Unit = new(0, 0, 1, 1);

    public readonly float MaxX => X + Width;
    public readonly float MaxY => Y + Height;
    public readonly Vector2 Min => new(X, Y);
    public readonly Vector2 Max => new(MaxX, MaxY);
    public readonly Vector2 Size => new(Width, Height);
    public readonly Vector2 Center => new(X + Width / 2, Y + Height / 2);
    public readonly bool Contains(Vector2 p) => p.X >= X && p.X < MaxX && p.Y >= Y && p.Y < MaxY;
    public readonly bool Overlaps(Rect o) => o.X < MaxX && o.MaxX > X && o.Y < MaxY && o.MaxY > Y;

    /// <summary>The common part; width and height are 0 where there is none.</summary>
    public readonly Rect Intersect(Rect o)
    {
        var min = Vector2.Max(Min, o.Min);
        return FromCorners(min, Vector2.Max(min, Vector2.Min(Max, o.Max)));
    }
}

public record struct RectInt(int X, int Y, int Width, int Height)
{
    public readonly int MaxX => X + Width;
    public readonly int MaxY => Y + Height;
    public readonly Rect ToRect() => new(X, Y, Width, Height);

    /// <summary>The whole pixels next to a rectangle's edges; the corners may come in any order.</summary>
    public static RectInt Around(Vector2 a, Vector2 b)
    {
        var (min, max) = (Vector2.Min(a, b), Vector2.Max(a, b));
        var (x, y) = ((int)MathF.Round(min.X), (int)MathF.Round(min.Y));
        return new RectInt(x, y, (int)MathF.Round(max.X) - x, (int)MathF.Round(max.Y) - y);
    }
}

/// <summary>An upright box in space by centre and size.</summary>
public record struct Bounds(Vector3 Center, Vector3 Size)
{
    public static Bounds FromCorners(Vector3 min, Vector3 max) => new((min + max) / 2, max - min);

    public readonly Vector3 Extents => Size / 2;
    public readonly Vector3 Min => Center - Size / 2;
    public readonly Vector3 Max => Center + Size / 2;
    public readonly bool Contains(Vector3 p) => ClosestPoint(p) == p;
    public readonly Vector3 ClosestPoint(Vector3 p) => Vector3.Clamp(p, Min, Max);

    public readonly bool Intersects(Bounds o)
    {
        var (min, max, otherMin, otherMax) = (Min, Max, o.Min, o.Max);
        return min.X <= otherMax.X && max.X >= otherMin.X && min.Y <= otherMax.Y && max.Y >= otherMin.Y && min.Z <= otherMax.Z && max.Z >= otherMin.Z;
    }

    public readonly Bounds Encapsulate(Vector3 p) => FromCorners(Vector3.Min(Min, p), Vector3.Max(Max, p));
    public readonly Bounds Encapsulate(Bounds o) => FromCorners(Vector3.Min(Min, o.Min), Vector3.Max(Max, o.Max));

    /// <summary>The upright box around this one after a transformation.</summary>
    public readonly Bounds Transform(in Matrix4x4 m)
    {
        var e = Extents;
        var reach = new Vector3(
            MathF.Abs(m.M11) * e.X + MathF.Abs(m.M21) * e.Y + MathF.Abs(m.M31) * e.Z,
            MathF.Abs(m.M12) * e.X + MathF.Abs(m.M22) * e.Y + MathF.Abs(m.M32) * e.Z,
            MathF.Abs(m.M13) * e.X + MathF.Abs(m.M23) * e.Y + MathF.Abs(m.M33) * e.Z);
        return new Bounds(Vector3.Transform(Center, m), reach * 2);
    }
}

public record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public readonly Vector3 Point(float distance) => Origin + Direction * distance;

    /// <summary>Distance to a plane through <paramref name="point"/>; false when the ray runs along it or away from it.</summary>
    public readonly bool HitsPlane(Vector3 point, Vector3 normal, out float distance)
    {
        var slope = Vector3.Dot(Direction, normal);
        distance = MathF.Abs(slope) < 1e-7f ? 0 : Vector3.Dot(point - Origin, normal) / slope;
        return MathF.Abs(slope) >= 1e-7f && distance >= 0;
    }
}
