namespace Larkmoor.Tests;

/// <summary>A test with a loaded game state, a clock and a root that raises its events.</summary>
public abstract class ClockTest : GameTest
{
    protected ClockTest() : base(start: false)
    {
        InstancesManager.CreateInstanceManager();
        if (!CurrentGameState.IsExist) new LarkmoorCGS().Init(async: false, Assert.True);
        Host.Step();
    }

    /// <summary>Sets the clock by the server.</summary>
    protected bool Connect()
    {
        bool? connected = null;
        TimeService.Init(true, success => connected = success);
        Assert.True(Host.StepUntil(() => connected is not null, 40 * 60));
        return connected!.Value;
    }
}
