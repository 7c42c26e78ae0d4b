namespace Larkmoor.UI;

/// <summary>A light around a button while it is pressed. Templates bind the button's events to it.</summary>
public sealed class TapButtonLighting : MonoBehaviourEx, IPressLost
{
    private const float FadeSeconds = 0.15f;
    private static readonly Vector2 sizeToButton = new(1.8f, 3);

    public Button? button;
    public UISprite? sprite;

    protected override void WhenStarted()
    {
        if (sprite is null) return;
        sprite.Alpha = 0;
        sprite.Rendering += FitToButton;
    }

    public void Launch() => Fade(1);
    public void Cancel() => Fade(0);
    public void OnPress(bool pressed) => Fade(pressed ? 1 : 0);
    public void OnPressLost() => Fade(0);

    /// <summary>Sizes the light before it is first drawn, when the button has the size that its anchors give it.</summary>
    private void FitToButton(UIWidget light)
    {
        light.Rendering -= FitToButton;
        if (button?.SceneObject.UIWidget() is not { } widget) return;
        light.Width = (int)MathF.Round(widget.Width * sizeToButton.X);
        light.Height = (int)MathF.Round(widget.Height * sizeToButton.Y);
    }

    private void Fade(float alpha)
    {
        if (sprite.Exists) Tweeners.TweenUIWidgetAlphaWithCancelation(sprite, alpha, FadeSeconds);
    }
}
