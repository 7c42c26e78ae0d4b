/*
 * Pins down the timing of tweens frame by frame: when they begin, how they repeat, what stops them
 * and how sequences chain. Tests start tweens, advance the host in frames of a tenth of a second
 * through Step, and then compare positions or the texts which callbacks put into the events list.
 * New work first counts in the frame after it was started, and the expected frame numbers build on
 * that.
 */
namespace Engine.Tests.Motion;

public class TweenTests : EngineTest
{
    private const float Frame = 0.1f;
    private readonly List<string> events = [];

    private void Step(int frames = 1) => Host.Step(frames, Frame);

    /// <summary>
    /// The first frame is used up by the delay. The start is read only then, so the tween runs from
    /// 40, set after the call, and not from 0: 60 units in three frames give 60, 80, 100. Y keeps
    /// its 7.
    /// </summary>
    [Fact]
    public void ATweenBeginsInTheNextFrameFromWhereItsObjectThenIsAndEndsExactly()
    {
        var o = new SceneObject();
        var done = 0;
        Tweens.MoveLocal(o, Axis.X, 100, 0.3f).DelaySeconds(Frame).OnDone(() => done++);
        o.Transform.LocalPosition = new Vector3(40, 7, 0);
        Step(2);
        Assert.Equal(60, o.Transform.LocalPosition.X, 3);
        Step(1);
        Assert.Equal((80, 0), (o.Transform.LocalPosition.X, done), Near);
        Step(2);
        Assert.Equal((new Vector3(100, 7, 0), 1), (o.Transform.LocalPosition, done));
        Assert.False(Tweens.Any(o));
    }

    /// <summary>
    /// Starts work from inside a running frame, which a test can't do between two steps.
    /// </summary>
    private class Starter : SceneComponent
    {
        public Action? Begin;
        protected override void WhenStarted() => Begin?.Invoke();
    }

    /// <summary>
    /// The component starts during frame 1, so even a delay of 0 is not over before frame 2.
    /// </summary>
    [Fact]
    public void WorkStartedEarlyInAFrameWaitsForTheNextOne()
    {
        new SceneObject().Add<Starter>().Begin = () => Tweens.AfterSeconds(null, 0, () => events.Add($"frame {Clock.Frame}"));
        Step(3);
        Assert.Equal(["frame 2"], events);
    }

    private static bool Near((float, int) a, (float, int) b) => MathF.Abs(a.Item1 - b.Item1) < 0.01f && a.Item2 == b.Item2;

    [Theory]
    [InlineData(1, false, 1f, 3)]
    [InlineData(3, false, 1f, 9)]
    [InlineData(2, true, 0f, 12)]
    public void RepeatsAndRoundsEndWhereTheyShould(int times, bool pingPong, float end, int frames)
    {
        var value = -1f;
        var doneAfter = 0;
        // A round a little shorter than three frames surely ends in its third one, whatever the
        // rounding of the summed times. Three rounds thus end in frame 9. A ping-pong round goes
        // there and back, so two take 12 frames and end at 0.
        var tween = Tweens.Value(null, 0f, 1f, 3 * Frame - 0.001f, v => value = v).OnDone(() => doneAfter = Clock.Frame);
        if (pingPong) tween.PingPong(times);
        else tween.Repeat(times);
        // Running far past the end would show a second call of OnDone as a later frame number.
        Step(30);
        Assert.Equal((end, frames), (value, doneAfter));
    }

    [Fact]
    public void SecondsAndFramesAreCountedFromTheNextFrame()
    {
        Tweens.AfterFrames(null, 1, () => events.Add($"frame {Clock.Frame}"));
        Tweens.AfterFrames(null, 3, () => events.Add($"frame {Clock.Frame}"));
        // The nested call is made while frame 1 runs, so it waits for frame 2 although its delay
        // is 0 as well.
        Tweens.AfterSeconds(null, 0, () =>
        {
            events.Add($"seconds {Clock.Frame}");
            Tweens.AfterSeconds(null, 0, () => events.Add($"nested {Clock.Frame}"));
        });
        Assert.Empty(events);
        Step(3);
        Assert.Equal(["frame 1", "seconds 1", "nested 2", "frame 3"], events);
    }

