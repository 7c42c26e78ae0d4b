namespace Larkmoor.MiniGames.Flasks;

/// <summary>Looks for a way to sort a position by the rules of the game. Flasks that hold the same are the same to it.</summary>
internal sealed class FlasksSolver
{
    /// <summary>Positions that are looked at before one counts as too hard.</summary>
    private const int MostPositions = 30_000;
    private const int Bits = 4;

    private readonly HashSet<string> seen = [];
    private readonly List<(int From, int To)> moves = [];
    private readonly uint[] flasks;

    private FlasksSolver(FlasksGameLayout layout) => flasks = [.. layout.Flasks.Select(Pack)];

    /// <summary>The moves of single balls, by the numbers of flasks; none when no way was found.</summary>
    public static List<(int From, int To)>? Solve(FlasksGameLayout layout)
    {
        var solver = new FlasksSolver(layout);
        return solver.Search() ? solver.moves : null;
    }

    // Four bits a ball, the bottom one lowest; 0 is none.
    private static uint Pack(Flask flask)
    {
        var packed = 0u;
        foreach (var (i, ball) in flask.Balls.Index()) packed |= (uint)(ball + 1) << Bits * i;
        return packed;
    }

    private static int CountOf(uint flask) => (35 - System.Numerics.BitOperations.LeadingZeroCount(flask)) / Bits;
    private static uint TopOf(uint flask) => flask == 0 ? 0 : flask >> Bits * (CountOf(flask) - 1) & 15;
    private static bool IsPure(uint flask) => flask == Fill(TopOf(flask), CountOf(flask));
    private static uint Fill(uint ball, int count) => ball * 0x1111u & (uint)((1 << Bits * count) - 1);

    /// <summary>Balls of one kind that lie on top of one another.</summary>
    private static int RunOf(uint flask)
    {
        var (count, top, run) = (CountOf(flask), TopOf(flask), 0);
        while (run < count && (flask >> Bits * (count - 1 - run) & 15) == top) run++;
        return run;
    }

    private bool Search()
    {
        if (Array.TrueForAll(flasks, static flask => flask == 0 || CountOf(flask) == Flask.Height && IsPure(flask))) return true;
        if (seen.Count >= MostPositions || !seen.Add(Key())) return false;
        // What joins its like comes first, then what opens a flask.
        for (var ontoEmpty = 0; ontoEmpty < 2; ontoEmpty++)
            for (var from = 0; from < flasks.Length; from++)
            {
                var source = flasks[from];
                if (source == 0 || IsPure(source) && (ontoEmpty == 1 || CountOf(source) == Flask.Height)) continue;
                for (var to = 0; to < flasks.Length; to++)
                {
                    if (to == from || flasks[to] == 0 != (ontoEmpty == 1) || ontoEmpty == 0 && (TopOf(flasks[to]) != TopOf(source) || CountOf(flasks[to]) == Flask.Height)) continue;
                    if (Pour(from, to)) return true;
                    if (ontoEmpty == 1) break;  // all empty flasks are alike
                }
            }
        return false;
    }

    private bool Pour(int from, int to)
    {
        var (source, target) = (flasks[from], flasks[to]);
        var count = Math.Min(RunOf(source), Flask.Height - CountOf(target));
        var ball = TopOf(source);
        flasks[from] = source & (uint)((1 << Bits * (CountOf(source) - count)) - 1);
        flasks[to] = target | Fill(ball, count) << Bits * CountOf(target);
        for (var i = 0; i < count; i++) moves.Add((from, to));
        if (Search()) return true;
        moves.RemoveRange(moves.Count - count, count);
        (flasks[from], flasks[to]) = (source, target);
        return false;
    }

    private string Key()
    {
        Span<char> sorted = stackalloc char[flasks.Length];
        for (var i = 0; i < sorted.Length; i++) sorted[i] = (char)flasks[i];
        sorted.Sort();
        return new string(sorted);
    }
}
