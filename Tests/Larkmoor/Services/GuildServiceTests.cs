/*
 * Exercises the guild calls through players connected to the running services. The constructor
 * gives each test a fresh guild with a leader, a co-leader and a plain member, and leaves a
 * stranger outside. The tests send calls through these players and judge by the answers, by
 * Refusal, by the inboxes and by the guild as a member sees it. The theory tries one deed per role
 * by way of Do, while the facts tell longer stories in which each step builds on the one before.
 */
using System.Text.Json;
using Larkmoor.Prepared;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>Who may do what in a guild, and what happens when people go.</summary>
public sealed class GuildServiceTests : ServicesTest
{
    private readonly OtherPlayer leader, second, member, stranger;
    /// <summary>
    /// The cut at 20 leaves "Larks " and 14 hex digits, so that guilds of other tests do not turn
    /// up in the name checks and searches below.
    /// </summary>
    private readonly string guild, name = $"Larks {Guid.NewGuid():N}"[..20];

    public GuildServiceTests()
    {
        (leader, second, member, stranger) = (Join("Lea"), Join("Sec"), Join("Mem"), Join("Str"));
        guild = leader.Found(name);
        // A minute passes before each join, so that no two people enter at the same time. The
        // member comes before the co-leader, and the expected member lists count on that.
        Host.DeviceTime += TimeSpan.FromMinutes(1);
        Host.Step();
        Assert.Equal(0, member.Join(guild));
        Host.DeviceTime += TimeSpan.FromMinutes(1);
        Host.Step();
        Assert.Equal(0, second.Join(guild));
        Assert.Equal("true", leader.Run(new CustomSetGuildCoAdminAzure(second.Id)));
    }

    private OtherPlayer Join(string name) => OtherPlayer.Join(Services.Games.ServicesAddress, $"{name}{Guid.NewGuid():N}"[..16]);
    /// <summary>
    /// Three letters are enough to tell people apart, since Join puts the role's short name before
    /// the random digits.
    /// </summary>
    private string Members() => string.Join(' ', (leader.Guild.GuildMembers ?? []).Select(static m => m.Name[..3]));

    /// <summary>For each role whether it is allowed: leader, co-leader, member, outsider.</summary>
    [Theory]
    [InlineData("edit", true, false, false, false)]
    [InlineData("kick", true, true, false, false)]
    [InlineData("appoint", true, false, false, false)]
    [InlineData("hand over", true, false, false, false)]
    [InlineData("accept", true, true, false, false)]
    [InlineData("found", false, false, false, true)]
    [InlineData("leave", true, true, true, false)]
    [InlineData("invite", true, true, true, false)]
    public void EachRoleHasItsRights(string deed, params bool[] allowed)
    {
        using var asking = Join("Ask");
        // Has to keep the order of the columns in the table above, since allowed[i] belongs to
        // roles[i].
        OtherPlayer[] roles = [leader, second, member, stranger];
        for (var i = 0; i < roles.Length; i++)
        {
            if (allowed[i]) continue;  // what changes nothing first
            Do(deed, roles[i], asking);
            Assert.True(roles[i].Refusal is not null, $"{deed} by {roles[i].Name}");
        }
        // All refused attempts together must have left the guild as it was. The leader stands
        // first, then the member, who joined a minute before the co-leader.
        Assert.Equal("Lea Mem Sec", Members());
        // Only one allowed role acts, since a deed such as a kick changes the guild for whoever
        // comes next. For "found" the index is 3, the stranger; in the other rows it is 0, the
        // leader.
        var first = Array.FindIndex(allowed, static may => may);
        Do(deed, roles[first], asking);
        Assert.Null(roles[first].Refusal);
    }

    private void Do(string deed, OtherPlayer by, OtherPlayer asking)
    {
        switch (deed)
        {
            case "edit": by.Run(new EditGuildAzureV5(new(name + "s", "New", "", "German", true))); break;
            case "kick": by.Run(new KickMemberAzureV5(new GuildMember { Id = member.Id })); break;
            case "appoint": by.Run(new CustomSetGuildCoAdminAzure(member.Id)); break;
            case "hand over": by.Run(new CustomSetGuildAdminAzure(member.Id)); break;
            case "accept":
                // The answer is ignored: the same player asks again for each role that is tried,
                // and a repeated request may fail. What counts is the refusal of the one who
                // accepts.
                asking.AskToJoin(guild);
                by.Run(new AcceptJoinGuildRequest(asking.Id));
                break;
            // A name that is still free, so that a refusal comes from the role and not from the
            // name.
            case "found": by.Found($"{name}x"); break;
            case "leave": by.Run(new LeaveGuildAzureV5(by.Id)); break;
            case "invite": by.Run(new InviteFriendsToGuildAzure(new("", guild, [asking.Id], true))); break;
        }
    }

    [Fact]
    public void GuildsGoOnWithoutTheirLeader()
    {
        leader.Run(new DeletePlayer());
        Assert.Equal([second.Id, member.Id], member.Guild.GuildMembers!.Select(static m => m.Id));  // the co-leader follows
        Assert.Null(member.Guild.GuildRow!.CoLeaderId);
        // The second change of leader finds no co-leader, so the one member left moves up to the
        // first place.
        second.Run(new LeaveGuildAzureV5(second.Id));
        Assert.Equal(member.Id, member.Guild.GuildMembers![0].Id);
        // With its last member the guild itself goes, so the stranger gets an error in place of
        // its row.
        member.Run(new LeaveGuildAzureV5(member.Id));
        Assert.Contains("\"ErrorCode\":1", stranger.Run(new GetGuildRow(guild)));
    }

