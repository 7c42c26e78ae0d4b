using System.Numerics;

namespace Engine;

/// <summary>Shows a texture, or a part of it, that belongs to no collection. A material given to the widget takes its place.</summary>
public class PictureWidget : UIWidget
{
    private Texture? texture;
    private Rect region = Rect.Unit;
    private Material? own;

    [Authored]
    public Texture? Texture
    {
        get => texture;
        set
        {
            if (texture == value) return;
            texture = value;
            MarkAsChanged();
        }
    }

    /// <summary>The part that shows, as shares of the texture counted from its lower left.</summary>
    [Authored]
    public Rect Region
    {
        get => region;
        set
        {
            if (region == value) return;
            region = value;
            MarkAsChanged();
        }
    }

    /// <summary>Takes a unit for each of the picture's pixels, and a whole position.</summary>
    public override void MakePixelPerfect()
    {
        base.MakePixelPerfect();
        if (texture.Exists) SetSize((int)MathF.Round(texture.Width * region.Width), (int)MathF.Round(texture.Height * region.Height));
    }

    protected override Material? ChooseMaterial()
    {
        if (!texture.Exists) return null;
        own ??= new Material(texture);
        own.MainTexture = texture;
        return own;
    }

    protected override void Fill(Geometry g) =>
        g.AddQuad(LocalRect.Min, LocalRect.Max, region, Color.WithAlpha(FinalAlpha).ToRgba32());
}
