using System.Numerics;

namespace Engine;

/// <summary>
/// A panel's widgets, by depth and then in the order of the tree. For drawing, widgets of one material are put next to each other wherever nothing
/// between them overlaps: the picture is the same and takes fewer draw calls.
/// </summary>
internal sealed class WidgetBatches
{
    /// <summary>How many batches back a widget looks for its like.</summary>
    private const int Reach = 24;

    private struct Batch
    {
        internal Material Material;
        internal Rect Box;
        internal int First, Last;
    }

    private readonly List<UIWidget> widgets = [];
    private Batch[] batches = new Batch[8];
    private int batchCount;
    private int[] next = [];  // the widget that follows in the same batch, or -1
    private readonly List<UIWidget> drawn = [];
    private bool unsorted, ungrouped;

    internal int Count => widgets.Count;

    internal void Add(UIWidget widget)
    {
        widgets.Add(widget);
        unsorted = true;
    }

    internal void Remove(UIWidget widget)
    {
        if (widgets.Remove(widget)) ungrouped = true;
    }

    internal void Resort() => unsorted = true;
    internal void Regroup() => ungrouped = true;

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

    /// <summary>Brings geometry and drawing order up to date.</summary>
    internal void Prepare(Rect? area)
    {
        if (unsorted)
        {
            unsorted = false;
            ungrouped = true;
            widgets.Sort(static (a, b) => CompareDrawOrder(a, b));
        }
        for (var i = 0; i < widgets.Count; i++) widgets[i].Prepare(area);
        if (ungrouped) Group();
    }

    /// <summary>Which of two widgets in one panel is drawn first.</summary>
    internal static int CompareDrawOrder(UIWidget a, UIWidget b)
    {
        if (a.Depth != b.Depth) return a.Depth.CompareTo(b.Depth);
        return a.SceneObject != b.SceneObject ? a.SceneObject.Order.CompareTo(b.SceneObject.Order) : a.InstanceId.CompareTo(b.InstanceId);
    }

    internal void Draw(DrawList list, int queue)
    {
        for (var i = 0; i < drawn.Count; i++)
            if (drawn[i].DrawnMaterial is not null) drawn[i].Draw(list, queue);
    }

    private void Group()
    {
        ungrouped = false;
        batchCount = 0;
        if (next.Length < widgets.Count) next = new int[widgets.Count * 2];
        for (var i = 0; i < widgets.Count; i++)
        {
            next[i] = -1;
            if (widgets[i].DrawnMaterial is not { } material) continue;
            var box = widgets[i].DrawnBox;
            var b = FindBatch(material, box);
            if (b < 0)
            {
                if (batchCount == batches.Length) Array.Resize(ref batches, batchCount * 2);
                batches[batchCount++] = new Batch { Material = material, Box = box, First = i, Last = i };
                continue;
            }
            ref var batch = ref batches[b];
            next[batch.Last] = i;
            batch.Last = i;
            batch.Box = Rect.FromCorners(Vector2.Min(batch.Box.Min, box.Min), Vector2.Max(batch.Box.Max, box.Max));
        }
        drawn.Clear();
        for (var b = 0; b < batchCount; b++)
            for (var i = batches[b].First; i >= 0; i = next[i]) drawn.Add(widgets[i]);
    }

    private int FindBatch(Material material, Rect box)
    {
        for (var b = batchCount - 1; b >= Math.Max(0, batchCount - Reach); b--)
        {
            if (batches[b].Material == material) return b;
            if (!batches[b].Box.Overlaps(box)) continue;
            for (var i = batches[b].First; i >= 0; i = next[i])
                if (widgets[i].DrawnBox.Overlaps(box)) return -1;
        }
        return -1;
    }
}
