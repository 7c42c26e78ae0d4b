/*
 * Packs rectangles onto pages, large ones first. Pack makes a page in each round, through
 * SmallestPage, and goes on with what did not fit. SmallestPage tries candidate sizes from small
 * to large with Fill, which lays each rectangle into the free box it fits most tightly and has
 * Take cut that place out of the free boxes. Lengths are rounded up to Step throughout, so places
 * stay on its multiples.
 */
namespace ContentBuilder;

/// <summary>Lays rectangles on as few and as small pages as it can, always into the corner of the free area that they fill best.</summary>
public static class Packer
{
    public const int LargestPage = 4096;
    /// <summary>Places and page sizes are multiples of this, so that the smaller copies of a page keep neighbours apart.</summary>
    public const int Step = 4;

    public readonly record struct Spot(int Page, int X, int Y);
    readonly record struct Box(int X, int Y, int Width, int Height)
    {
        public int Right => X + Width;
        public int Bottom => Y + Height;
        public bool Holds(Box other) => X <= other.X && Y <= other.Y && Right >= other.Right && Bottom >= other.Bottom;
        /// <summary>
        /// Strict comparisons: boxes that merely share an edge do not touch, so neighbours may lie
        /// side by side.
        /// </summary>
        public bool Touches(Box other) => X < other.Right && other.X < Right && Y < other.Bottom && other.Y < Bottom;
    }

    /// <returns>A place for each size, in their order, and the sizes of the pages.</returns>
    public static (Spot[] Spots, List<(int Width, int Height)> Pages) Pack(IReadOnlyList<(int Width, int Height)> sizes)
    {
        var spots = new Spot[sizes.Count];
        var pages = new List<(int, int)>();
        var left = Enumerable.Range(0, sizes.Count)
            .OrderByDescending(i => Math.Max(sizes[i].Width, sizes[i].Height)).ThenByDescending(i => sizes[i].Width * sizes[i].Height).ToList();
        // Each size, rounded up, must fit on the largest page; only then does every round place
        // something and the loop end.
        while (left.Count > 0)
        {
            var (width, height, places) = SmallestPage(left, sizes);
            foreach (var (i, x, y) in places) spots[i] = new(pages.Count, x, y);
            pages.Add((width, height));
            var placed = places.Select(p => p.Index).ToHashSet();
            left.RemoveAll(placed.Contains);
        }
        return (spots, pages);
    }

    /// <summary>The smallest page that takes them all, or the largest page with as many as fit.</summary>
    static (int, int, List<(int Index, int X, int Y)>) SmallestPage(List<int> order, IReadOnlyList<(int Width, int Height)> sizes)
    {
        // Summed as long, since the areas together may exceed an int. No page below this area can
        // hold them all, which saves trying it.
        var area = order.Sum(i => (long)RoundUp(sizes[i].Width) * RoundUp(sizes[i].Height));
        var (widest, highest) = (order.Max(i => RoundUp(sizes[i].Width)), order.Max(i => RoundUp(sizes[i].Height)));
        if (area <= (long)LargestPage * LargestPage)
        {
            var sides = new List<int>();
            // Steps grow with the side, by about a twelfth: 64 is followed by 68, and 240 by 260.
            // All stay multiples of Step.
            for (var side = 64; side < LargestPage; side += Math.Max(Step, side / 12 / Step * Step)) sides.Add(side);
            sides.Add(LargestPage);
            // The exact widest and highest are candidates, too. The longer side may be at most
            // four times the shorter: 64 by 256 passes, 64 by 260 does not. Smaller areas come
            // first, and the squarer page among equals, so the first that holds everything is the
            // answer.
            var pages = from w in sides.Append(widest).Distinct()
                        from h in sides.Append(highest).Distinct()
                        where w >= widest && h >= highest && (long)w * h >= area && Math.Max(w, h) <= 4 * Math.Max(Math.Min(w, h), Math.Min(widest, highest))
                        orderby (long)w * h, Math.Abs(w - h)
                        select (w, h);
            foreach (var (w, h) in pages)
                if (Fill(w, h, order, sizes, stopWhenFull: true) is { } all) return (w, h, all);
        }
        // Reached when the area is too large or no candidate worked. Without stopWhenFull, Fill
        // skips what does not fit and never returns null.
        return (LargestPage, LargestPage, Fill(LargestPage, LargestPage, order, sizes, stopWhenFull: false)!);
    }

    static List<(int, int, int)>? Fill(int width, int height, List<int> order, IReadOnlyList<(int Width, int Height)> sizes, bool stopWhenFull)
    {
        var places = new List<(int, int, int)>(order.Count);
        var free = new List<Box> { new(0, 0, width, height) };
        foreach (var i in order)
        {
            var (w, h) = (RoundUp(sizes[i].Width), RoundUp(sizes[i].Height));
            Box? best = null;
            var bestGap = (Short: int.MaxValue, Long: int.MaxValue);
            foreach (var area in free)
            {
                if (area.Width < w || area.Height < h) continue;
                // The smaller leftover counts first, then the larger: 8 by 8 leaves (4, 24) in a
                // box of 12 by 32 and (8, 8) in one of 16 by 16, so it goes into the first. On a
                // tie the earlier box stays.
                var gap = (Math.Min(area.Width - w, area.Height - h), Math.Max(area.Width - w, area.Height - h));
                if (gap.CompareTo(bestGap) < 0) (best, bestGap) = (new(area.X, area.Y, w, h), gap);
            }
            if (best is not { } taken)
            {
                if (stopWhenFull) return null;
                continue;
            }
            places.Add((i, taken.X, taken.Y));
            Take(free, taken);
        }
        return places;
    }

    static void Take(List<Box> free, Box taken)
    {
        // Runs backwards, so that removing is harmless and the pieces added at the end are not
        // visited again. Pieces keep the full length of their side and may overlap: taking 8 by 8
        // from the corner of 32 by 32 leaves 24 by 32 and 32 by 24.
        for (var i = free.Count - 1; i >= 0; i--)
        {
            var area = free[i];
            if (!area.Touches(taken)) continue;
            free.RemoveAt(i);
            if (taken.X > area.X) free.Add(area with { Width = taken.X - area.X });
            if (taken.Right < area.Right) free.Add(area with { X = taken.Right, Width = area.Right - taken.Right });
            if (taken.Y > area.Y) free.Add(area with { Height = taken.Y - area.Y });
            if (taken.Bottom < area.Bottom) free.Add(area with { Y = taken.Bottom, Height = area.Bottom - taken.Bottom });
        }
        // Drops boxes that lie within another, which would only cost time. Of two equal ones just
        // one goes, because the other is then compared with a list that lacks it.
        for (var i = free.Count - 1; i >= 0; i--)
            for (var j = 0; j < free.Count; j++)
                if (i != j && free[j].Holds(free[i])) { free.RemoveAt(i); break; }
    }

    /// <summary>
    /// 5 becomes 8, while 8 stays 8.
    /// </summary>
    static int RoundUp(int length) => (length + Step - 1) / Step * Step;
}
