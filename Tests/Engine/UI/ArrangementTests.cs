/*
 * Checks how Grid and Table place their children. A grid uses cells of a fixed size, a table
 * measures its children and takes the largest of each column and row. Objects are added below the
 * container, one frame lays them out, and the positions in ChildList are compared, often as one
 * string; a direct call of Reposition lays out again without a frame.
 */
namespace Engine.Tests.UI;

public class ArrangementTests : UITest
{
    /// <summary>
    /// Child 2 is inactive and takes no cell, so five places are expected from six children. The
    /// pivot shifts the whole block: two columns and three rows from the bottom right corner move
    /// by (-40, 60), which brings the fifth child from (0, -60) to (-40, 0).
    /// </summary>
    [Theory]
    [InlineData(0, GridFlow.Rows, Pivot.TopLeft, "0,0 40,0 80,0 120,0 160,0")]
    [InlineData(2, GridFlow.Rows, Pivot.TopLeft, "0,0 40,0 0,-30 40,-30 0,-60")]
    [InlineData(2, GridFlow.Columns, Pivot.TopLeft, "0,0 0,-30 40,0 40,-30 80,0")]
    [InlineData(0, GridFlow.Rows, Pivot.Center, "-80,0 -40,0 0,0 40,0 80,0")]
    [InlineData(2, GridFlow.Rows, Pivot.BottomRight, "-40,60 0,60 -40,30 0,30 -40,0")]
    public void AGridPutsItsChildrenIntoCells(int perLine, GridFlow flow, Pivot pivot, string places)
    {
        var grid = new SceneObject("grid", Root.SceneObject).Add<Grid>();
        (grid.CellWidth, grid.CellHeight, grid.PerLine, grid.Flow, grid.Pivot) = (40, 30, perLine, flow, pivot);
        for (var i = 0; i < 6; i++) new SceneObject($"{i}", grid.SceneObject).Active = i != 2;
        Host.Step();
        Assert.Equal(places, string.Join(' ', grid.ChildList.Select(c => $"{c.LocalPosition.X},{c.LocalPosition.Y}")));
    }

    [Fact]
    public void AGridSortsByNameClosesGapsAndSpringsOnRequest()
    {
        var grid = new SceneObject("grid", Root.SceneObject).Add<Grid>();
        grid.Sorting = Sorting.Name;
        foreach (var name in new[] { "1_b", "0_c", "a", "B" }) new SceneObject(name, grid.SceneObject);
        Host.Step();
        // Capitals sort before small letters, so "B" precedes "a".
        Assert.Equal(["0_c", "1_b", "B", "a"], grid.ChildList.Select(c => c.SceneObject.Name));
        var last = grid.ChildList[3];
        grid.Animated = true;
        // The others move up by one cell of 100, but with animation on the last one still stands
        // at 300 and is on its way to 200 a frame later.
        grid.Remove(grid.ChildList[0]);
        Assert.Equal(300, last.LocalPosition.X);
        Host.Step();
        Assert.InRange(last.LocalPosition.X, 201, 299);
        grid.Animated = false;
        // Reposition reads the children afresh. The removed one is still a child of the grid, so
        // the last goes back to 300, and the running spring must stop or it would pull it away in
        // the next frame.
        grid.Reposition();
        Assert.Equal(300, last.LocalPosition.X);
        Host.Step();
        Assert.Equal(300, last.LocalPosition.X);
    }

    [Fact]
    public void ATableTakesTheSizeOfItsCells()
    {
        var table = new SceneObject("table", Root.SceneObject).Add<Table>();
        (table.Columns, table.Padding) = (2, new Vector2(5, 10));
        foreach (var (width, height) in new[] { (100, 20), (30, 40), (60, 20) }) Widget<UIWidget>(table.SceneObject, width, height);
        table.ChildList[1].SceneObject.Get<UIWidget>()!.Pivot = Pivot.TopLeft;
        var raised = 0;
        table.Repositioned += () => raised++;
        Host.Step();
        // Padding lies on both sides of a cell. The columns are 100 and 30 wide and the rows 40
        // and 20 high, so the second widget, placed by its top left corner, begins at 5 + 100 + 5
        // + 5 = 115.
        Assert.Equal("55,-20 115,-10 35,-80", Places());
        table.CellPivot = Pivot.Center;
        table.Pivot = Pivot.Center;
        table.Reposition();
        // The table measures 150 by 100, so centring moves it by (-75, 50). The lone cell of the
        // last row goes to the middle of the table at 0, not under the first column at -20.
        Assert.Equal("-20,20 40,40 0,-30", Places());
        Assert.Equal(1, raised);

        string Places() => string.Join(' ', table.ChildList.Select(c => $"{c.LocalPosition.X},{c.LocalPosition.Y}"));
    }

    [Fact]
    public void AnInnerTableIsLaidOutBeforeTheOuterOneMeasuresIt()
    {
        var outer = new SceneObject("outer", Root.SceneObject).Add<Table>();
        var inner = new SceneObject("inner", outer.SceneObject).Add<Table>();
        for (var i = 0; i < 3; i++) Widget<UIWidget>(inner.SceneObject);
        var after = Widget<UIWidget>(outer.SceneObject);
        Host.Step();
        // Three widgets of 100 side by side make the inner table 300 wide, and half the next
        // widget adds 50. Measured too early, they would still lie on top of each other and give
        // 150.
        Assert.Equal(350, after.Transform.LocalPosition.X);
    }
}
