namespace Larkmoor;

/// <summary>The player's means: what comes in and what is spent.</summary>
public sealed class PlayerController : BaseLogicController
{
    private static PlayerController? instance;

    public static PlayerController Instance => instance ??= new PlayerController();
    public static bool IsExists => instance is not null;

    protected override void InternalDispose() => instance = null;
}
