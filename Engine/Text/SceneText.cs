/*
 * Turns authored text settings into a request for the base renderer. Setters call MarkAsChanged
 * after storing, and without an existing font the request is null.
 */
namespace Engine;

/// <summary>A text in the scene; each line is <see cref="FontSize"/> × <see cref="CharacterSize"/> / 10 units high.</summary>
public sealed class SceneText : TextRenderer
{
    [Authored] public string Text { get; set { field = value ?? ""; MarkAsChanged(); } } = "";
    [Authored] public Font? Font { get; set { field = value; MarkAsChanged(); } }
    [Authored] public int FontSize { get; set { field = value; MarkAsChanged(); } } = 20;
    [Authored] public FontStyle Style { get; set { field = value; MarkAsChanged(); } }
    [Authored] public float CharacterSize { get; set { field = value; MarkAsChanged(); } } = 10;
    [Authored] public Color Color { get; set { field = value; MarkAsChanged(); } } = Color.White;

    private protected override (Color, Color) Tint => (Color, Color);

    /// <summary>
    /// Dividing by Ascent + Descent turns a line height into a font size: 20 × 10 / 10 = 20 units
    /// at a sum of 1.25 gives size 16.
    /// </summary>
    private protected override TextRequest? Request => Font.Exists
        ? new TextRequest(Text, Font, FontSize * CharacterSize / 10 / (Font.Ascent + Font.Descent)) { Style = Style }
        : null;
}
