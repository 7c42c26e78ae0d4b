namespace Larkmoor;

/// <summary>What friends send each other. So far nobody sends anything.</summary>
public sealed class GiftsController : BaseLogicController
{
    private static GiftsController? instance;

    public static GiftsController Instance => instance ??= new GiftsController();
    public static bool IsExists => instance is not null;

    protected override void InternalDispose() => instance = null;
}
