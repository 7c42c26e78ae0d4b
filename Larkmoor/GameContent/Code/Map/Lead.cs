namespace Larkmoor.Map;

/// <summary>
/// Leads the player to something in the town: the camera flies there, and then something may open by itself. Only the last way counts. Windows that come by
/// themselves delay it; whoever takes the camera or opens a window has turned to something else, and it ends.
/// </summary>
public static class Lead
{
    private const float ZoomSeconds = 0.5f, FlightSeconds = 2;

    private static MonoBehaviourEx? goal;
    private static Action? arrived, left, planned;
    private static bool flies, watches;

    /// <summary>What lay over the town when the player set off. It may have led here.</summary>
    private static ViewController? before;

    private static ViewController? Front => InstancesManager.WindowsManager.Front;

    /// <summary>What the camera is on its way to.</summary>
    public static MonoBehaviourEx? Destination => flies ? goal : null;

    /// <summary>The player is not there yet, or has still to see something open.</summary>
    public static bool IsUnderWay => flies || planned is not null;

    /// <summary>Shows something in the town. Nothing follows.</summary>
    public static void To(Transform place)
    {
        Leave();
        Fly(place);
    }

    /// <param name="then">The camera is there. It may also have been there before.</param>
    /// <param name="gone">The player goes elsewhere: on the way or afterwards, until <see cref="End"/>.</param>
    public static void To(MonoBehaviourEx target, Action then, Action? gone = null)
    {
        if (goal != target) Leave();
        (goal, arrived, left, planned, before) = (target, then, gone, null, Front);
        if (flies) return;
        StopWatching();
        if (CameraZoomer.Instance is { } zoomer)
        {
            flies = true;
            zoomer.OnZoomOutFinished += Arrive;
            Fly(target.Transform);
        }
        else then();
    }

    private static void Fly(Transform place)
    {
        if (InstancesManager.SceneLayersManager.SceneCamera is { } camera)
            CameraZoomer.Instance?.ZoomOutInPoint(camera.WorldToScreen(place.Position).ToVector2(), ZoomSeconds, FlightSeconds);
    }

    private static void Arrive()
    {
        EndFlight();
        var here = goal!;
        Tweens.AfterFrames(here.SceneObject, 1, () => Watch(here));  // what has brought the camera here must not be the first to take it away
        arrived!();
    }

    /// <summary>Opens something at the goal, when the player has had time to see where that is.</summary>
    /// <param name="seconds">Without a window that came by itself.</param>
    public static void Open(float seconds, Action open)
    {
        if (goal is not { SceneObject.ActiveInScene: true } here) return;
        planned = open;
        here.StartRoutine(OpenLater(seconds, open));
    }

    private static IEnumerator<Wait> OpenLater(float seconds, Action open)
    {
        yield return Wait.For(goal!.StartRoutine(WindowsQueue.Instance.Calm(seconds)));
        while (InputHelper.State != InputHelper.StateOfInput.ON) yield return Wait.NextFrame;  // the game asks the player to wait
        if (planned != open) yield break;
        planned = null;
        if (Front is not { } front || front == before) open();
        else Leave();
    }

    private static void Watch(MonoBehaviourEx here)
    {
        if (here != goal || flies || watches || CameraZoomer.Instance is not { } zoomer) return;
        watches = true;
        zoomer.OnStartMove += OnMoved;
        zoomer.OnZoom += OnZoomed;
    }

    private static void OnMoved(Vector2 position) => Leave();
    private static void OnZoomed(float current, float min, float max) => Leave();

    private static void StopWatching()
    {
        if (watches && CameraZoomer.Instance is { } zoomer)
        {
            zoomer.OnStartMove -= OnMoved;
            zoomer.OnZoom -= OnZoomed;
        }
        watches = false;
    }

    private static void EndFlight()
    {
        if (flies && CameraZoomer.Instance is { } zoomer) zoomer.OnZoomOutFinished -= Arrive;
        flies = false;
    }

    private static void Leave()
    {
        var then = left;
        End();
        then?.Invoke();
    }

    private static void End()
    {
        EndFlight();
        StopWatching();
        (goal, before) = (null, null);
        arrived = left = planned = null;
    }

    /// <summary>Forgets what was to follow there. The camera stays, or goes on.</summary>
    public static void End(MonoBehaviourEx target)
    {
        if (goal == target) End();
    }
}
