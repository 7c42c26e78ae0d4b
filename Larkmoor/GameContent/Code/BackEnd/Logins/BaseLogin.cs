using Larkmoor.Services;
using Larkmoor.StartUp;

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

    /// <summary>Whose game this login has led to last; empty when an older version has not noted it. Outlasts the program.</summary>
    internal string Account
    {
        get => Preferences.Get(AccountKey, "");
        set
        {
            Preferences.Set(AccountKey, value);
            Preferences.Save();
        }
    }

    private string LinkedKey => ServiceClient.KeyOfHost($"PF_{GetType().Name}");
    private string AccountKey => ServiceClient.KeyOfHost($"PF_{GetType().Name}_ID");

    public virtual void Login() { }
    public virtual void Link() { }

    public override void Dispose()
    {
        InputHelper.HideActivityView(this);
        base.Dispose();
    }

    /// <summary>Lets a device into the account that is logged in.</summary>
    /// <param name="force">Takes it from any other.</param>
    public static void LinkDeviceID(Action<bool, int> onComplete, string? deviceId = null, bool force = true)
    {
        var id = deviceId ?? LMHelper.GetDeviceID();
        ServiceClient.Ask(new LinkDevice(id, Device.Model, Device.SystemText, force), _ => onComplete(true, 0), error =>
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

    /// <summary>This device's player is not reached this way any more. The account keeps the identity, for other devices.</summary>
    internal virtual void Forget() => Logged = WasLinked = IsBanned = false;

    /// <summary>Gives this login up here, and with it the game that it leads to, for the one that began on this device.</summary>
    /// <param name="onEnd">Hears false when the player has to stay.</param>
    protected void GoHome(Action<bool> onEnd) => hostController!.LeaveAccount(left =>
    {
        if (left) Forget();
        onEnd(left);
        if (left) LarkmoorGameSettings.ReloadGame();
    });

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
        // Once another player is logged in, all calls are that one's, and the game in play must not go on.
        if (hostController.Logged && PlayFabID.Length > 0 && PlayFabID != hostController.PlayFabID) LarkmoorGameSettings.ReloadGame();
        else if (!hostController.LoginInProgress) MessageBox.ShowMessageBox(null, "ID_Text_Accounts_PlayfabLoginFailed");  // otherwise the sequence says so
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
        Account = PlayFabID = login.PlayerId;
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
