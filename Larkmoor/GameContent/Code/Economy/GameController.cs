namespace Larkmoor;

/// <summary>Changes the game's stages and carries its events.</summary>
public sealed class GameController : BaseLogicController
{
    private static GameController? instance;

    public static GameController Instance => instance ??= new GameController();
    public static bool IsExists => instance is not null;

    protected override void InternalDispose() => instance = null;
}
