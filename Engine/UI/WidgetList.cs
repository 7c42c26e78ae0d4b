using System.Numerics;

namespace Engine;

/// <summary>A panel's widgets, by depth and then in the order of the tree.</summary>
internal sealed class WidgetList
{
    private readonly List<UIWidget> widgets = [];
    private bool unsorted;

    internal int Count => widgets.Count;

    internal void Add(UIWidget widget)
    {
        widgets.Add(widget);
        unsorted = true;
    }

    internal void Remove(UIWidget widget) => widgets.Remove(widget);
    internal void Resort() => unsorted = true;

    internal void Rebuild()
    {
        unsorted = true;
        foreach (var widget in widgets) widget.MarkAsChanged();
    }

    /// <summary>Tells widgets that they came into the clip area or left it.</summary>
    internal void Watch(Rect? area)
    {
        for (var i = 0; i < widgets.Count; i++) widgets[i].CompareWith(area);
    }

    /// <summary>Brings drawing order and geometry up to date.</summary>
    internal void Prepare(Rect? area)
    {
        if (unsorted)
        {
            unsorted = false;
            widgets.Sort(static (a, b) => CompareDrawOrder(a, b));
        }
        for (var i = 0; i < widgets.Count; i++) widgets[i].Prepare(area);
    }

    /// <summary>Which of two widgets in one panel is drawn first.</summary>
    internal static int CompareDrawOrder(UIWidget a, UIWidget b)
    {
        if (a.Depth != b.Depth) return a.Depth.CompareTo(b.Depth);
        return a.SceneObject != b.SceneObject ? a.SceneObject.Order.CompareTo(b.SceneObject.Order) : a.InstanceId.CompareTo(b.InstanceId);
    }

    internal void Draw(DrawList list, int queue)
    {
        for (var i = 0; i < widgets.Count; i++)
            if (widgets[i].DrawnMaterial is not null) widgets[i].Draw(list, queue);
    }

    internal bool Covers(in Matrix4x4 view)
    {
        foreach (var widget in widgets)
            if (widget.Covers(view)) return true;
        return false;
    }
}
