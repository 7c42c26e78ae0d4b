using System.Numerics;

namespace Engine;

/// <summary>A shape that can be picked. Nothing collides; a disabled one keeps its bounds but is never hit.</summary>
public abstract class Collider : SceneComponent
{
    private Bounds bounds;
    private int measuredAt = -1;

    /// <summary>The upright box around the shape, in the world.</summary>
    public Bounds Bounds
    {
        get
        {
            if (measuredAt == Transform.Version) return bounds;
            measuredAt = Transform.Version;
            return bounds = LocalBounds.Transform(Transform.ToWorld);
        }
    }

    /// <summary>The point of the shape nearest to a point in the world: that point itself when it lies inside.</summary>
    public abstract Vector3 ClosestPoint(Vector3 p);
    public bool Contains(Vector3 p) => Vector3.DistanceSquared(ClosestPoint(p), p) < 1e-6f;

    /// <summary>Distance to the shape's near side along a ray given in the shape's own space; <paramref name="ray"/> need not be of length 1.</summary>
    internal abstract bool CastLocal(Ray ray, out float distance);

    /// <summary>A place on the shape, in the world, where a pointer surely meets it.</summary>
    internal abstract Vector3 AimPoint { get; }

    private protected abstract Bounds LocalBounds { get; }
    private protected void ShapeChanged() => measuredAt = -1;

    internal int PickingIndex = -1;

    protected override void WhenEnabled() => Picking.Take(this);
    protected override void WhenDisabled() => Picking.Drop(this);
}

public sealed class BoxCollider : Collider
{
    private Vector3 center, size = Vector3.One;

    [Authored] public Vector3 Center { get => center; set { center = value; ShapeChanged(); } }
    [Authored] public Vector3 Size { get => size; set { size = value; ShapeChanged(); } }

    private protected override Bounds LocalBounds => new(center, Vector3.Abs(size));
    internal override Vector3 AimPoint => Transform.PointToWorld(center);

    public override Vector3 ClosestPoint(Vector3 p) => Transform.PointToWorld(LocalBounds.ClosestPoint(Transform.PointToLocal(p)));

    internal override bool CastLocal(Ray ray, out float distance) => Picking.CrossesBox(LocalBounds, ray, out distance) && distance >= 0;
}

/// <summary>A shape of triangles, such as the outline of a sprite. It is hit from both sides, so that mirrored sprites work.</summary>
public sealed class MeshCollider : Collider
{
    private static readonly Mesh empty = new([], []);
    private Mesh mesh = empty;

    /// <summary>Where none is authored, the outline of the object's sprite.</summary>
    [Authored] public Mesh Mesh { get => mesh; set { mesh = value ?? empty; ShapeChanged(); } }

    protected override void WhenCreated()
    {
        if (mesh != empty || this.Get<SceneSprite>() is not { Definition.Outline: { } outline } sprite) return;
        Mesh = outline;
        Mirror(sprite.FlipX, sprite.FlipY);
    }

    /// <summary>Turns the shape over, as its sprite is.</summary>
    internal void Mirror(bool x, bool y)
    {
        if (mesh == empty || !(x || y)) return;
        var by = new Vector3(x ? -1 : 1, y ? -1 : 1, 1);
        Mesh = new Mesh(Array.ConvertAll(mesh.VertexArray, v => v * by), mesh.TriangleArray);
    }

    private protected override Bounds LocalBounds => mesh.Bounds;

    internal override Vector3 AimPoint
    {
        get
        {
            var (best, largest) = (mesh.Bounds.Center, 0f);
            for (var i = 0; i < mesh.TriangleArray.Length; i += 3)
            {
                var (a, b, c) = Triangle(i);
                var area = Vector3.Cross(b - a, c - a).LengthSquared();
                if (area > largest) (best, largest) = ((a + b + c) / 3, area);
            }
            return Transform.PointToWorld(best);
        }
    }

    public override Vector3 ClosestPoint(Vector3 p)
    {
        if (IsInside(Transform.PointToLocal(p))) return p;
        var toWorld = Transform.ToWorld;
        var (best, nearest) = (p, float.PositiveInfinity);
        for (var i = 0; i < mesh.TriangleArray.Length; i += 3)
        {
            var (a, b, c) = Triangle(i);
            var q = ClosestOnTriangle(p, Vector3.Transform(a, toWorld), Vector3.Transform(b, toWorld), Vector3.Transform(c, toWorld));
            var distance = Vector3.DistanceSquared(p, q);
            if (distance < nearest) (best, nearest) = (q, distance);
        }
        return best;
    }

