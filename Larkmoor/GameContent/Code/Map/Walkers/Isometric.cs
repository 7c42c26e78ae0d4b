namespace Larkmoor.Map;

/// <summary>The town's rule of depth: what stands lower on the screen stands in front.</summary>
public sealed class IsometricController : SceneComponent
{
    public float ZScale = 1, ZOffset = 1000;
    public WayPointsGraph? wayPoints;

    /// <summary>Holds everybody who walks.</summary>
    public SceneObject? NPCGroup;

    /// <summary>None outside the town.</summary>
    public static IsometricController? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public Vector3 GetPosition(float x, float y) => GetPosition(x, y, y);
    public Vector3 GetPosition(float x, float y, float boundY) => new(x, y, ZOffset + boundY * ZScale);
}

/// <summary>Keeps something that moves at its depth.</summary>
public class IsometricPoint : SceneComponent
{
    public bool EnableInPlayMode;

    private Vector3 applied = new(float.NaN);

    protected override void WhenStarted()
    {
        if (EnableInPlayMode) InstancesManager.OnUpdate += Apply;
        else Enabled = false;
    }

    protected override void WhenDestroyed() => InstancesManager.OnUpdate -= Apply;

    private void Apply()
    {
        var place = Transform.Position;
        if (Vector3.DistanceSquared(place, applied) < 1e-10f || IsometricController.Instance is not { } rule) return;
        Transform.Position = applied = rule.GetPosition(place.X, place.Y);
    }
}

/// <summary>Keeps something that stands on a footprint at its depth.</summary>
public sealed class IsometricLayer : SceneComponent
{
    /// <summary>Where the ground lies, seen from its middle, and how high the footprint is.</summary>
    public float Low, Height;
    public bool EnableInPlayMode;

    private float applied = float.NaN;

    protected override void WhenStarted()
    {
        if (EnableInPlayMode) InstancesManager.OnLateUpdate += Apply;
        else Enabled = false;
    }

    protected override void WhenDestroyed() => InstancesManager.OnLateUpdate -= Apply;

    private void Apply()
    {
        var (x, y) = (Transform.Position.X, Transform.Position.Y);
        var bound = y + Low + Height;
        if (bound == applied || IsometricController.Instance is not { } rule) return;
        applied = bound;
        Transform.Position = rule.GetPosition(x, y, bound);
    }
}
