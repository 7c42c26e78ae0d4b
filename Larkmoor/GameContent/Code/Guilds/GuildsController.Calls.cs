/*
 * Sends the guild requests and puts their answers into the controller's state. Most go through
 * Send, which makes a handle and passes the answer on only while that handle is open and the
 * controller is not disposed, so closing the returned handle cancels the callbacks. Call reports
 * an error at once, whereas Change, meant for requests that alter something, first reads the guild
 * again. TakeGuild stores a read record, its members and the leader together and then raises
 * OnGuildRead. Ratings and names are answered from caches where possible, and members' points pass
 * through a queue.
 */
using System.Globalization;
using Larkmoor.BackEnd;
using Larkmoor.Services;
using Larkmoor.Social;

namespace Larkmoor.Guilds;

/// <content>What the host is asked. An answer to a closed handle tells nobody.</content>
public sealed partial class GuildsController
{
    private const int InvitedAtOnce = 10;

    /// <summary>Asks which guild the player is in, if any.</summary>
    public object GetMyGuild(Action<string>? onSuccess, Action<string>? onError) => Call(new GetMyGuildAzureV6(), result => TakeGuild(result, onSuccess), onError);

    /// <summary>The same, and has the host choose one when there is none.</summary>
    public void GetOrJoinGuild(Action<string>? onSuccess, Action<string>? onError) => Call(new GetOrJoinMyGuildAzureV6(Language), result => TakeGuild(result, onSuccess), onError);

    public object GetGuildMembers(Action<List<GuildMember>>? onSuccess, Action<string>? onError) => GetGuildMembers(CurrentGuildID, onSuccess, onError);

    public object GetGuildMembers(string guildID, Action<List<GuildMember>>? onSuccess, Action<string>? onError) => Call(new GetFullGuildMembersAzure(guildID), members =>
    {
        // The host lists the leader first. The id is compared when the answer comes, so the list
        // of another guild, or of one left in the meantime, does not change leaderId.
        if (guildID == CurrentGuildID && members.Count > 0) leaderId = members[0].Id;
        onSuccess?.Invoke(members);
    }, onError);

    public void CreateGuild(string groupName, string description, string emblem, string language, bool inviteOnly, Action<GuildRow>? onSuccess, Action<string>? onFail)
    {
        Change(new CreateGuildAzureV5(new(groupName, description, emblem, language, inviteOnly)), guild =>
        {
            // Set before CurrentGuildData, whose setter raises OnGuildChanged: a listener that
            // reads IsLeader then gets the right answer.
            leaderId = Server.playFabID;
            CurrentGuildData = guild;
            GuildLoaded = true;
            onSuccess?.Invoke(currentGuildData!);
        }, onFail);
        // Runs once the request is sent, not when it is answered, so the event counts attempts,
        // refused ones too.
        Note("GuildCreate");
    }

    public void EditGuild(string groupName, string description, string emblem, bool inviteOnly, Action<GuildRow>? onSuccess, Action<string>? onFail)
    {
        // The language is no parameter here: each edit sends the language the game is set to now.
        Change(new EditGuildAzureV5(new(groupName, description, emblem, Language, inviteOnly)), guild =>
        {
            CurrentGuildData = guild;
            onSuccess?.Invoke(currentGuildData!);
        }, onFail);
        Note("GuildEdit");
    }

    public void LeaveGuild(Action? onSuccess, Action<string>? onFail)
    {
        Change(new LeaveGuildAzureV5(Server.playFabID), _ =>
        {
            // Has to come before CurrentGuildData is emptied, because CurrentGuildID is read from
            // that record and would be "" for the listeners.
            Guard.Each(OnGuildLeave, CurrentGuildID);
            leaderId = "";
            // The setter does the rest of the leaving: it empties Members, closes the windows for
            // members only and raises OnGuildChanged.
            CurrentGuildData = null;
            onSuccess?.Invoke();
        }, onFail);
        Note("GuildLeave");
    }

    /// <param name="onFail">Gets a code of <see cref="Response"/>.</param>
    public void JoinGuild(string guildID, Action<GuildRow?>? onSuccess, Action<int>? onFail)
    {
        Join(new JoinGuildAzureV5(guildID), response =>
        {
            // Has to come before Enter, which replaces the record that CurrentGuildID is read
            // from.
            if (CurrentGuildID.Length > 0) Guard.Each(OnGuildLeave, CurrentGuildID);
            if (response.ErrorCode == 0) Enter(response.Value);
        }, onSuccess, onFail);
        Note("GuildJoin");
    }

