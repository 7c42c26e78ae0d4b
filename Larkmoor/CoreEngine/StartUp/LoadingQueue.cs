/*
 * Takes the game from StartLoading to Finished or Failed. StartLoading fills loadingQueue and
 * hooks up Pump, which has ProcessLoadQueue run the head of the queue at each update and passes
 * the progress on. Steps with lasting work raise a flag, their answers lower it, and the stub
 * behind each step reads it. Abandon raises the run number, and InThisRun uses it to drop answers
 * meant for an earlier loading. Saving stays off from StartLoading until FinishLoading.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Guilds;
using Larkmoor.Map;
using Larkmoor.Options;
using Larkmoor.Tutorials;

namespace Larkmoor.StartUp;

/// <content>
/// The loading queue brings up one service after the other, a step a frame. A step that starts something lasting is followed by one that waits:
/// it puts itself back at the head until the work has reported back.
/// </content>
public sealed partial class LarkmoorGameSettings
{
    public enum LoadingState { Initializing = 0, Loading = 1, Finished = 2, Failed = 3 }

    /// <summary>
    /// Seconds on Clock.Time after which the queue goes on without an answer. The country is then
    /// taken to be US, and the store is taken to have no update.
    /// </summary>
    private const float SyncPatience = 40, StorePatience = 40, CountryPatience = 10;

    /// <summary>
    /// Static, so that State and Loading can be asked without a settings object.
    /// </summary>
    private static LoadingState loadingState;
    private static string country = "";

    /// <summary>The reload that waits for a scene change to end.</summary>
    private static Routine? reload;

    private readonly List<Action> loadingQueue = [];
    /// <summary>
    /// The steps that watch the time share timeStarted, so each has to set it anew when its work
    /// begins.
    /// </summary>
    private float startCount, progress, timeStarted;
    /// <summary>
    /// A step raises its flag before it starts the work, since the answer may come within that very
    /// call.
    /// </summary>
    private bool timeInitInProgress, cgsInitializationInProgress, syncInProgress, gamingServicesInitializing;
    private bool countryFetchInProgress, playfabInitInProgress, multiLoginCheckInProgress, updateFetchInProgress;
    private object? fetchHandle;

    /// <summary>Counts the loadings, since a reload leaves answers on their way that are meant for the one before.</summary>
    private int run;

    /// <summary>Hears of the progress, 0 to 1, after every frame of loading; exactly 1 comes last and only when all went well.</summary>
    public Action<float>? onLoadProgress;

    public static LoadingState State => loadingState;
    public static bool Loading => loadingState is LoadingState.Initializing or LoadingState.Loading;

    /// <summary>The player's two-letter country code; empty until it is known.</summary>
    public static string Country => country;

    public void LoadGame(Action<float>? onProgress)
    {
        // Set before loading starts. Pump drops it when loading ends, so it serves one loading.
        onLoadProgress = onProgress;
        StartLoading();
    }

    public void StartLoading()
    {
        Log.Info("Loading: Start");
        PreventSleep(true);
        loadingState = LoadingState.Loading;
        InstancesManager.ShouldSave = false;
        loadingQueue.Clear();
        // A stub has to stay right behind its step, for it holds back all that follows. The order
        // also carries needs: DisposeControllers clears the former game before InitCGS loads a
        // state, and InitGameController corrects that state, so it cannot come earlier.
        loadingQueue.AddRange(
        [
            InitAppTracking, DisposeControllers, InitFirebase, InitPlayFab, InitPlayfabStub, InitCGS, InitCGSStub, InitTime, InitTimeStub,
            CheckMultiLogin, CheckMultiLoginStub, InitGameController, FetchUpdateFromStores, FetchUpdateStub, Sync, SyncStub,
            InitGamingServices, InitGamingServicesStub, InitCountry, InitCountryStub, InitAdditionalManagers, FinishLoading,
        ]);
        startCount = loadingQueue.Count;
        progress = 0;
        // Comes before the two lines below because it unhooks the same handlers. A second start
        // thus leaves one Pump, not two that would run two steps a frame.
        Abandon();
        InstancesManager.OnUpdate += Pump;
        // A level that ends before the queue is through also counts as the end of loading; the
        // steps left over are then not run.
        LevelsManager.OnLevelEnding += FinishLoading;
    }

    /// <summary>Starts the game anew through the main scene. Until it has loaded, nothing is saved.</summary>
    public static void ReloadGame()
    {
        // A time scale left over from the abandoned game must not last into the new one.
        Clock.Scale = 1;
        var settings = (LarkmoorGameSettings)InstancesManager.Settings;
        settings.loadingQueue.Clear();
        settings.Abandon();
        loadingState = LoadingState.Initializing;
        InstancesManager.ShouldSave = false;
        // A second call while the first still waits for the scene change adds no further change.
        if (reload is null or { Done: true }) reload = InstancesManager.ExecuteCoroutine(GoToMainScene());

        static IEnumerator<Wait> GoToMainScene()
        {
            while (LevelsManager.IsLevelLoading) yield return Wait.FrameEnd;
            InstancesManager.LevelsManager?.GoTo("MainScene");
        }
    }

    /// <summary>Hears nothing more of the loading so far.</summary>
    private void Abandon()
    {
        // Makes the answers wrapped by InThisRun void. The two events below are hooked up without
        // that wrapper, so they have to be unhooked by hand.
        run++;
        InstancesManager.OnUpdate -= Pump;
        LevelsManager.OnLevelEnding -= FinishLoading;
        PlayersManager.OnSaveWasSynced -= OnSaveWasLoaded;
        LeaveDeviceCheck();
        if (PlayfabController.IsExists) PlayfabController.Instance.OnPlayFabLoggedIn -= OnPlayFabInitializationFinished;
    }

    private Action<T> InThisRun<T>(Action<T> onAnswer)
    {
        // Noted when the request is made, not when it is answered. A request from run 3 that is
        // answered after a reload, in run 4, is dropped.
        var asked = run;
        return answer =>
        {
            if (run == asked) onAnswer(answer);
        };
    }

    private void Pump()
    {
        if (Loading)
        {
            var done = ProcessLoadQueue();
            onLoadProgress?.Invoke(done);
        }
        // Asked again because the step may just have finished or failed. The last progress has
        // been passed on by then, so the listener hears the 1 before it is dropped.
        if (Loading) return;
        InstancesManager.OnUpdate -= Pump;
        onLoadProgress = null;
    }

    /// <summary>Runs the next step unless a window is open, and tells how far loading is.</summary>
    private float ProcessLoadQueue()
    {
        if (loadingQueue.Count == 0) return progress;  // a failed load has emptied it
        // An open window, such as an error box, halts the queue until it is closed, and the device
        // may sleep meanwhile. A game begun in another scene does not stop for windows.
        if (startedFromMainScene && InstancesManager.WindowsManager.IsNonInitialWindowsExist)
        {
            PreventSleep(false);
            return progress;
        }
        PreventSleep(true);
        Clock.Hurry();
        var step = loadingQueue[0];
        // Taken out before it runs, so that a stub can put itself back at the head and a step may
        // clear the queue.
        loadingQueue.RemoveAt(0);
        try
        {
            step();
        }
        catch (Exception e)
        {
            Log.Error($"Loading failed: {e.Message} at\n{e.StackTrace}");
            // Catches what the step throws itself, including answers that come within its call; an
            // exception in a later answer does not pass through here. Pump stops after this, and
            // the steps left are not run.
            loadingState = LoadingState.Failed;
            PreventSleep(false);
            OnLoadFailed();
            return progress;
        }
        // With 22 steps at the start, InitPlayFab leaves 18 and gives 4/22, about 0.18. Its stub
        // leaves 18 again each time it goes back, so the value stands still while waiting. An
        // empty queue without Finished means the save failed to load; it would count as 22/22, so
        // the old value is kept.
        if (loadingQueue.Count > 0 || loadingState == LoadingState.Finished) progress = (startCount - loadingQueue.Count) / startCount;
        return progress;
    }

    private static void OnLoadFailed()
    {
        MessageBox.ShowErrorMessageBox(null, "ID_Text_LoadFailedError", static _ => SendMailAndQuit("Load failed."), "ID_Text_MsgBox_QuitButton");
        Analytics.SendEvent("LoadFailed");
    }

    private void WaitIf(bool working, Action stub)
    {
        if (working) loadingQueue.Insert(0, stub);
    }

    private bool WaitedFor(float seconds) => Clock.Time - timeStarted > seconds;

    private static void InitAppTracking() => Log.Info("Loading: InitAuxServices");

    private static void DisposeControllers()
    {
        Log.Info("Loading: DisposeControllers");
        TimeService.Leave();
        CurrentGameState.Dispose();
        TutorialController.Dispose();
        LogicControllersList.DisposeAll();
        AzureManager.Dispose();
        InputHelper.Release();
    }

    private static void InitFirebase()
    {
        Log.Info("Loading: InitFirebase");
        FirebaseChecker.Init();
    }

    private void InitPlayFab()
    {
        Log.Info("Loading: InitPlayFab");
        // The login is sent in either case, but only a start from the main scene waits for it.
        playfabInitInProgress = startedFromMainScene;
        timeStarted = Clock.Time;
        PlayfabController.Instance.OnPlayFabLoggedIn += OnPlayFabInitializationFinished;
        PlayfabController.Instance.Login();
    }

    private void InitPlayfabStub() => WaitIf(playfabInitInProgress, InitPlayfabStub);

    private void OnPlayFabInitializationFinished(bool result)
    {
        PlayfabController.Instance.OnPlayFabLoggedIn -= OnPlayFabInitializationFinished;
        // Lowered on failure, too, so the stub no longer holds the queue; a box that is open does.
        playfabInitInProgress = false;
        if (result) return;
        // No new try is offered for a banned account; the button writes a mail instead.
        if (PlayfabController.Instance.IsBanned)
        {
            MessageBox.ShowErrorMessageBox(null, "ID_Text_AccountBannedError", static _ => Mail.SendMailWithLogs("", "Account banned.", save: false),
                "ID_Text_MsgBox_SendMailButton");
            Analytics.SendEvent("Ban");
            return;
        }
        ServiceSilence.Tell(() =>
        {
            InitPlayFab();
            // With the flag down the stub may have run and gone, and without a new one the queue
            // would not wait for the second login. If it still stands at the head, another is not
            // needed.
            if (loadingQueue.FirstOrDefault() != InitPlayfabStub) loadingQueue.Insert(0, InitPlayfabStub);
        });
    }

    private void InitCGS()
    {
        Log.Info("Loading: InitCGS");
        cgsInitializationInProgress = true;
        // Loads without synchronising, since Sync is a step of its own, after the clock and the
        // device check.
        InstancesManager.PlayersManager.Load(startedFromMainScene, InThisRun<bool>(OnCGSLoaded), noSync: true);
    }

    private void InitCGSStub() => WaitIf(cgsInitializationInProgress, InitCGSStub);

    private void OnCGSLoaded(bool result)
    {
        cgsInitializationInProgress = false;
        if (!result) loadingQueue.Clear();  // the player has been told, and can only quit
    }

    private void InitTime()
    {
        Log.Info("Loading: InitTime");
        timeInitInProgress = true;
        TimeService.Init(startedFromMainScene, InThisRun<bool>(OnTimeInited));
    }

    private void InitTimeStub() => WaitIf(timeInitInProgress, InitTimeStub);

    private void OnTimeInited(bool result)
    {
        if (result)
        {
            timeInitInProgress = false;
            PlayFabSessionMonitor.Instance.Start();  // from now on the player may leave a question open for days
            return;
        }
        // The flag stays up here, so InitTimeStub goes on waiting until a repeated InitTime
        // succeeds.
        ServiceSilence.Tell(InitTime);
        Analytics.SendEvent("FailedToConnect");
    }

    private void CheckMultiLoginStub() => WaitIf(multiLoginCheckInProgress, CheckMultiLoginStub);

    private void InitGameController()
    {
        Log.Info("Loading: InitGameController");
        CheckUpdateStatus();
        // Needs the state that InitCGS has loaded. The corrections come in two stages around
        // InitStoryline: the first before the storyline is built on the save, the second once it
        // stands.
        var corrector = new SaveCorrector(CurrentGameState.Instance!);
        var game = GameController.Instance;
        corrector.Correct();
        game.InitStoryline();
        corrector.CorrectStageTwo();
        _ = PlayerController.Instance;
        MapController.Instance.Init();
        GuildsController.Instance.Init();
    }

    private void FetchUpdateFromStores()
    {
        Log.Info("Loading: FetchVersionsFromStores");
        if (!startedFromMainScene) return;
        updateFetchInProgress = true;
        timeStarted = Clock.Time;
        fetchHandle = UpdatesFetcher.FetchUpdateAvailability(InThisRun<bool>(OnUpdateAvailabilityFetched));
    }

    private void FetchUpdateStub()
    {
        if (updateFetchInProgress && WaitedFor(StorePatience))
        {
            // Answers in the store's place. That lowers the flag, so the WaitIf below lets the
            // queue go on in this same step.
            Log.Info("Fetching version timeout");
            OnUpdateAvailabilityFetched(false);
        }
        WaitIf(updateFetchInProgress, FetchUpdateStub);
    }

    private void OnUpdateAvailabilityFetched(bool available)
    {
        updateFetchInProgress = false;
        // After a timeout the true answer may still come; with the handle closed it counts for
        // nothing.
        GlobalHandles.CloseHandle(fetchHandle);
        UpdatesFetcher.OnFetched(available);
    }

    private void Sync()
    {
        if (InstancesManager.PlayersManager.SyncInProgress)
        {
            // In a start from the main scene the patience runs from FetchUpdateFromStores, which
            // set timeStarted last. Once it is used up, loading goes on without a sync of its own.
            WaitIf(!WaitedFor(SyncPatience), Sync);  // the game that was left still waits for its copy's answer, which tells nothing about this one
            return;
        }
        Log.Info("Loading: Sync");
        // The flag is not raised here, so without a connection SyncStub does not start to wait.
        if (!startedFromMainScene || !Extensions.CheckInternet()) return;
        syncInProgress = true;
        timeStarted = Clock.Time;
        PlayersManager.OnSaveWasSynced += OnSaveWasLoaded;
        InstancesManager.PlayersManager.Sync();
    }

    /// <summary>
    /// Waiting ends with the answer, after 40 seconds, or as soon as the player is asked which save
    /// to keep.
    /// </summary>
    private void SyncStub() => WaitIf(syncInProgress && !WaitedFor(SyncPatience) && !ReplaceSaveFromServerWithVersionsViewController.instance.Exists, SyncStub);

    /// <summary>
    /// The result is not looked at: after a failed sync the game goes on with the save it has.
    /// </summary>
    private void OnSaveWasLoaded(bool result)
    {
        PlayersManager.OnSaveWasSynced -= OnSaveWasLoaded;
        syncInProgress = false;
    }

    private void InitGamingServices()
    {
        Log.Info("Loading: InitGamingServices");
        if (!startedFromMainScene) return;
        gamingServicesInitializing = true;
        // No patience is set for this one, so the stub waits until the answer comes.
        GameServices.Init(InThisRun(() => gamingServicesInitializing = false));
    }

    private void InitGamingServicesStub() => WaitIf(gamingServicesInitializing, InitGamingServicesStub);

    private void InitCountry()
    {
        Log.Info("Loading: InitCountry");
        countryFetchInProgress = startedFromMainScene;
        timeStarted = Clock.Time;
        PlayfabController.Instance.GetLocation(InThisRun<string>(OnCountryFetched));
    }

    private void InitCountryStub()
    {
        if (countryFetchInProgress && WaitedFor(CountryPatience))
        {
            Log.Info("Country fetch timeout");
            // The request stays open, and a true answer that comes later in the same run still
            // replaces US.
            OnCountryFetched("US");
        }
        WaitIf(countryFetchInProgress, InitCountryStub);
    }

    private void OnCountryFetched(string code)
    {
        country = code;
        countryFetchInProgress = false;
        Log.Info($"Location: {code}");
    }

    private static void InitAdditionalManagers()
    {
        Log.Info("Loading: InitAdditionalManagers");
        _ = InstancesManager.PushManager;
        InstancesManager.AdsManager?.InitProviders();
    }

    private void FinishLoading()
    {
        Log.Info("Loading: End");
        PreventSleep(false);
        // This may run as the last step or through the event. Unhooked here, it is not run again
        // by each level that ends during play.
        LevelsManager.OnLevelEnding -= FinishLoading;
        loadingState = LoadingState.Finished;
        startedByReInit = false;
        // The state is complete from here on, so it may be written again.
        InstancesManager.ShouldSave = true;
        WarmUp.Finish(typeof(GameEntry).Assembly);
    }
}
