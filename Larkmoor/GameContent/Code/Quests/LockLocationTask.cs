/*
 * Writes InvItem into the needed items of the location found by Destination; Execute returns true
 * even when there is no such location.
 */
using Larkmoor.Models;

namespace Larkmoor.Quests;

/// <summary>Closes a location until an item is handed in.</summary>
public sealed class LockLocationTask
{
    [PathTo(typeof(LocationModel))] public string Destination = "";
    public InventoryModel.Item InvItem = new();

    public bool Execute()
    {
        LockLocation(CurrentGameState.Instance.GetModel<LocationModel>(Destination));
        return true;
    }

    /// <summary>What the location already asks for stays as it is.</summary>
    public void LockLocation(LocationModel? location)
    {
        if (location is null) return;
        var needed = new InventoryModel.Item(InvItem) { TriesPercentage = 1 };
        // If InvItem asks for 5, a location without an entry gets one of 5, an entry with count 0
        // is raised to 5, and an entry asking for 3 keeps its 3.
        if (location.LocationData.FindItemNeeded(InvItem.ItemName) is not { } known) location.LocationData.AddItemNeeded(needed);
        else if (known.Count == 0) (known.Count, known.TriesPercentage) = (needed.Count, needed.TriesPercentage);
    }

    public bool ContainsText(string text) =>
        Destination.Contains(text, StringComparison.OrdinalIgnoreCase) || InvItem.ItemName.Contains(text, StringComparison.OrdinalIgnoreCase);
}
