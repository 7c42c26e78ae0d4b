namespace Larkmoor.Map;

/// <summary>The cloth below a row of buttons: as long as there are buttons to be seen.</summary>
public sealed class DockWing : SceneComponent
{
    public Grid? grid;
    public UISprite? cloth;

    /// <summary>How much longer the cloth is than the row of buttons.</summary>
    public int margin = 101;

    private int shown = -1;

    protected override void EachFrameLate()
    {
        var count = 0;
        for (var i = 0; i < grid!.Transform.ChildCount; i++)
            if (grid.Transform[i].SceneObject.Active) count++;
        if (count == shown) return;
        shown = count;
        cloth!.Width = (int)(Math.Max(count, 1) * grid.CellWidth) + margin;
    }
}
