namespace Larkmoor;

/// <summary>Hides a button until the player has reached its level. Its grid closes up.</summary>
public sealed class LevelLock : MonoBehaviourEx
{
    public int MinLevel;

    /// <summary>The nearest one above unless authored.</summary>
    public Grid? grid;

    private bool listening;

    public void Init(int minLevel)
    {
        MinLevel = minLevel;
        Init();
    }

    public void Init()
    {
        var reached = PlayerController.Instance.PlayerInfo.Level >= MinLevel;
        if (!reached && !listening)
        {
            listening = true;
            PlayerController.Instance.PlayerInfo.OnLevelChanged += OnLevelChanged;
        }
        grid ??= this.GetUpwards<Grid>();
        SceneObject.Active = reached;
        grid?.Reposition();
    }

    public void OnLevelChanged()
    {
        if (PlayerController.Instance.PlayerInfo.Level < MinLevel || SceneObject.Active) return;
        SceneObject.Active = true;
        grid?.Reposition();
    }

    protected override void WhenDestroyed()
    {
        if (PlayerController.IsExists) PlayerController.Instance.PlayerInfo.OnLevelChanged -= OnLevelChanged;
        base.WhenDestroyed();
    }
}

/// <summary>Opens the achievements, and tells of new ones.</summary>
public sealed class AchievementButton : MonoBehaviourEx
{
    private const float CheckSeconds = 1;

    public SceneObject? alert;

    private AchievementsWatcher? watcher;

    protected override void WhenStarted()
    {
        watcher = PlayerController.Instance.achievementsWatcher;
        watcher.OnNewAchievement += OnNewAchievement;
        Check();
    }

    private void Check()
    {
        alert!.Active = watcher!.HasNewItems;
        CallLater(Check, CheckSeconds);
    }

    private void OnNewAchievement()
    {
        alert!.Active = true;
        OnAchievementsClick();
    }

    public void OnAchievementsClick()
    {
        ShowLeaderboards(alert!.Active);
        alert.Active = false;
    }

    /// <param name="fromAchievements">Opens on what is new.</param>
    public static void ShowLeaderboards(bool fromAchievements) { }

    protected override void WhenDestroyed()
    {
        if (watcher is not null) watcher.OnNewAchievement -= OnNewAchievement;
        base.WhenDestroyed();
    }
}

/// <summary>Opens the collections, and tells of those that are complete.</summary>
public sealed class CollectionButton : MonoBehaviourEx
{
    public SceneObject? alert;

    private CollectionsWatcher? watcher;

    protected override void WhenStarted()
    {
        watcher = PlayerController.Instance.collectionsWatcher;
        watcher.OnNewCollection += ShowAlert;
        watcher.OnNoCollections += HideAlert;
        alert!.Active = watcher.HasNewItems;
    }

    private void ShowAlert() => alert!.Active = true;
    private void HideAlert() => alert!.Active = false;

    public void OnCollectionsClick()
    {
        InstancesManager.WindowsManager.CreateWindow(new CollectionsStarter())?.View?.Show();
        HideAlert();
    }

    protected override void WhenDestroyed()
    {
        if (watcher is not null)
        {
            watcher.OnNewCollection -= ShowAlert;
            watcher.OnNoCollections -= HideAlert;
        }
        base.WhenDestroyed();
    }
}
