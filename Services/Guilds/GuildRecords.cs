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

public sealed record GetMyGuildResponse(GuildRow? GuildRow, List<GuildMember>? GuildMembers);

/// <param name="ErrorCode">0 when it went well.</param>
public sealed record GuildAnswer(GuildRow? Value, int ErrorCode)
{
    public const int Failed = 1, Full = 2;
}

/// <param name="Position">Counted from 0.</param>
public sealed record GetMyGuildRatingLeaderboardResponse(int Position, List<GuildRow> Guilds);

public sealed record CreateGuildParameters(string GroupName, string Description, string Emblem, string Language, bool InviteOnly);
public sealed record GetGuildsRequest(int StartPosition, int MaxResultsCount, string? Language = "", int InviteOnly = -1);
public sealed record FindGuildRequest(string? Name, int StartPosition, int Count);
public sealed record InviteToGuildParameters(string GuildName, string? GuildID, List<string> FriendIDs, bool FromAdmin);

/// <summary>A player's record in a tournament.</summary>
public sealed record PersonalRatingData
{
    public int Rating { get; set; }
    public string? Data { get; set; }

    /// <summary>The number that the player's next task gets.</summary>
    public int MaxTaskInstanceID { get; set; }

    /// <summary>Names a booking, which counts once.</summary>
    public string? Booking { get; set; }
}

/// <param name="GuildRating">-1 without a guild.</param>
public sealed record AddPersonalGuildRatingResponse(int GuildRating, int PersonalRating);

/// <param name="Place">Counted from 0; -1 without a place.</param>
public sealed record GetPlaceInLastTournamentAzureV7Response(int Place, int Rating, int MembersCount);
