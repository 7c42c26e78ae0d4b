namespace Larkmoor;

/// <summary>Asks the store for a newer version of the game. No store is connected: none is ever known.</summary>
public static class UpdatesFetcher
{
    /// <summary>Gives the handle of the request; once that is closed, the answer counts for nothing.</summary>
    public static object FetchUpdateAvailability(Action<bool> onComplete)
    {
        var handle = GlobalHandles.CreateHandle();
        OnlineServices.Ask(OnlineServices.Service.StoreVersions, _ =>
        {
            if (GlobalHandles.IsHandleActive(handle)) onComplete(false);
        });
        return handle;
    }
}
