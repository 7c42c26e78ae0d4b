using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>Counts down until an item of which only a few are sold each day can be bought again.</summary>
public sealed class BuyLimitPad : SceneComponent
{
    public UILabel? timerLabel;

    private Timer? timer;
    private Action? ended;

    /// <summary>Shows itself and answers true while the item is sold out; none stands for one that is not sold at all.</summary>
    public bool Follow(ItemModel? item, Action soldAgain)
    {
        Leave();
        (timer, ended) = (item?.GetLinkedTimer(item.BuyLimitTimerName), soldAgain);
        SceneObject.Active = timer is not null;
        if (timer is null) return false;
        timer.OnTick += ShowTime;
        timer.OnTimerFinished += OnFinished;
        ShowTime(timer);
        return true;
    }

    private void ShowTime(Timer running) => timerLabel!.Text = running.GetRemainingTimeString(true, true);

    /// <summary>Tells the owner a frame later, when the item has forgotten its timer.</summary>
    private void OnFinished(Timer finished) => Tweens.AfterFrames(SceneObject, 1, ended!);

    public void Leave()
    {
        if (timer is null) return;
        timer.OnTick -= ShowTime;
        timer.OnTimerFinished -= OnFinished;
    }

    protected override void WhenDestroyed() => Leave();
}
