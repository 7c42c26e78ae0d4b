/*
 * Shows one slot's delivery, either under way or arrived. Init asks PlayerRoomController for the
 * slot's timer: if there is one, the window follows its ticks, offers a paid speed-up and changes
 * halves in Arrive; if not, it shows the arrived half at once. A purchase does not touch the
 * window but goes to the controller, which stops the timer. The handlers on the timer have to come
 * off again, by closing or by destruction.
 */
using Larkmoor.Economy;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Cottage;

/// <summary>The cart with a slot's furniture: on its way, or there.</summary>
public class DeliverySlotStarter(PlayerRoomSlotModel slot, bool finished = false) : WindowStarter<DeliverySlotViewController>("PlayerRoom", "DeliverySlotWindow")
{
    protected override void SetUp(DeliverySlotViewController view) => (view.Slot, view.DeliveryFinished) = (slot, finished);
}

public sealed class DeliverySlotFinishedStarter(PlayerRoomSlotModel slot) : DeliverySlotStarter(slot, finished: true);

/// <summary>A cart rolls in. While it is on its way it says how long that takes and what hurrying costs; then it leads to the place.</summary>
public sealed class DeliverySlotViewController : LMViewController
{
    /// <summary>
    /// About 0.78, the opacity at which the background rests between the two animations.
    /// </summary>
    private const float Dim = 200 / 255f;
    private const string Town = "Map";

    public UISkeletonWidget? skeleton;
    public UILabel? titleLabel, timerLabel;
    public UISprite? itemSprite;
    public BuyButton? buyButton;
    public Button? closeButton;

    /// <summary>The two halves of the window.</summary>
    public SceneObject? deliveryFinishedGO, deliveryNotFinishedGO;

    [NotAuthored] public PlayerRoomSlotModel Slot = null!;
    [NotAuthored] public bool DeliveryFinished;

    private Timer? timer;
    private ShopModel.ShopItem? speedUpItem;
    private ViewController? resourcesView;
    private string sceneName = "";

    private static PlayerRoomController Controller => PlayerRoomController.Instance;

    /// <summary>How far the cart has to drive to be off the screen, in units.</summary>
    private float Away => (InstancesManager.WindowsManager.UIRoot?.ActiveHeight ?? 768) * (float)Screen.Width / Screen.Height;

    public override void Init()
    {
        base.Init();
        sceneName = Scenes.ActiveName;
        titleLabel!.Text = LocalizationManager.GetLocalizedString(Slot.GetDefaultLocalizationID(), true);
        (itemSprite!.Atlas, itemSprite.SpriteName) = (Slot.Atlas, Slot.SpriteName ?? "");
        if (!DeliveryFinished) timer = Controller.GetTimerForSlot(Slot);
        // Corrects a starter that said "not finished": a slot without a timer counts as arrived.
        DeliveryFinished = timer is null;
        ShowHalf();
        if (timer is null) return;
        timer.OnTick += Tick;
        timer.OnTimerFinished += Arrive;
        buyButton!.OnBuyClicked += OnSpeedUpClick;
        // Fills in the time and the price now instead of leaving them blank until the first tick.
        Tick(timer);
        if (sceneName != Town) return;
        resourcesView = InstancesManager.WindowsManager.CreateWindow(this, new ResourcesPadWindowStarter(true))?.View;
    }

    public override void Show()
    {
        base.Show();
        if (realShow && resourcesView.Exists) resourcesView.Show();
    }

    private void ShowHalf() => (deliveryFinishedGO!.Active, deliveryNotFinishedGO!.Active) = (DeliveryFinished, !DeliveryFinished);

    /// <summary>What it costs to end a wait at once, by the time that is left.</summary>
    public static int GetSpeedUpPrice(float secondsLeft, int hourPrice) => (int)MathF.Ceiling(secondsLeft * hourPrice / 60 / 60);

