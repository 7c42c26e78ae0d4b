namespace Larkmoor.Frame;

/// <content>Cameras, and the display that they draw on.</content>
public static partial class Extensions
{
    /// <summary>Width of the whole display by its height.</summary>
    public static float GetScreenRatio() => (float)AndroidNativeAPI.getScreenWidth() / AndroidNativeAPI.getScreenHeight();

    /// <summary>Whether the display has these proportions, lying or standing.</summary>
    public static bool IsScreenRatio(float ratio) => About(ratio, GetScreenRatio()) || About(ratio, 1 / GetScreenRatio());
    public static bool IsScreen43() => IsScreenRatio(4 / 3f);

    /// <summary>Wider than 16:9.</summary>
    public static bool IsWideScreenWithNotch() => GetScreenRatio() > 16 / 9f;
    public static bool IsIPhoneX() => false;

    /// <summary>The first camera that has any of the object in its view.</summary>
    public static Camera? GetCameraThatContainsObject(this SceneObject obj)
    {
        var point = new Bounds(obj.Transform.Position, new Vector3(0.01f));
        var bounds = obj.Get<Renderer>()?.Bounds ?? obj.Get<Collider>()?.Bounds ?? point;
        if (bounds.Size == Vector3.Zero) bounds = point;
        foreach (var camera in Camera.All)
            if (camera.Viewport is { Width: not 0, Height: not 0 } && camera.Sees(bounds)) return camera;
        return null;
    }

    /// <summary>Where one camera shows what another one shows at a place: the point that both have on the same pixel.</summary>
    public static Vector3 CamToCam_ConvertPosition(this Vector3 pos, Camera? src, Camera? dst, float z)
    {
        if (src.Exists && dst.Exists) return dst.ScreenToWorld(src.WorldToScreen(pos)).Z(z);
        Log.Info($"CamToCam_ConvertPosition: src {NameOf(src)} dst {NameOf(dst)}");
        return pos;

        static string NameOf(Camera? camera) => camera.Exists ? camera.SceneObject.Name : "";
    }

    public static Vector3 CamToCam_ConvertPosition(this Vector3 pos, Camera? src, Camera? dst) => CamToCam_ConvertPosition(pos, src, dst, pos.Z);

    /// <param name="z">How far from the second camera the point is to lie.</param>
    public static Vector3 CamToCam_ConvertPositionPersp(this Vector3 pos, Camera? src, Camera? dst, float z) =>
        src.Exists && dst.Exists ? dst.ScreenToWorld(src.WorldToScreen(pos).Z(z)) : pos;

    /// <summary>The size that looks the same to the second camera.</summary>
    public static Vector3 CamToCam_ConvertSize(this Vector3 size, Camera src, Camera dst, float z)
    {
        var pixels = ViewHelper.returnSizeInPixelsFromUnitsInDepthPrecise(src, size.ToVector2(), z);
        return ViewHelper.returnSizeInUnitsFromPixelsInDepth(dst, pixels, z).Z(0);
    }

    public static Bounds CamToCam_ConvertBounds(this Bounds bounds, Camera src, Camera dst, float depth) =>
        new(CamToCam_ConvertPosition(bounds.Center, src, dst, depth), CamToCam_ConvertSize(bounds.Size, src, dst, depth));

    private static bool About(float a, float b) => MathF.Abs(a - b) < MathF.Max(1e-6f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), float.Epsilon * 8);
}
