/*
 * Turns the simulated screen and checks that windows and their elements follow. A window named
 * "Board" has one template per orientation, ending in _l and _p, and is replaced on turning, while
 * "Plain" keeps its object and only its parts move or hide. Turn is the common step: it sets the
 * orientation and lets a few steps pass before anything is checked.
 */
using static Larkmoor.UI.WindowsManager;

namespace Larkmoor.Tests;

/// <summary>What follows the screen when it is turned.</summary>
public sealed class OrientationTests() : WindowTest(
    ("Board_l", "destroyOnClose=\"false\"", ""),
    ("Board_p", "", ""),
    ("Plain", "", "<Object id=\"part\" x=\"100\"><Component type=\"ScreenOrientationAnchor\" landscapeUIXOffset=\"-0.5\"/></Object>"
        + "<Object id=\"upright\"><Component type=\"ScreenOrientationVisible\" landscapeVisible=\"false\"/></Object>"))
{
    private void Turn(DeviceScreenOrientation to)
    {
        Windows.Turn(to);
        Host.Step(3);
    }

    [Fact]
    public void AWindowForOneOrientationIsBuiltAnewForTheOther()
    {
        var shown = new List<string>();
        // The reference outlives the window it points to, so its View is read again after the
        // turn.
        var reference = Windows.CreateWindow<NotedWindow>(new TestStarter("Board"))!;
        var old = reference.View!;
        var above = Open("Plain", old);
        old.OnWindowWasShown += w => shown.Add(w.SceneObject.Name);
        old.OnWindowClosed += w => shown.Add("closed " + w.SceneObject.Name);
        old.Show();
        // Puts the other window above the board, so that the check after the turn can tell whether
        // the replacement took the old place in the order.
        above.BringToTop();
        Host.Step(Animation + 1);
        Turn(DeviceScreenOrientation.Portrait);

        var next = reference.View!;
        Assert.Equal(("Board_p", "Test_Board!0", ViewController.WindowState.Visible), (next.SceneObject.Name, next.UniqueID, next.State));
        Assert.False(old.Exists);
        Assert.Equal([above, next], Windows.VisibleViews);
        next.Close();
        Host.Step(Animation + 1);
        // Both handlers were added to the old window. They pass to the new one, as "closed
        // Board_p" shows, yet the exchange itself reports neither a closing nor a second showing.
        Assert.Equal(["Board_l", "closed Board_p"], shown);
    }

    [Fact]
    public void APutAsideWindowWaitsInTheNewForm()
    {
        // Board_l is not destroyed on closing, so a hidden window remains to be exchanged, and
        // Create must hand out that one again.
        var kept = Create("Board");
        kept.Show();
        Host.Step(Animation + 1);
        kept.Close();
        Host.Step(Animation + 1);
        Turn(DeviceScreenOrientation.Portrait);
        Assert.False(kept.Exists);
        var waiting = Assert.Single(Windows.GetAllWindows("Test_Board", onlyActive: false));
        Assert.Same(waiting, Create("Board"));
    }

    [Fact]
    public void ElementsFindTheirPlaceOrHide()
    {
        Windows.UIRoot!.SceneObject.Need<SceneLayer>();
        var window = Open("Plain");
        Host.Step(3);
        var (part, upright) = (window.SceneObject.Child("part")!.Transform, window.SceneObject.Child("upright")!);
        Assert.Equal((512, false), (part.LocalPosition.X, upright.Active));  // the edge, at halves the even neighbour
        Turn(DeviceScreenOrientation.Portrait);
        Assert.Equal((100, true), (part.LocalPosition.X, upright.Active));
        // Turning back must give 512 again: the place is worked out anew and not added to the last
        // one.
        Turn(DeviceScreenOrientation.Landscape);
        Assert.Equal((512, false), (part.LocalPosition.X, upright.Active));
    }
}
