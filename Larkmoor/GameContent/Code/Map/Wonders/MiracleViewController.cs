/*
 * Shows a built wonder with its stage, product and countdown, sells the speed-up and leads on to
 * the next stage. The starter hands over the model, which Init needs, and ReInit fills the window
 * from the model's data and attaches it to the production timer. The end of that timer closes the
 * window, unless the upgrade window is open; then the closing waits until that one hides. An
 * upgrade is not carried out here: it is passed on through OnUpgraded, whose listener raises the
 * level and takes the materials.
 */
using Larkmoor.Economy;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Models;
using Larkmoor.UI;

namespace Larkmoor.Map;

public sealed class MiracleWindowStarter(MiracleOfTheWorldModel model, bool withUpgrade, ItemModel? item) : WindowStarter<MiracleViewController>("Miracles", "MiracleWindow")
{
    protected override void SetUp(MiracleViewController view) => (view.model, view.OpenUpgrade, view.UpgradeItem) = (model, withUpgrade, item);
}

/// <summary>A built wonder: its stage, what it makes and when, and the way to the next stage, whose window it opens itself.</summary>
public sealed class MiracleViewController : SellingViewController, IWindowStarter, IItemInfo
{
    private const float PulseSize = 1.5f, PulseSeconds = 0.2f, PulsePause = 0.5f;

    public event Action? OnUpgraded;

    public UILabel? miracleName, message, itemCount, timerLabel;
    public UISprite? icon, itemIcon;
    public BuyButton? speedUpButton;
    public SceneObject? upgradeButton;
    public StarsWidget? levels;

    [NotAuthored] public MiracleOfTheWorldModel? model;
    [NotAuthored] public bool OpenUpgrade;

    /// <summary>What has brought the player here.</summary>
    [NotAuthored] public ItemModel? UpgradeItem;

    private MiracleOfTheWorldData? data;
    private Timer? timer;
    private ShopModel.ShopItem? speedUpItem;
    /// <summary>
    /// True from the creation of the upgrade window until it hides. It stops a second one from
    /// opening and keeps the timer's end from closing this window underneath.
    /// </summary>
    private bool upgrading;

    string IWindowStarter.GetGroup() => "Miracles";
    string IWindowStarter.GetName() => "UpgradeMiracleWindow";

    void IWindowStarter.SetupModels(ViewController view)
    {
        var window = (UpgradeMiracleViewController)view;
        (window.model, window.UpgradeItem) = (model, UpgradeItem);
    }

    public override void Init()
    {
        base.Init();
        ReInit();
    }

    public void ReInit()
    {
        data = model!.Data;
        miracleName!.Text = LocalizationManager.GetLocalizedString(model.NameID);
        MiraclePicture.Show(icon!, model);
        // Without data the wonder is not built, so only its name and picture are filled in and no
        // timer is followed.
        if (data is null) return;
        var last = model.UpgradeLevels.Count - 1;
        // The clamped level is written back to the data itself: with 3 stages a stored 5 becomes
        // 2, and the lookups below stay in range.
        data.CurrentLevel = Math.Clamp(data.CurrentLevel, 0, last);
        var level = model.UpgradeLevels[data.CurrentLevel];
        message!.Text = LocalizationManager.GetLocalizedString(level.DescriptionID);
        // Levels count from zero, so level 0 shows one star.
        levels!.ShowStars(data.CurrentLevel + 1);
        if (level.ProductionResult.Model is { } product)
        {
            (itemIcon!.Atlas, itemIcon.SpriteName) = (product.Atlas, product.SpriteName);
            itemCount!.Text = level.ProductionResult.Count.ToText();
            itemIcon.SceneObject.Need<InventoryWindowLauncher>().Init(product, this, model, 0, false);
        }
        speedUpItem = new ShopModel.ShopItem("MiracleSpeedUp", 1, level.SpeedUpPrice, level.SpeedUpPriceType);
        speedUpButton!.Init(speedUpItem);
        // Removing the handler first leaves just one after a repeated ReInit, so that a click buys
        // once.
        speedUpButton.OnBuyClicked -= OnSpeedUpClicked;
        speedUpButton.OnBuyClicked += OnSpeedUpClicked;
        upgradeButton!.Active = data.CurrentLevel < last;
        FollowTimer();
        // The step is put off by a frame because OnUpgradeClicked does nothing while the window is
        // not visible. The flag is then cleared, so a later ReInit does not open the upgrade
        // window again.
        if (OpenUpgrade) Tweens.AfterFrames(SceneObject, 1, OnUpgradeClicked);
        OpenUpgrade = false;
    }

