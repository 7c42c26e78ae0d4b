using System.Numerics;

namespace Engine;

/// <summary>The part of the world inside a camera's view, as six planes that look inwards.</summary>
internal readonly struct ViewVolume
{
    private readonly Vector4 left, right, bottom, top, near, far;

    internal ViewVolume(in Matrix4x4 view)
    {
        Vector4 x = new(view.M11, view.M21, view.M31, view.M41), y = new(view.M12, view.M22, view.M32, view.M42);
        Vector4 z = new(view.M13, view.M23, view.M33, view.M43), w = new(view.M14, view.M24, view.M34, view.M44);
        (left, right, bottom, top, near, far) = (w + x, w - x, w + y, w - y, w + z, w - z);
    }

    internal bool Sees(in Bounds b)
    {
        var (center, extents) = (new Vector4(b.Center, 1), new Vector4(b.Extents, 0));
        return Inside(left) && Inside(right) && Inside(bottom) && Inside(top) && Inside(near) && Inside(far);

        bool Inside(Vector4 plane) => Vector4.Dot(plane, center) + Vector4.Dot(Vector4.Abs(plane), extents) >= 0;
    }

    /// <summary>Where a point of the world lies on the picture, in pixels from the lower left.</summary>
    internal static Vector2 ToPixel(Vector3 p, in Matrix4x4 view, RectInt viewport)
    {
        var clip = Vector4.Transform(p, view);
        var share = new Vector2(clip.X, clip.Y) / (clip.W == 0 ? 1 : clip.W) * 0.5f + new Vector2(0.5f);
        return new Vector2(viewport.X, viewport.Y) + share * new Vector2(viewport.Width, viewport.Height);
    }
}
