namespace Larkmoor.UI;

/// <summary>Which rows of a list are selected: one, or with shift also a range.</summary>
public sealed class GUILayoutx : MonoBehaviourEx
{
    public delegate void DoubleClickCallback(int index);

    /// <summary>Whether several rows can be selected at once.</summary>
    public bool multiple;

    private bool[] selected = [];

    public event DoubleClickCallback? OnDoubleClick;
    public event Action? OnSelectionChanged;

    public IReadOnlyList<bool> Selected => selected;

    /// <summary>The selected row, of several the last; -1 for none.</summary>
    public int Selection => Array.LastIndexOf(selected, true);

    /// <summary>Begins anew with so many rows.</summary>
    public void SelectionList(int rows) => selected = new bool[rows];

    /// <param name="range">Everything between the last selected row and this one, as with the shift key held.</param>
    public void Press(int row, bool range)
    {
        var anchor = multiple && range && Selection is >= 0 and var last ? last : row;
        Array.Clear(selected);
        for (var i = Math.Min(anchor, row); i <= Math.Max(anchor, row); i++) selected[i] = true;
        OnSelectionChanged?.Invoke();
    }

    /// <summary>Ends the selection after a press beside the rows. Where only one row can be selected, it stays so.</summary>
    public void PressOutside()
    {
        if (!multiple) return;
        Array.Clear(selected);
        OnSelectionChanged?.Invoke();
    }

    public void DoubleClick(int row) => OnDoubleClick?.Invoke(row);
}
