using System.Numerics;

namespace Engine;

/// <summary>How far in front a collider of the interface is drawn: by panel, then widget depth, then the order of the tree.</summary>
internal readonly record struct DrawPlace(int Panel, int Depth, int Order) : IComparable<DrawPlace>
{
    private static readonly List<UIWidget> below = [];

    internal static int Rank(UIPanel panel) => PanelStack.DrawOrderOf(panel);

    /// <summary>False where the hit lies under no panel, or where the panel shows nothing.</summary>
    internal static bool Find(in Hit hit, out DrawPlace place)
    {
        place = default;
        var item = hit.Collider.SceneObject;
        var widget = item.Get<UIWidget>();
        var panel = widget?.Panel ?? item.GetUpwards<UIPanel>();
        if (panel is null || !panel.Shows(hit.Point)) return false;
        place = new DrawPlace(Rank(panel), widget?.Depth ?? LowestBelow(item, panel), item.Order);
        return true;
    }

    public int CompareTo(DrawPlace other) =>
        Panel != other.Panel ? Panel.CompareTo(other.Panel) : Depth != other.Depth ? Depth.CompareTo(other.Depth) : Order.CompareTo(other.Order);

    private static int LowestBelow(SceneObject item, UIPanel panel)
    {
        below.Clear();
        item.AllBelow(below);
        int? lowest = null;
        foreach (var widget in below)
            if (widget.Panel == panel && !(widget.Depth >= lowest)) lowest = widget.Depth;
        return lowest ?? 0;
    }
}
