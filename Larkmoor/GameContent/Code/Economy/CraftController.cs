using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>Things are made of others.</summary>
/// <remarks>Stand-in: it only knows from which level on.</remarks>
public static class CraftController
{
    public static int RequiredPlayerLevel => GameController.Instance.GameSettings!.CraftPlayerLevel;
    public static bool IsCraftAvailable => PlayerController.Instance.PlayerInfo.Level >= RequiredPlayerLevel;
    public static bool CanCraftItem(string path) => false;

    /// <summary>Leads to the recipe that makes an item.</summary>
    public static void ShowRecipe(InventoryModel.Item item) { }
}
