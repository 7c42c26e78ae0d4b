/*
 * Holds what surrounds the flasks game: the covers of dark mode, the watcher that reports a lost
 * position, and two tools with the script on their buttons. All of them follow the game through
 * its events and leave its rules to FlasksGame. A tool calls AddFlask or CancelTurn, the game
 * raises its events, and the watcher and buttons then judge the new position. The dark mode
 * controller must exist before the first layout is announced, or nothing gets covered.
 */
using Larkmoor.HiddenObjectUI;

namespace Larkmoor.MiniGames.Flasks;

/// <summary>Covers all balls but the top ones. Each move uncovers more.</summary>
public sealed class FlaskDarkModeController
{
    private const float Seconds = 0.25f;

    /// <summary>
    /// Holds the balls that are still covered. An entry leaves when its ball is uncovered, and
    /// adding the same ball twice would throw.
    /// </summary>
    private readonly Dictionary<FlaskBallVision, SceneSprite> darkBallVisions = [];
    private readonly SceneSprite darkBallPrefab;

    public FlaskDarkModeController(FlasksGame game)
    {
        darkBallPrefab = game.Activator.darkBall!;
        game.OnRefreshLayout += flasks =>
        {
            foreach (var ball in flasks.SelectMany(static flask => flask.GetBallsExceptTop())) Cover(ball);
        };
        game.OnRemoveBall += flask =>
        {
            foreach (var ball in flask.GetTopBalls()) Uncover(ball);
        };
    }

    private void Cover(FlaskBallVision ball)
    {
        ball.Ball!.Active = false;
        var cover = SceneObject.Copy(darkBallPrefab.SceneObject, ball.SceneObject);
        cover.Transform.LocalPosition = new Vector3(0, 0, -2);
        cover.Active = true;
        cover.SetSceneLayerRecursively();
        darkBallVisions.Add(ball, cover.Get<SceneSprite>()!);
    }

    private void Uncover(FlaskBallVision ball)
    {
        // Top balls may have been uncovered by an earlier move or never covered; they have no
        // entry and are passed over.
        if (!darkBallVisions.Remove(ball, out var cover)) return;
        ball.Ball!.Active = true;
        // The ball is shown at once beneath its cover, which fades for a quarter of a second and
        // is destroyed only after that.
        Tweens.Alpha(cover, 0, Seconds).OnDone(() => cover.SceneObject.DestroyLater());
    }
}

/// <summary>Tells a player who finds no move that there is none.</summary>
public sealed class FlasksNoMovesWatcher : IDisposable
{
    private readonly FlasksGame game;
    private Timer? timer;

    public FlasksNoMovesWatcher(FlasksGame game)
    {
        this.game = game;
        game.OnNewTurn += Judge;
        game.OnGamePause += Pause;
    }

    private void Judge()
    {
        // Stops the timer of the turn before, so at most one runs. An undone move or a new flask
        // thus calls off a pending message if it opens a move.
        Dispose();
        if (game.IsComplete || game.CanDoMove()) return;
        // The timer counts in milliseconds: 5 seconds become 5000.
        timer = new Timer("FlasksNoMovesWatcher", FlasksGameController.Instance!.Settings!.DelaySeconds * 1000L) { DontSave = true };
        timer.OnTimerFinished += Tell;
        timer.Start();
    }

    private void Tell(Timer ended)
    {
        // This timer has run out, so it is forgotten before Judge would stop it. If the message
        // has to wait, Judge starts another with the full delay.
        timer = null;
        if (!game.TakesTaps || InstancesManager.WindowsManager.IsNonInitialWindowsExist)
        {
            Judge();  // without time, or with another window open, it can wait
            return;
        }
        game.PauseTimer();
        MessageBox.ShowMessageBox(null, "ID_Text_Flasks_NoAvailableMoves", bag =>
        {
            bag.MessageBox.Close();
            game.ResumeTimer();
        }, "ID_Text_MessageBox_OK", MessageBoxViewController.BackButtonActionSource.First);
    }

