/*
 * Reads rankings from the back end, turns the rows into one row type and hands them to callbacks.
 * Calls that return a handle can be given up by closing it; their answers go through
 * TellWithGuild, which fills in the leader's guild, closes the handle and then tells the caller.
 * Calls that return nothing pass the answer straight on. All-time lists and ended periods land in
 * leaderboardsCache, where UpdatePlayerPointsInCache later edits them in place.
 */
using Larkmoor.BackEnd;
using Larkmoor.Guilds;
using Larkmoor.Services;

namespace Larkmoor.Social;

/// <summary>Reads the top lists. Those of a location's best of all time are kept for an hour, ended days and weeks for good.</summary>
public sealed class TopListsController(PlayfabController host) : BasePlayfabController(host)
{
    private const int CacheMinutes = 60, Leaders = 10, FriendsAround = 20;

    /// <summary>
    /// Looked up by name alone, so one name must not serve both an all-time list and a period list:
    /// the first is judged by Age, the second by Version.
    /// </summary>
    private readonly List<CachedLeaderboard> leaderboardsCache = [];

    /// <summary>A row of a list.</summary>
    public sealed class LeaderboardPositionInfo
    {
        public string Name = "", PlayFabId = "", GuildName = "";
        public int Points;

        /// <summary>The player's place, from 1 on; 0 when it is not known.</summary>
        public int Pos;
    }

    public sealed class CachedLeaderboard(string name, List<LeaderboardPositionInfo> leaderboard, int version)
    {
        public readonly string Name = name;
        /// <summary>
        /// Set when the entry is made, which is when the answer arrives. The all-time read measures
        /// it against CacheMinutes.
        /// </summary>
        public DateTime Age = TimeService.CurSystemTimeDT;
        public readonly List<LeaderboardPositionInfo> leaderboard = leaderboard;
        /// <summary>
        /// All-time lists are stored with 0, ended periods with the number the back end sent along
        /// with the rows.
        /// </summary>
        public int Version => version;
    }

    /// <summary>
    /// False without a host as well, so code that has checked it may use hostController without a
    /// null check.
    /// </summary>
    private bool Logged => hostController?.Logged == true;
    private string OwnId => hostController?.playFabID ?? "";

    public override void Dispose()
    {
        base.Dispose();
        leaderboardsCache.Clear();
    }

    public CachedLeaderboard? GetCachedLeaderboard(string leaderboardName) => leaderboardsCache.Find(entry => entry.Name == leaderboardName);

    /// <summary>The best of all time in a location. What is known is told at once, without the player.</summary>
    /// <returns>A handle that cancels the answer; none when it has come already.</returns>
    public object? GetTopListForLocation(Action<List<LeaderboardPositionInfo>> onLeaderboardLoad, Action<string>? onError, string leaderboardName)
    {
        if (!IsLogged(onError)) return null;
        if (GetCachedLeaderboard(leaderboardName) is { } known)
        {
            if (Moments.Since(ref known.Age).TotalMinutes < CacheMinutes)
            {
                // FindAll builds a new list, so the caller may reorder it without touching the
                // cache. The row objects are still shared with the cache.
                onLeaderboardLoad(known.leaderboard.FindAll(row => row.PlayFabId != OwnId));
                return null;
            }
            // The lookup takes the first entry of a name, so the stale one has to go before a
            // newer one is added.
            leaderboardsCache.Remove(known);
        }
        var handle = GlobalHandles.CreateHandle();
        ServiceClient.Ask(new GetAndUpdateLeaderboardV2(new(leaderboardName)), rows =>
        {
            // Once the handle is closed, the answer is dropped whole: nothing is told and nothing
            // is cached.
            if (!GlobalHandles.IsHandleActive(handle)) return;
            var list = rows.ConvertAll(static row => new LeaderboardPositionInfo { Name = row.Name, PlayFabId = row.PlayFabId, GuildName = row.GuildName, Points = row.Points, Pos = row.Pos });
            // The cache keeps the same list object that is told below, so the guild name
            // TellWithGuild writes into the first row is kept too.
            leaderboardsCache.Add(new(leaderboardName, list, 0));
            TellWithGuild(handle, list, () => onLeaderboardLoad(list));
        }, error => Fail(handle, onError, error.Report));
        return handle;
    }

