using Larkmoor.Events;
using Larkmoor.Models;

namespace Larkmoor.Tests;

/// <summary>The town's own seasons, as its calendar has them.</summary>
public sealed class SeasonCalendarTests() : VisitTest(player: new PreparedPlayer { HasSeasons = true })
{
    /// <summary>Each day has one season, whatever the year.</summary>
    [Theory]
    [InlineData(2026)]
    [InlineData(2028)]
    [InlineData(2090)]
    public void EveryDayHasItsSeason(int year)
    {
        var seasons = CurrentGameState.Instance.GetAllModelsInGroup<DataNode>("Campaigns").Select(static season => (season.Name, Dates: PreparedPlayer.DatesOf(season)!)).ToList();
        for (var day = new DateTime(year, 1, 1, 12, 0, 0); day.Year == year; day = day.AddDays(1))
        {
            var expected = day switch
            {
                { Day: <= 10 } => "OwlSettings",
                { Day: > 20, Month: 11 or 12 or 1 or 2 } => "SnowballCampaign",
                { Day: > 20 } => "SquirrelCampaign",
                { Month: >= 3 and <= 5 } => "BlossomRoad",
                { Month: >= 6 and <= 8 } => "SeasideRoad",
                { Month: >= 9 and <= 11 } => "HarvestRoad",
                _ => "LanternRoad",
            };
            var time = day.Ticks / TimeSpan.TicksPerMillisecond;
            Assert.Equal((day, expected), (day, string.Join(' ', seasons.Where(season => season.Dates.GetInterval(time) != -1).Select(static season => season.Name))));
        }
    }
}
