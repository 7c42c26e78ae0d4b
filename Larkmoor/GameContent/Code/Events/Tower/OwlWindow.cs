using System.Globalization;
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Events;

/// <summary>The tower's scene: its window is all there is to see.</summary>
public sealed class OwlLoader : MonoBehaviourEx
{
    protected override void WhenStarted()
    {
        InstancesManager.BatteryManager.CurProfile = BatteryManager.EnergyProfiles.Normal;
        GameController.GameStage = GameController.GameStageType.Owl;
        if (InstancesManager.WindowsManager.CreateWindow(new OwlWindowStarter())?.View is { } window) window.Show();
        else MessageBox.ShowMessageBox(null, "ID_Text_Owl_ComingSoon").OnWindowClosed += static _ => OwlController.GoToMap();
    }

    protected override void WhenDestroyed()
    {
        InstancesManager.Save(true);
        base.WhenDestroyed();
    }
}

public sealed class OwlWindowStarter : IWindowStarter
{
    public string GetGroup() => "Owl";
    public string GetName() => "OwlWindow";
    public void SetupModels(ViewController view) { }
}

public sealed class OwlStartWindowStarter : IWindowStarter
{
    public string GetGroup() => "Owl";
    public string GetName() => "OwlStartWindow";
    public void SetupModels(ViewController view) { }
}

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

/// <summary>The tower, floor by floor: the owl flies to where the player stands now, and what was reached pays.</summary>
public sealed class OwlViewController : LMViewController
{
    private const float FloorSeconds = 0.25f, VipSeconds = 1;

    public ScrollView? scrollView;
    public OwlLine? lineTemplate;
    public SceneObject? floors, beginButton;

    /// <summary>The owl, which stands beside its floor.</summary>
    public UISkeletonWidget? owlLevelSkeleton;
    public UILabel? timeLabel;
    public float cellHeight = 96;

    private readonly List<OwlLine> lines = [];
    private OwlController owls = null!;
    private bool inFly;

    private OwlSettingsModel Settings => owls.OwlSettings!;
    private OwlSettingsData Data => Settings.OwlSettingsData;
    private int Top => Settings.RewardsLevels.Count - 1;

    public override void Init()
    {
        base.Init();
        owls = OwlController.Instance;
        DropController.Instance.Init(SceneObject);
        InstancesManager.WindowsManager.CaptureInitialWindowsCount();
        lineTemplate!.SceneObject.Active = true;
        for (var i = 0; i <= Top; i++)
        {
            var line = SceneObject.Copy(lineTemplate.SceneObject, floors!).Get<OwlLine>()!;
            line.Transform.LocalPosition = new Vector3(0, HeightOf(i), 0);
            line.Init(this, i, Settings.RewardsLevels[i], Settings.PremiumRewardsLevels[i], Data);
            lines.Add(line);
        }
        lineTemplate.SceneObject.Active = false;
        Stand(Math.Min(Data.PrevLevel, Top));
        ShowOffers();
        OnActualSizeInit += _ => Tweens.AfterFrames(SceneObject, 1, Arrive);
        if (owls.currentCampaignTimer is { } timer && Data.IsActive)
        {
            timer.OnTick += ShowLeft;
            timer.OnTimerFinished += OnTimerFinished;
            ShowLeft(timer);
        }
    }

    private float HeightOf(int floor) => cellHeight * floor;
    private void Stand(int floor) => owlLevelSkeleton!.Transform.LocalPosition = owlLevelSkeleton.Transform.LocalPosition.Y(HeightOf(floor));
    private void ShowLeft(Timer timer) => timeLabel!.Text = LMHelper.GetRemainingTimeStringDays(timer);

    private void ShowOffers()
    {
        beginButton!.Active = Data.Level < Top && !inFly;
        foreach (var line in lines) line.Update(Data, inFly, Top);
    }

    /// <summary>Exactly one of flight, completion and quiet arrival.</summary>
    private void Arrive()
    {
        if (!Data.IsActive)
        {
            OnTimerFinished(null);
            return;
        }
        ScrollTo(Data.PrevLevel, 0);
        owlLevelSkeleton!.Initialize(overwrite: false);
        owlLevelSkeleton.AnimationState?.SetAnimation(0, "Idle", true);
        if (Data.Level != Data.PrevLevel) StartFly();
        else if (Data.Level == Top && Data.IsVip) MessageBox.ShowMessageBox(this, "ID_Text_Message_OwlCompleted").OnWindowClosed += _ => OnBackButton();
        if (Data is { IsVip: true, IsVipCollected: false }) ActivateVip();
    }

