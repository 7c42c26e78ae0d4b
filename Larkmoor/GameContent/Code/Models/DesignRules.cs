namespace Larkmoor.Models;

/// <summary>Rules that many models share; each gives the mistakes that it finds.</summary>
internal static class DesignRules
{
    /// <param name="member">That of each entry that must not be smaller than in the entry before.</param>
    public static IEnumerable<(string, string)> Rising(string list, string member, IEnumerable<int> values)
    {
        var (index, last) = (0, int.MinValue);
        foreach (var value in values)
        {
            if (value < last) yield return ($"{list}[{index}].{member}", $"{member} {value} comes after {last}: they must rise");
            (index, last) = (index + 1, value);
        }
    }

    /// <summary>Lists that belong together, entry by entry.</summary>
    public static IEnumerable<(string, string)> EquallyLong(params (string Member, int Count)[] lists) =>
        from list in lists.Skip(1)
        where list.Count != lists[0].Count
        select (list.Member, $"{list.Member} has {list.Count} entries and {lists[0].Member} {lists[0].Count}: they belong together one by one");

    /// <summary>The windows show no more, and nothing more is charged.</summary>
    public static IEnumerable<(string, string)> AtMostTwo(string member, int count) =>
        count > 2 ? [(member, $"{count} things are asked for: there can be two at most")] : [];
}
