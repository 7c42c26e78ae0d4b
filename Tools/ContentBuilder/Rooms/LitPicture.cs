/*
 * Renders one prop of a room, with its light baked in, to an image that can then be drawn
 * repeatedly. The constructor does the lighting: it draws the turned and scaled source on a work
 * surface, measures what shows, derives the place in the room and then blends ambient, tint, lamp
 * light, shade, rim and haze over it, in an order that matters. Draw and DrawShadow only place
 * that image, the latter recoloured as a shadow. Private lengths are pixels at Density, while the
 * public bounds and both canvases are in units of the room.
 */
using System.Numerics;
using SkiaSharp;
using static SkiaSharp.SKBlendMode;

namespace ContentBuilder;

/// <summary>A picture of the package as it looks at its place in a room: turned, tinted, lit, with its shadow.</summary>
public sealed class LitPicture : IDisposable
{
    public const int Density = SpriteDraft.Density;
    // What counts as visible, of 255.
    const byte OfSource = 40, OfResult = 60;

    readonly Prop thing;
    readonly Mood mood;
    readonly SKImage image;
    /// <summary>
    /// Both are in pixels of the work surface, so left and top must be added to reach the room. The
    /// foot spans only the lowest tenth of the box.
    /// </summary>
    readonly SKRectI box, foot;
    readonly float left, top;  // of the image, in pixels of the room

    /// <summary>What shows of it, in units of the room.</summary>
    public SKRect Bounds => new((left + box.Left) / Density, (top + box.Top) / Density, (left + box.Right) / Density, (top + box.Bottom) / Density);

    /// <summary>Where its shadow may lie.</summary>
    public SKRect ShadowBounds
    {
        get
        {
            var b = Bounds;
            // The 16 leaves room for the widest blur, 5 units, which fades out within about 15.
            // The extra height to the left and below is for the shadow laid on the floor, which is
            // 0.3 of the height long and leans left by mood.Cast times the height.
            var (h, reach) = (b.Height, 16 + thing.Drop);
            var area = new SKRect(b.Left - reach - h * 0.6f, b.Top - reach, b.Right + reach, b.Bottom + reach + h * 0.3f);
            return thing.Rope is { } rope ? SKRect.Union(area, new(rope.X - 2, rope.Y - 2, rope.X + 2, rope.Y + 2)) : area;
        }
    }

    public LitPicture(Prop thing, Pictures pictures, Mood mood)
    {
        (this.thing, this.mood) = (thing, mood);
        var standing = thing.On is Resting.Stand or Resting.Floor;

        // turned, squashed and scaled to its visible size
        using var source = pictures.Load(thing.Picture.Code);
        var seen = Visible(source, OfSource);
        // A turned square needs 1.42 times its side, so 1.75 holds the picture at any angle with
        // some margin.
        var side = (int)MathF.Ceiling(thing.Size * 1.75f * Density);
        // The longer visible side becomes thing.Size: with 400 by 200 visible pixels and a size of
        // 100, k is 0.25 and the picture covers 100 by 50 units before the squash.
        var k = thing.Size / Math.Max(seen.Width, seen.Height);
        using var work = SKSurface.Create(new SKImageInfo(side, side, SKColorType.Rgba8888, SKAlphaType.Premul));
        var canvas = work.Canvas;
        using (var grade = SKColorFilter.CreateColorMatrix(Mood.GradeMatrix(mood.Saturation, 1.03f, thing.Light)))
        using (var paint = new SKPaint { ColorFilter = grade })
        using (var raw = SKImage.FromBitmap(source))
        {
            // The transforms reach the picture in reverse order: mirrored and scaled, then turned,
            // then squashed. The squash therefore acts along the room's vertical, whatever the
            // turn.
            canvas.Translate(side / 2f, side / 2f);
            canvas.Scale(Density, Density * thing.Squash);
            canvas.RotateDegrees(thing.Turn);
            canvas.Scale(thing.Mirror ? -k : k, k);
            var around = new SKRect(-seen.Width / 2f, -seen.Height / 2f, seen.Width / 2f, seen.Height / 2f);
            canvas.DrawImage(raw, seen, around, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), paint);
            // Blend and AddRim draw snapshots at 0, 0 and count in pixels of the surface, so no
            // transform may remain.
            canvas.ResetMatrix();
        }
        using (var snapshot = work.Snapshot())
        using (var shape = SKBitmap.FromImage(snapshot))
        {
            box = Visible(shape, OfResult);
            // With a box from row 10 up to 110, this starts at 109 - 9 = 100 and measures the last
            // ten rows.
            foot = Visible(shape, OfResult, box.Bottom - 1 - (box.Height - 1) / 10);
        }
        // Whole pixels, so that it stays as sharp as it is.
        var anchor = standing ? new Vector2(box.MidX, box.Bottom - 1) : new(side / 2f);
        (left, top) = (MathF.Round(thing.At.X * Density - anchor.X), MathF.Round(thing.At.Y * Density - anchor.Y));

