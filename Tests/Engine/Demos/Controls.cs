/*
 * Builds one page of buttons, toggles, bars, text inputs, a choice list and drag-and-drop cells,
 * and wires many of them to one label at the bottom. Build makes that label first, because the
 * callbacks write to it through Tell, then calls one helper for each kind of control with the
 * page's book as parent. The state that callbacks need, such as whether a button has grown, lives
 * in captured locals, not in fields.
 */
using System.Numerics;

namespace Engine.Demos;

/// <summary>Every control on one page. The line at the bottom tells what happened last.</summary>
public sealed class Controls : Demo
{
    private UILabel news = null!;

    public override void Build()
    {
        var page = new Page("All controls", 900, 620);
        var book = page.Book;
        news = Page.Text(book, "Nothing has happened yet.", 0, -240, 700);
        news.Alignment = Alignment.Center;

        AddButtons(book);
        AddToggles(book);
        AddBars(book);
        AddInputs(book);
        AddChoices(book);
        AddCells(book);

        // It hangs from the root and not from the book, so its place comes from Edge and Offset,
        // and the 0, 0 given here is only a start.
        var corner = Page.Control<ScreenEdge>(page.Root, "round-tool", 0, 0, 54, 54, SpriteKind.Plain);
        (corner.Edge, corner.Offset) = (Pivot.BottomRight, new Vector2(-43, 43));
        // Leaving the tool empties the line, which also wipes what another control told before.
        PointerListener.Get(corner.SceneObject).Hover += (_, over) => Tell(over ? "The tool in the corner keeps its distance from the edge." : "");
    }

    private void Tell(string text) => news.Text = text;

    private void AddButtons(SceneObject book)
    {
        Page.Button(book, "leaf", "Play", -330, 215, () => Tell("Play!"));
        // The handler given here is empty because the real one needs the tween, and the tween
        // needs the finished button to sit on.
        var sky = Page.Button(book, "sky", "Dance", -170, 215, () => { });
        var dance = sky.SceneObject.Add<TweenPlayer>();
        (dance.Kind, dance.From, dance.To, dance.Easing, dance.Seconds) = (TweenKind.Scale, Vector3.One, new Vector3(1.15f, 1.15f, 1), Easing.OutBack, 0.25f);
        var grown = false;
        // The flag flips before it is passed on: the first click plays with true, the second with
        // false.
        sky.Clicks.Add(() => dance.Play(grown = !grown));
        var locked = Page.Button(book, "berry", "Discard", 150, 215, () => Tell("Discarded."));
        locked.Enabled = false;
        // It flips the lock, so a second press locks Discard again.
        Page.Button(book, "cream", "Unlock", -10, 215, () => locked.Enabled = !locked.Enabled);
    }

    private void AddToggles(SceneObject book)
    {
        for (var i = 0; i < 4; i++)
        {
            // Declared inside the loop so that each handler keeps its own name. The loop has a
            // single i, which would read 4 by the time of a click.
            var name = i == 0 ? "Music" : $"Page {i}";
            var toggle = Page.Control<Toggle>(book, i == 1 ? "toggle-on" : "toggle-off", -380 + i * 120, 145, 40, 40, SpriteKind.Plain);
            (toggle.LookTarget, toggle.OnSprite, toggle.OffSprite) = (toggle.SceneObject.Get<UISprite>(), "toggle-on", "toggle-off");
            // The three Page toggles share group 1, and just one of them, i == 1, starts on. Music
            // is in group 0 and starts off.
            toggle.Group = i == 0 ? 0 : 1;
            // The value is set before the handler is added, so building the page does not announce
            // it.
            toggle.Set(i == 1, false);
            toggle.Changes.Add(() => Tell($"{name} is {(toggle.Value ? "on" : "off")}."));
            Page.Text(toggle.SceneObject, name, 62, 0, 70);
        }
    }

    private void AddBars(SceneObject book)
    {
        var progress = Page.Sprite(book, "bar-track", -250, 35, 300, 24).SceneObject.Add<ProgressBar>();
        progress.Fill = Page.Sprite(progress.SceneObject, "bar-fill", 0, 0, 294, 18);
        progress.Value = 0.4f;
        // Bar and slider both start at 0.4, so they agree before the first drag.
        AddSlider(90, 0, value => progress.Value = value);
        // Five steps lie a quarter apart, so 0.75 * 4 reads "Step 3 of 4".
        AddSlider(-20, 5, value => Tell($"Step {value * 4:0} of 4"));

        void AddSlider(float y, int steps, Action<float> changed)
        {
            var slider = Page.Control<Slider>(book, "slider-track", -250, y, 300, 18);
            slider.Fill = Page.Sprite(slider.SceneObject, "slider-fill", 0, 0, 292, 10);
            slider.Thumb = Page.Sprite(slider.SceneObject, "slider-thumb", 0, 0, 36, 36, SpriteKind.Plain);
            (slider.Steps, slider.Value) = (steps, 0.4f);
            slider.Changes.Add(() => changed(slider.Value));
        }
    }

    private void AddInputs(SceneObject book)
    {
        AddInput(90, "Your name", false);
        AddInput(35, "A secret", true);

        void AddInput(float y, string placeholder, bool masked)
        {
            var input = Page.Control<TextInput>(book, "input", 60, y, 240, 44);
            (input.Label, input.ActiveSprite, input.Placeholder) = (Page.Text(input.SceneObject, "", 0, 0, 212, 18), "input-active", placeholder);
            (input.Masked, input.CharacterLimit, input.SelectAllOnFocus) = (masked, 40, true);
            // Tells just the length, so the masked input's text does not show up at the bottom.
            input.Submits.Add(() => Tell($"Entered: {input.Text.Length} characters"));
        }
    }

    private void AddChoices(SceneObject book)
    {
        var list = Page.Control<ChoiceList>(book, "input", 310, 90, 180, 44);
        list.Label = Page.Text(list.SceneObject, "", 0, 0, 150, 18);
        // The field is 44 high, so its lower edge is at -22. With its pivot at the top, the box
        // hangs from -24 and leaves a gap of 2.
        var box = Page.Sprite(list.SceneObject, "tooltip", 0, -24, 180, 52);
        box.Pivot = Pivot.Top;
        list.List = box.SceneObject;
        // The row is 40 high around -26, which leaves 6 above and below it in the box of 52.
        list.Row = Page.Control<Button>(box.SceneObject, "list-row", 0, -26, 164, 40).SceneObject;
        list.Row.Get<Button>()!.HoverSprite = "list-row-hover";
        Page.Text(list.Row, "", 0, 0, 130);
        foreach (var name in new[] { "Harbour", "Attic", "Lighthouse" }) list.Add(name, null, () => Tell($"On to the {name}."));
        list.Choose(0, false);
    }

    private void AddCells(SceneObject book)
    {
        for (var i = 0; i < 8; i++)
        {
            var cell = Page.Control<DropArea>(book, i < 4 ? "cell" : "cell-empty", -340 + i * 96, -110, 76, 76).SceneObject;
            // Just the first two cells get something to drag; the other six start as bare drop
            // areas.
            if (i is not (0 or 1)) continue;
            var star = Page.Control<DragItem>(cell, i == 0 ? "star" : "spark", 0, 0, 50, 50, SpriteKind.Plain);
            star.AsCopy = i == 1;
        }
        Page.Text(book, "The star moves to another cell, the spark leaves copies.", -30, -175, 700);
    }
}
