using Larkmoor.Economy;
using Larkmoor.Events;
using Larkmoor.HiddenObject;
using Larkmoor.Models;
using Larkmoor.Options;

namespace Larkmoor.HiddenObjectUI;

/// <summary>What surrounds every game: the clock, the tools, pause and the way out. The score has a pad of its own.</summary>
public sealed class HOMainPanelViewController : LMViewController, IItemInfoBuy
{
    private const string TimeBack = "TimeBack", TimeBackAlert = "TimeBackAlert", NoTime = "--:--";
    private const float FlashSeconds = 1, RetrySeconds = 1;
    private const float AlertScale = 1.15f, BeatScale = 0.85f, BeatSeconds = 0.25f, RingAngle = -15, RingSeconds = 0.15f;
    private static readonly Color calm = new(0.157f, 0.106f, 0, 1);

    /// <summary>The clock ran out, and the game could still be won.</summary>
    public event Action? OnTimeIsUp;

    public UILabel? TimerLabel;
    public UISprite? TimerBackground, TimerSprite;
    public RoundWatch? watch;
    public Button? PauseButton;

    /// <summary>Tutorials cannot be left.</summary>
    public bool NoCloseForTutorial;

    /// <summary>Holds the tools' buttons; the grid does where there is no table.</summary>
    public Table? HintArea;
    public Grid? HintAreaGrid;

    /// <summary>As wide as the screen: the buttons grow with it.</summary>
    public UIWidget? screenArea;

    /// <summary>The buttons grow no further; boards reach down to the dock.</summary>
    public float largestDock = float.PositiveInfinity;
    public UIWidget? iPhoneXLeftMargin;

    /// <summary>Where the list of what is sought is written.</summary>
    public UIWidget? page;

    /// <summary>How wide the tools may be; more of them are smaller.</summary>
    public float toolsWidth = float.PositiveInfinity;
    public bool ShowScorePanel = true;

    [NotAuthored] public readonly List<HOHintVisualElement> HintElements = [];
    [NotAuthored] public ScoreLayer? ScoreLayer;
    [NotAuthored] public HOHintLayer? HintLayer;
    [NotAuthored] public bool IsTimeRemaining;

    private BaseGame? game;
    private HOScoreProgressPadController? scorePad;
    private SoundObject.SoundObjectReference? timerSound;
    private InactivityArrowNotifier? notifier;
    private bool isTimerAlert;
    private int alertTweenId = -1;
    private Vector3? authoredScale;

    public BaseGame? Game => game;
    public HOScoreProgressPadController? ScorePad => scorePad;

    private SceneObject? HintContainer => HintArea?.SceneObject ?? HintAreaGrid?.SceneObject;

    /// <summary>Called while the window is made.</summary>
    public void Serve(BaseGame served, bool isTimeRemaining) =>
        (game, ScoreLayer, HintLayer, IsTimeRemaining) = (served, served.ScoreLayer, served.HintLayer, isTimeRemaining);

    public override void Init()
    {
        AnimatedShow = AnimatedClose = false;
        base.Init();
        if (game is null) return;
        if (IsTimeRemaining)
        {
            game.OnChangeTimerText += HandleOnChangeTimerText;
            game.OnPauseTimer += OnPause;
            game.OnTimerFinished += HandleOnTimerFinished;
        }
        else
        {
            TimerLabel?.Text = NoTime;
            watch?.Show(null);
        }
        game.OnGamePause += HandleOnGamePause;
        Screen.Resized += ScaleHints;
        if (ShowScorePanel)
            scorePad = InstancesManager.WindowsManager.CreateWindow<HOScoreProgressPadController>(this, new HOScoreProgressPadStarter(ScoreLayer))?.View;
        if (iPhoneXLeftMargin is not null) iPhoneXLeftMargin.SceneObject.Active = Extensions.IsIPhoneX();
    }

    /// <summary>Sets the tools' buttons up, once the game's tools and their counters exist.</summary>
    public void InitHints()
    {
        if (HintContainer is not { } container || game?.HintManager is not { } tools) return;
        foreach (var path in tools.Hints.Keys)
        {
            if (LoadableResources.Load<SceneObject>(LoadableResources.GuiHintFolder + path) is not { } template)
            {
                if (path != TimeHint.Path) Log.Warn($"There is no button for {path}.");  // more time is offered once there is none
                continue;
            }
            var button = SceneObject.Copy(template, container);
            button.Name = path;
            if (button.Get<HOHintVisualElement>() is { } element) HintElements.Add(element);
        }
        Reposition();
        foreach (var element in HintElements) element.Init(game, this);
        HintLayer!.OnHintChanged += HandleOnChangeHint;

        notifier = SceneObject.Add<InactivityArrowNotifier>();
        game.OnGamePause += notifier.Pause;
        game.OnPauseTimer += notifier.Pause;
        game.OnTimerFinished += OnTimerFinished;
        notifier.Init(GetArrowTarget);
    }

