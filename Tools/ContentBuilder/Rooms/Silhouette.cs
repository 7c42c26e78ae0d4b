using SkiaSharp;

namespace ContentBuilder;

/// <summary>
/// What picture lists show of a thing: its plain shape. Of a disc or a box that would tell nothing, so such shapes keep the main lines inside the picture.
/// </summary>
public static class Silhouette
{
    /// <summary>Half a unit for each pixel; the longer side.</summary>
    const int Side = 128;
    const byte Opaque = 40;
    /// <summary>From how much of a plain disc or box a shape is one itself.</summary>
    const float Plain = 0.9f;
    /// <summary>How much of the inside becomes lines.</summary>
    const float Lines = 0.16f;
    const int Grid = 24;

    public static Patch Draw(SKBitmap source)
    {
        var seen = LitPicture.Visible(source, Opaque);
        var k = Side / 2f / Math.Max(seen.Width, seen.Height);
        using var image = SKImage.FromBitmap(source);
        using var white = new SKPaint { ColorFilter = SKColorFilter.CreateBlendMode(SKColors.White, SKBlendMode.SrcIn) };
        var area = new SKRect(0, 0, seen.Width * k, seen.Height * k);
        var shape = Patch.Draw(area, 2, canvas => canvas.DrawImage(image, seen, area, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), white));
        if (!IsPlain(shape.Bitmap)) return shape;
        using var soft = new SKPaint { ImageFilter = SKImageFilter.CreateBlur(1.4f, 1.4f) };
        using var picture = Patch.Draw(area, 2, canvas =>
        {
            canvas.SaveLayer(soft);
            canvas.DrawImage(image, seen, area, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            canvas.Restore();
        });
        Engrave(shape.Bitmap, picture.Bitmap);
        return shape;
    }

    /// <summary>How alike two silhouettes look, from 0 to 1: what they share of all that either shows.</summary>
    public static float Compare(float[] a, float[] b)
    {
        var (both, any) = (0f, 0f);
        for (var i = 0; i < a.Length; i++) (both, any) = (both + Math.Min(a[i], b[i]), any + Math.Max(a[i], b[i]));
        return both / Math.Max(any, 1);
    }

    /// <summary>A silhouette in a small square, as a glance takes it in.</summary>
    public static float[] AtAGlance(Patch shape)
    {
        var k = Grid / (float)Math.Max(shape.Area.Width, shape.Area.Height);
        using var small = Patch.Draw(new(0, 0, Grid, Grid), 1, canvas =>
        {
            canvas.Translate((Grid - shape.Area.Width * k) / 2, (Grid - shape.Area.Height * k) / 2);
            canvas.Scale(k);
            shape.LayOn(canvas);
        });
        var pixels = small.Bitmap.GetPixelSpan();
        var seen = new float[Grid * Grid];
        for (var i = 0; i < seen.Length; i++) seen[i] = pixels[i * 4 + 3] / 255f;
        return seen;
    }

    /// <summary>From left to right.</summary>
    public static float[] Mirror(float[] seen) => [.. seen.Chunk(Grid).SelectMany(static row => row.Reverse())];

    static bool IsPlain(SKBitmap shape)
    {
        var (width, height) = (shape.Width, shape.Height);
        var pixels = shape.GetPixelSpan();
        int filled = 0, inDisc = 0, disc = 0;
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                var (dx, dy) = ((x + 0.5f) / width * 2 - 1, (y + 0.5f) / height * 2 - 1);
                var (here, within) = (pixels[(y * width + x) * 4 + 3] >= 128, dx * dx + dy * dy <= 1);
                if (here) filled++;
                if (within) disc++;
                if (here && within) inDisc++;
            }
        return filled > Plain * width * height || inDisc > Plain * (filled + disc - inDisc);
    }

    /// <summary>Clears the shape where the picture's colours change most.</summary>
    static void Engrave(SKBitmap shape, SKBitmap picture)
    {
        var (width, height) = (Math.Min(shape.Width, picture.Width), Math.Min(shape.Height, picture.Height));
        var colours = picture.GetPixelSpan();
        var steep = new float[width * height];
        for (var y = 2; y < height - 2; y++)
            for (var x = 2; x < width - 2; x++)
            {
                if (IsEdge(colours, x, y)) continue;
                var sum = 0f;
                for (var c = 0; c < 3; c++)
                {
                    var across = colours[At(x + 1, y) + c] - colours[At(x - 1, y) + c];
                    var down = colours[At(x, y + 1) + c] - colours[At(x, y - 1) + c];
                    sum += across * across + down * down;
                }
                steep[y * width + x] = MathF.Sqrt(sum);
            }
        var inside = steep.Where(s => s > 0).Order().ToArray();
        if (inside.Length == 0) return;
        var (from, to) = (inside[(int)(inside.Length * (1 - Lines))], inside[(int)(inside.Length * (1 - Lines / 3))]);
        unsafe
        {
            var pixels = (byte*)shape.GetPixels();
            for (var y = 0; y < height; y++)
                for (var x = 0; x < width; x++)
                {
                    var left = 1 - 0.85f * Math.Clamp((steep[y * width + x] - from) / Math.Max(to - from, 1), 0, 1);
                    if (left >= 1) continue;
                    var pixel = pixels + y * shape.RowBytes + x * 4;
                    for (var c = 0; c < 4; c++) pixel[c] = (byte)(pixel[c] * left);
                }
        }

        int At(int x, int y) => (y * picture.Width + x) * 4;

        // The outline is no line inside.
        bool IsEdge(ReadOnlySpan<byte> p, int x, int y) => p[At(x, y) + 3] < 250 || p[At(x - 2, y) + 3] < 250 || p[At(x + 2, y) + 3] < 250 || p[At(x, y - 2) + 3] < 250 || p[At(x, y + 2) + 3] < 250;
    }
}
