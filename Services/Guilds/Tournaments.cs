namespace Larkmoor.Services;

/// <summary>Cups of players and guilds. What begins and ends with a tournament does so at the next call after it, also on a host that was off at that moment.</summary>
internal sealed class Tournaments
{
    private const int MostCups = 1000, LongestData = 64 << 10, LongestBooking = 100;

    private readonly Database database;
    private readonly TournamentCalendar calendar;
    private readonly Func<DateTime> clock;
    private readonly Func<string, string?> guildOf;

    internal Tournaments(BackEnd backEnd, Database database, TournamentCalendar calendar, Func<string, string?> guildOf, Func<DateTime> clock)
    {
        (this.database, this.calendar, this.guildOf, this.clock) = (database, calendar, guildOf, clock);
        On<GetPlayerGuildRating, string, PersonalRatingData>((caller, id) => RatingOf(id, caller.Id));
        On<AddPersonalGuildRatingWithData, PersonalRatingData, AddPersonalGuildRatingResponse>((caller, given) => Add(caller.Id, given));
        On<SetPersonalGuildRatingData, string, Nothing>((caller, text) => Write(caller.Id, text, 0));
        On<SetPersonalGuildRatingMTIID, int, Nothing>((caller, number) => Write(caller.Id, null, number));
        On<GetPlaceInLastTournamentAzureV8, string, GetPlaceInLastTournamentAzureV7Response?>((caller, guild) => PlaceOf(caller.Id, guild));

        void On<TFunction, TParameter, TAnswer>(Func<Caller, TParameter, TAnswer> function) where TFunction : Function<TParameter, TAnswer> => backEnd.Function<TFunction, TParameter, TAnswer>((caller, parameter) => database.Together(() =>
        {
            Turn();
            return function(caller, parameter);
        }));
    }

    private Tournament? Running => calendar.Around.FirstOrDefault(t => t.Start <= clock() && clock() < t.End);

    /// <summary>Fixes the places of the tournament that has ended, and begins the next at nothing. Whoever changes members asks for it before.</summary>
    public void Turn() => database.Together(() =>
    {
        var now = clock();
        var (begun, placed) = (State("begun"), State("placed"));
        if (calendar.Around.LastOrDefault(t => t.End <= now) is { } ended && ended.End.Ticks > placed)
        {
            if (begun < ended.Start.Ticks) Begin(ended);  // nobody took part
            database.Run("DELETE FROM places");
            database.Run("DELETE FROM placed");
            database.Run("""
                INSERT INTO places (guild, place, rating, members)
                SELECT id, CASE WHEN rating > 0 THEN row_number() OVER (ORDER BY rating DESC, rated, created, id) - 1 ELSE -1 END, rating, (SELECT count(*) FROM members WHERE guild = guilds.id) FROM guilds
                """);
            database.Run("INSERT INTO placed (account, guild) SELECT account, guild FROM members");
            Note("placed", ended.End);
        }
        if (Running is { } running && State("begun") < running.Start.Ticks) Begin(running);
        return true;
    });

    private void Begin(Tournament tournament)
    {
        database.Run("UPDATE guilds SET rating = 0, rated = 0 WHERE rating > 0");
        database.Run("UPDATE members SET cups = 0 WHERE cups > 0");
        database.Run("DELETE FROM ratings");
        database.Run("DELETE FROM bookings");
        Note("begun", tournament.Start);
    }

    /// <summary>When something was last done. What is later than now was noted by a clock that was ahead, and counts as never.</summary>
    private long State(string what) => database.Value("SELECT time FROM tournaments WHERE what = $1 AND time <= $2", what, clock().Ticks) as long? ?? 0;
    private void Note(string what, DateTime time) => database.Run("INSERT INTO tournaments (what, time) VALUES ($1, $2) ON CONFLICT DO UPDATE SET time = $2", what, time.Ticks);

    /// <summary>A player's record in the tournament. Others see only the cups in it.</summary>
    private PersonalRatingData RatingOf(string player, string caller) => database.Rows("SELECT cups, data, counter FROM ratings WHERE account = $1", row => player == caller
        ? new PersonalRatingData { Rating = row.GetInt32(0), Data = row.Text(1), MaxTaskInstanceID = row.GetInt32(2) } : new PersonalRatingData { Rating = row.GetInt32(0) }, player).FirstOrDefault() ?? new PersonalRatingData();

    private AddPersonalGuildRatingResponse Add(string player, PersonalRatingData given)
    {
        if (given.Rating is < 1 or > MostCups) throw new RefusedException(BackEndCode.InvalidRequest, $"1 to {MostCups} cups are added at once.");
        if (given.Booking?.Length > LongestBooking) throw new RefusedException(BackEndCode.InvalidRequest, "This booking's name is too long.");
        if (Running is null) throw new RefusedException(BackEndCode.NotAllowed, "There is no tournament.");
        var isNew = given.Booking is null || database.Run("INSERT OR IGNORE INTO bookings (account, name) VALUES ($1, $2)", player, given.Booking) > 0;
        Write(player, given.Data, given.MaxTaskInstanceID);
        var guild = guildOf(player);
        if (isNew)
        {
            database.Run("UPDATE ratings SET cups = cups + $2 WHERE account = $1", player, given.Rating);
            database.Run("UPDATE members SET cups = cups + $2 WHERE account = $1", player, given.Rating);
            if (guild is not null) database.Run("UPDATE guilds SET rating = rating + $2, rated = $3 WHERE id = $1", guild, given.Rating, clock().Ticks);
        }
        var total = guild is null ? -1 : (int)(long)database.Value("SELECT rating FROM guilds WHERE id = $1", guild)!;
        return new(total, RatingOf(player, player).Rating);
    }

    /// <summary>Stores what a player has done and the number of the next task; null or 0 leaves either as it was.</summary>
    private Nothing Write(string player, string? data, int counter)
    {
        if (data?.Length > LongestData) throw new RefusedException(BackEndCode.InvalidRequest, "This record is too long.");
        if (data is not null) database.CheckDisk(data.Length, database.Value("SELECT length(data) FROM ratings WHERE account = $1", player) as long? ?? 0);
        database.Run("""
            INSERT INTO ratings (account, cups, data, counter) VALUES ($1, 0, $2, $3)
            ON CONFLICT DO UPDATE SET data = coalesce($2, data), counter = CASE WHEN $3 > 0 THEN $3 ELSE counter END
            """, player, data, counter);
        return new();
    }

    /// <summary>The guild's place in the last tournament, for those who were in it at its end. Once the next one runs, no prizes are given any more.</summary>
    private GetPlaceInLastTournamentAzureV7Response? PlaceOf(string player, string guild)
    {
        if (Running is not null) throw new RefusedException(BackEndCode.NotAllowed, "The next tournament has begun.");
        return database.Rows("SELECT p.place, p.rating, p.members FROM places p JOIN placed m ON m.guild = p.guild WHERE m.account = $1 AND p.guild = $2",
            static row => new GetPlaceInLastTournamentAzureV7Response(row.GetInt32(0), row.GetInt32(1), row.GetInt32(2)), player, guild).FirstOrDefault();
    }
}
