using Larkmoor.Models;

namespace Larkmoor.Cottage;

/// <summary>The marker over a place that can be made good: a lock before it is paid for, a countdown while its furniture is on the way.</summary>
public sealed class PlayerRoomSlotButton : MonoBehaviourEx
{
    private const float FadeSeconds = 0.5f;

    public event Action? OnClick;

    public UISprite? sprite;

    /// <summary>The countdown of a delivery; its plate is shown only with it.</summary>
    public UILabel? timerLabel;
    public SceneObject? lockGO;

    private Timer? timer;

    public PlayerRoomSlotModel Slot { get; private set; } = null!;

    /// <summary>The place in the room over which the button stays.</summary>
    public Transform? Place { get; internal set; }

    private SceneObject Plate => timerLabel!.Transform.Parent!.SceneObject;

    public void Init(PlayerRoomSlotModel model)
    {
        Slot = model;
        (sprite!.Atlas, sprite.SpriteName) = (model.Atlas, model.SpriteName ?? "");
        StopListening();
        if (PlayerRoomController.Instance.IsInDelivery(model)) timer = PlayerRoomController.Instance.GetTimerForSlot(model);
        Plate.Active = timer is not null;
        lockGO!.Active = model.Data is { IsUnlocked: false, UnlockTime: 0 };
        if (timer is null) return;
        timer.OnTick += ShowTime;
        timer.OnTimerFinished += ShowArrival;
        ShowTime(timer);
    }

    private void ShowTime(Timer running) => timerLabel!.Text = LMHelper.GetRemainingTimeStringDays(running);

    private void ShowArrival(Timer ended)
    {
        Plate.Active = lockGO!.Active = false;
        timer = null;
    }

    public void OnButtonClick() => Guard.Each(OnClick);

    public void Show()
    {
        SceneObject.Active = true;
        Tweens.Alpha(UIWidget!, 1, FadeSeconds);
    }

    public void Hide() => Tweens.Alpha(UIWidget!, 0, FadeSeconds).OnDone(() => SceneObject.Active = false);

    private void StopListening()
    {
        timer?.OnTick -= ShowTime;
        timer?.OnTimerFinished -= ShowArrival;
        timer = null;
    }

    protected override void WhenDestroyed()
    {
        StopListening();
        OnClick = null;
        base.WhenDestroyed();
    }
}
