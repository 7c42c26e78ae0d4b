using System.Globalization;

namespace Larkmoor.Tests;

/// <summary>The game as people play it, with a night between the evenings.</summary>
public sealed class MonthTests : EveningsTest
{
    [Fact]
    public void ThreeEveningsLeadIntoTheSecondChapter()
    {
        for (var i = 0; i < 3; i++) PlayAnEvening();
        Assert.InRange(Ledger.Levels[5].Hours, 0.6, 1.3);
    }
}

/// <summary>Until the story is told, for whoever names a file for the ledger in <c>MONTH</c>.</summary>
public sealed class WholeMonthTests : EveningsTest
{
    private const int MostEvenings = 40;
    private static readonly string? file = Environment.GetEnvironmentVariable("MONTH");

    public WholeMonthTests() => (Ledger, Seed) = (new(file), int.Parse(Environment.GetEnvironmentVariable("MONTH_SEED") ?? "1", CultureInfo.InvariantCulture));

    [Fact]
    public void TheStoryIsToldWithinTheMonth()
    {
        if (file is null) Assert.Skip("It is asked for by MONTH.");
        while (!Ledger.Quests.ContainsKey("TownMeeting") && Ledger.Evening < MostEvenings) PlayAnEvening();
        Ledger.Sum();
        Assert.Contains("TownMeeting", Ledger.Quests.Keys);
        Assert.InRange(Ledger.Levels[15].Hours, 6, 9);
        Assert.InRange(Ledger.Levels[30].Hours, 22, 32);
        Assert.DoesNotContain(Ledger.Story.SkipLast(1), static evening => evening.Value.Quests < 2);
        Assert.DoesNotContain(Ledger.ShortEvenings, static evening => evening.Value < 50);
    }
}
