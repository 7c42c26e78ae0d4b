using Larkmoor.BackEnd;
using Larkmoor.Services;

namespace Larkmoor.Social;

/// <summary>The player's friends, and what the back end tells of others. Answers are kept for a while, so that windows open at once.</summary>
public sealed partial class FriendsController : BasePlayfabController
{
    private const int ListLife = 10, ProfileLife = 60, ValueLife = 360;

    public List<Friend> friendsCache = [];
    private DateTime previousFriendsUpdate;
    private object? getFriendsHandle;
    private readonly List<CachedData<FriendProfile>> profilesCache = [];
    private readonly List<CachedData<int>> genderCache = [], levelsCache = [];

    /// <summary>Hashes of all who have ever been in the list: nobody pays twice for the same friend.</summary>
    private List<int>? friendsHistory;
    private string inviteCode = "";

    public FriendsController(PlayfabController host) : base(host) => host.OnFacebookAccountLinked += _ => ResetFriendsCache();

    public List<Friend> Friends => friendsCache;
    public int RealFriendsCount => friendsCache.Count(static friend => friend.IsFriend);
    public int WaitingFriendsCount => friendsCache.Count - RealFriendsCount;
    public bool IsRequestInProgress => GlobalHandles.IsHandleActive(getFriendsHandle);

    private bool Logged => hostController?.Logged == true;

    public override void Dispose()
    {
        base.Dispose();
        GlobalHandles.CloseHandle(getFriendsHandle);
        getFriendsHandle = null;
        profilesCache.Clear();
        genderCache.Clear();
        levelsCache.Clear();
    }

    public void ResetFriendsCache() => previousFriendsUpdate = default;

    /// <summary>What the list says of a player now. Whoever keeps a record longer than a moment asks again.</summary>
    public Friend? Find(string id) => friendsCache.Find(friend => friend.ID == id);

    /// <summary>Reads the list anew, however young it is. Without an answer it stays as it was.</summary>
    public void ReadAnew(Action onEnd)
    {
        if (Logged) ReadFriends(_ => onEnd(), _ => onEnd());
        else onEnd();
    }

    /// <returns>A handle that cancels the answer; none when it has come already.</returns>
    public object? GetFriends(Action<List<Friend>>? onComplete, Action<BackEndError>? onError)
    {
        if (!Logged || onComplete is null)
        {
            onError?.Invoke(new BackEndError((BackEndCode)2, "Not Logged"));
            return null;
        }
        if (IsRequestInProgress)
        {
            onComplete(friendsCache);
            return getFriendsHandle;
        }
        if ((int)Moments.Since(ref previousFriendsUpdate).TotalMinutes < ListLife)
        {
            onComplete(friendsCache);
            return null;
        }
        return ReadFriends(onComplete, onError);
    }

    private object ReadFriends(Action<List<Friend>> onComplete, Action<BackEndError>? onError)
    {
        var handle = getFriendsHandle = GlobalHandles.CreateHandle();
        ServiceClient.Ask(new GetAndCheckFriendsList(), list =>
        {
            if (hostController is null || !CurrentGameState.IsExist) return;  // another game is being loaded
            friendsCache = list.ConvertAll(Friend.Of);
            friendsCache.Sort(static (a, b) => string.Compare(a.NameToShow, b.NameToShow, StringComparison.CurrentCulture));
            Analytics.SetUserProperty("FriendsCount", $"{friendsCache.Count}");
            previousFriendsUpdate = TimeService.CurSystemTimeDT;
            friendsHistory = CurrentGameState.Instance.GenericDataStorage.GetSafeData("FriendsHistory", static () => new List<int>());
            foreach (var friend in friendsCache) AddFriendToHistory(friend.ID);
            if (End()) onComplete(friendsCache);
        }, Fail);
        return handle;

        void Fail(BackEndError error)
        {
            if (error.Code == BackEndCode.FunctionFailed) Log.Warn($"GetAndCheckFriendsList error: {error.Report}");
            if (End()) onError?.Invoke(error);
        }

        // Ended before anybody is told, so that whoever asks again in the answer is answered.
        bool End()
        {
            var open = GlobalHandles.IsHandleActive(handle);
            GlobalHandles.CloseHandle(handle);
            if (getFriendsHandle == handle) getFriendsHandle = null;
            return open;
        }
    }

