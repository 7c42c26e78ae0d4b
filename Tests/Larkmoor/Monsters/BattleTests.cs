/*
 * Plays whole duels through the scenes, windows and taps, and checks what they cost, what they pay
 * and what remains when something goes wrong on the way. The player starts with 60 coins, 3 tonics
 * and 9 of each tool, and the expected numbers in the tests are counted from there. A test calls
 * Enter to reach the map and then Fight, or opens the monster's window itself. Turn, FindAll and
 * AwaitBoard play the cards, and Host.Step moves the game on by frames. Duel, Monster and Bag are
 * looked up at each use, because restarts and new duels replace them.
 */
using Larkmoor.MiniGames.MemoryCards;
using Larkmoor.Prepared;

namespace Larkmoor.Tests;

/// <summary>Duels with monsters, from the first card to the reward in the street.</summary>
public sealed class BattleTests() : BattleTest(new PreparedPlayer { Level = 9, Coins = 60, Monsters = [Fairy], Items = { [Tonic] = 3, [OpenPairHint.Path] = 9, [ShowAllHint.Path] = 9 } })
{
    private const string Star = "Items.Amulets.Noel";

    private static InventoryModel Bag => PlayerController.Instance.Inventory;
    private static int Kills => NPCGenerator.Instance.GetMonsterKillCount(Model).Total;

    // Insists that the tool was accepted, so a refused press fails here and not in a later count
    // of cards.
    private void Press(string tool) => Assert.Equal(HOHintLayer.ReturnType.NormalPress, Duel.HintLayer!.OnHintPress(tool));

