namespace Larkmoor.BackEnd;

public sealed class PlayFabLoginWindowStarter() : WindowStarter<PlayFabLoginViewController>("PlayFab", "PlayFabLoginWindow");

/// <summary>Asks for address and password of an account. Whoever opened the window does the rest.</summary>
public sealed class PlayFabLoginViewController : LMViewController
{
    internal const int ShortestPassword = 3, LongestPassword = 100;

    public TextInput email = null!, password = null!;
    public UIButtonToggle showPassword = null!;
    public Button loginButton = null!, recoverButton = null!;

    public event Action<PlayFabLoginViewController>? OnLogin, OnRecover;

    public string Email => email.Text;
    public string Password => password.Text;

    /// <summary>Whether this may be an address: one at sign, and behind it two parts or more with full stops between them.</summary>
    public static bool IsEmailConforms(string email) => email.Split('@') is [_, var domain] && domain.Split('.') is [_, _, ..] parts && !parts.Contains("");

    public bool IsDataConforms() => IsEmailConforms(Email) && Password.Length is >= ShortestPassword and <= LongestPassword;

    public override void Init()
    {
        base.Init();
        showPassword.OnStateChanged += OnShowPasswordChanged;
        OnDataChanged();
    }

    public void OnShowPasswordChanged(bool shown) => password.Masked = !shown;

    public void OnDataChanged()
    {
        loginButton.Enabled = IsDataConforms();
        recoverButton.Enabled = IsEmailConforms(Email);
    }

    public void OnLoginClicked() => OnLogin?.Invoke(this);
    public void OnRecoverPasswordClicked() => OnRecover?.Invoke(this);

    /// <summary>Enter in the password clicks on the button, unless that is grey.</summary>
    public void OnPasswordEntered()
    {
        if (IsDataConforms()) OnLoginClicked();
    }

    public void CancelLogin() => MessageBox.ShowAreYouSure(this, bag =>
    {
        bag.MessageBox.Close();
        Close();
    }, static bag => bag.MessageBox.Close(), useRedColorForLeft: true);

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        OnLogin = OnRecover = null;
    }
}
