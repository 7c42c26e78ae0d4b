/*
 * Answers the engine's start-up hooks and turns trouble with the save into message boxes.
 * OnCoreInit notes how the game was begun in startedFromMainScene and startedByReInit, and
 * OnBaseInit reads both, so it has to come second. The first flag decides whether the StartUp
 * scene is loaded or the queue is drained on the spot; the second, whether the lasting handlers
 * are hooked up. The quit buttons of the boxes end in QuitWithoutSaving.
 */
using Larkmoor.BackEnd;
using Larkmoor.Models;
using Larkmoor.Options;
using Larkmoor.Social;
using Larkmoor.Tutorials;

namespace Larkmoor.StartUp;

/// <summary>
/// Drives the game's start. This part answers the root's hooks and watches over the save for the whole run; the other one holds the loading queue.
/// </summary>
public sealed partial class LarkmoorGameSettings : Settings
{
    public static readonly string ID_HO_Prefix = "ID_Text_HO_Item_";

    private const int SystemSleep = -2;
    private static readonly Orientation[] uprights = [Orientation.Portrait, Orientation.PortraitUpsideDown];

    /// <summary>The boxes that tell of a failed save; one of each is enough, however often the game saves meanwhile.</summary>
    private static MessageBoxViewController? saveInUse, diskTrouble;

    /// <summary>
    /// False when the game was begun in some other scene. The loading steps then skip much of their
    /// network work or do not wait for it.
    /// </summary>
    private bool startedFromMainScene;

    /// <summary>The main scene was loaded again; cleared when loading ends.</summary>
    private bool startedByReInit;

    public LarkmoorGameSettings()
    {
        productName = "Larkmoor";
        useSharedWebStorage = blockOrientation = useNotifications = true;
        // The field is static, so a new settings object has to empty what an earlier one fetched.
        country = "";
    }

    public static void PreventSleep(bool prevent) => Screen.SleepTimeout = prevent ? Screen.NeverSleep : SystemSleep;

    /// <summary>Does nothing, since frame rates are left to the battery manager.</summary>
    public override void ApplyDefaults() { }

    public override string GetUniqueUserID() => PlayfabController.Instance.playFabID;
    public override CurrentGameState GetCGS() => new LarkmoorCGS();

    /// <summary>
    /// Null when no asset lies at the window's path. Otherwise the view comes from a copy, not from
    /// the loaded template.
    /// </summary>
    public override LoadingViewController? GetLoadingScreen()
    {
        var path = InstancesManager.WindowsManager.GetWindowPrefabPath(new LoadingWindowStarter(), false, false);
        return Assets.Load<SceneObject>(path) is { } template ? SceneObject.Copy(template).GetBelow<LoadingViewController>(inactive: true) : null;
    }

    public override string GetDebugData() =>
        base.GetDebugData() + (TutorialController.GetActive() is { } target ? $"\nTutorial: {target.Name}" : "");

    public override void SetupLockedOrientation()
    {
        // Screens of 4:3 may turn to both landscape sides, wide ones with a notch to the left one
        // alone. On other screens the method has returned by then, and the rotations stay as they
        // were.
        var both = Extensions.IsScreen43();
        if (!both && !Extensions.IsWideScreenWithNotch()) return;
        Allow(Orientation.LandscapeLeft, true);
        Allow(Orientation.LandscapeRight, both);
        foreach (var upright in uprights) Allow(upright, false);

        // Rotations counts from 0 and the sides from 1, so a side of value 1 is found at index 0.
        static void Allow(Orientation side, bool allowed) => Screen.Rotations[(int)side - 1] = allowed;
    }

    public override void OnCoreInit(bool fromMainScene, bool reInit)
    {
        Log.Info($"Starting Larkmoor v{App.Version}");
        Log.Info($"System Memory:{Device.MemoryMb}");
        DynamicResourcesManager.ReleaseFrameCount = 10;
        Log.Info($"Screen: {Screen.Width}x{Screen.Height}, Platform: {Platformer.CurRetinaType}");
        Log.Info($"Safe area: {Screen.SafeArea}");
        startedByReInit = reInit;
        startedFromMainScene = fromMainScene;
        if (!fromMainScene)
        {
            InstancesManager.BaseInit();
            return;
        }
        loadingQueue.Clear();
        // From the main scene the base waits for OnStart. Begin unhooks itself first, so a later
        // OnStart does not initialise a second time.
        InstancesManager.OnStart += Begin;

        static void Begin()
        {
            InstancesManager.OnStart -= Begin;
            InstancesManager.BaseInit();
        }
    }

    /// <summary>
    /// The tuple is thrown away; what counts is that the four properties are read, in this order.
    /// </summary>
    public override void OnFullInit() => _ = (InstancesManager.AchievementsManager, InstancesManager.SocialManager, InstancesManager.AdsManager, InstancesManager.PushManager);