    /// <param name="immediately">By an invitation from the head of the guild; otherwise a request waits for one of them.</param>
    public void JoinCloseGuild(string guildID, bool immediately, Action<GuildRow?>? onSuccess, Action<int>? onFail)
    {
        Join(immediately ? new JoinCloseGuildImmediatelyAzure(guildID) : new JoinCloseGuildAzure(guildID), response =>
        {
            // Code 0 for a mere request means only that it was lodged, so the player's guild stays
            // as it is, and onSuccess gets that guild, or null without one.
            if (immediately && response.ErrorCode == 0) Enter(response.Value);
        }, onSuccess, onFail);
        Note(immediately ? "GuildJoin" : "GuildJoinRequest");
    }

    public void AcceptJoinGuildRequest(string playfabID, Action? onSuccess, Action? onFail)
    {
        Change(new AcceptJoinGuildRequest(playfabID), _ =>
        {
            // Nobody waits for this look at the guild: onSuccess may run while Members still lacks
            // the new member. OnGuildRead tells when the list has come.
            GetMyGuild(null, null);
            onSuccess?.Invoke();
        }, _ => onFail?.Invoke());
        Note("AcceptJoinRequest");
    }

    /// <summary>The name of a player's guild, "" without one. Names are known for six hours.</summary>
    public object? GetGuildOfPlayer(string playfabID, Action<string>? onSuccess, Action? onFail)
    {
        // The result is null whenever the callback has already run here, for an empty id or a
        // cached name; only a real request gives a handle.
        if (playfabID.Length == 0)
        {
            onFail?.Invoke();
            return null;
        }
        if (nameCache.TryGetFresh(playfabID, NameMinutes, out var known))
        {
            onSuccess?.Invoke(known);
            return null;
        }
        // Does by hand what Call does, because the name is to be cached even when the caller has
        // closed the handle; only the callback depends on it.
        var handle = GlobalHandles.CreateHandle();
        ServiceClient.Ask(new GetGuildOfPlayerAzure(playfabID), name =>
        {
            // "" is not cached, so a player without a guild is asked about anew each time.
            if (name.Length > 0) nameCache.Add(new(playfabID, name));
            if (Close(handle)) onSuccess?.Invoke(name);
        }, _ =>
        {
            if (Close(handle)) onFail?.Invoke();
        });
        return handle;
    }

    /// <summary>
    /// Reads the two filters from the controller's fields at the moment of the call, so set them
    /// first. The next page starts ChunkSize further on.
    /// </summary>
    public object GetGuildsList(int startPosition, Action<List<GuildRow>>? guildsReceive, Action<string>? error) =>
        Ask(new GetGuildsListAzure(new(startPosition, ChunkSize, GuildListLanguageFilter, InviteOnlyFilter)), guildsReceive, error);

    public object FindGuildList(int startPosition, Action<List<GuildRow>>? guildsReceive, Action<string>? error) =>
        Ask(new FindGuildsAzureV5(new(FindGuildName, startPosition, ChunkSize)), guildsReceive, error);

    public object? GetGuildRating(int startPosition, Action<List<GuildRow>>? guildsReceive, Action<string>? error) => GetGuildRating(startPosition, guildsReceive, error, ChunkSize);

    /// <summary>Guilds in order. Between tournaments nothing moves, so what was read once is known.</summary>
    public object? GetGuildRating(int startPosition, Action<List<GuildRow>>? guildsReceive, Action<string>? error, int chunkSize)
    {
        // During a tournament the places move, so nothing read earlier may be used.
        if (QuestSetController.Instance.IsTournamentActive) ratingCache.Clear();
        // Gathers cached guilds from startPosition up to the first gap, and only a full page is
        // answered from them. With start 100 and size 100, a gap at place 150 ends the run at 50
        // guilds and the whole page is asked for. A last page shorter than chunkSize is therefore
        // asked for each time.
        var known = new List<GuildRow>();
        while (known.Count < chunkSize && ratingCache.TryGetValue(startPosition + known.Count, out var guild)) known.Add(guild);
        if (known.Count == chunkSize)
        {
            guildsReceive?.Invoke(known);
            return null;
        }
        return Ask(new GetGuildRatingAzure(new(startPosition, chunkSize, "", 0)), page =>
        {
            // Checked again because a tournament may have begun while the request was under way.
            // The key is the place in the whole rating, not in the page.
            if (!QuestSetController.Instance.IsTournamentActive)
                for (var i = 0; i < page.Count; i++) ratingCache[startPosition + i] = page[i];
            guildsReceive?.Invoke(page);
        }, error);
    }

