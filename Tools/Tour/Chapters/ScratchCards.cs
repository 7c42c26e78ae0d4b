using System.Numerics;
using Engine;
using Larkmoor;
using Larkmoor.Economy;
using Larkmoor.MiniGames.ScratchCard;
using Larkmoor.Models;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>Cards are scratched with the mouse: one that wins, one that loses, and one that is left.</summary>
internal sealed class ScratchCards : Chapter
{
    private const string Penny = "Items.ScratchCards.PennyCard";

    internal override PreparedPlayer Who => new() { Level = 16, Items = { [Penny] = 5 } };

    private static ScratchCardView? Card => Sight.Window<ScratchCardView>();

    protected override void Play()
    {
        var card = CurrentGameState.Instance.GetModel<ScratchCardItemModel>(Penny)!;
        Scratch(card, 0, "a prize");
        Until("the prize", static () => Sight.Window<BoughtWindowViewController>() is not null);
        Player.Wait(1);
        Player.Snap("won");
        Player.Press<BoughtWindowViewController>(nameof(BoughtWindowViewController.Close));
        Until("the town", static () => Card is null);

        Scratch(card, 3, "a blank");
        Player.Wait(2.5f);
        Player.Snap("lost");
        Player.Press<ScratchCardView>(nameof(ScratchCardView.OnCloseClick));
        Until("the town", static () => Card is null);
    }

    private void Scratch(ScratchCardItemModel card, int play, string name)
    {
        card.PlayCountData = play;
        card.Use();
        Until("the card", static () => Card is not null && Sight.Calm);
        See($"{name}, hidden");
        foreach (var cell in Card!.Cells)
        {
            if (Card.Game!.State != ScratchCardGame.MiniGameState.Active) break;
            var at = Sight.PlaceOf(cell.SceneObject);
            Player.DragAlong([at + new Vector2(-60, -20), at + new Vector2(-20, 25), at + new Vector2(20, -25), at + new Vector2(60, 20)]);
            Player.Wait(0.3f);
            Player.Snap($"{name}, scratched");
        }
    }
}
