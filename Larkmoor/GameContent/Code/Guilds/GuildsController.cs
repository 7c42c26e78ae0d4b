using Larkmoor.BackEnd;
using Larkmoor.Economy;
using Larkmoor.Models;
using Larkmoor.Services;
using Larkmoor.Social;

namespace Larkmoor.Guilds;

/// <summary>
/// The player's guild, which the host is asked for once a minute, and everything that can be done with guilds. This part holds the state; the calls and the
/// inbox stand in the others.
/// </summary>
public sealed partial class GuildsController : BaseLogicController
{
    public const int ChunkSize = 100;
    private const int NameMinutes = 360, MostMemberRequests = 5;
    private const float PollSeconds = 60;

    /// <summary>Set while the developers' panel is open, with the guild that it has found.</summary>
    public static bool FromAdminTool;
    public static GuildRow? GuildToAdmin;

    private static GuildsController? instance;

    public string FindGuildName = "", GuildListLanguageFilter = "";

    /// <summary>-1 for all guilds, 0 for open and 1 for closed ones.</summary>
    public int InviteOnlyFilter;

    private readonly List<CachedData<string>> nameCache = [];
    private readonly Dictionary<int, GuildRow> ratingCache = [];
    private readonly Queue<(GuildMember Member, Action<GuildMember?>? OnSuccess, Action<string>? OnError)> memberRequests = [];
    private bool initialized, capacityLoaded, guildLoaded, disposed;
    private GuildRow? currentGuildData;
    private GuildData? guildSavedData;
    private string leaderId = "";
    private Routine? poll;
    private int requestsNum;

    public static GuildsController Instance => instance ??= new GuildsController();
    public static bool IsExists => instance is not null;

    /// <summary>Guild and size of guilds are known.</summary>
    public event Action? OnGuildsInit;
    public event Action? OnGuildChanged;

    /// <summary>Gets the id of the guild that was left.</summary>
    public event Action<string>? OnGuildLeave;
    public event Action<int>? OnGuildRatingChanged;

    /// <summary>The player's guild was looked at: its record and its members are of the same moment.</summary>
    public event Action? OnGuildRead;
    public event Action<bool>? OnMessagesStatusChange;

    /// <summary>The inbox holds other letters than before.</summary>
    public event Action? OnMessagesChanged;

    public GuildRow? CurrentGuildData
    {
        get => currentGuildData;
        set
        {
            var (id, rating) = (CurrentGuildID, CurrentGuildRating);
            currentGuildData = value;
            if (CurrentGuildID != id)
            {
                Members = [];
                ForgetGuildOf(Server.playFabID);
                MembersOnly.Close();
                Player.GuildID = CurrentGuildID;
                Analytics.SetUserProperty("Guild", CurrentGuildName);
                Analytics.SetUserProperty("GuildID", CurrentGuildID);
                Guard.Each(OnGuildChanged);
            }
            else if (value is not null && value.Rating != rating) Guard.Each(OnGuildRatingChanged, value.Rating);
        }
    }

    /// <summary>Who is in the player's guild, the leader first.</summary>
    public List<GuildMember> Members { get; private set; } = [];

    /// <summary>Windows that are of use only to members of the guild.</summary>
    public BoundWindows MembersOnly { get; } = new();

    // Empty without a guild.
    public string CurrentGuildName => currentGuildData?.GroupName ?? "";
    public string CurrentGuildID => currentGuildData?.GroupID ?? "";

    /// <summary>-1 without a guild.</summary>
    public int CurrentGuildRating
    {
        get => currentGuildData?.Rating ?? -1;
        set
        {
            if (currentGuildData is null || currentGuildData.Rating == value) return;
            currentGuildData.Rating = value;
            Guard.Each(OnGuildRatingChanged, value);
        }
    }

    public bool IsLeader => leaderId.Length > 0 && leaderId == Server.playFabID;
    public bool IsCoLeader => currentGuildData?.CoLeaderId is { Length: > 0 } second && second == Server.playFabID;

