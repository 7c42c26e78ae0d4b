using Larkmoor.Events;
using Larkmoor.Models;

namespace Larkmoor.Prepared;

/// <content>Seasons begin by themselves, and greet the player.</content>
public sealed partial record PreparedPlayer
{
    public bool HasSeasons { get; init; }

    /// <summary>Empties the calendar, which is not saved, whenever the game starts.</summary>
    private void KeepSeasonsAway()
    {
        if (HasSeasons) return;
        foreach (var season in CurrentGameState.Instance.GetAllModelsInGroup<DataNode>("Campaigns")) DatesOf(season)?.Intervals.Clear();
    }

    /// <summary>None for what is no season.</summary>
    public static DateTimeIntervals? DatesOf(DataNode season) => season switch
    {
        CampaignModel chests => chests.DateTimeIntervals,
        RoadCampaignModel road => road.DateTimeIntervals,
        OwlSettingsModel tower => tower.DateTimeIntervals,
        _ => null,
    };
}
