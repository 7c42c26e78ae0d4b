/*
 * Follows single windows through showing, closing, reuse and destruction. The constructor writes
 * five small templates that differ in animation and in what happens on close; Open creates and
 * shows one, and the tests step frames and compare the notes that NotedWindow collects. Those
 * notes lie in one static list that TakeEvents empties, so a comparison covers only what happened
 * since the last call. Boosted tells whether the raised frame rate of an animation is still in
 * force.
 */
using static Larkmoor.Tests.NotedWindow;

namespace Larkmoor.Tests;

/// <summary>One window's life: opening, closing, being kept, and what each gives back.</summary>
public sealed class ViewControllerTests : WindowTest
{
    /// <summary>
    /// The part's click attribute names Close, so tapping it closes the window as a player would.
    /// </summary>
    private const string Body = """<Widget id="part" width="200" height="100" fitCollider="true" click="Close"/>""";

    /// <summary>
    /// In "Tall" the two heights lie on either side of the limit: 912 shrunk to 0.8 is 729.6, and
    /// 729 just fits.
    /// </summary>
    public ViewControllerTests() : base(
        ("Plain", "part=\"#part\" animatedShow=\"false\" animatedClose=\"false\"", Body),
        ("Grown", "part=\"#part\"", Body),
        ("Kept", "part=\"#part\" destroyOnClose=\"false\" UIPanel.alpha=\"0.9\"", Body + "<Object id=\"spare\" active=\"false\"/>"),
        ("Lasting", "part=\"#part\" destroyOnLevelEnd=\"false\"", Body),
        ("Tall", "fitHeight=\"true\" destroyOnClose=\"false\" animatedShow=\"false\" animatedClose=\"false\"", """<Widget id="high" width="100" height="912" y="50"/><Widget id="low" width="100" height="729"/>""")) { }

    /// <summary>Half an animation: neither at its beginning nor at its end.</summary>
    private void Half() => Host.Step(Animation / 2);

    private static bool Boosted => Clock.TargetRate == 60;

    [Fact]
    public void WithoutAnimationAWindowStandsInTheNextFrame()
    {
        var window = Open("Plain");
        // Show is noted within the call itself; Size and Shown have to wait for the next frame.
        Assert.Equal("Show Plain", TakeEvents());
        Assert.Equal(ViewController.WindowState.Showing, window.State);
        Host.Step();
        Assert.Equal("Size Plain, Shown Plain", TakeEvents());
        // Showing a window that already stands notes nothing. Without an animation Close finishes
        // before it returns, and closing again adds nothing either.
        window.Show();
        window.Close();
        Assert.Equal("Hide Plain, Closed Plain, Destroyed Plain", TakeEvents());
        window.Close();
        Host.Step();
        Assert.Equal("", TakeEvents());
        Assert.False(window.Exists);
        Assert.False(Boosted);
    }

    [Fact]
    public void AWindowGrowsAndIsDeafMeanwhile()
    {
        var window = Open("Grown");
        Half();
        Assert.True(Boosted);
        // The upper bound lies above 1, which leaves room for the scale to overshoot on its way.
        Assert.InRange(window.Transform.LocalScale.X, 0.6f, 1.1f);
        Assert.InRange(window.CachedPanel!.Alpha, 0.3f, 0.7f);
        // The window's own part cannot be tapped while it grows, but the collider of the backdrop
        // stays on.
        Assert.False(window.part!.Get<BoxCollider>()!.Enabled);
        Assert.True(window.SceneObject.Child("WindowBackground")!.Get<BoxCollider>()!.Enabled);
        Host.Step(Animation);
        Assert.Equal((Vector3.One, 1, false), (window.Transform.LocalScale, window.CachedPanel.Alpha, Boosted));
        Host.Tap(window.part!);
        Host.Step(Animation);
        Assert.Equal("Show Grown, Size Grown, Shown Grown, Hide Grown, Closed Grown, Destroyed Grown", TakeEvents());
        Assert.False(Boosted);
    }

    /// <summary>The question whether to leave a duel does that, and a level may have just been reached.</summary>
    [Fact]
    public void AWindowThatIsOpeningWhenTheGameIsStoppedStillOpens()
    {
        var window = Open("Grown");
        Half();
        // With the scale at 0 game time stands still, so the opening has to run on time that
        // ignores it.
        Clock.Scale = 0;
        Host.Step(Animation);
        Assert.Equal(ViewController.WindowState.Visible, window.State);
    }

    [Fact]
    public void AClickBesideItClosesAWindowThatStands()
    {
        var window = Open("Grown");
        Half();
        // The same click comes twice: halfway through the opening it is ignored, and once the
        // window stands it closes it.
        Host.Mouse.Click(new Vector2(20, 20));
        Host.Step(Animation);
        Assert.Equal(ViewController.WindowState.Visible, window.State);
        Host.Mouse.Click(new Vector2(20, 20));
        Host.Step(Animation);
        Assert.False(window.Exists);
    }

