using System.Security.Cryptography;
using Microsoft.AspNetCore.Http;

namespace Larkmoor.Services;

/// <summary>The lasting code of each player, which friends are told and type.</summary>
public sealed class InviteCodes
{
    /// <summary>What codes are made of: no letter or digit that could be taken for another.</summary>
    private const string Letters = "ABCDEFGHJKLMNPQRTUVWXY346789";
    private const int Length = 6;
    private static readonly TimeSpan lookedUpFor = TimeSpan.FromMinutes(10);

    private readonly Database database;
    private readonly Func<DateTime> clock;

    /// <summary>Accounts cost nothing, so wrong codes are counted by the network's address, too, where a whole family may play.</summary>
    private readonly Allowance wrongOfPlayer, wrongOfAddress;
    private readonly Dictionary<(string Who, string Whom), DateTime> lookedUp = [];
    private readonly Lock gate = new();

    internal InviteCodes(Database database, Func<DateTime> clock)
    {
        (this.database, this.clock) = (database, clock);
        (wrongOfPlayer, wrongOfAddress) = (new(10, TimeSpan.FromMinutes(1), clock), new(40, TimeSpan.FromMinutes(1), clock));
    }

    public bool WasLookedUp(string who, string whom)
    {
        lock (gate) return lookedUp.TryGetValue((who, whom), out var since) && clock() - since < lookedUpFor;
    }

    /// <summary>Answers a form that holds the caller's id with the caller's code, and one that holds a code with its owner's id.</summary>
    internal async Task Answer(HttpContext context, Caller caller)
    {
        var form = context.Request.HasFormContentType ? await context.Request.ReadFormAsync(context.RequestAborted) : FormCollection.Empty;
        if (form.TryGetValue("PLAYFAB_ID", out var id))
        {
            caller.MustBe(id.ToString());
            await context.Response.WriteAsync(CodeOf(caller.Id));
        }
        else await context.Response.WriteAsync(OwnerOf(form["INVITE_CODE"].ToString(), caller.Id, caller.From));
    }

    private string CodeOf(string id) => database.Together(() =>
    {
        while (true)
        {
            if (database.Value("SELECT code FROM codes WHERE account = $1", id) is string code) return code;
            database.Run("INSERT OR IGNORE INTO codes (account, code) VALUES ($1, $2)", id, RandomNumberGenerator.GetString(Letters, Length));
        }
    });

    private string OwnerOf(string code, string asking, string address)
    {
        lock (gate)
        {
            var now = clock();
            foreach (var (old, _) in lookedUp.Where(l => now - l.Value >= lookedUpFor).ToList()) lookedUp.Remove(old);
            if (wrongOfPlayer.IsSpent(asking) || wrongOfAddress.IsSpent(address)) throw new RefusedException(BackEndCode.TooManyTries, "Too many wrong codes; wait a minute.");
            if (database.Value("SELECT account FROM codes WHERE code = $1", code.Trim().ToUpperInvariant()) is string owner)
            {
                lookedUp[(asking, owner)] = now;
                return owner;
            }
            wrongOfPlayer.Use(asking);
            wrongOfAddress.Use(address);
            return "0";
        }
    }
}