    [Fact]
    public void TheLastPlaceGoesToOne()
    {
        // Three of the places are taken, so Places - 3 are free, and Places - 2 guests are one too
        // many.
        var guests = Enumerable.Range(0, GuildRegister.Places - 2).Select(_ => Join("Gue")).ToList();
        // Each guest writes only to a slot of its own, so the parallel loop needs no lock.
        var answers = new int[guests.Count];
        Parallel.For(0, guests.Count, i => answers[i] = guests[i].Join(guild));
        Assert.Equal((GuildRegister.Places - 3, 1), (answers.Count(static a => a == 0), answers.Count(static a => a == GuildAnswer.Full)));
        // Fillness counts the free places: 0 here, and Places - 3 for the three members in the
        // search test below.
        Assert.Equal((0, GuildRegister.Places), (leader.Guild.GuildRow!.Fillness, leader.Guild.GuildMembers!.Count));
        guests.ForEach(static guest => guest.Dispose());
    }

    [Fact]
    public void ClosedGuildsAreEnteredByRequestOrInvitation()
    {
        leader.Run(new EditGuildAzureV5(new(name, "", "", "", true)));
        Assert.Equal("English", leader.Guild.GuildRow!.Language);  // stays as it was founded
        Assert.Equal((GuildAnswer.Failed, GuildAnswer.Failed), (stranger.Join(guild), stranger.FollowInvitation(guild)));
        // The pair is evaluated from left to right: the first request is taken, and the second
        // fails while the first is pending.
        Assert.Equal((0, GuildAnswer.Failed), (stranger.AskToJoin(guild), stranger.AskToJoin(guild)));
        foreach (var head in new[] { leader, second })
        {
            var (id, kind, text) = Assert.Single(head.Messages);
            Assert.Equal(("JoinRequestGuildMessage", stranger.Id), (kind, text.GetProperty("PlayfabID").GetString()));
            Assert.Single(head.Messages);  // until the game has saved it
            head.Run(new ForgetMessages([id]));
            Assert.Empty(head.Messages);
        }
        Assert.Empty(member.Messages);

        member.AddByCode(stranger.Code);
        // The call claims true and the co-leader's call below claims false, yet only the latter
        // opens the door: the sender's role decides, not the flag.
        member.Run(new InviteFriendsToGuildAzure(new("", guild, [stranger.Id], true)));
        Assert.False(stranger.Messages.Single(static m => m.Kind == "InviteGuildMessage").Text.GetProperty("FromAdmin").GetBoolean());  // whatever it says
        Assert.Equal(GuildAnswer.Failed, stranger.FollowInvitation(guild));
        second.AddByCode(stranger.Code);
        second.Run(new InviteFriendsToGuildAzure(new("", guild, [stranger.Id], false)));
        Assert.Equal(0, stranger.FollowInvitation(guild));
        // The stranger is already in by invitation; accepting the old request must neither be
        // refused nor put them out.
        leader.Run(new AcceptJoinGuildRequest(stranger.Id));  // whose letter still lies in the inbox
        Assert.Null(leader.Refusal);
        Assert.Equal(name, JsonSerializer.Deserialize<string>(member.Run(new GetGuildOfPlayerAzure(stranger.Id))!));
    }

    [Fact]
    public void GuildsAreFoundListedAndPlaced()
    {
        Assert.Equal(("false", "true"), (stranger.Run(new CheckGuildNameAzure(name.ToUpperInvariant())), stranger.Run(new CheckGuildNameAzure($"{name}z"))));
        Assert.Null(stranger.Run(new CheckGuildNameAzure(" ")));  // an error, not "taken"
        // An empty id means that nothing was founded: the name differs from the existing one only
        // in case.
        Assert.Equal("", stranger.Found(name.ToLowerInvariant()));
        var found = JsonSerializer.Deserialize<List<GuildRow>>(stranger.Run(new FindGuildsAzureV5(new(name[3..].ToUpperInvariant(), 0, 100)))!)!;
        Assert.Equal((guild, GuildRegister.Places - 3), (found.Single().GroupID, found[0].Fillness));
        // Sets every guild in the table, so that 7 is surely the highest rating and the place is
        // 0, whatever other guilds there are.
        Services.Database.Run("UPDATE guilds SET rating = CASE id WHEN $1 THEN 7 ELSE 0 END", guild);
        var place = JsonSerializer.Deserialize<GetMyGuildRatingLeaderboardResponse>(stranger.Run(new GetMyGuildRatingAzure(guild))!)!;
        Assert.Equal((0, guild), (place.Position, place.Guilds[0].GroupID));
        Services.Database.Run("UPDATE guilds SET rating = 0 WHERE id = $1", guild);
        // The guild is English and the call says German: whoever has a guild gets that one, and is
        // not placed in another.
        Assert.Equal(guild, JsonSerializer.Deserialize<GetMyGuildResponse>(member.Run(new GetOrJoinMyGuildAzureV6("German"))!)!.GuildRow!.GroupID);
    }
}
