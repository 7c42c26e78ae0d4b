/*
 * Turns the array of street points into scene objects for editing, and builds a new array from
 * them. EditWayPoints makes a WayPoint for each entry and a WayLine for each joined pair; the
 * editing methods then work on these children, which Parts collects afresh on each call. WayPoints
 * stays as it was until SaveWayPoints replaces it, so Discard only has to destroy the children.
 * ToTable writes each way once, in the row of the lower index: if 2 and 5 are joined, only row 2
 * names 5.
 */
namespace Larkmoor.Map;

/// <content>For developers, the graph turns into objects that can be moved and joined, and back.</content>
public sealed partial class WayPointsGraph
{
    /// <summary>The depth of points and lines while they are edited: before everything in the town.</summary>
    internal const float EditDepth = 50;

    [NotAuthored] public bool IsEditMode;

    private Material? plain;

    private List<T> Parts<T>() where T : SceneComponent
    {
        // A new list for each call, so callers can destroy parts while they go through it.
        var parts = new List<T>();
        this.AllBelow(parts);
        return parts;
    }

    /// <summary>Takes the graph apart.</summary>
    public void EditWayPoints()
    {
        if (IsEditMode) return;
        IsEditMode = true;
        // Keeps the order of WayPoints, so the loop below can look up objects by index. That holds
        // only while each entry's index is its place in the array.
        var points = Array.ConvertAll(WayPoints, point => AddWP(point.position, point.type));
        foreach (var point in WayPoints)
            foreach (var next in point.next) AddWPLine(points[point.index], points[next]);
    }

    /// <summary>Puts it together again, as it has become.</summary>
    public void SaveWayPoints()
    {
        var points = Parts<WayPoint>();
        // The order of the children becomes the new numbering. This loop must finish before the
        // lines are read, since they write neighbours into each point's Data.
        for (var i = 0; i < points.Count; i++)
        {
            var place = points[i].Transform.Position;
            points[i].Data = new WayPointData { index = i, type = points[i].Type, position = IsometricController.Instance?.GetPosition(place.X, place.Y) ?? place };
        }
        foreach (var line in Parts<WayLine>())
        {
            // One line makes the way walkable from both ends: joining 2 and 5 adds 5 to the
            // neighbours of 2, and 2 to those of 5.
            var (a, b) = (line.WP1!.Data!, line.WP2!.Data!);
            (a.next, b.next) = ([.. a.next, b.index], [.. b.next, a.index]);
        }
        WayPoints = [.. points.Select(static p => p.Data!)];
        // Until this call RespawnPoints still holds entries of the replaced array.
        FindRespawnPoints();
        Discard();
    }

    /// <summary>Forgets what was changed.</summary>
    public void Discard()
    {
        foreach (var line in Parts<WayLine>()) line.SceneObject.DestroyNow();
        foreach (var point in Parts<WayPoint>()) point.SceneObject.DestroyNow();
        IsEditMode = false;
    }

    public WayPoint AddWP(Vector3 place, WayPointData.PointType type)
    {
        var point = Add<WayPoint>("wp");
        point.Transform.Position = place with { Z = EditDepth };
        point.Type = type;
        return point;
    }

    /// <summary>Joins two points, once.</summary>
    public void AddWPLine(WayPoint wp1, WayPoint wp2)
    {
        // The data names a way at both its ends, so EditWayPoints asks for it twice; the second
        // request ends here.
        if (FindLine(wp1, wp2) is not null) return;
        var line = Add<WayLine>("line");
        (line.WP1, line.WP2) = (wp1, wp2);
        line.UpdatePosition();
    }

    public WayLine? FindLine(WayPoint a, WayPoint b) => Parts<WayLine>().Find(line => line.WP1 == a && line.WP2 == b || line.WP1 == b && line.WP2 == a);

    /// <summary>Puts a new point in the middle of a line.</summary>
    public SceneObject AddWPAtLine(WayLine line)
    {
        // The old end is taken before WP2 is overwritten: a line from A to B becomes A to N, and a
        // new line joins B and N. The line lies one unit deeper than points do, but AddWP sets the
        // depth itself.
        var (added, end) = (AddWP(line.Transform.Position, WayPointData.PointType.WayPoint), line.WP2!);
        line.WP2 = added;
        line.UpdatePosition();
        AddWPLine(end, added);
        return added.SceneObject;
    }

