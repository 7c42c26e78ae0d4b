/*
 * Types into text fields, moves the caret and uses the clipboard as a user would, and checks text,
 * selection and what the label shows. Input builds a field with a label and records its changes as
 * "name:text" and its submits as "name!text" in events; Taken returns and empties that record.
 * Keys reach a field after a tap on it, after Tab or when UIEvents.Selected is set. The test font
 * makes a letter 20 units wide, on which caret positions and the visible part of long texts
 * depend.
 */
namespace Engine.Tests.UI;

public class TextInputTests : UITest
{
    private static readonly Vector2 middle = new(512, 384);
    private readonly List<string> events = [];

    /// <summary>Its label is ten letters wide.</summary>
    private TextInput Input(string name, float y = 0)
    {
        var item = Solid(name, Root.SceneObject, y: y, width: 220, height: 40);
        var input = item.Add<TextInput>();
        var label = Widget<UILabel>(item, 200, 40, name: "Label");
        (label.Font, label.FontSize, label.MaxLines, label.Alignment, label.Overflow) = (TestFont.Make(), 40, 1, Alignment.Left, Overflow.Clamp);
        input.Label = label;
        input.Redraw();
        input.Changes.Add(() => events.Add($"{name}:{input.Text}"));
        input.Submits.Add(() => events.Add($"{name}!{input.Text}"));
        return input;
    }

    private string Taken()
    {
        var all = string.Join(" ", events);
        events.Clear();
        return all;
    }

    [Fact]
    public void WritingMovingAndErasing()
    {
        var input = Input("a");
        // No field has the focus yet, so this letter must be lost and leave no event.
        Host.Type("x");
        Host.Tap(input.SceneObject);
        Host.Type("one two");
        Assert.Equal("a:one two", Taken());
        Host.Press(KeyCode.Left, KeyCode.LeftControl);
        // Control+Left has put the caret before "two". The control character is dropped, the rest
        // is inserted there, and one call of Type gives one change.
        Host.Type("\u0001and ");
        Host.Press(KeyCode.Backspace);
        Host.Press(KeyCode.Home);
        Host.Press(KeyCode.Delete);
        Assert.Equal("a:one and two a:one andtwo a:ne andtwo", Taken());
        Host.Press(KeyCode.Right, KeyCode.LeftShift);
        Host.Press(KeyCode.Right, KeyCode.LeftShift);
        // Cuts the selected "ne"; pasted at the end it turns " andtwo" into " andtwone".
        Host.Press(KeyCode.X, KeyCode.LeftControl);
        Host.Press(KeyCode.End);
        Host.Press(KeyCode.V, KeyCode.LeftControl);
        Assert.Equal(" andtwone", input.Text);
        Host.Press(KeyCode.A, KeyCode.LeftControl);
        // The second sign is a sequence of several code points. Left and Delete must treat it as
        // one letter, since cutting it up would leave parts behind.
        Host.Type("é👩‍🚀");
        Host.Press(KeyCode.Left);
        Assert.Equal(1, input.SelectionStart);
        Host.Press(KeyCode.Delete);
        Assert.Equal("é", input.Text);
        Taken();
        Host.Press(KeyCode.Enter);
        Assert.Equal("a!é", Taken());
    }

    /// <summary>
    /// The key erases once, then waits before it repeats: one letter within the first 20 frames,
    /// four to eight more within the next 20.
    /// </summary>
    [Fact]
    public void AHeldKeyRepeats()
    {
        var input = Input("a");
        input.Text = "0123456789";
        UIEvents.Selected = input.SceneObject;
        Host.Hold(KeyCode.Backspace);
        Host.Step(20);
        Assert.Equal("012345678", input.Text);
        Host.Step(20);
        Assert.InRange(input.Text.Length, 1, 5);
    }

