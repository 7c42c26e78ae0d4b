namespace Larkmoor.UI;

/// <summary>The spinner that turns while the game waits for something. Scene changes and a standing clock leave it alone.</summary>
public sealed class ActivityView : ViewController
{
    private const float RoundSeconds = 1.2f;

    public SceneObject spinner = null!;

    public override void Init()
    {
        ignoreTimeScale = true;
        base.Init();
        HoldsTop = true;
        Tweens.Rotate(spinner, -Vector3.UnitZ, 360, RoundSeconds).Repeat(Tween.Endless).Unscaled().SurviveClear();
    }
}

public sealed class ActivityViewStarter() : WindowStarter<ActivityView>("Common", "ActivityView");
