using System.Globalization;

namespace Larkmoor.Options;

/// <summary>Asks the store for a newer version of the game. Without a connection it waits for one and asks then.</summary>
public static class UpdatesFetcher
{
    private const float MonitorSeconds = 60, SettleSeconds = 2;
    private static bool isMonitorActive, fetchInProgress, hasTold;

    /// <summary>Whether nobody needs to ask for updates: that is under way, or the player has been told already.</summary>
    public static bool IsMonitorActive => isMonitorActive || UpdateAvailableView.IsActive;

    /// <summary>Opens the update window when there is something new, once in each run of the program.</summary>
    public static object? FetchUpdateAvailability() => FetchUpdateAvailability(OnFetched);

    /// <summary>Gives the handle of the request, which counts for nothing once that is closed; none when the answer was given at once.</summary>
    public static object? FetchUpdateAvailability(Action<bool> onComplete)
    {
        if (!fetchInProgress && (Extensions.CheckInternet() || IsMonitorActive))
        {
            var handle = GlobalHandles.CreateHandle();
            InstancesManager.ExecuteCoroutine(Fetch(handle, onComplete));
            return handle;
        }
        onComplete(false);
        if (!fetchInProgress) InstancesManager.ExecuteCoroutine(Monitor());
        return null;
    }

    public static void OnFetched(bool available)
    {
        if (!available || hasTold) return;
        hasTold = true;
        InstancesManager.WindowsManager.CreateWindow(new UpdateAvailableStarter())?.View?.Show();
    }

    private static IEnumerator<Wait> Fetch(object handle, Action<bool> onComplete)
    {
        fetchInProgress = true;
        var request = WebRequest.Get(ServiceClient.Addresses.StorePage + "/version");
        yield return Wait.For(request);
        fetchInProgress = false;
        var (running, published) = (AndroidNativeAPI.getBundleVersionCode(), 0);
        var known = request.Error == WebError.None && int.TryParse(request.Text, NumberStyles.None, CultureInfo.InvariantCulture, out published);
        Log.Info(known ? $"App update info: {published}({running})" : $"Failed to fetch update status: {(request.Error == WebError.None ? WebError.Processing : request.Error)}");
        if (GlobalHandles.IsHandleActive(handle))
        {
            onComplete(known && running < published);
            GlobalHandles.CloseHandle(handle);
        }
        if (!known && !IsMonitorActive) InstancesManager.ExecuteCoroutine(Monitor());
    }

    private static IEnumerator<Wait> Monitor()
    {
        isMonitorActive = true;
        do yield return Wait.RealSeconds(MonitorSeconds);
        while (!Extensions.CheckInternet());
        yield return Wait.RealSeconds(SettleSeconds);
        isMonitorActive = false;
        FetchUpdateAvailability();
    }
}
