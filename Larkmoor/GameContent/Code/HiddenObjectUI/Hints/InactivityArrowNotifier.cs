/*
 * Waits for a time without touches, shows an arrow at the object that getObject returns, closes it
 * after three seconds and waits again. Timer and arrow take turns: the end of one starts the
 * other. A touch ends both, and the wait begins anew when the last finger is lifted. Init supplies
 * the target and the waiting time and starts the watch; StopSpy detaches the touch handlers and
 * clears timer and arrow.
 */
using Larkmoor.HiddenObject;
using Larkmoor.Models;
using Larkmoor.Tutorials;

namespace Larkmoor.HiddenObjectUI;

/// <summary>Points at something helpful once nothing has been touched for a while.</summary>
public sealed class InactivityArrowNotifier : MonoBehaviourEx
{
    private const string TimerName = "InactivityTimer";
    private const float ShownSeconds = 3, HoleSize = 1.4f, TweenSeconds = 1, TweenPixels = 50;

    private Timer? timer;
    private float timeDuration = 5;
    private TutorialArrowWindow? arrow;
    private bool needSpy;
    private int tweenID = -1;
    private Func<SceneObject?>? getObject;

    public void Init(Func<SceneObject?> getTarget)
    {
        getObject = getTarget;
        timeDuration = UniversalController.Instance.HOSettings.InactivityTimeBeforeHintArrow;
        StartSpy();
    }

    public void StartSpy()
    {
        // In a tutorial needSpy stays false as well, so the end of a pause starts nothing either.
        if (TutorialController.IsTutorialLevel) return;
        // Removing before adding keeps a single subscription when StartSpy is called twice.
        InputManager.OnTouchStarted -= OnTouchStarted;
        InputManager.OnTouchStarted += OnTouchStarted;
        StartTimer();
        needSpy = true;
    }

    public void StopSpy()
    {
        InputManager.OnTouchStarted -= OnTouchStarted;
        // A finger may still be down; without this, lifting it would start a timer after the stop.
        InputManager.OnTouchEnded -= OnTouchEnded;
        CloseArrow();
        StopTimer();
        needSpy = false;
    }

    public void Stop() => StopSpy();

    public void Restart()
    {
        StopSpy();
        StartSpy();
    }

    /// <summary>Stops waiting while the round is paused, and goes on after it if that was wanted before.</summary>
    public void Pause(bool pause)
    {
        // StopSpy clears needSpy, so the wish is kept here and put back. A second pause in a row
        // therefore keeps it too.
        var wanted = needSpy;
        if (pause)
        {
            StopSpy();
            needSpy = wanted;
        }
        else if (wanted) StartSpy();
    }

    /// <summary>Begins to wait anew. The former wait ends first, since no two timers may have the same name.</summary>
    private void StartTimer()
    {
        StopTimer();
        timer = new Timer(TimerName, timeDuration) { DontSave = true };
        timer.OnTimerFinished += _ => ShowArrowForHint();
        timer.Start();
    }

    private void StopTimer()
    {
        if (timer is { IsDestroyed: false }) timer.Stop(false);
        timer = null;
    }

    private void ShowArrowForHint()
    {
        timer = null;
        // With another window open or no target, nothing is shown and the full waiting time runs
        // again.
        if (InstancesManager.WindowsManager.IsNonInitialWindowsExist || getObject?.Invoke() is not { } target)
        {
            StartTimer();
            return;
        }
        var direction = UniversalController.Instance.GameType == GameType.HO ? TutorialArrow.TypeOfDirection.ToBottom : TutorialArrow.TypeOfDirection.ToRight;
        arrow = TutorialArrow.ShowObject(target, direction, true, false, HoleSize, TweenSeconds, TweenPixels);
        // The id is kept so that a touch can cancel this; otherwise it would start the timer while
        // the finger is still down.
        tweenID = Tweens.AfterSeconds(SceneObject, ShownSeconds, () =>
        {
            CloseArrow();
            StartTimer();
        }).Id;
    }

    private void CloseArrow()
    {
        Tweens.Cancel(tweenID);
        if (arrow.Exists) arrow.Close();
        (arrow, tweenID) = (null, -1);
    }

    private void OnTouchStarted(int finger, Vector2 position, SceneObject? touched)
    {
        CloseArrow();
        StopTimer();
        InputManager.OnTouchEnded -= OnTouchEnded;
        InputManager.OnTouchEnded += OnTouchEnded;
    }

    private void OnTouchEnded(int finger, bool outOfScreen, Vector2 position, SceneObject? last)
    {
        // With two fingers down, the first to lift finds a count of 2 and changes nothing; the
        // second finds 1 and starts the wait.
        if (InstancesManager.InputManager.GetTouchCount() > 1) return;  // the contact that ends is still counted
        InputManager.OnTouchEnded -= OnTouchEnded;
        StartTimer();
    }

    protected override void WhenDestroyed()
    {
        // The input events outlive this component and would go on calling it.
        StopSpy();
        base.WhenDestroyed();
    }
}
