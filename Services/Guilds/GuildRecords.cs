namespace Larkmoor.Services;

// As the game reads them.

/// <param name="Fillness">How many places are free.</param>
public sealed record GuildRow(string GroupID, string GroupName, string Language, string Description, string Emblem, int InviteOnly, int Fillness, int Rating, string? CoLeaderId, DateTime Created);
public sealed record GuildMember(string Id, string Name, int Points, string EntityId);
public sealed record MyGuild(GuildRow? GuildRow, List<GuildMember>? GuildMembers);

/// <param name="ErrorCode">0 when it went well.</param>
public sealed record GuildAnswer(GuildRow? Value, int ErrorCode)
{
    public const int Failed = 1, Full = 2;
}

/// <param name="Position">Counted from 0.</param>
public sealed record GuildPlace(int Position, List<GuildRow> Guilds);

internal sealed record GuildText(string GroupName, string Description, string Emblem, string Language, bool InviteOnly);
internal sealed record GuildPage(int StartPosition, int MaxResultsCount, string? Language = "", int InviteOnly = -1);
internal sealed record GuildSearch(string? Name, int StartPosition, int Count);
internal sealed record GuildInvitation(string? GuildID, List<string> FriendIDs);
