using SkiaSharp;

namespace ContentBuilder;

/// <summary>Drawn pixels and where in a room they lie.</summary>
/// <param name="X">With Y: its upper left corner, in pixels from the room's.</param>
/// <param name="Density">Pixels for each unit.</param>
public sealed record Patch(SKBitmap Bitmap, int X, int Y, float Density) : IDisposable
{
    public SKRect Area => new(X / Density, Y / Density, (X + Bitmap.Width) / Density, (Y + Bitmap.Height) / Density);

    /// <param name="area">In units of the room.</param>
    /// <param name="draw">Draws in these units; on several threads at once where the area is large.</param>
    public static Patch Draw(SKRect area, float density, Action<SKCanvas> draw)
    {
        var (x, y) = ((int)MathF.Floor(area.Left * density), (int)MathF.Floor(area.Top * density));
        var (width, height) = (Math.Max(1, (int)MathF.Ceiling(area.Right * density) - x), Math.Max(1, (int)MathF.Ceiling(area.Bottom * density) - y));
        var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        var band = (long)width * height > 1_000_000 ? 128 : height;
        Parallel.For(0, (height + band - 1) / band, i =>
        {
            var top = i * band;
            var info = bitmap.Info with { Height = Math.Min(band, height - top) };
            using var surface = SKSurface.Create(info, bitmap.GetAddress(0, top), bitmap.RowBytes);
            surface.Canvas.Clear();
            surface.Canvas.Translate(-x, -y - top);
            surface.Canvas.Scale(density);
            draw(surface.Canvas);
        });
        return new(bitmap, x, y, density);
    }

    /// <summary>Lays it on a canvas in units of the room.</summary>
    public void LayOn(SKCanvas canvas, SKPaint? paint = null)
    {
        using var image = SKImage.FromPixels(Bitmap.PeekPixels());
        canvas.DrawImage(image, Area, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), paint);
    }

    public Patch Halved()
    {
        var half = Draw(Area, Density / 2, canvas => LayOn(canvas));
        Dispose();
        return half;
    }

    /// <summary>What shows of it.</summary>
    public (Raster Raster, SKRect Area) Trim(SKRectI? part = null)
    {
        var cut = part ?? new SKRectI(0, 0, Bitmap.Width, Bitmap.Height);
        var raster = Raster.Trim(Bitmap.Width, Bitmap.Height, Bitmap.GetPixelSpan(), new("", cut.Left, cut.Top, cut.Right, cut.Bottom));
        var (left, top) = (X + raster.X, Y + raster.Y);
        return (raster, new(left / Density, top / Density, (left + raster.Width) / Density, (top + raster.Height) / Density));
    }

    public void Dispose() => Bitmap.Dispose();
}
