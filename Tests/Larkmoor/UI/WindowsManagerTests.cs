/*
 * Checks how the windows manager numbers, reuses, orders and loads windows, and which of them the
 * back key reaches. The templates differ in the attributes that decide this, and three are wrong
 * on purpose: one whose Init throws, one with a misspelt attribute and one with an unknown class.
 * Tests open windows through Open, or through Create when a window must exist without being shown,
 * and then press keys, close windows or change the scene. Most use windows without animation, so
 * that a close is complete when the call returns.
 */
using static Larkmoor.Tests.NotedWindow;

namespace Larkmoor.Tests;

/// <summary>Many windows: their numbers, their order, and who hears of the back key.</summary>
public sealed class WindowsManagerTests : WindowTest
{
    /// <summary>
    /// Ends with a space, so that further attributes can follow directly.
    /// </summary>
    private const string AtOnce = "animatedShow=\"false\" animatedClose=\"false\" ";

    public WindowsManagerTests() : base(
        ("Plain", AtOnce, ""),
        ("Kept", AtOnce + "destroyOnClose=\"false\"", ""),
        ("Grown", "", ""),
        ("Lasting", AtOnce + "destroyOnLevelEnd=\"false\"", ""),
        ("Wall", AtOnce + "processBackButton=\"false\"", ""),
        ("Pane", AtOnce + "processBackButton=\"false\" inputBlockNeeded=\"false\"", ""),
        ("Broken", "class=\"BrokenWindow\"", ""),
        ("Misspelt", AtOnce + "closeSoundd=\"x\"", "<Widget id=\"part\"/>"),
        ("Classless", "class=\"Missing\"", "")) { }

    /// <summary>
    /// The template names this class itself, so the base class does not put NotedWindow in its
    /// place.
    /// </summary>
    private sealed class BrokenWindow : NotedWindow
    {
        public override void Init() => throw new InvalidOperationException("on purpose");
    }

    [Fact]
    public void NumbersAreTheSmallestFreeOnes()
    {
        var (first, second) = (Open("Plain"), Open("Plain"));
        Assert.Equal(("Test_Plain!0", "Test_Plain!1"), (first.UniqueID, second.UniqueID));
        Assert.Same(second, Windows.GetWindow("Test_Plain!1"));
        first.Close();
        Host.Step();
        var third = Open("Plain");
        // Number 0 is free again after the first window closed, while 1 is still taken, so the
        // third window gets 0 and not 2.
        Assert.Equal("Test_Plain!0", third.UniqueID);
        // An id is group, name, "!" and number. These lack the number, have one too many or no
        // digit, or name a window that does not exist; the answer is null and no exception.
        foreach (var id in (ReadOnlySpan<string>)["Test_Plain", "Test_Plain!1!1", "Test_Plain!x", "Test_Other!0", "Test_Plain!7"]) Assert.Null(Windows.GetWindow(id));
    }

    [Fact]
    public void AWindowWithoutATemplateIsNotMadeInSilence()
    {
        Assert.Null(Windows.CreateWindow(new TestStarter("Missing")));
        Assert.Contains(Host.Log, static line => line.Kind == LogKind.Warning && line.Message.Contains("'GUI/Test/Missing'") && line.Message.Contains(nameof(TestStarter)));
    }

    [Fact]
    public void AKeptWindowIsHandedOutAgain()
    {
        var window = Open("Kept");
        var other = Open("Plain");
        Host.Step();
        window.Close();
        // The first Create takes the kept window, so the second finds none waiting and has to
        // build another.
        Assert.Same(window, Create("Kept"));
        Assert.NotSame(window, Create("Kept"));
        Assert.Equal(("Test_Kept!0", false), (window.UniqueID, window.IsPreloaded));
        // Windows that are created but not shown do not count as visible.
        Assert.Equal([other], Windows.VisibleViews);
    }

    [Fact]
    public void ABrokenWindowIsLoggedAndRegisteredAllTheSame()
    {
        // Create still returns the window although its Init throws, and the manager knows it by
        // its id.
        var window = Create("Broken");
        Assert.Same(window, Windows.GetWindow("Test_Broken!0"));
        Assert.StartsWith("Failed to init view controller for starter (Test_Broken):on purpose\n", Assert.Single(TakeErrors()));
    }

