using System.Collections.Concurrent;

namespace Larkmoor.Services;

/// <summary>Opens to each player the containers that are theirs or shared, and no others. Only this side knows the account's key.</summary>
internal sealed class StorageAccess
{
    internal const string PromoCodes = "promocodes", Avatars = "avatars";
    private static readonly TimeSpan life = TimeSpan.FromHours(6);

    /// <summary>What players, and what moderators, do in the containers that all share.</summary>
    private static readonly (string Container, string Players, string Moderators)[] shared =
        [(Avatars, "rc", "rcwd"), (PromoCodes, "r", "rcwd"), (News.Container, "r", "rcwd"), ("data", "r", "rcwd")];

    internal static bool IsShared(string container) => shared.Any(known => known.Container == container);

    private readonly ConcurrentDictionary<string, bool> made = [];
    private readonly IBlobAccount account;

    /// <param name="address">Where players reach the account.</param>
    internal StorageAccess(BackEnd backEnd, Database database, IBlobAccount account, BlobSignature signature, string address, News news, Func<DateTime> clock)
    {
        this.account = account;
        _ = new PromoCodes(backEnd, database, account, clock);
        backEnd.On<OpenStorage, Storage>(async (caller, _) =>
        {
            var (own, until) = (caller.Id.ToLowerInvariant(), clock() + life);
            await Make(own);
            foreach (var (name, _, _) in shared) await Make(name);
            await news.Begin();
            var signatures = shared.ToDictionary(s => s.Container, s => signature.ForContainer(s.Container, caller.IsModerator ? s.Moderators : s.Players, until));
            signatures[own] = signature.ForContainer(own, "rcw", until);
            return new Storage(address, signatures, (int)(life / 2).TotalSeconds);
        });
    }

    private async Task Make(string container)
    {
        if (made.ContainsKey(container)) return;
        await account.Make(container);
        made[container] = true;
    }
}
