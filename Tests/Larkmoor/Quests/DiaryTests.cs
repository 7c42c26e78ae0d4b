/*
 * Opens the diary as a player would and checks its daily tasks, its chapters and the turning of
 * its pages. Most tests begin with Open and then reach the visible book through Book, while the
 * two about the list of chapters just enter the game and ask DiaryContentProvider. Clicks take
 * effect over several frames, so the number of frames stepped after a click decides whether a page
 * has come to rest or is caught while turning. Where the storyline is exchanged, the controllers
 * are disposed first and the story is started again afterwards.
 */
using Larkmoor.DailyQuests;

namespace Larkmoor.Tests;

/// <summary>The diary, leafed through by somebody with quick fingers.</summary>
public sealed class DiaryTests() : VisitTest(player: new() { Level = 6, Quest = "Gerald", Items = { ["Items.Others.Pearl"] = 4 } })
{
    // Single fails when no diary or more than one is visible, so this may be read just while the
    // book is open. It looks the view up anew at each use, which matters after the book was closed
    // and opened again.
    private static DiaryView Book => InstancesManager.WindowsManager.VisibleViews.OfType<DiaryView>().Single();

    private void Open()
    {
        Enter();
        DailyQuestsButton.OpenDiary();
        Host.Step(60);
    }

    [Fact]
    public void ADoneTaskPaysOnceAndMakesRoom()
    {
        Open();
        var row = Book.dailyQuestsTab!.grid!.GetBelow<DailyQuestRow>()!;
        var (task, coins, done) = (row.DailyQuest!, 0, 0);
        // Counts the events and not the windows, so a second payment would show even if its window
        // were merged with the first.
        GameController.Instance.OnNotify += (_, type) => done += type == GameController.EventType.DailyTaskCompleted ? 1 : 0;
        row.OnCollectClick();  // nothing to take yet
        Assert.Equal(0, done);
        task.DailyQuestData.Counter = task.Target;
        // The counter was raised behind the row's back, so the row has to be set up again before
        // it can be collected.
        row.ReInit();
        // No frame passes between the two clicks, so the second comes before any animation of the
        // first can block it.
        for (var i = 0; i < 2; i++) row.OnCollectClick();
        Host.Step(30);
        Assert.Equal(1, done);
        foreach (var window in InstancesManager.WindowsManager.VisibleViews.OfType<BoughtWindowViewController>().ToList()) window.Close();
        Host.Step(180);
        // Five tasks without the paid one mean that another fills the list, and an alpha of 1
        // means that the row did not stay faded.
        Assert.Equal((5, false, 1f), (DailyQuestController.Instance.Quests.Count, DailyQuestController.Instance.Quests.Contains(task), row.UIWidget!.Alpha));
    }

    /// <summary>The day may turn while the player still looks at what a task has paid.</summary>
    [Fact]
    public void APresentThatIsOpenOverTheHourChangesNothingOfTheNewDay()
    {
        Open();
        var row = Book.dailyQuestsTab!.grid!.GetBelow<DailyQuestRow>()!;
        row.DailyQuest!.DailyQuestData.Counter = row.DailyQuest.Target;
        row.ReInit();
        row.OnCollectClick();
        Host.DeviceTime += TimeSpan.FromDays(1);
        Host.Step(60);
        // The list is copied after the day has turned but before the present is closed, so the
        // last check catches whatever the closing would change.
        var today = DailyQuestController.Instance.Quests.ToList();
        foreach (var window in InstancesManager.WindowsManager.VisibleViews.OfType<BoughtWindowViewController>().ToList()) window.Close();
        Host.Step(180);
        // The grid is expected to have five children, and one is taken off to give 4, although the
        // list holds 5 tasks.
        Assert.Equal((5, 4), (today.Count, Book.dailyQuestsTab!.grid!.Transform.ChildCount - 1));
        Assert.Equal(today, DailyQuestController.Instance.Quests);
    }

