using System.Globalization;
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Events;

/// <summary>The road's scene: its window brings the landscape.</summary>
public sealed class RoadLoader : MonoBehaviourEx
{
    protected override void WhenStarted()
    {
        InstancesManager.BatteryManager.CurProfile = BatteryManager.EnergyProfiles.Normal;
        GameController.GameStage = GameController.GameStageType.RoadCampaign;
        if (RoadCampaignOrchestra.Instance.currentCampaign is not null && InstancesManager.WindowsManager.CreateWindow(new RoadWindowStarter())?.View is { } window) window.Show();
        else MessageBox.ShowMessageBox(null, "ID_Text_Road_Closed").OnWindowClosed += static _ => OwlController.GoToMap();
    }

    protected override void WhenDestroyed()
    {
        InstancesManager.Save(false);
        base.WhenDestroyed();
    }
}

public sealed class RoadWindowStarter : IWindowStarter
{
    public string GetGroup() => "Road";
    public string GetName() => "RoadWindow";
    public void SetupModels(ViewController view) { }
}

/// <summary>A road under way: hearts, the time that is left, and the landscape to drag along.</summary>
public sealed class RoadViewController : LMViewController, IItemInfoBuy
{
    public event Action? OnPlayButtonClicked;

    public ProgressBar? progress;
    public UILabel? progressLabel, timeLabel;
    public SceneObject? playButton;
    public ScrollView? landscape;

    private RoadCampaignController road = null!;
    private Timer? countdown;

    public override void Init()
    {
        base.Init();
        road = RoadCampaignOrchestra.Instance.currentCampaign!;
        DropController.Instance.Init(SceneObject);
        InstancesManager.WindowsManager.CaptureInitialWindowsCount();
        UpdateProgress();
        playButton!.Active = !road.IsFinished;
        countdown = road.currentCampaignTimer;
        if (countdown is not null)
        {
            countdown.OnTick += ShowLeft;
            countdown.OnTimerFinished += OnTimerFinished;
            ShowLeft(countdown);
        }
        if (Assets.Load<SceneObject>(road.RoadSettings.ScenePrefabName) is not { } picture)
        {
            Log.Error($"There is no road {road.RoadSettings.ScenePrefabName}.");
            return;
        }
        var view = SceneObject.Copy(picture, landscape!.SceneObject).Get<RoadCampaignView>()!;
        OnActualSizeInit += _ => Tweens.AfterFrames(SceneObject, 1, () => view.Init(this, road));
    }

    private void ShowLeft(Timer timer) => timeLabel!.Text = LMHelper.GetRemainingTimeStringDays(timer);

    private void UpdateProgress()
    {
        var (held, full) = (PlayerController.Instance.CountOf(road.RoadSettings.HeartItem.ItemName), road.RoadSettings.StartingItemCount);
        progressLabel!.Text = string.Create(CultureInfo.InvariantCulture, $"{held} / {full}");
        progress!.Value = Math.Min((float)held / full, 1);
    }

    private void OnTimerFinished(Timer timer)
    {
        var end = road.ShowEndWindow();
        if (end is null) OnBackButton();
        else end.OnWindowClosed += _ => OnBackButton();
    }

    public void OnHeartItemClick() => road.ShowHeartInfoWindow(this);
    public void BuyItem(ItemModel item) => UpdateProgress();
    public void OnPlayClick() => Guard.Each(OnPlayButtonClicked);

    public override void OnBackButton()
    {
        base.OnBackButton();
        GameController.GoToStage(GameController.GameStageType.Map, "");
    }

    public override void OnBackgroundClick() { }

    protected override void WhenDestroyed()
    {
        if (countdown is not null)
        {
            countdown.OnTick -= ShowLeft;
            countdown.OnTimerFinished -= OnTimerFinished;
        }
        OnPlayButtonClicked = null;
        base.WhenDestroyed();
    }
}

