namespace Larkmoor.Tutorials;

/// <summary>Points at things, with one window for each.</summary>
public static class TutorialArrow
{
    /// <summary>Where the arrow points. An invisible one still keeps clicks from everything else.</summary>
    public enum TypeOfDirection { ToLeft = 0, ToRight = 1, ToBottom = 2, ToTop = 3, Invisible = 4 }

    private const float UsualHole = 1.4f, UsualBounce = 50;

    public static Dictionary<SceneObject, TutorialArrowWindow> Windows { get; } = [];

    /// <summary>Shows an arrow; one that is there already stays as it is.</summary>
    /// <param name="nonBlocking">Everything else can be clicked, too.</param>
    /// <param name="useDarkHole">A click beside it darkens all but the thing.</param>
    /// <param name="holeSizeCoeff">How much room there is around the thing.</param>
    /// <param name="tweenDistanceInPix">How far the arrow moves.</param>
    public static TutorialArrowWindow? ShowObject(SceneObject go, TypeOfDirection direction, bool nonBlocking, bool useDarkHole, float holeSizeCoeff, float tweenTime, float tweenDistanceInPix)
    {
        if (!Windows.TryGetValue(go, out var window))
        {
            var starter = new TutorialArrowStarter(go, direction, nonBlocking, useDarkHole, tweenTime, tweenDistanceInPix, holeSizeCoeff);
            if (InstancesManager.WindowsManager.CreateWindow<TutorialArrowWindow>(starter)?.View is not { } made) return null;
            Windows[go] = window = made;
            made.OnHideWindow += _ => Forget(go, made);
            made.OnWindowDestroyed += _ => Forget(go, made);
        }
        window.Show();
        return window;
    }

    public static void ShowObject(SceneObject go) => ShowObject(go, TypeOfDirection.Invisible, false, false, UsualHole, 1, UsualBounce);

    public static void HideObject(SceneObject go)
    {
        if (Windows.TryGetValue(go, out var window) && window.Exists) window.Close();
    }

    public static TypeOfDirection Next(TypeOfDirection direction) => (TypeOfDirection)(((int)direction + 1) % 5);

    private static void Forget(SceneObject go, TutorialArrowWindow window)
    {
        if (Windows.GetValueOrDefault(go) == window) Windows.Remove(go);
    }
}

public sealed class TutorialArrowStarter(SceneObject go, TutorialArrow.TypeOfDirection direction, bool nonBlocking, bool useDarkHole, float tweenTime, float tweenDistanceInPix, float holeSizeCoeff)
    : WindowStarter<TutorialArrowWindow>("Tutorial", "ArrowWindow")
{
    private readonly TutorialArrowWindow.ArrowInfoContainer proxy = new(go, direction, tweenTime, tweenDistanceInPix, nonBlocking, useDarkHole, holeSizeCoeff);

    protected override void SetUp(TutorialArrowWindow view) => view.ArrowProxy = proxy;
}
