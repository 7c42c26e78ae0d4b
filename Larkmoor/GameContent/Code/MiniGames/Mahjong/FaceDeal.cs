namespace Larkmoor.MiniGames.Mahjong;

/// <summary>
/// Gives the tiles of a layout faces in pairs, backwards from a full board: each pair would be free if all that were dealt before it were gone.
/// So the pairs can be taken in the order in which they were dealt.
/// </summary>
public sealed class FaceDeal(Layout layout, int faces, int seed)
{
    /// <summary>Where nothing can be dealt the search would outlast the player; what can be done takes little more than a step for each pair.</summary>
    private const int MostSteps = 4000;

    private readonly Random random = new(seed);
    private int steps;

    /// <summary>The pairs in the order of the deal.</summary>
    public List<(Tile, Tile)> Pairs { get; } = [];

    /// <summary>Deals the faces; false, and no tile has one, when that fails. With an odd number of tiles one stays without a face.</summary>
    public bool Run()
    {
        var tiles = layout.Tiles;
        // A tile without a face looks like the first one, which then nobody else may have.
        var first = tiles.Count % 2;
        var order = Enumerable.Range(first, faces - first).ToArray();
        random.Shuffle(order);
        var dealt = new int[tiles.Count / 2];
        for (var i = 0; i < dealt.Length; i++) dealt[i] = order[i % order.Length];
        random.Shuffle(dealt);
        foreach (var tile in tiles) tile.Id = Tile.NoFace;
        return GeneratePair(dealt, 0);
    }

    private bool GeneratePair(int[] dealt, int depth)
    {
        if (depth == dealt.Length) return true;
        if (++steps > MostSteps) return false;
        var free = layout.Tiles.FindAll(static tile => tile.IsCreatable);
        var count = free.Count;
        if (count <= 1) return false;
        var (start, offset) = (random.Next(count), random.Next(1, Math.Max(2, count - 1)));
        for (var i = 0; i < count; i++)
            for (var j = 0; j < count && steps <= MostSteps; j++)
            {
                var a = (start + j) % count;
                var b = (offset + i + a) % count;
                if (a == b) continue;
                free[a].Id = free[b].Id = dealt[depth];
                Pairs.Add((free[a], free[b]));
                if (GeneratePair(dealt, depth + 1)) return true;
                free[a].Id = free[b].Id = Tile.NoFace;
                Pairs.RemoveAt(Pairs.Count - 1);
            }
        return false;
    }
}
