/*
 * Drives buttons, toggles, sliders, drag items, choice lists, tweens and screen edges with
 * simulated input, and checks what is shown and which callbacks run. Most subjects come from
 * Control, which puts a sprite, a collider and the component under test on one object below Root.
 * Mouse and key actions go through Host, whose Step runs the frames in which the controls react.
 * Look then reads a control's state back from its sprite name. The expected positions rest on a
 * 1024 x 768 screen with Root's origin at its centre.
 */
namespace Engine.Tests.UI;

public class ControlTests : UITest
{
    /// <summary>
    /// Screen point over Root's origin: half of 1024 x 768. A control made with x and y of 0 lies
    /// under it.
    /// </summary>
    private static readonly Vector2 middle = new(512, 384);

    /// <summary>
    /// The sprite and collider are in place before T is added, so T finds both on its object from
    /// its first moment. The sprite name "normal" is the state that Look later expects from an idle
    /// control.
    /// </summary>
    private T Control<T>(string name, float x = 0, float y = 0, int width = 100, int height = 40) where T : SceneComponent
    {
        var item = new SceneObject(name, Root.SceneObject);
        item.Transform.LocalPosition = new Vector3(x, y, 0);
        var face = item.Add<UISprite>();
        (face.Width, face.Height, face.SpriteName) = (width, height, "normal");
        item.Add<BoxCollider>();
        face.FitCollider = true;
        return item.Add<T>();
    }

    private static string Look(SceneComponent c) => c.Get<UISprite>()!.SpriteName;

    /// <summary>
    /// Follows one button through hover, press, leaving, release and disabling. The label below it
    /// stands for its content, which sinks by 4 units while the button is held.
    /// </summary>
    [Fact]
    public void AButtonShowsItsStateAndItsFaceMovesDown()
    {
        var button = Control<Button>("b");
        (button.HoverSprite, button.PressedSprite, button.DisabledSprite) = ("hover", "pressed", "disabled");
        var label = Widget<UILabel>(button.SceneObject);
        var clicks = 0;
        button.Clicks.Add(() => clicks++);

        Host.Mouse.MoveTo(middle);
        Host.Step();
        Assert.Equal("hover", Look(button));
        Host.Mouse.Down();
        // The lift is checked after several frames, here and on the way back, not in the frame of
        // the press.
        Host.Step(6);
        Assert.Equal(("pressed", -4f), (Look(button), label.Lift));
        // The button reaches 50 units from the middle, so 300 is well outside. It comes up while
        // the mouse button is still down, and the later release there must not count as a click.
        Host.Mouse.MoveTo(middle + new Vector2(300, 0));
        Host.Step(12);
        Assert.Equal(("normal", 0f), (Look(button), label.Lift));
        Host.Mouse.Up();
        Host.Step();
        Assert.Equal(0, clicks);
        Host.Tap(button.SceneObject);
        Assert.Equal(1, clicks);
        Host.Mouse.Click(middle, MouseButton.Right);
        Assert.Equal(1, clicks);

        // Disabling an inactive button must still change its sprite at once, without a frame in
        // between.
        button.SceneObject.Active = false;
        button.Enabled = false;
        Assert.Equal("disabled", Look(button));
        button.SceneObject.Active = true;
        Host.Tap(button.SceneObject);  // the collider stays
        Assert.Equal(("disabled", 1), (Look(button), clicks));
        button.Enabled = true;
        Assert.Equal("normal", Look(button));
    }

    /// <summary>
    /// While IgnoreAll is set no release is delivered, so the button has to come up by itself;
    /// otherwise it would stay in its pressed look.
    /// </summary>
    [Fact]
    public void AButtonWhosePressWasTakenAwayComesUpAgain()
    {
        var button = Control<Button>("b");
        button.PressedSprite = "pressed";
        Host.Mouse.MoveTo(middle);
        Host.Mouse.Down();
        Host.Step();
        Assert.Equal("pressed", Look(button));
        UIEvents.IgnoreAll = true;
        Host.Step();
        Assert.Equal("normal", Look(button));
    }

