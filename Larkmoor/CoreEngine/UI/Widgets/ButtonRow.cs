namespace Larkmoor.UI;

/// <summary>
/// Buttons side by side around its middle, each as wide as its text wants. The row takes their size, so a window can grow with it: languages
/// differ a lot in the length of their words.
/// </summary>
public sealed class ButtonRow : UIWidget
{
    /// <summary>The least and the largest width of the row, and the least of a button.</summary>
    public int minWidth, maxWidth = 800, minButton = 150;
    public int gap = 30;

    /// <summary>Room between a text and its button's sides.</summary>
    public int inset = 24;

    private readonly List<(UIWidget Button, string Text)> arranged = [];

    protected override void EachLayout()
    {
        if (Changed()) Arrange();
    }

    private static UILabel? LabelOf(UIWidget button) => button.GetBelow<UILabel>(inactive: true);

    private bool Changed()
    {
        var count = 0;
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            if (!Transform[i].SceneObject.Active || Transform[i].SceneObject.UIWidget() is not { } button) continue;
            if (count == arranged.Count || arranged[count].Button != button || arranged[count].Text != (LabelOf(button)?.Text ?? "")) return true;
            count++;
        }
        return count != arranged.Count || count == 0 && Height != 0;
    }

    private void Arrange()
    {
        arranged.Clear();
        int total = 0, height = 0;
        for (var i = 0; i < Transform.ChildCount; i++)
        {
            if (!Transform[i].SceneObject.Active || Transform[i].SceneObject.UIWidget() is not { } button) continue;
            var label = LabelOf(button);
            button.Width = Math.Max(minButton, (int)(label?.NaturalSize.X ?? 0) + 2 * inset);
            (total, height) = (total + button.Width, Math.Max(height, button.Height));
            arranged.Add((button, label?.Text ?? ""));
        }
        var gaps = gap * Math.Max(arranged.Count - 1, 0);
        var room = maxWidth - gaps;
        if (total > room)
        {
            foreach (var (button, _) in arranged) button.Width = button.Width * room / total;  // their texts shrink and wrap
            total = room;
        }
        var x = -(total + gaps) / 2f;
        foreach (var (button, _) in arranged)
        {
            button.Transform.LocalPosition = new Vector3(x + button.Width / 2f, 0, 0);
            x += button.Width + gap;
        }
        (Width, Height) = (Math.Max(minWidth, total + gaps), height);
    }
}
