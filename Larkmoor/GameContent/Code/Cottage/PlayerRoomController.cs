using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;
using StateType = Larkmoor.Models.PlayerRoomData.StateType;

namespace Larkmoor.Cottage;

/// <summary>The rules of the player's house: which rooms are open, what is on its way, what stands where, and what that is worth.</summary>
public sealed class PlayerRoomController : BaseLogicController
{
    public const string RoomsRootNodePath = "PlayerRooms", DailyBonusTimerName = "PlayerHouseDailyBonus";
    private const float DailyBonusSeconds = 24 * 60 * 60;

    private static PlayerRoomController? instance;

    /// <summary>In the order in which they open.</summary>
    private readonly List<PlayerRoomModel> rooms = State.GetAllModelsInGroup<PlayerRoomModel>(RoomsRootNodePath);

    private readonly Dictionary<Timer, PlayerRoomSlotModel> slotTimers = [];

    /// <summary>What arrived while no window could say so.</summary>
    private readonly List<PlayerRoomSlotModel> deliveryFinished = [];
    private bool initialized;

    public static PlayerRoomController Instance => instance ?? new PlayerRoomController();
    public static bool IsExist => instance is not null;

    public event Action<PlayerRoomSlotModel>? OnSlotSetActiveItem;
    public event Action? OnRatingChanged;

    /// <summary>The path of the slot that the next visit points at.</summary>
    public string HintedSlot = "";

    /// <summary>The countdown to the next present; none while one waits.</summary>
    public Timer? DailyBonusTimer { get; private set; }
    public PlayerRoomDailyBonusSettings? BonusSettings { get; } = State.GetModel<PlayerRoomDailyBonusSettings>(PlayerRoomDailyBonusSettings.Path);
    public int BonusRewardAmount => (int)MathF.Round((BonusSettings?.ConversionRate ?? 0) * PlayerInfo.Rating);
    public PlayerInfoModel PlayerInfo => PlayerController.Instance.PlayerInfo;

    private static CurrentGameState State => CurrentGameState.Instance;

    private PlayerRoomController()
    {
        instance = this;
        UpdateRoomsState();
    }

    /// <summary>Once, in the town: countdowns go on, and what came while the game was closed is there.</summary>
    public void Init()
    {
        if (initialized) return;
        initialized = true;
        DailyBonusTimer = TimersController.Instance.GetTimer(DailyBonusTimerName);
        DailyBonusTimer?.OnTimerFinished += ForgetDailyBonus;
        foreach (var slot in rooms.SelectMany(static room => State.GetAllModelsInGroup<PlayerRoomSlotModel>(room.GetFullPath())))
        {
            var data = slot.Data!;
            if (data.ActiveItem.Length > 0 && GetItem(data.ActiveItem) is null) data.ActiveItem = "";  // a piece that the game no longer has
            if (!data.IsInUnlockTime) continue;
            if (slot.GetLinkedTimer(slot.TimerName) is { } timer) Watch(timer, slot);
            else
            {
                data.IsUnlocked = true;
                if (IsOpen(slot)) deliveryFinished.Add(slot);
            }
        }
        InterfaceActivator.OnWindowsSequenceEnded += ShowFinishedDeliveries;
    }

    public List<PlayerRoomModel> GetAllRooms() => rooms;

    /// <summary>Opens the next room, or puts a lock on it: there is one locked room at a time.</summary>
    public void UpdateRoomsState()
    {
        for (var i = 0; i < rooms.Count; i++)
        {
            var data = rooms[i].Data;
            if (data.State == StateType.Disabled)
            {
                foreach (var material in rooms[i].Materials) rooms[i].LocationModel?.LocationData.AddItemNeeded(new InventoryModel.Item(material));
                data.State = i == 0 && NeededFor(rooms[i]).Count == 0 ? StateType.Unlocked : StateType.Locked;
            }
            if (data.State == StateType.Locked) return;
        }
    }

    /// <summary>What a room's door asks for.</summary>
    public static List<InventoryModel.Item> NeededFor(PlayerRoomModel room) => room.LocationModel?.LocationData.GetItemsNeeded() ?? [];