    /// <summary>Puts all tools away but these.</summary>
    public void KeepTools(IReadOnlyCollection<string> paths)
    {
        foreach (var element in HintElements)
        {
            if (paths.Contains(element.SceneObject.Name)) continue;
            element.SceneObject.Active = false;
            element.Transform.SiblingIndex = element.Transform.Parent!.ChildCount - 1;
        }
        Reposition();
    }

    private void Reposition()
    {
        HintAreaGrid?.Reposition();
        if (HintArea is null) return;
        HintArea.Transform.LocalScale = Vector3.One;
        HintArea.Reposition();
        HintArea.Transform.LocalScale = new Vector3(MathF.Min(1, toolsWidth / WidgetMath.Relative(HintArea.Transform, HintArea.SceneObject).Size.X));
    }

    public override void Show()
    {
        base.Show();
        if (realShow && scorePad.Exists) scorePad.Show();
    }

    public override void OnShown()
    {
        base.OnShown();
        HintLayer?.PublicInit();
        ScaleHints();
    }

    /// <summary>How much wider than the reference the window is, as far as the dock grows with it.</summary>
    public float DockScale
    {
        get
        {
            if (screenArea is null) return 1;
            screenArea.UpdateAnchors();
            return MathF.Min(largestDock, (float)screenArea.Width / InstancesManager.Settings.gameReferenceResolution.Width);
        }
    }

    /// <summary>Enlarges the tools' buttons on wide screens, with all else that is on the dock.</summary>
    private void ScaleHints()
    {
        if (HintArea is not { Transform.Parent: { } holder } || screenArea is null) return;
        authoredScale ??= holder.LocalScale;
        var factor = DockScale;
        holder.LocalScale = factor > 1 ? new Vector3(factor, factor, factor) : authoredScale.Value;
        if (scorePad.Exists) scorePad.onDock?.Transform.LocalScale = holder.LocalScale;
        Reposition();
    }

    public override void CloseSingle()
    {
        if (ShowScorePanel && scorePad.Exists) scorePad.Close();
        base.CloseSingle();
    }

    public HOHintVisualElement? GetHitElement(string type) => HintElements.Find(e => e.SceneObject.Name == type);

    private void HandleOnChangeHint(string name, int count)
    {
        foreach (var element in HintElements)
            if (element.SceneObject.Name.Contains(name, StringComparison.Ordinal))
            {
                element.SetCount(count);
                return;
            }
    }

    /// <summary>The first tool that could be used now.</summary>
    private SceneObject? GetArrowTarget()
    {
        foreach (var element in HintElements)
            if (element.SceneObject.Active && HintLayer!.GetHintCount(element.SceneObject.Name) > 0 && !element.IsDisabled) return element.SceneObject;
        return null;
    }

    /// <summary>Has the tools' buttons no longer answer, since the last thing is being taken.</summary>
    public void DisconnectInputSink()
    {
        foreach (var element in HintElements) element.DisconnectInputSink();
    }

    /// <summary>Hides the dock, whose empty list is no background for a win.</summary>
    public void HideDock() => HintArea?.Transform.Parent?.SceneObject.Active = false;

    public void BuyItem(ItemModel item) => HintLayer?.UpdateHints();

