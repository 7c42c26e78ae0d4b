/*
 * Answers questions about guilds from the database and keeps the lookups that the guild hall, the
 * friends and the tournaments share. The constructor registers each function through its local On,
 * which lets the tournaments turn before the query runs, so no answer shows cups of a tournament
 * that is already over once the next has begun. Guild queries start with the same column list and
 * end in ReadRow. Lists and places share one order: rating, then the earlier last gain, then
 * creation, then id.
 */
using Microsoft.Data.Sqlite;

namespace Larkmoor.Services;

/// <summary>What anybody may know of guilds: which there are, who is in them and how they stand.</summary>
public sealed class GuildRegister
{
    /// <summary>
    /// ReadRow subtracts the number of members from this to tell how many seats are free.
    /// </summary>
    public const int Places = 40;
    /// <summary>
    /// Around is half the window about a guild's own place; twice 50 is just MostRows, so Count
    /// does not cut that window.
    /// </summary>
    private const int MostRows = 100, Around = 50;

    /// <summary>
    /// ReadRow takes these columns by position, so a change of their order must be made there too.
    /// The space at the end lets callers append WHERE or ORDER BY.
    /// </summary>
    private const string Row = "SELECT g.id, g.name, g.language, g.description, g.emblem, g.closed, (SELECT count(*) FROM members WHERE guild = g.id), g.rating, g.coleader, g.created FROM guilds g ";

    private readonly Database database;

    internal GuildRegister(BackEnd backEnd, Database database, Inbox inbox, Friends friends, TournamentCalendar calendar, Func<DateTime> clock)
    {
        this.database = database;
        // A player without a guild gives two empty strings here, not null.
        friends.GuildOf = id => Find(GuildOf(id)) is { } guild ? (guild.GroupID, guild.GroupName) : ("", "");
        var tournaments = new Tournaments(backEnd, database, calendar, GuildOf, clock);
        _ = new GuildHall(backEnd, this, database, inbox, friends, tournaments, clock);

        On<GetMyGuildAzureV6, Nothing, GetMyGuildResponse>((caller, _) => Mine(caller.Id));
        On<GetFullGuildMembersAzure, string, List<GuildMember>>((_, id) => MembersOf(id));
        On<GetInfoAboutGuildMemberAzure, string, GuildMember?>((_, id) => Member(id));
        On<GetGuildOfPlayerAzure, string, string>((_, id) => Find(GuildOf(id))?.GroupName ?? "");
        On<GetGuildRow, string, GuildAnswer>((_, id) => Find(id) is { } guild ? new GuildAnswer(guild, 0) : new GuildAnswer(null, GuildAnswer.Failed));
        On<GetGuildsListAzure, GetGuildsRequest, List<GuildRow>>((_, page) => Page(page));
        On<FindGuildsAzureV5, FindGuildRequest, List<GuildRow>>((_, search) => Search(search));
        On<GetGuildRatingAzure, GetGuildsRequest, List<GuildRow>>((_, page) => Rating(page.StartPosition, page.MaxResultsCount));
        On<GetMyGuildRatingAzure, string, GetMyGuildRatingLeaderboardResponse>((_, id) => PlaceOf(Find(id)));
        On<GetGuildRatingByNameAzure, string, GetMyGuildRatingLeaderboardResponse>((_, name) => PlaceOf(database.Value("SELECT id FROM guilds WHERE folded = $1", UniqueNames.Fold(name)) is string id ? Find(id) : null));

        void On<TFunction, TParameter, TAnswer>(Func<Caller, TParameter, TAnswer> function) where TFunction : Function<TParameter, TAnswer> => backEnd.Function<TFunction, TParameter, TAnswer>((caller, parameter) =>
        {
            // Must come before the function: the turn may fix places and set ratings to 0, and the
            // query has to see the result.
            tournaments.Turn();
            return function(caller, parameter);
        });
    }

    public string? GuildOf(string player) => database.Value("SELECT guild FROM members WHERE account = $1", player) as string;
    public string? LeaderOf(string guild) => database.Value("SELECT leader FROM guilds WHERE id = $1", guild) as string;

    internal GuildRow? Find(string? id) => id is null ? null : database.Rows(Row + "WHERE g.id = $1", ReadRow, id).FirstOrDefault();

