/*
 * Keeps lists of widgets, springs and waiting arrangers and works through them in Run. The order
 * there counts: screen size and tree changes first, then anchors, springs and arrangers, which
 * move and size things, then widget updates, and last the panels, which clip and prepare what came
 * out of it. Requests made between passes just fill the lists or set flags.
 */
namespace Engine;

/// <summary>Grids and tables: they arrange their children when asked to.</summary>
internal interface IArranger
{
    SceneObject SceneObject { get; }
    bool RepositionSoon { get; set; }
    void Reposition();
}

/// <summary>The layout pass, once a frame: anchors, springs, grids and tables, widget updates, clipping, visibility, geometry.</summary>
internal static class UILayout
{
    private static readonly List<UIWidget> widgets = [];
    private static readonly List<PanelSpring> springs = [];
    private static readonly List<IArranger> arrangers = [];
    /// <summary>
    /// A treeVersion of -1 stands for a change that FollowTree has yet to handle.
    /// </summary>
    private static int treeVersion = -1, screenWidth, screenHeight;
    private static bool anyLeft;

    internal static void Add(UIWidget widget)
    {
        if (widget.Listed) return;
        widget.Listed = true;
        widgets.Add(widget);
    }

    internal static void SomeLeft() => anyLeft = true;
    internal static void Add(PanelSpring spring) => springs.Add(spring);
    internal static void Remove(PanelSpring spring) => springs.Remove(spring);
    internal static void Soon(IArranger arranger) => arrangers.Add(arranger);

    /// <summary>Panels came or went: widgets look for theirs again.</summary>
    internal static void TreeChanged() => treeVersion = -1;

    /// <summary>Has all anchors act again that do not wait for a request.</summary>
    internal static void FitAll()
    {
        foreach (var widget in widgets) widget.AnchorsDue();
    }

    internal static void Run()
    {
        FollowScreen();
        FollowTree();
        UIWidget.BeginAnchorPass();
        for (var i = 0; i < widgets.Count; i++)
            if (widgets[i].ActiveAndEnabled) widgets[i].FitToAnchors();
        // Backwards, because a spring that arrives disables itself and so leaves the list. Its
        // Finished handler may remove more, hence the second check of the index.
        for (var i = springs.Count - 1; i >= 0; i--)
            if (i < springs.Count) springs[i].Advance();
        Arrange();
        for (var i = 0; i < widgets.Count; i++)
            if (widgets[i].ActiveAndEnabled) widgets[i].Advance();

        var panels = PanelStack.All;
        // WorldArea must be up to date before Watch and Prepare take it.
        for (var i = 0; i < panels.Count; i++) panels[i].UpdateArea();
        for (var i = 0; i < panels.Count; i++) panels[i].Widgets.Watch(panels[i].WorldArea);
        for (var i = 0; i < panels.Count; i++) panels[i].Widgets.Prepare(panels[i].WorldArea);
    }

    private static void FollowScreen()
    {
        if (screenWidth == Screen.Width && screenHeight == Screen.Height) return;
        (screenWidth, screenHeight) = (Screen.Width, Screen.Height);
        // Inactive roots are rescaled as well, since a later pass at the same screen size would
        // not come back to them.
        using var roots = Pooled<UIRoot>.Take();
        Scenes.AllOf(roots.List, inactive: true);
        foreach (var root in roots.List) root.Rescale();
    }

    private static void FollowTree()
    {
        if (anyLeft)
        {
            anyLeft = false;
            // Clears Listed in the same stroke, so that a dropped widget can be added again.
            widgets.RemoveAll(static w => !(w.Listed = w.ActiveAndEnabled));
        }
        if (treeVersion == SceneOrder.Version) return;
        treeVersion = SceneOrder.Version;
        foreach (var widget in widgets) widget.JoinPanel();
        foreach (var panel in PanelStack.All) panel.Widgets.Resort();
    }

    private static void Arrange()
    {
        if (arrangers.Count == 0) return;
        // Inner ones first: outer ones measure them.
        arrangers.Sort(static (a, b) => b.SceneObject.Order.CompareTo(a.SceneObject.Order));
        // Reposition may ask for further arrangements, which changes the shared list, so the loop
        // below runs over a copy. Inactive arrangers stay in the shared list until they are
        // active.
        using var now = Pooled<IArranger>.Take();
        foreach (var arranger in arrangers)
            if (arranger.SceneObject.ActiveInScene) now.List.Add(arranger);
        arrangers.RemoveAll(static a => a.SceneObject.ActiveInScene || EngineObject.IsGone(a));
        foreach (var arranger in now.List)
        {
            // An arranger can be listed twice, when its flag went on, off and on again; the second
            // entry finds the flag cleared.
            if (EngineObject.IsGone(arranger) || !arranger.RepositionSoon) continue;
            // Cleared before the call: a request made inside Reposition then counts as new and is
            // met in the next pass.
            arranger.RepositionSoon = false;
            try { arranger.Reposition(); }
            catch (Exception e) { Log.Exception(e); }
        }
    }
}
