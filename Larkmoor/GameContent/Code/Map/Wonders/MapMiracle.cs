using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Map;

/// <summary>A wonder of the town: the site that waits for it, or what stands there and makes a present again and again.</summary>
public sealed partial class MapMiracle : MonoBehaviourEx
{
    private const float AppearSeconds = 0.5f, TimerHeight = 29;

    /// <summary>How long a new building has the view to itself before anybody talks about it.</summary>
    private const float SeenSeconds = 3;

    /// <summary>The name of the wonder's model; that of the object unless authored.</summary>
    public string miracleName = "";

    /// <summary>The built wonder, and the site before that.</summary>
    public SceneObject? vision, effect;
    public InputSink? visionInput, effectInput, labelInput, rewardInput;

    /// <summary>Dust and sparks when it is built or grows, and the glitter while a present waits.</summary>
    public SceneObject? appearanceEffect, rewardReadyEffect;

    /// <summary>The present itself, in the glitter.</summary>
    public SceneSprite? rewardPicture;

    /// <summary>The countdown above it.</summary>
    public SceneObject? timerRoot;
    public SceneText? timerLabel;
    public MapLabel? label;

    private MiracleOfTheWorldModel? model;
    private MiracleOfTheWorldData? data;
    private ParticleSystem? rewardReadyParticles;
    private MapArrow? arrow;

    /// <summary>Raised when the built wonder stands in place of its site.</summary>
    public event Action? OnBuilt;

    public MiracleOfTheWorldModel? Model => model;
    public Timer? ProductionTimer => model?.GetLinkedTimer(model.ProductionTimerName);

    /// <summary>Seen as built: the picture follows when the window has gone.</summary>
    public bool IsBuilt => data is not null;

    private static InventoryModel Inventory => PlayerController.Instance.Inventory;
    private int LastLevel => model!.UpgradeLevels.Count - 1;
    private MiracleOfTheWorldModel.UpgradeInfo Level => model!.UpgradeLevels[data!.CurrentLevel];

    protected override void WhenCreated()
    {
        base.WhenCreated();
        if (miracleName.Length == 0) miracleName = SceneObject.Name;
        rewardReadyParticles = rewardReadyEffect?.GetBelow<ParticleSystem>(inactive: true);
        model = CurrentGameState.Instance.GetModel<MiracleOfTheWorldModel>($"{MiracleOfTheWorldModel.MiraclesGroupName}.{miracleName}");
        MapController.Instance.MapMiracles.Add(this);
        foreach (var input in (InputSink?[])[visionInput, effectInput, labelInput, rewardInput]) input?.OnUp += OnTap;
    }

    protected override void WhenStarted()
    {
        if (model is not { UpgradeLevels.Count: > 0 })
        {
            Log.Warn($"There is no design for the wonder {miracleName}.");
            model = null;
            return;
        }
        if (label is not null)
        {
            label.Init(model.NameID);
            timerRoot!.Transform.SetParent(label.Transform, false);  // it keeps its size and makes way together with the name
            timerRoot.Transform.LocalPosition = new Vector3(0, TimerHeight, 0);
        }
        Init();
    }

    private void Init()
    {
        data = model!.Data;
        data?.CurrentLevel = Math.Clamp(data.CurrentLevel, 0, LastLevel);
        vision!.Active = IsBuilt;
        effect!.Active = !IsBuilt;
        arrow ??= this.GetBelow<MapArrow>(inactive: true);
        if (IsBuilt) InitTimer();
        else if (effect.GetBelow<ClipPlayer>() is { } motion) motion.Position = Chance.Range(0f, 1f);  // sites do not move in step
        Guard.Each(OnBuilt);
    }

