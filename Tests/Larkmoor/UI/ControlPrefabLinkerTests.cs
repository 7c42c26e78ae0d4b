/*
 * Checks how ControlPrefabLinker creates a control below itself, replaces and clears it, and sets
 * its size, place and depth. Of the two templates, Holder carries the linker on a part of 300 by
 * 200 at depth 7, and Control is what gets linked. Linker() shows the window and steps once, and
 * the tests then call Link themselves.
 */
namespace Larkmoor.Tests;

public sealed class ControlPrefabLinkerTests() : WindowTest(
    ("Holder", "part=\"#part\" UIPanel.depth=\"5\"", "<Widget id=\"part\" width=\"300\" height=\"200\" depth=\"7\"><Component type=\"ControlPrefabLinker\" prefab=\"GUI/Test/Control\" offset=\"10 0 0\"/></Widget>"),
    ("Control", "class=\"UIWidget\" UIWidget.width=\"50\" UIWidget.height=\"40\" pivot=\"TopLeft\"", "<Panel depth=\"2\"><Widget depth=\"1\"/></Panel>"))
{
    private ControlPrefabLinker Linker()
    {
        var window = Create("Holder");
        window.Show();
        Host.Step();
        return window.part!.Get<ControlPrefabLinker>()!;
    }

    [Fact]
    public void AControlTakesThePlaceOfTheLastOne()
    {
        var linker = Linker();
        var loaded = new List<UIWidget>();
        linker.OnControlWasLoaded += loaded.Add;
        // The control now keeps its width of 50, while its height is still stretched from 40 to
        // the holder's 200.
        linker.fitWidth = false;
        Assert.True(linker.Link());
        Assert.True(linker.Link());
        Host.Step();
        // Both links raised the event, but after a step the second control is the one child left.
        Assert.Equal((1, loaded[1]), (linker.Transform.ChildCount, linker.LoadedControl));
        Assert.Equal(("Control", 50, 200, 7), (loaded[1].SceneObject.Name, loaded[1].Width, loaded[1].Height, loaded[1].Depth));
        Assert.Equal(new Vector3(-25 + 10, 100, 0), loaded[1].Transform.LocalPosition);  // its centre lies where the linker is, but for the offset

        // An object without a widget is refused, and the prefab stays as it was.
        Assert.False(linker.Link(new SceneObject("No widget")));
        Assert.Equal("Control", linker.prefab!.Name);
        linker.Clear();
        // The second call finds nothing to remove and must not throw.
        linker.Clear();
        Host.Step();
        Assert.Equal((0, null), (linker.Transform.ChildCount, linker.LoadedControl));
        linker.prefab = null;
        Assert.False(linker.Link());
    }

    [Fact]
    public void BroughtForwardAllOfItIsRaised()
    {
        var linker = Linker();
        linker.bringForward = true;
        var below = linker.UIPanel!.Depth;
        linker.Link();
        var panel = linker.LoadedControl!.Transform[0].SceneObject.Get<UIPanel>()!;
        // The control takes the holder's 7. Its panel adds its own 2 to the depth of the panel
        // around the linker, and the inner widget's 1 on top of 7 gives 8.
        Assert.Equal((7, below + 2, 8), (linker.LoadedControl!.Depth, panel.Depth, panel.Transform[0].SceneObject.UIWidget()!.Depth));
    }
}
