/*
 * Gets the player in by e-mail, with the saved token or with what is typed into a window, and adds
 * an e-mail login to the account in play. Login and Link start these two ways; success leads both
 * to Finish, which closes the windows and raises OnPlayfabAccountLinked. Failures go to OnRefused,
 * OnInfoFailed or the error branch of Register, and a window that the player closes goes to
 * Cancel. The two window fields are shared state: they block a second start, mark a login as typed
 * and carry the messages. Answers come later, so callbacks check hostController and the windows
 * again.
 */
using Larkmoor.Services;

namespace Larkmoor.BackEnd;

/// <summary>The login by e-mail and password, and how an account gets one.</summary>
public sealed class PlayfabLogin(PlayfabController host) : BaseLogin(host)
{
    private PlayFabLoginViewController? loginViewController;
    private PlayFabRegistrationViewController? registrationViewController;

    public event Action<bool>? OnPlayfabAccountLinked;
    public event Action? OnPlayfabAccountUnLinked;

    /// <summary>The player stays logged in, since there would be no way back.</summary>
    public event Action? OnLogoutFailed;

    /// <summary>
    /// Login and Link share this check and return without an event while it holds, so neither opens
    /// a second window over the first.
    /// </summary>
    private bool IsBusy => loginViewController.Exists || registrationViewController.Exists;

    /// <summary>Logs in with what was saved, or asks the player.</summary>
    public override void Login()
    {
        Log.Info("Login Playfab");
        if (IsBusy) return;
        Analytics.SendEvent("PlayfabLogin");
        // The pattern matches only a loaded value: with nothing saved, or a token file that cannot
        // be read, Load gives null and the window opens.
        if (SavedLogin.Load() is var (email, token)) LogIn(new LoginWithToken(ServiceClient.Addresses.TitleId, email, token), email);
        else OpenLogin();
    }

    /// <summary>Gives the account an e-mail login.</summary>
    public override void Link()
    {
        Log.Info("Link Playfab");
        if (IsBusy) return;
        Analytics.SendEvent("PlayfabRegister");
        // Dropped before the window opens, so a registration that is given up leaves no saved
        // login behind.
        ClearCredentials();
        registrationViewController = InstancesManager.WindowsManager.CreateWindow<PlayFabRegistrationViewController>(new PlayFabRegistrationWindowStarter())?.View;
        if (registrationViewController is not { } window) return;
        window.OnRegister += Register;
        window.OnWindowClosed += OnRegistrationClosed;
        window.Show();
    }

    /// <summary>Logs out on this device. Its own game goes on, and so does one that the game account leads to; any other is left for the own one.</summary>
    public void Unlink() => hostController!.OpenByDevice(home =>
    {
        // Forgetting the login is enough only in these two cases. Otherwise the result of GoHome
        // decides, and a failure raises OnLogoutFailed in place of OnPlayfabAccountUnLinked, not
        // along with it.
        if (home || hostController!.googlePlayLogin.Logged)
        {
            Forget();
            OnLoggedOut();
        }
        else
        {
            GoHome(left =>
            {
                if (left) OnLoggedOut();
                else OnLogoutFailed?.Invoke();
            });
        }
    }, () => OnLogoutFailed?.Invoke());

    internal override void Forget()
    {
        base.Forget();
        ClearCredentials();
    }

    private void OnLoggedOut()
    {
        Log.Info("Playfab unlinked");
        Analytics.SendEvent("PlayfabLogout");
        OnPlayfabAccountUnLinked?.Invoke();
    }

    public static void ClearCredentials()
    {
        // The token has to be read before Clear deletes it, because the service is told which one
        // to forget. Nobody waits for the answer: the local copy goes even if the service is
        // silent.
        if (SavedLogin.Load() is var (_, token)) ServiceClient.Ask(new ForgetToken(token));
        SavedLogin.Clear();
    }

    public override void Dispose()
    {
        // Detaches the window handlers before closing, so disposal is not taken for a player's
        // cancelling and listeners get no false result.
        CloseWindows();
        base.Dispose();
        OnPlayfabAccountLinked = null;
        OnPlayfabAccountUnLinked = OnLogoutFailed = null;
    }

    private void OpenLogin()
    {
        loginViewController = InstancesManager.WindowsManager.CreateWindow<PlayFabLoginViewController>(new PlayFabLoginWindowStarter())?.View;
        if (loginViewController is not { } window) return;
        window.OnLogin += OnLoginRequested;
        window.OnRecover += Recover;
        window.OnWindowClosed += OnLoginClosed;
        window.Show();
    }

