/*
 * Checks when the resting player's arrow comes, where it stands and what sends it away. Both tests
 * switch on the fading cover and set the lessons before Enter, then begin quests so that there is
 * something to point at. Nudge looks the watcher up below the main interface at each use, so that
 * interface must exist first.
 */
namespace Larkmoor.Tests;

/// <summary>The arrow that points at a quest when the player rests.</summary>
public sealed class NudgeTests() : VisitTest(player: new() { Level = 6 })
{
    // Counted in frames, and long enough for the arrow to come once nothing disturbs the rest.
    private const int Rest = 6 * 60;

    private static QuestAppearWatcher Nudge => MainInterfaceViewController.Instance!.GetBelow<QuestAppearWatcher>()!;

    [Fact]
    public void WhoeverRestsIsPointedToTheLastNewQuest()
    {
        InstancesManager.LevelsManager!.useFading = true;  // it waits for the cover to go
        TutorialController.FindByName("NewGiftTutorial")!.IsComplete = false;  // this lesson waits until a friend sends something
        Enter();
        foreach (var name in (string[])["First", "Second", "Third"]) Quests.Begin(name, new FindItemCondition(new InventoryModel.Item("Items.Keys.Rope", 1)));
        var faces = MainInterfaceViewController.Instance!.questsList!.QuestAliases;
        faces[^1].Data!.State = QuestModel.QuestState.InProgress;  // it has been looked at
        Host.Step(Rest);
        Assert.True(Nudge.IsLaunchArrow);
        Assert.Equal(1, Nudge.Arrow!.Alpha);
        // The last quest is no longer new, so the arrow must pass it over for the one before.
        Assert.Equal(faces[^2].Transform.Position, Nudge.Transform.Position);

        Click("MainInterface", nameof(MainInterfaceViewController.OnShopClick));
        Host.Step(Rest);
        Assert.Equal((false, 0), (Nudge.IsLaunchArrow, Nudge.Arrow.Alpha));  // under a window nobody needs it
        CloseWindows();
        // Closing the window does not bring the arrow back at once; a full rest has to pass again.
        Assert.False(Nudge.IsLaunchArrow);
        Host.Step(Rest);
        Assert.True(Nudge.IsLaunchArrow);
    }

    [Fact]
    public void ALessonComesWithoutASecondArrow()
    {
        InstancesManager.LevelsManager!.useFading = true;
        TutorialController.FindByName("OptionsTutorial")!.IsComplete = false;
        Enter();
        Quests.Begin("First", new FindItemCondition(new InventoryModel.Item("Items.Keys.Rope", 1)));
        Click("MainInterface", nameof(MainInterfaceViewController.OnShopClick));
        CloseWindows();
        // The arrow must have come before the lesson does, or its withdrawal would not be tested.
        Assert.True(Host.StepUntil(static () => Nudge.IsLaunchArrow, Rest));
        Assert.True(Host.StepUntil(static () => TutorialArrow.Windows.Count > 0, 2 * Rest));
        // Leaves the arrow time to fade before its alpha is compared with 0.
        Host.Step(30);
        Assert.Equal((false, 0), (Nudge.IsLaunchArrow, Nudge.Arrow!.Alpha));
    }
}
