using System.Numerics;

namespace Engine;

/// <summary>
/// Lays pictures of collections over rectangles, for scene and interface alike. A rectangle stands for the sprite's logical size: what is drawn
/// may stick out of it. Both axes are cut into stretches by themselves; each stretch of one meets each of the other.
/// </summary>
public static class SpriteGeometry
{
    private record struct Stretch(float From, float To, float UvFrom, float UvTo);

    private static readonly List<Stretch> across = [], upwards = [];

    /// <summary>Stretches the whole sprite, or a part of it given as shares of its logical size.</summary>
    public static void AddPlain(Geometry g, SpriteDefinition sprite, Rect area, uint color, Rect? part = null)
    {
        var shown = part ?? new Rect(float.NegativeInfinity, float.NegativeInfinity, float.PositiveInfinity, float.PositiveInfinity);
        var (x, y) = Axes(sprite);
        x.Cut(across, area.Width, shown.X, part is null ? float.PositiveInfinity : shown.MaxX);
        y.Cut(upwards, area.Height, shown.Y, part is null ? float.PositiveInfinity : shown.MaxY);
        Add(g, area, color);
    }

    /// <summary>
    /// Keeps the corners as they are and stretches what lies between them, or repeats it in its own size. Below the sprite's own size the corners shrink along:
    /// edges squeezed between full corners would be drawn from a smaller mipmap and look washed out beside them.
    /// </summary>
    public static void AddSliced(Geometry g, SpriteDefinition sprite, Rect area, uint color, bool repeatEdges = false)
    {
        var (x, y) = Axes(sprite);
        var scale = Math.Min(1, Math.Max(area.Width / sprite.Size.X, area.Height / sprite.Size.Y));
        x.Slice(across, area.Width, scale, repeatEdges);
        y.Slice(upwards, area.Height, scale, repeatEdges);
        Add(g, area, color);
    }

    /// <summary>Repeats the sprite in its own size from the lower left, and cuts off what does not fit.</summary>
    public static void AddTiled(Geometry g, SpriteDefinition sprite, Rect area, uint color)
    {
        var (x, y) = Axes(sprite);
        x.Repeat(across, area.Width);
        y.Repeat(upwards, area.Height);
        Add(g, area, color);
    }

    private static (SpriteAxis, SpriteAxis) Axes(SpriteDefinition s)
    {
        var lowest = s.Offset - s.Size / 2;
        return (new SpriteAxis(s.Size.X, s.Corners[0].X - lowest.X, s.Corners[2].X - lowest.X, s.TexCoords[0].X, s.TexCoords[2].X, s.Borders.X, s.Borders.Z),
            new SpriteAxis(s.Size.Y, s.Corners[0].Y - lowest.Y, s.Corners[2].Y - lowest.Y, s.TexCoords[0].Y, s.TexCoords[2].Y, s.Borders.W, s.Borders.Y));
    }

    private static void Add(Geometry g, Rect area, uint color)
    {
        foreach (var y in upwards)
            foreach (var x in across)
                g.AddQuad(area.Min + new Vector2(x.From, y.From), area.Min + new Vector2(x.To, y.To),
                    Rect.FromCorners(new Vector2(x.UvFrom, y.UvFrom), new Vector2(x.UvTo, y.UvTo)), color);
    }

    /// <summary>One axis of a sprite, in units from the edge of its logical size: what is drawn, and where the borders end.</summary>
    private readonly record struct SpriteAxis(float Size, float DrawnFrom, float DrawnTo, float UvFrom, float UvTo, float LowBorder, float HighBorder)
    {
        internal void Cut(List<Stretch> into, float length, float fromShare, float toShare)
        {
            into.Clear();
            var scale = length / Size;
            Add(into, Math.Max(DrawnFrom, fromShare * Size), Math.Min(DrawnTo, toShare * Size), 0, scale);
        }

        internal void Slice(List<Stretch> into, float length, float scale, bool repeat)
        {
            into.Clear();
            var (middle, room) = (Size - LowBorder - HighBorder, length - (LowBorder + HighBorder) * scale);
            // Where the borders alone do not fit, they shrink further.
            var border = room >= 0 ? scale : length / (LowBorder + HighBorder);
            var (lowEnd, highStart) = (LowBorder * border, length - HighBorder * border);
            Add(into, DrawnFrom, Math.Min(LowBorder, DrawnTo), 0, border);
            if (room > 0 && middle > 0)
            {
                // Whole repetitions only, so that the edge meets its corner.
                var times = repeat ? Math.Max(1, (int)MathF.Round(room / (middle * scale))) : 1;
                for (var i = 0; i < times; i++)
                    Add(into, Math.Max(LowBorder, DrawnFrom), Math.Min(Size - HighBorder, DrawnTo), lowEnd + room / times * i - LowBorder * (room / times / middle), room / times / middle);
            }
            else if (room > 0)
            {
                // Borders that meet leave a line between them; it is drawn out.
                var uv = UvFrom + (LowBorder - DrawnFrom) * (UvTo - UvFrom) / (DrawnTo - DrawnFrom);
                into.Add(new Stretch(lowEnd, highStart, uv, uv));
            }
            Add(into, Math.Max(Size - HighBorder, DrawnFrom), DrawnTo, highStart - (Size - HighBorder) * border, border);
        }

        internal void Repeat(List<Stretch> into, float length)
        {
            into.Clear();
            for (var start = 0f; start < length - 0.01f && Size > 0; start += Size)
                Add(into, Math.Max(DrawnFrom, 0), Math.Min(Math.Min(DrawnTo, Size), length - start), start, 1);
        }

        /// <summary>Adds what is drawn between two places of the sprite, moved and scaled.</summary>
        private void Add(List<Stretch> into, float from, float to, float move, float scale)
        {
            if (to <= from) return;
            var uv = (UvTo - UvFrom) / (DrawnTo - DrawnFrom);
            into.Add(new Stretch(move + from * scale, move + to * scale, UvFrom + (from - DrawnFrom) * uv, UvFrom + (to - DrawnFrom) * uv));
        }
    }
}
