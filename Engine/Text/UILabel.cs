using System.Numerics;

namespace Engine;

/// <summary>Text of the interface.</summary>
public class UILabel : UIWidget
{
    /// <summary>Stands in where none is set: a font of this computer, or boxes.</summary>
    private static readonly Font noFont = new("None", [], _ => null);

    private readonly TextLayout layout = new();
    private readonly TextPicture picture = new();
    private Vector2 nudge;
    private int place = -1;

    [Authored] public string Text { get; set { field = value ?? ""; FollowText(); } } = "";
    [Authored] public Font? Font { get; set; }
    [Authored] public int FontSize { get; set { field = value; FollowText(); } } = 20;
    [Authored] public FontStyle FontStyle { get; set; }
    [Authored] public Alignment Alignment { get; set; }
    [Authored] public Overflow Overflow { get; set { field = value; FollowText(); } }

    /// <summary>0 is any number.</summary>
    [Authored] public int MaxLines { get; set; }

    /// <inheritdoc cref="TextRequest.Typed"/>
    internal bool Typed { get; set; }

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
    public Vector2 PrintedSize => Measure().PrintedSize;

    /// <summary>What the text would take if it were free to: only its own line breaks, and no shrinking.</summary>
    public Vector2 NaturalSize => SkiaTextRasteriser.Shared.Shape(Request() with { Overflow = Overflow.ResizeFreely, Frame = default }, new TextLayout()).PrintedSize;

    /// <summary>The font size after shrinking.</summary>
    public float ShownSize => Measure().Size;

    /// <inheritdoc cref="TextLayout.IsWhole"/>
    public bool IsWhole => Measure().IsWhole;

    /// <summary>The text as shown: without codes, with its line breaks.</summary>
    public string ProcessedText => Measure().ProcessedText;

    /// <summary>The value of the link at a point of the screen.</summary>
    public string? LinkAt(Vector2 screen) => ToText(screen) is { } point ? layout.LinkAt(point) : null;

    /// <summary>The shown character before which a caret at a point of the screen stands.</summary>
    public int CharacterAt(Vector2 screen) => ToText(screen) is { } point ? layout.CharacterAt(point) : 0;

    /// <summary>The upper end of a caret before a shown character, in the widget's own space.</summary>
    public Vector2 CaretAt(int character)
    {
        var point = Measure().CaretAt(character);
        return Corner + new Vector2(point.X, -point.Y);
    }

    private protected override string Content => Text;

    protected override void EachLayout() => FollowText();

    /// <summary>Asked for only while the label is in view, so that no text is painted that nobody sees.</summary>
    protected override Material? ChooseMaterial()
    {
        var camera = TextPicture.CameraOf(SceneObject);
        var painted = picture.Paint(Measure(), TextPicture.ScaleFor(SceneObject, camera));
        if (painted | MeetPixels(camera)) MarkAsChanged();
        return picture.Material;
    }

    protected override void Fill(Geometry g)
    {
        var tint = Color.WithAlpha(FinalAlpha);
        picture.Fill(g, Corner + nudge, tint, tint);
    }

    protected override void WhenDestroyed()
    {
        picture.Free();
        base.WhenDestroyed();
    }

    /// <summary>Moves the picture by a part of a pixel, so that its pixels are those of the screen. In motion a label stays as it is.</summary>
    private bool MeetPixels(Camera? camera)
    {
        var moving = place != Transform.Version;
        place = Transform.Version;
        if (moving || camera == null) return false;
        var corner = camera.WorldToScreen(Transform.PointToWorld(new Vector3(Corner, 0)));
        var next = new Vector2(MathF.Round(corner.X) - corner.X, MathF.Round(corner.Y) - corner.Y) * camera.OrthographicSize * 2 / camera.PixelRect.Height;
        if (Vector2.DistanceSquared(next, nudge) < 0.0001f) return false;
        nudge = next;
        return true;
    }

    /// <summary>Where the text begins in the widget's own space: the upper left corner of its block.</summary>
    private Vector2 Corner
    {
        get
        {
            var (size, free) = (LocalSize, LocalSize - layout.PrintedSize);
            var across = layout.Request.Alignment switch { Alignment.Left => 0, Alignment.Right => 1, _ => 0.5f };
            return new Vector2(free.X * across, size.Y - free.Y * (1 - PivotOffset.Y)) - size * PivotOffset;
        }
    }

    private Vector2? ToText(Vector2 screen)
    {
        if (TextPicture.CameraOf(SceneObject) is not { } camera) return null;
        var ray = camera.ScreenRay(screen);
        if (!ray.HitsPlane(Transform.Position, Vector3.Transform(Vector3.UnitZ, Transform.Rotation), out var distance)) return null;
        var point = Transform.PointToLocal(ray.Point(distance));
        Measure();
        return new Vector2(point.X - Corner.X, Corner.Y - point.Y);
    }

    /// <summary>Where the widget takes the text's size, it has it as soon as the text is set.</summary>
    private void FollowText()
    {
        if (Overflow is not (Overflow.ResizeFreely or Overflow.ResizeHeight)) return;
        var size = Measure().PrintedSize;
        SetSize(Overflow == Overflow.ResizeFreely ? (int)MathF.Ceiling(size.X) : Width, (int)MathF.Ceiling(size.Y));
    }

    /// <summary>The text's lines at the widget's present size; worked out only when something about them changed.</summary>
    private TextLayout Measure()
    {
        var request = Request();
        return layout.Request == request ? layout : SkiaTextRasteriser.Shared.Shape(request, layout);
    }

    private TextRequest Request() => new(Text, Font ?? noFont, Math.Max(FontSize, 1))
    {
        Style = FontStyle, Markup = Markup, Overflow = Overflow, MaxLines = MaxLines, LineSpacing = LineSpacing, Typed = Typed,
        Frame = Overflow switch { Overflow.ResizeFreely => default, Overflow.ResizeHeight => new(Width, 0), _ => new(Width, Height) },
        Alignment = Alignment != Alignment.Automatic ? Alignment : (Alignment)((int)Pivot % 3 + 1),
        Look = new TextLook(Effect)
        {
            ShadowColor = ShadowColor, ShadowOffset = ShadowOffset, OutlineColor = OutlineColor, OutlineWidth = OutlineWidth,
            Gradient = Gradient, GradientTop = GradientTop, GradientBottom = GradientBottom,
        },
    };
}
