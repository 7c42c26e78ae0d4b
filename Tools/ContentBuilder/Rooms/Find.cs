using System.Numerics;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>What players see of a thing that they have to find, measured in the finished picture.</summary>
public sealed class Find(Stage.Movable movable)
{
    /// <summary>How far around what shows of it a tap still means it.</summary>
    const int Reach = 8;
    const int Away = 2;  // from the outline, where colours are compared

    public Stage.Movable Movable => movable;
    public Prop Thing => movable.Thing;

    /// <summary>Of its own area and of what shows, in square units.</summary>
    public int Area { get; private set; }
    public int Visible { get; private set; }
    public float Share => Visible / (float)Math.Max(1, Area);
    /// <summary>Around what shows.</summary>
    public SKRectI Box { get; private set; }
    /// <summary>Around where a tap means it.</summary>
    public SKRectI TapBox => new(Box.Left - Reach, Box.Top - Reach, Box.Right + Reach, Box.Bottom + Reach);
    /// <summary>How much its colours differ from those around it.</summary>
    public float Contrast { get; private set; }

    bool[] shows = [];
    SKRectI window;

    /// <param name="isThere">Which other things can be there at the same time.</param>
    public void Measure(Stage stage, Func<Stage.Movable, bool> isThere)
    {
        var small = movable.Small;
        window = new(small.X - Reach - 4, small.Y - Reach - 4, small.X + small.Bitmap.Width + Reach + 4, small.Y + small.Bitmap.Height + Reach + 4);
        var area = new SKRect(window.Left, window.Top, window.Right, window.Bottom);
        using var own = Patch.Draw(area, 1, canvas => small.LayOn(canvas));
        using var cover = Patch.Draw(area, 1, canvas => stage.DrawAbove(canvas, movable, isThere, shadows: false));
        var ownPixels = own.Bitmap.GetPixelSpan();
        var coverPixels = cover.Bitmap.GetPixelSpan();
        shows = new bool[window.Width * window.Height];
        (Area, Visible, Box) = (0, 0, SKRectI.Empty);
        var (x0, y0, x1, y1) = (int.MaxValue, int.MaxValue, int.MinValue, int.MinValue);
        for (var i = 0; i < shows.Length; i++)
        {
            if (ownPixels[i * 4 + 3] < 128) continue;
            Area++;
            if (coverPixels[i * 4 + 3] >= 128) continue;
            Visible++;
            shows[i] = true;
            var (x, y) = (i % window.Width + window.Left, i / window.Width + window.Top);
            (x0, y0, x1, y1) = (Math.Min(x0, x), Math.Min(y0, y), Math.Max(x1, x + 1), Math.Max(y1, y + 1));
        }
        if (Visible > 0) Box = new(x0, y0, x1, y1);
        using var finished = Patch.Draw(area, 1, canvas => stage.Draw(canvas, m => m == movable || isThere(m)));
        Contrast = Compare(finished.Bitmap.GetPixelSpan());
    }

    /// <summary>Adds what shows of the same thing in another group.</summary>
    public Find Join(Find other)
    {
        for (var i = 0; i < shows.Length; i++) shows[i] |= other.shows[i];
        return this;
    }

    bool Shows(int x, int y) => x >= 0 && y >= 0 && x < window.Width && y < window.Height && shows[y * window.Width + x];

    /// <summary>The mean difference of the colours just inside and just outside of the outline.</summary>
    float Compare(ReadOnlySpan<byte> pixels)
    {
        var (sum, count) = (0f, 0);
        for (var y = Away + 1; y < window.Height - Away - 1; y++)
            for (var x = Away + 1; x < window.Width - Away - 1; x++)
            {
                if (!Shows(x, y) || Shows(x - 1, y) && Shows(x + 1, y) && Shows(x, y - 1) && Shows(x, y + 1)) continue;
                var outwards = Vector2.Zero;
                for (var dy = -Away; dy <= Away; dy++)
                    for (var dx = -Away; dx <= Away; dx++)
                        if (!Shows(x + dx, y + dy)) outwards += new Vector2(dx, dy);
                if (outwards.Length() < 0.5f) continue;
                outwards = outwards / outwards.Length() * Away;
                var (ix, iy, ox, oy) = (Round(x - outwards.X), Round(y - outwards.Y), Round(x + outwards.X), Round(y + outwards.Y));
                sum += Vector3.Distance(Lab(pixels, ix, iy), Lab(pixels, ox, oy));
                count++;
            }
        return count == 0 ? 0 : sum / count;

        static int Round(float n) => (int)MathF.Round(n);
    }

    Vector3 Lab(ReadOnlySpan<byte> pixels, int x, int y)
    {
        var at = (y * window.Width + x) * 4;
        var (r, g, b) = (Linear(pixels[at]), Linear(pixels[at + 1]), Linear(pixels[at + 2]));
        var (fx, fy) = (F((0.4124f * r + 0.3576f * g + 0.1805f * b) / 0.9505f), F(0.2126f * r + 0.7152f * g + 0.0722f * b));
        var fz = F((0.0193f * r + 0.1192f * g + 0.9505f * b) / 1.089f);
        return new(116 * fy - 16, 500 * (fx - fy), 200 * (fy - fz));

        static float Linear(byte c) => c <= 10 ? c / 255f / 12.92f : MathF.Pow((c / 255f + 0.055f) / 1.055f, 2.4f);
        static float F(float t) => t > 0.008856f ? MathF.Cbrt(t) : 7.787f * t + 16 / 116f;
    }

    /// <summary>The shape in which a tap means it: corners in units of the room, and triangles between them.</summary>
    public (Vector2[] Points, ushort[] Triangles) TapShape()
    {
        var pixels = new byte[shows.Length * 4];
        for (var y = 0; y < window.Height; y++)
            for (var x = 0; x < window.Width; x++)
                if (Shows(x, y) && !(Shows(x - 1, y) && Shows(x + 1, y) && Shows(x, y - 1) && Shows(x, y + 1))) Disc(x, y);
                else if (Shows(x, y)) pixels[(y * window.Width + x) * 4 + 3] = 255;
        var (points, triangles) = Outline.Trace(new(window.Width, window.Height, 0, 0, window.Width, window.Height, pixels));
        return (Array.ConvertAll(points, p => p + new Vector2(window.Left, window.Top)), triangles);

        void Disc(int x, int y)
        {
            for (var dy = -Reach; dy <= Reach; dy++)
                for (var dx = -Reach; dx <= Reach; dx++)
                    if (dx * dx + dy * dy <= Reach * Reach && x + dx is >= 0 and var px && px < window.Width && y + dy is >= 0 and var py && py < window.Height)
                        pixels[(py * window.Width + px) * 4 + 3] = 255;
        }
    }
}
