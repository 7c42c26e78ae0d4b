namespace Larkmoor.Services;

/// <summary>How many may be busy with something at the same time: altogether, and from one network address.</summary>
internal sealed class Places(int all, int each)
{
    private readonly Dictionary<string, int> taken = [];
    private int sum;

    /// <summary>Takes a place until it is disposed of; none is left when there is none to dispose of.</summary>
    internal IDisposable? Take(string who)
    {
        lock (taken)
        {
            var own = taken.GetValueOrDefault(who);
            if (sum >= all || own >= each) return null;
            (taken[who], sum) = (own + 1, sum + 1);
            return new Place(this, who);
        }
    }

    private sealed class Place(Places places, string who) : IDisposable
    {
        public void Dispose()
        {
            lock (places.taken)
            {
                places.sum--;
                if (--places.taken[who] == 0) places.taken.Remove(who);
            }
        }
    }
}