    /// <summary>The amulet may end while the question is open; then it costs what it always did.</summary>
    [Theory]
    [InlineData("", 2, 0)]
    [InlineData("Items.Amulets.SweetTooth", 0, 2)]
    [InlineData("Items.Amulets.KindWord", 0, 0)]
    public void AnotherTaskIsPaidForInCrystalsPralinesOrNotAtAll(string amulet, int crystals, int pralines)
    {
        Open();
        var (player, praline) = (PlayerController.Instance, GameController.Instance.GameSettings!.GiftingResource);
        if (amulet != "") Assert.True(player.UseAmulet(CurrentGameState.Instance.GetModel<AmuletItemModel>(amulet)!));
        (Player.Crystals, var held) = (10, 5);
        // The last check compares the count with held less the price, so it relies on a player who
        // begins without this item.
        player.Inventory.AddInventoryItem(praline, held, false);
        var row = Book.dailyQuestsTab!.grid!.GetBelow<DailyQuestRow>()!;
        var old = row.DailyQuest;
        row.OnUpdateClick();
        Host.Step(60);
        var question = InstancesManager.WindowsManager.VisibleViews.OfType<UpdateDailyQuestWindow>().Single();
        // The window itself tells which way applies: an active free group is answered by its own
        // handler, and otherwise the buy button is tapped.
        if (question.freeGroup!.Active) question.OnFreeClick();
        else Host.Tap(question.buyButton!.SceneObject);
        Host.Step(60);
        // The exchange window is not required here, so the same steps serve the cases with and
        // without it.
        if (InstancesManager.WindowsManager.VisibleViews.OfType<ItemsChangeViewController>().FirstOrDefault() is { } exchange)
        {
            Assert.False(exchange.gain!.Active);  // no thing comes for the pralines
            exchange.OnChangeButtonClick();
        }
        Host.Step(180);
        // From 10 crystals and 5 pralines the three cases must leave 8 and 5, 10 and 3, and 10 and
        // 5.
        Assert.Equal((10 - crystals, held - pralines), (Player.Crystals, player.CountOf(praline)));
        Assert.NotSame(old, row.DailyQuest);
    }

    /// <summary>Another player's book has other chapters.</summary>
    [Fact]
    public void TheChaptersAreThoseOfTheGameThatIsPlayed()
    {
        Enter();
        var lived = DiaryContentProvider.Instance.GetHeadingsList().Count;
        Assert.Equal(1, lived);
        // The stored storyline is exchanged between the disposal and InitStoryline, so that the
        // story starts from the new data and not from controllers that still hold the old.
        LogicControllersList.DisposeAll();
        CurrentGameState.Instance.GenericDataStorage[StorylineData.DataTypeName] = StorylineData.Before(GameController.LoadPrebuildData<PrebuiltProgress>(LoadableResources.CGS_PrebuiltProgress)!, "");
        GameController.Instance.InitStoryline();
        // More headings than the one counted before show that the provider does not hold on to its
        // first list.
        Assert.True(DiaryContentProvider.Instance.GetHeadingsList().Count > lived);
    }

    /// <summary>What the quests had hidden there has long been found.</summary>
    [Fact]
    public void AChapterThatIsFirstLookedAtLaterShowsTheRoomInWhichItSought()
    {
        Enter();
        LogicControllersList.DisposeAll();
        CurrentGameState.Instance.GenericDataStorage[StorylineData.DataTypeName] = StorylineData.Before(GameController.LoadPrebuildData<PrebuiltProgress>(LoadableResources.CGS_PrebuiltProgress)!, "");
        GameController.Instance.InitStoryline();
        var chapters = DiaryContentProvider.Instance.GetHeadingsList();
        // Names serve as keys, so two chapters of the same name would fail here, and a seeker that
        // is not among the headings fails at the lookup below.
        var shown = chapters.ToDictionary(static chapter => chapter.Name, static chapter => DiaryContentProvider.GetRoomForQuestChain(chapter));
        string[] seekers = ["Arrival", "UsualSuspects", "FourMinutes", "ReturnToSender", "TownThatHid", "EverybodyWasSeven", "DoorBehindGardening", "ReadyOrNot"];
        // OfType drops a chapter without a room and Distinct merges those that share one, so the
        // count reaches 8 just when the eight chapters have eight different rooms.
        Assert.Equal(seekers.Length, seekers.Select(chapter => shown[chapter]).OfType<string>().Distinct().Count());
    }

