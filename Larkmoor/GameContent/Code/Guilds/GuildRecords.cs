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
    /// <summary>Why a player has not joined.</summary>
    public static class Response
    {
        public const int Failed = GuildAnswer.Failed, Full = GuildAnswer.Full;
    }
}