    private void OnLoginRequested(PlayFabLoginViewController window)
    {
        if (hostController!.LoginInProgress) Go();  // nobody plays yet, or without a session that could save anything
        else
        {
            // The game in play must be left before another account is asked for. If that fails,
            // the error is given the code NoAnswer, so OnRefused handles it like an unreachable
            // service and keeps what was saved.
            hostController.LeaveAccount(left =>
            {
                if (left) Go();
                else OnRefused(new BackEndError(BackEndCode.NoAnswer, "The game in play cannot be left."));
            });
        }

        void Go() => LogIn(new LoginWithEmail(ServiceClient.Addresses.TitleId, window.Email, window.Password), window.Email);
    }

    private void LogIn(Call<Login> call, string email)
    {
        // Read before the request, since the window may be gone when the answer comes. A typed
        // login saves its token and unlinks the device; one with a saved token does neither.
        var typed = loginViewController.Exists;
        InputHelper.ShowActivityView(this);
        Ask(call, login =>
        {
            PlayFabID = login.PlayerId;
            Analytics.SendEvent("PlayfabLogged");
            // Noted at once: the program may end at any moment, and the next start does the rest.
            if (typed) SavedLogin.Save(email, login.Token);
            WasLinked = true;
            GetPlayerInfo(() =>
            {
                // A password keeps out whoever got in without one. Starts with a saved login do not: the player may have logged out at home since.
                if (typed) UnlinkDeviceID(_ => Finish());
                else Finish();
            }, OnInfoFailed);
        }, OnRefused);
    }

    /// <summary>
    /// The login itself was accepted and only the account info is missing, so the saved login is
    /// not cleared and a later Login can use it.
    /// </summary>
    private void OnInfoFailed(BackEndError error)
    {
        InputHelper.HideActivityView(this);
        CloseWindows();  // the password was right
        Log.Info($"Playfab get account info failed:{error.Report}");
        Analytics.SendEvent("PlayfabLoginFailed");
        Fail(error);
        OnPlayfabAccountLinked?.Invoke(false);
    }

    /// <summary>
    /// A ban ends the attempt with a false result. Other errors raise no event here but offer
    /// another try. For example, a saved token refused with UnknownAccount is cleared by TryAgain,
    /// so Login finds nothing and opens the window; after NoAnswer the token is kept and Login
    /// sends it again.
    /// </summary>
    private void OnRefused(BackEndError error)
    {
        InputHelper.HideActivityView(this);
        Log.Info($"Failed to login PlayFab: {error.Code} {error.Report}");
        if (error.Code == BackEndCode.AccountBanned)
        {
            Fail(error);
            OnPlayfabAccountLinked?.Invoke(false);
            return;
        }
        hostController!.TakeAccountBack();
        var wrong = error.Code is BackEndCode.InvalidRequest or BackEndCode.UnknownAccount or BackEndCode.WrongCredentials;
        // Wrong input leaves Logged as it was; the other failures that get this far reset it.
        if (!wrong) Logged = false;
        // A service that could not be reached has refused nothing: what was saved is still good.
        if (error.Code == BackEndCode.NoAnswer) ServiceSilence.Tell(TryAgain, () => Say("ID_Text_Accounts_PlayfabLoginFailed"));
        else Say(wrong ? "ID_Text_Accounts_PlayfabWrongCredentials" : "ID_Text_Accounts_PlayfabLoginFailed");

        void Say(string message) => Show(loginViewController, message, TryAgain);

        void TryAgain()
        {
            // With the window still open, the player corrects the input there and clicks again, so
            // nothing is restarted.
            if (hostController is null || loginViewController.Exists) return;
            if (error.Code != BackEndCode.NoAnswer) ClearCredentials();
            Login();
        }
    }

    /// <summary>
    /// The windows are closed before the event, so a listener may call Login or Link at once
    /// without being stopped by IsBusy. Without account info the result is false, even though the
    /// service accepted the login.
    /// </summary>
    private void Finish()
    {
        if (hostController is null) return;
        InputHelper.HideActivityView(this);
        CloseWindows();
        Logged = AccountInfo is not null;
        if (Logged)
        {
            Analytics.SendEvent("PlayfabRegistrationOrLoginComplete");
            Log.Info("Playfab is logged");
        }
        OnPlayfabAccountLinked?.Invoke(Logged);
    }

