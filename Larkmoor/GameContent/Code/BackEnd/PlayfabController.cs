namespace Larkmoor;

/// <summary>The player's account at the back end.</summary>
public sealed class PlayfabController : BaseLogicController
{
    private const string StoredId = "localPlayerID";
    private static PlayfabController? instance;

    public static PlayfabController Instance => instance ??= new PlayfabController();
    public static bool IsExists => instance is not null;

    /// <summary>Ends every login, with whether a player is known.</summary>
    public event Action<bool>? OnPlayFabLoggedIn;

    /// <summary>The name and the new value of something that the back end keeps for rankings.</summary>
    public event Action<string, int>? OnStatisticChanged;

    public string playFabID = "";
    public bool loginInProgress;
    public readonly FriendsController friends = new();

    public bool Logged => playFabID.Length > 0;
    public bool IsBanned => false;

    /// <summary>Takes the id that this installation got at its first login.</summary>
    public void Login()
    {
        if (loginInProgress) return;
        if (!Extensions.CheckInternet())
        {
            OnPlayFabLoggedIn?.Invoke(false);
            return;
        }
        loginInProgress = true;
        OnlineServices.Ask(OnlineServices.Service.Login, result =>
        {
            if (instance != this) return;
            loginInProgress = false;
            if (result) playFabID = OwnId();
            OnPlayFabLoggedIn?.Invoke(result);
        });
    }

    public void SetUserStatistic(string name, int value) => OnStatisticChanged?.Invoke(name, value);

    /// <summary>The country that the back end sees the player in.</summary>
    public void GetLocation(Action<string> onComplete)
    {
        if (!Logged) onComplete("US");
        else OnlineServices.Ask(OnlineServices.Service.Country, _ => onComplete("US"));
    }

    protected override void InternalDispose()
    {
        OnPlayFabLoggedIn = null;
        OnStatisticChanged = null;
        instance = null;
    }

    private static string OwnId()
    {
        if (Preferences.Get(StoredId, "") is { Length: > 0 } known) return known;
        var made = Convert.ToHexString(System.Security.Cryptography.RandomNumberGenerator.GetBytes(8));
        Preferences.Set(StoredId, made);
        return made;
    }
}
