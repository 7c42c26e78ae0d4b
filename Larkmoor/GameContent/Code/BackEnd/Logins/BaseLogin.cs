using Larkmoor.Services;

namespace Larkmoor.BackEnd;

/// <summary>One way to log in, to link an identity to the account, and to take it off again.</summary>
public abstract class BaseLogin(PlayfabController host) : BasePlayfabController(host)
{
    public bool Logged { get; protected set; }
    public string PlayFabID { get; protected set; } = "";
    public AccountInfo? AccountInfo { get; protected set; } = host.AccountInfo;
    public string DisplayName { get; protected set; } = "";

    /// <summary>The service has banned the account.</summary>
    public bool IsBanned { get; protected set; }

    /// <summary>Whether this device's player is reached this way. Outlasts the program.</summary>
    public bool WasLinked
    {
        get => Preferences.Get(LinkedKey, 0) == 1;
        protected set
        {
            Preferences.Set(LinkedKey, value ? 1 : 0);
            Preferences.Save();
        }
    }

    private string LinkedKey => ServiceClient.KeyOfHost($"PF_{GetType().Name}");

    public virtual void Login() { }
    public virtual void Link() { }

    public override void Dispose()
    {
        InputHelper.HideActivityView(this);
        base.Dispose();
    }

    /// <summary>Lets a device into the account that is logged in, and takes it from any other.</summary>
    public static void LinkDeviceID(Action<bool, int> onComplete, string? deviceId = null)
    {
        var id = deviceId ?? LMHelper.GetDeviceID();
        ServiceClient.Ask(new LinkDevice(id, Device.Model, Device.SystemText, Force: true), _ => onComplete(true, 0), error =>
        {
            Log.Info($"Failed to link Device:{error.Report}");
            Analytics.SendEvent("FailedToLinkDevice", ("DeviceID", LMHelper.GetShortID(id)), ("Error", error.Code.ToString()));
            onComplete(false, (int)error.Code);
        });
    }

    public static void UnlinkDeviceID(Action<bool> onComplete) => Unlink(DeviceKind.Android, onComplete);

    /// <summary>Takes every device off the account; true only when none is left.</summary>
    public void UnlinkAllDevicesID(Action<bool> onComplete) => Unlink(DeviceKind.Android, android =>
    {
        Log.Info($"Android unlinked: {android}");
        Unlink(DeviceKind.IOS, ios =>
        {
            Log.Info($"IOS unlinked: {ios}");
            Unlink(DeviceKind.Custom, custom =>
            {
                Log.Info($"CustomID unlinked: {custom}");
                onComplete(android && ios && custom);
            });
        });
    });

    /// <summary>
    /// Before the last identity goes, the device gets in: the game may end at any moment, and then nobody could reach the account again.
    /// </summary>
    /// <param name="other">The other way in.</param>
    protected void KeepAWayIn(BaseLogin other, Action<bool> goOn)
    {
        if (other.WasLinked) goOn(true);
        else
        {
            LinkDeviceID((linked, _) =>
            {
                if (hostController is not null) goOn(linked);
            });
        }
    }

    /// <summary>Reads profile and account of the player that has just logged in.</summary>
    protected void GetPlayerInfo(Action onComplete, Action<BackEndError> onFail) => Ask(new ReadPlayer(PlayFabID), info =>
    {
        AccountInfo = info.Account;
        DisplayName = info.DisplayName ?? "";
        onComplete();
    }, onFail);

    /// <summary>Ends an attempt; a ban is remembered.</summary>
    protected void Fail(BackEndError error)
    {
        Logged = false;
        hostController!.GotNoAnswer = error.Code == BackEndCode.NoAnswer;
        IsBanned |= error.Code == BackEndCode.AccountBanned;
    }

    private static void Unlink(DeviceKind kind, Action<bool> onComplete) =>
        ServiceClient.Ask(new UnlinkDevice(kind), _ => onComplete(true), error => onComplete(error.Code == BackEndCode.NotLinked));
}

/// <summary>Logs in by the device alone, and makes the account at the first start.</summary>
public sealed class DeviceLogin(PlayfabController host) : BaseLogin(host)
{
    public event Action<bool>? OnDeviceLoggedIn;

    public override void Login() => Ask(new LoginWithDevice(LMHelper.GetDeviceID(), Device.Model, Device.SystemText), login =>
    {
        PlayFabID = login.PlayerId;
        GetPlayerInfo(() =>
        {
            Logged = true;
            OnDeviceLoggedIn?.Invoke(true);
        }, OnFailed);
    }, OnFailed);

    private void OnFailed(BackEndError error)
    {
        Log.Info($"PlayFab login failed:{error.Report}");
        Fail(error);
        OnDeviceLoggedIn?.Invoke(false);
    }

    public override void Dispose()
    {
        base.Dispose();
        OnDeviceLoggedIn = null;
    }
}

/// <summary>The login by an Apple account, which does not exist on this platform.</summary>
public sealed class AppleLogin(PlayfabController host) : BaseLogin(host)
{
    public static bool IsAppleSignInSupported => false;
    public static string SavedUserID => "";

#pragma warning disable CS0067 // Nothing can be linked.
    public event Action<bool>? OnAppleAccountLinked;
#pragma warning restore CS0067
    public event Action<bool>? OnAppleAccountUnLinked;

    public void LinkApple(bool force) { }
    public void UnlinkApple() => OnAppleAccountUnLinked?.Invoke(true);

    public override void Dispose()
    {
        base.Dispose();
        OnAppleAccountLinked = OnAppleAccountUnLinked = null;
    }
}