    private void ScrollTo(int floor, float seconds)
    {
        var view = scrollView!;
        var now = view.Panel.ClipOffset.Y;
        var way = Math.Clamp(HeightOf(floor) - view.Panel.ClipSize.Y / 3, 0, Math.Max(HeightOf(Top) - view.Panel.ClipSize.Y / 2, 0)) - now;
        if (seconds == 0)
        {
            view.MoveRelative(new Vector3(0, -way, 0));
            return;
        }
        var gone = 0f;
        Tweens.Value(SceneObject, 0f, way, seconds, at =>
        {
            view.MoveRelative(new Vector3(0, gone - at, 0));
            gone = at;
        }).Ease(Easing.InSine);
    }

    private void StartFly()
    {
        inFly = true;
        ShowOffers();
        var seconds = Math.Abs(Data.Level - Data.PrevLevel) * FloorSeconds + FloorSeconds;
        owlLevelSkeleton!.AnimationState?.SetAnimation(0, "Fly", true);
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "wings");
        ScrollTo(Data.Level, seconds);
        Tweens.MoveLocal(owlLevelSkeleton.SceneObject, owlLevelSkeleton.Transform.LocalPosition.Y(HeightOf(Data.Level)), seconds).Ease(Easing.InSine).OnDone(FinishAnimationComplete);
    }

    /// <summary>Every floor that was reached since the last look pays, once.</summary>
    private void FinishAnimationComplete()
    {
        inFly = false;
        owlLevelSkeleton!.AnimationState?.SetAnimation(0, "Idle", true);
        var data = Data;
        var rewards = new List<InventoryModel.Item>();
        for (var floor = data.MaxLevel + 1; floor <= data.Level; floor++) rewards.Add(Settings.RewardsLevels[floor]);
        if (data is { IsVip: true, IsVipCollected: true })
            for (var floor = data.MaxLevelVip + 1; floor <= data.Level; floor++) rewards.Add(Settings.PremiumRewardsLevels[floor]);
        if (data.IsVip) LockClick(data.Level);
        data.PrevLevel = data.Level;
        data.MaxLevel = Math.Max(data.MaxLevel, data.Level);
        if (data.IsVip) data.MaxLevelVip = Math.Max(data.MaxLevelVip, data.Level);
        Give(rewards);
        ShowOffers();
        InstancesManager.Save(false);
    }

    private void Give(List<InventoryModel.Item> rewards)
    {
        rewards.RemoveAll(static item => item.ItemName is "" or InventoryModel.Item.None);
        if (rewards.Count > 0) InstancesManager.WindowsManager.CreateWindow(new BoughtWindowStarter(rewards, ResourceAnalytics.ItemType.OwlTowerReward, noDrop: true, onlyShow: false))?.View?.Show();
    }

    /// <summary>The pass has come: what it would have paid so far comes now.</summary>
    private void ActivateVip()
    {
        var data = Data;
        (data.IsVipCollected, data.MaxLevelVip) = (true, data.Level);
        LockClick(data.Level);
        InstancesManager.SaveSoon();
        var rewards = Settings.PremiumRewardsLevels.Take(data.Level + 1).ToList();
        foreach (var line in lines) line.UnlockVip();
        Tweens.AfterSeconds(SceneObject, VipSeconds, () =>
        {
            Give(rewards);
            ShowOffers();
        });
    }

    /// <summary>No lost search leads below this floor any more.</summary>
    public void LockClick(int num)
    {
        Data.LockedLevel = num;
        ShowOffers();
        InstancesManager.SaveSoon();
    }

    public void BeginClick()
    {
        if (inFly || !Data.IsActive) return;
        if (CurrentGameState.Instance.GetModel<LocationModel>(Data.Location) is not { } known || !MapController.IsLocationAvailable(known)) owls.UpdateLocation();
        if (CurrentGameState.Instance.GetModel<LocationModel>(Data.Location) is { } location)
            HOPreviewWindowController.ShowPreviewWindow(MapController.FindSectorModelContainingLocation(Data.Location), location);
    }

    public void OnLockButtonHelpClick() => MessageBox.ShowMessageBox(this, "ID_Text_Owl_LockButtonHelp");

    private void OnTimerFinished(Timer? timer)
    {
        var end = owls.ShowEndWindow();
        if (end is null) Leave();
        else end.OnWindowClosed += _ => Leave();
    }

    private void Leave()
    {
        inFly = false;
        OnBackButton();
    }

    public override void OnBackButton()
    {
        if (inFly) return;
        base.OnBackButton();
        OwlController.GoToMap();
    }

    public override void OnBackgroundClick() { }

    public override void Close()
    {
        if (!inFly) base.Close();
    }

    protected override void WhenDestroyed()
    {
        if (OwlController.IsExist && owls.currentCampaignTimer is { } timer)
        {
            timer.OnTick -= ShowLeft;
            timer.OnTimerFinished -= OnTimerFinished;
        }
        base.WhenDestroyed();
    }
}

