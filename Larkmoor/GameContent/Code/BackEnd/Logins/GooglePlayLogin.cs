using Larkmoor.Services;
using Larkmoor.StartUp;

namespace Larkmoor.BackEnd;

/// <summary>The login by the player's account at the game services.</summary>
public sealed class GooglePlayLogin(PlayfabController host) : BaseLogin(host)
{
    public event Action<bool>? OnGoogleAccountLinked, OnGoogleAccountUnLinked, OnGoogleConnected;

    /// <summary>The identity was forgotten, since it does not lead to this device's game any more. The device still does.</summary>
    internal bool HasMoved { get; private set; }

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

    /// <summary>Whether the identity of an account is the one that is signed in here.</summary>
    internal static bool IsSignedIn(AccountInfo? account) =>
        account?.Google is { } identity && (identity.Id == GameServices.Former?.Id || identity.Email.Length > 0 && identity.Email == GameServices.Player?.Email);

    /// <summary>Becomes the player who has the identity.</summary>
    public void LoginGoogle() => WithAuthCode(code => Ask(new LoginWithGoogle(ServiceClient.Addresses.TitleId, code), login =>
    {
        Log.Info("OnGoogleLogged");
        GameServices.ForgetFormer();
        if (WasLinked && Account.Length > 0 && Account != login.PlayerId)
        {
            OnGone();
            return;
        }
        PlayFabID = login.PlayerId;
        if (hostController!.Logged && PlayFabID != hostController.PlayFabID) hostController.playfabLogin.Forget();  // it leads to the game that is left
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

    /// <summary>Takes the identity off the account. Where another device's game is played by it, only this device leaves.</summary>
    public void UnlinkGoogle()
    {
        if (hostController!.playfabLogin.WasLinked) AskToUnlink();
        else KeepAWayIn(AskToUnlink, () => hostController.LeaveAccount(left =>
        {
            if (left) Forget();
            OnGoogleAccountUnLinked?.Invoke(left);
            if (left) LarkmoorGameSettings.ReloadGame();
        }), () => OnGoogleAccountUnLinked?.Invoke(false));
    }

    internal override void Forget()
    {
        base.Forget();
        HasMoved = false;
        GameServices.SignOut();
    }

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
            OnGone();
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
                bag => Close(bag, GoToOtherGame), "ID_Text_Accounts_Login", MessageBoxViewController.BackButtonActionSource.None);
            return;
        }
        Log.Info($"Failed to link Google:{error.Report}");
        Fail(error);
        OnGoogleAccountLinked?.Invoke(false);
    }

    /// <summary>The identity leads to no game, or to another than before: somebody has changed that elsewhere.</summary>
    private void OnGone()
    {
        InputHelper.HideActivityView(this);
        if (WasLinked && Account.Length > 0 && Account == hostController!.deviceLogin.Account)
        {
            Forget();
            HasMoved = true;
            OnGoogleAccountLinked?.Invoke(false);
            return;
        }
        MessageBox.ShowMessageBox(null, "ID_Text_Accounts_GoogleNotLinked", bag =>
        {
            GameServices.SignOut();  // so that another account can be chosen
            Account = "";
            Close(bag, Login);
        }, "ID_Text_Accounts_TryAnother", MessageBoxViewController.BackButtonActionSource.None);
    }

    private void GoToOtherGame()
    {
        WasLinked = false;
        KeepAWayIn(Go, Go, () => OnGoogleAccountLinked?.Invoke(false));

        void Go() => hostController!.LeaveAccount(_ => LoginGoogle());
    }

    /// <summary>Reads what is linked now. The device goes on opening the game that began on it, since another computer may take the identity.</summary>
    private void TakeInfo() => GetPlayerInfo(() =>
    {
        WasLinked |= AccountInfo?.Google is not null;
        Account = PlayFabID;
        var device = hostController!.deviceLogin;
        if (hostController.playfabLogin.WasLinked || device.Account.Length > 0 && device.Account != PlayFabID) Check();
        else LinkDeviceID((linked, _) =>
        {
            if (hostController is null) return;
            if (linked) device.Account = PlayFabID;
            Check();
        }, force: false);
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
        Forget();
        AccountInfo?.Google = null;
        OnGoogleAccountUnLinked?.Invoke(true);
    }

    private void Close(MessageBoxViewController.MessageBoxBag bag, Action goOn)
    {
        bag.MessageBox.Close();
        if (hostController is not null) goOn();
    }
}
