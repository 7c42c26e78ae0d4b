using Larkmoor.Models;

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

    /// <summary>The path of the slot that the next visit points at.</summary>
    public string HintedSlot = "";

    public PlayerRoomSlotModel? GetSlotInRoom(string roomPath, string slotName) => CurrentGameState.Instance.GetModel<PlayerRoomSlotModel>($"{roomPath}.{slotName}");
    public bool IsSlotAvailable(PlayerRoomSlotModel slot) =>
        slot.GetRoom() is { } room && CurrentGameState.Instance.GetModel<PlayerRoomModel>(room.GetFullPath())?.Data.State is not (null or PlayerRoomData.StateType.Disabled);

    protected override void InternalDispose() => instance = null;
}
