namespace Larkmoor.Tests;

/// <summary>The first quarter of an hour, from the player's name to the fairy.</summary>
public sealed class OpeningTests() : LedTest(new() { Welcomed = false, Lessons = true, Quest = "Meeting_PineCharm" })
{
    private const string Last = "TargetTutorialMemoryCardsEnd";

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
            if (!said.Contains(message.StringID)) said.Add(message.StringID);
            if (Stage.Contains("Zoom")) Host.Mouse.Wheel(Stage.EndsWith("In") ? 9 : -9);
        });
        Assert.False(Player.EnergyTimerPermanentlyDisabled);
        Assert.All(TutorialController.Tutorials.TakeWhile(static stage => stage.Name != Last), static stage => Assert.True(stage.IsComplete, stage.Name));
        var silent = TutorialController.Tutorials.TakeWhile(static stage => stage.Name != Last).Where(stage => stage.UseMessageWindow && !said.Contains(stage.MessageID)).Select(static stage => stage.Name);
        Assert.Empty(silent);
    }

    [Fact]
    public void AGameThatEndsInAnyLessonGoesOn()
    {
        var stages = new HashSet<string>();
        GoTo();
        FollowUntil(static () => IsOver, () =>
        {
            if (!stages.Add(Stage)) return;
            InstancesManager.Save(false);
            Restart();
            Load();
            GoTo();
        });
    }

    /// <summary>Clicks anywhere, the wheel, Escape, other sizes.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void NothingAPlayerDoesEndsTheOpening(int seed)
    {
        var chance = new Random(seed);
        GoTo();
        FollowUntil(static () => IsOver, () =>
        {
            switch (chance.Next(8))
            {
                case 0 when Front is not QuitGameWindowController: Host.Mouse.Click(new Vector2(chance.Next(Screen.Width), chance.Next(Screen.Height))); break;
                case 1: Host.Mouse.Wheel(chance.Next(-3, 4)); break;
                case 2: Host.Press(KeyCode.Escape); break;
                case 3: Host.Resize(chance.Next(2) == 0 ? 1024 : 1366, 768); break;
                default: return;
            }
            Host.Step(20);
        });
    }
}
