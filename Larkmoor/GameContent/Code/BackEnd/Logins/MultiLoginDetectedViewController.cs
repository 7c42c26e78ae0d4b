namespace Larkmoor.BackEnd;

public sealed class MultiLoginDetectedWindowStarter(TimeSpan duration) : WindowStarter<MultiLoginDetectedViewController>("MultiLogin", "MultiLoginDetected")
{
    protected override void SetUp(MultiLoginDetectedViewController view) => view.Duration = duration;
}

/// <summary>Another device plays the account. The window counts down to when this one may take it.</summary>
public sealed class MultiLoginDetectedViewController : LMViewController
{
    public UILabel timerLabel = null!;

    private Timer? timer;

    public event Action? OnTryAgain, OnTimerFinish;

    [NotAuthored] public TimeSpan Duration { get; set; }

    public override void Init()
    {
        DestroyOnLevelEnd = false;  // without it the player would go on in the next scene
        HoldsTop = true;
        base.Init();
        timer = new Timer("MultiLogin", Math.Max(0, (long)Duration.TotalMilliseconds)) { DontSave = true };
        ShowRemaining(timer);
        // Listeners come after Init: a countdown that is over already must not end before they are there.
        Tweens.AfterFrames(SceneObject, 1, Begin).SurviveClear();
    }

    public void OnTryAgainClicked() => OnTryAgain?.Invoke();

    public override void Close()
    {
        base.Close();
        StopTimer();
    }

    protected override void WhenDestroyed()
    {
        StopTimer();
        base.WhenDestroyed();
        OnTryAgain = OnTimerFinish = null;
    }

    private void Begin()
    {
        if (timer is not { } own) return;
        own.OnTick += ShowRemaining;
        own.OnTimerFinished += _ =>
        {
            timer = null;
            OnTimerFinish?.Invoke();
        };
        own.Start();
    }

    private void ShowRemaining(Timer running) => timerLabel.Text = running.GetRemainingTimeString(true, true);

    private void StopTimer()
    {
        timer?.Stop(false);
        timer = null;
    }
}
