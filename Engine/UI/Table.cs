using System.Numerics;

namespace Engine;

/// <summary>Lays out its active children in rows and columns as large as their widgets.</summary>
public sealed class Table : SceneComponent
{
    /// <summary>Cells in a row; 0 is one row.</summary>
    [Authored] public int Columns { get; set; }
    [Authored] public Vector2 Padding { get; set; }
    [Authored] public Sorting Sorting { get; set; }

    public List<Transform> ChildList => [];

    /// <summary>Raised after the next reposition; handlers are dropped after that.</summary>
    public event Action? Repositioned { add { } remove { } }

    public void Reposition() { }

    /// <summary>Asks for a <see cref="Reposition"/> in the next layout pass.</summary>
    public bool RepositionSoon { get; set; }
}
