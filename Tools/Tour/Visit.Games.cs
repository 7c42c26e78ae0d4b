/*
 * Plays the game that is running by clicking through the player, and reads its state anew for each
 * move. WinAny picks the way to play by the type of game: tiles go in pairs until the board is
 * empty, flasks follow a solution worked out beforehand, and other games are left to Win.
 * TurnCards stands apart, as a duel is played by calling it until it returns false.
 */
using Engine;
using Larkmoor.MiniGames.Flasks;
using Larkmoor.MiniGames.Mahjong;
using Larkmoor.MiniGames.MemoryCards;

namespace Tour;

/// <content>Games that are won pair by pair, or flask by flask.</content>
internal sealed partial class Visit
{
    /// <summary>Plays whatever has begun to a happy end, and comes back to the town.</summary>
    internal void WinAny()
    {
        switch (UniversalController.Instance.Game)
        {
            case MahjongGame board:
                while (board.Layout.Tiles.Count > 0) TakeTiles();
                break;
            case FlasksGame board:
                // Solved once, from the layout as it is now, so the moves hold only in this order
                // and with no other in between.
                foreach (var (from, to) in FlasksSolver.Solve(board.Layout)!)
                {
                    TapFlask(from);
                    TapFlask(to);
                }
                break;
            default:
                Win();
                // Win has taken the reward itself.
                return;
        }
        TakeReward();
    }

    internal void TapFlask(int number)
    {
        player.Until("the flasks", static () => Sight.Calm);
        player.Click(Sight.Reach(((FlasksGame)UniversalController.Instance.Game!).FlaskVisions[number].SceneObject) ?? throw new Stuck($"Flask {number} is out of reach."));
    }

    /// <summary>Takes two equal tiles from the board.</summary>
    internal void TakeTiles()
    {
        var board = (MahjongGame)UniversalController.Instance.Game!;
        Tile? a = null, b = null;
        player.Until("two equal tiles", () =>
        {
            if (Sight.Calm && Sight.Front is not null) Read();  // there are none, so the tiles get new faces
            // Asked again on each try, since new faces make new pairs.
            board.GetHintTiles(out a, out b);
            return a is not null && board.Playable;
        });
        // The first tile is known to be hit when it is selected, the second when the pair has left
        // the layout.
        foreach (var tile in new[] { a!, b! }) player.Click("a tile", () => Sight.ReachPart(tile.Vision!.SceneObject), () => board.SelectedTile == tile || !board.Layout.Tiles.Contains(tile));
    }

    /// <summary>Turns two equal cards of a duel; false when that is over.</summary>
    internal bool TurnCards()
    {
        static MemoryCardsGame? Duel() => UniversalController.Instance.Game as MemoryCardsGame;
        static List<Card> Closed() => [.. Duel()!.Board!.Cards.Where(static card => card.State == Card.StateType.Closed)];
        player.Until("closed cards", () =>
        {
            if (Sight.Calm && Sight.Window<MemoryCardsView>() is { roundsView: { SceneObject.Active: true, Alpha: 1 } } rest) player.Press(rest, nameof(rest.OnNextRoundClicked));
            // An odd number, such as 7, means that a pair is half turned; none at all, that the
            // next round is still to come.
            return Duel() is not { State: MiniGameState.Active } || Duel() is { InAnimation: false, Playable: true, Board.State: Board.StateType.Idle } && Closed().Count > 0 && Closed().Count % 2 == 0;
        });
        // The wait ends as well when the duel does, and then there may be no board to read.
        if (Duel() is not { State: MiniGameState.Active }) return false;
        var first = Closed()[0];
        // Relies on the first card's twin being closed too.
        foreach (var card in new[] { first, Closed().Find(card => card != first && card.Id == first.Id)! })
            player.Click("a card", () => card.SceneObject, () => !card.Exists || card.State != Card.StateType.Closed);
        return true;
    }
}
