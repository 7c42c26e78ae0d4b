/*
 * Runs the start as a chain of callbacks. WhenStarted enters DownloadSequence, which hands the
 * preloader its callbacks; completion leads to LoadGame, full progress to ShowPlayButton, and the
 * player's click to StartGame. Missing internet, an unreadable settings file or a failed catalogue
 * lead back into DownloadSequence, which therefore has to bear being entered again. The window
 * fields double as state: a callback whose window is gone does little or nothing.
 */
using Larkmoor.Map;

namespace Larkmoor.StartUp;

/// <summary>
/// The first thing that a player sees. It fetches what the device lacks, loads the game and offers the way in; each of the three has its own window.
/// </summary>
public sealed class StartUpScene : MonoBehaviourEx
{
    /// <summary>
    /// One preloader serves all attempts, and its Fault tells the later steps how the last one
    /// stands.
    /// </summary>
    private AssetBundlesProvider.AssetsPreloader assetsPreloader = null!;
    private DownloadProgressViewController? downloadProgress;
    private StartUpProgressViewController? startUpProgress;
    private PlayButtonViewController? playButtonView;

    /// <summary>Has told why the download does not go on. Once it is closed, the next attempt that fails is told of, too.</summary>
    private MessageBoxViewController? trouble;

    protected override void WhenStarted()
    {
        // Has to exist before DownloadSequence, which uses it at once.
        assetsPreloader = new AssetBundlesProvider.AssetsPreloader();
        InstancesManager.BatteryManager.SetProfile(BatteryManager.EnergyProfiles.Economy);
        InputManager.OnBackButtonPressed += OnBackButtonPressed;
        InstancesManager.ShouldSave = false;
        DownloadSequence();
        Analytics.SendEvent("StartUp:Enter");
    }

    protected override void WhenDestroyed()
    {
        // LoadGame may have removed the handler already; removing it a second time does no harm.
        InputManager.OnBackButtonPressed -= OnBackButtonPressed;
        base.WhenDestroyed();
    }

    private static void OnBackButtonPressed() => InstancesManager.Quit();

    private void DownloadSequence()
    {
        // A new attempt starts with a clean slate, so its first failure is told even if an earlier
        // box was shown.
        trouble = null;
        // The first attempt opens the window; a repeated one puts the same window back to waiting.
        if (!downloadProgress.Exists)
        {
            LarkmoorGameSettings.PreventSleep(true);
            downloadProgress = Open<DownloadProgressViewController>(new DownloadProgressStarter());
        }
        else downloadProgress.ShowWaiting();
        // Checked before the network, and nothing is downloaded until the file can be read. The
        // box leads back here, so the check is repeated each time the player continues.
        if (ServiceClient.FindUnreadableFile() is { } file)
        {
            AskToMend(file);
            return;
        }
        if (Extensions.CheckInternet())
        {
            assetsPreloader.Load(OnDownloadSizeRetrieved, OnDownloadProgress, OnDownloadComplete, OnDownloadError);
            Analytics.SendEvent("StartUp:Download");
            return;
        }
        Analytics.SendEvent("StartUp:NoInternet");
        NoInternetMessageBox.ShowMessageBox(null).OnWindowClosed += OnNoInternetWindowClosed;
    }

    /// <summary>Asks the player to mend a settings file that cannot be read, without which the game finds no service.</summary>
    private void AskToMend(string file) => MessageBox.ShowMessageBox(null, new MessageBoxViewController.MessageBoxInformation("ID_Text_StartUp_UnreadableFile", bag =>
    {
        bag.MessageBox.Close();
        // The box can outlast this scene, so the sequence resumes only if the scene is still
        // there. The other button shows the file without closing the box, which lets the player
        // mend it and then continue.
        if (this.Exists) DownloadSequence();
    }, "ID_Text_AuthService_ContinueButton", _ => Device.ShowFile(file), "ID_Text_StartUp_ShowFile", MessageBoxViewController.BackButtonActionSource.None)
    {
        Words = [Path.GetFileName(file), Path.GetDirectoryName(file)!],
    });

    private void OnNoInternetWindowClosed(ViewController window)
    {
        if (this.Exists) DownloadSequence();
    }