    /// <summary>The first of all guilds; none when there are none.</summary>
    public object? GetTopGuild(Action<GuildRow?>? onComplete, Action<string>? onError) => GetGuildRating(0, page => onComplete?.Invoke(page.FirstOrDefault()), onError, 1);

    /// <param name="guildsReceive">Gets the guild's place, counted from 0, and the guilds around it.</param>
    public object GetMyGuildRatingLeaderboard(Action<int, List<GuildRow>>? guildsReceive, Action<string>? error) => Place(new GetMyGuildRatingAzure(CurrentGuildID), guildsReceive, error);
    public object GetGuildRatingByName(string guildName, Action<int, List<GuildRow>>? guildsReceive, Action<string>? error) => Place(new GetGuildRatingByNameAzure(guildName), guildsReceive, error);

    public void KickMember(GuildMember guildMember, Action? onSuccess, Action<string>? onFail)
    {
        Change(new KickMemberAzureV5(guildMember), _ =>
        {
            // Drops the cached guild name and profile at once, without relying on the read that
            // follows, which may fail.
            ForgetGuildOf(guildMember.Id);
            // The caller hears of the success only after the guild has been looked at, and hears
            // of it even when that look fails.
            Read(onSuccess);
        }, onFail);
        Note("KickMember");
    }

    public void AssignLeader(GuildRow guild, GuildMember guildMember, Action? onSuccess, Action<string>? onFail)
    {
        Change(new CustomSetGuildAdminAzure(guildMember.Id), _ =>
        {
            // The guild passed in need not be the player's own, and leaderId speaks only of the
            // player's own.
            if (guild.GroupID == CurrentGuildID) leaderId = guildMember.Id;
            // A co-leader who becomes leader gives up the former post, so the records don't name
            // one player for both.
            if (guild.CoLeaderId == guildMember.Id) NoteCoLeader(guild, null);
            Read(onSuccess);
        }, onFail);
        Note("AssignLeader");
    }

    /// <param name="guildMember">None: there is no co-leader any more.</param>
    public void AssignCoLeader(GuildRow guild, GuildMember? guildMember, Action? onSuccess, Action<string>? onFail)
    {
        Change(new CustomSetGuildCoAdminAzure(guildMember?.Id), appointed =>
        {
            // The host can answer without an error and still not appoint; that false is turned
            // into a failure, after the guild has been read again.
            if (appointed)
            {
                NoteCoLeader(guild, guildMember?.Id);
                Read(onSuccess);
            }
            else Read(() => onFail?.Invoke("false AssignCoLeader"));
        }, onFail);
        Note("AssignLeader");
    }

    /// <summary>Notes who is co-leader now, in the caller's record of the guild and in this controller's, which may be another one.</summary>
    private void NoteCoLeader(GuildRow guild, string? id)
    {
        guild.CoLeaderId = id;
        if (guild.GroupID == CurrentGuildID) currentGuildData!.CoLeaderId = id;
    }

    public object GetMyPlaceInLastTournament(Action<GetPlaceInLastTournamentAzureV7Response?>? onSuccess, Action? onFail) =>
        Call(new GetPlaceInLastTournamentAzureV8(CurrentGuildID), place => onSuccess?.Invoke(place), _ => onFail?.Invoke());

    /// <param name="onSuccess">Gets whether the name is free.</param>
    public void CheckGuildName(string guildName, Action<bool>? onSuccess, Action? onFail) => Call(new CheckGuildNameAzure(guildName), isFree => onSuccess?.Invoke(isFree), _ => onFail?.Invoke());

