namespace Larkmoor.UI;

/// <summary>
/// Pans and zooms a flat view. The player drags it and it glides on, pinches it beyond its nearest view and it springs back. The camera always
/// rests on whole units, inside the scene.
/// </summary>
public sealed partial class OrthoCameraZoomer : CameraZoomer
{
    /// <summary>How much nearer than allowed a pinch comes.</summary>
    private const float SpringRange = 1.2f;
    private const float SameZoom = 1e-5f;

    // Half the height that is seen, in units: at 100 percent, at the other end of the range, now, and as the last step wants it.
    private float orthoSource, orthoTarget, orthoCurrent, toOrtho, orthoMin, orthoMax;
    private float springCalmVal = 100;

    // Where the pinch began, or where it last came to an end of the range.
    private float zoomStartDistance, zoomStartValue;

    /// <summary>What stays in place while zooming.</summary>
    private Vector2 lastFocusPoint;
    private Vector2 zoomMovePos;

    /// <summary>What rounding has left over of the last steps, so that a slow hand gets as far as a quick one.</summary>
    private Vector2 remainder;

    public float OrthoSource => orthoSource;

    /// <summary>Where the camera may be.</summary>
    public Rect MoveArea { get; private set; }

    /// <summary>Half the height that is seen at a zoom.</summary>
    public float this[float percent] => GetOrthoValue(percent);
    public float GetOrthoValue(float percent) => 100 / percent * orthoSource;
    public float GetCurrentOrthoValue() => GetOrthoValue(currentZoom);

    private float UnitsPerPixel => 2 * cachedCamera!.OrthographicSize / cachedCamera.PixelRect.Height;

    /// <summary>Shows the scene as it was set up.</summary>
    public void ResetCamera()
    {
        ReInit();
        ClampCameraPosition(posOrg);
    }

    protected override void InitialSetup()
    {
        (prevScreenWidth, prevScreenHeight) = (Screen.Width, Screen.Height);
        orthoSource = orthoCurrent = toOrtho = cachedCamera!.OrthographicSize;
        orthoTarget = orthoSource * 100 / targetZoom;
        (orthoMin, orthoMax) = (MathF.Min(orthoSource, orthoTarget), MathF.Max(orthoSource, orthoTarget));
        if (!disableZoom) orthoMin /= SpringRange;
        springCalmVal = MaxZoom;
    }

    public override void ResetZoom()
    {
        base.ResetZoom();
        zoomStartDistance = 0;
        RaiseStopZoomEvent(orthoCurrent, orthoSource, orthoTarget);
    }

    public override void ResetMove(Vector2 pos)
    {
        zoomStartDistance = 0;  // another finger begins another pinch
        if (!isMoveStarted && !IsMoving) Stop(Motion.Glide);
        base.ResetMove(pos);
    }

    protected override void ZoomImpl(Vector2 pos1, Vector2 pos2)
    {
        if (IsZoomingOut) return;
        var distance = MathF.Max(Vector2.Distance(pos1, pos2), 1);
        if (zoomStartDistance == 0)
        {
            (zoomStartDistance, zoomStartValue) = (distance, orthoCurrent);
            Stop(Motion.Spring);
        }
        if (!curIsFullScreen && !(SensitiveAreaRect.Contains(pos1) && SensitiveAreaRect.Contains(pos2))) return;
        if (MathF.Abs(distance - zoomStartDistance) < ZoomDistanceTreshold) return;
        var edge = zoomStartDistance + MathF.CopySign(ZoomDistanceTreshold, distance - zoomStartDistance);  // from there it begins without a jump
        if (!ZoomTo(zoomStartValue * edge / distance, (pos1 + pos2) / 2)) zoomStartDistance = distance;  // so that turning back acts at once
    }

    protected override void ZoomImpl(float factor, Vector2 focusPoint) => ZoomTo(orthoSource / factor, focusPoint);

    protected override void ZoomInPointImpl(float factor, Vector2 movePoint)
    {
        ZoomTo(orthoSource / factor, lastFocusPoint);
        zoomMovePos = movePoint;
        IsZoomingInPoint = true;
    }

    protected override void ApplyZoom()
    {
        if (!IsZooming || !IsEnabled) return;
        var camera = cachedCamera!;
        if (!IsZoomingInPoint && camera.OrthographicSize == toOrtho) return;
        var focus = OnOwnPicture(lastFocusPoint).ToVector3();
        var before = camera.ScreenToWorld(focus);
        camera.OrthographicSize = orthoCurrent = toOrtho;
        currentZoom = orthoSource / orthoCurrent * 100;
        UpdateMoveArea();
        if (IsZoomingInPoint) ClampCameraPosition(zoomMovePos.ToVector3());
        else MoveBy((before - camera.ScreenToWorld(focus)).ToVector2());
        RaiseZoomEvent(orthoCurrent, orthoSource, orthoTarget);
    }

