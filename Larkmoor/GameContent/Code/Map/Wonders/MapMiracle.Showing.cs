namespace Larkmoor.Map;

/// <content>The camera comes, and an arrow points.</content>
public sealed partial class MapMiracle
{
    private bool awaited, pointedAt;

    /// <param name="withCheck">Not to a wonder that can grow no more.</param>
    public void Focus(bool withCheck)
    {
        if (withCheck && data is not null && data.CurrentLevel >= LastLevel) return;
        MapBuildings.FlyTo(Transform);
    }

    /// <summary>Brings the camera here and points the wonder out.</summary>
    public void ScrollCameraToShow()
    {
        if (CameraZoomer.Instance is { } zoomer && !awaited)
        {
            awaited = true;
            zoomer.OnZoomOutFinished += ShowArrow;
        }
        Focus(false);
    }

    private void ShowArrow()
    {
        EndAwaiting();
        if (arrow is { IsShowArrow: false }) arrow.Show(true);
        Tweens.AfterFrames(SceneObject, 1, WaitForDrag);  // what has brought the camera here must not be the first to hide it
    }

    private void WaitForDrag()
    {
        if (pointedAt || CameraZoomer.Instance is not { } zoomer) return;
        pointedAt = true;
        zoomer.OnStartMove += OnCameraTaken;
        zoomer.OnZoom += OnCameraZoomed;
    }

    private void OnCameraTaken(Vector2 position) => HideArrow();
    private void OnCameraZoomed(float current, float min, float max) => HideArrow();

    public void HideArrow()
    {
        StopListening();
        arrow?.Hide(false);
    }

    private void EndAwaiting()
    {
        if (awaited && CameraZoomer.Instance is { } zoomer) zoomer.OnZoomOutFinished -= ShowArrow;
        awaited = false;
    }

    private void StopListening()
    {
        if (pointedAt && CameraZoomer.Instance is { } zoomer)
        {
            zoomer.OnStartMove -= OnCameraTaken;
            zoomer.OnZoom -= OnCameraZoomed;
        }
        pointedAt = false;
    }

    protected override void WhenDestroyed()
    {
        EndAwaiting();
        StopListening();
        OnBuilt = null;
        if (MapController.IsExists) MapController.Instance.MapMiracles.Remove(this);
        base.WhenDestroyed();
    }
}
