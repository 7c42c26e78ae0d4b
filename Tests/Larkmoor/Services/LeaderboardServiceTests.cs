/*
 * Checks leaderboards as players see them: three players send scores, time is moved on, and the
 * boards are read back as short texts made by Names. The endings of the board names tell lasting,
 * daily and weekly lists apart. Two tests use the shared services and move time with Wait; the
 * last starts hosts of its own, one after another on the same folder, to let a period end between
 * two runs.
 */
using System.Net;
using Larkmoor.Prepared;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>The order of the boards, their days and weeks, and who is told of having won.</summary>
public sealed class LeaderboardServiceTests : ServicesTest
{
    /// <summary>
    /// Random digits give each test boards of its own, so scores from other tests cannot shift the
    /// positions.
    /// </summary>
    private readonly string place = $"Place{Guid.NewGuid():N}"[..12];
    private readonly OtherPlayer ann, ben, eve;

    private string Total => place + "_Leaderboard";
    private string Daily => Total + "_Daily";
    private string Weekly => Total + "_Weekly";

    /// <summary>A list on which only one player stands.</summary>
    private string Alone => $"Lonely{Daily}";

    public LeaderboardServiceTests() => (ann, ben, eve) = (Join("Ann"), Join("Ben"), Join("Eve"));

    private OtherPlayer Join(string name) => OtherPlayer.Join(Services.Games.ServicesAddress, $"{name}{Guid.NewGuid():N}"[..16]);

    private void Wait(TimeSpan time)
    {
        // The step has to follow the new time, so that the host acts on it before the test goes
        // on.
        Host.DeviceTime += time;
        Host.Step();
    }

    /// <summary>
    /// Writes position, three letters and value: "0Eve900" is Eve in first place with 900. An empty
    /// board gives an empty text, while a refused one, which is null, fails here.
    /// </summary>
    private static string Names(Leaderboard? board) => string.Join(' ', board!.Rows.Select(static row => $"{row.Position}{row.Name![..3]}{row.Value}"));

    [Fact]
    public void HigherIsFirstAndAmongEqualsTheEarlier()
    {
        Assert.True(ann.Score(Total, 500));
        // Without this second the two scores of 500 could carry the same time, and nothing would
        // put Ann before Ben.
        Wait(TimeSpan.FromSeconds(1));
        Assert.True(ben.Score(Total, 500));
        Assert.True(eve.Score(Total, 900));
        Assert.Equal("0Eve900 1Ann500 2Ben500", Names(ann.Ask(new ReadLeaderboard(Total, 0, 10))));
        // Two rows around Ben, who is last at position 2, can only be his own and the one above.
        Assert.Equal("1Ann500 2Ben500", Names(ben.Ask(new ReadLeaderboardAround(Total, 2))));
        ben.AddByCode(eve.Code);
        // Positions are counted among the friends alone: Ben moves from 2 to 1, as Ann is left
        // out.
        Assert.Equal("0Eve900 1Ben500", Names(ben.Ask(new ReadLeaderboard(Total, 0, 10, OnlyFriends: true))));
        using var new1 = Join("New");
        Assert.Empty(new1.Ask(new ReadLeaderboardAround(Total, 10))!.Rows);
        // A banned player vanishes from the board and the others close up, so Ann moves from 1 to
        // 0.
        Services.BackEnd.Accounts.Ban(eve.Id, true);
        Assert.Equal("0Ann500 1Ben500", Names(ann.Ask(new ReadLeaderboard(Total, 0, 10))));
        Services.BackEnd.Accounts.Ban(eve.Id, false);

        Assert.False(ann.Score(Total, -1));
        // A name that is no board gives null, not an empty list; so does asking for 101 rows.
        Assert.Null(ann.Ask(new ReadLeaderboard("BanFromChat", 0, 10)));
        Assert.Null(ann.Ask(new ReadLeaderboard(Total, 0, 101)));
    }

