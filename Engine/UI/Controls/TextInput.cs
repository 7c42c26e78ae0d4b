/*
 * A single string is kept with two positions in it, and typed text, keys, clipboard, pointer and
 * code all act through them. Edits by the player go through Insert, which cuts the text to the
 * limit, moves the caret and calls TextChanged; moves of the caret go through Select. Both paths
 * end in Redraw, which fills the label and passes the selection to a TextMarks widget beside it.
 * That widget is made when the field is first selected or deselected, and draws nothing while the
 * field is without focus. Positions count chars of the real text, so they are shifted by
 * firstShown before they reach the label.
 */
using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>
/// A line that the player writes in while it is selected. Enter submits, Tab goes on to the panel's next one. A label for more than one line shows all
/// of the text; one for a single line shows the part around the caret.
/// </summary>
public class TextInput : SceneComponent, IValued<string>, ISelected, IPressed, IDragged, IDoubleClicked, IKeyed, ITyped
{
    private const float BlinkSeconds = 0.5f;

    private string text = "";
    /// <summary>
    /// start is the end of the selection that stays put and end is the caret, so start may be the
    /// larger; equal values mean no selection. firstShown is the index of the first character that
    /// a single-line label shows.
    /// </summary>
    private int start, end, firstShown;
    /// <summary>
    /// changing is true while Changes runs; focusing is true from a focus that selected all until
    /// the next press event.
    /// </summary>
    private bool changing, focusing;
    private float blinkFrom;
    private TextMarks? marks;

    // Looks without text and without focus; a copy begins with those that the original shows.
    [Authored] private float? labelAlpha;
    [Authored] private string? restSprite;

    [Authored] public ActionList Changes { get; set; } = new();
    [Authored] public ActionList Submits { get; set; } = new();

    [Authored]
    public string Text
    {
        get => text;
        set
        {
            // The limit is applied before the comparison: with a limit of 3 and "abc" in place,
            // setting "abcd" changes nothing and runs no actions.
            value = Limited(value ?? "", "");
            if (text == value) return;
            text = value;
            // The caret keeps its index and is only pulled in when the new text is shorter, so
            // that later slices stay in range.
            start = Math.Min(start, text.Length);
            end = Math.Min(end, text.Length);
            TextChanged();
        }
    }

    string IValued<string>.Value => text;

    [Authored] public UILabel? Label { get; set; }

    /// <summary>Shown faintly while there is no text.</summary>
    [Authored] public string Placeholder { get; set { field = value ?? ""; Redraw(); } } = "";

    /// <summary>0 is any number.</summary>
    [Authored] public int CharacterLimit { get; set; }

    /// <summary>Shows dots, and gives nothing to the clipboard.</summary>
    [Authored] public bool Masked { get; set { field = value; Redraw(); } }
    [Authored] public bool SelectAllOnFocus { get; set; }

    /// <summary>What the object's own sprite shows while the player writes.</summary>
    [Authored, SpriteName] public string ActiveSprite { get; set; } = "";

    /// <summary>Where the selection begins; without one, where the caret stands.</summary>
    public int SelectionStart
    {
        get => Math.Min(start, end);
        set
        {
            var to = Math.Clamp(value, 0, text.Length);
            // Without a selection the caret moves along. With one its end stays unless it is
            // passed: 2 to 5 set to 7 becomes a caret at 7.
            Select(to, start == end ? to : Math.Max(to, SelectionEnd));
        }
    }

    /// <summary>
    /// A value before the start turns the selection round: 4 to 6 set to 2 reads as 2 to 4
    /// afterwards.
    /// </summary>
    public int SelectionEnd { get => Math.Max(start, end); set => Select(SelectionStart, Math.Clamp(value, 0, text.Length)); }

    public bool Focused => UIEvents.Selected == SceneObject;

