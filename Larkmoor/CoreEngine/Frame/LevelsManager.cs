namespace Larkmoor;

/// <summary>Moves the game from one scene to another.</summary>
public sealed class LevelsManager : SceneComponent, ICoreManager
{
    public sealed record Level(int id, string name);

    /// <summary>Immediately before the scene is left.</summary>
    public static event Action? OnLevelEnding;

    /// <summary>The new scene is there.</summary>
    public static event Action<Level>? OnLevelLoaded;

    public bool useFading = true;
    public float fadingTime = 0.5f;

    public static bool IsLevelLoading { get; private set; }
    public Level? CurLevel { get; private set; }

    public bool Init() => true;
    public void SyncCurLevel() { }
    public bool GoTo(string levelName) => false;
    public bool GoByWay(string wayName) => false;
}
