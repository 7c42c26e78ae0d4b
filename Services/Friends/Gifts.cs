using System.Text.Json;

namespace Larkmoor.Services;

/// <summary>Friends ask each other for things and send them. Both lie in the inventory of whoever gets them.</summary>
public sealed class Gifts
{
    private const int MostTargets = 30, LongestPath = 100;

    /// <summary>So many things of one player's can wait for a friend's answer: more than there are to ask for.</summary>
    private const int MostAsks = 100;
    private const string Ask = "request", Gift = "answer";
    private static readonly TimeSpan askLife = TimeSpan.FromDays(1);

    private readonly Database database;
    private readonly Friends friends;
    private readonly Func<DateTime> clock;

    internal Gifts(BackEnd backEnd, Database database, Friends friends, Func<DateTime> clock)
    {
        (this.database, this.friends, this.clock) = (database, friends, clock);
        backEnd.Function<SendRequest, GiftParameters, List<string>?>(Send);
        backEnd.Function<RemoveRequests, RemoveRequestData, List<string>?>((caller, requests) => Remove(caller, requests.IDs));
    }

    /// <summary>Answers with those whom nothing reached.</summary>
    private List<string>? Send(Caller caller, GiftParameters request)
    {
        caller.MustBe(request.Key);
        if (request.Targets.Count > MostTargets) throw new RefusedException(BackEndCode.InvalidRequest, $"At most {MostTargets} friends are reached at once.");
        if (!request.Data.StartsWith("Items.", StringComparison.Ordinal) || request.Data.Length > LongestPath || request.Type is not (Ask or Gift))
            throw new RefusedException(BackEndCode.InvalidRequest, "Friends ask for items, and send them.");
        return database.Together(() =>
        {
            List<string> failed = [.. request.Targets.Distinct().Where(target =>
                !friends.AreFriends(caller.Id, target) || !(request.Type == Ask ? AskFor(caller.Id, target, request.Data) : Give(caller.Id, target, request.Data)))];
            return failed.Count == 0 ? null : failed;
        });
    }

    /// <summary>Asks a friend for an item, in place of an older request for the same one; false when the friend has enough to answer.</summary>
    private bool AskFor(string asker, string target, string item)
    {
        var oldest = (clock() - askLife).Ticks;
        database.Run("DELETE FROM items WHERE item = $1 AND purchased < $2 AND account = $3", Ask, oldest, target);
        database.Run("DELETE FROM asks WHERE asked < $1", oldest);
        if (database.Value("SELECT count(*) FROM asks WHERE asker = $1 AND friend = $2 AND answered = 0 AND item <> $3", asker, target, item) is >= (long)MostAsks) return false;
        database.Run("INSERT INTO asks (asker, friend, item, asked, answered) VALUES ($1, $2, $3, $4, 0) ON CONFLICT DO UPDATE SET asked = $4, answered = 0", asker, target, item, clock().Ticks);
        var data = DataOf(asker, item);
        if (database.Run("UPDATE items SET purchased = $1 WHERE account = $2 AND item = $3 AND data = $4", clock().Ticks, target, Ask, data) == 0) Put(target, Ask, data);
        return true;
    }

    /// <summary>Sends an item that was asked for, once. Whoever tries again, since the answer was lost, hears that it has arrived.</summary>
    private bool Give(string giver, string asker, string item)
    {
        if (database.Value("SELECT answered FROM asks WHERE asker = $1 AND friend = $2 AND item = $3 AND asked >= $4", asker, giver, item, (clock() - askLife).Ticks) is not long answered) return false;
        if (answered != 0) return true;
        database.Run("UPDATE asks SET answered = 1 WHERE asker = $1 AND friend = $2 AND item = $3", asker, giver, item);
        Put(asker, Gift, DataOf(giver, item));
        return true;
    }

    private static string DataOf(string from, string item) => JsonSerializer.Serialize(new SortedDictionary<string, string>(StringComparer.Ordinal) { ["from"] = from, ["item"] = item });

    private void Put(string account, string kind, string data) =>
        database.Run("INSERT INTO items (id, account, item, data, purchased) VALUES ($1, $2, $3, $4, $5)", Guid.NewGuid().ToString("N"), account, kind, data, clock().Ticks);

    /// <summary>Answers with the ids that were not the caller's.</summary>
    private List<string>? Remove(Caller caller, List<string> ids) => database.Together(() =>
    {
        List<string> failed = [.. ids.Distinct().Where(id => database.Run("DELETE FROM items WHERE id = $1 AND account = $2", id, caller.Id) == 0)];
        return failed.Count == 0 ? null : failed;
    });
}
