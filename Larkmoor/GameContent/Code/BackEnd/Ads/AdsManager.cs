namespace Larkmoor.BackEnd;

/// <summary>The game's one door to advertisements. Of the networks that its template lists for a kind, the first that has one ready shows it.</summary>
public sealed class AdsManager : SceneComponent, ICoreManager
{
    /// <summary>Names of providers, for each kind the one to ask first at the front.</summary>
    public List<string> VideoProvidersPriority = [], InterstitialBannerProvidersPriority = [], BannerProvidersPriority = [];

    private static readonly RehearsedAds rehearsal = new();
    private bool initialized;

    /// <summary>A video or an interstitial has ended; true when it was watched to its end.</summary>
    public static event Action<bool>? OnInterstitialAdEnded;

    public AdsProvider[]? Providers { get; private set; }

    /// <summary>For developers and tests: whether the next video will be watched to its end; without a value there is none.</summary>
    internal static bool? NextVideo
    {
        get => rehearsal.Next;
        set
        {
            rehearsal.Next = value;
            InstancesManager.AdsManager!.Add(rehearsal);
        }
    }

    public static bool IsVideoAdsAvailable => Video is not null;
    public static bool IsInterstitialAdsAvailable => Interstitial is not null;
    public static bool IsBannerAdsAvailable => Banner is not null;

    private static AdsManager? Own => InstancesManager.AdsManager;
    private static AdsProvider? Video => Own?.First(Own.VideoProvidersPriority, static p => p.VideoAdsAvailable);
    private static AdsProvider? Interstitial => Own?.First(Own.InterstitialBannerProvidersPriority, static p => p.InterstitialAdsAvailable);
    private static AdsProvider? Banner => Own?.First(Own.BannerProvidersPriority, static p => p.BannerAdsAvailable);

    public bool Init()
    {
        Providers ??= [new VungleAdsManager(), new EngineAdsManager(), new AdMobAdsManager(), new AppLovinManager(), new AppodealManager()];
        return initialized = true;
    }

    public void InitProviders()
    {
        if (!initialized) Init();
        foreach (var list in (List<string>[])[VideoProvidersPriority, InterstitialBannerProvidersPriority, BannerProvidersPriority])
            foreach (var name in list)
                if (GetProvider(name) is { Initialized: false } provider) provider.Init(OnAdEnded);
    }

    public AdsProvider? GetProvider(string name) => Array.Find(Providers ?? [], p => p.Name == name);
    public T? GetProvider<T>() where T : AdsProvider => Providers?.OfType<T>().FirstOrDefault();

    /// <summary>Shows a video if there is one; the game is silent and waits until it has ended.</summary>
    /// <param name="incentivized">The player gets something for watching.</param>
    /// <param name="location">Where in the game it is shown.</param>
    public static void ShowAvailableVideoAd(bool incentivized, string location)
    {
        if (Video is not { } provider) return;
        Own!.HoldGame();
        provider.ShowVideoAd(incentivized, location);
        Analytics.SendEvent("AdsVideo", ("Provider", provider.Name), ("Location", location));
    }

    public static void ShowAvailableInterstitialBanner(string location)
    {
        if (Interstitial is not { } provider) return;
        Own!.HoldGame();
        provider.ShowInterstitialAd(location);
        Analytics.SendEvent("AdsInterstitial", ("Provider", provider.Name), ("Location", location));
    }

    public static void ShowAvailableBanner(int position)
    {
        if (Banner is not { } provider) return;
        provider.ShowBannerAd(position);
        Analytics.SendEvent("AdsBanner", ("Provider", provider.Name));
    }

    public static void HideAvailableBanner() => Banner?.HideBannerAd();

    private AdsProvider? First(List<string> names, Predicate<AdsProvider> isReady)
    {
        foreach (var name in names)
            if (GetProvider(name) is { } provider && isReady(provider)) return provider;
        return null;
    }

    private void Add(AdsProvider provider)
    {
        if (GetProvider(provider.Name) is not null) return;
        Providers = [.. Providers ?? [], provider];
        VideoProvidersPriority.Add(provider.Name);
        provider.Init(OnAdEnded);
    }

    private void HoldGame()
    {
        if (InstancesManager.AudioManager is { } audio) audio.MusicEnabled = audio.SoundEnabled = false;
        InputHelper.ShowActivityView(this);
    }

    /// <summary>Switches sound and music on again, as the player's options have them, and tells of the video's end.</summary>
    private void OnAdEnded(bool result)
    {
        InputHelper.HideActivityView(this);
        if (InstancesManager.AudioManager is { } audio) (audio.MusicEnabled, audio.SoundEnabled) = (OptionsData.Instance.MusicEnabled, OptionsData.Instance.SoundEnabled);
        Guard.Each(OnInterstitialAdEnded, result);
    }
}
