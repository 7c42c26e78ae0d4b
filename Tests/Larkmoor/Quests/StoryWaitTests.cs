/*
 * Checks what the diary says when the story has to wait for a higher level, and that an older save
 * fits the present graph of quests. The first two tests enter the town at level 4 and dismiss the
 * visible chapter quests until none is left, because StoryWait.NextQuest stays empty while one is
 * open. The third needs no town: it reads a save and lets InitProgress complete it.
 */
namespace Larkmoor.Tests;

/// <summary>The story's own quests between two chapters.</summary>
public sealed class StoryWaitTests() : VisitTest(player: new() { Level = 4, Quest = "TheWrongWayRound" })
{
    private static GameController Game => GameController.Instance;

    [Fact]
    public void TheDiaryTellsWhatTheStoryWaitsFor()
    {
        Enter();
        Assert.Equal(("Chapter 2 begins at level 5.", ""), (StoryWait.NextChapter, StoryWait.NextQuest));
        while (Game.QuestsInProgress.Find(static quest => quest is { QuestsChain: not null, IsVisible: true }) is { } open) open.Dismiss();
        Assert.Equal("Chapter 2 begins at level 5.", StoryWait.NextQuest);
        DailyQuestsButton.OpenDiary();
        Host.Step(60);
        // The label must show the same text that StoryWait gives, so both are compared with each
        // other and not with a literal.
        Assert.Equal(StoryWait.NextQuest, InstancesManager.WindowsManager.VisibleViews.OfType<DiaryView>().Single().dailyQuestsTab!.storyLabel!.Text);
    }

    /// <summary>Six Ribbons end with the story: until then the last of them asks for nothing that a player could do.</summary>
    [Fact]
    public void AQuestThatWaitsForAChapterKeepsTheDiaryFromNothing()
    {
        Enter();
        while (Game.QuestsInProgress.Find(static quest => quest is { QuestsChain: not null, IsVisible: true }) is { } open) open.Dismiss();
        var ribbon = Game.GetQuest("RibbonHollyhockManor")!;
        // The state is set back before Register, so that the quest begins anew whatever it was
        // before.
        ribbon.State = QuestModel.QuestState.WaitingForFirstRegistration;
        ribbon.Register();
        // While the ribbon's other condition is open the player has something to do, so the diary
        // names no wait. Once that condition is completed below, only the chapter is left and the
        // text returns.
        Assert.Equal("", StoryWait.NextQuest);
        ribbon.SourceModel!.CompleteConditions.OfType<MiracleOfTheWorldBuildCondition>().Single().Completed = true;
        Assert.Equal("Chapter 2 begins at level 5.", StoryWait.NextQuest);
        MainInterfaceViewController.ShowQuestWindow(ribbon.Name, false);
        Host.Step(120);
        Assert.Contains(AllIn<ConditionGUI>(WindowOf<QuestViewController>()!), static line => line is CompleteQuestsChainConditionGUI { count.Text: "0/10" or "0 / 10" });
    }

    /// <summary>Its quests were told one after another, and a save names only the last of them.</summary>
    [Fact]
    public void AGameFromBeforeItsChapterBranchedGoesOn()
    {
        var saved = Serialization.DeSerializeFromData<StorylineData>("""{ "questsInProgress": [ { "Name": "ScribbledBook", "ParentNames": [ "TulipThief" ], "State": 3 } ] }""")!;
        // The save holds one quest, and the prebuilt graph supplies the others: those before it
        // must come out as dismissed, the one after it as unknown.
        saved.InitProgress(GameController.LoadPrebuildData<PrebuiltProgress>(LoadableResources.CGS_PrebuiltProgress)!);
        Assert.Equal(["Dismissed", "Dismissed", "Dismissed", "InProgress", "Unknown"],
            new[] { "TildaConfesses", "StarCalledHen", "TulipThief", "ScribbledBook", "CaptainCannotSwim" }.Select(name => saved.GetQuestData(name)!.State.ToString()));
    }
}
