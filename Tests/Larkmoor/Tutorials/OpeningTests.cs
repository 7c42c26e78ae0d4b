namespace Larkmoor.Tests;

/// <summary>A newcomer who clicks on nothing but what the golden pointer shows.</summary>
public abstract class LedTest(string quest, int level = 1) : VisitTest(player: new() { Lessons = true, Quest = quest, Level = level, Coins = 3000, Items = quest == "Meeting_Compass" ? earned : [] })
{
    /// <summary>What the quests before have paid.</summary>
    private static readonly Dictionary<string, int> earned = new[] { "Suitcase", "Newspaper", "LuggageTag", "PlatformClock" }.ToDictionary(static piece => $"Items.Collection.Arrival.{piece}", static _ => 1);

    private static string Stage => TutorialController.FirstUncompleted()?.Name ?? "";

    protected void GoTo()
    {
        Assert.True(InstancesManager.LevelsManager!.GoTo("Map"));
        Arrive("Map");
    }

    /// <summary>Clicks as a newcomer would, until a stage is done. Where the town itself points, the place is clicked on.</summary>
    protected void FollowUntil(Func<bool> done, List<string>? stages = null)
    {
        for (var i = 0; i < 200 && !done(); i++)
        {
            Host.Step(40);
            if (stages is not null && (stages.Count == 0 || stages[^1] != Stage)) stages.Add(Stage);
            if (LevelsManager.IsLevelLoading || done()) continue;
            FollowPointer();
        }
        Assert.True(done(), $"{Stage}: {string.Join(", ", InstancesManager.WindowsManager.VisibleViews.Select(static w => w.SceneObject.Name))} in {Scenes.ActiveName}, at {string.Join(", ", TutorialArrow.Windows.Keys.Select(static t => t.Exists ? t.Name : "nothing"))}. {refused} energy {Player.Energy} {InputHelper.State}");
    }

    protected static bool IsOver(string quest) => GameController.Instance.GetQuest(quest) is { State: QuestModel.QuestState.Dismissed };
}

/// <summary>The first search, its reward, and the way into the second.</summary>
public sealed class OpeningTests() : LedTest("Meeting_PineCharm")
{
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

/// <summary>An album is handed in, a drink is bought, and the fairy is met.</summary>
public sealed class AlbumAndFairyLessonTests() : LedTest("Meeting_Compass")
{
    [Fact]
    public void ThePointerLeadsFromTheAlbumIntoTheBattle()
    {
        GoTo();
        FollowUntil(static () => IsOver("Meeting_Compass"));
        Player.Experience = Math.Max(Player.Experience, Player.Settings!.GetXPForLevel(2));  // the searches between were not played
        FollowUntil(static () => TutorialController.IsComplete("Tutorial21"));
        Assert.True(Host.StepUntil(static () => TutorialMessage.CurrentWindow is LessonBubble { IsVisible: true }, 1200));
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

    /// <summary>Once, and then never again.</summary>
    [Fact]
    public void ABoothExplainsItselfAtTheFirstVisit()
    {
        Enter();
        var booth = Map.Locations.First(static place => place.MiniGameType == MiniGameType.Mahjong);
        UniversalController.Instance.MountLocationAndSectorModelByLocationModel(booth);
        Assert.True(UniversalController.Instance.LaunchScene(false));
        Assert.True(Host.StepUntil(static () => TutorialMessage.CurrentWindow is LessonBubble { IsVisible: true }, 3000));
        Assert.True(Host.StepUntil(static () => TutorialController.IsComplete("TargetTutorialMahjong1"), 1200));
        Host.Step(300);
        Assert.False(TutorialMessage.CurrentWindow.Exists);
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