    /// <summary>The second showing is as good as the first, in both ways of showing it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AKeptWindowComesBackWhole(bool immediately)
    {
        // Round 0 builds the window, and the later rounds get the kept one back from Create. Only
        // they can use ShowImmediate.
        for (var round = 0; round < 3; round++)
        {
            var window = Create("Kept");
            if (immediately && round > 0) window.ShowImmediate();
            else window.Show();
            Host.Step(Animation);
            Assert.Equal((ViewController.WindowState.Visible, Vector3.One), (window.State, window.Transform.LocalScale));
            // The animation ends at a full alpha of 1, while ShowImmediate leaves the 0.9 of the
            // template.
            Assert.Equal(immediately && round > 0 ? 0.9f : 1, window.CachedPanel!.Alpha);
            var (spare, part) = (window.SceneObject.Child("spare")!, window.part!);
            // The three children are the backdrop, the part and the spare; a fourth would be left
            // over from the round before.
            Assert.Equal((3, false, new Vector3(0)), (window.Transform.ChildCount, spare.Active, part.Transform.LocalPosition));
            // From here the window is put in disorder: a child too many, the spare switched on,
            // the part moved into it and shifted. The next round expects the template's state
            // again.
            var extra = new SceneObject("Extra", window.SceneObject);
            spare.Active = true;
            part.Transform.SetParent(spare.Transform, keepWorld: false);
            part.Transform.LocalPosition = new Vector3(70, 0, 0);
            Host.Step();
            Host.Tap(part);
            Host.Step(Animation);
            Assert.Equal((true, false, false), (window.Exists, window.SceneObject.Active, extra.Exists));
        }
        Assert.DoesNotContain("Destroyed", TakeEvents());
    }

    [Fact]
    public void ClosingHalfwayThroughOpeningClosesOnce()
    {
        var window = Open("Grown");
        Half();
        window.Close();
        Assert.True(Boosted);
        Host.Step(Animation);
        // There is no "Shown", because the opening never reached its end.
        Assert.Equal("Show Grown, Size Grown, Hide Grown, Closed Grown, Destroyed Grown", TakeEvents());
        Assert.Equal((false, false), (window.Exists, Boosted));

        window = Open("Plain");
        // Closed before its first frame, the window has not been measured yet, so "Size" is
        // missing as well.
        window.Close();
        Host.Step(2);
        Assert.Equal("Show Plain, Hide Plain, Closed Plain, Destroyed Plain", TakeEvents());
    }

    [Fact]
    public void ShowingHalfwayThroughClosingBringsTheWindowBack()
    {
        var window = Open("Grown");
        Host.Step(Animation);
        window.Close();
        Half();
        // This window would be destroyed at the end of its closing, so Show has to call that off
        // and not just reverse the movement.
        window.Show();
        Host.Step(Animation);
        Assert.Equal((ViewController.WindowState.Visible, Vector3.One, false), (window.State, window.Transform.LocalScale, Boosted));
        // The tap proves that the part hears input again after the interrupted closing.
        Host.Tap(window.part!);
        Host.Step(Animation);
        Assert.False(window.Exists);
    }

    [Fact]
    public void ShownAtOnceWhileItClosesAWindowIsWhole()
    {
        var window = Open("Grown");
        Host.Step(Animation);
        window.Close();
        Host.Step(20);
        window.ShowImmediate();
        // These frames would reveal a closing animation that still runs and pulls alpha or scale
        // away from 1.
        Host.Step(2);
        Assert.Equal((1, Vector3.One), (window.CachedPanel!.Alpha, window.Transform.LocalScale));
    }

    [Fact]
    public void AWindowThatIsDestroyedGivesBackItsBoost()
    {
        Open("Grown");
        Half();
        // The window goes in two ways, with its scene while half open and then directly before its
        // first frame. Neither lets the animation end, which would otherwise give the boost back.
        InstancesManager.LevelsManager!.GoTo("StartUp");
        Assert.False(Boosted);
        Open("Grown").SceneObject.DestroyNow();
        Assert.False(Boosted);
        Assert.EndsWith("Destroyed Grown", TakeEvents());
    }

    [Fact]
    public void AWindowThatOutlivesItsSceneOpensAcrossTheChange()
    {
        var window = Open("Lasting");
        // Takes away running tweens in the middle of the opening; the window must still arrive at
        // Visible with full alpha.
        Tweens.Clear();
        Host.Step(Animation);
        Assert.Equal((ViewController.WindowState.Visible, 1f), (window.State, window.CachedPanel!.Alpha));
    }

    [Fact]
    public void WhatIsTooHighIsShrunkEachTimeAlike()
    {
        // "Tall" is kept on closing, so round two measures a window that was shrunk before.
        // Shrinking it again would give 0.64 instead of 0.8.
        for (var round = 0; round < 2; round++)
        {
            var window = Open("Tall");
            Host.Step(2);
            var (high, low) = (window.SceneObject.Child("high")!.Transform, window.SceneObject.Child("low")!.Transform);
            Assert.Equal((0.8f, 0f), (high.LocalScale.X, high.LocalPosition.Y), (a, b) => Math.Abs(a.Item1 - b.Item1) + Math.Abs(a.Item2 - b.Item2) < 0.001f);
            Assert.Equal(Vector3.One, low.LocalScale);
            window.Close();
            Host.Step();
        }
    }

    [Fact]
    public void AChainClosesWithoutCallingClose()
    {
        var first = Open("Plain");
        var second = Open("Plain", first);
        Host.Step();
        TakeEvents();
        // Set on the second window, this takes its parent along, though nobody calls Close on the
        // first.
        second.CloseAllChainOnClose = true;
        second.Close();
        Host.Step();
        Assert.Equal((false, false), (first.Exists, second.Exists));
    }

    [Fact]
    public void AListenerThatThrowsLeavesTheWindowAlone()
    {
        var window = Open("Plain");
        // The exception comes in the middle of closing, yet the window must still be destroyed and
        // the error logged once.
        window.OnWindowClosed += _ => throw new InvalidOperationException("on purpose");
        Host.Step();
        window.Close();
        Host.Step();
        Assert.False(window.Exists);
        Assert.Single(TakeErrors());
    }
}
