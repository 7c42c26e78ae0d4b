/*
 * Plays one scratch card from draw to prize. The constructor draws the result, lays out nine
 * prizes in sequence and saves; fields then receive them in the order in which they are scratched.
 * StartScratch, FinishScratch and CountCell follow one field at a time through activeCell. After
 * sequenceEnd fields the state changes, a win is paid, the other fields open, and a second later
 * the prize or the fail message appears.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.MiniGames.ScratchCard;

/// <summary>
/// Three equal prizes among the first fields win. All is decided when the card opens: whichever field is scratched next shows the next prize.
/// </summary>
public sealed class ScratchCardGame : IDisposable
{
    public enum MiniGameState { Active = 0, GameWin = 1, GameFail = 2 }

    private const float showMessageDelay = 1;
    private const int Scratched = 4, Alike = 3, MostShuffles = 1000;

    private readonly ScratchCardItemModel scratchCardItem;
    private readonly InventoryModel.Item targetItem;
    private readonly bool isWin;
    private readonly List<InventoryModel.Item> sequence;
    private readonly int sequenceEnd;
    private ScratchCardView? view;
    private Cell? activeCell;
    private int sequenceIndex;

    public ScratchCardGame(ScratchCardView view, ScratchCardItemModel scratchCardItem)
    {
        (this.view, this.scratchCardItem) = (view, scratchCardItem);
        view.OnCellScratchStart += StartScratch;
        view.OnCellScratchFinish += FinishScratch;
        view.OnCellOpen += CountCell;
        targetItem = Draw(scratchCardItem);
        isWin = targetItem.ItemName != InventoryModel.Item.None;
        var prizes = scratchCardItem.UniqItems;
        Randomizer.RandomizeList(prizes);
        // On a loss the target is only one of three prizes to fill the fields with.
        if (!isWin) targetItem = prizes[0];
        // Removed by name and count, so that the two fillers differ from the target. The card's
        // unique items must include the drawn one and at least two more.
        prizes.Remove(prizes.First(prize => AreEqual(prize, targetItem)));
        (sequence, sequenceEnd) = MakeSequence(isWin, targetItem, prizes[0], prizes[1]);
        // Draw has advanced the play count, and saving keeps this entry spent even if the card is
        // left unplayed.
        InstancesManager.SaveSoon();
    }

    public MiniGameState State { get; private set; }

    internal static bool AreEqual(InventoryModel.Item a, InventoryModel.Item b) => (a.ItemName, a.Count) == (b.ItemName, b.Count);

    /// <summary>The next entry of the card's cycle, which goes on over all plays.</summary>
    internal static InventoryModel.Item Draw(ScratchCardItemModel card)
    {
        var count = card.Items.Count;
        var order = card.ShuffleItemsData;
        // The order is rebuilt when the number of items has changed, and for a shuffled pool also
        // at the start of each cycle: with 5 items at plays 0, 5 and 10. Play 7 takes the third
        // place of the order. A card needs at least one item, as the count is a divisor.
        if (order.Count != count || card.ShufflePool && card.PlayCountData % count == 0)
        {
            order = [.. Enumerable.Range(0, count)];
            if (card.ShufflePool) Randomizer.RandomizeList(order);
            card.ShuffleItemsData = order;
        }
        return card.Items[order[card.PlayCountData++ % count]];
    }

    /// <summary>Three of each; those that are scratched come first.</summary>
    /// <returns>Also how many are scratched.</returns>
    internal static (List<T> Sequence, int End) MakeSequence<T>(bool isWin, T target, T a, T b) where T : class
    {
        if (isWin)
        {
            List<T> won = [target, target, target, a, a, a, b, b, b];
            // The first four hold three targets and one filler and are mixed among themselves, so
            // the win always falls within them. The end is one past the last target there: 3 for
            // target, target, target, a, but 4 for target, a, target, target.
            Randomizer.RandomizeList(won, 0, Scratched);
            Randomizer.RandomizeList(won, Scratched, won.Count);
            return (won, won.FindLastIndex(Scratched - 1, item => item == target) + 1);
        }
        List<T> lost = [target, target, target, a, a, a, b, b, b];
        var shuffles = 0;
        do Randomizer.RandomizeList(lost);
        while (lost.Take(Scratched).GroupBy(static item => item).Any(static group => group.Count() >= Alike) && ++shuffles < MostShuffles);
        if (shuffles == MostShuffles) lost = [target, b, target, a, a, a, b, b, target];
        // Three different prizes leave the fourth field unable to make three alike, so the card is
        // lost after 3. With a pair among them, a fourth is scratched.
        return (lost, lost.Take(Alike).Distinct().Count() == Alike ? Alike : Scratched);
    }

    private void StartScratch(Cell cell)
    {
        if (State != MiniGameState.Active || activeCell is not null) return;
        activeCell = cell;
        cell.SetItem(sequence[sequenceIndex]);
        cell.StartScratch();
    }

    private void FinishScratch(Cell cell)
    {
        if (State == MiniGameState.Active && cell == activeCell) cell.Open();
    }

    private void CountCell(Cell cell)
    {
        // Fields opened by ShowClosedCards also arrive here, but the state is no longer Active
        // then, so they are not counted.
        if (State != MiniGameState.Active || cell != activeCell) return;
        activeCell = null;
        if (++sequenceIndex < sequenceEnd) return;
        State = isWin ? MiniGameState.GameWin : MiniGameState.GameFail;
        if (isWin)
        {
            Pay();
            view!.ShowWin();
        }
        // One prize for each closed field: after 4 scratched, the remaining 5.
        view!.ShowClosedCards(sequence[sequenceIndex..]);
        Tweens.AfterSeconds(view.SceneObject, showMessageDelay, isWin ? ShowPrize : ShowFail);
    }

    /// <summary>Gives the prize at once, so that a player who leaves before it is shown has it, too.</summary>
    private void Pay()
    {
        if (DropController.Instance.AddDrop(targetItem.ItemName, targetItem.Count) is { } drop)
        {
            drop.ResourceOrigin = ResourceAnalytics.ItemType.ScratchCard;
            DropController.Instance.ApplyDrop([drop]);
        }
        InstancesManager.SaveSoon();
    }

    private void ShowPrize()
    {
        Analytics.SendEvent("Scratchcards:Win", [("ItemName", scratchCardItem.Name), ("Reward", targetItem.ItemName), ("Count", targetItem.Count)]);
        // Pay has already given the prize, so this window only shows it.
        var prize = new BoughtWindowStarter(targetItem, ResourceAnalytics.ItemType.ScratchCard, noDrop: true, onlyShow: true);
        if (InstancesManager.WindowsManager.CreateWindow<BoughtWindowViewController>(view, prize)?.View is not { } window)
        {
            view?.Close();
            return;
        }
        window.OnHideWindow += _ => view?.Close();
        window.Show();
    }

    private void ShowFail()
    {
        Analytics.SendEvent("Scratchcards:Fail", [("ItemName", scratchCardItem.Name)]);
        view?.ShowFailMessage();
    }

    public void Dispose() => view = null;
}
