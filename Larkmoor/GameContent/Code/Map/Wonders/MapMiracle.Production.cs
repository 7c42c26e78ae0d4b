/*
 * Runs the cycle of a wonder's presents: a timer runs, the present waits, and ShowReward hands it
 * over and starts the next timer. InitTimer picks the cycle up from the data: it shows a running
 * timer, takes one that was started but is gone as finished, and otherwise starts a new one.
 * StartProductionTimer links its timer and then returns to InitTimer, which displays it. The
 * handlers look the wonder up by name each time, since its scene may have gone meanwhile.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <content>Presents: the time that they take, and how they are handed over.</content>
public sealed partial class MapMiracle
{
    /// <summary>Wonders whose running timer tells them by name: it outlives the scene, and they do not.</summary>
    private static readonly List<string> subscribed = [];

    /// <summary>Forgets which timers are listened to, since another game has its own.</summary>
    internal static void ForgetTimers() => subscribed.Clear();

    private void InitTimer()
    {
        if (ProductionTimer is not { } timer)
        {
            if (data!.ProductionTimerStarted || data.RewardReady) ShowRewardReady();  // it ended while nobody listened
            else StartProductionTimer(0);
            return;
        }
        // Lets a later InitTimer tell a timer that has run out from one that was never started.
        data!.ProductionTimerStarted = true;
        timerRoot!.Active = true;
        timerRoot.Transform.Position = timerRoot.Transform.Position with { Z = MapLabel.MapUIZPos };
        ShowTime(timer);
        // The town can be entered again while the same timer runs; a second set of handlers would
        // do everything twice.
        if (subscribed.Contains(miracleName)) return;
        subscribed.Add(miracleName);
        // A local copy, because a lambda that used the field would capture this wonder and hold on
        // to it after its scene is gone.
        var name = miracleName;
        timer.OnTick += running => OnTheMap(name)?.ShowTime(running);
        timer.OnTimerFinished += _ => OnProductionTimerFinished(name);
    }

    private static MapMiracle? OnTheMap(string name) => MapController.IsExists && MapController.Instance.GetMiracle(name) is { Exists: true } wonder ? wonder : null;

    private void ShowTime(Timer timer) => timerLabel!.Text = timer.GetRemainingTimeString(true, true);

    /// <param name="offset">Seconds that were spent already.</param>
    public void StartProductionTimer(float offset)
    {
        if (data is null) return;
        TimersController.Instance.GetTimer(model!.ProductionTimerName)?.Stop(false);
        // With a production time of 3600 and an offset of 600, 3000 seconds remain; an offset of
        // 4000 gives 0, not a negative time.
        var timer = new Timer(model.ProductionTimerName, Math.Max(Level.ProductionTime - offset, 0), offset);
        if (timer.Start() is { } link)
        {
            model.AddLinkedTimer(link);
            InitTimer();
        }
        else ShowRewardReady();
    }

    private static void OnProductionTimerFinished(string name)
    {
        // Without this, InitTimer would take the wonder's next timer for one already listened to,
        // and its end would go unnoticed.
        subscribed.Remove(name);
        // Away from the town only the data changes, to the values that ShowRewardReady sets, so
        // the next InitTimer shows the present.
        if (OnTheMap(name) is { data: not null } wonder) wonder.ShowRewardReady();
        else if (MapController.Instance.Miracles.FirstOrDefault(known => known.Name == name)?.Data is { } made) (made.RewardReady, made.ProductionTimerStarted) = (true, false);
    }

    private void ShowRewardReady()
    {
        (data!.RewardReady, data.ProductionTimerStarted) = (true, false);
        timerRoot!.Active = false;
        if (Level.ProductionResult.Model is { } present) rewardPicture?.Show(present.Atlas, present.SpriteName);
        rewardReadyEffect!.Active = true;
        rewardReadyParticles?.Play();
    }

    /// <summary>Hands the present over, and begins with the next.</summary>
    public BoughtWindowViewController? ShowReward()
    {
        if (data is not { RewardReady: true }) return null;
        var present = new InventoryModel.Item(Level.ProductionResult);
        var window = InstancesManager.WindowsManager.CreateWindow<BoughtWindowViewController>(
            new BoughtWindowStarter(present, ResourceAnalytics.ItemType.MiracleReward, noDrop: false, onlyShow: false))?.View;
        if (window is null) return null;
        // Cleared only once there is a window; if none could be made, the present goes on waiting.
        data.RewardReady = false;
        window.Show();
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "wonder_present");
        rewardReadyParticles?.Stop();
        rewardReadyEffect!.Active = false;
        // Comes after the flag and the effect are reset, because it may end in ShowRewardReady,
        // which sets both again.
        StartProductionTimer(0);
        Analytics.SendEvent("Miracles", ("CurrentLevel", data.CurrentLevel), ("Name", model!.Name), ("Event", "RewardCollected"));
        InstancesManager.SaveSoon();
        return window;
    }

    /// <summary>Lets only a waiting present glitter when the town is seen again after a window had hidden it.</summary>
    protected override void WhenEnabled()
    {
        if (data is null) return;
        if (data.RewardReady) rewardReadyParticles?.Play();
        else
        {
            // Stopping only ends the emission; clearing also removes the particles that are still
            // in the air.
            rewardReadyParticles?.Stop();
            rewardReadyParticles?.Clear();
        }
    }

    protected override void WhenDisabled()
    {
        if (rewardReadyParticles is not null) SceneLayer?.Get<DisableWithoutAnimations>()?.IgnoreParticles(rewardReadyParticles);
    }
}
