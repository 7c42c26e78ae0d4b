using System.Numerics;

namespace Engine;

public enum FontStyle { Normal = 0, Bold = 1, Italic = 2, BoldAndItalic = 3 }

/// <summary><c>Outline8</c> is the outline together with the shadow that it throws.</summary>
public enum TextEffect { None, Shadow, Outline, Outline8 }

/// <summary><c>Automatic</c> follows the widget's pivot.</summary>
public enum Alignment { Automatic, Left, Center, Right }

/// <summary>What happens to a text that is larger than its frame.</summary>
public enum Overflow
{
    /// <summary>The text gets smaller until it fits.</summary>
    Shrink,
    /// <summary>What does not fit is left out.</summary>
    Clamp,
    /// <summary>The frame takes the text's size.</summary>
    ResizeFreely,
    /// <summary>The width stays, the height follows the text.</summary>
    ResizeHeight,
}

/// <summary>Everything about a text that decides where its glyphs stand. Lengths are reference pixels.</summary>
public readonly record struct TextRequest(string Text, Font Font, float Size)
{
    public FontStyle Style { get; init; }
    public bool Markup { get; init; }
    public Vector2 Frame { get; init; }
    public Overflow Overflow { get; init; } = Overflow.ResizeFreely;
    public Alignment Alignment { get; init; }
    /// <summary>Somebody is writing it: no word that stands moves to another line for the looks of it.</summary>
    public bool Typed { get; init; }
    /// <summary>0 is any number.</summary>
    public int MaxLines { get; init; }
    /// <summary>Added to the font's own distance from line to line.</summary>
    public float LineSpacing { get; init; }
    public TextLook Look { get; init; }
}

/// <summary>How the glyphs are painted. Without a gradient the text is white, to be tinted when it is drawn.</summary>
public readonly record struct TextLook(TextEffect Effect)
{
    public Color ShadowColor { get; init; }
    public Vector2 ShadowOffset { get; init; }
    public Color OutlineColor { get; init; }
    public float OutlineWidth { get; init; }
    public bool Gradient { get; init; }
    public Color GradientTop { get; init; }
    public Color GradientBottom { get; init; }

    internal bool HasShadow => Effect is TextEffect.Shadow or TextEffect.Outline8 && ShadowColor.A > 0;
    internal bool HasOutline => Effect is TextEffect.Outline or TextEffect.Outline8 && OutlineColor.A > 0 && OutlineWidth > 0;
}

public interface ITextRasteriser
{
    /// <summary>Places a text's glyphs. An old layout that is handed in is filled again and returned.</summary>
    TextLayout Shape(in TextRequest request, TextLayout? reuse = null);

    /// <summary>Paints a text at a number of pixels a unit; the buffer holds the layout's planes one after the other, top rows first.</summary>
    void Draw(TextLayout layout, float scale, Span<byte> rgba);
}
