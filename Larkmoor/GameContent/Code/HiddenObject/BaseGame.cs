using Larkmoor.HiddenObjectUI;
using Larkmoor.Models;
using Larkmoor.Tutorials;

namespace Larkmoor.HiddenObject;

/// <summary>A round of any game: its clock, its pauses, its score and its tools.</summary>
public abstract class BaseGame : IDisposable
{
    private const string ClockName = "GameTimer";

    /// <summary>What the clock of a round without a limit counts through before it is wound up again.</summary>
    private const float EndlessSeconds = 7200;

    public event Action<Timer, string>? OnChangeTimerText;
    public event Action? OnTimerFinished;
    public event Action<bool>? OnGamePause, OnPauseTimer;

    protected ScoreLayer? scoreLayer;
    protected Timer? timer;
    protected HOHintManager? hintManager;
    protected HOHintLayer? hintLayer;

    /// <summary>Who holds the round paused.</summary>
    protected readonly List<object> PauseSetCalling = [];
    protected float lastTimeScale = TimeService.Pace;
    private bool clockStoodStill;

    public ViewControllerReference<HOMainPanelViewController>? MainPanelViewController;
    public readonly List<GameAddition> GameAdditions = [];

    protected BaseGame() => InstancesManager.OnPause += OnPause;

    public ScoreLayer? ScoreLayer => scoreLayer;
    public Timer? Timer { get => timer is { IsDestroyed: false } ? timer : null; set => timer = value; }

    /// <summary>How long the round has lasted. A clock that has run out still knows it.</summary>
    public string? TimePlayed => timer?.GetCurTimeString(false);
    public HOHintLayer? HintLayer => hintLayer;
    public virtual HOHintManager? HintManager => hintManager;
    public LocationModel? CurrentLocation => UniversalController.Instance.CurrentLocationModel;

    public virtual bool Playable => true;

    /// <summary>Whether something is under way that may still win the round, such as a tool.</summary>
    public virtual bool InAnimation => hintManager?.IsProcess is true;
    public virtual bool IsComplete => false;

    /// <summary>Seconds until the round is lost; 0 without a limit.</summary>
    public virtual float TimeAmount => CurrentLocation?.GetTimeForCurrentLevel() ?? 0;

    public virtual void OnPause(bool pause)
    {
        if (LevelsManager.levelLoadingState is not (LevelsManager.LoadingState.Idle or LevelsManager.LoadingState.LevelPhysicallyLoaded) || IsComplete) return;
        if (pause)
        {
            PauseSetCalling.Add(this);
            if (PauseSetCalling.Count == 1) PauseGame();
        }
        else
        {
            PauseSetCalling.Remove(this);
            if (PauseSetCalling.Count == 0) ResumeGame();
        }
    }

    /// <summary>Has the game's time stand still, and everything that goes by it.</summary>
    public virtual void PauseGame()
    {
        lastTimeScale = TimeService.Pace;
        TimeService.Pace = 0;
        clockStoodStill = Timer is { IsHeld: true };
        PauseTimer();
        RaiseOnGamePause(true);
    }

    public virtual void ResumeGame()
    {
        TimeService.Pace = lastTimeScale;
        if (!clockStoodStill) ResumeTimer();  // else a window holds it, which was open before the pause
        RaiseOnGamePause(false);
    }

    /// <summary>Whether the clock counts down.</summary>
    public virtual bool IsTimeRemaining() => !TutorialController.IsTutorialLevel && !TutorialController.IsFirstSearch && !GlobalModifiers.EndlessTime && TimeAmount > 0;

    /// <summary>Whether the place set the clock when the round began. A star that fills at its end may change what the place does.</summary>
    public bool BeganTimed { get; private set; }

    public virtual void RunTimer()
    {
        if (Timer is null)
        {
            BeganTimed = IsTimeRemaining() && CurrentLocation?.GetTimeForCurrentLevel() > 0;
            CreateTimer(IsTimeRemaining() ? TimeAmount : EndlessSeconds);
        }
        if (timer!.Started) return;
        timer.Start();
        if (TimeService.Initialized) return;
        // Whoever has looked elsewhere on the way here comes back while the game's clock is being set. What that makes up for is not the round's time.
        timer.Pause();
        timer.UnPause();
    }

    public virtual void CreateTimer(float time) => Take(new Timer(ClockName, time) { DontSave = true });

    /// <summary>A new clock that goes on counting where the last one ended.</summary>
    public virtual void ReCreateTimer(float time) => Take(new Timer(timer!, time));

    private void Take(Timer clock)
    {
        timer = clock;
        clock.OnTick += OnChangeTime;
        clock.OnTimerFinished += OnTimerFinishedFunction;
    }

    public virtual void StopTimer()
    {
        Timer?.Stop(false);
        timer = null;
    }

    public virtual void PauseTimer()
    {
        Timer?.Pause();
        OnPauseTimer?.Invoke(true);
    }

    public virtual void ResumeTimer()
    {
        Timer?.UnPause();
        OnPauseTimer?.Invoke(false);
    }

    /// <summary>More time, whether the clock still runs or has run out.</summary>
    public virtual void AddTime(int seconds)
    {
        if (timer is null) return;
        if (Timer is { IsFinished: false } running)
        {
            running.Prolong(seconds);
            return;
        }
        ReCreateTimer(seconds);
        timer.Start();
    }

    public virtual void OnChangeTime(Timer clock) =>
        RaiseOnChangeTimerText(clock, IsTimeRemaining() ? clock.GetRemainingTimeString(false, true) : clock.GetCurTimeString(false));

    public virtual void OnTimerFinishedFunction(Timer clock)
    {
        OnChangeTime(clock);
        if (IsTimeRemaining())
        {
            RaiseOnTimerFinished();
            return;
        }
        ReCreateTimer(EndlessSeconds);
        timer!.Start();
    }

    /// <summary>Changes the round as its mode wants.</summary>
    public virtual void ApplyAdditions(SceneAndGUIModifier mode) { }

    /// <summary>Ends what the game has begun, since its scene is being left.</summary>
    public virtual void Dispose()
    {
        InstancesManager.OnPause -= OnPause;
        hintManager?.Dispose();
        StopTimer();
        foreach (var addition in GameAdditions) Guard.Run(addition.DestroyAddition);
        GC.SuppressFinalize(this);
    }

    /// <summary>Stops the clock when the game was won, lost or left.</summary>
    public virtual void EndGame() => PauseTimer();

    public void TimerAlert() => MainPanelViewController?.View?.TimerAlert();

    /// <summary>A mistake costs some of the time that is left, which shows at once, also while the clock stands still.</summary>
    protected void LoseTime()
    {
        if (Timer is not { } clock) return;
        clock.Prolong(-MathF.Min(UniversalController.Instance.HOSettings.PenaltyTime, clock.RemainingTimeSec));
        OnChangeTime(clock);
        TimerAlert();
    }

    public void ResetEvents()
    {
        OnChangeTimerText = null;
        OnTimerFinished = null;
        OnGamePause = null;
    }

    public void RaiseOnChangeTimerText(Timer clock, string text) => OnChangeTimerText?.Invoke(clock, text);
    public void RaiseOnTimerFinished() => Guard.Each(OnTimerFinished);
    public void RaiseOnGamePause(bool paused) => Guard.Each(OnGamePause, paused);
}

/// <summary>Something that a mode adds to a round.</summary>
public abstract class GameAddition
{
    public virtual void MakeAddition() { }
    public virtual void DestroyAddition() { }
}
