using System.Numerics;

namespace Engine;

/// <summary>Rows are filled from the left and follow downwards; columns are filled from the top and follow to the right.</summary>
public enum GridFlow { Rows, Columns }

/// <summary>Lays out its active children in cells of one size.</summary>
public sealed class Grid : SceneComponent, IArranger
{
    private const float CellStrength = 15;
    private readonly List<(Transform Cell, Vector3 To)> moving = [];
    private bool soon, arranged;

    [Authored] public float CellWidth { get; set; } = 100;
    [Authored] public float CellHeight { get; set; } = 100;

    /// <summary>Cells in a row, or in a column; 0 is a single line.</summary>
    [Authored] public int PerLine { get; set; }
    [Authored] public GridFlow Flow { get; set; }

    /// <summary>Which of the cells' places lies on this object: that of the first cell, the middle of all …</summary>
    [Authored] public Pivot Pivot { get; set; } = Pivot.TopLeft;
    [Authored] public Sorting Sorting { get; set; }

    /// <summary>Cells spring to their places; can be off for one call.</summary>
    [Authored] public bool Animated { get; set; }

    /// <summary>The children that take a cell, in their order.</summary>
    public List<Transform> ChildList => Cells.Of(Transform, Sorting);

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

    public void Reposition() => Arrange(ChildList);

    /// <summary>Closes the gap that a child leaves which is about to go or to hide.</summary>
    public void Remove(Transform child)
    {
        var cells = ChildList;
        if (cells.Remove(child)) Arrange(cells);
    }

    protected override void WhenCreated() => RepositionSoon = true;

    private protected override void EachAnimationStep()
    {
        for (var i = moving.Count - 1; i >= 0; i--)
        {
            var (cell, to) = moving[i];
            var there = !cell.SceneObject.Exists || cell.Parent != Transform;
            if (!there) cell.LocalPosition = Spring.Approach(cell.LocalPosition, to, CellStrength, Clock.RealDelta, out there);
            if (there) moving.RemoveAt(i);
        }
    }

    private void Arrange(List<Transform> cells)
    {
        var perLine = PerLine > 0 ? PerLine : Math.Max(cells.Count, 1);
        var (along, lines) = (Math.Min(cells.Count, perLine) - 1, (cells.Count - 1) / perLine);
        var (columns, rows) = Flow == GridFlow.Rows ? (along, lines) : (lines, along);
        var share = Pivot.Share();
        var start = new Vector2(-columns * CellWidth * share.X, rows * CellHeight * (1 - share.Y));
        moving.Clear();
        for (var i = 0; i < cells.Count; i++)
        {
            var (line, place) = Math.DivRem(i, perLine);
            var (column, row) = Flow == GridFlow.Rows ? (place, line) : (line, place);
            var to = new Vector3(start.X + column * CellWidth, start.Y - row * CellHeight, cells[i].LocalPosition.Z);
            if (Animated && arranged) moving.Add((cells[i], to));
            else cells[i].LocalPosition = to;
        }
        arranged = true;
        this.GetUpwards<ScrollView>()?.ContentChanged();
    }
}
