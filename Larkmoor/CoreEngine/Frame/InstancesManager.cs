namespace Larkmoor;

/// <summary>The one persistent root of the running game: its life-cycle events, its managers, saving and quitting.</summary>
public sealed class InstancesManager : SceneComponent
{
    public static event Action? OnStart;
    public static event Action? OnUpdate;
    public static event Action? OnLateUpdate;

    /// <summary>True when the game goes to the background, false when it returns.</summary>
    public static event Action<bool>? OnPause;
    public static event Action? OnStartQuit;

    /// <summary>Before a save is written: the last chance to put something into the game state.</summary>
    public static event Action? OnPreSave;
    public static event Action? OnPostSave;
    public static event Action? OnLowMemory;

    /// <summary>The reachability before and now.</summary>
    public static event Action<Reachability, Reachability>? OnNetworkStatusChanged;

    private const string objName = "InstancesManager";
    private static InstancesContainer? container;
    private static InstancesManager? instance;
    private static LogThread? logger;

    public static int MainThreadID { get; private set; } = -1;
    public static bool Initialized { get; private set; }

    /// <summary>Off while the game loads, and before it quits because of an error.</summary>
    public static bool ShouldSave { get; set; } = true;

    public static InstancesContainer Container => container ??= new InstancesContainer();

    public static Settings Settings => Container.Settings;
    public static PlayersManager PlayersManager => Container.PlayersManager;
    public static AudioManager? AudioManager => Container.AudioManager;
    public static LocalizationManager? LocalizationManager => Container.LocalizationManager;
    public static LevelsManager? LevelsManager => Container.LevelsManager;
    public static InputManager InputManager => Container.InputManager;
    public static WindowsManager WindowsManager => Container.WindowsManager;
    public static SceneLayersManager SceneLayersManager => Container.SceneLayersManager;
    public static AchievementsManager AchievementsManager => Container.AchievementsManager;
    public static SocialManager SocialManager => Container.SocialManager;
    public static AdsManager? AdsManager => Container.AdsManager;
    public static PushManager? PushManager => Container.PushManager;
    public static BatteryManager BatteryManager => Container.BatteryManager;

    public static void CreateInstanceManager() => _ = Container;
    public static void BaseInit() { }
    public static void FullInit() { }
    public static void LocalizationInit() { }

    /// <summary>Runs a routine on the root, frame by frame; none without a root.</summary>
    public static Routine? ExecuteCoroutine(IEnumerator<Wait> routine) => instance.Exists ? instance.StartRoutine(routine) : null;
    public static void CancelCoroutine(Routine? handle) { }

    /// <summary>After that many seconds of game time; 0 is the end of this frame.</summary>
    public static void ExecuteMethodDelayed(float delay, Action? action) { }

    /// <summary>After that many ends of frames; 0 is at once.</summary>
    public static void ExecuteMethodDelayed(int frames, Action? action) { }

    /// <summary>Saves the game, and synchronises it with the cloud copy when asked to.</summary>
    public static void Save(bool sync) { }
    public static void Quit() { }
    public static void UnloadResources() { }
    public static void CollectMemory() { }
    public static void CleanUp(bool unloadResources, bool cancelTweens) { }
}
