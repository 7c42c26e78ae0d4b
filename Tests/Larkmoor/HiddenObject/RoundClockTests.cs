/*
 * Runs a bare game round on a simulated host to check its timer, nested pauses, the time service
 * and the score multiplier. Start begins a session, hooks the timer text into the shared list and
 * starts the clock; Pass then moves the host on, and the tests read the timer, the scale of Clock
 * and the last text shown. Only the score test needs no round, as it drives a ScoreLayer directly.
 */
namespace Larkmoor.Tests;

/// <summary>What all games share: clock, pauses and score.</summary>
public sealed class RoundClockTests : EconomyTest
{
    private readonly List<string> shown = [];

    private sealed class Game(float time) : BaseGame
    {
        public override float TimeAmount => time;
    }

    private Game Start(float time)
    {
        Begin();
        var game = new Game(time);
        game.OnChangeTimerText += (_, text) => shown.Add(text);
        game.RunTimer();
        return game;
    }

    /// <summary>
    /// Four steps of a quarter second make one second, so 20 seconds are 80 steps.
    /// </summary>
    private void Pass(int seconds) => Host.Step(seconds * 4, 0.25f);

    [Theory]
    [InlineData(20, 110, 20)]
    [InlineData(101, 30, 100)]  // it had run out
    public void MoreTimeKeepsWhatHasElapsed(int after, float left, float elapsed)
    {
        var (game, ends) = (Start(100), 0);
        game.OnTimerFinished += () => ends++;
        Pass(after);
        game.AddTime(30);
        // After 20 of 100 seconds 80 are left, and 30 more make 110. After 101 the elapsed time
        // has stopped at 100, so just the 30 new ones are left.
        Assert.Equal((left, elapsed), (MathF.Round(game.Timer!.RemainingTimeSec), MathF.Round(game.Timer.CurTimeSec)));
        Pass(10);
        Assert.Equal(left - 10, game.Timer.RemainingTimeSec, 1f);
        Assert.Same(game.Timer, TimersController.Instance.GetTimer("GameTimer"));
        Pass(200);
        // A round that had run out before the time was added ends a second time, hence two.
        Assert.Equal((left == 30 ? 2 : 1, "00:00"), (ends, shown[^1]));
    }

    [Fact]
    public void WithoutALimitTheClockCountsOnForHours()
    {
        var game = Start(0);
        game.OnTimerFinished += () => Assert.Fail("There is no end.");
        Pass(1);
        Assert.Equal("00:01", shown[^1]);
        game.Timer!.Advance(7190);
        Pass(20);
        // 1 + 7190 + 20 seconds are 7211, or 120 minutes and 11 seconds: minutes go on past 59 and
        // no hours are split off.
        Assert.StartsWith("120:", shown[^1]);
        game.Dispose();
        Assert.Null(TimersController.Instance.GetTimer("GameTimer"));
    }

    [Fact]
    public void TwoPausesNeedTwoReleases()
    {
        var (game, heard) = (Start(100), new List<bool>());
        game.OnGamePause += heard.Add;
        // A scale other than 1 shows that the release restores the earlier value and not a
        // default.
        Clock.Scale = 0.5f;
        game.OnPause(true);
        game.OnPause(true);
        Assert.Equal((0, true), (Clock.Scale, game.Timer!.Paused));
        game.OnPause(false);
        Assert.Equal(0, Clock.Scale);
        game.OnPause(false);
        Host.Step(2);
        Assert.Equal((0.5f, false), (Clock.Scale, game.Timer.Paused));
        // Listeners hear of the first pause and the last release, not of the nested ones.
        Assert.Equal([true, false], heard);
    }

    /// <summary>Escape may be pressed in the very frame in which the window has gone that held the clock.</summary>
    [Fact]
    public void AClockThatWasAboutToGoOnDoesSoAfterAPause()
    {
        var game = Start(100);
        game.PauseTimer();
        Host.Step(2);
        game.ResumeTimer();
        // No step lies between the resume and this pause, so the resume is still pending when the
        // pause comes.
        game.OnPause(true);
        Host.Step(2);
        game.OnPause(false);
        Host.Step(2);
        Assert.False(game.Timer!.Paused);
    }

    /// <summary>The player has looked elsewhere while the room was loading, and the game's clock is yet to hear for how long.</summary>
    [Fact]
    public void ARoundThatBeginsWhileTheClockIsSetHasAllItsTime()
    {
        Begin();
        TimeService.Init(true, static _ => { });
        // Twenty minutes are 1200 seconds. Charged to a round of 100, they would end it at once.
        Host.DeviceTime += TimeSpan.FromMinutes(20);
        var game = new Game(100);
        game.RunTimer();
        Assert.False(TimeService.Initialized);
        Assert.True(Host.StepUntil(static () => TimeService.Initialized, 600));
        Pass(3);
        Assert.InRange(game.Timer!.RemainingTimeSec, 96, 99);
    }

    /// <summary>Whoever looks elsewhere when the network has just gone pauses a game that stands still already.</summary>
    [Fact]
    public void APauseThatComesWhileTheClockIsSetCanEnd()
    {
        var game = Start(100);
        TimeService.Init(true, static _ => { });
        Assert.True(Host.StepUntil(static () => TimeService.Initialized, 600));
        TimeService.ReInit();
        game.OnPause(true);
        Assert.True(Host.StepUntil(static () => TimeService.Initialized, 600));
        // The time service has finished, but that must not lift the player's own pause.
        Assert.Equal(0, Clock.Scale);
        game.OnPause(false);
        // Had the pause noted the standstill as the scale to go back to, this would stay 0.
        Assert.Equal(1, Clock.Scale);
    }

    [Fact]
    public void QuickSuccessesMultiplyPoints()
    {
        Begin();
        var layer = new ScoreLayer();
        var (scores, meter) = (new List<int>(), new List<float>());
        // Each number is the steps to wait after a success. The factor grows with the meter, 20
        // for each success: 5, then 10, 15 and 20 points are added, and 5 again after the 460
        // steps.
        foreach (var frames in (int[])[30, 30, 30, 460, 1])
        {
            layer.AddScore(5, 2);
            scores.Add(layer.Score);
            meter.Add(layer.CurrentBonusValue);
            Host.Step(frames);
        }
        Assert.Equal([5, 15, 30, 50, 55], scores);  // the last one came when the meter was empty
        Assert.Equal([20, 40, 60, 80, 20], meter);
    }
}
