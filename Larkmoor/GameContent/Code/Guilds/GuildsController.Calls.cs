using System.Globalization;
using Larkmoor.BackEnd;
using Larkmoor.Services;
using Larkmoor.Social;
using Newtonsoft.Json;

namespace Larkmoor.Guilds;

/// <content>What the host is asked. An answer to a closed handle tells nobody.</content>
public sealed partial class GuildsController
{
    private const int InvitedAtOnce = 10;

    /// <summary>Asks which guild the player is in, if any.</summary>
    public object GetMyGuild(Action<string>? onSuccess, Action<string>? onError) => Call("GetMyGuildAzureV6", null, result => TakeGuild(result, onSuccess), onError);

    /// <summary>The same, and has the host choose one when there is none.</summary>
    public void GetOrJoinGuild(Action<string>? onSuccess, Action<string>? onError) => Call("GetOrJoinMyGuildAzureV6", Language, result => TakeGuild(result, onSuccess), onError);

    public object GetGuildMembers(Action<List<GuildMember>>? onSuccess, Action<string>? onError) => GetGuildMembers(CurrentGuildID, onSuccess, onError);

    public object GetGuildMembers(string guildID, Action<List<GuildMember>>? onSuccess, Action<string>? onError) => Call("GetFullGuildMembersAzure", guildID, result =>
    {
        var members = Read<List<GuildMember>>(result);
        if (guildID == CurrentGuildID && members.Count > 0) leaderId = members[0].Id;
        onSuccess?.Invoke(members);
    }, onError);

    public void CreateGuild(string groupName, string description, string emblem, string language, bool inviteOnly, Action<GuildRow>? onSuccess, Action<string>? onFail)
    {
        Call("CreateGuildAzureV5", new CreateGuildParameters(groupName, description, emblem, language, inviteOnly), result =>
        {
            var guild = Read<GuildRow>(result);
            leaderId = Server.playFabID;
            CurrentGuildData = guild;
            GuildLoaded = true;
            onSuccess?.Invoke(currentGuildData!);
        }, onFail);
        Note("GuildCreate");
    }

    public void EditGuild(string groupName, string description, string emblem, bool inviteOnly, Action<GuildRow>? onSuccess, Action<string>? onFail)
    {
        Call("EditGuildAzureV5", new CreateGuildParameters(groupName, description, emblem, Language, inviteOnly), result =>
        {
            CurrentGuildData = Read<GuildRow>(result);
            onSuccess?.Invoke(currentGuildData!);
        }, onFail);
        Note("GuildEdit");
    }

    public void LeaveGuild(Action? onSuccess, Action<string>? onFail)
    {
        Call("LeaveGuildAzureV5", Server.playFabID, _ =>
        {
            Guard.Each(OnGuildLeave, CurrentGuildID);
            leaderId = "";
            CurrentGuildData = null;
            onSuccess?.Invoke();
        }, onFail);
        Note("GuildLeave");
    }

    /// <param name="onFail">Gets a code of <see cref="Response"/>.</param>
    public void JoinGuild(string guildID, Action<GuildRow?>? onSuccess, Action<int>? onFail)
    {
        Join("JoinGuildAzureV5", guildID, response =>
        {
            if (CurrentGuildID.Length > 0) Guard.Each(OnGuildLeave, CurrentGuildID);
            if (response.ErrorCode == 0) Enter(response.Value);
        }, onSuccess, onFail);
        Note("GuildJoin");
    }

    /// <param name="immediately">By an invitation from the head of the guild; otherwise a request waits for one of them.</param>
    public void JoinCloseGuild(string guildID, bool immediately, Action<GuildRow?>? onSuccess, Action<int>? onFail)
    {
        Join(immediately ? "JoinCloseGuildImmediatelyAzure" : "JoinCloseGuildAzure", guildID, response =>
        {
            if (immediately && response.ErrorCode == 0) Enter(response.Value);
        }, onSuccess, onFail);
        Note(immediately ? "GuildJoin" : "GuildJoinRequest");
    }

    public void AcceptJoinGuildRequest(string playfabID, Action? onSuccess, Action? onFail)
    {
        Call("AcceptJoinGuildRequest", playfabID, _ =>
        {
            GetMyGuild(null, null);
            onSuccess?.Invoke();
        }, _ => onFail?.Invoke());
        Note("AcceptJoinRequest");
    }

    /// <summary>The name of a player's guild, "" without one. Names are known for six hours.</summary>
    public object? GetGuildOfPlayer(string playfabID, Action<string>? onSuccess, Action? onFail)
    {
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
        var handle = GlobalHandles.CreateHandle();
        Server.RunFunction("GetGuildOfPlayerAzure", playfabID, result =>
        {
            var name = result is ['"', ..] ? JsonConvert.DeserializeObject<string>(result) ?? "" : "";
            if (name.Length > 0) nameCache.Add(new(playfabID, name));
            if (Close(handle)) onSuccess?.Invoke(name);
        }, _ =>
        {
            if (Close(handle)) onFail?.Invoke();
        });
        return handle;
    }

