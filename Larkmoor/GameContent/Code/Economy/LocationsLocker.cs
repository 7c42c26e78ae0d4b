using Larkmoor.HiddenObject;
using Larkmoor.Models;
using Larkmoor.Quests;

namespace Larkmoor.Economy;

/// <summary>Closes a location until something is handed in, when the player has just reached certain stars there.</summary>
public sealed class LocationsLocker : IObserver
{
    /// <summary>The item that a location needs when it reaches exactly the stars.</summary>
    public sealed class LockLevel
    {
        public int Stars;
        public InventoryModel.Item Item = new();
    }

    // Every event of the game comes by here.
    public bool OnNotify(object? source, GameController.EventType type) =>
        type == GameController.EventType.HOCompleted && source is LocationModel location && Lock(location);

    /// <summary>Whether every search takes an item, for somebody with the player's stars there.</summary>
    public static bool LocksNow(LocationModel location) => LevelOf(location) is not null;

    private static LockLevel? LevelOf(LocationModel location)
    {
        var stars = UniversalController.Instance.HOSettings.GetCurrentSkillLevel(location.HOData.Points).Stars;
        return location.LockLevels.Find(level => level.Stars == stars);
    }

    private static bool Lock(LocationModel location)
    {
        if (LevelOf(location) is not { } level) return false;
        new LockLocationTask { Destination = location.GetFullPath(), InvItem = level.Item }.Execute();
        return true;
    }
}
