/*
 * Keeps the panels in one static list and draws them back to front through a single draw source,
 * which is registered when the first panel comes and removed when the list is empty. Adding,
 * removing and Changed only raise a flag; the next read of All sorts the list and gives each panel
 * its index as Rank. Draw, RankOf and DrawOrderOf go through All and so work with the current
 * order. Renumber takes its panels from Scenes instead and rewrites their depths.
 */
using System.Numerics;

namespace Engine;

/// <summary>The panels that show at present, from back to front, and how cameras draw them.</summary>
internal sealed class PanelStack : IDrawSource
{
    private static readonly PanelStack source = new();
    private static readonly List<UIPanel> panels = [];
    private static bool unsorted;

    internal static void Add(UIPanel panel)
    {
        if (panels.Count == 0) DrawList.AddSource(source);
        panels.Add(panel);
        unsorted = true;
    }

    internal static void Remove(UIPanel panel)
    {
        panels.Remove(panel);
        if (panels.Count == 0) DrawList.RemoveSource(source);
        unsorted = true;
    }

    internal static void Changed() => unsorted = true;

    /// <summary>
    /// Hands out the live list, not a copy, so a later Add or Remove shows in it.
    /// </summary>
    internal static IReadOnlyList<UIPanel> All
    {
        get
        {
            if (!unsorted) return panels;
            unsorted = false;
            panels.Sort(static (a, b) => Compare(a, b));
            for (var i = 0; i < panels.Count; i++) panels[i].Rank = i;
            return panels;
        }
    }

    /// <summary>
    /// Reading All first brings Rank up to date. DrawOrderOf keeps the rank in its low 12 bits, so
    /// ranks must stay below 4096: queue 3000 and rank 5 give 12288005.
    /// </summary>
    internal static int RankOf(UIPanel panel) => All.Count > 0 ? panel.Rank : 0;

    /// <summary>Grows with the order in which panels are drawn, also for those with a queue of their own.</summary>
    internal static int DrawOrderOf(UIPanel panel) => panel.StartingQueue << 12 | RankOf(panel);

    private static int Compare(UIPanel a, UIPanel b)
    {
        if (a.IsBottom != b.IsBottom) return a.IsBottom ? -1 : 1;
        if (a.UseSortingOrder != b.UseSortingOrder) return a.UseSortingOrder ? 1 : -1;
        if (a.UseSortingOrder && a.SortingOrder != b.SortingOrder) return a.SortingOrder.CompareTo(b.SortingOrder);
        // The id settles ties, because List.Sort is not stable and equal panels could otherwise
        // change places.
        return a.Depth != b.Depth ? a.Depth.CompareTo(b.Depth) : a.InstanceId.CompareTo(b.InstanceId);
    }

    /// <summary>Moves a tree's panels to one end and numbers all loaded panels 0, 1, 2 …, the same for those of equal depth.</summary>
    internal static void Renumber(SceneObject tree, bool toFront)
    {
        var all = new List<UIPanel>();
        Scenes.AllOf(all, inactive: true);
        // False sorts before true, so the tree comes last with toFront and first without it.
        var ordered = all.Where(p => !p.IsBottom).OrderBy(p => InTree(p) == toFront).ThenBy(p => p.Depth).ToList();
        // A root's own panel has number 0, and what comes forward lies above it even when there is nothing else.
        var number = toFront && ordered.Count < all.Count && ordered.All(InTree) ? 1 : 0;
        // The old depth is kept in before, since the previous panel already has its new number.
        // Outside depths 0 and 5, then tree depths 2, 2, 7 brought forward, become 0, 1, 2, 2, 3.
        for (int i = 0, before = 0; i < ordered.Count; i++)
        {
            if (i > 0 && (InTree(ordered[i]) != InTree(ordered[i - 1]) || ordered[i].Depth != before)) number++;
            (before, ordered[i].Depth) = (ordered[i].Depth, number);
        }
        foreach (var panel in all)
            if (panel.IsBottom) panel.Depth = 0;

        bool InTree(UIPanel panel) => panel.Transform.IsBelow(tree.Transform);
    }

    public void Draw(DrawList list)
    {
        var all = All;
        for (var i = 0; i < all.Count; i++)
        {
            var panel = all[i];
            if (panel.LeftOut || panel.Widgets.Count == 0 || !list.Shows(panel.SceneObject)) continue;
            if (panel.Area is { } area) BeginClip(list, panel, area);
            panel.Widgets.Draw(list, panel.StartingQueue);
            if (panel.Area is not null) list.EndClip();
        }
    }

    public bool Covers(Camera camera, in Matrix4x4 view)
    {
        // Order is irrelevant here, so the list is read unsorted; a clipped panel never counts as
        // covering.
        foreach (var panel in panels)
            if (!panel.LeftOut && panel.Area is null && camera.Shows(panel.SceneObject) && panel.Widgets.Covers(view)) return true;
        return false;
    }

    private static void BeginClip(DrawList list, UIPanel panel, Rect area)
    {
        // The nearest panel upwards that clips by texture, this one included, lends its mask, with
        // its area carried through world space into this panel's.
        var masked = panel;
        while (masked is not null && masked.Clipping != ClipMode.Texture) masked = masked.Above;
        if (masked?.ClipTexture is { } mask && mask.Exists)
            list.BeginClip(panel.Transform, area, mask, masked.ClipArea.Transformed(masked.Transform.ToWorld * panel.Transform.FromWorld));
        else list.BeginClip(panel.Transform, area);
    }
}
