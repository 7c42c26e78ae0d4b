namespace Engine;

/// <summary>Shows a texture, or a part of it, that belongs to no collection.</summary>
public class PictureWidget : UIWidget
{
    [Authored] public Texture? Texture { get; set; }

    /// <summary>The part that shows, as shares of the texture counted from its lower left.</summary>
    [Authored] public Rect Region { get; set; } = Rect.Unit;
}
