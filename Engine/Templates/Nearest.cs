namespace Engine;

/// <summary>Finds what somebody who mistyped a name probably meant.</summary>
public static class Nearest
{
    /// <summary>A closing "; did you mean 'x'?", or nothing when no name comes close.</summary>
    public static string Hint(string wrong, IEnumerable<string> names)
    {
        var (best, distance) = ("", Math.Max(2, wrong.Length / 3) + 1);
        foreach (var name in names)
        {
            var d = Distance(wrong, name, distance);
            if (d < distance) (best, distance) = (name, d);
        }
        return best == "" ? "" : $"; did you mean '{best}'?";
    }

    /// <summary>Letters to insert, drop, replace or swap, whatever their case.</summary>
    private static int Distance(string a, string b, int limit)
    {
        if (Math.Abs(a.Length - b.Length) >= limit) return limit;
        var rows = new int[3][];
        for (var i = 0; i < 3; i++) rows[i] = new int[b.Length + 1];
        for (var j = 0; j <= b.Length; j++) rows[0][j] = j;
        for (var i = 1; i <= a.Length; i++)
        {
            var (now, last, older) = (rows[i % 3], rows[(i + 2) % 3], rows[(i + 1) % 3]);
            now[0] = i;
            for (var j = 1; j <= b.Length; j++)
            {
                var same = Same(i - 1, j - 1);
                now[j] = Math.Min(Math.Min(last[j], now[j - 1]) + 1, last[j - 1] + (same ? 0 : 1));
                if (i > 1 && j > 1 && Same(i - 1, j - 2) && Same(i - 2, j - 1)) now[j] = Math.Min(now[j], older[j - 2] + 1);
            }
        }
        return rows[a.Length % 3][b.Length];

        bool Same(int i, int j) => char.ToLowerInvariant(a[i]) == char.ToLowerInvariant(b[j]);
    }
}
