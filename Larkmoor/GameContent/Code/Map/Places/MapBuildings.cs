using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>A wonder of the town.</summary>
/// <remarks>Stand-in: it can be looked at, not built.</remarks>
public sealed class MapMiracle : MonoBehaviourEx
{
    /// <summary>Of its model; the object's name unless authored.</summary>
    public string miracleName = "";
    public MapLabel? label;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        if (miracleName.Length == 0) miracleName = SceneObject.Name;
        MapController.Instance.MapMiracles.Add(this);
        InputSinkSafe.OnUp += static _ => NotOpenYet.Tell();
    }

    protected override void WhenStarted() => label?.Init($"ID_Text_Miracles.{miracleName}");

    public void Focus(bool withCheck) => MapBuildings.FlyTo(Transform);
    public void ShowCurStateWindow(ItemModel? item) => NotOpenYet.Tell();

    protected override void WhenDestroyed()
    {
        if (MapController.IsExists) MapController.Instance.MapMiracles.Remove(this);
        base.WhenDestroyed();
    }
}

/// <summary>The owls' castle above the town.</summary>
public sealed class MapCastle : MonoBehaviourEx
{
    public MapLabel? label;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        MapController.Instance.Castle = this;
        InputSinkSafe.OnUp += static _ => NotOpenYet.Tell();
    }

    protected override void WhenStarted() => label?.Init("ID_Text_Map.Owl");

    public void Focus()
    {
        if (MapController.ItemToFind is null) MapBuildings.FlyTo(Transform);
    }
}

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
