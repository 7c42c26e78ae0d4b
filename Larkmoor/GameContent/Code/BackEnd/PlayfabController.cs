using Larkmoor.Services;
using Larkmoor.Social;
using Larkmoor.StartUp;

namespace Larkmoor.BackEnd;

/// <summary>
/// The game's one door to the player's account at the back end. This part holds who is logged in, and hears of the logins; what is stored for the
/// player stands in the others.
/// </summary>
public sealed partial class PlayfabController : BaseLogicController
{
    private static PlayfabController? instance;

    private readonly LoginSequence loginSequence;

    /// <summary>The four ways to log in, and the clients that reach the back end through this one.</summary>
    public readonly DeviceLogin deviceLogin;
    public readonly PlayfabLogin playfabLogin;
    public readonly GooglePlayLogin googlePlayLogin;
    public readonly AppleLogin appleLogin;
    public readonly FriendsController friends;
    public readonly RequestsController requests;
    public readonly TopListsController topListsImpl;

    /// <summary>The player's id; empty until a login succeeds.</summary>
    public string playFabID = "";
    public bool loginInProgress;

    private PlayfabController()
    {
        deviceLogin = new DeviceLogin(this);
        playfabLogin = new PlayfabLogin(this);
        googlePlayLogin = new GooglePlayLogin(this);
        appleLogin = new AppleLogin(this);
        deviceLogin.OnDeviceLoggedIn += result => OnLinked(deviceLogin, result, OnDeviceLogged);
        playfabLogin.OnPlayfabAccountLinked += result => OnLinked(playfabLogin, result, OnPlayfabCredentialsLinked);
        playfabLogin.OnLogoutFailed += () => OnPlayfabCredentialsUnLinked?.Invoke(false);
        playfabLogin.OnPlayfabAccountUnLinked += () => OnPlayfabCredentialsUnLinked?.Invoke(true);
        googlePlayLogin.OnGoogleAccountLinked += result => OnLinked(googlePlayLogin, result, OnGoogleAccountLinked);
        googlePlayLogin.OnGoogleAccountUnLinked += result => OnUnlinked(result, static account => account.Google = null, OnGoogleAccountUnLinked);
        appleLogin.OnAppleAccountLinked += result => OnLinked(appleLogin, result && appleLogin.AccountInfo is not null, OnAppleAccountLinked);
        appleLogin.OnAppleAccountUnLinked += result => OnUnlinked(result, static account => account.Apple = null, OnAppleAccountUnLinked);
        loginSequence = new AndroidLoginSequence(this);
        loginSequence.OnSequenceComplete += OnSequenceComplete;
        friends = new FriendsController(this);
        requests = new RequestsController(this);
        topListsImpl = new TopListsController(this);
    }

    public static PlayfabController Instance => instance ??= new PlayfabController();
    public static bool IsExists => instance is not null;

    /// <summary>Ends every login, with whether a player is known.</summary>
    public event Action<bool>? OnPlayFabLoggedIn;

    // A login or a link has ended, with its result.
    public event Action<bool>? OnDeviceLogged, OnPlayfabCredentialsLinked, OnGoogleAccountLinked, OnAppleAccountLinked;

    // An identity was taken off the account, or could not be.
    public event Action<bool>? OnPlayfabCredentialsUnLinked, OnGoogleAccountUnLinked, OnAppleAccountUnLinked;

    /// <summary>The name and the new value of something that the back end keeps for rankings.</summary>
    public event Action<string, int>? OnStatisticChanged;

#pragma warning disable CS0067, CS0414 // No social network exists on this platform; whoever listens hears nothing.
    public event Action<bool>? OnFacebookAccountLinked, OnFacebookAccountUnLinked, OnSocialManagerLoginFinished;
#pragma warning restore CS0067, CS0414

    /// <summary>Becoming another player loads the game anew.</summary>
    public string PlayFabID
    {
        get => playFabID;
        private set
        {
            if (value == playFabID) return;
            var before = playFabID;
            playFabID = value;
            if (before.Length == 0)
            {
                Log.Info($"PlayFabID applied: {value}");
                return;
            }
            Log.Info($"PlayFabID changed: {before}->{value}");
            loginSequence.OnPlayFabIDChanged(value);
            LarkmoorGameSettings.ReloadGame();
        }
    }

