/*
 * Finds the camera on creation and keeps its orthographic size, to which CameraZoomer returns
 * before fitting the view anew.
 */
namespace Larkmoor.UI;

/// <summary>Remembers how much the camera on its object showed at first.</summary>
public abstract class CameraSizeSaver : MonoBehaviourEx
{
    protected Camera? cachedCamera;

    public float CameraSizeOrg { get; private set; }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        FindCamera();
    }

    private protected Camera? FindCamera()
    {
        // While the cached camera exists its size is not read again, so later zooming cannot
        // replace the first value.
        if (cachedCamera.Exists) return cachedCamera;
        cachedCamera = this.Get<Camera>();
        if (cachedCamera is not null) CameraSizeOrg = cachedCamera.OrthographicSize;
        return cachedCamera;
    }
}
