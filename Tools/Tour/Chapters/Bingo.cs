/*
 * Play goes through two rounds in the booth, the first opened with the crayon and the second with
 * the dice. Win plays either to its end: it stamps what Drawn finds until the game is no longer
 * active, then takes the reward, which has to happen before the booth is entered again.
 */
using Engine;
using Larkmoor;
using Larkmoor.MiniGames.Bingo;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>The prize booth: drawn numbers are stamped with the mouse, one by the crayon, and then those of four cards.</summary>
internal sealed class Bingo : Chapter
{
    internal override PreparedPlayer Who => new() { Level = 16, Items = { [MarkNumberHint.Path] = 5, [RandomNumbersHint.Path] = 5 } };

    private static BingoGame Game => (BingoGame)UniversalController.Instance.Game!;
    private static LocationModel Booth => CurrentGameState.Instance.GetModel<LocationModel>("Locations.Bingo")!;
    /// <summary>
    /// Searched anew at each use, so a cell that has been stamped, and is no longer free, drops out
    /// by itself.
    /// </summary>
    private static IEnumerable<CardCell> Drawn => Game.View.GetActiveCards().SelectMany(static card => card.GetFreeCells()).Where(static cell => Game.IsActiveNumber(cell.Number));

    protected override void Play()
    {
        Visit.Enter(Booth);
        Player.Press("the crayon", static () => Game.MainPanelViewController!.View!.GetHitElement(MarkNumberHint.Path)!.Get<Button>());
        Player.Wait(0.5f);
        See("the crayon waits");
        Player.Click(Sight.PlaceOf(Game.View.Cards[0].GetFreeCells()[0].SceneObject));
        Win("bingo");

        Booth.HOData.Points = 99_999;
        Visit.Enter(Booth);
        Player.Press("the dice", static () => Game.MainPanelViewController!.View!.GetHitElement(RandomNumbersHint.Path)!.Get<Button>());
        Player.Wait(11);
        See("four cards");
        Win("the last of four");
    }

    private void Win(string name)
    {
        var seen = false;
        while (Game.State == MiniGameState.Active)
        {
            if (Drawn.FirstOrDefault() is { } cell) Player.Click(Sight.PlaceOf(cell.SceneObject));
            else Player.Wait(0.5f);
            // One picture a round, in the middle of play: with 20 free cells on the first card the
            // loop just goes on, with 19 it takes the picture, and seen keeps it from taking
            // another.
            if (seen || Game.View.Cards[0].GetFreeCells().Count > 19) continue;
            seen = true;
            Player.Snap("stamped numbers");
        }
        Player.Wait(0.7f);
        Player.Snap(name);
        Visit.TakeReward();
    }
}
