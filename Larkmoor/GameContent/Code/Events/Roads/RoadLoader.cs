/*
 * Runs the scene of the road campaign that is current and puts its window over it. The campaign's
 * settings name the landscape, and the window is preloaded before it is needed. Once the base
 * class has built the scene, the window is created and given to the scene's RoadCampaignView. At
 * the end of the level that view is released and the game saved, and the window goes after the
 * base clean-up.
 */
using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Map;

namespace Larkmoor.Events;

/// <summary>In the scene of the roads: brings the landscape of the road that is on, and its window over it.</summary>
public sealed class RoadLoader : LocationLoader
{
    private static readonly RoadWindowStarter window = new();

    private ViewController? mainView;

    protected override void WhenStarted()
    {
        InstancesManager.BatteryManager.CurProfile = BatteryManager.EnergyProfiles.Normal;
        GameController.GameStage = GameController.GameStageType.RoadCampaign;
        base.WhenStarted();
    }

    protected override string GetAssetName() => RoadCampaignOrchestra.Instance.currentCampaign?.RoadSettings.ScenePrefabName ?? "";

    protected override IEnumerator<Wait> Prepare()
    {
        InstancesManager.WindowsManager.PreloadWindow(window);
        yield return Wait.NextFrame;
    }

    protected override IEnumerator<Wait> InitScene()
    {
        yield return Wait.For(StartRoutine(base.InitScene()));
        mainView = InstancesManager.WindowsManager.CreateWindow(window)?.View;
        // Both the window and the scene's view must be there: if either is missing, nothing is
        // initialised and the loader gives up.
        if (mainView is RoadViewController road && SceneInstance?.Get<RoadCampaignView>() is { } view) view.Init(road);
        else HOController.Instance.GiveUp($"There is no window for the road '{GetAssetName()}'");
    }

    protected override void OnLevelEnding()
    {
        SceneInstance?.Get<RoadCampaignView>()?.DeInit();
        InstancesManager.Save(false);
    }

    protected override IEnumerator<Wait> OnCleanUp()
    {
        yield return Wait.For(StartRoutine(base.OnCleanUp()));
        // Still null when the clean-up comes before InitScene has created the window.
        mainView?.Close();
    }
}
