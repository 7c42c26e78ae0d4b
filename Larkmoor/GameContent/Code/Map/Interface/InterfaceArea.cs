namespace Larkmoor.Map;

/// <summary>Marks its widget as lying over the town. Plates and the pin keep out from under it.</summary>
public sealed class InterfaceArea : SceneComponent
{
    private static readonly List<InterfaceArea> all = [];

    /// <summary>In pixels of the screen.</summary>
    private Rect area;
    private UIWidget widget = null!;
    private Camera? camera;

    /// <summary>The one that lies over a part of the screen; none when that is free.</summary>
    public static Rect? Over(Rect part)
    {
        foreach (var one in all)
            if (one.area.Overlaps(part)) return one.area;
        return null;
    }

    protected override void WhenEnabled()
    {
        widget = this.Get<UIWidget>()!;
        all.Add(this);
    }

    protected override void WhenDisabled() => all.Remove(this);

    protected override void EachFrame()
    {
        if (!camera.Exists) camera = this.GetUpwards<SceneLayer>()?.GetMainCamera();
        var corner = -widget.PivotOffset * widget.LocalSize;
        area = camera is null || widget.Alpha == 0 ? default : Rect.FromCorners(OnScreen(corner), OnScreen(corner + widget.LocalSize));
    }

    private Vector2 OnScreen(Vector2 point) => camera!.WorldToScreen(Transform.PointToWorld(point.ToVector3())).ToVector2();
}
