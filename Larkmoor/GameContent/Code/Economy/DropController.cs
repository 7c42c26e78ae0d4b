namespace Larkmoor;

/// <summary>Hands rewards to the player.</summary>
public sealed class DropController : BaseLogicController
{
    private static DropController? instance;

    public static DropController Instance => instance ??= new DropController();
    public static bool IsExists => instance is not null;

    /// <summary>Gives an item, or adds to a balance.</summary>
    /// <param name="originID">Tells more about the origin.</param>
    /// <param name="showManually">Whether whoever gives it decides when it is seen.</param>
    public void AddAndShowDrop(string itemPath, int count, ResourceAnalytics.ItemType origin, string originID, bool showManually)
    {
        if (PlayerController.IsItemResource(itemPath)) PlayerController.Instance.AddResourceByItem(new InventoryModel.Item(itemPath, count));
        else PlayerController.Instance.Inventory.AddInventoryItem(itemPath, count, false);
    }

    /// <summary>Lets an icon fly that stands for nothing to be given.</summary>
    public void ShowRuntimeDrop(string itemPath, int count) { }

    protected override void InternalDispose() => instance = null;
}
