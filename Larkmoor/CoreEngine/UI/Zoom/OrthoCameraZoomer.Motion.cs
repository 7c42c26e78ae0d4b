namespace Larkmoor.UI;

/// <content>What the mouse does, and how the view goes on by itself: it glides, springs back, flies and follows.</content>
public sealed partial class OrthoCameraZoomer
{
    private const float SpringSeconds = 0.2f, GlideSeconds = 1.5f, GlideSteps = 2.5f, WheelSeconds = 0.1f, WheelStep = 20;
    private const int StepsKept = 5;

    /// <summary>The latest steps of a drag.</summary>
    private readonly Queue<Vector2> PushPositions = new(StepsKept);
    private int prevScreenWidth, prevScreenHeight;

    /// <summary>The button went down over the scene; what a window or a button holds is not ours.</summary>
    private bool pressedScene;

    /// <summary>Since when the mouse holds the view, and when a zoom by wheel counts as over.</summary>
    private float? moveTime, wheelEnds;

    public override void MoveToPoint(Vector2 point)
    {
        CancelFollowOrMove();
        ClampCameraPosition(new Vector3(point, Transform.Position.Z));
    }

    public override void MoveToPoint(Vector2 point, float time)
    {
        CancelFollowOrMove();
        Fly(point, time).DelayFrames(1);
    }

    public override void FollowTransform(Transform? trans, float time)
    {
        if (trans is not { SceneObject.Exists: true }) return;
        CancelFollowOrMove();
        Fly(trans.Position.ToVector2(), time).OnDone(() => FollowTransform(trans, time));
    }

    public override void CancelFollowOrMove() => Stop(Motion.Flight);

    protected override void WhenCreated()
    {
        base.WhenCreated();
        OnStartMove += _ => PrepareGlide();
        OnStopMove += _ => Glide();
        OnStopZoom += (_, _, _) => SpringBack();
    }

    protected override void EachFrame()
    {
        if (Instance != this) return;
        if (Screen.Width != prevScreenWidth || Screen.Height != prevScreenHeight)
        {
            FitWindow();
            return;
        }
        if (Clock.Time >= wheelEnds)
        {
            wheelEnds = null;
            ResetZoom();
        }
        if (Platformer.HasMouse) FollowMouse(InstancesManager.InputManager);
    }

    /// <summary>Fits the view to a new size of the window: the same place, as near as before.</summary>
    private void FitWindow()
    {
        var (zoom, place, enabled) = (IsZoomingOut ? 100 : currentZoom, Transform.Position, IsEnabled);
        ResetCamera();
        IsEnabled = true;
        CurrentZoom = Math.Clamp(zoom, MinZoom, MaxZoom);
        IsEnabled = enabled;
        ClampCameraPosition(place);
    }

    protected override void WhenDisabled()
    {
        base.WhenDisabled();
        moveTime = wheelEnds = null;
    }

    // The release counts wherever it happens. Objects have heard of it by then, and took it for the end of a drag.
    private void FollowMouse(InputManager input)
    {
        var pointer = input.Position.ToVector2();
        var inside = pointer.X >= 0 && pointer.X <= Screen.Width && pointer.Y >= 0 && pointer.Y <= Screen.Height;
        var held = RawInput.Held(MouseButton.Left) && RawInput.Touches.Count == 0;
        if (RawInput.WentDown(MouseButton.Left)) pressedScene = !input.IsOverUI;
        if (moveTime is not null && !(held && inside))
        {
            moveTime = null;
            ResetMove(pointer);
        }
        if (!inside || !IsEnabled || input.BlockInputManager || input.BlockMovingZoomEvents || !input.ZoomObjectIsContains(this)) return;
        if (RawInput.Wheel != 0 && !disableZoom && !IsZoomingOut && !input.IsOverUI)
        {
            Stop(Motion.Spring);
            Stop(Motion.Glide);
            Zoom(Math.Clamp(currentZoom + RawInput.Wheel * WheelStep, MinZoom, MaxZoom), pointer);
            wheelEnds = Clock.Time + WheelSeconds;
        }
        if (!CanMove || !held || !pressedScene) return;
        moveTime ??= Clock.RealTime;
        if (Clock.RealTime - moveTime > MouseHoldSeconds) Move(pointer, true);
    }

    private void PrepareGlide()
    {
        if (!InstancesManager.InputManager.ZoomObjectIsContains(this)) return;
        PushPositions.Clear();
        for (var i = 0; i < StepsKept; i++) PushPositions.Enqueue(default);
        Stop(Motion.Glide);
    }

    /// <summary>Lets the view glide on after a drag, by its longest last step: the very last is often short, when a finger lifts.</summary>
    private void Glide()
    {
        if (!InstancesManager.InputManager.ZoomObjectIsContains(this)) return;
        var longest = Vector2.Zero;
        foreach (var step in PushPositions)
            if (step.LengthSquared() > longest.LengthSquared()) longest = step;
        PushPositions.Clear();
        if (longest.Length() <= ZoomDistanceTreshold) return;
        var (from, way) = (Transform.Position, (longest * GlideSteps * UnitsPerPixel).ToVector3());
        Run(Motion.Glide, Tweens.Value(SceneObject, from, from + way, GlideSeconds, place =>
        {
            ClampCameraPosition(place);
            RaiseMoveEvent(Transform.Position.ToVector2());
        }).Ease(Easing.OutQuint).OnDone(MakePixelPerfect));
    }

    private void SpringBack()
    {
        if (currentZoom <= springCalmVal * (1 + SameZoom)) return;
        Run(Motion.Spring, Tweens.Value(SceneObject, currentZoom, springCalmVal, SpringSeconds, zoom => Zoom(zoom, lastFocusPoint)).OnDone(ResetZoom));
    }

    private Tween Fly(Vector2 to, float time) =>
        Run(Motion.Flight, Tweens.Value(SceneObject, Transform.Position, new Vector3(to, Transform.Position.Z), time, ClampCameraPosition));
}
