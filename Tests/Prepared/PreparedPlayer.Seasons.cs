using Larkmoor.BackEnd;
using Larkmoor.Events;
using Larkmoor.Models;

namespace Larkmoor.Prepared;

/// <content>Seasons begin by themselves, and greet the player.</content>
public sealed partial record PreparedPlayer
{
    public bool HasSeasons { get; init; }

    [Preparation]
    private void KeepSeasonsAway()
    {
        if (HasSeasons) return;
        // Whose last run lies ahead begins no other.
        var never = new DateTime(8000, 1, 1).Ticks / TimeSpan.TicksPerMillisecond;
        string[] seasons = [SquirrelCampaignModel.Path, SnowballCampaignModel.Path, .. CurrentGameState.Instance.GetAllModelsInGroup<DataNode>("Campaigns").Select(static season => season.Name)];
        foreach (var season in seasons) CurrentGameState.Instance.GenericDataStorage.GetSafeData(season, static () => new GenericData<long>()).Data = never;
    }
}
