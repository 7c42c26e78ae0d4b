namespace Larkmoor.UI;

/// <summary>An index tab with a page of its own. Of a group of toggles one is on; its tab turns into paper and slides out.</summary>
public sealed class BookTab : SceneComponent
{
    private const int Slide = 8;
    private const float Seconds = 0.12f;

    /// <summary>Active while the tab is on.</summary>
    public SceneObject? Page;
    public UILabel? Label;

    private static readonly Color ink = new(0.263f, 0.149f, 0.31f);

    private UISprite sprite = null!;
    private Toggle toggle = null!;
    private string restSprite = "";
    private int restWidth;
    private TextEffect effect;
    private Color textColor;

    protected override void WhenCreated()
    {
        (sprite, toggle) = (this.Get<UISprite>()!, this.Get<Toggle>()!);
        (restSprite, restWidth) = (sprite.SpriteName, sprite.Width);
        if (Label is not null) (effect, textColor) = (Label.Effect, Label.Color);
        toggle.Changes.Add(() => Show(Seconds));
        Show(0);
    }

    private void Show(float seconds)
    {
        var on = toggle.Value;
        sprite.SpriteName = on ? "tab-active" : restSprite;
        if (Label is not null) (Label.Effect, Label.Color) = on ? (TextEffect.None, ink) : (effect, textColor);
        if (Page is not null) Page.Active = on;
        Tweens.Cancel(SceneObject);
        Tweens.Value(SceneObject, (float)sprite.Width, restWidth + (on ? Slide : 0), seconds, w => sprite.Width = (int)MathF.Round(w)).Ease(Easing.OutQuad).Unscaled();
    }
}