    private void HandleOnChangeTimerText(Timer? timer, string text)
    {
        if (TimerLabel is null) return;
        TimerLabel.Text = text;
        if (timer is null) return;
        watch?.Show(timer);
        if (isTimerAlert || timer.RemainingTimeSec > UniversalController.Instance.HOSettings.TimeRemainingAlertSeconds) return;
        isTimerAlert = true;
        timerSound = InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "TickingTimer");
        LookAlarmed(true);
        Tweens.Scale(TimerLabel.SceneObject, new Vector3(BeatScale, BeatScale, 1), BeatSeconds).PingPong(Tween.Endless);
        if (TimerSprite is not null) Tweens.Rotate(TimerSprite.SceneObject, Vector3.UnitZ, RingAngle, RingSeconds).PingPong(Tween.Endless);
    }

    private void LookAlarmed(bool alarmed)
    {
        watch?.Glow(alarmed);
        if (IsTimeRemaining && TimerLabel is not null) (TimerLabel.Color, TimerLabel.Transform.LocalScale) = alarmed ? (Color.White, new Vector3(AlertScale, AlertScale, 1)) : (calm, Vector3.One);
        if (TimerBackground is not null) TimerBackground.SpriteName = alarmed ? TimeBackAlert : TimeBack;
    }

    /// <summary>Flashes the clock after a mistake, and shows the time that it has cost.</summary>
    public void TimerAlert()
    {
        if (IsTimeRemaining) watch?.ShowLoss(UniversalController.Instance.HOSettings.PenaltyTime);
        if (isTimerAlert) return;
        LookAlarmed(true);
        StopAndPlayTween(ref alertTweenId, false, () => Tweens.AfterSeconds(SceneObject, FlashSeconds, TimerAlertOff));
    }

    private void TimerAlertOff()
    {
        if (!isTimerAlert) LookAlarmed(false);
    }

    private void OnPause(bool isPause)
    {
        if (timerSound?.Reference is not { } sound) return;
        if (isPause) sound.PauseImmediate();
        else sound.UnPause();
    }

    /// <summary>Ends the game when its time is up, but not while a tool or a thing in flight may still win it.</summary>
    private void HandleOnTimerFinished()
    {
        StopTicking();
        if (TimerLabel is not null)
        {
            Tweens.Cancel(TimerLabel.SceneObject);
            TimerLabel.Transform.LocalScale = Vector3.One;
        }
        if (TimerSprite is not null)
        {
            Tweens.Cancel(TimerSprite.SceneObject);
            TimerSprite.Transform.LocalRotation = Quaternion.Identity;
        }
        if (game!.InAnimation) CallLater(HandleOnTimerFinished, RetrySeconds);
        else if (game.Playable) OnTimeIsUp?.Invoke();
    }

    private void StopTicking()
    {
        timerSound?.Reference?.Stop();
        timerSound = null;
    }

    /// <summary>Ends the alarm about the time, since there is some again.</summary>
    public void HideTimeIsUp()
    {
        LookAlarmed(false);
        isTimerAlert = false;
        StopTicking();
    }

    // Until the clock runs again, no tool is pointed at.
    private void OnTimerFinished()
    {
        notifier!.Stop();
        game!.OnChangeTimerText -= RestartNotifier;
        game.OnChangeTimerText += RestartNotifier;
    }

    private void RestartNotifier(Timer timer, string text)
    {
        game!.OnChangeTimerText -= RestartNotifier;
        notifier!.Restart();
    }

    private void HandleOnGamePause(bool paused)
    {
        if (paused && !InstancesManager.WindowsManager.IsNonInitialWindowsExist) OnPauseButtonClick();
    }

    public override void OnBackButton()
    {
        if (NoCloseForTutorial) QuitGameWindowStarter.CreateWindow();
        else OnPauseButtonClick();
    }

    public void OnPauseButtonClick()
    {
        InputSink.LetGo();  // that may decide the game, which then needs no pause
        if (HOPauseTapWindowController.Instance.Exists || game is null or { IsComplete: true }) return;
        InstancesManager.WindowsManager.CreateWindow(new HOPauseTapStarter(game, NoCloseForTutorial, TimerLabel?.Text ?? ""))?.View?.ShowOverScene();
    }

    public void OnCloseButtonClick()
    {
        if (game is null or { IsComplete: true }) return;
        if (NoCloseForTutorial)
        {
            QuitGameWindowStarter.CreateWindow();
            return;
        }
        var timer = game.Timer;
        var wasPaused = timer is null or { IsHeld: true };
        if (!wasPaused) game.PauseTimer();
        AskToLeave(this, () =>
        {
            if (!wasPaused) game.ResumeTimer();
        }, ShowGameFail);
    }

    /// <summary>Says what it costs to leave the round.</summary>
    private static string LeaveQuestion => OwlController.IsOwlMode(UniversalController.Instance.CurrentLocationModel) ? "ID_Text_MessageDoYouReallyExitFromOwl"
        : RoadCampaignOrchestra.IsRoadMode(UniversalController.Instance.CurrentLocationModel) ? "ID_Text_MessageDoYouReallyExitFromRoad"
        : UniversalController.Instance.GameType == GameType.MiniGame ? "ID_Text_MessageDoYouReallyExitFromGame" : "ID_Text_MessageDoYouReallyExitFromHO";

    /// <summary>Asks whether to leave the round, which loses it.</summary>
    public static void AskToLeave(ViewController parent, Action remain, Action leave) =>
        MessageBox.ShowMessageBox(parent, new MessageBoxViewController.MessageBoxInformation(
            LeaveQuestion,
            bag =>
            {
                bag.MessageBox.Close();
                remain();
            }, UniversalController.Instance.GameType == GameType.MiniGame ? "ID_Text_MessageDoYouReallyExitFromGameRemain" : "ID_Text_MessageDoYouReallyExitFromHORemain",
            bag =>
            {
                bag.MessageBox.Close();
                leave();
            }, "ID_Text_MessageDoYouReallyExitFromHOGoOut", MessageBoxViewController.BackButtonActionSource.First, useRedColorForRight: true) { IgnoreTimeScale = true });

    /// <summary>Leaves the game as lost.</summary>
    public void ShowGameFail()
    {
        if (game is { IsComplete: true }) return;  // decided while the player was asked
        CancelCall(HandleOnTimerFinished);
        UniversalController.Instance.CloseGameFromFail(false);
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        Screen.Resized -= ScaleHints;
        StopTicking();
        if (game is null) return;
        game.OnChangeTimerText -= HandleOnChangeTimerText;
        game.OnChangeTimerText -= RestartNotifier;
        game.OnPauseTimer -= OnPause;
        game.OnTimerFinished -= HandleOnTimerFinished;
        game.OnTimerFinished -= OnTimerFinished;
        game.OnGamePause -= HandleOnGamePause;
        if (notifier is not null)
        {
            game.OnGamePause -= notifier.Pause;
            game.OnPauseTimer -= notifier.Pause;
        }
        if (HintLayer is not null) HintLayer.OnHintChanged -= HandleOnChangeHint;
    }
}
