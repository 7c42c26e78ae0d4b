using System.Text.Json;
using System.Text.Json.Nodes;

namespace Larkmoor.Services;

/// <summary>What players are told when they are next there. A message waits until the game says that it has been saved.</summary>
public sealed class Inbox
{
    /// <summary>How many messages of one kind wait for a player. Older ones go, but never those of another kind.</summary>
    private const int MostWaiting = 100;

    private readonly Database database;
    private readonly Func<DateTime> clock;

    internal Inbox(BackEnd backEnd, Database database, Func<DateTime> clock)
    {
        (this.database, this.clock) = (database, clock);
        backEnd.Function<CheckMessagesAzure, Nothing, List<GuildMessageContainer>>((caller, _) =>
        {
            BeforeReading?.Invoke();
            return database.Rows("SELECT id, kind, text FROM messages WHERE account = $1 ORDER BY id",
                static row => new GuildMessageContainer(row.GetInt64(0), row.GetString(1), row.GetString(2)), caller.Id);
        });
        backEnd.Function<ForgetMessages, List<long>, Nothing>((caller, ids) => database.Together(() =>
        {
            foreach (var id in ids) database.Run("DELETE FROM messages WHERE id = $1 AND account = $2", id, caller.Id);
            return new Nothing();
        }));
    }

    /// <summary>Raised before messages are read: the last moment to add what has come due meanwhile, such as prizes.</summary>
    public event Action? BeforeReading;

    /// <summary>Gives players a promo code; a silent one acts without a word.</summary>
    /// <param name="players">Their ids, or "*" for everybody there is.</param>
    /// <returns>How many players there are of these.</returns>
    internal int SendCode(string code, string players, bool silent) => database.Together(() =>
    {
        var given = players.Split([' ', ',', '\r', '\n'], StringSplitOptions.RemoveEmptyEntries);
        var ids = database.Rows("SELECT id FROM accounts", static r => r.GetString(0)).Where(id => players.Trim() == "*" || given.Contains(id)).ToList();
        foreach (var id in ids) Put(id, "PromocodeGuildMessage", new { Promocode = code, Silent = silent });
        return ids.Count;
    });

    /// <summary>Leaves a message of the game's kinds; it bears the time.</summary>
    /// <param name="sender">The player who caused it; what is new takes the place of an older one of the kind.</param>
    public void Put(string account, string kind, object message, string? sender = null) => database.Together(() =>
    {
        var text = JsonSerializer.SerializeToNode(message)!.AsObject();
        text["date"] = clock().Ticks / TimeSpan.TicksPerMillisecond;
        database.Run("DELETE FROM messages WHERE account = $1 AND kind = $2 AND sender = $3", account, kind, sender);
        database.Run("INSERT INTO messages (account, kind, text, sender) SELECT id, $2, $3, $4 FROM accounts WHERE id = $1", account, kind, text.ToJsonString(), sender);
        return database.Run("DELETE FROM messages WHERE account = $1 AND kind = $2 AND id NOT IN (SELECT id FROM messages WHERE account = $1 AND kind = $2 ORDER BY id DESC LIMIT $3)", account, kind, MostWaiting);
    });
}