    public PlayerRoomModel? GetRoom(string path) => State.GetModel<PlayerRoomModel>(path);
    public PlayerRoomSlotModel? GetSlot(string path) => State.GetModel<PlayerRoomSlotModel>(path);
    public PlayerRoomItemModel? GetItem(string path) => path.Length == 0 ? null : State.GetModel<PlayerRoomItemModel>(path);
    public List<PlayerRoomSlotModel> GetSlotsInRoom(string roomPath) => State.GetAllModelsInGroup<PlayerRoomSlotModel>(roomPath);
    public PlayerRoomSlotModel? GetSlotInRoom(string roomPath, string slotName) => GetSlotsInRoom(roomPath).Find(slot => slot.Name == slotName);
    public PlayerRoomModel? GetSlotRoom(PlayerRoomSlotModel? slot) => slot?.GetRoom() is { } room ? GetRoom(room.GetFullPath()) : null;
    public bool IsSlotInRoom(PlayerRoomSlotModel? slot, PlayerRoomModel? room) => room is not null && GetSlotRoom(slot) == room;
    public bool IsSlotAvailable(PlayerRoomSlotModel slot) => GetSlotRoom(slot) is { Data.State: not StateType.Disabled };
    public int GetMaxRoomRating(PlayerRoomModel room) => room.MaxRating;

    private bool IsOpen(PlayerRoomSlotModel slot) => GetSlotRoom(slot) is { Data.State: StateType.Unlocked };

    /// <summary>The one that the player entered last; the first one before that.</summary>
    public PlayerRoomModel? GetCurrentRoom()
    {
        if (PlayerInfo.CurrentRoom is not { Length: > 0 } path || GetRoom(path) is not { } room) room = rooms.FirstOrDefault();
        PlayerInfo.CurrentRoom = room?.GetFullPath();
        return room;
    }

    /// <summary>Pays for a slot and sends for its furniture; false, and nothing is taken, when the player cannot pay.</summary>
    public bool StartUnlockSlot(PlayerRoomSlotModel slot)
    {
        if (slot.Data is not { IsUnlocked: false } data || IsInDelivery(slot) || !Pay(slot)) return false;
        data.UnlockTime = TimeService.CurSystemTimeUTC;
        if (slot.DelayHours == 0) data.IsUnlocked = true;
        else
        {
            var timer = new Timer(slot.TimerName, (long)MathF.Round(slot.DelayHours * 60 * 60 * 1000));
            Watch(timer, slot);
            slot.AddLinkedTimer(timer.Start());
        }
        InstancesManager.SaveSoon();
        return true;
    }

    private static bool Pay(PlayerRoomSlotModel slot)
    {
        var player = PlayerController.Instance;
        if (player.CountOf(slot.PriceResource) < slot.Price) return false;
        if (PlayerController.IsItemResource(slot.PriceResource)) return player.RemoveResourceByItem(slot.PriceResource, slot.Price);
        if (slot.Price > 0) player.Inventory.RemoveInventoryItem(slot.PriceResource, slot.Price, ResourceAnalytics.ItemSpentType.Unlock);  // the bag takes 0 for all
        return true;
    }

    private void Watch(Timer timer, PlayerRoomSlotModel slot)
    {
        slotTimers[timer] = slot;
        timer.OnTimerFinished += OnDelivered;
    }

    public Timer? GetTimerForSlot(PlayerRoomSlotModel slot)
    {
        foreach (var (timer, ordered) in slotTimers)
            if (ordered == slot) return timer;
        return null;
    }

    /// <summary>Whether its furniture is on the way. What was paid for and has no countdown is there: a quest may have emptied the slot.</summary>
    public bool IsInDelivery(PlayerRoomSlotModel slot)
    {
        if (slot.Data is not { IsInUnlockTime: true } data) return false;
        if (GetTimerForSlot(slot) is not null) return true;
        data.IsUnlocked = true;
        return false;
    }

    private void OnDelivered(Timer timer)
    {
        if (!slotTimers.Remove(timer, out var slot)) return;
        slot.Data!.IsUnlocked = true;
        InstancesManager.SaveSoon();
        if (!IsOpen(slot) || HasWindow(slot)) return;
        if (GameController.GameStage is GameController.GameStageType.Map or GameController.GameStageType.PlayerHouse && !LevelsManager.IsLevelLoading) MakeFinishedWindow(slot)?.Show();
        else deliveryFinished.Add(slot);
    }

