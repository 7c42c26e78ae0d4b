namespace Larkmoor.Map;

/// <summary>A place on a street, where walkers choose their way.</summary>
public sealed class WayPointData
{
    public enum PointType
    {
        WayPoint = 0,

        /// <summary>Where monsters come from.</summary>
        RespawnPoint = 1,
        AttackPoint = 2,
    }

    public Vector3 position;
    public PointType type;

    /// <summary>Its own place in <see cref="WayPointsGraph.WayPoints"/>, and those of its neighbours.</summary>
    public int index;
    public int[] next = [];
}

/// <summary>The streets of the town. Every way can be walked both ways.</summary>
public sealed partial class WayPointsGraph : SceneComponent
{
    /// <summary>Radius of the points where developers see them.</summary>
    public float WPGizmosSize = 10;
    public WayPointData[] WayPoints = [];

    [NotAuthored] public WayPointData[] RespawnPoints = [];

    protected override void WhenCreated() => FindRespawnPoints();

    private void FindRespawnPoints() => RespawnPoints = Array.FindAll(WayPoints, static p => p.type == WayPointData.PointType.RespawnPoint);

    /// <summary>The first of those equally near.</summary>
    public WayPointData? FindNearestPoint(float x, float y)
    {
        var (nearest, least) = ((WayPointData?)null, float.PositiveInfinity);
        foreach (var point in WayPoints)
        {
            var distance = Vector2.DistanceSquared(new Vector2(x, y), point.position.ToVector2());
            if (distance < least) (nearest, least) = (point, distance);
        }
        return nearest;
    }

    /// <summary>
    /// From the first point after the start to the end, which stands there twice: who follows has one more entry than there are ways to go. Empty
    /// when no way leads there.
    /// </summary>
    public List<WayPointData> ShortestPath(WayPointData start, WayPointData end)
    {
        var cameFrom = new Dictionary<WayPointData, WayPointData>();
        var open = new Queue<WayPointData>();
        open.Enqueue(start);
        while (open.TryDequeue(out var point) && !cameFrom.ContainsKey(end))
            foreach (var index in point.next)
                if (cameFrom.TryAdd(WayPoints[index], point)) open.Enqueue(WayPoints[index]);

        var path = new List<WayPointData>();
        if (!cameFrom.ContainsKey(end)) return path;
        path.Add(end);
        for (var point = end; point != start; point = cameFrom[point]) path.Add(point);
        path.Reverse();
        return path;
    }
}