    /// <summary>The best of a day or week, or of the one before.</summary>
    public object? GetNotTotalTopListForLocation(Action<List<LeaderboardPositionInfo>, int> onLeaderboardLoad, Action<string>? onError, string leaderboardName, int curVersion, bool getPrevious)
    {
        if (!IsLogged(onError)) return null;
        if (getPrevious)
        {
            // The version wanted is found by counting back from the current one, which -1 does not
            // allow.
            if (curVersion == -1)
            {
                onError?.Invoke("Version is -1");
                return null;
            }
            if (GetCachedLeaderboard(leaderboardName) is { } known)
            {
                // With curVersion 8 the period before is 7: a cached 7 is told at once, while a
                // cached 6 is dropped and read anew. Age plays no part, since an ended period no
                // longer changes.
                if (known.Version == curVersion - 1)
                {
                    onLeaderboardLoad([.. known.leaderboard], known.Version);
                    return null;
                }
                leaderboardsCache.Remove(known);
            }
        }
        var handle = GlobalHandles.CreateHandle();
        Ask(new ReadLeaderboard(leaderboardName, 0, Leaders, Previous: getPrevious), board =>
        {
            if (!GlobalHandles.IsHandleActive(handle)) return;
            var list = board.Rows.ConvertAll(static row => new LeaderboardPositionInfo { Name = row.Name ?? "", PlayFabId = row.PlayerId, Points = row.Value });
            // A running period still changes, so only the one before is kept.
            if (getPrevious) leaderboardsCache.Add(new(leaderboardName, list, board.Version));
            TellWithGuild(handle, list, () => onLeaderboardLoad(list, board.Version));
        }, error => Fail(handle, onError, error.Report));
        return handle;
    }

    /// <summary>
    /// Here startPos counts from 0, while Pos in the rows told counts from 1. There is no handle,
    /// so the answer cannot be called off.
    /// </summary>
    public void GetLeaderboard(Action<List<LeaderboardPositionInfo>>? onLeaderboardLoad, Action<string>? onError, int startPos, int count, string leaderboardName, bool onlyFriends)
    {
        if (IsLogged(onError)) Ask(new ReadLeaderboard(leaderboardName, startPos, count, onlyFriends), board => onLeaderboardLoad?.Invoke(GetPositionsList(board.Rows)), error => onError?.Invoke(error.Report));
    }

    /// <param name="onGetPlayerStatistic">Gets the rows around the player and the first one's place; none and 0 when the player has no place.</param>
    public void GetLeaderboardAroundPlayer(Action<List<LeaderboardPositionInfo>?, int>? onGetPlayerStatistic, Action<string>? onError, string leaderboardName, int size, int version = -1)
    {
        // Any version other than -1 asks for the period before; the number itself is not sent.
        if (IsLogged(onError)) Around(new ReadLeaderboardAround(leaderboardName, size, Previous: version != -1), onGetPlayerStatistic, onError);
    }

    public void GetFriendsLeaderBoardAroundPlayer(Action<List<LeaderboardPositionInfo>?, int>? onLeaderboardLoad, Action<string>? onError, string leaderboardName)
    {
        if (IsLogged(onError)) Around(new ReadLeaderboardAround(leaderboardName, FriendsAround, OnlyFriends: true), onLeaderboardLoad, onError);
    }

    public object? GetFriendsLeaderBoard(Action<List<LeaderboardPositionInfo>> onLeaderboardLoad, Action<string>? onError, string leaderboardName)
    {
        if (!IsLogged(onError)) return null;
        var handle = GlobalHandles.CreateHandle();
        Ask(new ReadLeaderboard(leaderboardName, 0, Leaders, OnlyFriends: true), board =>
        {
            var list = GetPositionsList(board.Rows);
            if (GlobalHandles.IsHandleActive(handle)) TellWithGuild(handle, list, () => onLeaderboardLoad(list));
        }, error => Fail(handle, onError, error.Report));
        return handle;
    }

    /// <summary>The player's place among all rooms; 0 without one.</summary>
    public void GetRoomRatingPosition(Action<int>? onSuccess, Action<string>? onFail) =>
        Around(new ReadLeaderboardAround("RoomRating", 1), (_, place) => onSuccess?.Invoke(place), onFail);

