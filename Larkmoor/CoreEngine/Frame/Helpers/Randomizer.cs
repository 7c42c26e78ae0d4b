namespace Larkmoor.Frame;

/// <summary>Random numbers and orders, drawn from the shared generator so that a seed repeats them.</summary>
public static class Randomizer
{
    /// <summary>Draws the orders of <see cref="CreateRandomOrder"/>, which no seed may repeat.</summary>
    private static readonly Random rand = new();

    public static void InitState(int seed) => Chance.Seed(seed);
    public static void InitState() => InitState(unchecked((int)(Device.UtcNow.Ticks / TimeSpan.TicksPerMillisecond)));

    /// <summary>From <paramref name="begin"/> up to but not including <paramref name="end"/>.</summary>
    public static int GetRandValue(int begin, int end) => Chance.Range(begin, end);

    /// <summary>Both ends are possible.</summary>
    public static float GetRandValue(float begin, float end) => Chance.Range(begin, end);

    /// <summary>1 or -1.</summary>
    public static int GetRandOneMinusOne() => GetRandValue(-1f, 1f) > 0 ? 1 : -1;
    public static bool GetRandBool() => GetRandValue(0, 2) == 1;

    public static T GetRandEnum<T>(Type enumType)
    {
        var values = Enum.GetValues(enumType).Cast<T>().Order().ToArray();
        return values[GetRandValue(0, values.Length)];
    }

    /// <summary>The default value for an empty list.</summary>
    public static T? GetRandomElement<T>(IReadOnlyList<T> list) => list.Count > 0 ? list[GetRandValue(0, list.Count)] : default;

    /// <summary>The numbers from <paramref name="begin"/> up to but not including <paramref name="end"/>, in a random order.</summary>
    public static int[] CreateRandomOrder(int begin, int end)
    {
        var order = Enumerable.Range(begin, end - begin).ToArray();
        for (var i = 0; i < order.Length; i++) Swap(ref order[i], ref order[rand.Next(order.Length)]);
        return order;
    }

    public static void RandomizeArray<T>(T[] array) => Shuffle(array, 0, array.Length);
    public static void RandomizeList<T>(List<T> list) => Shuffle(list, 0, list.Count);

    /// <summary>Shuffles the part from <paramref name="startIndex"/> up to but not including <paramref name="endIndex"/>.</summary>
    public static void RandomizeList<T>(List<T> list, int startIndex, int endIndex) => Shuffle(list, startIndex, endIndex);

    public static void Swap<T>(ref T a, ref T b) => (a, b) = (b, a);

    /// <summary>Shuffles a part of a list by swapping each place with any other. Seeded boards depend on exactly these draws.</summary>
    private static void Shuffle<T>(IList<T> items, int begin, int end)
    {
        for (var i = begin; i < end; i++)
        {
            var j = GetRandValue(begin, end);
            (items[i], items[j]) = (items[j], items[i]);
        }
    }
}
