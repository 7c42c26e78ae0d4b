using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.StartUp;

namespace Larkmoor.Options;

public sealed class QuitGameWindowStarter() : WindowStarter<QuitGameWindowController>("Quit", "QuitWindow")
{
    /// <summary>Asks whether the player wants to leave; none when that could not be asked.</summary>
    public static QuitGameWindowController? CreateWindow()
    {
        var window = InstancesManager.WindowsManager.CreateWindow<QuitGameWindowController>(new QuitGameWindowStarter())?.View;
        window?.Show();
        return window;
    }
}

/// <summary>
/// Leaves the newest save and the account to the player's other devices, then ends the game. Until both have succeeded it offers to try again; closing
/// the program's window ends the game all the same, as the save on this device is written first.
/// </summary>
public sealed class QuitGameWindowController : LMViewController
{
    /// <summary>Seconds after which the services count as silent.</summary>
    private const float Patience = 45;

    private bool leaving;

    public void QuitGame()
    {
        if (leaving) return;
        leaving = true;
        InputHelper.ShowActivityView(this);
        Analytics.SendEvent("Quit");
        if (LarkmoorGameSettings.Loading || GameController.GameStage == GameController.GameStageType.StartUp) FreeAccount();
        else
        {
            InstancesManager.Save(false);
            InstancesManager.ShouldSave = false;  // what is uploaded now is the last word
            StartRoutine(Upload());
        }
    }

    /// <summary>Synchronises the save before the game ends. Where the player has to choose between two, the game does not end.</summary>
    private IEnumerator<Wait> Upload()
    {
        var (players, latest) = (InstancesManager.PlayersManager, Clock.RealTime + Patience);
        bool? sent = null;
        // One that runs already may have begun with an older save.
        while (players.SyncInProgress && !LarkmoorSyncAlgorithm.AsksPlayer && Clock.RealTime < latest) yield return Wait.NextFrame;
        PlayersManager.OnSaveWasSynced += Hear;
        if (!Extensions.CheckInternet() || players.SyncInProgress) sent = false;
        else players.Sync();
        while (sent is null && !LarkmoorSyncAlgorithm.AsksPlayer && Clock.RealTime < latest) yield return Wait.NextFrame;
        PlayersManager.OnSaveWasSynced -= Hear;
        InputHelper.HideActivityView(this);
        if (LarkmoorSyncAlgorithm.AsksPlayer)
        {
            InstancesManager.ShouldSave = true;
            Close();
        }
        else if (sent == true) FreeAccount();
        else TryAgain("ID_Text_MessageBox_SyncFailed", QuitGame);

        void Hear(bool result) => sent = result;
    }

    private void FreeAccount()
    {
        leaving = true;
        InputHelper.ShowActivityView(this);
        PlayfabController.Instance.ResetDeviceID(free =>
        {
            if (free)
            {
                InstancesManager.Quit();
                return;
            }
            InputHelper.HideActivityView(this);
            TryAgain("ID_Text_MultiLogin_DeathorizationFailed", FreeAccount);
        });
    }

    private void TryAgain(string message, Action action)
    {
        leaving = false;
        MessageBox.ShowErrorMessageBox(this, message, bag =>
        {
            bag.MessageBox.Close();
            action();
        }, "ID_Text_MessageBoxButton_TryAgain");
    }
}
