namespace Engine;

/// <summary>
/// Textures on which texts keep their pictures side by side. A text holds a <see cref="TextSlot"/>; as long as its new picture is about as
/// large as the old one, it is uploaded into the same place.
/// </summary>
internal sealed class TextPage
{
    private const int Side = 1024;
    private static readonly List<TextPage> pages = [];

    /// <summary>A stretch of the page, from edge to edge, for pictures of about the same height. It holds the gaps between them.</summary>
    private sealed class Shelf(int y, int height, int width)
    {
        public readonly int Y = y;
        public int Height = height;
        public readonly List<(int X, int Width)> Gaps = [(0, width)];
        public int Used;
    }

    private readonly List<Shelf> shelves;
    private int used;

    private TextPage(int width, int height)
    {
        Texture = new Texture(width, height, PixelFormat.Rgba32);
        Material = new Material(Texture);
        shelves = [new Shelf(0, height, width)];
        pages.Add(this);
    }

    public Texture Texture { get; }
    public Material Material { get; }

    /// <summary>A place for a picture, on a page of its own when it is too large to share one.</summary>
    public static TextSlot Take(int width, int height)
    {
        (width, height) = (SizeClass(width), SizeClass(height));
        if (width <= Side && height <= Side)
        {
            foreach (var page in pages)
                if (page.Find(width, height) is { } slot) return slot;
        }
        return new TextPage(Math.Max(width, Side), Math.Max(height, Side)).Find(width, height)!;
    }

    /// <summary>Rounds a size up to one of eight steps between it and its double, so that a little more text seldom needs another place.</summary>
    internal static int SizeClass(int pixels)
    {
        var step = Math.Max(8, (int)System.Numerics.BitOperations.RoundUpToPowerOf2((uint)pixels) / 16);
        return (pixels + step - 1) / step * step;
    }

    private TextSlot? Find(int width, int height)
    {
        Shelf? free = null;
        foreach (var shelf in shelves)
        {
            if (shelf.Height < height) continue;
            if (shelf.Used == 0) free ??= shelf;
            else if (shelf.Height <= height * 5 / 4 && Place(shelf, width, height) is { } slot) return slot;
        }
        if (free == null) return null;
        if (free.Height > height)
        {
            shelves.Insert(shelves.IndexOf(free) + 1, new Shelf(free.Y + height, free.Height - height, Texture.Width));
            free.Height = height;
        }
        return Place(free, width, height);
    }

    private TextSlot? Place(Shelf shelf, int width, int height)
    {
        var at = shelf.Gaps.FindIndex(g => g.Width >= width);
        if (at < 0) return null;
        var gap = shelf.Gaps[at];
        if (gap.Width == width) shelf.Gaps.RemoveAt(at);
        else shelf.Gaps[at] = (gap.X + width, gap.Width - width);
        shelf.Used++;
        used++;
        return new TextSlot(this, new RectInt(gap.X, shelf.Y, width, height));
    }

    internal void Free(RectInt area)
    {
        var row = shelves.FindIndex(s => s.Y == area.Y);
        var shelf = shelves[row];
        var gaps = shelf.Gaps;
        var at = gaps.FindIndex(g => g.X > area.X);
        if (at < 0) at = gaps.Count;
        gaps.Insert(at, (area.X, area.Width));
        if (at + 1 < gaps.Count && gaps[at + 1].X == area.MaxX) Merge(gaps, at);
        if (at > 0 && gaps[at - 1].X + gaps[at - 1].Width == area.X) Merge(gaps, at - 1);
        if (--shelf.Used == 0)
        {
            if (row + 1 < shelves.Count && shelves[row + 1].Used == 0) Join(row);
            if (row > 0 && shelves[row - 1].Used == 0) Join(row - 1);
        }
        if (--used > 0 || pages.Count == 1) return;
        pages.Remove(this);
        Material.DestroyNow();
        Texture.DestroyNow();

        static void Merge(List<(int X, int Width)> gaps, int first)
        {
            gaps[first] = (gaps[first].X, gaps[first].Width + gaps[first + 1].Width);
            gaps.RemoveAt(first + 1);
        }

        void Join(int first)
        {
            shelves[first].Height += shelves[first + 1].Height;
            shelves.RemoveAt(first + 1);
        }
    }
}

/// <summary>The place of one text's picture on a page.</summary>
internal sealed class TextSlot(TextPage page, RectInt area)
{
    public TextPage Page => page;

    /// <summary>From the page's upper left corner; a picture fills as much of it as it needs.</summary>
    public RectInt Area => area;

    /// <summary>The picture fits without wasting more than half of the place.</summary>
    public bool Suits(int width, int height) =>
        width <= area.Width && height <= area.Height && TextPage.SizeClass(width) * TextPage.SizeClass(height) * 2 >= area.Width * area.Height;

    public void Free() => page.Free(area);
}
