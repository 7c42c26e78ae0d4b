/*
 * Checks GuildsController without any window: membership and its events, joining, the size of
 * guilds, news and the order of the inbox. The constructor loads the game, waits for the login and
 * the capacity, and lets ann found the guild that the tests join. Wait turns the controller's
 * callbacks into return values by stepping the host. Changes that come from elsewhere are made by
 * ann or in the database, and the game notices them when GetMyGuild or CheckMessages asks.
 */
using Larkmoor.Guilds;
using Larkmoor.Prepared;
using Larkmoor.Services;

namespace Larkmoor.Tests;

/// <summary>What the game knows of the player's guild and inbox.</summary>
public sealed class GuildsControllerTests : GameTest
{
    private readonly OtherPlayer ann;
    /// <summary>
    /// "Owls " and 15 random digits make 20 characters. The field guild holds the ID that the host
    /// gives to the guild of this name.
    /// </summary>
    private readonly string guild, name = $"Owls {Guid.NewGuid():N}"[..20];

    public GuildsControllerTests()
    {
        Load();
        Assert.True(Host.StepUntil(static () => PlayfabController.Instance.Logged && Guilds.CapacityLoaded, 2000));
        ann = OtherPlayer.Join(Services.Games.ServicesAddress, $"Ann{Guid.NewGuid():N}"[..16], 12);
        guild = ann.Found(name);
    }

    private static GuildsController Guilds => GuildsController.Instance;

    /// <summary>
    /// Hands a callback to the request and steps the host until it is called. A flag marks the end,
    /// so null is an answer like any other. If the request ends through another callback than this
    /// one, the wait fails after 2000 steps, which is why some callers pass it for both outcomes.
    /// </summary>
    private T Wait<T>(Action<Action<T>> ask)
    {
        (bool Done, T? Answer) result = default;
        ask(answer => result = (true, answer));
        Assert.True(Host.StepUntil(() => result.Done, 2000));
        return result.Answer!;
    }

    [Fact]
    public void JoiningLeavingAndBeingDismissedAreTold()
    {
        var heard = new List<string>();
        Guilds.OnGuildChanged += () => heard.Add($"in {Guilds.CurrentGuildName}");
        Guilds.OnGuildLeave += id => heard.Add($"left {id == guild}");
        Guilds.OnGuildRatingChanged += rating => heard.Add($"{rating}");
        Assert.Equal(guild, Wait<GuildRow?>(done => Guilds.JoinGuild(guild, done, null))!.GroupID);
        Assert.Equal((false, false, "Owls"), (Guilds.IsLeader, Guilds.IsCoLeader, Guilds.CurrentGuildName[..4]));
        Services.Database.Run("UPDATE guilds SET rating = 5 WHERE id = $1", guild);
        Wait<string>(done => Guilds.GetMyGuild(done, null));
        ann.Run(new CustomSetGuildAdminAzure(PlayfabController.Instance.playFabID));
        Wait<string>(done => Guilds.GetMyGuild(done, null));
        Assert.True(Guilds.IsLeader);
        Wait<int>(done => Guilds.LeaveGuild(() => done(0), null));
        // The list holds the order, too: leaving is told with the old ID first, and the change
        // after it already finds an empty name. Becoming leader raised none of the three events.
        Assert.Equal([$"in {name}", "5", "left True", "in "], heard);

        Wait<GuildRow?>(done => Guilds.JoinGuild(guild, done, null));
        ann.Run(new KickMemberAzureV5(new GuildMember { Id = PlayfabController.Instance.playFabID }));
        Assert.Equal("", Wait<string>(done => Guilds.GetMyGuild(done, null)));
        Wait<int>(done => Guilds.CheckMessages(() => done(0), _ => done(1)));
        // News is left out because the host may have some of its own, which says nothing about the
        // dismissal.
        Assert.Equal(name, Assert.IsType<KickGuildMessage>(Assert.Single(Guilds.GuildMessages, static m => m is not NewsGuildMessage)).GuildName);
        Assert.True(Guilds.HasUnseenMessages);
        Wait<int>(done => Guilds.CheckMessages(() => done(0), _ => done(1)));
        Assert.Single(Guilds.GetMessages(), static m => m is not NewsGuildMessage);  // it comes once
    }

    [Fact]
    public void ARefusedJoinLeavesTheGuild()
    {
        Wait<GuildRow?>(done => Guilds.JoinGuild(guild, done, null));
        var closed = OtherPlayer.Join(Services.Games.ServicesAddress, $"Ben{Guid.NewGuid():N}"[..16]).Found(name + "x", closed: true);
        // The player isn't invited to the closed guild, so joining at once fails. The failure
        // callback supplies the code, and the guild he was in must survive the attempt.
        Assert.Equal(GuildsController.Response.Failed, Wait<int>(done => Guilds.JoinCloseGuild(closed, true, null, done)));
        Assert.Equal(guild, Guilds.CurrentGuildID);
    }