    public object GetGuildsList(int startPosition, Action<List<GuildRow>>? guildsReceive, Action<string>? error) =>
        Ask("GetGuildsListAzure", new GetGuildsRequest(startPosition, ChunkSize, GuildListLanguageFilter, InviteOnlyFilter), guildsReceive, error);

    public object FindGuildList(int startPosition, Action<List<GuildRow>>? guildsReceive, Action<string>? error) =>
        Ask("FindGuildsAzureV5", new FindGuildRequest(FindGuildName, startPosition, ChunkSize), guildsReceive, error);

    public object? GetGuildRating(int startPosition, Action<List<GuildRow>>? guildsReceive, Action<string>? error) => GetGuildRating(startPosition, guildsReceive, error, ChunkSize);

    /// <summary>Guilds in order. Between tournaments nothing moves, so what was read once is known.</summary>
    public object? GetGuildRating(int startPosition, Action<List<GuildRow>>? guildsReceive, Action<string>? error, int chunkSize)
    {
        if (QuestSetController.Instance.IsTournamentActive) ratingCache.Clear();
        var known = new List<GuildRow>();
        while (known.Count < chunkSize && ratingCache.TryGetValue(startPosition + known.Count, out var guild)) known.Add(guild);
        if (known.Count == chunkSize)
        {
            guildsReceive?.Invoke(known);
            return null;
        }
        return Ask<List<GuildRow>>("GetGuildRatingAzure", new GetGuildsRequest(startPosition, chunkSize, "", 0), page =>
        {
            if (!QuestSetController.Instance.IsTournamentActive)
                for (var i = 0; i < page.Count; i++) ratingCache[startPosition + i] = page[i];
            guildsReceive?.Invoke(page);
        }, error);
    }

    /// <summary>The first of all guilds; none when there are none.</summary>
    public object? GetTopGuild(Action<GuildRow?>? onComplete, Action<string>? onError) => GetGuildRating(0, page => onComplete?.Invoke(page.FirstOrDefault()), onError, 1);

    /// <param name="guildsReceive">Gets the guild's place, counted from 0, and the guilds around it.</param>
    public object GetMyGuildRatingLeaderboard(Action<int, List<GuildRow>>? guildsReceive, Action<string>? error) => Place("GetMyGuildRatingAzure", CurrentGuildID, guildsReceive, error);
    public object GetGuildRatingByName(string guildName, Action<int, List<GuildRow>>? guildsReceive, Action<string>? error) => Place("GetGuildRatingByNameAzure", guildName, guildsReceive, error);

    public void KickMember(GuildMember guildMember, Action? onSuccess, Action<string>? onFail)
    {
        Call("KickMemberAzureV5", guildMember, _ =>
        {
            GetMyGuild(null, null);
            onSuccess?.Invoke();
        }, onFail);
        Note("KickMember");
    }

    public void AssignLeader(GuildRow guild, GuildMember guildMember, Action? onSuccess, Action<string>? onFail)
    {
        Call("CustomSetGuildAdminAzure", guildMember.Id, _ =>
        {
            if (guild.GroupID == CurrentGuildID) leaderId = guildMember.Id;
            if (guild.CoLeaderId == guildMember.Id) NoteCoLeader(guild, null);
            onSuccess?.Invoke();
        }, onFail);
        Note("AssignLeader");
    }

    /// <param name="guildMember">None: there is no co-leader any more.</param>
    public void AssignCoLeader(GuildRow guild, GuildMember? guildMember, Action? onSuccess, Action<string>? onFail)
    {
        Call("CustomSetGuildCoAdminAzure", guildMember?.Id, result =>
        {
            if (result == "true")
            {
                NoteCoLeader(guild, guildMember?.Id);
                onSuccess?.Invoke();
            }
            else onFail?.Invoke("false AssignCoLeader");
        }, onFail);
        Note("AssignLeader");
    }

    /// <summary>Whoever has looked at the guild for a while holds an older record of it than this controller.</summary>
    private void NoteCoLeader(GuildRow guild, string? id)
    {
        guild.CoLeaderId = id;
        if (guild.GroupID == CurrentGuildID) currentGuildData!.CoLeaderId = id;
    }

    public object GetMyPlaceInLastTournament(Action<GetPlaceInLastTournamentAzureV7Response?>? onSuccess, Action? onFail) =>
        Call("GetPlaceInLastTournamentAzureV8", CurrentGuildID, result => onSuccess?.Invoke(result is null ? null : Read<GetPlaceInLastTournamentAzureV7Response>(result)), _ => onFail?.Invoke());

    /// <param name="onSuccess">Gets whether the name is free.</param>
    public void CheckGuildName(string guildName, Action<bool>? onSuccess, Action? onFail) => Call("CheckGuildNameAzure", guildName, result =>
    {
        if (result is "true" or "false") onSuccess?.Invoke(result == "true");
        else onFail?.Invoke();
    }, _ => onFail?.Invoke());

