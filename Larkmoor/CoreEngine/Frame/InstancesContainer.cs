using System.Diagnostics;
using System.Globalization;
using Larkmoor.BackEnd;
using Larkmoor.Social;

namespace Larkmoor.Frame;

/// <summary>A manager that is set up once, when it is created.</summary>
public interface ICoreManager
{
    bool Init();
}

/// <summary>Holds the core managers; each is made on first use.</summary>
public sealed class InstancesContainer
{
    /// <summary>The root's scene object.</summary>
    internal SceneObject instancesManager = null!;

    private Settings? settings;
    private PlayersManager? playersManager;
    private AudioManager? audioManager;
    private LocalizationManager? localizationManager;
    private LevelsManager? levelsManager;
    private InputManager? inputManager;
    private WindowsManager? windowsManager;
    private SceneLayersManager? sceneLayersManager;
    private AchievementsManager? achievementsManager;
    private SocialManager? socialManager;
    private AdsManager? adsManager;
    private PushManager? pushManager;
    private BatteryManager? batteryManager;

    public Settings Settings => settings ??= GameEntry.CreateGameSettings();
    public PlayersManager PlayersManager => playersManager ??= new PlayersManager();
    public WindowsManager WindowsManager => Plain(ref windowsManager);
    public SceneLayersManager SceneLayersManager => Plain(ref sceneLayersManager);
    public AchievementsManager AchievementsManager => Plain(ref achievementsManager);
    public BatteryManager BatteryManager => Plain(ref batteryManager);

    // Loaded from templates: none when the template is missing, and the next use tries again.
    public AudioManager? AudioManager => FromPrefab(ref audioManager);
    public LocalizationManager? LocalizationManager => FromPrefab(ref localizationManager);
    public AdsManager? AdsManager => FromPrefab(ref adsManager);
    public PushManager? PushManager => FromPrefab(ref pushManager);

    public LevelsManager? LevelsManager
    {
        get
        {
            if (levelsManager.Exists) return levelsManager;
            FromPrefab(ref levelsManager)?.SyncCurLevel();
            return levelsManager;
        }
    }

    public InputManager InputManager
    {
        get
        {
            if (inputManager.Exists) return inputManager;
            RawInput.TouchesActAsMouse = false;
            return inputManager = new SceneObject("InputManager", instancesManager).Add<InputManager>();
        }
    }

    public SocialManager SocialManager
    {
        get
        {
            if (socialManager.Exists) return socialManager;
            socialManager = new SceneObject("SocialManager", instancesManager).Add<SocialManager>();
            socialManager.Init();
            return socialManager;
        }
    }

    public void CoreInit() => _ = (InputManager, SceneLayersManager, WindowsManager);
    public void BaseInit() => _ = (AudioManager, LevelsManager);
    public void LocalizationInit() => _ = LocalizationManager;
    public void FullInit() => _ = (AchievementsManager, SocialManager, AdsManager, PushManager);

    /// <summary>Ends what holds on to a game: the other managers go on.</summary>
    public void Reset()
    {
        playersManager = null;
        DestroyManager(ref audioManager);
        DestroyManager(ref localizationManager);
        DestroyManager(ref levelsManager);
        DestroyManager(ref inputManager);
        DestroyManager(ref socialManager);
        Assets.Sweep();
    }

    private static void DestroyManager<T>(ref T? manager) where T : SceneComponent
    {
        if (manager.Exists) manager.SceneObject.DestroyLater();
        manager = null;
    }

    // Both store the manager before it is set up: what it does then may lead back here.
    private static T Plain<T>(ref T? slot) where T : class, ICoreManager, new()
    {
        if (slot is not null) return slot;
        slot = new T();
        slot.Init();
        return slot;
    }

    private T? FromPrefab<T>(ref T? slot) where T : SceneComponent, ICoreManager
    {
        if (slot.Exists) return slot;
        if (Assets.Load<SceneObject>($"CoreManagers/{typeof(T).Name}") is not { } template) return slot = null;
        Log.Info($"Loading {typeof(T).Name}");
        var start = Stopwatch.GetTimestamp();
        var copy = SceneObject.Copy(template, instancesManager);
        copy.Name = template.Name;
        slot = copy.Get<T>();
        slot?.Init();
        var seconds = Stopwatch.GetElapsedTime(start).TotalSeconds.ToString("0.000", CultureInfo.InvariantCulture);
        Log.Info($"{copy.Name} was loaded. Loading time: {seconds} seconds.");
        return slot;
    }
}
