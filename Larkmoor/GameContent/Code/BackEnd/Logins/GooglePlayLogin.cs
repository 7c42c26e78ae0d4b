using Larkmoor.Services;

namespace Larkmoor.BackEnd;

/// <summary>The login by the player's account at the game services.</summary>
public sealed class GooglePlayLogin(PlayfabController host) : BaseLogin(host)
{
    public event Action<bool>? OnGoogleAccountLinked, OnGoogleAccountUnLinked, OnGoogleConnected;

    public override void Login()
    {
        Log.Info("Login Google");
        OnGoogleConnected += OnConnected;
        Connect();
        Analytics.SendEvent("GoogleLogin");

        void OnConnected(bool result)
        {
            OnGoogleConnected -= OnConnected;
            if (result)
            {
                LoginGoogle();
                return;
            }
            MessageBox.ShowMessageBox(null, "ID_Text_AuthService_Cancelled", bag => Close(bag, Login), "ID_Text_Yes", bag => Close(bag, () =>
            {
                WasLinked = false;
                OnGoogleAccountLinked?.Invoke(false);
            }), "ID_Text_No", MessageBoxViewController.BackButtonActionSource.Second);
        }
    }

    public override void Link()
    {
        Log.Info("Link Google");
        OnGoogleConnected += OnConnected;
        Connect();
        Analytics.SendEvent("GoogleLink");

        void OnConnected(bool result)
        {
            OnGoogleConnected -= OnConnected;
            if (result) LinkGoogle(force: false);
            else OnGoogleAccountLinked?.Invoke(false);
        }
    }

    /// <summary>Becomes the player who has the identity.</summary>
    public void LoginGoogle() => WithAuthCode(code => Ask(new LoginWithGoogle(ServiceClient.Addresses.TitleId, code), login =>
    {
        Log.Info("OnGoogleLogged");
        GameServices.ForgetFormer();
        PlayFabID = login.PlayerId;
        Analytics.SendEvent("GoogleLogged");
        TakeInfo();
    }, OnLoginRefused), OnLoginRefused);

    /// <summary>Links the identity to the account that is logged in.</summary>
    /// <param name="force">Takes it from whichever account has it.</param>
    public void LinkGoogle(bool force) => WithAuthCode(code => Ask(new LinkGoogle(code, force), _ =>
    {
        Log.Info("OnGoogleLinked");
        Analytics.SendEvent("GoogleLinked");
        PlayFabID = hostController!.PlayFabID;
        TakeInfo();
    }, OnLinkRefused), OnLinkRefused);

    /// <summary>Takes the identity off the account.</summary>
    public void UnlinkGoogle() => KeepAWayIn(hostController!.playfabLogin, kept =>
    {
        if (kept) AskToUnlink();
        else OnGoogleAccountUnLinked?.Invoke(false);
    });

    private void AskToUnlink() => Ask(new UnlinkGoogle(), _ => OnUnlinked(), error =>
    {
        if (error.Code == BackEndCode.NotLinked)
        {
            OnUnlinked();
            return;
        }
        Log.Info($"Failed to unlink Google: {error.Report}");
        OnGoogleAccountUnLinked?.Invoke(false);
    });

    public override void Dispose()
    {
        GameServices.Leave();
        base.Dispose();
        OnGoogleAccountLinked = OnGoogleAccountUnLinked = OnGoogleConnected = null;
    }

    private void Connect() => GameServices.SignIn(result =>
    {
        Log.Info($"Google connected {result}");
        OnGoogleConnected?.Invoke(result);
    });

    private void WithAuthCode(Action<string> use, Action<BackEndError> onError)
    {
        InputHelper.ShowActivityView(this);
        if (GameServices.Player is { } player) Ask(new RequestAuthCode(player.Code, player.Name, player.Email, GameServices.Former), answer => use(answer.Code), onError);
        else onError(new BackEndError(BackEndCode.NoAnswer, "Nobody is signed in at the game services."));
    }

    private void OnLoginRefused(BackEndError error)
    {
        InputHelper.HideActivityView(this);
        Log.Info($"Failed to login PlayFab with Google:{error.Report}");
        Analytics.SendEvent("GoogleLoginFailed", ("Error", error.Code.ToString()));
        if (error.Code == BackEndCode.NotLinked)
        {
            MessageBox.ShowMessageBox(null, "ID_Text_Accounts_GoogleNotLinked", bag =>
            {
                GameServices.SignOut();  // so that another account can be chosen
                Close(bag, Login);
            }, "ID_Text_Accounts_TryAnother", MessageBoxViewController.BackButtonActionSource.None);
            return;
        }
        Fail(error);
        OnGoogleAccountLinked?.Invoke(false);
    }

    private void OnLinkRefused(BackEndError error)
    {
        InputHelper.HideActivityView(this);
        Logged = false;
        Analytics.SendEvent("GoogleLinkFailed", ("Error", error.Code.ToString()));
        if (error.Code is BackEndCode.AlreadyLinked or BackEndCode.IdentityTaken or BackEndCode.IdentityInUse)
        {
            MessageBox.ShowMessageBox(null, "ID_Text_Accounts_GoogleAlreadyLinked", bag => Close(bag, () => LinkGoogle(force: true)), "ID_Text_Accounts_ForceLink",
                bag => Close(bag, LoginGoogle), "ID_Text_Accounts_Login", MessageBoxViewController.BackButtonActionSource.None);
            return;
        }
        Log.Info($"Failed to link Google:{error.Report}");
        Fail(error);
        OnGoogleAccountLinked?.Invoke(false);
    }

    /// <summary>Reads what is linked now; the identity takes the device's place.</summary>
    private void TakeInfo() => GetPlayerInfo(() =>
    {
        WasLinked |= AccountInfo?.Google is not null;  // noted before the device cannot get in any more
        UnlinkDeviceID(unlinked =>
        {
            if (hostController is null) return;
            if (unlinked) Check();
            else OnInfoFailed(new BackEndError(BackEndCode.NoAnswer, "Failed to unlink device"));
        });
    }, OnInfoFailed);

    private void Check()
    {
        InputHelper.HideActivityView(this);
        Logged = AccountInfo?.Google is not null;
        if (Logged)
        {
            Log.Info("Google is linked. Checking info.");
            hostController!.SetUserEmail(GameServices.Player?.Email ?? "");
        }
        OnGoogleAccountLinked?.Invoke(Logged);
    }

    private void OnInfoFailed(BackEndError error)
    {
        InputHelper.HideActivityView(this);
        Log.Info($"Google get account info failed:{error.Report}");
        Analytics.SendEvent("GoogleAccountInfoFailed", ("Error", error.Code.ToString()));
        Fail(error);
        OnGoogleAccountLinked?.Invoke(false);
    }

    private void OnUnlinked()
    {
        Log.Info("Google unlinked");
        Analytics.SendEvent("GoogleUnlinked");
        Logged = WasLinked = IsBanned = false;
        AccountInfo?.Google = null;
        GameServices.SignOut();
        OnGoogleAccountUnLinked?.Invoke(true);
    }

    private void Close(MessageBoxViewController.MessageBoxBag bag, Action goOn)
    {
        bag.MessageBox.Close();
        if (hostController is not null) goOn();
    }
}
