/*
 * Checks that an ItemsList turns item entries into cells, opens packs where asked, and that a
 * single cell can pass from one item to another. Make puts a copy of the list under an open
 * window, which gives it the ViewController handed to Init. The tests run Host.Step between Init
 * and reading the cells, because the cells and their pictures are ready only some steps later.
 */
namespace Larkmoor.Tests;

/// <summary>The row of items that windows show.</summary>
public sealed class ItemsListTests : EconomyTest
{
    private ItemsList Make()
    {
        Begin(("Items.Rope", """{ "$type": "Item" }"""), ("Items.Lamp", """{ "$type": "Item" }"""),
            ("Items.Box", """{ "$type": "Pack", "ShouldBeDecomposed": true, "ItemsList": [{ "ItemName": "Items.Rope", "Count": 3 }, { "ItemName": "Items.Lamp" }] }"""),
            ("Items.Crate", """{ "$type": "Pack", "ItemsList": [{ "ItemName": "Items.Lamp", "Count": 2 }] }"""));
        var window = MessageBox.ShowMessageBox(null, "ID_Text_Yes")!;
        Host.Step(40);
        return SceneObject.Copy(Assets.Load<SceneObject>("GUI/Shared/ItemCells")!, window.SceneObject).Get<ItemsList>()!;
    }

    [Theory]
    [InlineData(false, "Rope 3, Lamp, Crate")]
    [InlineData(true, "Rope 3, Lamp, Lamp 2")]
    public void PacksShowWhatTheyHold(bool all, string expected)
    {
        var (list, told) = (Make(), 0);
        list.OnItemsListFullfilled += _ => told++;
        for (var i = 0; i < 2; i++)
        {
            // The rope with count 0 and the unknown item get no cell of their own. The box opens
            // in both cases into Rope 3 and Lamp, not multiplied by its count of 2. The crate
            // lacks ShouldBeDecomposed and opens only when all is true; its Lamp 2 then stays
            // apart from the first lamp.
            list.Init(null, list.ViewController!, [Item("Rope", 0), Item("Box", 2), new("Items.Unknown", 1), Item("Crate", 1)], true, all, true);
            Host.Step(3);
        }
        // A cell without a count label gives the bare name, and TrimEnd takes off the space left
        // behind it.
        Assert.Equal(expected, string.Join(", ", list.Items.Select(static cell => $"{cell.Model!.Name} {(cell.count.Exists ? cell.count.Text : "")}".TrimEnd())));
        Assert.Equal(1, told);
    }

    /// <summary>Asked twice within a frame, the list shows what it was asked for last.</summary>
    [Fact]
    public void TheLastListCounts()
    {
        var list = Make();
        list.Init(null, list.ViewController!, [Item("Rope", 1), Item("Lamp", 1)], true, false, true);
        // The same two items in reverse order, so that anything left of the first request would
        // show.
        list.Init(null, list.ViewController!, [Item("Lamp", 1), Item("Rope", 1)], true, false, true);
        Host.Step(3);
        Assert.Equal(["Lamp", "Rope"], list.Items.Select(static cell => cell.Model!.Name));
    }

    /// <summary>A cell in view gets a thing of another collection: nobody tells it again that it can be seen.</summary>
    [Fact]
    public void ACellTakesThePicturesOfItsNextItem()
    {
        Begin(("Items.Rope", """{ "$type": "Item", "SpriteCollectionName": "GUI_Items" }"""), ("Items.Crab", """{ "$type": "Item", "SpriteCollectionName": "GUI_SeashoreCollection" }"""));
        var window = MessageBox.ShowMessageBox(null, "ID_Text_Yes")!;
        var cell = new SceneObject("Cell", window.SceneObject).Add<UIWidget>().SceneObject.Add<ItemsListTemplate>();
        (cell.sprite, cell.loading) = (new SceneObject("Picture", cell.SceneObject).Add<UISprite>(), new SceneObject("Loading", cell.SceneObject));
        var shown = new List<string?>();
        foreach (var name in (string[])["Rope", "Crab"])
        {
            // The same cell is filled twice. If it kept the rope's atlas for the crab, only one
            // distinct name would be found; a picture not loaded within the 90 steps would leave a
            // null.
            cell.Init(null, Item(name, 1).Model, 1, false, null, null, false, false, false);
            Host.Step(90);
            shown.Add(cell.sprite.Atlas?.CollectionName);
        }
        Assert.Equal((false, 2), (shown.Contains(null), shown.Distinct().Count()));
    }
}
