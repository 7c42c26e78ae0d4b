/*
 * Keeps friendships and requests in one table and answers the back end's calls about them. A row
 * is a pair in fixed order, and its inviter tells the state: null for friends, otherwise the id of
 * the one who asks. The constructor registers the handlers; those that take an Invitation pass
 * through Change, which checks both ids before the step itself runs. Befriend makes a friendship
 * out of a request, or out of nothing, once CheckRoom has looked at both lists.
 */
namespace Larkmoor.Services;

/// <summary>Who knows whom. A pair is one row, so both always see the same.</summary>
public sealed class Friends
{
    private const int MostFriends = 300, MostRequests = 100, Proposals = 8, MostAsked = 300;
    private static readonly TimeSpan recently = TimeSpan.FromDays(30);

    private readonly Database database;
    private readonly Inbox inbox;
    private readonly Func<DateTime> clock;

    internal Friends(BackEnd backEnd, Database database, Inbox inbox, Func<DateTime> clock)
    {
        (this.database, this.inbox, this.clock) = (database, inbox, clock);
        // Add asks this same object whether a code was looked up. The lookups lie in its memory,
        // so a second InviteCodes would know none of them.
        Codes = new InviteCodes(database, clock);

        backEnd.Function<GetAndCheckFriendsList, Nothing, List<FriendRow>>((caller, _) => ListOf(caller.Id));
        backEnd.Function<InviteFriend, Invitation, int>((caller, invite) => Change(caller, invite, Invite));
        backEnd.Function<AcceptFriendInvite, Invitation, int>((caller, invite) => Change(caller, invite, (id, other) =>
        {
            // InviterOf gives null for friends and strangers, and the caller's own id for a
            // request the caller sent, so all three are refused here.
            if (InviterOf(id, other) != other) throw new RefusedException(BackEndCode.NotAllowed, "That player has not asked to be a friend.");
            Befriend(id, other);
        }));
        // A request goes whichever of the two sent it, so this also withdraws one's own. The test
        // of inviter spares a friendship.
        backEnd.Function<DeclineFriendInvite, Invitation, int>((caller, invite) => Change(caller, invite, (id, other) =>
            database.Run("DELETE FROM friends WHERE one = $1 AND other = $2 AND inviter IS NOT NULL", First(id, other), Second(id, other))));
        backEnd.Function<RemoveFriend, Invitation, int>((caller, invite) => Change(caller, invite, (id, other) =>
            database.Run("DELETE FROM friends WHERE one = $1 AND other = $2", First(id, other), Second(id, other))));
        backEnd.Function<AddFriend, string, AddFriendResult>((caller, id) => Add(caller.Id, id));

        backEnd.Function<GetPeopleForInvite, Nothing, List<FriendRow>>((caller, _) => PeopleFor(caller.Id));
        backEnd.Function<GetPlayersLevels, List<string>, Dictionary<string, int>>((_, asked) =>
        {
            if (asked.Count > MostAsked) throw new RefusedException(BackEndCode.InvalidRequest, $"At most {MostAsked} players go into one request.");
            return asked.Distinct().ToDictionary(static id => id, id => Statistic(id, "Level"));
        });
        backEnd.Function<GetPlayerLevel, string, StatisticValue>((_, id) => new("Level", Statistic(id, "Level"), 0));
        backEnd.Function<GetPlayerGender, string, int>((_, id) => Statistic(id, "Male"));
        backEnd.Function<GetFullFriendProfile, string, FriendProfile>((_, id) => ProfileOf(id));
    }

    public InviteCodes Codes { get; }

    /// <summary>The guild that a profile names.</summary>
    public Func<string, (string Id, string Name)> GuildOf { get; set; } = static _ => ("", "");

    public bool AreFriends(string id, string other) =>
        database.Value("SELECT 1 FROM friends WHERE one = $1 AND other = $2 AND inviter IS NULL", First(id, other), Second(id, other)) is not null;

    /// <summary>
    /// Ordinal order gives a pair the same row whoever comes first: for ("B", "A") and ("A", "B")
    /// alike this is "A". PeopleFor repeats the order with min and max in SQL, so the two must
    /// agree.
    /// </summary>
    private static string First(string a, string b) => string.CompareOrdinal(a, b) < 0 ? a : b;
    private static string Second(string a, string b) => string.CompareOrdinal(a, b) < 0 ? b : a;

    private int Change(Caller caller, Invitation invite, Action<string, string> change) => database.Together(() =>
    {
        var (source, target) = invite;
        caller.MustBe(source);
        if (target == source || database.Value("SELECT 1 FROM accounts WHERE id = $1", target) is null)
            throw new RefusedException(BackEndCode.UnknownAccount, "There is no such player to befriend.");
        change(source, target);
        return 0;
    });

    /// <summary>The one of two who has asked; null when they are friends or strangers.</summary>
    private string? InviterOf(string id, string other) => database.Value("SELECT inviter FROM friends WHERE one = $1 AND other = $2", First(id, other), Second(id, other)) as string;

