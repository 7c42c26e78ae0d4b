using System.Diagnostics;

namespace Benchmark;

internal static class Timing
{
    private const int Rounds = 15;

    /// <summary>Milliseconds that one call takes when nothing else holds the processor up: the best of several rounds, once all code is warm.</summary>
    internal static double Of(Action action, int calls = 100)
    {
        var best = double.MaxValue;
        for (var round = 0; round < Rounds; round++)
        {
            var start = Stopwatch.GetTimestamp();
            for (var i = 0; i < calls; i++) action();
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds / calls);
        }
        return best;
    }

    /// <summary>Milliseconds of one single call, the first of its kind included.</summary>
    internal static double Once(Action action)
    {
        var start = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    /// <summary>Bytes that a call leaves for the collector. Tiered compilation allocates now and then on this thread, too, so the least counts.</summary>
    internal static long Garbage(Action action)
    {
        var least = long.MaxValue;
        for (var round = 0; round < Rounds; round++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            action();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }
}
