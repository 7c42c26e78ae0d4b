/*
 * Shows numbered rows in a clipped, scrolling panel and writes the text of a clicked row below it.
 * Build gives the RowList one template row, and RowShown rewrites a row object's label whenever it
 * stands for another index.
 */
using System.Numerics;

namespace Engine.Demos;

/// <summary>A list of 3,000 rows with 9 row objects: those that leave at one end come in again at the other.</summary>
public sealed class LongList : Demo
{
    private const int ViewHeight = 480;
    private UILabel chosen = null!;

    public override void Build()
    {
        var page = new Page("3,000 rows", 560, 620);
        // Made before the rows, because MakeRow hands this label to the Teller.
        chosen = Page.Text(page.Root, "", 0, -345, 400);
        chosen.Alignment = Alignment.Center;

        var item = new SceneObject("List", page.Book);
        var panel = item.Add<UIPanel>();
        (panel.Depth, panel.Clipping, panel.ClipSize) = (1, ClipMode.Area, new Vector2(430, ViewHeight));
        item.Add<BoxCollider>();
        var bar = Page.Control<ScrollBar>(page.Book, "scroll-track", 230, 0, 16, ViewHeight);
        bar.Thumb = Page.Sprite(bar.SceneObject, "scroll-thumb", 0, 0, 16, 48);
        item.Add<ScrollView>().VerticalBar = bar;

        var list = item.Add<RowList>();
        list.Row = MakeRow(page.Root);
        // The index counts from 0, so 2999 reads "Row 3000".
        list.RowShown += (row, i) => row.GetBelow<UILabel>()!.Text = $"Row {i + 1}";
        // Set last, when the template and the handler are in place.
        list.Count = 3000;
    }

    private SceneObject MakeRow(SceneObject root)
    {
        var row = Page.Control<Button>(root, "list-row", 0, 0, 420, 56);
        row.HoverSprite = "list-row-hover";
        row.SceneObject.Add<ScrollDrag>();
        row.SceneObject.Add<Teller>().Label = chosen;
        Page.Text(row.SceneObject, "", 0, 0, 380);
        row.SceneObject.Active = false;
        return row.SceneObject;
    }

    private sealed class Teller : SceneComponent, IClicked
    {
        public UILabel Label = null!;
        /// <summary>
        /// Reads the label at the click, since the same object shows different rows as the list
        /// scrolls.
        /// </summary>
        void IClicked.OnClick() => Label.Text = this.GetBelow<UILabel>()!.Text;
    }
}
