using System.Globalization;

namespace Larkmoor.Services;

/// <summary>
/// Lets players use promo codes up, one use at a time. They cannot write to the codes themselves: whoever could would make new ones.
/// </summary>
internal sealed class PromoCodes
{
    private const string Count = "count", Expires = "exp_date";

    /// <summary>As codes write dates: the day first.</summary>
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

    /// <summary>One after the other, or two players could make the same use of a code.</summary>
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

    /// <summary>Its last use is being made, or its day has passed, if only where the player lives.</summary>
    private static bool IsOver(Dictionary<string, string> code, DateTime now) => Number(code.GetValueOrDefault(Count)) <= 1 ||
        DateTime.TryParse(code.GetValueOrDefault(Expires), dates, out var end) && end < now + TimeSpan.FromHours(14);

    private static int? Number(string? text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;
}
