/*
 * Plays the end of a chapter's last quest in three ways and checks that its closing words are read
 * before the present's window comes, and that one present is counted. The theory completes the
 * quest by hand, then SeeTheWords checks the quest window. After that the player waits, taps the
 * done button, or saves and starts the game again. The three ways meet in the same last checks, so
 * whatever a way does must leave a present still to come or already on screen.
 */
namespace Larkmoor.Tests;

/// <summary>The last quest of a chapter is done, and its present waits.</summary>
public sealed class ChapterEndTests() : VisitTest(player: new() { Level = 5, Quest = "TheWrongWayRound" })
{
    private const string Present = "Items.Amulets.Clover";

    // A window in any other state than Visible counts as absent and gives null, so the waits below
    // end when a window is really open.
    private static T? Window<T>() where T : ViewController => InstancesManager.WindowsManager.VisibleViews.OfType<T>().FirstOrDefault(static w => w.State == ViewController.WindowState.Visible);

    public enum Way { Waiting, TakingIt, Killed }

    [Theory]
    [InlineData(Way.Waiting)]
    [InlineData(Way.TakingIt)]
    [InlineData(Way.Killed)]
    public void TheLastWordsAreReadBeforeThePresentComesOnce(Way way)
    {
        Enter();
        var quest = GameController.Instance.GetQuest("TheWrongWayRound")!;
        quest.StartMessageWasShown = true;
        foreach (var condition in quest.SourceModel!.CompleteConditions.OfType<BasicQuestCondition>()) condition.Completed = true;
        // The conditions were set directly, so this event gives the game its occasion to look at
        // them.
        GameController.Instance.Notify(null, GameController.EventType.None);
        SeeTheWords();
        switch (way)
        {
            case Way.Waiting: break;
            case Way.TakingIt:
                Host.Tap(Window<QuestViewController>()!.doneButton!.SceneObject);
                Assert.True(Host.StepUntil(static () => Window<BoughtWindowViewController>() is not null, 60));
                break;
            case Way.Killed:
                // The restarted game can know of the finished quest just what is saved here.
                // Nobody has pressed the done button yet, so the words are expected a second time.
                InstancesManager.PlayersManager.Save();
                Restart();
                Load();
                Assert.True(InstancesManager.LevelsManager!.GoTo("Map"));
                Arrive("Map");
                SeeTheWords();
                break;
        }
        Assert.True(Host.StepUntil(static () => Window<BoughtWindowViewController>() is not null, 1200));
        Window<BoughtWindowViewController>()!.Close();  // a click that was meant for what the present covers
        Host.Step(60);
        Assert.NotNull(Window<BoughtWindowViewController>());
        CloseWindows();
        // A second present would have 600 frames to turn up before the count.
        Host.Step(600);
        Assert.Equal(1, PlayerController.Instance.CountOf(Present));
    }

    private void SeeTheWords()
    {
        Assert.True(Host.StepUntil(static () => Window<QuestViewController>() is not null, 900));
        var (quest, words) = (Window<QuestViewController>()!, Window<QuestViewController>()!.message!.Text);
        Assert.Equal(LocalizationManager.GetLocalizedString(quest.data!.SourceModel!.EndTextID), words);
        // Three seconds' worth of 60 frames each must change neither the window nor its text, and
        // no present may cover them.
        Host.Step(180);
        Assert.Equal((quest, words), (Window<QuestViewController>(), quest.message!.Text));
        Assert.Null(Window<BoughtWindowViewController>());
    }
}
