/*
 * Holds notices between friends in the database until the receiver's game asks for them. The
 * constructor registers the calls by which a game gets a device id, takes over a device, switches
 * delivery and fetches; Answer takes a notice over HTTP and hands it to Keep for each friend among
 * its targets. Both sides meet in two tables: push_devices tells whether an account receives
 * notices, and pushes holds those that wait.
 */
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Web;
using Microsoft.AspNetCore.Http;

namespace Larkmoor.Services;

/// <summary>Notices from friends. They wait here until the game of whoever they are for fetches them, for a day at most.</summary>
internal sealed class Pushes
{
    internal const string FunctionName = "SendPush";
    /// <summary>
    /// Longest counts UTF-16 units, Most is what may wait for one account, and MostTargets counts
    /// the ids as sent, before duplicates are dropped.
    /// </summary>
    private const int Longest = 200, Most = 20, MostTargets = 300;
    private static readonly TimeSpan life = TimeSpan.FromDays(1);

    private readonly Accounts accounts;
    private readonly Database database;
    private readonly Friends friends;
    private readonly Func<DateTime> clock;

    /// <summary>What a game sends, as far as it matters here.</summary>
    private sealed record Message(Dictionary<string, string>? Contents, Dictionary<string, string>? Headings,
        [property: JsonPropertyName("include_external_user_ids")] List<string>? Targets, [property: JsonPropertyName("existing_android_channel_id")] string? Channel);

    internal Pushes(BackEnd backEnd, Database database, Accounts accounts, Friends friends, Func<DateTime> clock)
    {
        (this.accounts, this.database, this.friends, this.clock) = (accounts, database, friends, clock);
        backEnd.On<RegisterForPushes, PushDevice>((caller, call) =>
        {
            var id = Guid.NewGuid().ToString("N");
            // On a conflict the existing row takes the new id, so the one it had no longer names a
            // device.
            database.Run("INSERT INTO push_devices (account, id, delivers) VALUES ($1, $2, $3) ON CONFLICT DO UPDATE SET id = $2, delivers = $3", caller.Id, id, call.Delivers ? 1 : 0);
            return new PushDevice(id);
        });
        backEnd.On<SetPushOwner, Nothing>((caller, call) =>
        {
            caller.MustBe(call.PlayerId);
            database.Together(() =>
            {
                if (database.Value("SELECT account FROM push_devices WHERE id = $1", call.DeviceId) as string == caller.Id) return 0;
                // The caller's other device goes first, so that taking over this one does not
                // leave two rows. If A had the device and B claims it, A has none afterwards and
                // no notices are kept for A.
                database.Run("DELETE FROM push_devices WHERE account = $1", caller.Id);
                // A row that is taken over keeps its delivers value. If there is none, the id must
                // be a GUID of 32 digits without hyphens, as registering gives them.
                if (database.Run("UPDATE push_devices SET account = $1 WHERE id = $2", caller.Id, call.DeviceId) > 0 || !Guid.TryParseExact(call.DeviceId, "N", out _)) return 0;
                // Whoever had the device was deleted, or plays on another one.
                return database.Run("INSERT INTO push_devices (account, id, delivers) VALUES ($1, $2, 1)", caller.Id, call.DeviceId);
            });
            return new Nothing();
        });
        backEnd.On<SwitchPushes, Nothing>((caller, call) =>
        {
            // This affects later notices only; those that wait can still be fetched.
            database.Run("UPDATE push_devices SET delivers = $1 WHERE account = $2", call.On ? 1 : 0, caller.Id);
            return new Nothing();
        });
        backEnd.On<FetchPushes, WaitingPushes>((caller, _) => database.Together(() =>
        {
            var found = database.Rows("SELECT channel, title, text, sender FROM pushes WHERE account = $1 AND sent >= $2 ORDER BY id",
                static r => new Push(r.GetString(0), r.GetString(1), r.GetString(2), r.GetString(3)), caller.Id, (clock() - life).Ticks);
            // Rows too old to be handed out go as well, and what was read above is not given
            // again.
            database.Run("DELETE FROM pushes WHERE account = $1", caller.Id);
            return new WaitingPushes(found);
        }));
    }

    /// <summary>Every game knows the function's code, so it is the session that tells who writes, and only friends are written to.</summary>
    internal async Task Answer(HttpContext context, string? session)
    {
        var sender = accounts.CallerOf(session, context.From()).Id;
        using var body = new StreamReader(context.Request.Body);
        Message? message;
        try
        {
            // The body is URL-encoded JSON: %7B%7D is read as {}.
            message = JsonSerializer.Deserialize<Message>(HttpUtility.UrlDecode(await body.ReadToEndAsync(context.RequestAborted)), JsonSerializerOptions.Web);
        }
        catch (JsonException e)
        {
            throw new RefusedException(BackEndCode.InvalidRequest, e.Message);
        }
        var (title, text) = (message?.Headings?.GetValueOrDefault("en") ?? "", message?.Contents?.GetValueOrDefault("en") ?? "");
        // 200 letters pass, 201 do not. The pattern also refuses a missing list and a body of
        // null; an empty list passes and sends nothing.
        if (title.Length > Longest || text.Length > Longest || message?.Targets is not { Count: <= MostTargets } targets)
            throw new RefusedException(BackEndCode.InvalidRequest, $"A push has up to {Longest} letters.");
        // Targets who are not friends are passed over without telling the sender.
        foreach (var target in targets.Distinct())
            if (friends.AreFriends(sender, target)) Keep(target, message.Channel ?? "", title, text, sender);
    }

    private void Keep(string player, string channel, string title, string text, string sender) => database.Together(() =>
    {
        // Without a device the value is null, with delivery off 0; SQLite's integers come as long,
        // hence 1L.
        if (database.Value("SELECT delivers FROM push_devices WHERE account = $1", player) is not 1L) return 0;
        database.Run("INSERT INTO pushes (account, sent, channel, title, text, sender) VALUES ($1, $2, $3, $4, $5, $6)", player, clock().Ticks, channel[..Math.Min(channel.Length, Longest)], title, text, sender);
        // The highest ids count as the newest: with 20 waiting, the new one makes 21 and the
        // lowest goes, whoever sent it.
        return database.Run("DELETE FROM pushes WHERE account = $1 AND id NOT IN (SELECT id FROM pushes WHERE account = $1 ORDER BY id DESC LIMIT $2)", player, Most);
    });
}