    private void Invite(string id, string other)
    {
        // InviterOf answers null for friends as for strangers. Without this return, Write would
        // turn a friendship back into a request.
        if (AreFriends(id, other)) return;
        var inviter = InviterOf(id, other);
        if (inviter == other)
        {
            Befriend(id, other);  // both want it
            return;
        }
        if (inviter == id) return;
        // Only the asker's list needs room now; Befriend checks both lists when the request is
        // accepted.
        CheckRoom(id, other);
        Write(id, other, id);
        // Keeps the newest 100 requests to the other player: when the new one makes 101, the
        // oldest goes. The new row must be written before this to be counted, and on equal times
        // inviter = $2 puts it ahead. Friendships have a null inviter, for which inviter <> $1 is
        // not true, so they stay.
        database.Run("""
            DELETE FROM friends WHERE (one = $1 OR other = $1) AND inviter <> $1 AND inviter NOT IN
            (SELECT inviter FROM friends WHERE (one = $1 OR other = $1) AND inviter <> $1 ORDER BY asked DESC, inviter = $2 DESC LIMIT $3)
            """, other, id, MostRequests);
        inbox.Put(other, "FriendRequestMessage", new { DisplayName = NameOf(id) }, id);
    }

    private void Befriend(string id, string other)
    {
        CheckRoom(id, other);
        CheckRoom(other, id);
        Write(id, other, null);
    }

    /// <summary>Refuses one more when a player's list is full. Strangers who ask do not count, or they could leave no room for friends.</summary>
    private void CheckRoom(string id, string another)
    {
        // Counts friends and the player's own open requests, but not the row shared with the other
        // player, which would otherwise count against its own acceptance. With 299 others one more
        // fits; with 300 it is refused. The count is a long, which an int pattern would not match.
        if (database.Value("SELECT count(*) FROM friends WHERE (one = $1 OR other = $1) AND (inviter IS NULL OR inviter = $1) AND $2 NOT IN (one, other)", id, another) is >= (long)MostFriends)
            throw new RefusedException(BackEndCode.NotAllowed, $"A list holds {MostFriends} friends.");
    }

    private void Write(string id, string other, string? inviter) =>
        database.Run("INSERT INTO friends (one, other, inviter, asked) VALUES ($1, $2, $3, $4) ON CONFLICT DO UPDATE SET inviter = $3, asked = $4", First(id, other), Second(id, other), inviter, clock().Ticks);

    /// <summary>Makes two players friends without asking the second one, who has given the first an invite code. Ids are public and not enough.</summary>
    private AddFriendResult Add(string id, string other) => database.Together(() =>
    {
        // WasLookedUp holds only if this player has typed the other's code within the last ten
        // minutes. One's own code can be looked up as well, so the own id is refused separately.
        if (other == id || !Codes.WasLookedUp(id, other)) throw new RefusedException(BackEndCode.NotAllowed, "Players are added by their code.");
        Befriend(id, other);
        return new AddFriendResult(NameOf(other), 0);
    });

    /// <summary>
    /// The CASE picks the end of the row that is not the player. The tag gives the state from the
    /// player's side: Removable for a friend, Invite for a request sent, Request for one received.
    /// </summary>
    private List<FriendRow> ListOf(string id) => database.Rows(
        """
        SELECT a.id, a.name, f.inviter, s.value FROM friends f JOIN accounts a ON a.id = CASE f.one WHEN $1 THEN f.other ELSE f.one END
        LEFT JOIN statistics s ON s.account = a.id AND s.name = 'Level' WHERE f.one = $1 OR f.other = $1
        """,
        row => Player(row.GetString(0), row.Text(1), row.IsDBNull(3) ? 0 : row.GetInt32(3), row.Text(2) is not { } inviter ? "Removable" : inviter == id ? "Invite" : "Request"), id);

    /// <summary>
    /// Draws up to 8 at random from named, unbanned players seen in the last 30 days. NOT EXISTS
    /// leaves out friends and also those with an open request either way.
    /// </summary>
    private List<FriendRow> PeopleFor(string id) => database.Rows(
        """
        SELECT a.id, a.name, s.value FROM accounts a LEFT JOIN statistics s ON s.account = a.id AND s.name = 'Level'
        WHERE a.id <> $1 AND a.name <> '' AND a.banned = 0 AND a.seen >= $2 AND NOT EXISTS (SELECT 1 FROM friends WHERE one = min(a.id, $1) AND other = max(a.id, $1))
        ORDER BY random() LIMIT $3
        """,
        static row => Player(row.GetString(0), row.Text(1), row.IsDBNull(2) ? 0 : row.GetInt32(2)), id, (clock() - recently).Ticks, Proposals);

    private static FriendRow Player(string id, string? name, int level, params List<string> tags) => new(id, "", name ?? "", level, tags);

    private FriendProfile ProfileOf(string id)
    {
        var seen = database.Value("SELECT seen FROM accounts WHERE id = $1", id) as long? ?? throw new RefusedException(BackEndCode.UnknownAccount, "There is no such player.");
        var guild = GuildOf(id);
        // FriendsNum leaves out open requests. Its count is a boxed long, so it must be cast to
        // long first; a direct cast to int would throw.
        return new FriendProfile
        {
            Level = Statistic(id, "Level"), Monsters = Statistic(id, "Monsters"), Experience = Statistic(id, "Experience"), Collections = Statistic(id, "Collections"), Male = Statistic(id, "Male"),
            FriendsNum = (int)(long)database.Value("SELECT count(*) FROM friends WHERE (one = $1 OR other = $1) AND inviter IS NULL", id)!,
            LastSeen = new DateTime(seen, DateTimeKind.Utc), GuildID = guild.Id, GuildName = guild.Name,
        };
    }

    public string NameOf(string id) => database.Value("SELECT name FROM accounts WHERE id = $1", id) as string ?? "";
    private int Statistic(string? id, string name) => (int)(database.Value("SELECT value FROM statistics WHERE account = $1 AND name = $2 AND version = 0", id, name) as long? ?? 0);
}
