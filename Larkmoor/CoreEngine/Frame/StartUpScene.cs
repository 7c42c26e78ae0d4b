/*
 * Loads the game when the scene starts and shows the progress in a window. WhenStarted leads to
 * LoadGame, which opens the window through StartUpProgressStarter and passes OnLoadProgress on as
 * the callback for the loading. Reports move the window's bar until a 1 closes it and activates
 * the loaded object. StartGame is a separate step, which waits for a running level load to end.
 */
namespace Larkmoor;

/// <summary>The first thing that a player sees: it loads the game and shows how far that is.</summary>
public sealed class StartUpScene : MonoBehaviourEx
{
    /// <summary>Appears when the game is ready.</summary>
    public SceneObject? loaded;

    private StartUpProgressViewController? startUpProgress;

    /// <summary>Leaves for the game, behind the cover.</summary>
    public void StartGame()
    {
        if (InstancesManager.LevelsManager is not { } levels) return;
        levels.useFading = true;
        InstancesManager.ExecuteCoroutine(Go());

        IEnumerator<Wait> Go()
        {
            while (LevelsManager.IsLevelLoading) yield return Wait.FrameEnd;
            levels.GoByWay("StartGame");
        }
    }

    protected override void WhenStarted()
    {
        InstancesManager.BatteryManager.SetProfile(BatteryManager.EnergyProfiles.Economy);
        InstancesManager.ShouldSave = false;
        LoadGame();
        Analytics.SendEvent("StartUp:Enter");
    }

    private void LoadGame()
    {
        // Must come before the loading begins, since OnLoadProgress drops reports while there is
        // no window.
        startUpProgress = InstancesManager.WindowsManager.CreateWindow<StartUpProgressViewController>(new StartUpProgressStarter())?.View;
        startUpProgress?.Show();
        ((LarkmoorGameSettings)InstancesManager.Settings).LoadGame(OnLoadProgress);
        InstancesManager.WindowsManager.CaptureInitialWindowsCount();  // or the progress would hold the queue that it shows
        Analytics.SendEvent("StartUp:LoadGame");
    }

    private void OnLoadProgress(float value)
    {
        if (!startUpProgress.Exists) return;
        startUpProgress.LoadingProgress = value;
        // Only exactly 1 ends the loading; 0.99 just moves the bar.
        if (value != 1) return;
        startUpProgress.Close();
        // Makes later reports return at the first check, so completion is handled once.
        startUpProgress = null;
        if (loaded.Exists) loaded.Active = true;
        Analytics.SendEvent("StartUp:LoadComplete");
    }
}

public sealed class StartUpProgressStarter : IWindowStarter
{
    public string GetGroup() => "StartUp";
    public string GetName() => "StartUpProgress";
    /// <summary>
    /// Nothing to set up: the scene pushes its values through LoadingProgress.
    /// </summary>
    public void SetupModels(ViewController view) { }
}

public sealed class StartUpProgressViewController : ViewController
{
    public ProgressBar progressBar = null!;

    public float LoadingProgress
    {
        get;
        set => progressBar.Value = field = value;
    }
}
