/*
 * Checks how windows share the screen: those whose class is in the priority settings wait for a
 * turn, and those with turnOffMap hide the scene while they are open. The constructor hands the
 * window templates to the base class and fills in the priorities; each test then opens windows by
 * template name and moves time on with Host.Step. Visible turns what is on screen into names such
 * as Ten!0. Some changes are expected at once and others after a step, so the place of each Step
 * matters.
 */
using static Larkmoor.Tests.NotedWindow;

namespace Larkmoor.Tests;

/// <summary>Listed windows come one after another; some hide the scene.</summary>
public sealed class WindowsQueueTests : WindowTest
{
    private const string AtOnce = "animatedShow=\"false\" animatedClose=\"false\" ";

    public WindowsQueueTests() : base(
        ("Plain", AtOnce, ""),
        ("Ten", AtOnce + "class=\"TenWindow\"", ""),
        ("Twenty", AtOnce + "class=\"TwentyWindow\"", ""),
        ("Counting", AtOnce + "class=\"CountingWindow\"", ""),
        ("Map", AtOnce + "turnOffMap=\"true\" back=\"#back\" mainWindow=\"#main\"", "<Widget id=\"back\"/><Widget id=\"main\"/>"),
        ("GrownMap", "turnOffMap=\"true\" destroyOnClose=\"false\" back=\"#back\" mainWindow=\"#main\"", "<Widget id=\"back\"/><Widget id=\"main\" alpha=\"0.8\"/>"))
    {
        var model = (WindowPrioritySettingsModel)CurrentGameState.Instance!.GetModel(WindowPrioritySettingsModel.Path)!;
        model.Priority.Add(WindowPrioritySettingsModel.PriorityInfo.CreatePriorityInfo("TwentyWindow", 20));
        model.Priority.Add(WindowPrioritySettingsModel.PriorityInfo.CreatePriorityInfo("CountingWindow", 30));
        // Lower numbers go first, 10 before 20. This prefix differs from that of the nested
        // TenWindow, yet its windows are expected to queue, so the match must rest on the last
        // part of the name.
        model.Priority.Add(WindowPrioritySettingsModel.PriorityInfo.CreatePriorityInfo("Other.Place.TenWindow", 10));
    }

    private sealed class TenWindow : NotedWindow;
    private sealed class TwentyWindow : NotedWindow;

    private sealed class CountingWindow : NotedWindow
    {
        public int ReallyShown;

        public override void Show()
        {
            base.Show();
            // Show runs when the window joins the queue and again when it appears; realShow, read
            // after the base call, tells the two apart.
            if (realShow) ReallyShown++;
        }
    }

    private static string Visible => string.Join(", ", Windows.VisibleViews.Where(v => v is NotedWindow).Select(v => v.UniqueID["Test_".Length..]));

    [Fact]
    public void TheMostUrgentComesFirstAndTheOthersOneByOne()
    {
        var plain = Open("Plain");
        var twenty = Open("Twenty");
        var (first, second) = (Open("Ten"), Open("Ten"));
        Assert.Equal((false, true, true), (plain.WasQueued, twenty.WasQueued, first.WasQueued));
        plain.Close();
        Host.Step();
        Assert.Equal("Ten!0", Visible);
        // Closing the shown window brings the next one without a step.
        first.Close();
        Assert.Equal("Ten!1", Visible);
        Host.Step();
        // Open has already asked for showing, so this second Show must not queue the window twice:
        // once it closes, Twenty follows.
        Open("Ten").Show();
        second.Close();
        Host.Step();
        Assert.Equal("Ten!0", Visible);
        Windows.VisibleViews[0].Close();
        Assert.Equal("Twenty!0", Visible);
        Host.Step();
        Open("Ten");
        Host.Step(5);
        Assert.Equal("Twenty!0", Visible);  // whoever comes later waits, however urgent
    }

