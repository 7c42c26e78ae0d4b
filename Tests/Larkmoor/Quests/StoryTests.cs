namespace Larkmoor.Tests;

/// <summary>The story as it is told, played in the town.</summary>
public sealed class StoryTests() : VisitTest(player: new() { Quest = "Meeting_PineCharm" })
{
    private static GameController Game => GameController.Instance;
    private static QuestViewController? Window => InstancesManager.WindowsManager.VisibleViews.OfType<QuestViewController>().FirstOrDefault(static w => w.State == ViewController.WindowState.Visible);

    [Fact]
    public void ANewcomerIsGreetedAndSentToTheStation()
    {
        Enter();
        Assert.Equal(["Meeting_PineCharm"], Game.QuestsInProgress.Where(static q => q.IsVisible).Select(static q => q.Name));
        MainInterfaceViewController.Instance!.OnPlayButtonClick();
        Assert.True(Host.StepUntil(static () => Window is not null, 600));
        Assert.Equal("A Town at the Edge of the Moor", Window!.CaptionLabel!.Text);
        var line = Window.GetBelow<FindItemConditionGUI>()!;
        line.FindClick();
        Assert.True(Host.StepUntil(static () => Preview?.LocationModel?.Name == "ArrivalHall", 900));
        CloseWindows();
        PlayerController.Instance.Inventory.AddInventoryItem("Items.Collection.TravelKit.PineCharm", 1, false);
        Assert.True(Host.StepUntil(static () => Window is not null, 900));
        Window!.OnDoneClicked();
        Assert.True(Host.StepUntil(static () => Window is null && Game.QuestsInProgress.Exists(static q => q.Name == "Meeting_jerrycan"), 900));
    }
}
