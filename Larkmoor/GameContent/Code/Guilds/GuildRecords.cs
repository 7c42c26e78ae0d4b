using Larkmoor.Services;

namespace Larkmoor.Guilds;

/// <summary>Where the player's guild stood when the player last looked.</summary>
[TypeTag("GuildPlace")]
public sealed class GuildData
{
    public const string DataTypeName = "GuildData";

    public string GuildId = "";
    public int PrevPosition;

    public void Clear() => (GuildId, PrevPosition) = ("", 0);
}

public sealed partial class GuildsController
{
    private sealed record CreateGuildParameters(string GroupName, string Description, string Emblem, string Language, bool InviteOnly);
    private sealed record GetGuildsRequest(int StartPosition, int MaxResultsCount, string Language, int InviteOnly);
    private sealed record FindGuildRequest(string Name, int StartPosition, int Count);
    private sealed record InviteToGuildParameters(string GuildName, string GuildID, List<string> FriendIDs, bool FromAdmin);

    public sealed class GetMyGuildResponse
    {
        public GuildRow? GuildRow;
        public List<GuildMember>? GuildMembers;
    }

    public sealed class GetMyGuildRatingLeaderboardResponse
    {
        public int Position;
        public List<GuildRow> Guilds = [];
    }

    public sealed class GetPlaceInLastTournamentAzureV7Response
    {
        /// <summary>Counted from 0; -1 without a place.</summary>
        public int Place = -1;
        public int Rating, MembersCount;
    }

    public sealed class Response
    {
        public const int Failed = 1, Full = 2;

        public GuildRow? Value;
        public int ErrorCode;
    }
}
