namespace Larkmoor;

/// <summary>The town map.</summary>
public sealed class MapController : BaseLogicController
{
    private static MapController? instance;

    public static MapController Instance => instance ??= new MapController();
    public static bool IsExists => instance is not null;

    public void Init() { }

    protected override void InternalDispose() => instance = null;
}
