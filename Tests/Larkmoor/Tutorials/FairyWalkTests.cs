namespace Larkmoor.Tests;

public sealed class FairyWalkTests() : LedTest(new() { Lessons = true, Quest = "captain_Flower" })
{
    /// <summary>She comes from the edge of the first view to its middle, where the fountain is, and stays there.</summary>
    [Fact]
    public void TheFirstFairyWalksIntoTheSquare()
    {
        GoTo();
        var square = Camera.Transform.Position.ToVector2();
        Assert.True(Host.StepUntil(static () => Fairy is not null, 3000));
        Host.Step(5);
        Assert.True(Away() > 300, $"She begins {Away():0} from the middle");
        Host.Step(60 * 60);
        Assert.True(Away() < 200, $"After a minute she is {Away():0} from the middle");
        Host.Step(60 * 60);
        Assert.True(Away() < 200, $"After another she is {Away():0} from the middle");

        float Away() => Vector2.Distance(Fairy!.Transform.Position.ToVector2(), square);
    }

    /// <summary>The captain's list is followed from above, and nothing on it is forbidden. Who goes to her without the tonic is led to it there.</summary>
    [Fact]
    public void TheTonicIsBoughtBeforeTheDuelOneWayOrTheOther()
    {
        var said = new List<string>();
        GoTo();
        Assert.True(Host.StepUntil(static () => Front is QuestViewController { State: ViewController.WindowState.Visible } && Shown is not null, 3000));
        Assert.NotNull(Shown!.GetUpwards<FindItemConditionGUI>());
        Assert.True(TryTap(Front!.GetBelow<KillMonsterConditionGUI>()!.find!.SceneObject), "The way to her is blocked");
        FollowUntil(static () => UniversalController.Instance.HasLaunched, () =>
        {
            if (TutorialMessage.CurrentWindow is not { IsVisible: true } message || said.Contains(message.StringID)) return;
            said.Add(message.StringID);
            LessonView.AssertNothingIsHidden(Host, static () => Front is ItemInfoWindowViewController ? [InstancesManager.WindowsManager.VisibleViews.OfType<ResourcesPadViewController>().First().coinsLabel!.SceneObject] : []);
        });
        Assert.Equal(["Tutorial21", "Tutorial22", "Tutorial22_1", "Tutorial23"], said.Select(static id => TutorialController.Tutorials.Find(stage => stage.MessageID == id)!.Name));
    }

    private static Monster? Fairy => Map.Monsters.Find(static monster => monster.Data?.NPCPath == "NPC.Enemies.Fairy.Fairy_Moss");
}
