namespace Larkmoor.Services;

/// <summary>Opens to each player the containers that are theirs or shared, and no others. Only this side knows the account's key.</summary>
internal sealed class StorageAccess
{
    internal const string PromoCodes = "promocodes";
    private static readonly TimeSpan life = TimeSpan.FromHours(6);

    /// <summary>What players, and what moderators, do in the containers that all share.</summary>
    private static readonly (string Container, string Players, string Moderators)[] shared =
        [("avatars", "rc", "rcwd"), (PromoCodes, "r", "rcwd"), ("news", "r", "rcwd"), ("data", "r", "rcwd")];

    private readonly HashSet<string> made = [];
    private readonly string address;
    private readonly BlobSignature signature;
    private readonly HttpClient client = new();

    internal StorageAccess(BackEnd backEnd, BlobSignature signature, string address, Func<DateTime> clock)
    {
        (this.signature, this.address) = (signature, address);
        _ = new PromoCodes(backEnd, address, () => signature.ForContainer(PromoCodes, "rwd", clock() + TimeSpan.FromMinutes(5)), clock);
        backEnd.On<OpenStorage, Storage>((caller, _) =>
        {
            var (own, until) = (caller.Id.ToLowerInvariant(), clock() + life);
            var opening = signature.ForAccount(until);
            Make(own, opening);
            foreach (var (name, _, _) in shared) Make(name, opening);
            var signatures = shared.ToDictionary(s => s.Container, s => signature.ForContainer(s.Container, caller.IsModerator ? s.Moderators : s.Players, until));
            signatures[own] = signature.ForContainer(own, "rcw", until);
            return new Storage(address, signatures, (int)(life / 2).TotalSeconds);
        });
    }

    private void Make(string container, string opening)
    {
        lock (made)
            if (made.Contains(container)) return;
        using var request = new HttpRequestMessage(HttpMethod.Put, $"{address}/{container}?restype=container&{opening}") { Headers = { { "x-ms-version", BlobSignature.Version } } };
        using var answer = client.Send(request);
        if ((int)answer.StatusCode is not (201 or 409)) throw new RefusedException(BackEndCode.Unavailable, $"The blob store refuses a container: {(int)answer.StatusCode}.");
        lock (made) made.Add(container);
    }
}
