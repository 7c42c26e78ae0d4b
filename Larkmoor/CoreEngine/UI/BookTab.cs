namespace Larkmoor.UI;

/// <summary>An index tab with a page of its own. Of a group of toggles one is on; its tab turns into paper and slides out.</summary>
public sealed class BookTab : SceneComponent
{
    private const int Slide = 8;
    private const float Seconds = 0.12f;

    /// <summary>Active while the tab is on.</summary>
    public SceneObject? Page;
    public UILabel? Label;

    private UISprite sprite = null!;
    private Toggle toggle = null!;
    private string restSprite = "";
    private int restWidth;

    protected override void WhenCreated()
    {
        (sprite, toggle) = (this.Get<UISprite>()!, this.Get<Toggle>()!);
        (restSprite, restWidth) = (sprite.SpriteName, sprite.Width);
        toggle.Changes.Add(() => Show(Seconds));
        Show(0);
    }

    private void Show(float seconds)
    {
        var on = toggle.Value;
        sprite.SpriteName = on ? "tab-active" : restSprite;
        if (Label is not null) TabName.Show(Label, on);
        if (Page is not null) Page.Active = on;
        Tweens.Cancel(SceneObject);
        Tweens.Value(SceneObject, (float)sprite.Width, restWidth + (on ? Slide : 0), seconds, w => sprite.Width = (int)MathF.Round(w)).Ease(Easing.OutQuad).Unscaled();
    }
}