    [Fact]
    public void DaysAndWeeksEndAndTellTheirWinnersOnce()
    {
        Host.DeviceTime = new DateTime(2031, 5, 14, 22, 0, 0);  // a Wednesday
        Host.Step();
        foreach (var player in (OtherPlayer[])[ann, ben, eve]) player.Return();
        ann.Score(Daily, 300);
        ben.Score(Daily, 200);
        ben.Score(Weekly, 200);
        eve.Score(Weekly, 100);
        eve.Score(Alone, 900);
        // Wednesday 22:00 becomes Thursday 01:00: the day is over, and the week goes on.
        Wait(TimeSpan.FromHours(3));  // past midnight
        Assert.Equal("", Names(ann.Ask(new ReadLeaderboard(Daily, 0, 10))));
        Assert.Equal("0Ann300 1Ben200", Names(ann.Ask(new ReadLeaderboard(Daily, 0, 10, Previous: true))));
        Assert.Equal("0Ben200 1Eve100", Names(ann.Ask(new ReadLeaderboard(Weekly, 0, 10))));
        Assert.Equal(Daily, Assert.Single(ann.Messages).Text.GetProperty("LeaderboardName").GetString());
        // Eve led a list on which she stood alone and gets no message, nor does Ben for his second
        // place.
        Assert.Equal(("0Eve900", 0, 0), (Names(eve.Ask(new ReadLeaderboard(Alone, 0, 10, Previous: true))), ben.Messages.Count, eve.Messages.Count));

        // Leads from Thursday to Saturday of the next week. The weekly board has ended on the way,
        // with Ben's 200 before Eve's 100.
        Wait(TimeSpan.FromDays(9));  // nobody was there on Monday
        ben.Return();
        Assert.Equal(Weekly, Assert.Single(ben.Messages).Text.GetProperty("LeaderboardName").GetString());
        Assert.Single(ben.Messages);
        // Previous reaches back one day only, to a Friday on which nobody scored; Wednesday's list
        // is out of reach.
        Assert.Equal("", Names(ben.Ask(new ReadLeaderboard(Daily, 0, 10, Previous: true))));
    }

    /// <summary>A game's own host is mostly off at midnight.</summary>
    [Fact]
    public async Task AWeekEndsAlsoWhileTheHostIsOff()
    {
        var folder = Directory.CreateTempSubdirectory("weeks-").FullName;
        var (now, options) = (new DateTime(2031, 5, 18, 22, 0, 0, DateTimeKind.Utc), new ServicesOptions { Folder = folder });  // a Sunday
        OtherPlayer? winner = null;
        // The first run plays, the second finds day and week over, and the third shows that
        // another start does not tell the winner again.
        for (var run = 0; run < 3; run++)
        {
            await using var host = ServicesHost.Start(options);
            host.Clock = () => now;
            await host.Started;
            // Later runs keep the port that the first one got, since the winner goes on using the
            // same address.
            options = options with { Address = new IPEndPoint(IPAddress.Loopback, new Uri(host.Games.ServicesAddress).Port) };
            if (run == 0)
            {
                winner = OtherPlayer.Join(host.Games.ServicesAddress, "Ann");
                winner.Score(Daily, 100);
                winner.Score(Weekly, 100);
                // A second player is needed on both boards, since a list with only one tells
                // nobody of a win.
                using var second = OtherPlayer.Join(host.Games.ServicesAddress, "Ben");
                second.Score(Daily, 50);
                second.Score(Weekly, 50);
                // Sunday 22:00 becomes Monday 10:00, which ends the day and the week at once.
                now += TimeSpan.FromHours(12);
                continue;
            }
            winner!.Return();
            Assert.Equal(("", ""), (Names(winner.Ask(new ReadLeaderboard(Daily, 0, 10))), Names(winner.Ask(new ReadLeaderboard(Weekly, 0, 10)))));
            Assert.Equal(("0Ann100 1Ben50", "0Ann100 1Ben50"), (Names(winner.Ask(new ReadLeaderboard(Daily, 0, 10, Previous: true))), Names(winner.Ask(new ReadLeaderboard(Weekly, 0, 10, Previous: true)))));
            // One message for the day and one for the week. Nothing forgets them between the runs,
            // so the number stays 2.
            Assert.Equal(2, winner.Messages.Count);
        }
        winner!.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
