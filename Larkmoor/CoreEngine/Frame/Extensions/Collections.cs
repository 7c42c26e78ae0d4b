namespace Larkmoor.Frame;

/// <content>Lists and dictionaries.</content>
public static partial class Extensions
{
    /// <summary>The same keys with a clone of each value.</summary>
    public static Dictionary<K, V> CloneDictionary<K, V>(this Dictionary<K, V> source) where K : notnull where V : ICloneable =>
        source.ToDictionary(pair => pair.Key, pair => (V)pair.Value.Clone(), source.Comparer);

    public static List<T> CloneList<T>(this List<T> source) where T : ICloneable => source.ConvertAll(item => (T)item.Clone());

    public static bool DictionaryEqual<K, V>(this Dictionary<K, V>? first, Dictionary<K, V>? second) where K : notnull
    {
        if (ReferenceEquals(first, second)) return true;
        if (first is null || second is null || first.Count != second.Count) return false;
        foreach (var (key, value) in first)
            if (!second.TryGetValue(key, out var other) || !EqualityComparer<V>.Default.Equals(value, other)) return false;
        return true;
    }

    /// <summary>Whether the lists are equally long and nothing in the first is missing from the second; order and repetitions do not count.</summary>
    public static bool ListEqual<T>(this List<T>? first, List<T>? second) =>
        ReferenceEquals(first, second) || first is not null && second is not null && first.Count == second.Count && first.TrueForAll(second.Contains);

    public static bool ListEqualWithOrder<T>(this List<T>? first, List<T>? second) =>
        ReferenceEquals(first, second) || first is not null && second is not null && first.SequenceEqual(second);

    /// <summary>Leaves the list alone when one of the places does not exist.</summary>
    public static List<T> SwapElement<T>(this List<T> list, int index, int idx)
    {
        if ((uint)index < (uint)list.Count && (uint)idx < (uint)list.Count) (list[index], list[idx]) = (list[idx], list[index]);
        return list;
    }

    public static List<IModelLink> ToModelLinksList(this IEnumerable<IModelLink> source) => [.. source];

    // The underscores keep them apart from the language's own queries, which they outrun on lists.
    public static T _First<T>(this IEnumerable<T> sequence) => sequence.First();
    public static T _First<T>(this List<T> list) => list[0];
    public static T? _FirstOrDefault<T>(this List<T> list) => list.Count > 0 ? list[0] : default;
    public static T _Last<T>(this IEnumerable<T> sequence) => sequence.Last();
    public static T _Last<T>(this List<T> list) => list[^1];
    public static T? _LastOrDefault<T>(this List<T> list) => list.Count > 0 ? list[^1] : default;
}