    /// <summary>Invites ten at a time, until one time fails. The host invites nobody who has ended the friendship, and does not say so: then this fails at once.</summary>
    public void InviteFriendsToGuild(List<FriendsController.Friend> friends, Action? onSuccess, Action? onFail)
    {
        Server.friends.ReadAnew(() =>
        {
            // One person who is no longer a friend stops the whole list before anything is sent.
            // An empty list passes and ends in onSuccess without an invitation.
            if (friends.TrueForAll(static friend => Server.friends.Find(friend.ID) is { IsFriend: true })) Invite(friends);
            else onFail?.Invoke();
        });

        // Calls itself with the rest after each success: 23 friends go as 10, 10 and 3, and the
        // empty rest then calls onSuccess. If the second group fails, the first ten stay invited
        // and the last three are not asked.
        void Invite(List<FriendsController.Friend> left)
        {
            if (left.Count == 0) onSuccess?.Invoke();
            else InviteFriends([.. left.Take(InvitedAtOnce)], () => Invite([.. left.Skip(InvitedAtOnce)]), onFail);
        }
    }

    public void InviteFriends(List<FriendsController.Friend> friends, Action? onSuccess, Action? onFail)
    {
        Change(new InviteFriendsToGuildAzure(new(CurrentGuildName, CurrentGuildID, friends.ConvertAll(static friend => friend.ID), IsLeader || IsCoLeader)),
            _ => onSuccess?.Invoke(), _ => onFail?.Invoke());
        Analytics.SendEvent("GuildActions:GuildAddFriend");
    }

    public void GetGuildInfo(string guildID, Action<GuildRow>? onSuccess, Action? onFail) => Call(new GetGuildRow(guildID), answer =>
    {
        // An answer with code 0 but no record counts as a failure too, so onSuccess never gets
        // null.
        if (answer is { ErrorCode: 0, Value: { } guild })
        {
            onSuccess?.Invoke(guild);
            return;
        }
        Log.Info($"No such guild {guildID}");
        onFail?.Invoke();
    }, _ => onFail?.Invoke());

    /// <summary>A member's points. Five are asked for at a time, the others wait their turn.</summary>
    public void GetInfoAboutGuildMember(GuildMember member, Action<GuildMember?>? onSuccess, Action<string>? onError)
    {
        // A waiting request keeps its callbacks in the queue and comes back through this same
        // method when the setter of RequestsNum takes it out.
        if (RequestsNum >= MostMemberRequests)
        {
            memberRequests.Enqueue((member, onSuccess, onError));
            return;
        }
        RequestsNum++;
        // No handle is made here, so the caller has nothing with which to cancel.
        ServiceClient.Ask(new GetInfoAboutGuildMemberAzure(member.Id), found =>
        {
            // Lowered before the callback, so that the next in the queue starts even if the
            // callback throws.
            RequestsNum--;
            onSuccess?.Invoke(found);
        }, error =>
        {
            RequestsNum--;
            Log.Info(error.Report);
            onError?.Invoke(error.Report);
        });
    }

    /// <summary>
    /// The setter drives the queue. With six asked for, five are sent and the sixth waits; the
    /// first answer sets 4, which takes out the sixth, and its own call sets 5 again. Changing the
    /// counter without the setter would leave the queue standing. After disposal nothing more is
    /// taken out.
    /// </summary>
    public int RequestsNum
    {
        get => requestsNum;
        private set
        {
            requestsNum = value;
            if (value < MostMemberRequests && !disposed && memberRequests.TryDequeue(out var next)) GetInfoAboutGuildMember(next.Member, next.OnSuccess, next.OnError);
        }
    }

    /// <summary>How many members a guild may have.</summary>
    public void GetMaxGuildFillness(Action<int>? onSuccess, Action? onFail) => AzureManager.Function("GetMaxGuildFillness").Completed += request =>
    {
        // Text that is not a whole number counts as a failure like a web error, and FetchCapacity
        // then tries again later.
        if (request.Error == WebError.None && int.TryParse(request.Text, CultureInfo.InvariantCulture, out var most)) onSuccess?.Invoke(most);
        else
        {
            Log.Info($"Failed to get guilds capacity: {request.ErrorText}");
            onFail?.Invoke();
        }
    };

    private static string Language => $"{InstancesManager.LocalizationManager?.CurLocalization?.Language ?? LocalizationManager.Locale.English}";

    /// <summary>
    /// Takes over a guild just joined. The answer has no member list, so IsLeader is false and
    /// Members is empty until GetMyGuild has been answered, but CurrentGuildData is already right
    /// for the caller's onSuccess.
    /// </summary>
    private void Enter(GuildRow? guild)
    {
        leaderId = "";  // the next look at the guild brings it
        CurrentGuildData = guild;
        GuildLoaded = true;
        GetMyGuild(null, null);
    }

