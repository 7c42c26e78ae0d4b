/*
 * Checks named countdown timers, their registry and how both outlast a closed game. A Timer enters
 * TimersController at Start, ticks with the frames that Host.Step runs, and leaves when it is
 * over. Saved timers live in CurrentGameState, from which a newly created registry takes them up.
 * The constructor therefore sets the clock going before it creates the registry, and CloseGameFor
 * follows the same order after loading.
 */
namespace Larkmoor.Tests;

public sealed class TimerTests : ClockTest
{
    public TimerTests()
    {
        TimeService.Init(false, Assert.True);
        TimersController.Create();
    }

    /// <summary>Saves the state, lets time pass without frames, and loads it again.</summary>
    private void CloseGameFor(TimeSpan time)
    {
        // Saving comes before the clock moves, so the file knows nothing of the time away, and
        // loading has to work it out. The registry is created last, when both the loaded state and
        // the clock are there.
        var path = Path.Combine(App.PersistentFolder, "test.sav");
        Assert.True(CurrentGameState.Instance.SaveToFile(path));
        TimersController.Dispose();
        CurrentGameState.Dispose();
        Host.DeviceTime += time;
        new LarkmoorCGS().LoadFromFile(path, async: false, Assert.True);
        TimeService.Init(false, Assert.True);
        TimersController.Create();
    }

    [Fact]
    public void TicksKeepToWholeIntervals()
    {
        var ticks = new List<long>();
        var finished = 0;
        // A whole number picks the constructor that counts in milliseconds; a float such as 600f
        // means seconds.
        var timer = new Timer("Round", 5500);
        // Handlers are attached before Start because Start already ticks once, which gives the
        // first 5500.
        timer.OnTick += t => ticks.Add(t.RemainingTimeMs);
        timer.OnTimerFinished += _ => finished++;
        Assert.Equal("Round", timer.Start()!.TimerName);
        Host.Step(600, 0.01f);
        // The sum rounds to the nearest ten milliseconds, 2994 to 2990 and 2996 to 3000, and so
        // hides small float errors. No tick reports 0: the end is told by OnTimerFinished.
        Assert.Equal([5500, 4500, 4000, 3000, 2990, 1990, 1000], ticks.Select(t => (t + 5) / 10 * 10));
        Assert.Equal(1, finished);
        Assert.Null(TimersController.Instance.GetTimer("Round"));
    }

    [Fact]
    public void SavedTimersGoOnWhileTheGameIsClosed()
    {
        CurrentGameState.Instance.GetModel("Locations.OldWard")!.AddLinkedTimer(new Timer("Long", 600f).Start());
        new Timer("Short", 60f).Start();
        new Timer("Unsaved", 600f) { DontSave = true }.Start();
        CloseGameFor(TimeSpan.FromMinutes(4));

        var timer = TimersController.Instance.GetTimer("Long")!;
        // Of 600 seconds 240 pass while the game is closed, which leaves 360. The 60 seconds of
        // "Short" are over by then.
        Assert.InRange(timer.RemainingTimeSec, 359, 361);
        // The location must hold the registry's own timer, not a second copy loaded from the save.
        Assert.Same(timer, CurrentGameState.Instance.GetModel("Locations.OldWard")!.GetLinkedTimer("Long"));
        Assert.Null(TimersController.Instance.GetTimer("Short"));
        Assert.Null(TimersController.Instance.GetTimer("Unsaved"));

        // 16 minutes are 960 seconds, more than the 360 left, so the timer and its link both go.
        CloseGameFor(TimeSpan.FromMinutes(16));
        Assert.Empty(TimersController.Instance.Timers);
        Assert.Null(CurrentGameState.Instance.GetModel("Locations.OldWard")!.GetLinkedTimer("Long"));
    }