        // The flat colours come first, so that the directed light and shade below act on the
        // tinted picture.
        Blend(Multiply, Flat(mood.Ambient.Paint()));
        if (thing.Tint is { } tint) Blend(Multiply, Flat(tint.Paint()));
        if (thing.Hue is { } hue) Blend(Color, Flat(hue.Paint()));

        // the strongest lamp, and always a little from the upper right
        var centre = thing.At - new Vector2(0, standing ? box.Height / 2f / Density : 0);
        var (near, lamp) = (0f, (Mood.Lamp?)null);
        foreach (var one in mood.Lamps)
        {
            // Fades evenly to zero at the radius: strength 0.8 and radius 400 give 0.6 at a
            // distance of 100. A lamp out of reach yields 0 and is not taken, so lamp stays null
            // if none reaches.
            var n = one.Strength * Math.Max(0, 1 - Vector2.Distance(one.Place, centre) / one.Radius);
            if (n > near) (lamp, near) = (one, n);
        }
        var towardsLamp = lamp is null ? new Vector2(0.6f, -0.8f) : lamp.Value.Place - centre;
        // Shortens to length 1, but leaves shorter vectors alone, so a lamp exactly at the centre
        // causes no division by zero.
        towardsLamp /= Math.Max(1, towardsLamp.Length());
        // Y grows downwards, so the cap at -0.2 keeps the light coming from above even when the
        // lamp hangs lower. It also keeps the vector from being zero, which AddRim needs to divide
        // by its length.
        var light = new Vector2(towardsLamp.X * 0.6f + 0.24f, Math.Min(-0.2f, towardsLamp.Y * 0.6f - 0.4f));
        var reach = Math.Max(box.Width, box.Height) / 2f;
        SKPoint middle = new(box.MidX, box.MidY), towards = new(light.X * reach, light.Y * reach);
        // A gradient to nothing ends in what changes nothing, never in transparent black.
        SKColor white = new(255, 255, 255, 0), grey = new(128, 128, 128, 0);
        // Light ends at 0.42 of the way across and shade starts at 0.45, so the two do not
        // overlap. A near strength of 0.4 with a lamp at 0.6 gives 0.7.
        Blend(SoftLight, Fade(middle + towards, middle - towards, (mood.Near with { Strength = Math.Min(1, mood.Near.Strength + near * 0.5f) }).Paint(), grey, 0, 0.42f));
        Blend(Multiply, Fade(middle + towards, middle - towards, white, mood.Far.Paint(thing.Shade), 0.45f, 1));
        if (lamp is not null) Blend(SoftLight, Flat(lamp.Value.Colour.WithAlpha((byte)(Math.Min(0.8f, near * 0.8f) * 255))));

        if (thing.Rim > 0) AddRim();
        // Darkens the lowest 34 percent towards the floor, up to 60 percent opaque at the bottom
        // edge.
        if (standing) Blend(Multiply, Fade(new(0, box.Bottom - box.Height * 0.34f), new(0, box.Bottom), white, mood.Far.Colour.WithAlpha(153), 0, 1));
        // Comes after all light, so that it veils highlights and rim as well.
        if (thing.Haze > 0) Blend(SrcOver, Flat(mood.Haze.WithAlpha((byte)(thing.Haze * 255))));
        image = work.Snapshot();

        static SKShader Flat(SKColor colour) => SKShader.CreateColor(colour);
        static SKShader Fade(SKPoint from, SKPoint to, SKColor a, SKColor b, float start, float end) =>
            SKShader.CreateLinearGradient(from, to, [a, b], [start, end], SKShaderTileMode.Clamp);

