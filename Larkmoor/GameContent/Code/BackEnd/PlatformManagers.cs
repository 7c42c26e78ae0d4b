namespace Larkmoor.BackEnd;

/// <remarks>Stand-in: the platform's achievements are not told.</remarks>
public sealed class AchievementsManager : ICoreManager
{
    public bool Init() => true;
}

/// <remarks>Stand-in: no video is shown; developers choose how it ends.</remarks>
public sealed class AdsManager : SceneComponent, ICoreManager
{
    public bool Init() => true;
    public void InitProviders() { }

    /// <summary>Whether it was watched to its end.</summary>
    public static event Action<bool>? OnInterstitialAdEnded;

    /// <summary>Whether the next video will be watched to its end, or null while there is none: no network of advertisers is connected.</summary>
    internal static bool? NextVideo { get; set; } = true;

    public static bool IsVideoAdsAvailable => NextVideo is not null;

    /// <param name="rewarded">The player gets something for watching.</param>
    /// <param name="placement">Where in the game it is shown.</param>
    public static void ShowAvailableVideoAd(bool rewarded, string placement) =>
        MainThread.Post(static () =>
        {
            if (NextVideo is { } watched) OnInterstitialAdEnded?.Invoke(watched);
        });
}

/// <remarks>Stand-in: nothing reminds the player.</remarks>
public sealed class PushManager : SceneComponent, ICoreManager
{
    public bool Init() => true;
    public void SetExternalID(string playerID) { }
    public void CancelAllNotifications() { }
    public void BlockRemoteNotifications() { }
    public void UnBlockRemoteNotifications() { }
}
