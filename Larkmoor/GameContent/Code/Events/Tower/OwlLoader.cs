/*
 * Opens the tower as a stage of its own, in which the window takes the place of a landscape.
 * LoadScene creates and shows the window itself and then starts the base class's wait for the
 * scene. The game is saved when the level ends, and the window closes after the base clean-up.
 */
using Larkmoor.Economy;
using Larkmoor.HiddenObject;

namespace Larkmoor.Events;

/// <summary>The tower's scene: its window is all there is to see.</summary>
public sealed class OwlLoader : LocationLoader
{
    private ViewController? mainView;

    protected override void WhenStarted()
    {
        InstancesManager.BatteryManager.CurProfile = BatteryManager.EnergyProfiles.Normal;
        GameController.GameStage = GameController.GameStageType.Owl;
        base.WhenStarted();
    }

    protected override void LoadScene()
    {
        mainView = InstancesManager.WindowsManager.CreateWindow(new OwlWindowStarter())?.View;
        if (mainView is null) HOController.Instance.GiveUp("There is no window for the tower");
        mainView?.Show();
        StartRoutine(WaitForScene());
    }

    protected override void OnLevelEnding() => InstancesManager.Save(true);

    protected override IEnumerator<Wait> OnCleanUp()
    {
        yield return Wait.For(StartRoutine(base.OnCleanUp()));
        // Null if the window could not be created.
        mainView?.Close();
    }
}
