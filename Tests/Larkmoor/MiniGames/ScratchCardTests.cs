/*
 * Plays scratch cards in their window and follows three values: the coins, the cards held and the
 * card's place in its cycle. Play sets that place, uses a card and taps fields until the game is
 * won or lost; other tests use the card themselves to stop halfway. The last test needs no window
 * and checks the order of fields that decides a game in advance.
 */
using Larkmoor.BackEnd;
using Larkmoor.MiniGames.ScratchCard;
using Larkmoor.Prepared;

namespace Larkmoor.Tests;

/// <summary>Scratch cards over the town, with the game's own ticket and prizes.</summary>
public sealed class ScratchCardTests() : VisitTest(player: new PreparedPlayer { Level = 16, Coins = 1000, Items = { [Penny] = 5 } })
{
    private const string Penny = "Items.ScratchCards.PennyCard";

    private static ScratchCardItemModel Model => CurrentGameState.Instance.GetModel<ScratchCardItemModel>(Penny)!;
    // Null while no card is on show, so the tests use it to wait for both opening and closing.
    private static ScratchCardView? Window => InstancesManager.WindowsManager.VisibleViews.OfType<ScratchCardView>().FirstOrDefault();

    /// <summary>Opens the card at an entry of its cycle, and clicks fields until it is decided.</summary>
    private ScratchCardView Play(int entry)
    {
        // Has to be set before the card is used. In these tests entry 1 wins 15 coins and entry 3
        // is a blank.
        Model.PlayCountData = entry;
        Model.Use();
        Assert.True(Host.StepUntil(static () => Window is { Game: not null }, 300));
        Host.Step(60);
        var window = Window!;
        foreach (var cell in window.Cells)
        {
            // Checked before each tap, so fields left over when the game is decided are not
            // touched.
            if (window.Game!.State != ScratchCardGame.MiniGameState.Active) break;
            Host.Tap(cell.SceneObject);
        }
        return window;
    }

    // The coins are compared twice: right after the winning tap, and again after the prize window
    // has closed, when they must not have risen further. One card is gone and the cycle has moved
    // from 1 to 2.
    [Fact]
    public void APrizeIsPaidOnceAndBeforeItIsShown()
    {
        var before = PlayerController.Instance.CountOf("Items.Resources.Coins");
        var window = Play(1);
        Assert.Equal(ScratchCardGame.MiniGameState.GameWin, window.Game!.State);
        Assert.Equal(before + 15, PlayerController.Instance.CountOf("Items.Resources.Coins"));
        window.OnBackButton();
        Assert.True(Host.StepUntil(static () => BoughtWindowViewController.Instance is not null, 300));
        BoughtWindowViewController.Instance!.Close();
        Assert.True(Host.StepUntil(static () => Window is null, 300));
        Assert.Equal((before + 15, 4), (PlayerController.Instance.CountOf("Items.Resources.Coins"), PlayerController.Instance.CountOf(Penny)));
        Assert.Equal(2, Model.PlayCountData);
    }

    /// <summary>The second before the prize is shown is long enough to close the game.</summary>
    [Fact]
    public void WhoeverQuitsAfterWinningHasThePrizeOnce()
    {
        var before = PlayerController.Instance.CountOf("Items.Resources.Coins");
        // Play returns straight after the deciding tap, so the game quits before the prize window
        // has come. The restart then shows what was saved.
        Play(1);
        InstancesManager.Quit();
        Restart();
        Load();
        Assert.Equal((before + 15, 4, 2), (PlayerController.Instance.CountOf("Items.Resources.Coins"), PlayerController.Instance.CountOf(Penny), Model.PlayCountData));
    }

