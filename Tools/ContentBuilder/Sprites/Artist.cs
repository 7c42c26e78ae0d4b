using System.Globalization;
using System.Xml;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace ContentBuilder;

/// <summary>Draws SVG files into pixels, with the package pictures they mention.</summary>
public sealed class Artist(Pictures pictures)
{
    const string PictureScheme = "fluent:";
    static readonly XNamespace Svg = "http://www.w3.org/2000/svg";

    /// <param name="disabled">Grey, faint, and half as sharp.</param>
    public Raster Draw(string picture, bool disabled)
    {
        using var whole = pictures.Load(picture);
        using var bitmap = disabled ? Disabled(whole) : whole;
        return Raster.Trim(bitmap.Width, bitmap.Height, bitmap.GetPixelSpan(), new(picture, 0, 0, bitmap.Width, bitmap.Height));
    }

    static SKBitmap Disabled(SKBitmap picture)
    {
        const float Red = 0.3f, Green = 0.59f, Blue = 0.11f, Faint = 0.5f;
        var result = new SKBitmap(new SKImageInfo(picture.Width / 2, picture.Height / 2, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(result);
        using var source = SKImage.FromBitmap(picture);
        using var paint = new SKPaint();
        paint.ColorFilter = SKColorFilter.CreateColorMatrix([Red, Green, Blue, 0, 0, Red, Green, Blue, 0, 0, Red, Green, Blue, 0, 0, 0, 0, 0, Faint, 0]);
        canvas.Clear();
        canvas.DrawImage(source, new SKRect(0, 0, result.Width, result.Height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), paint);
        return result;
    }

    /// <param name="scale">Pixels for each unit of the SVG's width.</param>
    /// <param name="parts">Cuts the drawing, given its width and height.</param>
    public Raster[] Draw(SourceFile file, float scale, Func<int, int, IEnumerable<SpriteDraft.Part>> parts)
    {
        var document = Parse(file);
        foreach (var image in document.Descendants(Svg + "image")) PutIn(file, image, scale);
        using var svg = new SKSvg();
        using var reader = document.CreateReader();
        var drawing = svg.Load(reader) ?? throw new ContentException(ProblemCode.Unreadable, file.At(), "nothing in it can be drawn");

        var area = drawing.CullRect;
        var (width, height) = ((int)MathF.Ceiling(area.Width * scale - 0.01f), (int)MathF.Ceiling(area.Height * scale - 0.01f));
        var pixels = new byte[width * height * 4];
        // Large drawings are drawn in bands, side by side.
        var band = width * height > 4_000_000 ? 512 : height;
        Parallel.For(0, (height + band - 1) / band, i =>
        {
            var top = i * band;
            var info = new SKImageInfo(width, Math.Min(band, height - top), SKColorType.Rgba8888, SKAlphaType.Premul);
            using var bitmap = new SKBitmap(info);
            using (var canvas = new SKCanvas(bitmap))
            {
                canvas.Clear();
                canvas.Translate(0, -top);
                canvas.Scale(scale);
                canvas.Translate(-area.Left, -area.Top);
                canvas.DrawPicture(drawing);
            }
            bitmap.GetPixelSpan().CopyTo(pixels.AsSpan(top * width * 4));
        });
        return [.. parts(width, height).Select(part => Raster.Trim(width, height, pixels, part))];
    }

    static XDocument Parse(SourceFile file)
    {
        try
        {
            return XDocument.Load(file.FullPath, LoadOptions.SetLineInfo | LoadOptions.PreserveWhitespace);
        }
        catch (XmlException e)
        {
            throw new ContentException(ProblemCode.Unreadable, file.At(e.LineNumber, e.LinePosition), e.Message);
        }
    }

    /// <summary>Replaces the name of a package picture by its pixels, tinted and already as small as it will be drawn.</summary>
    void PutIn(SourceFile file, XElement image, float scale)
    {
        var link = image.Attribute("href") ?? image.Attribute(XName.Get("href", "http://www.w3.org/1999/xlink"));
        if (link?.Value.StartsWith(PictureScheme) != true) return;
        var code = link.Value[PictureScheme.Length..];
        var line = (IXmlLineInfo)image;
        if (!pictures.Has(code)) throw new ContentException(ProblemCode.UnknownReference, file.At(line.LineNumber, line.LinePosition), $"there is no picture {code}");
        using var picture = pictures.Load(code);
        var size = (int)Math.Clamp(MathF.Ceiling(Number(image, "width", 256) * scale), 1, 256);
        using var surface = SKSurface.Create(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var source = SKImage.FromBitmap(picture);
        using var paint = new SKPaint();
        if (image.Attribute("data-tint") is { } tint)
        {
            var rows = tint.Value.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(n => float.Parse(n, CultureInfo.InvariantCulture));
            paint.ColorFilter = SKColorFilter.CreateColorMatrix([.. rows, 0, 0, 0, 1, 0]);
        }
        surface.Canvas.DrawImage(source, new SKRect(0, 0, size, size), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), paint);
        using var snapshot = surface.Snapshot();
        using var png = snapshot.Encode(SKEncodedImageFormat.Png, 100);
        link.Value = "data:image/png;base64," + Convert.ToBase64String(png.AsSpan());
    }

    static float Number(XElement element, string name, float otherwise) =>
        float.TryParse(element.Attribute(name)?.Value, CultureInfo.InvariantCulture, out var number) ? number : otherwise;
}
