using System.Text;
using System.Text.Json;

namespace Larkmoor.Services;

/// <summary>A function of the game's own. Its name is its type's name, as it is with calls.</summary>
public abstract record Function<TAnswer>
{
    /// <summary>Whether it may come back without an answer.</summary>
    protected virtual bool IsOptional => false;

    /// <summary>JSON, or none.</summary>
    public abstract string? WriteParameter();

    /// <exception cref="JsonException">This is no such answer.</exception>
    public TAnswer ReadAnswer(string? value)
    {
        if (value is not null && this is ITextAnswer) value = JsonSerializer.Deserialize<string>(value);
        if (value is not null) return Wire.Read<TAnswer>(Encoding.UTF8.GetBytes(value)) ?? throw new JsonException("The answer is empty.");
        return typeof(TAnswer) == typeof(Nothing) ? (TAnswer)(object)new Nothing() : IsOptional ? default! : throw new JsonException("The answer is missing.");
    }
}

/// <param name="Parameter">In the form in which it travels.</param>
public abstract record Function<TParameter, TAnswer>(TParameter Parameter) : Function<TAnswer>
{
    public sealed override string? WriteParameter() => Parameter is null or Nothing ? null : Wire.WriteText(Parameter);
}

/// <summary>A function of an older kind, which is run as a script: why it failed is not told.</summary>
public interface IScript;

/// <summary>A script whose answer travels as a text that holds the JSON.</summary>
public interface ITextAnswer : IScript;

// Accounts and statistics

public sealed record DeletePlayer() : Function<Nothing, Nothing>(new Nothing());
public sealed record UpdateStatistics(List<Statistic> Values) : Function<List<Statistic>, bool>(Values), IScript;

/// <summary>For moderators: keeps a player out of the chat.</summary>
public sealed record BanFromChat(string PlayerId) : Function<string, Nothing>(PlayerId);

/// <summary>For moderators: marks the own account as a developer's.</summary>
public sealed record SetDeveloper() : Function<Nothing, Nothing>(new Nothing()), IScript;

/// <summary>The first places of a location's list.</summary>
public sealed record GetAndUpdateLeaderboardV2(LocationKeeper Location) : Function<LocationKeeper, List<TopListRow>>(Location), ITextAnswer;
public sealed record LocationKeeper(string location);

/// <param name="Pos">From 1 on.</param>
public sealed record TopListRow(string Name, int Points, string PlayFabId, string GuildName, int Pos);

// Friends

public sealed record GetAndCheckFriendsList() : Function<Nothing, List<FriendRow>>(new Nothing());

/// <param name="Tags">How far the friendship has come: "Request", "Invite" or "Removable".</param>
public sealed record FriendRow(string ID, string FBID, string DisplayName, int Level, List<string> Tags);

public sealed record InviteFriend(Invitation Invitation) : Function<Invitation, int>(Invitation);
public sealed record AcceptFriendInvite(Invitation Invitation) : Function<Invitation, int>(Invitation);
public sealed record DeclineFriendInvite(Invitation Invitation) : Function<Invitation, int>(Invitation);
public sealed record RemoveFriend(Invitation Invitation) : Function<Invitation, int>(Invitation);

/// <param name="SourceID">The caller; any other is refused.</param>
public sealed record Invitation(string SourceID, string TargetID);

/// <summary>Makes a friend of a player whose invite code the caller has just looked up.</summary>
public sealed record AddFriend(string PlayerId) : Function<string, AddFriendResult>(PlayerId);
public sealed record AddFriendResult(string FriendName, int ErrorCode);

public sealed record GetPeopleForInvite() : Function<Nothing, List<FriendRow>>(new Nothing()), ITextAnswer;
public sealed record GetPlayersLevels(List<string> PlayerIds) : Function<List<string>, Dictionary<string, int>>(PlayerIds), ITextAnswer;
public sealed record GetPlayerLevel(string PlayerId) : Function<string, StatisticValue>(PlayerId), ITextAnswer;
public sealed record StatisticValue(string StatisticName, int Value, int Version);

/// <summary>1 for a man.</summary>
public sealed record GetPlayerGender(string PlayerId) : Function<string, int>(PlayerId), ITextAnswer;
public sealed record GetFullFriendProfile(string PlayerId) : Function<string, FriendProfile>(PlayerId), ITextAnswer;

public sealed record FriendProfile
{
    public int Level { get; set; }
    public int Monsters { get; set; }
    public int Experience { get; set; }
    public int Collections { get; set; }
    public int Male { get; set; }
    public int FriendsNum { get; set; }
    public DateTime LastSeen { get; set; }
    public string GuildID { get; set; } = "";
    public string GuildName { get; set; } = "";
}

/// <summary>Asks friends for an item, or sends it. The answer holds those whom nothing has reached; there is none when there are none.</summary>
public sealed record SendRequest(GiftParameters Gift) : Function<GiftParameters, List<string>?>(Gift)
{
    protected override bool IsOptional => true;
}

