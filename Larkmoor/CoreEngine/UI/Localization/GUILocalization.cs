/*
 * Picks the widget to fill by the target's own type, or else from the target's object, and fills
 * it from the current language's table under ID. The base class does this on start; WhenEnabled
 * repeats it on later appearances, so a language changed while the object was disabled still
 * shows.
 */
namespace Larkmoor.UI;

/// <summary>Shows a text in the player's language, or a picture drawn for it, each time its object appears.</summary>
public class GUILocalization : BaseLocalization
{
    /// <summary>Widgets whose anchors follow the text's new size.</summary>
    public UIWidget[]? UpdateAnchors;

    /// <summary>The table that is laid out anew to make room for the text.</summary>
    public Table? UpdateTable;

    protected override void WhenEnabled()
    {
        // mStarted stays false until the base class has found both a target and an id, so enabling
        // does nothing before that.
        if (mStarted) OnLocalize(Target);
    }

    protected override void OnLocalize(SceneComponent? component)
    {
        switch (component)
        {
            case TextInput input when input.Label.Exists:
                ShowText(input.Label);
                input.Placeholder = input.Label.Text;
                break;
            case UILabel label: ShowText(label); break;
            case UISprite sprite: ShowPicture(sprite); break;
            // An object with both gets the text, since the label is looked for first.
            case not null when component.SceneObject.UILabel() is { } label: ShowText(label); break;
            case not null when component.SceneObject.UISprite() is { } sprite: ShowPicture(sprite); break;
        }
    }

    private void ShowText(UILabel label)
    {
        // A missing entry shows the id itself; a missing style or font leaves the label as it was
        // and logs a warning.
        if (Table?.GetItem<LocalizedString>(ID) is not { } found) label.Text = ID;
        else if (found.style is not LocalizedStyle style) Log.Warn($"LocalizedString without style: {ID}");
        else if (style.LocFont?.UseFont(label.SceneObject) is not { } font) Log.Warn($"LocalizedString without font: {ID}");
        else (label.Font, label.FontSize, label.FontStyle, label.Text) = (font, style.size, style.fontStyle, found.text);

        if (UpdateAnchors is not null)
        {
            // The array is rebuilt just when a widget in it is gone, which spares a new array each
            // time.
            if (Array.Exists(UpdateAnchors, static w => !w.Exists)) UpdateAnchors = Array.FindAll(UpdateAnchors, static w => w.Exists);
            foreach (var widget in UpdateAnchors) widget.ResetAndUpdateAnchors();
        }
        if (UpdateTable.Exists) UpdateTable.Reposition();
    }

    private void ShowPicture(UISprite sprite)
    {
        // Without an entry or its atlas the sprite keeps its picture.
        if (Table?.GetItem<LocalizedAtlasSprite>(ID) is not { SpriteCollection: { } atlas } picture) return;
        picture.UseSprite(sprite.SceneObject);
        (sprite.Atlas, sprite.SpriteName) = (atlas, picture.SpriteName);
        sprite.MakePixelPerfect();
    }
}