    private void Recover(PlayFabLoginViewController window)
    {
        InputHelper.ShowActivityView(this);
        var addresses = ServiceClient.Addresses;
        Ask(new SendRecoveryMail(addresses.TitleId, window.Email, addresses.RecoveryMailTemplate), _ => Tell("ID_Text_PlayfabPassword_RecoveryMailSent"), error =>
        {
            Log.Info($"Failed to sent recovery mail: {error.Code} {error.Report}");
            Tell("ID_Text_PlayfabPassword_RecoveryMailError");
        });

        void Tell(string message)
        {
            InputHelper.HideActivityView(this);
            // The player may have closed the window while the request ran; the message then
            // appears without a parent.
            MessageBox.ShowMessageBox(loginViewController.Exists ? loginViewController : null, message);
        }
    }

    private void Register(PlayFabRegistrationViewController window)
    {
        InputHelper.ShowActivityView(this);
        // Kept for the callback, which needs the address after the window may have closed.
        var email = window.Email;
        Ask(new AddEmailLogin(email, hostController!.PlayFabID, window.Password), made =>
        {
            Log.Info($"Playfab registered: {made.UserName}");
            // The account stays the one in play, so its data are taken over from hostController
            // and GetPlayerInfo is not needed.
            Logged = WasLinked = true;
            (PlayFabID, AccountInfo, DisplayName) = (hostController.PlayFabID, hostController.AccountInfo ?? new AccountInfo(), hostController.DisplayName);
            AccountInfo.UserName = made.UserName;
            SavedLogin.Save(email, made.Token);
            // These steps run one after another, and a failure to set the language or unlink the
            // device does not undo the registration: both outcomes lead on to Finish.
            hostController.SetUserEmail(email, _ => Ask(new SetLanguage(InstancesManager.LocalizationManager?.CurLocalization?.LanguageCode ?? Device.Language), _ => UnlinkDevice(), _ => UnlinkDevice()));
        }, error =>
        {
            Log.Info($"Playfab registration failed: {error.Code} {error.Report}");
            InputHelper.HideActivityView(this);
            Logged = WasLinked = false;
            ClearCredentials();
            Analytics.SendEvent("PlayfabRegistrationError", ("Error", error.Code.ToString()));
            // The names become the end of a text id: EmailTaken shows
            // ID_Text_PlayfabRegistrationError_EmailAddressNotAvailable.
            var message = error.Code switch
            {
                BackEndCode.InvalidEmail => "InvalidEmailAddress",
                BackEndCode.EmailTaken => "EmailAddressNotAvailable",
                BackEndCode.InvalidUserName => "InvalidUsername",
                BackEndCode.InvalidPassword => "InvalidPassword",
                BackEndCode.UserNameTaken => "UsernameNotAvailable",
                BackEndCode.AlreadyLinked => "AccountAlreadyLinked",
                _ => null,
            };
            if (message is not null) Say(message);
            else if (error.Code == BackEndCode.NoAnswer) ServiceSilence.Tell(static () => { }, () => Say("NoAnswer"));  // the window is still open
        });

        void Say(string message) => MessageBox.ShowMessageBox(registrationViewController, $"ID_Text_PlayfabRegistrationError_{message}");
        void UnlinkDevice() => UnlinkDeviceID(_ => Finish());
    }

    private void OnLoginClosed(ViewController window)
    {
        // Emptied before Cancel raises its event, so a listener that starts a new login finds
        // IsBusy false.
        loginViewController = null;
        Cancel("PlayfabLoginCanceled");
    }

    private void OnRegistrationClosed(ViewController window)
    {
        registrationViewController = null;
        Cancel("PlayfabRegistrationCanceled");
    }

    private void Cancel(string report)
    {
        Logged = WasLinked = false;
        Analytics.SendEvent(report);
        OnPlayfabAccountLinked?.Invoke(false);
    }

    /// <summary>Closes what is open; only a player's closing means that the login was given up.</summary>
    private void CloseWindows()
    {
        if (registrationViewController is { Exists: true } registration)
        {
            // Detached before Close, which would otherwise run OnRegistrationClosed and report a
            // cancelled attempt.
            registration.OnWindowClosed -= OnRegistrationClosed;
            registration.OnRegister -= Register;
            registration.Close();
        }
        if (loginViewController is { Exists: true } login)
        {
            login.OnWindowClosed -= OnLoginClosed;
            login.OnLogin -= OnLoginRequested;
            login.OnRecover -= Recover;
            login.Close();
        }
        registrationViewController = null;
        loginViewController = null;
    }

    private void Show(ViewController? parent, string message, Action onTryAgain) => MessageBox.ShowMessageBox(parent, message, bag =>
    {
        bag.MessageBox.Close();
        // The message can outlast the host; the click then only closes it.
        if (hostController is not null) onTryAgain();
    }, "ID_Text_MessageBoxButton_TryAgain", MessageBoxViewController.BackButtonActionSource.None);
}
