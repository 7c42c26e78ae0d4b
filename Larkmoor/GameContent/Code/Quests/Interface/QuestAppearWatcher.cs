/*
 * Shows an arrow beside a quest's portrait after some seconds without a press. Watching starts
 * once the level is visible and a certain lesson is complete or absent. From then on StartTimer
 * and StopTimer turn in a circle: a press hides the arrow and stops the count, and a release
 * begins it again from zero. When the timer runs out, either the arrow is launched or the count
 * starts over; an open window suspends it all until that window closes.
 */
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Tutorials;

namespace Larkmoor.Quests;

/// <summary>Points at a new quest when the player does nothing for a while.</summary>
public sealed class QuestAppearWatcher : MonoBehaviourEx
{
    private const string TimerName = "QuestHintArrow", Lesson = "Tutorial11";
    private const float FadeSeconds = 0.25f, BobSeconds = 1, BackSeconds = 0.2f, Reach = 50;

    /// <summary>Seconds of rest before the arrow comes.</summary>
    public float time = 5;
    public QuestsList? questsList;
    public UIWidget? Arrow, visibleArea;

    private Timer? timer;
    private Vector3 LocalArrowPosition;
    private ViewController? awaited;

    public bool IsLaunchArrow { get; private set; }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Arrow!.Alpha = 0;
        LocalArrowPosition = Arrow.Transform.LocalPosition;
        LevelsManager.OnLevelLoadedAndFadeWasHidden += Begin;
    }

    private void Begin()
    {
        LevelsManager.OnLevelLoadedAndFadeWasHidden -= Begin;
        // An unfinished lesson puts off the watching until it is complete; until then presses are
        // not followed either.
        if (TutorialController.FindByName(Lesson) is { IsComplete: false }) TutorialController.CompleteTutorial += OnLessonLearnt;
        else Watch();
    }

    private void OnLessonLearnt(TutorialStageModel stage)
    {
        if (stage.Name != Lesson) return;
        TutorialController.CompleteTutorial -= OnLessonLearnt;
        Watch();
    }

    private void Watch()
    {
        UIEvents.AnyPress += OnPress;
        StartTimer();
    }

    private void OnPress(SceneObject pressed, bool down)
    {
        // Holding a finger down is no rest, so counting begins only at the release.
        if (down) StopTimer();
        else StartTimer();
    }

    /// <summary>The first window that lies over the town. Those beside it, such as the player's energy, are always there.</summary>
    private static ViewController? OpenWindow => InstancesManager.WindowsManager.VisibleViews.FirstOrDefault(static window => window is { InputBlockNeeded: true, AnimatedShow: true, AnimatedClose: true, IsVisible: true });

    private bool WaitsForWindow()
    {
        if (OpenWindow is not { } open) return false;
        // Already subscribed to this window. Subscribing again would make its closing be handled
        // twice.
        if (awaited == open) return true;
        Forget();
        awaited = open;
        open.OnWindowClosed += OnWindowClosed;
        return true;
    }

    private void OnWindowClosed(ViewController closed)
    {
        Forget();
        StartTimer();
    }

    private void Forget()
    {
        if (awaited.Exists) awaited.OnWindowClosed -= OnWindowClosed;
        awaited = null;
    }

    private void StartTimer()
    {
        StopTimer();
        // A window restarts the count by closing. An open location menu or a monster's arrow does
        // not: then the next release has to try again.
        if (WaitsForWindow() || MapController.Instance.MapSectors.Exists(static sector => sector.LocationMenu is not null) || MapController.Instance.Monsters.Exists(static monster => monster.Arrow?.IsShowArrow is true)) return;
        timer = new Timer(TimerName, time) { DontSave = true };
        timer.OnTimerFinished += OnTimerFinished;
        timer.Start();
    }

    private void OnTimerFinished(Timer finished)
    {
        timer = null;
        // A window can open without any press while the timer runs, so it is asked for again here.
        if (WaitsForWindow()) return;
        if (!Screens.IsTaken && FindTarget() is { } target) LaunchArrow(target);
        else StartTimer();  // a lesson ends, a quest begins, and the player still rests
    }

    /// <summary>Gives way to a lesson, which has an arrow of its own.</summary>
    protected override void EachFrame()
    {
        // StartTimer takes the arrow away and clears IsLaunchArrow, so this happens once and not
        // at each frame.
        if (IsLaunchArrow && Screens.IsTaken) StartTimer();
    }

    /// <summary>The lowest new quest that can be seen, or else the first.</summary>
    private QuestItem? FindTarget()
    {
        var seen = questsList!.QuestAliases.FindAll(IsSeen);
        // If the first and third of four visible quests are new, the third is taken; if none is
        // new, the first; if none is visible, null, and the timer starts over.
        return seen.FindLast(static quest => quest.IsNew) ?? seen.FirstOrDefault();
    }

    private bool IsSeen(QuestItem quest)
    {
        // Only the portrait's own position counts, measured from the area's origin. With a width
        // of 400 it may lie from -200 to 200, edges included.
        var at = visibleArea!.Transform.PointToLocal(quest.Transform.Position);
        return Math.Abs(at.X) <= visibleArea.Width / 2f && Math.Abs(at.Y) <= visibleArea.Height / 2f;
    }

    private void LaunchArrow(QuestItem target)
    {
        Transform.Position = target.Transform.Position;
        // The arrow may still be fading or sliding back after StopTimer, and those movements would
        // work against the new ones.
        Tweens.Cancel(Arrow!.SceneObject);
        Arrow.Transform.LocalPosition = LocalArrowPosition;
        Tweens.Alpha(Arrow, 1, FadeSeconds);
        // Runs without end, so StopTimer has to cancel it.
        Tweens.MoveLocal(Arrow.SceneObject, LocalArrowPosition + new Vector3(Reach, 0, 0), BobSeconds).Ease(Easing.InOutSine).PingPong(Tween.Endless);
        IsLaunchArrow = true;
    }

    private void StopTimer()
    {
        timer?.Stop(false);
        timer = null;
        if (!IsLaunchArrow) return;
        IsLaunchArrow = false;
        Tweens.Cancel(Arrow!.SceneObject);
        Tweens.Alpha(Arrow, 0, FadeSeconds);
        Tweens.MoveLocal(Arrow.SceneObject, LocalArrowPosition, BackSeconds);
    }

    protected override void WhenDestroyed()
    {
        // Any of these may be unsubscribed already or never have been subscribed; removing an
        // absent handler does nothing.
        LevelsManager.OnLevelLoadedAndFadeWasHidden -= Begin;
        TutorialController.CompleteTutorial -= OnLessonLearnt;
        UIEvents.AnyPress -= OnPress;
        Forget();
        timer?.Stop(false);
        base.WhenDestroyed();
    }
}
