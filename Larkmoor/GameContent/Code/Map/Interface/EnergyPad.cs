/*
 * Shows the player's energy, the time until the next point and the countdown when some is spent.
 * Init subscribes to the model and to the player's energy timer, and WhenDestroyed undoes both.
 * While consuming is above zero, ShowEnergy leaves the label to the running countdown. When that
 * ends, the count is lowered first and the caller's callback follows, so that the change it makes
 * to the model can reach the label.
 */
using System.Globalization;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <param name="useButtons">More energy can be had there, and the time until the next point is shown.</param>
public sealed class EnergyPadWindowStarter(bool useButtons) : CounterPadStarter("EnergyPad", useButtons);

/// <summary>Energy, the time until the next point, and what it looks like to spend some. It never changes the energy itself.</summary>
public sealed class EnergyPadViewController : CounterPadViewController
{
    private const float ConsumingSeconds = 1;

    public UILabel? energyLabel, energyTimer;
    public UISprite? energyTimerPad, energyIcon;
    public ProgressBar? energyProgress;
    public Button? PlusButton;

    /// <summary>Holds the effect of spending.</summary>
    public UIPanel? effectsPanel;
    public SceneObject? hoEnergyConsuming, battleEnergyConsuming;

    /// <summary>How many effects of spending run: each holds a boost.</summary>
    private int consuming;

    private static PlayerController Player => PlayerController.Instance;

    public override void Init()
    {
        base.Init();
        (OpenSoundGroup, OpenSound, CloseSoundGroup, CloseSound) = ("", "", "", "");
        if (model is not null)
        {
            model.OnEnergyChanged += ShowEnergy;
            model.OnLevelChanged += ShowEnergy;
            ShowEnergy();
        }
        Player.OnEnergyTimerCreated += ShowTimer;
        Player.OnEnergyTimerTick += ShowRemaining;
        Player.OnEnergyTimerFinished += HideTimer;
        Player.Modifiers.OnCoefficientsChanged += OnMaximumChanged;
        // A timer that began before this pad was opened has already sent its created event, so its
        // state is read here.
        if (Player.EnergyTimer is { } timer)
        {
            ShowTimer();
            ShowRemaining(timer);
        }
        else HideTimer();
        PlusButton?.Enabled = useButtons;
    }

    public override void Show()
    {
        base.Show();
        if (realShow) effectsPanel?.SceneObject.Active = false;
    }

    private void ShowEnergy()
    {
        // A change of the model during a countdown would make the number jump, so it is not drawn.
        if (consuming == 0) SetEnergyValue(model!.Energy);
    }

    public void SetEnergyValue(int value)
    {
        var max = model!.GetCurrentMaxEnergy();
        energyLabel!.Text = string.Create(CultureInfo.InvariantCulture, $"{value}/{(GlobalModifiers.MaxEnergy > 1 ? "[C][BFFF00]" : "")}{max}");
        // Without the cast this would be a whole-number division: 30 of 120 must fill 0.25 of the
        // bar, not 0.
        if (energyProgress is not null) energyProgress.Value = (float)value / max;
    }

    public void ChangeEnergyFromValue(int value) => SetEnergyValue(value);

    /// <summary>
    /// Nothing remembers this state: the next SetEnergyValue puts a number back.
    /// </summary>
    public void SetInfiniteEnergy()
    {
        energyLabel!.Text = "∞";
        if (energyProgress is not null) energyProgress.Value = 1;
    }

    /// <summary>
    /// At full energy the plate stays hidden even if a timer exists. OnMaximumChanged asks again,
    /// because a new maximum can change IsMaxEnergy while the timer runs.
    /// </summary>
    private void ShowTimer() => energyTimerPad?.SceneObject.Active = useButtons && model is { IsMaxEnergy: false };
    private void HideTimer() => energyTimerPad?.SceneObject.Active = false;
    private void ShowRemaining(Timer timer) => energyTimer?.Text = timer.GetRemainingTimeString(false, true);