    /// <summary>A quest is done while its chapter is read, and the next one begins.</summary>
    [Fact]
    public void TheOpenChapterTellsWhatHasJustHappened()
    {
        Open();
        Click("Diary", nameof(DiaryView.OpenLastHeading));
        Host.Step(60);
        var (game, quest) = (GameController.Instance, GameController.Instance.GetQuest("Gerald")!);
        Assert.Contains(quest.Name, Onward());
        foreach (var condition in quest.SourceModel!.CompleteConditions.OfType<BasicQuestCondition>()) condition.Completed = true;
        game.Notify(null, GameController.EventType.None);
        Host.Step(120);
        // Finishing the quest may put several windows over the book. Escape is pressed until the
        // diary is the first view that blocks input; should it be closed as well and no such view
        // remain, First fails instead of looping on.
        while (InstancesManager.WindowsManager.VisibleViews.First(static view => view.InputBlockNeeded) is not DiaryView)
        {
            Host.Press(KeyCode.Escape);
            Host.Step(90);
        }
        Assert.Equal(QuestModel.QuestState.Dismissed, quest.State);
        // The expected names come from the game's own quests in progress, limited to visible ones
        // of the same chapter. Both sides are sorted because the order of the stages is not what
        // is tested.
        var next = game.QuestsInProgress.Where(other => other.IsVisible && other.QuestsChain == quest.QuestsChain).Select(static other => other.Name).ToList();
        Assert.Equal(next.Order(), Onward().Order());

        // Gives the quest names of the stages whose onward button is active, taken from the scene
        // object's name without its first three characters.
        static IEnumerable<string> Onward() =>
            AllIn<DiaryStage>(Book.stageTab!.diaryStagesScrollView!).Where(static stage => stage.onwardButton!.Active).Select(static stage => stage.SceneObject.Name[3..]);
    }

    /// <summary>A chapter has ended since the book was looked at.</summary>
    [Fact]
    public void TheStoryOpensWhereItIsNow()
    {
        Open();
        Book.Close();
        Host.Step(60);
        // Dismissing a quest can bring the next one of the chapter into progress, so the search is
        // repeated until it finds none, and the chapter is then checked to be complete.
        var chapter = GameController.Instance.GetQuest("Gerald")!.QuestsChain!;
        while (GameController.Instance.QuestsInProgress.Find(quest => quest.QuestsChain == chapter) is { } quest) quest.Dismiss();
        Assert.True(chapter.IsCompleted());
        Host.Step(120);
        CloseWindows();
        DailyQuestsButton.OpenDiary();
        Leaf(nameof(DiaryView.OpenLastHeading));
        Assert.NotEqual(DiaryHeading.TitleOf(chapter), Book.stageTab!.titleLabel!.Text);
    }

    // The turn to the left is given 5 frames instead of 120, so the daily tasks are opened in the
    // middle of it. After coming back and turning right, both empty pages must be active; a
    // leftover of the broken turn would disturb that.
    [Fact]
    public void APageThatWasLeftWhileItTurnedDoesNotComeBack()
    {
        Open();
        Leaf(nameof(DiaryView.OpenLastHeading));
        Leaf(nameof(DiaryStageTab.OnRightControlClick));
        Leaf(nameof(DiaryStageTab.OnLeftControlClick), 5);
        Leaf(nameof(DiaryView.OnDailyQuestsClick));
        Leaf(nameof(DiaryView.OpenLastHeading));
        Leaf(nameof(DiaryStageTab.OnRightControlClick));
        Assert.Equal((true, true), (Book.stageTab!.emptyTabLeft!.Active, Book.stageTab.emptyTabRight!.Active));
    }

    // The default of 120 frames lets a page come to rest, and a smaller number leaves it while it
    // still turns.
    private void Leaf(string way, int frames = 120)
    {
        Click("Diary", way);
        Host.Step(frames);
    }

    // Two hundred clicks fall at random moments, and afterwards one whole page must remain.
    [Fact]
    public void AnyOrderOfPagesLeavesAWholeOne()
    {
        Open();
        // The fixed seed gives the same clicks and pauses in each run, so a failure can be
        // repeated.
        var chance = new Random(3);
        Action[] clicks =
        [
            Book.OnTableOfContentsClick, Book.OnDailyQuestsClick, Book.OpenLastHeading, () => Book.OpenHeading(0),
            () => { if (Book.stageTab!.leftButton!.ActiveInScene) Book.stageTab.OnLeftControlClick(); },
            () => { if (Book.stageTab!.rightButton!.ActiveInScene) Book.stageTab.OnRightControlClick(); },
        ];
        for (var i = 0; i < 200; i++)
        {
            clicks[chance.Next(clicks.Length)]();
            // The pause is 0 to 39 frames, and at 0 the next click falls into the same frame.
            Host.Step(chance.Next(40));
        }
        Host.Step(120);
        // The order must match the numbers of CurrentTab: 0 for the contents, 1 for the chapter, 2
        // for the daily tasks. Single also fails when two pages are active or none is.
        SceneObject[] pages = [Book.diaryTableOfContentsTab!.SceneObject, Book.stageTab!.SceneObject, Book.dailyQuestsTab!.SceneObject];
        Assert.True(Assert.Single(pages, static page => page.Active) == pages[Book.CurrentTab]);
    }
}
