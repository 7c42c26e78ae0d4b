using System.Numerics;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>
/// A room by night, as two soft pictures over everything: it is multiplied with one, and the other shows what still glows, through the mist that takes
/// the colours out of the dark. What shines by day shines in moonlight.
/// </summary>
public sealed class RoomNight(Mood mood)
{
    static readonly (float At, SKColor Colour)[] dark = [(0, new(0x84, 0x9C, 0xF0)), (0.27f, new(0x56, 0x6A, 0xC8)), (0.5f, new(0x3C, 0x4A, 0xA0)), (0.75f, new(0x2C, 0x37, 0x80)), (1, new(0x22, 0x2A, 0x68))];
    static readonly SKColor mist = new(0x10, 0x16, 0x40, 0x54);
    /// <summary>Brightness becomes blue light.</summary>
    static readonly float[] moonlit = [.16f, .3f, .05f, 0, 0, .2f, .37f, .06f, 0, .02f, .3f, .52f, .1f, 0, .08f, 0, 0, 0, .85f, 0];

    public Patch Shade() => Patch.Draw(Stage.Whole, 0.125f, canvas =>
    {
        using var shader = SKShader.CreateRadialGradient(new(mood.Night.Place.X, mood.Night.Place.Y), mood.Night.Radius, [.. dark.Select(s => s.Colour)], [.. dark.Select(s => s.At)], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = shader };
        canvas.DrawPaint(paint);
    });

    /// <param name="shining">Draws what shines by itself, such as lit windows.</param>
    public Patch Glow(Action<SKCanvas> shining) => Patch.Draw(Stage.Whole, 0.5f, canvas =>
    {
        canvas.Clear(mist);
        using (var filter = SKColorFilter.CreateColorMatrix(moonlit))
        using (var paint = new SKPaint { ColorFilter = filter })
        {
            canvas.SaveLayer(paint);
            shining(canvas);
            canvas.Restore();
        }
        foreach (var glow in mood.Night.Glows) RoomLight.Draw(canvas, glow);
    });

    /// <summary>As players see it without a lamp.</summary>
    public static void Draw(SKCanvas canvas, Patch day, Patch shade, Patch glow)
    {
        day.LayOn(canvas);
        using var multiply = new SKPaint { BlendMode = SKBlendMode.Multiply };
        shade.LayOn(canvas, multiply);
        glow.LayOn(canvas);
    }
}
