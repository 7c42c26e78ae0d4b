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
                Forget();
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

    /// <summary>Another login has decided who plays. The identity that is signed in here is noted if it leads to the same game, and otherwise forgotten.</summary>
    internal void TakeNote(AccountInfo account)
    {
        if (account.Google is { } identity && GameServices.IsSignedIn(identity))
        {
            Logged = true;
            Keep(hostController!.PlayFabID);
        }
        // Where an older version has put it in the device's place, it may be the only way home.
        else if (hostController!.deviceLogin.Account.Length > 0 || Account == hostController.PlayFabID) Forget();
    }

    /// <summary>Becomes the player who has the identity, unless another device has taken it for a different game since it was noted here.</summary>
    public void LoginGoogle() => WithAuthCode(code => Ask(new LoginWithGoogle(ServiceClient.Addresses.TitleId, code, Account), login =>
    {
        Log.Info("OnGoogleLogged");
        GameServices.ForgetFormer();
        if (hostController!.Logged && login.PlayerId != hostController.PlayFabID) hostController.playfabLogin.Forget();  // it leads to the game that is left
        Keep(login.PlayerId);
        Analytics.SendEvent("GoogleLogged");
        TakeInfo();
    }, OnLoginRefused), OnLoginRefused);

    /// <summary>Links the identity to the account that is logged in.</summary>
    /// <param name="force">Takes it from whichever account has it.</param>
    public void LinkGoogle(bool force) => WithAuthCode(code => Ask(new LinkGoogle(code, force), _ =>
    {
        Log.Info("OnGoogleLinked");
        Analytics.SendEvent("GoogleLinked");
        Keep(hostController!.PlayFabID);
        TakeInfo();
    }, OnLinkRefused), OnLinkRefused);

    /// <summary>Takes the identity off the account. Another device's game that is played by it alone keeps it, and this device goes back to its own.</summary>
    public void UnlinkGoogle()
    {
        if (hostController!.playfabLogin.WasLinked) AskToUnlink();
        else
        {
            hostController.OpenByDevice(home =>
            {
                if (home) AskToUnlink();
                else GoHome(left => OnGoogleAccountUnLinked?.Invoke(left));
            }, () => OnGoogleAccountUnLinked?.Invoke(false));
        }
    }

    internal override void Forget()
    {
        base.Forget();
        Account = "";
        GameServices.SignOut();
    }

    /// <summary>Notes at once whose game the identity leads to, since the program may end at any moment.</summary>
    private void Keep(string player) => (PlayFabID, Account, WasLinked) = (player, player, true);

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

    /// <summary>The identity does not lead to the game any more: somebody has changed that elsewhere. The device still leads to its own.</summary>
    private void OnGone()
    {
        if (Account.Length > 0 && Account == hostController!.Home)
        {
            Forget();
            hostController.LoginAnew();
            return;
        }
        MessageBox.ShowMessageBox(null, "ID_Text_Accounts_GoogleNotLinked", bag =>
        {
            GameServices.SignOut();  // so that another account can be chosen
            Account = "";
            Close(bag, Login);
        }, "ID_Text_Accounts_TryAnother", MessageBoxViewController.BackButtonActionSource.None);
    }

    private void GoToOtherGame() => hostController!.LeaveAccount(left =>
    {
        if (left) LoginGoogle();
        else OnLoginRefused(new BackEndError(BackEndCode.NoAnswer, "The game in play cannot be left."));
    });

    private void TakeInfo() => GetPlayerInfo(Check, OnInfoFailed);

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
