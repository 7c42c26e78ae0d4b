using Newtonsoft.Json;

namespace Larkmoor.Guilds;

/// <summary>A line of the inbox.</summary>
[JsonObject(MemberSerialization.OptIn)]
public abstract class GuildMessage
{
    private const long Day = 86_400_000;

    [JsonProperty] private long date;

    public DateTime Date
    {
        get => TimeService.DateTimeFromMillisecondsUTC(TimeService.IsDate(date) ? date : 0);
        set => date = TimeService.MillisecondsFromDateTime(value);
    }

    /// <param name="lifetime">In days.</param>
    public virtual bool IsAlive(int lifetime) => Moments.SinceUTC(ref date) < lifetime * Day;
}

[TypeTag("InviteGuildMessage")]
public sealed class InviteGuildMessage : GuildMessage
{
    [JsonProperty] public string GuildName = "", GuildID = "", FriendName = "";

    /// <summary>Whether the guild's head has sent the invitation, so that a closed guild is open to the player.</summary>
    [JsonProperty] public bool FromAdmin;
}

[TypeTag("KickGuildMessage")]
public sealed class KickGuildMessage : GuildMessage
{
    [JsonProperty] public string GuildName = "";
}

[TypeTag("PromocodeGuildMessage")]
public sealed class PromocodeGuildMessage : GuildMessage
{
    [JsonProperty] public string Promocode = "";

    /// <summary>Silent ones are never seen.</summary>
    [JsonProperty] public bool Received, Silent;
}

[TypeTag("JoinRequestGuildMessage")]
public sealed class JoinRequestGuildMessage : GuildMessage
{
    [JsonProperty] public string PlayfabID = "", DisplayName = "";
}

[TypeTag("LeaderboardTopMessage")]
public sealed class LeaderboardTopMessage : GuildMessage
{
    [JsonProperty] public string LeaderboardName = "";
    [JsonProperty] public bool Received;
}

[TypeTag("FriendRequestMessage")]
public sealed class FriendRequestMessage : GuildMessage
{
    /// <summary>The name of whoever asks; of a grouped message the number of requests.</summary>
    [JsonProperty] public string DisplayName = "";
    [JsonProperty] public bool Grouped;
}

[TypeTag("NewsGuildMessage")]
public sealed class NewsGuildMessage : GuildMessage
{
    /// <summary>The news in each language, by the languages' codes.</summary>
    [JsonProperty] public Dictionary<string, string> Text = [];

    /// <summary>In the player's language, else in English; none when it has neither.</summary>
    public string? TextForPlayer => Of(InstancesManager.LocalizationManager?.CurLocalization?.LanguageCode) ?? Of(LocalizationManager.GetLocaleCode(LocalizationManager.Locale.English));

    public override bool IsAlive(int lifetime) => base.IsAlive(lifetime) && TextForPlayer is not null;

    private string? Of(string? language) => language is not null && Text.TryGetValue(language, out var text) && !string.IsNullOrEmpty(text) ? text : null;
}

[TypeTag("TournamentStartGuildMessage")]
public sealed class TournamentStartGuildMessage : GuildMessage;

[TypeTag("TournamentEndGuildMessage")]
public sealed class TournamentEndGuildMessage : GuildMessage
{
    [JsonProperty] public string GuildName = "";

    /// <summary>The guild's place, counted from 0; below 0 without one.</summary>
    [JsonProperty] public int Place;
}
