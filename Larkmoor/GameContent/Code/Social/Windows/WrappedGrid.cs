namespace Larkmoor.Social;

/// <summary>Cells side by side in the rows of a <see cref="RowList"/>, however many entries there are. Only those in view exist; they are filled anew for others.</summary>
public sealed class WrappedGrid : SceneComponent
{
    public SceneObject? cell;
    public int perLine = 4, cellWidth = 100;

    private readonly List<SceneObject> shown = [];
    private RowList rows = null!;
    private Action<SceneObject, int>? fill;
    private int count;

    /// <summary>Shows a list from its top.</summary>
    public void Init<T>(List<T> entries, Action<SceneObject, T> show)
    {
        UpdateElements(entries, show);
        rows.Get<ScrollView>()!.ResetPosition();
    }

    /// <summary>Shows a changed list, as far down as before.</summary>
    public void UpdateElements<T>(List<T> entries, Action<SceneObject, T> show)
    {
        (fill, count) = ((cell, i) => show(cell, entries[i]), entries.Count);
        rows.Count = (count + perLine - 1) / perLine;
    }

    public void DeInit()
    {
        (fill, count) = (null, 0);
        rows.Count = 0;
    }

    /// <summary>The components of a kind in the cells that exist just now.</summary>
    public IReadOnlyList<T> Alive<T>() where T : class
    {
        var alive = new List<T>();
        for (var i = 0; i < rows.Count; i++) rows[i]?.AllBelow(alive);
        return alive;
    }

    protected override void WhenCreated()
    {
        rows = this.Get<RowList>()!;
        var row = new SceneObject("Row", SceneObject) { Active = false };
        for (var i = 0; i < perLine; i++) SceneObject.Copy(cell!, row).Transform.LocalPosition = new Vector3((i - (perLine - 1) / 2f) * cellWidth, 0, 0);
        rows.Row = row;
        rows.RowShown += ShowRow;
    }

    private void ShowRow(SceneObject row, int index)
    {
        for (var i = 0; i < perLine; i++)
        {
            var (item, entry) = (row.Transform[i].SceneObject, index * perLine + i);
            item.Active = entry < count;
            if (entry < count) fill?.Invoke(item, entry);
        }
    }
}
