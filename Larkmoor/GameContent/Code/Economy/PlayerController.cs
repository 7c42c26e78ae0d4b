namespace Larkmoor;

/// <summary>The player's means: what comes in and what is spent.</summary>
public sealed class PlayerController : BaseLogicController
{
    private static PlayerController? instance;

    public static PlayerController Instance => instance ??= new PlayerController();
    public static bool IsExists => instance is not null;

    public readonly PlayerInfoModel playerInfo = CurrentGameState.Instance.GetModel<PlayerInfoModel>(PlayerInfoModel.Path)!;
    public readonly InventoryModel inventory = CurrentGameState.Instance.GetModel<InventoryModel>(InventoryModel.Path)!;

    protected override void InternalDispose() => instance = null;
}
