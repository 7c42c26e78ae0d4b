using Larkmoor.Models;

namespace Larkmoor.Map;

/// <content>The camera comes, an arrow points, and a tap opens the monster's window.</content>
public sealed partial class Monster
{
    private const float ZoomSeconds = 0.5f, FlightSeconds = 2, FollowSeconds = 2, TapDelay = 2;

    /// <summary>One at a time has the camera.</summary>
    private static Monster? flying;

    /// <summary>The camera is on its way to one.</summary>
    public static bool IsBeingShown => flying.Exists;

    private Action? afterFlight;
    private bool follows;

    public NPCWindowView? NPCWindow { get; private set; }

    /// <summary>Brings the camera here and points the monster out. After a while its window opens by itself.</summary>
    public void ScrollCameraToShow() => FlyHere(ShowArrow);

    private void FlyHere(Action then)
    {
        if (flying.Exists) flying.EndFlight();
        if (ViewCamera is not { } camera || CameraZoomer.Instance is not { } zoomer)
        {
            then();
            return;
        }
        (flying, afterFlight) = (this, then);
        zoomer.OnZoomOutFinished += FlightEnded;
        zoomer.ZoomOutInPoint(camera.WorldToScreen(Transform.Position).ToVector2(), ZoomSeconds, FlightSeconds);
    }

    private void FlightEnded()
    {
        var then = afterFlight;
        EndFlight();
        then?.Invoke();
    }

    private void EndFlight()
    {
        if (flying != this) return;
        (flying, afterFlight) = (null, null);
        if (CameraZoomer.Instance is { } zoomer) zoomer.OnZoomOutFinished -= FlightEnded;
    }

    private void ShowArrow()
    {
        if (arrow is { IsShowArrow: false } && MonsterInfo is { } label)
        {
            arrow.Transform.LocalPosition = new Vector3(0, ArrowHeight * label.HalfHeight, -1);
            arrow.Show(true);
            if (SceneObject.ActiveInScene) CallLater(TapByItself, TapDelay);
        }
        Follow();
    }

    private void TapByItself()
    {
        if (!InstancesManager.WindowsManager.IsNonInitialWindowsExist && !NPCWindow.Exists) Tap(SceneObject);
    }

    /// <summary>Has the camera follow the monster until the player moves or zooms the view.</summary>
    private void Follow()
    {
        if (follows || CameraZoomer.Instance is not { } zoomer) return;
        follows = true;
        zoomer.OnStartMove += CameraWasTaken;
        zoomer.OnZoom += CameraWasZoomed;
        zoomer.FollowTransform(Transform, FollowSeconds);
    }

    private void CameraWasTaken(Vector2 position) => StopFollowing();
    private void CameraWasZoomed(float current, float min, float max) => StopFollowing();

    private void StopFollowing()
    {
        if (!follows) return;
        follows = false;
        if (CameraZoomer.Instance is not { } zoomer) return;
        zoomer.OnStartMove -= CameraWasTaken;
        zoomer.OnZoom -= CameraWasZoomed;
        zoomer.CancelFollowOrMove();
    }

    public void HideArrow()
    {
        EndFlight();
        CancelCall(TapByItself);
        StopFollowing();
        arrow?.Hide(false);
    }

    internal void Tap(SceneObject sender)
    {
        if (NPCWindow.Exists || flying == this && afterFlight == Meet) return;
        HideArrow();
        if (Data!.MonsterState == State.Idle) FlyHere(Meet);
    }

    /// <summary>Opens the monster's window. Everybody in the streets stands still until it closes.</summary>
    private void Meet()
    {
        if (ShowMonsterWindow() is not { } window) return;
        MapController.Instance.PauseNPCs();
        window.OnWindowClosed += _ =>
        {
            NPCWindow = null;
            if (MapController.IsExists && (!this.Exists || Data!.MonsterState != State.UnderAttack)) MapController.Instance.UnPauseNPCs();
        };
    }

    public NPCWindowView? ShowMonsterWindow() => NPCWindow = ShowMonsterWindow(model!, Data!);

    public static NPCWindowView? ShowMonsterWindow(NPCModel monster, NPCData.NPCState state)
    {
        var window = InstancesManager.WindowsManager.CreateWindow<NPCWindowView>(new NPCWindowStarter(monster, state))?.View;
        window?.Show();
        return window;
    }
}
