namespace Larkmoor.Events;

/// <summary>When an event takes place: it begins once in each interval and then lasts its time, also beyond the interval's end.</summary>
/// <remarks>Intervals that come again stand for one in every month or year; an index tells which of them is meant.</remarks>
public sealed class DateTimeIntervals
{
    private const long Hour = 3_600_000, ShortestWait = 50;

    public List<DateTimeInterval> Intervals = [];
    public int DurationHours;

    private long Duration => DurationHours * Hour;

    /// <summary>-1 outside of all; where several overlap, the first.</summary>
    public int GetInterval(long time)
    {
        for (var i = 0; i < Intervals.Count; i++)
            if (Intervals[i].TurnAt(time) is { } turn) return turn * Intervals.Count + i;
        return -1;
    }

    /// <summary>When the player's last run began; 0 when there was none.</summary>
    public static long LastStart(string name) => Begun(name).Data;
    public static DateTime LastDateTimeStart(string name) => TimeService.DateTimeFromMilliseconds(LastStart(name));
    public void Start(string name) => Begun(name).Data = TimeService.CurSystemTime;

    /// <summary>The number of the interval whose run is still on, else of one whose run has not begun; -1 for none.</summary>
    /// <remarks>
    /// Clocks are put back, too. That makes a run longer, at most by its own length: a start that lies further ahead counts as now, or a clock that was once
    /// years ahead would hold the season for years.
    /// </remarks>
    public int GetCurrentInterval(string name, long time)
    {
        var begun = Begun(name);
        if (begun.Data > time + Duration) begun.Data = time;
        if (begun.Data != 0 && begun.Data + Duration - 1000 > time) return GetInterval(begun.Data);
        var now = GetInterval(time);
        return now != -1 && GetInterval(begun.Data) == now ? -1 : now;
    }

    public bool IsInside(string name, long time) => GetCurrentInterval(name, time) != -1;

    public long GetCurrentIntervalEnd(string name)
    {
        var begun = Begun(name);
        if (begun.Data == 0) begun.Data = (GetCurrentInterval(name, TimeService.CurSystemTime) is >= 0 and var index ? At(index).End : TimeService.CurSystemTime) - Duration;
        return begun.Data + Duration;
    }

    /// <summary>-1 when none follows.</summary>
    public long GetNextIntervalStart(long time) => Intervals.Select(interval => interval.NextStart(time)).Where(static start => start != -1).DefaultIfEmpty(-1).Min();

    /// <summary>Tells a season that its run is over. Whoever follows the timer sees a clock that is put back as time that is added.</summary>
    internal Timer WakeAtEnd(string timer, string name, Action season) => Wake(timer, GetCurrentIntervalEnd(name), season, Duration);

    /// <summary>Tells a season that a time has come. One that has passed already comes in a moment.</summary>
    /// <param name="slack">A clock that goes back further than this wakes it, too.</param>
    internal static Timer Wake(string name, long when, Action season, long slack = 0)
    {
        var timer = new Timer(name, Math.Max(when - TimeService.CurSystemTime, ShortestWait), slack) { DontSave = true };
        timer.OnTimerFinished += _ => season();
        timer.Start();
        return timer;
    }

    private DateTimeInterval At(int index) => Intervals[index % Intervals.Count].On(index / Intervals.Count);
    private static GenericData<long> Begun(string name) => CurrentGameState.Instance.GenericDataStorage.GetSafeData(name, static () => new GenericData<long>());
}

/// <summary>
/// Moments of the game's clock: local milliseconds since the year 1. The end is the first moment after. Days without a year come again every year, and bare
/// days every month; they are kept as days of years in which nobody plays.
/// </summary>
[WrittenAs(@"(?<Start>[\d-]+) to (?<End>[\d-]+)", "2026-12-01 to 2027-01-07, 12-21 to 01-01 or 11 to 21")]
public sealed class DateTimeInterval
{
    private const int EveryMonth = 1, EveryYear = 4;

    [Day] public long Start, End;

    public bool IsInside(long time) => Start <= time && time < End;

    private int Kind => TimeService.DateTimeFromMilliseconds(Start).Year;

    /// <summary>The month or year in which a moment is inside; none when it is not.</summary>
    internal int? TurnAt(long time)
    {
        if (TimeService.DateTimeFromMilliseconds(time).Year <= EveryYear) return null;  // no moment of the game
        var now = TurnOf(time);
        return On(now).IsInside(time) ? now : On(now - 1).IsInside(time) ? now - 1 : null;
    }

    internal long NextStart(long time)
    {
        var now = TurnOf(time);
        for (var turn = now; turn <= now + 1; turn++)
            if (On(turn).Start is var start && start > time) return start;
        return -1;
    }

    /// <summary>Its dates in one month or year.</summary>
    internal DateTimeInterval On(int turn)
    {
        if (Kind is not (EveryMonth or EveryYear)) return this;
        var (first, last) = (Day(Start, turn), Day(End, turn));
        return new() { Start = first, End = last > first ? last : Day(End, turn + 1) };
    }

    private long Day(long of, int turn)
    {
        var (day, year, month) = (TimeService.DateTimeFromMilliseconds(of), turn, 0);
        (year, month) = Kind == EveryMonth ? (turn / 12, turn % 12 + 1) : (turn, day.Month);
        return TimeService.MillisecondsFromDateTime(new DateTime(year, month, Math.Min(day.Day, DateTime.DaysInMonth(year, month))));
    }

    private int TurnOf(long time) => TimeService.DateTimeFromMilliseconds(time) is var date && Kind == EveryMonth ? date.Year * 12 + date.Month - 1 : Kind == EveryYear ? date.Year : 0;
}
