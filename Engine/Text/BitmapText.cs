namespace Engine;

/// <summary>A font at one size and with one outline, as signs in a scene wear it.</summary>
public sealed class BitmapFont : DataAsset
{
    public Font? Font;
    public int Size = 24;
    public Color OutlineColor = Color.Black;
    public float OutlineWidth;
}

/// <summary>A text in the scene that shows its changes only once they are committed.</summary>
public sealed class BitmapText : TextRenderer
{
    private TextRequest? shown;
    private (Color Top, Color Bottom) tint;

    [Authored] public string Text { get; set => field = value ?? ""; } = "";
    [Authored] public BitmapFont? Font { get; set; }

    /// <summary>The colour at the top of the letters, which runs into <see cref="Color2"/>.</summary>
    [Authored] public Color Color { get; set; } = Color.White;

    /// <summary>The colour at the bottom of the letters.</summary>
    [Authored] public Color Color2 { get; set; } = Color.White;

    /// <summary>How many characters are shown; the rest is cut off.</summary>
    [Authored] public int MaxCharacters { get; set; } = 1000;

    /// <summary>The camera whose pixels <see cref="MakePixelPerfect"/> meets.</summary>
    [Authored] public Camera? ViewCamera { get; set; }

    private protected override TextRequest? Request => shown;
    private protected override (Color Top, Color Bottom) Tint => tint;

    public void Commit()
    {
        shown = Wanted(Text.Length > MaxCharacters ? Text[..MaxCharacters] : Text);
        tint = (Color, Color2);
        MarkAsChanged();
    }

    /// <summary>How wide a text would be in this font.</summary>
    public float EstimateWidth(string s) => Wanted(s) is { } request ? SkiaTextRasteriser.Shared.Shape(request).PrintedSize.X : 0;

    public void MakePixelPerfect() => PixelPerfect.Apply(Transform, ViewCamera);

    protected override void WhenCreated() => Commit();

    private TextRequest? Wanted(string text) => Font is { Font: { } font } && font.Exists
        ? new TextRequest(text, font, Font.Size)
        {
            Look = new TextLook(Font.OutlineWidth > 0 ? TextEffect.Outline : TextEffect.None) { OutlineColor = Font.OutlineColor, OutlineWidth = Font.OutlineWidth },
        }
        : null;
}