    /// <summary>Fills in the levels of these players.</summary>
    public void GetFriendsLevels(List<Friend> friends, Action<List<Friend>> onComplete)
    {
        var asked = new List<string>();
        foreach (var friend in friends.Where(static friend => friend.ID.Length > 0))
            if (levelsCache.TryGetFresh(friend.ID, ProfileLife, out var level)) friend.Level = level;
            else asked.Add(friend.ID);
        if (asked.Count == 0 || !Logged)
        {
            onComplete(friends);
            return;
        }
        ServiceClient.Ask(new GetPlayersLevels(asked), levels =>
        {
            foreach (var (id, level) in levels)
            {
                if (friends.Find(friend => friend.ID == id) is not { } friend) continue;
                friend.Level = level;
                levelsCache.Add(new(id, level));
            }
            onComplete(friends);
        }, _ => onComplete(friends));
    }

    public object? GetPlayerProfile(Friend friend, Action<FriendProfile?> onComplete) => Get<FriendProfile, FriendProfile, FriendProfile?>(profilesCache, friend.ID, ProfileLife, new GetFullFriendProfile(friend.ID), profile =>
    {
        if (!genderCache.Exists(known => known.Name == friend.ID)) genderCache.Add(new(friend.ID, profile.Male));
        if (!levelsCache.Exists(known => known.Name == friend.ID)) levelsCache.Add(new(friend.ID, profile.Level));
        return profile;
    }, onComplete);

    /// <summary>Something in a player's profile has changed.</summary>
    internal void ForgetProfile(string id) => profilesCache.RemoveAll(known => known.Name == id);

    /// <summary>True for a man, and when nobody knows.</summary>
    public object? GetPlayerGender(Friend friend, Action<bool> onComplete) =>
        Get<int, int, int?>(genderCache, friend.ID, ValueLife, new GetPlayerGender(friend.ID), static male => male, male => onComplete(male is null or 1));

    /// <summary>-1 when nobody knows.</summary>
    public object? GetPlayerLevel(string id, Action<int> onComplete) =>
        Get<int, StatisticValue, int?>(levelsCache, id, ValueLife, new GetPlayerLevel(id), static level => level.Value, level => onComplete(level ?? -1));

    /// <summary>Players whom one might know.</summary>
    public void GetPeopleForInvite(Action<List<Friend>>? onComplete, Action<BackEndError?>? onError)
    {
        if (!Logged || onComplete is null)
        {
            onError?.Invoke(null);
            return;
        }
        ServiceClient.Ask(new GetPeopleForInvite(), people => GetFriendsLevels(people.ConvertAll(Friend.Of), onComplete), error =>
        {
            Log.Info($"Failed to get people for invite: {error.Report}");
            onError?.Invoke(error);
        });
    }

    /// <param name="onComplete">Whether it went well, whether the player is a new friend, and the name or what went wrong.</param>
    public void AddFriend(string id, Action<bool, bool, string?>? onComplete)
    {
        var isNew = !IsFriendWasInHistory(id);
        if (onComplete is null) return;
        if (!Logged || id.Length == 0) onComplete(false, isNew, "Not logged or empty friend id or onComplete is null");
        else if (Find(id) is not null) onComplete(false, false, "-4");
        else
        {
            ServiceClient.Ask(new AddFriend(id), added =>
            {
                if (added.ErrorCode != 0) onComplete(false, isNew, $"{added.ErrorCode}");
                else
                {
                    friendsCache.Add(new Friend { ID = id, DisplayName = added.FriendName, Tags = [Friend.Removable] });
                    AddFriendToHistory(id);
                    onComplete(true, isNew, added.FriendName);
                }
            }, error =>
            {
                Log.Info($"Failed to add friend: {error.Report}");
                onComplete(false, isNew, error.Report);
            });
        }
    }

    // The answers do not tell what the other one has done meanwhile, so the list is read after each change, and after each refusal.

    /// <summary>Invites a player. One who has asked already becomes a friend by this.</summary>
    public void InviteFriend(Friend friend, Action<bool>? onComplete) => Change(static who => new InviteFriend(who), friend, true, Friend.Invite, static now => now is { IsRequested: false }, onComplete);

    public void AcceptInvite(Friend friend, Action<bool>? onComplete) => Change(static who => new AcceptFriendInvite(who), friend, friend.IsRequested, Friend.Removable, static now => now is { IsFriend: true }, onComplete);
    public void DeclineInvite(Friend friend, Action<bool>? onComplete) => Change(static who => new DeclineFriendInvite(who), friend, friend.IsRequested, null, static now => now is null, onComplete);

