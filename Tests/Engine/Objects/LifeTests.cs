/*
 * Checks the life cycle of components: the order in which hooks run over a tree of objects, and
 * what becomes of routines and delayed calls when objects are switched off or destroyed. Recorders
 * write each hook they receive into one static list, and Taken joins and empties it, so an
 * assertion sees only what has happened since the list was last emptied. The tests drive time by
 * hand with Host.Step, so the order of changes, steps and Taken calls is itself what they test.
 */
namespace Engine.Tests.Objects;

public class LifeTests : EngineTest
{
    private static List<string> calls = [];

    public class Recorder : SceneComponent
    {
        /// <summary>
        /// Runs after the entry is written, so a hook that throws or changes other objects is still
        /// recorded first.
        /// </summary>
        public Action<string>? Hook;

        private void Say(string hook)
        {
            calls.Add($"{SceneObject.Name}.{hook}");
            Hook?.Invoke(hook);
        }

        protected override void WhenCreated() => Say("created");
        protected override void WhenEnabled() => Say("enabled");
        protected override void WhenStarted() => Say("started");
        protected override void WhenDisabled() => Say("disabled");
        protected override void WhenDestroyed() => Say("destroyed");
        protected override void EachFrame() => Say("frame");
        protected override void EachFrameLate() => Say("late");
    }

    private static string Taken()
    {
        var all = string.Join(' ', calls);
        calls.Clear();
        return all;
    }

    /// <summary>
    /// With active false the child is inactive through its parent, so neither recorder has run a
    /// hook when this returns. With active true the creation and enabling entries are already in
    /// the list, and a test that doesn't want them calls Taken first.
    /// </summary>
    private static (SceneObject Parent, SceneObject Child) Family(bool active = true)
    {
        var parent = new SceneObject("p") { Active = active };
        var child = new SceneObject("c", parent);
        parent.Add<Recorder>();
        child.Add<Recorder>();
        return (parent, child);
    }

    [Fact]
    public void HooksOfAnActivatedTreeRunParentsFirstAndCreationBeforeEnabling()
    {
        var (parent, _) = Family(active: false);
        Assert.Equal("", Taken());
        Assert.NotNull(parent.GetBelow<Recorder>(inactive: true));

        parent.Active = true;
        Assert.Equal("p.created c.created p.enabled c.enabled", Taken());
        Host.Step();
        // Each phase passes over the whole tree before the next one begins: the child starts
        // before the parent has its first frame.
        Assert.Equal("p.started c.started p.frame c.frame p.late c.late", Taken());
        parent.Active = false;
        Assert.Equal("p.disabled c.disabled", Taken());
        Host.Step();
        parent.Active = true;
        // The step taken while the tree was inactive adds no frame entries, and a second
        // activation does not repeat the creation.
        Assert.Equal("p.enabled c.enabled", Taken());
    }

    [Fact]
    public void ADisabledComponentIsCreatedButStartsOnlyWhenSwitchedOn()
    {
        var template = new SceneObject("t") { Active = false };
        template.Add<Recorder>().Enabled = false;
        template.Active = true;
        Host.Step();
        Assert.Equal("t.created", Taken());
        template.Get<Recorder>()!.Enabled = true;
        Host.Step();
        Assert.Equal("t.enabled t.started t.frame t.late", Taken());
    }

    [Fact]
    public void ADestroyedTreeWorksUntilTheFramesEndAndThenIsGoneEverywhere()
    {
        var (parent, child) = Family();
        Host.Step();
        Taken();
        var existedInHook = false;
        // Asks at the child's own destroyed hook, when the parent's has already run, whether both
        // still exist. The |= keeps a true answer through later hooks.
        child.Get<Recorder>()!.Hook = hook => existedInHook |= hook == "destroyed" && parent.Exists && child.Exists;
        parent.DestroyLater();
        // The second request must not double the hooks, which the single set of entries below
        // proves.
        parent.DestroyLater();
        Assert.True(child.Exists);
        Host.Step();
        Assert.Equal("p.frame c.frame p.late c.late p.disabled c.disabled p.destroyed c.destroyed", Taken());
        Assert.True(existedInHook);
        Assert.False(parent.Exists || child.Exists);
        Assert.True(EngineObject.IsGone(child) && EngineObject.IsGone(null));
        // Destroying what is already gone runs no hook.
        parent.DestroyNow();
        Assert.Equal("", Taken());
    }

