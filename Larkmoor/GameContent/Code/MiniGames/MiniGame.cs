using Larkmoor.HiddenObject;
using Larkmoor.HiddenObjectUI;

namespace Larkmoor.MiniGames;

/// <summary>A board is playable from the first frame after it was built until the game is decided. There is no way back.</summary>
public enum MiniGameState { Init = 0, Active = 1, GameWin = 2, GameFail = 3 }

/// <summary>A round of one of the games beside the search. It surrounds itself, builds its board, and says once that it is won or lost.</summary>
public abstract class MiniGame : BaseGame
{
    protected MiniGameState state = MiniGameState.Init;

    /// <summary>The clock starts with the game.</summary>
    public bool AutoRunTimer = true;

    protected int failureTapCounter;
    protected ViewController? blockWindow;

    public abstract MiniGameType MiniGameType { get; }

    public string Name => MiniGameType.ToString();

    /// <summary>What players read on the dock.</summary>
    public virtual string Title => CurrentLocation is { } location ? LocalizationManager.GetLocalizedStringUseID(location.GetFullPath()) : "";

    public MiniGameState State { get => state; set => state = value; }

    public override bool Playable => state == MiniGameState.Active;

    /// <summary>The player may act. Once the clock has run out, nothing new begins.</summary>
    public virtual bool TakesTaps => Playable && !(IsTimeRemaining() && Timer is null or { IsFinished: true });

    /// <summary>Decided: from now on it can be neither paused nor left, until its window opens.</summary>
    public override bool IsComplete => state is MiniGameState.GameWin or MiniGameState.GameFail;

    public virtual int FailureTapCounterMax => UniversalController.Instance.HOSettings.FailureTapCounterValue;

    /// <summary>The root of the game's scene. Tweens and calls that belong to it end when the scene is left.</summary>
    protected static SceneObject? Stage => MiniGameControllerFactory.Current?.BaseActivator?.SceneObject;

    /// <summary>Puts score, tools and panel around the board. A game's constructor calls it before it reads its settings.</summary>
    /// <param name="score">None for a game without points.</param>
    protected void Surround(ScoreLayer? score)
    {
        UniversalController.Instance.Game = this;
        scoreLayer = score;
        hintLayer = new HOHintLayer();
        hintLayer.Init(this, GameTools.CountedIn(MiniGameType));
        MainPanelViewController = InstancesManager.WindowsManager.CreateWindow<HOMainPanelViewController>(new MGMainWindowStarter(this));
        MainPanelViewController?.View?.Show();
        hintManager = new HOHintManager(this);
        MainPanelViewController?.View?.InitHints();
    }

    /// <summary>Makes one of the game's own tools. More time is there without it.</summary>
    protected internal virtual HOHint? CreateTool(string path, HOHintManager manager) => null;

    public virtual void Start()
    {
        if (state != MiniGameState.Init) return;  // it has been given up
        state = MiniGameState.Active;
        InstancesManager.WindowsManager.CaptureInitialWindowsCount();
        if (AutoRunTimer) RunTimer();
    }

    /// <summary>Pauses the game or lets it go on. A pause drops what the player holds, which may be the last move.</summary>
    public override void OnPause(bool pause)
    {
        if (pause) InputSink.LetGo();
        base.OnPause(pause);
    }

    public override void OnTimerFinishedFunction(Timer clock)
    {
        if (IsTimeRemaining()) InputSink.LetGo();
        base.OnTimerFinishedFunction(clock);
    }

    /// <param name="delay">Seconds for the board to celebrate.</param>
    public virtual void GameWin(float delay) => End(MiniGameState.GameWin, delay, static session => session.CloseGameFromWin());

    /// <param name="delay">Seconds for the board to show why.</param>
    public virtual void GameFail(float delay) => End(MiniGameState.GameFail, delay, static session => session.CloseGameFromFail(false));

    private void End(MiniGameState result, float delay, Action<UniversalController> close)
    {
        if (state != MiniGameState.Active) return;
        state = result;
        PauseTimer();
        Tweens.AfterSeconds(Stage, delay, () => close(UniversalController.Instance));
    }

    /// <summary>Ends the game. One that was left, or whose time is up, is lost.</summary>
    public override void EndGame()
    {
        base.EndGame();
        if (!IsComplete) state = MiniGameState.GameFail;
    }

    /// <summary>Lets the clock run on, but not once the game is decided.</summary>
    public override void ResumeTimer()
    {
        if (!IsComplete) base.ResumeTimer();
    }

    /// <summary>Ends a game that cannot be played: the player is led back to the town, told so, and gets back what it cost.</summary>
    public virtual void GiveUp(string reason)
    {
        state = MiniGameState.GameFail;
        HOController.Instance.GiveUp(reason);
    }

    /// <summary>Counts a wrong tap. Too many in a row bring a short rest.</summary>
    public void IncreaseFailCounter()
    {
        if (++failureTapCounter < FailureTapCounterMax) return;
        ZeroFailCounter();
        ShowFailurePauseWindow();
    }

    /// <summary>Counts wrong taps from 0 again, since the player has done something right.</summary>
    public void ZeroFailCounter() => failureTapCounter = 0;

    public void ShowFailurePauseWindow()
    {
        if (InstancesManager.WindowsManager.CreateWindow(new FailureTapPauseStarter(UniversalController.Instance.HOSettings.FailureTapCounterPauseSec))?.View is not { } window) return;
        BlockScene();
        blockWindow = window;
        window.OnHideWindow += OnHidePauseWindow;
        window.Show();
    }

    private void OnHidePauseWindow(ViewController window) => UnblockScene();

    public void BlockScene() => BlockSceneCollider.SetActive(true);
    public void UnblockScene() => BlockSceneCollider.SetActive(false);

    public void InternalPauseGame()
    {
        Clock.Scale = 0;
        PauseTimer();
    }

    public void InternalUnPauseGame()
    {
        Clock.Scale = 1;
        ResumeTimer();
    }

    public override void Dispose()
    {
        base.Dispose();
        ResetEvents();
        if (blockWindow is not null) blockWindow.OnHideWindow -= OnHidePauseWindow;
        blockWindow = null;
    }
}