    /// <summary>
    /// Covers three rules of a group: switching one toggle on switches its neighbour off, tapping
    /// the one that is on changes nothing, and a toggle with the same group number in another panel
    /// is independent.
    /// </summary>
    [Fact]
    public void OneToggleOfAGroupIsOnAndTheStartIsSilent()
    {
        var changes = new List<string>();
        var tabs = new List<Toggle>();
        foreach (var name in new[] { "a", "b", "c" })
        {
            // Offsets of 0, 120 and 240 keep toggles of width 100 apart, so a tap reaches the one
            // meant.
            var tab = Control<Toggle>(name, tabs.Count * 120);
            tab.Group = 3;
            tab.Changes.Add(() => changes.Add($"{name}{(tab.Value ? '+' : '-')}"));
            tabs.Add(tab);
        }
        // The second argument suppresses the callback. An "a+" in the list would show that it
        // failed.
        tabs[0].Set(true, false);
        var elsewhere = Panel("other window").SceneObject.Add<Toggle>();
        elsewhere.Group = 3;
        // If groups reached across panels, this would switch the first tab off and leave "a-" in
        // the list.
        elsewhere.Value = true;
        Host.Step(2);
        Assert.Empty(changes);

        Host.Tap(tabs[1].SceneObject);
        Host.Tap(tabs[1].SceneObject);
        // The old toggle reports before the new one, and the second tap on b adds nothing.
        Assert.Equal(["a-", "b+"], changes);
        Assert.True(elsewhere.Value);
    }

    /// <summary>
    /// Value is set on a dormant template, and the copy must show it without reporting a change.
    /// The listener is added before the first frames run, so a late report during start-up would be
    /// counted.
    /// </summary>
    [Fact]
    public void ATemplatesToggleStartsSilentlyWithItsValue()
    {
        var template = SceneObject.CreateDormant("t");
        var toggle = template.Add<Toggle>();
        toggle.Mark = template.Add<UIWidget>();
        toggle.Value = true;
        var copy = SceneObject.Copy(template);
        var changes = 0;
        copy.Get<Toggle>()!.Changes.Add(() => changes++);
        Host.Step(2);
        // The copy's own widget must be at full alpha, which shows that Mark was carried over to
        // the copy and not left pointing at the template's widget.
        Assert.Equal((true, 0, 1f), (copy.Get<Toggle>()!.Value, changes, copy.Get<UIWidget>()!.Alpha));
    }

    /// <summary>
    /// The thumb is 20 wide in a slider of 220, which leaves 200 units of travel, from -100 to 100.
    /// Five steps are the values 0, 0.25, 0.5, 0.75 and 1.
    /// </summary>
    [Fact]
    public void ASliderIsPressedAndDraggedInSteps()
    {
        var slider = Control<Slider>("s", width: 220);
        slider.Thumb = Widget<UIWidget>(slider.SceneObject, 20, 20);
        slider.Fill = Widget<UIWidget>(slider.SceneObject, 212, 30);
        slider.Steps = 5;
        slider.Show();
        var values = new List<float>();
        slider.Changes.Add(() => values.Add(slider.Value));

        // The drag ends at 40, which is (40 + 100) / 200 = 0.7 and snaps to 0.75. The press at
        // -100 gives 0, the value it already had, so nothing is reported for it.
        Host.Mouse.Drag(middle + new Vector2(-100, 0), middle + new Vector2(40, 0), 14);
        Assert.Equal([0.25f, 0.5f, 0.75f], values);
        // At 0.75 the thumb stands at 0.75 * 200 - 100 = 50 and the fill is 0.75 * 212 = 159 wide.
        Assert.Equal((50f, 159), (slider.Thumb.Transform.LocalPosition.X, slider.Fill.Width));
        // 109 is still on the slider, which ends at 110, but beyond the thumb's travel, so the
        // value is held at 1.
        Host.Mouse.Click(middle + new Vector2(109, 0));
        Assert.Equal(1, slider.Value);
        slider.Value = 0.01f;
        Assert.Equal(0, slider.Value);
        // At value 0 the fill is switched off instead of being drawn with no width.
        Assert.False(slider.Fill.Enabled);
    }

    /// <summary>
    /// The drop area is 120 wide at x 300, so it covers 240 to 360. The item is released beside it,
    /// then on it, and at last dragged as a copy.
    /// </summary>
    [Fact]
    public void DragItemsMoveUnderADropAreaOrGoBack()
    {
        var bag = Panel("bag", 1).SceneObject;
        var area = Solid("area", Panel("front", 5).SceneObject, 300, width: 120);
        area.Add<DropArea>();
        var item = Solid("item", bag);
        item.Add<DragItem>();

        Host.Mouse.Drag(middle, middle + new Vector2(0, 200));
        // Nothing at (0, 200) accepts the item, so parent and local position are restored.
        Assert.Equal((bag.Transform, Vector3.Zero), (item.Transform.Parent, item.Transform.LocalPosition));
        Host.Mouse.MoveTo(middle);
        Host.Mouse.Down();
        Host.Step();
        Host.Mouse.MoveTo(middle + new Vector2(310, 20));
        Host.Step();
        Assert.Equal(new Vector3(310, 20, 0), item.Transform.Position);
        Host.Mouse.Up();
        Host.Step();
        Assert.Same(area.Transform, item.Transform.Parent);
        // After the drop the item is drawn by the panel of its new parent; one of its own would
        // keep it apart.
        Assert.Null(item.Get<UIPanel>());

        item.Get<DragItem>()!.AsCopy = true;
        Host.Mouse.Drag(middle + new Vector2(310, 20), middle + new Vector2(340, 0));
        Host.Mouse.Drag(middle + new Vector2(310, 20), middle);
        // The first drag ends inside the area and leaves a copy there, under the same name. The
        // second ends outside, so its copy is gone and the source stays where it was: two children
        // in all.
        Assert.Equal(["item", "item"], Enumerable.Range(0, area.Transform.ChildCount).Select(i => area.Transform[i].SceneObject.Name));
    }

