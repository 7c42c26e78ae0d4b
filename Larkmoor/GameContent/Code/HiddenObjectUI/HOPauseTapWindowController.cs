/*
 * Holds a game still while its pause window is open, and shows a timed rest that closes itself.
 * The pause window needs Game set before Init, which pauses the game as its last step. EndPause
 * resumes it, either when the player leaves or in WhenDestroyed, and the pausing flag lets only
 * the first call through. The rest view runs on its own timer and needs pauseSec set before Init.
 */
using Larkmoor.HiddenObject;
using Larkmoor.Options;

namespace Larkmoor.HiddenObjectUI;

/// <summary>The game stands still while this is open.</summary>
public sealed class HOPauseTapWindowController : LMViewController
{
    private static HOPauseTapWindowController? instance;

    public SceneObject? CloseButton;
    public UILabel? time;
    public RoundWatch? watch;

    [NotAuthored] public bool NoCloseForTutorial;
    [NotAuthored] public string timeString = "";
    [NotAuthored] public BaseGame? Game;

    private bool pausing;

    public static HOPauseTapWindowController? Instance => instance;

    public override void Init()
    {
        ignoreTimeScale = true;
        time!.Text = timeString;
        watch?.Show(Game!.IsTimeRemaining() ? Game.Timer : null);
        CloseButton!.Active = !NoCloseForTutorial;
        base.Init();
        instance = this;
        pausing = true;
        Game!.OnPause(true);
    }

    public void OnOptionsButtonClick() => InstancesManager.WindowsManager.CreateWindow(this, new OptionsWindowStarter())?.View?.Show();

    public void OnCloseButtonClick() => HOMainPanelViewController.AskToLeave(this, Close, () =>
    {
        // Resumes the game before the loss is shown; the EndPause in WhenDestroyed then finds
        // nothing left to undo.
        EndPause();
        Close();
        UniversalController.Instance.Game?.MainPanelViewController?.View?.ShowGameFail();
    });

    /// <summary>Ends the pause that this window has begun, once, whichever way it closes.</summary>
    private void EndPause()
    {
        if (!pausing) return;
        pausing = false;
        Game!.OnPause(false);
    }

    protected override void WhenDestroyed()
    {
        EndPause();
        // A newer window may have taken the field by now, and an older one must not clear it.
        if (instance == this) instance = null;
        base.WhenDestroyed();
    }
}

/// <summary>Too many wrong taps in a mini-game: a short rest.</summary>
public sealed class FailureTapPauseView : LMViewController
{
    private const string TimerName = "FailureTapPauseViewTimer";

    public UILabel? timerLabel;

    [NotAuthored] public int pauseSec;
    private Timer? timer;

    public override void Init()
    {
        base.Init();
        // Widened to long before multiplying, since an int would overflow above 2,147,483 seconds.
        // A pauseSec of 5 gives 5000.
        timer = new Timer(TimerName, (long)pauseSec * 1000) { TickInterval = 1000, DontSave = true };
        timer.OnTick += ShowRest;
        timer.OnTimerFinished += _ => Close();
        timer.Start();
        // Fills the label at once instead of leaving it until the first tick.
        ShowRest(timer);
    }

    private void ShowRest(Timer running) =>
        timerLabel!.Text = LocalizationManager.Fill("ID_Text_FailureTapPause_Title", (int)MathF.Round(running.RemainingTimeSec));

    protected override void WhenDestroyed()
    {
        timer?.Stop(false);
        base.WhenDestroyed();
    }
}
