using System.Numerics;

namespace Engine;

/// <summary>Lays out its active children in rows and columns as large as their widgets.</summary>
public sealed class Table : SceneComponent, IArranger
{
    private bool soon;

    /// <summary>Cells in a row; 0 is one row.</summary>
    [Authored] public int Columns { get; set; }

    /// <summary>Room on each side of every cell.</summary>
    [Authored] public Vector2 Padding { get; set; }
    [Authored] public Sorting Sorting { get; set; }

    /// <summary>Which point of the whole table lies on this object. Where that is its middle, a last row with fewer cells stands in the middle, too.</summary>
    [Authored] public Pivot Pivot { get; set; } = Pivot.TopLeft;

    /// <summary>Where a child lies in a cell that is larger than itself.</summary>
    [Authored] public Pivot CellPivot { get; set; } = Pivot.TopLeft;

    /// <summary>The children that take a cell, in their order.</summary>
    public List<Transform> ChildList => Cells.Of(Transform, Sorting);

    /// <summary>Raised after the next reposition; handlers are dropped after that.</summary>
    public event Action? Repositioned;

    /// <summary>Asks for a <see cref="Reposition"/> in the next layout pass.</summary>
    public bool RepositionSoon
    {
        get => soon;
        set
        {
            if (value && !soon) UILayout.Soon(this);
            soon = value;
        }
    }

    public void Reposition()
    {
        var cells = ChildList;
        var perRow = Columns > 0 ? Columns : Math.Max(cells.Count, 1);
        var boxes = new Rect[cells.Count];  // seen from the child's position
        var widths = new float[Math.Min(perRow, cells.Count)];
        var heights = new float[(cells.Count + perRow - 1) / perRow];
        for (var i = 0; i < cells.Count; i++)
        {
            var bounds = WidgetMath.Relative(Transform, cells[i].SceneObject);
            var size = new Vector2(bounds.Size.X, bounds.Size.Y) + Padding * 2;
            var center = bounds.Size == default ? default : bounds.Center - cells[i].LocalPosition;
            boxes[i] = Rect.FromCorners(new Vector2(center.X, center.Y) - size / 2, new Vector2(center.X, center.Y) + size / 2);
            widths[i % perRow] = Math.Max(widths[i % perRow], size.X);
            heights[i / perRow] = Math.Max(heights[i / perRow], size.Y);
        }

        var (share, cellShare) = (Pivot.Share(), CellPivot.Share());
        var corner = new Vector2(-widths.Sum() * share.X, heights.Sum() * (1 - share.Y));
        var place = corner;
        for (var i = 0; i < cells.Count; i++)
        {
            var (row, column) = Math.DivRem(i, perRow);
            if (column == 0 && row > 0) place = new Vector2(corner.X + widths.Skip(cells.Count - i).Sum() * (share.X == 0.5f ? 0.5f : 0), place.Y - heights[row - 1]);
            var room = new Vector2(widths[column], heights[row]) - boxes[i].Size;
            var min = new Vector2(place.X, place.Y - heights[row]) + room * cellShare;
            cells[i].LocalPosition = new Vector3(min - boxes[i].Min, cells[i].LocalPosition.Z);
            place.X += widths[column];
        }
        this.GetUpwards<ScrollView>()?.ContentChanged();
        var handlers = Repositioned;
        Repositioned = null;
        Guard.Run(handlers);
    }

    protected override void WhenCreated() => RepositionSoon = true;
}
