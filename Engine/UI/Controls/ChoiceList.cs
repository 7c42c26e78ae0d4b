/*
 * Keeps entries and the index of the chosen one, and builds a drop-down list from copies of a
 * single row. A click toggles Shown, whose setter lets ShowRows match the rows to the entries
 * before the list appears; row i stands for entry i. A click on a row closes the list and goes to
 * Choose, which sets the label and reports a change. Open lists stand in a static list, from which
 * Shown and AnyOpen are read.
 */
using System.Numerics;

namespace Engine;

/// <summary>Shows the chosen one of several entries, and all of them in a list that opens when it is clicked.</summary>
public sealed class ChoiceList : SceneComponent, IClicked, IValued<string>
{
    private static readonly List<ChoiceList> open = [];

    private readonly List<(string Label, object? Data, Action? Action)> entries = [];
    /// <summary>
    /// Authored, like the height below, so that a copy of the control takes over the rows already
    /// made.
    /// </summary>
    [Authored] private List<SceneObject> rows = [];
    [Authored] private int listHeight;

    /// <summary>Is any list open? It closes by itself on Escape, after the game's own per-frame code has seen the key.</summary>
    public static bool AnyOpen => open.Count > 0;

    [Authored] public ActionList Changes { get; set; } = new();

    /// <summary>Shows the chosen entry.</summary>
    [Authored] public UILabel? Label { get; set; }

    /// <summary>What opens, over all panels. Its own widget grows downwards with the number of rows.</summary>
    [Authored]
    public SceneObject? List
    {
        get;
        set
        {
            field = value;
            if (Created) Hide();
        }
    }

    /// <summary>The first row, below the list; the others are copies of it.</summary>
    [Authored] public SceneObject? Row { get; set; }

    public int Chosen { get; private set; } = -1;
    public object? ChosenData => Chosen >= 0 ? entries[Chosen].Data : null;
    public string Value => Chosen >= 0 ? entries[Chosen].Label : "";

    /// <summary>Is the list open?</summary>
    public bool Shown
    {
        get => open.Contains(this);
        set
        {
            // Without entries it does not open, so ShowRows can count on at least one.
            if (value == Shown || !List.Exists || !Row.Exists || value && entries.Count == 0) return;
            if (value) ShowRows(List, Row);
            if (value) open.Add(this);
            else open.Remove(this);
            List.Active = value;
        }
    }

    public void Add(string label, object? data = null, Action? action = null)
    {
        entries.Add((label, data, action));
        // The rows on show were laid out for the entries before; the next opening does it anew.
        Shown = false;
    }

    public void Clear()
    {
        Shown = false;
        entries.Clear();
        Chosen = -1;
        if (Label.Exists) Label.Text = "";
    }

    /// <summary>
    /// The index must be one of entries; -1, for no choice, goes with notify off, since the entry's
    /// action is looked up. Chosen is set before the actions run, so they read the new value.
    /// </summary>
    public void Choose(int i, bool notify)
    {
        var changed = Chosen != i;
        Chosen = i;
        if (Label.Exists) Label.Text = Value;
        if (!notify || !changed) return;
        Guard.Run(entries[i].Action);
        Changes.Run(this);
    }

    protected override void WhenCreated()
    {
        Hide();
        foreach (var row in rows) Listen(row);
    }

    protected override void WhenDisabled() => Shown = false;

    protected override void EachFrameLate()
    {
        if (!Shown) return;
        // A press on nothing gives null and counts as elsewhere. One on the control is left to
        // OnClick: closing here would make that click open the list again.
        var elsewhere = RawInput.WentDown(MouseButton.Left) && UIEvents.ObjectAt(RawInput.MousePosition) is var target
            && target?.Transform.IsBelow(Transform) is not true && target?.Transform.IsBelow(List!.Transform) is not true;
        if (elsewhere || RawInput.WentDown(KeyCode.Escape)) Shown = false;
    }

    void IClicked.OnClick() => Shown = !Shown;

    /// <summary>
    /// Needed beside Shown, which does nothing for a list that was authored active but never
    /// opened.
    /// </summary>
    private void Hide()
    {
        if (List.Exists) List.Active = false;
    }

    private void ShowRows(SceneObject list, SceneObject first)
    {
        var height = first.Get<UIWidget>()?.Height ?? 0;
        if (rows.Count == 0)
        {
            rows.Add(first);
            Listen(first);
            // Measured once, while the list still has its height for one row.
            listHeight = list.Get<UIWidget>()?.Height ?? 0;
            var panel = list.Need<UIPanel>();
            (panel.UseSortingOrder, panel.SortingOrder) = (true, int.MaxValue);
        }
        while (rows.Count < entries.Count)
        {
            var row = SceneObject.Copy(first, first.Transform.Parent!.SceneObject);
            // Each row lies its index times the row height below the first: with 30, the third
            // lies 60 lower.
            row.Transform.LocalPosition = first.Transform.LocalPosition - new Vector3(0, height * rows.Count, 0);
            rows.Add(row);
            Listen(row);
        }
        for (var i = 0; i < rows.Count; i++)
        {
            rows[i].Active = i < entries.Count;
            if (i < entries.Count && rows[i].GetBelow<UILabel>(inactive: true) is { } label) label.Text = entries[i].Label;
        }
        // With a listHeight of 40, rows of 30 and 4 entries this gives 40 + 30 * 3 = 130.
        if (list.Get<UIWidget>() is { } frame) frame.Height = listHeight + height * (entries.Count - 1);
    }

    private void Listen(SceneObject row)
    {
        PointerListener.Get(row).Click += clicked =>
        {
            // Closed first, so that the actions find the list shut and may open it again.
            Shown = false;
            Choose(rows.IndexOf(clicked), true);
        };
    }
}