    /// <summary>As a bundle may hold them that was made for another version of the game.</summary>
    [Fact]
    public void MistakesInATemplateAreNamedAndTheRestWorks()
    {
        var window = Open("Misspelt");
        Host.Step();
        // The two children are the backdrop and the part: the unknown attribute costs one error
        // with its place in the template, not the window.
        Assert.Equal((ViewController.WindowState.Visible, 2), (window.State, window.Transform.ChildCount));
        Assert.Contains("Template.xml(1,", Assert.Single(TakeErrors()));
        // An unknown class leaves nothing to show, so here the answer is null.
        Assert.Null(Windows.CreateWindow(new TestStarter("Classless")));
        Assert.Equal(2, TakeErrors().Count);
    }

    [Fact]
    public void TheTopmostWindowGetsTheBackKey()
    {
        var lower = Open("Plain");
        var upper = Open("Kept");
        Host.Step();
        Host.Press(KeyCode.Escape);
        Assert.Equal((ViewController.WindowState.Visible, ViewController.WindowState.Hidden), (lower.State, upper.State));
        // Shown again without a new Init its depth does not change; the key finds it all the same.
        upper.Show();
        Host.Step();
        Host.Press(KeyCode.Escape);
        // The second showing must again put the kept window ahead of the lower one.
        Assert.Equal((ViewController.WindowState.Visible, ViewController.WindowState.Hidden), (lower.State, upper.State));
        Host.Press(KeyCode.Escape);
        Assert.False(lower.Exists);
    }

    /// <summary>
    /// "Wall" ignores the key but still blocks input, so the key ends there. "Pane" blocks nothing
    /// and lets it through to the window below.
    /// </summary>
    [Theory]
    [InlineData("Wall", false)]
    [InlineData("Pane", true)]
    [InlineData("Grown", false)]  // it is still opening, and swallows the key
    public void TheBackKeyPassesOnlyWindowsThatLetInputThrough(string above, bool passes)
    {
        var lower = Open("Plain");
        Host.Step();
        // No frame follows before the key, so "Grown" is caught while opening.
        Open(above);
        Host.Press(KeyCode.Escape);
        Assert.Equal(passes, !lower.Exists);
    }

    /// <summary>An offer keeps itself above what opens, also while it is still to come.</summary>
    [Fact]
    public void AWindowThatIsStillToComeDoesNotTakeTheBackKey()
    {
        var open = Open("Plain");
        Host.Step();
        // On top by depth but never shown, so the key has to go to the window that is open.
        Create("Plain").BringToTop();
        Host.Press(KeyCode.Escape);
        Assert.False(open.Exists);
    }

    [Fact]
    public void AWindowFromTheLastSceneDoesNotTakeANewOneAlong()
    {
        var old = Open("Lasting");
        Host.Step();
        ChangeScene();
        Assert.Same(old, Windows.VisibleViews[0]);  // over all that the new scene has opened
        var next = Create("Lasting");
        // Both windows carry the same id, because the old one no longer holds its number after the
        // change of scene.
        Assert.Equal(old.UniqueID, next.UniqueID);
        old.Close();
        Host.Step();
        // Closing the old window must not remove the entry under the shared id, which now belongs
        // to the new one.
        Assert.Same(next, Windows.GetWindow(next.UniqueID));
    }

    [Fact]
    public void WindowsOfTheSceneAreNoDialogs()
    {
        Open("Pane");
        Host.Step();
        // Takes the windows open now as part of the scene; only what is opened beyond them counts
        // as a dialog.
        Assert.Equal(1, Windows.CaptureInitialWindowsCount());
        Assert.False(Windows.IsNonInitialWindowsExist);
        var dialog = Open("Plain");
        Assert.True(Windows.IsNonInitialWindowsExist);
        dialog.Close();
        Assert.False(Windows.IsNonInitialWindowsExist);
    }

    [Fact]
    public void AWindowThatCannotBeLoadedIsReported()
    {
        var answers = new List<object?>();
        Windows.LoadAndShowView(new TestStarter("Missing"), answers.Add);
        Host.Step(3);
        // A failed load still answers, once and with null, so a caller that waits is not left
        // hanging.
        Assert.Equal([null], answers);
        // Addresses are flat: the starter's name alone.
        Windows.LoadAndShowView(new TestStarter("GUI/Test/Plain"), answers.Add);
        Assert.True(Host.StepUntil(() => answers.Count == 2, 10));
        // The window arrives already shown, without a call to Show from here.
        var window = ((ViewControllerReference<ViewController>)answers[1]!).View!;
        Host.Step(2);
        Assert.Equal(ViewController.WindowState.Visible, window.State);
        window.Close();
        Host.Step(3);
    }
}
