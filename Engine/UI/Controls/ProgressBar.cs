using System.Numerics;

namespace Engine;

public enum BarDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom }

/// <summary>Shows a value from 0 to 1 by how far it is filled. Its own widget is the track.</summary>
public class ProgressBar : SceneComponent, IValued<float>
{
    private float value, alpha = 1;

    /// <summary>Room between the track and a full fill. Kept with the bar, since a copy begins with a fill that is shorter.</summary>
    [Authored] private Vector2? inset;

    [Authored] public ActionList Changes { get; set; } = new();

    /// <summary>0 to 1, on the nearest step where there are steps.</summary>
    [Authored] public float Value { get => value; set => Set(value, true); }

    /// <summary>Grows with the value. Authored at its full size inside the track; a sprite of kind Filled keeps it.</summary>
    [Authored] public UIWidget? Fill { get; set; }

    /// <summary>Stands where the value is.</summary>
    [Authored] public UIWidget? Thumb { get; set; }

    /// <summary>How many values there are, both ends counted; below 2 any is possible.</summary>
    [Authored] public int Steps { get; set; }
    [Authored] public BarDirection Direction { get; set; }

    [Authored]
    public float Alpha
    {
        get => alpha;
        set
        {
            alpha = value;
            if (Created && Track is { } track) track.Alpha = value;
        }
    }

    protected UIWidget? Track => this.Get<UIWidget>();
    protected int Along => Direction >= BarDirection.BottomToTop ? 1 : 0;
    protected bool Backwards => Direction is BarDirection.RightToLeft or BarDirection.TopToBottom;

    /// <summary>The value was changed by code or player: a scroll view listens here, out of the reach of those who edit the list.</summary>
    internal Action? Moved;

    public void Set(float next, bool notify)
    {
        next = Math.Clamp(next, 0, 1);
        if (Steps > 1) next = MathF.Round(next * (Steps - 1)) / (Steps - 1);
        if (next == value) return;
        value = next;
        if (!Created) return;
        Show();
        if (!notify) return;
        Moved?.Invoke();
        Changes.Run(this);
    }

    protected override void WhenCreated()
    {
        if (alpha != 1) Alpha = alpha;
        Show();
    }

    /// <summary>Brings fill and thumb in line with value and size.</summary>
    public virtual void Show()
    {
        if (Track is not { } track) return;
        if (Fill.Exists) ShowFill(track, Fill);
        if (Thumb.Exists) Place(Thumb, track, value * (track.LocalSize[Along] - Thumb.LocalSize[Along]), Thumb.LocalSize[Along]);
    }

    /// <summary>Puts a part of the given length at a distance from the end where 0 is.</summary>
    protected void Place(UIWidget part, UIWidget track, float from, float length)
    {
        var size = track.LocalSize;
        var low = -track.PivotOffset * size;
        var center = low + size / 2;
        center[Along] = low[Along] + (Backwards ? size[Along] - from - length / 2 : from + length / 2);
        var place = center + (part.PivotOffset - new Vector2(0.5f)) * part.LocalSize;
        part.Transform.Position = Transform.PointToWorld(new Vector3(place, Transform.PointToLocal(part.Transform.Position).Z));
    }

    private void ShowFill(UIWidget track, UIWidget fill)
    {
        if (fill is UISprite { Kind: SpriteKind.Filled } filled)
        {
            filled.FillAmount = value;
            return;
        }
        var room = inset ??= track.LocalSize - fill.LocalSize;
        var full = track.LocalSize - room;
        // Round ends need room: a fill is never shorter than it is high.
        var length = (int)MathF.Round(MathF.Max(value * full[Along], full[1 - Along]));
        fill.Enabled = value > 0;
        if (Along == 0) fill.Width = length;
        else fill.Height = length;
        Place(fill, track, room[Along] / 2, length);
    }
}