    // Going back from an undecided card asks first. Escape keeps the card open, while agreeing
    // closes it without a prize; the card is spent and the cycle moves on all the same.
    [Fact]
    public void WhoeverLeavesACardLosesWhatItHides()
    {
        var before = PlayerController.Instance.CountOf("Items.Resources.Coins");
        Model.Use();
        Assert.True(Host.StepUntil(static () => Window is { Game: not null }, 300));
        Host.Step(60);
        // A single field cannot decide the game, as that takes at least three.
        Host.Tap(Window!.Cells[4].SceneObject);
        Window.OnBackButton();
        Host.Step(60);
        Assert.Equal("ID_Text_MessageExitScratchCard", Message);
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        Assert.NotNull(Window);
        Window!.OnBackButton();
        Host.Step(60);
        PressLeft();
        Assert.True(Host.StepUntil(static () => Window is null, 300));
        Assert.Equal((before, 4, 1), (PlayerController.Instance.CountOf("Items.Resources.Coins"), PlayerController.Instance.CountOf(Penny), Model.PlayCountData));
    }

    /// <summary>It waits until the player has seen that there is one.</summary>
    [Fact]
    public void ACardThatIsARewardOpensByItself()
    {
        const string Gem = "Items.ScratchCards.GemCard";
        Enter();
        var received = InstancesManager.WindowsManager.CreateWindow<BoughtWindowViewController>(new BoughtWindowStarter(new InventoryModel.Item(Gem, 1), ResourceAnalytics.ItemType.Quest, noDrop: true, onlyShow: false))!.View!;
        received.Show();
        Host.Step(120);
        // The reward's own window is still open here, and the card must wait for it to close.
        Assert.Null(Window);
        received.Close();
        Assert.True(Host.StepUntil(static () => Window is { Game: not null }, 900));
        // The card has been taken from the bag by the time its game is there.
        Assert.Equal(0, PlayerController.Instance.CountOf(Gem));
    }

    /// <summary>Too few prizes, or no window: the card is not spent.</summary>
    [Fact]
    public void ACardThatCannotBePlayedStaysInTheBag()
    {
        // The shortened list below is a new one, so this reference still holds the full set to put
        // back at the end.
        var items = Model.Items;
        Model.Items = [items[0], items[1]];
        Model.Use();
        Host.Step(60);
        // All five cards are still held and no window has opened.
        Assert.Equal((5, true), (PlayerController.Instance.CountOf(Penny), Window is null));
        Assert.Contains(TakeErrors(), static error => error.Contains("cannot be played"));
        Model.Items = items;
    }

    // A lost card uncovers its remaining fields by itself, and can then be left without a
    // question.
    [Fact]
    public void ABlankShowsAllAndCloses()
    {
        var window = Play(3);
        Assert.Equal(ScratchCardGame.MiniGameState.GameFail, window.Game!.State);
        Host.Step(180);
        Assert.All(window.Cells, static cell => Assert.Equal(Cell.StateType.Open, cell.State));
        // Prizes are told apart by their count alone, so this relies on the card's prizes having
        // different counts.
        Assert.All(window.Cells.GroupBy(static cell => cell.Item!.Count), static group => Assert.Equal(3, group.Count()));
        window.OnBackButton();
        Assert.True(Host.StepUntil(static () => Window is null, 300));
    }

    // MakeSequence gives the order in which fields show their items, and how many of them decide
    // the game. The order is random, hence the 500 rounds.
    [Fact]
    public void OrdersKeepTheirPromise()
    {
        for (var i = 0; i < 500; i++)
        {
            var (won, last) = ScratchCardGame.MakeSequence(true, "T", "A", "B");
            Assert.Equal(3, won.Take(last).Count(static item => item == "T"));
            // The third T is the deciding field: with T, A, T, T the game ends at 4.
            Assert.Equal("T", won[last - 1]);
            var (lost, end) = ScratchCardGame.MakeSequence(false, "T", "A", "B");
            Assert.DoesNotContain(lost.Take(4).GroupBy(static item => item), static group => group.Count() > 2);
            // Three different items lose at once, as in T, A, B. With a pair among them, as in T,
            // A, T, B, the fourth field decides.
            Assert.Equal(lost.Take(3).Distinct().Count() == 3 ? 3 : 4, end);
            Assert.Equal([3, 3, 3], new[] { "T", "A", "B" }.Select(name => lost.Count(item => item == name)));
        }
    }
}