    public bool LoginInProgress => loginInProgress;
    public AccountInfo? AccountInfo { get; private set; }

    /// <summary>A login has failed because nobody answered.</summary>
    internal bool GotNoAnswer { get; set; }

    /// <summary>Empty when the player has not chosen a name.</summary>
    public string DisplayName { get; private set; } = "";

    /// <summary>The contact address that was set in this run.</summary>
    public string Email { get; private set; } = "";

    /// <summary>The player may not write in the chat.</summary>
    public bool IsBanFromChat { get; private set; }

    public DeviceLogin DeviceLogin => deviceLogin;
    public PlayfabLogin PlayfabLogin => playfabLogin;
    public GooglePlayLogin GooglePlayLogin => googlePlayLogin;
    public AppleLogin AppleLogin => appleLogin;
    public FriendsController Friends => friends;
    public RequestsController Requests => requests;
    public TopListsController TopLists => topListsImpl;

    public bool Logged => playFabID.Length > 0;

    /// <summary>Whether the player has registered an e-mail address.</summary>
    public bool IsPlayfabLinked => !string.IsNullOrEmpty(AccountInfo?.UserName);
    public bool IsGoogleLinked => AccountInfo?.Google is not null;
    public bool IsAppleLinked => AccountInfo?.Apple is not null;
    public bool IsBanned => deviceLogin.IsBanned || playfabLogin.IsBanned || googlePlayLogin.IsBanned || appleLogin.IsBanned;

    /// <summary>Logs the player in by whatever the account is linked to.</summary>
    public void Login()
    {
        if (loginInProgress) return;
        if (!Extensions.CheckInternet())
        {
            OnPlayFabLoggedIn?.Invoke(false);
            return;
        }
        loginInProgress = true;
        loginSequence.Login();
    }

    /// <summary>Begins the login that is under way from the start, with what is still linked.</summary>
    internal void LoginAnew()
    {
        loginSequence.Unsubscribe();
        loginSequence.Login();
    }

    private void OnSequenceComplete()
    {
        loginInProgress = false;
        OnPlayFabLoggedIn?.Invoke(Logged);
    }

    private void OnLinked(BaseLogin login, bool result, Action<bool>? raise)
    {
        if (result)
        {
            DisplayName = login.DisplayName;
            AccountInfo = login.AccountInfo;
            PlayFabID = login.PlayFabID;
        }
        TakeAccountBack();
        raise?.Invoke(result);
    }

    private void OnUnlinked(bool result, Action<AccountInfo> drop, Action<bool>? raise)
    {
        if (result && AccountInfo is not null) drop(AccountInfo);
        raise?.Invoke(result);
    }

    protected override void InternalDispose()
    {
        topListsImpl.Dispose();
        deviceLogin.Dispose();
        playfabLogin.Dispose();
        googlePlayLogin.Dispose();
        appleLogin.Dispose();
        loginSequence.Dispose();
        friends.Dispose();
        requests.Dispose();
        OnPlayFabLoggedIn = OnDeviceLogged = OnPlayfabCredentialsLinked = OnGoogleAccountLinked = OnAppleAccountLinked = null;
        OnPlayfabCredentialsUnLinked = OnGoogleAccountUnLinked = OnAppleAccountUnLinked = null;
        OnFacebookAccountLinked = OnFacebookAccountUnLinked = OnSocialManagerLoginFinished = null;
        OnStatisticChanged = null;
        instance = null;
    }
}

/// <summary>Base of all that reaches the back end through the facade.</summary>
public abstract class BasePlayfabController(PlayfabController host)
{
    /// <summary>None once the game was left.</summary>
    protected PlayfabController? hostController = host;

    public virtual void Dispose() => hostController = null;

    /// <summary>Calls the back end; an answer that comes after the game was left is not heard.</summary>
    protected void Ask<TAnswer>(Call<TAnswer> call, Action<TAnswer> onAnswer, Action<BackEndError> onError) where TAnswer : class => ServiceClient.Ask(call,
        answer =>
        {
            if (hostController is not null) onAnswer(answer);
        },
        error =>
        {
            if (hostController is not null) onError(error);
        });
}
