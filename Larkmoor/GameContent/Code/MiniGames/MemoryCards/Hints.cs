/*
 * Gives the card duel its two helper tools, which MemoryCardsGame.CreateTool builds by path.
 * StartHint passes the work to the game, which forwards it to the current board, and finish
 * reports the end of the tool's running time: the pair tool after a delay of half a second, the
 * other when its timer of three seconds ends. Only the second has something to undo, which
 * FinishHint does.
 */
using Larkmoor.HiddenObjectUI;

namespace Larkmoor.MiniGames.MemoryCards;

/// <summary>Finds a pair for the player.</summary>
public sealed class OpenPairHint(HOHintManager manager) : HOHint(manager)
{
    public const string Path = "Items.MemoryCardsTools.OpenPairHint";
    public const float CooldownTime = 0.5f;

    public override void StartHint(Action finish)
    {
        var game = (MemoryCardsGame)hintManager!.Game;
        game.UseOpenPairHint();
        Tweens.AfterSeconds(game.Activator.SceneObject, CooldownTime, finish);
    }

    public override void FinishHint() { }
    public override void Dispose() { }
}

/// <summary>Shows all cards for a while.</summary>
public sealed class ShowAllHint(HOHintManager manager) : HOHint(manager)
{
    public const string Path = "Items.MemoryCardsTools.ShowAllHint";
    public const float CooldownTime = 3;
    private const string TimerName = "MemoryCardsShowAllHintTimer";

    private HOHintVisualElementTimer? visualElementTimer;
    private Timer? timer;
    private Action? onFinished;

    private MemoryCardsGame Game => (MemoryCardsGame)hintManager!.Game;

    public override void StartHint(Action finish)
    {
        onFinished = finish;
        timer = new Timer(TimerName, CooldownTime) { DontSave = true, TickInterval = 1000 };
        timer.OnTick += ShowRest;
        timer.OnTimerFinished += End;
        timer.Start();
        visualElementTimer = Game.MainPanelViewController?.View?.GetHitElement(Path)?.Get<HOHintVisualElementTimer>();
        visualElementTimer?.TurnOnOff(true);
        // The element is looked up only after Start, so this call gives it its first values
        // without waiting for a tick.
        ShowRest(timer);
        Game.StartShowAllHint();
    }

    private void ShowRest(Timer running) => visualElementTimer?.TimerOnTick(running.CurTimeSec, running.RemainingTimeSec);

    private void End(Timer ended)
    {
        // The timer has run out, so a later Dispose must find nothing to stop.
        timer = null;
        if (visualElementTimer.Exists) visualElementTimer.TurnOnOff(false);
        onFinished?.Invoke();
    }

    public override void FinishHint() => Game.StopShowAllHint();

    public override void Dispose()
    {
        timer?.Stop(false);
        (timer, onFinished) = (null, null);
    }
}