    /// <summary>
    /// Opens the list and closes it in turn by Escape, by a click elsewhere and by choosing a row.
    /// </summary>
    [Fact]
    public void AChoiceListOpensChoosesAndCloses()
    {
        var list = Control<ChoiceList>("c");
        list.Label = Widget<UILabel>(list.SceneObject);
        list.List = new SceneObject("list", list.SceneObject);
        list.Row = Solid("row", list.List, y: -60, height: 30);
        Widget<UILabel>(list.Row);
        list.List.Active = false;
        var window = list.SceneObject.Add<UIPanel>();
        (window.UseSortingOrder, window.SortingOrder) = (true, 5);
        Solid("below the open list", list.SceneObject, y: -100);
        var done = new List<string>();
        list.Changes.Add(() => done.Add(list.Value));
        list.Add("one", 1, () => done.Add("action"));
        list.Add("two", 2);
        list.Add("three", 3);
        // Index 1 is the second entry, and false keeps the callback quiet, hence the count of 0
        // below.
        list.Choose(1, false);
        Assert.Equal(("two", 2, 0), (list.Label.Text, list.ChosenData, done.Count));

        Host.Tap(list.SceneObject);
        Assert.True(ChoiceList.AnyOpen);
        Host.Press(KeyCode.Escape);
        Assert.False(ChoiceList.AnyOpen);
        Host.Tap(list.SceneObject);
        Host.Mouse.Click(new Vector2(10, 10));
        Assert.False(list.Shown);
        Host.Tap(list.SceneObject);
        Host.Step();
        // Rows are 30 high and start at y -60, so the third lies at -60 - 2 * 30 = -120. The solid
        // at -100 is there to get in the way: the open list has to win the click.
        Host.Mouse.Click(middle + new Vector2(0, -120));
        Assert.Equal(("three", false), (list.Label.Text, list.Shown));
        Host.Tap(list.SceneObject);
        Host.Tap(list.Row);
        // Row itself serves as the first entry. An entry's own action runs before the list's
        // Changes.
        Assert.Equal(["three", "action", "one"], done);
    }

    [Fact]
    public void ATweenPlayerGoesForthAndBack()
    {
        var player = new SceneObject("p").Add<TweenPlayer>();
        (player.To, player.Seconds) = (new Vector3(100, 0, 0), 0.5f);
        var finished = 0;
        player.Finished.Add(() => finished++);
        player.Play(true);
        // A frame lasts 1/60 second, so 16 of them are about half of the 0.5 seconds.
        Host.Step(16);
        Assert.InRange(player.Transform.LocalPosition.X, 45, 55);
        player.Play(false);
        Host.Step(17);
        // Turning round midway starts from the current place, so 17 frames suffice to get back.
        // The interrupted way forth does not count as finished.
        Assert.Equal((0f, 1), (player.Transform.LocalPosition.X, finished));
    }

    [Fact]
    public void AnObjectStaysAtItsEdgeOfTheScreen()
    {
        var edge = new SceneObject("e", Root.SceneObject).Add<ScreenEdge>();
        (edge.Edge, edge.Offset, edge.RunOnce) = (Pivot.TopRight, new Vector2(-10, -20), true);
        Host.Step();
        // The top right corner is (512, 384) from the centre; the offset makes it (502, 364).
        Assert.Equal(new Vector3(502, 364, 0), edge.Transform.Position);
        Host.Resize(1366, 768);
        Host.Step(2);
        // With RunOnce the object ignores the new size until it is enabled again. Then it moves to
        // 1366 / 2 - 10 = 673.
        Assert.Equal(502, edge.Transform.Position.X);
        edge.Enabled = true;
        Host.Step();
        Assert.Equal(673, edge.Transform.Position.X);
    }
}