    /// <summary>
    /// Lets go of the former timer first, so that a repeated call does not leave handlers on it.
    /// With no production running, timer stays null.
    /// </summary>
    private void FollowTimer()
    {
        LeaveTimer();
        timer = model!.GetLinkedTimer(model.ProductionTimerName);
        if (timer is null) return;
        timer.OnTick += ShowTimeLeft;
        timer.OnTimerFinished += OnTimerFinished;
        // Fills the label at once instead of leaving its old text until the next tick.
        ShowTimeLeft(timer);
        if (State == WindowState.Visible) Pulse(this);
        else OnWindowWasShown += Pulse;
    }

    private void LeaveTimer()
    {
        if (timer is null) return;
        timer.OnTick -= ShowTimeLeft;
        timer.OnTimerFinished -= OnTimerFinished;
        timer = null;
    }

    private void ShowTimeLeft(Timer running) => timerLabel!.Text = running.GetRemainingTimeString(true, true);

    /// <summary>Closes the window, since the present is to be taken in town. Whoever looks at the next stage has time for that.</summary>
    private void OnTimerFinished(Timer ended)
    {
        // Timer becomes null even when the window stays open; the hide handler in OnUpgradeClicked
        // reads that as the sign to close.
        LeaveTimer();
        if (!upgrading) Close();
    }

    private void Pulse(ViewController shown)
    {
        // Takes itself off the event, so the label pulses once and not at each showing.
        OnWindowWasShown -= Pulse;
        var label = timerLabel!.SceneObject;
        Tweens.Scale(label, new Vector3(PulseSize, PulseSize, 1), PulseSeconds).Unscaled().OnDone(() => Tweens.Scale(label, Vector3.One, PulseSeconds).DelaySeconds(PulsePause).Unscaled());
    }

    private void OnSpeedUpClicked(SceneObject button)
    {
        // Once production has ended there is nothing to shorten, so no purchase is started.
        if (timer is not { IsDestroyed: false }) return;
        PlayerController.Instance.BuyItem(speedUpItem!, success =>
        {
            if (!success) return;
            Report("SpeedUp");
            timer?.Stop(true);  // the present is ready, and the window closes
            InstancesManager.SaveSoon();
        }, this, 1);
    }

    private void Report(string what) => Analytics.SendEvent("Miracles", ("CurrentLevel", data!.CurrentLevel), ("Name", model!.Name), ("Event", what));

    public void OnUpgradeClicked()
    {
        // This window is passed as the starter too, so SetupModels gives the new one its model and
        // item.
        if (upgrading || !IsVisible || InstancesManager.WindowsManager.CreateWindow<UpgradeMiracleViewController>(this, this)?.View is not { } window) return;
        upgrading = true;
        window.OnHideWindow += _ =>
        {
            upgrading = false;
            // No timer means that production ended while the upgrade window was open, or was not
            // running at all.
            if (timer is null) Close();
        };
        window.OnUpgrade += () =>
        {
            // Reported before OnUpgraded, whose listener raises the level: going from level 0 to 1
            // is sent as 0.
            Report("Upgrade");
            Close();
            Guard.Each(OnUpgraded);
        };
        window.Show();
    }

    protected override void WhenDestroyed()
    {
        OnUpgraded = null;
        LeaveTimer();
        base.WhenDestroyed();
    }
}
