namespace Larkmoor;

/// <summary>A manager that is set up once, when it is created.</summary>
public interface ICoreManager
{
    bool Init();
}

/// <summary>Holds the core managers; each is made on first use.</summary>
public sealed class InstancesContainer
{
    public Settings Settings => field ??= GameEntry.CreateGameSettings();
    public PlayersManager PlayersManager => field ??= new PlayersManager();
    public AudioManager? AudioManager { get; private set; }
    public LocalizationManager? LocalizationManager { get; private set; }
    public LevelsManager? LevelsManager { get; private set; }
    public InputManager InputManager => field ??= new SceneObject("InputManager").Add<InputManager>();
    public WindowsManager WindowsManager => field ??= new WindowsManager();
    public SceneLayersManager SceneLayersManager => field ??= new SceneLayersManager();
    public AchievementsManager AchievementsManager => field ??= new AchievementsManager();
    public SocialManager SocialManager => field ??= new SceneObject("SocialManager").Add<SocialManager>();
    public AdsManager? AdsManager { get; private set; }
    public PushManager? PushManager { get; private set; }
    public BatteryManager BatteryManager => field ??= new BatteryManager();
}
