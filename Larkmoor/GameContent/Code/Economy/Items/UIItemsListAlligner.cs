/*
 * Snaps a scrolled grid so that one cell lies at the panel's left edge. Recenter runs on enabling
 * and after a drag: it finds the scroll view, measures the grid, picks a cell by position,
 * momentum and drag length, and hands it to CenterOn, which springs the panel there. The choice
 * stays in mCenteredObject, against which the next Recenter tells whether the drag has reached
 * another cell.
 */
namespace Larkmoor.Economy;

/// <summary>On the grid of a scrolled list: after each drag a cell comes to rest at the list's left edge.</summary>
public sealed class UIItemsListAlligner : SceneComponent
{
    public delegate void OnCenterCallback(SceneObject? centered);

    private const float Strength = 9, Seconds = 2, Look = 0.01f;

    public float springStrength = 8;

    /// <summary>A drag that goes further turns one cell on.</summary>
    public float nextPageThreshold;

    public Action? onFinished;
    public OnCenterCallback? onCenter;

    private ScrollView? mScrollView;
    private SceneObject? mCenteredObject;

    public int VisibleCount { get; private set; } = 2;
    public SceneObject? centeredObject => mCenteredObject;

    protected override void WhenEnabled() => Recenter();
    protected override void WhenDisabled() => mScrollView?.DragFinishes.Remove(OnDragFinished);

    public void OnDragFinished()
    {
        if (Enabled) Recenter();
    }

    public void Recenter()
    {
        if (!mScrollView.Exists)
        {
            mScrollView = this.GetUpwards<ScrollView>();
            if (mScrollView is null)
            {
                Log.Warn($"{nameof(UIItemsListAlligner)} requires {nameof(ScrollView)} on a parent object in order to work");
                Enabled = false;
                return;
            }
        }
        // Recenter runs again after a drag, so the list is emptied first, or the handler would be
        // registered twice.
        mScrollView.DragFinishes.Clear();
        mScrollView.DragFinishes.Add(OnDragFinished);
        if (Transform.ChildCount == 0 || this.Get<Grid>() is not { } grid) return;
        nextPageThreshold = grid.CellWidth * 0.5f;
        // A width of 500 with cells of 120 gives 4.17, so 4 cells count as visible.
        VisibleCount = (int)MathF.Round(mScrollView.Panel.ClipSize.X / grid.CellWidth);

        var edge = GetPanelCenter(Pivot.Left);
        var momentum = mScrollView.CurrentMomentum * mScrollView.MomentumAmount;
        var picked = edge - Look * Spring.Dampen(ref momentum, Strength, Seconds);
        mScrollView.CurrentMomentum = Vector3.Zero;  // or it would go on once the cell is in place
        var cells = new List<Transform>();
        for (var i = 0; i < Transform.ChildCount; i++)
            if (Transform[i].SceneObject.ActiveInScene) cells.Add(Transform[i]);
        var chosen = cells.MinBy(cell => Vector3.DistanceSquared(cell.Position, picked));
        var index = chosen is null ? 0 : cells.IndexOf(chosen);
        // Matters only when the nearest cell is the one already centred. With cells of 120 the
        // threshold is 60: a drag of -70 goes on to the next cell, one of 70 back to the cell
        // before, and the ends of the list hold.
        if (nextPageThreshold > 0 && UIEvents.Current is { } touch && mCenteredObject is not null && mCenteredObject == chosen?.SceneObject)
        {
            var way = mScrollView.Movement switch
            {
                Movement.Horizontal => touch.TotalDelta.X,
                Movement.Vertical => touch.TotalDelta.Y,
                _ => touch.TotalDelta.Length(),
            };
            if (way > nextPageThreshold && index > 0) chosen = cells[--index];
            else if (way < -nextPageThreshold && index < cells.Count - 1) chosen = cells[++index];
        }
        // The view must stay filled at the end: 10 cells with 4 visible give 6, so index 8 falls
        // back to 6. When everything fits, this is 0 and the first cell is taken; an empty grid
        // yields null.
        var last = Math.Max(grid.ChildList.Count - VisibleCount, 0);
        if (index >= last) chosen = grid.ChildList.ElementAtOrDefault(last);
        CenterOn(chosen, edge);
    }

    public void CenterOn(Transform? target)
    {
        if (mScrollView.Exists) CenterOn(target, GetPanelCenter(Pivot.Left));
    }

    /// <param name="panelCenter">Where the cell's left edge shall lie.</param>
    public void CenterOn(Transform? target, Vector3 panelCenter)
    {
        mCenteredObject = target?.SceneObject;
        if (target is not null && mScrollView.Exists)
        {
            var panel = mScrollView.Panel.Transform;
            var half = WidgetMath.Absolute(target.SceneObject).Size.X / 2;
            // The target's position is taken as its middle, hence the half width added to the
            // edge. A cell 70 too far right moves the panel 70 to the left.
            var offset = panel.PointToLocal(target.Position) - panel.PointToLocal(panelCenter + new Vector3(half, 0, 0));
            if (mScrollView.Movement == Movement.Vertical) offset.X = 0;
            if (mScrollView.Movement == Movement.Horizontal) offset.Y = 0;
            Spring.Move(panel.SceneObject, panel.LocalPosition - offset with { Z = 0 }, springStrength, onFinished);
        }
        // Fires when the choice is made, also for null; onFinished is left to the spring.
        onCenter?.Invoke(mCenteredObject);
    }

    /// <summary>In the world: the middle of the list's left or right edge, or of the whole list.</summary>
    public Vector3 GetPanelCenter(Pivot side)
    {
        var panel = mScrollView!.Panel;
        var middle = panel.ClipCenter + panel.ClipOffset;
        if (side == Pivot.Left) middle.X -= panel.ClipSize.X / 2;
        if (side == Pivot.Right) middle.X += panel.ClipSize.X / 2;
        return panel.Transform.PointToWorld(new Vector3(middle, 0));
    }
}