        // Blends inside the outline of the picture.
        void Blend(SKBlendMode mode, SKShader shader)
        {
            // Has to be taken before painting. The paint fills the whole surface, empty pixels
            // included, and the alpha of this snapshot then cuts it back to the outline.
            using var outline = work.Snapshot();
            using (shader)
            using (var paint = new SKPaint { Shader = shader, BlendMode = mode }) canvas.DrawPaint(paint);
            using var cut = new SKPaint { BlendMode = DstIn };
            canvas.DrawImage(outline, 0, 0, SKSamplingOptions.Default, cut);
        }
        // The silhouette without itself moved away from the light.
        void AddRim()
        {
            using var shape = work.Snapshot();
            using var colour = SKColorFilter.CreateBlendMode(mood.Rim.Colour, SrcIn);
            using var soft = SKImageFilter.CreateBlur(0.7f * Density, 0.7f * Density);
            using var edge = new SKPaint { BlendMode = SrcATop, Color = SKColors.White.WithAlpha((byte)(Math.Min(1, mood.Rim.Strength * thing.Rim * (0.55f + near)) * 255)) };
            using var fill = new SKPaint { ColorFilter = colour };
            using var cut = new SKPaint { BlendMode = DstOut, ImageFilter = soft };
            // Points towards the light, two units long; the minus signs below turn it away.
            var away = light / light.Length() * 2 * Density;
            // The layer keeps the erasing with DstOut off the picture itself. What remains in it
            // is a strip on the lit side, which SrcATop then lays only where the picture already
            // is.
            canvas.SaveLayer(edge);
            canvas.DrawImage(shape, 0, 0, SKSamplingOptions.Default, fill);
            canvas.DrawImage(shape, -away.X, -away.Y, SKSamplingOptions.Default, cut);
            canvas.Restore();
        }
    }

    /// <summary>The visible part of a picture, from a row on.</summary>
    public static SKRectI Visible(SKBitmap bitmap, byte opaque, int from = 0)
    {
        // Expects four bytes for each pixel with alpha last, and rows without padding.
        var pixels = bitmap.GetPixelSpan();
        var width = bitmap.Width;
        var (x0, y0, x1, y1) = (width, bitmap.Height, 0, 0);
        for (var y = from; y < bitmap.Height; y++)
            for (var x = 0; x < width; x++)
                if (pixels[(y * width + x) * 4 + 3] > opaque) (x0, y0, x1, y1) = (Math.Min(x0, x), Math.Min(y0, y), Math.Max(x1, x), Math.Max(y1, y));
        // Right and bottom are exclusive, hence the added 1. If no pixel passes, left and top
        // remain the bitmap's width and height, and right and bottom are 1.
        return new(x0, y0, x1 + 1, y1 + 1);
    }

    /// <summary>Draws the picture on a canvas in units of the room.</summary>
    public void Draw(SKCanvas canvas)
    {
        canvas.Save();
        canvas.Scale(1f / Density);
        canvas.DrawImage(image, left, top, new SKSamplingOptions(SKFilterMode.Linear));
        canvas.Restore();
    }

    /// <summary>
    /// Also draws the rope, which ends 4 units below the visible top; drawing the picture
    /// afterwards hides that end.
    /// </summary>
    public void DrawShadow(SKCanvas canvas)
    {
        canvas.Save();
        canvas.Scale(1f / Density);
        if (thing.Rope is { } end)
            using (var rope = new SKPaint { Color = mood.Rope.WithAlpha(230), StrokeWidth = 2.2f * Density, IsAntialias = true })
                canvas.DrawLine(end.X * Density, end.Y * Density, thing.At.X * Density, top + box.Top + 4 * Density, rope);
        if (thing.On == Resting.Hang) Silhouette(-thing.Drop * 0.8f, thing.Drop, 0.28f, 5);
        if (thing.On == Resting.Wall) Silhouette(-3.2f, 4, 0.55f, 2.5f);
        if (thing.On == Resting.Lie) Silhouette(-2, 2.5f, 0.6f, 2);
        if (thing.On is Resting.Stand or Resting.Floor)
        {
            // A narrow foot still counts as 42 percent of the box, so that the shadow does not
            // shrink to a dot.
            float width = Math.Max(foot.Width, box.Width * 0.42f), fx = left + foot.MidX, fy = thing.At.Y * Density;
            if (thing.On == Resting.Stand) Silhouette(-6, -1, 0.34f, 4);
            else
            {
                // laid towards the viewer
                using var layer = Soft(0.4f, 3.5f);
                // As the layer carries the blur, it is applied after the skew and stays equally
                // wide in all directions.
                canvas.SaveLayer(layer);
                canvas.Translate(fx, fy);
                // Flips the picture about the floor line: a point 100 above it lands 30 below and,
                // with a cast of 0.5, 50 to the left.
                canvas.Concat(new SKMatrix(1, mood.Cast, 0, 0, -0.3f, 0, 0, 0, 1));
                canvas.DrawImage(image, left - fx, top - fy, new SKSamplingOptions(SKFilterMode.Linear));
                canvas.Restore();
            }
            using (var wide = Soft(0.5f, 3.2f)) canvas.DrawOval(fx - width * 0.06f, fy - Density, width * 0.58f, Math.Max(width * 0.1f, 2.5f * Density), wide);
            using (var tight = Soft(0.75f, 1.1f)) canvas.DrawOval(fx, fy - 1.2f * Density, width * 0.47f, Math.Max(width * 0.045f, 1.4f * Density), tight);
        }
        canvas.Restore();

        // The filter replaces all colours with the shade and keeps their alpha, so the picture
        // itself can serve as its shadow. Opacity is capped at 1 to fit the byte. Callers dispose
        // of the paint.
        SKPaint Soft(float opacity, float blur) => new()
        {
            Color = mood.Shade.Colour.WithAlpha((byte)(Math.Min(1, opacity * thing.Shadow) * 255)), IsAntialias = true,
            ImageFilter = SKImageFilter.CreateBlur(blur * Density, blur * Density), ColorFilter = SKColorFilter.CreateBlendMode(mood.Shade, SrcIn),
        };
        void Silhouette(float dx, float dy, float opacity, float blur)
        {
            using var paint = Soft(opacity, blur);
            canvas.DrawImage(image, left + dx * Density, top + dy * Density, new SKSamplingOptions(SKFilterMode.Linear), paint);
        }
    }

    public void Dispose() => image.Dispose();
}
