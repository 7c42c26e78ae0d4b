namespace Larkmoor.MiniGames.Pairs;

/// <summary>The shapes of all pictures that are still in play.</summary>
public sealed class PolygonsController : MonoBehaviourEx
{
    private readonly List<MeshColliderToPolygonsAdapter> items = [];
    private bool isDrawn;

    public void AddItem(MeshColliderToPolygonsAdapter shape) => items.Add(shape);

    public void RemoveItem(MeshColliderToPolygonsAdapter shape)
    {
        shape.DrawLines(false);
        items.Remove(shape);
    }

    /// <summary>Shows developers what the game measures, and hides it again.</summary>
    public void DrawLines()
    {
        isDrawn = !isDrawn;
        foreach (var shape in items) shape.DrawLines(isDrawn);
    }
}
