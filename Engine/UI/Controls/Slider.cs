using System.Numerics;

namespace Engine;

/// <summary>A bar that the player sets: by pressing the track, or by dragging from where the thumb was taken.</summary>
public class Slider : ProgressBar, IPressed, IDragged
{
    private float grip;

    /// <summary>Length of the part that is dragged, in units.</summary>
    protected virtual float ThumbLength => Thumb.Exists ? Thumb.LocalSize[Along] : 0;

    void IPressed.OnPress(bool pressed)
    {
        if (!pressed || UIEvents.Current is not { IsMain: true } pointer || Locate(pointer) is not { } at) return;
        var thumbAt = Value * Room + ThumbLength / 2;
        grip = MathF.Abs(at - thumbAt) <= ThumbLength / 2 ? at - thumbAt : 0;
        Follow(at);
    }

    void IDragged.OnDrag(Vector2 delta)
    {
        if (UIEvents.Current is { IsMain: true } pointer && Locate(pointer) is { } at) Follow(at);
    }

    private float Room => MathF.Max((Track?.LocalSize[Along] ?? 0) - ThumbLength, 1);

    private void Follow(float at) => Value = (at - grip - ThumbLength / 2) / Room;

    /// <summary>How far from the end where 0 is the pointer meets the track.</summary>
    private float? Locate(PointerTouch pointer)
    {
        if (Track is not { } track || UIEvents.CurrentCamera is not { } camera) return null;
        var ray = camera.ScreenRay(pointer.Position);
        if (!ray.HitsPlane(Transform.Position, Transform.DirectionToWorld(Vector3.UnitZ), out var distance)) return null;
        var place = Transform.PointToLocal(ray.Point(distance));
        var share = track.PivotOffset[Along] * track.LocalSize[Along] + (Along == 0 ? place.X : place.Y);
        return Backwards ? track.LocalSize[Along] - share : share;
    }
}
