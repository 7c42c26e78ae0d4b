#pragma warning disable CS0067 // raised once the rules of a round are in
namespace Larkmoor;

/// <summary>A round of any game: its clock, its pauses, its score and its tools.</summary>
public abstract class BaseGame : IDisposable
{
    public event Action<Timer, string>? OnChangeTimerText;
    public event Action? OnTimerFinished;
    public event Action<bool>? OnGamePause, OnPauseTimer;

    protected ScoreLayer? scoreLayer;
    protected Timer? timer;
    protected HOHintManager? hintManager;
    protected HOHintLayer? hintLayer;

    /// <summary>Who holds the round paused.</summary>
    protected readonly List<object> PauseSetCalling = [];
    protected float lastTimeScale = 1;

    public ViewControllerReference<HOMainPanelViewController>? MainPanelViewController;
    public readonly List<GameAddition> GameAdditions = [];

    public ScoreLayer? ScoreLayer => scoreLayer;
    public Timer? Timer { get => timer is { IsDestroyed: false } ? timer : null; set => timer = value; }
    public HOHintLayer? HintLayer => hintLayer;
    public virtual HOHintManager? HintManager => hintManager;
    public LocationModel? CurrentLocation => UniversalController.Instance.CurrentLocationModel;

    public virtual bool Playable => true;
    public virtual bool InAnimation => hintManager?.IsProcess is true;
    public virtual bool IsComplete => false;
    public virtual float TimeAmount => CurrentLocation?.GetTimeForCurrentLevel() ?? 0;

    public virtual void ApplyAdditions(SceneAndGUIModifier mode) { }
    public virtual void ResumeGame() { }
    public virtual void EndGame() { }
    public virtual void Dispose() { }
}

/// <summary>Something that a mode adds to a round.</summary>
public abstract class GameAddition
{
    public virtual void MakeAddition() { }
    public virtual void DestroyAddition() { }
}