    /// <summary>Shows text, caret and selection anew; to be called after the label was changed by others.</summary>
    public void Redraw()
    {
        // Property setters call this too, before the object is created; WhenCreated then makes up
        // for it.
        if (!Created || !Label.Exists) return;
        Label.Typed = true;
        Label.Markup = false;  // what a player wrote is text, whatever it looks like
        // Limits below 2 are brought to exactly 1, the value by which ShowPart knows a single
        // line.
        if (Label.MaxLines <= 1) (Label.MaxLines, Label.Overflow) = (1, Overflow.Clamp);
        // Taken once only, since the next line overwrites the label's alpha; read anew each time,
        // it would halve again with every redraw of an empty field.
        labelAlpha ??= Label.Alpha;
        Label.Alpha = labelAlpha.Value * (text == "" ? 0.5f : 1);
        if (text == "")
        {
            firstShown = 0;
            Label.Text = Placeholder == "" ? "\u200B" : Placeholder;  // a line without width, for the caret to stand in
        }
        else ShowPart(Label, Masked ? new string('•', text.Length) : text);
        // Restarts the blinking, so the caret is visible for the first half second after every
        // edit or move.
        blinkFrom = Clock.RealTime;
        marks?.Show(Label, Focused ? (ShownPlace(SelectionStart), ShownPlace(SelectionEnd)) : null, ShownPlace(end), text == "");
    }

    protected override void WhenCreated()
    {
        if (restSprite is not null && this.Get<UISprite>() is { } frame) frame.SpriteName = restSprite;
        Redraw();
    }

    protected override void WhenDisabled()
    {
        if (Focused) UIEvents.Selected = null;
    }

    protected override void EachFrame()
    {
        // One period is twice BlinkSeconds: 1.2 seconds after a redraw the remainder is 0.2, below
        // 0.5, and the caret shows.
        if (marks is not null && Focused) marks.CaretShows = (Clock.RealTime - blinkFrom) % (2 * BlinkSeconds) < BlinkSeconds;
    }

    void ISelected.OnSelect(bool selected)
    {
        if (!Label.Exists) return;
        if (this.Get<UISprite>() is { } frame && ActiveSprite != "")
        {
            restSprite ??= frame.SpriteName;
            frame.SpriteName = selected ? ActiveSprite : restSprite;
        }
        marks ??= TextMarks.For(Label);
        focusing = selected && SelectAllOnFocus;
        // Runs on losing the focus as well, and its Redraw lets the marks follow the new state.
        Select(SelectAllOnFocus ? 0 : text.Length, text.Length);
    }

    void IPressed.OnPress(bool pressed)
    {
        // The press that follows a select-all focus must not collapse that selection to a caret.
        // With left shift held, the old start stays and only the caret moves.
        if (pressed && !focusing && PointedAt() is { } at) Select(RawInput.Held(KeyCode.LeftShift) ? start : at, at);
        focusing = false;
    }

    void IDragged.OnDrag(Vector2 delta)
    {
        if (PointedAt() is { } at) Select(start, at);
    }

    void IDoubleClicked.OnDoubleClick() => Select(WordEdge(end, -1), WordEdge(end, 1));

    /// <summary>
    /// The label's rectangle on the screen, spanned by two of its corners; default where there is
    /// no label or camera.
    /// </summary>
    RectInt ITyped.Field
    {
        get
        {
            if (!Label.Exists || UIEvents.CameraOf(SceneObject) is not { } camera) return default;
            var (a, b) = (camera.WorldToScreen(Label.WorldCorners[0]), camera.WorldToScreen(Label.WorldCorners[2]));
            return RectInt.Around(new Vector2(a.X, a.Y), new Vector2(b.X, b.Y));
        }
    }

    void ITyped.OnTyped(string typed) => Insert(typed);

    void IKeyed.OnKey(KeyCode key)
    {
        var control = RawInput.Held(KeyCode.LeftControl) || RawInput.Held(KeyCode.RightControl);
        var shift = RawInput.Held(KeyCode.LeftShift) || RawInput.Held(KeyCode.RightShift);
        switch (key)
        {
            // Has to stand before the plain Enter case, which would submit.
            case KeyCode.Enter when RawInput.Held(KeyCode.LeftAlt): break;  // asks for another size of the window
            case KeyCode.Enter or KeyCode.KeypadEnter: Submits.Run(this); break;
            case KeyCode.Tab: GoOn(shift ? -1 : 1); break;
            // A plain arrow first collapses a selection to its near side without a further step.
            // These two cases must precede the general arrow cases, which would match as well.
            case KeyCode.Left when !shift && start != end && !control: Select(SelectionStart, SelectionStart); break;
            case KeyCode.Right when !shift && start != end && !control: Select(SelectionEnd, SelectionEnd); break;
            case KeyCode.Left: MoveCaret(control ? WordEdge(end, -1) : Step(end, -1)); break;
            case KeyCode.Right: MoveCaret(control ? WordEdge(end, 1) : Step(end, 1)); break;
            case KeyCode.Home or KeyCode.Up: MoveCaret(0); break;
            case KeyCode.End or KeyCode.Down: MoveCaret(text.Length); break;
            case KeyCode.Backspace: Erase(control ? WordEdge(end, -1) : Step(end, -1)); break;
            case KeyCode.Delete: Erase(control ? WordEdge(end, 1) : Step(end, 1)); break;
            case KeyCode.A when control: Select(0, text.Length); break;
            case KeyCode.C when control: CopySelection(); break;
            // The copy happens in the condition: where nothing is selected or the text is masked
            // it fails, and nothing is removed.
            case KeyCode.X when control && CopySelection(): Insert(""); break;
            case KeyCode.V when control: Insert(BackEnd.Window.ClipboardText); break;
        }

        void MoveCaret(int to) => Select(shift ? start : to, to);
    }