/// <param name="Type">"request" or "answer".</param>
/// <param name="Key">The caller; any other is refused.</param>
/// <param name="Data">Path of the item.</param>
public sealed record GiftParameters(List<string> Targets, string Type, string Key, string Data, int RetryLimit = 1);

/// <summary>Forgets what friends have asked or sent. The answer holds what was not there; there is none when all went well.</summary>
public sealed record RemoveRequests(RemoveRequestData Requests) : Function<RemoveRequestData, List<string>?>(Requests)
{
    protected override bool IsOptional => true;
}

public sealed record RemoveRequestData(List<string> IDs);

// Inbox

public sealed record CheckMessagesAzure() : Function<Nothing, List<GuildMessageContainer>>(new Nothing());

/// <param name="GuildMessageString">JSON of the type's own form.</param>
public sealed record GuildMessageContainer(long ID, string MessageType, string GuildMessageString);
public sealed record ForgetMessages(List<long> Ids) : Function<List<long>, Nothing>(Ids);

// What anybody may know of guilds

public sealed record GetMyGuildAzureV6() : Function<Nothing, GetMyGuildResponse>(new Nothing());
public sealed record GetFullGuildMembersAzure(string GuildId) : Function<string, List<GuildMember>>(GuildId);
public sealed record GetInfoAboutGuildMemberAzure(string PlayerId) : Function<string, GuildMember?>(PlayerId)
{
    protected override bool IsOptional => true;
}

/// <summary>The name of a player's guild, "" without one.</summary>
public sealed record GetGuildOfPlayerAzure(string PlayerId) : Function<string, string>(PlayerId);
public sealed record GetGuildRow(string GuildId) : Function<string, GuildAnswer>(GuildId);
public sealed record GetGuildsListAzure(GetGuildsRequest Page) : Function<GetGuildsRequest, List<GuildRow>>(Page);
public sealed record FindGuildsAzureV5(FindGuildRequest Search) : Function<FindGuildRequest, List<GuildRow>>(Search);
public sealed record GetGuildRatingAzure(GetGuildsRequest Page) : Function<GetGuildsRequest, List<GuildRow>>(Page);
public sealed record GetMyGuildRatingAzure(string GuildId) : Function<string, GetMyGuildRatingLeaderboardResponse>(GuildId);
public sealed record GetGuildRatingByNameAzure(string Name) : Function<string, GetMyGuildRatingLeaderboardResponse>(Name);

// Founding, joining, running and leaving guilds

public sealed record CreateGuildAzureV5(CreateGuildParameters Guild) : Function<CreateGuildParameters, GuildRow>(Guild);
public sealed record EditGuildAzureV5(CreateGuildParameters Guild) : Function<CreateGuildParameters, GuildRow>(Guild);

/// <summary>Whether the name is free.</summary>
public sealed record CheckGuildNameAzure(string Name) : Function<string, bool>(Name);
public sealed record GetOrJoinMyGuildAzureV6(string Language) : Function<string, GetMyGuildResponse>(Language);
public sealed record JoinGuildAzureV5(string GuildId) : Function<string, GuildAnswer>(GuildId);

/// <summary>Asks the head of a guild to be let in.</summary>
public sealed record JoinCloseGuildAzure(string GuildId) : Function<string, GuildAnswer>(GuildId);

/// <summary>Follows an invitation from the head of a guild.</summary>
public sealed record JoinCloseGuildImmediatelyAzure(string GuildId) : Function<string, GuildAnswer>(GuildId);
public sealed record AcceptJoinGuildRequest(string PlayerId) : Function<string, Nothing>(PlayerId);

/// <param name="PlayerId">The caller; any other is refused.</param>
public sealed record LeaveGuildAzureV5(string PlayerId) : Function<string, Nothing>(PlayerId);
public sealed record KickMemberAzureV5(GuildMember Member) : Function<GuildMember, Nothing>(Member);
public sealed record CustomSetGuildAdminAzure(string PlayerId) : Function<string, bool>(PlayerId);

/// <param name="PlayerId">None: there is no co-leader any more.</param>
public sealed record CustomSetGuildCoAdminAzure(string? PlayerId) : Function<string?, bool>(PlayerId);
public sealed record InviteFriendsToGuildAzure(InviteToGuildParameters Invitation) : Function<InviteToGuildParameters, Nothing>(Invitation);

// Tournaments

/// <summary>A player's record in the running tournament. What has been done is told to that player alone.</summary>
public sealed record GetPlayerGuildRating(string PlayerId) : Function<string, PersonalRatingData>(PlayerId);
public sealed record AddPersonalGuildRatingWithData(PersonalRatingData Cups) : Function<PersonalRatingData, AddPersonalGuildRatingResponse>(Cups);
public sealed record SetPersonalGuildRatingData(string Data) : Function<string, Nothing>(Data);
public sealed record SetPersonalGuildRatingMTIID(int MaxTaskInstanceID) : Function<int, Nothing>(MaxTaskInstanceID);
public sealed record GetPlaceInLastTournamentAzureV8(string GuildId) : Function<string, GetPlaceInLastTournamentAzureV7Response?>(GuildId)
{
    protected override bool IsOptional => true;
}
