namespace Larkmoor.HiddenObjectUI;

/// <summary>What the watch of a round shows besides its figures: how much is left, that nothing is counted, that time was lost.</summary>
public sealed class RoundWatch : MonoBehaviourEx
{
    private const float LateSeconds = 30, AsideScale = 0.5f, AsideAlpha = 0.45f;
    private static readonly Vector3 aside = new(0, -19, 0);

    public UILabel? time;
    public UISprite? ring;
    public SceneObject? endless, glow;

    /// <summary>Copied for each loss of time.</summary>
    public UILabel? loss;

    /// <summary>The longest time that the clock has had: a loss shortens it, and the ring goes on from where it was.</summary>
    private float whole;

    /// <param name="clock">None in a round without a limit.</param>
    public void Show(Timer? clock)
    {
        if (clock is null)
        {
            endless!.Active = true;
            (time!.Transform.LocalPosition, time.Transform.LocalScale, time.Alpha) = (aside, new Vector3(AsideScale), AsideAlpha);
            return;
        }
        whole = MathF.Max(whole, clock.DurationSec);
        ring!.FillAmount = clock.RemainingTimeSec / whole;
        ring.SpriteName = clock.RemainingTimeSec > LateSeconds ? "time-ring" : "time-ring-late";
    }

    public void Glow(bool alarmed) => glow!.Active = alarmed;

    public void ShowLoss(int seconds) => RisingLabel.Play(SceneObject.Copy(loss!.SceneObject, SceneObject).Get<UILabel>()!, $"-{seconds} s");
}
