/*
 * Feeds the story with broken, odd or changed quests and checks that the rest goes on. Quests
 * reach the game in two ways: Quests.Begin puts a single one into play, while Quests.Tell takes a
 * whole line built with Asking, which StorylineData.Start then sets going. The outcome is mostly
 * read from the quest's state, where New means begun and Unknown means still waiting for a parent.
 * Other tests here look at windows, rewards and the simulated search. Enter comes first wherever
 * the running game is used.
 */
namespace Larkmoor.Tests;

/// <summary>Quests that are broken, or end in unusual ways, leave the story playable.</summary>
public sealed class QuestRuleTests : VisitTest
{
    private static GameController Game => GameController.Instance;
    /// <summary>
    /// Makes a new item at each use, so no two conditions share one.
    /// </summary>
    private static InventoryModel.Item Rope => new("Items.Keys.Rope", 1);
    private static QuestModel.QuestState StateOf(string quest) => Game.GetQuest(quest)!.State;

    /// <summary>Its task fails when the quest begins.</summary>
    [TypeTag("ThrowingTestTask")]
    public sealed class ThrowingTask : BasicQuestTask
    {
        protected override IEnumerable<string> Words => [];
        public override bool Execute() => throw new InvalidOperationException("no such room");
    }

    /// <summary>
    /// Builds a quest that waits for the named ones; with no names it can begin at once.
    /// </summary>
    private static QuestModel Asking(string name, params List<string> after) => new(name) { Parents = after, CompleteConditions = [new FindItemCondition(Rope)] };

    [Fact]
    public void AQuestWhoseTaskFailsKeepsNoneFromBeginning()
    {
        Enter();
        var first = Quests.Begin("First", false, new FindItemCondition(Rope));
        Assert.Equal(QuestModel.QuestState.New, first.State);
        var failing = new QuestModel.QuestData(new QuestModel("Failing") { CompleteConditions = [new FindItemCondition(Rope)], StartTasks = [new ThrowingTask()] }) { State = QuestModel.QuestState.WaitingForFirstRegistration };
        failing.Register();
        TakeErrors();
        // A quest begun after the failure must still reach New, just as the one before it did.
        Assert.Equal(QuestModel.QuestState.New, Quests.Begin("Second", false, new FindItemCondition(Rope)).State);
    }

    /// <summary>With a damaged table the story waits, and goes on with a sound one.</summary>
    [Fact]
    public void AQuestThatIsMissingInTheTableWaits()
    {
        Enter();
        Quests.Tell(Asking("A"), Asking("B", "A"));
        // The entry is kept as it was, so that the same one can be put back once the story has
        // started without it.
        Game.QuestsStorage.QuestsTable.Remove("A", out var kept);
        Game.StorylineData.Start();
        TakeErrors();
        Assert.False(Game.GetQuest("A")!.IsCompleted);
        Game.QuestsStorage.QuestsTable["A"] = kept!;
        Game.GetQuest("A")!.Register();
        // A begins as soon as its entry is back, and B stays Unknown because its parent has begun
        // but is not done.
        Assert.Equal((QuestModel.QuestState.New, QuestModel.QuestState.Unknown), (StateOf("A"), StateOf("B")));
    }

    /// <summary>
    /// With no quests there is nothing to divide by, and both kinds of progress must come out as 0.
    /// </summary>
    [Fact]
    public void AChapterWithoutQuestsIsNeverComplete()
    {
        var chain = new QuestsChainModel();
        Assert.Equal((0f, 0f, false), (chain.GetProgress(), chain.GetPrevProgress(), chain.IsCompleted()));
    }

    /// <summary>
    /// The first name is a real .NET type that is no quest condition, and the second does not
    /// exist. Both must give no quest at all, not one that lacks its condition.
    /// </summary>
    [Theory]
    [InlineData("System.Diagnostics.Process, System.Diagnostics.Process")]
    [InlineData("NoSuchCondition, Larkmoor")]
    public void OnlyKnownKindsAreMade(string type)
    {
        Enter();
        // With two dollar signs a single brace is plain JSON, and just the doubled ones take in
        // the type.
        var text = $$"""{ "name": "Odd", "CompleteConditions": [ { "$type": "{{type}}" } ] }""";
        // The table holds compressed UTF-8 text, so the odd quest is packed the same way and takes
        // the usual path through GetQuest.
        Game.QuestsStorage.QuestsTable["Odd"] = Zlib.Compress(System.Text.Encoding.UTF8.GetBytes(text));
        Assert.Null(Game.QuestsStorage.GetQuest("Odd", temporary: true));
        TakeErrors();
    }

    /// <summary>
    /// The condition's own Completed flag tells whether the link was accepted: a file address
    /// leaves it false and a web address sets it.
    /// </summary>
    [Theory]
    [InlineData("file:///x", false)]
    [InlineData("https://example.org", true)]
    public void OnlyPagesOfTheWebAreOpened(string link, bool opens)
    {
        Enter();
        var condition = new OpenWebLinkCondition { Link = link };
        var quest = Quests.Begin("Page", condition);
        Host.Step(60);
        InstancesManager.WindowsManager.CreateWindow(new QuestWindowStarter(quest))!.View!.Show();
        Host.Step(60);
        InstancesManager.WindowsManager.VisibleViews.OfType<QuestViewController>().First().GetBelow<OpenWebLinkConditionGUI>()!.OpenLink();
        Host.Step(10);
        Assert.Equal(opens, condition.Completed);
        // Errors are expected for the refused link alone.
        if (!opens) TakeErrors();
    }

