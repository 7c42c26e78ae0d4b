namespace Larkmoor.Events;

/// <summary>When an event takes place: it begins once in each interval and then lasts its time, also beyond the interval's end.</summary>
public sealed class DateTimeIntervals
{
    public List<DateTimeInterval> Intervals = [];
    public int DurationHours;
}

/// <summary>Moments of the game's clock: local milliseconds since the year 1. The end is the first moment after.</summary>
[WrittenAs(@"(?<Start>[\d-]+) to (?<End>[\d-]+)", "2026-12-01 to 2027-01-07")]
public sealed class DateTimeInterval
{
    [Day] public long Start, End;
}
