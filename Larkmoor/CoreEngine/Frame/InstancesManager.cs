namespace Larkmoor.Frame;

/// <summary>
/// The one persistent root of the running game: its life-cycle events, its managers, saving and quitting. The main scene holds it; started from
/// any other scene, the first use of <see cref="Container"/> creates it.
/// </summary>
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

    /// <summary>What can be had again is to be let go.</summary>
    public static event Action? OnCleanUp;

    /// <summary>The reachability before and now.</summary>
    public static event Action<Reachability, Reachability>? OnNetworkStatusChanged;

    private const string objName = "InstancesManager", mainSceneName = "MainScene";

    /// <summary>Whoever closes the window wants to be gone, or even switches the computer off.</summary>
    private const float LastWordSeconds = 5;
    private static InstancesContainer? container;
    private static InstancesManager? instance;
    private static LogThread? logger;
    private static bool saveAsked, quitting;

    private bool firstUpdate;
    private Reachability prevStatus;

    /// <summary>The managed id of the thread that runs the game; -1 before there is a root.</summary>
    public static int MainThreadID { get; private set; } = -1;
    public static bool Initialized { get; private set; }

    /// <summary>Off while the game loads, and before it quits because of an error.</summary>
    public static bool ShouldSave { get; set; } = true;

    public static InstancesContainer Container
    {
        get
        {
            if (container is not null) return container;
            // The whole start runs in here and asks for the container again: it must be stored by then.
            container = new InstancesContainer();
            container.instancesManager = Scenes.Find(objName) ?? new SceneObject(objName);
            container.instancesManager.Need<InstancesManager>();
            return container;
        }
    }

    public static Settings Settings => Container.Settings;
    public static PlayersManager PlayersManager => Container.PlayersManager;
    public static AudioManager? AudioManager => Container.AudioManager;
    public static LocalizationManager? LocalizationManager => Container.LocalizationManager;
    public static LevelsManager? LevelsManager => Container.LevelsManager;
    public static InputManager InputManager => Container.InputManager;
    public static WindowsManager WindowsManager => Container.WindowsManager;
    public static SceneLayersManager SceneLayersManager => Container.SceneLayersManager;
    public static BatteryManager BatteryManager => Container.BatteryManager;

    /// <summary>Drops the managers; the next use makes new ones.</summary>
    public static void Reset()
    {
        container?.Reset();
        container = null;
    }

    public static void CreateInstanceManager() => _ = Container;

    public static void BaseInit()
    {
        Container.BaseInit();
        Settings.OnBaseInit();
    }

    public static void FullInit() => Settings.OnFullInit();

    public static void LocalizationInit() => Container.LocalizationInit();

    /// <summary>Runs a routine on the root, frame by frame; none without a root.</summary>
    public static Routine? ExecuteCoroutine(IEnumerator<Wait> routine) => instance.Exists ? instance.StartRoutine(routine) : null;

    public static void CancelCoroutine(Routine? handle)
    {
        if (instance.Exists) handle?.Stop();
    }

    /// <summary>Calls after so many seconds of game time; after 0 seconds that is at the end of this frame.</summary>
    public static void ExecuteMethodDelayed(float delay, Action? action)
    {
        ExecuteCoroutine(Steps());

        IEnumerator<Wait> Steps()
        {
            yield return delay == 0 ? Wait.FrameEnd : Wait.Seconds(delay);
            action?.Invoke();
        }
    }

    /// <summary>Calls after so many ends of frames; after 0 frames that is at once, inside this call.</summary>
    public static void ExecuteMethodDelayed(int frames, Action? action)
    {
        ExecuteCoroutine(Steps());

        IEnumerator<Wait> Steps()
        {
            for (var left = frames; left > 0; left--) yield return Wait.FrameEnd;
            action?.Invoke();
        }
    }

    /// <summary>Saves the game unless it is loading, and synchronises it with the cloud copy when asked to.</summary>
    public static void Save(bool sync)
    {
        if (!ShouldSave || !CurrentGameState.IsExist) return;
        Guard.Each(OnPreSave);
        CameraZoomer.Instance?.Save();
        PlayersManager.Save();
        Guard.Each(OnPostSave);
        if (sync) PlayersManager.Sync();
    }

    /// <summary>
    /// For what the player has won, paid or chosen, and would miss after a sudden end. The save is written at the end of the frame, so that it holds
    /// all sides of a deal or none.
    /// </summary>
    public static void SaveSoon()
    {
        if (saveAsked || !instance.Exists) return;
        saveAsked = true;
        ExecuteMethodDelayed(1, static () =>
        {
            saveAsked = false;
            Save(false);
        });
    }

    /// <summary>Saves and ends the program. Whoever must not save switches <see cref="ShouldSave"/> off before.</summary>
    public static void Quit()
    {
        Log.Info("Quit");
        if (instance.Exists)
        {
            BeginToQuit();
            logger?.StopLogging();
            logger = null;
        }
        Device.Quit();
        instance = null;
    }

    /// <summary>The program's window was closed, or the system ends: as <see cref="Quit"/>, but others hear of it first.</summary>
    private static void Close()
    {
        if (!instance.Exists || Settings.Leave() is not { } lastWord)
        {
            Quit();
            return;
        }
        BeginToQuit();
        Device.GoOnUnseen(LastWordSeconds);
        ExecuteCoroutine(Steps());

        IEnumerator<Wait> Steps()
        {
            while (lastWord.MoveNext()) yield return lastWord.Current;
            Quit();
        }
    }

    private static void BeginToQuit()
    {
        if (!quitting)
        {
            quitting = true;
            Log.Info("OnBeforeQuit");
            Guard.Each(OnStartQuit);
            Guard.Run(static () => Save(false));
        }
        logger?.Flush();  // stopping discards what is still queued
    }

    public static void UnloadResources()
    {
        Log.Info("Unload resources");
        CollectMemory();
        Assets.Sweep();
        DynamicResourcesManager.Instance.UpdateLoadedTexturesSizes();
    }

    public static void CollectMemory() => Device.CollectMemory();

    public static void CleanUp(bool unloadResources, bool cancelTweens)
    {
        if (cancelTweens) Tweens.Clear();
        LocalizationManager?.CleanUp();
        AudioManager?.CleanUp();
        DynamicResourcesManager.Instance.CleanUp(false);
        Guard.Each(OnCleanUp);
        if (unloadResources) UnloadResources();
    }

    protected override void WhenCreated()
    {
        if (instance.Exists)
        {
            // The main scene was loaded again. This second root stays until its first frame, whose event the start goes on with.
            instance.CoreInit(reInit: true);
            return;
        }
        SceneObject.Name = objName;
        MainThreadID = Environment.CurrentManagedThreadId;
        Assets.HalfSizeTextures = Platformer.CurRetinaScale == 1;
        AtlasSystem.CurrentPlatform = Platformer.CurRetinaType;
        if (LogThread.Instance.StartLogging())
        {
            logger = LogThread.Instance;
            Log.Written += LogCallback;
        }
        if (container is not null && container.instancesManager != SceneObject)
        {
            SceneObject.DestroyNow();
            return;
        }
        SceneObject.SurviveSceneLoads();
        CoreInit(reInit: false);
    }

    protected override void WhenStarted()
    {
        Guard.Each(OnStart);
        if (instance.Exists && instance != this) SceneObject.DestroyNow();
    }

    protected override void EachFrame()
    {
        firstUpdate = true;
        var status = Device.Reachability;
        if (status != prevStatus)
        {
            Log.Info($"Network status changed: {status}");
            Guard.Each(OnNetworkStatusChanged, prevStatus, status);
            prevStatus = status;
        }
        Guard.Each(OnUpdate);
    }

    protected override void EachFrameLate() => Guard.Each(OnLateUpdate);

    private void CoreInit(bool reInit)
    {
        Container.CoreInit();
        if (!reInit) Init();
        Settings.OnCoreInit(Scenes.ActiveName.StartsWith(mainSceneName, StringComparison.Ordinal), reInit);
    }

    private void Init()
    {
        if (Initialized) return;
        Randomizer.InitState();
        Settings.ApplyDefaults();
        if (Assets.Load<SceneObject>(CoreEngineLoadableResources.Analytics) is { } analytics) SceneObject.Copy(analytics).Name = analytics.Name;
        LevelsManager.OnLevelEnding += OnLevelEnding;
        Device.LowMemory += LowMemory;
        Device.Paused += Paused;
        Device.CloseRequested += Close;
        instance = this;
        Initialized = true;
        prevStatus = Device.Reachability;
    }

    private static void LogCallback(string condition, string stackTrace, LogKind type) => logger?.AddLogItem(condition, stackTrace, type);

    private void Paused(bool pause)
    {
        Log.Info($"Pause: {pause}");
        if (!firstUpdate) return;
        Analytics.SendEvent(pause ? "Pause" : "UnPause");
        Guard.Each(OnPause, pause);
        if (pause) Save(false);
        logger?.Flush();
    }

    private static void LowMemory()
    {
        Log.Info("LOW MEMORY!");
        Guard.Each(OnLowMemory);
    }

    private static void OnLevelEnding()
    {
        if (LevelsManager?.CurLevel is not { id: not 0 }) return;
        DynamicResourcesManager.Instance.CleanUp(true);
        CleanUp(unloadResources: false, cancelTweens: true);
    }
}
