namespace Larkmoor.HiddenObject;

/// <summary>
/// In the base scene of a kind of game: brings what the played location looks like. The loading cover stays until it is there, and when the scene
/// is left, the next one waits until it has gone.
/// </summary>
public class LocationLoader : MonoBehaviourEx
{
    /// <summary>Frames that the cover waits after loading, in which the round chooses its things and windows find their places.</summary>
    private const int FramesToSettle = 5;

    private AssetLoad<SceneObject>? sceneLoadOperation;
    private float cleanUpProgress;

    protected SceneObject? SceneInstance { get; private set; }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        LevelsManager.OnLevelLoadedBlocking += HoldCover;
    }

    protected override void WhenStarted() => StartRoutine(Begin());

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        LevelsManager.OnLevelLoadedBlocking -= HoldCover;
        LevelsManager.OnLevelStartEnding -= LevelStartsEnding;
        LevelsManager.OnPreloadLevelBlocking -= CleanUpProgress;
        ReleaseBundle();
    }

    private static void HoldCover(LevelsManager.Level level) { }

    private IEnumerator<Wait> Begin()
    {
        yield return Wait.FrameEnd;
        yield return Wait.FrameEnd;
        LoadScene();
    }

    protected virtual void LoadScene()
    {
        Log.Info($"Loading location: {GetAssetName()}");
        sceneLoadOperation = Assets.FromAddress<SceneObject>(GetAssetName());
        sceneLoadOperation.Completed += load => StartRoutine(Bring(load));
    }

    /// <summary>The address of the scene's template.</summary>
    protected virtual string GetAssetName() => UniversalController.Instance.CurrentLocationModel?.AssetName ?? "";

    private IEnumerator<Wait> Bring(AssetLoad<SceneObject> load)
    {
        try
        {
            if (load.Result is not { Exists: true } template)
            {
                HOController.Instance.GiveUp($"There is no scene '{GetAssetName()}'");
                yield break;
            }
            yield return Wait.For(StartRoutine(FetchPictures(template)));
            yield return Wait.For(StartRoutine(Prepare()));
            yield return Wait.FrameEnd;  // this frame makes it, the next one starts it
            SceneInstance = SceneObject.Copy(template, SceneLayer?.SceneObject);
            SceneInstance.Name = "Scene";
            SceneInstance.SetSceneLayerRecursively();
            Log.Info($"Loading location complete: {GetAssetName()}");
            OnSceneLoaded();
            yield return Wait.For(StartRoutine(WaitForScene()));
        }
        finally
        {
            LevelsManager.OnLevelLoadedBlocking -= HoldCover;
        }
    }

    /// <summary>Keeps the cover closed until the loaded scene has settled.</summary>
    protected IEnumerator<Wait> WaitForScene()
    {
        LevelsManager.OnLevelStartEnding += LevelStartsEnding;
        yield return Wait.For(StartRoutine(InitScene()));
        LevelsManager.OnLevelLoadedBlocking -= HoldCover;
    }

    /// <summary>Loads a scene while the player still looks at something else. Whatever is not there in time is loaded on the way.</summary>
    /// <param name="waiting">It ends with this one.</param>
    public static Routine LoadAhead(SceneComponent waiting, string assetName)
    {
        return waiting.StartRoutine(Load());

        IEnumerator<Wait> Load()
        {
            var scene = Assets.LoadAsync<SceneObject>(assetName);
            yield return Wait.For(scene);
            if (scene.Result is { } template) yield return Wait.For(waiting.StartRoutine(FetchPictures(template)));
        }
    }

    /// <summary>Loads the atlases of a scene in advance, since drawing a sprite whose atlas is missing makes the frame late.</summary>
    private static IEnumerator<Wait> FetchPictures(SceneObject template)
    {
        var sprites = new List<SceneSprite>();
        template.AllBelow(sprites, inactive: true);
        foreach (var atlas in sprites.Select(static s => s.Collection?.AssetName).Distinct())
            if (atlas is not null) yield return Wait.For(Assets.LoadAsync<SpriteCollection>($"Atlases/{atlas}"));
    }

    /// <summary>What the scene needs at once can be loaded and built here, a window in a frame.</summary>
    protected virtual IEnumerator<Wait> Prepare()
    {
        yield break;
    }

    protected virtual void OnSceneLoaded() { }

    /// <summary>Prepares the loaded scene; the cover stays until this has ended.</summary>
    protected virtual IEnumerator<Wait> InitScene()
    {
        for (var frame = 0; frame < FramesToSettle; frame++) yield return Wait.FrameEnd;
    }

    private void LevelStartsEnding()
    {
        LevelsManager.OnLevelStartEnding -= LevelStartsEnding;
        LevelsManager.OnPreloadLevelBlocking += CleanUpProgress;
        OnLevelEnding();
    }

    protected virtual void OnLevelEnding() { }

    private float CleanUpProgress()
    {
        if (cleanUpProgress == 0) StartRoutine(CleanUp());
        return cleanUpProgress;
    }

    private IEnumerator<Wait> CleanUp()
    {
        cleanUpProgress = 0.1f;
        yield return Wait.FrameEnd;
        yield return Wait.For(StartRoutine(OnCleanUp()));
        cleanUpProgress = 0.2f;
        yield return Wait.FrameEnd;
        ReleaseBundle();
        cleanUpProgress = 0.3f;
        yield return Wait.FrameEnd;
        InstancesManager.UnloadResources();
        cleanUpProgress = 0.4f;
        yield return Wait.FrameEnd;
        LevelsManager.OnPreloadLevelBlocking -= CleanUpProgress;
    }

    protected virtual IEnumerator<Wait> OnCleanUp()
    {
        SceneInstance?.DestroyLater();
        yield break;
    }

    protected virtual void ReleaseBundle()
    {
        sceneLoadOperation?.Release();
        sceneLoadOperation = null;
    }
}

/// <summary>The tutorials' own room has its place in no town.</summary>
public sealed class TutorialHOLoader : LocationLoader
{
    public const string Room = "TutorialHO";

    protected override string GetAssetName() => $"{Room}_scene";
}