    /// <summary>Ends a friendship, or withdraws an invitation: if that has been accepted meanwhile, the two stay friends.</summary>
    public void RemoveFriend(Friend friend, Action<bool>? onComplete) =>
        Change(friend.IsInvited ? static who => new DeclineFriendInvite(who) : static who => new RemoveFriend(who), friend, true, null, static now => now is null, onComplete);

    public bool IsFriendWasInHistory(string id) => friendsHistory?.Contains(HashOf(id)) == true;

    public void AddFriendToHistory(string id)
    {
        if (friendsHistory is not null && !IsFriendWasInHistory(id)) friendsHistory.Add(HashOf(id));
    }

    /// <summary>The code by which others add this player.</summary>
    public void GetInviteCode(Action<bool, string>? onComplete)
    {
        if (inviteCode.Length > 0 && onComplete is not null)
        {
            onComplete(true, inviteCode);
            return;
        }
        ServiceClient.PostForm(ServiceClient.Addresses.InvitesAddress, "PLAYFAB_ID", hostController?.playFabID ?? "").Completed += request =>
        {
            if (request.Error == WebError.None) inviteCode = request.Text;
            else Log.Error($"Failed to get invite code: {request.ErrorText}");
            onComplete?.Invoke(request.Error == WebError.None, inviteCode);
        };
    }

    /// <param name="onComplete">Whether somebody has the code, whose id it is, and the code as it was given.</param>
    public void GetPlayerFromInviteCode(string code, Action<bool, string, string> onComplete) =>
        ServiceClient.PostForm(ServiceClient.Addresses.InvitesAddress, "INVITE_CODE", code.ToUpperInvariant()).Completed += request =>
        {
            if (request.Error != WebError.None) onComplete(false, "", code);
            else onComplete(request.Text != "0", request.Text, code);
        };

    /// <param name="tag">What the player is from now on; none: in the list no longer.</param>
    /// <param name="isSo">Whether the list says what was wanted, though the host has refused: the other one was faster.</param>
    private void Change(Func<Invitation, Function<int>> function, Friend friend, bool may, string? tag, Func<Friend?, bool> isSo, Action<bool>? onComplete)
    {
        if (onComplete is null) return;
        if (!may || !Logged || friend.ID.Length == 0)
        {
            onComplete(false);
            return;
        }
        var change = function(new(hostController!.playFabID, friend.ID));
        ServiceClient.Ask(change, result =>
        {
            if (result == 0) Note(friend, tag);
            End(result == 0);
        }, error =>
        {
            Log.Info($"{change.GetType().Name}: {error.Report}");
            if (error.Code == BackEndCode.NoAnswer) onComplete(false);
            else End(false);
        });

        void End(bool done) => ReadAnew(() =>
        {
            var now = Find(friend.ID);
            if (now is not null) friend.Tags = [.. now.Tags];  // the caller's record may be another one
            onComplete(done || isSo(now));
        });
    }

    /// <summary>Notes a change, in case the list cannot be read just now.</summary>
    private void Note(Friend friend, string? tag)
    {
        friendsCache.RemoveAll(known => known.ID == friend.ID);
        if (tag is null) return;
        var changed = friend.Clone();
        changed.Tags = [tag];
        friendsCache.Add(changed);
    }

    private object? Get<T, TSent, TAnswer>(List<CachedData<T>> cache, string id, int minutes, Function<TSent> function, Func<TSent, TAnswer> read, Action<TAnswer> onComplete)
    {
        if (cache.TryGetFresh(id, minutes, out var known))
        {
            onComplete((TAnswer)(object)known!);
            return null;
        }
        if (!Logged)
        {
            onComplete(default!);
            return null;
        }
        var handle = GlobalHandles.CreateHandle();
        ServiceClient.Ask(function, sent => Finish(() => read(sent)), _ => Finish(static () => default!));
        return handle;

        void Finish(Func<TAnswer> take)
        {
            var open = GlobalHandles.IsHandleActive(handle);
            GlobalHandles.CloseHandle(handle);
            if (!open) return;
            var answer = take();
            if (answer is T value) cache.Add(new(id, value));
            onComplete(answer);
        }
    }

    /// <summary>The number by which saves know a player. It must never be computed in another way.</summary>
    internal static int HashOf(string id)
    {
        uint even = 5381, odd = 5381;
        for (var i = 0; i < id.Length && id[i] != 0; i++)
            if (i % 2 == 0) even = even * 33 ^ id[i];
            else odd = odd * 33 ^ id[i];
        return unchecked((int)(even + odd * 1566083941));
    }
}
