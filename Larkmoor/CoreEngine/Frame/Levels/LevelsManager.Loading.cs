namespace Larkmoor.Frame;

/// <content>The change from one level to the next. Whoever has work to do before or after it can hold it up.</content>
public sealed partial class LevelsManager
{
    public enum LoadingState { Idle = 0, LevelWillBeLoaded = 1, LevelPhysicallyLoading = 2, LevelPhysicallyLoaded = 3 }

    /// <summary>The cover begins to show.</summary>
    public static event Action? OnLevelStartEnding;

    /// <summary>
    /// Asked each frame once the cover is there: the level is left when nobody listens any more. The answer, 0 to 1, goes to the cover's bar.
    /// </summary>
    public static event Func<float>? OnPreloadLevelBlocking;

    /// <summary>Immediately before the level is left.</summary>
    public static event Action? OnLevelEnding;

    /// <summary>The new level is there.</summary>
    public static event Action<Level>? OnLevelLoaded;

    /// <summary>Raised once. The cover stays as long as anybody listens.</summary>
    public static event Action<Level>? OnLevelLoadedBlocking;

    /// <summary>The new level can be seen. Not raised without a cover.</summary>
    public static event Action? OnLevelLoadedAndFadeWasHidden;

    private static bool isFading, isLevelLoading;

    private LoadingViewController? fadeCover;
    private Operation? loadingOp;

    /// <summary>How far the bar was when the scene began to load.</summary>
    private float startProgress;

    public static LoadingState levelLoadingState { get; private set; }

    /// <summary>From the first step of a change until the new level can be seen.</summary>
    public static bool IsLevelLoading => isLevelLoading;

    /// <summary>The current level is about to be left: what opens now is gone at once.</summary>
    public static bool IsLevelEnding => levelLoadingState == LoadingState.LevelWillBeLoaded;

    public bool GoByWay(Way? way)
    {
        if (way is null || GetLevel(way.levelID) is not { } target) return false;
        if (way.levelLoadType == LoadType.AddLevel)
        {
            AddLevel(target);
            return true;
        }
        if (way.levelLoadType != LoadType.LoadLevel || isLevelLoading) return false;
        levelLoadingState = LoadingState.LevelWillBeLoaded;
        isLevelLoading = true;
        if (!useFading) LoadLevel(target);
        else if (!isFading)
        {
            if (!fadeCover.Exists) InitFade();
            if (fadeCover.Exists)
            {
                isFading = true;
                fadeCover.ShowLoading(target);
            }
            else
            {
                useFading = false;
                LoadLevel(target);
            }
        }
        InstancesManager.AudioManager?.PreparePlaylistForNextLevel(target.id, useFading, fadingTime);
        return true;
    }

    /// <summary>Puts a level beside the current one, at once.</summary>
    public void AddLevel(Level level) => Scenes.Add(level.ShortName);

    /// <summary>Replaces the scene, without showing the cover.</summary>
    public void LoadLevel(Level? level)
    {
        if (level is null) return;
        (isLevelLoading, levelLoadingState) = (true, LoadingState.LevelWillBeLoaded);
        Log.Info($"Loading level: {level.name}");
        Profiling.TakeSnapshot();
        Guard.Each(OnLevelEnding);
        levelLoadingState = LoadingState.LevelPhysicallyLoading;
        Scenes.Loaded += SceneLoaded;
        try
        {
            if (useFading) loadingOp = Scenes.LoadAsync(level.ShortName);
            else Scenes.Load(level.ShortName);
        }
        catch (Exception e)
        {
            Log.Error($"The level {level.name} cannot be loaded: {e.Message}");
            Scenes.Loaded -= SceneLoaded;
            Uncover();
            return;
        }
        if (curLevelID != level.id) prevLevelID = curLevelID;
        curLevelID = level.id;
    }

    protected override void EachFrame()
    {
        if (isLevelLoading) Clock.Hurry();
        if (levelLoadingState == LoadingState.LevelPhysicallyLoading && loadingOp is not null && fadeCover.Exists)
            fadeCover.LoadingProgress = startProgress + loadingOp.Progress * (1 - startProgress);
    }

    private void InitFade()
    {
        fadeCover = InstancesManager.Settings.GetLoadingScreen();
        if (!fadeCover.Exists) return;
        fadeCover.ShowTime = fadingTime;
        fadeCover.OnLoadingStartShown += static () => Guard.Each(OnLevelStartEnding);
        fadeCover.OnLoadingWasShown += level => StartRoutine(Preload(level));
        fadeCover.OnLoadingWasHidden += () =>
        {
            BecomeIdle();
            Guard.Each(OnLevelLoadedAndFadeWasHidden);
        };
    }

    private IEnumerator<Wait> Preload(Level? level)
    {
        startProgress = 0;
        yield return Wait.FrameEnd;
        fadeCover!.LoadingProgress = 0;
        while (AskBlocking() is { } progress)
        {
            fadeCover.LoadingProgress = progress;
            yield return Wait.FrameEnd;
        }
        startProgress = fadeCover.LoadingProgress;
        LoadLevel(level);
    }

    /// <summary>The last answer of those who hold the change up; none when nobody does.</summary>
    private static float? AskBlocking()
    {
        float? progress = null;
        foreach (var handler in Delegate.EnumerateInvocationList(OnPreloadLevelBlocking))
        {
            try { progress = handler(); }
            catch (Exception e)
            {
                Log.Exception(e);
                OnPreloadLevelBlocking -= handler;  // or the change would never end
            }
        }
        return progress;
    }

    private void SceneLoaded(string name, bool added)
    {
        if (added || CurLevel is not { } level || level.ShortName != name) return;
        Scenes.Loaded -= SceneLoaded;
        if (fadeCover.Exists) fadeCover.LoadingProgress = 1;
        loadingOp = null;
        Log.Info($"Finished loading level: {level.name}");
        levelLoadingState = LoadingState.LevelPhysicallyLoaded;
        Guard.Each(OnLevelLoaded, level);
        Profiling.DiffSnapshot();
        StartRoutine(Arrive(level));
    }

    private IEnumerator<Wait> Arrive(Level level)
    {
        yield return Wait.FrameEnd;
        InstancesManager.AudioManager?.SwitchPlaylistToCurrentLevel(curLevelID, useFading, fadingTime);
        foreach (var handler in Delegate.EnumerateInvocationList(OnLevelLoadedBlocking))
        {
            try { handler(level); }
            catch (Exception e)
            {
                Log.Exception(e);
                OnLevelLoadedBlocking -= handler;
            }
        }
        while (OnLevelLoadedBlocking is not null) yield return Wait.FrameEnd;
        Uncover();
    }

    private void Uncover()
    {
        if (useFading && isFading && fadeCover.Exists) fadeCover.HideLoading();  // ends the change when it is hidden
        else BecomeIdle();
    }

    private static void BecomeIdle()
    {
        isFading = isLevelLoading = false;
        levelLoadingState = LoadingState.Idle;
    }
}
