/*
 * Shows the open house as a window whose doors tell the state of their rooms, with a present that
 * can be taken whenever no countdown runs. The starter hands over the location to hint at, and
 * Init points the arrow there and reads the reward; the bonus panels wait for OnActualSizeInit.
 * After that dailyBonusTimer alone decides between them: null shows the present, a timer shows the
 * countdown. Each door keeps its own copy of its room's state and goes through
 * PlayerRoomController to unlock or launch the room.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Cottage;

/// <param name="hintedLocation">The path of the room's location to point at; empty for none.</param>
public sealed class PlayerRoomMenuStarter(string hintedLocation) : WindowStarter<PlayerRoomMenuView>("Map", "PlayerRoomMenu")
{
    protected override void SetUp(PlayerRoomMenuView view) => view.HintedLocation = hintedLocation;
}

/// <summary>The cottage, open like a doll's house: a door for each room, and the daily present.</summary>
public sealed class PlayerRoomMenuView : LMViewController
{
    /// <summary>The open house and all that can stand in it: worth loading ahead.</summary>
    public const string Pictures = "Atlases/cottage/house";

    private const float FadeSeconds = 0.25f, ArrowHeight = 110, ArrowWay = 25, ArrowSeconds = 1, StepSeconds = 0.025f;
    private const int Steps = 40;

    public UIWidget? hintArrow;
    public List<PlayerRoomButton> buttons = [];
    public UILabel? ratingLabel, bonusTimer, bonusRating, bonusCount;

    /// <summary>Grows and shrinks with the window.</summary>
    public SceneObject? house;

    /// <summary>The present, or the time until it comes.</summary>
    public UIWidget? dailyBonusRoot, bonusTimerRoot;
    public UISprite? rewardIcon;
    public Table? rewardTable;

    [NotAuthored] public string HintedLocation = "";

    private Timer? dailyBonusTimer;
    /// <summary>
    /// Read once in Init, so a present that comes due while the window is open shows the same
    /// amount.
    /// </summary>
    private int rewardAmount;
    private ItemModel rewardModel = null!;
    private Routine? counting;

    private static PlayerRoomController Controller => PlayerRoomController.Instance;
    private static int Rating => Controller.PlayerInfo.Rating;

    public override void Init()
    {
        base.Init();
        Controller.UpdateRoomsState();
        UpdateRating();
        Hint(HintedLocation);
        // Falls back to energy when no reward is set, and also when the one that is set has no
        // model.
        rewardModel = CurrentGameState.Instance.GetModel<ItemModel>(Controller.BonusSettings is { Reward.Length: > 0 } settings ? settings.Reward : PlayerController.EnergyResource)
            ?? CurrentGameState.Instance.GetModel<ItemModel>(PlayerController.EnergyResource)!;
        rewardAmount = Controller.BonusRewardAmount;
        (dailyBonusRoot!.SceneObject.Active, bonusTimerRoot!.SceneObject.Active) = (false, false);
        if (rewardAmount == 0) return;
        dailyBonusTimer = Controller.DailyBonusTimer;
        OnActualSizeInit += ShowBonus;
    }

    /// <summary>Points at the door of a room.</summary>
    /// <param name="location">The path of the room's location; empty for none.</param>
    public void Hint(string location)
    {
        HintedLocation = location;
        hintArrow!.SceneObject.Active = false;
        if (location.Length == 0) Controller.HintedSlot = "";
        else if (buttons.Find(button => button.Room?.Location == location) is { } hinted) PointAt(hinted);
    }

    private void PointAt(PlayerRoomButton hinted)
    {
        var arrow = hintArrow!.SceneObject;
        Tweens.Cancel(arrow);
        arrow.Transform.SetParent(hinted.Transform, false);
        arrow.Transform.LocalPosition = new Vector3(0, ArrowHeight, 0);
        arrow.Active = true;
        // Swings between 110 and 110 - 25 = 85 above the door, one second each way, until it is
        // cancelled.
        Tweens.MoveLocal(arrow, Axis.Y, ArrowHeight - ArrowWay, ArrowSeconds).Ease(Easing.InOutSine).PingPong(Tween.Endless);
    }

    public void UpdateRating() => ratingLabel!.Text = Rating.ToText();

    private void ShowBonus(ViewController window)
    {
        // Runs once: a later size event must not subscribe to the timer or start the count again.
        OnActualSizeInit -= ShowBonus;
        UpdateDailyBonusView(true);
    }

    /// <summary>
    /// Each call with a timer set subscribes to it, so call this once for each new timer.
    /// </summary>
    public void UpdateDailyBonusView(bool immediate)
    {
        Exchange(dailyBonusRoot!, dailyBonusTimer is null, immediate);
        Exchange(bonusTimerRoot!, dailyBonusTimer is not null, immediate);
        // A count still running would go on writing into the labels.
        counting?.Stop();
        if (dailyBonusTimer is { } timer)
        {
            timer.OnTick += ShowRest;
            timer.OnTimerFinished += ShowNextPresent;
            ShowRest(timer);
            return;
        }
        // Kept from the layout, because MakePixelPerfect replaces both sizes with the sprite's
        // own.
        var height = rewardIcon!.Height;
        (rewardIcon.Atlas, rewardIcon.SpriteName) = (rewardModel.Atlas, rewardModel.SpriteName);
        rewardIcon.MakePixelPerfect();
        // Needs the sprite's own height, so the width is set first: a 120 by 80 sprite in a height
        // of 60 becomes 120 / 80 * 60 = 90 wide. Max prevents a division by zero.
        rewardIcon.Width = (int)((float)rewardIcon.Width / Math.Max(rewardIcon.Height, 1) * height);
        rewardIcon.Height = height;
        (bonusCount!.Text, bonusRating!.Text) = (rewardAmount.ToText(), Rating.ToText());
        rewardTable!.Reposition();
        counting = StartRoutine(Count(immediate ? ShowTime : 0));
    }

    /// <summary>
    /// Does nothing when the panel already has the wanted state. A panel that fades out stays
    /// active until its tween is done, or it would vanish at once.
    /// </summary>
    private static void Exchange(UIWidget panel, bool show, bool immediate)
    {
        var item = panel.SceneObject;
        if (item.Active == show) return;
        if (immediate)
        {
            item.Active = show;
            return;
        }
        Tweens.Cancel(item);
        item.Active = true;
        // A panel on its way out is still active, so its colliders go off to stop taps; they come
        // back when it is shown again.
        foreach (var button in Below(item)) button.Enabled = show;
        panel.Alpha = show ? 0 : 1;
        Tweens.Alpha(panel, show ? 1 : 0, FadeSeconds).OnDone(() => item.Active = show);

        static List<Collider> Below(SceneObject item)
        {
            var found = new List<Collider>();
            item.AllBelow(found);
            return found;
        }
    }

    private void ShowRest(Timer timer) => bonusTimer!.Text = timer.GetRemainingTimeString(true, true);

    private void ShowNextPresent(Timer ended)
    {
        dailyBonusTimer = null;
        UpdateDailyBonusView(false);
    }

    /// <summary>What the counting shows one after another. It may run past the end, which it shows last.</summary>
    internal static (float Seconds, List<(int Amount, int Rating)> Shown) CountUp(int amount, int rating)
    {
        // An amount of 100 with a rating of 250 gives steps of 2 and of 250 / 40 = 6, rounded
        // down. That makes fifty pairs from (2, 6) to (100, 300), and then the true (100, 250).
        var (seconds, step) = (StepSeconds, amount / Steps);
        // Amounts below 40 go up by one and share a single second: 10 takes ten steps of 0.1
        // seconds. Expects an amount above zero; Init offers no present without one.
        if (step == 0) (seconds, step) = (1f / amount, 1);
        var (ratingStep, shown) = ((int)(rating / (1 / seconds)), new List<(int, int)>());
        for (var (i, j) = (step, ratingStep); i <= amount; i += step, j += ratingStep) shown.Add((i, j));
        shown.Add((amount, rating));
        return (seconds, shown);
    }

    private IEnumerator<Wait> Count(float delay)
    {
        // The full numbers stand in the labels during the delay and drop to 0 only when the count
        // begins.
        yield return Wait.Seconds(delay);
        bonusCount!.Text = bonusRating!.Text = "0";
        yield return Wait.FrameEnd;
        var (seconds, shown) = CountUp(rewardAmount, Rating);
        foreach (var (amount, rating) in shown)
        {
            (bonusCount.Text, bonusRating.Text) = (amount.ToText(), rating.ToText());
            yield return Wait.Seconds(seconds);
        }
    }

    public void OnTakeRewardClicked()
    {
        if (Controller.DailyBonusTimer is not null) return;
        var starter = new BoughtWindowStarter(new InventoryModel.Item(rewardModel, rewardAmount), ResourceAnalytics.ItemType.PlayerHouseDailyBonus, true, false);
        InstancesManager.WindowsManager.CreateWindow(starter)?.View?.Show();
        Analytics.SendEvent("PlayerHouseBonus", ("Item", rewardModel.Name), ("Count", rewardAmount));
        // Stored before the update, which turns to the countdown because the timer is no longer
        // null.
        dailyBonusTimer = Controller.StartDailyBonus();
        UpdateDailyBonusView(false);
        MapPlayerRoomSector.Inst?.OnDailyBonusTimerStarted();
    }

    public override void ShowAnimation()
    {
        AnimateAlpha(Faded, 1, null);
        AnimateScaleShow(house!, OnShown);
    }

    public override void HideAnimation()
    {
        AnimateAlpha(1, Faded, null);
        AnimateScaleHide(house!, OnHidden);
    }

    public override void CloseSingle()
    {
        if (IsVisible) Controller.HintedSlot = "";
        base.CloseSingle();
    }

    protected override void WhenDestroyed()
    {
        // The controller hands out this timer and may keep it running, so it must not go on
        // calling a destroyed window.
        dailyBonusTimer?.OnTick -= ShowRest;
        dailyBonusTimer?.OnTimerFinished -= ShowNextPresent;
        base.WhenDestroyed();
    }
}

/// <summary>A room of the open house: lit, behind a lock, or under a dust sheet.</summary>
public sealed class PlayerRoomButton : MonoBehaviourEx
{
    private const float FadeSeconds = 1;

    /// <summary>Empty for a door behind which there is no room yet.</summary>
    public string roomPath = "";
    public UIWidget? disabledSprite, lockSprite;
    public UILabel? NameLabel;

    /// <summary>
    /// Decides the look of the door and what a tap does. During Unlock it differs on purpose from
    /// the room's own state.
    /// </summary>
    private PlayerRoomData.StateType state;

    public string RoomPath => roomPath;
    public PlayerRoomModel? Room => roomPath.Length == 0 ? null : PlayerRoomController.Instance.GetRoom(roomPath);

    private PlayerRoomMenuView Host => (PlayerRoomMenuView)ViewController!;

    protected override void WhenStarted()
    {
        if (Room is { } room)
        {
            NameLabel!.Text = LocalizationManager.GetLocalizedStringUseID(room.Location ?? "");
            state = room.Data.State;
            // A room that is Disabled at this moment is not followed, so its door keeps that look
            // for as long as it exists.
            if (state != PlayerRoomData.StateType.Disabled) room.Data.OnStateChanged += TakeState;
        }
        UpdateView();
    }

    private void TakeState()
    {
        state = Room!.Data.State;
        UpdateView();
    }

    public void UpdateView()
    {
        lockSprite!.SceneObject.Active = state == PlayerRoomData.StateType.Locked;
        NameLabel!.SceneObject.Active = state != PlayerRoomData.StateType.Disabled;
        disabledSprite!.SceneObject.Active = state != PlayerRoomData.StateType.Unlocked;
    }

    public void OnClick()
    {
        switch (state)
        {
            case PlayerRoomData.StateType.Unlocked: Enter(); break;
            case PlayerRoomData.StateType.Locked: Open(Room!); break;
        }
        if (roomPath.Length == 0) MessageBox.ShowMessageBox(Host, "ID_Text_NextRoomInUpdate_Message");
    }

    /// <summary>Enters a room, or says what its door still asks for: the player's level, then items.</summary>
    private void Open(PlayerRoomModel room)
    {
        // Reaching the level is enough: with a NeededLevel of 5, level 4 is turned away and level
        // 5 goes on. A room without a location model skips this check.
        if (room.LocationModel is { } location && PlayerRoomController.Instance.PlayerInfo.Level < location.NeededLevel)
        {
            MapSector.TellLevel(location.NeededLevel);
            return;
        }
        if (PlayerRoomController.NeededFor(room).Count == 0)
        {
            StartRoutine(Unlock(room));
            return;
        }
        if (InstancesManager.WindowsManager.CreateWindow(Host, new UnlockPlayerHouseWindowStarter(room.LocationModel!))?.View is not { } window) return;
        // The window can close with items still lacking, so the need is counted again; the door
        // may also be gone by then.
        window.OnWindowClosed += _ =>
        {
            if (this.Exists && PlayerRoomController.NeededFor(room).Count == 0) StartRoutine(Unlock(room));
        };
        window.Show();
    }

    private IEnumerator<Wait> Unlock(PlayerRoomModel room)
    {
        // Otherwise a state change raised by UnlockRoom would reach TakeState, which could hide
        // lock and sheet at once instead of letting them fade.
        room.Data.OnStateChanged -= TakeState;
        PlayerRoomController.Instance.UnlockRoom(room);
        // Makes further taps on the door do nothing during the fade.
        state = PlayerRoomData.StateType.Disabled;
        Tweens.Alpha(disabledSprite!, 0, FadeSeconds);
        Tweens.Alpha(lockSprite!, 0, FadeSeconds);
        yield return Wait.Seconds(FadeSeconds);
        if (Host.IsVisible) Enter();
    }

    private void Enter()
    {
        // Comes before the launch because a slot takes up HintedSlot when it creates its marker;
        // only the hinted room may find it set.
        if (Host.HintedLocation != Room!.Location) PlayerRoomController.Instance.HintedSlot = "";
        PlayerRoomController.Instance.LaunchRoom(Room);
    }

    protected override void WhenDestroyed()
    {
        // Room asks the controller's instance, so that has to exist. Removing a handler that was
        // never added does nothing.
        if (PlayerRoomController.IsExist && Room is { } room) room.Data.OnStateChanged -= TakeState;
        base.WhenDestroyed();
    }
}
