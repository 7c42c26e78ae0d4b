namespace Larkmoor.Frame;

/// <summary>
/// Converts between reference pixels and world units. A reference pixel is one row of the reference resolution in what a camera sees at a
/// depth; pixel positions count from the camera's centre, and the depth matters in perspective only.
/// </summary>
public static class ViewHelper
{
    private static int targetHeight = -1;

    /// <summary>Half the height that a camera sees at a depth.</summary>
    public static float returnScaleFromDepth(Camera? camera, float depth)
    {
        if (camera.Exists)
        {
            return camera.Orthographic ? camera.OrthographicSize
                : MathF.Abs(MathF.Tan(camera.FieldOfView * (MathF.PI / 180) * 0.5f) * (depth - camera.Transform.Position.Z));
        }
        Log.Info($"Camera is not found : {Environment.StackTrace}");
        return 1;
    }

    /// <summary>World units for one reference pixel.</summary>
    public static float returnPPUFromDepth(Camera? camera, float depth)
    {
        if (targetHeight < 0) targetHeight = InstancesManager.Settings.gameReferenceResolution.Height;
        return returnScaleFromDepth(camera, depth) * (2f / targetHeight);
    }

    /// <summary>The place in the world that lies some pixels from the camera's centre.</summary>
    public static Vector3 returnUnitsFromPixelsInDepth(Camera camera, Vector2 pixels, float z) =>
        new(returnPPUFromDepth(camera, z) * pixels + camera.Transform.Position.ToVector2(), z);
    public static Vector3 returnUnitsFromPixelsInDepth(Camera camera, float x, float y, float z) => returnUnitsFromPixelsInDepth(camera, new Vector2(x, y), z);
    public static float returnUnitsFromPixelsInDepth(Camera camera, float value, float z) => returnPPUFromDepth(camera, z) * value;

    public static Vector3 returnSizeInUnitsFromPixelsInDepth(Camera camera, Vector2 pixels, float z) => new(returnPPUFromDepth(camera, z) * pixels, z);
    public static Vector3 returnSizeInUnitsFromPixelsInDepth(Camera camera, float x, float y, float z) =>
        returnSizeInUnitsFromPixelsInDepth(camera, new Vector2(x, y), z);

    /// <summary>How many pixels from the camera's centre a place in the world lies.</summary>
    public static Vector2 returnPixelsFromUnitsInDepthPrecise(Camera camera, Vector2 units, float depth) =>
        (units - camera.Transform.Position.ToVector2()) / returnPPUFromDepth(camera, depth);
    public static Vector2 returnPixelsFromUnitsInDepthPrecise(Camera camera, float x, float y, float depth) =>
        returnPixelsFromUnitsInDepthPrecise(camera, new Vector2(x, y), depth);
    public static float returnPixelsFromUnitsInDepthPrecise(Camera camera, float value, float depth) => value / returnPPUFromDepth(camera, depth);

    public static Vector2 returnPixelsFromUnitsInDepth(Camera camera, Vector2 units, float depth) =>
        Whole(returnPixelsFromUnitsInDepthPrecise(camera, units, depth));
    public static Vector2 returnPixelsFromUnitsInDepth(Camera camera, float x, float y, float depth) =>
        returnPixelsFromUnitsInDepth(camera, new Vector2(x, y), depth);
    public static float returnPixelsFromUnitsInDepth(Camera camera, float value, float depth) =>
        MathF.Round(returnPixelsFromUnitsInDepthPrecise(camera, value, depth));

    public static Vector2 returnSizeInPixelsFromUnitsInDepthPrecise(Camera camera, Vector2 size, float depth) => size / returnPPUFromDepth(camera, depth);
    public static Vector2 returnSizeInPixelsFromUnitsInDepthPrecise(Camera camera, float x, float y, float depth) =>
        returnSizeInPixelsFromUnitsInDepthPrecise(camera, new Vector2(x, y), depth);

    public static Vector2 returnSizeInPixelsFromUnitsInDepth(Camera camera, Vector2 size, float depth) =>
        Whole(returnSizeInPixelsFromUnitsInDepthPrecise(camera, size, depth));
    public static Vector2 returnSizeInPixelsFromUnitsInDepth(Camera camera, float x, float y, float depth) =>
        returnSizeInPixelsFromUnitsInDepth(camera, new Vector2(x, y), depth);

    /// <summary>The size of one of a target's pixels in a view of this height.</summary>
    public static Vector3 returnSourceBoundsSize(int targetHeight, float targetOrthoSize) => new(new Vector2(2 * targetOrthoSize / targetHeight), 0);

    private static Vector2 Whole(Vector2 v) => new(MathF.Round(v.X), MathF.Round(v.Y));
}
