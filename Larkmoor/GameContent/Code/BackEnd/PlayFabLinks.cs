namespace Larkmoor.BackEnd;

/// <summary>The ways to reach the account from other devices.</summary>
public static class PlayFabLinks
{
    /// <summary>Leads to the e-mail login: at once when the account has one, else by a question whether to make one or to use another account's.</summary>
    public static void LoginPlayfab(ViewController? parent)
    {
        if (!NoInternetMessageBox.CheckInternet(parent)) return;
        if (PlayfabController.Instance.IsPlayfabLinked)
        {
            PlayfabController.Instance.playfabLogin.Login();
            return;
        }
        MessageBox.ShowMessageBox(parent, new MessageBoxViewController.MessageBoxInformation("ID_Text_Playfab_RegisterOrLogin",
            static bag => Close(bag, static login => login.Link()), "ID_Text_PlayfabRegistrationWindow_Register",
            static bag => Close(bag, static login => login.Login()), "ID_Text_PlayfabLoginWindow_Login",
            MessageBoxViewController.BackButtonActionSource.Close, useRedColorForRight: false) { OnCloseButtonAction = static bag => bag.MessageBox.Close() });

        static void Close(MessageBoxViewController.MessageBoxBag bag, Action<PlayfabLogin> goOn)
        {
            bag.MessageBox.Close();
            goOn(PlayfabController.Instance.playfabLogin);
        }
    }
}
