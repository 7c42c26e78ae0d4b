using Larkmoor.MiniGames.MemoryCards;

namespace Larkmoor.Tests;

/// <summary>The first quarter of an hour, from the player's name to the fairy.</summary>
public sealed class OpeningTests() : LedTest(new() { Welcomed = false, Lessons = true, Quest = "Meeting_PineCharm" })
{
    private const string Last = "TargetTutorialMemoryCardsEnd";

    /// <summary>The tonic is bought from the captain, and not from the fairy.</summary>
    private static readonly string[] leftOut = ["Tutorial22", "Tutorial22_1"];

    /// <summary>The name that is typed, the list of names, the cards of the battle.</summary>
    private static IEnumerable<SceneObject?> Subject()
    {
        if (UniversalController.Instance.Game is MemoryCardsGame battle) return battle.Board!.Cards.Select(static card => card.SceneObject);
        if (UniversalController.Instance.Game is HOGame) return [InstancesManager.WindowsManager.VisibleViews.OfType<HOMainPanelViewController>().First().page!.SceneObject];
        return [(Front as EnterYourNameViewController)?.Input!.SceneObject];
    }

    private static bool IsOver => TutorialController.IsComplete(Last);

    [Fact]
    public void ThePointerLeadsFromTheNameToTheWonBattle()
    {
        var said = new List<string>();
        Player.PlayerNameState = PlayerInfoModel.PlayerNameStateEnum.Unset;
        GoTo();
        FollowUntil(static () => IsOver, () =>
        {
            if (TutorialMessage.CurrentWindow is not { IsVisible: true } message) return;
            if (!said.Contains(message.StringID))
            {
                said.Add(message.StringID);
                LessonView.AssertNothingIsHidden(Host, Subject);
            }
            if (Stage.Contains("Zoom")) Host.Mouse.Wheel(Stage.EndsWith("In") ? 9 : -9);
        });
        Assert.False(Player.EnergyTimerPermanentlyDisabled);
        Assert.All(TutorialController.Tutorials.TakeWhile(static stage => stage.Name != Last), static stage => Assert.True(stage.IsComplete, stage.Name));
        var silent = TutorialController.Tutorials.TakeWhile(static stage => stage.Name != Last).Where(stage => stage.UseMessageWindow && !said.Contains(stage.MessageID)).Select(static stage => stage.Name);
        Assert.Equal(leftOut, silent);
    }

    /// <summary>The first search brings the charm for nothing.</summary>
    [Fact]
    public void NoArrowPointsAtThePriceOfTheCharm()
    {
        GoTo();
        FollowUntil(static () => (Front as QuestViewController)?.data?.Name == "Meeting_PineCharm");
        Host.Step(60);
        Host.Tap(Front!.GetBelow<FindItemConditionGUI>()!.buy!.SceneObject);
        Host.Step(120);
        Assert.IsType<ItemInfoWindowViewController>(Front);
        Assert.Null(Shown);
        Host.Press(KeyCode.Escape);
        Host.Step(120);
        Assert.Equal(Front!.GetBelow<FindItemConditionGUI>()!.find!.SceneObject, Shown);
    }

    /// <summary>Another search brings neither three things nor the charm.</summary>
    [Fact]
    public void WhoeverSearchesElsewhereFirstIsPraisedOnceTheCharmIsFound()
    {
        var praise = new[] { "Tutorial8", "Tutorial9" }.Select(static name => TutorialController.FindByName(name)!.MessageID);
        GoTo();
        FollowUntil(static () => Stage == "Tutorial2" && Front is QuestViewController);
        CloseWindows();
        Tap(Place("ClockTower"));
        FollowUntil(static () => TutorialController.IsComplete("Tutorial9"), () =>
        {
            if (TutorialMessage.CurrentWindow is { IsVisible: true } message && praise.Contains(message.StringID)) Assert.False(GameController.Instance.GetQuest("Meeting_PineCharm")!.IsInProgress);
            else if (Front is HOCompleteWindowViewController) Host.Press(KeyCode.Escape);
        });
    }

    /// <summary>Answers of services come at any moment.</summary>
    [Fact]
    public void WhatIsToldWhileTheFirstSearchLoadsCanBeRead()
    {
        GoTo();
        LevelsManager.OnLevelStartEnding += Tell;
        FollowUntil(static () => TutorialController.IsComplete("Tutorial7"));

        static void Tell()
        {
            LevelsManager.OnLevelStartEnding -= Tell;
            MessageBox.ShowMessageBox(null, "ID_Text_Support_MessageSent");
        }
    }

    /// <summary>It is killed, without a word, as soon as each lesson has begun. The battle is paid for once.</summary>
    [Fact]
    public void AGameThatEndsInAnyLessonGoesOn()
    {
        var (stages, fights) = (new HashSet<string>(), new List<int>());
        GoTo();
        FollowUntil(static () => IsOver, () =>
        {
            if (!stages.Add(Stage)) return;
            if (Stage.StartsWith("TargetTutorialMemoryCards", StringComparison.Ordinal)) fights.Add(Player.Energy);
            Restart();
            Load();
            GoTo();
        });
        Assert.Equal(fights.Order(), fights);  // some comes back meanwhile
    }

    public static TheoryData<int> Seeds => [.. RestlessTests.Asked ?? [1, 2, 103]];

    /// <summary>
    /// Clicks anywhere, the wheel, Escape, other sizes, minimising. The last seed clicks on a closed place in the moment before the mayor's window opens.
    /// <c>RESTLESS=1-20</c> plays it with each of these seeds.
    /// </summary>
    [Theory]
    [MemberData(nameof(Seeds))]
    public void NothingAPlayerDoesEndsTheOpening(int seed)
    {
        var chance = new Random(seed);
        GoTo();
        FollowUntil(static () => IsOver, () =>
        {
            switch (chance.Next(9))
            {
                case 0 when Front is not QuitGameWindowController: Host.Mouse.Click(new Vector2(chance.Next(Screen.Width), chance.Next(Screen.Height))); break;
                case 1: Host.Mouse.Wheel(chance.Next(-3, 4)); break;
                case 2: Host.Press(KeyCode.Escape); break;
                case 3: Host.Resize(chance.Next(2) == 0 ? 1024 : 1366, 768); break;
                case 4:
                    Host.Minimise();
                    Host.Step(chance.Next(1, 300));
                    Host.Restore();
                    break;
                default: return;
            }
            Host.Step(20);
        });
    }
}
