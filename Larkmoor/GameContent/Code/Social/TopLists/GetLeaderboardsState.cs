/*
 * Gathers one location's total, daily and weekly lists and the player's own row on each into one
 * result. Listen has to come before Start, as some answers arrive at once. Start sets the number
 * of answers to expect; Take stores each and counts down, and the last one hands the result to
 * LeaderboardController.Send before the listener is told. The first failure ends the reading
 * through Fail. An object reads only once.
 */
using Larkmoor.BackEnd;
using Larkmoor.Guilds;
using Info = Larkmoor.Social.TopListsController.LeaderboardPositionInfo;

namespace Larkmoor.Social;

/// <summary>The lists of a location, and the player's place on each. A closed list is empty and has the version -1.</summary>
public sealed class FullLeaderboardResult(string locationName)
{
    public string LocationName => locationName;
    public List<Info> TotalLeaderboard = [], DailyLeaderboard = [], WeeklyLeaderboard = [];
    public Info UserPositionTotal = new(), UserPositionDaily = new(), UserPositionWeekly = new();
    public int DailyVersion = -1, WeeklyVersion = -1;
}

/// <summary>Reads the lists of one location.</summary>
public sealed class GetLeaderboardsState(string leaderboardName)
{
    private readonly FullLeaderboardResult result = new(leaderboardName);
    private Action<FullLeaderboardResult>? onSuccess;
    private Action<string>? onError;
    private Action<GetLeaderboardsState>? onEnd;

    /// <summary>Answers that are yet to come.</summary>
    private int missing;

    public string Leadearboard => leaderboardName;
    public FullLeaderboardResult Result => result;

    /// <summary>Whether somebody still waits for the lists.</summary>
    public bool IsActive { get; private set; }
    public bool IsStarted { get; private set; }

    private static PlayfabController Server => PlayfabController.Instance;

    internal void Listen(Action<FullLeaderboardResult> success, Action<string> error, Action<GetLeaderboardsState> end) => (onSuccess, onError, onEnd, IsActive) = (success, error, end, true);

    /// <summary>Tells the caller nothing more. Points that wait are sent nevertheless.</summary>
    public void Stop() => IsActive = false;

    internal void Start()
    {
        if (IsStarted) return;
        IsStarted = true;
        // Looked up once, so that the count below matches the questions asked even if a list opens
        // or closes meanwhile.
        var (total, daily, weekly) = (leaderboardName + LeaderboardController.Leaderboard, LeaderboardController.IsDailyActive(), LeaderboardController.IsWeeklyActive());
        // Each list costs two answers, the rows and the player's own place: 2 with only the total
        // open, 4 with one more, 6 with all three.
        missing = 2 + (daily ? 2 : 0) + (weekly ? 2 : 0);  // some answer at once
        Server.topListsImpl.GetTopListForLocation(list => Take(() => result.TotalLeaderboard = [.. list]), Fail, total);
        Ask(total, own => result.UserPositionTotal = own);
        if (daily) Read(total + LeaderboardController.Daily, (list, version) => (result.DailyLeaderboard, result.DailyVersion) = (list, version), own => result.UserPositionDaily = own);
        if (weekly) Read(total + LeaderboardController.Weekly, (list, version) => (result.WeeklyLeaderboard, result.WeeklyVersion) = (list, version), own => result.UserPositionWeekly = own);
    }

    private void Read(string board, Action<List<Info>, int> take, Action<Info> takeOwn)
    {
        Server.topListsImpl.GetNotTotalTopListForLocation((list, version) => Take(() => take(list, version)), Fail, board, -1, false);
        Ask(board, takeOwn);
    }

    private void Ask(string board, Action<Info> take) => Server.topListsImpl.GetLeaderboardAroundPlayer((list, _) => Take(() => take(OwnOf(list))), Fail, board, 1);

    /// <summary>The player's row; one without points when there is none.</summary>
    internal static Info OwnOf(List<Info>? list)
    {
        var own = list?.Find(static row => row.PlayFabId == Server.playFabID) ?? new Info { Name = Server.DisplayName, PlayFabId = Server.playFabID };
        own.GuildName = GuildsController.Instance.CurrentGuildName;
        return own;
    }

    private void Take(Action store)
    {
        // The count is 0 after a failure or Dispose, so stragglers are dropped and cannot push it
        // below zero.
        if (missing <= 0) return;
        // Stored before counting, so the last answer is in the result when Send gets it.
        store();
        if (--missing == 0) LeaderboardController.Instance.Send(result, () => End(() => onSuccess?.Invoke(result)));
    }

    private void Fail(string message)
    {
        if (missing <= 0) return;
        missing = 0;
        End(() => onError?.Invoke(message));
    }

    private void End(Action tell)
    {
        // The onEnd call below runs even after Stop, which silences only the success or error
        // call.
        if (IsActive) Guard.Run(tell);
        IsActive = false;
        onEnd?.Invoke(this);
    }

    /// <summary>
    /// Take and Fail return at once from now on, and a Send still under way finishes in an End that
    /// calls nobody.
    /// </summary>
    internal void Dispose() => (missing, IsActive, onEnd) = (0, false, null);
}