    private void Pause(bool paused)
    {
        if (paused) timer?.Pause();
        else timer?.UnPause();
    }

    /// <summary>
    /// Also serves Judge as a reset: it drops the timer but keeps the subscriptions, so the watcher
    /// goes on working afterwards.
    /// </summary>
    public void Dispose()
    {
        timer?.Stop(false);
        timer = null;
    }
}

/// <summary>One more flask.</summary>
public sealed class AddFlaskHint(HOHintManager manager) : HOHint(manager)
{
    public const string Path = "Items.FlasksTools.AddFlaskHint";

    public override void StartHint(Action finish)
    {
        ((FlasksGame)hintManager!.Game).AddFlask();
        finish();
    }

    public override void FinishHint() { }
    public override void Dispose() { }
}

/// <summary>Takes the last move back.</summary>
public sealed class CancelHint(HOHintManager manager) : HOHint(manager)
{
    public const string Path = "Items.FlasksTools.CancelHint";

    public override void StartHint(Action finish)
    {
        ((FlasksGame)hintManager!.Game).CancelTurn();
        finish();
    }

    public override void FinishHint() { }
    public override void Dispose() { }
}

/// <summary>On the button of a tool: grey, with a word why, while the tool could not help.</summary>
public sealed class FlasksHintDisabler : MonoBehaviourEx
{
    private const string Off = "Disable";

    public string NotAvailableId = "";

    private HOHintVisualElement? visualElement;
    private bool isEnabled = true;

    private static FlasksGame? Game => HiddenObject.UniversalController.Instance.Game as FlasksGame;

    protected override void WhenStarted()
    {
        visualElement = this.Get<HOHintVisualElement>();
        if (Game is not { } game || visualElement!.IsDisabled) return;  // the player's level is too low
        var clicks = this.Get<Button>()!.Clicks;
        // The button's own handlers are removed so that a tap reaches UseHOTool first, which
        // either passes it on or explains why the tool cannot help.
        clicks.Clear();
        clicks.Add(UseHOTool);
        // Each tool listens to the event that can change its answer: turns alter the history, and
        // added flasks bring the limit nearer.
        if (SceneObject.Name == CancelHint.Path) game.OnNewTurn += Check;
        else if (SceneObject.Name == AddFlaskHint.Path) game.OnAddFlask += Check;
        Check();
    }

    private void Check()
    {
        isEnabled = SceneObject.Name switch
        {
            CancelHint.Path => Game!.CanCancelTurn(),
            AddFlaskHint.Path => Game!.CanAddFlask(),
            _ => false,
        };
        SetEnable(isEnabled);
    }

    private void SetEnable(bool on)
    {
        var sprite = visualElement!.Sprite!;
        // The suffix is stripped first, so greying a button twice does not add it twice.
        var name = sprite.SpriteName.Replace(Off, "", StringComparison.Ordinal);
        sprite.SpriteName = on ? name : name + Off;
    }

    public void UseHOTool()
    {
        if (isEnabled)
        {
            visualElement!.UseHOTool();
            return;
        }
        // Kept in a local so that the game resumed on closing the message is the one that was
        // paused.
        var game = Game;
        game?.PauseTimer();
        MessageBox.ShowMessageBox(null, NotAvailableId, bag =>
        {
            bag.MessageBox.Close();
            game?.ResumeTimer();
        }, "ID_Text_MessageBox_OK", MessageBoxViewController.BackButtonActionSource.First);
    }

    protected override void WhenDestroyed()
    {
        if (Game is { } game)
        {
            // Just one of the two was subscribed at most; removing a handler that was never added
            // does nothing.
            game.OnNewTurn -= Check;
            game.OnAddFlask -= Check;
        }
        base.WhenDestroyed();
    }
}
