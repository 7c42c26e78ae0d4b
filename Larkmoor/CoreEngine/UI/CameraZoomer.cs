namespace Larkmoor;

/// <summary>Pans and zooms the view of the camera it sits on. Positions are pixels of the screen.</summary>
public abstract class CameraZoomer : MonoBehaviourEx
{
    [NotAuthored] public bool isZooming, isMoving, isEnabled = true;

    /// <summary>A finger drags.</summary>
    /// <param name="UseSensitiveAreaRect">Only where the camera draws.</param>
    public abstract void Move(Vector2 position, bool UseSensitiveAreaRect);

    /// <summary>Two fingers pinch.</summary>
    public abstract void Zoom(Vector2 pos1, Vector2 pos2);
    public abstract void ResetMove(Vector2 pos);
    public abstract void ResetZoom();
}
