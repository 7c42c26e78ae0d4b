/*
 * Checks quest conditions about locations: wins, skill and unlocking. CompleteHOCondition keeps a
 * counter for each quest name in the location's win statistics, and its Init and OnNotify both
 * lead to the virtual Check. The two subclasses replace Check with a question of their own.
 * UnlockLocationCondition also listens for a different event and works on data that SetLinkedModel
 * has to supply first.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Quests;

/// <summary>Met by winning a location so many times. Only wins since the quest began count.</summary>
[TypeTag(nameof(CompleteHOCondition))]
[WrittenAs(@"(?<LocationPath>[\w.]+)(?: x(?<Count>\d+))?", "Locations.ReadingRoom x2")]
public class CompleteHOCondition : BasicQuestCondition
{
    [PathTo(typeof(LocationModel))] public string LocationPath = "";
    public int Count = 1;

    protected NPCData.KillStat Wins => UniversalController.Instance.HOStatistics.GetHOCompletionCount(LocationPath);
    protected LocationModel? Location => State.GetModel<LocationModel>(LocationPath);
    protected override IEnumerable<string> Words => [LocationPath];

    /// <summary>
    /// Starts the quest's counter at 0 and leaves one that is already there alone, so registering
    /// again after a restart loses no wins.
    /// </summary>
    public override void Register() => Wins.CustomCounters.TryAdd(HostName, 0);
    public override bool Init() => Check();
    public override string GetGUIType() => "CompleteHO";

    public override bool OnNotify(object? source, GameController.EventType etype) =>
        etype == GameController.EventType.HOCompleted && (source as LocationModel)?.GetFullPath() == LocationPath ? Check() : Completed;

    protected virtual bool Check()
    {
        // Makes sure that the counter exists, as the lookup below would throw without it. With
        // Count 2, a counter of 1 is not enough and 2 is.
        Register();
        return Completed = Wins.CustomCounters[HostName] >= Count;
    }

    /// <summary>
    /// Removes the counter however the quest ended. If the quest is registered again under the same
    /// name, it counts from 0.
    /// </summary>
    public override void OnQuestCompleted(bool completed) => Wins.CustomCounters.Remove(HostName);
    public override bool Simulate(SimulationContext context) => Location is { } location && ItemSearch.SimulateCompleteHO(location, null, context);
}

/// <summary>Met by knowing a location so well.</summary>
[TypeTag(nameof(LocationSkillLevelCondition))]
[WrittenAs(@"(?<LocationPath>[\w.]+)(?: x(?<SkillLevel>\d+))?", "Locations.ReadingRoom x1")]
public sealed class LocationSkillLevelCondition : CompleteHOCondition
{
    public int SkillLevel = 1;

    /// <summary>
    /// Gives 0 points when the path leads to no location.
    /// </summary>
    public int GetCurSkillPoints() => Location?.HOData.Points ?? 0;

    protected override bool Check()
    {
        // Called for the counter that it registers; its verdict on wins is replaced by the next
        // line.
        base.Check();
        // Compares stars, not points: the settings turn the points into a level, and with
        // SkillLevel 2 a level of one star does not do. A missing location never meets it, even if
        // 0 stars were asked for.
        return Completed = Location is not null && UniversalController.Instance.HOSettings.GetCurrentSkillLevel(GetCurSkillPoints()).Stars >= SkillLevel;
    }
}

/// <summary>Met when a location asks for nothing any more.</summary>
[TypeTag(nameof(UnlockLocationCondition))]
[WrittenAs(@"(?<LocationPath>[\w.]+)", "Locations.StarDome")]
public sealed class UnlockLocationCondition : CompleteHOCondition, IModelLink
{
    private LocationData? locationData;

    public string GetLinkPath() => LocationPath;
    /// <summary>
    /// Null for anything but a location; Check then leaves Completed as it is, and Simulate fails.
    /// </summary>
    public void SetLinkedModel(DataNode? model) => locationData = (model as LocationModel)?.LocationData;

    protected override bool Check() => locationData is null ? Completed : Completed = locationData.GetItemsNeeded().Count == 0;

    public override bool OnNotify(object? source, GameController.EventType etype) =>
        etype == GameController.EventType.LocationUnlocked ? Completed = (source as LocationModel)?.GetFullPath() == LocationPath : Completed;

    public override bool Simulate(SimulationContext context)
    {
        if (locationData is null) return false;
        var (search, needed) = (new ItemSearch(context), locationData.GetItemsNeeded());
        Completed = true;
        // Uses &= without stopping early, so each needed item is searched for even after one could
        // not be found.
        foreach (var item in needed) Completed &= search.SimulateFindItem(item);
        if (!Completed) return false;
        // Reached only when all the items were found, so a failed attempt takes nothing. Clearing
        // the needs afterwards makes a later Check find a count of 0.
        search.Take(needed, ResourceAnalytics.ItemSpentType.Unlock);
        locationData.ClearItemsNeeded();
        return true;
    }
}