    [Fact]
    public void WhatEndsTweensAndWhatDoesNot()
    {
        var (kept, gone, child) = (new SceneObject("kept"), new SceneObject("gone"), new SceneObject("child"));
        child.Transform.SetParent(kept.Transform, false);
        Tweens.AfterSeconds(gone, Frame, () => events.Add("gone"));
        Tweens.AfterSeconds(child, Frame, () => events.Add("child"));
        Tweens.AfterSeconds(kept, Frame, () => events.Add("completed"));
        kept.Active = false;
        gone.DestroyNow();
        // Completing runs the callback at once, before any step. The child's tween is untouched by
        // this and also runs on under an inactive parent, while that of the destroyed object never
        // reports.
        Tweens.Cancel(kept, complete: true);
        Assert.Equal(["completed"], events);
        Step(2);
        Assert.Equal(["completed", "child"], events);

        Tweens.AfterSeconds(null, 0, () => events.Add("cleared"));
        Tweens.AfterSeconds(null, 0, () => events.Add("survived")).SurviveClear();
        // Clearing drops waiting tweens without calling them, except those marked to survive.
        Tweens.Clear();
        Step();
        Assert.Equal("survived", events[^1]);
        Assert.DoesNotContain("cleared", events);
    }

    [Fact]
    public void StoppedTimeHoldsAllButUnscaledTweens()
    {
        Clock.Scale = 0;
        Tweens.AfterSeconds(null, Frame, () => events.Add("game"));
        Tweens.AfterSeconds(null, Frame, () => events.Add("real")).Unscaled();
        // At scale 0 the game's tween gains no time in these three frames, so it still needs one
        // full frame once the scale is back at 1.
        Step(3);
        Assert.Equal(["real"], events);
        Clock.Scale = 1;
        Step();
        Assert.Equal(["real", "game"], events);
    }

    /// <summary>
    /// The first move ends after 1.5 frames, and the half frame left over goes to the next one: 10
    /// plus half of 10 gives 15 after two frames. The steps are passed as functions because a tween
    /// has to be created when its turn comes, here to start from 10.
    /// </summary>
    [Fact]
    public void ASequenceLosesNoTimeBetweenItsSteps()
    {
        var o = new SceneObject();
        var sequence = new TweenSequence()
            .Append(() => Tweens.MoveLocal(o, Axis.X, 10, 1.5f * Frame)).With(() => Tweens.MoveLocal(o, Axis.Y, 5, Frame))
            .Call(() => events.Add("between"))
            .Append(() => Tweens.MoveLocal(o, Axis.X, 20, Frame));
        sequence.Start();
        Step(2);
        Assert.Equal(15, o.Transform.LocalPosition.X, 3);
        Assert.Equal(["between"], events);
        Step();
        Assert.Equal((20, false), (o.Transform.LocalPosition.X, sequence.Running));
    }

    [Fact]
    public void EveryEasingBeginsAtTheStartAndEndsAtTheEnd()
    {
        foreach (var easing in Enum.GetValues<Easing>())
        {
            Assert.Equal(0, Easings.At(easing, 0));
            Assert.Equal(easing == Easing.Shake ? 0 : 1, Easings.At(easing, 1));
            // A limit of 0.16 for each hundredth of the time allows steep curves but no sudden
            // leaps. Shake comes back to 0, the others reach 1.
            for (var t = 0f; t < 1; t += 0.01f)
                Assert.True(MathF.Abs(Easings.At(easing, t + 0.01f) - Easings.At(easing, t)) < 0.16f, $"{easing} jumps at {t}");
        }
    }

    /// <summary>
    /// 450 degrees are a full turn and 90 more, read back as 90. Halfway through its time the
    /// object is at the middle point of the spline.
    /// </summary>
    [Fact]
    public void ObjectsTurnMoreThanAFullTurnAndFollowCourses()
    {
        var o = new SceneObject();
        Tweens.Rotate(o, Vector3.UnitZ, 450, Frame);
        Tweens.Along(o, Course.Spline(default, new Vector3(10, 0, 0), new Vector3(20, 10, 0)), 2 * Frame);
        Step();
        Assert.Equal(90, o.Transform.LocalAngles.Z, 2);
        Assert.Equal(10, o.Transform.Position.X, 3);
        Step();
        Assert.Equal(new Vector3(20, 10, 0), o.Transform.Position);
    }
}
