/*
 * Keeps the moments of recent uses for each name; Use records one without refusing anything, so a
 * caller asks IsSpent first, and both work under the same lock because counting in Left also drops
 * what is over.
 */
namespace Larkmoor.Services;

/// <summary>How often somebody may do something in a while.</summary>
public sealed class Allowance(int most, TimeSpan span, Func<DateTime> clock)
{
    private const int FewKnown = 1000;

    private readonly Dictionary<string, Queue<DateTime>> uses = [];
    private readonly Lock gate = new();
    private int cleanAt = FewKnown;

    public bool IsSpent(string who)
    {
        lock (gate) return uses.TryGetValue(who, out var times) && Left(times) >= most;
    }

    public void Use(string who)
    {
        lock (gate)
        {
            if (uses.Count >= cleanAt)
            {
                foreach (var (old, times) in uses.ToList())
                    if (Left(times) == 0) uses.Remove(old);
                // Sweeping waits until the names have doubled, so its cost spreads over many uses:
                // with 1500 left the next comes at 3000, with 200 left at 1000.
                cleanAt = Math.Max(2 * uses.Count, FewKnown);
            }
            if (!uses.TryGetValue(who, out var own)) uses[who] = own = new();
            own.Enqueue(clock());
        }
    }

    /// <summary>Forgets what is over. The clock may have been put back.</summary>
    private int Left(Queue<DateTime> times)
    {
        while (times.TryPeek(out var first) && (clock() - first).Duration() >= span) times.Dequeue();
        return times.Count;
    }
}