public sealed class RoadStartWindowStarter(RoadCampaignController controller) : IWindowStarter
{
    public string GetGroup() => controller.RoadSettings.StartWindowGroup;
    public string GetName() => controller.RoadSettings.StartWindowName;
    public void SetupModels(ViewController view) => ((RoadStartViewController)view).Controller = controller;
}

/// <summary>Invites to a road.</summary>
public sealed class RoadStartViewController : LMViewController
{
    public UILabel? title, about;
    public UISprite? picture;

    [NotAuthored] public RoadCampaignController? Controller;

    private Timer? countdown;

    public override void Init()
    {
        base.Init();
        var road = Controller!.RoadSettings;
        title!.Text = LocalizationManager.GetLocalizedStringUseID(road.GetFullPath());
        about!.Text = LocalizationManager.GetLocalizedStringUseID($"{road.GetFullPath()}.Description");
        (picture!.Atlas, picture.SpriteName) = (road.PadAtlas, road.PadSpriteName);
        countdown = Controller.currentCampaignTimer;
        if (countdown is not null) countdown.OnTimerFinished += OnTimerFinished;
    }

    private void OnTimerFinished(Timer timer) => Close();
    public void OnBeginClick() => RoadCampaignOrchestra.GoToRoad();

    protected override void WhenDestroyed()
    {
        if (countdown is not null) countdown.OnTimerFinished -= OnTimerFinished;
        base.WhenDestroyed();
    }
}

/// <summary>The road itself: numbered stones, presents beside them, and a marker that hops on after each win.</summary>
public sealed class RoadCampaignView : MonoBehaviourEx
{
    private const float HopSeconds = 0.75f, SweepSeconds = 2, VipSeconds = 1;

    public List<RoadLevelButton> levelButtons = [];
    public SceneObject? levelSelection;

    private RoadViewController window = null!;
    private RoadCampaignController road = null!;

    private RoadSettingsData Data => road.RoadSettings.RoadSettingsData;
    private List<RoadLocationSettings> Levels => road.RoadSettings.RoadLocationSettings;

    public void Init(RoadViewController roadWindow, RoadCampaignController controller)
    {
        (window, road) = (roadWindow, controller);
        window.OnPlayButtonClicked += StartCurrentLevel;
        for (var i = 0; i < levelButtons.Count; i++)
        {
            levelButtons[i].SceneObject.Active = i < Levels.Count;
            if (i < Levels.Count) levelButtons[i].Init(this, i, Levels[i], Data);
        }
        if (!Data.IsActive) return;
        var isFirst = Data.Level == 0 && InstancesManager.LevelsManager?.PrevLevel?.name == "Map";
        if (isFirst)
        {
            ScrollTo(Levels.Count - 1, 0);
            ScrollTo(0, SweepSeconds);
        }
        else ScrollTo(Math.Min(Data.Level, Levels.Count - 1), 0);
        if (road.LastGameWasWin && Data.Level > 0) Celebrate();
        else ShowLevelSelection();
        if (Data is { IsVip: true, IsVipCollected: false }) OnBuyVip();
    }

    private void ScrollTo(int level, float seconds)
    {
        var view = window.landscape!;
        var way = levelButtons[level].Transform.LocalPosition.X - view.Panel.ClipOffset.X;
        if (seconds == 0)
        {
            view.MoveRelative(new Vector3(-way, 0, 0));
            view.RestrictWithinBounds(true);
            return;
        }
        var gone = 0f;
        var sweep = Tweens.Value(SceneObject, 0f, way, seconds, at =>
        {
            view.MoveRelative(new Vector3(gone - at, 0, 0));
            gone = at;
        }).Ease(Easing.InOutSine).OnDone(() => view.RestrictWithinBounds(false));
        InputManager.OnTouchStarted += End;

        void End(int finger, Vector2 place, SceneObject? touched)
        {
            InputManager.OnTouchStarted -= End;
            if (view.Exists) Tweens.Cancel(sweep.Id);
        }
    }

    private void ShowLevelSelection()
    {
        levelSelection!.Active = !road.IsFinished;
        if (!road.IsFinished) levelSelection.Transform.LocalPosition = levelButtons[Data.Level].Transform.LocalPosition;
    }

