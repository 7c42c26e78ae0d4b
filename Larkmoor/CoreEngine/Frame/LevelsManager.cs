namespace Larkmoor;

/// <summary>Moves the game from one scene to another.</summary>
public sealed class LevelsManager : SceneComponent, ICoreManager
{
    public enum LoadingState { Idle = 0, LevelWillBeLoaded = 1, LevelPhysicallyLoading = 2, LevelPhysicallyLoaded = 3 }

    /// <summary>A scene of the build list; its id is its place there.</summary>
    public sealed record Level(int id, string name);

    /// <summary>A named way into a scene.</summary>
    public sealed class Way
    {
        public string name = "", level = "";
    }

    /// <summary>Immediately before the scene is left.</summary>
    public static event Action? OnLevelEnding;

    /// <summary>The new scene is there.</summary>
    public static event Action<Level>? OnLevelLoaded;

    public bool useFading = true;
    public float fadingTime = 0.5f;
    public List<Way> ways = [];

    public static bool IsLevelLoading { get; private set; }
    public static LoadingState levelLoadingState => IsLevelLoading ? LoadingState.LevelPhysicallyLoading : LoadingState.Idle;
    public Level? CurLevel { get; private set; }

    public bool Init()
    {
        Scenes.Loaded += SceneLoaded;
        return true;
    }

    public void SyncCurLevel() => CurLevel = new Level(Scenes.ActiveIndex, Scenes.ActiveName);

    public bool GoByWay(string wayName) => ways.Find(w => w.name == wayName) is { } way && GoTo(way.level);

    /// <summary>False while the scene is changing already, and for a scene that does not exist.</summary>
    public bool GoTo(string levelName)
    {
        if (IsLevelLoading || !Assets.Has("Scenes/" + levelName)) return false;
        IsLevelLoading = true;
        Guard.Each(OnLevelEnding);
        Scenes.Load(levelName);
        return true;
    }

    protected override void WhenDestroyed() => Scenes.Loaded -= SceneLoaded;

    private void SceneLoaded(string name, bool added)
    {
        if (added) return;
        SyncCurLevel();
        IsLevelLoading = false;
        Guard.Each(OnLevelLoaded, CurLevel!);
    }
}
