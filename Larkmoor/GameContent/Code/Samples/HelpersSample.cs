/*
 * Tries out the helpers for tweens, sprites and texts, with a public handler for each button. At
 * the start the hand is set turning without end and the sign gets its text on one line. The pulse,
 * the shadow and the hidden flag are kept between clicks, so that a second click undoes the first.
 * Fading and wrapping keep no state and read it from the objects themselves.
 */
namespace Larkmoor;

/// <summary>What the helpers for movement, looks and texts do, each at the touch of a button.</summary>
public sealed class HelpersSample : SceneComponent
{
    private const float Seconds = 0.5f;

    public SceneObject? Family, Heart, Sign, Chest, Hand;
    public UISprite? Picture;

    /// <summary>
    /// OnPulseClick takes a value below zero to mean that no pulse is running.
    /// </summary>
    private int pulse = -1;
    private UISprite? shadow;
    private bool hidden;

    protected override void WhenStarted()
    {
        Tweens.Rotate(Hand!, Vector3.UnitZ, 360, 4).Repeat(Tween.Endless);
        Unwrap();
    }

    public void OnFadeClick() => Fade(includeChildren: false);
    public void OnFadeAllClick() => Fade(includeChildren: true);

    public void OnPulseClick()
    {
        if (pulse < 0)
        {
            pulse = Tweeners.PulseOn(Heart!, 1.15f, Seconds);
            return;
        }
        MonoBehaviourEx.StopTween(ref pulse, false);
        // The pulse can be stopped at any point of its swing, so the size is put back by hand.
        Heart!.Transform.LocalScale = Vector3.One;
    }

    public void OnShakeClick() => Tweeners.Shake(Camera.Main!, 0.4f, 1);

    public void OnShadowClick()
    {
        // The field is not cleared afterwards; Exists tells a live shadow from one that was
        // destroyed or never made.
        if (shadow.Exists) shadow.SceneObject.DestroyNow();
        else shadow = Picture!.CreateShadow(new Vector3(-8, -8, 0));
    }

    public void OnWrapClick()
    {
        var text = Sign!.Text()!;
        // A line break is taken as the mark of a wrapped text, as the text set by Unwrap has none.
        if (text.Text.Contains('\n')) Unwrap();
        else TextFormer.CreateTextFromColliderToLink(text, text.Get<BoxCollider>()!);
    }

    /// <summary>The hand goes on turning while it cannot be seen, and stands where it would have stood.</summary>
    public void OnHideClick()
    {
        var chest = Chest!.Get<DisableWithoutAnimations>()!;
        hidden = !hidden;
        if (hidden) chest.Hide();
        else chest.Show();
    }

    private void Fade(bool includeChildren)
    {
        // From 1 it fades to 0.2, and from 0.2, being under 0.5, back to 1. A click in the middle
        // of a fade goes by the alpha reached so far.
        var to = Family!.GetSpriteAlpha() < 0.5f ? 1 : 0.2f;
        Tweeners.TweenSpriteAlpha(Family!, to, Seconds, includeChildren);
    }

    private void Unwrap()
    {
        var text = Sign!.Text()!;
        text.Text = "Lamps.Lanterns.Clocks.Curios";
        text.Commit();
    }
}
