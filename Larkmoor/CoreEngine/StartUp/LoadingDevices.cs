using Larkmoor.BackEnd;
using Larkmoor.Options;

namespace Larkmoor.StartUp;

/// <content>
/// One device at a time plays an account: at the start, and whenever the player or the network comes back. Then the save is compared with its copy.
/// </content>
public sealed partial class LarkmoorGameSettings
{
    private static readonly TimeSpan claimLasts = TimeSpan.FromHours(6);

    // Who asks for the spinner.
    private readonly object deviceCheck = new(), resumeSync = new();
    private Routine? resume;
    private MultiLoginDetectedViewController? countdown;

    public override SyncAlgorithm? GetDefaultSyncAlgorithm() => HasUniqueUserID() ? new LarkmoorSyncAlgorithm(GetUniqueUserID()) : null;

    /// <summary>Ends with <see cref="multiLoginCheckInProgress"/> off once the account is this device's, however long the player has to wait for it.</summary>
    public void CheckMultiLogin() => CheckMultiLogin(hasLoggedIn: false);

    /// <param name="hasLoggedIn">A login was to mend the last check. When this one fails, too, the player says when to go on, or it would never end.</param>
    private void CheckMultiLogin(bool hasLoggedIn)
    {
        if (!startedFromMainScene) return;
        Log.Info("Loading: CheckMultiLogin");
        if (loadingState == LoadingState.Finished) InputHelper.ShowActivityView(deviceCheck);
        multiLoginCheckInProgress = true;
        var onChecked = InThisRun<(bool Conforms, DateTime Claimed)>(OnDeviceChecked);
        PlayfabController.Instance.CheckDeviceID((conforms, claimed) => onChecked((conforms, claimed)), InThisRun(() =>
        {
            Log.Info("Failed to check device id");
            InputHelper.HideActivityView(deviceCheck);
            if (PlayfabController.Instance.LoginInProgress && !hasLoggedIn) InstancesManager.ExecuteCoroutine(CheckOnceLoggedIn(run));
            else ServiceSilence.Tell(CheckMultiLogin);
        }));
    }

    /// <summary>Repeats the check after the login that is under way, since it failed for a session that had ended.</summary>
    private IEnumerator<Wait> CheckOnceLoggedIn(int askedIn)
    {
        while (PlayfabController.Instance.LoginInProgress) yield return Wait.NextFrame;
        if (run == askedIn) CheckMultiLogin(hasLoggedIn: true);
    }

    /// <summary>Takes the account from whichever device has it.</summary>
    public void OverrideMultiLogin()
    {
        InputHelper.ShowActivityView(deviceCheck);
        PlayfabController.Instance.ResetDeviceID(InThisRun<bool>(done =>
        {
            InputHelper.HideActivityView(deviceCheck);
            if (done) CheckMultiLogin();
            else Retry("ID_Text_MultiLogin_OverrideFailed", OverrideMultiLogin);
        }));
    }

    /// <summary>Checks the device and synchronises the save, unless the game is loading or the player is being asked which save to keep.</summary>
    public void SyncFromPause()
    {
        if (loadingState != LoadingState.Finished || ReplaceSaveFromServerWithVersionsViewController.instance.Exists || resume is { Done: false }) return;
        resume = InstancesManager.ExecuteCoroutine(Steps());

        IEnumerator<Wait> Steps()
        {
            do yield return Wait.NextFrame;
            while (!TimeService.Initialized || PlayfabController.Instance.LoginInProgress);
            CheckMultiLogin();
            while (multiLoginCheckInProgress) yield return Wait.NextFrame;
            var players = InstancesManager.PlayersManager;
            if (players.SyncInProgress) yield break;
            InputHelper.ShowActivityView(resumeSync);
            players.Sync();
            while (players.SyncInProgress && !LarkmoorSyncAlgorithm.AsksPlayer) yield return Wait.NextFrame;
            InputHelper.HideActivityView(resumeSync);
        }
    }

    /// <summary>
    /// As <see cref="QuitGameWindowController"/> does before the player's eyes. A save that did not go up keeps the account here, unless another device's
    /// newer one lies there: that device can go on with it, and the player is asked at the next start here.
    /// </summary>
    public override IEnumerator<Wait> Leave()
    {
        var (free, done) = (true, false);
        if (LastUpload.IsNeeded)
        {
            InstancesManager.ShouldSave = false;
            for (var upload = LastUpload.Send(float.PositiveInfinity, sent => free = sent || LarkmoorSyncAlgorithm.AsksPlayer); upload.MoveNext();) yield return upload.Current;
        }
        else
        {
            loadingQueue.Clear();
            Abandon();
        }
        if (!free) yield break;
        PlayfabController.Instance.LeaveDevice(_ => done = true);
        while (!done) yield return Wait.NextFrame;
    }

    private void OnPause(bool paused)
    {
        if (paused || loadingState != LoadingState.Finished) return;
        SyncFromPause();
        if (!UpdatesFetcher.IsMonitorActive) UpdatesFetcher.FetchUpdateAvailability();
    }

    private void OnNetworkStatusChanged(Reachability before, Reachability now)
    {
        if (before == Reachability.NotReachable && now != Reachability.NotReachable) SyncFromPause();
    }

    private void OnDeviceChecked((bool Conforms, DateTime Claimed) device)
    {
        InputHelper.HideActivityView(deviceCheck);
        Log.Info($"Device conforms: {device.Conforms}, Last override time: {device.Claimed}");
        if (device.Conforms)
        {
            Analytics.SendEvent("MultiLoginPass");
            multiLoginCheckInProgress = false;
            return;
        }
        Analytics.SendEvent("MultiLoginDetected");
        var left = claimLasts - Moments.SinceUTC(ref device.Claimed);
        if (left < TimeSpan.Zero)
        {
            Analytics.SendEvent("MultiLoginOverride");
            OverrideMultiLogin();
            return;
        }
        countdown = InstancesManager.WindowsManager.CreateWindow<MultiLoginDetectedViewController>(new MultiLoginDetectedWindowStarter(left))?.View;
        if (countdown is not { } window) return;
        window.OnTryAgain += () => Leave(CheckMultiLogin);
        window.OnTimerFinish += () => Leave(OverrideMultiLogin);
        window.Show();

        void Leave(Action next)
        {
            window.Close();
            next();
        }
    }

    /// <summary>Ends a check that is under way, since the game loads anew and must not wait for it.</summary>
    private void LeaveDeviceCheck()
    {
        resume?.Stop();
        if (countdown.Exists) countdown.DestroyWindow(immediate: false);
        InputHelper.HideActivityView(deviceCheck);
        InputHelper.HideActivityView(resumeSync);
        multiLoginCheckInProgress = false;
    }

    private Action InThisRun(Action onAnswer)
    {
        var asked = run;
        return () =>
        {
            if (run == asked) onAnswer();
        };
    }

    private static void Retry(string message, Action again) => MessageBox.ShowErrorMessageBox(null, message, bag =>
    {
        again();
        bag.MessageBox.Close();
    }, "ID_Text_MessageBoxButton_TryAgain");
}
