using System.Text.Json;
using Engine;
using Goods = System.Collections.Generic.Dictionary<string, int>;

namespace Tour;

/// <summary>
/// What the player ought to have, by the prices and promises that were shown. It is written before the game acts and outlasts the program: after a
/// sudden end the game may be at any balance since the last one that was sealed, but at no other.
/// </summary>
internal sealed class Ledger
{
    internal const string Coins = PlayerController.CoinsResource, Crystals = PlayerController.CrystalsResource, Experience = PlayerController.XPResource,
        Energy = PlayerController.EnergyResource, Portrait = "portrait", Wishes = "open wishes";

    /// <param name="Balances">The last one is due.</param>
    /// <param name="Level">The last one whose reward is in the balances.</param>
    /// <param name="Checked">Since then energy may have come back.</param>
    /// <param name="Tired">It has been below the full bar since then.</param>
    private sealed record Books(List<Goods> Balances, int Level, DateTime Checked, bool Tired);

    private readonly string path;
    private Books books;

    private readonly bool strict;

    /// <summary>So many of the last balances may be the real one: which of them a sudden end has left shows at the first check, and a new day's present comes before.</summary>
    private int open = 1;

    /// <summary>Goes on with the books in the file, or opens them with what the player has.</summary>
    /// <param name="strict">Without it, the player may also win and spend what nobody enters.</param>
    internal Ledger(string path, bool strict)
    {
        (this.path, this.strict) = (path, strict);
        books = File.Exists(path) ? JsonSerializer.Deserialize<Books>(File.ReadAllText(path))! : Fresh();
        // Whether the welcome has been undone shows at once; it is answered anew before anything else can be counted.
        var kept = books.Balances.FindAll(due => Introduction(due).SequenceEqual(Introduction(Held())));
        Write(kept.Count > 0 ? books with { Balances = kept } : throw new Stuck("The player's name or portrait is lost."));
        open = kept.Count;

        static IEnumerable<string> Introduction(Goods goods) => goods.Keys.Where(static name => name == Portrait || name.StartsWith(Called(""), StringComparison.Ordinal)).Order();
    }

    internal static PlayerInfoModel Owner => PlayerController.Instance.PlayerInfo;
    internal static string PointsIn(LocationModel place) => $"points in {place.Name}";
    internal static string Called(string name) => $"the name {name}";

    /// <summary>Until <see cref="Seal"/>, a sudden end may undo this, but only as a whole.</summary>
    internal void Enter(string what, params IReadOnlyList<(string Name, int Count)> entries)
    {
        Console.WriteLine($"Ledger: {what}: {string.Join(", ", entries.Select(static e => $"{e.Count:+0;-0} {e.Name}"))}");
        var next = With(books.Balances[^1], entries);
        Write(books with { Balances = [.. books.Balances, .. books.Balances.TakeLast(open).Select(due => With(due, entries))], Tired = books.Tired || next.GetValueOrDefault(Energy) < Owner.GetCurrentMaxEnergy() });
    }

    internal bool Has(string name) => books.Balances[^1].ContainsKey(name);

    /// <summary>The player has seen that all of it happened.</summary>
    internal void Seal() => Write(books with { Balances = [.. books.Balances.TakeLast(open)] });

    /// <summary>Compares the books with what the player has. All rewards must have landed, and all levels must be celebrated.</summary>
    /// <param name="restarted">The program has begun anew since the last check: what was not sealed may be undone.</param>
    internal void Check(bool restarted)
    {
        var held = Held();
        var differences = books.Balances.Skip(restarted ? 0 : books.Balances.Count - 1).Select(due => Differences(WithLevels(due), held)).MinBy(static d => d.Count)!;
        if (strict && differences.Count > 0) throw new Stuck($"The player has {string.Join("; ", differences)}.");
        Write(Fresh());
        open = 1;
    }

    private Goods WithLevels(Goods due)
    {
        var rules = Owner.Settings!;
        var reached = rules.GetLevelForXP(due.GetValueOrDefault(Experience));
        if (reached > books.Level) due = With(due, [(Energy, Math.Max(rules.GetMaxEnergyForLevel(reached) - due.GetValueOrDefault(Energy), 0))]);
        for (var level = books.Level + 1; level <= reached; level++) due = With(due, RewardOf(level));
        return due;
    }

    internal static (string, int)[] RewardOf(int level) =>
        [(Coins, Owner.Settings!.LevelCompleteRewardCoins), (Energy, Owner.Settings.LevelCompleteRewardEnergy), (Crystals, Owner.Settings.GetCrystalsRewardForLeveleUp(level))];

    private List<string> Differences(Goods due, Goods held)
    {
        var now = TimeService.CurSystemTimeDT;
        var rested = !books.Tired ? 0 : now.Date != books.Checked.Date ? Owner.GetCurrentMaxEnergy()
            : 1 + (int)((now - books.Checked).TotalSeconds * Plans.Haste / Owner.Settings!.EnergyRecoveryTime);  // timers run as fast as the plan plays
        return
        [
            .. from name in due.Keys.Union(held.Keys)
               let surplus = held.GetValueOrDefault(name) - due.GetValueOrDefault(name)
               where surplus < 0 || surplus > (name == Energy ? rested : 0)
               select $"{held.GetValueOrDefault(name)} of {name} instead of {due.GetValueOrDefault(name)}",
        ];
    }

    private static Books Fresh() => new([Held()], Owner.Level, TimeService.CurSystemTimeDT, !Owner.IsMaxEnergy);

    private static Goods Held() => With([],
    [
        (Coins, Owner.Coins), (Crystals, Owner.Crystals), (Experience, Owner.Experience), (Energy, Owner.Energy), (PlayerController.CouponsResource, Owner.Coupons),
        (Wishes, GameController.Instance.QuestsInProgress.Concat(GameController.Instance.QuestsCompleted).Count(static quest => quest.IsVisible)), (Portrait, (int)Owner.Avatar), (Called(Owner.PlayerName), PlayerController.Instance.IsDisplayNameWasChosen() ? 1 : 0),
        // What a figure wears from the start comes with it.
        .. PlayerController.Instance.Inventory.InventoryItems.Values.Where(static item => item.Model is not ClothingItemModel own || own.CanBeBought()).Select(static item => (item.ItemName, item.Count)),
        .. MapController.Instance.Locations.Select(static place => (PointsIn(place), place.HOData.Points)),
    ]);

    private static Goods With(Goods goods, IEnumerable<(string Name, int Count)> entries)
    {
        var sum = new Goods(goods);
        foreach (var (name, count) in entries)
            if (count != 0) sum[name] = sum.GetValueOrDefault(name) + count;
        return sum;
    }

    private void Write(Books next)
    {
        books = next;
        Files.Replace(path, stream => JsonSerializer.Serialize(stream, next));
    }
}
