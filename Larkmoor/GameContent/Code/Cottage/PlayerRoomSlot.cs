using Larkmoor.Models;
using Larkmoor.Tutorials;

namespace Larkmoor.Cottage;

/// <summary>A place in the room: it shows one of its pieces, and a marker until the player has chosen one. A tap leads on to the window that it needs now.</summary>
public sealed class PlayerRoomSlot : MonoBehaviourEx
{
    public enum StateType
    {
        Hidden = 0,

        /// <summary>Shows its marker, also when it is paid for and was never furnished.</summary>
        Locked = 1,
        Unlocked = 2,
    }

    private const float HoleSize = 1.4f, ArrowSeconds = 1, ArrowWay = 50;

    /// <summary>The window of a slot that is open or about to be. All slots share one at a time.</summary>
    private static ViewController? open;

    /// <summary>Where the marker and the choice of pieces belong.</summary>
    public Transform? SlotButtonLocator, WindowLocator;

    private readonly Dictionary<string, PlayerRoomItem> itemsDict = [];
    private PlayerRoom room = null!;
    private PlayerRoomSlotButton? slotButton;
    private TutorialArrowWindow? arrow;
    private StateType state;

    public string Name => SceneObject.Name;
    public PlayerRoomSlotModel Model { get; private set; } = null!;
    public PlayerRoomSlotButton? Marker => slotButton.Exists ? slotButton : null;

    /// <summary>What stands there now.</summary>
    public PlayerRoomItem? ShownItem => itemsDict.Values.FirstOrDefault(static item => item.SceneObject.Active);

    public StateType State
    {
        get => state;
        private set
        {
            if (value == state) return;
            state = value;
            UpdateView();
        }
    }

    private static PlayerRoomController Controller => PlayerRoomController.Instance;
    private PlayerRoomView View => room.View!;

    public void Init(PlayerRoom owner, PlayerRoomSlotModel model)
    {
        (room, Model) = (owner, model);
        var items = new List<PlayerRoomItem>();
        SceneObject.AllBelow(items, inactive: true);
        foreach (var item in items) itemsDict[item.Name] = item;
        foreach (var path in model.Items)
        {
            if (Controller.GetItem(path) is not { } piece) Log.Warn($"{path} does not exist");
            else if (!itemsDict.TryGetValue(piece.Name, out var item)) Log.Warn($"Item {piece.Name} is not found in scene");
            else
            {
                item.Init(piece, model);
                item.OnClick += OnSlotClick;
            }
        }
        UpdateState();
        UpdateActiveItem();
        Controller.OnSlotSetActiveItem += ShowChosen;
        View.OnShowRoomUI += UpdateState;
    }

    private void ShowChosen(PlayerRoomSlotModel changed)
    {
        if (changed == Model) UpdateActiveItem();
    }

    /// <param name="itemPath">Of the piece to show in place of all others; an unknown one shows nothing.</param>
    public void ShowItem(string itemPath, bool showSelectionOutline)
    {
        var name = DataNode.GetDataNodeNameFromPath(itemPath);
        foreach (var item in itemsDict.Values)
            if (item.Name == name) item.Show(showSelectionOutline);
            else item.Hide();
    }

    public void UpdateActiveItem() => ShowItem(Model.ActiveItemPath, false);

    /// <summary>Finds out whether the slot is furnished or can be. What stands on something else waits until that is there.</summary>
    public void UpdateState()
    {
        if (IsFurnished(Model)) State = StateType.Unlocked;
        else if (Model.Parent is not PlayerRoomSlotModel below || IsFurnished(below)) State = StateType.Locked;
    }

    private static bool IsFurnished(PlayerRoomSlotModel slot) => slot.Data is { IsUnlocked: true, ActiveItem.Length: > 0 };

    private void UpdateView()
    {
        if (state == StateType.Unlocked) RemoveMarker();
        if (state != StateType.Locked || slotButton.Exists || Model.ItemsCount == 0 || Model.PriceResource == "None") return;
        slotButton = View.CreateSlotButton(Model, SlotButtonLocator!);
        slotButton.OnClick += OnSlotClick;
        if (Controller.HintedSlot != Model.GetFullPath()) return;
        Controller.HintedSlot = "";
        var isHigh = View.ScreenPositionOf(SlotButtonLocator!).Y > Screen.Height / 2;
        arrow = TutorialArrow.ShowObject(slotButton.SceneObject, isHigh ? TutorialArrow.TypeOfDirection.ToTop : TutorialArrow.TypeOfDirection.ToBottom, true, false, HoleSize, ArrowSeconds, ArrowWay);
    }

    private void RemoveMarker()
    {
        if (!slotButton.Exists) return;
        slotButton.OnClick -= OnSlotClick;
        View.DestroySlotButton(slotButton);
        slotButton = null;
    }

    /// <summary>Ends the hint with the first touch, wherever that goes.</summary>
    protected override void EachFrame()
    {
        if (arrow is null || !RawInput.WentDown(MouseButton.Left)) return;
        if (arrow.Exists) arrow.Close();
        arrow = null;
    }

    public void OnSlotClick()
    {
        if (open is not null || Model.ItemsCount == 0) return;
        var delivering = Controller.IsInDelivery(Model);
        var choosing = Model.Data!.IsUnlocked;
        IWindowStarter starter = choosing ? new ItemShopStarter(this) : delivering ? new DeliverySlotStarter(Model) : new UnlockSlotStarter(this);
        if (InstancesManager.WindowsManager.CreateWindow(starter)?.View is not { } window) return;
        open = window;
        if (choosing)
        {
            window.OnHideWindow += ChoiceCloses;
            View.HideRoomUI();
        }
        else window.OnHideWindow += WindowCloses;
        window.OnWindowClosed += WindowHasClosed;
        window.OnShowWindow += ShowResources;
        window.Show();
    }

    /// <summary>Leads the player here, also from the window of another slot, which closes.</summary>
    public void Lead()
    {
        if (open is not { } other)
        {
            OnSlotClick();
            return;
        }
        other.OnWindowClosed += _ =>
        {
            if (this.Exists) OnSlotClick();
        };
        other.CloseWithOpened();
    }

    private void ShowResources(ViewController window)
    {
        window.OnShowWindow -= ShowResources;
        View.ShowResourcesPanel();
    }

    private void ChoiceCloses(ViewController window)
    {
        open = null;
        View.HideResourcesPanel();
        View.ShowRoomUI();
    }

    private void WindowCloses(ViewController window)
    {
        open = null;
        if (!Model.Data!.IsUnlocked) View.HideResourcesPanel();
    }

    /// <summary>Goes on to the delivery or to the choice of pieces when the slot was paid for in the window that has closed.</summary>
    private void WindowHasClosed(ViewController window)
    {
        if (!this.Exists) return;
        if (window is UnlockSlotView && Model.Data is { IsUnlocked: true } or { IsInUnlockTime: true })
        {
            if (slotButton.Exists) slotButton.Init(Model);
            if (window is UnlockSlotView) OnSlotClick();
        }
        if (open is null) View.HideResourcesPanel();
    }

    protected override void WhenDestroyed()
    {
        open = null;
        if (PlayerRoomController.IsExist) Controller.OnSlotSetActiveItem -= ShowChosen;
        if (room.Exists && room.View is { } view) view.OnShowRoomUI -= UpdateState;
        base.WhenDestroyed();
    }
}