    [Fact]
    public void AnotherRegistryTakesOverTheSavedTimers()
    {
        new Timer("A", 100f).Start();
        new Timer("B", 100f).Start();
        TimersController.Dispose();
        // Instance is read between Dispose and Create, so Create has to cope with whatever that
        // read has set up. The timers must still come once each and in the order of their start.
        _ = TimersController.Instance;
        TimersController.Create();
        Assert.Equal(["A", "B"], TimersController.Instance.Timers.Select(t => t.Name));
    }

    [Fact]
    public void ARegistryMadeBeforeTheClockStandsKeepsItsTimers()
    {
        new Timer("A", 100f).Start();
        // No frame runs after this, so the registry is made while the server's answer is
        // outstanding.
        TimeService.Init(true, _ => { });
        TimersController.Create();
        Assert.Single(TimersController.Instance.Timers);
    }

    [Fact]
    public void PausesDoNotCount()
    {
        var timer = new Timer("A", 100_000);
        timer.Start();
        timer.Pause();
        Host.Step(10, 1);
        timer.UnPause();
        Host.Step(1, 1);
        // The frame right after UnPause takes nothing off; the next one takes its full second.
        Assert.Equal((100_000, false), (timer.RemainingTimeMs, timer.Paused));
        Host.Step(1, 1);
        Assert.Equal(99_000, timer.RemainingTimeMs);
    }

    [Fact]
    public void OnlyOneTimerHasAName()
    {
        var finished = 0;
        new Timer("A", 100f).Start();
        Assert.Null(new Timer("A", 100f).Start());
        // The second Start not only fails, it also ends the first timer of that name.
        Assert.Null(TimersController.Instance.GetTimer("A"));

        // A timer of no length finishes inside Start: its handler runs, and null comes back
        // because nothing is left running.
        var over = new Timer("B", 0L);
        over.OnTimerFinished += _ => finished++;
        Assert.Null(over.Start());
        Assert.Equal(1, finished);
        Assert.False(new TimerLinkData("B").Link(null, null));
    }

    [Fact]
    public void AThrowingHandlerDoesNotStopTheTimer()
    {
        var timer = new Timer("A", 2f);
        timer.OnTick += _ => throw new InvalidOperationException("oops");
        timer.Start();
        // The exception from the tick inside Start is logged and not thrown on. Taking it here
        // keeps it from failing the test at its end.
        Assert.Equal(["Failed to invoke OnTick callback from timer A:oops"], TakeErrors());
        Host.Step(180);
        Assert.True(timer.IsDestroyed);
        Assert.All(TakeErrors(), e => Assert.Contains("oops", e));
    }

    [Theory]
    [InlineData(60, 60, 60)]
    [InlineData(10, 80, 100)]
    [InlineData(200, 160, 200)]
    public void DurationsChange(float duration, float remaining, float became)
    {
        // The timer has 80 seconds left and 20 behind it, 100 in all. A duration of 200 keeps the
        // share, 200 * 80 / 100 = 160; 60 leaves the full 60; 10 changes nothing.
        var timer = new Timer("A", 80f, 20f) { DurationSec = duration };
        Assert.Equal((remaining, became), (timer.RemainingTimeSec, timer.DurationSec));
    }

    /// <summary>
    /// With minutes shown, parts of a second are dropped. Seconds alone are rounded, with the exact
    /// half going down: 59,500 gives 59 and 59,501 gives 60. The largest unit shown runs on past
    /// its usual limit, so 3,723 seconds read 62:03 without hours, and 25 hours stay 25.
    /// </summary>
    [Theory]
    [InlineData(59_600, false, true, "00:59")]
    [InlineData(59_500, false, false, "59")]
    [InlineData(59_501, false, false, "60")]
    [InlineData(3_723_000, true, true, "01:02:03")]
    [InlineData(3_723_000, false, true, "62:03")]
    [InlineData(90_000_000, true, true, "25:00:00")]
    public void TimesReadAsPlayersExpect(long ms, bool hours, bool minutes, string text) => Assert.Equal(text, Timer.GetTimeString(ms, hours, minutes));
}
