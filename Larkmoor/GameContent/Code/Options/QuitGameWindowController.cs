using Larkmoor.BackEnd;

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
/// Leaves the newest save and the account to the player's other devices, then ends the game. Until both have succeeded it offers to try again. Closing
/// the program's window does the same unseen, and ends the game in any case: the save on this device is written first.
/// </summary>
public sealed class QuitGameWindowController : LMViewController
{
    private bool leaving;

    public void QuitGame()
    {
        if (leaving) return;
        leaving = true;
        InputHelper.ShowActivityView(this);
        Analytics.SendEvent("Quit");
        if (!LastUpload.IsNeeded) FreeAccount();
        else
        {
            InstancesManager.Save(false);
            InstancesManager.ShouldSave = false;  // what is uploaded now is the last word
            StartRoutine(LastUpload.Send(LastUpload.Patience, OnUploaded));
        }
    }

    /// <summary>Where the player has to choose between two saves, the game does not end.</summary>
    private void OnUploaded(bool sent)
    {
        InputHelper.HideActivityView(this);
        if (LarkmoorSyncAlgorithm.AsksPlayer)
        {
            InstancesManager.ShouldSave = true;
            Close();
        }
        else if (sent) FreeAccount();
        else TryAgain("ID_Text_MessageBox_SyncFailed", QuitGame);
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
        if (PlayfabController.Instance.LoginInProgress) StartRoutine(WaitForLogin(message, action));
        else
        {
            MessageBox.ShowErrorMessageBox(this, message, bag =>
            {
                bag.MessageBox.Close();
                action();
            }, "ID_Text_MessageBoxButton_TryAgain");
        }
    }

    /// <summary>The session had ended, and the player is being logged in again. When that takes an answer, this window steps aside for the question.</summary>
    private IEnumerator<Wait> WaitForLogin(string message, Action action)
    {
        var sessions = ServiceClient.Sessions;
        InputHelper.ShowActivityView(this);
        while (PlayfabController.Instance.LoginInProgress && IsOnTop()) yield return Wait.NextFrame;
        InputHelper.HideActivityView(this);
        if (!IsOnTop())
        {
            InstancesManager.ShouldSave = true;
            Close();
        }
        else if (ServiceClient.Sessions > sessions) action();
        else TryAgain(message, action);

        bool IsOnTop() => InstancesManager.WindowsManager.VisibleViews.FirstOrDefault(static view => view is { IsRemark: false } and not ActivityView) == this;
    }
}
