using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Social;

/// <summary>
/// The three lists of each location: of all time, of the week and of the day. Points that were won wait here until the lists are looked at next; then
/// they are sent, and the lists come with them.
/// </summary>
public sealed class LeaderboardController : BaseLogicController
{
    public const int LeaderboardSize = 10;
    public const string Leaderboard = "_Leaderboard", Daily = "_Daily", Weekly = "_Weekly";

    /// <summary>Seconds around midnight, and around Monday, in which a list is closed.</summary>
    public const float BeforeResetWindow = 3600, AfterResetWindow = 3600;

    private const float Day = 86400, Week = 7 * Day;

    private static LeaderboardController? instance;

    /// <summary>Won and not yet sent, by the locations' names; not saved.</summary>
    public readonly Dictionary<string, int> AddPoints = [];

    /// <summary>What was sent last, where nobody knows whether it arrived.</summary>
    private readonly Dictionary<string, Upload> unheard = [];
    private readonly List<GetLeaderboardsState> activeOperations = [];

    /// <param name="Add">Of the points that wait.</param>
    /// <param name="Sent">The new values, by the lists' names.</param>
    private sealed record Upload(int Add, Dictionary<string, int> Sent, int DailyVersion, int WeeklyVersion);

    public static LeaderboardController Instance => instance ??= new LeaderboardController();
    public static bool IsExists => instance is not null;
    public static TimeSpan BeforeResetWindowDT => TimeSpan.FromSeconds(BeforeResetWindow);

    private static TopListsController Lists => PlayfabController.Instance.topListsImpl;
    private static float SecondsOfDay => (float)TimeService.CurSystemTimeDTUTC.TimeOfDay.TotalSeconds;

    public static bool IsDailyActive() => IsOpen(SecondsOfDay, Day);
    public static bool IsWeeklyActive() => IsOpen((float)(TimeService.CurSystemTimeDTUTC - TimeService.GetLastUtcMonday()).TotalSeconds, Week);
    private static bool IsOpen(float since, float length) => since >= AfterResetWindow && since + BeforeResetWindow <= length;

    /// <summary>0 while the day's list is open.</summary>
    public static float TimeSecTillDailyActive() => IsDailyActive() ? 0 : SecondsOfDay < AfterResetWindow ? AfterResetWindow - SecondsOfDay : Day - SecondsOfDay + AfterResetWindow;

    public void UpdateLocationLeaderboardAfterPull(string locationName, int add) => AddPoints[locationName] = AddPoints.GetValueOrDefault(locationName) + add;

    /// <returns>None when it has failed already.</returns>
    public GetLeaderboardsState? GetLeaderboards(string location, Action<FullLeaderboardResult> onSuccess, Action<string> onError)
    {
        var (level, needed) = (PlayerController.Instance.PlayerInfo.Level, CurrentGameState.Instance.GetModel<LeaderboardSettingsModel>(LeaderboardSettingsModel.Path)!.LocationTopAvailableFromLevel);
        if (!PlayfabController.Instance.Logged || level < needed)
        {
            onError(level < needed ? $"Not available by level ({level}/{needed})" : "Not logged");
            return null;
        }
        var operation = activeOperations.Find(known => known.Leadearboard == location);
        var isNew = operation is null || AddPoints.ContainsKey(location);
        if (isNew) activeOperations.Add(operation = new GetLeaderboardsState(location));
        operation!.Listen(onSuccess, onError, End);
        if (isNew && activeOperations.Count == 1) operation.Start();
        return operation;
    }

    private void End(GetLeaderboardsState operation)
    {
        activeOperations.Remove(operation);
        if (activeOperations.Count > 0) activeOperations[0].Start();
    }

    /// <summary>Adds what waits to the player's places, and sends them. They are new values and no steps, so what may have arrived before is not added again.</summary>
    internal void Send(FullLeaderboardResult result, Action done)
    {
        var location = result.LocationName;
        if (!AddPoints.TryGetValue(location, out var add))
        {
            done();
            return;
        }
        var before = unheard.GetValueOrDefault(location);
        var values = new Dictionary<string, int>();
        Raise(Leaderboard, result.UserPositionTotal!, false);
        if (result.DailyVersion >= 0) Raise(Leaderboard + Daily, result.UserPositionDaily!, before?.DailyVersion != result.DailyVersion);
        if (result.WeeklyVersion >= 0) Raise(Leaderboard + Weekly, result.UserPositionWeekly!, before?.WeeklyVersion != result.WeeklyVersion);
        unheard[location] = new Upload(add, values, result.DailyVersion, result.WeeklyVersion);
        Lists.UpdatePlayerPointsInCache(location + Leaderboard, result.UserPositionTotal!.Points);
        Lists.UpdateLocationLeaderboards(values, ok =>
        {
            Log.Info($"Location score for {location} uploaded: {ok}");
            if (ok)
            {
                unheard.Remove(location);
                if ((AddPoints[location] -= add) == 0) AddPoints.Remove(location);
            }
            done();
        });

        void Raise(string board, TopListsController.LeaderboardPositionInfo own, bool isAnother)
        {
            var name = location + board;
            var arrived = before is not null && before.Sent.TryGetValue(name, out var sent) && (isAnother || own.Points >= sent);
            values[name] = own.Points += add - (arrived ? before!.Add : 0);
        }
    }

    protected override void InternalDispose()
    {
        foreach (var operation in activeOperations) operation.Dispose();
        activeOperations.Clear();
        instance = null;
    }
}
