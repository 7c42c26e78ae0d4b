using System.Numerics;

namespace Engine;

public enum Movement { Vertical, Horizontal, Free }

/// <summary>
/// Moves a clipped panel's content under its clip area: by drags, flings, the wheel and scroll bars. The object's own collider takes drags; rows and
/// buttons in front of it hand theirs on by a <see cref="ScrollDrag"/>.
/// </summary>
public sealed class ScrollView : SceneComponent, IPressed, IDragged, IPressLost
{
    private const float CoastStrength = 9, EdgeStrength = 30, ReturnStrength = 13, WheelStrength = 18;
    private const float WheelStep = 90;

    /// <summary>Units per second: below the first the view stands, above the second a press stops it and clicks nothing.</summary>
    private const float Standing = 8, Rushing = 150;

    private static readonly List<ScrollView> enabled = [];

    private UIPanel? panel;
    private ScrollBar? horizontalBar, verticalBar;
    private Vector2 travelled;
    private bool held, dragging, moving, contentChanged;
    private int framesSeen;

    public UIPanel Panel => panel ??= SceneObject.Need<UIPanel>();
    [Authored] public Movement Movement { get; set; }

    /// <summary>Where the content starts, and where it rests while it is smaller than the view.</summary>
    [Authored] public Pivot ContentPivot { get; set; } = Pivot.TopLeft;
    [Authored] public bool NoDragWhenFits { get; set; }

    /// <summary>While everything fits, the space around the content belongs to what lies behind the view.</summary>
    [Authored] public bool YieldsWhenFits { get; set; }
    [Authored] public ScrollBar? HorizontalBar { get => horizontalBar; set => Follow(ref horizontalBar, value, 0); }
    [Authored] public ScrollBar? VerticalBar { get => verticalBar; set => Follow(ref verticalBar, value, 1); }

    /// <summary>The content's place in the panel's space where rows are pooled and only a few exist; else its widgets are measured.</summary>
    [Authored] public Rect? ContentArea { get; set; }

    /// <summary>Units per second.</summary>
    public Vector3 CurrentMomentum { get; set; }

    /// <summary>How much of a fling's speed the view takes over, in percent.</summary>
    [Authored] public float MomentumAmount { get; set; } = 100;

    /// <summary>Runs whenever the content has moved.</summary>
    [Authored] public ActionList Moves { get; set; } = new();
    [Authored] public ActionList DragStarts { get; set; } = new();
    [Authored] public ActionList DragFinishes { get; set; } = new();

    /// <summary>Runs when the content has come to rest.</summary>
    [Authored] public ActionList Stops { get; set; } = new();

    internal CenterOnChild? Centering;

    /// <summary>Goes to the start that <see cref="ContentPivot"/> names.</summary>
    public void ResetPosition()
    {
        Halt();
        var (low, high) = Range();
        MoveTo(AxesOf(Start(low, high), Panel.ClipOffset));
        UpdateScrollBars();
    }

    /// <summary>Moves the content; positive y shows lower rows.</summary>
    public void MoveRelative(Vector3 by)
    {
        if (by == Vector3.Zero) return;
        Panel.Transform.LocalPosition += by;
        Panel.ClipOffset -= new Vector2(by.X, by.Y);
    }

    /// <summary>Brings content that was moved too far back to the edge; false when it lies well.</summary>
    public bool RestrictWithinBounds(bool instant)
    {
        var target = Restricted(Panel.ClipOffset);
        if (Vector2.Distance(target, Panel.ClipOffset) < 0.5f) return false;
        CurrentMomentum = Vector3.Zero;
        if (instant) MoveTo(target);
        else SpringTo(target, ReturnStrength);
        return true;
    }

    /// <summary>To be called after the content changed its size while the view stood still.</summary>
    public void UpdateScrollBars()
    {
        if (horizontalBar is null && verticalBar is null) return;
        var (low, high) = Range();
        for (var axis = 0; axis < 2; axis++)
        {
            if ((axis == 0 ? horizontalBar : verticalBar) is not { Exists: true } bar) continue;
            var (room, seen, at) = (high[axis] - low[axis], Panel.ClipSize[axis], Panel.ClipOffset[axis]);
            bar.Alpha = room > 0.5f ? 1 : 0;
            if (room <= 0.5f) continue;
            var beyond = MathF.Max(MathF.Max(low[axis] - at, at - high[axis]), 0);
            bar.Size = MathF.Max(seen - beyond, 0) / (room + seen);
            var share = (at - low[axis]) / room;
            bar.Set(axis == 0 ? share : 1 - share, false);
        }
    }