    private void Tick(Timer running)
    {
        timerLabel!.Text = LMHelper.GetRemainingTimeStringDays(running);
        // Without a room there is no hourly price, so the time is still updated but the offer
        // stays as it was.
        if (Controller.GetSlotRoom(Slot) is not { } room) return;
        // UnlockPrice counts per hour and the result is rounded up: at 10 an hour, 5400 seconds
        // cost 15 and 5401 cost 16.
        var price = GetSpeedUpPrice(running.RemainingTimeSec, room.UnlockPrice);
        // The button is set up again only when the rounded price has changed. Before the first
        // offer the left side is null, which equals no price.
        if (speedUpItem?.GetRealPrice() == price) return;
        speedUpItem = new ShopModel.ShopItem("SpeedUpDelivery", 1, price, room.UnlockPriceType);
        buyButton!.Init(speedUpItem);
    }

    private void Arrive(Timer ended)
    {
        // With the timer forgotten, StopListening has nothing left to do.
        timer = null;
        DeliveryFinished = true;
        ShowHalf();
        Rest();
    }

    private void Rest() => skeleton!.AnimationState?.SetAnimation(0, "Idle", true);

    public void OnSpeedUpClick(SceneObject sender)
    {
        // The local keeps the offer that was clicked. Tick may replace the field while the
        // purchase runs, and SpeedUP must be told the price that was paid.
        if (DeliveryFinished || speedUpItem is not { } item) return;
        PlayerController.Instance.BuyItem(item, success =>
        {
            if (success) Controller.SpeedUP(Slot, item.GetRealPrice());
        }, this, 1);
    }

    /// <summary>Leads the player to the place, by the town's arrows or at once.</summary>
    public void OnGoClick()
    {
        Close();
        // GetSlot gives null when the slot belongs to another room than the one on screen; then
        // the way leads on to LaunchRoom.
        if (sceneName != Town && PlayerRoom.Inst?.GetSlot(Slot) is { } here)
        {
            here.Lead();
            return;
        }
        if (Controller.GetSlotRoom(Slot) is not { } room) return;
        if (sceneName == Town) MapController.Instance.ShowLocation(room.LocationModel);
        // Has to be set before LaunchRoom, so that it is there for the visit. In the town it waits
        // until the player enters.
        Controller.HintedSlot = Slot.GetFullPath();
        if (sceneName != Town) Controller.LaunchRoom(room);
    }

    public override void ShowAnimation()
    {
        closeButton!.SceneObject.Active = false;
        // Starts one screen width to the left: a UI height of 768 on a 1920 by 1080 screen gives
        // about 1365 units. HideAnimation drives on to the same distance on the right.
        skeleton!.Transform.LocalPosition = skeleton.Transform.LocalPosition with { X = -Away };
        AnimateAlpha(background, Faded, Dim, null);
        AnimateAlpha(mainWindow, Faded, 1, null);
        Animate(Tweens.MoveLocal(skeleton.SceneObject, Axis.X, 0, ShowTime).Ease(Easing.OutSine), () =>
        {
            closeButton.SceneObject.Active = true;
            OnShown();
            // A cart still on its way gets its resting animation from Arrive instead.
            if (DeliveryFinished) Rest();
        });
    }

    public override void HideAnimation()
    {
        closeButton!.SceneObject.Active = false;
        AnimateAlpha(background, Dim, Faded, null);
        AnimateAlpha(mainWindow, 1, Faded, null);
        Animate(Tweens.MoveLocal(skeleton!.SceneObject, Axis.X, Away, ShowTime).Ease(Easing.InSine), OnHidden);
    }

    public override void CloseSingle()
    {
        base.CloseSingle();
        StopListening();
        if (resourcesView.Exists) resourcesView.Close();
        resourcesView = null;
    }

    private void StopListening()
    {
        timer?.OnTick -= Tick;
        timer?.OnTimerFinished -= Arrive;
        // Closing and destruction both come through here; the null makes the second call harmless.
        timer = null;
    }

    protected override void WhenDestroyed()
    {
        StopListening();
        base.WhenDestroyed();
    }
}
