namespace Engine;

public enum Sorting { ChildOrder, Name }

internal static class Cells
{
    /// <summary>The children that take a cell: those that are switched on.</summary>
    internal static List<Transform> Of(Transform parent, Sorting sorting)
    {
        var cells = new List<Transform>(parent.ChildCount);
        for (var i = 0; i < parent.ChildCount; i++)
            if (parent[i].SceneObject is { Active: true, Exists: true }) cells.Add(parent[i]);
        if (sorting == Sorting.Name) cells = [.. cells.OrderBy(c => c.SceneObject.Name, StringComparer.Ordinal)];
        return cells;
    }
}
