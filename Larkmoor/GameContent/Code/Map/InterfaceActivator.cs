using Larkmoor.Avatars;
using Larkmoor.BackEnd;
using Larkmoor.Cottage;
using Larkmoor.Economy;
using Larkmoor.Events;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Social;
using Larkmoor.Tutorials;

namespace Larkmoor.Map;

/// <summary>Brings the town to life: the player's state first, then its people and stories, its interface, and what was earned elsewhere.</summary>
public sealed class InterfaceActivator : MonoBehaviourEx
{
    /// <summary>Present in the town only.</summary>
    public static InterfaceActivator? instance { get; private set; }

    /// <summary>Whether windows greet the player one after another.</summary>
    public static bool WindowSequenceStarted { get; private set; }

    public static event Action<bool>? OnWindowsSequenceEnded;

    private const float LongestWait = 10;

    /// <summary>The player's face can wait until the town has opened and the host knows who plays.</summary>
    private const float PublishDelay = 5;

    private MainInterfaceViewController? mainInterface;
    private AchievementsVisualization? achievements;
    private Routine? greeting;
    private bool watchingPause;

    /// <summary>Takes the player's pictures. Meanwhile the cover lies over the town.</summary>
    public AvatarCameraShot? avatarMaker { get; private set; }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        instance = this;
        GameController.GameStage = GameController.GameStageType.Map;
        GameController.Instance.Init();
        PlayerController.Instance.Init();
    }

    protected override void WhenStarted()
    {
        InstancesManager.BatteryManager.CurProfile = BatteryManager.EnergyProfiles.Normal;
        ViewController.PreloadResources();
        achievements = SceneObject.Add<AchievementsVisualization>();
        NPCGenerator.Instance.Init();
        GameController.Instance.InitQuests();
        NPCGenerator.Instance.CheckSummon();
        PlayerRoomController.Instance.Init();
        RoadCampaignOrchestra.Instance.InitCurrentCampaign();
        mainInterface = InstancesManager.WindowsManager.CreateWindow<MainInterfaceViewController>(new MainInterfaceWindowStarter())?.View;
        mainInterface?.Show();
        DropController.Instance.Init(SceneObject);
        InstancesManager.WindowsManager.CaptureInitialWindowsCount();  // after the drops, which are a window, too
        SmartOffersController.Instance.Init();
        LessonBook.Open();  // the first lesson is about the player's name
        FirebaseChecker.FetchData();
        // Or the first place that is chosen opens late. This frame has enough to do, and the cover still lies over the next one.
        Tweens.AfterFrames(SceneObject, 1, static () => InstancesManager.WindowsManager.PreloadWindow(new HOPreviewWindowStarter()));
        if (!AvatarPictures.ArePublished(PlayerController.Instance.PlayerInfo)) CallLater(static () => AvatarsController.Instance.SaveAvatar(), PublishDelay);
        if (PlayerController.Instance.IsAvatarWasChosen() && PlayerController.Instance.IsAvatarsShouldBeUpdated()) MakeAvatars();
        else Tweens.AfterFrames(SceneObject, 2, () => StartWindowsSequence(false));  // the first window shows the town behind it, which has to be drawn for that
    }

    private void MakeAvatars()
    {
        LevelsManager.OnLevelLoadedBlocking += KeepCover;
        avatarMaker = AvatarCameraShot.InstanceCameraShot();
        if (avatarMaker is null)
        {
            OnAvatarMade(null);
            return;
        }
        InstancesManager.SceneLayersManager.ReorderLayers();
        avatarMaker.OnAvatarMade += OnAvatarMade;
        CallLater(GiveUpOnAvatars, LongestWait);
        avatarMaker.MakeAvatars();
    }

    private static void KeepCover(LevelsManager.Level level) { }

    /// <summary>Opens the town without new pictures of the player's figure, since they take too long.</summary>
    private void GiveUpOnAvatars()
    {
        if (avatarMaker is not null) OnAvatarMade(avatarMaker);
    }

    private void OnAvatarMade(AvatarCameraShot? rig)
    {
        LevelsManager.OnLevelLoadedBlocking -= KeepCover;
        avatarMaker = null;
        if (rig.Exists)
        {
            rig.OnAvatarMade -= OnAvatarMade;
            rig.SceneObject.DestroyLater();
        }
        mainInterface?.ShowAvatar();
        StartWindowsSequence(false);
    }

    protected override void WhenDestroyed()
    {
        InstancesManager.OnPause -= OnPause;
        LevelsManager.OnLevelLoadedBlocking -= KeepCover;
        if (instance == this)
        {
            instance = null;
            WindowSequenceStarted = false;  // or the next visit would wait for this one's windows
        }
        base.WhenDestroyed();
    }

    public void StartWindowsSequence(bool fromPause)
    {
        if (WindowSequenceStarted) return;
        WindowSequenceStarted = true;
        StartUpWindowsSequence.StartSequence(fromPause ? EndAfterPause : EndAfterEntry, () => instance == this);
    }

    private void EndAfterEntry()
    {
        mainInterface?.InitLists();
        DropController.Instance.ShowDropsWithInit();
        Tweens.AfterFrames(SceneObject, 1, TutorialController.ExecuteCurrent);
        WindowSequenceStarted = false;
        Guard.Each(OnWindowsSequenceEnded, false);
        if (!watchingPause)
        {
            watchingPause = true;
            InstancesManager.OnPause += OnPause;
        }
        if (MapController.ItemToFind is null) mainInterface?.ShowQuestWindows();  // who comes to look for something is led there
        achievements?.ShowMissedAchievements();
        InstancesManager.Settings.ResetUpdateStatus();
    }

    private static void EndAfterPause()
    {
        WindowSequenceStarted = false;
        Guard.Each(OnWindowsSequenceEnded, true);
    }

    private void OnPause(bool pause)
    {
        greeting?.Stop();
        if (!pause) greeting = StartRoutine(TimeService.WhenSet(() => StartWindowsSequence(true)));  // it may be another day
    }
}
