namespace Larkmoor.BackEnd;

/// <summary>Makes the analytics and remote-configuration service ready and fetches the one flag that the game takes from it.</summary>
public static class FirebaseChecker
{
    public const string churnConfigName = "config_churn_candidate";

    private static bool ready, remoteReady, churnCandidate;

    public static bool Ready => ready;
    public static bool ChurnCandidate => churnCandidate;

    /// <summary>Makes the service ready. Nothing waits for it: without the service the game runs all the same.</summary>
    public static void Init() => RemoteConfig.CheckDependencies(static problem =>
    {
        ready = problem is null;
        if (problem is not null)
        {
            Log.Error($"Could not resolve all Firebase dependencies: {problem}");
            return;
        }
        Log.Info("Firebase ready");
        RemoteConfig.SetDefault(churnConfigName, false, static () =>
        {
            Log.Info("Firebase Remote Config ready");
            remoteReady = true;
        });
    });

    public static void FetchData()
    {
        if (!remoteReady) return;
        RemoteConfig.Fetch(static () =>
        {
            churnCandidate = RemoteConfig.Get(churnConfigName);
            Log.Info($"ChurnCandidate: {churnCandidate}");
            Analytics.SetUserProperty("ChurnCandidate", churnCandidate.ToString());
        });
    }
}

/// <summary>Flags that the game's makers set from afar: the title data of the back end.</summary>
public static class RemoteConfig
{
    private static readonly Dictionary<string, bool> values = [];

    /// <summary>Tells what is missing; null when everything is there.</summary>
    internal static void CheckDependencies(Action<string?> onAnswer) => MainThread.Post(() => onAnswer(null));

    internal static void SetDefault(string name, bool value, Action onDone)
    {
        values.TryAdd(name, value);
        MainThread.Post(onDone);
    }

    /// <summary>What cannot be had keeps its value.</summary>
    internal static void Fetch(Action onDone) => PlayfabController.GetTitleData([.. values.Keys], remote =>
    {
        foreach (var (name, value) in remote.Values) values[name] = bool.TryParse(value, out var on) && on;
        onDone();
    }, _ => onDone());

    internal static bool Get(string name) => values.GetValueOrDefault(name);
}
