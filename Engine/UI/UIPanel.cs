using System.Numerics;

namespace Engine;

public enum ClipMode { None, Area, Texture }

public enum QueueMode { Automatic, StartAt }

/// <summary>Draws the widgets below it as one layer, and may cut them off at an area.</summary>
public sealed class UIPanel : SceneComponent
{
    private int depth, sortingOrder;
    private bool useSortingOrder;
    private Vector2 clipCenter, clipSize, clipOffset;
    private int startingQueue = 3000;

    internal readonly WidgetList Widgets = new();

    /// <summary>Larger is further in front. Equal depths lie in order of creation.</summary>
    [Authored] public int Depth { get => depth; set => Restack(ref depth, value); }
    [Authored] public float Alpha { get; set; } = 1;

    /// <summary>The alpha that the widgets get, after that of all panels and widgets above.</summary>
    public float FinalAlpha => Alpha * UIWidget.AlphaAbove(Transform.Parent);

    /// <summary>Panels that use a sorting order lie above all others.</summary>
    [Authored] public bool UseSortingOrder { get => useSortingOrder; set => Restack(ref useSortingOrder, value); }
    [Authored] public int SortingOrder { get => sortingOrder; set => Restack(ref sortingOrder, value); }

    [Authored] public ClipMode Clipping { get; set; }
    [Authored] public Vector2 ClipCenter { get => clipCenter; set => MoveClip(ref clipCenter, value); }
    [Authored] public Vector2 ClipSize { get => clipSize; set => MoveClip(ref clipSize, value); }

    /// <summary>Moves the clip area against the content; scrolled down by s, its y is -s.</summary>
    [Authored] public Vector2 ClipOffset { get => clipOffset; set => MoveClip(ref clipOffset, value); }

    /// <summary>Stretched over the clip area; its alpha multiplies that of the widgets.</summary>
    [Authored] public Texture? ClipTexture { get; set; }

    /// <summary>
    /// Centre (x, y) and size (z, w) of what is left of the clip area inside the clips above, in the panel's space. Without any clip it is the
    /// whole screen.
    /// </summary>
    public Vector4 FinalClip
    {
        get
        {
            var area = FinalArea ?? ClipArea;
            return new Vector4(area.Center, area.Width, area.Height);
        }
    }

    /// <summary>The render queue that the panel's widgets take.</summary>
    [Authored]
    public int StartingQueue
    {
        get => QueueMode == QueueMode.Automatic && ActiveAndEnabled ? 3000 + 20 * (PanelStack.RankOf(this) + 1) : startingQueue;
        set => startingQueue = value;
    }
    [Authored] public QueueMode QueueMode { get; set; }

    /// <summary>Raised inside the setter that moved the clip area.</summary>
    public event Action<UIPanel>? ClipMoved;

    /// <summary>Keeps the panel out of the pictures that are taken meanwhile; it is laid out and found as always.</summary>
    public bool LeftOut { get; set; }

    internal int Rank;
    internal UIPanel? Above => Transform.Parent?.SceneObject.GetUpwards<UIPanel>();

    /// <summary><see cref="FinalArea"/> as the last layout pass found it.</summary>
    internal Rect? Area { get; private set; }

    /// <summary>The panel of a root lies below all others, whatever their depths.</summary>
    internal bool IsBottom => this.Get<UIRoot>() is not null;

    /// <summary>The panel's own clip area, or the whole screen, in the panel's space.</summary>
    internal Rect ClipArea
    {
        get
        {
            if (Clipping != ClipMode.None) return Rect.FromCorners(clipCenter + clipOffset - clipSize / 2, clipCenter + clipOffset + clipSize / 2);
            return this.GetUpwards<UIRoot>() is { } root ? root.Area.Transformed(root.Transform.ToWorld * Transform.FromWorld) : default;
        }
    }

    /// <summary>What its own clip and those above leave of the panel's space; null when nothing clips.</summary>
    internal Rect? FinalArea
    {
        get
        {
            var above = Above;
            Rect? area = above?.FinalArea is { } outer ? outer.Transformed(above.Transform.ToWorld * Transform.FromWorld) : null;
            return Clipping == ClipMode.None ? area : area?.Intersect(ClipArea) ?? ClipArea;
        }
    }

    /// <summary>Is anything of the panel to be seen at a point in the world, or does it hide there behind its clip area or those above?</summary>
    public bool Shows(Vector3 point)
    {
        if (!ActiveAndEnabled || FinalAlpha < 0.001f) return false;
        if (FinalArea is not { } area) return true;
        var place = Transform.PointToLocal(point);
        return area.Contains(new Vector2(place.X, place.Y));
    }

    /// <summary>Makes all geometry anew in the next layout pass.</summary>
    public void Rebuild() => Widgets.Rebuild();

    /// <summary>How far content from <paramref name="min"/> to <paramref name="max"/> must move to lie inside the clip area, or to fill it.</summary>
    public Vector3 ConstrainOffset(Vector2 min, Vector2 max)
    {
        var area = ClipArea;
        return new Vector3(WidgetMath.ConstrainRect(min, max, area.Min, area.Max), 0);
    }

    /// <summary>Puts the panels of a tree above all others and numbers the depths of all panels anew.</summary>
    public static void BringForward(SceneObject tree) => PanelStack.Renumber(tree, toFront: true);

    /// <summary>Puts the panels of a tree below all others and numbers the depths of all panels anew.</summary>
    public static void PushBack(SceneObject tree) => PanelStack.Renumber(tree, toFront: false);

    /// <summary>The same in the world, without the last hair's breadth: what only touches its edge is outside.</summary>
    internal Rect? WorldArea { get; private set; }

    internal void UpdateArea()
    {
        Area = FinalArea;
        WorldArea = Area?.Transformed(Transform.ToWorld) is { } w ? new Rect(w.X + 0.01f, w.Y + 0.01f, w.Width - 0.02f, w.Height - 0.02f) : null;
    }

    protected override void WhenEnabled()
    {
        PanelStack.Add(this);
        UILayout.TreeChanged();
    }

    protected override void WhenDisabled()
    {
        PanelStack.Remove(this);
        UILayout.TreeChanged();
    }

    private static void Restack<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        PanelStack.Changed();
    }

    private void MoveClip(ref Vector2 field, Vector2 value)
    {
        if (field == value) return;
        field = value;
        Guard.Run(ClipMoved, this);
    }
}
