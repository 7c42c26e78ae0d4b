namespace Larkmoor.Events;

/// <summary>The player's house.</summary>
/// <remarks>Stand-in: nobody lives there.</remarks>
public sealed class PlayerRoomController : BaseLogicController
{
    private static PlayerRoomController? instance;

    public static PlayerRoomController Instance => instance ??= new PlayerRoomController();
    public static bool IsExist => instance is not null;

    /// <summary>Until the next present; none while one waits.</summary>
    public Timer? dailyBonusTimer;
    public int BonusRewardAmount => 0;

    protected override void InternalDispose() => instance = null;
}