/// <summary>A floor: its number, its two prizes, and the button that saves it.</summary>
public sealed class OwlLine : MonoBehaviourEx
{
    private static readonly Color saved = new(1, 0.8f, 0.3f, 1), reached = new(0.45f, 0.9f, 0.5f, 1);

    public UILabel? levelLabel;
    public BuyButton? lockButton;
    public UISprite? mark;
    public ItemsListTemplate? itemTemplate, premiumItemTemplate;
    public SceneObject? premiumLock;

    private OwlViewController? window;
    private ShopModel.ShopItem? lockItem;
    private int num;

    public void Init(OwlViewController host, int levelNum, InventoryModel.Item reward, InventoryModel.Item premium, OwlSettingsData data)
    {
        (window, num) = (host, levelNum);
        SceneObject.Name = $"Floor{levelNum:00}";
        levelLabel!.Text = (levelNum + 1).ToString(CultureInfo.InvariantCulture);
        Fill(itemTemplate!, reward);
        Fill(premiumItemTemplate!, premium);
        var settings = OwlController.Instance.OwlSettings!;
        lockItem = new ShopModel.ShopItem("LockOwlLevelItem", 1, (int)MathF.Ceiling(settings.PriceCoef * levelNum), settings.LockPriceResource);
        lockButton!.Init(lockItem);
        lockButton.OnBuyClicked += LockClick;
    }

    private static void Fill(ItemsListTemplate cell, InventoryModel.Item reward)
    {
        if (reward.Model is { } item) cell.Init(null, item, reward.Count, true, null, null, true, true, false);
        else cell.SceneObject.Active = false;
    }

    public void Update(OwlSettingsData data, bool inFly, int top)
    {
        mark!.SceneObject.Active = data.MaxLevel >= num;
        mark.Color = num == data.LockedLevel ? saved : reached;
        UIWidget!.Alpha = num < data.LockedLevel ? 0.5f : 1;
        if (itemTemplate!.Model is not null) itemTemplate.SceneObject.Active = data.MaxLevel < num;
        if (premiumItemTemplate!.Model is not null) premiumItemTemplate.SceneObject.Active = !data.IsVip || data.MaxLevelVip < num;
        premiumLock!.Active = !data.IsVip;
        lockButton!.SceneObject.Active = !inFly && !data.IsVip && data.Level == num && num > data.LockedLevel && num != top;
    }

    public void UnlockVip()
    {
        var sign = premiumLock!;
        if (sign.ActiveInScene) Tweens.Scale(sign, Vector3.Zero, 0.5f).Ease(Easing.InBack).OnDone(() => sign.Active = false);
    }

    private void LockClick(SceneObject go) => MessageBox.ShowAreYouSure(window, bag =>
    {
        bag.MessageBox.Close();
        PlayerController.Instance.BuyItem(lockItem!, bought =>
        {
            if (!bought) return;
            window!.LockClick(num);
            Analytics.SendEvent("SaveFloor", ("floorNumber", num + 1), ("cost", lockItem!.GetRealPrice()), ("crystalsBalance", PlayerController.Instance.PlayerInfo.Crystals));
        }, null, 1);
    }, static bag => bag.MessageBox.Close());
}