    /// <summary>To be called when cells of the view were arranged anew, or some came or went.</summary>
    internal void ContentChanged() => contentChanged = true;

    internal void Hold(bool pressed)
    {
        if (pressed)
        {
            if (CurrentMomentum.Length() > Rushing && UIEvents.Current is { } pointer) pointer.MayClick = false;
            Halt();
            held = true;
            return;
        }
        if (!held) return;
        held = false;
        MeasureSpeed();
        if (dragging)
        {
            dragging = false;
            CurrentMomentum *= MomentumAmount / 100;
            DragFinishes.Run(this);
        }
        moving = true;
        if (Centering.Exists) Centering.Recenter();
    }

    internal void Drag(Vector2 pixels)
    {
        var (low, high) = Range();
        if (!held || NoDragWhenFits && Fits(low, high)) return;
        if (!dragging)
        {
            dragging = true;
            DragStarts.Run(this);
        }
        var by = AxesOf(pixels * UIEvents.UnitsPerPixel, Vector2.Zero);
        var beyond = Panel.ClipOffset - Restricted(Panel.ClipOffset);
        for (var axis = 0; axis < 2; axis++)
            if (beyond[axis] * by[axis] < 0) by[axis] /= 1 + MathF.Abs(beyond[axis]) / 40;  // pulled over the edge it follows ever less
        travelled += by;
        MoveRelative(new Vector3(by, 0));
    }

    /// <summary>Scrolls the view in front at a place of the screen, unless something lies over it.</summary>
    internal static void Wheel(Vector2 screen, SceneObject? over, float notches)
    {
        ScrollView? front = null;
        foreach (var view in enabled)
            if (view.IsUnder(screen, over) && (front is null || DrawPlace.Rank(view.Panel) > DrawPlace.Rank(front.Panel))) front = view;
        front?.Wheel(notches);
    }

    protected override void WhenEnabled()
    {
        enabled.Add(this);
        Panel.ClipMoved += ContentMoved;
        FitCollider();
    }

    protected override void WhenStarted() => UpdateScrollBars();

    protected override void WhenDisabled()
    {
        enabled.Remove(this);
        Panel.ClipMoved -= ContentMoved;
        held = dragging = moving = false;
        CurrentMomentum = Vector3.Zero;
    }

    protected override void EachFrameLate()
    {
        // Grids place their cells in the first layout pass; before it nothing can be measured.
        if (framesSeen < 2 && ++framesSeen == 2)
        {
            UpdateScrollBars();
            contentChanged = true;
        }
        if (contentChanged && YieldsWhenFits) FitCollider();
        contentChanged = false;
        if (held) MeasureSpeed();
        else if (moving && SpringAtWork is null) Coast();
    }

    void IPressed.OnPress(bool pressed) => Hold(pressed);
    void IDragged.OnDrag(Vector2 delta) => Drag(delta);
    void IPressLost.OnPressLost() => Hold(false);

    private PanelSpring? SpringAtWork => Panel.Get<PanelSpring>() is { Enabled: true } spring ? spring : null;

    private void Coast()
    {
        var outside = Restricted(Panel.ClipOffset) != Panel.ClipOffset;
        var momentum = CurrentMomentum;
        var way = Spring.Dampen(ref momentum, outside ? EdgeStrength : CoastStrength, Clock.RealDelta);
        CurrentMomentum = momentum;
        MoveRelative(way);
        if (momentum.Length() > (outside ? Rushing : Standing)) return;
        CurrentMomentum = Vector3.Zero;
        if (!RestrictWithinBounds(false)) Rest();
    }

    private void Rest()
    {
        moving = false;
        MoveTo(Vector2.Round(Panel.ClipOffset));  // what rests lies on whole units
        Stops.Run(this);
    }

    private void Halt()
    {
        CurrentMomentum = Vector3.Zero;
        travelled = Vector2.Zero;
        if (SpringAtWork is { } spring) spring.Enabled = false;
    }

    /// <summary>
    /// The speed follows the pointer's within a few frames. One that rests before its release throws nothing; the single frame without a move that a
    /// release often brings hardly counts.
    /// </summary>
    private void MeasureSpeed()
    {
        if (Clock.RealDelta <= 0) return;
        var speed = new Vector3(travelled / Clock.RealDelta, 0);
        CurrentMomentum = Vector3.Lerp(CurrentMomentum, speed, 1 - MathF.Exp((speed == Vector3.Zero ? -15 : -30) * Clock.RealDelta));
        travelled = Vector2.Zero;
    }

