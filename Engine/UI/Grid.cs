namespace Engine;

/// <summary>Along a line first, then on to the next line: rows are filled from the left, columns from the top.</summary>
public enum GridFlow { Rows, Columns }

public enum Sorting { ChildOrder, Name }

/// <summary>Lays out its active children in cells of one size.</summary>
public sealed class Grid : SceneComponent
{
    [Authored] public float CellWidth { get; set; } = 100;
    [Authored] public float CellHeight { get; set; } = 100;

    /// <summary>Cells in a row, or in a column; 0 is a single line.</summary>
    [Authored] public int PerLine { get; set; }
    [Authored] public GridFlow Flow { get; set; }

    /// <summary>Which point of the whole grid lies on this object.</summary>
    [Authored] public Pivot Pivot { get; set; } = Pivot.TopLeft;
    [Authored] public Sorting Sorting { get; set; }

    /// <summary>Cells spring to their places; can be off for one call.</summary>
    [Authored] public bool Animated { get; set; }

    /// <summary>The children that take a cell, in their order.</summary>
    public List<Transform> ChildList => [];

    /// <summary>Closes the gap that a child leaves which is about to go or to hide.</summary>
    public void Remove(Transform child) { }

    public void Reposition() { }

    /// <summary>Asks for a <see cref="Reposition"/> in the next layout pass.</summary>
    public bool RepositionSoon { get; set; }
}