    protected override bool MoveImpl(Vector2 position, bool UseSensitiveAreaRect, bool ignoreTreshold)
    {
        if (!IsEnabled || !CanPan()) return false;
        if (UseSensitiveAreaRect && !SensitiveAreaRect.Contains(position))
        {
            isMoveStarted = IsMoving = false;
            return false;
        }
        if (isMoveStarted)
        {
            var step = lastMovePosition!.Value - position;
            if (step.Length() <= 1)
            {
                PushPositions.Clear();  // a finger that rests before it lifts does not throw
                return false;
            }
            lastMovePosition = position;
            if (PushPositions.Count > 0) PushPositions.Dequeue();
            PushPositions.Enqueue(step);
            lastTouchMetrics = step * UnitsPerPixel;
            IsMoving = true;
            return false;
        }
        if (lastMovePosition is null)
        {
            lastMovePosition = position;
            Stop(Motion.Glide);  // the player has caught the view
        }
        if (!ignoreTreshold && Vector2.Distance(position, lastMovePosition.Value) < ZoomDistanceTreshold) return false;
        lastMovePosition = position;
        isMoveStarted = true;
        RaiseStartMoveEvent(position);
        return true;
    }

    protected override void MoveRelativeImpl(Vector2 direction)
    {
        if (!IsEnabled || !CanPan()) return;
        RaiseStartMoveEvent(default);
        if (direction.Length() <= 1) return;
        lastTouchMetrics = direction * UnitsPerPixel;
        IsMoving = true;
    }

    public override void MoveFromHint(Vector2 position)
    {
        if (!IsEnabled) return;
        MoveImpl(position, UseSensitiveAreaRect: false, ignoreTreshold: true);
        ApplyMove();
    }

    protected override void ApplyMove()
    {
        if (!IsMoving || !IsEnabled) return;
        MoveBy(lastTouchMetrics);
        lastTouchMetrics = default;
        RaiseMoveEvent(Transform.Position.ToVector2());
    }

    public override void ClampCameraPosition(Vector3 newPosition) =>
        Transform.Position = new Vector3(Whole(newPosition.X, MoveArea.X, MoveArea.MaxX), Whole(newPosition.Y, MoveArea.Y, MoveArea.MaxY), newPosition.Z);

    public override void UpdateMoveArea()
    {
        var view = new Vector2(cachedCamera!.Aspect, 1) * cachedCamera.OrthographicSize;
        var (min, max) = (LeftBottomPoint.ToVector2() + view, RightTopPoint.ToVector2() - view);
        MoveArea = Rect.FromCorners(min, Vector2.Max(min, max));
    }

    /// <summary>Sets the size that is wanted, which <see cref="ApplyZoom"/> shows; false when it is beyond the range and becomes its end.</summary>
    private bool ZoomTo(float size, Vector2 focus)
    {
        if (MathF.Abs(size / orthoSource - 1) < SameZoom) size = orthoSource;  // 100 percent are exactly that
        toOrtho = Math.Clamp(size, orthoMin, orthoMax);
        lastFocusPoint = focus;
        IsZooming = true;
        if (toOrtho == size) return true;
        zoomStartValue = toOrtho;
        return false;
    }

    private void MoveBy(Vector2 distance)
    {
        var wanted = Transform.Position.ToVector2() + remainder + distance;
        ClampCameraPosition(new Vector3(wanted, Transform.Position.Z));
        remainder = Vector2.Clamp(wanted - Transform.Position.ToVector2(), new Vector2(-0.5f), new Vector2(0.5f));
    }

    /// <summary>Whether the camera has more than one whole unit to be at.</summary>
    private bool CanPan() => MathF.Abs(currentZoom - 100) > 100 * SameZoom || MoveArea.Width >= 1 || MoveArea.Height >= 1;

    /// <summary>The nearest whole unit. Rounding does not lead out of the area, where the scene's edge would show.</summary>
    private static float Whole(float value, float min, float max)
    {
        const float Noise = 0.01f;
        var whole = MathF.Round(Math.Clamp(value, min, max));
        var (first, last) = (MathF.Ceiling(min - Noise), MathF.Floor(max + Noise));
        return first <= last ? Math.Clamp(whole, first, last) : whole;
    }
}