    [Fact]
    public void AVictoryIsPaidOnceInTheStreet()
    {
        Enter();
        Fight();
        // Kept in a local, because Duel returns whatever game is current at the time.
        var duel = Duel;
        FindAll();
        // Winning fixes the drops at once, but the monster is only under attack and the victory
        // not yet counted; that happens in the street.
        Assert.Equal((Larkmoor.Map.Monster.State.UnderAttack, 0), (Monster.MonsterState, Kills));
        Assert.NotEmpty(Monster.DropList!);
        // The duel is decided already, so neither a second win nor a late defeat may change the
        // result or the reward.
        duel.GameWin(0);
        duel.GameFail(0);
        Arrive("Map");
        Assert.True(Host.StepUntil(static () => Open<BoughtWindowViewController>() is not null, 900));
        // While the reward window is open nothing has been booked, which is why a restart at this
        // point must not lose it.
        Assert.Equal((60, 0), (Player.Coins, Kills));
        Restart();  // the reward waits
        Load();
        Enter();
        // After the restart the reward may come through its window or be booked already; both are
        // accepted, since the sums below show that it came exactly once.
        Assert.True(Host.StepUntil(static () => Open<BoughtWindowViewController>() is not null, 900) || Kills == 1);
        CloseWindows();
        Host.Step(60);
        // 60 coins and a reward of 30 make 90. Had the restart paid a second time, there would be
        // 120.
        Assert.Equal((90, 1, 1, 2), (Player.Coins, Kills, Player.MonstersNum, Bag.GetInventoryItem("Items.Materials.Herbs")!.Count));
        Assert.Empty(Map.Monsters);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoIsFoughtStaysToTheEndWhateverRunsOut(bool isWon)
    {
        Enter();
        BeginErrand();
        // The monster gets a second reason to vanish: its own life ends after 3600 seconds, as the
        // errand does after an hour. LetErrandRunOut jumps two hours and so passes both in the
        // middle of the duel.
        Monster.LifeTimerLink = new Larkmoor.Frame.Timer("Life", 3600f).Start();
        Fight();
        LetErrandRunOut();
        if (isWon) FindAll();
        else
        {
            Duel.GameFail(0);
            Host.Step(60);
            Host.Press(KeyCode.Escape);
            PressLeft();
        }
        Arrive("Map");
        Host.Step(300);
        CloseWindows();
        Host.Step(60);
        // Only a victory pays and counts. In both cases the monster is gone from the map and no
        // living state is left, so its removal was put off until after the duel and not forgotten.
        Assert.Equal(isWon ? (90, 1) : (60, 0), (Player.Coins, Kills));
        Assert.Empty(Map.Monsters);
        Assert.DoesNotContain(NPCGenerator.Instance.npcData.NPCList, static state => state.IsAlive);
    }

    /// <summary>The amulet that makes it modest ends while the player thinks it over.</summary>
    [Fact]
    public void AMonsterTakesWhatItsWindowHasAskedFor()
    {
        const string Amulet = "Items.Amulets.ColdSnap";
        NPCGenerator.Instance.npcData.GetMonsterKillCount(Fairy).Total = 30;
        Enter();
        Bag.AddInventoryItem(Amulet, 1, false);
        Assert.True(CurrentGameState.Instance.GetModel<AmuletItemModel>(Amulet)!.Use());
        var window = Larkmoor.Map.Monster.ShowMonsterWindow(Model, Monster)!;
        Host.Step(60);
        Host.DeviceTime += TimeSpan.FromDays(4);
        Host.Step(60);
        // The amulet is over, since the limit is back at int.MaxValue, and opening the window has
        // not taken a tonic yet.
        Assert.Equal((3, int.MaxValue), (Bag.GetInventoryItem(Tonic)!.Count, GlobalModifiers.MonsterMaxItemsAmount));
        Host.Tap(window.attackManualButton!.SceneObject);
        Arrive("MemoryCardsGame");
        // One tonic is taken, as worked out when the window opened under the amulet's limit.
        // Reckoning anew at the click would charge a price the player never saw.
        Assert.Equal(2, Bag.GetInventoryItem(Tonic)!.Count);
    }

    [Fact]
    public void ALostDuelIsPaidForOnceAndBeginsAnew()
    {
        Enter();
        Fight();
        var health = Duel.PlayerHealth.MaxValue;
        // Each pair that does not match costs one health, so as many misses as the player has
        // health lose the duel.
        for (var i = 0; i < health; i++) Turn(pair: false);
        Assert.Equal(MiniGameState.GameFail, Duel.State);
        Assert.True(Host.StepUntil(static () => Open<BattleFailedView>() is { State: ViewController.WindowState.Visible }, 300));
        var window = Open<BattleFailedView>()!;
        // Two clicks in a row stand for an impatient player: 60 coins less 25 leave 35, and a
        // second charge would leave 10.
        window.TryAgainClicked();
        window.TryAgainClicked();
        Assert.Equal(35, Player.Coins);
        Host.Step(5);
        AwaitBoard();
        Assert.Equal((Duel.PlayerHealth.MaxValue, MiniGameState.Active), (Duel.PlayerHealth.Value, Duel.State));

        // Less than the 25 a new try costs, so the click opens the shop above the window of defeat
        // instead of starting a duel.
        Player.Coins = 3;
        Duel.GameFail(0);
        Assert.True(Host.StepUntil(static () => Open<BattleFailedView>() is { State: ViewController.WindowState.Visible }, 300));
        Open<BattleFailedView>()!.TryAgainClicked();
        Host.Step(60);
        Assert.True(Open<BattleFailedView>() is not null && InstancesManager.WindowsManager.VisibleViews.OfType<SellingViewController>().Any());
        // The new try passes through no bag: nothing is left there after a purchase that failed.
        Assert.Null(Bag.GetInventoryItem("BattleTryAgain"));

        Bag.AddInventoryItem(CurrentGameState.Instance.GetModel<ItemModel>(Star)!, 1, true);
        // Fetched again, because the first window belonged to the duel before.
        window = Open<BattleFailedView>()!;
        window.OnUseItemClicked();
        window.OnUseItemClicked();
        Host.Step(5);
        AwaitBoard();
        // The star pays in place of coins. There was just one, so the second click found nothing
        // to use, and the 3 coins are untouched.
        Assert.Equal((3, null), (Player.Coins, Bag.GetInventoryItem(Star)?.Count));
    }

    /// <summary>The shop over a lost duel closes alone, whatever is used there; Noel's Star begins the duel anew.</summary>
    [Theory]
    [InlineData("Items.Amulets.WarmPot", false)]
    [InlineData(Star, true)]
    public void TheShopOverALostDuelLeavesAWayOn(string amulet, bool begins)
    {
        Enter();
        Fight();
        // Too little for a new try, so that the button leads to the shop.
        Player.Coins = 3;
        Bag.AddInventoryItem(amulet, 1, true);
        var lost = Duel;
        lost.GameFail(0);
        Assert.True(Host.StepUntil(static () => Open<BattleFailedView>() is { State: ViewController.WindowState.Visible }, 300));
        Host.Tap(Open<BattleFailedView>()!.retryButton!.SceneObject);
        Assert.True(Host.StepUntil(static () => Open<ShopWindowViewController>() is { State: ViewController.WindowState.Visible }, 300));
        var cells = new List<ShopItem>();
        Open<ShopWindowViewController>()!.AllBelow(cells);
        cells.Find(cell => cell.Item.ItemName == amulet)!.OnUseButtonClick();
        Host.Step(60);
        Assert.Null(Open<ShopWindowViewController>());
        if (begins)
        {
            AwaitBoard();
            // A different game object shows that a new duel has begun and the lost one was not
            // revived.
            Assert.Equal((true, 3, null), (Duel != lost, Player.Coins, Bag.GetInventoryItem(amulet)));
            return;
        }
        // The other amulet closes the shop but leaves the duel lost, so the player must still be
        // able to get back to the map.
        Host.Press(KeyCode.Escape);
        PressLeft();
        Arrive("Map");
    }

    /// <summary>Between two rounds nothing can be used up.</summary>
    /// <summary>From the third victory over a kind on.</summary>
    [Theory]
    [InlineData(3, 2)]
    [InlineData(30, 3)]
    public void EachRoundHasABoardOfItsOwn(int victories, int rounds)
    {
        NPCGenerator.Instance.npcData.GetMonsterKillCount(Fairy).Total = victories;
        Enter();
        Fight();
        FindAll();
        // CurRound counts from 0, so the last of three rounds is 2. The duel is won only when the
        // boards of all rounds are cleared.
        Assert.Equal((rounds, rounds - 1, MiniGameState.GameWin), (Duel.RoundsCount, Duel.CurRound, Duel.State));
    }

    [Fact]
    public void ToolsWaitForTheNextBoard()
    {
        NPCGenerator.Instance.npcData.GetMonsterKillCount(Fairy).Total = 30;  // three rounds
        Enter();
        Fight();
        while (Duel.CurRound == 0) Turn(pair: true);
        // No one clicks for the next round, so all 300 frames fall between two boards. Both tools
        // are tried in turn, and neither may be taken from the bag, whatever the press returns.
        for (var frames = 0; frames < 300; frames++)
        {
            Duel.HintLayer!.OnHintPress(frames % 2 == 0 ? OpenPairHint.Path : ShowAllHint.Path);
            Host.Step();
        }
        Assert.True(Open<MemoryCardsView>()!.roundsView!.SceneObject.Active);
        Assert.Equal((9, 9), (Bag.GetInventoryItem(OpenPairHint.Path)!.Count, Bag.GetInventoryItem(ShowAllHint.Path)!.Count));
    }

    /// <summary>Whoever clicks as quickly as possible, and uses tools meanwhile, never leaves a card open without its partner.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void NoHasteLeavesACardBehind(int seed)
    {
        NPCGenerator.Instance.npcData.GetMonsterKillCount(Fairy).Total = 30;  // three rounds
        Enter();
        Fight();
        Assert.Equal(3, Duel.RoundsCount);
        // The seed repeats the same clicks, so a failure can be played again.
        var random = new Random(seed);
        for (var frames = 0; Duel.State == MiniGameState.Active && frames < 60_000; frames++)
        {
            // This test clicks through the rounds itself, as Deal and Turn wait for the board to
            // settle and would take away the haste.
            if (Open<MemoryCardsView>() is { roundsView: { SceneObject.Active: true, Alpha: 1 } } view) view.OnNextRoundClicked();
            if (random.Next(200) == 0) Duel.HintLayer!.OnHintPress(random.Next(2) == 0 ? OpenPairHint.Path : ShowAllHint.Path);
            if (Duel.Playable && Closed is { Count: > 0 } closed && random.Next(4) == 0)
            {
                var open = Board.Cards.FirstOrDefault(static card => card.State is Card.StateType.Open or Card.StateType.OpenAnimation);
                // Four times in five the partner of the open card is chosen. If no card is open,
                // or the partner is not closed, Find gives null and a random closed card is taken
                // instead.
                var next = random.Next(5) > 0 ? closed.Find(card => card.Id == open?.Id) : null;
                (next ?? closed[random.Next(closed.Count)]).InputSink!.OnMouseUpAsButtonFromIM();
            }
            // Filled up in every frame, so misses cannot end the duel. Only a victory does; a card
            // stuck open would let the 60,000 frames run out with the state still Active.
            Duel.PlayerHealth.Value = Duel.PlayerHealth.MaxValue;
            Host.Step();
        }
        Assert.Equal((0, MiniGameState.GameWin), (Duel.MonsterHealth.Value, Duel.State));
    }

    /// <summary>A card that was turned just before the tool is not taken for one of its pair.</summary>
    [Theory]
    [InlineData(3)]
    [InlineData(12)]
    public void ToolsComeInTheMiddleOfATurn(int frames)
    {
        Enter();
        Fight();
        Host.Tap(Closed[^1].SceneObject);
        // 3 or 12 frames are fewer than the 70 that Turn allows for two cards, so the tool meets a
        // card that was only just turned.
        Host.Step(frames);
        Press(OpenPairHint.Path);
        Host.Step(120);
        // Exactly one pair is matched and no card stays open, so the turned card was neither left
        // over nor counted as half of the tool's pair.
        Assert.Equal((2, 0, Board.StateType.Idle), (Board.Cards.Count(static card => card.State == Card.StateType.Matched), Board.Cards.Count(static card => card.State == Card.StateType.Open), Board.State));

        Host.Tap(Closed[0].SceneObject);
        Host.Step(frames / 2);
        Press(ShowAllHint.Path);
        Host.Step(60);
        Assert.Empty(Closed);
        Host.Step(200);
        // All but the matched pair are closed again, and the card turned before the tool is no
        // longer selected; otherwise the next tap would be compared with a card lying face down.
        Assert.Equal((Board.Cards.Count - 2, null, Board.StateType.Idle), (Closed.Count, Board.SelectedCard, Board.State));
    }

    [Fact]
    public void AFightThatCannotBeginCostsNothing()
    {
        Enter();
        var energy = Player.Energy;
        var window = Larkmoor.Map.Monster.ShowMonsterWindow(Model, Monster)!;
        Host.Step(60);
        var levels = InstancesManager.LevelsManager!;
        var tent = levels.GetLevel("MemoryCardsGame")!;
        // Without its level the duel cannot even be loaded, so the fight fails before anything is
        // taken.
        levels.Levels.Remove(tent);
        window.OnAttackManualButtonClick();
        Host.Step(120);
        Assert.Equal((energy, 3, "ID_Text_PreviewWindow_NotOpened"), (Player.Energy, Bag.GetInventoryItem(Tonic)!.Count, Message));
        CloseWindows();

        levels.Levels.Add(tent);
        MemoryCardsGameSettings settings = CurrentGameState.Instance.GetModel<MemoryCardsGameSettings>(MemoryCardsGameSettings.Path)!;
        // Now the scene loads, but no board has this name, so the failure comes after the payment:
        // the tonics are down to 2 in the tent and back at 3 on the map.
        settings.Levels = [new() { Layouts = ["Nowhere"] }];
        window = Larkmoor.Map.Monster.ShowMonsterWindow(Model, Monster)!;
        Host.Step(60);
        window.OnAttackManualButtonClick();
        Assert.True(Host.StepUntil(static () => Scenes.ActiveName == "MemoryCardsGame", 900));
        Assert.Equal(2, Bag.GetInventoryItem(Tonic)!.Count);
        Arrive("Map");
        Host.Step(60);
        Assert.Equal((energy, 3, "ID_Text_MessageLocationIsClosed"), (Player.Energy, Bag.GetInventoryItem(Tonic)!.Count, Message));
        // Collects the errors of both failed starts and checks that there were two in all.
        Assert.Equal(2, TakeErrors().Count);
    }

    [Fact]
    public void WhoeverClosesTheWindowInTimePaysNothing()
    {
        Enter();
        var energy = Player.Energy;
        var window = Larkmoor.Map.Monster.ShowMonsterWindow(Model, Monster)!;
        Host.Step(60);
        window.OnAttackManualButtonClick();
        // Twenty frames after the click nothing has been paid yet, so closing the window can still
        // call the attack off.
        Host.Step(20);
        window.Close();
        Host.Step(200);
        Assert.Equal((energy, 3, "Map"), (Player.Energy, Bag.GetInventoryItem(Tonic)!.Count, Scenes.ActiveName));
    }

    /// <summary>The question holds the duel, and both answers let it go.</summary>
    [Fact]
    public void TheWayOutAsksFirst()
    {
        Enter();
        Fight();
        Open<MemoryCardsView>()!.OnCloseMessageBoxShow();
        Host.Step(60);
        // Time stands still while the question is open. Escape means staying and must set the
        // clock going again, as must leaving; a scale left at 0 would freeze the map.
        Assert.Equal(0, Clock.Scale);
        Host.Press(KeyCode.Escape);
        Host.Step(60);
        Assert.Equal((1f, "MemoryCardsGame"), (Clock.Scale, Scenes.ActiveName));
        Open<MemoryCardsView>()!.OnCloseMessageBoxShow();
        PressLeft();
        Arrive("Map");
        // Leaving is no victory: the monster is idle again and can be fought anew.
        Assert.Equal((1f, Larkmoor.Map.Monster.State.Idle), (Clock.Scale, Monster.MonsterState));
    }

    /// <summary>Whoever turns cards at random loses most duels on any board.</summary>
    [Fact]
    public void ChanceSeldomWins()
    {
        // With a fixed seed and 3000 duels for each board, at most 1000 may be won. The lesson is
        // left out, as it is not meant to be hard.
        const int Duels = 3000;
        var random = new Random(1);
        var tent = Assets.Load<SceneObject>("MemoryCardsGame_scene")!.Get<MemoryCardsGameActivator>()!;
        Assert.All(tent.layouts.Where(static board => board.SceneObject.Name != "Lesson"), board =>
        {
            // Cut down to a whole number, and a duel is won only with fewer misses than that: with
            // 9 health the ninth miss loses.
            var health = (int)(board.PlayerHealthMultipler * board.MatchCount);
            Assert.InRange(Enumerable.Range(0, Duels).Count(_ => Misses(board.MatchCount) < health), 0, Duels / 3);
            Assert.True(health >= board.MatchCount * 1.5f);  // who forgets nothing misses less often than there are pairs
        });

        // Plays without memory. With p pairs left, the first card has one partner among 2p − 1
        // others, so p = 4 hits once in 7 turns and p = 1 always. On average that makes p × (p −
        // 1) misses, 12 for 4 pairs and 30 for 6.
        int Misses(int pairs)
        {
            var misses = 0;
            while (pairs > 0)
                if (random.Next(2 * pairs - 1) == 0) pairs--;
                else misses++;
            return misses;
        }
    }

    /// <summary>The design names only boards that the tent has, and deals each of them whole.</summary>
    [Fact]
    public void EveryBoardOfTheDesignCanBeDealt()
    {
        var settings = CurrentGameState.Instance.GetModel<MemoryCardsGameSettings>(MemoryCardsGameSettings.Path)!;
        var tent = Assets.Load<SceneObject>("MemoryCardsGame_scene")!.Get<MemoryCardsGameActivator>()!;
        // A layout is named by a string, so a misspelt one would show only when a duel begins, as
        // in AFightThatCannotBeginCostsNothing. Both bounds of the range are allowed.
        Assert.All(settings.Levels, level => Assert.All(level.Layouts, name =>
        {
            var board = tent.GetBoard(name);
            Assert.NotNull(board);
            Assert.InRange(board.MatchCount, 4, level.NumCards);
        }));
        Assert.Equal(6, tent.GetBoard(settings.TutorialLayout)!.MatchCount);
    }
}
