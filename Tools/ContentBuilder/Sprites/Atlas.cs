using System.Runtime.InteropServices;

namespace ContentBuilder;

/// <summary>Rasters laid on pages. Each one's edge is repeated into a small gap around it, so that no neighbour shines through.</summary>
public sealed class Atlas
{
    const int Gap = 2;

    public sealed record Page(int Width, int Height, byte[] Pixels);

    public List<Page> Pages { get; }
    /// <summary>For each raster: its page and upper left pixel there.</summary>
    public (int Page, int X, int Y)[] Spots { get; }

    /// <param name="gapless">Whether a raster continues another one: then its edge must hold in the smaller copies of the page as well.</param>
    public Atlas(IReadOnlyList<Raster> rasters, Func<int, bool> gapless)
    {
        int GapOf(int i) => gapless(i) ? Packer.Step : Gap;
        var (spots, sizes) = Packer.Pack([.. rasters.Select((r, i) => (r.Width + 2 * GapOf(i), r.Height + 2 * GapOf(i)))]);
        Pages = [.. sizes.Select(s => new Page(s.Width, s.Height, new byte[s.Width * s.Height * 4]))];
        Spots = [.. spots.Select((s, i) => (s.Page, s.X + GapOf(i), s.Y + GapOf(i)))];
        Parallel.For(0, rasters.Count, i => Place(rasters[i], Pages[Spots[i].Page], Spots[i].X, Spots[i].Y, GapOf(i)));
    }

    static void Place(Raster raster, Page page, int left, int top, int gap)
    {
        var pixels = MemoryMarshal.Cast<byte, uint>(page.Pixels.AsSpan());
        for (var y = -gap; y < raster.Height + gap; y++)
        {
            var from = raster.Row(Math.Clamp(y, 0, raster.Height - 1));
            var to = pixels.Slice((top + y) * page.Width + left - gap, raster.Width + 2 * gap);
            to[..gap].Fill(from[0]);
            from.CopyTo(to[gap..]);
            to[^gap..].Fill(from[^1]);
        }
    }
}
