using System.Numerics;

namespace Engine;

/// <summary>A sprite that fills a size of its own instead of that of its picture.</summary>
public abstract class SizedSprite : SceneSprite
{
    private Vector2 size = new(100, 100);

    [Authored]
    public Vector2 Size
    {
        get => size;
        set
        {
            if (size == value) return;
            size = value;
            MarkAsChanged();
        }
    }

    private protected override Vector2 LogicalSize => size;
}

/// <summary>Keeps its corners as they are and stretches what lies between.</summary>
public sealed class SlicedSprite : SizedSprite
{
    private protected override void Fill(Geometry g, SpriteDefinition sprite, uint color) => SpriteGeometry.AddSliced(g, sprite, AreaOf(sprite, Size), color);
}

/// <summary>Repeats its picture.</summary>
public sealed class TiledSprite : SizedSprite
{
    private protected override void Fill(Geometry g, SpriteDefinition sprite, uint color) => SpriteGeometry.AddTiled(g, sprite, AreaOf(sprite, Size), color);
}

/// <summary>Shows a part of its picture, at the place that it has in the whole.</summary>
public class ClippedSprite : SceneSprite
{
    private Rect clip = Rect.Unit;

    /// <summary>Shares of the sprite's size, from its lower left.</summary>
    [Authored]
    public Rect Clip
    {
        get => clip;
        set
        {
            if (clip == value) return;
            clip = value;
            MarkAsChanged();
        }
    }

    private protected override void Fill(Geometry g, SpriteDefinition sprite, uint color) =>
        SpriteGeometry.AddPlain(g, sprite, AreaOf(sprite, LogicalSize), color, clip == Rect.Unit ? null : clip);
}
