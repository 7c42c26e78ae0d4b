using Larkmoor.Map;

namespace Larkmoor.Utilities;

/// <summary>
/// Shows developers where people walk, and lets them change it: F6 opens and closes it in the town. Points are dragged; a click on the middle of a way
/// puts one there; a click with Shift joins a point to the chosen one, or parts them.
/// </summary>
public sealed class WayPointTools : SceneComponent
{
    private const string Source = "Content/map/waypoints.tsv";

    public UILabel? Note;

    private WayPointsGraph graph = null!;
    private WayPoint? chosen;

    protected override void WhenCreated() => graph = IsometricController.Instance!.wayPoints!;
    protected override void WhenStarted() => Begin();

    protected override void WhenDestroyed()
    {
        if (graph.Exists) graph.Discard();
        CameraZoomer.RunZoom(SceneObject);
    }

    private void Begin()
    {
        graph.EditWayPoints();
        var (points, lines) = (new List<WayPoint>(), new List<WayLine>());
        graph.AllBelow(points);
        graph.AllBelow(lines);
        points.ForEach(Listen);
        lines.ForEach(Listen);
    }

    private void Listen(WayPoint point)
    {
        var sink = point.SceneObject.Get<InputSink>()!;
        sink.OnDown += _ =>
        {
            CameraZoomer.StopZoom(SceneObject);
            if (chosen.Exists && chosen != point && (RawInput.Held(KeyCode.LeftShift) || RawInput.Held(KeyCode.RightShift))) Join(chosen, point);
            Choose(point);
        };
        sink.OnDrag += _ =>
        {
            if (InstancesManager.SceneLayersManager.SceneCamera is not { } camera) return;
            point.Transform.Position = camera.ScreenToWorld(RawInput.MousePosition.ToVector3()) with { Z = point.Transform.Position.Z };
            graph.UpdateWP(point);
        };
        sink.OnUpOutside += _ => CameraZoomer.RunZoom(SceneObject);
    }

    private void Listen(WayLine line) => line.SceneObject.Get<InputSink>()!.OnUp += _ =>
    {
        var added = graph.AddWPAtLine(line).Get<WayPoint>()!;
        Listen(added);
        Listen(graph.FindLine(added, line.WP1 == added ? line.WP2! : line.WP1!)!);
        Choose(added);
    };

    private void Join(WayPoint a, WayPoint b)
    {
        if (graph.FindLine(a, b) is { } line) line.SceneObject.DestroyNow();
        else
        {
            graph.AddWPLine(a, b);
            Listen(graph.FindLine(a, b)!);
        }
    }

    private void Choose(WayPoint? point)
    {
        if (chosen.Exists) chosen.Selected = false;
        chosen = point;
        if (point is not null) point.Selected = true;
    }

    public void OnTypeClick()
    {
        if (chosen.Exists) chosen.Type = (WayPointData.PointType)(((int)chosen.Type + 1) % 3);
    }

    public void OnRemoveClick()
    {
        if (!chosen.Exists) return;
        chosen.SceneObject.DestroyNow();
        graph.UpdateChildInfo();
    }

    /// <summary>Writes the table that the town is built from. Whoever walks goes on from the nearest point.</summary>
    public void OnSaveClick()
    {
        graph.SaveWayPoints();
        var walkers = new List<NPC>();
        IsometricController.Instance!.NPCGroup!.AllBelow(walkers);
        foreach (var walker in walkers) walker.MakeFirstStep(walker.Transform.Position);
        if (DesignFiles.Root is not { } root) Note!.Text = $"There is no {Source} here.";
        else
        {
            File.WriteAllText(Path.Combine(root, Source), graph.ToTable());
            Note!.Text = "Saved. The next build checks it.";
        }
        Begin();
    }
}
