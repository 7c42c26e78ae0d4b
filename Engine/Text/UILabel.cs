using System.Numerics;

namespace Engine;

/// <summary>Text of the interface.</summary>
public class UILabel : UIWidget
{
    private static readonly SkiaTextRasteriser rasteriser = new();

    /// <summary>Stands in where none is set: a font of this computer, or boxes.</summary>
    private static readonly Font noFont = new("None", [], _ => null);

    private readonly TextLayout layout = new();

    [Authored] public string Text { get; set { field = value ?? ""; FollowText(); } } = "";
    [Authored] public Font? Font { get; set; }
    [Authored] public int FontSize { get; set { field = value; FollowText(); } } = 20;
    [Authored] public FontStyle FontStyle { get; set; }
    [Authored] public Alignment Alignment { get; set; }
    [Authored] public Overflow Overflow { get; set { field = value; FollowText(); } }

    /// <summary>0 is any number.</summary>
    [Authored] public int MaxLines { get; set; }

    /// <summary>Added to the font's own distance from line to line.</summary>
    [Authored] public float LineSpacing { get; set; }

    /// <summary>Whether codes in the text are obeyed, see <see cref="Engine.Markup"/>.</summary>
    [Authored] public bool Markup { get; set; } = true;

    [Authored] public TextEffect Effect { get; set; }
    [Authored] public Color ShadowColor { get; set; } = Color.Black;
    [Authored] public Vector2 ShadowOffset { get; set; } = new(0, -2);
    [Authored] public Color OutlineColor { get; set; } = Color.Black;

    /// <summary>How far the outline reaches out of the letters.</summary>
    [Authored] public float OutlineWidth { get; set; } = 2;

    [Authored] public bool Gradient { get; set; }
    [Authored] public Color GradientTop { get; set; } = Color.White;
    [Authored] public Color GradientBottom { get; set; } = Color.White;

    /// <summary>The size of the shown text, right after it was set.</summary>
    public Vector2 PrintedSize => Layout.PrintedSize;

    /// <summary>The text as shown: without codes, with its line breaks.</summary>
    public string ProcessedText => Layout.ProcessedText;

    /// <summary>The size at which the text fits.</summary>
    public float PrintedFontSize => Layout.Size;

    /// <summary>The text's lines at the widget's present size; worked out only when something about them changed.</summary>
    private TextLayout Layout
    {
        get
        {
            var request = new TextRequest(Text, Font ?? noFont, Math.Max(FontSize, 1))
            {
                Style = FontStyle, Markup = Markup, Overflow = Overflow, MaxLines = MaxLines, LineSpacing = LineSpacing,
                Look = new TextLook(Effect)
                {
                    ShadowColor = ShadowColor, ShadowOffset = ShadowOffset, OutlineColor = OutlineColor, OutlineWidth = OutlineWidth,
                    Gradient = Gradient, GradientTop = GradientTop, GradientBottom = GradientBottom,
                },
                Frame = Overflow switch { Overflow.ResizeFreely => default, Overflow.ResizeHeight => new(Width, 0), _ => new(Width, Height) },
                Alignment = Alignment != Alignment.Automatic ? Alignment : (Alignment)((int)Pivot % 3 + 1),
            };
            return layout.Request == request ? layout : rasteriser.Shape(request, layout);
        }
    }

    protected override void EachLayout() => FollowText();

    /// <summary>Where the widget takes the text's size, it has it as soon as the text is set.</summary>
    private void FollowText()
    {
        if (Overflow is not (Overflow.ResizeFreely or Overflow.ResizeHeight)) return;
        var size = Layout.PrintedSize;
        var (width, height) = (Overflow == Overflow.ResizeFreely ? (int)MathF.Ceiling(size.X) : Width, (int)MathF.Ceiling(size.Y));
        if (width != Width) Width = width;
        if (height != Height) Height = height;
    }
}
