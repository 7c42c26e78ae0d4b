using System.Numerics;

namespace Engine;

/// <summary>Has the scroll view above come to rest with one of this object's children in its middle.</summary>
public sealed class CenterOnChild : SceneComponent
{
    private const float Strength = 9;

    private ScrollView? view;
    private float notches;

    public SceneObject? Centered { get => field.Exists ? field : null; private set; }

    /// <summary>A drag this far, in units, leads to the next child, however little of it can be seen; 0: the nearest one wins.</summary>
    [Authored] public float TurnDistance { get; set; }

    /// <summary>Runs when the child has arrived.</summary>
    public Action? Finished { get; set; }

    public void CenterOn(Transform child, bool animated = true)
    {
        if (View is not { } view) return;
        Centered = child.SceneObject;
        var to = PlaceOf(child, view) - view.Panel.ClipCenter;
        view.CurrentMomentum = Vector3.Zero;
        if (animated) view.SpringTo(to, Strength, () => Finished?.Invoke());
        else
        {
            view.MoveRelative(new Vector3(view.Panel.ClipOffset - to, 0));
            Finished?.Invoke();
        }
    }

    /// <summary>Goes to the child nearest to where the view's momentum leads.</summary>
    public void Recenter()
    {
        if (Nearest() is { } nearest) CenterOn(nearest.SceneObject == Centered ? Neighbour(nearest, DraggedTo()) ?? nearest : nearest);
    }

    /// <summary>The child nearest to where the view's momentum leads.</summary>
    public Transform? Nearest()
    {
        if (View is not { } view) return null;
        var momentum = view.CurrentMomentum;
        var way = Spring.Dampen(ref momentum, Strength, 2);
        var middle = view.Panel.ClipCenter + view.Panel.ClipOffset - new Vector2(way.X, way.Y);
        var (best, nearest) = ((Transform?)null, float.PositiveInfinity);
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            if (!Transform[i].SceneObject.ActiveInScene) continue;
            var distance = Vector2.DistanceSquared(PlaceOf(Transform[i], view), middle);
            if (distance < nearest) (best, nearest) = (Transform[i], distance);
        }
        return best;
    }

    /// <summary>Goes to the next child or the one before with each notch of the wheel.</summary>
    internal void Wheel(float by)
    {
        notches += by;
        if (MathF.Abs(notches) < 1 || Centered is not { } centered) return;
        if (Neighbour(centered.Transform, -MathF.Sign(notches)) is { } next) CenterOn(next);
        notches = 0;
    }

    /// <summary>1 for the next child, -1 for the one before, 0 when the drag was too short.</summary>
    private int DraggedTo()
    {
        if (TurnDistance <= 0 || View is not { } view || UIEvents.Current is not { } pointer) return 0;
        var way = pointer.TotalDelta * UIEvents.UnitsPerPixel;
        var along = view.Movement == Movement.Horizontal ? -way.X : way.Y;
        return MathF.Abs(along) < TurnDistance ? 0 : MathF.Sign(along);
    }

    private Transform? Neighbour(Transform child, int step)
    {
        if (step == 0) return null;
        for (var i = child.SiblingIndex + step; i >= 0 && i < Transform.ChildCount; i += step)
            if (Transform[i].SceneObject.ActiveInScene) return Transform[i];
        return null;
    }

    protected override void WhenEnabled()
    {
        if (View is { } view) view.Centering = this;
    }

    protected override void WhenDisabled()
    {
        if (View is { } view && view.Centering == this) view.Centering = null;
    }

    private ScrollView? View => view.Exists ? view : view = this.GetUpwards<ScrollView>();

    private static Vector2 PlaceOf(Transform child, ScrollView view)
    {
        var place = view.Panel.Transform.PointToLocal(child.Position);
        return new Vector2(place.X, place.Y);
    }
}
