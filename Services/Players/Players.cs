/*
 * Registers the calls by which players read and write their own data, and those that run named
 * functions and scripts. All of it happens in the constructor: the handlers keep no state in this
 * object but work on the database, and share the local functions CheckRoom, Keep and Set at its
 * end. Handlers that write several rows do so inside database.Together. UpdateStatistics,
 * BanFromChat and SetDeveloper are registered as functions, which clients reach by name through
 * the back end's Run.
 */
using System.Globalization;
using System.Text.Json;

namespace Larkmoor.Services;

/// <summary>What players have at the back end: profile, records, statistics, items.</summary>
public sealed class Players
{
    /// <summary>
    /// This name is not in the list of statistics below; BanFromChat stores it through Keep,
    /// without the check that UpdateStatistics makes.
    /// </summary>
    private const string ChatBan = "BanFromChat";
    private const int LongestRecord = 10_000, LongestStatistic = 100;

    /// <summary>Far more than the game has: five boards for each of its places.</summary>
    private const int MostRecords = 100, MostStatistics = 1000;
    /// <summary>
    /// Names that players may write themselves, beside those that Leaderboards.IsOfLocation
    /// accepts.
    /// </summary>
    private static readonly HashSet<string> statistics = ["Experience", "Level", "Male", "Collections", "Monsters", "RoomRating"];