    /// <summary>What a window does when it appears happens at its turn, or when it is shown past the queue.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AWindowLearnsWhenItIsReallyShown(bool pastTheQueue)
    {
        var window = (CountingWindow)Create("Counting");
        if (pastTheQueue) window.ShowImpl();
        else
        {
            window.Show();
            Assert.Equal(0, window.ReallyShown);
            Host.Step();
        }
        Assert.Equal((1, "Counting!0"), (window.ReallyShown, Visible));
    }

    [Fact]
    public void WhatIsClosedOrDestroyedLeavesTheQueue()
    {
        var windows = Enumerable.Range(0, 5).Select(_ => Open("Ten")).ToList();
        windows[0].DestroyWindow(immediate: true);
        Host.Step();
        Assert.Equal("Ten!1", Visible);
        windows[2].Close();
        // Unlike a Close, this leaves the screen empty until the next step. Ten!2 was closed while
        // waiting, so the turn passes to Ten!3.
        windows[1].SceneObject.DestroyNow();  // shown, and gone without closing
        Assert.Equal("", Visible);
        Host.Step();
        Assert.Equal("Ten!3", Visible);
        windows[3].Close();
        Assert.Equal("Ten!4", Visible);
        windows[4].Close();
        Host.Step(3);
        Assert.Equal("", Visible);
        Open("Ten");
        Host.Step();
        Assert.Equal("Ten!0", Visible);
    }

    [Fact]
    public void TheEndOfASceneEmptiesTheQueue()
    {
        for (var i = 0; i < 3; i++) Open("Ten");
        Host.Step();
        // Drops the events so far, so that a Show found later can only come from a window left in
        // the queue.
        TakeEvents();
        ChangeScene();
        Host.Step(5);
        Assert.DoesNotContain("Show", TakeEvents());
        Open("Ten");
        Host.Step();
        Assert.Equal("Ten!0", Visible);
    }

    [Fact]
    public void TheClearingOfTweensDoesNotHoldTheQueue()
    {
        Open("Ten");
        // Falls between queueing and the turn, which therefore must not depend on a tween.
        Tweens.Clear();
        Host.Step();
        Assert.Equal("Ten!0", Visible);
    }

    /// <summary>A scene that windows can hide.</summary>
    private static SceneObject World()
    {
        // Inactive until the style is set, so the components wake up fully configured.
        var world = new SceneObject("World") { Active = false };
        world.Add<SceneLayer>().style = SceneLayer.LayerType.Scene;
        world.Add<DisableWithoutAnimations>();
        world.Active = true;
        return world;
    }

    [Fact]
    public void TheSceneComesBackWithTheWindowThatHidIt()
    {
        var world = World();
        // The window outlives its closing, so a second round shows whether the first left anything
        // behind.
        for (var round = 0; round < 2; round++)
        {
            var window = Open("GrownMap");
            Host.Step(Animation / 2);
            Assert.True(world.Active);
            Assert.Equal((1, Vector3.One), (window.CachedPanel!.Alpha, window.Transform.LocalScale));  // only its parts move
            Assert.InRange(window.mainWindow!.Transform.LocalScale.X, 0.6f, 1.1f);
            Host.Step(Animation);
            Assert.False(world.Active);

            var second = Open("GrownMap");
            Host.Step(Animation / 2);
            second.Close();  // it never hid anything
            Host.Step(Animation);
            Assert.False(world.Active);

            window.Close();
            // A repeated Close must not upset the account of who hides the scene, which returns
            // before the closing animation has run.
            window.Close();
            Assert.True(world.Active);
            Host.Step(Animation);
            // The alpha returns to the template's 0.8, not to 1.
            Assert.Equal((0.8f, Vector3.One), (window.mainWindow.Alpha, window.mainWindow.Transform.LocalScale));
        }
    }

    [Fact]
    public void ADestroyedWindowBringsTheSceneBack()
    {
        var world = World();
        var (first, second) = (Open("Map"), Open("Map"));
        Host.Step();
        Assert.False(world.Active);
        // Two windows hide the scene, so it stays hidden until the second is gone too.
        first.SceneObject.DestroyNow();
        Assert.False(world.Active);
        second.DestroyWindow(immediate: true);
        Assert.True(world.Active);
    }
}
