namespace Larkmoor.UI;

/// <summary>Something to drag, whose window hears what becomes of it.</summary>
public sealed class UIDragDropItemWithEvents : DragItem
{
    private Transform? startParent;

    public event Action? OnStartDragDroping;

    /// <summary>Raised when the item was dropped: on something that took it in, or elsewhere.</summary>
    public event Action? OnReparentAfterDrag, OnNotReparentAfterDrag;

    /// <summary>A copy of this item is being dragged.</summary>
    public event Action<SceneObject>? OnCloneItem;

    public void OnCloneOriginal(SceneObject clone) => OnCloneItem?.Invoke(clone);

    protected override void OnClone(SceneObject original)
    {
        base.OnClone(original);
        original.Get<UIDragDropItemWithEvents>()?.OnCloneOriginal(SceneObject);
    }

    protected override void OnDragDropStart()
    {
        startParent = DragHome;
        OnStartDragDroping?.Invoke();
        base.OnDragDropStart();
    }

    protected override void OnDragDropRelease(SceneObject? surface)
    {
        base.OnDragDropRelease(surface);
        (Transform.Parent == startParent ? OnNotReparentAfterDrag : OnReparentAfterDrag)?.Invoke();
    }
}
