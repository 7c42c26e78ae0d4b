using System.Numerics;

namespace Engine;

/// <summary>Has the scroll view above come to rest with one of this object's children in its middle.</summary>
public sealed class CenterOnChild : SceneComponent
{
    private const float Strength = 9;

    private ScrollView? view;

    public SceneObject? Centered { get => field.Exists ? field : null; private set; }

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
        if (View is not { } view) return;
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
        if (best is not null) CenterOn(best);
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