    internal Players(BackEnd backEnd, Database database, HostSettings settings, Func<DateTime> clock)
    {
        backEnd.On<SetContactEmail, Nothing>((caller, call) => Set("UPDATE accounts SET contact = $1 WHERE id = $2", call.Email, caller));
        backEnd.On<SetLanguage, Nothing>((caller, call) => Set("UPDATE accounts SET language = $1 WHERE id = $2", call.Language, caller));
        // This is the region of the host's own system, not of the player. IV is what .NET reports
        // for the invariant culture, so it counts as unknown, like any code that is not two
        // letters long, and the list stays empty.
        backEnd.On<ReadLocations, Locations>(static (_, _) => new Locations(RegionInfo.CurrentRegion.TwoLetterISORegionName is { Length: 2 } code && code != "IV" ? [code] : []));

        backEnd.On<ReadRecords, Records>((caller, call) =>
        {
            BackEnd.CheckCount(call.Keys.Count);
            var mayReadAll = call.PlayerId == caller.Id;
            var found = new Dictionary<string, string>();
            foreach (var key in call.Keys)
            {
                var rows = database.Rows("SELECT value, permission FROM records WHERE account = $1 AND key = $2",
                    static r => (Value: r.GetString(0), Permission: (Permission)r.GetInt32(1)), call.PlayerId, key);
                // A record that is missing, or private and another player's, is left out without
                // an error, so the caller cannot tell the two apart.
                if (rows is [var row] && (mayReadAll || row.Permission == Permission.Public)) found[key] = row.Value;
            }
            return new Records(found);
        });
        backEnd.On<WriteRecords, Records>((caller, call) => database.Together(() =>
        {
            BackEnd.CheckCount(call.Values.Count);
            foreach (var (key, value) in call.Values)
            {
                if (key.Length is 0 or > 100 || value.Length > LongestRecord) throw new RefusedException(BackEndCode.InvalidRequest, $"The record '{key}' is too long.");
                // The check gets the new length and that of the value being replaced, which is 0
                // for a new key.
                database.CheckDisk(value.Length, database.Value("SELECT length(value) FROM records WHERE account = $1 AND key = $2", caller.Id, key) as long? ?? 0);
                database.Run("INSERT INTO records (account, key, value, permission) VALUES ($1, $2, $3, $4) ON CONFLICT DO UPDATE SET value = $3, permission = $4",
                    caller.Id, key, value, (int)call.Permission);
            }
            // Counted after the writes, so a key that was only overwritten does not count as
            // another record: a player with 100 records may still change them all, but not add
            // one.
            CheckRoom("records", MostRecords, caller);
            return new Records([]);
        }));
        backEnd.On<RemoveRecords, Records>((caller, call) => database.Together(() =>
        {
            BackEnd.CheckCount(call.Keys.Count);
            foreach (var key in call.Keys) database.Run("DELETE FROM records WHERE account = $1 AND key = $2", caller.Id, key);
            return new Records([]);
        }));

        backEnd.On<ReadStatistics, Statistics>((caller, call) =>
        {
            BackEnd.CheckCount(call.Names.Count);
            // Only the row of the version that holds now is read, so a value from an earlier
            // version does not appear. Statistics without a row are left out and not given as 0.
            return new Statistics([.. call.Names.Select(name =>
                database.Value("SELECT value FROM statistics WHERE account = $1 AND name = $2 AND version = $3", caller.Id, name, Leaderboards.VersionOf(name, clock())) is long value ? new Statistic(name, (int)value) : null).OfType<Statistic>()]);
        });
        // The data column holds a JSON object of strings, and purchased holds ticks in UTC.
        backEnd.On<ReadInventory, Inventory>((caller, _) => new Inventory(database.Rows("SELECT item, id, data, purchased FROM items WHERE account = $1",
            static r => new ItemInstance(r.GetString(0), r.GetString(1), JsonSerializer.Deserialize<Dictionary<string, string>>(r.GetString(2))!,
                new DateTime(r.GetInt64(3), DateTimeKind.Utc)), caller.Id)));
        backEnd.On<ReadTime, ServerTime>((_, _) => new ServerTime(clock()));
        backEnd.OnAnyone<ReadTitleData, Records>((_, call) => new Records(settings.TitleData.Where(d => call.Keys.Contains(d.Key)).ToDictionary()));

        backEnd.On<RunFunction, FunctionResult>(async (caller, call) =>
        {
            // Stands outside the try, so a wrong entity fails the call itself and does not become
            // a FunctionError.
            caller.MustBe(call.Entity);
            try
            {
                return new FunctionResult(await backEnd.Run(caller, call.Name, call.Parameter), null);
            }
            catch (Exception e)
            {
                // Every failure of the function becomes part of the answer. Refusals carry their
                // code's name and others the exception's type; refusals and bad JSON are the
                // caller's doing and are not logged.
                if (e is not (RefusedException or JsonException)) Console.Error.WriteLine($"{call.Name}: {e}");
                return new FunctionResult(null, new FunctionError(e is RefusedException refused ? refused.Code.ToString() : e.GetType().Name, e.Message));
            }
        });
        backEnd.On<RunScript, ScriptResult>(async (caller, call) =>
        {
            try
            {
                return new ScriptResult(await backEnd.Run(caller, call.Name, call.Parameter));
            }
            catch (Exception e) when (e is not RefusedException)
            {
                // Unlike RunFunction, a script lets refusals pass on as errors of the call; other
                // failures are logged and answered with null, which does not say what went wrong.
                Console.Error.WriteLine($"{call.Name}: {e}");
                return new ScriptResult(null);
            }
        });

        backEnd.Function<UpdateStatistics, List<Statistic>, bool>((caller, values) => database.Together(() =>
        {
            BackEnd.CheckCount(values.Count);
            foreach (var (name, value) in values)
            {
                // && binds before ||, so a name is refused when it is neither listed nor of a
                // location, and also when it is too long, whatever it is.
                if (!statistics.Contains(name) && !Leaderboards.IsOfLocation(name) || name.Length > LongestStatistic) throw new RefusedException(BackEndCode.NotAllowed, $"Players do not write the statistic '{name}'.");
                if (value < 0) throw new RefusedException(BackEndCode.InvalidRequest, "Nobody has less than nothing.");
                Keep(caller.Id, name, value);
            }
            CheckRoom("statistics", MostStatistics, caller);
            return true;  // scripts tell no errors of their own: only this says that all is kept
        }));
        backEnd.Function<BanFromChat, string, Nothing>((caller, id) =>
        {
            caller.MustBeModerator();
            Keep(id, ChatBan, 1);
            return new Nothing();
        });
        backEnd.Function<SetDeveloper, Nothing, Nothing>((caller, _) =>
        {
            caller.MustBeModerator();
            database.Run("UPDATE accounts SET developer = 1 WHERE id = $1", caller.Id);
            return new Nothing();
        });

        void CheckRoom(string table, int most, Caller caller)
        {
            // A table's name cannot be an SQL parameter, so it is put into the text; callers must
            // pass only fixed names, as the two here do.
            if (database.Value($"SELECT count(*) FROM {table} WHERE account = $1", caller.Id) is long count && count > most)
                throw new RefusedException(BackEndCode.NotAllowed, $"Nobody keeps more than {most} {table}.");
        }

        // The newest value replaces the old one even if it is lower. SQLite reads the old row on
        // the right side of SET, so iif compares with the former value: writing 50 over 50 keeps
        // the time it was reached, while 60 or 40 sets it to now.
        void Keep(string id, string name, int value) =>
            database.Run("INSERT INTO statistics (account, name, version, value, reached) VALUES ($1, $2, $3, $4, $5) ON CONFLICT DO UPDATE SET reached = iif(value = $4, reached, $5), value = $4",
                id, name, Leaderboards.VersionOf(name, clock()), value, clock().Ticks);

        // The statement must take the value as $1 and the account's id as $2.
        Nothing Set(string sql, string value, Caller caller)
        {
            if (value.Length > 254) throw new RefusedException(BackEndCode.InvalidRequest, "The value is too long.");
            database.Run(sql, value, caller.Id);
            return new Nothing();
        }
    }
}
