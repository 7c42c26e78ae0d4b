using System.Globalization;

namespace Larkmoor.Services;

/// <summary>
/// Lets players use promo codes up, one use at a time. They cannot write to the codes themselves: whoever could would make new ones.
/// </summary>
internal sealed class PromoCodes
{
    private const string Count = "count", PersonalCount = "p_count", Expires = "exp_date";
    private const int ForEverybody = 1_000_000_000;

    /// <summary>What a new host has: a present, and the passes, which nobody sells.</summary>
    private static readonly (string Code, int Uses, string Items)[] first =
    [
        ("WELCOME", 1, "Items.Resources.Coins;300\r\nItems.HOTools.Magnet;3"),
        ("TOWNPASS", 12, "Items.Others.VipPassDailyQuests;1"),
        ("TOURNAMENTPASS", 12, "Items.Others.VipPassTournamentQuests;1"),
        ("OWLPASS", 12, "Items.Others.VipPassOwl;1"),
        ("ROADPASS", 12, "Items.Others.VipPassRoad;1"),
    ];

    /// <summary>The culture in which codes write their dates: the day first.</summary>
    private static readonly CultureInfo dates = CultureInfo.GetCultureInfo("en-GB");

    private static readonly TimeSpan moment = TimeSpan.FromMinutes(10);

    private readonly SemaphoreSlim turn = new(1);
    private readonly Database database;
    private readonly IBlobAccount blobs;
    private readonly Func<DateTime> clock;

    internal PromoCodes(BackEnd backEnd, Database database, IBlobAccount blobs, Func<DateTime> clock)
    {
        (this.database, this.blobs, this.clock) = (database, blobs, clock);
        backEnd.On<UpdatePromoCode, Nothing>((caller, call) => Change(call.Code, async before =>
        {
            if (caller.IsModerator)
            {
                if (!call.Metadata.All(static pair => pair.Key.All(static letter => char.IsAsciiLetterOrDigit(letter) || letter == '_') && BlobStore.CanGoOut(pair.Value)))
                    throw new RefusedException(BackEndCode.InvalidRequest, "Nobody could be told of this, nor get the code.");
                return await blobs.SetMetadata(StorageAccess.PromoCodes, FileOf(call.Code), call.Metadata);
            }
            if (Number(before.GetValueOrDefault(Count)) is not { } left || !IsOneUse(before, call.Metadata)) throw new RefusedException(BackEndCode.NotAllowed, "Players use codes up, and nothing else.");
            if (!MayUse(caller.Id, call.Code, before, out var again)) throw new RefusedException(BackEndCode.NotAllowed, "The player has used this code.");
            if (again) return true;
            before[Count] = (left - 1).ToString(CultureInfo.InvariantCulture);
            return await blobs.SetMetadata(StorageAccess.PromoCodes, FileOf(call.Code), before)
                && database.Run("INSERT INTO used_codes (account, code, uses, last) VALUES ($1, $2, 1, $3) ON CONFLICT DO UPDATE SET uses = uses + 1, last = $3", caller.Id, call.Code, clock().Ticks) > 0;
        }));
        backEnd.On<DeletePromoCode, Nothing>((caller, call) => Change(call.Code, async before =>
        {
            var isLastUse = Number(before.GetValueOrDefault(Count)) <= 1 && MayUse(caller.Id, call.Code, before, out var again) && !again;
            if (!caller.IsModerator && !isLastUse && !IsOver(before)) throw new RefusedException(BackEndCode.NotAllowed, "The code can still be used.");
            database.Run("DELETE FROM used_codes WHERE code = $1", call.Code);
            return await blobs.Delete(StorageAccess.PromoCodes, FileOf(call.Code));
        }));
    }

    /// <summary>Puts the first codes into a new host. They do not expire, and each player can use them so many times.</summary>
    internal static async Task PutFirst(IBlobAccount blobs)
    {
        foreach (var (code, uses, items) in first) await blobs.Put(StorageAccess.PromoCodes, FileOf(code), items, new() { [Count] = $"{ForEverybody}", [PersonalCount] = $"{uses}" });
    }

    internal static async Task<bool> Exists(IBlobAccount blobs, string code) => code.Length is > 0 and <= 100 && await blobs.ReadMetadata(StorageAccess.PromoCodes, FileOf(code)) is not null;

    /// <summary>Changes what is noted of a code, one call after the other, or two players could take the same last use of it.</summary>
    private async Task<Nothing> Change(string code, Func<Dictionary<string, string>, Task<bool>> change)
    {
        await turn.WaitAsync();
        try
        {
            if (await blobs.ReadMetadata(StorageAccess.PromoCodes, FileOf(code)) is { } before && await change(before)) return new Nothing();
        }
        finally
        {
            turn.Release();
        }
        throw new RefusedException(BackEndCode.InvalidRequest, "There is no such code.");
    }

    private static string FileOf(string code) => $"{code}.txt";

    private static bool IsOneUse(Dictionary<string, string> before, Dictionary<string, string> after) =>
        after.Count == before.Count && before.All(pair => after.TryGetValue(pair.Key, out var value) &&
            (pair.Key.Equals(Count, StringComparison.OrdinalIgnoreCase) ? Number(value) == Number(pair.Value) - 1 : value == pair.Value));

    /// <summary>Whether a player has a use left.</summary>
    /// <param name="again">It was the last one a moment ago. The answer may have been lost, so whoever tries again hears that it went well, and nothing is taken from the others.</param>
    private bool MayUse(string player, string code, Dictionary<string, string> metadata, out bool again)
    {
        var used = database.Rows("SELECT uses, last FROM used_codes WHERE account = $1 AND code = $2", static row => (Times: row.GetInt64(0), Last: new DateTime(row.GetInt64(1))), player, code);
        var isSpent = used is [var (times, _)] && times >= Number(metadata.GetValueOrDefault(PersonalCount));
        again = isSpent && (clock() - used[0].Last).Duration() < moment;
        return !isSpent || again;
    }

    /// <summary>Whether its day has passed, also where it does so last: players' games take a code away as soon as it is over for them.</summary>
    private bool IsOver(Dictionary<string, string> code) => DateTime.TryParse(code.GetValueOrDefault(Expires), dates, out var end) && end < clock() - TimeSpan.FromHours(12);

    private static int? Number(string? text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;
}
