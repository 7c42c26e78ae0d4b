using Larkmoor.Options;

namespace Larkmoor.BackEnd;

/// <summary>The order in which the logins run when the game starts. The device opens the game that began on it, unless another login is linked here.</summary>
public class LoginSequence(PlayfabController host) : BasePlayfabController(host)
{
    protected readonly DeviceLogin deviceLogin = host.deviceLogin;
    protected readonly PlayfabLogin playfabLogin = host.playfabLogin;

    /// <summary>The player became another one; the game loads anew, and this sequence is over.</summary>
    protected bool idChanged;

    /// <summary>A player is known, or banned.</summary>
    public event Action? OnSequenceComplete;

    public override void Dispose()
    {
        Unsubscribe();
        base.Dispose();
        OnSequenceComplete = null;
    }

    public virtual bool HasLinkedAccounts() => playfabLogin.WasLinked;

    public virtual void Login()
    {
        idChanged = hostController!.GotNoAnswer = false;
        if (HasLinkedAccounts())
        {
            OnDeviceLogged(true);
            return;
        }
        hostController!.OnDeviceLogged += OnDeviceLogged;
        deviceLogin.Login();
    }

    /// <summary>Logs in by e-mail, where that is linked.</summary>
    public virtual void LoginBase()
    {
        idChanged = false;
        if (!playfabLogin.WasLinked)
        {
            OnBaseServiceLinked(false);
            return;
        }
        hostController!.OnPlayfabCredentialsLinked += OnBaseServiceLinked;
        playfabLogin.Login();
    }

    public virtual void OnPlayFabIDChanged(string newID) => idChanged = true;

    /// <summary>The e-mail login has ended, whatever its result.</summary>
    protected virtual void OnBaseServiceLinked(bool result)
    {
        Unsubscribe();
        if (!idChanged) End();
    }

    /// <summary>Hears nothing more of the facade.</summary>
    public virtual void Unsubscribe()
    {
        if (hostController is null) return;
        hostController.OnDeviceLogged -= OnDeviceLogged;
        hostController.OnPlayfabCredentialsLinked -= OnBaseServiceLinked;
    }

    protected void End()
    {
        if (hostController!.Logged || hostController.IsBanned) OnSequenceComplete?.Invoke();
        else if (hostController.GotNoAnswer) ServiceSilence.Tell(Again, ShowAllCancelled);
        else ShowAllCancelled();
    }

    private void Again()
    {
        if (hostController is not null) Login();
    }

    private void OnDeviceLogged(bool result)
    {
        hostController!.OnDeviceLogged -= OnDeviceLogged;
        if (result) LoginBase();
        else End();
    }

    private void ShowAllCancelled() => MessageBox.ShowMessageBox(null, "ID_Text_AuthService_AllCancelled", bag =>
    {
        bag.MessageBox.Close();
        Again();
    }, "ID_Text_AuthService_ContinueButton", bag =>
    {
        Mail.SendMailWithLogs("", "All authorization services failed.", save: true);
        bag.MessageBox.Close();
        if (hostController is not null) ShowAllCancelled();  // or there would be no way on
    }, "ID_Text_AuthService_SupportButton", MessageBoxViewController.BackButtonActionSource.None);
}

/// <summary>The sequence of platforms with Google's game services.</summary>
public sealed class AndroidLoginSequence(PlayfabController host) : LoginSequence(host)
{
    private readonly GooglePlayLogin gpLogin = host.googlePlayLogin;

    public override bool HasLinkedAccounts() => base.HasLinkedAccounts() || gpLogin.WasLinked;

    public override void Login()
    {
        // Older versions did not note whose game the identity leads to: the last that was played here.
        if (gpLogin.WasLinked && gpLogin.Account.Length == 0) gpLogin.Account = LarkmoorSyncAlgorithm.LastPlayer;
        base.Login();
    }

    protected override void OnBaseServiceLinked(bool result)
    {
        Unsubscribe();
        if (idChanged) return;
        // One login decides who plays, also when it has failed.
        if (gpLogin.WasLinked && !playfabLogin.WasLinked)
        {
            hostController!.OnGoogleAccountLinked += OnGoogleLinked;
            gpLogin.Login();
            return;
        }
        if (hostController!.AccountInfo is { } account) gpLogin.TakeNote(account);
        End();
    }

    public override void Unsubscribe()
    {
        base.Unsubscribe();
        if (hostController is not null) hostController.OnGoogleAccountLinked -= OnGoogleLinked;
    }

    private void OnGoogleLinked(bool result)
    {
        Unsubscribe();
        if (idChanged) return;
        if (result) hostController!.OpenByDevice(_ => End(), End);  // another device may take the identity at any time
        else End();
    }
}
