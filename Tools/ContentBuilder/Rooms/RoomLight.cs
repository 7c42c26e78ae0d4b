/*
 * Applies the light of a mood to a whole room in three ways. Bake changes the pixels of a drawn
 * patch in place, while Shade and Shine each make a new patch of the whole stage, to be multiplied
 * and screened over the room. Glows are split once at construction: soft ones are worked into the
 * pixels by Bake, the others are drawn by Shine. Both kinds fade by the same profile.
 */
using System.Numerics;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>
/// The light over a whole room. What depends on a pixel's own colour is baked into everything that is drawn, since finds leave the room; what is
/// only multiplied or screened lies over it as two soft pictures.
/// </summary>
public sealed class RoomLight(Mood mood, IEnumerable<Glow> lamps)
{
    /// <summary>
    /// Read by Falloff for single pixels and by Draw as gradient stops. Positions must rise, and
    /// the last strength must be 0 so that no glow ends in a visible edge.
    /// </summary>
    static readonly (float At, float Strength)[] profile = [(0, 1), (0.25f, 0.62f), (0.55f, 0.22f), (1, 0)];

    /// <summary>
    /// The lamps are gone through here and again for the next field, so the sequence must give the
    /// same glows twice.
    /// </summary>
    readonly Glow[] soft = [.. mood.Glows.Concat(lamps).Where(g => g.Soft)];
    readonly Glow[] screened = [.. mood.Glows.Concat(lamps).Where(g => !g.Soft)];
    /// <summary>
    /// Rows of five: factors for red, green, blue and alpha, then an offset. Bake uses the first
    /// three rows and skips their alpha factor, which is 0.
    /// </summary>
    readonly float[] grade = Mood.GradeMatrix(mood.Finish.Saturation, mood.Finish.Contrast, mood.Finish.Brightness);
    /// <summary>
    /// Needs at least two colours, because SlantAt also reads the one after its position.
    /// </summary>
    readonly Vector3[] slant = [.. mood.Slant.Colours.Select(Rgb)];

    static Vector3 Rgb(SKColor c) => new Vector3(c.Red, c.Green, c.Blue) / 255;

    /// <summary>Bakes soft light and the grade of the finished picture into what was drawn.</summary>
    public unsafe void Bake(Patch patch)
    {
        var bitmap = patch.Bitmap;
        var first = (byte*)bitmap.GetPixels();
        var width = bitmap.Width;  // each asking is a call into the library
        // Rows can run side by side because each writes only its own pixels and the rest is only
        // read.
        Parallel.For(0, bitmap.Height, row =>
        {
            var p = first + row * bitmap.RowBytes;
            var y = (patch.Y + row + 0.5f) / patch.Density;
            // Collects the glows whose height reaches this row, so that the loop over its pixels
            // need not test the others.
            Span<int> near = stackalloc int[soft.Length];
            var count = 0;
            for (var i = 0; i < soft.Length; i++)
                if (MathF.Abs(soft[i].Y - y) < soft[i].Radius * soft[i].Flat) near[count++] = i;
            for (var column = 0; column < width; column++, p += 4)
            {
                // Colours are stored multiplied by alpha. Dividing by it gives the true colour
                // from 0 to 1, as 64 at alpha 128 becomes 0.5; an alpha of 0 could not be divided
                // by and has nothing to show.
                var alpha = p[3];
                if (alpha == 0) continue;
                var x = (patch.X + column + 0.5f) / patch.Density;
                var c = new Vector3(p[0], p[1], p[2]) / alpha;
                // Each step works on the result of the one before: depth, glows, slant, then the
                // grade.
                c += (SoftLight(c, c) - c) * mood.Depth;
                for (var i = 0; i < count; i++)
                {
                    ref readonly var glow = ref soft[near[i]];
                    var strength = glow.Strength * Falloff(new Vector2(x - glow.X, (y - glow.Y) / glow.Flat).Length() / glow.Radius);
                    if (strength > 0) c += (SoftLight(c, Rgb(glow.Colour)) - c) * strength;
                }
                c += (SoftLight(c, SlantAt(x, y)) - c) * mood.Slant.Strength;
                // Clamping before multiplying by alpha keeps each channel from exceeding alpha, as
                // premultiplied pixels require. The added 0.5 makes the cast to byte round instead
                // of cut off.
                c = Vector3.Clamp(new(
                    grade[0] * c.X + grade[1] * c.Y + grade[2] * c.Z + grade[4], grade[5] * c.X + grade[6] * c.Y + grade[7] * c.Z + grade[9],
                    grade[10] * c.X + grade[11] * c.Y + grade[12] * c.Z + grade[14]), Vector3.Zero, Vector3.One) * alpha + new Vector3(0.5f);
                (p[0], p[1], p[2]) = ((byte)c.X, (byte)c.Y, (byte)c.Z);
            }
        });
    }

    static float Falloff(float t)
    {
        for (var i = 1; i < profile.Length; i++)
        {
            // Runs straight between two stops: at 0.4, halfway from 0.25 to 0.55, the strength is
            // 0.42.
            var ((from, strong), (to, weak)) = (profile[i - 1], profile[i]);
            if (t < to) return strong + (weak - strong) * (t - from) / (to - from);
        }
        return 0;
    }

    /// <summary>The colour between the upper right and the lower left corner.</summary>
    Vector3 SlantAt(float x, float y)
    {
        // Projects the point on the diagonal, 0 at the upper right and 1 at the lower left. The
        // middle of the room gives 0.5, which with three colours is the second one. Staying below
        // 1 keeps the index after it inside the array.
        var t = Math.Clamp(((View.Width - x) * View.Width + y * View.Height) / (View.Width * View.Width + View.Height * View.Height), 0, 0.9999f) * (slant.Length - 1);
        return Vector3.Lerp(slant[(int)t], slant[(int)t + 1], t - (int)t);
    }