    /// <summary>Whether a window of the delivery is open, which shows the end by itself.</summary>
    private static bool HasWindow(PlayerRoomSlotModel slot) => InstancesManager.WindowsManager.GetAllWindows().Exists(window =>
        window is DeliverySlotViewController { State: not (ViewController.WindowState.Hiding or ViewController.WindowState.Hidden) } delivery && delivery.Slot == slot);

    private static ViewController? MakeFinishedWindow(PlayerRoomSlotModel slot) => InstancesManager.WindowsManager.CreateWindow(new DeliverySlotFinishedStarter(slot))?.View;

    private void ShowFinishedDeliveries(bool fromPause)
    {
        foreach (var slot in deliveryFinished.ToArray())
        {
            if (HasWindow(slot) || MakeFinishedWindow(slot) is not { } window) continue;
            window.OnShowWindow += _ => deliveryFinished.Remove(slot);
            window.Show();
        }
    }

    /// <summary>Ends the wait for a delivery.</summary>
    /// <param name="cost">Has been paid.</param>
    public void SpeedUP(PlayerRoomSlotModel slot, int cost)
    {
        if (GetTimerForSlot(slot) is not { } timer || GetSlotRoom(slot) is not { } room) return;
        Analytics.SendEvent("PlayerRoomSpeedUp", ("RoomName", room.Name), ("SlotName", slot.Name), ("Cost", cost), ("OriginalCost ", slot.DelayHours * room.UnlockPrice), ("Time", slot.DelayHours),
            ("TimeLeft", timer.RemainingTimeSec / 60 / 60), ("Crystals", PlayerInfo.Crystals));
        slotTimers.Remove(timer);
        slot.Data!.IsUnlocked = true;
        timer.OnTimerFinished -= OnDelivered;
        timer.Stop(true);
        InstancesManager.SaveSoon();
    }

    /// <summary>Puts a piece in its place.</summary>
    public void SetActiveItem(PlayerRoomSlotModel slot, string itemPath)
    {
        if (slot.Data!.ActiveItem.Length == 0) GameController.Instance.Notify(slot, GameController.EventType.PlayerRoomSlotWasOpened);
        slot.Data.ActiveItem = itemPath;
        if (GetSlotRoom(slot) is { } room) UpdateRoomRating(room);
        UpdatePlayerRating();
        InstancesManager.SaveSoon();
        Guard.Each(OnSlotSetActiveItem, slot);
        Guard.Each(OnRatingChanged);
    }

    public void UpdateRoomRating(PlayerRoomModel room) =>
        room.Data.Rating = GetSlotsInRoom(room.GetFullPath()).Sum(slot => slot.Data!.IsUnlocked ? GetItem(slot.ActiveItemPath)?.RatingPoints ?? 0 : 0);

    public void UpdatePlayerRating() => PlayerInfo.Rating = rooms.Sum(static room => room.Data.Rating);

    public void UnlockRoom(PlayerRoomModel room)
    {
        room.Data.State = StateType.Unlocked;
        UpdateRoomsState();
        InstancesManager.SaveSoon();
    }

    public void LaunchRoom(PlayerRoomModel room)
    {
        PlayerInfo.CurrentRoom = room.GetFullPath();
        if (!GameController.GoToStage(GameController.GameStageType.PlayerHouse, "")) InstancesManager.LevelsManager?.ReloadLevel();  // from one room into the next
    }

    /// <summary>Begins the day's wait for the next present, unless it runs already.</summary>
    public Timer StartDailyBonus()
    {
        if (DailyBonusTimer is not null) return DailyBonusTimer;
        DailyBonusTimer = new Timer(DailyBonusTimerName, DailyBonusSeconds);
        DailyBonusTimer.OnTimerFinished += ForgetDailyBonus;
        DailyBonusTimer.Start();
        InstancesManager.SaveSoon();
        return DailyBonusTimer;
    }

    private void ForgetDailyBonus(Timer ended) => DailyBonusTimer = null;

    /// <summary>Stops listening to the countdowns, which go on.</summary>
    protected override void InternalDispose()
    {
        OnSlotSetActiveItem = null;
        OnRatingChanged = null;
        DailyBonusTimer?.OnTimerFinished -= ForgetDailyBonus;
        InterfaceActivator.OnWindowsSequenceEnded -= ShowFinishedDeliveries;
        foreach (var timer in slotTimers.Keys) timer.OnTimerFinished -= OnDelivered;
        slotTimers.Clear();
        instance = null;
    }
}