    private void Select(int from, int to)
    {
        (start, end) = (from, to);
        Redraw();
    }

    /// <summary>Puts text in the selection's place, as much of it as the limit allows.</summary>
    private void Insert(string typed)
    {
        var (before, after) = (text[..SelectionStart], text[SelectionEnd..]);
        // Line breaks become blanks and other control characters, tabs among them, are dropped
        // before the limit counts. With "hello", 1 to 3 selected, a limit of 6 and "abcd" typed,
        // "hlo" leaves room for 3: the result is "habclo" with the caret at 4.
        typed = Limited(string.Concat(typed.ReplaceLineEndings(" ").Where(c => !char.IsControl(c))), before + after);
        start = end = before.Length + typed.Length;
        if (before + typed + after == text) return;
        text = before + typed + after;
        TextChanged();
    }

    private void Erase(int to)
    {
        // Without a selection, the stretch from the caret to the given place becomes one, and
        // inserting nothing removes it. At either end of the text that stretch is empty.
        if (start == end) start = to;
        Insert("");
    }

    private bool CopySelection()
    {
        if (start == end || Masked) return false;
        BackEnd.Window.ClipboardText = text[SelectionStart..SelectionEnd];
        return true;
    }

    private string Limited(string added, string rest)
    {
        var room = CharacterLimit > 0 ? Math.Max(CharacterLimit - rest.Length, 0) : int.MaxValue;
        if (added.Length <= room) return added;
        // A cut never splits a surrogate pair: if the last char that fits is the first half of
        // one, it goes too, leaving one place unused.
        return added[..(room > 0 && char.IsHighSurrogate(added[room - 1]) ? room - 1 : room)];
    }

    private void TextChanged()
    {
        if (!Created) return;
        Redraw();
        // An action that sets Text while Changes runs gets its redraw but does not start the list
        // again, which could otherwise recurse without end.
        if (changing) return;
        changing = true;
        Changes.Run(this);
        changing = false;
    }

    private void GoOn(int direction)
    {
        using var inputs = Pooled<TextInput>.Take();
        if (this.GetUpwards<UIPanel>() is not { } panel) return;
        panel.AllBelow(inputs.List);
        inputs.List.RemoveAll(static i => !i.Enabled);
        // Adding the count before the remainder wraps both ways: from the first of three,
        // backwards gives (0 - 1 + 3) % 3 = 2, the last.
        var next = inputs.List[(inputs.List.IndexOf(this) + direction + inputs.List.Count) % inputs.List.Count];
        UIEvents.Selected = next.SceneObject;
    }

    /// <summary>The next place for the caret; what looks like one character is passed in one step.</summary>
    private int Step(int from, int direction)
    {
        if (direction > 0) return from < text.Length ? from + StringInfo.GetNextTextElementLength(text, from) : from;
        var at = 0;
        // Text elements can only be measured forwards, so a step back walks from the beginning and
        // stops at the last element that starts before the caret. A letter with a combining
        // accent, two chars, is passed from 2 to 0.
        for (int next; at < from && (next = at + StringInfo.GetNextTextElementLength(text, at)) < from; at = next) { }
        return Math.Min(at, from);
    }

    /// <summary>
    /// Skips what is neither letter nor digit, then the letters and digits. In "one two", going
    /// back from 7 gives 4, and from 4 gives 0.
    /// </summary>
    private int WordEdge(int from, int direction)
    {
        var at = from;
        while (Inside(at) && !char.IsLetterOrDigit(Next(at))) at += direction;
        while (Inside(at) && char.IsLetterOrDigit(Next(at))) at += direction;
        return at;

        bool Inside(int i) => direction > 0 ? i < text.Length : i > 0;
        char Next(int i) => direction > 0 ? text[i] : text[i - 1];
    }

