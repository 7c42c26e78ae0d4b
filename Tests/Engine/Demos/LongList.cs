using System.Numerics;

namespace Engine.Demos;

/// <summary>A list of 3,000 rows with 12 row objects: those that leave at one end come in again at the other.</summary>
public sealed class LongList : Demo
{
    private const int Rows = 3000, Objects = 12, RowHeight = 60, ViewHeight = 480;

    private readonly List<(SceneObject Item, UILabel Label)> rows = [];
    private UILabel chosen = null!;
    private int first = -1;

    public override void Build()
    {
        var page = new Page("3,000 rows", 560, 620);
        chosen = Page.Text(page.Root, "", 0, -345, 400);
        chosen.Alignment = Alignment.Center;

        var item = new SceneObject("List", page.Book);
        var panel = item.Add<UIPanel>();
        (panel.Depth, panel.Clipping, panel.ClipSize) = (1, ClipMode.Area, new Vector2(430, ViewHeight));
        item.Add<BoxCollider>();
        for (var i = 0; i < Objects; i++) rows.Add(AddRow(item));

        var view = item.Add<ScrollView>();
        view.ContentArea = new Rect(-215, ViewHeight / 2 - Rows * RowHeight, 430, Rows * RowHeight);
        panel.ClipMoved += Follow;
        Follow(panel);

        var bar = Page.Control<ScrollBar>(page.Book, "scroll-track", 230, 0, 16, ViewHeight);
        bar.Thumb = Page.Sprite(bar.SceneObject, "scroll-thumb", 0, 0, 16, 48);
        view.VerticalBar = bar;
    }

    private (SceneObject, UILabel) AddRow(SceneObject list)
    {
        var row = Page.Control<Button>(list, "list-row", 0, 0, 420, RowHeight - 4);
        row.HoverSprite = "list-row-hover";
        row.SceneObject.Add<ScrollDrag>();
        var label = Page.Text(row.SceneObject, "", 0, 0, 380);
        row.Clicks.Add(() => chosen.Text = label.Text);
        return (row.SceneObject, label);
    }

    private void Follow(UIPanel panel)
    {
        var next = Math.Clamp((int)(-panel.ClipOffset.Y / RowHeight), 0, Rows - Objects);
        if (next == first) return;
        for (var i = next; i < next + Objects; i++)
        {
            if (first >= 0 && i >= first && i < first + Objects) continue;
            var (item, label) = rows[i % Objects];
            item.Transform.LocalPosition = new Vector3(0, (ViewHeight - RowHeight) / 2 - i * RowHeight, 0);
            label.Text = $"Row {i + 1}";
        }
        first = next;
    }
}
