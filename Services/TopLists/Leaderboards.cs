/*
 * Answers the game's requests for leaderboard places and tells the winners of boards that have
 * ended. The three calls registered in the constructor go through Read, which gets the caller's
 * place from PlaceOf and then fetches the rows. The SQL in Standing decides who counts, so pages,
 * places and winners agree. No timer is involved: Settle hangs on the inbox's BeforeReading event
 * and uses the field settled to do its work once a day.
 */
namespace Larkmoor.Services;

/// <summary>Who leads where. Daily and weekly boards begin anew at midnight UTC and on Mondays; the host need not run at that time.</summary>
public sealed class Leaderboards
{
    private const int MostRows = 100, Leaders = 10;
    private const string Total = "_Leaderboard", Daily = "_Leaderboard_Daily", Weekly = "_Leaderboard_Weekly";
    private static readonly HashSet<string> great = ["Experience", "Monsters", "Collections", "RoomRating"];
    /// <summary>
    /// The first day of year 1 is a Monday in DateTime's calendar, so whole days divided by 7 step
    /// up on Mondays: days 0 to 6 give 0, day 7 gives 1.
    /// </summary>
    private static readonly DateTime firstMonday = new(1, 1, 1);

    private readonly Database database;
    private readonly Inbox inbox;
    private readonly Func<DateTime> clock;
    /// <summary>
    /// The day number of the last settling; -1 matches no day, so the first reading after a start
    /// settles.
    /// </summary>
    private int settled = -1;

    internal Leaderboards(BackEnd backEnd, Database database, Inbox inbox, Func<DateTime> clock)
    {
        (this.database, this.inbox, this.clock) = (database, inbox, clock);
        inbox.BeforeReading += Settle;
        backEnd.On<ReadLeaderboard, Leaderboard>((caller, call) => Read(caller, call.Board, call.Previous, call.OnlyFriends, _ => Math.Max(call.Start, 0), call.Count));
        // Puts the caller in the middle: place 7 and a count of 5 give rows 5 to 9. For place 1
        // the start would be -1 and is raised to 0.
        backEnd.On<ReadLeaderboardAround, Leaderboard>((caller, call) =>
            Read(caller, call.Board, call.Previous, call.OnlyFriends, place => place < 0 ? null : Math.Max(place - call.Count / 2, 0), call.Count));
        backEnd.Function<GetAndUpdateLeaderboardV2, LocationKeeper, List<TopListRow>>((caller, asked) =>
            Read(caller, asked.location, previous: false, onlyFriends: false, static _ => 0, Leaders).Rows.ConvertAll(static row => new TopListRow(row.Name ?? "", row.Value, row.PlayerId, "", row.Position + 1)));
    }

    /// <summary>Whether players write this statistic for a board of a location.</summary>
    public static bool IsOfLocation(string name) => ((ReadOnlySpan<string>)[Total, Daily, Weekly]).ToArray().Any(end => name.Length > end.Length && name.EndsWith(end, StringComparison.Ordinal));

    /// <summary>Counts on with each day or week; 0 for boards that never begin anew.</summary>
    public static int VersionOf(string board, DateTime now) => board.EndsWith(Daily, StringComparison.Ordinal) ? (now - firstMonday).Days
        : board.EndsWith(Weekly, StringComparison.Ordinal) ? (now - firstMonday).Days / 7 : 0;

    /// <summary>
    /// A friendship is one row with the smaller id in one, hence min and max, and it counts only
    /// while inviter is null. A null $3 admits everybody; otherwise the caller is admitted along
    /// with the friends.
    /// </summary>
    private const string Standing = """
        FROM statistics s JOIN accounts a ON a.id = s.account WHERE s.name = $1 AND s.version = $2 AND s.value > 0 AND a.banned = 0 AND ($3 IS NULL OR s.account = $3
        OR EXISTS (SELECT 1 FROM friends WHERE one = min(s.account, $3) AND other = max(s.account, $3) AND inviter IS NULL))
        """;

    private Leaderboard Read(Caller caller, string board, bool previous, bool onlyFriends, Func<int, int?> startFor, int count)
    {
        if (!great.Contains(board) && !IsOfLocation(board)) throw new RefusedException(BackEndCode.NotAllowed, $"There is no leaderboard '{board}'.");
        if (count is < 1 or > MostRows) throw new RefusedException(BackEndCode.InvalidRequest, $"One answer has 1 to {MostRows} places.");
        var version = VersionOf(board, clock()) - (previous ? 1 : 0);
        var among = onlyFriends ? caller.Id : null;
        if (startFor(PlaceOf(caller.Id, board, version, among)) is not { } start) return new(version, []);
        var place = start;
        return new(version, database.Rows($"SELECT a.id, a.name, s.value {Standing} ORDER BY s.value DESC, s.reached, s.account LIMIT $4 OFFSET $5",
            row => new Standing(place++, row.GetString(0), row.Text(1), row.GetInt32(2)), board, version, among, count, start));
    }

    /// <summary>Counted from 0; -1 for who is not on it.</summary>
    private int PlaceOf(string id, string board, int version, string? among)
    {
        var own = database.Rows($"SELECT s.value, s.reached {Standing} AND s.account = $4", static row => (Value: row.GetInt64(0), Reached: row.GetInt64(1)), board, version, among, id);
        // The place is the number of accounts ahead, so these conditions must mirror the ORDER BY
        // in Read: higher value, then earlier reached, then smaller account.
        return own is not [var (value, reached)] ? -1
            : (int)(long)database.Value($"SELECT count(*) {Standing} AND (s.value > $4 OR s.value = $4 AND (s.reached < $5 OR s.reached = $5 AND s.account < $6))", board, version, among, value, reached, id)!;
    }

    /// <summary>Tells the winners of all days and weeks that have ended since it was last done, and keeps only the last ones' lists.</summary>
    private void Settle()
    {
        var today = VersionOf(Daily, clock());
        if (settled == today) return;
        database.Together(() =>
        {
            foreach (var (board, version) in database.Rows("SELECT DISTINCT name, version FROM statistics WHERE version > 0 AND NOT EXISTS (SELECT 1 FROM winners w WHERE w.board = name AND w.version = statistics.version)",
                static row => (row.GetString(0), row.GetInt32(1))))
            {
                var current = VersionOf(board, clock());
                if (version >= current) continue;
                database.Run("INSERT INTO winners (board, version) VALUES ($1, $2)", board, version);
                // Whoever is alone on a list has beaten nobody.
                if (database.Rows($"SELECT a.id {Standing} ORDER BY s.value DESC, s.reached, s.account LIMIT 2", static row => row.GetString(0), board, version, null) is [var winner, _])
                    inbox.Put(winner, "LeaderboardTopMessage", new { LeaderboardName = board });
            }
            // Comes after the winners, or lists that ended during a long stop would be gone
            // untold. On day 100 daily versions below 99 go. The underscores are escaped because
            // LIKE takes a bare one for any character.
            foreach (var ending in (ReadOnlySpan<string>)[Daily, Weekly])
                database.Run("DELETE FROM statistics WHERE name LIKE $1 ESCAPE '\\' AND version < $2", "%" + ending.Replace("_", "\\_"), VersionOf(ending, clock()) - 1);
            return 0;
        });
        // Set last, so that an exception above leaves the day open and the next reading tries
        // again.
        settled = today;
    }
}
