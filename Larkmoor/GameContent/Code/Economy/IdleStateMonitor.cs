/*
 * Keeps one countdown coroutine and calls GameController.Notify when it runs out. A touch or a
 * level starting to end cancels it; a released touch or a fully shown level starts it from zero.
 * After announcing, it rests until one of those starts it again.
 */
namespace Larkmoor.Economy;

/// <summary>Announces once in each quiet period that nothing has been touched for a while. Listeners tell monitors apart by their ids.</summary>
public sealed class IdleStateMonitor : IDisposable
{
    private readonly string id;
    private readonly float delay;
    private Routine? waiting;

    /// <param name="delay">Seconds.</param>
    public IdleStateMonitor(string id, float delay)
    {
        (this.id, this.delay) = (id, delay);
        InputManager.OnTouchStarted += OnTouchStarted;
        InputManager.OnTouchEnded += OnTouchEnded;
        LevelsManager.OnLevelStartEnding += StopWaiting;
        LevelsManager.OnLevelLoadedAndFadeWasHidden += StartWaiting;
        StartWaiting();
    }

    public void Dispose()
    {
        // A countdown left running would later ask for GameController.Instance, which creates a
        // controller when none exists.
        StopWaiting();
        InputManager.OnTouchStarted -= OnTouchStarted;
        InputManager.OnTouchEnded -= OnTouchEnded;
        LevelsManager.OnLevelStartEnding -= StopWaiting;
        LevelsManager.OnLevelLoadedAndFadeWasHidden -= StartWaiting;
    }

    private void OnTouchStarted(int finger, Vector2 position, SceneObject? touched) => StopWaiting();
    private void OnTouchEnded(int finger, bool outOfScreen, Vector2 position, SceneObject? touched) => StartWaiting();

    private void StartWaiting()
    {
        // Otherwise a second release would leave two countdowns, and only the newer could still be
        // cancelled.
        StopWaiting();
        waiting = InstancesManager.ExecuteCoroutine(WaitAndTell());
    }

    private void StopWaiting()
    {
        InstancesManager.CancelCoroutine(waiting);
        waiting = null;
    }

    private IEnumerator<Wait> WaitAndTell()
    {
        yield return Wait.Seconds(delay);
        // Cleared before the announcement, so a listener that leads to StopWaiting doesn't cancel
        // the routine that is calling it.
        waiting = null;
        GameController.Instance.Notify(id, GameController.EventType.GameIsIdle);
    }
}