    /// <summary>A window that covers the town holds quests back; one that is only kept for later does not.</summary>
    [Fact]
    public void AQuestsWindowComesOnceTheTownIsInView()
    {
        Enter();
        var cover = (LMViewController)InstancesManager.WindowsManager.CreateWindow(new ShopWindowStarter())!.View!;
        // Closing then leaves the window in existence, which the second half of the test needs.
        cover.DestroyOnClose = false;
        cover.Show();
        Host.Step(60);
        // The first quest's window is asked for while this is set, and it must stay out of sight
        // until the cover closes.
        cover.turnOffMap = true;
        var first = Open("First");
        Host.Step(60);
        Assert.False(first.IsVisible);
        cover.Close();
        Assert.True(Host.StepUntil(() => first.State == ViewController.WindowState.Visible, 300));
        first.Close();
        Host.Step(60);
        // The cover is closed but still exists, so the second window shows that a kept one holds
        // nothing back.
        Assert.True(cover.Exists);
        var second = Open("Second");
        Assert.True(Host.StepUntil(() => second.State == ViewController.WindowState.Visible, 60));

        // Returns the view right after Show, when it need not be visible yet; the callers wait for
        // that themselves.
        static ViewController Open(string name)
        {
            var window = InstancesManager.WindowsManager.CreateWindow(new QuestWindowStarter(Quests.Begin(name, new FindItemCondition(Rope))))!.View!;
            window.Show();
            return window;
        }
    }

    /// <summary>
    /// An empty list names no language, and Init must still succeed.
    /// </summary>
    [Fact]
    public void ALanguageThatIsNotListedIsNoObstacle() => Assert.True(new BlockByLocaleCondition { availableLocales = [] }.Init());

    /// <summary>The search for a thing ends, and tells why it was in vain.</summary>
    [Theory]
    [InlineData(true, "locked by items")]
    [InlineData(false, "did not come in 200 searches")]
    public void WhatCannotBeFoundIsGivenUp(bool locked, string why)
    {
        Enter();
        // Takes a room of the HO type for level 1 without lock levels, so that nothing but the
        // causes set up below stands in the way of the thing.
        var (thing, room) = (CurrentGameState.Instance.GetModel<ItemModel>("Items.Story.Whisk")!, Map.Locations.First(static place => place is { GameType: GameType.HO, NeededLevel: 1, LockLevels: [] }));
        Game.AddItemToHistory(thing);
        // At 0 percent the thing lies in the room but is not expected to come, so the unlocked
        // case runs through its 200 searches. The locked case is given up for the lock.
        room.LocationData.ContainingItems.Add(new(thing, 1) { TriesPercentage = 0 });
        if (locked) room.LocationData.AddItemNeeded(new(thing, 1));  // its key lies behind its own lock
        var context = new SimulationContext("Whisk");
        GameController.IsSimulation = true;
        // The flag is static and would outlast the test, so it is reset even if the assertion
        // fails.
        try { Assert.False(new ItemSearch(context).SimulateFindItem(new(thing, 1))); }
        finally { GameController.IsSimulation = false; }
        Assert.Contains(why, context.DebugLog);
    }

    /// <summary>The room changes its mode while it is played; the quest's own stays as it was written.</summary>
    [Fact]
    public void AForcedKindOfSearchIsACopy()
    {
        Enter();
        var task = new SetHOModeTask { LocationPath = "Locations.ReadingRoom", HOMode = new() { sceneModifiers = [SceneAndGUIModifier.SceneModifier.HOClassicGame, SceneAndGUIModifier.SceneModifier.HOMirrorGame], guiModifiers = [SceneAndGUIModifier.GUIModifier.TextMode] } };
        var room = CurrentGameState.Instance.GetModel<LocationModel>(task.LocationPath)!.HOData;
        Assert.True(task.Execute());
        // Empties the list that the room now uses. If the task had handed over its own list, the
        // second Execute would bring an empty one and the mirror mode would be gone.
        room.CurrentMode!.sceneModifiers.Clear();
        Assert.True(task.Execute());
        Assert.Contains(SceneAndGUIModifier.SceneModifier.HOMirrorGame, room.CurrentMode!.sceneModifiers);
    }

    /// <summary>
    /// The first call takes the prize and returns true; the second, for the same chapter, must
    /// return false.
    /// </summary>
    [Fact]
    public void AChapterPaysItsPresentOnce()
    {
        Enter();
        var chain = Game.GetChain("Arrival")!;
        Assert.True(Game.StorylineData.TakePrize(chain));
        Assert.False(Game.StorylineData.TakePrize(chain));
    }

    /// <summary>What a later version adds or takes away leaves the way that the player has come.</summary>
    [Fact]
    public void TheStoryMayChangeUnderASave()
    {
        Enter();
        Quests.Tell(Asking("A"), Asking("B", "A"), Asking("C", "B"));
        Game.StorylineData.Start();
        // With A dismissed, its child B begins, while C still waits for B.
        Game.GetQuest("A")!.Dismiss();
        Assert.Equal(QuestModel.QuestState.New, StateOf("B"));
        // The new line runs from A through New to C. A keeps its Dismissed state from before, so
        // New begins at once, and C now waits for New.
        Quests.Tell(Asking("A"), Asking("New", "A"), Asking("C", "New"));  // B has gone
        Game.StorylineData.Start();
        Assert.Equal((QuestModel.QuestState.Dismissed, QuestModel.QuestState.New, QuestModel.QuestState.Unknown), (StateOf("A"), StateOf("New"), StateOf("C")));
    }
}