    /// <summary>Invites ten at a time, until one time fails.</summary>
    public void InviteFriendsToGuild(List<FriendsController.Friend> friends, Action? onSuccess, Action? onFail)
    {
        if (friends.Count == 0) onSuccess?.Invoke();
        else InviteFriends([.. friends.Take(InvitedAtOnce)], () => InviteFriendsToGuild([.. friends.Skip(InvitedAtOnce)], onSuccess, onFail), onFail);
    }

    public void InviteFriends(List<FriendsController.Friend> friends, Action? onSuccess, Action? onFail)
    {
        Call("InviteFriendsToGuildAzure", new InviteToGuildParameters(CurrentGuildName, CurrentGuildID, friends.ConvertAll(static friend => friend.ID), IsLeader || IsCoLeader),
            _ => onSuccess?.Invoke(), _ => onFail?.Invoke());
        Analytics.SendEvent("GuildActions:GuildAddFriend");
    }

    public void GetGuildInfo(string guildID, Action<GuildRow>? onSuccess, Action? onFail) => Call("GetGuildRow", guildID, result =>
    {
        if (Read<Response>(result) is { ErrorCode: 0, Value: { } guild })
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
        if (RequestsNum >= MostMemberRequests)
        {
            memberRequests.Enqueue((member, onSuccess, onError));
            return;
        }
        RequestsNum++;
        Server.RunFunction("GetInfoAboutGuildMemberAzure", member.Id, result =>
        {
            RequestsNum--;
            Try(() => onSuccess?.Invoke(result is null ? null : Read<GuildMember>(result)), onError);
        }, error =>
        {
            RequestsNum--;
            Log.Info(error.Report);
            onError?.Invoke(error.Report);
        });
    }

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
        if (request.Error == WebError.None && int.TryParse(request.Text, CultureInfo.InvariantCulture, out var most)) onSuccess?.Invoke(most);
        else
        {
            Log.Info($"Failed to get guilds capacity: {request.ErrorText}");
            onFail?.Invoke();
        }
    };

    private static string Language => $"{InstancesManager.LocalizationManager?.CurLocalization?.Language ?? LocalizationManager.Locale.English}";

    private void Enter(GuildRow? guild)
    {
        leaderId = "";  // the next look at the guild brings it
        CurrentGuildData = guild;
        GuildLoaded = true;
        GetMyGuild(null, null);
    }

    private void TakeGuild(string? result, Action<string>? onSuccess)
    {
        var response = result is null ? throw new JsonException("res.FunctionResult == null") : Read<GetMyGuildResponse>(result);
        leaderId = response.GuildRow is null ? "" : response.GuildMembers is [var first, ..] ? first.Id : throw new JsonException("The guild has no members.");
        CurrentGuildData = response.GuildRow;
        GuildLoaded = true;
        onSuccess?.Invoke(CurrentGuildName);
    }

    /// <summary>Without a result nobody has joined anything.</summary>
    private void Join(string function, string guildID, Action<Response> take, Action<GuildRow?>? onSuccess, Action<int>? onFail) => Call(function, guildID, result =>
    {
        var response = Read<Response>(result);
        take(response);
        if (response.ErrorCode == 0) onSuccess?.Invoke(CurrentGuildData);
        else onFail?.Invoke(response.ErrorCode);
    }, _ => onFail?.Invoke(Response.Failed));

    private object Place(string function, string parameter, Action<int, List<GuildRow>>? guildsReceive, Action<string>? error) =>
        Ask<GetMyGuildRatingLeaderboardResponse>(function, parameter, place => guildsReceive?.Invoke(place.Position, place.Guilds), error);

    private object Ask<T>(string function, object parameter, Action<T>? onSuccess, Action<string>? onError) => Call(function, parameter, result => onSuccess?.Invoke(Read<T>(result)), onError);

    private object Call(string function, object? parameter, Action<string?> onResult, Action<string>? onError)
    {
        var handle = GlobalHandles.CreateHandle();
        Server.RunFunction(function, parameter, result =>
        {
            if (Close(handle)) Try(() => onResult(result), onError);
        }, error =>
        {
            Log.Info($"{function}: {error.Report}");
            if (Close(handle)) onError?.Invoke(error.Report);
        });
        return handle;
    }

    private static void Try(Action read, Action<string>? onError)
    {
        try
        {
            read();
        }
        catch (JsonException e)
        {
            Log.Info(e.Message);
            onError?.Invoke(e.Message);
        }
    }

    private bool Close(object handle)
    {
        var open = GlobalHandles.IsHandleActive(handle);
        GlobalHandles.CloseHandle(handle);
        return open && !disposed;
    }

    /// <exception cref="JsonException">This is no such answer.</exception>
    private static T Read<T>(string? result) => (result is null ? default : Stored.Outside.Read<T>(result)) ?? throw new JsonException("The answer is empty.");

    private static void Note(string action)
    {
        Analytics.SendEvent($"GuildActions:{action}");
        Log.Info(action);
    }
}
