/*
 * Opens quest windows and lets time, items or amulets change beneath them, then checks what the
 * page shows, pays or closes. See is the common way in: it asks for a quest's window if none is
 * there, waits until it is visible and makes sure that it belongs to that quest. Time is moved
 * with TimeService.PutForward and followed by some frames, in which the game can respond. Shown
 * reads the coins from the page, to be compared with what the player really gets.
 */
namespace Larkmoor.Tests;

/// <summary>Time goes on while the player reads what somebody wants.</summary>
public sealed class OpenQuestTests() : VisitTest(player: new() { Level = 20, Coins = 5000, Items = { ["Items.Amulets.SealedLetter"] = 1, [Honey] = 1 } })
{
    private const string Soup = "Items.Drinks.FishSoup", Rope = "Items.Keys.Rope", Honey = "Items.Collection.TeaTable.HoneyPot";

    private static AmuletItemModel Letter => (AmuletItemModel)CurrentGameState.Instance.GetModel<ItemModel>("Items.Amulets.SealedLetter")!;

    // A window that is already there is used as it is, so one of another quest fails the
    // comparison instead of being replaced. The wait covers windows that are still opening or
    // queued.
    private QuestViewController See(QuestModel.QuestData quest)
    {
        if (WindowOf<QuestViewController>() is null) MainInterfaceViewController.ShowQuestWindow(quest.Name, true);
        Assert.True(Host.StepUntil(static () => WindowOf<QuestViewController>() is { State: ViewController.WindowState.Visible }, 600));
        Assert.Equal(quest, WindowOf<QuestViewController>()!.data);
        return WindowOf<QuestViewController>()!;
    }

    /// <summary>Not even on the narrowest screen.</summary>
    [Fact]
    public void WhoeverSpeaksIsSeenWithBothHands()
    {
        Enter();
        var met = new HashSet<string>();
        var cut = new List<string>();
        foreach (var known in GameController.Instance.StorylineData.Storyline)
        {
            // Passes over quests that cannot be loaded, are not visible, name no speaker or have
            // one already seen. The speaker is added last, so a quest that was ruled out before
            // does not use up its speaker's turn.
            if (GameController.Instance.QuestsStorage.GetQuest(known.Name, temporary: true) is not { Visible: true } quest || quest.SourceNPCID.Length == 0 || !met.Add(quest.SourceNPCID)) continue;
            // The window gets quest data made for this look, in the New state and with the chapter
            // of the known quest, and it is not registered in the story.
            var window = InstancesManager.WindowsManager.CreateWindow<QuestViewController>(new QuestWindowStarter(new QuestModel.QuestData(quest) { State = QuestModel.QuestState.New, QuestsChain = known.QuestsChain }))!.View!;
            window.Show();
            Host.Step(90);
            var figure = Host.Drawn.Where(part => part.Object.Transform.IsBelow(window.animationLink!.Transform)).ToList();
            Assert.NotEmpty(figure);
            // A part that begins left of 0 is cut off by the screen's edge. Such speakers are
            // gathered with their position, so one run names them together instead of stopping at
            // the first.
            if (figure.Min(static part => part.Area.X) < 0) cut.Add($"{quest.SourceNPCID} {figure.Min(static part => part.Area.X)}");
            window.Close();
            Host.Step(60);
        }
        Assert.Empty(cut);
    }