    /// <summary>The marker hops on, and the present of the level that was won opens.</summary>
    private void Celebrate()
    {
        var won = levelButtons[Data.Level - 1];
        levelSelection!.Transform.LocalPosition = won.Transform.LocalPosition;
        levelSelection.Active = true;
        if (!road.IsFinished) Tweens.MoveLocal(levelSelection, levelButtons[Data.Level].Transform.LocalPosition, HopSeconds).Ease(Easing.InOutSine).OnDone(ShowLevelSelection);
        Tweens.AfterSeconds(SceneObject, HopSeconds, () =>
        {
            road.GetRewardsForWin();
            won.Show(Data);
            ShowLevelSelection();
        });
    }

    public void StartCurrentLevel() => OnLevelButtonClick(Data.Level);

    public void OnLevelButtonClick(int num)
    {
        if (num != Data.Level || road.IsFinished || !road.TryToEnterLevel(window)) return;
        road.SetCurrentLocationLevel();
        var level = Levels[num];
        if (level.Type == RoadLocationSettings.GameType.Monster)
        {
            if (road.FindMonster(level.MonsterPath) is { } state && CurrentGameState.Instance.GetModel<NPCModel>(level.MonsterPath) is { } monster) Monster.ShowMonsterWindow(monster, state);
        }
        else if (CurrentGameState.Instance.GetModel<LocationModel>(level.Task.LocationPath) is { } location)
            HOPreviewWindowController.ShowPreviewWindow(MapController.FindSectorModelContainingLocation(level.Task.LocationPath), location);
    }

    /// <summary>The pass has come: what it would have paid so far comes now. What is still to be shown for the last win is not paid twice.</summary>
    public void OnBuyVip()
    {
        Data.IsVipCollected = true;
        InstancesManager.SaveSoon();
        var passed = road.LastGameWasWin ? Data.Level - 1 : Data.Level;
        var rewards = Levels.Take(passed).Where(static level => level.IsVip && level.Reward.Model is not null).Select(static level => level.Reward).ToList();
        Tweens.AfterSeconds(SceneObject, VipSeconds, () =>
        {
            if (rewards.Count > 0) InstancesManager.WindowsManager.CreateWindow(new BoughtWindowStarter(rewards, ResourceAnalytics.ItemType.RoadReward, noDrop: true, onlyShow: false))?.View?.Show();
            for (var i = 0; i < Levels.Count; i++) levelButtons[i].Show(Data);
        });
    }
}

/// <summary>A stone of the road, and the present beside it.</summary>
public sealed class RoadLevelButton : MonoBehaviourEx
{
    public UILabel? levelNum;
    public UISprite? stone, present;
    public SceneObject? vipLock;

    private RoadCampaignView? view;
    private RoadLocationSettings? level;
    private int num;

    public void Init(RoadCampaignView campaignView, int number, RoadLocationSettings settings, RoadSettingsData data)
    {
        (view, num, level) = (campaignView, number, settings);
        levelNum!.Text = (number + 1).ToString(CultureInfo.InvariantCulture);
        if (settings.Reward.Model is { } reward) (present!.Atlas, present.SpriteName) = (reward.Atlas, reward.SpriteName);
        Show(data);
    }

    public void Show(RoadSettingsData data)
    {
        var (isPassed, isNow) = (num < data.Level, num == data.Level);
        stone!.SpriteName = isPassed ? "stone-done" : isNow ? "stone-now" : "stone";
        levelNum!.SceneObject.Active = !isPassed;
        present!.SceneObject.Active = level!.Reward.Model is not null && (!isPassed || level.IsVip && !data.IsVip);
        vipLock!.Active = present.SceneObject.Active && level.IsVip && !data.IsVip;
    }

    public void OnClick() => view!.OnLevelButtonClick(num);

    public void OnRewardClick()
    {
        if (level?.Reward.Model is not null) InstancesManager.WindowsManager.CreateWindow(new ItemInfoWindowStarter(level.Reward, null, null, 0, false))?.View?.Show();
    }
}
