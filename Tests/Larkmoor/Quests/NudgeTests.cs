namespace Larkmoor.Tests;

/// <summary>The arrow that points at a quest when the player rests.</summary>
public sealed class NudgeTests : VisitTest
{
    private const int Rest = 6 * 60;

    private static QuestAppearWatcher Nudge => MainInterfaceViewController.Instance!.GetBelow<QuestAppearWatcher>()!;

    [Fact]
    public void WhoeverRestsIsPointedToTheLastNewQuest()
    {
        InstancesManager.LevelsManager!.useFading = true;  // it waits for the cover to go
        Enter();
        foreach (var name in (string[])["First", "Second", "Third"]) Quests.Begin(name, new FindItemCondition(new InventoryModel.Item("Items.Keys.Rope", 1)));
        var faces = MainInterfaceViewController.Instance!.questsList!.QuestAliases;
        faces[^1].Data!.State = QuestModel.QuestState.InProgress;  // it has been looked at
        Host.Step(Rest);
        Assert.True(Nudge.IsLaunchArrow);
        Assert.Equal(1, Nudge.Arrow!.Alpha);
        Assert.Equal(faces[^2].Transform.Position, Nudge.Transform.Position);

        Click("MainInterface", nameof(MainInterfaceViewController.OnShopClick));
        Host.Step(Rest);
        Assert.Equal((false, 0), (Nudge.IsLaunchArrow, Nudge.Arrow.Alpha));  // under a window nobody needs it
        CloseWindows();
        Assert.False(Nudge.IsLaunchArrow);
        Host.Step(Rest);
        Assert.True(Nudge.IsLaunchArrow);
    }
}
