namespace Larkmoor.BackEnd;

/// <summary>The ways to reach the account from other devices, each with a button to begin and one to end it.</summary>
public sealed class PlayFabLinks : MonoBehaviourEx
{
    public UILabel? guestID;
    public SceneObject? playfabButton, playfabLogoutButton, GooglePlayButtonLogin, GooglePlayButtonLogout;

    private ViewController? host;

    private static PlayfabController BackEnd => PlayfabController.Instance;

    public void Init(ViewController host)
    {
        this.host = host;
        RefreshButtons();
        BackEnd.OnPlayfabCredentialsLinked += OnComplete;
        BackEnd.OnGoogleAccountLinked += OnComplete;
        BackEnd.OnAppleAccountLinked += OnComplete;
        BackEnd.OnGoogleAccountUnLinked += OnComplete;
        BackEnd.OnAppleAccountUnLinked += OnComplete;
        BackEnd.OnPlayfabCredentialsUnLinked += OnComplete;
    }

    /// <summary>The e-mail buttons go by the login, the others by what the account is linked to.</summary>
    public void RefreshButtons()
    {
        guestID!.Text = BackEnd.PlayFabID;
        var (hasEmail, hasGames) = (BackEnd.PlayfabLogin.Logged, BackEnd.IsGoogleLinked);
        (playfabButton!.Active, playfabLogoutButton!.Active) = (!hasEmail, hasEmail);
        (GooglePlayButtonLogin!.Active, GooglePlayButtonLogout!.Active) = (!hasGames, hasGames);
    }

    /// <summary>Leads to the e-mail login: at once when the account has one, else by a question whether to make one or to use another account's.</summary>
    public static void LoginPlayfab(ViewController? parent)
    {
        if (!NoInternetMessageBox.CheckInternet(parent)) return;
        if (BackEnd.IsPlayfabLinked)
        {
            BackEnd.playfabLogin.Login();
            return;
        }
        MessageBox.ShowMessageBox(parent, new MessageBoxViewController.MessageBoxInformation("ID_Text_Playfab_RegisterOrLogin",
            static bag => Close(bag, static login => login.Link()), "ID_Text_PlayfabRegistrationWindow_Register",
            static bag => Close(bag, static login => login.Login()), "ID_Text_PlayfabLoginWindow_Login",
            MessageBoxViewController.BackButtonActionSource.Close) { OnCloseButtonAction = static bag => bag.MessageBox.Close() });

        static void Close(MessageBoxViewController.MessageBoxBag bag, Action<PlayfabLogin> goOn)
        {
            bag.MessageBox.Close();
            goOn(BackEnd.playfabLogin);
        }
    }

    public void OnPlayfabLoginClicked() => LoginPlayfab(host);
    public void OnPlayfabLogoutClicked() => AskToUnlink(host, BackEnd.PlayfabLogin.Unlink);
    public void OnGoogleClicked() => AskToLink("ID_Text_Accounts_GoogleLogin", BackEnd.GooglePlayLogin);
    public void OnGoogleLogoutClicked() => AskToUnlink(host, BackEnd.GooglePlayLogin.UnlinkGoogle);

    // No such account exists on this platform, so nothing shows their buttons.
    public void OnAppleClicked() => AskToLink("ID_Text_Accounts_AppleLogin", BackEnd.AppleLogin);
    public void OnAppleLogoutClicked() => AskToUnlink(host, BackEnd.AppleLogin.UnlinkApple);

    /// <summary>Asks whether to link the account. No spinner is shown here, since it would lie over the questions that the login asks.</summary>
    private void AskToLink(string question, BaseLogin login)
    {
        if (!NoInternetMessageBox.CheckInternet(host)) return;
        MessageBox.ShowAreYouSure(host, question, bag =>
        {
            bag.MessageBox.Close();
            login.Link();
        }, static bag => bag.MessageBox.Close());
    }

    /// <summary>Asks before an identity is taken off the account. The spinner then stays until the back end has answered, and the player hears when it fails.</summary>
    internal static void AskToUnlink(ViewController? host, Action unlink) => MessageBox.ShowAreYouSure(host, bag =>
    {
        bag.MessageBox.Close();
        var waiting = new object();
        InputHelper.ShowActivityView(waiting);
        BackEnd.OnPlayfabCredentialsUnLinked += Hear;
        BackEnd.OnGoogleAccountUnLinked += Hear;
        BackEnd.OnAppleAccountUnLinked += Hear;
        unlink();

        void Hear(bool done)
        {
            BackEnd.OnPlayfabCredentialsUnLinked -= Hear;
            BackEnd.OnGoogleAccountUnLinked -= Hear;
            BackEnd.OnAppleAccountUnLinked -= Hear;
            InputHelper.HideActivityView(waiting);
            if (!done) MessageBox.ShowMessageBox(host.Exists ? host : null, "ID_Text_Accounts_LogoutFailed");
        }
    }, static bag => bag.MessageBox.Close(), useRedColorForLeft: true);

    private void OnComplete(bool result) => RefreshButtons();

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        if (host is null || !PlayfabController.IsExists) return;
        BackEnd.OnPlayfabCredentialsLinked -= OnComplete;
        BackEnd.OnGoogleAccountLinked -= OnComplete;
        BackEnd.OnAppleAccountLinked -= OnComplete;
        BackEnd.OnGoogleAccountUnLinked -= OnComplete;
        BackEnd.OnAppleAccountUnLinked -= OnComplete;
        BackEnd.OnPlayfabCredentialsUnLinked -= OnComplete;
    }
}