    static Vector3 SoftLight(Vector3 under, Vector3 over) => new(SoftLight(under.X, over.X), SoftLight(under.Y, over.Y), SoftLight(under.Z, over.Z));
    static float SoftLight(float under, float over)
    {
        // An over of 0.5 changes nothing, less darkens and more lightens: 0.5 under 0.25 becomes
        // 0.375, and under 0.75 about 0.60.
        if (over <= 0.5f) return under - (1 - 2 * over) * under * (1 - under);
        var lifted = under <= 0.25f ? ((16 * under - 12) * under + 4) * under : MathF.Sqrt(under);
        return under + (2 * over - 1) * (lifted - under);
    }

    /// <summary>To be multiplied over everything: dark far from the light, and dim where the room only goes on.</summary>
    public Patch Shade() => Patch.Draw(Stage.Whole, 0.125f, canvas =>
    {
        var (place, radius, stops) = mood.Dark;
        using (var shader = SKShader.CreateRadialGradient(new(place.X, place.Y), radius, [.. stops.Select(s => s.Colour)], [.. stops.Select(s => s.At)], SKShaderTileMode.Clamp))
        using (var paint = new SKPaint { Shader = shader }) canvas.DrawPaint(paint);
        // Beyond the room's own width the dark gives way to a twilight: wide screens show a third of their picture there.
        var twilight = stops[^1].Colour;
        // A twilight channel of 55 becomes 111 here. Lighten keeps the brighter value of each
        // channel, so this lifts the dark at the sides without dimming anything.
        var (even, none) = (((Hue)"#ffffff").Mix(twilight, 0.72f).Colour, twilight.WithAlpha(0));
        // The twilight is full over the outer 60 percent of each margin and has faded out a little
        // inside the room, at 115 percent.
        float total = Stage.Whole.Width, edge = View.Margin / total;
        using (var shader = SKShader.CreateLinearGradient(new(Stage.Whole.Left, 0), new(Stage.Whole.Right, 0), [even, even, none, none, even, even],
            [0, edge * 0.6f, edge * 1.15f, 1 - edge * 1.15f, 1 - edge * 0.6f, 1], SKShaderTileMode.Clamp))
        using (var paint = new SKPaint { Shader = shader, BlendMode = SKBlendMode.Lighten }) canvas.DrawPaint(paint);
    });

    /// <summary>To be screened over everything: lamps, shafts and dust in the air.</summary>
    /// <param name="shining">Draws what shines by itself, such as lit windows.</param>
    public Patch Shine(Action<SKCanvas> shining) => Patch.Draw(Stage.Whole, 0.5f, canvas =>
    {
        // Patch.Draw may call this for several bands at once, so shining must bear being run
        // repeatedly and on several threads.
        shining(canvas);
        foreach (var (corners, strength, colour) in mood.Beams)
        {
            // Corners go around the shaft, the upper two first, so these are the middles of its
            // upper and lower edge, between which the light fades.
            var (top, bottom) = ((corners[0] + corners[1]) / 2, (corners[2] + corners[3]) / 2);
            SKColor[] fading = colour is { } own ? [own, own, own] : [new(255, 226, 150), new(255, 204, 124), new(255, 180, 110)];
            using var shader = SKShader.CreateLinearGradient(new(top.X, top.Y), new(bottom.X, bottom.Y),
                [fading[0].WithAlpha((byte)(strength * 128)), fading[1].WithAlpha((byte)(strength * 64)), fading[2].WithAlpha(0)], [0, 0.5f, 1], SKShaderTileMode.Clamp);
            using var path = SKPath.ParseSvgPathData(Sketch.Polygon(0, corners));
            using var paint = new SKPaint { Shader = shader, BlendMode = SKBlendMode.Screen, IsAntialias = true, MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 9) };
            canvas.DrawPath(path, paint);
        }
        foreach (var glow in screened) Draw(canvas, glow);
        // Made anew in each run, so that every band of the patch places the same dust and no speck
        // is cut at a seam.
        var chance = new Chance(99);
        for (var i = 0; i < mood.Dust; i++)
        {
            var t = chance.Next();
            // The dust fills a widening cone: 160 to either side at height 220, 490 at height 860.
            var (x, y) = (mood.Dark.Place.X + chance.Between(-1, 1) * (160 + 330 * t), 220 + t * 640);
            Draw(canvas, new(x, y, chance.Between(1.8f, 4.5f), "#ffe9b0", chance.Between(0.25f, 0.8f)));
        }
    });

    public static void Draw(SKCanvas canvas, Glow glow)
    {
        var (colour, r) = (glow.Colour.Colour, glow.Radius);
        // Strength has to lie between 0 and 1 for the alpha to fit its byte.
        var colours = profile.Select(p => colour.WithAlpha((byte)(p.Strength * glow.Strength * 255)));
        using var shader = SKShader.CreateRadialGradient(SKPoint.Empty, r, [.. colours], [.. profile.Select(p => p.At)], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = shader, BlendMode = SKBlendMode.Screen };
        canvas.Save();
        canvas.Translate(glow.X, glow.Y);
        canvas.Scale(1, glow.Flat);
        // The square is large enough, since the profile has reached 0 at the radius and its
        // corners stay empty.
        canvas.DrawRect(-r, -r, 2 * r, 2 * r, paint);
        canvas.Restore();
    }
}