    /// <summary>An amulet has begun or ended, which may have made room for more energy.</summary>
    private void OnMaximumChanged()
    {
        if (model is not null) ShowEnergy();
        if (Player.EnergyTimer is not null) ShowTimer();
    }

    public void ShowHOEnergyConsuming(int price, Action onAnimationComplete) => ShowEnergyConsuming(hoEnergyConsuming, price, onAnimationComplete);
    public void ShowBattleEnergyConsuming(int price, Action onAnimationComplete) => ShowEnergyConsuming(battleEnergyConsuming, price, onAnimationComplete);

    /// <summary>Counts down by the price. The caller takes the energy when it is told that the effect is over.</summary>
    public void ShowEnergyConsuming(SceneObject? effect, int price, Action onAnimationComplete)
    {
        // Nothing to count down: the callback runs before this method returns, without sound,
        // sparks or boost.
        if (price == 0)
        {
            onAnimationComplete();
            return;
        }
        // The count and the battery boost go up together here and come down together in
        // EndConsuming; keep them paired.
        consuming++;
        InstancesManager.BatteryManager.AcquireResources();
        ParticleSystem? sparks = null;
        if (effectsPanel is not null)
        {
            effectsPanel.SceneObject.Active = true;
            UIPanel.BringForward(effectsPanel.SceneObject);
            if (effect is not null)
            {
                // Each run plays its own copy, so the template stays as it is and runs may
                // overlap.
                var shownEffect = SceneObject.Copy(effect, effectsPanel.SceneObject);
                shownEffect.Active = true;
                sparks = shownEffect.GetBelow<ParticleSystem>();
                sparks?.Play();
            }
        }
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "EnergyDecrease");
        // The start is read once, and the model is left alone meanwhile. With energy 50 and price
        // 10 the value runs from 50 to 40; 49.6 is cut to 49, and the label is written only when
        // the whole number changes.
        var (from, shown) = (model!.Energy, model.Energy);
        Tweens.Value(SceneObject, from, from - (float)price, ConsumingSeconds, value =>
        {
            if ((int)value != shown) SetEnergyValue(shown = (int)value);
        }).OnDone(() =>
        {
            if (sparks.Exists) sparks.Stop();
            // Comes before the callback: the caller takes the energy there, and ShowEnergy would
            // ignore that change while this run was still counted.
            EndConsuming();
            onAnimationComplete();
        });
    }

    private void EndConsuming()
    {
        consuming--;
        InstancesManager.BatteryManager.ReleaseResources();
    }

    public void OnAddEnergyClick() => OpenShop(ItemModel.ItemType.Energetic);

    public static void OpenShop(ItemModel.ItemType type) => InstancesManager.WindowsManager.CreateWindow(new ShopWindowStarter(type))?.View?.Show();

    /// <summary>
    /// Overrides what Init took from useButtons.
    /// </summary>
    public void EnablePlusButton() => PlusButton?.Enabled = true;
    public void DisablePlusButton() => PlusButton?.Enabled = false;

    /// <summary>The one that lies above all others.</summary>
    public static EnergyPadViewController? GetTopView() =>
        InstancesManager.WindowsManager.GetAllWindows().OfType<EnergyPadViewController>().MaxBy(static pad => pad.Depth);

    /// <summary>
    /// Gives back the boost of each effect still running, so two of them mean two calls of
    /// EndConsuming. The player's events are released only while the controller exists, since
    /// Player goes through its Instance.
    /// </summary>
    protected override void WhenDestroyed()
    {
        while (consuming > 0) EndConsuming();
        if (model is not null)
        {
            model.OnEnergyChanged -= ShowEnergy;
            model.OnLevelChanged -= ShowEnergy;
        }
        if (PlayerController.IsExists)
        {
            Player.OnEnergyTimerCreated -= ShowTimer;
            Player.OnEnergyTimerTick -= ShowRemaining;
            Player.OnEnergyTimerFinished -= HideTimer;
            Player.Modifiers.OnCoefficientsChanged -= OnMaximumChanged;
        }
        base.WhenDestroyed();
    }
}
