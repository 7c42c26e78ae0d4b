/*
 * Invites the player to the owls' tower: the button leads there, and the window closes by itself
 * when the timer that was current at its opening finishes, a timer it keeps in order to
 * unsubscribe from the same one.
 */
namespace Larkmoor.Events;

public sealed class OwlStartWindowStarter() : WindowStarter<OwlStartViewController>("Owl", "OwlStartWindow");

/// <summary>The owls invite the player.</summary>
public sealed class OwlStartViewController : LMViewController
{
    private Timer? countdown;

    public override void Init()
    {
        base.Init();
        countdown = OwlController.Instance.currentCampaignTimer;
        if (countdown is not null) countdown.OnTimerFinished += OnTimerFinished;
    }

    public void OnBeginClick() => OwlController.GoToOwl();
    public void OnTimerFinished(Timer timer) => Close();

    protected override void WhenDestroyed()
    {
        if (countdown is not null) countdown.OnTimerFinished -= OnTimerFinished;
        base.WhenDestroyed();
    }
}
