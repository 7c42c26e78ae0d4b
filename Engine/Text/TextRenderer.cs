using System.Numerics;

namespace Engine;

/// <summary>Text that stands in a scene rather than in the interface.</summary>
public abstract class TextRenderer : Renderer
{
    private readonly TextLayout layout = new();
    private readonly TextPicture picture = new();

    /// <summary>What to show; null without a font.</summary>
    private protected abstract TextRequest? Request { get; }
    private protected abstract (Color Top, Color Bottom) Tint { get; }

    /// <summary>The point of the text that stands on the object's position.</summary>
    [Authored] public Pivot Anchor { get; set { field = value; MarkAsChanged(); } } = Pivot.Center;

    protected override string? ShownName => Request?.Text;

    protected override void BuildMesh(Geometry g)
    {
        if (Request is not { } request) return;
        SkiaTextRasteriser.Shared.Shape(request with { Alignment = (Alignment)((int)Anchor % 3 + 1) }, layout);
        picture.Paint(layout, TextPicture.ScaleFor(SceneObject, TextPicture.CameraOf(SceneObject)));
        picture.Fill(g, layout.PrintedSize * (Vector2.UnitY - Anchor.Share()), Tint.Top, Tint.Bottom);
        if (SharedMaterials.Length == 0) SharedMaterials = [request.Font.Material];
        Materials[0].MainTexture = picture.Texture;
    }

    protected override void WhenStarted() => FollowView();
    protected override void EachFrameLate() => FollowView();
    protected override void WhenDestroyed() => picture.Free();

    /// <summary>The camera may have zoomed, and a material that was given to the text does not know the page the text lies on.</summary>
    private void FollowView()
    {
        if (Materials is not [var material, ..] || material.MainTexture != picture.Texture
            || picture.Scale != TextPicture.ScaleFor(SceneObject, TextPicture.CameraOf(SceneObject))) MarkAsChanged();
    }
}
