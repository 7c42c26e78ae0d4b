using System.Runtime.InteropServices;
using HarfBuzzSharp;
using SkiaSharp;

namespace Engine;

/// <summary>One font file, ready for shaping and for drawing.</summary>
internal sealed class FontFace
{
    /// <summary>Shaping counts in this many steps a font size.</summary>
    private const int Steps = 1 << 14;

    private static readonly HarfBuzzSharp.Buffer buffer = new();
    private static readonly Feature[] noFeatures = [];
    private static List<SKFont>? installed;

    private readonly SKTypeface typeface;
    private readonly HarfBuzzSharp.Font shaper;
    private readonly SKFont font;

    private FontFace(SKTypeface typeface, SKData file, int index)
    {
        this.typeface = typeface;
        using var blob = new Blob(file.Data, (int)file.Size, MemoryMode.ReadOnly, file.Dispose);
        using var face = new Face(blob, index);
        shaper = new HarfBuzzSharp.Font(face);
        shaper.SetFunctionsOpenType();
        shaper.SetScale(Steps, Steps);
        font = new SKFont(typeface) { Subpixel = true, Hinting = SKFontHinting.None, Edging = SKFontEdging.Antialias, LinearMetrics = true };
        IsColored = face.HasColorLayers || face.HasColorPng || face.HasColorSvg;
        if (shaper.TryGetHorizontalFontExtents(out var extents))
            (Ascent, Descent) = (extents.Ascender / (float)Steps, -extents.Descender / (float)Steps);
    }

    /// <summary>Height above and depth below the base line, as shares of the font size.</summary>
    public float Ascent { get; } = 0.95f;
    public float Descent { get; } = 0.25f;

    /// <summary>Its glyphs are small pictures, such as emoji.</summary>
    public bool IsColored { get; }

    /// <summary>Null when the bytes are no font.</summary>
    public static FontFace? FromFile(byte[] bytes)
    {
        var file = SKData.CreateCopy(bytes);
        return SKTypeface.FromData(file) is { } typeface ? new FontFace(typeface, file, 0) : null;
    }

    /// <summary>A face of this computer that has the character.</summary>
    public static FontFace? OfSystem(int character)
    {
        var typeface = OperatingSystem.IsLinux() ? Installed.Find(f => f.ContainsGlyph(character))?.Typeface : SKFontManager.Default.MatchCharacter(character);
        if (typeface?.OpenStream(out var index) is not { } stream) return null;
        using (stream) return new FontFace(typeface, SKData.Create(stream), index);
    }

    /// <summary>The drawing library finds no installed fonts on Linux. Plain upright faces come first.</summary>
    private static List<SKFont> Installed => installed ??=
    [
        .. new[] { "/usr/share/fonts", "/usr/local/share/fonts", Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "fonts") }
            .Where(Directory.Exists).SelectMany(folder => Directory.GetFiles(folder, "*.?t?", SearchOption.AllDirectories))
            .Select(SKTypeface.FromFile).OfType<SKTypeface>()
            .OrderBy(t => t.IsFixedPitch || t.FontSlant != SKFontStyleSlant.Upright).ThenBy(t => !t.FamilyName.Contains("Sans"))
            .Select(t => new SKFont(t)),
    ];

    public bool Has(int character) => shaper.TryGetNominalGlyph((uint)character, out _);

    /// <summary>Adds the glyphs of some characters of a text.</summary>
    public void Shape(List<char> text, int start, int end, ushort run, List<Glyph> into)
    {
        buffer.ClearContents();
        buffer.AddUtf16(CollectionsMarshal.AsSpan(text), start, end - start);
        buffer.GuessSegmentProperties();
        buffer.Direction = Direction.LeftToRight;
        shaper.Shape(buffer, noFeatures);
        var infos = buffer.GetGlyphInfoSpan();
        var places = buffer.GetGlyphPositionSpan();
        for (var i = 0; i < infos.Length; i++)
            into.Add(new Glyph((ushort)infos[i].Codepoint, run, (int)infos[i].Cluster, places[i].XAdvance / (float)Steps,
                new(places[i].XOffset / (float)Steps, -places[i].YOffset / (float)Steps)));
    }

    public SKFont At(float size, FontStyle style)
    {
        font.Size = size;
        font.Embolden = (style & FontStyle.Bold) != 0;
        font.SkewX = (style & FontStyle.Italic) != 0 ? -0.2f : 0;
        return font;
    }
}
