namespace Larkmoor.Tests;

/// <summary>A newcomer who clicks on nothing but what the golden pointer shows.</summary>
public sealed class OpeningTests() : VisitTest(player: new() { Lessons = true, Quest = "Meeting_PineCharm" })
{
    private string refused = "";

    private static SceneObject? Shown => TutorialArrow.Windows.Keys.FirstOrDefault(static thing => thing.Exists);
    private static string Stage => TutorialController.FirstUncompleted()?.Name ?? "";

    private void GoTo()
    {
        Assert.True(InstancesManager.LevelsManager!.GoTo("Map"));
        Arrive("Map");
    }

    /// <summary>Clicks as a newcomer would, until a stage is done. Where the town itself points, the place is clicked on.</summary>
    private void FollowUntil(Func<bool> done, List<string>? stages = null)
    {
        for (var i = 0; i < 200 && !done(); i++)
        {
            Host.Step(40);
            if (stages is not null && (stages.Count == 0 || stages[^1] != Stage)) stages.Add(Stage);
            if (LevelsManager.IsLevelLoading || done()) continue;
            if (Shown is { } thing && thing.ActiveInScene) TryTap(thing);
            else if (MapSector.OpenMenu is { HintedLocation: >= 0 and var hinted } menu) TryTap(menu.Buttons[hinted].Button!.SceneObject);
            else if (UniversalController.Instance.Game is HOGame { HOActiveObjects: [var first, ..] } && !InstancesManager.WindowsManager.IsNonInitialWindowsExist) TryTap(first.SceneObject);
            else if (InstancesManager.WindowsManager.VisibleViews.FirstOrDefault(static w => w is { InputBlockNeeded: true, IsVisible: true }) is { } window and not (QuestViewController or HOPreviewWindowController)) window.Close();
        }
        Assert.True(done(), $"{Stage}: {string.Join(", ", InstancesManager.WindowsManager.VisibleViews.Select(static w => w.SceneObject.Name))} in {Scenes.ActiveName}, at {string.Join(", ", TutorialArrow.Windows.Keys.Select(static t => t.Exists ? t.Name : "nothing"))}. {refused} energy {Player.Energy} {(InstancesManager.WindowsManager.VisibleViews.OfType<HOPreviewWindowController>().FirstOrDefault()?.enterButton?.Enabled)} {InputHelper.State}");
    }

    private void TryTap(SceneObject thing)
    {
        try { Host.Tap(thing); }
        catch (InvalidOperationException e) { refused = e.Message; }  // still moving, or covered: a player tries again
    }

    [Fact]
    public void TheGoldenPointerLeadsToTheFirstReward()
    {
        GoTo();
        var stages = new List<string>();
        FollowUntil(static () => GameController.Instance.GetQuest("Meeting_PineCharm")!.State == QuestModel.QuestState.Dismissed, stages);
        Assert.True(TutorialController.IsComplete("Tutorial7"), string.Join(", ", stages));
        Assert.False(Player.EnergyTimerPermanentlyDisabled);
    }

    [Fact]
    public void AGameThatEndsInALessonGoesOn()
    {
        GoTo();
        FollowUntil(static () => TutorialController.IsComplete("Tutorial5"));
        InstancesManager.Save(false);
        Restart();
        Load();
        GoTo();
        FollowUntil(static () => GameController.Instance.GetQuest("Meeting_PineCharm")!.State == QuestModel.QuestState.Dismissed);
    }
}

public sealed class LessonTests() : VisitTest(player: new() { Level = 4, Lessons = true })
{
    /// <summary>Their save is older than the lessons.</summary>
    [Fact]
    public void WhoHasPlayedBeforeNeedsNoOpening()
    {
        Enter();
        Host.Step(120);
        Assert.True(TutorialController.IsComplete("TargetTutorialMemoryCards1"));
        Assert.False(Player.EnergyTimerPermanentlyDisabled);
        Assert.DoesNotContain(InstancesManager.WindowsManager.VisibleViews, static w => w is LessonBubble && TutorialController.GetActive() is { Name: "Tutorial2_0" });
    }

    [Fact]
    public void UnknownStagesAreIncomplete()
    {
        Assert.False(TutorialController.IsComplete("Nothing"));
        TutorialController.MakeComplete("Nothing");
        TutorialController.Finish("Nothing");
        TutorialController.ResolveAll();
        Assert.True(TutorialController.IsAllComplete());
        Assert.Null(TutorialController.FirstUncompleted());
    }
}
