using Larkmoor.HiddenObjectUI;

namespace Larkmoor.MiniGames.Bingo;

/// <summary>The crayon: stamps a cell of the player's choice, whatever its number. Time stands still until it is chosen.</summary>
public sealed class MarkNumberHint(HOHintManager manager) : HOHint(manager)
{
    public const string Path = "Items.BingoTools.MarkNumberHint";

    private Action? finish;

    private BingoGame Game => (BingoGame)hintManager!.Game;

    public override void StartHint(Action finish)
    {
        this.finish = finish;
        Game.TakeMarkNumberHint();
        Game.OnUseMarkNumberHint += Use;
        Game.PauseTimer();
    }

    private void Use()
    {
        Game.OnUseMarkNumberHint -= Use;
        var ended = finish;
        finish = null;
        ended?.Invoke();
        Game.ResumeTimer();
    }

    public override void FinishHint() { }
    public override void Dispose() => finish = null;
}

/// <summary>Stamps three free cells of each card.</summary>
public sealed class RandomNumbersHint(HOHintManager manager) : HOHint(manager)
{
    public const string Path = "Items.BingoTools.RandomNumbersHint";

    public override void StartHint(Action finish)
    {
        ((BingoGame)hintManager!.Game).UseRandomNumbersHint();
        finish();
    }

    public override void FinishHint() { }
    public override void Dispose() { }
}
