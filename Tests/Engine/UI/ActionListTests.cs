/*
 * Shows how a control's list of actions calls bound methods and plain code. The first test binds
 * methods of Receiver to a toggle, changes its value and reads what was logged; the second runs a
 * button's list that throws and empties itself on the way. Both log into the static calls list,
 * which Taken reads and clears between checks.
 */
namespace Engine.Tests.UI;

public class ActionListTests : EngineTest
{
    private static List<string> calls = [];

    /// <summary>
    /// The methods differ in what they take: nothing, the control by its own type or a base type,
    /// or its value. FindMethod must turn down the string parameter, which a toggle can't supply,
    /// and the private Say.
    /// </summary>
    public class Receiver : SceneComponent
    {
        public void Plain() => Say("plain");
        public void TakesControl(Toggle sender) => Say("toggle " + sender.SceneObject.Name);
        public void TakesAnyControl(SceneComponent sender) => Say("control " + sender.SceneObject.Name);
        public void TakesValue(bool on) => Say("value " + on);
        public void TakesOther(string text) => Say("never" + text);
        private void Say(string what) => calls.Add($"{SceneObject.Name}: {what}");
    }

    private static string Taken()
    {
        var all = string.Join(", ", calls);
        calls.Clear();
        return all;
    }

    [Fact]
    public void BoundMethodsTakeNothingTheControlOrItsValueAndFollowACopy()
    {
        var window = new SceneObject("window");
        var (receiver, toggle) = (window.Add<Receiver>(), new SceneObject("switch", window).Add<Toggle>());
        foreach (var name in new[] { "Plain", "TakesControl", "TakesAnyControl", "TakesValue" })
            toggle.Changes.Add(receiver, ActionList.FindMethod(typeof(Receiver), name, typeof(Toggle))!);
        Assert.Null(ActionList.FindMethod(typeof(Receiver), "TakesOther", typeof(Toggle)));
        Assert.Null(ActionList.FindMethod(typeof(Receiver), "Say", typeof(Toggle)));
        toggle.Changes.Add(() => calls.Add("code"));

        toggle.Value = true;
        Assert.Equal("window: plain, window: toggle switch, window: control switch, window: value True, code", Taken());

        // In the copy the bound methods point at the copied receiver, as the name in the log
        // shows. The action added from code is not carried over, so "code" is missing at the end.
        var copy = SceneObject.Copy(window);
        copy.Name = "copy";
        copy.GetBelow<Toggle>()!.Value = false;
        Assert.Equal("copy: plain, copy: toggle switch, copy: control switch, copy: value False", Taken());
    }

    [Fact]
    public void ARunningListMayBeChangedAndOneFaultStopsNoOther()
    {
        var button = new SceneObject("b").Add<Button>();
        var old = button.Clicks;
        // The second action empties the list while it runs, yet Second is still called, so a run
        // goes through the actions as they were when it began. The exception before it is reported
        // as an error and does not end the run.
        button.Clicks = new ActionList { () => throw new InvalidOperationException("broken"), () => button.Clicks.Clear(), Second };
        button.Clicks.Insert(0, () => calls.Add("first"));
        button.Clicks.Run(button);
        Assert.Equal("first, b", Taken());
        Assert.Single(TakeErrors());
        Assert.Empty(button.Clicks);
        Assert.Null(Control.Current);
        button.Clicks = old;
        button.Clicks.Add(Second);
        // Removal works because two delegates for the same method are equal, even when they are
        // separate objects.
        button.Clicks.Remove(Second);
        Assert.Empty(button.Clicks);

        void Second() => calls.Add(Control.Current!.SceneObject.Name);
    }
}
