/*
 * Plays cups through the host and checks the numbers that come back. The constructor empties the
 * tournaments on the host that the tests share and sets three players up, Ann and Ben with a guild
 * each and Cat with none. A test then moves the clock with Wait, sends cups with Add and asks with
 * Place; both turn the JSON answer into a short string to compare.
 */
using System.Text.Json;
using Larkmoor.Prepared;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>Cups of players and guilds, over weeks in which the host may have been off.</summary>
public sealed class TournamentServiceTests : ServicesTest
{
    private static readonly DateTime thursday = new(2031, 6, 5, 0, 0, 0, DateTimeKind.Utc);

    private readonly OtherPlayer ann, ben, cat;
    private readonly string first, second;

    public TournamentServiceTests()
    {
        Services.Database.Run("DELETE FROM tournaments");
        Services.Database.Run("UPDATE guilds SET rating = 0");
        (ann, ben, cat) = (Join("Ann"), Join("Ben"), Join("Cat"));
        (first, second) = (ann.Found($"One {Guid.NewGuid():N}"[..20]), ben.Found($"Two {Guid.NewGuid():N}"[..20]));
    }

    private OtherPlayer Join(string name) => OtherPlayer.Join(Services.Games.ServicesAddress, $"{name}{Guid.NewGuid():N}"[..16]);

    /// <summary>
    /// The hours count from thursday and not from the last call, so Wait(2) after Wait(1) is one
    /// hour on, and a smaller number turns the clock back.
    /// </summary>
    private void Wait(int hours)
    {
        Host.DeviceTime = thursday.AddHours(hours);
        foreach (var player in new[] { ann, ben, cat }) player.Return();
    }

    /// <summary>
    /// Joins the numbers in the order of the answer: "16 7" is 16 cups of the guild and 7 of the
    /// player, with -1 for a player without a guild. A null answer becomes "refused".
    /// </summary>
    private static string Add(OtherPlayer player, int cups, string? booking = null, string? data = null) =>
        player.Run(new AddPersonalGuildRatingWithData(new() { Rating = cups, Data = data, Booking = booking })) is not { } answer ? "refused"
            : string.Join(' ', JsonElement.Parse(answer).EnumerateObject().Select(static p => p.Value.GetInt32()));

    private static string Place(OtherPlayer player, string guild) =>
        player.Run(new GetPlaceInLastTournamentAzureV8(guild)) is { } answer ? string.Join(' ', JsonElement.Parse(answer).EnumerateObject().Select(static p => p.Value.GetInt32())) : "none";

    [Fact]
    public void CupsCountOnceAndOnlyWhileThereIsATournament()
    {
        Wait(-1);
        Assert.Equal("refused", Add(ann, 5));
        Wait(0);
        // The second "a" repeats a booking and adds nothing, so 7 more make 12 and not 17.
        Assert.Equal(["5 5", "5 5", "12 12", "refused", "refused"], [Add(ann, 5, "a"), Add(ann, 5, "a"), Add(ann, 7, "b", "done"), Add(ann, 0), Add(ann, 1001)]);
        Assert.Equal("-1 3", Add(cat, 3));
        Assert.Equal(0, cat.Join(first));
        // Cat's 3 from before she joined stay her own: the guild goes from 12 to 16, she from 3 to
        // 7.
        Assert.Equal(["16 7", "17 13"], [Add(cat, 4), Add(ann, 1)]);
        Assert.Contains("\"done\"", ann.Run(new GetPlayerGuildRating(ann.Id)));
        Assert.DoesNotContain("done", ben.Run(new GetPlayerGuildRating(ann.Id)));
    }

    [Fact]
    public void PlacesAreThoseOfTheEndWheneverSomebodyAsks()
    {
        Wait(1);
        Add(ben, 10);
        Wait(2);
        Add(ann, 10);  // as many, but later
        Wait(5 * 24);  // nobody has called since
        Assert.Equal(0, cat.Join(second));
        // Places count from 0. Cat joined after the end, and Ann asks for a guild that is not
        // hers.
        Assert.Equal(["1 10 1", "0 10 1", "none", "none"], [Place(ann, first), Place(ben, second), Place(cat, second), Place(ann, second)]);

        Wait(7 * 24);
        Assert.Equal(("none", true), (Place(ann, first), ann.Refusal is not null));  // too late for its prize
        Assert.Equal("3 3", Add(ann, 3));  // at nothing again
        Wait(25 * 24);  // two whole tournaments later, in which nobody played
        Assert.Equal("-1 0 1", Place(ann, first));
    }

    [Fact]
    public void AClockThatWasAheadHoldsUpNoTournament()
    {
        Wait(200 * 24);
        Add(ann, 9);
        Place(ann, first);
        Wait(1);
        // The 9 cups from day 200 must not show, or this would be "12 12".
        Assert.Equal("3 3", Add(ann, 3));
        Wait(5 * 24);
        Assert.Equal("0 3 1", Place(ann, first));
        Wait(7 * 24);
        Assert.Equal("2 2", Add(ann, 2));
    }
}
