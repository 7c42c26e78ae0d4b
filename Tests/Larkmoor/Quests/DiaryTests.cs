using Larkmoor.DailyQuests;

namespace Larkmoor.Tests;

/// <summary>The diary, leafed through by somebody with quick fingers.</summary>
public sealed class DiaryTests() : VisitTest(player: new() { Level = 6, Quest = "Gerald", Items = { ["Items.Others.Pearl"] = 4 } })
{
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
        GameController.Instance.OnNotify += (_, type) => done += type == GameController.EventType.DailyTaskCompleted ? 1 : 0;
        row.OnCollectClick();  // nothing to take yet
        Assert.Equal(0, done);
        task.DailyQuestData.Counter = task.Target;
        row.ReInit();
        for (var i = 0; i < 2; i++) row.OnCollectClick();
        Host.Step(30);
        Assert.Equal(1, done);
        foreach (var window in InstancesManager.WindowsManager.VisibleViews.OfType<BoughtWindowViewController>().ToList()) window.Close();
        Host.Step(180);
        Assert.Equal((5, false, 1f), (DailyQuestController.Instance.Quests.Count, DailyQuestController.Instance.Quests.Contains(task), row.UIWidget!.Alpha));
    }

    [Fact]
    public void AnyOrderOfPagesLeavesAWholeOne()
    {
        Open();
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
            Host.Step(chance.Next(40));
        }
        Host.Step(120);
        SceneObject[] pages = [Book.diaryTableOfContentsTab!.SceneObject, Book.stageTab!.SceneObject, Book.dailyQuestsTab!.SceneObject];
        Assert.True(Assert.Single(pages, static page => page.Active) == pages[Book.CurrentTab]);
    }
}
