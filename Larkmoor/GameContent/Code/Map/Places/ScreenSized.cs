namespace Larkmoor.Map;

/// <summary>Keeps its object nearly as large on the screen as it is at full size, however far the view is zoomed out.</summary>
public sealed class ScreenSized : SceneComponent
{
    /// <summary>At the widest view it is a little smaller.</summary>
    private const float WidestZoom = 60, SizeAtWidest = 0.74f;
    private const float VanishSeconds = 0.15f, Vanished = 0.001f;

    /// <summary>When this would touch the interface or a menu, or the menu of its own place is open, the object shrinks away.</summary>
    public BoxCollider? outline;

    private MapSector? place;
    private float shown, presence = 1;

    /// <summary>What something that keeps its size is scaled by at the present zoom.</summary>
    public static float Scale
    {
        get
        {
            var zoom = CameraZoomer.Instance is { CurrentZoom: > 0 } zoomer ? zoomer.CurrentZoom : 100;
            return (1 - (1 - SizeAtWidest) * Math.Clamp((100 - zoom) / (100 - WidestZoom), 0, 1)) * 100 / zoom;
        }
    }

    protected override void WhenStarted() => place = this.GetUpwards<MapSector>();
    protected override void WhenEnabled() => Follow();
    protected override void EachFrameLate() => Follow();

    private void Follow()
    {
        var scale = Scale;
        presence = Math.Clamp(presence + (IsCovered(scale) ? -1 : 1) * Clock.Delta / VanishSeconds, Vanished, 1);
        if (scale * presence != shown) Transform.LocalScale = new Vector3(shown = scale * presence);
    }

    private bool IsCovered(float scale)
    {
        if (outline is null || InstancesManager.SceneLayersManager.SceneCamera is not { } camera) return false;
        if (place?.LocationMenu is not null) return true;
        var (middle, half) = (Transform.Position + outline.Center * scale, outline.Size * scale / 2);
        if (MapSector.OpenMenu?.Covers((middle - half).ToVector2(), (middle + half).ToVector2()) is true) return true;
        return InterfaceArea.Over(Rect.FromCorners(camera.WorldToScreen(middle - half).ToVector2(), camera.WorldToScreen(middle + half).ToVector2())) is not null;
    }
}
