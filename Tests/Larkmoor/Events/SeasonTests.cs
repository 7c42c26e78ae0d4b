/*
 * Checks how intervals written with a nominal year are matched to real dates, and how a campaign
 * runs inside them. The first tests ask DateTimeIntervals directly, passing every time as
 * milliseconds. The last one drives SquirrelCampaignController through a game that Begin sets up,
 * moving the clock by Host.Step while the game is open and by Close between sessions. Its steps
 * build on each other, so a changed duration shifts all the dates after it.
 */
using Larkmoor.Events;

namespace Larkmoor.Tests;

/// <summary>Seasons come by the calendar, once in each of their intervals, and clean up after themselves.</summary>
public sealed class SeasonTests : EconomyTest
{
    /// <summary>
    /// Milliseconds count from the first day of year 1, as Ticks does, and not from 1970. From must
    /// keep the same unit, or no interval would match.
    /// </summary>
    private static long Ms(int year, int month, int day) => new DateTime(year, month, day).Ticks / TimeSpan.TicksPerMillisecond;
    private static DateTimeInterval From(DateTime start, DateTime end) => new() { Start = start.Ticks / TimeSpan.TicksPerMillisecond, End = end.Ticks / TimeSpan.TicksPerMillisecond };

    // As the town writes them: "21 to 01", "12-21 to 01-01" and a day of one year.
    private static readonly DateTimeInterval monthly = From(new(1, 1, 21), new(1, 1, 1)), yearly = From(new(4, 12, 21), new(4, 1, 10)), once = From(new(2026, 5, 1), new(2026, 5, 8));

    /// <summary>
    /// The start day is inside and the end day outside: January 31 counts, February 1 does not. The
    /// next start is strictly later than the date asked about, so January 21 itself gives February
    /// 21.
    /// </summary>
    [Theory]
    [InlineData(2026, 1, 21, true, 2026, 2, 21)]
    [InlineData(2026, 1, 31, true, 2026, 2, 21)]
    [InlineData(2026, 2, 1, false, 2026, 2, 21)]
    [InlineData(2090, 12, 31, true, 2091, 1, 21)]
    public void SomeComeEveryMonth(int year, int month, int day, bool inside, int nextYear, int nextMonth, int nextDay)
    {
        var dates = new DateTimeIntervals { Intervals = [monthly], DurationHours = 48 };
        Assert.Equal((inside, Ms(nextYear, nextMonth, nextDay)), (dates.GetInterval(Ms(year, month, day)) != -1, dates.GetNextIntervalStart(Ms(year, month, day))));
    }

    [Theory]
    [InlineData(2027, 1, 9, true)]
    [InlineData(2027, 1, 10, false)]
    [InlineData(2027, 12, 20, false)]
    [InlineData(2028, 12, 31, true)]
    public void OthersOverNewYear(int year, int month, int day, bool inside)
    {
        var dates = new DateTimeIntervals { Intervals = [once, yearly], DurationHours = 48 };
        Assert.Equal(inside, dates.GetInterval(Ms(year, month, day)) != -1);
        Assert.NotEqual(dates.GetInterval(Ms(2026, 12, 30)), dates.GetInterval(Ms(2027, 12, 30)));  // next year's is another one
        // The nearest start wins whatever its kind: from April 1 the single May 1 comes before
        // December 21. Once a single interval has passed, the answer is -1.
        Assert.Equal(Ms(2026, 5, 1), dates.GetNextIntervalStart(Ms(2026, 4, 1)));
        Assert.Equal(-1, new DateTimeIntervals { Intervals = [once] }.GetNextIntervalStart(Ms(2026, 6, 1)));
    }

    [Fact]
    public void WithoutAStartAndAnIntervalTheEndIsNow()
    {
        Host.DeviceTime = new DateTime(2026, 6, 1);
        Begin();
        Assert.InRange(new DateTimeIntervals { Intervals = [once], DurationHours = 48 }.GetCurrentIntervalEnd("Never") - TimeService.CurSystemTime, -60_000, 60_000);
    }

    /// <summary>
    /// The Start of 1728000000 ms is 20 days after the first day of year 1, so with End 0 this is
    /// the same "21 to 01" as in monthly.
    /// </summary>
    private static void Begin() => Begin(
        ("Items.Nut", """{ "$type": "Item", "MaxCountInInventory": -1 }"""),
        ("Campaigns.SquirrelCampaign", """
            { "$type": "SquirrelCampaign", "MinLevel": 1, "Item": { "ItemName": "Items.Nut" }, "Rewards": [{ "ItemName": "Items.Rope" }, { "ItemName": "Items.Lamp" }],
              "DateTimeIntervals": { "DurationHours": 72, "Intervals": [{ "Start": 1728000000, "End": 0 }] } }
            """));

    [Fact]
    public void ASeasonBeginsOnceRunsItsTimeAndLeavesItsChests()
    {
        Host.DeviceTime = new DateTime(2026, 5, 20);
        Begin();
        var squirrels = SquirrelCampaignController.Instance;
        Assert.Equal((false, true), (squirrels.CampaignActive, squirrels.NextCampaignDateTimeIntervalTimer is not null));
        // 25 hours lead from May 20 to one o'clock on May 21, just past the start.
        Host.Step(25, 3600);
        Assert.True(squirrels.CampaignActive);
        PlayerController.Instance.Inventory.AddInventoryItem("Items.Nut", 5, false);
        squirrels.AddReceivedReward(0);

        Close(TimeSpan.FromDays(1));
        Assert.True(SquirrelCampaignController.Instance.CampaignActive);
        // Now it is May 25, more than 72 hours after the start. The run is over, but its model and
        // the five nuts stay until the player is done with them.
        Close(TimeSpan.FromDays(3));
        squirrels = SquirrelCampaignController.Instance;
        Assert.Equal((false, true, 5), (squirrels.CampaignActive, squirrels.previousCampaignModel is not null, Held("Items.Nut")));
        Close(TimeSpan.FromDays(1));  // still within the days, but its run was there
        squirrels = SquirrelCampaignController.Instance;
        Assert.Equal((false, true), (squirrels.CampaignActive, squirrels.previousCampaignModel is not null));
        squirrels.AddReceivedReward(-1);
        Assert.Equal((true, 0), (squirrels.previousCampaignModel is null, Held("Items.Nut")));
        // This reaches June 25, over 72 hours after June 21. The campaign is still active, so its
        // time counts from when the game opens and not from the interval's start.
        Close(TimeSpan.FromDays(30));
        Assert.True(SquirrelCampaignController.Instance.CampaignActive);
    }
}
