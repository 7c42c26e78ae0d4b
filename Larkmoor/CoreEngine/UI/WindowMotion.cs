namespace Larkmoor;

/// <summary>How windows come and go, also while the game's time stands still or its scene changes.</summary>
public static class WindowMotion
{
    private const float Small = 0.86f, Leaving = 0.92f;

    /// <summary>Swells a little over its size and fades in.</summary>
    public static void Open(UIPanel window, Action? opened = null)
    {
        var item = window.SceneObject;
        Tweens.Cancel(item);
        window.Alpha = 0;
        window.Transform.LocalScale = new Vector3(Small);
        Tweens.Alpha(window, 1, 0.12f).Unscaled().SurviveClear();
        // This overshoot reaches 1.03.
        var swell = Tweens.Scale(item, Vector3.One, 0.26f).Ease(Easing.OutBack, 2.7f).Unscaled().SurviveClear();
        if (opened is not null) swell.OnDone(opened);
    }

    public static void Close(UIPanel window, Action closed)
    {
        var item = window.SceneObject;
        Tweens.Cancel(item);
        Tweens.Alpha(window, 0, 0.14f).Unscaled().SurviveClear();
        Tweens.Scale(item, new Vector3(Leaving), 0.14f).Unscaled().SurviveClear().OnDone(closed);
    }
}
