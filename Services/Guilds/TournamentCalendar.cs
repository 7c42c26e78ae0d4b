/*
 * Tells which tournaments lie around the present, either by a weekly rotation of the host's sets
 * or from a JSON blob of dates. Around answers at once from what was last read and starts the next
 * reading without waiting for it, so new dates may show only at a later call. Text gives the same
 * list grouped by set, in the form that Read takes in.
 */
using System.Text.Json;

namespace Larkmoor.Services;

/// <param name="Set">The game's name of it.</param>
internal sealed record Tournament(string Set, DateTime Start, DateTime End);

/// <summary>When there are tournaments: every week by the host's rule, unless a moderator has put up dates.</summary>
internal sealed class TournamentCalendar(HostSettings settings, IBlobAccount blobs, Func<DateTime> clock)
{
    private const string Container = "data", Blob = "tournament_dates.txt";
    private const int Weeks = 8;
    /// <summary>
    /// The first day of year 1 is a Monday, so whole weeks counted from here begin on Mondays.
    /// </summary>
    private static readonly DateTime firstMonday = new(1, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// Null means that the weekly rule holds.
    /// </summary>
    private List<Tournament>? given;
    private Task reading = Task.CompletedTask;

    private sealed record Dates(string Name, List<long> Starts, List<long> Ends);

    /// <summary>In their order.</summary>
    public List<Tournament> Around
    {
        get
        {
            // One reading runs at a time. A failed one counts as completed too, so the next call
            // tries again.
            if (reading.IsCompleted) reading = Read();
            return given ?? Rule(clock());
        }
    }

    /// <summary>The calendar as games read it.</summary>
    public string Text => JsonSerializer.Serialize(Around.GroupBy(static t => t.Set).Select(static set => new Dates(set.Key, [.. set.Select(static t => In(t.Start))], [.. set.Select(static t => In(t.End))])));

    /// <summary>
    /// Milliseconds since the year 1, not since 1970; From is the inverse and clamps first, so that
    /// the product stays within what DateTime can hold.
    /// </summary>
    private static long In(DateTime time) => time.Ticks / TimeSpan.TicksPerMillisecond;
    private static DateTime From(long ms) => new(Math.Clamp(ms, 0, DateTime.MaxValue.Ticks / TimeSpan.TicksPerMillisecond) * TimeSpan.TicksPerMillisecond, DateTimeKind.Utc);

    private List<Tournament> Rule(DateTime now)
    {
        var (sets, found) = (settings.Tournaments, new List<Tournament>());
        if (sets.Count == 0) return found;
        // Ten days after the first Monday this is week 1, whose tournament starts on day 10 and
        // ends as day 14 begins. The set depends on the week's number alone: with three sets, week
        // 100 has the one at index 1, whenever it is asked for.
        var week = (now - firstMonday).Days / 7;
        for (var i = week - Weeks; i <= week + Weeks; i++)
        {
            var start = firstMonday.AddDays(7 * i + 3);  // from Thursday to the end of Sunday
            found.Add(new(sets[i % sets.Count], start, start.AddDays(4)));
        }
        return found;
    }

    private async Task Read()
    {
        try
        {
            // Zip drops a start without an end. The sorting matters because Tournaments.Turn takes
            // the last ended entry as the latest.
            given = await blobs.ReadText(Container, Blob) is { Length: > 0 } text
                ? [.. JsonSerializer.Deserialize<List<Dates>>(text)!.SelectMany(static set => set.Starts.Zip(set.Ends, (start, end) => new Tournament(set.Name, From(start), From(end)))).OrderBy(static t => t.Start)] : null;
        }
        catch (Exception e) when (e is JsonException or RefusedException or ArgumentNullException)
        {
            Console.Error.WriteLine($"{Container}/{Blob} cannot be read, so the weekly tournaments go on: {e.Message}");
            given = null;
        }
    }
}