    private void TakeGuild(GetMyGuildResponse response, Action<string>? onSuccess)
    {
        // Without a record any members sent along are ignored, so no guild always means an empty
        // list and no leader.
        var members = response.GuildRow is null ? [] : response.GuildMembers ?? [];
        leaderId = members.FirstOrDefault()?.Id ?? "";
        // Has to come before Members is compared and set: when the guild changes, the setter
        // empties Members, which would wipe out a list stored earlier.
        CurrentGuildData = response.GuildRow;
        HashSet<string> moved = [.. Members.Select(static member => member.Id)];
        // Leaves the ids that stand in only one of the lists: from A, B, C before and B, C, D now,
        // A has left and D has joined. Names cached for those who stayed remain.
        moved.SymmetricExceptWith(members.Select(static member => member.Id));
        foreach (var id in moved) ForgetGuildOf(id);
        (Members, GuildLoaded) = (members, true);
        // Raised last, when the leader, record and members agree with one another.
        Guard.Each(OnGuildRead);
        onSuccess?.Invoke(CurrentGuildName);
    }

    /// <summary>What is known of a player who has joined or left names the former guild.</summary>
    private void ForgetGuildOf(string player)
    {
        // The cache is keyed by the player's id, so Name here is the player and not the guild.
        nameCache.RemoveAll(known => known.Name == player);
        Server.friends.ForgetProfile(player);
    }

    /// <summary>
    /// Runs take first, because onSuccess is given CurrentGuildData and must see the guild that
    /// take has entered. A failed request has no code of its own and is reported as
    /// Response.Failed.
    /// </summary>
    private void Join(Function<GuildAnswer> function, Action<GuildAnswer> take, Action<GuildRow?>? onSuccess, Action<int>? onFail) => Call(function, response =>
    {
        take(response);
        if (response.ErrorCode == 0) onSuccess?.Invoke(CurrentGuildData);
        else onFail?.Invoke(response.ErrorCode);
    }, _ => onFail?.Invoke(Response.Failed));

    private object Place(Function<GetMyGuildRatingLeaderboardResponse> function, Action<int, List<GuildRow>>? guildsReceive, Action<string>? error) =>
        Call(function, place => guildsReceive?.Invoke(place.Position, place.Guilds), error);

    private object Ask<T>(Function<T> function, Action<T>? onSuccess, Action<string>? onError) => Call(function, answer => onSuccess?.Invoke(answer), onError);

    /// <summary>Looks at the player's guild, and goes on whether that succeeds or not.</summary>
    private void Read(Action? then) => GetMyGuild(_ => then?.Invoke(), _ => then?.Invoke());

    /// <summary>Asks for a change. A refusal means that something else has changed before, so the guild is looked at before the caller hears of it.</summary>
    private void Change<T>(Function<T> function, Action<T> onAnswer, Action<string>? onError) => Send(function, onAnswer, error =>
    {
        // Without an answer there is no refusal to look into, so the caller hears at once.
        if (error.Code == BackEndCode.NoAnswer) onError?.Invoke(error.Report);
        else Read(() => onError?.Invoke(error.Report));
    });

    private object Call<T>(Function<T> function, Action<T> onAnswer, Action<string>? onError) => Send(function, onAnswer, error => onError?.Invoke(error.Report));

    private object Send<T>(Function<T> function, Action<T> onAnswer, Action<BackEndError> onError)
    {
        // Made before the request, so that the callbacks can test it whenever the answer comes.
        var handle = GlobalHandles.CreateHandle();
        ServiceClient.Ask(function, answer =>
        {
            if (Close(handle)) onAnswer(answer);
        }, error =>
        {
            // Logged before the handle is tested, so a failure shows in the log even when the
            // caller has cancelled.
            Log.Info($"{function.GetType().Name}: {error.Report}");
            if (Close(handle)) onError(error);
        });
        return handle;
    }

    /// <summary>
    /// True only the first time for an open handle, and never after disposal. The state must be
    /// read before closing, since afterwards the handle would always seem cancelled.
    /// </summary>
    private bool Close(object handle)
    {
        var open = GlobalHandles.IsHandleActive(handle);
        GlobalHandles.CloseHandle(handle);
        return open && !disposed;
    }

    private static void Note(string action)
    {
        Analytics.SendEvent($"GuildActions:{action}");
        Log.Info(action);
    }
}
