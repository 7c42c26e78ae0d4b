using Newtonsoft.Json;

namespace Larkmoor.UI;

/// <summary>Where a player left the view of a scene.</summary>
[JsonObject(MemberSerialization.OptIn)]
[TypeTag("CameraState")]
public sealed class CameraState
{
    public const string DataTypeName = "CameraState";

    [JsonProperty] private SerializedVector2 position;
    [JsonProperty] private float currentZoom = 100;

    public SerializedVector2 Position => position;
    public float CurrentZoom => currentZoom;

    public void SaveState(CameraZoomer zoomer) => (position, currentZoom) = (SerializedVector2.FromVector3(zoomer.Transform.Position), zoomer.CurrentZoom);

    /// <summary>Brings the view back to where the player left it, but not its zoom: every scene begins with its whole view.</summary>
    public void RestoreState(CameraZoomer zoomer)
    {
        if (IsCorrupted()) SaveState(zoomer);
        currentZoom = zoomer.CurrentZoom;
        zoomer.Transform.Position = new Vector3(position, zoomer.Transform.Position.Z);
    }

    public bool IsCorrupted() => !(float.IsFinite(currentZoom) && float.IsFinite(position.x) && float.IsFinite(position.y));
}
