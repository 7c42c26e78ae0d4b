using System.Globalization;

namespace Larkmoor.Services;

/// <summary>
/// Lets players use promo codes up, one use at a time. They cannot write to the codes themselves: whoever could would make new ones.
/// </summary>
internal sealed class PromoCodes
{
    private const string Count = "count", Expires = "exp_date", MetadataPrefix = "x-ms-meta-";

    /// <summary>As codes write dates: the day first.</summary>
    private static readonly CultureInfo dates = CultureInfo.GetCultureInfo("en-GB");

    private readonly Lock turn = new();
    private readonly HttpClient client = new();
    private readonly Func<string> opening;
    private readonly string address;

    /// <param name="opening">Signs for the codes' container.</param>
    internal PromoCodes(BackEnd backEnd, string address, Func<string> opening, Func<DateTime> clock)
    {
        (this.address, this.opening) = (address, opening);
        backEnd.On<UpdatePromoCode, Nothing>((caller, call) =>
        {
            lock (turn)
            {
                if (!caller.IsModerator && !IsOneUse(Read(call.Code), call.Metadata)) throw new RefusedException(BackEndCode.NotAllowed, "Players use codes up, and nothing else.");
                Send(HttpMethod.Put, call.Code, "comp=metadata&", call.Metadata).Dispose();
            }
            return new Nothing();
        });
        backEnd.On<DeletePromoCode, Nothing>((caller, call) =>
        {
            lock (turn)
            {
                if (!caller.IsModerator && !IsOver(Read(call.Code), clock())) throw new RefusedException(BackEndCode.NotAllowed, "The code can still be used.");
                Send(HttpMethod.Delete, call.Code).Dispose();
            }
            return new Nothing();
        });
    }

    private static bool IsOneUse(Dictionary<string, string> before, Dictionary<string, string> after) =>
        after.Count == before.Count && before.All(pair => after.TryGetValue(pair.Key, out var value) &&
            (pair.Key.Equals(Count, StringComparison.OrdinalIgnoreCase) ? Number(value) == Number(pair.Value) - 1 : value == pair.Value));

    /// <summary>Its last use is being made, or its day has passed, if only where the player lives.</summary>
    private static bool IsOver(Dictionary<string, string> code, DateTime now) => Number(code.GetValueOrDefault(Count)) <= 1 ||
        DateTime.TryParse(code.GetValueOrDefault(Expires), dates, out var end) && end < now + TimeSpan.FromHours(14);

    private static int? Number(string? text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : null;

    private Dictionary<string, string> Read(string code)
    {
        using var answer = Send(HttpMethod.Head, code);
        return answer.Headers.Where(static h => h.Key.StartsWith(MetadataPrefix, StringComparison.OrdinalIgnoreCase))
            .ToDictionary(static h => h.Key[MetadataPrefix.Length..], static h => h.Value.First(), StringComparer.OrdinalIgnoreCase);
    }

    private HttpResponseMessage Send(HttpMethod method, string code, string query = "", Dictionary<string, string>? metadata = null)
    {
        using var request = new HttpRequestMessage(method, $"{address}/{StorageAccess.PromoCodes}/{Uri.EscapeDataString(code)}.txt?{query}{opening()}")
        {
            Headers = { { "x-ms-version", BlobSignature.Version } },
        };
        foreach (var (name, value) in metadata ?? [])
            if (!request.Headers.TryAddWithoutValidation(MetadataPrefix + name, value)) throw new RefusedException(BackEndCode.InvalidRequest, $"'{name}' is no name.");
        var answer = client.Send(request);
        return answer.IsSuccessStatusCode ? answer : throw new RefusedException(BackEndCode.InvalidRequest, $"There is no such code: {(int)answer.StatusCode}.");
    }
}
