namespace Larkmoor.Frame;

/// <summary>How long ago something was that is remembered by <see cref="TimeService"/>'s clock.</summary>
/// <remarks>
/// Clocks are put back, too. A moment that lies ahead is taken for now, and is kept as now: else it would go on being "just now" until the clock had come
/// as far again.
/// </remarks>
public static class Moments
{
    /// <summary>Milliseconds since a moment of <see cref="TimeService.CurSystemTime"/>.</summary>
    public static long Since(ref long moment) => TimeService.CurSystemTime - Passed(ref moment);

    /// <summary>Milliseconds since a moment of <see cref="TimeService.CurSystemTimeUTC"/>.</summary>
    public static long SinceUTC(ref long moment) => TimeService.CurSystemTimeUTC - Settle(ref moment, TimeService.CurSystemTimeUTC);

    /// <summary>Since a moment of <see cref="TimeService.CurSystemTimeDT"/>.</summary>
    public static TimeSpan Since(ref DateTime moment) => TimeService.CurSystemTimeDT - Settle(ref moment, TimeService.CurSystemTimeDT);

    /// <summary>Since a moment of <see cref="TimeService.CurSystemTimeDTUTC"/>.</summary>
    public static TimeSpan SinceUTC(ref DateTime moment) => TimeService.CurSystemTimeDTUTC - Settle(ref moment, TimeService.CurSystemTimeDTUTC);

    /// <summary>The moment itself, to be compared with another one of <see cref="TimeService.CurSystemTime"/>.</summary>
    public static long Passed(ref long moment) => Settle(ref moment, TimeService.CurSystemTime);

    private static T Settle<T>(ref T moment, T now) where T : struct, IComparable<T>
    {
        if (TimeService.Initialized && moment.CompareTo(now) > 0) moment = now;  // before, the clock stands at 0
        return moment;
    }
}
