using System.Text;

namespace Larkmoor.Frame;

/// <summary>Copies of collections in the order of their source.</summary>
public static class GenericTooer
{
    public static List<T> ArrayToList<T>(T[] array) => [.. array];

    /// <summary>Every element is followed by the delimiter, the last one too.</summary>
    public static string ArrayToString<T>(IReadOnlyList<T> list, string delimeter) => string.Concat(list.Select(item => item + delimeter));

    public static T[] DictionaryKeysToArray<T, P>(Dictionary<T, P> dict) where T : notnull => [.. dict.Keys];
    public static List<T> DictionaryKeysToList<T, P>(Dictionary<T, P> dict) where T : notnull => [.. dict.Keys];
    public static P[] DictionaryValueToArray<T, P>(Dictionary<T, P> dict) where T : notnull => [.. dict.Values];
    public static List<P> DictionaryValueToList<T, P>(Dictionary<T, P> dict) where T : notnull => [.. dict.Values];
}

/// <summary>Places of values, and collections as one line for the log.</summary>
public static class IndexFinder
{
    /// <summary>The first element that equals the value, or -1; nothing equals null.</summary>
    public static int FindIndex<T>(IReadOnlyList<T> list, T val)
    {
        for (var i = 0; i < list.Count; i++)
            if (Matches(list[i], val)) return i;
        return -1;
    }

    public static int FindLastIndex<T>(IReadOnlyList<T> list, T val)
    {
        for (var i = list.Count - 1; i >= 0; i--)
            if (Matches(list[i], val)) return i;
        return -1;
    }

    public static bool Contains<T>(T[] array, T val) => FindIndex(array, val) != -1;

    public static string Log<T>(T[] array) => Log(array, " ");
    public static string Log<T>(IReadOnlyList<T> list, string delimeter) => Join(list, item => Text(item) + delimeter);

    public static string Log<T, T1>(Dictionary<T, T1> dictionary, string delimeter) where T : notnull =>
        Join(dictionary, pair => $"{Text(pair.Key)}|{Text(pair.Value)}{delimeter}");

    private static bool Matches<T>(T element, T val) => element is not null && EqualityComparer<T>.Default.Equals(element, val);

    private static string? Text<T>(T element) => element is null ? "null" : element.ToString();

    private static string Join<T>(IEnumerable<T> items, Func<T, string> write)
    {
        var line = new StringBuilder();
        foreach (var item in items)
        {
            // A line for the log is no reason to fail: what cannot be written is left out.
            try { line.Append(write(item)); }
            catch (Exception) { }
        }
        return line.ToString();
    }
}

public static class ListHelper
{
    /// <summary>Whether two lists have an element in common.</summary>
    public static bool IsIntersect<T>(List<T>? list1, List<T>? list2) => list1 is not null && list2 is not null && list2.Exists(list1.Contains);
}
