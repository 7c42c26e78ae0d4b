/*
 * Buys a scratch card and then opens cards in four ways. Open sets which play a card is to be and
 * uses it; Scratch calls Open and then rubs the cells until the game is decided. Play uses these
 * for a prize, a blank and a card that is thrown away, and lastly grants a card through a reward
 * window, which opens it without Use. Card is the shared probe for the card's window, and between
 * the plays the code waits until it is null.
 */
using System.Numerics;
using Engine;
using Larkmoor;
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.MiniGames.ScratchCard;
using Larkmoor.Models;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>Cards are scratched with the mouse: one that is bought and wins, one that loses, one that is left, and one that comes as a reward.</summary>
internal sealed class ScratchCards : Chapter
{
    private const string Penny = "Items.ScratchCards.PennyCard";

    internal override PreparedPlayer Who => new() { Level = 16, Coins = 500, Items = { [Penny] = 2 } };

    /// <summary>
    /// Null while no card window is open, so the waits use it both for the opening and for the
    /// closing.
    /// </summary>
    private static ScratchCardView? Card => Sight.Window<ScratchCardView>();

    protected override void Play()
    {
        var card = CurrentGameState.Instance.GetModel<ScratchCardItemModel>(Penny)!;
        Press<MainInterfaceViewController>(nameof(MainInterfaceViewController.OnShopClick));
        var shop = Await<ShopWindowViewController>();
        Player.Press("the cards' tab", () => shop.tabs.First(static tab => tab.Type == ItemModel.ItemType.ScratchCard).Button);
        Until("the cards", () => Sight.AllIn<ShopItem>(shop).Any(static cell => cell.Item.ItemName == Penny));
        See("cards for sale");
        // The purchase is proved by the count: two cards from the prepared player and one bought
        // make 3.
        Player.Click("a penny card", () => Sight.AllIn<ShopItem>(shop).First(static cell => cell.Item.ItemName == Penny).use!.SceneObject, static () => PlayerController.Instance.CountOf(Penny) == 3);
        Close<ShopWindowViewController>();
        Scratch(card, 0, "a prize");
        Until("the prize", static () => Sight.Window<BoughtWindowViewController>() is not null);
        Player.Wait(1);
        Player.Snap("won");
        Player.Press<BoughtWindowViewController>(nameof(BoughtWindowViewController.Close));
        // The old window has to be gone first, or the wait in the next Open could be met by it.
        Until("the town", static () => Card is null);

        Scratch(card, 3, "a blank");
        Player.Wait(2.5f);
        Player.Snap("lost");
        Player.Press<ScratchCardView>(nameof(ScratchCardView.OnCloseClick));
        Until("the town", static () => Card is null);

        Open(card, 1, "a card to be left");
        // An unscratched card does not simply close: a message box asks first, and the window goes
        // only after its left button.
        Player.Press<ScratchCardView>(nameof(ScratchCardView.OnCloseClick));
        See<MessageBoxViewController>("shall it be thrown away?");
        Player.Press("yes", static () => Sight.Window<MessageBoxViewController>()!.ButtonLeft);
        Until("the town", static () => Card is null);

        InstancesManager.WindowsManager.CreateWindow<BoughtWindowViewController>(new BoughtWindowStarter(new InventoryModel.Item("Items.ScratchCards.GemCard", 1), ResourceAnalytics.ItemType.Quest, noDrop: true, onlyShow: false))!.View!.Show();
        See<BoughtWindowViewController>("a card as a reward");
        Close<BoughtWindowViewController>();
        Until("the card", static () => Card is not null && Sight.Calm);
        See("it opens by itself");
    }

    /// <summary>
    /// The play count is set before Use, so that the card opens with it: 0 is played for a prize, 3
    /// for a blank and 1 for the card that is left. The picture is taken before any cell is
    /// touched.
    /// </summary>
    private void Open(ScratchCardItemModel card, int play, string name)
    {
        card.PlayCountData = play;
        card.Use();
        Until("the card", static () => Card is not null && Sight.Calm);
        See($"{name}, hidden");
    }

    private void Scratch(ScratchCardItemModel card, int play, string name)
    {
        Open(card, play, name);
        foreach (var cell in Card!.Cells)
        {
            // The game can be decided before the last cell, and the cells that are left are then
            // not rubbed.
            if (Card.Game!.State != ScratchCardGame.MiniGameState.Active) break;
            var at = Sight.PlaceOf(cell.SceneObject);
            // A zigzag across the cell's middle, 120 wide: for a cell at (300, 200) the mouse goes
            // through (240, 180), (280, 225), (320, 175) and (360, 220).
            Player.DragAlong([at + new Vector2(-60, -20), at + new Vector2(-20, 25), at + new Vector2(20, -25), at + new Vector2(60, 20)]);
            Player.Wait(0.3f);
            Player.Snap($"{name}, scratched");
        }
    }
}
