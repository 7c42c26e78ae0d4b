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

    private readonly SemaphoreSlim turn = new(1);
    private readonly IBlobAccount blobs;

    internal PromoCodes(BackEnd backEnd, IBlobAccount blobs, Func<DateTime> clock)
    {
        this.blobs = blobs;
        backEnd.On<UpdatePromoCode, Nothing>((caller, call) => Change(call.Code, async before =>
        {
            if (!caller.IsModerator && !IsOneUse(before, call.Metadata)) throw new RefusedException(BackEndCode.NotAllowed, "Players use codes up, and nothing else.");
            return await blobs.SetMetadata(StorageAccess.PromoCodes, FileOf(call.Code), call.Metadata);
        }));
        backEnd.On<DeletePromoCode, Nothing>((caller, call) => Change(call.Code, async before =>
        {
            if (!caller.IsModerator && !IsOver(before, clock())) throw new RefusedException(BackEndCode.NotAllowed, "The code can still be used.");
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

    /// <summary>Whether a code may be deleted: its last use is being made, or its day has passed, if only where the player lives.</summary>
    private static bool IsOver(Dictionary<string, string> code, DateTime now) => Number(code.GetValueOrDefault(Count)) <= 1 ||
        DateTime.TryParse(code.GetValueOrDefault(Expires), dates, out var end) && end < now + TimeSpan.FromHours(14);

    private static int? Number(string? text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;
}
