/*
 * Turns the triangles of a picture's collider into convex polygons and uses them to tell whether
 * two pictures touch and how much they overlap. CreatePolygons must run first; it takes the merged
 * corners from a store shared by pictures with the same mesh and gives this one its own copies in
 * world space. After each move UpdatePolygonsPosition has to be called, because collisions, bounds
 * and areas are worked out from the last measured corners. Overlap areas are remembered on both
 * sides and dropped on both sides when either shape is measured again.
 */
namespace Larkmoor.MiniGames.Pairs;

/// <summary>The shape of a picture, as convex polygons in the world, made of its collider's triangles.</summary>
public sealed class MeshColliderToPolygonsAdapter : MonoBehaviourEx
{
    /// <summary>The depth of the triangles that count; those on other sides do not.</summary>
    private const float ColliderZ = -0.1f, SameCorner = 1e-10f;

    private static readonly Color lineColor = new(0, 0.4f, 1);

    /// <summary>
    /// While it is on, the shape is measured in each frame, and its remembered areas are lost each
    /// time.
    /// </summary>
    public bool AutoUpdatePosition;

    /// <summary>
    /// Runs parallel to points: entry i holds the world corners of points[i].
    /// </summary>
    private readonly List<ConvexPolygon2D> polygons = [];

    /// <summary>What it shares with others. Both know it, until one of them moves.</summary>
    private readonly Dictionary<MeshColliderToPolygonsAdapter, float> intersectionArea = [];
    private readonly List<LineStrip> lines = [];

    /// <summary>The corners of each polygon in the object's own space.</summary>
    private IReadOnlyList<Vector2[]> points = [];

    /// <summary>How far behind others it lies.</summary>
    [NotAuthored] public float Z { get; set; }
    public IReadOnlyList<ConvexPolygon2D> Polygons => polygons;
    public Bounds Bounds { get; private set; }
    /// <summary>
    /// Measured in CreatePolygons alone, in world size. Moving and turning do not change it, but a
    /// later change of scale is not noticed.
    /// </summary>
    public float Area { get; private set; }

    /// <param name="shapes">Those of pictures that have been seen already.</param>
    public void CreatePolygons(Dictionary<Mesh, IReadOnlyList<Vector2[]>> shapes)
    {
        var mesh = this.Get<MeshCollider>()!.Mesh;
        // Merging is done once per mesh. The stored corners are shared between pictures, so they
        // must not be written to.
        if (!shapes.TryGetValue(mesh, out var known)) shapes[mesh] = known = MergePolygons(mesh);
        points = known;
        polygons.Clear();
        // These corners are all zero until UpdatePolygonsPosition fills them in, so the area can
        // be summed only after that.
        foreach (var corners in points) polygons.Add(new ConvexPolygon2D(new Vector2[corners.Length]));
        UpdatePolygonsPosition();
        Area = polygons.Sum(static polygon => polygon.Area());
    }

    /// <summary>Joins neighbouring triangles for as long as they stay convex.</summary>
    public static IReadOnlyList<Vector2[]> MergePolygons(Mesh mesh)
    {
        var merged = new List<List<Vector2>>();
        for (var i = 0; i + 2 < mesh.Triangles.Count; i += 3)
        {
            var (a, b, c) = (mesh.Vertices[mesh.Triangles[i]], mesh.Vertices[mesh.Triangles[i + 1]], mesh.Vertices[mesh.Triangles[i + 2]]);
            if (a.Z == ColliderZ && b.Z == ColliderZ && c.Z == ColliderZ) merged.Add([a.ToVector2(), b.ToVector2(), c.ToVector2()]);
        }
        // A polygon that has grown may now fit a triangle it had to refuse before, so passes are
        // repeated until one joins nothing.
        for (var again = true; again;)
        {
            again = false;
            for (var i = 0; i < merged.Count - 1; i++)
                for (var j = i + 1; j < merged.Count; j++)
                {
                    // What is joined is always a single triangle, since it adds just one corner.
                    // Polygons that have already grown are not joined with each other.
                    if (merged[j].Count != 3 || !HaveCommonLine(merged[i], merged[j], out var pointIndex, out var addPoint)) continue;
                    // The corner is put in on trial and taken out again if it makes a dent.
                    // Triangles (0,0), (1,0), (1,1) and (0,0), (1,1), (0,1) share their slanting
                    // edge, so (0,1) goes in at index 3 and makes a square.
                    merged[i].Insert(pointIndex, addPoint);
                    if (ConvexPolygon2D.IsConvex(merged[i]))
                    {
                        // The next polygon moves into this place, so j steps back in order not to
                        // skip it.
                        merged.RemoveAt(j--);
                        again = true;
                    }
                    else merged[i].RemoveAt(pointIndex);
                }
        }
        return merged.ConvertAll(static corners => corners.ToArray());
    }

