/*
 * Shows hearts and remaining time over a road, and leads out of it when the time is up. Init only
 * waits for the window's size; LateInit then reads the current campaign and subscribes to the
 * player's items and the campaign's timer. Changes of the heart item redraw the bar, and ticks
 * redraw the time. When the timer finishes, or there is none to wait for, the end window is shown
 * and the road is left after it.
 */
using System.Globalization;
using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.Utilities;

namespace Larkmoor.Events;

public sealed class RoadWindowStarter() : WindowStarter<RoadViewController>("Road", "RoadWindow");

/// <summary>Lies over a road: hearts, the time that is left, and the way to the next level.</summary>
public sealed class RoadViewController : LMViewController, IItemInfoBuy
{
    public event Action? OnPlayButtonClicked;

    public ProgressBar? progress;
    public UILabel? progressLabel, timeLabel;
    public SceneObject? playButton, hearthSprite, cheatButton;

    private RoadCampaignController controller = null!;
    private Timer? countdown;

    public override void Init()
    {
        base.Init();
        OnActualSizeInit += _ => LateInit();
    }

    private void LateInit()
    {
        // A campaign must be current when the window opens, since the methods below use it without
        // asking.
        controller = RoadCampaignOrchestra.Instance.currentCampaign!;
        DeveloperOverlay.Lend(cheatButton);
        playButton!.Active = !controller.IsFinished;
        UpdateProgress();
        PlayerController.Instance.OnHeldChanged += OnHeldChanged;
        // A campaign that is no longer active counts as having no timer, so the window goes
        // straight to its end.
        countdown = controller.RoadSettings.RoadSettingsData.IsActive ? controller.currentCampaignTimer : null;
        if (countdown is null)
        {
            OnTimerFinished(null);
            return;
        }
        countdown.OnTick += ShowLeft;
        countdown.OnTimerFinished += OnTimerFinished;
        // Fills the label at once, as the first tick is still to come.
        ShowLeft(countdown);
    }

    private void ShowLeft(Timer timer) => timeLabel!.Text = LMHelper.GetRemainingTimeStringDays(timer);

    private void OnHeldChanged(string path)
    {
        // The event comes for other items too, and only the heart matters to the bar.
        if (path == controller.RoadSettings.HeartItem.ItemName) UpdateProgress();
    }

    private void UpdateProgress()
    {
        var (held, full) = (PlayerController.Instance.CountOf(controller.RoadSettings.HeartItem.ItemName), controller.RoadSettings.StartingItemCount);
        progressLabel!.Text = string.Create(CultureInfo.InvariantCulture, $"{held} / {full}");
        // The cast keeps the fraction: 3 of 10 gives 0.3, where whole numbers would give 0. With
        // 12 of 10 the label says so, but the bar stops at 1.
        progress!.Value = Math.Min((float)held / full, 1);
    }

    private void OnTimerFinished(Timer? timer)
    {
        var end = controller.ShowEndWindow();
        // Without an end window nobody could close it, so the road is left at once.
        if (end is null) OnBackButton();
        else end.OnWindowClosed += _ => OnBackButton();
    }

    public void OnHeartItemClick() => controller.ShowHeartInfoWindow(this);
    public void BuyItem(ItemModel item) { }
    public void OnPlayClick() => Guard.Each(OnPlayButtonClicked);

    /// <summary>For developers: the road begins again.</summary>
    public void OnCheatClick()
    {
        // Asked again here, so that a click does nothing where the developer tools are not
        // allowed.
        if (!DeveloperOverlay.Allowed) return;
        var data = controller.RoadSettings.RoadSettingsData;
        (data.IsVip, data.Level) = (false, 0);
    }

    public override void OnBackgroundClick() { }

    protected override void WhenDestroyed()
    {
        if (countdown is not null)
        {
            countdown.OnTick -= ShowLeft;
            countdown.OnTimerFinished -= OnTimerFinished;
        }
        // The player's controller may be gone before the window is. Removing a handler that was
        // never added, because LateInit did not run, does no harm.
        if (PlayerController.IsExists) PlayerController.Instance.OnHeldChanged -= OnHeldChanged;
        OnPlayButtonClicked = null;
        base.WhenDestroyed();
    }
}
