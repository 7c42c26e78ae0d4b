namespace Larkmoor.UI;

/// <summary>A rectangle in the scene that shows whole textures.</summary>
public sealed class PictureQuad : Renderer
{
    [Authored] public Vector2 Size { get; set { field = value; MarkAsChanged(); } } = new(100);

    protected override void BuildMesh(Geometry g) => g.AddQuad(-Size / 2, Size / 2, Rect.Unit, uint.MaxValue);
}