    private static bool HaveCommonLine(List<Vector2> first, List<Vector2> second, out int pointIndex, out Vector2 addPoint)
    {
        for (var a = 0; a < first.Count; a++)
            for (var b = 0; b < second.Count; b++)
            {
                var (a1, a2, b1, b2) = (first[a], first[(a + 1) % first.Count], second[b], second[(b + 1) % second.Count]);
                // The edge may run either way in the two shapes. The new corner belongs between
                // its ends, at a + 1, which can be the end of the list; b + 2 is the corner
                // opposite the edge because second is a triangle.
                if (!(Same(a1, b1) && Same(a2, b2) || Same(a1, b2) && Same(a2, b1))) continue;
                (pointIndex, addPoint) = (a + 1, second[(b + 2) % second.Count]);
                return true;
            }
        (pointIndex, addPoint) = (0, default);
        return false;

        // SameCorner is compared with a squared distance, so corners less than 0.00001 apart are
        // one.
        static bool Same(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < SameCorner;
    }

    public void UpdatePolygonsPosition()
    {
        // The others remember the area too and would go on answering with the old one.
        foreach (var other in intersectionArea.Keys) other.intersectionArea.Remove(this);
        intersectionArea.Clear();
        Z = Transform.LocalPosition.Z;
        Measure(static (shape, corner) => shape.Transform.PointToWorld(new Vector3(corner, ColliderZ)).ToVector2(), out var bounds);
        Bounds = bounds;
    }

    private void Measure(Func<MeshColliderToPolygonsAdapter, Vector2, Vector2> place, out Bounds bounds)
    {
        // Starting from the extremes lets the first corner replace both. Without any corner they
        // would stay inside out, so an empty shape gets default bounds.
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        for (var i = 0; i < points.Count; i++)
            for (var j = 0; j < points[i].Length; j++)
            {
                // Writes into the array that the polygon itself uses, which moves it without
                // making a new one.
                var corner = polygons[i].Points[j] = place(this, points[i][j]);
                (min, max) = (Vector2.Min(min, corner), Vector2.Max(max, corner));
            }
        bounds = points.Count == 0 ? default : Bounds.FromCorners(new Vector3(min, 0), new Vector3(max, 0));
    }

    /// <summary>How far it reaches around its place, turned and sized as it is.</summary>
    public Bounds GetLocalBounds()
    {
        // Takes the bounds as last measured, so the object must not have moved since. At X = 100,
        // bounds from 90 to 120 become -10 to 20.
        var place = Transform.Position;
        var (min, max) = (Bounds.Min, Bounds.Max);
        return Bounds.FromCorners(min - place, max - place);
    }

    protected override void EachFrame()
    {
        if (!AutoUpdatePosition) return;
        UpdatePolygonsPosition();
        // The corner after the last is the first again, which closes the line: a square gets five
        // points.
        foreach (var (i, line) in lines.Index())
            for (var k = 0; k <= points[i].Length; k++) line.SetPoint(k, Transform.PointToWorld(new Vector3(points[i][k % points[i].Length], 5 * ColliderZ)));
    }

    /// <summary>For developers: the edges of its polygons, which go with it.</summary>
    public void DrawLines(bool shown)
    {
        // The old lines go in either case, so calling it twice does not double them. New ones get
        // their points in EachFrame.
        foreach (var line in lines) line.SceneObject.DestroyLater();
        lines.Clear();
        AutoUpdatePosition = shown;
        for (var i = 0; shown && i < points.Count; i++)
        {
            var line = new SceneObject("Edges", SceneObject) { Layer = SceneObject.Layer }.Add<LineStrip>();
            (line.SharedMaterials, line.Color, line.Width) = ([new Material(Shader.Plain)], lineColor, 2);
            lines.Add(line);
        }
    }

    public bool CheckCollision(MeshColliderToPolygonsAdapter other)
    {
        // The boxes rule out distant pictures cheaply before polygons are compared pair by pair.
        if (other == this || !Bounds.Intersects(other.Bounds)) return false;
        foreach (var theirs in other.polygons)
            foreach (var own in polygons)
                if (ConvexPolygon2D.IsPolygonsIntersects(theirs, own)) return true;
        return false;
    }

    /// <summary>Remembered until one of the two shapes moves.</summary>
    public float GetIntersectionArea(MeshColliderToPolygonsAdapter other)
    {
        if (intersectionArea.TryGetValue(other, out var area)) return area;
        // After a miss area is 0, so the sum starts there. A result of 0 is remembered like any
        // other.
        foreach (var own in polygons)
            foreach (var theirs in other.polygons) area += ConvexPolygon2D.GetIntersectionArea(own, theirs);
        return intersectionArea[other] = other.intersectionArea[this] = area;
    }
}
