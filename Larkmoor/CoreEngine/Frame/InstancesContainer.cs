using System.Diagnostics;
using System.Globalization;

namespace Larkmoor.Frame;

/// <summary>A manager that is set up once, when it is created.</summary>
public interface ICoreManager
{
    bool Init();

    /// <summary>Whether it belongs to one game, and is destroyed when the managers are dropped.</summary>
    bool EndsWithGame => false;
}

/// <summary>
/// Holds the core managers; each is made on first use. Those of the game's subjects come from <see cref="Made"/>, <see cref="Added"/> and
/// <see cref="Loaded"/>, and their subjects offer them as further members of <see cref="InstancesManager"/>.
/// </summary>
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
    private BatteryManager? batteryManager;
    private readonly Dictionary<Type, Slot> others = [];

    /// <summary>Chooses the game's settings.</summary>
    internal static Func<Settings> MakeSettings { get; set; } = static () => new Settings();

    public Settings Settings => settings ??= MakeSettings();
    public PlayersManager PlayersManager => playersManager ??= new PlayersManager();
    public WindowsManager WindowsManager => Plain(ref windowsManager);
    public SceneLayersManager SceneLayersManager => Plain(ref sceneLayersManager);
    public BatteryManager BatteryManager => Plain(ref batteryManager);

    // Loaded from templates: none when the template is missing, and the next use tries again.
    public AudioManager? AudioManager => FromPrefab(ref audioManager);
    public LocalizationManager? LocalizationManager => FromPrefab(ref localizationManager);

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

    /// <summary>A subject's manager that is no part of the scene.</summary>
    public T Made<T>() where T : class, ICoreManager, new() => Plain(ref SlotOf<T>().Manager);

    /// <summary>A subject's manager from its template; none when that is missing.</summary>
    public T? Loaded<T>() where T : SceneComponent, ICoreManager => FromPrefab(ref SlotOf<T>().Manager);

    /// <summary>A subject's manager on an object of its own.</summary>
    public T Added<T>() where T : SceneComponent, ICoreManager, new()
    {
        var slot = SlotOf<T>();
        if (slot.Manager.Exists) return slot.Manager;
        slot.Manager = new SceneObject(typeof(T).Name, instancesManager).Add<T>();
        slot.Manager.Init();
        return slot.Manager;
    }

    private Slot<T> SlotOf<T>() where T : class, ICoreManager
    {
        if (!others.TryGetValue(typeof(T), out var slot)) others.Add(typeof(T), slot = new Slot<T>());
        return (Slot<T>)slot;
    }

    public void CoreInit() => _ = (InputManager, SceneLayersManager, WindowsManager);
    public void BaseInit() => _ = (AudioManager, LevelsManager);
    public void LocalizationInit() => _ = LocalizationManager;

    /// <summary>Ends what holds on to a game: the other managers go on.</summary>
    public void Reset()
    {
        playersManager = null;
        DestroyManager(ref audioManager);
        DestroyManager(ref localizationManager);
        DestroyManager(ref levelsManager);
        DestroyManager(ref inputManager);
        foreach (var slot in others.Values)
            if (slot.Any is SceneComponent { Exists: true } and ICoreManager { EndsWithGame: true }) ((SceneComponent)slot.Any).SceneObject.DestroyLater();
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

    private abstract class Slot
    {
        internal abstract ICoreManager? Any { get; }
    }

    private sealed class Slot<T> : Slot where T : class, ICoreManager
    {
        internal T? Manager;
        internal override ICoreManager? Any => Manager;
    }
}
