using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.Tutorials;

namespace Larkmoor.HiddenObject;

/// <summary>Answers what a hidden-object round plays, and knows the room that is open.</summary>
public sealed class HOController : BaseLogicController
{
    private const int defaultMaxObjectsCount = 4;

    private static HOController? instance;

    /// <summary>-1 until it is worked out.</summary>
    private int howMuchObjectsArePlaying = -1;

    public static HOController Instance => instance ??= new HOController();
    public static bool IsExist => instance is not null;

    /// <summary>The open room; none outside of a round.</summary>
    public HOGameActivator? HOActivator { get; set; }
    public HOSettingsModel HOSettings { get; set; } = UniversalController.Instance.HOSettings;
    public LocationModel? LocationModel => UniversalController.Instance.CurrentLocationModel;
    public HOData? HOCurrentData => LocationModel?.HOData;

    public float HowMuchObjectsUsedFromPrevGames => HOSettings.HowMuchObjectsUsedFromPrevGames;

    /// <summary>How many things a room shows besides those that are played. Quests can set it for a location.</summary>
    public int HowMuchUnActiveObjectsAreUsedInGame =>
        HOCurrentData is { InActiveObjectsInScene: not -1 and var own } ? own : HOSettings.HowMuchUnActiveObjectsAreUsedInGame;

    /// <summary>How many things the round plays.</summary>
    public int HowMuchObjectsArePlaying
    {
        get
        {
            if (howMuchObjectsArePlaying >= 0) return howMuchObjectsArePlaying;
            var count = TutorialController.IsTutorialLevel ? TargetTutorial8.ObjectsCount : CountByStars();
            if (HOActivator is { } activator) count = Math.Min(count, activator.HOVisualObjects.Count);
            if (Plays(SceneAndGUIModifier.SceneModifier.HOMorphGame) || Plays(SceneAndGUIModifier.SceneModifier.HOPairGame)) count -= count % 2;
            return howMuchObjectsArePlaying = count;
        }
    }

    /// <summary>How many of them can be found at the same time.</summary>
    public int HowMuchObjectsAreActive
    {
        get
        {
            if (HOActivator is not { } activator) return 0;
            var playing = HowMuchObjectsArePlaying;
            if (IsOneWord) return 1;
            if (Plays(SceneAndGUIModifier.SceneModifier.HODiffGame)) return playing;
            var left = activator.HOVisualObjects.Count;
            if (Plays(SceneAndGUIModifier.SceneModifier.HOMorphGame)) return Math.Min(2, left);
            var most = Math.Min(playing, defaultMaxObjectsCount);
            return Math.Min(Plays(SceneAndGUIModifier.SceneModifier.HOPairGame) ? 2 * most : most, left);
        }
    }

    /// <summary>The list shows one thing at a time.</summary>
    public static bool IsOneWord => Mode is { } mode &&
        (mode.GUIModifiers.Contains(SceneAndGUIModifier.GUIModifier.TextOneWord) || mode.GUIModifiers.Contains(SceneAndGUIModifier.GUIModifier.PictureOneWord));

    public static TextOneWordSettings OneWordSettings => CurrentGameState.Instance.GetModel<TextOneWordSettings>(TextOneWordSettings.Path)!;

    /// <summary>Whether the current round's mode changes the scene in this way.</summary>
    public static bool Plays(SceneAndGUIModifier.SceneModifier modifier) => Mode?.SceneModifiers.Contains(modifier) is true;

    /// <summary>The running round's own mode, since a season may give its place another one meanwhile; outside of a round, that of the next.</summary>
    private static SceneAndGUIModifier? Mode => instance?.HOActivator?.HOGame?.Mode ?? UniversalController.Instance.HOSceneAndGUIModifier;

    /// <summary>How many things the mounted location asks for, as far as that is known outside its room.</summary>
    public static int CountByStars()
    {
        var level = UniversalController.Instance.GetCurrentSkillLevel();
        if (!IsOneWord) return level.ItemsCount;
        var counts = OneWordSettings.ItemsCountForOneWordPerStarsNum;
        return counts[Math.Min(level.Stars, counts.Count - 1)];
    }

    public void ResetHowMuchObjectsArePlaying() => howMuchObjectsArePlaying = -1;

    /// <summary>How often the current location has been completed.</summary>
    public int GetHOCompletedCount() => LocationModel is { } location ? UniversalController.Instance.HOStatistics.GetHOCompletionCount(location.GetFullPath()).Total : 0;

    /// <summary>The place of a thing in the list.</summary>
    public UIWidget? GetControlByObject(HOObject thing) => HOActivator?.HOGame?.HOPanelViewController?.View?.FindControlByIndex(thing);

    /// <summary>Whether the player may double a round's reward by watching a video.</summary>
    public static bool IsDoubleRewardAvailable() =>
        GameController.Instance.AdsSettings is { } ads && PlayerController.Instance.PlayerInfo.Level >= ads.HODoubleRewardsMinLevel;
    public static bool IsDoubleRewardReady() => IsDoubleRewardAvailable() && AdsManager.IsVideoAdsAvailable;

    /// <summary>Goes to the current location.</summary>
    public bool LaunchScene(bool tutorial)
    {
        if (LocationModel is not null) return GameController.GoToStage(tutorial ? GameController.GameStageType.Tutorial : GameController.GameStageType.HO, "");
        Log.Warn("CurrentLocationModel is null");
        return false;
    }

    /// <summary>Begins the round when its room has loaded.</summary>
    public void InitGameActivator(HOGameActivator activator)
    {
        ResetHowMuchObjectsArePlaying();
        HOActivator = activator;
        activator.CreateGame(UniversalController.Instance.HOSceneAndGUIModifier ?? HOConstructor.CreateClassicGame().SceneAndGUIModifiers);
    }

    public void DeInitGameActivator() => HOActivator = null;

    /// <summary>Leaves a place where nothing can be played: the player gets back what that cost, and is told so on the map.</summary>
    public void GiveUp(string reason)
    {
        Log.Error(reason);
        InstancesManager.ExecuteCoroutine(Leave());

        static IEnumerator<Wait> Leave()
        {
            while (LevelsManager.IsLevelLoading) yield return Wait.NextFrame;
            UniversalController.Instance.ExitToMap(restoreEnergy: UniversalController.Instance.HasLaunched);
            while (LevelsManager.IsLevelLoading) yield return Wait.NextFrame;
            MessageBox.ShowMessageBox(null, "ID_Text_MessageLocationIsClosed");
        }
    }

    protected override void InternalDispose() => instance = null;
}