    public override void OnBaseInit()
    {
        loadingState = LoadingState.Initializing;
        // These handlers last for the whole run, and some are lambdas that cannot be unhooked.
        // Hooking them up again after a reload would make each event count twice.
        if (!startedByReInit)
        {
            InstancesManager.LocalizationInit();
            CrashReports.Start(static report =>
            {
                // The id is added to a report only while someone is logged in.
                if (PlayfabController.IsExists && PlayfabController.Instance.Logged) report["PlayFabID"] = PlayfabController.Instance.playFabID;
            });
            PlayersManager.OnDiskFull += OnDiskFull;
            PlayersManager.OnSaveInUse += OnSaveInUse;
            PlayersManager.OnSaveLoadedFromDisk += OnSaveLoadedFromDisk;
            PlayersManager.OnBackupLoadedFromDisk += LarkmoorSyncAlgorithm.OnBackupLoaded;
            PlayersManager.OnNewSaveWasCreated += LarkmoorSyncAlgorithm.ClearServerSaveTime;
            InstancesManager.OnLowMemory += static () => Analytics.SendEvent("LowMemory");
            InstancesManager.OnNetworkStatusChanged += OnNetworkStatusChanged;
            InstancesManager.OnPause += OnPause;
        }
        if (startedFromMainScene)
        {
            InstancesManager.ExecuteCoroutine(GoToStartUp());
            return;
        }
        // Drains the queue within this call instead of a step a frame. A stub whose flag stayed
        // set would be run over and over here, so the answers waited for have to come at once.
        // StartLoading has also hooked up Pump, which finds loading over at the next update and
        // unhooks itself.
        StartLoading();
        while (loadingState == LoadingState.Loading && loadingQueue.Count > 0) ProcessLoadQueue();
        // The game has begun in this scene instead of changing to it, which would have begun its music.
        if (InstancesManager.LevelsManager is { CurLevel: { } level } levels)
            InstancesManager.AudioManager?.SwitchPlaylistToCurrentLevel(level.id, levels.useFading, levels.fadingTime);
    }

    private static IEnumerator<Wait> GoToStartUp()
    {
        while (LevelsManager.IsLevelLoading) yield return Wait.FrameEnd;
        if (InstancesManager.LevelsManager is not { } levels) yield break;
        // Has to be set before GoByWay, which starts the change of scene.
        levels.useFading = false;
        levels.GoByWay("StartUp");
    }

    private static void OnSaveLoadedFromDisk(bool result)
    {
        if (result) return;
        // A save from a later version is not corrupted: the player gets a different message, and
        // neither the mail nor the SaveCorrupted event follows.
        if (InstancesManager.PlayersManager.SaveData is { SaveIsNewer: true })
        {
            ServiceSilence.TellOfLaterVersion();
            return;
        }
        MessageBox.ShowErrorMessageBox(null, "ID_Text_SaveCorruptedError", static _ => SendMailAndQuit("Save corrupted."), "ID_Text_MsgBox_QuitButton");
        Analytics.SendEvent("SaveCorrupted");
    }

    private static void OnDiskFull()
    {
        if (diskTrouble.Exists) return;
        // A protected folder gets a text of its own; whatever else FindTrouble reports is told as
        // a full disk.
        var id = Files.FindTrouble(App.PersistentFolder) == DiskTrouble.Protected ? "ID_Text_DiskProtectedError" : "ID_Text_DiskFullError";
        diskTrouble = MessageBox.ShowMessageBox(null, new MessageBoxViewController.MessageBoxInformation(id, static _ => QuitWithoutSaving(), "ID_Text_MsgBox_QuitButton", MessageBoxViewController.BackButtonActionSource.None)
        {
            Words = [App.PersistentFolder],
            IsTopMost = true,
            IgnoreTimeScale = true,
        });
        Analytics.SendEvent("DiskFull");
    }

    private static void OnSaveInUse(Action again)
    {
        if (saveInUse.Exists) return;
        saveInUse = MessageBox.ShowErrorMessageBox(null, "ID_Text_SaveInUseError", bag =>
        {
            // Forgotten before the next try, since again() may fail at once and raise the event
            // anew. Were the old box still noted here, that second failure could go untold.
            saveInUse = null;
            bag.MessageBox.Close();
            again();
        }, "ID_Text_MessageBoxButton_TryAgain");
    }

    private static void SendMailAndQuit(string note)
    {
        Mail.SendMailWithLogs("", note, save: false);
        QuitWithoutSaving();
    }

    private static void QuitWithoutSaving()
    {
        // Has to come before Quit, so that the game is left with saving switched off and the file
        // on disk is not overwritten.
        InstancesManager.ShouldSave = false;
        InstancesManager.Quit();
    }
}