    private void OnDownloadSizeRetrieved(long size, Action accept)
    {
        // A box still on screen is kept, so that it is not doubled by the next error.
        if (trouble is { IsVisible: false }) trouble = null;
        if (downloadProgress.Exists) downloadProgress.SetDownloadSize(size, false);
        // Called whether or not the window still exists; only the display depends on the window.
        accept();
    }

    private void OnDownloadProgress(long bytes)
    {
        if (downloadProgress.Exists) downloadProgress.DownloadedBytes = bytes;
    }

    private void OnDownloadError(string text)
    {
        if (downloadProgress.Exists) downloadProgress.SetErrorStatus(text);
        // Opens a box only when none is remembered. Three errors in a row with the box open give
        // one box, but three status texts and three reports.
        trouble ??= ServiceSilence.Tell(TryAgain, static () => { }, assetsPreloader.Fault == AssetBundlesProvider.CatalogFault.OtherVersion);
        Analytics.SendEvent("StartUp:Error", ("Error", text));
    }

    /// <summary>Bundles come again by themselves; only their catalogue has to be asked for.</summary>
    private void TryAgain()
    {
        // With no catalogue fault, the sequence is left alone.
        if (this.Exists && assetsPreloader.Fault != AssetBundlesProvider.CatalogFault.None) DownloadSequence();
    }

    private void OnDownloadComplete()
    {
        // As the field is emptied below, a second completion call stops here and the game is not
        // loaded twice.
        if (!downloadProgress.Exists) return;
        trouble?.Close();
        downloadProgress.Close();
        downloadProgress = null;
        LoadGame();
    }

    private void LoadGame()
    {
        // From here on the back button no longer quits through this scene.
        InputManager.OnBackButtonPressed -= OnBackButtonPressed;
        // Opened before loading starts, because OnLoadProgress drops any value that arrives
        // without a window.
        startUpProgress = Open<StartUpProgressViewController>(new StartUpProgressStarter());
        ((LarkmoorGameSettings)InstancesManager.Settings).LoadGame(OnLoadProgress);
        InstancesManager.WindowsManager.CaptureInitialWindowsCount();  // or the progress would hold the queue that it shows
        Analytics.SendEvent("StartUp:LoadGame");
    }

    private void OnLoadProgress(float value)
    {
        if (!startUpProgress.Exists) return;
        startUpProgress.LoadingProgress = value;
        // Only exactly 1 finishes: 0.99 merely moves the bar. ShowPlayButton empties the field, so
        // a repeated 1 is dropped above and cannot open a second menu.
        if (value == 1) ShowPlayButton();
    }

    private void ShowPlayButton()
    {
        startUpProgress?.Close();
        startUpProgress = null;
        playButtonView = Open<PlayButtonViewController>(new PlayButtonStarter());
        playButtonView?.OnPlayButtonClick += OnPlayButtonClick;
        playButtonView?.OnWindowWasShown += _ => StartRoutine(MapLoader.LoadAhead(this));  // not while the button moves
        Analytics.SendEvent("StartUp:LoadComplete");
    }

    private void OnPlayButtonClick()
    {
        StartGame();
        Analytics.SendEvent("StartUp:Play");
    }

    /// <summary>Leaves for the game, behind the cover.</summary>
    private static void StartGame()
    {
        // Without a levels manager the click leads nowhere and the menu stays.
        if (InstancesManager.LevelsManager is not { } levels) return;
        levels.useFading = true;
        // Handed to InstancesManager, so the routine is not started on this scene's own object.
        InstancesManager.ExecuteCoroutine(Go());

        // Waits out a level load in progress, looking again each frame; with none running it goes
        // on at its first step.
        IEnumerator<Wait> Go()
        {
            while (LevelsManager.IsLevelLoading) yield return Wait.FrameEnd;
            levels.GoByWay("StartGame");
        }
    }

    /// <summary>
    /// Gives null when no window or view was created, which is why callers test what they get. The
    /// window has already been told to show when it is returned.
    /// </summary>
    private static T? Open<T>(IWindowStarter starter) where T : ViewController
    {
        var window = InstancesManager.WindowsManager.CreateWindow<T>(starter)?.View;
        window?.Show();
        return window;
    }
}
