namespace Larkmoor.Frame;

/// <summary>Keeps its object when the scene changes: for good, or until the next level is there.</summary>
public sealed class DontDestroyLoader : MonoBehaviourEx
{
    public bool destroyOnLevelWasLoaded;

    protected override void WhenStarted()
    {
        SceneObject.SurviveSceneLoads();
        if (destroyOnLevelWasLoaded) LevelsManager.OnLevelLoaded += LevelWasLoaded;
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        LevelsManager.OnLevelLoaded -= LevelWasLoaded;
    }

    private void LevelWasLoaded(LevelsManager.Level level)
    {
        LevelsManager.OnLevelLoaded -= LevelWasLoaded;
        SceneObject.DestroyLater();
    }
}