    internal GetMyGuildResponse Mine(string player) => Find(GuildOf(player)) is { } guild ? new(guild, MembersOf(guild.GroupID)) : new(null, null);

    /// <summary>The leader first, then who has earned most.</summary>
    private List<GuildMember> MembersOf(string guild) => database.Rows(
        "SELECT a.id, a.name, m.cups FROM members m JOIN accounts a ON a.id = m.account JOIN guilds g ON g.id = m.guild WHERE m.guild = $1 ORDER BY a.id = g.leader DESC, m.cups DESC, m.joined, a.id", ReadMember, guild);

    /// <summary>
    /// The left join and coalesce give a player without a guild 0 points; null comes back only when
    /// there is no such account.
    /// </summary>
    private GuildMember? Member(string player) =>
        database.Rows("SELECT a.id, a.name, coalesce(m.cups, 0) FROM accounts a LEFT JOIN members m ON m.account = a.id WHERE a.id = $1", ReadMember, player).FirstOrDefault();

    /// <summary>
    /// An empty or missing language matches every guild, and InviteOnly -1 matches open and closed
    /// ones; other values must be equal to the column.
    /// </summary>
    private List<GuildRow> Page(GetGuildsRequest asked) => database.Rows(
        Row + "WHERE ($1 = '' OR g.language = $1) AND ($2 = -1 OR g.closed = $2) ORDER BY g.rating DESC, g.rated, g.created, g.id LIMIT $3 OFFSET $4", ReadRow,
        asked.Language ?? "", asked.InviteOnly, Count(asked.MaxResultsCount), Math.Max(asked.StartPosition, 0));

    /// <summary>
    /// The name is folded before it is compared with the folded column. It may match anywhere in
    /// that, and instr takes % and _ literally, as LIKE would not.
    /// </summary>
    private List<GuildRow> Search(FindGuildRequest asked) => database.Rows(Row + "WHERE instr(g.folded, $1) > 0 ORDER BY g.rating DESC, g.rated, g.created, g.id LIMIT $2 OFFSET $3", ReadRow,
        UniqueNames.Fold(asked.Name ?? ""), Count(asked.Count), Math.Max(asked.StartPosition, 0));

    internal List<GuildRow> Rating(int start, int count) => database.Rows(Row + "ORDER BY g.rating DESC, g.rated, g.created, g.id LIMIT $1 OFFSET $2", ReadRow, Count(count), Math.Max(start, 0));

    private GetMyGuildRatingLeaderboardResponse PlaceOf(GuildRow? guild)
    {
        if (guild is null) throw new RefusedException(BackEndCode.InvalidRequest, "There is no such guild.");
        // Counts the guilds ahead, so the first place is 0. With ratings 300, 200 and 200, the
        // guild of the last two that was rated earlier gets 1 and the other 2. The tie-break must
        // stay the same as the ORDER BY in Rating, or the place would not fit the list.
        var place = (int)(long)database.Value("SELECT count(*) FROM guilds WHERE rating > $1 OR rating = $1 AND (rated, created, id) < (SELECT rated, created, id FROM guilds WHERE id = $2)", guild.Rating, guild.GroupID)!;
        // Place 120 gives rows 70 to 169; place 10 starts at 0 and gives rows 0 to 99.
        return new(place, Rating(Math.Max(place - Around, 0), 2 * Around));
    }

    /// <summary>
    /// 0 or less becomes 1 row, and 500 becomes 100.
    /// </summary>
    private static int Count(int asked) => Math.Clamp(asked, 1, MostRows);

    /// <summary>
    /// Fillness is the number of free seats, not of taken ones: 12 members give 28, and more than
    /// 40 give 0.
    /// </summary>
    private static GuildRow ReadRow(SqliteDataReader row) => new()
    {
        GroupID = row.GetString(0), GroupName = row.GetString(1), Language = row.GetString(2), Description = row.GetString(3), Emblem = row.GetString(4), InviteOnly = row.GetInt32(5),
        Fillness = Math.Max(Places - row.GetInt32(6), 0), Rating = row.GetInt32(7), CoLeaderId = row.Text(8), Created = new DateTime(row.GetInt64(9), DateTimeKind.Utc),
    };

    private static GuildMember ReadMember(SqliteDataReader row) => new() { Id = row.GetString(0), Name = row.Text(1) ?? "", Points = row.GetInt32(2), EntityId = row.GetString(0) };
}