    /// <summary>Asked again each minute. A year later it is another day, too.</summary>
    [Fact]
    public void TheSizeOfGuildsIsAskedForUntilItIsKnown()
    {
        // The counter of join requests stands at 1 with its last reset a year back, so the Init
        // below finds a new day and brings it to 0.
        var player = PlayerController.Instance.PlayerInfo;
        player.Experience = player.Settings!.GetXPForLevel(14);
        (player.TodayJoinRequestsCount, player.LastJoinRequestsCountReset) = (1, TimeService.MillisecondsFromDateTime(TimeService.CurSystemTimeDTUTC.AddYears(-1)));
        GuildsController.Instance.Dispose();
        Services.Faults.Set("GetMaxGuildFillness", FaultKind.Refuse);
        Guilds.Init();
        // The guild and the size of guilds load separately: the first arrives although the second
        // is refused, and Inited needs both.
        Assert.True(Host.StepUntil(static () => Guilds.GuildLoaded, 2000));
        Assert.Equal((false, 0), (Guilds.Inited, player.TodayJoinRequestsCount));
        Host.Step(600);
        // One line in 600 steps shows that a refusal isn't followed by a new attempt on each step.
        // The next comes after a minute, which 61 * 60 steps cover.
        Assert.Single(Host.Log, static line => line.Message.Contains("guilds capacity"));
        Services.Faults.Clear();
        Assert.True(Host.StepUntil(static () => Guilds.Inited, 61 * 60));
    }

    [Fact]
    public void DamagedNewsCountAsRead()
    {
        // Dates 50 years ahead are later than those of other news, so with LastNewsTicks at start
        // only the two entries written below are new.
        var (player, start) = (PlayerController.Instance.PlayerInfo, DateTime.UtcNow.AddYears(50).Ticks);
        var index = Services.Database.Value("SELECT content FROM blobs WHERE container = 'news' AND name = 'index'");
        if (index is null) Wait<int>(done => Guilds.CheckNews(() => done(0), _ => done(1)));  // the first look makes the container
        player.LastNewsTicks = start;
        try
        {
            foreach (var (name, text) in new[] { ("index", $"[{start + 1},{start + 2}]"), ($"{start + 1}", "no news"), ($"{start + 2}", """{ "Text": { "en": "Fresh" } }""") }) Put(name, System.Text.Encoding.UTF8.GetBytes(text));
            // The first entry can't be read, yet the check succeeds, brings the second and moves
            // LastNewsTicks to start + 2. The damaged one is thereby passed and won't be asked for
            // again.
            Assert.Equal(0, Wait<int>(done => Guilds.CheckNews(() => done(0), _ => done(1))));
            Assert.Equal(("Fresh", start + 2), (Assert.IsType<NewsGuildMessage>(Guilds.GuildMessages[0]).TextForPlayer, player.LastNewsTicks));
            Assert.StartsWith("Failed to deserialize news", Assert.Single(TakeErrors()));
        }
        finally
        {
            // Runs even when an assertion fails, since news dated so far ahead would stay the
            // newest for whoever uses the database next. The former index goes back if there was
            // one.
            Services.Database.Run("DELETE FROM blobs WHERE container = 'news' AND name IN ($1, $2, 'index')", $"{start + 1}", $"{start + 2}");
            if (index is not null) Put("index", index);
        }

        void Put(string name, object content) => Services.Database.Run("INSERT OR REPLACE INTO blobs (container, name, snapshot, type, metadata, modified, content) VALUES ('news', $1, '', 'text/plain', '{}', 0, $2)", name, content);
    }

    [Fact]
    public void TheInboxIsInOrderAndFriendRequestsAreGathered()
    {
        var now = TimeService.CurSystemTimeDTUTC;
        void Add(GuildMessage message, int hoursAgo)
        {
            message.Date = now.AddHours(-hoursAgo);
            Guilds.AddMessage(message, withoutPopup: true);
        }
        // By age this gives 1, 2, the dismissal at 3, then 4, 5, 6. Only neighbours are gathered,
        // so the dismissal parts them into groups of two and three, each named by its number.
        foreach (var hours in new[] { 5, 1, 4, 2, 6 }) Add(new FriendRequestMessage { DisplayName = $"{hours}" }, hours);
        Add(new KickGuildMessage(), 3);
        Guilds.GroupFriendRequests();
        Assert.Equal(["2", "", "3"], Guilds.GuildMessages.Select(static m => (m as FriendRequestMessage)?.DisplayName ?? ""));
        // The new request joins a group that already stands for two and makes it 3, so a gathered
        // letter counts with its number and not as one.
        Add(new FriendRequestMessage { DisplayName = "New" }, 0);
        Guilds.GroupFriendRequests();
        Assert.Equal(["3", "", "3"], Guilds.GuildMessages.Select(static m => (m as FriendRequestMessage)?.DisplayName ?? ""));
        // A letter a year old is too old for GetMessages, so the count stays at the three from
        // before.
        Add(new KickGuildMessage(), 24 * 365);
        Assert.Equal(3, Guilds.GetMessages().Count);
    }
}
