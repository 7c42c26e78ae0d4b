using System.Numerics;

namespace Engine;

internal static class PixelPerfect
{
    /// <summary>Puts an object at natural size, mirrored as it is, on a whole reference pixel of the camera that shows it.</summary>
    internal static void Apply(Transform place, Camera? view)
    {
        var scale = place.LocalScale;
        place.LocalScale = new Vector3(MathF.CopySign(1, scale.X), MathF.CopySign(1, scale.Y), MathF.CopySign(1, scale.Z));
        var origin = view.Exists ? view.Transform.Position : Vector3.Zero;
        var p = place.Position - origin;
        place.Position = origin + new Vector3(MathF.Round(p.X), MathF.Round(p.Y), p.Z);
    }
}