    private void Wheel(float notches)
    {
        if (Centering.Exists)
        {
            Centering.Wheel(notches);
            return;
        }
        CurrentMomentum = Vector3.Zero;
        moving = true;
        var from = SpringAtWork is { } spring ? OffsetAt(spring.Target) : Panel.ClipOffset;
        var by = Movement == Movement.Horizontal ? new Vector2(-notches, 0) : new Vector2(0, notches);
        SpringTo(Restricted(from + by * WheelStep), WheelStrength);
    }

    private bool IsUnder(Vector2 screen, SceneObject? over)
    {
        if (held || UIEvents.CameraOf(SceneObject) is not { } camera || !camera.PixelRect.Contains(screen)) return false;
        var ray = camera.ScreenRay(screen);
        if (!ray.HitsPlane(Transform.Position, Vector3.UnitZ, out var distance) || !Panel.Shows(ray.Point(distance))) return false;
        var (low, high) = Range();
        if (Fits(low, high)) return false;
        return over is null || over.Transform.IsBelow(Transform) || over.GetUpwards<UIPanel>() is not { } other || DrawPlace.Rank(other) <= DrawPlace.Rank(Panel);
    }

    private void ContentMoved(UIPanel _)
    {
        FitCollider();
        UpdateScrollBars();
        Moves.Run(this);
    }

    /// <summary>The object moves with the content, its collider stays on the clip area.</summary>
    private void FitCollider()
    {
        if (this.Get<BoxCollider>() is not { } box) return;
        (box.Center, box.Size) = (new Vector3(Panel.ClipCenter + Panel.ClipOffset, 0), new Vector3(Panel.ClipSize, 1));
        if (!YieldsWhenFits) return;
        var (low, high) = Range();
        box.Enabled = !Fits(low, high);
    }

    private void Follow(ref ScrollBar? field, ScrollBar? bar, int axis)
    {
        if (field is not null) field.Moved = null;
        field = bar;
        if (bar is not null) bar.Moved = () => ShowShare(axis, bar.Value);
    }

    private void ShowShare(int axis, float value)
    {
        Halt();
        var (low, high) = Range();
        var to = Panel.ClipOffset;
        to[axis] = low[axis] + (high[axis] - low[axis]) * (axis == 0 ? value : 1 - value);
        MoveTo(to);
    }

    // Places of the content are told by the panel's clip offset.

    private void MoveTo(Vector2 offset) => MoveRelative(new Vector3(Panel.ClipOffset - offset, 0));

    internal void SpringTo(Vector2 offset, float strength, Action? finished = null)
    {
        moving = true;
        Spring.Move(Panel.SceneObject, PositionAt(offset), strength, () =>
        {
            Rest();
            finished?.Invoke();
        });
    }

    private Vector3 PositionAt(Vector2 offset) => Panel.Transform.LocalPosition + new Vector3(Panel.ClipOffset - offset, 0);
    private Vector2 OffsetAt(Vector3 position)
    {
        var way = position - Panel.Transform.LocalPosition;
        return Panel.ClipOffset - new Vector2(way.X, way.Y);
    }

    /// <summary>The offsets that show the content's lower left and its upper right end. They are swapped where the content is smaller than the view.</summary>
    private (Vector2 Low, Vector2 High) Range()
    {
        var area = ContentArea ?? Measured();
        var half = Panel.ClipSize / 2;
        return (area.Min + half - Panel.ClipCenter, area.Max - half - Panel.ClipCenter);
    }

    private Rect Measured()
    {
        var bounds = WidgetMath.Relative(Panel.Transform, Panel.SceneObject);
        return new Rect(bounds.Min.X, bounds.Min.Y, bounds.Size.X, bounds.Size.Y);
    }

    private bool Fits(Vector2 low, Vector2 high) =>
        (Movement == Movement.Vertical || high.X - low.X < 0.5f) && (Movement == Movement.Horizontal || high.Y - low.Y < 0.5f);

    private Vector2 Start(Vector2 low, Vector2 high) => low + (high - low) * ContentPivot.Share();

    private Vector2 Restricted(Vector2 offset)
    {
        var (low, high) = Range();
        var start = Start(low, high);
        return AxesOf(new Vector2(Limit(0), Limit(1)), offset);

        float Limit(int axis) => low[axis] < high[axis] ? Math.Clamp(offset[axis], low[axis], high[axis]) : start[axis];
    }

    /// <summary>Takes the axes along which the view moves from one vector and the others from another.</summary>
    private Vector2 AxesOf(Vector2 moving, Vector2 other) =>
        new(Movement == Movement.Vertical ? other.X : moving.X, Movement == Movement.Horizontal ? other.Y : moving.Y);
}
