using System.Numerics;

namespace Engine;

/// <summary>Takes what is dropped on it: the item moves under this object.</summary>
public sealed class DropArea : SceneComponent
{
    /// <summary>Where dropped items go instead of directly under this object, such as the grid in a scrolled bag.</summary>
    [Authored] public Transform? Container { get; set; }
}

/// <summary>
/// Something of the interface that the player can drag over everything else and drop on a <see cref="DropArea"/>. Dropped anywhere else it goes back,
/// or ends when it was a copy.
/// </summary>
public class DragItem : SceneComponent, IDragEnds, IDragged, IPressLost
{
    private DragItem? dragged;
    private Transform? home;
    private int homeIndex;
    private Vector3 homePosition;
    private bool isCopy;

    /// <summary>A copy is dragged, and this object stays where it is.</summary>
    [Authored] public bool AsCopy { get; set; }

    /// <summary>Where the item was when its drag started.</summary>
    protected Transform? DragHome => home;

    /// <summary>Runs on the copy, before its drag starts.</summary>
    protected virtual void OnClone(SceneObject original) { }
    protected virtual void OnDragDropStart() { }

    /// <summary>
    /// Runs when the item was let go over an object of the interface, or over none. It lies where it was dropped, under its old parent; the base method
    /// moves it into a drop area or back.
    /// </summary>
    protected virtual void OnDragDropRelease(SceneObject? surface)
    {
        if (surface?.GetUpwards<DropArea>() is { } area)
        {
            Transform.SetParent(area.Container ?? area.Transform, true);
            LayOut(Transform.Parent!);
        }
        else if (isCopy) SceneObject.DestroyLater();
        else
        {
            Transform.SiblingIndex = homeIndex;
            Transform.LocalPosition = homePosition;
        }
        if (home is { SceneObject.Exists: true }) LayOut(home);
    }

    void IDragEnds.OnDragStart()
    {
        if (UIEvents.Current is not { IsMain: true } pointer) return;
        dragged = this;
        if (AsCopy)
        {
            var copy = SceneObject.Copy(SceneObject, Transform.Parent?.SceneObject);
            copy.Name = SceneObject.Name;
            dragged = (DragItem)copy.Components.First(c => c.GetType() == GetType());
            dragged.isCopy = true;
            dragged.OnClone(SceneObject);
        }
        dragged.Lift();
        Follow(pointer.TotalDelta - pointer.Delta);  // the way up to here, so that it lies under the pointer
    }

    void IDragged.OnDrag(Vector2 delta) => Follow(delta);

    private void Follow(Vector2 delta)
    {
        if (dragged.Exists) dragged.Transform.Position += new Vector3(delta * UIEvents.UnitsPerPixel, 0);
    }

    void IDragEnds.OnDragEnd() => Drop(true);
    void IPressLost.OnPressLost() => Drop(false);

    /// <summary>While dragged it is a panel of its own in front of all others, and lets the pointer through.</summary>
    private void Lift()
    {
        (home, homeIndex, homePosition) = (Transform.Parent, Transform.SiblingIndex, Transform.LocalPosition);
        if (this.Get<Collider>() is { } collider) collider.Enabled = false;
        if (this.GetUpwards<UIRoot>() is { } root) Transform.SetParent(root.Transform, true);
        var front = SceneObject.Add<UIPanel>();
        front.UseSortingOrder = true;
        front.SortingOrder = int.MaxValue;
        OnDragDropStart();
    }

    private void Drop(bool onSurface)
    {
        if (!dragged.Exists) return;
        var item = dragged;
        dragged = null;
        var surface = onSurface && UIEvents.Current is { } pointer ? UIEvents.ObjectAt(pointer.Position) : null;
        item.Land(surface);
    }

    private void Land(SceneObject? surface)
    {
        this.Get<UIPanel>()?.DestroyNow();
        if (this.Get<Collider>() is { } collider) collider.Enabled = true;
        if (home is { SceneObject.Exists: true }) Transform.SetParent(home, true);
        OnDragDropRelease(surface);
    }

    private static void LayOut(Transform parent)
    {
        if (parent.SceneObject.Get<Grid>() is { } grid) grid.RepositionSoon = true;
        if (parent.SceneObject.Get<Table>() is { } table) table.RepositionSoon = true;
    }
}
