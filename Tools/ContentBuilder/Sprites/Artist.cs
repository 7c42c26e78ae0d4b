/*
 * Turns sprite drafts into trimmed RGBA pixels. A draft of a package picture goes through
 * DrawPicture, which shrinks, tints or mirrors one bitmap. One with an SVG goes through Draw,
 * which loads it as a Drawing, puts the things that stand on it on top and cuts the result into
 * parts. Drawings are loaded before the parallel bands begin, shared by them and disposed once all
 * have ended.
 */
using System.Globalization;
using System.Numerics;
using System.Xml;
using System.Xml.Linq;
using Engine;
using SkiaSharp;
using Svg.Skia;

namespace ContentBuilder;

/// <summary>Draws SVG files into pixels, with the package pictures they mention.</summary>
public sealed class Artist(Pictures pictures)
{
    const string PictureScheme = "fluent:";
    static readonly XNamespace Svg = "http://www.w3.org/2000/svg";
    static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear, SKMipmapMode.Linear);

    /// <summary>Makes a sprite of a package picture.</summary>
    public Raster DrawPicture(SpriteDraft draft)
    {
        using var whole = pictures.Load(draft.Picture);
        var side = (int)(draft.Pixels.X * SpriteDraft.Density);
        // A plain, unmirrored picture that is not larger than asked for is used as it is, at its
        // own size. Any look or mirroring forces a redraw, even if that enlarges it.
        using var small = side < whole.Width || draft.Look != SpriteLook.Plain || draft.IsMirrored ? Shrink(whole, side, Filter(draft.Look), draft.IsMirrored) : null;
        var bitmap = small ?? whole;
        return Raster.Trim(bitmap.Width, bitmap.Height, bitmap.GetPixelSpan(), new(draft.Picture, 0, 0, bitmap.Width, bitmap.Height));
    }

    static SKBitmap Shrink(SKBitmap picture, int side, SKColorFilter? filter, bool mirrored)
    {
        var result = new SKBitmap(new SKImageInfo(side, side, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(result);
        using var source = SKImage.FromBitmap(picture);
        using var paint = new SKPaint { ColorFilter = filter };
        canvas.Clear();
        // Flips about the vertical middle line: with a side of 64, x = 10 lands at 54.
        if (mirrored) canvas.Scale(-1, 1, side / 2f, 0);
        canvas.DrawImage(source, new SKRect(0, 0, side, side), smooth, paint);
        return result;
    }

    /// <summary>
    /// Rows of a colour matrix are red, green, blue and alpha, each with four factors and an
    /// offset. Lacking gives all three colours the same weighted sum, hence grey, and halves alpha.
    /// Misty leaves alpha alone and lifts the colours by its offsets. Null means that no filter is
    /// needed.
    /// </summary>
    public static SKColorFilter? Filter(SpriteLook look)
    {
        const float Red = 0.3f, Green = 0.59f, Blue = 0.11f, Faint = 0.5f;
        return look switch
        {
            SpriteLook.Lacking => SKColorFilter.CreateColorMatrix([Red, Green, Blue, 0, 0, Red, Green, Blue, 0, 0, Red, Green, Blue, 0, 0, 0, 0, 0, Faint, 0]),
            SpriteLook.Misty => SKColorFilter.CreateColorMatrix([0.56f, 0.1f, 0.04f, 0, 0.2f, 0.1f, 0.52f, 0.06f, 0, 0.16f, 0.1f, 0.12f, 0.42f, 0, 0.37f, 0, 0, 0, 1, 0]),
            _ => null,
        };
    }

    /// <summary>Makes the sprites that a drawing is cut into, with all that stands on it.</summary>
    public Raster[] Draw(SpriteDraft draft)
    {
        const float Scale = SpriteDraft.Density;
        using var below = new Drawing(this, pictures, draft);
        // Several things may share a draft, so each distinct one is loaded just once.
        var things = draft.Things.Select(t => t.Draft).Distinct().ToDictionary(d => d, d => new Drawing(this, pictures, d));
        // The 0.01 keeps rounding noise from adding a pixel: 64.005 becomes 64, while 64.5 still
        // becomes 65.
        var (width, height) = ((int)MathF.Ceiling(draft.Pixels.X * Scale - 0.01f), (int)MathF.Ceiling(draft.Pixels.Y * Scale - 0.01f));
        var pixels = new byte[width * height * 4];
        // Large drawings are drawn in bands, side by side.
        var band = width * height > 4_000_000 ? 256 : height;
        // A drawing of 3000 by 2000 has 6,000,000 pixels and so gets 8 bands, the last with 208
        // rows; a small one is a single band. Each band has a canvas of its own and writes only
        // its own rows of the shared array, so no lock is needed.
        Parallel.For(0, (height + band - 1) / band, i =>
        {
            var top = i * band;
            var info = new SKImageInfo(width, Math.Min(band, height - top), SKColorType.Rgba8888, SKAlphaType.Premul);
            using var bitmap = new SKBitmap(info);
            using (var canvas = new SKCanvas(bitmap))
            {
                canvas.Clear();
                canvas.Translate(0, -top);
                // Scales by the rounded pixel size rather than by the density, so that the drawing
                // fills the last column and row. The mirroring that follows works in the draft's
                // units and turns the standing things around, too.
                canvas.Scale(width / draft.Size.X, height / draft.Size.Y);
                if (draft.IsMirrored) canvas.Scale(-1, 1, draft.Size.X / 2, 0);
                if (draft.Look == SpriteLook.Light) below.DrawLight(canvas);
                else below.DrawOn(canvas, Filter(draft.Look));
                foreach (var thing in draft.Things) Stand(canvas, thing, things[thing.Draft]);
            }
            // Comes after the canvas is disposed, when all drawing has reached the bitmap. Rows
            // are four bytes a pixel without padding, so the band fits in at its first row's
            // offset.
            bitmap.GetPixelSpan().CopyTo(pixels.AsSpan(top * width * 4));
        });
        foreach (var thing in things.Values) thing.Dispose();
        // Only alpha falls, from 200 to 60 for instance. The premultiplied colours stay, so
        // blending keeps more of what lies behind.
        if (draft.Look == SpriteLook.Light)
            for (var i = 3; i < pixels.Length; i += 4) pixels[i] = (byte)(pixels[i] * 3 / 10);  // light brightens more than it covers
        return [.. draft.Parts(width, height).Select(part => Raster.Trim(width, height, pixels, part))];
    }

    static void Stand(SKCanvas canvas, StandingThing thing, Drawing drawing)
    {
        var anchor = thing.Draft.Anchor ?? thing.Draft.Size / 2;
        canvas.Save();
        // The steps act on a point in reverse: the anchor moves to the origin, the scale applies
        // around it, and then it goes to its place. With anchor (10, 20), scale 2 and place (100,
        // 50), the point (12, 20) lands at (104, 50). Without an anchor the middle of the draft
        // serves.
        canvas.Translate(thing.Place.X, thing.Place.Y);
        canvas.Scale(thing.Scale.X, thing.Scale.Y);
        canvas.Translate(-anchor.X, -anchor.Y);
        var tint = thing.Tint.ToRgba32();
        // White changes nothing, so it needs no filter. The colour is built from red, green and
        // blue alone, which leaves out the tint's alpha.
        using var filter = thing.Tint == Color.White ? null
            : SKColorFilter.CreateBlendMode(new SKColor((byte)tint, (byte)(tint >> 8), (byte)(tint >> 16)), SKBlendMode.Modulate);
        // Skips a thing that lies wholly outside the current band, judged by its draft's size.
        if (!canvas.QuickReject(new SKRect(0, 0, thing.Draft.Size.X, thing.Draft.Size.Y))) drawing.DrawOn(canvas, filter);
        canvas.Restore();
    }

    /// <summary>What an SVG or a package picture shows, in reference units from its upper left corner.</summary>
    sealed class Drawing : IDisposable
    {
        /// <summary>
        /// Either svg or picture is set, depending on whether the draft has a drawing; area has a
        /// meaning only with svg.
        /// </summary>
        readonly SKSvg? svg;
        readonly SKImage? picture;
        readonly SKRect area;
        readonly Vector2 size;

        public Drawing(Artist artist, Pictures pictures, SpriteDraft draft)
        {
            // A lit draft's size includes the reach of the light on both sides, so the shape
            // itself gets what remains.
            size = draft.Look == SpriteLook.Light ? draft.Size - new Vector2(2 * SpriteDraft.LightReach) : draft.Size;
            if (draft.Drawing is not { } file)
            {
                using var bitmap = pictures.Load(draft.Picture);
                picture = SKImage.FromBitmap(bitmap);
                return;
            }
            var document = Parse(file);
            // Must happen before the SVG is loaded, since the renderer reads this changed
            // document. Only attribute values change, not the tree, so the enumeration can go on.
            foreach (var image in document.Descendants(Svg + "image")) artist.PutIn(file, image, draft.Picture, SpriteDraft.Density);
            svg = new SKSvg();
            using var reader = document.CreateReader();
            area = (svg.Load(reader) ?? throw new ContentException(ProblemCode.Unreadable, file.At(), "nothing in it can be drawn")).CullRect;
        }

        public void DrawOn(SKCanvas canvas, SKColorFilter? filter)
        {
            using var paint = new SKPaint { ColorFilter = filter };
            if (picture is not null) canvas.DrawImage(picture, new SKRect(0, 0, size.X, size.Y), smooth, paint);
            else DrawWith(canvas, filter is null ? null : paint);
        }

        /// <summary>Soft golden light: a halo around the shape, and a glow on it.</summary>
        public void DrawLight(SKCanvas canvas)
        {
            const float Glow = 0.2f;
            // The shift stays on the canvas after this method, so things that Draw puts on top
            // move along with the shape.
            canvas.Translate(SpriteDraft.LightReach, SpriteDraft.LightReach);
            foreach (var (reach, strength) in ((float, float)[])[(9, 0.75f), (3, 0.9f)])
            {
                // Zero factors and fixed offsets replace any colour by gold; alpha is the blurred
                // shape's, times the strength. The shape is first widened by half the reach, 4.5
                // or 1.5, and then blurred.
                using var gold = SKColorFilter.CreateColorMatrix([0, 0, 0, 0, 1, 0, 0, 0, 0, 0.84f, 0, 0, 0, 0, 0.36f, 0, 0, 0, strength, 0]);
                using var wide = SKImageFilter.CreateDilate(reach / 2, reach / 2);
                using var halo = SKImageFilter.CreateColorFilter(gold, SKImageFilter.CreateBlur(reach, reach, wide));
                using var paint = new SKPaint { ImageFilter = halo };
                DrawWith(canvas, paint);
            }
            using var light = SKColorFilter.CreateColorMatrix([0, 0, 0, 0, 1, 0, 0, 0, 0, 0.95f, 0, 0, 0, 0, 0.72f, 0, 0, 0, 1, 0]);
            // Belongs between halos and glow: it erases what is already there by the shape's
            // alpha, and would take the glow away if it came later.
            using var hole = new SKPaint { BlendMode = SKBlendMode.DstOut };
            DrawWith(canvas, hole);  // the building itself is to be seen
            using var faint = SKColorFilter.CreateColorMatrix([1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, Glow, 0]);
            // The second filter acts first: light sets the colour, then faint cuts alpha to a
            // fifth.
            using var both = SKColorFilter.CreateCompose(faint, light);
            using var glow = new SKPaint { ColorFilter = both };
            DrawWith(canvas, glow);
        }

        void DrawWith(SKCanvas canvas, SKPaint? paint)
        {
            canvas.Save();
            // Maps the SVG's own area onto size: with a left edge of 10, a width of 100 and a size
            // of 50, x = 10 goes to 0 and x = 110 to 50.
            canvas.Scale(size.X / area.Width, size.Y / area.Height);
            canvas.Translate(-area.Left, -area.Top);
            if (paint is null) canvas.DrawPicture(svg!.Picture);
            else canvas.DrawPicture(svg!.Picture, paint);
            canvas.Restore();
        }

        public void Dispose()
        {
            svg?.Dispose();
            picture?.Dispose();
        }
    }

    static XDocument Parse(SourceFile file)
    {
        try
        {
            // Line information has to be asked for here, as PutIn names the line of an unknown
            // picture.
            return XDocument.Load(file.FullPath, LoadOptions.SetLineInfo | LoadOptions.PreserveWhitespace);
        }
        catch (XmlException e)
        {
            throw new ContentException(ProblemCode.Unreadable, file.At(e.LineNumber, e.LinePosition), e.Message);
        }
    }

    /// <summary>Replaces the name of a package picture by its pixels, tinted and already as small as it will be drawn.</summary>
    /// <param name="own">The picture of the sprite itself, which stands where a drawing for many says PICTURE.</param>
    void PutIn(SourceFile file, XElement image, string own, float scale)
    {
        var link = image.Attribute("href") ?? image.Attribute(XName.Get("href", "http://www.w3.org/1999/xlink"));
        // Images with another link, or none, stay as they are.
        if (link?.Value.StartsWith(PictureScheme) != true) return;
        var code = link.Value[PictureScheme.Length..].Replace("PICTURE", own);
        var line = (IXmlLineInfo)image;
        if (!pictures.Has(code)) throw new ContentException(ProblemCode.UnknownReference, file.At(line.LineNumber, line.LinePosition), $"there is no picture {code}");
        using var picture = pictures.Load(code);
        // Rounds up and stays within 1 to 256: a product of 40.6 gives 41, one of 300 gives 256.
        // Width alone decides, since the pixels are square.
        var size = (int)Math.Clamp(MathF.Ceiling(Number(image, "width", 256) * scale), 1, 256);
        using var surface = SKSurface.Create(new SKImageInfo(size, size, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var source = SKImage.FromBitmap(picture);
        using var paint = new SKPaint();
        if (image.Attribute("data-tint") is { } tint)
        {
            // The attribute must hold 15 numbers, the rows for red, green and blue; the row added
            // below keeps alpha and completes the 20 that a colour matrix takes.
            var rows = tint.Value.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(n => float.Parse(n, CultureInfo.InvariantCulture));
            paint.ColorFilter = SKColorFilter.CreateColorMatrix([.. rows, 0, 0, 0, 1, 0]);
        }
        surface.Canvas.DrawImage(source, new SKRect(0, 0, size, size), smooth, paint);
        using var snapshot = surface.Snapshot();
        using var png = snapshot.Encode(SKEncodedImageFormat.Png, 100);
        link.Value = "data:image/png;base64," + Convert.ToBase64String(png.AsSpan());
    }

    /// <summary>
    /// A missing attribute or one with a unit, such as 24px, gives the fallback instead of failing.
    /// </summary>
    static float Number(XElement element, string name, float otherwise) =>
        float.TryParse(element.Attribute(name)?.Value, CultureInfo.InvariantCulture, out var number) ? number : otherwise;
}
