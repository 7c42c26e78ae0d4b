namespace Larkmoor.BackEnd;

public sealed class PlayFabRegistrationWindowStarter() : WindowStarter<PlayFabRegistrationViewController>("Playfab", "PlayFabRegistrationWindow"), IWindowStarter
{
    // The group has a small f, unlike the login window's; the folder is the same, since not every disk tells the two apart.
    string IWindowStarter.GetFolder() => "PlayFab";
}

/// <summary>Asks for address and password with which the account is to be reached from now on.</summary>
public sealed class PlayFabRegistrationViewController : LMViewController
{
    public TextInput email = null!, password = null!, repeatPassword = null!;
    public UIButtonToggle showPassword = null!, showRepeatPassword = null!;
    public Toggle privacy = null!;
    public Button registerButton = null!;

    public event Action<PlayFabRegistrationViewController>? OnRegister;

    public string Email => email.Text;
    public string Password => password.Text;

    public bool IsDataConforms() => Password == repeatPassword.Text
        && Password.Length is >= PlayFabLoginViewController.ShortestPassword and <= PlayFabLoginViewController.LongestPassword
        && !Password.Contains(' ') && PlayFabLoginViewController.IsEmailConforms(Email) && privacy.Value;

    public override void Init()
    {
        base.Init();
        showPassword.OnStateChanged += OnShowPasswordChanged;
        showRepeatPassword.OnStateChanged += OnShowRepeatPasswordChanged;
        privacy.Set(true, false);
        OnDataChanged();
    }

    public void OnShowPasswordChanged(bool shown) => password.Masked = !shown;
    public void OnShowRepeatPasswordChanged(bool shown) => repeatPassword.Masked = !shown;
    public void OnDataChanged() => registerButton.Enabled = IsDataConforms();
    public void OnRegisterClicked() => OnRegister?.Invoke(this);

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        OnRegister = null;
    }
}
