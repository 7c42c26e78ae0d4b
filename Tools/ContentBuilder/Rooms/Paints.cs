/*
 * Supplies the colours and the repeatable randomness that drawings are made with. Hue wraps an
 * SKColor and converts to and from it implicitly, Stuff holds ramps of hues indexed by darkness,
 * and Chance turns a seed into a fixed sequence of numbers. Only Chance has state that its calls
 * change.
 */
using SkiaSharp;

namespace ContentBuilder;

/// <summary>A colour that can be written as text where one is wanted.</summary>
public readonly record struct Hue(SKColor Colour)
{
    /// <summary>
    /// Throws on text that is no colour.
    /// </summary>
    public static implicit operator Hue(string hex) => new(SKColor.Parse(hex));
    public static implicit operator Hue(SKColor colour) => new(colour);
    public static implicit operator SKColor(Hue hue) => hue.Colour;

    /// <summary>The same colour, less opaque.</summary>
    public Hue At(float opacity) => new(Colour.WithAlpha((byte)(opacity * 255)));

    /// <summary>
    /// A share of 0 gives this colour and 1 the other; outside that range a channel may not fit its
    /// byte. From 255 to 55, a share of 0.25 gives 205. Alpha is not carried over: the result is
    /// opaque.
    /// </summary>
    public Hue Mix(Hue other, float share)
    {
        var (a, b) = (Colour, other.Colour);
        return new(new SKColor(Between(a.Red, b.Red), Between(a.Green, b.Green), Between(a.Blue, b.Blue)));

        byte Between(byte from, byte to) => (byte)MathF.Round(from + (to - from) * share);
    }
}

/// <summary>What furniture is made of: highlight, light, mid, dark and deep.</summary>
public sealed class Stuff(params string[] hues)
{
    /// <summary>
    /// From 0, the highlight, to 4, the deep tone; other numbers throw. The text is parsed at each
    /// reading, so a mistyped colour shows only when that tone is used.
    /// </summary>
    public Hue this[int darkness] => hues[darkness];

    public static readonly Stuff
        Honey = new("#ffd79a", "#e8a765", "#c98049", "#95553a", "#5b3036"),
        Oak = new("#f2bd80", "#cf8a55", "#a9663f", "#774336", "#472735"),
        Walnut = new("#c98d68", "#9b6048", "#77463c", "#522f37", "#321d31"),
        Teal = new("#a9d3c4", "#6fa79d", "#4c8583", "#33616b", "#223f53"),
        Plum = new("#b58cb4", "#85608f", "#644775", "#48315e", "#2e1f45"),
        Brass = new("#fff0b0", "#f6c65a", "#d9962f", "#9c5d2c", "#5e3431"),
        Red = new("#ff9b84", "#e25a54", "#b93b4b", "#862a45", "#541d3a"),
        Cream = new("#fff6df", "#f6e1ba", "#dfbd93", "#b18a78", "#7a5a66"),
        Iron = new("#b9bfd6", "#7f86a6", "#585c80", "#3c3b5e", "#262442"),
        Blue = new("#a8c9f0", "#6d98d6", "#4a6fb3", "#344d8b", "#242f61"),
        Copper = new("#ffd9b0", "#e09a6a", "#b3674b", "#7a3f40", "#4a2638"),
        Brick = new("#f8b088", "#d97a58", "#b85a48", "#883c40", "#542638"),
        Lavender = new("#dcdcf8", "#b0b4e4", "#8890cc", "#5c609f", "#383868"),
        Velvet = new("#f890b0", "#d04878", "#a02862", "#6c1c54", "#40153f"),
        Rose = new("#ffdcd0", "#f0b0ac", "#d88c98", "#a86480", "#6c4064"),
        Emerald = new("#a8f4d4", "#3cc4ac", "#159090", "#145c78", "#173458"),
        /// <summary>Walnut where no light falls.</summary>
        Shaded = new("#a8736a", "#7c4c50", "#5d3a48", "#40293f", "#2a1a34");

    /// <summary>
    /// Must stay below the fields it lists, since static fields are set in the order they are
    /// written and would still be null here. Shaded has no name in it and is reached only from
    /// code.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, Stuff> All = new Dictionary<string, Stuff>
    {
        ["honey"] = Honey, ["oak"] = Oak, ["walnut"] = Walnut, ["teal"] = Teal, ["plum"] = Plum, ["brass"] = Brass,
        ["red"] = Red, ["cream"] = Cream, ["iron"] = Iron, ["blue"] = Blue, ["copper"] = Copper,
        ["brick"] = Brick, ["lavender"] = Lavender,
        ["velvet"] = Velvet, ["rose"] = Rose, ["emerald"] = Emerald,
    };
}

/// <summary>Chance that repeats itself: the same seed draws the same picture.</summary>
public sealed class Chance(uint seed)
{
    // Neighbouring seeds shall have nothing in common.
    uint state = (seed ^ seed >> 15) * 2654435761;

    /// <summary>
    /// Overflow of the uint is part of the sequence. Dividing by 2 to the power of 32 gives 0 to 1,
    /// where 1 itself is possible through rounding to float. Each call moves the state on, so an
    /// added call shifts all later results.
    /// </summary>
    public float Next() => (state = state * 1664525 + 1013904223) / 4294967296f;
    public float Between(float a, float b) => a + (b - a) * Next();
}
