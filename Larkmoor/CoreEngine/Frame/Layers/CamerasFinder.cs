namespace Larkmoor.Frame;

public static class CamerasFinder
{
    /// <summary>The first camera that is on.</summary>
    public static Camera? ActiveCamera() => Camera.All.FirstOrDefault(static c => c.Enabled);

    /// <summary>The nearest camera, of equally near ones the earliest.</summary>
    public static Camera? FirstCamera() => Camera.All.MinBy(static c => c.Transform.Position.Z);
}