    /// <summary>A point has moved.</summary>
    public void UpdateWP(WayPoint wp)
    {
        foreach (var line in Parts<WayLine>())
            if (line.WP1 == wp || line.WP2 == wp) line.UpdatePosition();
    }

    /// <summary>Destroys the lines that have lost one of their points.</summary>
    public void UpdateChildInfo()
    {
        foreach (var line in Parts<WayLine>())
            if (!line.WP1.Exists || !line.WP2.Exists) line.SceneObject.DestroyNow();
    }

    /// <summary>The graph as the table in which the content keeps it.</summary>
    public string ToTable() => string.Concat(WayPoints.Select(static p => FormattableString.Invariant(
        $"{p.index}\t{p.position.X:0}\t{p.position.Y:0}\t{p.type}\t{string.Join(' ', p.next.Where(next => next > p.index))}\n")).Prepend("id\tx\ty\ttype\tnext\n"));

    private T Add<T>(string name) where T : SceneComponent
    {
        var part = new SceneObject(name, SceneObject) { Layer = SceneObject.Layer };
        // With a WPGizmosSize of 10 this is a square of 20, just enough to enclose the disc that a
        // WayPoint draws.
        part.Add<BoxCollider>().Size = new Vector3(2 * WPGizmosSize, 2 * WPGizmosSize, 1);
        part.Add<InputSink>();
        // The strip has to be there before the part itself is added, since WayLine fetches it on
        // creation. All parts share one material, made at first use.
        part.Add<LineStrip>().SharedMaterials = [plain ??= new Material(Shader.Plain)];
        return part.Add<T>();
    }
}

/// <summary>A point of the streets while developers move it.</summary>
public sealed class WayPoint : IsometricPoint
{
    private const int Corners = 12;

    public WayPointData.PointType Type;
    [NotAuthored] public WayPointsGraph? Graph;
    /// <summary>
    /// Null until SaveWayPoints numbers the points.
    /// </summary>
    [NotAuthored] public WayPointData? Data;
    [NotAuthored] public bool Selected;

    private LineStrip? ring;

    protected override void WhenStarted()
    {
        Graph = this.GetUpwards<WayPointsGraph>();
        ring = this.Get<LineStrip>();
    }

    protected override void EachFrame()
    {
        // Worked out in every frame, so a change of type, selection, place or size shows without a
        // call.
        ring!.Color = (Type, Selected) switch
        {
            (WayPointData.PointType.RespawnPoint, false) => new(0.4f, 0.2f, 1, 0.8f),
            (WayPointData.PointType.RespawnPoint, true) => new(0.6f, 0.4f, 1, 1),
            (WayPointData.PointType.AttackPoint, false) => new(1, 0, 0, 0.8f),
            (WayPointData.PointType.AttackPoint, true) => new(1, 0.2f, 0.2f, 1),
            (_, false) => new(0, 1, 0, 0.8f),
            (_, true) => new(0.5f, 1, 0.5f, 1),
        };
        // With a WPGizmosSize of 10 the circle runs at radius 5 and is drawn 10 wide, which fills
        // a disc of radius 10.
        var radius = Graph!.WPGizmosSize / 2;
        ring.Width = 2 * radius;
        // Corners is included: the thirteenth point falls on the first and closes the ring.
        for (var i = 0; i <= Corners; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Corners);
            ring.SetPoint(i, Transform.Position + radius * new Vector3(cos, sin, 0));
        }
    }
}

/// <summary>A way between two points while developers join them. It sits at its middle.</summary>
public sealed class WayLine : SceneComponent
{
    [NotAuthored] public WayPoint? WP1, WP2;
    [NotAuthored] public WayPointsGraph? Graph;

    private LineStrip? strip;

    protected override void WhenCreated()
    {
        // Fetched here and not in WhenStarted, because AddWPLine calls UpdatePosition as soon as
        // the line is added, and that needs the strip.
        strip = this.Get<LineStrip>()!;
        strip.Color = new(0, 1, 0, 0.8f);
    }

    protected override void WhenStarted() => Graph = this.GetUpwards<WayPointsGraph>();

    public void UpdatePosition()
    {
        var (a, b) = (WP1!.Transform.Position, WP2!.Transform.Position);
        Transform.Position = (a + b) / 2 + new Vector3(0, 0, 1);  // points lie before lines
        strip!.SetPoint(0, a);
        strip.SetPoint(1, b);
    }
}
