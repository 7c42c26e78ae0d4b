using System.Numerics;

namespace Engine;

/// <summary>Where a cast met a collider.</summary>
public readonly record struct Hit(Collider Collider, Vector3 Point, float Distance)
{
    /// <summary>The object of the body above the collider where there is one, else the collider's own.</summary>
    public SceneObject SceneObject => Collider.GetUpwards<Body>()?.SceneObject ?? Collider.SceneObject;
}

/// <summary>
/// Finds colliders along rays. Scene and interface share one world of colliders; bounds are brought up to date while casting,
/// so moved objects are found at their new place at once.
/// </summary>
public static class Picking
{
    /// <summary>Hits nearer to each other than this count as equally far; steps of 0.001 in z still count.</summary>
    private const float SameDistance = 0.0003f;

    private static readonly List<Collider> world = [];

    /// <summary>Every layer but "Ignore Raycast".</summary>
    public static int DefaultLayers => ~(1 << Layers.Named("Ignore Raycast"));

    /// <summary>The nearest hit; of equally near ones the one drawn last.</summary>
    public static bool Ray(Ray r, float length, int layers, out Hit hit) => Sphere(r, 0, length, layers, out hit);

    /// <summary>Moves a sphere along the ray; colliders that it touches at the start are not reported.</summary>
    public static bool Sphere(Ray r, float radius, float length, int layers, out Hit hit)
    {
        hit = default;
        var cast = new Cast(r, radius, length, layers);
        for (var i = 0; i < world.Count; i++)
            if (cast.Meets(world[i], out var next) && (hit.Collider is null || IsBefore(next, hit))) hit = next;
        return hit.Collider is not null;
    }

    /// <summary>Fills the list with every hit, the nearest first.</summary>
    public static void RayAll(Ray r, float length, int layers, List<Hit> into) => SphereAll(r, 0, length, layers, into);

    public static void SphereAll(Ray r, float radius, float length, int layers, List<Hit> into)
    {
        into.Clear();
        var cast = new Cast(r, radius, length, layers);
        for (var i = 0; i < world.Count; i++)
            if (cast.Meets(world[i], out var next)) into.Add(next);
        into.Sort(static (a, b) => IsBefore(a, b) ? -1 : IsBefore(b, a) ? 1 : 0);
    }

    internal static void Take(Collider collider)
    {
        collider.PickingIndex = world.Count;
        world.Add(collider);
    }

    internal static void Drop(Collider collider)
    {
        var last = world[^1];
        world[last.PickingIndex = collider.PickingIndex] = last;
        world.RemoveAt(world.Count - 1);
    }

    private static bool IsBefore(in Hit a, in Hit b)
    {
        var ahead = b.Distance - a.Distance;
        return MathF.Abs(ahead) > SameDistance ? ahead > 0 : a.Collider.SceneObject.Order > b.Collider.SceneObject.Order;
    }

    /// <summary>Distance at which a ray enters a box, negative when it starts inside; false when it passes by or the box lies behind.</summary>
    internal static bool CrossesBox(in Bounds box, in Ray ray, out float enter)
    {
        enter = float.NegativeInfinity;
        var leave = float.PositiveInfinity;
        var (min, max) = (box.Min, box.Max);
        return Slab(min.X, max.X, ray.Origin.X, ray.Direction.X, ref enter, ref leave)
            && Slab(min.Y, max.Y, ray.Origin.Y, ray.Direction.Y, ref enter, ref leave)
            && Slab(min.Z, max.Z, ray.Origin.Z, ray.Direction.Z, ref enter, ref leave)
            && leave >= 0;

        static bool Slab(float min, float max, float from, float direction, ref float enter, ref float leave)
        {
            if (direction == 0) return from >= min && from <= max;
            var (a, b) = ((min - from) / direction, (max - from) / direction);
            enter = MathF.Max(enter, MathF.Min(a, b));
            leave = MathF.Min(leave, MathF.Max(a, b));
            return enter <= leave;
        }
    }

    private readonly struct Cast(Ray ray, float radius, float length, int layers)
    {
        private readonly Ray ray = new(ray.Origin, Vector3.Normalize(ray.Direction));

        internal bool Meets(Collider collider, out Hit hit)
        {
            hit = default;
            if ((layers & 1 << collider.SceneObject.Layer) == 0) return false;
            var around = collider.Bounds;
            if (radius > 0) around.Size += new Vector3(2 * radius);
            if (!CrossesBox(around, ray, out var enter) || enter > length) return false;
            if (!(radius > 0 ? MeetsSphere(collider, MathF.Max(enter, 0), out var distance, out var point) : MeetsRay(collider, out distance, out point)))
                return false;
            hit = new Hit(collider, point, distance);
            return distance <= length;
        }

        private bool MeetsRay(Collider collider, out float distance, out Vector3 point)
        {
            var toLocal = collider.Transform.FromWorld;
            var local = new Ray(Vector3.Transform(ray.Origin, toLocal), Vector3.TransformNormal(ray.Direction, toLocal));
            distance = 0;
            var meets = local.Direction != default && collider.CastLocal(local, out distance);
            point = ray.Point(distance);
            return meets;
        }

        /// <summary>Moves the sphere on by its gap to the shape until it touches, so that no step can pass through.</summary>
        private bool MeetsSphere(Collider collider, float start, out float distance, out Vector3 point)
        {
            const float Touch = 0.01f;
            distance = start;
            for (var i = 0; i < 200 && distance <= length; i++)
            {
                var center = ray.Point(distance);
                point = collider.ClosestPoint(center);
                var gap = Vector3.Distance(point, center) - radius;
                if (gap < Touch) return distance > 0 || gap > 0;
                distance += gap;
            }
            point = default;
            return false;
        }
    }
}
