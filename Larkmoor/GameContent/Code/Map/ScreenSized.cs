namespace Larkmoor;

/// <summary>Keeps its object nearly as large on the screen as it is at full size, however far the view is zoomed out.</summary>
public sealed class ScreenSized : SceneComponent
{
    /// <summary>At the widest view it is a little smaller.</summary>
    private const float WidestZoom = 60, SizeAtWidest = 0.74f;

    private float shown;

    protected override void WhenEnabled() => Follow();
    protected override void EachFrameLate() => Follow();

    private void Follow()
    {
        var zoom = CameraZoomer.Instance is { CurrentZoom: > 0 } zoomer ? zoomer.CurrentZoom : 100;
        if (zoom == shown) return;
        shown = zoom;
        var size = 1 - (1 - SizeAtWidest) * Math.Clamp((100 - zoom) / (100 - WidestZoom), 0, 1);
        Transform.LocalScale = new Vector3(size * 100 / zoom);
    }
}
