/*
 * Looks up a style by its id and gives its font, size and font style to a label, either the
 * component passed in or one on the same object. Where the style or its font is missing, the label
 * stays as it was.
 */
namespace Larkmoor.UI;

/// <summary>Writes a label, whose text comes from elsewhere, in a style of the player's language.</summary>
public class GUIStyleTextMounter : BaseLocalization
{
    private const string Digits = "0123456789+-/";

    /// <summary>Has the font ready for numbers that will come.</summary>
    public bool preloadDigits;

    protected override void WhenEnabled()
    {
        if (mStarted) OnLocalize(Target);
    }

    protected override void OnLocalize(SceneComponent? component)
    {
        if ((component as UILabel ?? component?.SceneObject.UILabel()) is { } label) OnLocalize(label);
    }

    public void OnLocalize(UILabel label) => OnLocalize(label, ID, preloadDigits);

    public static void OnLocalize(UILabel label, string StyleID, bool preloadDigits)
    {
        if (Table?.GetItem<LocalizedStyle>(StyleID) is not { } style || style.LocFont?.UseFont(label.SceneObject) is not { } font) return;
        (label.Font, label.FontSize, label.FontStyle) = (font, style.size, style.fontStyle);
        if (!preloadDigits) return;
        // Setting the digits while the label sizes itself freely can change its dimensions, so
        // width and height are put back last, after the overflow and the text.
        var (text, overflow, width, height) = (label.Text, label.Overflow, label.Width, label.Height);
        (label.Overflow, label.Text) = (Overflow.ResizeFreely, Digits);
        (label.Overflow, label.Text) = (overflow, text);
        (label.Width, label.Height) = (width, height);
    }
}
