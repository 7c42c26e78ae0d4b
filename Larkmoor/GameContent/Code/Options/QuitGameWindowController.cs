using Larkmoor.BackEnd;

namespace Larkmoor.Options;

public sealed class QuitGameWindowStarter : IWindowStarter
{
    public string GetGroup() => "Quit";
    public string GetName() => "QuitWindow";
    public void SetupModels(ViewController view) { }

    /// <summary>Asks whether the player wants to leave; none when that could not be asked.</summary>
    public static QuitGameWindowController? CreateWindow()
    {
        var window = InstancesManager.WindowsManager.CreateWindow<QuitGameWindowController>(new QuitGameWindowStarter())?.View;
        window?.Show();
        return window;
    }
}

/// <summary>Leaves the newest save and the account to the player's other devices, then ends the game.</summary>
public sealed class QuitGameWindowController : LMViewController
{
    /// <summary>Seconds after which the game ends even if nobody has answered.</summary>
    private const float Patience = 10;

    private bool leaving;

    public void QuitGame()
    {
        if (leaving) return;
        leaving = true;
        InputHelper.ShowActivityView(this);
        StartRoutine(Leave(Clock.RealTime + Patience));
    }

    private IEnumerator<Wait> Leave(float latest)
    {
        var players = InstancesManager.PlayersManager;
        if (!LarkmoorGameSettings.Loading) InstancesManager.Save(true);
        while (players.SyncInProgress && Clock.RealTime < latest)
        {
            if (LarkmoorSyncAlgorithm.AsksPlayer)
            {
                InputHelper.HideActivityView(this);
                Close();
                yield break;
            }
            yield return Wait.NextFrame;
        }
        var free = false;
        PlayfabController.Instance.ResetDeviceID(_ => free = true);
        while (!free && Clock.RealTime < latest) yield return Wait.NextFrame;
        InstancesManager.Quit();
    }
}