    /// <summary>Nobody else is in the player's guild, so it ends when the player goes.</summary>
    public bool IsAlone => currentGuildData?.Members() == 1;
    public int MaxGuildCapacity { get; private set; } = 40;
    public bool Inited => capacityLoaded && guildLoaded;

    public bool CapacityLoaded
    {
        get => capacityLoaded;
        private set => Load(ref capacityLoaded, value);
    }

    public bool GuildLoaded
    {
        get => guildLoaded;
        private set => Load(ref guildLoaded, value);
    }

    public bool HasUnseenMessages
    {
        get => Player.HasUnseenMessages;
        set
        {
            if (Player.HasUnseenMessages == value) return;
            Player.HasUnseenMessages = value;
            Guard.Each(OnMessagesStatusChange, value);
        }
    }

    /// <summary>What the save keeps about the player's guild; another guild begins with an empty record.</summary>
    public GuildData GuildSavedData
    {
        get
        {
            guildSavedData ??= CurrentGameState.Instance.GenericDataStorage.GetSafeData(GuildData.DataTypeName, static () => new GuildData());
            if (guildSavedData.GuildId != CurrentGuildID) guildSavedData.Clear();
            guildSavedData.GuildId = CurrentGuildID;
            return guildSavedData;
        }
    }

    private static PlayfabController Server => PlayfabController.Instance;
    private static PlayerInfoModel Player => PlayerController.Instance.PlayerInfo;
    private static bool IsOldEnough => Player.Level >= GameController.Instance.GameSettings!.GuildsButtonMinLevel;

    /// <summary>Asks for the player's guild, as soon as the player is logged in.</summary>
    public void Init()
    {
        if (initialized) return;
        initialized = true;
        if (Server.Logged) OnPlayFabLoggedIn(true);
        else Server.OnPlayFabLoggedIn += OnPlayFabLoggedIn;
    }

    protected override void InternalDispose()
    {
        disposed = true;
        OnGuildsInit = null;
        OnGuildChanged = null;
        OnGuildLeave = null;
        OnGuildRatingChanged = null;
        OnGuildRead = null;
        OnMessagesStatusChange = null;
        OnMessagesChanged = null;
        nameCache.Clear();
        ratingCache.Clear();
        poll?.Stop();
        if (PlayfabController.IsExists) PlayfabController.Instance.OnPlayFabLoggedIn -= OnPlayFabLoggedIn;
        if (PlayerController.IsExists) Player.OnLevelChanged -= OnPlayerLevelChanged;
        instance = null;
    }

    private void Load(ref bool flag, bool value)
    {
        var before = Inited;
        flag = value;
        if (!before && Inited) Guard.Each(OnGuildsInit);
    }

    private void OnPlayFabLoggedIn(bool success)
    {
        if (!success) return;
        Server.OnPlayFabLoggedIn -= OnPlayFabLoggedIn;
        if (IsOldEnough || FromAdminTool)
        {
            poll?.Stop();
            poll = InstancesManager.ExecuteCoroutine(Poll());
        }
        else
        {
            Player.OnLevelChanged -= OnPlayerLevelChanged;
            Player.OnLevelChanged += OnPlayerLevelChanged;
        }
        FetchCapacity();
    }

    /// <summary>Asks how many members a guild may have, until the answer comes, since windows wait for it.</summary>
    private void FetchCapacity() => GetMaxGuildFillness(capacity =>
    {
        MaxGuildCapacity = capacity;
        CapacityLoaded = true;
    }, () => InstancesManager.ExecuteMethodDelayed(PollSeconds, () =>
    {
        if (!disposed) FetchCapacity();
    }));

    private void OnPlayerLevelChanged()
    {
        if (!IsOldEnough) return;
        Player.OnLevelChanged -= OnPlayerLevelChanged;
        if (Server.Logged) GetOrJoinGuild(null, null);
    }

    private IEnumerator<Wait> Poll()
    {
        while (!disposed)
        {
            GetMyGuild(null, null);
            GuildJoiner.CountAnewEachDay();
            yield return Wait.RealSeconds(PollSeconds);
        }
    }
}
