namespace Larkmoor.UI;

/// <content>What moves the view by itself, and the way back to 100 percent.</content>
public abstract partial class CameraZoomer
{
    private protected enum Motion { ZoomOut, Spring, Glide, Flight }

    private readonly Tween?[] motions = new Tween?[Enum.GetValues<Motion>().Length];
    private bool boosted;

    /// <summary>The tween that moves the camera to a place or after an object; -1 is none.</summary>
    public static int FollowID => Instance?.motions[(int)Motion.Flight] is { Running: true } flight ? flight.Id : -1;

    public float ZoomOut(float zoomTime) => ZoomOut(out _, zoomTime);
    public float ZoomOut(out Tween? tween, float zoomTime) => ZoomOut(out tween, SensitiveAreaRect.Center, zoomTime);
    public float ZoomOut(Vector2 focusPoint, float zoomTime) => ZoomOut(out _, focusPoint, zoomTime);

    /// <summary>Goes back to 100 percent.</summary>
    /// <param name="focusPoint">What stays in place, where 100 percent is the nearest view.</param>
    /// <returns>The seconds it takes; 0, and no tween, when there is nothing to do.</returns>
    public virtual float ZoomOut(out Tween? tween, Vector2 focusPoint, float zoomTime)
    {
        tween = null;
        if (!IsZoom) return 0;
        IsZooming = IsZoomingOut = true;
        var focus = targetZoom < 100 ? focusPoint : SensitiveAreaRect.Center;
        tween = Run(Motion.ZoomOut, Tweens.Value(SceneObject, currentZoom, 100f, zoomTime, zoom => Zoom(zoom, focus)).OnDone(ZoomOutFinished));
        return zoomTime;
    }

    /// <summary>Goes back to 100 percent and brings a point of the screen to its middle.</summary>
    /// <param name="zoomOutTime">What it takes at least while zoomed.</param>
    /// <param name="scrollTime">What a way as long as the screen's diagonal takes.</param>
    /// <returns>The seconds it takes. With 0 it is done, and <see cref="OnZoomOutFinished"/> has been raised.</returns>
    public virtual float ZoomOutInPoint(Vector2 movePoint, float zoomOutTime, float scrollTime)
    {
        Tweens.Cancel(SceneObject);
        IsZoomingOut = true;
        movePoint = OnOwnPicture(movePoint);
        var (center, diagonal) = (SensitiveAreaRect.Center, new Vector2(screenWidth, screenHeight).Length());
        var time = 0f;
        if (IsZoom || Vector2.DistanceSquared(movePoint, center) >= 1e-10f)
        {
            var (start, startZoom) = (Transform.Position.ToVector2(), currentZoom);
            var end = cachedCamera!.ScreenToWorld(movePoint.ToVector3()).ToVector2();
            if (IsZoom)
            {
                time = MathF.Max(zoomOutTime, Vector2.Distance(start, end) * scrollTime / diagonal);
                if (time != 0) return Go(Tweens.Value(SceneObject, startZoom, 100f, time, ZoomOnTheWay));
                CurrentZoom = 100;
            }
            time = Vector2.Distance(movePoint, center) * scrollTime / diagonal;
            if (time != 0) return Go(Tweens.Value(SceneObject, start, end, time, place => ZoomInPoint(100, place)));
            ZoomInPoint(100, end);

            void ZoomOnTheWay(float zoom) => ZoomInPoint(zoom, Vector2.Lerp(start, end, (zoom - startZoom) / (100 - startZoom)));
        }
        ZoomOutFinished();
        return time;

        float Go(Tween tween)
        {
            IsZoomingInPoint = true;
            Run(Motion.ZoomOut, tween.OnDone(ZoomOutFinished));
            return time;
        }
    }

    /// <summary>Ends the way back where it is.</summary>
    public virtual void BreakZoomOut()
    {
        Tweens.Cancel(SceneObject);
        ZoomOutFinished();
    }

    protected virtual void ZoomOutFinished()
    {
        ApplyZoom();
        ResetZoom();
        ResetMove(default);
        IsZoomingInPoint = IsZoomingOut = false;
        Guard.Each(OnZoomOutFinished);
    }

    /// <summary>Notes a motion in place of another of its kind, and raises the frame rate until the last one has ended.</summary>
    private protected Tween Run(Motion kind, Tween tween)
    {
        Stop(kind);
        motions[(int)kind] = tween;
        Boost(true);
        return tween;
    }

    private protected void Stop(Motion kind)
    {
        if (IsRunning(kind)) Tweens.Cancel(motions[(int)kind]!.Id);
    }

    private protected bool IsRunning(Motion kind) => motions[(int)kind] is { Running: true };

    /// <summary>Ends all motions that came from the player's fingers. Flights of the camera go on.</summary>
    private void EndMotions()
    {
        if (IsZoomingOut)
        {
            Stop(Motion.ZoomOut);
            ZoomOutFinished();
        }
        ResetZoom();
        ResetMove(default);
        Stop(Motion.Spring);
        Stop(Motion.Glide);
    }

    private void KeepBoost()
    {
        var moves = false;
        foreach (var motion in motions) moves |= motion is { Running: true };
        Boost(moves);
    }

    private void Boost(bool on)
    {
        if (on == boosted) return;
        boosted = on;
        if (on) InstancesManager.BatteryManager.AcquireResources();
        else InstancesManager.BatteryManager.ReleaseResources();
    }
}
