using System.Numerics;

namespace Engine;

public enum TweenKind { Position, Scale, Alpha }

/// <summary>A move, a change of size or a fade that a template describes and code or a control plays, forward and back.</summary>
public sealed class TweenPlayer : SceneComponent
{
    private Tween? tween;
    private float share;

    [Authored] public TweenKind Kind { get; set; }

    /// <summary>Local position or scale; an alpha stands in x.</summary>
    [Authored] public Vector3 From { get; set; }
    [Authored] public Vector3 To { get; set; }
    [Authored] public float Seconds { get; set; } = 0.3f;
    [Authored] public float Delay { get; set; }
    [Authored] public Easing Easing { get; set; }

    /// <summary>Goes on while the game's time stands still.</summary>
    [Authored] public bool Unscaled { get; set; }

    /// <summary>Goes there and back without end.</summary>
    [Authored] public bool Swings { get; set; }

    /// <summary>Plays forward each time the object appears.</summary>
    [Authored] public bool PlayOnEnable { get; set; }
    [Authored] public ActionList Finished { get; set; } = new();

    /// <summary>Plays towards one end, from wherever the object is on its way.</summary>
    public void Play(bool forward)
    {
        Stop();
        var end = forward ? 1f : 0;
        tween = Tweens.Value(SceneObject, share, end, Seconds * MathF.Abs(end - share), Show).DelaySeconds(Delay).Unscaled(Unscaled)
            .OnDone(() => Finished.Run(this));
        if (Swings) tween.PingPong(Tween.Endless);
    }

    /// <summary>Back to the start at once.</summary>
    public void Rewind()
    {
        Stop();
        Show(0);
    }

    protected override void WhenEnabled()
    {
        if (!PlayOnEnable) return;
        Rewind();
        Play(true);
    }

    private void Stop()
    {
        if (tween is { Running: true }) Tweens.Cancel(tween.Id);
    }

    private void Show(float at)
    {
        share = at;
        var value = From + (To - From) * Easings.At(Easing, at);
        if (Kind == TweenKind.Position) Transform.LocalPosition = value;
        else if (Kind == TweenKind.Scale) Transform.LocalScale = value;
        else if (this.Get<UIPanel>() is { } panel) panel.Alpha = value.X;
        else if (this.Get<UIWidget>() is { } widget) widget.Alpha = value.X;
    }
}
