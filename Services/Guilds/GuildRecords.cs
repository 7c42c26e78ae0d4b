namespace Larkmoor.Services;

/// <summary>A guild as the host describes it.</summary>
public sealed record GuildRow
{
    public string GroupID { get; set; } = "";
    public string GroupName { get; set; } = "";

    /// <summary>The game's name of it, such as "English".</summary>
    public string Language { get; set; } = "English";
    public string Description { get; set; } = "";
    public string Emblem { get; set; } = "";

    /// <summary>1 for a guild that is joined by request or invitation.</summary>
    public int InviteOnly { get; set; }

    /// <summary>How many places are free.</summary>
    public int Fillness { get; set; }

    /// <summary>The cups that its members have earned for it; -1 when nobody knows.</summary>
    public int Rating { get; set; } = -1;
    public string? CoLeaderId { get; set; }
    public DateTime Created { get; set; }
    public bool IsInviteOnly => InviteOnly == 1;
}

public sealed record GuildMember
{
    public string Id { get; set; } = "";
    public string Name { get; set; } = "";
    public int Points { get; set; }
    public string EntityId { get; set; } = "";
}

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