    /// <summary>Its soup is neither sold in its window nor on the card that was opened from there.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AnErrandThatRunsOutTakesItsWindowAlong(bool onTheCard)
    {
        Enter();
        Assert.True(GameController.Instance.ResetQuestState("CaptainsBargain", includeChildrens: false));
        var errand = GameController.Instance.GetQuest("CaptainsBargain")!;
        Host.Step(60);
        var window = See(errand);
        // The picture on the quest's page opens the item's card, so in this case two windows stand
        // open when the time runs out.
        if (onTheCard) Host.Tap(window.GetBelow<BuyItemConditionGUI>()!.picture!.SceneObject);
        Host.Step(60);
        Assert.Equal(onTheCard, WindowOf<ItemInfoWindowViewController>() is not null);
        var coins = Player.Coins;
        // A little more than two days, after which the errand is expected to be dismissed.
        TimeService.PutForward(TimeSpan.FromHours(48.1));
        Host.Step(90);
        Assert.Equal(QuestModel.QuestState.Dismissed, errand.State);
        // The page and the card must be gone and the window that tells of the end must have come.
        Assert.Equal((false, false, true), (window.Exists, WindowOf<ItemInfoWindowViewController>() is not null, WindowOf<QuestEndViewController>() is not null));
        // Neither window may have sold the soup on its way out.
        Assert.Equal((0, coins), (PlayerController.Instance.CountOf(Soup), Player.Coins));
    }

    // The errand runs out between Minimise and Restore, so its end is noticed on the return.
    [Fact]
    public void AnErrandThatRanOutWhileTheGameWasMinimisedIsToldOnce()
    {
        Enter();
        Assert.True(GameController.Instance.ResetQuestState("CaptainsBargain", includeChildrens: false));
        Host.Step(60);
        CloseWindows();
        var told = 0;
        // Counts windows as they are made, so one that was closed again at once is counted too.
        // The counting starts after CloseWindows, when the errand's own window is out of the way.
        WindowsManager.OnWindowCreated += window => told += window is QuestEndViewController ? 1 : 0;
        Host.Minimise();
        Host.Step(5);
        TimeService.PutForward(TimeSpan.FromHours(48.1));
        Host.Restore();
        Host.Step(120);
        CloseWindows();
        Assert.Equal(1, told);
    }

    /// <summary>Tilda's errand is about the asking, also for whoever has a honey pot.</summary>
    [Fact]
    public void AFriendCanBeAskedForWhatIsHereAlready()
    {
        Enter();
        Assert.True(GameController.Instance.ResetQuestState("CupOfSugar", includeChildrens: false));
        Host.Step(60);
        // The player starts with one honey pot. The way still has to lead from the quest's page to
        // the item's card and on to the window for asking.
        Host.Tap(See(GameController.Instance.GetQuest("CupOfSugar")!).GetBelow<AskItemConditionGUI>()!.find!.SceneObject);
        Assert.True(Host.StepUntil(static () => WindowOf<ItemInfoWindowViewController>() is { State: ViewController.WindowState.Visible }, 300));
        Host.Tap(WindowOf<ItemInfoWindowViewController>()!.AskItem!.SceneObject);
        Assert.True(Host.StepUntil(static () => WindowOf<AskItemWindow>() is not null, 600), Message);
    }

    /// <summary>The amulet for richer quests ends before the pay is taken, or after the first look at a quest that is still open.</summary>
    [Theory]
    [InlineData(true, 300)]
    [InlineData(false, 200)]
    public void AQuestPaysWhatItsFinishedPageShows(bool finished, int pay)
    {
        Enter();
        Assert.True(PlayerController.Instance.UseAmulet(Letter));
        // The quest is made by hand and starts in the state for a first registration, so that
        // Register brings it into play with a plain reward of 200 coins.
        var quest = new QuestModel.QuestData(new QuestModel("Rope") { CoinsReward = 200, CompleteConditions = [new FindItemCondition(new(Rope, 1))] }) { State = QuestModel.QuestState.WaitingForFirstRegistration };
        quest.Register();
        Host.Step(60);
        // While the amulet works, the page shows 300 for the 200 written in the quest.
        Assert.Equal(300, Shown(See(quest)));
        // This is where the cases part. A rope found now finishes the quest under the amulet, and
        // the pay stays at 300; a rope found after the amulet has ended gives 200.
        if (finished) PlayerController.Instance.Inventory.AddInventoryItem(Rope, 1, false);
        Host.Step(60);
        TimeService.PutForward(TimeSpan.FromDays(4));
        Host.Step(60);
        Assert.False(PlayerController.Instance.Modifiers.Contains(Letter));
        if (!finished)
        {
            Assert.Equal(pay, Shown(WindowOf<QuestViewController>()!));
            PlayerController.Instance.Inventory.AddInventoryItem(Rope, 1, false);
            Host.Step(60);
        }
        // The coins are noted before the tap, so the difference afterwards is the pay alone.
        var coins = Player.Coins;
        Assert.Equal(pay, Shown(See(quest)));
        Host.Tap(WindowOf<QuestViewController>()!.doneButton!.SceneObject);
        // The reward may still be flying when the window has gone, so both are awaited before the
        // coins are counted.
        Assert.True(Host.StepUntil(static () => !DropController.Instance.HasActiveDrops && WindowOf<QuestViewController>() is null, 900));
        Assert.Equal(coins + pay, Player.Coins);
    }

