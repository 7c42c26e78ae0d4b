namespace Larkmoor.BackEnd;

/// <summary>A network of advertisers. This one has nothing to show.</summary>
public class AdsProvider
{
    protected bool initialized;

    public bool Initialized => initialized;
    public virtual string Name => "";

    // Each says that it has an ad only when it can show one at once.
    public virtual bool VideoAdsAvailable => false;
    public virtual bool BannerAdsAvailable => false;
    public virtual bool InterstitialAdsAvailable => false;

    /// <param name="onAdEnded">To be called exactly once for every video and interstitial that was begun: true when the player watched it to the end.</param>
    public virtual void Init(Action<bool> onAdEnded) { }

    /// <param name="position">In the network's own numbers.</param>
    public virtual bool ShowBannerAd(int position) => false;
    public virtual void HideBannerAd() { }

    /// <param name="incentivized">The player gets something for watching.</param>
    /// <param name="location">Where in the game it is shown.</param>
    public virtual bool ShowVideoAd(bool incentivized, string location) => false;
    public virtual bool ShowInterstitialAd(string location) => false;
}

// No network is connected on this platform.

public sealed class VungleAdsManager : AdsProvider
{
    public override string Name => "Vungle";
}

public sealed class EngineAdsManager : AdsProvider
{
    public override string Name => "EngineAds";
}

public sealed class AdMobAdsManager : AdsProvider
{
    public override string Name => "AdMob";
    public override bool InterstitialAdsAvailable => BannerAdsAvailable;
    public override void Init(Action<bool> onAdEnded) => initialized = true;
}

public sealed class AppLovinManager : AdsProvider
{
    public override string Name => "AppLovin";
}

public sealed class AppodealManager : AdsProvider
{
    public override string Name => "Appodeal";
}

/// <summary>Stands behind the facade while developers or tests choose how the next video ends.</summary>
internal sealed class RehearsedAds : AdsProvider
{
    private Action<bool>? onAdEnded;

    /// <summary>Whether it will be watched to its end; none is ready without a value.</summary>
    internal bool? Next { get; set; }

    public override string Name => "Rehearsal";
    public override bool VideoAdsAvailable => Next is not null;

    public override void Init(Action<bool> onAdEnded) => (this.onAdEnded, initialized) = (onAdEnded, true);

    public override bool ShowVideoAd(bool incentivized, string location)
    {
        var watched = Next == true;
        MainThread.Post(() => onAdEnded?.Invoke(watched));
        return true;
    }
}
