/*
 * Set keeps half the size and the colour, and BuildMesh makes them a quad around the object's
 * origin.
 */
using System.Numerics;

namespace Engine.Demos;

/// <summary>A rectangle of one colour.</summary>
internal sealed class Block : Renderer
{
    private Vector2 half;
    private Color color;

    internal void Set(Vector2 half, Color color)
    {
        // Repeating the same values is cheap: the mesh is not marked as changed.
        if ((half, color) == (this.half, this.color)) return;
        (this.half, this.color) = (half, color);
        if (SharedMaterials.Length == 0) SharedMaterials = [new Material(Shader.Plain)];
        MarkAsChanged();
    }

    protected override void BuildMesh(Geometry g) => g.AddQuad(-half, half, Rect.Unit, color.ToRgba32());
}