    [Fact]
    public void WhatThrowsIsLoggedAndTheFrameGoesOn()
    {
        var (parent, _) = Family();
        // The parent throws in its own frame hook, which comes before the child's, so finding
        // c.frame shows that the rest of the frame still ran.
        parent.Get<Recorder>()!.Hook = hook => { if (hook == "frame") throw new InvalidOperationException("broken"); };
        Host.Step();
        Assert.Contains("c.frame", Taken());
        Assert.Equal("InvalidOperationException: broken", Assert.Single(TakeErrors()));
    }

    [Fact]
    public void ARepeatedCallGoesOnUntilItIsCancelled()
    {
        var component = new SceneObject("o").Add<Recorder>();
        var times = 0;
        component.CallEvery(Count, 0.05f);
        Host.Step(60);
        Assert.Equal(3, times);

        void Count()
        {
            // Cancels from inside the third call; the many steps that are left must not bring a
            // fourth.
            if (++times == 3) component.CancelCall(Count);
        }
    }

    [Fact]
    public void RoutinesEndWithTheirObjectsActivityAndTimedCallsDoNot()
    {
        var o = new SceneObject("o");
        var component = o.Add<Recorder>();
        var steps = new List<string>();
        component.StartRoutine(Run());
        component.CallLater(Later, 0.05f);
        // Switching off the component alone ends neither the routine nor the timed call. Only the
        // inactive object below ends the routine.
        component.Enabled = false;
        Host.Step(2);
        Assert.Equal(["first", "second", "third"], steps);
        o.Active = false;
        Host.Step(4);
        // The routine was waiting out its 0.01 seconds when the object went inactive. It is ended
        // rather than resumed, so its finally block runs but "never" is not added, while the timed
        // call still arrives.
        Assert.Equal(["first", "second", "third", "finally", "later"], steps);

        component.StartRoutine(Run());
        Assert.Contains("not active", Assert.Single(TakeErrors()));

        void Later() => steps.Add("later");

        IEnumerator<Wait> Run()
        {
            try
            {
                steps.Add("first");
                yield return Wait.FrameEnd;
                steps.Add("second");
                yield return Wait.NextFrame;
                steps.Add("third");
                yield return Wait.Seconds(0.01f);
                steps.Add("never");
            }
            finally
            {
                steps.Add("finally");
            }
        }
    }

    /// <summary>A window that gives its buttons back while it goes must not leave them behind, unseen, in front of everything.</summary>
    [Fact]
    public void NothingComesBackWhileItEnds()
    {
        var (parent, child) = Family();
        var part = child.Get<Recorder>()!;
        // Sets Enabled at each hook of the parent: false at "disabled", then true at "destroyed".
        // That last switch must not add a c.enabled entry or a second c.disabled.
        parent.Get<Recorder>()!.Hook = hook => part.Enabled = hook == "destroyed";
        Taken();
        parent.DestroyNow();
        Assert.Equal("p.disabled c.disabled p.destroyed c.destroyed", Taken());
    }

    [Fact]
    public void EachTestFindsStaticFieldsAsNew()
    {
        Assert.Empty(calls);
        Assert.Equal(0, Clock.Frame);
        // Leaves the list filled and then null, so whichever of the two tests runs second would
        // fail unless static fields had their initial values again.
        calls.Add("left behind");
        calls = null!;
    }

    [Fact]
    public void EachTestFindsStaticFieldsAsNewAgain() => EachTestFindsStaticFieldsAsNew();
}
