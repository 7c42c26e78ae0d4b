namespace Engine;

/// <summary>Shows and sets which part of a list is seen: 0 is its top or left, 1 its end. Invisible while all fits.</summary>
public sealed class ScrollBar : Slider
{
    private const float ShortestThumb = 32;
    private float size = 1;

    public ScrollBar() => Direction = BarDirection.TopToBottom;

    /// <summary>The share of the list that is seen.</summary>
    public float Size
    {
        get => size;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (size == value) return;
            size = value;
            if (Created) Show();
        }
    }

    protected override float ThumbLength => Track is { } track ? MathF.Max(size * track.LocalSize[Along], MathF.Min(ShortestThumb, track.LocalSize[Along])) : 0;

    public override void Show()
    {
        if (Thumb.Exists)
        {
            if (Along == 0) Thumb.Width = (int)MathF.Round(ThumbLength);
            else Thumb.Height = (int)MathF.Round(ThumbLength);
        }
        base.Show();
    }
}
