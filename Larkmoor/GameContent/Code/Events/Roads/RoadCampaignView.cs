/*
 * Runs the scene of the current road. Init takes the campaign from RoadCampaignOrchestra, numbers
 * the stones, celebrates a fresh win and then moves the camera; it has to run before a tap or a
 * new pass is handled. Level, pass and win flag live in the settings data shared with the
 * controller. A tap on a stone and the window's play button both end in OnLevelButtonClick, where
 * the controller prepares the level before its window opens. DeInit and WhenDestroyed detach the
 * view from the window's closing and from the camera.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Map;
using Larkmoor.Models;
using Larkmoor.Tutorials;

namespace Larkmoor.Events;

/// <summary>The landscape of a road: numbered stones, presents beside them, and a marker that hops on after each win.</summary>
public sealed class RoadCampaignView : MonoBehaviourEx
{
    private const float HopSeconds = 0.75f, SweepSeconds = 2, BreakSeconds = 0.5f, VipSeconds = 1;

    /// <summary>Stands on the level to be played, and on the one that was just won.</summary>
    public SceneObject? levelSelection, levelComplete;

    /// <summary>Speaks once the road has been seen.</summary>
    public TutorialTarget? tutorial;

    private readonly List<RoadLevelButton> levelButtons = [];
    private RoadCampaignModel settingsModel = null!;
    private RoadCampaignController controller = null!;
    private RoadViewController roadWindow = null!;
    private Tween? sweepEnds;
    private bool sweeping;

    private RoadSettingsData Data => settingsModel.RoadSettingsData;
    private List<RoadLocationSettings> Levels => settingsModel.RoadLocationSettings;

    public void Init(RoadViewController window)
    {
        roadWindow = window;
        roadWindow.Show();
        roadWindow.OnWindowClosed += Leave;
        roadWindow.OnPlayButtonClicked += StartCurrentLevel;
        DropController.Instance.Init(SceneObject);
        InstancesManager.WindowsManager.CaptureInitialWindowsCount();
        SceneObject.AllBelow(levelButtons, inactive: true);
        // The order in which the stones are found is their order on the road. Init lights one for
        // each level, so with 12 levels and 15 stones the last 3 stay hidden; fewer stones than
        // levels would run out of range.
        foreach (var button in levelButtons) button.SceneObject.Active = false;
        // Needs a campaign. The orchestra changes it only while the stage is Map, so a season that
        // ends meanwhile does not take it away.
        controller = RoadCampaignOrchestra.Instance.currentCampaign!;
        settingsModel = controller.RoadSettings;
        for (var i = 0; i < Levels.Count; i++) levelButtons[i].Init(this, i, Levels[i]);
        levelSelection!.Active = false;
        levelComplete?.Active = false;
        // Without a running season the stones stand there, but there is no marker, prize or camera
        // move.
        if (!Data.IsActive) return;
        if (controller.LastGameWasWin && Data.Level > 0) Celebrate();
        else ShowLevelSelection();
        if (Data is { IsVip: true, IsVipCollected: false }) OnBuyVip();
        if (CameraZoomer.Instance is { Initialized: true }) ScrollCameraToShow();
        else CameraZoomer.OnZoomInitializationComplete += OnZoomReady;
    }

    private static void Leave(ViewController window) => GameController.GoToStage(GameController.GameStageType.Map, "");

    private void OnZoomReady(bool restored)
    {
        // The event is static and outlives the scene, so the handler takes itself off after one
        // call.
        CameraZoomer.OnZoomInitializationComplete -= OnZoomReady;
        ScrollCameraToShow();
    }

    /// <summary>The marker hops on, and the present of the level that was won opens.</summary>
    private void Celebrate()
    {
        // Win has already raised Level: after the third stone it is 3, the stone just won is index
        // 2 and the next one index 3.
        var won = levelButtons[Data.Level - 1];
        Place(levelSelection!, won);
        won.ShowJustCompleteAnimationForPrevLevel(HopSeconds);
        if (!controller.IsFinished) levelButtons[Data.Level].ShowJustCompleteAnimationForCurrentLevel(HopSeconds);
        // The marker rests for 0.375 s and moves for 0.375 s, so it lands at 0.75 s, just as the
        // stones change their state.
        Tweens.AfterSeconds(SceneObject, HopSeconds / 2, () =>
        {
            if (controller.IsFinished) return;
            var next = levelButtons[Data.Level].Transform.LocalPosition;
            Tweens.MoveLocal(levelSelection!, next.Z(levelSelection!.Transform.LocalPosition.Z), HopSeconds / 2).Ease(Easing.InOutSine);
        });
        Tweens.AfterSeconds(SceneObject, HopSeconds, () =>
        {
            if (levelComplete is not null) Place(levelComplete, won);
            ShowLevelSelection();
        });
        // Until the win flag falls, each visit celebrates the same level again. With a prize
        // ShowRewards sees to it, at once or at the tap; without one there is nothing to wait for.
        if (Levels[Data.Level - 1].Reward.ItemName != InventoryModel.Item.None) won.ShowRewards();
        else controller.LastGameWasWin = false;
    }

    private static void Place(SceneObject marker, RoadLevelButton button)
    {
        // The marker keeps its own Z, and with it its depth before or behind the stones.
        marker.Transform.LocalPosition = button.Transform.LocalPosition.Z(marker.Transform.LocalPosition.Z);
        marker.Active = true;
    }

    public void ShowLevelSelection()
    {
        if (controller.IsFinished) levelSelection!.Active = false;
        else Place(levelSelection!, levelButtons[Data.Level]);
    }

    /// <summary>Moves the view to where the player is; over a new road slowly, from its goal to its start, until the player touches something.</summary>
    public void ScrollCameraToShow()
    {
        var zoomer = CameraZoomer.Instance!;
        // On a finished road of 12 levels Level is 12, so the view goes to the last stone, index
        // 11.
        var here = levelButtons[Math.Min(Data.Level, Levels.Count - 1)];
        // The slow sweep is for a player who comes from the map and has won nothing yet; otherwise
        // the camera jumps.
        if (InstancesManager.LevelsManager?.PrevLevel?.name != "Map" || Data.Level != 0) zoomer.ZoomOutInPoint(PointOf(here), 0, 0);
        else
        {
            zoomer.ZoomOutInPoint(PointOf(levelButtons[Levels.Count - 1]), 0, 0);
            sweeping = true;
            // Input and battery are given back in CompleteMoveToCenter, once the camera has
            // arrived.
            InputHelper.SwitchOFF(this);
            InstancesManager.BatteryManager.AcquireResources();
            // The camera's picture has to be there before the way is measured.
            Tweens.AfterFrames(SceneObject, 1, () => EndAfter(zoomer.ZoomOutInPoint(PointOf(levelButtons[0]), 0, SweepSeconds)));
        }
        DropController.Instance.ShowDropsWithInit();
    }

    private static Vector2 PointOf(RoadLevelButton button) => InstancesManager.SceneLayersManager.SceneCamera!.WorldToScreen(button.Transform.Position).ToVector2();
    private void EndAfter(float seconds) => sweepEnds = Tweens.AfterSeconds(SceneObject, seconds, CompleteMoveToCenter);

    protected override void EachFrame()
    {
        // sweepEnds is null until the sweep has been measured, one frame after it was asked for.
        // The first touch clears sweeping, so a second one cannot restart the short move.
        if (!sweeping || sweepEnds is null || !InstancesManager.InputManager.IsTouchDown()) return;
        sweeping = false;
        Tweens.Cancel(sweepEnds.Id);
        EndAfter(CameraZoomer.Instance!.ZoomOutInPoint(PointOf(levelButtons[0]), 0, BreakSeconds));
    }

    private void CompleteMoveToCenter()
    {
        (sweeping, sweepEnds) = (false, null);
        InputHelper.SwitchON(this);
        InstancesManager.BatteryManager.ReleaseResources();
        if (tutorial?.Tutorial is { } stage) tutorial.Launch(stage);
    }

    public void StartCurrentLevel() => OnLevelButtonClick(Data.Level);

    public void OnLevelButtonClick(int num)
    {
        // TryToEnterLevel comes last because it opens the heart's card when there is no heart; a
        // wrong stone or a finished road must not get that far.
        if (num != Data.Level || controller.IsFinished || !controller.TryToEnterLevel(roadWindow)) return;
        // Has to come before FindMonster, as it creates the monster if none is alive.
        controller.SetCurrentLocationLevel();
        var level = Levels[num];
        if (level.Type == RoadLocationSettings.GameType.Monster)
        {
            if (controller.FindMonster(level.MonsterPath) is { } state && CurrentGameState.Instance.GetModel<NPCModel>(level.MonsterPath) is { } monster) Monster.ShowMonsterWindow(monster, state);
        }
        else if (CurrentGameState.Instance.GetModel<LocationModel>(level.Task.LocationPath) is { } location)
            HOPreviewWindowController.ShowPreviewWindow(MapController.FindSectorModelContainingLocation(level.Task.LocationPath), location);
    }

    /// <summary>Gives what the new pass would have paid so far, and shows it in a moment.</summary>
    public void OnBuyVip()
    {
        foreach (var button in levelButtons) button.UnlockVip();
        // Taken now, not in the delayed step: a tap in between clears the win flag and raises
        // Passed. With Level 4 and a prize still waiting, Passed is 3, so stones 0 to 2 are paid
        // here and the fourth by its own tap.
        var (passed, rewards) = (controller.Passed, controller.GetRewardsForPass());
        Tweens.AfterSeconds(SceneObject, VipSeconds, () =>
        {
            if (rewards.Count == 0) return;
            // The rewards were given above; the window only shows them.
            InstancesManager.WindowsManager.CreateWindow(new BoughtWindowStarter(rewards, ResourceAnalytics.ItemType.RoadReward, noDrop: true, onlyShow: true))?.View?.Show();
            for (var i = 0; i < passed; i++) levelButtons[i].HideReward();
        });
    }

    /// <summary>The scene is being left: its window closes without leading anywhere.</summary>
    public void DeInit()
    {
        if (roadWindow is not null) roadWindow.OnWindowClosed -= Leave;
    }

    protected override void WhenDestroyed()
    {
        DeInit();
        CameraZoomer.OnZoomInitializationComplete -= OnZoomReady;
        // A pending end means that CompleteMoveToCenter has not run, so input and battery are
        // given back here.
        if (sweepEnds is not null)
        {
            InputHelper.SwitchON(this);
            InstancesManager.BatteryManager.ReleaseResources();
        }
        base.WhenDestroyed();
    }
}
