/*
 * Turns a posed skeleton into coloured, textured triangles, slot by slot in drawing order, so the
 * bones' places must be up to date before Build runs. An attachment with corners draws nothing but
 * sets a clip area, which trims the pictures after it until its end slot is passed. Each picture
 * becomes a four-cornered shape in figure space, goes through Cut while a clip area holds, and
 * reaches the geometry through Add. The lists are shared scratch space, refilled as the slots go
 * by.
 */
using System.Numerics;

namespace Engine;

/// <summary>Makes triangles of a posed figure, for the scene and for widgets alike.</summary>
public sealed class MeshGenerator
{
    private readonly List<Vector2> clip = [];
    private List<(Vector2 Place, Vector2 Uv)> shape = [], cut = [];

    /// <summary>The box around what the last call added.</summary>
    public Bounds Bounds { get; private set; }

    /// <summary>Adds a figure in its own space. Pictures on the second texture of its atlas have the second material, and so on.</summary>
    public void Build(Skeleton s, Geometry g)
    {
        // Starts inside out, so the first point replaces both corners.
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        var (material, clipEnd) = (0, -1);
        clip.Clear();
        foreach (var number in s.Order)
        {
            var slot = s.Slots[number];
            var toFigure = s.Bones[slot.Data.Bone].ToFigure;
            if (s.AttachmentOf(slot) is { } attachment)
            {
                if (attachment.Corners is { } corners)
                {
                    clip.Clear();
                    foreach (var corner in corners) clip.Add(Vector2.Transform(corner, attachment.Pose.Matrix * toFigure));
                    clipEnd = attachment.ClipEnd;
                }
                else if (attachment.Picture is { } picture)
                {
                    shape.Clear();
                    for (var i = 0; i < 4; i++) shape.Add((Vector2.Transform(picture.Corners[i], attachment.Pose.Matrix * toFigure), picture.TexCoords[i]));
                    if (clip.Count > 0) Cut();
                    if (shape.Count >= 3)
                    {
                        // Material 0 counts as already chosen, so a figure that uses only the
                        // first texture never switches.
                        if (attachment.Material != material) g.UseMaterial(material = attachment.Material);
                        Add(g, (s.Color * slot.ShownColor).ToRgba32());
                    }
                    foreach (var (place, _) in shape) (min, max) = (Vector2.Min(min, place), Vector2.Max(max, place));
                }
            }
            // Stands outside the attachment test, so an end slot that shows nothing still ends the
            // clipping; coming last, it leaves the end slot's own picture clipped.
            if (number == clipEnd) clip.Clear();
        }
        // Still inside out means that no point was added.
        Bounds = min.X > max.X ? default : Bounds.FromCorners(new Vector3(min, 0), new Vector3(max, 0));
    }

    private void Add(Geometry g, uint color)
    {
        var first = g.VertexCount;
        foreach (var (place, uv) in shape) g.Add(new Vector3(place, 0), uv, color);
        // A fan around the first corner: four corners give 0-1-2 and 0-2-3. It holds only for
        // convex shapes.
        for (var i = 2; i < shape.Count; i++) g.AddTriangle(first, first + i - 1, first + i);
    }

    /// <summary>Keeps of the shape what lies inside the clip area, edge by edge.</summary>
    private void Cut()
    {
        // Twice the signed area; only its sign counts. Each edge keeps one half-plane, so the area
        // must be convex.
        var area = 0f;
        for (var i = 0; i < clip.Count; i++) area += Cross(clip[i], clip[(i + 1) % clip.Count]);
        for (var edge = 0; edge < clip.Count && shape.Count > 0; edge++)
        {
            var (from, way) = (clip[edge], (clip[(edge + 1) % clip.Count] - clip[edge]) * MathF.Sign(area));  // a mirrored figure turns the corners' order round
            cut.Clear();
            for (var i = 0; i < shape.Count; i++)
            {
                var (a, b) = (shape[i], shape[(i + 1) % shape.Count]);
                var (insideA, insideB) = (Cross(way, a.Place - from), Cross(way, b.Place - from));
                if (insideA >= 0) cut.Add(a);
                if (insideA >= 0 == insideB >= 0) continue;
                // The signs differ here, so the divisor is never zero: 3 and -1 give 0.75 of the
                // way to b.
                var share = insideA / (insideA - insideB);
                cut.Add((Vector2.Lerp(a.Place, b.Place, share), Vector2.Lerp(a.Uv, b.Uv, share)));
            }
            (shape, cut) = (cut, shape);
        }
    }

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