    internal override bool CastLocal(Ray ray, out float distance)
    {
        distance = float.PositiveInfinity;
        for (var i = 0; i < mesh.TriangleArray.Length; i += 3)
        {
            var (a, b, c) = Triangle(i);
            var (ab, ac) = (b - a, c - a);
            var across = Vector3.Cross(ray.Direction, ac);
            var slope = Vector3.Dot(ab, across);
            if (slope == 0) continue;
            var from = ray.Origin - a;
            var u = Vector3.Dot(from, across) / slope;
            if (u is < 0 or > 1) continue;
            var turned = Vector3.Cross(from, ab);
            var v = Vector3.Dot(ray.Direction, turned) / slope;
            if (v < 0 || u + v > 1) continue;
            var t = Vector3.Dot(ac, turned) / slope;
            if (t >= 0 && t < distance) distance = t;
        }
        return distance < float.PositiveInfinity;
    }

    private (Vector3 A, Vector3 B, Vector3 C) Triangle(int i)
    {
        var (v, t) = (mesh.VertexArray, mesh.TriangleArray);
        return (v[t[i]], v[t[i + 1]], v[t[i + 2]]);
    }

    /// <summary>Inside a closed shape, a line along z leaves through an odd number of triangles both ways.</summary>
    private bool IsInside(Vector3 p)
    {
        bool oddBefore = false, oddBehind = false;
        for (var i = 0; i < mesh.TriangleArray.Length; i += 3)
        {
            var (a, b, c) = Triangle(i);
            if (!(Crosses(a, b) ^ Crosses(b, c) ^ Crosses(c, a))) continue;
            var normal = Vector3.Cross(b - a, c - a);
            if (normal.Z == 0) continue;
            var z = a.Z - (normal.X * (p.X - a.X) + normal.Y * (p.Y - a.Y)) / normal.Z;
            if (z < p.Z) oddBefore = !oddBefore;
            else oddBehind = !oddBehind;
        }
        return oddBefore && oddBehind;

        bool Crosses(Vector3 from, Vector3 to) =>
            from.Y > p.Y != to.Y > p.Y && p.X < from.X + (to.X - from.X) * (p.Y - from.Y) / (to.Y - from.Y);
    }

    private static Vector3 ClosestOnTriangle(Vector3 p, Vector3 a, Vector3 b, Vector3 c)
    {
        var normal = Vector3.Cross(b - a, c - a);
        var size = normal.LengthSquared();
        if (size > 0)
        {
            var onPlane = p - normal * (Vector3.Dot(p - a, normal) / size);
            if (Left(a, b, onPlane) && Left(b, c, onPlane) && Left(c, a, onPlane)) return onPlane;
        }
        var (ab, bc, ca) = (ClosestOnLine(p, a, b), ClosestOnLine(p, b, c), ClosestOnLine(p, c, a));
        var best = Vector3.DistanceSquared(p, ab) <= Vector3.DistanceSquared(p, bc) ? ab : bc;
        return Vector3.DistanceSquared(p, best) <= Vector3.DistanceSquared(p, ca) ? best : ca;

        bool Left(Vector3 from, Vector3 to, Vector3 q) => Vector3.Dot(Vector3.Cross(to - from, q - from), normal) >= 0;
    }

    private static Vector3 ClosestOnLine(Vector3 p, Vector3 from, Vector3 to)
    {
        var line = to - from;
        var length = line.LengthSquared();
        return length == 0 ? from : from + line * Math.Clamp(Vector3.Dot(p - from, line) / length, 0, 1);
    }
}

/// <summary>A flat area that code measures things by; it is never hit.</summary>
public sealed class FlatCollider : SceneComponent
{
    [Authored] public Vector2 Offset { get; set; }
    [Authored] public Vector2 Size { get; set; } = Vector2.One;

    public Bounds Bounds => new Bounds(new Vector3(Offset, 0), new Vector3(Size, 0)).Transform(Transform.ToWorld);
}
