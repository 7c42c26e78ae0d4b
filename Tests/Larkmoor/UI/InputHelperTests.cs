/*
 * Checks that InputHelper keeps the input off while a requester still holds it, and that the
 * spinner follows the same kind of requests. ShowActivityView takes the input at once and shows
 * the spinner after a step, so several tests read Spins and IsOn together. Requesters are plain
 * objects or scene objects, and destroying a scene object ends its request.
 */
using static Larkmoor.UI.InputHelper;

namespace Larkmoor.Tests;

/// <summary>Who holds the input, and when the spinner turns.</summary>
public sealed class InputHelperTests() : WindowTest(("Plain", "animatedShow=\"false\"", ""))
{
    private readonly object a = new(), b = new();

    private static bool Spins => Windows.VisibleViews.Any(v => v is ActivityView);

    /// <summary>What the game knows and what the interface does always go together.</summary>
    private static bool IsOn
    {
        get
        {
            // Reading the property is a check in itself: it fails if either block differs from the
            // state being OFF.
            Assert.Equal((InputHelper.State == StateOfInput.OFF, InputHelper.State == StateOfInput.OFF), (UIEvents.IgnoreAll, InstancesManager.InputManager.BlockInputManager));
            return InputHelper.State == StateOfInput.ON;
        }
    }

    [Fact]
    public void TheLastRequesterGivesTheInputBack()
    {
        SwitchOFF(a);
        // Asking twice counts once: a single SwitchON(a) below ends a's hold, and b alone keeps
        // the input off.
        SwitchOFF(a);
        Switch(false, b);
        SwitchON(a);
        Assert.False(IsOn);
        Switch(true, b);
        Assert.True(IsOn);

        SwitchOFF(a);
        // Without a requester this drops the request of a. Setting State directly further down
        // adds no requester, so b's release is enough.
        SwitchON();
        SwitchOFF(b);
        InputHelper.State = StateOfInput.OFF;
        SwitchON(b);  // nothing is left of a
        Assert.True(IsOn);

        SwitchOFF();
        SwitchON(b);  // it never asked, but nobody else did by name
        Assert.True(IsOn);
    }

    [Fact]
    public void TheSpinnerTurnsUntilTheLastRequestEnds()
    {
        ShowActivityView(a);
        Host.Step();
        Assert.True(Spins);
        ShowActivityView(b);
        HideActivityView(a);
        Host.Step(60);
        // The end of a's request changes nothing while b's lasts, even after 60 steps.
        Assert.Equal((true, false), (Spins, IsOn));
        HideActivityView(b);
        // The input comes back without a step, while the spinner may take Animation + 1 steps to
        // go.
        Assert.True(IsOn);
        Host.Step(Animation + 1);
        Assert.False(Spins);
    }

    [Fact]
    public void ARequestThatEndsInItsFrameShowsNothing()
    {
        ShowActivityView(a);
        Assert.False(IsOn);
        HideActivityView(a);
        // Three steps, so that a spinner that starts late is noticed too.
        for (var i = 0; i < 3; i++)
        {
            Host.Step();
            Assert.Equal((false, true), (Spins, IsOn));
        }
    }

    [Fact]
    public void WhoeverIsDestroyedHoldsNothingAnyMore()
    {
        var (requester, other) = (new SceneObject("Requester"), new SceneObject("Other"));
        ShowActivityView(requester);
        SwitchOFF(other);
        Host.Step();
        requester.DestroyNow();
        // No call gives anything back here: the destroyed requester's hold has to end by the step,
        // while the other one still keeps the input off.
        Host.Step();
        Assert.False(IsOn);
        other.DestroyNow();
        Host.Step();
        Assert.True(IsOn);
        Host.Step(Animation + 1);
        Assert.False(Spins);
    }

    [Fact]
    public void TheSpinnerStaysAboveWindowsAndSurvivesTheScene()
    {
        ShowActivityView(a);
        // The spinner must appear even though the running tweens are dropped.
        Tweens.Clear();
        Host.Step();
        Open("Plain");
        Host.Step(2);
        // The spinner still comes first, although Plain was opened after it.
        Assert.IsType<ActivityView>(Windows.VisibleViews[0]);
        ChangeScene();
        // The request outlives the change of scene, and it takes HideActivityView to end it and
        // remove the spinner's object.
        Assert.False(IsOn);
        HideActivityView(a);
        Host.Step(Animation + 1);
        Assert.Null(Scenes.Find("ActivityView"));
    }
}