    private int? PointedAt()
    {
        if (text == "") return 0;
        // The label knows only the shown part, so firstShown is added. Null, without label or
        // pointer, makes presses and drags do nothing.
        return Label.Exists && UIEvents.Current is { } pointer ? Math.Min(firstShown + Label.CharacterAt(pointer.Position), text.Length) : null;
    }

    /// <summary>
    /// Places before the shown part become 0, so a selection that begins out of sight is drawn from
    /// the label's first character.
    /// </summary>
    private int ShownPlace(int character) => Math.Max(character - firstShown, 0);

    private void ShowPart(UILabel label, string all)
    {
        if (label.MaxLines != 1)
        {
            label.Text = all;
            return;
        }
        all = all.Replace(' ', '\u00A0');  // a line that is cut off must not break at its blanks
        // Scrolling starts from the last position. The first loop drops characters in front until
        // the label's processed text reaches the caret. With room for 5 of 8 characters and the
        // caret at 8, firstShown goes from 0 to 3.
        firstShown = Math.Clamp(firstShown, 0, end);
        label.Text = all[firstShown..];
        while (firstShown < end && label.ProcessedText.Length < end - firstShown) label.Text = all[++firstShown..];
        // Where there is room again, what stands before comes back.
        while (firstShown > 0)
        {
            label.Text = all[(firstShown - 1)..];
            if (label.ProcessedText.Length < all.Length - firstShown + 1) break;
            firstShown--;
        }
        // The loop above may have left a trial text in the label that did not fit.
        label.Text = all[firstShown..];
    }
}

/// <summary>Caret and selection, between a label and what lies behind it.</summary>
internal sealed class TextMarks : UIWidget
{
    private static Material? plain;
    private static readonly Color selectionColor = new(0.21f, 0.68f, 0.92f, 0.4f);

    private UILabel? label;
    private (int From, int To)? selection;
    private int caret;
    private bool atStart;

    [NotAuthored] public bool CaretShows { get; set { if (field != value) MarkAsChanged(); field = value; } }

    internal static TextMarks For(UILabel label)
    {
        var parent = label.Transform.Parent!.SceneObject;
        var item = parent.Child("Marks") ?? new SceneObject("Marks", parent) { Layer = label.SceneObject.Layer };
        // Puts the marks no later than the label among its siblings; marks that already stand
        // earlier stay there.
        item.Transform.SiblingIndex = Math.Min(item.Transform.SiblingIndex, label.Transform.SiblingIndex);
        return item.Need<TextMarks>();
    }

    internal void Show(UILabel of, (int, int)? selected, int caretAt, bool empty)
    {
        (label, selection, caret, atStart, CaretShows) = (of, selected, caretAt, empty, true);
        Transform.LocalPosition = of.Transform.LocalPosition;
        (Pivot, Width, Height, Depth) = (of.Pivot, of.Width, of.Height, of.Depth);
        // Needed even if CaretShows was true already, as its setter marks a change only when the
        // value differs.
        MarkAsChanged();
    }

    protected override Material? ChooseMaterial() => plain ??= new Material(Engine.Shader.Plain);

    protected override void Fill(Geometry g)
    {
        if (selection is not var (from, to) || !label.Exists) return;
        // Height of one line: a printed height of 60 with two line breaks gives 20.
        var height = label.PrintedSize.Y / (label.ProcessedText.AsSpan().Count('\n') + 1);
        if (from < to)
        {
            var (a, b) = (label.CaretAt(from), label.CaretAt(to));
            g.AddQuad(new Vector2(a.X, a.Y - height), b, Rect.Unit, selectionColor.WithAlpha(selectionColor.A * FinalAlpha).ToRgba32());
        }
        if (!CaretShows) return;
        var at = atStart ? label.CaretAt(0) : label.CaretAt(caret);
        // Two units wide around the caret's place. It takes the label's colour but this widget's
        // alpha, so the faint placeholder does not make the caret faint.
        g.AddQuad(new Vector2(at.X - 1, at.Y - height), new Vector2(at.X + 1, at.Y), Rect.Unit, label.Color.WithAlpha(FinalAlpha).ToRgba32());
    }
}
