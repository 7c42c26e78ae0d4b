using System.Numerics;
using SkiaSharp;

namespace ContentBuilder;

/// <summary>The light of a room: how pictures take part in it, and what lies over everything.</summary>
public sealed class Mood
{
    /// <summary>A lamp that pictures turn to.</summary>
    public readonly record struct Lamp(Vector2 Place, float Radius, SKColor Colour, float Strength);

    // Of pictures
    public float Saturation { get; }
    public Hue Shade { get; }
    public Tone Ambient { get; }
    public Tone Near { get; }
    public Tone Far { get; }
    public Tone Rim { get; }
    public SKColor Haze { get; }
    public SKColor Rope { get; }
    /// <summary>How far shadows on the floor lean to the left.</summary>
    public float Cast { get; }

    // Of the whole room
    /// <summary>How strongly everything is laid over itself in soft light.</summary>
    public float Depth { get; }
    /// <summary>Soft light from the upper right to the lower left.</summary>
    public (SKColor[] Colours, float Strength) Slant { get; }
    /// <summary>Saturation, contrast and brightness of the finished picture.</summary>
    public (float Saturation, float Contrast, float Brightness) Finish { get; }
    /// <summary>Where the room is brightest, how far that reaches, and what it is multiplied with from there on.</summary>
    public (Vector2 Place, float Radius, (float At, SKColor Colour)[] Stops) Dark { get; }
    public IReadOnlyList<Lamp> Lamps { get; }
    public IReadOnlyList<Glow> Glows { get; }
    /// <summary>Shafts of light, each from an upper edge to a lower one. Without a colour they are the sun's.</summary>
    public IReadOnlyList<(Vector2[] Corners, float Strength, SKColor? Colour)> Beams { get; }
    public int Dust { get; }
    /// <summary>By night: where the moon reaches, how far, and what else glows.</summary>
    public (Vector2 Place, float Radius, IReadOnlyList<Glow> Glows) Night { get; }

    /// <param name="shared">What all rooms of this mood have in common.</param>
    public Mood(Entry shared, Entry own)
    {
        (Saturation, Shade, Cast) = (shared.Number("saturation"), Colour(shared, "shade"), shared.Number("cast"));
        (Ambient, Near, Far, Rim) = (Strong(shared, "ambient"), Strong(shared, "near"), Strong(shared, "far"), Strong(shared, "rim"));
        (Haze, Rope, Depth) = (Colour(shared, "haze"), Colour(shared, "rope"), shared.Number("depth"));
        Slant = ([.. shared.Words("slant").Select(w => SKColor.Parse(w))], shared.Number("slant strength"));
        Finish = shared.Numbers("finish", 3) is [var s, var c, var b] ? (s, c, b) : default;
        shared.End();

        var dark = own.Part("dark") ?? throw own.Wrong("the light needs dark: { at: x y, radius: …, colours: … }");
        var stops = dark.Words("colours").Select(SKColor.Parse).Zip(dark.Numbers("stops"), (colour, at) => (at, colour)).ToArray();
        Dark = (Point(dark.Range("at")), dark.Number("radius"), stops);
        dark.End();
        Lamps = [.. own.List("lamps").Select(lamp =>
        {
            var read = new Lamp(Point(lamp.Range("at")), lamp.Number("radius"), Strong(lamp, "colour").Colour, Strong(lamp, "colour").Strength);
            lamp.End();
            return read;
        })];
        Glows = ReadGlows(own);
        var night = own.Part("night");
        Night = (night?.Has("at") is true ? Point(night.Range("at")) : new(View.Width / 2, 300), night?.Number("radius", 900) ?? 900, night is null ? [] : ReadGlows(night));
        night?.End();
        Beams = [.. own.List("beams").Select(beam =>
        {
            var n = beam.Numbers("x", 4);
            var ((top, bottom), strength) = (beam.Range("y"), beam.Number("strength"));
            SKColor? colour = beam.Has("colour") ? Colour(beam, "colour") : null;
            beam.End();
            return ((Vector2[])[new(n[0], top), new(n[1], top), new(n[3], bottom), new(n[2], bottom)], strength, colour);
        })];
        Dust = (int)own.Number("dust", 0);
        own.End();

        static IReadOnlyList<Glow> ReadGlows(Entry light) => [.. light.List("glows").Select(glow =>
        {
            var ((x, y), colour) = (glow.Range("at"), Strong(glow, "colour"));
            var read = new Glow(x, y, glow.Number("radius"), colour.Colour, colour.Strength, glow.Flag("soft"), glow.Number("flat", 1));
            glow.End();
            return read;
        })];
        static Vector2 Point((float X, float Y) p) => new(p.X, p.Y);
        static Tone Strong(Entry e, string name) => e.Tone(name) ?? throw e.Wrong($"{name} is missing");
        static SKColor Colour(Entry e, string name) => SKColor.TryParse(e.Text(name), out var colour) ? colour : throw e.Wrong(name, $"{name} is a colour");
    }

    /// <summary>Saturation, contrast and brightness like their CSS functions.</summary>
    public static float[] GradeMatrix(float saturation, float contrast, float brightness)
    {
        float s = saturation, k = contrast * brightness, lift = (1 - contrast) / 2 * brightness;
        return [
            .. Row(.213f + .787f * s, .715f - .715f * s, .072f - .072f * s), .. Row(.213f - .213f * s, .715f + .285f * s, .072f - .072f * s),
            .. Row(.213f - .213f * s, .715f - .715f * s, .072f + .928f * s), 0, 0, 0, 1, 0];
        float[] Row(float r, float g, float b) => [r * k, g * k, b * k, 0, lift];
    }
}