    private void OnTap(SceneObject sender)
    {
        if (model is null || InstancesManager.WindowsManager.IsNonInitialWindowsExist) return;
        HideArrow();
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "click_2");
        if (!model.WasBuild) ShowBuildWindow();
        else if (data is { RewardReady: true }) ShowReward();
        else if (IsBuilt) ShowMiracleWindow(false, null);
    }

    public BuildMiracleViewController? ShowBuildWindow()
    {
        var window = InstancesManager.WindowsManager.CreateWindow<BuildMiracleViewController>(new BuildMiracleWindowStarter(model!))?.View;
        window?.OnBuild += OnBuild;
        window?.Show();
        return window;
    }

    /// <param name="openUpgrade">Goes on to what the next stage needs.</param>
    /// <param name="item">What has brought the player here.</param>
    public MiracleViewController? ShowMiracleWindow(bool openUpgrade, ItemModel? item)
    {
        var window = InstancesManager.WindowsManager.CreateWindow<MiracleViewController>(new MiracleWindowStarter(model!, openUpgrade, item))?.View;
        window?.OnUpgraded += OnUpgraded;
        window?.Show();
        return window;
    }

    /// <summary>The window that there is to open now; a present that waits comes first.</summary>
    public void ShowCurStateWindow(ItemModel? item)
    {
        if (model is null) return;
        if (!model.WasBuild) ShowBuildWindow();
        else if (data is { RewardReady: true } && ShowReward() is { } present)
            present.OnWindowClosed += _ =>
            {
                if (this.Exists) ShowCurStateWindow(item);
            };
        else if (data is not null && data.CurrentLevel < LastLevel) ShowMiracleWindow(true, item);
    }

    /// <summary>Takes the materials and builds the wonder at once. It is seen when the window has gone.</summary>
    private void OnBuild(BuildMiracleViewController window)
    {
        if (model!.WasBuild || !model.ItemsNeeded.TrueForAll(Inventory.IsEnough)) return;
        model.AddDynamicModel(MiracleOfTheWorldData.DataTypeName, new MiracleOfTheWorldData());
        Pay(model.ItemsNeeded);
        Focus(true);
        Analytics.SendEvent("Miracles", ("Name", model.Name), ("Event", "Build"));
        WindowsQueue.Instance.Hold(SeenSeconds);
        window.OnWindowClosed += _ =>
        {
            if (this.Exists) Build();
        };
        GameController.Instance.Notify(model, GameController.EventType.MiracleOfTheWorldBuild);
        InstancesManager.SaveSoon();
    }

    private static void Pay(List<InventoryModel.Item> items)
    {
        foreach (var item in items) Inventory.RemoveInventoryItem(item.ItemName, item.Count, ResourceAnalytics.ItemSpentType.Miracle);
    }

    private void Build()
    {
        Init();
        if (vision!.Sprite() is { } picture)
        {
            picture.SetAlpha(0);
            Tweens.Alpha(picture, 1, AppearSeconds);
        }
        ShowAppearance();
        InstancesManager.SaveSoon();
    }

    private void OnUpgraded()
    {
        if (data is null || data.CurrentLevel >= LastLevel || !model!.UpgradeLevels[data.CurrentLevel + 1].ItemsNeeded.TrueForAll(Inventory.IsEnough)) return;
        data.CurrentLevel++;
        Pay(Level.ItemsNeeded);
        if (ProductionTimer is { } timer)
        {
            var spent = timer.CurTimeSec;
            if (spent > Level.ProductionTime) timer.Stop(true);
            else
            {
                timer.Stop(false);
                subscribed.Remove(miracleName);
                StartProductionTimer(spent);
            }
        }
        ShowAppearance();
        GameController.Instance.Notify(model, GameController.EventType.MiracleOfTheWorldUpgraded);
        InstancesManager.SaveSoon();
    }

    private void ShowAppearance()
    {
        WindowsQueue.Instance.Hold(SeenSeconds);
        if (appearanceEffect is not { Active: false }) return;
        InstancesManager.AudioManager?.PlaySoundInGroup("Effects", "wonder_built");
        appearanceEffect.Active = true;
        List<ParticleSystem> clouds = [];
        appearanceEffect.AllBelow(clouds);
        foreach (var cloud in clouds) cloud.Play(children: false);
        var monitor = appearanceEffect.Need<ParticlesMonitor>();
        monitor.destroyOnClear = false;
        monitor.OnStopped -= HideAppearance;
        monitor.OnStopped += HideAppearance;
        monitor.StartMonitor();
    }

    private void HideAppearance(ParticlesMonitor monitor) => appearanceEffect!.Active = false;
}
