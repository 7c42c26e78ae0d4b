namespace Larkmoor.Frame;

/// <content>Dates.</content>
public static partial class Extensions
{
    /// <summary>The same day at another time, of no particular time zone.</summary>
    public static DateTime SetTime(this DateTime date, int hour, int minute = 0, int second = 0, int millisecond = 0) =>
        new(date.Year, date.Month, date.Day, hour, minute, second, millisecond);
}

/// <summary>Parts of a number of seconds as texts; all but the days have two digits.</summary>
public static class TimeConverter
{
    private const long Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;

    public static string GetDays(long seconds) => $"{seconds / Day}";
    public static string GetTotalHours(long seconds) => TwoDigits(seconds / Hour);

    /// <summary>The hours that are no whole days.</summary>
    public static string GetHours(long seconds) => TwoDigits(seconds % Day / Hour);
    public static string GetTotalMinutes(long seconds) => TwoDigits(seconds / Minute);

    /// <summary>The minutes that are no whole hours.</summary>
    public static string GetMinutes(long seconds) => TwoDigits(seconds % Hour / Minute);

    /// <summary>The seconds that are no whole minutes.</summary>
    public static string GetSeconds(long seconds) => TwoDigits(seconds % Minute);

    /// <summary>The next such weekday, or the day itself when it is one.</summary>
    public static DateTime GetNextWeekday(DateTime start, DayOfWeek day) => start.AddDays((day - start.DayOfWeek + 7) % 7);

    private static string TwoDigits(long value) => $"{value}".PadLeft(2, '0');
}
