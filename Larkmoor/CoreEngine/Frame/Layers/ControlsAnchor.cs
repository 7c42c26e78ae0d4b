namespace Larkmoor.Frame;

/// <summary>Places its object once at an edge, a corner or the middle of an orthographic view, and then goes.</summary>
public sealed class ControlsAnchor : SceneComponent
{
    public enum Anchor
    {
        UpperLeft = 0, UpperCenter = 1, UpperRight = 2,
        MiddleLeft = 3, MiddleCenter = 4, MiddleRight = 5,
        LowerLeft = 6, LowerCenter = 7, LowerRight = 8,
    }

    private const float SameDistanceSquared = 9.9999994e-11f;

    public Anchor anchor;

    /// <summary>How far the object lies from its anchor, in reference pixels.</summary>
    public Vector2 offset;
    public Camera? viewCamera;

    /// <summary>Place the object as soon as it is created, not at the end of its first frame.</summary>
    public bool immediate;
    public bool makePixelPerfect = true;

    protected override void WhenCreated()
    {
        if (immediate) UpdateTransform();
    }

    protected override void WhenStarted() => Place();

    /// <summary>Places the object at the end of the frame, when everything has its final size.</summary>
    public void Place()
    {
        StartRoutine(Steps());

        IEnumerator<Wait> Steps()
        {
            yield return Wait.FrameEnd;
            UpdateTransform();
        }
    }

    public void UpdateTransform()
    {
        if (viewCamera.Exists && Size() is { } size) MoveTo(viewCamera, size / 2);
        DestroyNow();
    }

    private void MoveTo(Camera camera, Vector3 extents)
    {
        var sprite = SceneObject.Sprite();
        // From 0 at the left and the bottom to 2 at the right and the top.
        var (column, row) = ((int)anchor % 3, 2 - (int)anchor / 3);
        if (column == 0 && sprite?.Definition is { } shown && (int)shown.Region.Width % 2 != 0) offset.X--;
        var half = new Vector3(camera.OrthographicSize * camera.Aspect, camera.OrthographicSize, 0) - extents;
        var depth = Transform.Position.Z - camera.Transform.Position.Z;
        var shift = ViewHelper.returnSizeInUnitsFromPixelsInDepth(camera, offset, Transform.Position.Z);
        var target = camera.Transform.Position + new Vector3((column - 1) * half.X + shift.X, (row - 1) * half.Y + shift.Y, depth);
        if (Vector3.DistanceSquared(Transform.Position, target) < SameDistanceSquared) return;
        Transform.Position = target;
        if (!makePixelPerfect) return;
        if (sprite is not null) sprite.MakePixelPerfect();
        else SceneObject.MakePixelPerfect();
    }

    /// <summary>The object's size: that of its sprite, or else of its collider; none without either.</summary>
    private Vector3? Size()
    {
        if (SceneObject.Sprite() is { } sprite) return Vector3.Abs(sprite.UntrimmedBounds.Size * Transform.Scale);
        return this.Get<Collider>()?.Bounds.Size;
    }
}
