using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Models;

namespace Larkmoor.Cottage;

/// <summary>Brings the room that the player enters.</summary>
public sealed class PlayerRoomLoader : LocationLoader
{
    protected override string GetAssetName() => $"{PlayerRoomController.Instance.GetCurrentRoom()?.Name}_scene";
}

/// <summary>A room of the player's house, with a slot for each place that can be furnished.</summary>
public sealed class PlayerRoom : MonoBehaviourEx
{
    /// <summary>The path of the room's model.</summary>
    public string Path = "";

    private readonly Dictionary<string, PlayerRoomSlot> slotsDict = [];

    /// <summary>None outside the house.</summary>
    public static PlayerRoom? Inst { get; private set; }
    public PlayerRoomView? View { get; private set; }
    public IReadOnlyCollection<PlayerRoomSlot> Slots => slotsDict.Values;

    public PlayerRoomSlot? GetSlot(PlayerRoomSlotModel model) => Path == model.GetRoom()?.GetFullPath() ? slotsDict.GetValueOrDefault(model.Name) : null;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Inst = this;
        GameController.GameStage = GameController.GameStageType.PlayerHouse;
        PlayerRoomController.Instance.Init();
    }

    protected override void WhenStarted()
    {
        View = InstancesManager.WindowsManager.CreateWindow<PlayerRoomView>(new PlayerRoomViewStarter())?.View;
        View?.Show();
        InstancesManager.WindowsManager.CaptureInitialWindowsCount();
        var slots = new List<PlayerRoomSlot>();
        SceneObject.AllBelow(slots, inactive: true);
        foreach (var slot in slots) slotsDict[slot.Name] = slot;
        foreach (var model in PlayerRoomController.Instance.GetSlotsInRoom(Path))
            if (slotsDict.TryGetValue(model.Name, out var slot)) slot.Init(this, model);
            else Log.Warn($"Slot {model.Name} is not found in scene");
        LevelsManager.OnLevelStartEnding += Leave;
    }

    private static void Leave()
    {
        LevelsManager.OnLevelStartEnding -= Leave;
        InstancesManager.Save(true);
    }

    protected override void WhenDestroyed()
    {
        LevelsManager.OnLevelStartEnding -= Leave;
        if (Inst == this) Inst = null;
        base.WhenDestroyed();
    }
}

/// <summary>A piece as it stands in its place.</summary>
public sealed class PlayerRoomItem : MonoBehaviourEx
{
    /// <summary>Raised when the piece was tapped and may be changed.</summary>
    public event Action? OnClick;

    private PlayerRoomSlotModel? slotModel;

    public string Name => SceneObject.Name;
    public PlayerRoomItemModel? Model { get; private set; }

    public void Init(PlayerRoomItemModel model, PlayerRoomSlotModel slot)
    {
        (Model, slotModel) = (model, slot);
        InputSinkSafe.OnUp += _ =>
        {
            if (slotModel.Data is { IsUnlocked: true }) Guard.Each(OnClick);
        };
    }

    /// <param name="outline">Marks it as the one that is chosen.</param>
    public void Show(bool outline)
    {
        Tweens.Cancel(SceneObject);
        SceneObject.Active = true;
        // What has just come is not drawn yet.
        if (outline) Tweens.AfterFrames(SceneObject, 1, () => SelectionOutlineRenderer.Inst?.SetFocusObject(SceneObject));
    }

    public void Hide()
    {
        Tweens.Cancel(SceneObject);
        SceneObject.Active = false;
    }

    protected override void WhenDestroyed()
    {
        OnClick = null;
        base.WhenDestroyed();
    }
}