    /// <summary>
    /// Tab skips the disabled b, and from the last field goes round to the first; with Shift it
    /// goes back the other way.
    /// </summary>
    [Fact]
    public void TabGoesRoundAndDisabledOnesAreLeftOut()
    {
        var (a, _, c) = (Input("a", 100), Input("b"), Input("c", -100));
        Scenes.Find("b")!.Get<TextInput>()!.Enabled = false;
        (c.SelectAllOnFocus, c.Text) = (true, "old");
        Host.Tap(a.SceneObject);
        Host.Press(KeyCode.Tab);
        // Replaces "old", because SelectAllOnFocus selected it when Tab arrived.
        Host.Type("new");
        Host.Press(KeyCode.Tab);
        Assert.True(a.Focused);
        Host.Press(KeyCode.Tab, KeyCode.LeftShift);
        Assert.Equal(("new", true), (c.Text, c.Focused));
        c.Enabled = false;
        Assert.False(c.Focused);
    }

    [Fact]
    public void ThePointerPlacesTheCaretAndSelects()
    {
        var input = Input("a");
        input.Text = "two words";
        // The label's left edge. At 20 units a letter, 41 lies just after the second one, so the
        // caret goes to 2.
        var left = middle - new Vector2(100, 0);
        Host.Mouse.Click(left + new Vector2(41, 0));
        Assert.Equal((2, 2), (input.SelectionStart, input.SelectionEnd));
        Host.Mouse.Click(left + new Vector2(41, 0));
        // A second click in the same place selects the word around it.
        Assert.Equal((0, 3), (input.SelectionStart, input.SelectionEnd));
        Host.Mouse.Drag(left + new Vector2(101, 0), left + new Vector2(161, 0));
        // 101 and 161 units are 5 and 8 letters.
        Assert.Equal((5, 8), (input.SelectionStart, input.SelectionEnd));
    }

    /// <summary>
    /// Ten of the fourteen letters fit, and the part shown follows the caret. Spaces are drawn as
    /// no-break spaces, so those at the ends keep their width.
    /// </summary>
    [Fact]
    public void ALongTextShowsThePartAroundTheCaret()
    {
        var input = Input("a");
        UIEvents.Selected = input.SceneObject;
        Host.Type("first and last");
        Assert.Equal("t\u00A0and\u00A0last", input.Label!.ProcessedText);
        Host.Press(KeyCode.Home);
        Assert.Equal("first\u00A0and\u00A0", input.Label.ProcessedText);
        Host.Press(KeyCode.End);
        Host.Press(KeyCode.Backspace, KeyCode.LeftControl);
        // Control+Backspace removes "last"; the ten letters left fit, so the text is shown from
        // its start again.
        Assert.Equal("first\u00A0and\u00A0", input.Label.ProcessedText);
    }

    [Fact]
    public void LimitMaskPlaceholderAndMarkup()
    {
        var input = Input("a");
        (input.Placeholder, input.CharacterLimit) = ("Name", 5);
        Assert.Equal(("Name", 0.5f), (input.Label!.Text, input.Label.Alpha));
        // Assigning Text from within Changes must not raise Changes again. The single event below
        // shows that it does not.
        input.Changes.Add(() => input.Text = input.Text.ToUpperInvariant());
        UIEvents.Selected = input.SceneObject;
        Host.Type("[b]x👩");
        // "[b]x" has four characters and the emoji needs two UTF-16 units, so a limit of 5 leaves
        // it out whole instead of splitting it.
        Assert.Equal("a:[b]x", Taken());
        Assert.Equal(("[B]X", "[B]X", 1f), (input.Text, input.Label.ProcessedText, input.Label.Alpha));
        input.Masked = true;
        Assert.Equal("••••", input.Label.Text);
        Host.Press(KeyCode.A, KeyCode.LeftControl);
        Host.Press(KeyCode.C, KeyCode.LeftControl);
        Host.Press(KeyCode.End);
        Host.Press(KeyCode.V, KeyCode.LeftControl);
        // A masked text is not given to the clipboard, so pasting adds nothing.
        Assert.Equal("[B]X", input.Text);

        input.Text = "";
        var copy = SceneObject.Copy(input.SceneObject, Root.SceneObject).Get<TextInput>()!;
        copy.Text = "1";
        // The copy writes to its own label, which leaves the half-transparent placeholder state,
        // while the source keeps its empty text.
        Assert.Equal(1, copy.Label!.Alpha);
        Assert.Equal("", input.Text);
    }
}
