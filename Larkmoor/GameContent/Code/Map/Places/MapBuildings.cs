/*
 * Turns a world position into a screen point for the zoomer to approach; without a scene camera or
 * a zoomer nothing happens.
 */
namespace Larkmoor.Map;

public static class MapBuildings
{
    private const float ZoomSeconds = 0.5f, FlightSeconds = 2;

    /// <summary>Brings the camera to something in the town.</summary>
    public static void FlyTo(Transform place)
    {
        if (InstancesManager.SceneLayersManager.SceneCamera is { } camera)
            CameraZoomer.Instance?.ZoomOutInPoint(camera.WorldToScreen(place.Position).ToVector2(), ZoomSeconds, FlightSeconds);
    }
}
