/*
 * Changes what locations demand, whether the player's level matters there, what was counted and
 * how the next rounds are played; the last task locks a furniture slot. SetIgnoreLevelTask
 * executes on a linked model, while the others work from the path or slot link they hold. When a
 * location is not found, the mode tasks return false, but the unlocking and level tasks pass
 * without effect. The mode tasks all write ModeLifeTime in the location's HOData, so the one that
 * runs last decides it.
 */
using Larkmoor.Economy;
using Larkmoor.Cottage;
using Larkmoor.HiddenObject;
using Larkmoor.Map;
using Larkmoor.MiniGames;
using Larkmoor.Models;

namespace Larkmoor.Quests;

/// <summary>A location asks for nothing any more.</summary>
[TypeTag(nameof(UnlockLocationTask))]
[WrittenAs(@"(?<Destination>[\w.]+)", "Locations.StarDome")]
public sealed class UnlockLocationTask : BasicQuestTask
{
    [PathTo(typeof(LocationModel))] public string Destination = "";

    protected override IEnumerable<string> Words => [Destination];

    public override bool Execute()
    {
        LocationAt(Destination)?.LocationData.ClearItemsNeeded();
        return true;
    }
}

/// <summary>A location opens whatever the player's level.</summary>
[TypeTag(nameof(SetIgnoreLevelTask))]
[WrittenAs(@"(?<Location>[\w.]+)", "Locations.StarDome")]
public sealed class SetIgnoreLevelTask : BasicQuestTask, IModelLink
{
    [PathTo(typeof(LocationModel))] public string Location = "";
    public bool Ignore = true;
    private LocationModel? location;

    protected override IEnumerable<string> Words => [Location];
    public string GetLinkPath() => Location;
    public void SetLinkedModel(DataNode? model) => location = model as LocationModel;

    public override bool Execute()
    {
        if (location is null) return true;
        location.LocationData.IgnoreLevel = Ignore;
        // A simulation changes the data alone and leaves the map as it is. The location may also
        // lie in no sector, hence the null check.
        if (!GameController.IsSimulation) MapController.FindMapSectorContainingLocation(location)?.UpdateLockState();
        return true;
    }

    public override bool Simulate(SimulationContext context)
    {
        // Execute reads only the field, so the lookup has to come first; it replaces whatever was
        // linked before.
        location = LocationAt(Location);
        return Execute();
    }
}

/// <summary>What has been counted in a location for the quest begins anew.</summary>
[TypeTag(nameof(ResetHOStatsTask))]
[WrittenAs(@"(?<LocationPath>[\w.]+)", "Locations.ReadingRoom")]
public class ResetHOStatsTask : BasicQuestTask
{
    [PathTo(typeof(LocationModel))] public string LocationPath = "";
    private QuestModel? host;

    protected override IEnumerable<string> Words => [LocationPath];
    /// <summary>
    /// Has to come before Execute, which uses the quest's name as the key of the counter to drop.
    /// </summary>
    public override void LinkWithHost(QuestModel quest) => host = quest;

    public override bool Execute()
    {
        var wins = UniversalController.Instance.HOStatistics.GetHOCompletionCount(LocationPath);
        // The relative count is kept for the location, so whoever else reads it starts from 0 too.
        // Of the custom counters, only the one under the host's name goes.
        wins.Relative = 0;
        wins.CustomCounters.Remove(host?.Name ?? "");
        return true;
    }
}

/// <summary>The next search in a location is of a new kind.</summary>
[TypeTag(nameof(ResetHOModeTask))]
[WrittenAs(@"(?<LocationPath>[\w.]+)", "Locations.ReadingRoom")]
public sealed class ResetHOModeTask : ResetHOStatsTask
{
    /// <summary>
    /// Replaces the inherited reset entirely: the counted wins stay, and only the life time of the
    /// mode drops to 0.
    /// </summary>
    public override bool Execute()
    {
        if (LocationAt(LocationPath) is not { } location) return false;
        location.HOData.ModeLifeTime = 0;
        return true;
    }
}

/// <summary>Makes a location play its next rounds in a mode; an empty one leaves the choice to the location.</summary>
[TypeTag(nameof(SetHOModeTask))]
[WrittenAs(@"(?<LocationPath>[\w.]+)(?: x(?<ModeLifeTime>\d+))?", "Locations.ReadingRoom x3 as Night")]
public sealed class SetHOModeTask : BasicQuestTask
{
    [PathTo(typeof(LocationModel))] public string LocationPath = "";
    public SceneAndGUIModifier HOMode = new();

    /// <summary>In won rounds.</summary>
    public int ModeLifeTime = 1;
    public int InActiveObjectsInScene = -1;

    protected override IEnumerable<string> Words => [LocationPath];

    /// <summary>The location gets a copy: it changes its mode as it needs.</summary>
    public override bool Execute()
    {
        if (LocationAt(LocationPath) is not { } location) return false;
        // An empty HOMode gives GenerateHO true and CurrentMode null; a filled one gives false and
        // a copy. The life time and the inactive objects are written either way, so values from an
        // earlier mode do not linger.
        var data = location.HOData;
        (data.GenerateHO, data.CurrentMode) = (HOMode.IsEmpty, HOMode.IsEmpty ? null : new(HOMode));
        (data.ModeLifeTime, data.InActiveObjectsInScene) = (ModeLifeTime, InActiveObjectsInScene);
        return true;
    }

    public override object Clone()
    {
        var clone = (SetHOModeTask)base.Clone();
        // Without this step both tasks would share one mode object, and a change to one would show
        // in the other.
        clone.HOMode = new(HOMode);
        return clone;
    }
}

/// <summary>Chooses the tower of the next games of mahjong.</summary>
[TypeTag(nameof(SetMahjongModeTask))]
public sealed class SetMahjongModeTask : BasicQuestTask
{
    [PathTo(typeof(LocationModel))] public string LocationPath = "";
    public int ModeLifeTime = 1;
    public string Layout = "";
    public bool IsMahjongNightMode;

    protected override IEnumerable<string> Words => [LocationPath];

    public override bool Execute()
    {
        // GenerateHO and CurrentMode are left alone here, unlike in SetHOModeTask.
        if (LocationAt(LocationPath) is not { } location) return false;
        (location.HOData.ModeLifeTime, location.HOData.Layout, location.HOData.IsMahjongNightMode) = (ModeLifeTime, Layout, IsMahjongNightMode);
        return true;
    }
}

/// <summary>Takes a place for furniture away again.</summary>
[TypeTag(nameof(RemovePlayerRoomSlotTask))]
[WrittenAs(@"(?<SlotLink>.+)", "PlayerRooms.Parlour.Windowsill")]
public sealed class RemovePlayerRoomSlotTask : BasicQuestTask, IPlayerRoomSlot
{
    public SlotLink SlotLink = new();

    protected override IEnumerable<string> Words => [SlotLink.RoomPath, SlotLink.SlotName];
    public SlotLink GetSlotLink() => SlotLink;

    public override bool Execute()
    {
        // Locks the slot and clears its active item together, so that a locked place names no
        // furniture. A slot that is not found or has no data is passed over, and the task still
        // returns true.
        if (PlayerRoomController.Instance.GetSlotInRoom(SlotLink.RoomPath, SlotLink.SlotName)?.Data is { } data) (data.IsUnlocked, data.ActiveItem) = (false, "");
        return true;
    }

    public override object Clone()
    {
        var clone = (RemovePlayerRoomSlotTask)base.Clone();
        // The link is an object too, so the clone gets its own.
        clone.SlotLink = SlotLink.Clone();
        return clone;
    }
}
