/*
 * Scales the PNGs of a folder into a grid, four to a line in order of their paths, and saves it
 * among them as sheet.jpg.
 */
using SkiaSharp;

namespace Tour;

/// <summary>All pictures side by side.</summary>
internal static class Sheet
{
    private const int PerLine = 4, Width = 480, Gap = 12;

    internal static void Make(string album)
    {
        var pictures = Directory.GetFiles(album, "*.png").Order().ToList();
        if (pictures.Count == 0) return;
        using var first = SKBitmap.Decode(pictures[0]);
        // The first picture's proportions hold for all, so one of another shape is stretched:
        // 1920x1080 gives cells of 480x270.
        var height = Width * first.Height / first.Width;
        // Rounded up, so that five pictures get (5 + 3) / 4 = 2 lines.
        var lines = (pictures.Count + PerLine - 1) / PerLine;
        using var sheet = new SKBitmap(PerLine * (Width + Gap) + Gap, lines * (height + Gap) + Gap);
        using var canvas = new SKCanvas(sheet);
        canvas.Clear(new SKColor(0x20, 0x18, 0x30));
        for (var i = 0; i < pictures.Count; i++)
        {
            var (x, y) = (Gap + i % PerLine * (Width + Gap), Gap + i / PerLine * (height + Gap));
            using var picture = SKImage.FromEncodedData(pictures[i]);
            canvas.DrawImage(picture, SKRect.Create(x, y, Width, height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        }
        using var file = File.Create(Path.Combine(album, "sheet.jpg"));
        sheet.Encode(file, SKEncodedImageFormat.Jpeg, 90);
    }
}
