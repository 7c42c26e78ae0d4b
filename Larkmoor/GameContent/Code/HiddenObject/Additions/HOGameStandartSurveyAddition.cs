using Larkmoor.Tutorials;

namespace Larkmoor.HiddenObject;

/// <summary>The round opens close up, and the view draws back until the whole room is seen.</summary>
public class HOGameStandartSurveyAddition(HOGame game) : HOGameAddition(game)
{
    private const float Seconds = 1.5f;

    /// <summary>Frames for which the cover still hides the room.</summary>
    protected const int FramesCovered = 8;

    protected Camera? mainCamera;
    private bool opening;

    public override void MakeAddition()
    {
        mainCamera = InstancesManager.SceneLayersManager.SceneCamera;
        Register();
        if (TutorialController.IsTutorialLevel) return;
        if (CameraZoomer.Instance is { Initialized: true }) OnZoomInitializationComplete(false);
        else CameraZoomer.OnZoomInitializationComplete += OnZoomInitializationComplete;
    }

    public override void DestroyAddition()
    {
        CameraZoomer.OnZoomInitializationComplete -= OnZoomInitializationComplete;
        EndOpening();
    }

    protected virtual void OnZoomInitializationComplete(bool restored)
    {
        CameraZoomer.OnZoomInitializationComplete -= OnZoomInitializationComplete;
        if (CameraZoomer.Instance is not { } zoomer) return;
        zoomer.CurrentZoom = zoomer.targetZoom;
        zoomer.ClampCameraPosition(Vector3.Zero.Z(zoomer.Transform.Position.Z));
        BeginOpening();
        zoomer.OnZoomOutFinished += EndOpening;
        if (zoomer.ZoomOut(out var tween, Seconds) == 0) EndOpening();
        else tween!.Ease(Easing.OutCubic).DelayFrames(FramesCovered);
    }

    /// <summary>Switches the player's input off while the view opens. A pause skips the rest, since game time stands still then.</summary>
    protected void BeginOpening()
    {
        opening = true;
        InputHelper.SwitchOFF(this);
        InstancesManager.BatteryManager.AcquireResources();
        hoGame!.OnGamePause += Skip;
    }

    protected void EndOpening()
    {
        if (!opening) return;
        opening = false;
        InputHelper.SwitchON(this);
        InstancesManager.BatteryManager.ReleaseResources();
        hoGame!.OnGamePause -= Skip;
        if (CameraZoomer.Instance is { } zoomer) zoomer.OnZoomOutFinished -= EndOpening;
    }

    /// <summary>Shows at once what the opening would have come to.</summary>
    protected virtual void SkipOpening()
    {
        if (CameraZoomer.Instance is not { } zoomer) return;
        zoomer.BreakZoomOut();
        zoomer.CurrentZoom = 100;
    }

    private void Skip(bool paused)
    {
        if (!paused || !opening) return;
        SkipOpening();
        EndOpening();
    }
}
