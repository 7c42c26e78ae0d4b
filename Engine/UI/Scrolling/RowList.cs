using System.Numerics;

namespace Engine;

/// <summary>
/// A list of any length on a scroll view's panel. It has only as many row objects as fit the view: those that leave at one end come in again at
/// the other, to be filled anew.
/// </summary>
public sealed class RowList : SceneComponent
{
    private readonly List<SceneObject> rows = [];
    private ScrollView view = null!;
    private int first = -1;

    /// <summary>The template of a row; its position is the row's middle.</summary>
    [Authored] public SceneObject? Row { get; set; }
    [Authored] public int RowHeight { get; set; } = 60;

    /// <summary>Room before the first row and after the last one, for panels that fade out at their edges.</summary>
    [Authored] public int Padding { get; set; }

    /// <summary>How many rows there are. Setting it has all rows in view filled anew.</summary>
    public int Count
    {
        get;
        set
        {
            field = Math.Max(value, 0);
            first = -1;
            var panel = view.Panel;
            view.ContentArea = new Rect(panel.ClipCenter.X - panel.ClipSize.X / 2, Top - Height, panel.ClipSize.X, Height);
            Follow(panel);
            view.RestrictWithinBounds(true);
            view.UpdateScrollBars();
        }
    }

    /// <summary>Fills a row object that now stands for the row of a number, counted from 0.</summary>
    public event Action<SceneObject, int>? RowShown;

    /// <summary>The object that shows a row at present; null while the row is out of view.</summary>
    public SceneObject? this[int index] => first >= 0 && index >= first && index < Math.Min(first + rows.Count, Count) ? rows[index % rows.Count] : null;

    /// <summary>Scrolls until a row lies at the upper edge, or as near to it as the list's end allows.</summary>
    public void ScrollTo(int index)
    {
        view.MoveRelative(new Vector3(0, index * RowHeight + view.Panel.ClipOffset.Y, 0));
        view.RestrictWithinBounds(true);
    }

    protected override void WhenCreated()
    {
        view = SceneObject.Need<ScrollView>();
        view.Panel.ClipMoved += Follow;
    }

    protected override void WhenDestroyed() => view.Panel.ClipMoved -= Follow;

    private int Height => Count * RowHeight + 2 * Padding;
    private float Top => view.Panel.ClipCenter.Y + view.Panel.ClipSize.Y / 2;

    private void Follow(UIPanel panel)
    {
        if (Row is null) return;
        var fitting = (int)MathF.Ceiling(panel.ClipSize.Y / RowHeight) + 1;
        while (rows.Count < fitting) rows.Add(SceneObject.Copy(Row, SceneObject));
        var next = Math.Clamp((int)((-panel.ClipOffset.Y - Padding) / RowHeight), 0, Math.Max(Count - rows.Count, 0));
        if (next == first) return;
        for (var i = next; i < next + rows.Count; i++)
        {
            if (first >= 0 && i >= first && i < first + rows.Count) continue;
            var row = rows[i % rows.Count];
            row.Active = i < Count;
            if (i >= Count) continue;
            row.Transform.LocalPosition = new Vector3(panel.ClipCenter.X, Top - Padding - (i + 0.5f) * RowHeight, 0);
            RowShown?.Invoke(row, i);
        }
        first = next;
    }
}
