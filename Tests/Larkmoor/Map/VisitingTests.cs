/*
 * Plays visits to the town and checks what each brings to life and what is left once the player
 * has gone. The inherited Enter goes in and Leave goes out to the Street scene. In between, the
 * figures in Map.Monsters are held against the states in NPCGenerator, which outlive the scene.
 * The monster tests create their state before Enter, so that the entry itself has to deal with it.
 */
using System.Reflection;

namespace Larkmoor.Tests;

/// <summary>What a visit to the town brings to life, and leaves behind.</summary>
public sealed class VisitingTests : VisitTest
{
    private void Leave()
    {
        Assert.True(InstancesManager.LevelsManager!.GoTo("Street"));
        Arrive("Street");
    }

    private static NPCModel Kind => CurrentGameState.Instance.GetAllModelsInGroup<NPCModel>("NPC.Enemies")[0];

    [Fact]
    public void AMonsterThatWasSummonedBeforeIsShownOnEntry()
    {
        var state = NPCGenerator.Instance.CreateNewState(Kind, "");
        state.MonsterState = Monster.State.WaitingForSummon;
        Enter();
        Assert.True(Host.StepUntil(static () => Map.Monsters is [{ Arrow.IsShowArrow: true }], 300));
        // Gives the figure time to move: the state has to follow it, as the next entry places the
        // monster by the state.
        Host.Step(600);
        Assert.Equal(Map.Monsters[0].Transform.Position, state.Position);
        Leave();
        Assert.Empty(Map.Monsters);
        Enter();
        Assert.True(Host.StepUntil(static () => Map.Monsters.Count == 1, 300));
        Assert.InRange(Vector3.Distance(Map.Monsters[0].Transform.Position, state.Position), 0, 100);
    }

    [Fact]
    public void AMonsterWhoseTimeRanOutMeanwhileIsGone()
    {
        // The timer named here is never started in this test, which has to count as time run out.
        NPCGenerator.Instance.CreateNewState(Kind, "").LifeTimerLink = new TimerLinkData("life");
        Enter();
        Host.Step(60);
        Assert.Empty(Map.Monsters);
        Assert.Empty(NPCGenerator.Instance.npcData.NPCList);
    }

    /// <summary>People may still be loading when the player leaves.</summary>
    [Fact]
    public void FiftyVisitsLeaveNoMoreThanFive()
    {
        string[] after = [];
        for (var visit = 1; visit <= 50; visit++)
        {
            Enter();
            // Varies the moment of leaving. Visit 6 waits 10 frames, shows a random location, and
            // leaves 6 frames later.
            Host.Step(visit % 4 * 5);
            if (visit % 3 == 0) Map.ShowRandomLocation();
            Host.Step(visit % 7);
            Leave();
            Host.Step(60);
            // Taken at the fifth visit, so that what is made once and then kept is in both lists.
            if (visit == 5) after = [.. Leftovers.Find().Concat(Listeners())];
        }
        Assert.Equal(after, Leftovers.Find().Concat(Listeners()));
    }

    /// <summary>Of what outlives a scene.</summary>
    private static IEnumerable<string> Listeners() =>
        from source in (object[])[Player, PlayerController.Instance.Modifiers, PlayerController.Instance, PlayerController.Instance.Inventory, GameController.Instance, NPCGenerator.Instance, DropController.Instance]
        from field in source.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
        where field.GetValue(source) is Delegate
        select $"{source.GetType().Name}.{field.Name}: {((Delegate)field.GetValue(source)!).GetInvocationList().Length}";

    [Fact]
    public void WithoutEnergyTheWaitIsCountedDown()
    {
        Enter();
        Tap(Place("ClockTower"));
        Host.Step(60);
        // Two short of the cost is a wait of 2:00. After 360 steps of a quarter second, 90
        // seconds, about 0:30 is left; 33 more seconds end it, and the same start then succeeds.
        Player.Energy = Preview!.GetEnergyCost() - 2;
        Preview.StartScene();
        var rest = InstancesManager.WindowsManager.VisibleViews.OfType<LowPowerView>().Single();
        Assert.Equal("2:00", rest.waitLabel!.Text);
        Host.Step(4 * 90, 0.25f);
        Assert.Matches("^0:3[01]$", rest.waitLabel.Text);
        Host.Step(4 * 33, 0.25f);
        Assert.False(rest.Exists && rest.IsVisible);
        Click("Preview", "StartScene");
        Arrive("HOBaseScene");
    }
}