    public void UpdateLocationLeaderboards(Dictionary<string, int> values, Action<bool>? onComplete)
    {
        if (Logged) hostController!.FlushStatistics(values, onComplete);
        else onComplete?.Invoke(false);
    }

    /// <summary>Puts the player's new points into a list that is known.</summary>
    public void UpdatePlayerPointsInCache(string leaderboardName, int points)
    {
        if (GetCachedLeaderboard(leaderboardName)?.leaderboard is not { } list) return;
        // The player's own row takes the points as given, even when they are lower than before.
        if (list.Find(row => row.PlayFabId == OwnId) is { } own) own.Points = points;
        else
        {
            // A full list only takes the player in for beating its last row, the lowest as long as
            // the list is sorted. With 120 points there, 120 changes nothing, while 121 pushes
            // that row out.
            if (list.Count >= Leaders)
            {
                if (list[^1].Points >= points) return;
                list.RemoveAt(list.Count - 1);
            }
            // Worked out before the player's row is added, as the strict comparison would
            // otherwise meet the player's own points and fail. Only a leader gets a guild name, in
            // line with TellWithGuild.
            var leads = list.Count == 0 || list.Max(static row => row.Points) < points;
            list.Add(new LeaderboardPositionInfo { Name = hostController?.DisplayName ?? "", PlayFabId = OwnId, Points = points, GuildName = leads ? GuildsController.Instance.CurrentGuildName : "" });
        }
        // The sort keeps equal rows in their order, so a newcomer with 300 points lands below a
        // row that already had 300. The list is refilled, not replaced, because the cache entry
        // holds this very object.
        var sorted = list.OrderByDescending(static row => row.Points).ToList();
        list.Clear();
        list.AddRange(sorted);
    }

    /// <summary>
    /// The back end counts places from 0, so Position 0 becomes Pos 1.
    /// </summary>
    public static List<LeaderboardPositionInfo> GetPositionsList(List<Standing> rows) =>
        rows.ConvertAll(static row => new LeaderboardPositionInfo { Name = row.Name ?? "", PlayFabId = row.PlayerId, Points = row.Value, Pos = row.Position + 1 });

    /// <summary>
    /// The number told is the place of the first row, not of the player: rows at positions 4, 5 and
    /// 6 give 5. Only when a single row is asked for, as for the room rating, do the two fall
    /// together.
    /// </summary>
    private void Around(ReadLeaderboardAround call, Action<List<LeaderboardPositionInfo>?, int>? onAnswer, Action<string>? onError) => Ask(call, board =>
    {
        if (board.Rows.Count == 0) onAnswer?.Invoke(null, 0);
        else onAnswer?.Invoke(GetPositionsList(board.Rows), board.Rows[0].Position + 1);
    }, error => onError?.Invoke(error.Report));

    /// <summary>
    /// Reports the error itself, so callers only have to return when it gives false.
    /// </summary>
    private bool IsLogged(Action<string>? onError)
    {
        if (!Logged) onError?.Invoke("Not Logged");
        return Logged;
    }

    private static void Fail(object handle, Action<string>? onError, string report)
    {
        // Read before the handle is closed, because afterwards it would look cancelled and the
        // error would be swallowed.
        var open = GlobalHandles.IsHandleActive(handle);
        GlobalHandles.CloseHandle(handle);
        if (open) onError?.Invoke(report);
    }

    /// <summary>Tells a list once the guild of its leader is known, or cannot be learnt.</summary>
    private void TellWithGuild(object handle, List<LeaderboardPositionInfo> list, Action tell)
    {
        if (list.Count == 0) Finish();
        else if (list[0].PlayFabId == OwnId)
        {
            // The player's own guild is known here, so no request is needed.
            list[0].GuildName = GuildsController.Instance.CurrentGuildName;
            Finish();
        }
        else
        {
            // If the guild cannot be learnt, Finish runs directly and the row keeps the GuildName
            // it had. The list is told either way.
            GuildsController.Instance.GetGuildOfPlayer(list[0].PlayFabId, name =>
            {
                list[0].GuildName = name;
                Finish();
            }, Finish);
        }

        // Every branch ends here once the first row is settled. The handle is closed before tell
        // runs, so the request already counts as over while the caller's code is at work.
        void Finish()
        {
            var open = GlobalHandles.IsHandleActive(handle);
            GlobalHandles.CloseHandle(handle);
            if (open) tell();
        }
    }
}