    /// <summary>What is missing arrives while the quest's page still waits until something else has been seen.</summary>
    [Fact]
    public void APageThatHadToWaitShowsAllThatItPays()
    {
        Enter();
        var quest = Quests.Begin("Rope", new FindItemCondition(new(Rope, 1)));
        (quest.SourceModel!.CoinsReward, quest.SourceModel.ExperienceReward, quest.SourceModel.CouponsReward, quest.SourceModel.ItemsReward) = (100, 100, 1, [new(Soup, 1)]);
        Host.Step(60);
        // The hold keeps the page from opening, which the null check below confirms. The rope then
        // arrives while the page waits, and See gives it up to 600 frames to appear.
        WindowsQueue.Instance.Hold(1);
        MainInterfaceViewController.ShowQuestWindow(quest.Name, true);
        Host.Step(5);
        Assert.Null(WindowOf<QuestViewController>());
        PlayerController.Instance.Inventory.AddInventoryItem(Rope, 1, false);
        var list = See(quest).itemsListLink!;
        // Coins, experience, coupon and soup make four cells, and each counted one must lie within
        // the visible part of the list.
        Assert.Equal((QuestModel.QuestState.Completed, 4), (quest.State, list.Items.Count(cell => list.scrollView!.Panel.Shows(cell.Transform.Position))));
    }

    /// <summary>On a slow device, too.</summary>
    [Fact]
    public void APageStandsWhereItStoodWhenItsSealsHaveFallen()
    {
        Enter();
        string[] wanted = [Rope, "Items.Keys.Ladder", "Items.Keys.Goggles"];
        foreach (var item in wanted) PlayerController.Instance.Inventory.AddInventoryItem(item, 1, false);
        // Three of the four things are already in the inventory, so three seals can fall while the
        // lamp keeps the quest open.
        var quest = Quests.Begin("Three", [.. wanted.Select(static item => new FindItemCondition(new(item, 1))), new FindItemCondition(new("Items.Keys.OilLamp", 1))]);
        Host.Step(60);
        MainInterfaceViewController.ShowQuestWindow(quest.Name, true);
        Host.Step(2);
        var page = WindowOf<QuestViewController>()!;
        var (place, shakes) = (page.Position, false);
        for (var frame = 0; frame < 30; frame++)
        {
            // Thirty frames of a fifteenth of a second make two seconds at a slow pace, with long
            // steps that could carry a movement past its end.
            Host.Step(1, 1 / 15f);
            shakes |= page.Position != place;
        }
        // The page must have moved at least once and stand exactly at its first place again, so a
        // page that never shook fails as well.
        Assert.Equal((place, true), (page.Position, shakes));
    }

    // Single fails if the page lists no coins, or lists them twice.
    private static int Shown(QuestViewController window) => window.itemsListLink!.Rewards.Single(static reward => reward.ItemName == PlayerController.CoinsResource).Count;
}
