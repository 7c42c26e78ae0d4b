namespace Larkmoor.BackEnd;

/// <summary>Logs in again before the session with the back end ends, and when it has ended all the same.</summary>
public sealed class PlayFabSessionMonitor : BaseLogicController
{
    private const string TimerName = "Playfab_SessionRefresher";
    private const float LifeSeconds = 23 * 60 * 60, RetrySeconds = 60;

    private static PlayFabSessionMonitor? instance;

    private Timer? sessionTimer;
    private bool playerWaits;

    /// <summary>How many sessions there had been when a new one was asked for; none while nothing was.</summary>
    private int? sessionsBefore;

    private PlayFabSessionMonitor()
    {
        PlayfabController.Instance.OnPlayFabLoggedIn += OnLoggedIn;
        ServiceClient.SessionRefused += LogIn;
        InstancesManager.OnNetworkStatusChanged += OnNetworkStatusChanged;
        WindowsManager.OnWindowCreated += OnWindowCreated;
    }

    public static PlayFabSessionMonitor Instance => instance ??= new PlayFabSessionMonitor();

    /// <summary>Begins to watch the session, if the player is logged in and it is not watched yet. Coming to the town has ended the countdown: it begins anew.</summary>
    public void Start()
    {
        if (PlayfabController.Instance.Logged && TimersController.Instance.GetTimer(TimerName) is null) StartMonitor(sessionTimer?.DurationSec ?? LifeSeconds);
    }

    private void StartMonitor(float seconds)
    {
        sessionTimer?.Stop(false);
        sessionTimer = new Timer(TimerName, seconds) { DontSave = true };
        sessionTimer.OnTimerFinished += _ =>
        {
            sessionTimer = null;
            if (seconds == LifeSeconds && sessionsBefore is null)  // later tries leave the player in peace, and one under way may be asking something
            {
                playerWaits = true;
                InputHelper.ShowActivityView(this);
            }
            LogIn();
        };
        sessionTimer.Start();
    }

    private void LogIn()
    {
        if (sessionsBefore is not null) return;
        Log.Info("Refreshing session...");
        sessionsBefore = ServiceClient.Sessions;
        PlayfabController.Instance.Login();
    }

    /// <summary>Plans the next login. Whether this one went well shows in the number of sessions: a player stays known when a session has ended.</summary>
    private void OnLoggedIn(bool result)
    {
        var refreshed = result && ServiceClient.Sessions != sessionsBefore;
        sessionsBefore = null;
        EndWait();
        if (refreshed) Log.Info("Session refreshed...");
        StartMonitor(refreshed ? LifeSeconds : RetrySeconds);
    }

    private void OnNetworkStatusChanged(Reachability before, Reachability now)
    {
        if (before == Reachability.NotReachable && now != Reachability.NotReachable && sessionTimer is not { DurationSec: LifeSeconds }) LogIn();
    }

    /// <summary>Takes the spinner away when a window opens, most likely one in which the login asks the player something.</summary>
    private void OnWindowCreated(ViewController window)
    {
        if (window is not ActivityView) EndWait();
    }

    /// <summary>Takes the spinner away, if this class has shown it.</summary>
    private void EndWait()
    {
        if (!playerWaits) return;
        playerWaits = false;
        InputHelper.HideActivityView(this);
    }

    protected override void InternalDispose()
    {
        instance = null;
        sessionTimer?.Stop(false);
        EndWait();
        if (PlayfabController.IsExists) PlayfabController.Instance.OnPlayFabLoggedIn -= OnLoggedIn;
        ServiceClient.SessionRefused -= LogIn;
        InstancesManager.OnNetworkStatusChanged -= OnNetworkStatusChanged;
        WindowsManager.OnWindowCreated -= OnWindowCreated;
    }
}
